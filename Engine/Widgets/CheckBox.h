#pragma once
#include "Engine/Widgets/PictureWidget.h"

// A box with a mark that a tap puts in or takes out.
class CheckBox : public PictureWidget {
public:
    CheckBox();
    const char* kind() const override { return "check"; }
    void setPictures(const std::string& box, const std::string& mark);
    const std::string& getPicture() const { return getStates().normal; }
    void setSelected(bool selected);  // raises no event
    void showSelected(bool selected); // only that: a tap goes to the row that it stands in
    bool isSelected() const { return m_isSelected; }

    // Called for the player's taps only.
    using SelectFunction = std::function<void(CheckBox& sender, bool selected)>;
    void setSelectFunction(SelectFunction function) { m_onSelect = std::move(function); }
    void click() override;
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    void onSizeChanged() override;
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    Part<NineSlice> m_mark{*this};
    SelectFunction m_onSelect;
    bool m_isSelected = false;
};

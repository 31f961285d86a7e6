#pragma once
#include "Engine/Render/NineSlice.h"
#include "Engine/Scene/Part.h"
#include "Engine/Widgets/Widget.h"

enum class LayoutType { Free = 0, Vertical = 1, Horizontal = 2 };

// A panel: holds other controls, may have a background, clip what it holds, and set its widgets in a row, in the
// order in which they were added.
class Layout : public Widget {
public:
    const char* kind() const override { return "panel"; }

    void setBackground(const std::string& picture); // as large as the panel; empty: none
    NineSlice* getBackground() const { return m_background.get(); }
    void setClipping(bool clipping);
    bool isClipping() const override { return m_clipping; }

    void setLayoutType(LayoutType type);
    LayoutType getLayoutType() const { return m_type; }
    void setGap(float gap); // between two widgets of a row
    float getGap() const { return m_gap; }

    const std::vector<Widget*>& getWidgets() const { return m_widgets; }
    using Widget::addChild;
    void addChild(Ref<Node> child, int z) override;
    void insertChild(Ref<Widget> child, size_t index); // among the widgets

    void layOutChildren() override;
    void layOut() override;
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;
    Node* getInnerRenderer() override;

protected:
    bool isRow() const { return m_type != LayoutType::Free; }
    float getRowLength() const;
    void setRow(bool centreAcross = false); // places the widgets
    // Where each began then, from the first one's end of the row.
    const std::vector<float>& getRowStarts() const { return m_starts; }
    virtual void onRowChanged(); // asks for a new layout
    void onChildRemoved(Node& child) override;
    void onChildResized(Widget& child) override;
    void onSizeChanged() override;
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;
    void copyChildren(const Node& model) override;

private:
    Part<NineSlice> m_background{*this, {}};
    std::vector<Widget*> m_widgets;
    std::vector<float> m_starts;
    LayoutType m_type = LayoutType::Free;
    float m_gap = 0;
    bool m_clipping = false;
};

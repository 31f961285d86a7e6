#pragma once
#include "Engine/Widgets/ScrollView.h"

// Items in a row, one below the other or side by side. They are the widgets of the inner panel, which is as long as
// they need; changes are laid out before the next drawing, or at once by `forceLayout`.
class ListView : public ScrollView {
public:
    ListView();
    const char* kind() const override { return "list"; }
    void setDirection(ScrollDirection direction) override; // vertical or horizontal

    void addItem(Ref<Widget> item) { addChild(std::move(item)); }
    void insertItem(Ref<Widget> item, size_t index) { getInner().insertChild(std::move(item), index); }
    void removeItem(size_t index);
    void removeAllItems() { removeAllChildren(); }
    const std::vector<Widget*>& getItems() const { return getInner().getWidgets(); }
    Widget* getItem(size_t index) const; // null: there is none
    std::optional<size_t> getIndex(const Node* item) const;
    void setItemMargin(float margin) { getInner().setGap(margin); } // between two items
    float getItemMargin() const { return getInner().getGap(); }

    void setItemModel(Ref<Widget> model); // one of the items is taken out
    Widget* addDefaultItem();             // a copy of the model; null without one
    Widget* insertDefaultItem(size_t index);

    void forceLayout();
    void layOut() override;
    void layOutChildren() override;

protected:
    void onInnerChanged() override;
    void onSizeChanged() override;
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    Ref<Widget> m_model;
    bool m_isDirty = true;
    bool m_hasToldEmpty = false; // to its first listener
};

#pragma once
#include "Engine/Widgets/ScrollView.h"

// The panel that scrolls. It tells its view what callers change on it.
class ScrollView::Inner final : public Layout {
public:
    void setPosition(Vec2 position) override;
    void setContentSize(Size size) override;
    void visit(Renderer& renderer, const Mat4& parent, bool parentMoved) override;
    void layOut() override
    {
        if (!m_isList) Layout::layOut();
    }
    void arrange() { setRow(true); }
    float getLength() const { return getRowLength(); }
    void copy(const Layout& model);

private:
    friend class ScrollView;
    friend class ListView;
    void onRowChanged() override;
    std::vector<Node*> getSeen() const;
    ScrollView* m_view = nullptr;
    bool m_isList = false; // which lays it out
};

#pragma once
#include "Engine/Widgets/OffsetScrollView.h"

// Pages side by side, or one below the other in a vertical view, each of a fixed size. A drag turns as many pages as it
// is long. The function hears every page that a drag ends on, once.
class CUIPageView final : public OffsetScrollView {
public:
    explicit CUIPageView(Size page);
    void pushPage(const Ref<Node>& page);  // its place is an offset within its page
    Node* getPageAtIndex(int index) const; // null: there is none
    void setCurPageIndex(int index);       // at once, and the function hears it
    void setCallback(std::function<void(int page)> function) { m_onPage = std::move(function); }

protected:
    void onDragBegan() override;
    void onDragEnded(Vec2 speed) override;
    void onScrollEnded() override;

private:
    static constexpr int kFirstTag = 39534;
    bool isSideways() const { return getDirection() == ScrollDirection::Horizontal; }
    float onAxis(Vec2 place) const { return isSideways() ? place.x : place.y; }
    float getPageLength() const { return isSideways() ? m_page.w : m_page.h; }
    Vec2 getOffsetOf(int index) const;
    Size m_page;
    int m_count = 0, m_current = 0, m_told = -1;
    float m_dragStart = 0;
    std::function<void(int)> m_onPage;
};

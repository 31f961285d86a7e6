#pragma once
#include "Engine/Widgets/DragView.h"
#include "Engine/Widgets/ScrollBase.h"

// Pages side by side, each as large as the view, turned by swiping. The pages themselves move: the shown one stands at
// (0, 0), its neighbours one width beside it. The touch function hears "moved" after they did.
class PageView : public DragView {
public:
    PageView();
    const char* kind() const override { return "pages"; }

    void addPage(Ref<Widget> page) { addChild(std::move(page)); }
    void removePage(Widget* page);
    void removePageAt(size_t index);
    void removeAllPages() { removeAllChildren(); }
    const std::vector<Widget*>& getPages() const { return m_pages; }
    Widget* getPage(size_t index) const; // null: there is none
    int getCurrentPage() const { return m_current; }

    // The last page is followed by the first one; -1 and the number of pages mean these two. Without looping a page
    // that does not exist is ignored.
    void setLooping(bool looping);
    void scrollToPage(int index);
    void jumpToPage(int index);
    void setTurnThreshold(float distance) { m_threshold = distance; } // 0: half the width

    // Whenever a swipe, a scroll or a jump changes the current page.
    using PageFunction = std::function<void(PageView& sender)>;
    void setPageFunction(PageFunction function) { m_onPage = std::move(function); }

    using DragView::addChild;
    void addChild(Ref<Node> child, int z) override;
    void interceptTouchEvent(TouchKind kind, Widget& sender, Touch* touch) override;
    void onExit() override;

protected:
    float along(Vec2 way) const override;
    void onDragBegan() override;
    void onDragged(Vec2 way) override;
    void onDragEnded(Vec2 speed) override;
    void onSizeChanged() override;
    void onChildRemoved(Node& child) override;
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    std::optional<int> existing(int index) const;
    void turnTo(int index, float shift);
    void settle();
    void stop();
    void placePages();

    std::vector<Widget*> m_pages;
    PageFunction m_onPage;
    int m_current = 0;
    float m_shift = 0; // of the current page from its place
    float m_threshold = 0;
    bool m_isLooping = false, m_isSettling = false;
};

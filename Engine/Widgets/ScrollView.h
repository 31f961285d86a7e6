#pragma once
#include "Engine/Widgets/Layout.h"
#include "Engine/Widgets/ScrollBase.h"

enum class ScrollEvent {
    Top = 0, // reached, as the next three
    Bottom = 1,
    Left = 2,
    Right = 3,
    Scrolling = 4,
    BounceTop = 5, // let go beyond the end
    BounceBottom = 6,
    BounceLeft = 7,
    BounceRight = 8,
};
enum class ScrollEdge { Top, Bottom, Left, Right };

// A panel larger than its frame. Callers may set the inner panel's place and size themselves: what is at the top
// stays there when the size changes, and before the next drawing the place is put within bounds.
class ScrollView : public ScrollBase {
public:
    ScrollView();
    ~ScrollView() override;
    const char* kind() const override { return "scroll"; }
    Layout& getInner() const;

    void scrollTo(ScrollEdge edge, float seconds, Easing easing = Easing::Out);
    void jumpTo(ScrollEdge edge) { scrollTo(edge, 0); }
    // 0 is the left or the top, 100 the right or the bottom; 0 seconds: at once.
    void scrollToPercentX(float percent, float seconds = 0, Easing easing = Easing::Out);
    void scrollToPercentY(float percent, float seconds = 0, Easing easing = Easing::Out);

    // An end is reported once when it is reached, and once by each touch that pulls at it.
    using ScrollFunction = std::function<void(ScrollView& sender, ScrollEvent event)>;
    void setScrollFunction(ScrollFunction function);
    const ScrollFunction& getScrollFunction() const { return m_onScroll; }

    void layOut() override;

protected:
    class Inner;
    explicit ScrollView(Ref<Inner> inner);
    virtual void onInnerChanged() {} // the widgets of the inner panel, their sizes or how they are set
    void tell(ScrollEvent event);
    void onScrolled() override;
    void onSnapBack(Vec2 beyond) override;
    void onDragBegan() override;
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;
    void copyChildren(const Node& model) override;

private:
    unsigned getReached() const; // a bit for each of the first four events
    ScrollFunction m_onScroll;
    unsigned m_told = 0;
};

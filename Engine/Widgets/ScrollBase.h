#pragma once
#include "Engine/Widgets/DragView.h"

enum class ScrollDirection { None, Vertical, Horizontal, Both };
enum class Easing { None, Out };

// What both kinds of scroll view share: a container that moves within the view. The view's own content size is what
// one sees; what scrolls has the inner size. Children added to the view land in the container.
class ScrollBase : public DragView {
public:
    virtual void setDirection(ScrollDirection direction) { m_direction = direction; }
    ScrollDirection getDirection() const { return m_direction; }
    void setBounce(bool bounce) { m_bounce = bounce; } // may be pulled beyond its ends
    bool isBouncing() const { return m_bounce; }
    void setDecelerationTime(float seconds) { m_decelerationSec = seconds; } // of a fling

    void setMirrored(bool mirrored) override;
    Node& getContainer() const { return *m_container; }
    void setInnerSize(Size size) { m_container->setContentSize(size); } // until then the view's
    Size getInnerSize() const { return m_container->getContentSize(); }
    // The offset is the container's position. Content smaller than the view stays at its top left.
    Vec2 getOffset() const { return m_container->getPosition(); }
    Vec2 getMinOffset() const;
    Vec2 getMaxOffset() const;
    void setOffset(Vec2 offset); // at once; held between the two only while bouncing is off
    void setOffset(Vec2 offset, float seconds, Easing easing = Easing::Out);
    void stopScrolling(); // a fling or an animated scroll stays where it is
    bool isScrolling() const { return m_scrolling; }

    // A small arrow at the lower edge, shown while more lies below. Without the hint it is only there where no row is cut.
    void setArrowHint(bool on, Vec2 offset = {});
    bool hasArrowHint() const { return m_arrowHint; }
    bool isArrowShown() const;

    using DragView::addChild;
    void addChild(Ref<Node> child, int z) override;
    void removeAllChildren() override { m_container->removeAllChildren(); }
    void onExit() override;
    void visit(Renderer& renderer, const Mat4& parent, bool parentMoved) override;

protected:
    explicit ScrollBase(Ref<Node> container);
    // A scroll begins with the first move by a finger or an animation, and ends when all stands still.
    virtual void onScrollBegan() {}
    virtual void onScrolled() {}
    virtual void onScrollEnded() {}
    virtual void onSnapBack(Vec2 /*beyond*/) {} // it was pulled this far beyond its ends
    void moveContainer(Vec2 offset);
    void shiftContainer(Vec2 way); // because sizes changed: whatever moves it goes on from there
    Vec2 clamped(Vec2 offset) const;
    bool isGliding() const { return m_glide.seconds > 0; }

    float along(Vec2 way) const override;
    bool isRolling() const override;
    void onDragBegan() override;
    void onDragged(Vec2 way) override;
    void onDragEnded(Vec2 speed) override;
    void onSizeChanged() override;
    void copyProperties(const Node& model) override;
    void copyChildren(const Node& model) override;

private:
    struct Glide { // of the container; one axis may arrive before the other
        Vec2 from, to, axisSeconds;
        float elapsed = 0, seconds = 0;
        Easing easing = Easing::Out;
        bool isAsked = false; // by code: where it ends, it stays
    };
    void glide(Vec2 to, Vec2 axisSeconds);
    void glideStep(float seconds);
    void begin();
    void end();
    void settle();

    Ref<Node> m_container;
    Glide m_glide;
    ScrollDirection m_direction = ScrollDirection::Vertical;
    Size m_viewSize; // as it was
    Vec2 m_arrowOffset;
    float m_decelerationSec = 1;
    bool m_bounce = true, m_scrolling = false, m_arrowHint = false;
};

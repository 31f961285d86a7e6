#pragma once
#include "Engine/Events/EventDispatcher.h"
#include "Engine/Scene/Node.h"

#include <optional>

enum class TouchKind { Began, Moved, Ended, Cancelled };

// Where a widget stays when its parent changes size. Without rules it keeps place and size.
struct Placement {
    // A distance to an edge in design units, or a share of the parent's size. Two opposite edges stretch.
    struct Margin {
        float value = 0;
        bool isShare = false;
    };
    std::optional<Margin> left, right, top, bottom;
    bool centreX = false, centreY = false;
    std::optional<Vec2> positionShare; // of the parent's size
    std::optional<Vec2> sizeShare;
    bool any() const
    {
        return left || right || top || bottom || centreX || centreY || positionShare || sizeShare;
    }
};

// Base of everything a player can touch. A touch begins on it when it is shown, it and all widgets above are
// enabled, and every clipping ancestor contains the point. A widget that leaves the scene while it is touched gets
// one cancelled event and looks normal again; it is never clicked.
class Widget : public Node {
public:
    Widget();
    const char* kind() const override { return "widget"; }

    using TouchFunction = std::function<void(Widget& sender, TouchKind kind)>;
    using ClickFunction = std::function<void(Widget& sender)>;
    void setTouchFunction(TouchFunction function) { m_onTouch = std::move(function); } // one; it replaces
    const TouchFunction& getTouchFunction() const { return m_onTouch; }
    void setClickFunction(ClickFunction function) { m_onClick = std::move(function); }
    const ClickFunction& getClickFunction() const { return m_onClick; }
    void click(); // as if it had been tapped

    virtual void setTouchEnabled(bool enabled);
    bool isTouchEnabled() const { return m_touchEnabled; }
    virtual void setEnabled(bool enabled);
    bool isEnabled() const { return m_enabled; }
    virtual void setBright(bool bright); // false: the disabled look
    bool isBright() const { return m_bright; }
    virtual void setHighlighted(
        bool highlighted); // while pressed; cleared by others, it suppresses the click
    bool isHighlighted() const { return m_highlighted; }
    void setSwallowTouches(bool swallow);
    bool isSwallowingTouches() const { return m_swallow; }
    void setPropagateTouches(bool propagate) { m_propagate = propagate; }
    bool isPropagatingTouches() const { return m_propagate; }

    virtual bool hitTest(Vec2 world) const; // in the content size
    bool isClippedAway(Vec2 world) const;   // by a clipping ancestor
    virtual bool isClipping() const { return false; }

    // Each phase of a touch on a widget below comes here and by default goes on upwards. A null touch means the one
    // being tracked.
    virtual void interceptTouchEvent(TouchKind kind, Widget& sender, Touch* touch);

    Vec2 getTouchStart() const { return m_touchStart; }
    void setTouchStart(Vec2 world) { m_touchStart = world; }
    Vec2 getTouchMove() const { return m_touchMove; }
    void setTouchMove(Vec2 world) { m_touchMove = world; }
    Vec2 getTouchEnd() const { return m_touchEnd; }
    void setTouchEnd(Vec2 world) { m_touchEnd = world; }

    void setPlacement(const Placement& placement) { m_placement = placement; }
    const Placement& getPlacement() const { return m_placement; }
    // Places the children by their rules against this widget's size, all the way down, at once.
    void layOutChildren();
    Widget* getParentWidget() const; // the nearest above

    void setContentSize(Size size) override;
    void onExit() override;

protected:
    // The steps of a touch; overrides call their base.
    virtual bool onTouchBegan(Touch& touch);
    virtual void onTouchMoved(Touch& touch);
    virtual void onTouchEnded(Touch& touch);
    virtual void onTouchCancelled(Touch& touch);
    virtual void onPressChanged() {} // after `highlighted` or `bright` changed: show it
    virtual void onSizeChanged() {}
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    void tell(TouchKind kind, Touch* touch);
    Ref<TouchListener> m_listener;
    TouchFunction m_onTouch;
    ClickFunction m_onClick;
    Vec2 m_touchStart, m_touchMove, m_touchEnd;
    Placement m_placement;
    Touch* m_touch = nullptr; // the one being tracked
    bool m_touchEnabled = false, m_enabled = true, m_bright = true, m_highlighted = false, m_swallow = true;
    bool m_propagate = true;
};

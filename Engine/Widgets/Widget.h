#pragma once
#include "Engine/Events/EventDispatcher.h"
#include "Engine/Scene/Node.h"

#include <typeinfo>
#include <vector>

enum class TouchKind { Began, Moved, Ended, Cancelled };

// Base of everything a player can touch. A touch begins on it when it is shown, it and all widgets above are
// enabled, and every clipping ancestor contains the point. A widget that leaves the scene while it is touched gets
// one cancelled event and looks normal again; it is never clicked.
class Widget : public Node {
public:
    Widget();

    using TouchFunction = std::function<void(Widget& sender, TouchKind kind)>;
    using ClickFunction = std::function<void(Widget& sender)>;
    void setTouchFunction(TouchFunction function) { m_onTouch = std::move(function); } // one; it replaces
    const TouchFunction& getTouchFunction() const { return m_onTouch; }
    void setClickFunction(ClickFunction function) { m_onClick = std::move(function); }
    const ClickFunction& getClickFunction() const { return m_onClick; }
    virtual void click(); // as if it had been tapped

    virtual void setTouchEnabled(bool enabled);
    bool isTouchEnabled() const { return bool(m_listener); }
    TouchListener* getTouchListener() const { return m_listener.get(); } // null while touch is off
    virtual void setEnabled(bool enabled);
    bool isEnabled() const { return m_enabled; }
    virtual void setBright(bool bright); // false: the disabled look
    bool isBright() const { return m_bright; }
    // While pressed. It follows the finger; once cleared by others, it stays off and suppresses the click.
    virtual void setHighlighted(bool highlighted);
    bool isHighlighted() const { return m_highlighted; }
    void setSwallowTouches(bool swallow);
    void setPropagateTouches(bool propagate) { m_propagate = propagate; }

    virtual bool hitTest(Vec2 world) const; // in the content size
    bool isClippedAway(Vec2 world) const;   // by a clipping ancestor
    virtual bool isClipping() const { return false; }
    bool acceptsTouchAt(Vec2 world) const; // all that a touch needs to begin

    // Each phase of a touch on a widget below comes here and by default goes on upwards. A null touch means the one
    // being tracked.
    virtual void interceptTouchEvent(TouchKind kind, Widget& sender, Touch* touch);

    bool isTouched() const { return !m_fingers.empty(); }
    Vec2 getTouchStart() const { return m_touchStart; }
    void setTouchStart(Vec2 world) { m_touchStart = world; }
    Vec2 getTouchMove() const { return m_touchMove; }
    void setTouchMove(Vec2 world) { m_touchMove = world; }
    Vec2 getTouchEnd() const { return m_touchEnd; }
    void setTouchEnd(Vec2 world) { m_touchEnd = world; }

    // Places everything below by its rules against the size of what holds it, at once.
    virtual void layOutChildren();
    Widget* getParentWidget() const; // the nearest above

    void setContentSize(Size size) override;
    void onExit() override;
    void visit(Renderer& renderer, const Mat4& parent, bool parentMoved) override;

protected:
    // The steps of a touch; overrides call their base.
    virtual bool onTouchBegan(Touch& touch);
    virtual void onTouchMoved(Touch& touch);
    virtual void onTouchEnded(Touch& touch);
    virtual void onTouchCancelled(Touch& touch);
    virtual void onReleased(Touch& touch); // lifted while highlighted: the ended event, then the click
    virtual void onPressChanged() {}       // after `highlighted` or `bright` changed: show it
    virtual void onSizeChanged() {}
    virtual void onChildResized(Widget& /*child*/) {}
    bool isTracking(const Touch& touch) const // it presses the widget
    {
        return m_isPressed && m_fingers.front().getId() == touch.getId();
    }
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;
    template <class T>
    static Ref<Node> cloneInstance(const T& model) // none of a class further down, which did not say how
    {
        return typeid(model) == typeid(T) ? make<T>() : Ref<T>();
    }

private:
    void tell(TouchKind kind);
    void tellParent(TouchKind kind, Touch& touch);
    void highlightAt(Vec2 world);
    Touch* find(const Touch& touch);
    void forget(const Touch& touch);
    void lose(Touch touch);
    void loseTouches();

    Ref<TouchListener> m_listener;
    TouchFunction m_onTouch;
    ClickFunction m_onClick;
    Vec2 m_touchStart, m_touchMove, m_touchEnd;
    std::vector<Touch> m_fingers; // the first one presses; parents hear of them all
    bool m_enabled = true, m_bright = true, m_highlighted = false, m_swallow = true, m_propagate = true;
    bool m_isPressed = false;
    bool m_taken = false; // others cleared the highlight of the running touch
};

#include "Engine/Widgets/Widget.h"

#include "Engine/Render/Renderer.h"

#include <cmath>

Widget::Widget()
{
    setAnchorPoint({0.5f, 0.5f});
}

void Widget::click()
{
    const Ref<Widget> alive(this);
    if (const auto function = m_onClick) function(*this); // a copy: the handler may set another one
}

// Switches

void Widget::setTouchEnabled(bool enabled)
{
    if (enabled == isTouchEnabled()) return;
    if (!enabled) {
        EventDispatcher::singleton().remove(m_listener.get());
        m_listener = {};
        loseTouches();
        return;
    }
    m_listener = make<TouchListener>();
    m_listener->swallow = m_swallow;
    m_listener->began = [this](Touch& touch) { return onTouchBegan(touch); };
    m_listener->moved = [this](Touch& touch) { onTouchMoved(touch); };
    m_listener->ended = [this](Touch& touch) { onTouchEnded(touch); };
    m_listener->cancelled = m_listener->lost = [this](Touch& touch) { onTouchCancelled(touch); };
    EventDispatcher::singleton().add(m_listener, *this);
}

void Widget::setEnabled(bool enabled)
{
    m_enabled = enabled;
    if (!enabled) loseTouches();
}

void Widget::setBright(bool bright)
{
    if (m_bright == bright) return;
    m_bright = bright;
    onPressChanged();
    changed();
}

void Widget::setHighlighted(bool highlighted)
{
    if (m_isPressed) m_taken = !highlighted;
    if (m_highlighted == highlighted) return;
    m_highlighted = highlighted;
    onPressChanged();
    changed();
}

void Widget::setSwallowTouches(bool swallow)
{
    m_swallow = swallow;
    if (m_listener) m_listener->swallow = swallow;
}

// Where a touch counts

bool Widget::hitTest(Vec2 world) const
{
    const Size size = getContentSize();
    return Rect{0, 0, size.w, size.h}.contains(toNodeSpace(world));
}

bool Widget::isClippedAway(Vec2 world) const
{
    for (const Widget* above = getParentWidget(); above; above = above->getParentWidget())
        if (above->isClipping() && !above->Widget::hitTest(world)) return true;
    return false;
}

bool Widget::acceptsTouchAt(Vec2 world) const
{
    for (const Widget* widget = this; widget; widget = widget->getParentWidget())
        if (!widget->m_enabled) return false;
    return isShown() && hitTest(world) && !isClippedAway(world);
}

Widget* Widget::getParentWidget() const
{
    for (Node* node = getParent(); node; node = node->getParent())
        if (auto* widget = dynamic_cast<Widget*>(node)) return widget;
    return nullptr;
}

// A touch from its beginning to its end. Parents hear each phase before the widget's own listener, because that
// one may take the widget out of the tree, and because a parent may turn the tap into a drag.

void Widget::tell(TouchKind kind)
{
    if (const auto function = m_onTouch) function(*this, kind);
}

void Widget::tellParent(TouchKind kind, Touch& touch)
{
    if (!m_propagate) return;
    if (const Ref<Widget> parent = getParentWidget()) parent->interceptTouchEvent(kind, *this, &touch);
}

void Widget::interceptTouchEvent(TouchKind kind, Widget& sender, Touch* touch)
{
    if (!m_propagate) return;
    if (const Ref<Widget> parent = getParentWidget()) parent->interceptTouchEvent(kind, sender, touch);
}

void Widget::highlightAt(Vec2 world)
{
    if (m_taken) return;
    setHighlighted(hitTest(world));
    m_taken = false;
}

Touch* Widget::find(const Touch& touch)
{
    for (Touch& finger : m_fingers)
        if (finger.getId() == touch.getId()) return &finger;
    return nullptr;
}

void Widget::forget(const Touch& touch)
{
    if (isTracking(touch)) m_isPressed = false;
    std::erase_if(m_fingers, [&](const Touch& finger) { return finger.getId() == touch.getId(); });
}

bool Widget::onTouchBegan(Touch& touch)
{
    if (!acceptsTouchAt(touch.getLocation())) return false;
    const Ref<Widget> alive(this);
    if (find(touch)) lose(touch); // its end was never told
    const bool presses = m_fingers.empty();
    m_fingers.push_back(touch);
    if (presses) {
        m_isPressed = true;
        m_touchStart = m_touchMove = touch.getLocation();
        setHighlighted(touch.isPressing());
    }
    tellParent(TouchKind::Began, touch);
    if (isTracking(touch)) tell(TouchKind::Began);
    return true;
}

void Widget::onTouchMoved(Touch& touch)
{
    Touch* finger = find(touch);
    if (!finger) return;
    const Ref<Widget> alive(this);
    *finger = touch;
    if (isTracking(touch)) {
        m_touchMove = touch.getLocation();
        highlightAt(m_touchMove);
    }
    tellParent(TouchKind::Moved, touch);
    if (isTracking(touch)) tell(TouchKind::Moved);
}

void Widget::onTouchEnded(Touch& touch)
{
    if (!find(touch)) return;
    const Ref<Widget> alive(this);
    if (isTracking(touch)) {
        m_touchEnd = touch.getLocation();
        if (m_touchEnd != m_touchMove)
            highlightAt(m_touchEnd); // else it may have moved away below the finger
    }
    tellParent(TouchKind::Ended, touch);
    const bool pressed = isTracking(touch), highlighted = m_highlighted; // unless it was cancelled meanwhile
    forget(touch);
    if (!pressed) return;
    setHighlighted(false);
    if (highlighted)
        onReleased(touch);
    else
        tell(TouchKind::Cancelled);
}

void Widget::onReleased(Touch&)
{
    const bool wasRunning = isRunning();
    tell(TouchKind::Ended);
    if (isRunning() == wasRunning) click(); // not when the listener has taken it out
}

void Widget::onTouchCancelled(Touch& touch)
{
    if (find(touch)) lose(touch);
}

void Widget::lose(Touch touch)
{
    const Ref<Widget> alive(this);
    const bool pressed = isTracking(touch);
    forget(touch);
    if (pressed) setHighlighted(false);
    tellParent(TouchKind::Cancelled, touch);
    if (pressed) tell(TouchKind::Cancelled);
}

void Widget::loseTouches()
{
    while (!m_fingers.empty())
        lose(m_fingers.front());
}

void Widget::onExit()
{
    loseTouches();
    Node::onExit();
}

// Size and place

void Widget::setContentSize(Size size)
{
    if (size == getContentSize()) return;
    Node::setContentSize(size);
    onSizeChanged();
    if (auto* parent = dynamic_cast<Widget*>(getParent())) parent->onChildResized(*this);
}

namespace {

float lengthOf(const std::optional<Placement::Margin>& margin, float parent)
{
    return margin->isShare ? margin->value * parent : margin->value;
}

// One axis of a child. All lengths are the parent's; `anchor` is the share of the child that lies before its
// position.
struct Axis {
    const std::optional<Placement::Margin>&begin, &end;
    bool centre;
    const std::optional<float>&share, &sizeShare;

    float size(float size, float parent) const
    {
        if (begin && end) return std::max(0.f, parent - lengthOf(begin, parent) - lengthOf(end, parent));
        return sizeShare ? *sizeShare * parent : size;
    }
    float place(float place, float size, float parent, float anchor) const
    {
        if (begin) return lengthOf(begin, parent) + size * anchor;
        if (end) return parent - lengthOf(end, parent) - size * (1 - anchor);
        if (centre) return parent / 2 + size * (anchor - 0.5f);
        return share ? *share * parent + size * anchor : place;
    }
};

void place(Node& child, Size parent)
{
    const Placement& rules = child.getPlacement();
    if (!rules.any()) return;
    const Axis x{rules.left, rules.right, rules.centreX, rules.xShare, rules.widthShare};
    const Axis y{rules.bottom, rules.top, rules.centreY, rules.yShare, rules.heightShare};
    const float scaleX = std::abs(child.getScaleX()), scaleY = std::abs(child.getScaleY());
    const Size before{child.getContentSize().w * scaleX, child.getContentSize().h * scaleY};
    const Size size{x.size(before.w, parent.w), y.size(before.h, parent.h)};
    if (size != before && scaleX > 0 && scaleY > 0) child.setContentSize({size.w / scaleX, size.h / scaleY});
    const Vec2 anchor = child.isIgnoringAnchorForPosition() ? Vec2{} : child.getAnchorPoint();
    const Vec2 at = child.getPosition();
    child.setPosition({x.place(at.x, size.w, parent.w, anchor.x), y.place(at.y, size.h, parent.h, anchor.y)});
}

void layOutBelow(Node& parent)
{
    for (const auto& child : std::vector(parent.getChildren())) {
        place(*child, parent.getContentSize());
        if (auto* widget = dynamic_cast<Widget*>(child.get()))
            widget->layOutChildren();
        else
            layOutBelow(*child);
    }
}

} // namespace

void Widget::layOutChildren()
{
    layOutBelow(*this);
}

void Widget::visit(Renderer& renderer, const Mat4& parent, bool parentMoved)
{
    if (!isClipping() || !isVisible()) return Node::visit(renderer, parent, parentMoved);
    const Size size = getContentSize();
    renderer.pushClip(transformed({0, 0, size.w, size.h}, parent * getNodeToParent()));
    Node::visit(renderer, parent, parentMoved);
    renderer.popClip();
}

// Cloning

Ref<Node> Widget::createCloneInstance() const
{
    return cloneInstance(*this);
}

void Widget::copyProperties(const Node& model)
{
    Node::copyProperties(model);
    const auto& from = static_cast<const Widget&>(model);
    m_onTouch = from.m_onTouch;
    m_onClick = from.m_onClick;
    m_propagate = from.m_propagate;
    setSwallowTouches(from.m_swallow);
    setTouchEnabled(from.isTouchEnabled());
    setEnabled(from.m_enabled);
    setBright(from.m_bright);
}

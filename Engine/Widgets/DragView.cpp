#include "Engine/Widgets/DragView.h"

#include "Engine/App/View.h"
#include "Engine/Widgets/TouchWrapper.h"

#include <algorithm>

static constexpr float kSlop = 8; // a finger that taps trembles

// Of nested views the first one that a finger moves keeps it: a list in a page, or the page, never both.
static std::vector<std::pair<int, const DragView*>> s_movers; // by the touch's id

static bool takes(int touch, const DragView& view)
{
    for (const auto& [id, mover] : s_movers)
        if (id == touch) return mover == &view;
    s_movers.emplace_back(touch, &view);
    return true;
}

static void letGo(const DragView& view)
{
    std::erase_if(s_movers, [&](const auto& entry) { return entry.second == &view; });
}

DragView::DragView()
{
    setTouchEnabled(true);
}

DragView::~DragView()
{
    letGo(*this);
    for (TouchWrapper* wrapper : m_wrappers)
        wrapper->m_view = nullptr;
}

void DragView::setClipping(bool clipping)
{
    m_clipping = clipping;
    changed();
}

float DragView::getDragDistance()
{
    return 0.13125f * View::singleton().getDpi() / View::singleton().getScale();
}

// The fingers

Touch* DragView::find(const Touch& touch)
{
    for (Touch& known : m_touches)
        if (known.getId() == touch.getId()) return &known;
    return nullptr;
}

void DragView::fingerDown(const Touch& touch)
{
    if (find(touch) || m_touches.size() >= m_fingers) return;
    m_touches.emplace_back(touch.getId(), touch.getLocation(), touch.getLocationInView());
    if (m_touches.size() == 2) m_pinchStart = m_touches[0].getLocation().distance(m_touches[1].getLocation());
    if (m_touches.size() > 1) { // they never tap
        m_moved = m_moved || takes(touch.getId(), *this);
        return;
    }
    m_moved = false;
    m_halted = isRolling();
    m_speed = m_sinceSample = {};
    schedule("drag", [this](float seconds) { sampleSpeed(seconds); });
    onDragBegan();
}

void DragView::sampleSpeed(float seconds)
{
    if (seconds <= 0) return;
    m_speed = m_speed * 0.4f + std::exchange(m_sinceSample, {}) * (0.6f / seconds);
}

void DragView::fingerMoved(const Touch& touch, float least)
{
    Touch* known = find(touch);
    if (!known || known->getLocation() == touch.getLocation()) return;
    if (!m_moved) {
        const bool pinches = m_touches.size() > 1;
        if (!pinches && along(touch.getLocation() - known->getStart()) <= least) return;
        if (!takes(touch.getId(), *this)) return;
        m_moved = true;
    }
    const auto spread = [this] { return m_touches[0].getLocation().distance(m_touches[1].getLocation()); };
    const auto centre = [this] {
        Vec2 sum;
        for (const Touch& finger : m_touches)
            sum += toNodeSpace(finger.getLocation());
        return sum * (1 / float(m_touches.size()));
    };
    const bool pinches = m_touches.size() == 2;
    const Vec2 before = centre();
    const float spreadBefore = pinches ? spread() : 0;
    known->moveTo(touch.getLocation(), touch.getLocationInView());
    const Vec2 after = centre();
    const float factor = spreadBefore > 0 ? spread() / spreadBefore : 1;
    m_sinceSample += after - before;
    onDragged(after - before);
    if (factor > 0 && factor != 1) onPinched(factor, after);
}

void DragView::fingerUp(const Touch& touch, Vec2 speed)
{
    if (!find(touch)) return;
    std::erase_if(m_touches, [&](const Touch& known) { return known.getId() == touch.getId(); });
    m_pinchStart = 0;
    if (!m_touches.empty()) return;
    unschedule("drag");
    letGo(*this);
    onDragEnded(m_moved ? speed : Vec2());
}

void DragView::clearTouches()
{
    while (!m_touches.empty())
        fingerUp(Touch(m_touches.back()), {});
}

void DragView::setTouchEnabled(bool enabled)
{
    const Ref<DragView> alive(this);
    Widget::setTouchEnabled(enabled);
    if (!enabled) clearTouches(); // it would not hear their end
}

void DragView::onExit()
{
    Widget::onExit();
    clearTouches();
}

// On the view itself

bool DragView::onTouchBegan(Touch& touch)
{
    const Ref<DragView> alive(this);
    if (!isTouchEnabled() || !Widget::onTouchBegan(touch)) return false;
    fingerDown(touch);
    if (m_halted) setHighlighted(false);
    return true;
}

void DragView::onTouchMoved(Touch& touch)
{
    const Ref<DragView> alive(this);
    fingerMoved(touch, kSlop);
    if (m_moved && isTracking(touch)) setHighlighted(false);
    Widget::onTouchMoved(touch);
}

void DragView::onTouchEnded(Touch& touch)
{
    const Ref<DragView> alive(this);
    if (m_moved && isTracking(touch)) setHighlighted(false); // by the other finger of a pinch, perhaps
    fingerUp(touch, m_speed);
    Widget::onTouchEnded(touch);
}

void DragView::onTouchCancelled(Touch& touch)
{
    const Ref<DragView> alive(this);
    fingerUp(touch, {});
    Widget::onTouchCancelled(touch);
}

// On a widget inside

void DragView::interceptTouchEvent(TouchKind kind, Widget& sender, Touch* touch)
{
    const Ref<DragView> alive(this);
    Touch tracked = m_touches.empty() ? Touch() : m_touches.back();
    if (!touch) {
        if (m_touches.empty()) return;
        touch = &tracked;
    }
    if (m_hearsWidgets && isTouchEnabled()) switch (kind) {
        case TouchKind::Began:
            fingerDown(*touch);
            if (m_halted) sender.setHighlighted(false);
            break;
        case TouchKind::Moved: {
            fingerMoved(*touch, getDragDistance());
            const bool isFar = touch->getLocation().distance(sender.getTouchStart()) > getDragDistance();
            const bool isMine = m_moved && find(*touch);
            if (isMine || (isFar && !dynamic_cast<DragView*>(&sender))) sender.setHighlighted(false);
            break;
        }
        case TouchKind::Ended:
            if (m_moved && find(*touch)) sender.setHighlighted(false);
            fingerUp(*touch, m_speed);
            break;
        case TouchKind::Cancelled: fingerUp(*touch, {}); break;
        }
    Widget::interceptTouchEvent(kind, sender, touch);
}

void DragView::copyProperties(const Node& model)
{
    Widget::copyProperties(model);
    const auto& from = static_cast<const DragView&>(model);
    m_fingers = from.m_fingers;
    m_hearsWidgets = from.m_hearsWidgets;
    m_clipping = from.m_clipping;
}

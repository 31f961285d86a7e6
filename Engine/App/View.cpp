/*
 * Maps between frame pixels and design units, and turns raw finger reports into touches for the
 * dispatcher. A change of either size recomputes the one scale on which the viewport and both
 * conversions rest. A finger stays in `m_touches` until it is lifted or cancelled; moves and ends
 * of an unknown finger are dropped.
 */
#include "Engine/App/View.h"

#include "Engine/Events/EventDispatcher.h"
#include "Engine/Scene/Node.h"

#include <algorithm>

void View::setFrameSize(int widthPx, int heightPx)
{
    // At least one pixel each way keeps the scale, a divisor in `toDesign`, from becoming 0.
    m_frame = {float(std::max(1, widthPx)), float(std::max(1, heightPx))};
    update();
}

void View::setDesignSize(Size size)
{
    m_design = size;
    update();
}

void View::update()
{
    // The smaller ratio lets the whole design fit: a frame of 1536 by 3000 and a design of 768 by
    // 1366 give 2, and a viewport of 1536 by 2732 with 134 pixels free above and below.
    m_scale = std::min(m_frame.w / m_design.w, m_frame.h / m_design.h);
    Node::sceneChanged();
}

Rect View::getViewport() const
{
    const float width = m_design.w * m_scale, height = m_design.h * m_scale;
    return {(m_frame.w - width) / 2, (m_frame.h - height) / 2, width, height};
}

Vec2 View::toDesign(Vec2 inFrame) const
{
    const Rect shown = getViewport();
    // Also turns y over: with a frame height of 3000, a lower bar of 134 and a scale of 2, a touch
    // 134 pixels from the top gives (3000 - 134 - 134) / 2 = 1366. Touches on the bars are not
    // clamped and land outside the design area.
    return {(inFrame.x - shown.x) / m_scale, (m_frame.h - inFrame.y - shown.y) / m_scale};
}

Vec2 View::toFrame(Vec2 design) const
{
    const Rect shown = getViewport();
    return {design.x * m_scale + shown.x, m_frame.h - (design.y * m_scale + shown.y)};
}

void View::touchBegan(int finger, Vec2 inFrame)
{
    if (auto lost = m_touches.extract(finger)) // it was never reported as lifted, so it clicks nothing
        EventDispatcher::singleton().touchCancelled(lost.mapped());
    Touch touch(finger, toDesign(inFrame), inFrame);
    m_touches.insert_or_assign(finger, touch);
    EventDispatcher::singleton().touchBegan(touch);
}

void View::touchMoved(int finger, Vec2 inFrame)
{
    const auto found = m_touches.find(finger);
    if (found == m_touches.end()) return;
    found->second.moveTo(toDesign(inFrame), inFrame);
    Touch touch = found->second; // a handler may cancel all touches
    EventDispatcher::singleton().touchMoved(touch);
}

void View::touchEnded(int finger, Vec2 inFrame)
{
    const auto found = m_touches.find(finger);
    if (found == m_touches.end()) return;
    Touch touch = found->second;
    // Forgotten before it is reported, so a handler that cancels all touches does not cancel this
    // one too.
    m_touches.erase(found);
    touch.moveTo(toDesign(inFrame), inFrame);
    EventDispatcher::singleton().touchEnded(touch);
}

void View::touchesCancelled()
{
    for (auto& [finger, touch] : std::exchange(m_touches, {}))
        EventDispatcher::singleton().touchCancelled(touch);
}

void View::openKeyboard(TextInput* receiver)
{
    if (receiver == m_input) return;
    closeKeyboard();
    m_input = receiver;
}

void View::closeKeyboard(const TextInput* receiver)
{
    if (!m_input || (receiver && receiver != m_input)) return;
    // The function is copied out and the receiver cleared first, so `closed` may destroy its
    // receiver, or call `closeKeyboard` again without running twice.
    const auto closed = std::exchange(m_input, nullptr)->closed;
    if (closed) closed();
}

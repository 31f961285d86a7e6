/*
 * Scrolls by moving a container inside the view; the container's position is the offset. A finger
 * moves it through onDragged(), and after release onDragEnded() either starts a glide that slows
 * down or calls settle(), which brings content beyond an end back. glideStep() carries out each
 * glide and decides on arrival whether to settle or to end. begin() and end() use m_scrolling to
 * report the start and the end of a movement in pairs, however many drags and glides it consists
 * of. Over the content an arrow may hint that more lies below.
 */
#include "Engine/Widgets/ScrollBase.h"

#include "Engine/Render/Renderer.h"

#include <algorithm>
#include <array>
#include <cmath>

static constexpr float kSnapBackSec = 0.25f;
static constexpr float kSlowest = 60; // units a second; a slower finger has come to rest
static constexpr float kLongestOvershoot = 60;
static constexpr float kPullResistance = 0.5f; // beyond the ends the content follows less

ScrollBase::ScrollBase(Ref<Node> container) : m_container(std::move(container))
{
    m_container->setAnchorPoint({});
    m_container->setIgnoreAnchorForPosition(false);
    // The base is called by name because the override below puts children into the container.
    DragView::addChild(m_container, 0);
}

void ScrollBase::setMirrored(bool mirrored)
{
    DragView::setMirrored(mirrored);
    m_container->setMirrored(mirrored);
}

void ScrollBase::addChild(Ref<Node> child, int z)
{
    m_container->addChild(std::move(child), z);
}

// Where the container may be

Vec2 ScrollBase::getMinOffset() const
{
    // With y pointing up, the least offset shows the top of the content. Content 300 high in a
    // view of 100 ranges from -200, the top, to 0, the bottom. Content 60 high gets 40 for both
    // ends and so hangs from the upper edge, while narrow content stays at x = 0.
    const Size view = getContentSize(), inner = getInnerSize();
    return {
        std::min(0.f, view.w - inner.w * m_container->getScaleX()),
        view.h - inner.h * m_container->getScaleY()};
}

Vec2 ScrollBase::getMaxOffset() const
{
    // Short content has a positive least y; the maximum follows it, as std::clamp needs its limits
    // in order.
    return {0, std::max(0.f, getMinOffset().y)};
}

Vec2 ScrollBase::clamped(Vec2 offset) const
{
    const Vec2 least = getMinOffset(), most = getMaxOffset();
    return {std::clamp(offset.x, least.x, most.x), std::clamp(offset.y, least.y, most.y)};
}

void ScrollBase::moveContainer(Vec2 offset)
{
    m_container->setPosition(offset);
    onScrolled();
}

void ScrollBase::setOffset(Vec2 offset)
{
    // Ending the scroll and moving the container both call out, and either may release the view.
    const Ref<ScrollBase> alive(this);
    stopScrolling();
    moveContainer(m_bounce ? offset : clamped(offset));
}

void ScrollBase::setOffset(Vec2 offset, float seconds, Easing easing)
{
    if (seconds <= 0) return setOffset(offset);
    clearTouches(); // the finger loses it
    begin();
    glide(m_bounce ? offset : clamped(offset), {seconds, seconds});
    // glide() fills m_glide anew, so these two have to follow it.
    m_glide.easing = easing;
    m_glide.isAsked = true;
}

void ScrollBase::shiftContainer(Vec2 way)
{
    // Both ends of a glide move along, so one under way continues without a jump. onScrolled() is
    // not called from here.
    m_glide.from += way;
    m_glide.to += way;
    m_container->setPosition(getOffset() + way);
}

void ScrollBase::onSizeChanged()
{
    const Size view = getContentSize(), before = std::exchange(m_viewSize, view);
    const auto top = [this](float height) { return height - getInnerSize().h * m_container->getScaleY(); };
    // What is hidden above the upper edge. With content 300 high, a view growing from 100 to 150
    // and an offset of -180, 20 are hidden, and the new offset is -150 + 20 = -130.
    const float hidden = getOffset().y - top(before.h);
    // Content as large as the old view follows the new size. This has to wait until hidden is
    // known, as top() reads the current inner size.
    if (getInnerSize() == before) setInnerSize(view);
    shiftContainer({0, top(view.h) + hidden - getOffset().y}); // what is at the top stays there
}

// Moving by itself

void ScrollBase::begin()
{
    if (!std::exchange(m_scrolling, true)) onScrollBegan();
}

void ScrollBase::end()
{
    if (std::exchange(m_scrolling, false)) onScrollEnded();
}

void ScrollBase::glide(Vec2 to, Vec2 axisSeconds)
{
    // The axes may take different times; the glide lasts as long as the slower one.
    m_glide = {getOffset(), to, axisSeconds, 0, std::max(axisSeconds.x, axisSeconds.y)};
    schedule("glide", [this](float seconds) { glideStep(seconds); });
}

void ScrollBase::glideStep(float seconds)
{
    const Ref<ScrollBase> alive(this);
    m_glide.elapsed += seconds;
    const auto at = [this](float from, float to, float duration) {
        // Gives the exact target at the end and keeps an axis with no duration from dividing by 0.
        if (m_glide.elapsed >= duration) return to;
        const float left = 1 - m_glide.elapsed / duration;
        // Halfway through, Easing::Out has an eighth of the way left: from 0 to 80 it stands at
        // 70, where a linear glide stands at 40.
        return to - (to - from) * (m_glide.easing == Easing::Out ? left * left * left : left);
    };
    const Glide& g = m_glide;
    const Vec2 offset{at(g.from.x, g.to.x, g.axisSeconds.x), at(g.from.y, g.to.y, g.axisSeconds.y)};
    const bool arrives = g.elapsed >= g.seconds;
    if (arrives) {
        // Cleared before the container moves, so that a glide started from onScrolled() is
        // recognised below and left to run.
        m_glide.seconds = 0;
        unschedule("glide");
    }
    moveContainer(offset);
    if (!arrives || isGliding() || isDragging()) return;
    // A glide asked for by setOffset() may rest beyond an end, whereas one from a finger is
    // brought back.
    if (m_glide.isAsked)
        end();
    else
        settle();
}

void ScrollBase::settle()
{
    const Vec2 at = getOffset(), within = clamped(at);
    // Nothing to bring back, so the movement is over. Otherwise it goes on until the glide back
    // arrives.
    if (at == within) return end();
    glide(within, {kSnapBackSec, kSnapBackSec});
    onSnapBack(at - within);
}

void ScrollBase::stopScrolling()
{
    if (isGliding()) unschedule("glide");
    m_glide.seconds = 0;
    // While a finger holds the content, the movement goes on and ends with the drag.
    if (!isDragging()) end();
}

void ScrollBase::onExit()
{
    const Ref<ScrollBase> alive(this);
    const bool isSent = isGliding() && m_glide.isAsked;
    // A glide asked for by setOffset() is exempt and simply stops where it is.
    if (m_scrolling && !isSent) m_container->setPosition(clamped(getOffset())); // nothing will pull it back
    stopScrolling();
    // stopScrolling() leaves the flag on during a drag. Clearing it before the base call makes an
    // onDragEnded() from there return early, and the end is reported once, below.
    const bool wasScrolling = std::exchange(m_scrolling, false); // by a finger, which now settles nothing
    DragView::onExit();
    if (wasScrolling) onScrollEnded();
}

// Moved by fingers

float ScrollBase::along(Vec2 way) const
{
    switch (m_direction) {
    case ScrollDirection::Vertical: return std::abs(way.y);
    case ScrollDirection::Horizontal: return std::abs(way.x);
    case ScrollDirection::Both: return way.length();
    case ScrollDirection::None: break;
    }
    return 0;
}

bool ScrollBase::isRolling() const
{
    constexpr float kAtRest = 32; // nearly there, it takes taps again
    return isGliding() && !m_glide.isAsked && getOffset().distance(m_glide.to) > kAtRest;
}

void ScrollBase::onDragBegan()
{
    // end() is not called: a finger that catches a glide continues the same movement, so no second
    // start is reported.
    if (isGliding()) unschedule("glide");
    m_glide.seconds = 0;
}

void ScrollBase::onDragged(Vec2 way)
{
    const Ref<ScrollBase> alive(this);
    begin();
    if (m_direction == ScrollDirection::Vertical) way.x = 0;
    if (m_direction == ScrollDirection::Horizontal) way.y = 0;
    const Vec2 at = getOffset(), to = at + way, within = clamped(to);
    if (!m_bounce) return moveContainer(within);
    // Slows one axis beyond its end. With the limit at 0, a move from -10 to 20 is free up to 0
    // and then halved, giving 10; from 10 to 30 gives 20. Moving back from 10 to 5 is not slowed.
    const auto pulled = [](float from, float toward, float limit, float view) {
        // An axis within its range equals its clamped value.
        if (toward == limit) return toward;
        const float begin = (toward > limit) == (from > limit) ? from : limit;
        const bool isLeaving = std::abs(toward - limit) > std::abs(begin - limit);
        if (!isLeaving) return toward;   // only its way beyond the end is slowed
        const float farthest = view / 2; // several quick pulls would leave the view empty
        return std::clamp(begin + (toward - begin) * kPullResistance, limit - farthest, limit + farthest);
    };
    const Size view = getContentSize();
    moveContainer({pulled(at.x, to.x, within.x, view.w), pulled(at.y, to.y, within.y, view.h)});
}

void ScrollBase::onDragEnded(Vec2 speed)
{
    if (!m_scrolling) return;
    const Vec2 at = getOffset();
    if (m_direction == ScrollDirection::Vertical) speed.x = 0;
    if (m_direction == ScrollDirection::Horizontal) speed.y = 0;
    // Content already beyond an end goes straight back instead of flying on.
    if (speed.length() < kSlowest || m_decelerationSec <= 0 || clamped(at) != at) return settle();
    // Cubic easing begins with three times the mean speed.
    const Vec2 free = at + speed * (m_decelerationSec / 3), within = clamped(free);
    // A target within the range stays as it is; one beyond it is cut to the end, plus the
    // overshoot if the content may bounce.
    const auto end = [this](float wanted, float limit) {
        const float beyond = m_bounce ? kLongestOvershoot : 0;
        return std::clamp(wanted, limit - beyond, limit + beyond);
    };
    const Vec2 to{end(free.x, within.x), end(free.y, within.y)};
    // A way cut short takes less time, so the glide still starts at the finger's speed. At 900
    // units a second and one second of deceleration the free way is 300; cut to 160, it takes 3 *
    // 160 / 900, about 0.53 seconds.
    const auto duration = [](float way, float unitsPerSec) {
        return unitsPerSec == 0 ? 0 : 3 * std::abs(way / unitsPerSec);
    };
    const Vec2 seconds{duration(to.x - at.x, speed.x), duration(to.y - at.y, speed.y)};
    // No way is left, for instance at an end without bounce.
    if (seconds.x <= 0 && seconds.y <= 0) return settle();
    glide(to, seconds);
}

// The arrow

void ScrollBase::setArrowHint(bool on, Vec2 offset)
{
    m_arrowHint = on;
    m_arrowOffset = offset;
    changed();
}

// Whole rows down to the lower edge look as if there were no more. Who scrolls knows better.
static bool seemsToEnd(const ScrollBase& view)
{
    constexpr float kSeen = 16; // of the row at the edge, and as much of it that isn't
    const float at = view.getOffset().y;
    // Once the content has been scrolled down from its top, the hint is gone.
    if (view.getDirection() != ScrollDirection::Vertical || at > view.getMinOffset().y + 1) return false;
    // In the container the view's lower edge is at -at. With at = -200, a row from 150 to 230 is
    // clearly cut by the edge at 200, so no arrow is needed. A row from 190 to 270 hides just 10
    // and looks whole, so it does not count.
    return at < view.getMaxOffset().y - kSeen &&
        std::ranges::none_of(view.getContainer().getChildren(), [at](const auto& row) {
               const Rect box = row->getBoundingBox();
               return row->isVisible() && box.y < -at - kSeen && box.top() > -at + kSeen;
           });
}

bool ScrollBase::isArrowShown() const
{
    // The requested arrow disappears within one unit of the bottom, which absorbs rounding.
    return (m_arrowHint && getOffset().y < getMaxOffset().y - 1) || seemsToEnd(*this);
}

static void drawArrow(Renderer& renderer, const Mat4& toWorld, Vec2 tip, uint8_t opacity)
{
    static constexpr float kWidth = 20, kHeight = 12, kThick = 8;
    const struct {
        Color color;
        float border;
    } layers[] = {{{70, 45, 25, opacity}, 3}, {{255, 205, 90, opacity}, 0}};
    const auto out = renderer.addQuads({}, 4);
    size_t i = 0;
    // The dark, wider layer comes first and shows as a border around the bright one. Two layers of
    // two wings make the four quads.
    for (const auto& [color, border] : layers)
        for (const float side : {-1.f, 1.f}) {
            const Vec2 low{tip.x, tip.y - border};
            const Vec2 high{tip.x + side * (kWidth + border), tip.y + kHeight - border * 0.4f};
            const Vec2 up{0, kThick + 2 * border};
            for (const Vec2 corner : {low, high, low + up, high + up}) {
                const Vec2 at = toWorld.transform(corner);
                out[i++] = {at.x, at.y, 0, color, 0, 0};
            }
        }
}

void ScrollBase::visit(Renderer& renderer, const Mat4& parent, bool parentMoved)
{
    // The children are drawn first, so the arrow lies on top of them.
    DragView::visit(renderer, parent, parentMoved);
    if (!isVisible() || !isArrowShown() || !(getCameraMask() & renderer.getCameraMask())) return;
    constexpr float kInside = 8, kOnTheEdge = -12; // where it covers none of the whole rows
    const Vec2 tip = Vec2{getContentSize().w / 2, m_arrowHint ? kInside : kOnTheEdge} + m_arrowOffset;
    drawArrow(renderer, parent * getNodeToParent(), tip, getDisplayedColor().a);
}

// Cloning

void ScrollBase::copyProperties(const Node& model)
{
    DragView::copyProperties(model);
    const auto& from = static_cast<const ScrollBase&>(model);
    setDirection(from.m_direction);
    m_bounce = from.m_bounce;
    m_decelerationSec = from.m_decelerationSec;
    m_arrowHint = from.m_arrowHint;
    m_arrowOffset = from.m_arrowOffset;
    setInnerSize(from.getInnerSize());
    m_container->setScale(from.m_container->getScaleX(), from.m_container->getScaleY());
    // Comes last, as changes of size can shift the container.
    m_container->setPosition(from.getOffset());
}

void ScrollBase::copyChildren(const Node& model)
{
    // The constructor has already made the clone's container, so its contents are copied rather
    // than the container itself; addChild() puts them inside.
    for (const auto& child : static_cast<const ScrollBase&>(model).m_container->getChildren())
        addChild(child->clone(), child->getLocalZOrder());
}

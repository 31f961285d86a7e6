#include "UI/Foundation/ProgressActions.h"

#include "Engine/App/Scheduler.h"
#include "Engine/App/View.h"
#include "Engine/Effects/MotionStreak.h"
#include "Engine/Widgets/LoadingBar.h"
#include "UI/Foundation/ShownAction.h"

#include <algorithm>
#include <cmath>

static void placeCursor(const LoadingBar& bar, Node& cursor)
{
    const float percent = bar.getPercent();
    cursor.setVisible(percent > 0 && percent < 100);
    if (!cursor.isVisible()) return;
    const Size size = bar.getContentSize();
    const float x = percent * size.w / 100;
    // It never sticks out at the empty end.
    cursor.setScale(std::min(1.f, x / std::max(1.f, cursor.getContentSize().w)), cursor.getScaleY());
    cursor.setPosition({bar.getFillFrom() == LoadingBar::Side::Left ? x : size.w - x, size.h / 2});
}

act::Interval CLoadingBarProgressAction::create(float from, float to, float seconds)
{
    return ShownAction::realTime(seconds, [=](Node& node) -> ShownAction::Show {
        auto* bar = dynamic_cast<LoadingBar*>(&node);
        if (!bar) return {};
        Node* cursor = bar->getChildByName("m_pImageCursor");
        if (!cursor) cursor = bar->getChildByName("m_pSpriteCursor");
        return [=, cursor = Ref<Node>(cursor)](float share) {
            // Nothing is drawn again for less than half a unit: a work of hours would cost every frame.
            const float steps = std::max(1.f, bar->getContentSize().w * 2),
                        percent = from + share * (to - from);
            bar->setPercent(share < 1 ? std::round(percent * steps / 100) * 100 / steps : percent);
            if (cursor) placeCursor(*bar, *cursor);
        };
    });
}

act::Interval CProgressAction::create(float from, float to, float seconds)
{
    return ShownAction::realTime(seconds, [=](Node& node) -> ShownAction::Show {
        return [=, &node](float share) { node.setScale(from + share * (to - from), node.getScaleY()); };
    });
}

act::Interval ResizeTo::create(float seconds, Size size)
{
    return make<ShownAction>(seconds, [=](Node& node) -> ShownAction::Show {
        const Size from = node.getContentSize();
        return [=, &node](float share) {
            node.setContentSize({from.w + (size.w - from.w) * share, from.h + (size.h - from.h) * share});
        };
    });
}

// The nine-slice bar

Ref<C9ScaleSpritePorgress> C9ScaleSpritePorgress::create(Ref<NineSlice> sprite)
{
    if (!sprite) return {};
    auto bar = make<C9ScaleSpritePorgress>();
    bar->setTarget9ScaleSprite(std::move(sprite));
    return bar;
}

C9ScaleSpritePorgress::~C9ScaleSpritePorgress()
{
    Scheduler::singleton().unscheduleUpdate(this);
}

void C9ScaleSpritePorgress::setTarget9ScaleSprite(Ref<NineSlice> sprite)
{
    if (!sprite) return;
    m_sprite = std::move(sprite);
    m_full = m_sprite->getContentSize();
}

void C9ScaleSpritePorgress::setPercentage(float share)
{
    m_current = std::clamp(share, 0.f, 1.f);
    if (!m_final) m_final = m_current;
    const bool isWide = m_type == EProgressType::Width;
    m_sprite->setContentSize(
        isWide ? Size{m_full.w * m_current, m_full.h} : Size{m_full.w, m_full.h * m_current});
    m_sprite->setVisible(m_current > 0.00001f);
}

void C9ScaleSpritePorgress::progressToPercentage(
    float secondsPerFullBar, float target, EAnimType type, float extraLaps, std::optional<float> start)
{
    stopUpdatePercentage();
    if (start) setPercentage(*start);
    m_animation = type;
    m_final = m_end = target;
    if (m_current == target) return;
    if (type == EAnimType::Forward) m_end += std::abs(extraLaps);
    if (type == EAnimType::Backward) m_end -= std::abs(extraLaps);
    if (m_current == m_end) return setPercentage(target);
    m_speed = (m_end > m_current ? 1 : -1) / std::max(0.001f, secondsPerFullBar);
    Scheduler::singleton().scheduleUpdate(this, 0, [this](float seconds) { step(seconds); });
}

void C9ScaleSpritePorgress::stopUpdatePercentage()
{
    Scheduler::singleton().unscheduleUpdate(this);
    setPercentage(m_final.value_or(0));
}

void C9ScaleSpritePorgress::step(float seconds)
{
    float now = m_current + m_speed * seconds;
    if (m_speed > 0 ? now >= m_end : now <= m_end) return stopUpdatePercentage();
    if (m_animation == EAnimType::Forward && now > 1) m_end -= 1, now -= 1;
    if (m_animation == EAnimType::Backward && now < 0) m_end += 1, now += 1;
    setPercentage(now);
}

// Following

static void placeAt(Node& node, Vec2 world)
{
    if (const Node* parent = node.getParent()) node.setPosition(parent->toNodeSpace(world));
}

void FollowTarget::step(float)
{
    Node* node = getTarget();
    if (!node || !node->getParent() || !m_followed->getParent()) return;
    Vec2 place = m_followed->getPosition();
    if (node->getParent() != m_followed->getParent()) // a tilted ground loses its depth on that way
        place = node->getParent()->toNodeSpace(m_followed->getParent()->toWorldSpace(place));
    node->setPosition(place + m_offset);
}

Ref<Action> FollowTarget::clone() const
{
    return make<FollowTarget>(m_followed, m_offset);
}

void leaveTrail(Node& missile, float flightSec)
{
    constexpr float kFadeSec = 0.4f, kLeastSegment = 6, kWidth = 12;
    const auto trail = make<MotionStreak>(
        kFadeSec, kLeastSegment, kWidth * missile.getScaleX(), Color{255, 255, 255, 255},
        "pmrt_new/effect/jjc_new_gjtw.png");
    trail->setBlend(Blend::kAdditive);
    trail->setPosition(missile.getPosition());
    missile.getParent()->addChild(trail, missile.getLocalZOrder() - 1); // side by side they are drawn at once
    trail->runAction(make<FollowTarget>(Ref<Node>(&missile)));
    trail->runAction(act::sequence(act::delay(flightSec), act::callWith([](Node& node) {
                                       node.stopAllActions(); // the missile may fly again elsewhere
                                       node.runAction(act::sequence(act::delay(kFadeSec), act::removeSelf()));
                                   })));
}

void FullScreenFollow::step(float seconds)
{
    if (m_boundary != Rect()) return Follow::step(seconds);
    if (getTarget()) placeAt(*getTarget(), m_followed->toWorldSpace({}));
}

Ref<Action> FullScreenFollow::clone() const
{
    return make<FullScreenFollow>(m_followed, m_boundary);
}

FarScreenFollow::FarScreenFollow(Ref<Node> followed, Rect boundary, float factor)
    : Follow(std::move(followed), boundary),
      m_last(placeOfFollowed()),
      m_factor(factor)
{
}

float FarScreenFollow::placeOfFollowed() const
{
    return m_followed->getPosition().x / m_followed->getScaleX();
}

void FarScreenFollow::step(float)
{
    const Size view = View::singleton().getDesignSize();
    const bool isCovered = m_boundary != Rect() && m_boundary.w <= view.w && m_boundary.h <= view.h;
    if (!getTarget() || isCovered) return;
    const float now = placeOfFollowed(), way = now - std::exchange(m_last, now);
    if (way != 0) getTarget()->setPosition(getTarget()->getPosition() + Vec2{way * m_factor, 0});
}

Ref<Action> FarScreenFollow::clone() const
{
    return make<FarScreenFollow>(m_followed, m_boundary, m_factor);
}

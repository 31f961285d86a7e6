#include "Engine/Scene/Actions.h"

#include "Engine/App/View.h"
#include "Engine/Render/Sprite.h"

#include <algorithm>
#include <cmath>

namespace act {
namespace {

// Most actions: a start, which remembers where the node was, and an update.
template <class State>
class Simple : public IntervalAction {
public:
    using Begin = std::function<void(Node&, State&)>;
    using Update = std::function<void(Node&, State&, float share)>;
    using Reverse = std::function<Interval()>;
    Simple(float seconds, State state, Begin begin, Update update, Reverse reverse = {})
        : IntervalAction(seconds),
          m_initial(state),
          m_state(std::move(state)),
          m_begin(std::move(begin)),
          m_update(std::move(update)),
          m_reverse(std::move(reverse))
    {
    }
    void start(Node& target) override
    {
        IntervalAction::start(target);
        m_state = m_initial;
        if (m_begin) m_begin(target, m_state);
    }
    void update(float share) override
    {
        const auto update = m_update; // it may end this action
        update(*getTarget(), m_state, share);
    }
    Ref<Action> clone() const override
    {
        auto copy = make<Simple>(getDuration(), m_initial, m_begin, m_update, m_reverse);
        copy->copyBase(*this);
        return copy;
    }
    Ref<Action> reverse() const override { return m_reverse ? m_reverse() : Interval(); }

private:
    State m_initial, m_state;
    Begin m_begin;
    Update m_update;
    Reverse m_reverse;
};

struct Nothing {};

Interval instant(std::function<void(Node&)> act, Simple<Nothing>::Reverse reverse = {})
{
    return make<Simple<Nothing>>(
        0.f, Nothing{}, nullptr, [act](Node& node, Nothing&, float) { act(node); }, std::move(reverse));
}

// A way through the parent's space; `at` is relative to the start.
struct Way {
    Vec2 start, last, end;
};
template <class At>
Interval along(float seconds, Vec2 end, bool isPlace, At at, Simple<Way>::Reverse reverse = {})
{
    return make<Simple<Way>>(
        seconds, Way{{}, {}, end},
        [isPlace](Node& node, Way& way) {
            way.start = way.last = node.getPosition();
            if (isPlace) way.end -= way.start;
        },
        [at](Node& node, Way& way, float share) {
            way.start += node.getPosition() - way.last; // something else has moved it
            way.last = way.start + at(way, share);
            node.setPosition(way.last);
            way.last = node.getPosition();
        },
        std::move(reverse));
}

Vec2 straight(const Way& way, float share)
{
    return way.end * share;
}

Vec2 bezier(Vec2 a, Vec2 b, Vec2 end, float t)
{
    const float s = 1 - t;
    return a * (3 * s * s * t) + b * (3 * s * t * t) + end * (t * t * t);
}

auto jumping(float height, int jumps)
{
    return [=](const Way& way, float share) {
        const float part = std::fmod(share * jumps, 1.f);
        return way.end * share + Vec2{0, share == 1 ? 0 : height * 4 * part * (1 - part)};
    };
}

struct Change {
    Vec2 from, by;
};

class Sequence final : public IntervalAction {
public:
    explicit Sequence(std::vector<Interval> actions) : IntervalAction(0), m_actions(std::move(actions))
    {
        std::erase(m_actions, nullptr);
        for (const auto& action : m_actions)
            m_duration += action->getDuration();
    }
    void start(Node& target) override
    {
        IntervalAction::start(target);
        m_at = 0;
        m_begun = 0;
        m_running = false;
    }
    void update(float share) override
    {
        const Ref<Sequence> alive(this);
        const float elapsed = share * m_duration;
        while (m_at < m_actions.size() && getTarget()) {
            IntervalAction& action = *m_actions[m_at];
            if (!std::exchange(m_running, true)) action.start(*getTarget());
            const bool ends = share == 1 || elapsed >= m_begun + action.getDuration();
            action.update(ends ? 1 : std::max(0.f, (elapsed - m_begun) / action.getDuration()));
            if (!ends || !getTarget()) return;
            action.stop();
            m_running = false;
            m_begun += action.getDuration();
            ++m_at;
        }
    }
    void stop() override
    {
        if (m_running) m_actions[m_at]->stop();
        m_running = false;
        IntervalAction::stop();
    }
    Ref<Action> clone() const override
    {
        auto copy = make<Sequence>(cloned(m_actions));
        copy->copyBase(*this);
        return copy;
    }
    Ref<Action> reverse() const override
    {
        auto actions = reversed(m_actions);
        std::reverse(actions.begin(), actions.end());
        return actions.empty() ? Ref<Action>() : make<Sequence>(actions);
    }
    static std::vector<Interval> cloned(const std::vector<Interval>& actions)
    {
        std::vector<Interval> copies;
        for (const auto& action : actions)
            copies.push_back(static_cast<IntervalAction*>(action->clone().get()));
        return copies;
    }
    static std::vector<Interval> reversed(const std::vector<Interval>& actions) // empty: one has no reverse
    {
        std::vector<Interval> copies;
        for (const auto& action : actions) {
            const Ref<Action> copy = action->reverse();
            if (!copy) return {};
            copies.push_back(static_cast<IntervalAction*>(copy.get()));
        }
        return copies;
    }

private:
    std::vector<Interval> m_actions;
    size_t m_at = 0;
    float m_begun = 0; // when the present one began
    bool m_running = false;
};

class Together final : public IntervalAction {
public:
    explicit Together(std::vector<Interval> actions) : IntervalAction(0), m_actions(std::move(actions))
    {
        std::erase(m_actions, nullptr);
        for (const auto& action : m_actions)
            m_duration = std::max(m_duration, action->getDuration());
    }
    void start(Node& target) override
    {
        IntervalAction::start(target);
        m_done.assign(m_actions.size(), false);
        for (const auto& action : m_actions)
            action->start(target);
    }
    void update(float share) override
    {
        const Ref<Together> alive(this);
        for (size_t i = 0; i < m_actions.size() && getTarget(); ++i) {
            if (m_done[i]) continue;
            const float duration = m_actions[i]->getDuration();
            m_done[i] = share == 1 || share * m_duration >= duration;
            m_actions[i]->update(m_done[i] ? 1 : share * m_duration / duration);
        }
    }
    void stop() override
    {
        for (const auto& action : m_actions)
            action->stop();
        IntervalAction::stop();
    }
    Ref<Action> clone() const override
    {
        auto copy = make<Together>(Sequence::cloned(m_actions));
        copy->copyBase(*this);
        return copy;
    }
    Ref<Action> reverse() const override
    {
        auto actions = Sequence::reversed(m_actions);
        return actions.empty() ? Ref<Action>() : make<Together>(actions);
    }

private:
    std::vector<Interval> m_actions;
    std::vector<bool> m_done;
};

class RepeatForever final : public Action {
public:
    explicit RepeatForever(Interval action) : m_action(std::move(action)) {}
    void start(Node& target) override
    {
        Action::start(target);
        m_action->start(target);
    }
    void step(float seconds) override
    {
        const Ref<RepeatForever> alive(this);
        m_action->step(seconds);
        if (!getTarget() || !m_action->isDone()) return;
        const float duration = m_action->getDuration();
        const float late = duration > 0 ? std::fmod(m_action->getElapsed() - duration, duration) : 0;
        m_action->start(*getTarget());
        m_action->step(late);
    }
    bool isDone() const override { return false; }
    void stop() override
    {
        m_action->stop();
        Action::stop();
    }
    Ref<Action> clone() const override
    {
        auto copy = make<RepeatForever>(static_cast<IntervalAction*>(m_action->clone().get()));
        copy->copyBase(*this);
        return copy;
    }

private:
    Interval m_action;
};

class Ease final : public IntervalAction {
public:
    Ease(Interval action, std::function<float(float)> curve)
        : IntervalAction(action->getDuration()),
          m_action(std::move(action)),
          m_curve(std::move(curve))
    {
    }
    void start(Node& target) override
    {
        IntervalAction::start(target);
        m_action->start(target);
    }
    void update(float share) override { m_action->update(share == 1 ? 1 : m_curve(share)); }
    void stop() override
    {
        m_action->stop();
        IntervalAction::stop();
    }
    Ref<Action> clone() const override
    {
        auto copy = make<Ease>(static_cast<IntervalAction*>(m_action->clone().get()), m_curve);
        copy->copyBase(*this);
        return copy;
    }
    Ref<Action> reverse() const override
    {
        const Ref<Action> back = m_action->reverse();
        const auto mirrored = [curve = m_curve](float share) { return 1 - curve(1 - share); };
        return back ? make<Ease>(static_cast<IntervalAction*>(back.get()), mirrored) : Ref<Ease>();
    }

private:
    Interval m_action;
    std::function<float(float)> m_curve;
};

} // namespace

Interval moveTo(float seconds, Vec2 place)
{
    return along(seconds, place, true, straight);
}

Interval moveBy(float seconds, Vec2 way)
{
    return along(seconds, way, false, straight, [=] { return moveBy(seconds, way * -1); });
}

Interval bezierBy(float seconds, const Curve& curve)
{
    const auto at = [curve](const Way&, float t) {
        return bezier(curve.control1, curve.control2, curve.end, t);
    };
    return along(seconds, curve.end, false, at, [=] {
        return bezierBy(seconds, {curve.control2 - curve.end, curve.control1 - curve.end, curve.end * -1});
    });
}

Interval bezierTo(float seconds, const Curve& curve)
{
    return along(seconds, curve.end, true, [curve](const Way& way, float t) {
        const Vec2 origin = curve.end - way.end; // where the node began
        return bezier(curve.control1 - origin, curve.control2 - origin, way.end, t);
    });
}

Interval jumpBy(float seconds, Vec2 way, float height, int jumps)
{
    return along(seconds, way, false, jumping(height, jumps), [=] {
        return jumpBy(seconds, way * -1, height, jumps);
    });
}

Interval jumpTo(float seconds, Vec2 place, float height, int jumps)
{
    return along(seconds, place, true, jumping(height, jumps));
}

Interval scaleTo(float seconds, float scale)
{
    return scaleTo(seconds, scale, scale);
}

Interval scaleTo(float seconds, float x, float y)
{
    return make<Simple<Change>>(
        seconds, Change{},
        [=](Node& node, Change& change) {
            change.from = {node.getScaleX(), node.getScaleY()};
            change.by = Vec2{x, y} - change.from;
        },
        [=](Node& node, Change& change, float share) {
            const Vec2 scale = share == 1 ? Vec2{x, y} : change.from + change.by * share;
            node.setScale(scale.x, scale.y);
        });
}

Interval scaleBy(float seconds, float factor)
{
    return make<Simple<Change>>(
        seconds, Change{},
        [=](Node& node, Change& change) {
            change.from = {node.getScaleX(), node.getScaleY()};
            change.by = change.from * (factor - 1);
        },
        [](Node& node, Change& change, float share) {
            const Vec2 scale = change.from + change.by * share;
            node.setScale(scale.x, scale.y);
        },
        [=] { return scaleBy(seconds, factor == 0 ? 0 : 1 / factor); });
}

Interval rotateTo(float seconds, float degrees)
{
    return make<Simple<Change>>(
        seconds, Change{},
        [=](Node& node, Change& change) {
            change.from.x = node.getRotation();
            change.by.x = std::remainder(degrees - change.from.x, 360.f);
        },
        [=](Node& node, Change& change, float share) {
            node.setRotation(share == 1 ? degrees : change.from.x + change.by.x * share);
        });
}

Interval rotateBy(float seconds, float degrees)
{
    return make<Simple<Change>>(
        seconds, Change{}, [](Node& node, Change& change) { change.from.x = node.getRotation(); },
        [=](Node& node, Change& change, float share) { node.setRotation(change.from.x + degrees * share); },
        [=] { return rotateBy(seconds, -degrees); });
}

static Interval fade(float seconds, int from, int to, Simple<Change>::Reverse reverse = {})
{
    return make<Simple<Change>>(
        seconds, Change{},
        [=](Node& node, Change& change) { change.from.x = from < 0 ? node.getOpacity() : from; },
        [=](Node& node, Change& change, float share) {
            node.setOpacity(uint8_t(std::lround(change.from.x + (to - change.from.x) * share)));
        },
        std::move(reverse));
}

Interval fadeIn(float seconds)
{
    return fade(seconds, 0, 255, [=] { return fadeOut(seconds); });
}

Interval fadeOut(float seconds)
{
    return fade(seconds, -1, 0, [=] { return fadeIn(seconds); });
}

Interval fadeTo(float seconds, uint8_t opacity)
{
    return fade(seconds, -1, opacity);
}

Interval animate(std::vector<std::string> pictures, float secondsEach)
{
    const float seconds = float(pictures.size()) * secondsEach;
    const auto show = [pictures](Node& node, int& shown, float share) {
        const int last = int(pictures.size()) - 1, next = std::min(last, int(share * float(pictures.size())));
        auto* sprite = dynamic_cast<Sprite*>(&node);
        if (sprite && next >= 0 && next != std::exchange(shown, next))
            sprite->setPicture(pictures[size_t(next)]);
    };
    return make<Simple<int>>(seconds, -1, nullptr, show, [=] {
        return animate({pictures.rbegin(), pictures.rend()}, secondsEach);
    });
}

Interval delay(float seconds)
{
    return make<Simple<Nothing>>(
        seconds, Nothing{}, nullptr, [](Node&, Nothing&, float) {}, [=] { return delay(seconds); });
}

Interval show()
{
    return instant([](Node& node) { node.setVisible(true); }, hide);
}

Interval hide()
{
    return instant([](Node& node) { node.setVisible(false); }, show);
}

Interval removeSelf()
{
    return instant([](Node& node) { node.removeFromParent(); });
}

Interval call(std::function<void()> function)
{
    return instant([function = std::move(function)](Node&) {
        if (function) function();
    });
}

Interval callWith(std::function<void(Node&)> function)
{
    return instant(std::move(function));
}

Interval custom(float seconds, std::function<void(Node&, float)> update)
{
    return make<Simple<Nothing>>(
        seconds, Nothing{}, nullptr, [update](Node& node, Nothing&, float share) { update(node, share); });
}

Interval sequence(std::vector<Interval> actions)
{
    return make<Sequence>(std::move(actions));
}

Interval together(std::vector<Interval> actions)
{
    return make<Together>(std::move(actions));
}

Interval repeat(Interval action, int times)
{
    std::vector<Interval> actions;
    for (int i = 0; i < times; ++i)
        actions.push_back(static_cast<IntervalAction*>(action->clone().get()));
    return sequence(std::move(actions));
}

Ref<Action> repeatForever(Interval action)
{
    return make<RepeatForever>(std::move(action));
}

Interval easeIn(Interval action, float rate)
{
    return make<Ease>(std::move(action), [=](float t) { return std::pow(t, rate); });
}

Interval easeOut(Interval action, float rate)
{
    return make<Ease>(std::move(action), [=](float t) { return std::pow(t, 1 / rate); });
}

Interval easeInOut(Interval action, float rate)
{
    return make<Ease>(std::move(action), [=](float t) {
        return t < 0.5f ? std::pow(2 * t, rate) / 2 : 1 - std::pow(2 - 2 * t, rate) / 2;
    });
}

Interval easeQuadraticOut(Interval action)
{
    return make<Ease>(std::move(action), [](float t) { return t * (2 - t); });
}

Interval easeExponentialInOut(Interval action)
{
    return make<Ease>(std::move(action), [](float t) {
        if (t <= 0) return 0.f;
        return t < 0.5f ? std::exp2(20 * t - 10) / 2 : 1 - std::exp2(10 - 20 * t) / 2;
    });
}

} // namespace act

Follow::Follow(Ref<Node> followed, Rect boundary) : m_followed(std::move(followed)), m_boundary(boundary) {}

void Follow::step(float)
{
    const Size view = View::singleton().getDesignSize();
    Vec2 place = Vec2{view.w / 2, view.h / 2} - m_followed->getPosition();
    if (m_boundary != Rect{}) {
        if (m_boundary.w <= view.w && m_boundary.h <= view.h) return; // all of it is in view
        const auto clamped = [](float value, float least, float greatest) {
            return std::min(std::max(value, std::min(least, greatest)), greatest);
        };
        place.x = clamped(place.x, view.w - m_boundary.right(), -m_boundary.x);
        place.y = clamped(place.y, view.h - m_boundary.top(), -m_boundary.y);
    }
    getTarget()->setPosition(place);
}

bool Follow::isDone() const
{
    return !m_followed->isRunning();
}

Ref<Action> Follow::clone() const
{
    auto copy = make<Follow>(m_followed, m_boundary);
    copy->copyBase(*this);
    return copy;
}

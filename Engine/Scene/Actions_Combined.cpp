#include "Engine/Scene/Actions.h"

#include <algorithm>
#include <cmath>

// Actions that run others.

namespace act {
namespace {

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

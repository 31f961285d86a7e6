/*
 * Makes the ready-made actions by filling in `Simple`: a state, a function that reads the node at
 * the start, one that sets it for a share of the time and, for some, one that makes the reverse.
 * Movements go through `along`, which adds to whatever else moves the node; scale, rotation and
 * opacity are set outright from the remembered start. The closures capture by value, as they
 * outlive the call that makes them.
 */
#include "Engine/Scene/Actions.h"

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
        // A second run needs the state as it was given. A `moveTo` x = 100 from 30 turns its end
        // into a way of 70; begun again at 100 with that, it would go to 70.
        m_state = m_initial;
        if (m_begin) m_begin(target, m_state);
    }
    void update(float share) override
    {
        const Ref<Simple> alive(this); // it may end this action
        m_update(*getTarget(), m_state, share);
    }
    Ref<Action> clone() const override
    {
        // The initial state is passed on, so the clone of a running action starts from the
        // beginning.
        auto copy = make<Simple>(getDuration(), m_initial, m_begin, m_update, m_reverse);
        copy->copyBase(*this);
        return copy;
    }
    Ref<Action> reverse() const override { return m_reverse ? m_reverse() : Interval(); }

private:
    // The order counts: the constructor copies its argument into the first and then moves it into
    // the second.
    State m_initial, m_state;
    Begin m_begin;
    Update m_update;
    Reverse m_reverse;
};

struct Nothing {};

// With a duration of 0 the manager's first step already gives the share 1 and ends the action, so
// `act` runs once, in the update after `run` and not within it.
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
            // Moving by 100 from 0, the node is at 50 after half the time. If something pushes it
            // to 60, the start becomes 10 and the share 0.6 leads to 70, so several movements add
            // up. A move to a place then ends beside it by as much.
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
    // A cubic curve that begins at the origin, so the term of its first point is gone. At t = 1
    // only `end` is left.
    return a * (3 * s * s * t) + b * (3 * s * t * t) + end * (t * t * t);
}

auto jumping(float height, int jumps)
{
    return [=](const Way& way, float share) {
        // Each jump is a parabola that peaks at `height` when `part` is 0.5. With 2 jumps, a share
        // of 0.25 is the first peak and 0.5 the landing between them.
        const float part = std::fmod(share * jumps, 1.f);
        return way.end * share + Vec2{0, share == 1 ? 0 : height * 4 * part * (1 - part)};
    };
}

struct Change {
    Vec2 from, by;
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
        // Backwards the control points change places and are measured from the old end. Controls
        // (0, 50) and (80, 50) with the end (100, 0) become (-20, 50) and (-100, 50) with (-100,
        // 0).
        return bezierBy(seconds, {curve.control2 - curve.end, curve.control1 - curve.end, curve.end * -1});
    });
}

Interval bezierTo(float seconds, const Curve& curve)
{
    return along(seconds, curve.end, true, [curve](const Way& way, float t) {
        // `along` has subtracted the start from the end by now: for the place 100 and a start at
        // 30, `way.end` is 70 and this gives 30 again. The control points are places, too, and
        // need it taken off.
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
            // No factor undoes a scaling to 0, so the reverse of that stays at 0.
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
            // The shorter way round, from -180 to 180: from 350 to 10 it is +20, not -340. That
            // ends at 370, so the last step sets the 10 that was asked for.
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
        // With 4 pictures, a share of 0.5 shows index 2; a share of 1 would give 4 and is held at
        // 3. An empty list gives -1, which the test below turns away.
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
    // `hide` is passed as a function, not called: the two name each other as reverse, and calls
    // here would never end.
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
    using Function = std::function<void(Node&, float)>; // what it remembers lasts for one run
    // The function itself is the state. Each start copies the untouched original, so a counter
    // captured by value in a mutable lambda begins anew; what it holds by reference or pointer is
    // not reset.
    return make<Simple<Function>>(
        seconds, std::move(update), nullptr,
        [](Node& node, Function& own, float share) { own(node, share); });
}

} // namespace act

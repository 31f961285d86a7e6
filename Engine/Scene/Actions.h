#pragma once
#include "Engine/Core/Geometry.h"
#include "Engine/Scene/Action.h"

#include <string>

// The actions of the engine:
//   node.runAction(act::sequence(act::delay(1), act::fadeOut(0.5f), act::removeSelf()));
namespace act {

using Interval = Ref<IntervalAction>;

// Moves stack with each other and with whatever else moves the node meanwhile.
Interval moveTo(float seconds, Vec2 place);
Interval moveBy(float seconds, Vec2 way);
struct Curve { // a cubic Bezier, relative to the start
    Vec2 control1, control2, end;
};
Interval bezierBy(float seconds, const Curve& curve);
Interval bezierTo(float seconds, const Curve& curve); // its points are places in the parent
Interval jumpBy(float seconds, Vec2 way, float height, int jumps);
Interval jumpTo(float seconds, Vec2 place, float height, int jumps);

Interval scaleTo(float seconds, float scale);
Interval scaleTo(float seconds, float x, float y);
Interval scaleBy(float seconds, float factor);
Interval rotateTo(float seconds, float degrees); // the short way round
Interval rotateBy(float seconds, float degrees);
Interval fadeIn(float seconds); // of this node only, unless it cascades its opacity
Interval fadeOut(float seconds);
Interval fadeTo(float seconds, uint8_t opacity);
Interval animate(std::vector<std::string> pictures, float secondsEach); // of a sprite; the last one stays

Interval delay(float seconds);
Interval show();
Interval hide();
Interval removeSelf();
Interval call(std::function<void()> function);
Interval callWith(std::function<void(Node&)> function);
Interval custom(float seconds, std::function<void(Node&, float share)> update);

Interval sequence(std::vector<Interval> actions);
Interval together(std::vector<Interval> actions);
template <class... A>
Interval sequence(Interval first, A... more)
{
    return sequence(std::vector<Interval>{std::move(first), std::move(more)...});
}
template <class... A>
Interval together(Interval first, A... more)
{
    return together(std::vector<Interval>{std::move(first), std::move(more)...});
}
Interval repeat(Interval action, int times);
Ref<Action> repeatForever(Interval action);

Interval easeIn(Interval action, float rate = 2);
Interval easeOut(Interval action, float rate = 2);
Interval easeInOut(Interval action, float rate = 2);
Interval easeQuadraticOut(Interval action); // gentler at first than `easeOut`
Interval easeExponentialInOut(Interval action);

} // namespace act

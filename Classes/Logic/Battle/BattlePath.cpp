/*
 * Keeps a list of waypoints with a position in it, and bends the way to the next one for units
 * that need room to turn. The arc is only worked out on request and isn't stored, so it follows
 * from the position and heading given at that moment.
 */
#include "Logic/Battle/BattlePath.h"

#include "Logic/Battle/BattleArea.h"

#include <algorithm>
#include <cmath>
#include <numbers>

static constexpr float kPi = std::numbers::pi_v<float>;

static float angleOf(Vec2 v)
{
    return std::atan2(v.y, v.x);
}

Vec2 BattlePath::currentWaypoint() const
{
    return m_current < m_waypoints.size() ? m_waypoints[m_current] : Vec2{};
}

bool BattlePath::moveNextWaypoint()
{
    if (m_current >= m_waypoints.size()) return false;
    // Passing the last waypoint still returns true; after that currentWaypoint gives {} and the
    // next call returns false.
    ++m_current;
    return true;
}

// Along a circle beside the start until the tangent to the one beside the waypoint.
std::vector<Vec2> BattlePath::getCurrentWaypoints(Vec2 position, Vec2 heading) const
{
    constexpr float kRadius = 50, kStep = 0.04363323f; // 2.5 degrees
    if (m_current >= m_waypoints.size()) return {};
    const Vec2 waypoint = m_waypoints[m_current], way = unit(waypoint - position);
    // Too near for an arc: below 75 the unit goes straight.
    if (position.distance(waypoint) < 1.5f * kRadius) return {waypoint};

    const auto left = [](Vec2 v) { return Vec2{-v.y, v.x}; };
    bool turnsLeft = cross(heading, way) >= 0, endsLeft = true;
    const auto first = [&] { return position + left(heading) * (turnsLeft ? kRadius : -kRadius); };
    const auto second = [&] { return waypoint + left(way) * (endsLeft ? kRadius : -kRadius); };
    // Circles that overlap have no tangent crossing between them, so both change sides.
    if (first().distance(second()) < 2 * kRadius) turnsLeft = !turnsLeft, endsLeft = !endsLeft;

    const Vec2 middle = first(), between = second() - middle;
    const float side = turnsLeft ? 1.f : -1.f;
    // The angle between the line of centres and the radius to the tangent point. Circles on the
    // same side give 90 degrees; on opposite sides with centres 200 apart it is acos(50 / 100), 60
    // degrees.
    const float apart = turnsLeft == endsLeft
        ? kPi / 2
        : std::acos(std::min(1.f, kRadius / (between.length() / 2))); // circles that touch have one tangent
    const float begin = angleOf(position - middle);
    float arc = std::remainder(angleOf(between) - side * apart - begin, 2 * kPi) * side;
    // The turn goes one way only, so an angle behind the start becomes most of a full circle.
    if (arc < 0) arc += 2 * kPi;

    std::vector<Vec2> points;
    const auto add = [&](float turned) {
        const float angle = begin + side * turned;
        points.push_back(middle + Vec2{std::cos(angle), std::sin(angle)} * kRadius);
    };
    for (int i = 0; float(i) * kStep < arc; ++i)
        add(float(i) * kStep);
    // The loop stops short of the end, which is added exactly; its first point is the position
    // itself.
    add(arc);
    points.push_back(waypoint);
    return points;
}

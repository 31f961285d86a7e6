#pragma once
#include "Engine/Core/Geometry.h"

#include <array>

// The ground that a unit covers: a convex area, its corners clockwise.
struct SBattleAgentArea {
    std::array<Vec2, 4> corners{};
    // A box around `centre`, its height along the heading.
    static SBattleAgentArea around(Vec2 centre, Vec2 heading, Size box);
    Vec2 getCenterOfGravityPoint() const;
    float getRadius() const; // between that of the nearest corner and the farthest
    bool isContainsPoint(Vec2 point) const;
    bool isIntersectCircle(Vec2 centre, float radius) const;   // also when one lies within the other
    bool isIntersectArea(const SBattleAgentArea& other) const; // likewise
};

struct SBattleAgentCircleBounding {
    float radius = 0;
    Vec2 centre;
    bool isIntersect(Vec2 other, float otherRadius) const
    {
        return centre.distance(other) <= radius + otherRadius;
    }
};

inline float dot(Vec2 a, Vec2 b)
{
    return a.x * b.x + a.y * b.y;
}
inline float cross(Vec2 a, Vec2 b)
{
    return a.x * b.y - a.y * b.x;
}
inline Vec2 unit(Vec2 v) // of no length: itself
{
    const float length = v.length();
    return length > 0 ? v * (1 / length) : v;
}
inline Vec2 turned(Vec2 v, Vec2 by) // by the angle of a unit vector
{
    return {v.x * by.x - v.y * by.y, v.x * by.y + v.y * by.x};
}

#include "Logic/Battle/BattleArea.h"

#include <algorithm>

SBattleAgentArea SBattleAgentArea::around(Vec2 centre, Vec2 heading, Size box)
{
    const Vec2 along = heading * (box.h / 2), left = Vec2{-heading.y, heading.x} * (box.w / 2);
    return {{centre + left - along, centre + left + along, centre - left + along, centre - left - along}};
}

Vec2 SBattleAgentArea::getCenterOfGravityPoint() const
{
    float area = 0;
    Vec2 sum;
    for (size_t i = 0; i < 4; ++i) {
        const Vec2 a = corners[i], b = corners[(i + 1) % 4];
        area += cross(a, b);
        sum += (a + b) * (cross(a, b) / 3);
    }
    return area == 0 ? corners[0] : sum * (1 / area);
}

float SBattleAgentArea::getRadius() const
{
    const Vec2 centre = getCenterOfGravityPoint();
    const auto [nearest, farthest] = std::minmax(
        {centre.distance(corners[0]), centre.distance(corners[1]), centre.distance(corners[2]),
         centre.distance(corners[3])});
    return (nearest + farthest) / 2;
}

bool SBattleAgentArea::isContainsPoint(Vec2 point) const
{
    bool left = false, right = false;
    for (size_t i = 0; i < 4; ++i) {
        const float side = cross(corners[(i + 1) % 4] - corners[i], point - corners[i]);
        left |= side > 0;
        right |= side < 0;
    }
    return !(left && right);
}

bool SBattleAgentArea::isIntersectCircle(Vec2 centre, float radius) const
{
    if (isContainsPoint(centre)) return true;
    for (size_t i = 0; i < 4; ++i) {
        const Vec2 a = corners[i], edge = corners[(i + 1) % 4] - a;
        const float length = dot(edge, edge);
        const float along = length > 0 ? std::clamp(dot(centre - a, edge) / length, 0.f, 1.f) : 0;
        if (centre.distance(a + edge * along) <= radius) return true;
    }
    return false;
}

bool SBattleAgentArea::isIntersectArea(const SBattleAgentArea& other) const
{
    // Convex areas are apart exactly when an edge of one has all of the other on its far side.
    const auto isApart = [](const SBattleAgentArea& one, const SBattleAgentArea& two) {
        for (size_t i = 0; i < 4; ++i) {
            const Vec2 from = one.corners[i], edge = one.corners[(i + 1) % 4] - from;
            const Vec2 across{-edge.y, edge.x};
            float ownLeast = 0, ownMost = 0;
            for (const Vec2 corner : one.corners) {
                ownLeast = std::min(ownLeast, dot(corner - from, across));
                ownMost = std::max(ownMost, dot(corner - from, across));
            }
            const auto side = [&](Vec2 corner) { return dot(corner - from, across); };
            if (std::ranges::all_of(two.corners, [&](Vec2 c) { return side(c) > ownMost; })) return true;
            if (std::ranges::all_of(two.corners, [&](Vec2 c) { return side(c) < ownLeast; })) return true;
        }
        return false;
    };
    return !isApart(*this, other) && !isApart(other, *this);
}

#pragma once
#include "Engine/Core/Geometry.h"

#include <vector>

// Waypoints, and which of them comes next. Who can't turn on the spot goes there in an arc.
class BattlePath {
public:
    void set(std::vector<Vec2> waypoints) { m_waypoints = std::move(waypoints), m_current = 0; }
    void clear() { set({}); }
    Vec2 currentWaypoint() const; // {}: there is none any more
    bool moveNextWaypoint();      // false: there was none any more
    // The way to the next waypoint: first the turn towards it, then itself.
    std::vector<Vec2> getCurrentWaypoints(Vec2 position, Vec2 heading) const;

private:
    std::vector<Vec2> m_waypoints;
    size_t m_current = 0;
};

/*
 * Moves a troop over the map. march() gets waypoints from the scene, beginTurning() plans how the
 * soldiers regroup towards the next one, and advance() carries the middle along until no waypoint
 * is left. While m_turning is set, the soldiers walk on their own in advanceTurning(); otherwise
 * placeSoldiers() derives their places from m_position and m_heading. Until loadSoldiers() has
 * filled the rows there is nobody to place.
 */
#include "Engine/Layout/LayoutFile.h"
#include "Logic/Battle/Battle.h"
#include "Logic/Battle/BattleTroopAgent.h"

#include <algorithm>

// The middle snaps to its waypoint, and a soldier to his place, within this distance.
static constexpr float kNear = 5; // as good as there

// The places of a row's soldiers, from a layout: "p_0", "p_1" ...
static std::vector<Vec2> findPlaces(const std::string& file, float& width)
{
    std::vector<Vec2> places;
    const auto layout = LayoutCache::singleton().get(file);
    // Without a layout the row stays empty and width keeps the caller's 0, so the row adds no
    // depth.
    if (!layout) return places;
    width = layout->root.box.w;
    // The first missing number ends the row: with p_0, p_1 and p_3 it has two places.
    for (size_t i = 0;; ++i) {
        const auto& children = layout->root.children;
        const auto place = std::ranges::find(children, "p_" + std::to_string(i), &LayoutNode::name);
        if (place == children.end()) return places;
        // x counts back from the front edge and y from the middle line: in a box of 100 by 60, a
        // place at 80, 30 becomes -20, 0.
        places.push_back({place->box.x - width, place->box.y - layout->root.box.h / 2});
    }
}

void BattleTroopAgent::loadSoldiers()
{
    float depth = 0;
    for (const auto& row : m_look.rows) {
        float width = 0;
        auto& slots = m_rows.emplace_back();
        for (const Vec2 place : findPlaces(row.layoutCsb, width)) {
            Slot& slot = slots.emplace_back();
            slot.offset = {place.x - depth, place.y};
            slot.soldier = std::make_unique<BattleSoldierAgent>(m_battle, *this, m_start.model);
        }
        depth += width;
    }
    // So far the front edge lies at 0. Half the depth forward brings the middle there: of two rows
    // of 40, the first then spans 0 to 40 and the second -40 to 0.
    for (auto& row : m_rows)
        for (auto& slot : row)
            slot.offset.x += depth / 2;
    // Needs the complete rows, since a start heading to the rear reverses them.
    turnTo(m_start.heading);
    placeSoldiers();
}

// Turns the offset by the angle from m_reference to m_heading, given as its cosine and sine. Both
// have to be unit vectors, or the pair would be neither.
Vec2 BattleTroopAgent::getPlace(const Slot& slot, Vec2 middle) const
{
    return middle + turned(slot.offset, {dot(m_reference, m_heading), cross(m_reference, m_heading)});
}

void BattleTroopAgent::placeSoldiers()
{
    for (auto& row : m_rows)
        for (auto& slot : row) {
            slot.position = getPlace(slot, m_position);
            if (!slot.soldier->isValid()) continue;
            slot.soldier->setPosition(slot.position);
            slot.soldier->setHeading(m_heading);
        }
}

// Turned by more than a quarter, the last row becomes the first: nobody runs through his comrades.
void BattleTroopAgent::turnTo(Vec2 heading)
{
    const bool about = dot(heading, m_heading) < 0;
    m_heading = heading;
    if (!about) return;
    std::ranges::reverse(m_rows);
    // With the reference flipped too, an about-turn from (1, 0) to (-1, 0) leaves an angle of 0:
    // everybody keeps his place and just looks the other way.
    m_reference = m_reference * -1;
}

// On false nothing has changed: the old waypoints, status and speed stay in force.
bool BattleTroopAgent::march(Vec2 to, EBattleTroopStatus status)
{
    if (m_eNextStatus > eBTS_Attack || getMoveSpeed() <= 0) return false;
    auto waypoints = m_battle.scene.findWaypoints(m_position, to);
    if (waypoints.empty()) return false;
    m_waypoints = std::move(waypoints);
    // Kept for renewWay(), which asks for a way to the same point again.
    m_sought = to;
    if (status != m_eStatus) m_speed = 0;
    m_eNextStatus = status;
    beginTurning(m_waypoints.front());
    return true;
}

void BattleTroopAgent::renewWay()
{
    if (isMoving() && !m_waypoints.empty()) march(m_sought, m_eNextStatus);
}

Vec2 BattleTroopAgent::estimateMovingDistance(float seconds) const
{
    return isMoving() ? m_heading * ((m_turning ? m_turningSpeed : m_speed) * seconds) : Vec2{};
}

// Everybody walks to his place a little ahead in the new direction; all arrive at the same time.
void BattleTroopAgent::beginTurning(Vec2 towards)
{
    const Vec2 way = towards - m_position, heading = unit(way);
    m_turning = heading != m_heading && way != Vec2{};
    if (!m_turning) return;
    turnTo(heading);
    // The troop regroups within its own larger side, or by the waypoint if that is nearer.
    const float reach = std::min(way.length(), std::max(m_look.boxSize.x, m_look.boxSize.y));
    const Vec2 middle = m_position + heading * reach;
    float farthest = 0;
    for (auto& row : m_rows)
        for (auto& slot : row) {
            slot.desired = getPlace(slot, middle);
            farthest = std::max(farthest, slot.position.distance(slot.desired));
        }
    // The farthest soldier walks at full speed and sets the time for all. With 150 to go at speed
    // 50 that is 3 seconds: one who has 75 to go walks at 25, and a middle with a reach of 90
    // moves at 30.
    const float seconds = getMoveSpeed() > 0 ? farthest / getMoveSpeed() : 0;
    m_turningSpeed = seconds > 0 ? reach / seconds : 0;
    for (auto& row : m_rows)
        for (auto& slot : row)
            slot.speed = seconds > 0 ? slot.position.distance(slot.desired) / seconds : 0;
}

bool BattleTroopAgent::isReached(Vec2 target, Vec2 from) const
{
    // The second test catches a step past the target: from 10 before it, a step of 20 ends 10
    // beyond, farther than kNear, but the target then lies behind.
    return from.distance(target) < kNear || dot(target - from, m_heading) < 0;
}

bool BattleTroopAgent::advance()
{
    if (m_waypoints.empty()) return false;
    if (m_turning) return advanceTurning();
    const Vec2 target = m_waypoints.front();
    if (target != m_position) m_heading = unit(target - m_position);
    m_speed = std::min(m_speed + m_timeStep * m_motion.acceleration, getMoveSpeed());
    m_position += m_heading * (m_speed * m_timeStep);
    if (isReached(target, m_position)) {
        m_position = target;
        m_waypoints.erase(m_waypoints.begin());
        if (!m_waypoints.empty()) beginTurning(m_waypoints.front());
    }
    placeSoldiers();
    return !m_waypoints.empty();
}

bool BattleTroopAgent::advanceTurning()
{
    bool arrived = true;
    float fastest = 0;
    for (auto& row : m_rows)
        for (auto& slot : row) {
            const Vec2 way = slot.desired - slot.position;
            const float step = slot.speed * m_timeStep;
            fastest = std::max(fastest, slot.speed);
            // A step that would reach or pass the place ends on it, so nobody swings to and fro
            // around it.
            const bool isThere = way.length() <= std::max(step, kNear);
            slot.position = isThere ? slot.desired : slot.position + unit(way) * step;
            arrived &= isThere;
            // The slot of a fallen soldier walks on, as the turn waits for every slot; only his
            // figure is left alone.
            if (!slot.soldier->isValid()) continue;
            slot.soldier->setPosition(slot.position);
            slot.soldier->setHeading(isThere ? m_heading : way);
        }
    m_position += m_heading * (m_turningSpeed * m_timeStep);
    // The middle may be at the waypoint before the last soldier is in place; that ends the turn
    // too.
    if (isReached(m_waypoints.front(), m_position)) {
        m_position = m_waypoints.front();
        m_waypoints.erase(m_waypoints.begin());
        arrived = true;
    }
    if (!arrived) return true;
    m_turning = false;
    // The march goes on at the pace of the fastest soldier instead of speeding up from 0.
    m_speed = fastest;
    if (m_waypoints.empty()) placeSoldiers();
    return !m_waypoints.empty();
}

#include "Logic/GridMap/NewMapSearch.h"

#include <algorithm>
#include <cmath>

static constexpr float kWidth = 0.38f; // a line that comes closer to the next cell needs it, too

static float distance(GridPoint a, GridPoint b)
{
    return std::hypot(float(a.x - b.x), float(a.y - b.y));
}

bool NewMapSearch::checkLine(GridPoint from, GridPoint to) const
{
    // Over every border between two columns, then between two rows: `along` counts them.
    const auto passes = [&](int along, int toAlong, int across, int toAcross, auto isFreeAt) {
        const int borders = std::abs(toAlong - along), way = toAlong > along ? 1 : -1;
        const float slope = borders ? float(toAcross - across) / float(borders) : 0;
        float at = float(across) + 0.5f + slope / 2;
        for (int i = 0; i < borders; ++i, at += slope) {
            const int cell = int(at), before = along + i * way;
            const float within = at - float(cell);
            const int beside = within < kWidth ? cell - 1 : 1 - within < kWidth ? cell + 1 : cell;
            for (const int a : {before, before + way})
                if (!isFreeAt(a, cell) || !isFreeAt(a, beside)) return false;
        }
        return true;
    };
    return passes(
               from.x, to.x, from.y, to.y,
               [this](int x, int y) {
                   return isFree({x, y});
               }) &&
        passes(from.y, to.y, from.x, to.x, [this](int y, int x) {
               return isFree({x, y});
           });
}

// Who walks on a road stays on it.
bool NewMapSearch::needsNoBend(GridPoint before, GridPoint via, GridPoint cell) const
{
    constexpr uint8_t kRoad = 3;
    if (m_map.at(via) == kRoad && (m_map.at(before) != kRoad || m_map.at(cell) != kRoad)) return false;
    return checkLine(before, cell);
}

void NewMapSearch::reach(GridPoint cell, int from)
{
    if (!m_map.contains(cell) || !isFree(cell)) return;
    float cost = m_reached[size_t(from)].cost + 1;
    if (const int before = m_reached[size_t(from)].from;
        before >= 0 && needsNoBend(cellAt(before), cellAt(from), cell)) {
        from = before; // no need for a bend
        cost = m_reached[size_t(from)].cost + distance(cellAt(from), cell);
    }
    Reached& known = m_reached[size_t(placeOf(cell))];
    if (known.cost > 0 && known.cost <= cost) return;
    known = {cost, from};
    m_queue.push_back(placeOf(cell));
}

GridPoint NewMapSearch::findNearest(GridPoint to) const
{
    GridPoint nearest = m_start;
    for (int place = 0; place < int(m_reached.size()); ++place) {
        const Reached& now = m_reached[size_t(place)];
        const Reached& best = m_reached[size_t(placeOf(nearest))];
        const float farther = distance(cellAt(place), to) - distance(nearest, to);
        if (now.cost > 0 && (farther < -0.1f || (farther < 0.1f && now.cost < best.cost)))
            nearest = cellAt(place);
    }
    return nearest;
}

std::vector<GridPoint> NewMapSearch::search(GridPoint start, GridPoint end)
{
    m_start = start;
    if (start == end || !m_map.contains(start) || !m_map.contains(end)) return {};
    if (checkLine(start, end)) return {end};
    m_reached.assign(m_map.values.size(), {});
    m_queue = {placeOf(start)};
    m_reached[size_t(placeOf(start))].cost = 0.1f;
    for (size_t i = 0; i < m_queue.size(); ++i) {
        const GridPoint c = cellAt(m_queue[i]);
        for (const GridPoint next : {GridPoint{c.x + 1, c.y}, {c.x - 1, c.y}, {c.x, c.y + 1}, {c.x, c.y - 1}})
            reach(next, placeOf(c));
    }
    if (m_reached[size_t(placeOf(end))].cost == 0) end = findNearest(end);
    std::vector<GridPoint> way;
    for (int place = placeOf(end); place != placeOf(start); place = m_reached[size_t(place)].from)
        way.insert(way.begin(), cellAt(place));
    return way;
}

#pragma once
#include "Logic/GridMap/GridCells.h"

// Finds ways that run straight from bend to bend.
class NewMapSearch {
public:
    // `walkable`: the only values that one may walk on; none: all that are no barriers
    explicit NewMapSearch(const GridCells& map, std::set<uint8_t> walkable = {})
        : m_map(map),
          m_walkable(std::move(walkable))
    {
    }
    // The bends after the start, the end last. If nobody gets there, the way to the nearest place. Empty: stay.
    std::vector<GridPoint> search(GridPoint start, GridPoint end);
    bool checkLine(GridPoint from, GridPoint to) const; // a little wider than a line: nobody brushes a corner

private:
    struct Reached {
        float cost = 0; // 0: not yet
        int from = -1;  // a place in the list; -1: the start
    };
    int placeOf(GridPoint c) const { return c.y * m_map.columns + c.x; }
    GridPoint cellAt(int place) const { return {place % m_map.columns, place / m_map.columns}; }
    bool isFree(GridPoint c) const { return c == m_start || !m_map.isBarrier(c, m_walkable); }
    bool needsNoBend(GridPoint before, GridPoint via, GridPoint cell) const;
    void reach(GridPoint cell, int from);
    GridPoint findNearest(GridPoint to) const;

    const GridCells& m_map;
    const std::set<uint8_t> m_walkable;
    GridPoint m_start;
    std::vector<Reached> m_reached;
    std::vector<int> m_queue;
};

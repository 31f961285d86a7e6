#pragma once
#include <compare>
#include <cstddef>
#include <cstdint>
#include <set>
#include <string>
#include <vector>

struct GridPoint {
    int x = 0, y = 0;
    auto operator<=>(const GridPoint&) const = default;
};

// The cells of a grid map, row by row. Values above kWalkable are barriers, and so is all that lies outside.
struct GridCells {
    static constexpr int kWalkable = 15;
    int columns = 0, rows = 0;
    std::vector<uint8_t> values;
    void resize(int newColumns, int newRows); // all free
    void load(const std::string& file);       // which may be of another size; without it all stays free
    bool contains(GridPoint c) const { return c.x >= 0 && c.y >= 0 && c.x < columns && c.y < rows; }
    uint8_t& at(GridPoint c) { return values[size_t(c.y * columns + c.x)]; }
    uint8_t at(GridPoint c) const { return values[size_t(c.y * columns + c.x)]; }
    bool isBarrier(GridPoint c) const { return !contains(c) || at(c) > kWalkable; }
    bool isBarrier(GridPoint c, const std::set<uint8_t>& walkable) const // none named: as above
    {
        return walkable.empty() ? isBarrier(c) : !contains(c) || !walkable.contains(at(c));
    }
};

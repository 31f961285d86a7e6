#pragma once
#include <cstddef>
#include <vector>

struct MapObject;

// The land around a league's fort: a square of tiles, without those that an older fort nearby claims, too.
struct FortRange {
    int x = 0, y = 0, side = 0; // its upper corner; side 0: the object is no fort
    std::vector<bool> tiles;    // row by row
    bool has(int tileX, int tileY) const
    {
        const int dx = tileX - x, dy = tileY - y;
        return dx >= 0 && dy >= 0 && dx < side && dy < side && tiles[size_t(dy * side + dx)];
    }
    bool operator==(const FortRange&) const = default;
    static FortRange of(const MapObject& building);
    // Whether the player's league may put this building there: a fort on free land, others on that of a fort of its own.
    enum class Place { Fits, Forbidden, FortIsUnfinished };
    static Place getPlace(int territory, int x, int y);
};

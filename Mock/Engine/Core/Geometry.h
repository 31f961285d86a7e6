#pragma once
#include <cmath>
#include <cstdint>

struct Color {
    uint8_t r = 255, g = 255, b = 255, a = 255;
    bool operator==(const Color&) const = default;
};

struct Vec2 {
    float x = 0, y = 0;
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    bool operator==(const Vec2&) const = default;
    float length() const { return std::hypot(x, y); }
    float distance(Vec2 o) const { return (*this - o).length(); }
};

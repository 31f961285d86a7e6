#pragma once

struct Vec2 {
    float x = 0, y = 0;
    bool operator==(const Vec2&) const = default;
};

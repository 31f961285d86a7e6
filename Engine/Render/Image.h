#pragma once
#include "Engine/Core/Geometry.h"

#include <cstdint>
#include <vector>

// Decoded pixels, four bytes each, the upper row first. Made on any thread.
struct Image {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;
    Size size;              // in design units
    bool isDrawing = false; // from an SVG: it has as many pixels as it is shown with
    explicit operator bool() const { return width > 0; }

    static constexpr int kMaxSidePx = 4096; // what every graphics card takes
    // From PNG, JPEG, WebP or SVG; a drawing gets `scale` pixels to a unit, with 0 none yet. Empty: no picture.
    static Image decode(const std::vector<uint8_t>& file, float scale = 1);
};

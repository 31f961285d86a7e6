#pragma once
#include "Engine/Core/Geometry.h"

#include <string>

// How a text looks. Sizes are whole points of the design.
struct TextStyle {
    std::string font; // a file, a system font's name, or a ".fnt"; empty: the standard font
    int size = 20;    // a ".fnt" has its own
    Color color;      // of the letters; the node's own colour is multiplied on
    int outline = 0;
    Color outlineColor{0, 0, 0, 255};
    bool hasShadow = false;
    Color shadowColor{0, 0, 0, 255};
    Vec2 shadowOffset{2, -2};
    bool underline = false, strikeThrough = false;
    bool operator==(const TextStyle&) const = default;
};

enum class Align { Left, Centre, Right }; // left: where reading begins, in whatever letters
enum class VerticalAlign { Top, Centre, Bottom };

// Switches that come with the language. They count for what is made afterwards.
struct TextDirection {
    bool rightToLeft = false;       // texts begin at the right
    bool breakAtSpacesOnly = false; // else anywhere, but not within words and numbers
};
TextDirection& textDirection();

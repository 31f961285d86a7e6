#pragma once
#include "Engine/Text/Font.h"
#include "Engine/Text/TextStyle.h"

#include <string_view>

// Where the letters of a text stand. Lengths are shares of the font size.
struct TextLayout {
    struct Letter {
        char32_t code = 0;  // in the form that is drawn
        float x = 0, y = 0; // from the line's left end; y: above the baseline
    };
    struct Line {
        size_t first = 0, end = 0; // its letters
        float width = 0;
    };
    std::vector<Letter> letters;
    std::vector<Line> lines; // one at least
    float width = 0;         // of the longest line
    bool isRightToLeft = false;
};

// A width of 0 means no limit: lines end at line feeds only.
TextLayout layOutText(std::u32string_view text, Font& font, float width);

// How many letters stand on one line of that width; spaces at its end don't count. 0: not even one word, which would
// fit into a line of its own.
size_t getFittingLetters(std::u32string_view text, Font& font, float width, float lineWidth);

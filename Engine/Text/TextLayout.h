#pragma once
#include "Engine/Core/Geometry.h"
#include "Engine/Text/Font.h"

#include <span>
#include <string_view>

// Neighbouring letters of one look, or one letter (U+FFFC) that stands for a picture among them.
struct TextRun {
    size_t end = 0; // behind its last letter
    Ref<Font> font;
    float size = 0; // of the font, in design units
    Size picture;
};

// Where the letters of a text stand, in design units.
struct TextLayout {
    struct Letter {
        char32_t code = 0; // in the form that is drawn
        unsigned run = 0;
        float x = 0, y = 0; // from the line's left end and its baseline
    };
    struct Stretch { // what of a run stands side by side
        unsigned run = 0;
        float x = 0, end = 0;
        float y = 0; // its baseline, from the line's
    };
    // Of a letter of the text, from the line's left end. Read from the right it ends before it begins.
    struct Place {
        float begin = 0, end = 0;
    };
    struct Line {
        size_t firstLetter = 0, endLetter = 0, firstStretch = 0, endStretch = 0;
        float width = 0, ascent = 0, descent = 0; // from the baseline to both edges
        size_t first = 0, end = 0;                // letters of the text
        std::vector<Place> places;                // of these, if they are wanted
    };
    std::vector<Letter> letters;
    std::vector<Stretch> stretches;
    std::vector<Line> lines; // one at least
    Size size;
    bool isRightToLeft = false;
};

struct TextLimits {
    float width = 0; // 0: lines end at line feeds only
    bool rightToLeft = false;
    bool centreRuns = false; // small letters stand in the middle of large ones, not on their baseline
    bool wantsPlaces = false;
};
TextLayout layOutText(std::u32string_view text, std::span<const TextRun> runs, const TextLimits& limits);

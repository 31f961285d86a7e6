#pragma once
#include "Engine/Core/Object.h"
#include "Engine/Core/Single.h"
#include "Engine/Text/GlyphAtlas.h"

#include <array>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

class FontFile;

// The letters of one font and of those that stand in for what it lacks. Lengths are shares of the font size.
class Font : public Object {
public:
    struct Letter {
        float advance = 0;
        bool isKnown = false, isMark = false;           // a mark stands above or below the letter before it
        short file = -1;                                // -1: nothing to see
        float left = 0, right = 0, bottom = 0, top = 0; // of a mark
    };
    const Letter& getLetter(char32_t code);
    virtual Glyph getGlyph(char32_t code, int sizePx, int outlinePx) = 0;
    // How far two neighbours move apart.
    virtual float getKerning(char32_t /*left*/, char32_t /*right*/) { return 0; }
    float getAscent() const { return m_ascent; }
    float getDescent() const { return m_descent; }   // positive
    int getFixedSize() const { return m_fixedSize; } // of a bitmap font, in design units; else 0

protected:
    virtual Letter measure(char32_t code) = 0;
    float m_ascent = 0.93f, m_descent = 0.24f;
    int m_fixedSize = 0;

private:
    using Page = std::array<Letter, 256>;
    std::vector<std::unique_ptr<Page>> m_pages;
};

// Fonts by name: a file, a ".fnt", or a system font ("DejaVu Sans"). What can't be read is one log line, and the
// standard font. There is always a font, even on a machine without any.
class FontCache final : public Single<FontCache> {
public:
    FontCache();
    ~FontCache();
    Ref<Font> get(const std::string& name);
    FontFile* getFile(const std::string& path); // null: no font
    GlyphAtlas& getAtlas() { return m_atlas; }

private:
    std::unordered_map<std::string, std::unique_ptr<FontFile>> m_files;
    std::unordered_map<std::string, Ref<Font>> m_fonts;
    GlyphAtlas m_atlas;
};

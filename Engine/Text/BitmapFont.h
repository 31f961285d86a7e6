#pragma once
#include "Engine/Text/Font.h"

// Letters drawn by an artist: a ".fnt" file in text form and its pictures.
class BitmapFont final : public Font {
public:
    static Ref<BitmapFont> load(const std::string& file); // null: missing or unreadable, which was logged

private:
    Letter measure(char32_t code) override;
    Glyph getGlyph(char32_t code, int sizePx, int outlinePx) override;
    float getKerning(char32_t left, char32_t right) override;
    bool read(const std::string& file);
    struct Char {
        Glyph glyph;
        float advance = 0; // in pixels
    };
    std::unordered_map<char32_t, Char> m_chars;
    std::unordered_map<uint64_t, float> m_kernings;
    std::vector<Ref<Texture>> m_pages;
};

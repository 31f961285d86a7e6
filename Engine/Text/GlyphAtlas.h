#pragma once
#include "Engine/Render/Texture.h"

#include <unordered_map>
#include <vector>

// The picture of a letter. The box is in pixels of its size, from the pen on the baseline; y goes upwards.
struct Glyph {
    Texture* texture = nullptr; // null: nothing to see
    Rect box;
    float u0 = 0, v0 = 0, u1 = 0, v1 = 0; // of its upper left and lower right corner
};

// The letters of all fonts and sizes, drawn once into few shared textures, so that neighbouring texts are one draw
// call. Without a GL context letters have a size but no picture.
class GlyphAtlas {
public:
    const Glyph* find(uint64_t key) const;
    // `alpha` holds the picture's pixels, the upper row first.
    const Glyph& add(uint64_t key, const Rect& box, const std::vector<uint8_t>& alpha);
    const Glyph& addEmpty(uint64_t key, const Rect& box); // only its size counts
    const Glyph& getWhite();                              // for lines
    // Glyphs hold until this changes, and until the end of the frame in which it does.
    unsigned getGeneration();
    bool hasPictures() const { return m_hasPictures; }

private:
    struct Shelf {
        size_t page = 0;
        int x = 0, y = 0, height = 0;
    };
    Shelf& reserve(int width, int height);
    void clear();
    std::unordered_map<uint64_t, Glyph> m_glyphs;
    std::vector<Ref<Texture>> m_pages;
    std::vector<Shelf> m_shelves;
    int m_bottom = 0; // of the last page's shelves
    unsigned m_generation = 1;
    bool m_hasPictures = false;
};

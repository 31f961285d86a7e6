#include "Engine/Text/GlyphAtlas.h"

#include "Engine/Render/Gl.h"

#include <algorithm>

constexpr int kPagePx = 1024;
constexpr size_t kMaxPages = 6;
constexpr uint64_t kWhite = ~0ull;

unsigned GlyphAtlas::getGeneration()
{
    const bool hasContext = glContext().number;
    if (hasContext != m_hasPictures) clear();
    m_hasPictures = hasContext;
    return m_generation;
}

void GlyphAtlas::clear()
{
    for (const auto& page : m_pages)
        ReleasePool::keep(page); // this frame draws with it
    m_glyphs.clear();
    m_pages.clear();
    m_shelves.clear();
    m_bottom = 0;
    ++m_generation;
}

const Glyph* GlyphAtlas::find(uint64_t key) const
{
    const auto found = m_glyphs.find(key);
    return found == m_glyphs.end() ? nullptr : &found->second;
}

GlyphAtlas::Shelf& GlyphAtlas::reserve(int width, int height)
{
    for (Shelf& shelf : m_shelves) // one that wastes little
        if (height <= shelf.height && height * 4 >= shelf.height * 3 && shelf.x + width <= kPagePx)
            return shelf;
    const int rounded = (height + 3) / 4 * 4;
    if (m_pages.empty() || m_bottom + rounded > kPagePx) {
        if (m_pages.size() == kMaxPages) clear();
        Image image{kPagePx, kPagePx};
        image.pixels.resize(size_t(kPagePx) * kPagePx * 4, 255);
        for (size_t i = 3; i < image.pixels.size(); i += 4)
            image.pixels[i] = 0; // see-through white: smoothed edges keep their colour
        m_pages.push_back(make<Texture>(std::move(image), "letters"));
        m_bottom = 0;
    }
    m_shelves.push_back({m_pages.size() - 1, 0, m_bottom, rounded});
    m_bottom += rounded;
    return m_shelves.back();
}

const Glyph& GlyphAtlas::add(uint64_t key, const Rect& box, const std::vector<uint8_t>& alpha)
{
    const int width = int(box.w), height = int(box.h);
    if (width <= 0 || height <= 0 || width + 2 > kPagePx || height + 2 > kPagePx) return m_glyphs[key] = {};
    Shelf& shelf = reserve(width + 2, height + 2); // an empty border: neighbours must not shine in
    const int x = shelf.x + 1, y = shelf.y + 1;
    shelf.x += width + 2;
    std::vector<uint8_t> pixels(size_t(width) * size_t(height) * 4, 255);
    for (size_t i = 0; i < alpha.size(); ++i)
        pixels[i * 4 + 3] = alpha[i];
    Texture& page = *m_pages[shelf.page];
    page.update({float(x), float(y), box.w, box.h}, pixels.data());
    const auto share = [](int px) { return float(px) / kPagePx; };
    return m_glyphs[key] = {&page, box, share(x), share(y), share(x + width), share(y + height)};
}

const Glyph& GlyphAtlas::addEmpty(uint64_t key, const Rect& box)
{
    if (m_pages.empty()) m_pages.push_back(make<Texture>(Image{1, 1, {255, 255, 255, 255}}, "letters"));
    return m_glyphs[key] = {m_pages[0].get(), box, 0, 0, 1, 1};
}

const Glyph& GlyphAtlas::getWhite()
{
    if (const Glyph* known = find(kWhite)) return *known;
    if (!m_hasPictures) return addEmpty(kWhite, {0, 0, 1, 1});
    add(kWhite, {0, 0, 3, 3}, std::vector<uint8_t>(9, 255));
    Glyph& white = m_glyphs[kWhite];
    white.u0 = white.u1 = (white.u0 + white.u1) / 2; // its middle, where no border shines in
    white.v0 = white.v1 = (white.v0 + white.v1) / 2;
    return white;
}

#include "Engine/Text/FontFile.h"

#include <SDL2/SDL_ttf.h>
#include <fribidi/fribidi.h>

#include <algorithm>
#include <filesystem>

constexpr int kMeasuringPx = 256; // SDL_ttf answers in whole pixels

FontFile::FontFile(Files::Bytes bytes, short number) : m_bytes(std::move(bytes)), m_number(number)
{
    if (m_bytes.empty()) return;
    m_font = TTF_OpenFontRW(SDL_RWFromConstMem(m_bytes.data(), int(m_bytes.size())), 1, kMeasuringPx);
    if (m_font) TTF_SetFontHinting(m_font, TTF_HINTING_LIGHT);
    m_sizePx = kMeasuringPx;
}

FontFile::~FontFile()
{
    if (m_font) TTF_CloseFont(m_font);
}

void FontFile::setSize(int px, int outlinePx)
{
    if (px != std::exchange(m_sizePx, px)) TTF_SetFontSize(m_font, px);
    if (outlinePx != std::exchange(m_outlinePx, outlinePx)) TTF_SetFontOutline(m_font, outlinePx);
}

bool FontFile::has(char32_t code) const
{
    return TTF_GlyphIsProvided32(m_font, code);
}

float FontFile::getAscent()
{
    setSize(kMeasuringPx, 0);
    return float(TTF_FontAscent(m_font)) / kMeasuringPx;
}

float FontFile::getDescent()
{
    setSize(kMeasuringPx, 0);
    return float(-TTF_FontDescent(m_font)) / kMeasuringPx;
}

Font::Letter FontFile::measure(char32_t code)
{
    setSize(kMeasuringPx, 0);
    int left = 0, right = 0, bottom = 0, top = 0, advance = 0;
    TTF_GlyphMetrics32(m_font, code, &left, &right, &bottom, &top, &advance);
    const auto share = [](int px) { return float(px) / kMeasuringPx; };
    const bool isMark = advance == 0 && fribidi_get_bidi_type(code) == FRIBIDI_TYPE_NSM;
    return {share(advance), true, isMark, m_number, share(left), share(right), share(bottom), share(top)};
}

Glyph FontFile::getGlyph(char32_t code, int sizePx, int outlinePx)
{
    GlyphAtlas& atlas = FontCache::singleton().getAtlas();
    const uint64_t key =
        uint64_t(m_number) << 48 | uint64_t(outlinePx) << 40 | uint64_t(sizePx) << 24 | uint64_t(code);
    if (const Glyph* known = atlas.find(key)) return *known;
    addGlyph(key, code, sizePx, outlinePx);
    return *atlas.find(key);
}

namespace {

struct Mask { // how much of each pixel is covered
    int width = 0, height = 0;
    std::vector<uint8_t> alpha;
    Mask(int width, int height)
        : width(width),
          height(height),
          alpha(size_t(std::max(0, width)) * size_t(std::max(0, height)))
    {
    }
    void add(const SDL_Surface& from, int left, int top) // the surface's corner lies there
    {
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
                const int column = x - left, row = y - top;
                if (column < 0 || row < 0 || column >= from.w || row >= from.h) continue;
                const auto* line = static_cast<const uint8_t*>(from.pixels) + row * from.pitch;
                const uint32_t pixel = reinterpret_cast<const uint32_t*>(line)[column];
                uint8_t& out = alpha[size_t(y) * size_t(width) + size_t(x)];
                out = std::max(out, uint8_t(pixel >> 24));
            }
    }
};

} // namespace

// SDL_ttf draws a letter as a line of text: the pen starts at the left edge or, when the letter reaches further
// left, so much further right; the baseline lies below the ascent.
void FontFile::addGlyph(uint64_t key, char32_t code, int sizePx, int outlinePx)
{
    GlyphAtlas& atlas = FontCache::singleton().getAtlas();
    setSize(sizePx, 0);
    int left = 0, right = 0, bottom = 0, top = 0;
    if (TTF_GlyphMetrics32(m_font, code, &left, &right, &bottom, &top, nullptr) != 0) left = right = 0;
    const Rect box{
        float(left - outlinePx), float(bottom - outlinePx), float(right - left + 2 * outlinePx),
        float(top - bottom + 2 * outlinePx)};
    constexpr int kBroken = 1000; // no sound font has such letters at our sizes
    const bool isEmpty = right <= left || top <= bottom || right - left > kBroken || top - bottom > kBroken;
    if (isEmpty || !atlas.hasPictures()) {
        atlas.addEmpty(key, isEmpty ? Rect{} : box);
        return;
    }
    Mask mask(int(box.w), int(box.h));
    const int ascent = TTF_FontAscent(m_font);
    for (const int outline : {0, outlinePx}) { // an outline alone is hollow
        setSize(sizePx, outline);
        if (SDL_Surface* surface = TTF_RenderGlyph32_Blended(m_font, code, {255, 255, 255, 255})) {
            const int pen = std::max(0, -left) + outline, baseline = std::max(ascent, top) + outline;
            mask.add(*surface, outlinePx - left - pen, outlinePx + top - baseline);
            SDL_FreeSurface(surface);
        }
        if (outlinePx == 0) break;
    }
    atlas.add(key, box, mask.alpha);
}

// System fonts

static std::string plain(std::string_view name)
{
    std::string letters;
    for (const char c : name)
        if (std::isalnum(static_cast<unsigned char>(c))) letters += char(std::tolower(c));
    if (letters.ends_with("regular")) letters.resize(letters.size() - 7);
    return letters;
}

std::string findSystemFont(const std::string& name)
{
    static const auto kFonts = [] {
        std::unordered_map<std::string, std::string> fonts;
        std::error_code error;
        for (std::filesystem::recursive_directory_iterator it("/usr/share/fonts", error), end; it != end;
             it.increment(error)) {
            if (error) break;
            const auto extension = it->path().extension();
            if (extension == ".ttf" || extension == ".otf" || extension == ".ttc")
                fonts.emplace(plain(it->path().stem().string()), it->path().string());
        }
        return fonts;
    }();
    const auto found = kFonts.find(plain(name));
    return found == kFonts.end() ? std::string() : found->second;
}

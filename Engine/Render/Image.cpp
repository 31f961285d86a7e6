/*
 * Turns the bytes of a picture file into rows of RGBA pixels without gaps. An SVG drawing is
 * measured from its text and rasterised at the wanted scale; a bitmap ignores the scale, and a PNG
 * or JPEG is decoded only if the size in its header is within the limit. Both arrive as an SDL
 * surface, which is converted if necessary and copied. For a drawing, a scale of 0 asks for the
 * size alone, which the loader signals by a width without a surface. Failure gives a default
 * image.
 */
#include "Engine/Render/Image.h"

#include "Engine/Core/Number.h"

#include <SDL2/SDL_image.h>

#include <algorithm>
#include <cctype>
#include <cstring>
#include <memory>
#include <mutex>
#include <string_view>

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// The value of an attribute of the first "<svg" element, in its own units; 0: absent, or a share of the page.
static float svgNumber(std::string_view element, std::string_view attribute, int index)
{
    for (size_t at = element.find(attribute); at != element.npos; at = element.find(attribute, at + 1)) {
        // White space has to come before the name, or the end of "stroke-width" would pass for
        // "width".
        if (at == 0 || !std::strchr(" \t\r\n", element[at - 1])) continue;
        at += attribute.size();
        if (at + 1 >= element.size() || element[at] != '=') continue;
        std::string_view text = element.substr(at + 2);
        text = text.substr(0, text.find(element[at + 1]));
        // Skips leading numbers of a list: index 2 in "0 0 300 150" leaves "300 150", of which 300
        // is read.
        for (; index > 0 && !text.empty(); --index) {
            text.remove_prefix(std::min(text.find_first_of(" ,"), text.size()));
            text.remove_prefix(std::min(text.find_first_not_of(" ,"), text.size()));
        }
        float value = 0;
        const auto end = readNumber(text.data(), text.data() + text.size(), value).ptr;
        const std::string_view unit(end, size_t(text.data() + text.size() - end));
        // "12px" gives 12, while "100%" and "10mm" give 0, which makes svgSize turn to the
        // viewBox.
        const bool plain = unit.empty() || unit == "px" || unit[0] == ' ' || unit[0] == ',';
        return plain && value > 0 && value < 1e6f ? value : 0;
    }
    return 0;
}

static Size svgSize(std::string_view text)
{
    // Without "<svg" the search for the bracket starts at the end of the text and finds nothing,
    // so the size stays empty.
    const size_t begin = text.find("<svg"), end = text.find('>', std::min(begin, text.size()));
    if (end == text.npos) return {};
    const std::string_view element = text.substr(begin, end - begin);
    const Size size{svgNumber(element, "width", 0), svgNumber(element, "height", 0)};
    // Both sides come from the same source: with a width of "100%", a height of "50" and a viewBox
    // of "0 0 300 150" the size is 300 by 150, not 300 by 50.
    return size.w > 0 && size.h > 0
        ? size
        : Size{svgNumber(element, "viewBox", 2), svgNumber(element, "viewBox", 3)};
}

// The library draws outside its memory when coordinates leave the range of whole numbers.
static bool hasWildNumbers(std::string_view text)
{
    const char *at = text.data(), *const end = at + text.size();
    while (at != end) {
        // Skipped as a whole, because a colour such as #9e9999 would otherwise be read as a number
        // with an enormous exponent.
        if (*at == '#') // a colour
            while (++at != end && std::isxdigit(static_cast<unsigned char>(*at))) {
            }
        else if (!std::isdigit(static_cast<unsigned char>(*at)) && *at != '.')
            ++at;
        else {
            double value = 0;
            const auto [after, error] = readNumber(at, end, value);
            if (error == std::errc::result_out_of_range || value > 1e6) return true;
            // A lone dot may be no number at all; going on by at least one character keeps the
            // loop from standing still.
            at = std::max(after, at + 1);
        }
    }
    return false;
}

// The size that a file claims, read before anything is allocated for it.
static Size claimedSize(const std::vector<uint8_t>& file)
{
    const auto word = [&](size_t at) { return float(file[at] << 8 | file[at + 1]); };
    // Both sides are big-endian numbers of four bytes: 00 00 04 00 gives 0 * 65536 + 1024.
    if (file.size() > 24 && file[0] == 0x89) // PNG
        return {word(16) * 65536 + word(18), word(20) * 65536 + word(22)};
    if (file.size() < 4 || file[0] != 0xFF) return {1, 1}; // WebP's own limit is low enough
    // Walks from segment to segment of a JPEG until one describes the frame, with the height
    // before the width. The three markers left out lie in the same range but are no frames. A
    // segment's length includes its own two bytes but not the marker's, hence the 2 that is added;
    // a repeated 0xFF is filling and is passed singly.
    for (size_t at = 2; at + 9 < file.size() && file[at] == 0xFF;) {
        const int marker = file[at + 1];
        const bool isFrame =
            marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
        if (isFrame) return {word(at + 7), word(at + 5)};
        at += marker == 0xFF ? 1 : 2 + size_t(word(at + 2));
    }
    return {};
}

static Surface load(const std::vector<uint8_t>& file, float scale, Image& image)
{
    static std::once_flag s_started; // the library is not safe to start twice at a time
    std::call_once(s_started, [] {
        IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG | IMG_INIT_WEBP);
        // Surfaces share the records of their formats: these two need not come and go with each picture.
        SDL_AllocFormat(SDL_PIXELFORMAT_RGBA32);
        SDL_AllocFormat(SDL_PIXELFORMAT_RGB24);
    });
    // The stream reads the file's bytes in place, so they have to outlive it.
    const std::unique_ptr<SDL_RWops, decltype(&SDL_FreeRW)> stream(
        SDL_RWFromConstMem(file.data(), int(file.size())), &SDL_FreeRW);
    const auto made = [](SDL_Surface* surface) { return Surface(surface, &SDL_FreeSurface); };
    if (!stream) return made(nullptr);
    if (IMG_isSVG(stream.get())) {
        const std::string_view text(reinterpret_cast<const char*>(file.data()), file.size());
        const Size size = image.size = svgSize(text);
        if (size.w <= 0 || size.h <= 0 || hasWildNumbers(text)) return made(nullptr);
        // Nothing but a gradient looks the same when it is enlarged, and says so.
        image.isDrawing = text.find(R"(shape-rendering="optimizeSpeed")") == text.npos;
        // Such a picture is rasterised at its own size at most: a scale of 3 becomes 1, one of 0.5
        // stays.
        if (!image.isDrawing) scale = std::min(scale, 1.f);
        if (scale == 0) {
            image.width = std::max(1, int(std::lround(size.w)));
            image.height = std::max(1, int(std::lround(size.h)));
            return made(nullptr);
        }
        // Shrinks the scale until the longer side fits the limit, so the proportions are kept.
        scale = std::min(scale, float(Image::kMaxSidePx) / std::max(size.w, size.h));
        const int width = std::max(1, int(std::lround(size.w * scale)));
        // A height of 0 lets the library derive it from the width and the drawing's proportions.
        return made(IMG_LoadSizedSVG_RW(stream.get(), width, 0));
    }
    const Size claimed = claimedSize(file);
    if (claimed.w < 1 || claimed.h < 1 || std::max(claimed.w, claimed.h) > Image::kMaxSidePx)
        return made(nullptr);
    if (IMG_isPNG(stream.get())) return made(IMG_LoadPNG_RW(stream.get()));
    if (IMG_isJPG(stream.get())) return made(IMG_LoadJPG_RW(stream.get()));
    if (IMG_isWEBP(stream.get())) return made(IMG_LoadWEBP_RW(stream.get()));
    return made(nullptr);
}

Image Image::decode(const std::vector<uint8_t>& file, float scale)
{
    Image image;
    Surface surface = load(file, scale, image);
    if (image.width) return image; // only its size
    if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32)
        surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!surface || surface->w < 1 || surface->h < 1) return {};
    image.width = surface->w, image.height = surface->h;
    // A drawing keeps the size in its own units whatever the scale was; a bitmap has none yet and
    // takes its pixels.
    if (image.size == Size{}) image.size = {float(image.width), float(image.height)};
    const size_t row = size_t(image.width) * 4;
    image.pixels.reserve(row * size_t(image.height));
    for (int y = 0; y < image.height; ++y) {
        // A surface's rows may be padded, so each starts at a multiple of the pitch, but only
        // width * 4 bytes are copied: 12 for a width of 3.
        const auto* line = static_cast<const uint8_t*>(surface->pixels) + size_t(y) * size_t(surface->pitch);
        image.pixels.insert(image.pixels.end(), line, line + row);
    }
    return image;
}

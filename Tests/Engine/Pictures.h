/*
 * Makes PNG files in memory from a color or a color function, and hands out damaged copies of a
 * file for readers under test.
 */
#pragma once
#include "Engine/Render/Texture.h"

#include <SDL2/SDL_image.h>

#include <functional>
#include <string>

// Picture files as tests need them.

inline std::string pngFile(int width, int height, const std::function<Color(int x, int y)>& colorAt)
{
    Image image{width, height};
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const Color c = colorAt(x, y);
            image.pixels.insert(image.pixels.end(), {c.r, c.g, c.b, c.a});
        }
    // Room for the raw pixels and 1000 bytes more; the stream's position after writing tells the
    // real length, and the rest is cut off.
    std::string file(size_t(width * height * 4 + 1000), '\0');
    SDL_RWops* out = SDL_RWFromMem(file.data(), int(file.size()));
    // The surface uses image.pixels without copying them, so image has to outlive it.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
        image.pixels.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    // The 0 leaves the stream open, since its position is still needed.
    IMG_SavePNG_RW(surface, out, 0);
    file.resize(size_t(SDL_RWtell(out)));
    SDL_FreeSurface(surface);
    SDL_RWclose(out);
    return file;
}

inline std::string pngFile(int width, int height, Color color = {})
{
    return pngFile(width, height, [=](int, int) { return color; });
}

// Every shorter file and many with one bit turned, for readers that must survive them all.
inline void forEachDamage(const std::string& file, const std::function<void(const std::string&)>& check)
{
    // A file of 1000 bytes gets a step of 5, which makes 200 lengths and 600 turned bits. Below
    // 400 bytes the step is 1 and no place is left out.
    const size_t step = std::max<size_t>(1, file.size() / 200);
    for (size_t length = 0; length < file.size(); length += step)
        check(file.substr(0, length));
    for (size_t at = 0; at < file.size(); at += step)
        for (const int bit : {0, 5, 7}) {
            std::string damaged = file;
            damaged[at] = char(damaged[at] ^ 1 << bit);
            check(damaged);
        }
}

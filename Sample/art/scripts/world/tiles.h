// The tiles of the world's maps: their pictures, drawn from art/map, and the file that says where they lie.
#pragma once
#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>
#include <zlib.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <fstream>
#include <functional>
#include <optional>
#include <set>
#include <string>
#include <vector>

static constexpr int kGame = 1200; // tiles of the game, without the margin
static constexpr int kTileW = 256, kTileH = 128;

// Tile ids. The second picture begins with the mountain.
enum Tile : uint32_t {
    None,
    Grass,
    GrassDry,
    ForestFloor,
    Sand,
    Snow,
    Rock,
    Water,
    DeepWater,
    Road,
    Mountain,
    Hill,
    Forest,
    Lake,
    Grove,
    Pines,
    Bushes,
    FirstEdge
};
static const char* const kGround[] = {"grass", "grass_dry", "forest_floor", "sand", "snow",
                                      "rock",  "water",     "deep_water",   "road"};
static const char* const kObstacles[] = {"mountain", "hill", "forest", "lake"};
// Small ones stand together in a tile: the drawing, the middle of its foot in the tile's picture, its size.
struct Plant {
    const char* drawing;
    int x, y, side;
};
static const std::vector<Plant> kPlants[] = {
    {{"../city/tree_oak", 104, 176, 118}, {"../city/bush", 166, 206, 58}, {"../city/bush", 60, 202, 46}},
    {{"../city/tree_pine", 92, 176, 104}, {"../city/tree_pine", 160, 198, 122}},
    {{"../city/bush", 90, 186, 56}, {"../city/bush", 150, 208, 70}}};

// Where two kinds of ground meet, the upper one reaches over the other in a ragged edge. Its rank, by kind:
static constexpr int kRank[] = {0, 5, 4, 6, 3, 8, 7, 2, 1, 9};
static constexpr uint32_t kFlipX = 0x80000000, kFlipY = 0x40000000;
// Which edges of a tile are covered: 1 upper left, 2 lower right, 4 upper right, 8 lower left. The others are these, mirrored.
static constexpr int kEdges[] = {1, 1 | 4, 4 | 2, 1 | 2, 1 | 2 | 4, 15};

// Pictures

static SDL_Surface* newPicture(int width, int height)
{
    return SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
}

// What a drawing's greens and blues become elsewhere, or at another time of the year.
struct Season {
    uint32_t grass, leaves, water; // 0xrrggbb
};

static void recolour(SDL_Surface* picture, uint32_t green, uint32_t blue)
{
    constexpr double kGreen = 165, kBlue = 155; // how bright the drawings have them
    constexpr int kFine = 0xf8;                 // fewer shades: it packs better
    for (int i = 0; i < picture->w * picture->h; ++i) {
        uint8_t* pixel =
            static_cast<uint8_t*>(picture->pixels) + i / picture->w * picture->pitch + i % picture->w * 4;
        const int r = pixel[0], g = pixel[1], b = pixel[2];
        const double light = 0.3 * r + 0.59 * g + 0.11 * b;
        const double greenness = std::clamp((g - std::max(r, b)) / 25.0, 0.0, 1.0),
                     blueness = std::clamp((b - std::max(r, g)) / 25.0, 0.0, 1.0);
        for (int c = 0; c < 3; ++c) {
            const auto lit = [&](uint32_t colour, double bright) {
                return (colour >> (16 - 8 * c) & 0xff) * light / bright;
            };
            const double mixed = pixel[c] * (1 - greenness - blueness) + lit(green, kGreen) * greenness +
                lit(blue, kBlue) * blueness;
            pixel[c] = uint8_t(int(std::min(mixed, 255.0)) & kFine);
        }
    }
}

static SDL_Surface* load(const std::string& file, int side)
{
    SDL_Surface* drawn = IMG_LoadSizedSVG_RW(SDL_RWFromFile(file.c_str(), "rb"), side, side);
    if (!drawn) std::printf("cannot read %s\n", file.c_str()), std::exit(1);
    SDL_Surface* picture = SDL_ConvertSurfaceFormat(drawn, SDL_PIXELFORMAT_RGBA32, 0);
    SDL_FreeSurface(drawn);
    return picture;
}

// Lays the square drawing onto the tile's diamond. It reaches a pixel over its edges, so that no gap shows between two
// tiles, and what can't be seen beside them has their colour: smoothing mixes it in.
static double coverOf(int edges, double u, double v) // of an edge that reaches over the tile
{
    constexpr double kTurn = 6.283185307;
    const auto reach = [](double along) { // the same at both ends: it goes on in the next tile
        return 0.13 + 0.045 * std::sin(kTurn * along) + 0.035 * std::sin(kTurn * 3 * along + 1) +
            0.02 * std::sin(kTurn * 7 * along + 2);
    };
    double most = 0;
    const auto add = [&](int edge, double away, double along) {
        if (edges & edge) most = std::max(most, std::clamp((reach(along) - away) / 0.025 + 0.5, 0.0, 1.0));
    };
    add(1, u, v), add(2, 1 - u, v), add(4, v, u), add(8, 1 - v, u);
    return most;
}

static void drawDiamond(SDL_Surface* to, int left, int top, SDL_Surface* from, int edges = 0)
{
    constexpr int kSamples = 4;
    const int width = kTileW + 1, height = kTileH + 1;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            int sum[3] = {}, beside = 0;
            double inside = 0;
            for (int sample = 0; sample < kSamples * kSamples; ++sample) {
                const double sx = x + (sample % kSamples + 0.5) / kSamples,
                             sy = y + (sample / kSamples + 0.5) / kSamples;
                const double across = (sx - width / 2.0) / (kTileW / 2.0),
                             down = (sy - height / 2.0) / (kTileH / 2.0);
                const double beyond = std::abs(across) + std::abs(down) - 1;
                if (beyond > 10.0 / kTileH) continue;
                const int u = int((across + down + 1) / 2 * from->w + from->w) % from->w;
                const int v = int((down - across + 1) / 2 * from->h + from->h) % from->h;
                const uint8_t* in = static_cast<uint8_t*>(from->pixels) + v * from->pitch + u * 4;
                for (int c = 0; c < 3; ++c)
                    sum[c] += in[c];
                ++beside;
                if (beyond > 2.0 / kTileH) continue;
                inside += edges ? coverOf(edges, (across + down + 1) / 2, (down - across + 1) / 2) : 1;
            }
            uint8_t* out = static_cast<uint8_t*>(to->pixels) + (top + y) * to->pitch + (left + x) * 4;
            for (int c = 0; c < 3 && beside; ++c)
                out[c] = uint8_t(sum[c] / beside);
            out[3] = uint8_t(std::lround(inside * 255 / (kSamples * kSamples)));
        }
}

// Noise

static double hash(int x, int y, int seed)
{
    uint32_t h = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + uint32_t(seed) * 2246822519u;
    h = (h ^ h >> 13) * 1274126177u;
    return double((h ^ h >> 16) & 0xffffff) / 0xffffff;
}

static double noise(double x, double y, int seed) // 0 to 1, in hills of the size 1
{
    const int left = int(std::floor(x)), top = int(std::floor(y));
    const auto soft = [](double t) { return t * t * (3 - 2 * t); };
    const double u = soft(x - left), v = soft(y - top);
    const double upper = hash(left, top, seed) * (1 - u) + hash(left + 1, top, seed) * u;
    const double lower = hash(left, top + 1, seed) * (1 - u) + hash(left + 1, top + 1, seed) * u;
    return upper * (1 - v) + lower * v;
}

static double hills(int x, int y, double size, int seed)
{
    return noise(x / size, y / size, seed) * 0.55 + noise(x * 2.3 / size, y * 2.3 / size, seed + 1) * 0.3 +
        noise(x * 5.1 / size, y * 5.1 / size, seed + 2) * 0.15;
}

// Places are those of the game, without the margin.
struct Land {
    std::string name, pictures, writer; // the map's name, what its pictures' names begin with, who writes it
    int margin;
    std::function<Tile(int x, int y)> groundAt;
    std::function<uint32_t(int x, int y, Tile ground)> aboveAt; // what stands there
    std::optional<Season> season{};
};

static uint32_t edgeAt(const Land& land, int x, int y)
{
    const Tile own = land.groundAt(x, y);
    const Tile beside[] = {
        land.groundAt(x - 1, y), land.groundAt(x + 1, y), land.groundAt(x, y - 1), land.groundAt(x, y + 1)};
    Tile upper = own;
    for (const Tile kind : beside)
        if (kRank[kind] > kRank[upper]) upper = kind;
    if (upper == own) return None;
    int edges = 0;
    for (int i = 0; i < 4; ++i)
        edges |= (beside[i] == upper) << i;
    for (const uint32_t flips :
         {uint32_t(0), uint32_t(kFlipX), uint32_t(kFlipY), uint32_t(kFlipX | kFlipY)}) {
        // a flip to the side swaps upper left with upper right, and so below; the other one likewise
        int turned = edges;
        const auto swap = [&](int a, int b, int c, int d) {
            turned =
                (turned & a ? b : 0) | (turned & b ? a : 0) | (turned & c ? d : 0) | (turned & d ? c : 0);
        };
        if (flips & kFlipX) swap(1, 4, 2, 8);
        if (flips & kFlipY) swap(1, 8, 2, 4);
        for (int i = 0; i < 6; ++i)
            if (kEdges[i] == turned) return uint32_t(FirstEdge + (upper - 1) * 6 + i) | flips;
    }
    return None;
}

// The file

static std::string packed(const std::vector<uint32_t>& tiles)
{
    uLongf size = compressBound(uLong(tiles.size() * 4));
    std::vector<uint8_t> bytes(size);
    compress2(bytes.data(), &size, reinterpret_cast<const Bytef*>(tiles.data()), uLong(tiles.size() * 4), 9);
    static const char digits[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    std::string text;
    for (size_t i = 0; i < size; i += 3) {
        const auto byte = [&](size_t at) { return at < size ? bytes[at] : 0u; };
        const uint32_t three = byte(i) << 16 | byte(i + 1) << 8 | byte(i + 2);
        for (int digit = 0; digit < 4; ++digit)
            text += i + size_t(digit) > size ? '=' : digits[three >> (18 - 6 * digit) & 63];
    }
    return text;
}

static void writeLayer(std::ofstream& out, const char* name, int side, const std::vector<uint32_t>& tiles)
{
    out << " <layer name=\"" << name << "\" width=\"" << side << "\" height=\"" << side
        << "\">\n  <data encoding=\"base64\" compression=\"zlib\">" << packed(tiles)
        << "</data>\n </layer>\n";
}

// Draws the pictures of all tiles that the land has, and writes its map.
static bool write(const Land& land, const std::string& drawings, const std::string& to)
{
    const int side = kGame + 2 * land.margin;
    std::vector<uint32_t> tiles, rims, above;
    std::set<uint32_t> used;
    for (int y = -land.margin; y < kGame + land.margin; ++y)
        for (int x = -land.margin; x < kGame + land.margin; ++x) {
            tiles.push_back(land.groundAt(x, y));
            rims.push_back(edgeAt(land, x, y));
            above.push_back(land.aboveAt(x, y, Tile(tiles.back())));
            used.insert({tiles.back(), above.back()});
        }
    const auto draw = [&](const std::string& file, int size, bool isGrass) {
        SDL_Surface* drawing = load(drawings + file + ".svg", size);
        if (const auto& season = land.season)
            recolour(drawing, isGrass ? season->grass : season->leaves, season->water);
        return drawing;
    };

    constexpr int kColumns = 3, kStepX = kTileW + 3, kStepY = kTileH + 3; // two pixels between them
    SDL_Surface* ground = newPicture(kColumns * kStepX, 3 * kStepY);
    SDL_Surface* edges = newPicture(6 * kStepX, 9 * kStepY);
    for (int i = 0; i < 9; ++i) {
        if (!used.contains(uint32_t(Grass + i))) continue;
        SDL_Surface* drawing = draw(kGround[i], 256, true);
        drawDiamond(ground, 1 + i % kColumns * kStepX, 1 + i / kColumns * kStepY, drawing);
        for (int edge = 0; edge < 6; ++edge)
            drawDiamond(edges, 1 + edge * kStepX, 1 + i * kStepY, drawing, kEdges[edge]);
        SDL_FreeSurface(drawing);
    }
    SDL_Surface* obstacles = newPicture(7 * (kTileW + 2), kTileW + 2);
    for (int i = 0; i < 3; ++i)
        for (const Plant& plant : kPlants[i]) {
            if (!used.contains(uint32_t(Grove + i))) continue;
            SDL_Surface* drawing = draw(plant.drawing, plant.side, false);
            SDL_SetSurfaceBlendMode(drawing, SDL_BLENDMODE_BLEND);
            SDL_Rect place{
                1 + (4 + i) * (kTileW + 2) + plant.x - plant.side / 2, 1 + plant.y - plant.side, 0, 0};
            SDL_BlitSurface(drawing, nullptr, obstacles, &place);
            SDL_FreeSurface(drawing);
        }
    for (int i = 0; i < 4; ++i) {
        if (!used.contains(uint32_t(Mountain + i))) continue;
        SDL_Surface* drawing = draw(kObstacles[i], kTileW, Mountain + i == Hill);
        SDL_SetSurfaceBlendMode(drawing, SDL_BLENDMODE_NONE);
        SDL_Rect place{1 + i * (kTileW + 2), 1, 0, 0};
        SDL_BlitSurface(drawing, nullptr, obstacles, &place);
        SDL_FreeSurface(drawing);
    }

    std::ofstream out(to + land.name + ".tmx");
    out << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<!-- Written by art/scripts/world/" << land.writer
        << " -->\n<map version=\"1.0\" orientation=\"isometric\" width=\"" << side << "\" height=\"" << side
        << "\" tilewidth=\"" << kTileW << "\" tileheight=\"" << kTileH << "\">\n";
    const auto writeTiles = [&](const char* name, uint32_t first, int width, int height,
                                SDL_Surface* picture) {
        const std::string file = land.pictures + name + ".png";
        IMG_SavePNG(picture, (to + file).c_str());
        out << " <tileset firstgid=\"" << first << "\" name=\"" << name << "\" tilewidth=\"" << width
            << "\" tileheight=\"" << height << "\" spacing=\"2\" margin=\"1\">\n  <image source=\"" << file
            << "\" width=\"" << picture->w << "\" height=\"" << picture->h << "\"/>\n </tileset>\n";
        SDL_FreeSurface(picture);
    };
    writeTiles("ground", Grass, kTileW + 1, kTileH + 1, ground);
    writeTiles("obstacles", Mountain, kTileW, kTileW, obstacles);
    writeTiles("edges", FirstEdge, kTileW + 1, kTileH + 1, edges);
    writeLayer(out, "ground", side, tiles);
    writeLayer(out, "edges", side, rims);
    writeLayer(out, "front", side, above);
    out << " <objectgroup name=\"effect\">\n"; // waves
    for (int i = 0, id = 0; i < side * side; ++i)
        if (above[size_t(i)] == Lake)
            out << "  <object id=\"" << ++id << "\" gid=\"" << Lake << "\" x=\"" << (i % side + 1) * kTileH
                << "\" y=\"" << (i / side + 1) * kTileH << "\" width=\"" << kTileW << "\" height=\"" << kTileW
                << "\"/>\n";
    out << " </objectgroup>\n</map>\n";
    return bool(out);
}

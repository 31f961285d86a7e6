// Draws the world map of the sample, 1,200 by 1,200 tiles and a margin of 40 around them, from the drawings in art/map:
//   g++ -O2 -std=c++20 big_map.cpp $(pkg-config --cflags --libs sdl2 SDL2_image zlib) -o big_map
//   ./big_map ../../map ../../../resource/pmrt_new/map
#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>
#include <zlib.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <fstream>
#include <string>
#include <vector>

static constexpr int kGame = 1200, kMargin = 40, kSide = kGame + 2 * kMargin;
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

// The land. Places are those of the game, without the margin.

static double countyAt(int x, int y) // 1 in the middle of Pennywold, where the sample's objects stand
{
    return std::clamp(1.6 - std::hypot(x - 630, y - 630) / 45, 0.0, 1.0);
}

static Tile groundAt(int x, int y)
{
    const double edge = std::min({x, y, kGame - 1 - x, kGame - 1 - y});
    const double county = countyAt(x, y);
    const double height =
        (hills(x, y, 80, 1) - 0.12 * std::exp(-edge / 40) * 3) * (1 - county) + 0.55 * county;
    if (edge < 0 || height < 0.27) return DeepWater;
    if (height < 0.34) return Water;
    if (height < 0.36) return Sand;
    if (county > 0 && std::abs(y - 624 - 3 * std::sin(x / 9.0)) < 0.8) return Road;
    if (height > 0.73) return Snow;
    if (height > 0.66) return Rock;
    const double wet = hills(x, y, 28, 7) * (1 - county / 2) + 0.25 * county;
    return wet < 0.38 ? GrassDry : wet > 0.6 ? ForestFloor : Grass;
}

static bool isTaken(int x, int y, int around = 3) // by an object of the sample
{
    static const int places[][2] = {{630, 630}, {626, 634}, {634, 634}, {626, 626}, {634, 626}, {630, 636},
                                    {622, 630}, {638, 630}, {652, 612}, {612, 628}, {648, 628}, {618, 640},
                                    {644, 642}, {606, 606}, {656, 656}, {602, 656}};
    for (const auto& place : places)
        if (std::abs(x - place[0]) <= around && std::abs(y - place[1]) <= around) return true;
    const bool isMonster = std::abs(y - 620) < around && x > 600 && x < 660,
               isField = std::abs(y - 648) < around && x > 600 && x < 660;
    return isMonster || isField;
}

static uint32_t plantAt(int x, int y, Tile ground)
{
    if (isTaken(x, y, 2) || (ground != Grass && ground != GrassDry && ground != ForestFloor)) return None;
    const double scattered = hash(x & 31, y & 31, 5);
    const double most = ground == ForestFloor ? 0.4 : ground == Grass ? 0.16 : 0.07;
    if (scattered > most) return None;
    return uint32_t(Grove + (scattered < most * 0.3 ? 0 : scattered < most * 0.5 ? 1 : 2));
}

static uint32_t edgeAt(int x, int y)
{
    const int own = groundAt(x, y);
    const int beside[] = {groundAt(x - 1, y), groundAt(x + 1, y), groundAt(x, y - 1), groundAt(x, y + 1)};
    int upper = own;
    for (const int kind : beside)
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

static Tile obstacleAt(int x, int y, Tile ground)
{
    const double scattered = hash(x & 15, y & 15, 99); // the same in every square of 16: it packs well
    if (isTaken(x, y)) return None;
    switch (ground) {
    case Rock:
    case Snow: return scattered < 0.14 ? Mountain : None;
    case ForestFloor: return scattered < 0.3 ? Forest : None;
    case Grass: return scattered < 0.02 ? Hill : scattered > 0.97 ? Forest : scattered > 0.96 ? Lake : None;
    case GrassDry: return scattered < 0.03 ? Hill : None;
    default: return None;
    }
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

static void writeLayer(std::ofstream& out, const char* name, const std::vector<uint32_t>& tiles)
{
    out << " <layer name=\"" << name << "\" width=\"" << kSide << "\" height=\"" << kSide
        << "\">\n  <data encoding=\"base64\" compression=\"zlib\">" << packed(tiles)
        << "</data>\n </layer>\n";
}

// What lies around a small map: trees without end. The picture repeats, so whoever reaches over an edge comes back in.
static SDL_Surface* drawWoods(const std::string& drawings)
{
    constexpr int kSide = 256, kTree = 190, kRows = 4;
    SDL_Surface* woods = newPicture(kSide, kSide);
    SDL_FillRect(woods, nullptr, SDL_MapRGBA(woods->format, 0x3f, 0x6f, 0x35, 255));
    SDL_Surface* tree = load(drawings + "forest.svg", kTree);
    SDL_SetSurfaceBlendMode(tree, SDL_BLENDMODE_BLEND);
    for (int row = -kRows; row < kRows; ++row) // the nearer ones later
        for (int column = -2; column < 3; ++column) {
            SDL_Rect place{column * kSide / 2 + (row & 1 ? kSide / 4 : 0), row * kSide / kRows, 0, 0};
            SDL_BlitSurface(tree, nullptr, woods, &place);
        }
    SDL_FreeSurface(tree);
    return woods;
}

int main(int count, char** arguments)
{
    if (count != 3) return std::puts("usage: big_map DRAWINGS TO"), 2;
    const std::string drawings = std::string(arguments[1]) + '/', to = std::string(arguments[2]) + '/';

    constexpr int kColumns = 3, kStepX = kTileW + 3, kStepY = kTileH + 3; // two pixels between them
    SDL_Surface* ground = newPicture(kColumns * kStepX, 3 * kStepY);
    for (int i = 0; i < 9; ++i) {
        SDL_Surface* drawing = load(drawings + kGround[i] + ".svg", 256);
        drawDiamond(ground, 1 + i % kColumns * kStepX, 1 + i / kColumns * kStepY, drawing);
        SDL_FreeSurface(drawing);
    }
    IMG_SavePNG(ground, (to + "ground.png").c_str());
    SDL_Surface* edges = newPicture(6 * kStepX, 9 * kStepY);
    for (int i = 0; i < 9; ++i) {
        SDL_Surface* drawing = load(drawings + kGround[i] + ".svg", 256);
        for (int edge = 0; edge < 6; ++edge)
            drawDiamond(edges, 1 + edge * kStepX, 1 + i * kStepY, drawing, kEdges[edge]);
        SDL_FreeSurface(drawing);
    }
    IMG_SavePNG(edges, (to + "edges.png").c_str());
    SDL_Surface* obstacles = newPicture(7 * (kTileW + 2), kTileW + 2);
    for (int i = 0; i < 3; ++i)
        for (const Plant& plant : kPlants[i]) {
            SDL_Surface* drawing = load(drawings + plant.drawing + ".svg", plant.side);
            SDL_SetSurfaceBlendMode(drawing, SDL_BLENDMODE_BLEND);
            SDL_Rect place{
                1 + (4 + i) * (kTileW + 2) + plant.x - plant.side / 2, 1 + plant.y - plant.side, 0, 0};
            SDL_BlitSurface(drawing, nullptr, obstacles, &place);
            SDL_FreeSurface(drawing);
        }
    for (int i = 0; i < 4; ++i) {
        SDL_Surface* drawing = load(drawings + kObstacles[i] + ".svg", kTileW);
        SDL_SetSurfaceBlendMode(drawing, SDL_BLENDMODE_NONE);
        SDL_Rect place{1 + i * (kTileW + 2), 1, 0, 0};
        SDL_BlitSurface(drawing, nullptr, obstacles, &place);
        SDL_FreeSurface(drawing);
    }
    IMG_SavePNG(obstacles, (to + "obstacles.png").c_str());
    IMG_SavePNG(drawWoods(drawings), (to + "woods.png").c_str());

    std::vector<uint32_t> land, rims, above;
    for (int y = -kMargin; y < kGame + kMargin; ++y)
        for (int x = -kMargin; x < kGame + kMargin; ++x) {
            land.push_back(groundAt(x, y));
            rims.push_back(edgeAt(x, y));
            const uint32_t large = obstacleAt(x, y, Tile(land.back()));
            above.push_back(large ? large : plantAt(x, y, Tile(land.back())));
        }
    std::ofstream out(to + "big_map.tmx");
    out << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<!-- Written by art/scripts/world/big_map.cpp -->\n"
        << "<map version=\"1.0\" orientation=\"isometric\" width=\"" << kSide << "\" height=\"" << kSide
        << "\" tilewidth=\"" << kTileW << "\" tileheight=\"" << kTileH << "\">\n"
        << " <tileset firstgid=\"1\" name=\"ground\" tilewidth=\"" << kTileW + 1 << "\" tileheight=\""
        << kTileH + 1 << "\" spacing=\"2\" margin=\"1\">\n  <image source=\"ground.png\" width=\""
        << ground->w << "\" height=\"" << ground->h << "\"/>\n </tileset>\n"
        << " <tileset firstgid=\"" << Mountain << "\" name=\"obstacles\" tilewidth=\"" << kTileW
        << "\" tileheight=\"" << kTileW
        << "\" spacing=\"2\" margin=\"1\">\n  <image source=\"obstacles.png\" width=\"" << obstacles->w
        << "\" height=\"" << obstacles->h << "\"/>\n </tileset>\n"
        << " <tileset firstgid=\"" << FirstEdge << "\" name=\"edges\" tilewidth=\"" << kTileW + 1
        << "\" tileheight=\"" << kTileH + 1
        << "\" spacing=\"2\" margin=\"1\">\n  <image source=\"edges.png\" width=\"" << edges->w
        << "\" height=\"" << edges->h << "\"/>\n </tileset>\n";
    writeLayer(out, "ground", land);
    writeLayer(out, "edges", rims);
    writeLayer(out, "front", above);
    out << " <objectgroup name=\"effect\">\n"; // waves
    for (size_t i = 0, id = 0; i < above.size(); ++i)
        if (above[i] == Lake)
            out << "  <object id=\"" << ++id << "\" gid=\"" << Lake << "\" x=\"" << (i % kSide + 1) * kTileH
                << "\" y=\"" << (i / kSide + 1) * kTileH << "\" width=\"" << kTileW << "\" height=\""
                << kTileW << "\"/>\n";
    out << " </objectgroup>\n</map>\n";
    return out ? 0 : 1;
}

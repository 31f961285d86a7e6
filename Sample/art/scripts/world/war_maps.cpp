// Draws the lands on which wars are fought, each with a look of its own, from the drawings in art/map:
//   g++ -O2 -std=c++20 war_maps.cpp $(pkg-config --cflags --libs sdl2 SDL2_image zlib) -o /tmp/war_maps
//   /tmp/war_maps ../../map ../../../resource/pmrt_new/map
#include "tiles.h"

struct Place {
    double x, y;
};
struct Roads { // from the middle to the cities, with one turn
    Place middle;
    std::vector<Place> cities;
};
static const Roads kLeagues{{631, 643}, {{580, 660}, {690, 640}, {640, 580}}};
static const Roads kCrown{{632, 619}, {{630, 610}, {600, 640}, {664, 636}}};

struct War {
    const char* name;
    Season season;
    double wet, high; // below and above it there is water and rock; most of the land lies around 0.5
    struct {
        Tile dry, plain, moist;
    } ground;
    double woods; // the share of tiles that have some
    Tile tree;
    const Roads* roads = &kLeagues;
};
static const War kWars[] = {
    // sand
    {"big2_map", {0xcdb377, 0x98a44c, 0x4fb3c0}, 0.36, 0.58, {Sand, Sand, GrassDry}, 0.1, Bushes},
    // ashes around lakes of fire
    {"big3_map", {0x7d7068, 0x6a5a52, 0xf0702c}, 0.42, 0.58, {Grass, Grass, Rock}, 0.1, Pines, &kCrown},
    // ripe fields
    {"war_sunny", {0xe3c65a, 0x9dbb4a, 0x5fb0d0}, 0.34, 0.66, {GrassDry, Grass, Grass}, 0.14, Grove},
    // autumn
    {"war_windy", {0xbfa44a, 0xd8783a, 0x5c9cb8}, 0.36, 0.58, {GrassDry, Grass, ForestFloor}, 0.2, Grove},
    // snow and ice
    {"war_snowy", {0xc3d6de, 0xa9c6c6, 0xa4d8ea}, 0.4, 0.6, {Snow, Snow, Grass}, 0.2, Pines},
    // a marsh
    {"war_foggy", {0x93a893, 0x6f9080, 0x86a9ac}, 0.46, 0.75, {Grass, Grass, ForestFloor}, 0.24, Bushes},
};

static double awayFromRoad(const Roads& roads, int x, int y)
{
    const auto beyond = [](double at, double from, double to) { // the stretch between them
        return std::max({0.0, std::min(from, to) - at, at - std::max(from, to)});
    };
    const auto [x0, y0] = roads.middle;
    double least = kGame;
    for (const Place& city : roads.cities)
        least = std::min(
            {least, std::hypot(beyond(x, x0, city.x), y - y0),
             std::hypot(x - city.x, beyond(y, y0, city.y))});
    return least;
}

static Tile groundAt(const War& war, int x, int y)
{
    constexpr double kRoad = 0.75, kSafe = 6, kIsland = 160; // tiles; nobody builds a road into the water
    const double road = awayFromRoad(*war.roads, x, y);
    if (road < kRoad) return Road;
    const double beyond = std::hypot(x - war.roads->middle.x, y - war.roads->middle.y) - kIsland;
    const double safe = std::clamp(1.5 - road / kSafe, 0.0, 1.0);
    const double height = hills(x, y, 40, war.name[4] + war.name[3]) * (1 - safe) + 0.5 * safe -
        std::clamp(beyond / 100, 0.0, 1.0);
    if (height < war.wet - 0.05) return DeepWater;
    if (height < war.wet) return Water;
    if (height > war.high) return Rock;
    const double moist = noise(x / 14.0, y / 14.0, 7);
    return moist < 0.3 ? war.ground.dry : moist > 0.7 ? war.ground.moist : war.ground.plain;
}

// The same scattering again every four rows, a bit further on: it packs well, and nobody sees it.
static uint32_t aboveAt(const War& war, int x, int y, Tile ground)
{
    constexpr int kRows = 4, kFurther = 13, kColumns = 64;
    if (ground == Road || ground == Water || ground == DeepWater) return None;
    if (awayFromRoad(*war.roads, x, y) < 2) return None;
    const double scattered =
        hash((x + (y + kGame) / kRows * kFurther + kGame) % kColumns, y & (kRows - 1), 99);
    if (ground == Rock) return scattered < 0.14 ? Mountain : None;
    if (scattered < war.woods / 6) return Hill;
    if (scattered > 1 - war.woods / 4) return ground == Sand ? war.tree : Forest;
    return scattered > 1 - war.woods ? war.tree : None;
}

// The whole land as one looks at it from afar: its left edge is tile x = 0, its upper edge tile y = 0.

static constexpr uint32_t kInk = 0x3b2a1a;

static uint32_t colourOf(const War& war, Tile ground)
{
    switch (ground) {
    case Road: return 0xe6d3a4;
    case Rock: return 0x9a8c78;
    case Sand: return 0xe2c987;
    case Snow: return 0xf0f5f8;
    case Water:
    case DeepWater: return war.season.water;
    case Grass: return war.season.grass;
    default: return war.season.leaves;
    }
}

static void drawFromAfar(const War& war, const std::string& drawings, const std::string& file)
{
    constexpr int kSide = 2048, kFine = 2, kLine = 5, kEdge = 16; // kFine: samples in a pixel
    constexpr int kSamples = kSide * kFine;
    const auto tileAt = [&](int sample) { return int((sample + 0.5) * kGame / kSamples); };
    std::vector<Tile> ground;
    for (int y = 0; y < kSamples; ++y)
        for (int x = 0; x < kSamples; ++x)
            ground.push_back(groundAt(war, tileAt(x), tileAt(y)));
    const auto at = [&](int x, int y) {
        return ground[size_t(std::clamp(y, 0, kSamples - 1) * kSamples + std::clamp(x, 0, kSamples - 1))];
    };
    const auto isWet = [&](int x, int y) { return at(x, y) == Water || at(x, y) == DeepWater; };
    const auto colourAt = [&](int x, int y) -> uint32_t {
        const bool wet = isWet(x, y);
        for (const int away : {-kLine, kLine}) // a line along the shore
            if (isWet(x + away, y) != wet || isWet(x, y + away) != wet) return kInk;
        return colourOf(war, at(x, y));
    };

    SDL_Surface* picture = newPicture(kSide, kSide);
    for (int i = 0; i < kSide * kSide; ++i) {
        const int x = i % kSide, y = i / kSide;
        const bool isEdge = std::min({x, y, kSide - 1 - x, kSide - 1 - y}) < kEdge;
        uint8_t* pixel = static_cast<uint8_t*>(picture->pixels) + y * picture->pitch + x * 4;
        for (int c = 0; c < 3; ++c) {
            uint32_t sum = 0;
            for (int sample = 0; sample < kFine * kFine; ++sample)
                sum += (isEdge ? kInk : colourAt(x * kFine + sample % kFine, y * kFine + sample / kFine)) >>
                        (16 - 8 * c) &
                    0xff;
            pixel[c] = uint8_t(sum / (kFine * kFine));
        }
        pixel[3] = 255;
    }

    constexpr int kStep = 40, kSize = 56;
    const auto drawSmall = [&](const char* drawing) {
        SDL_Surface* drawn = load(drawings + drawing + ".svg", kSize);
        recolour(drawn, war.season.leaves, war.season.water);
        SDL_SetSurfaceBlendMode(drawn, SDL_BLENDMODE_BLEND);
        return drawn;
    };
    SDL_Surface *peak = drawSmall("mountain"), *wood = drawSmall(kPlants[war.tree - Grove][0].drawing);
    for (int row = 1; row < kSide / kStep - 1; ++row)
        for (int column = 1; column < kSide / kStep - 1; ++column) {
            const int x = column * kStep + int(hash(column, row, 3) * kStep),
                      y = row * kStep + int(hash(column, row, 4) * kStep);
            const Tile on = at(x * kFine, y * kFine);
            if (on == Road || isWet(x * kFine, y * kFine)) continue;
            if (on != Rock && hash(column, row, 5) > 2 * war.woods) continue;
            SDL_Rect place{x - kSize / 2, y - kSize + 10, 0, 0};
            SDL_BlitSurface(on == Rock ? peak : wood, nullptr, picture, &place);
        }
    IMG_SavePNG(picture, file.c_str());
    for (SDL_Surface* each : {peak, wood, picture})
        SDL_FreeSurface(each);
}

int main(int count, char** arguments)
{
    if (count != 3) return std::puts("usage: war_maps DRAWINGS TO"), 2;
    const std::string drawings = std::string(arguments[1]) + '/', to = std::string(arguments[2]) + '/';
    for (const War& war : kWars) {
        const auto ground = [&](int x, int y) { return groundAt(war, x, y); };
        const auto above = [&](int x, int y, Tile on) { return aboveAt(war, x, y, on); };
        const std::string name = war.name;
        if (!write({name, name + '_', "war_maps.cpp", 10, ground, above, war.season}, drawings, to)) return 1;
        drawFromAfar(war, drawings, to + name + "_overview.png");
    }
}

// Draws the world map of the sample, 1,200 by 1,200 tiles and a margin of 40 around them, from the drawings in art/map:
//   g++ -O2 -std=c++20 big_map.cpp $(pkg-config --cflags --libs sdl2 SDL2_image zlib) -o /tmp/big_map
//   /tmp/big_map ../../map ../../../resource/pmrt_new/map
#include "tiles.h"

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
    const double toHarbour = std::hypot(x - 600, y - 660) + 4 * noise(x / 3.0, y / 3.0, 11); // in a lake
    if (toHarbour < 9.5) return toHarbour < 8 ? Water : Sand;
    if (edge < 0 || height < 0.27) return DeepWater;
    if (height < 0.34) return Water;
    if (height < 0.36) return Sand;
    if (county > 0 && std::abs(y - 625.5) < 1) return Road;
    if (height > 0.73) return Snow;
    if (height > 0.66) return Rock;
    const double wet = hills(x, y, 28, 7) * (1 - county / 2) + 0.25 * county;
    return wet < 0.38 ? GrassDry : wet > 0.6 ? ForestFloor : Grass;
}

static bool isTaken(int x, int y, int around = 3) // by an object of the sample
{
    static const int places[][2] = {{630, 630}, {626, 634}, {634, 634}, {626, 626}, {634, 626}, {630, 636},
                                    {622, 630}, {638, 630}, {652, 612}, {612, 628}, {648, 628}, {618, 640},
                                    {644, 642}, {606, 606}, {656, 656}, {602, 656}, {652, 604}, {655, 604},
                                    {612, 634}, {640, 622}, {616, 636}, {642, 610}, {624, 638}};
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

static Tile obstacleAt(int x, int y, Tile ground)
{
    // the same in every square of 16: it packs well; with this seed, woods don't stand in long rows
    const double scattered = hash(x & 15, y & 15, 2047);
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

// The ground of battles. Their road runs up the screen, across the tiles: those at its sides are half road, half grass.
// The kerb between the halves fills the corners of its tile, too: beside its tips lie other tiles.
static SDL_Surface* drawBattleGround(const std::string& drawings)
{
    constexpr int kStepX = kTileW + 3, kStepY = kTileH + 3, kHalf = kTileW / 2 + 1, kKerb = 12;
    SDL_Surface* ground = newPicture(3 * kStepX, 3 * kStepY);
    SDL_Surface* tiles[2] = {newPicture(kTileW + 1, kTileH + 1), newPicture(kTileW + 1, kTileH + 1)};
    for (int i = 0; i < 2; ++i) {
        SDL_Surface* drawing = load(drawings + kGround[i ? Road - Grass : 0] + ".svg", 256);
        drawDiamond(tiles[i], 0, 0, drawing);
        SDL_FreeSurface(drawing);
        SDL_SetSurfaceBlendMode(tiles[i], SDL_BLENDMODE_NONE);
    }
    const auto put = [&](int tile, int left, int right) { // the tile's place in the picture; 1 is road
        for (const int side : {0, 1}) {
            const SDL_Rect half{side * kHalf, 0, kHalf, kTileH + 1};
            SDL_Rect place{1 + tile % 3 * kStepX + half.x, 1 + tile / 3 * kStepY, 0, 0};
            SDL_BlitSurface(tiles[side ? right : left], &half, ground, &place);
        }
        for (int y = 0; left != right && y <= kTileH; ++y) {
            const int wave = int(std::lround(3 * std::sin(y * 6.283185307 / kTileH)));
            const SDL_Rect kerb{
                1 + tile % 3 * kStepX + kHalf - kKerb / 2 + wave, 1 + tile / 3 * kStepY + y, kKerb, 1};
            SDL_FillRect(ground, &kerb, SDL_MapRGBA(ground->format, 0x8a, 0x74, 0x4e, 255));
        }
    };
    put(0, 0, 0), put(1, 1, 0), put(3, 0, 1), put(8, 1, 1);
    for (SDL_Surface* tile : tiles)
        SDL_FreeSurface(tile);
    return ground;
}

int main(int count, char** arguments)
{
    if (count != 3) return std::puts("usage: big_map DRAWINGS TO"), 2;
    const std::string drawings = std::string(arguments[1]) + '/', to = std::string(arguments[2]) + '/';
    IMG_SavePNG(drawWoods(drawings), (to + "woods.png").c_str());
    IMG_SavePNG(drawBattleGround(drawings), (to + "battle_ground.png").c_str());
    const auto aboveAt = [](int x, int y, Tile ground) {
        const uint32_t large = obstacleAt(x, y, ground);
        return large ? large : plantAt(x, y, ground);
    };
    return write({"big_map", "", "big_map.cpp", 40, groundAt, aboveAt}, drawings, to) ? 0 : 1;
}

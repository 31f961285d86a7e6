#include "Logic/Map/FortRange.h"

#include "Config/Xml/League.h"
#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapFriends.h"

static int reachOf(const SLeagueBuildSynInfoBase* building) // 0: it is no fort
{
    constexpr int kFort = 1, kMost = 19;
    const auto* row =
        building ? Alliance_territoryXml::singleton().getCellByKey(building->territoryId) : nullptr;
    return row && row->building_type == kFort && row->range >= 1 && row->range <= kMost ? row->range : 0;
}

FortRange FortRange::of(const MapObject& object)
{
    const auto* fort = object.as<SLeagueBuildSynInfoBase>();
    const int side = reachOf(fort);
    if (!side) return {};
    FortRange range{fort->posX - side / 2 + 1, fort->posY - side / 2 + 1, side};
    range.tiles.assign(size_t(side * side), true);
    const int reach = 2 * side;
    KingdomMap::singleton().getObjects().eachIn(
        fort->posX - reach, fort->posY - reach, fort->posX + reach, fort->posY + reach,
        [&](const MapObject& other) {
            const auto* rival = other.as<SLeagueBuildSynInfoBase>();
            const int theirs = other.id == object.id ? 0 : reachOf(rival);
            const auto age = [](const auto& b) { return std::pair(b.auxValue, b.buildingId); };
            if (!theirs || age(*rival) > age(*fort)) return; // who stands longer keeps the land
            const int left = rival->posX - theirs / 2 + 1, top = rival->posY - theirs / 2 + 1;
            for (int y = std::max(top, range.y); y < std::min(top + theirs, range.y + side); ++y)
                for (int x = std::max(left, range.x); x < std::min(left + theirs, range.x + side); ++x)
                    range.tiles[size_t((y - range.y) * side + x - range.x)] = false;
        });
    return range;
}

// Towers watch over land of their own.
static bool overlap(int x, int y, int range, const SLeagueBuildSynInfoBase& tower, int theirs)
{
    const int dx = x - (range - 1) / 2 - (tower.posX - (theirs - 1) / 2),
              dy = y - (range - 1) / 2 - (tower.posY - (theirs - 1) / 2);
    return dx < theirs && -dx < range && dy < theirs && -dy < range;
}

FortRange::Place FortRange::getPlace(int territory, int x, int y)
{
    using Buildings = CDominionBuildingManager;
    constexpr int kReach = 40;
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(territory);
    if (!row) return Place::Fits;
    bool isClaimed = false, hasFort = false, isUnfinished = false, hasTower = false;
    KingdomMap::singleton().getObjects().eachIn(
        x - kReach, y - kReach, x + kReach, y + kReach, [&](const MapObject& object) {
            const auto* building = object.as<SLeagueBuildSynInfoBase>();
            const auto* kind =
                building ? Alliance_territoryXml::singleton().getCellByKey(building->territoryId) : nullptr;
            if (!kind) return;
            const bool isOwn = MapFriends::isOwnLeague(int64_t(building->ownerLeagueId));
            if (isOwn && kind->building_type == Buildings::kTower)
                hasTower |= overlap(x, y, row->range, *building, kind->range);
            const FortRange land = of(object);
            int tiles = 0;
            for (int i = 0; i < row->Grid * row->Grid; ++i)
                tiles += land.has(x + i / row->Grid, y + i % row->Grid);
            isClaimed |= land.has(x, y);
            if (!isOwn || tiles < row->Grid * row->Grid) return;
            (Buildings::getBuildingState(*building, 0).isBuilt ? hasFort : isUnfinished) = true;
        });
    if (row->building_type == Buildings::kFort) return isClaimed ? Place::Forbidden : Place::Fits;
    if (!hasFort) return isUnfinished ? Place::FortIsUnfinished : Place::Forbidden;
    return row->building_type == Buildings::kTower && hasTower ? Place::Forbidden : Place::Fits;
}

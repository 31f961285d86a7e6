#include "Logic/Map/FortRange.h"

#include "Config/Xml/League.h"
#include "Logic/Map/KingdomMap.h"

static int reachOf(const SLeagueBuildSynInfoBase* building) // 0: it is no fort
{
    constexpr int kFort = 1, kMost = 19;
    const auto* row = building ? Alliance_territoryXml::singleton().getCellByKey(building->territoryId) : nullptr;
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
        fort->posX - reach, fort->posY - reach, fort->posX + reach, fort->posY + reach, [&](const MapObject& other) {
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

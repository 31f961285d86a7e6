#include "Config/Dominion.h"
#include "Config/Monster.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/Map/MapLand.h"
#include "Protocol/Map/DominionMsg.h"

// The kingdom next door. It lies as Pennywold does, with its fields elsewhere.

static const County::League& holderNextDoor(int dominion)
{
    static constexpr int kFree[] = {7, 11, 13, 15};
    return std::ranges::count(kFree, dominion) ? County::kNoLeague : County::kDeepEnd;
}

static void tellDominionsNextDoor(LocalServer& server, uint32_t viewed)
{
    constexpr uint8_t kGuardsBeaten = 8; // a flag
    CMSG_DOMINION_SYNC dominions{.serverId = viewed};
    for (const auto& [id, row] : CDominionConfig::singleton().getAllConfig(0)) {
        const County::League& holder = holderNextDoor(id);
        dominions.dominions.push_back(
            {.objectId = kDominions + id,
             .dominionConfigId = uint32_t(id),
             .dominionLevel = uint16_t(holderOf(server, id).second),
             .stateFlags = id == kHolyPlace ? kGuardsBeaten : uint8_t(0),
             .occupierId = holder.id,
             .leagueShortName = holder.shortName,
             .protectEndTime = id == kThrone ? uint32_t(safeUntil(server, id)) : 0});
    }
    server.push(dominions);
}

void tellOtherKingdom(LocalServer& server, uint32_t viewed)
{
    CMSG_CASTLE_SYNC castles{.serverId = viewed};
    for (const auto* one : County::kNextDoor) {
        castles.castles.push_back(residentsCastle(*one));
        markCastle(server, castles.castles.back());
    }
    server.push(castles);
    tellDominionsNextDoor(server, viewed);
    CMSG_RESOURCE_SYNC fields{.serverId = viewed};
    uint16_t row = 0;
    for (const auto& [id, field] : CResourceConfig::singleton().rows)
        fields.resources.push_back(
            {.objectId = kFields + int64_t(id),
             .resourceId = id,
             .tileX = 648,
             .tileY = uint16_t(610 + 3 * row++),
             .resourceAmount = uint32_t(field.volume)});
    server.push(fields);
}

void tellItsOccupation(LocalServer& server, uint32_t viewed)
{
    CMSG_SYNC_ALL_DOMINION_OCCUPY all{.serverId = int32_t(viewed)};
    for (const auto& [id, row] : CDominionConfig::singleton().getAllConfig(0)) {
        const County::League& holder = holderNextDoor(id);
        all.occupations.push_back(
            {.dominionId = id,
             .shieldEndTime = id == kThrone ? int32_t(safeUntil(server, id)) : 0,
             .ownerLeagueId = holder.id,
             .ownerLeagueName = holder.shortName,
             .ownerLeagueFlag = holder.flag});
    }
    server.push(all);
}

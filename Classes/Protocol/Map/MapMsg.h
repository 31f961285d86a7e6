/*
 * Carries what stands on the world map, each kind of object in its own sync message, and the
 * requests that move the view or the player's castle. A query names a tile, the answers arrive as
 * sync messages of several kinds, and 2511 closes them. Objects are known by objectId together
 * with the serverId of their message, and 2510 uses the same two to remove one. Some records have
 * fields that their own wire method leaves out; the message then sends these for all records
 * behind the list. A new field in such a record is lost unless one of the two places passes it on.
 */
#pragma once
#include "Protocol/Elements.h"

// 2500-2553 without marches and battles: the world map, what stands on it, and the player's castle.
// Times are server times in seconds.

struct SCastleSynInfoBase {
    // Since it is the player id, a castle that moves keeps its objectId and only its tile changes.
    int64_t objectId = 0; // the owner's player id
    uint8_t castleLevel = 0;
    uint32_t headId = 0;
    uint16_t tileX = 0, tileY = 0; // corner of its 2 x 2 tiles
    uint8_t stateFlags = 0;
    std::string playerName;
    int64_t leagueId = 0;
    std::string leagueShortName;
    uint32_t castleValue = 0;
    uint16_t dominionId = 0; // where the owner holds an official place
    uint8_t dominionPlaceId = 0;
    std::string decorationList; // numbers with commas
    uint32_t officialPlaceId = 0;
    uint8_t signatureKind = 0; // this and the rest follow behind all castles
    std::string signatureText;
    int64_t crazyEndTime = 0;
    uint8_t championTitle = 0;
    void wire(auto& w)
    {
        // Stops before signatureKind. Adding the remaining four fields here would put them between
        // the castles and shift everything behind the first one.
        w(objectId, castleLevel, headId, tileX, tileY, stateFlags, playerName, leagueId, leagueShortName,
          castleValue, dominionId, dominionPlaceId, decorationList, officialPlaceId);
    }
};
struct SMonsterSyncInfoBase {
    int64_t objectId = 0;
    uint32_t monsterId = 0;
    uint16_t tileX = 0, tileY = 0;
    std::string monsterText;
};
struct SResourceSyncInfoBase {
    int64_t objectId = 0;
    uint32_t resourceId = 0;
    uint16_t tileX = 0, tileY = 0;
    // The two differ: a point may hold 5,000 while its occupier still has only 2,000 to collect.
    uint32_t resourceAmount = 0, collectAmount = 0; // left in the point, left to collect for its occupier
    int64_t occupierId = 0;
    uint32_t headId = 0;
    uint8_t castleLevel = 0;
    std::string occupierName, occupierLeagueShortName;
    // A value of 25,000 means 2.5 per second, so 9,000 take 9,000 * 10,000 / 25,000 = 3,600
    // seconds. Calculate in 64 bits: the product passes the range of uint32_t from 429,497 units
    // on.
    uint32_t collectSpeed = 0; // per 10,000 seconds
    std::string resourceText;
};
struct SDominionSynInfoBase {
    int64_t objectId = 0;
    uint32_t dominionConfigId = 0;
    uint16_t dominionLevel = 0;
    uint32_t dominionAttr = 0;
    uint8_t stateFlags = 0;
    // An id of 10^18 + 7 is computer league 7. Check for this range before looking a league up.
    // The sum fits, as int64_t reaches about 9.2 * 10^18.
    int64_t occupierId = 0; // a league, or 10^18 plus a computer league
    std::string leagueShortName;
    uint32_t flagId = 0, protectEndTime = 0, changeTime = 0;
    std::string leagueName;
    uint32_t dominionExtra = 0; // follows behind all dominions
    void wire(auto& w)
    {
        w(objectId, dominionConfigId, dominionLevel, dominionAttr, stateFlags, occupierId, leagueShortName,
          flagId, protectEndTime, changeTime, leagueName);
    }
};
struct SStationSynInfoBase { // the tent of a march
    int64_t objectId = 0, ownerId = 0;
    uint32_t headId = 0;
    uint8_t castleLevel = 0;
    std::string playerName, leagueShortName;
    uint16_t tileX = 0, tileY = 0;
    std::string stationText;
    uint16_t direction = 0; // degrees
    std::map<uint32_t, int64_t> soldiers;
};
// Unlike most other objects it brings no tile, and neither does the third force.
struct SHarborSynInfoBase {
    int64_t objectId = 0;
    uint32_t harborId = 0;
    std::string harborText;
};
struct SThirdForceSynInfoBase {
    int64_t objectId = 0;
    uint32_t npcId = 0;
    uint8_t castleLevel = 0, thirdForceState = 0;
    std::string thirdForceText;
};
struct SAlienSyncInfoBase {
    int64_t objectId = 0;
    uint32_t invasionId = 0;
    uint16_t tileX = 0, tileY = 0;
    // So 10,000 is full strength and 2,550 is 25.5 percent.
    uint32_t hpRemaining = 0; // hundredths of a percent
    int64_t endTime = 0;
    uint8_t alienFlags = 0; // follows behind all castles
    void wire(auto& w) { w(objectId, invasionId, tileX, tileY, hpRemaining, endTime); }
};
struct SPlacementSynInfo { // an item that a player set up
    int64_t objectId = 0;
    uint32_t placementId = 0;
    std::string playerName, leagueShortName;
    int64_t placementValue = 0;
    uint16_t tileX = 0, tileY = 0;
    int64_t endTime = 0;
};
struct SCamelSyncInfoBase {
    int64_t objectId = 0;
    uint32_t camelState = 0;
    uint16_t tileX = 0, tileY = 0;
    uint32_t camelValue = 0;
    std::string camelText;
};

struct CMSG_QUERY_MAP {
    uint16_t length = 0, id = 2500;
    uint16_t tileX = 0, tileY = 0; // the middle of the view
};
struct CMSG_MOVE_CASTLE {
    uint16_t length = 0, id = 2505;
    uint8_t buyFlag = 0; // 1: itemId is a good of the item shop, to be bought with gold
    // Its meaning depends on the other fields: with buyFlag 1 the number 30 is good 30 of the shop
    // and not item 30. Set them together.
    uint32_t itemId = 0; // or the server to move to
    uint16_t tileX = 0, tileY = 0;
    uint8_t moveMode = 0; // 0: paid from the item shop's relocation goods
};
struct CMSG_ENABLE_VIEW {
    uint16_t length = 0, id = 2506;
    uint8_t enable = 0;
};
struct CMSG_CASTLE_SYNC {
    uint16_t length = 0, id = 2507;
    std::vector<SCastleSynInfoBase> castles;
    uint32_t serverId = 0;
    void wire(auto& w)
    {
        // The list must come first, because the passes below walk over its elements. One serverId
        // holds for all castles, so castles of two servers need two messages.
        w(length, id, castles, serverId);
        // Each pass covers all castles before the next begins. For castles A and B the tail is
        // kind A, text A, kind B, text B, then both end times, then both titles. Joining the
        // passes into one loop would change this order.
        w.each(castles, [&](auto& castle) { w(castle.signatureKind, castle.signatureText); });
        w.each(castles, [&](auto& castle) { w(castle.crazyEndTime); });
        w.each(castles, [&](auto& castle) { w(castle.championTitle); });
    }
};
struct CMSG_MONSTER_SYNC {
    uint16_t length = 0, id = 2508;
    std::vector<SMonsterSyncInfoBase> monsters;
    uint32_t serverId = 0;
};
struct CMSG_RESOURCE_SYNC {
    uint16_t length = 0, id = 2509;
    std::vector<SResourceSyncInfoBase> resources;
    uint32_t serverId = 0;
};
struct CMSG_OBJECT_LEAVE_SCENE {
    uint16_t length = 0, id = 2510;
    int64_t objectId = 0;
    uint32_t serverId = 0;
};
// Has no fields, so it can't tell which query it closes.
struct CMSG_QUERY_MAP_RESULT { // all answers to a query were sent
    uint16_t length = 0, id = 2511;
};
struct CMSG_NOTIFY_OWNER_CASTLE {
    uint16_t length = 0, id = 2512;
    uint8_t ownerFlag = 0;
    uint16_t tileX = 0, tileY = 0;
    uint32_t ownerValue = 0;
};
struct CMSG_DOMINION_SYNC {
    uint16_t length = 0, id = 2517;
    std::vector<SDominionSynInfoBase> dominions;
    uint32_t serverId = 0;
    void wire(auto& w)
    {
        w(length, id, dominions, serverId);
        // Comes behind serverId, one value per dominion in the order of the list.
        w.each(dominions, [&](auto& dominion) { w(dominion.dominionExtra); });
    }
};
struct CMSG_STATION_SYNC {
    uint16_t length = 0, id = 2518;
    std::vector<SStationSynInfoBase> stations;
    uint32_t serverId = 0;
};
struct CMSG_HARBOR_SYNC {
    uint16_t length = 0, id = 2519;
    std::vector<SHarborSynInfoBase> harbors;
    uint32_t serverId = 0;
};
struct CMSG_START_LOOK_OTHER_SERVER {
    uint16_t length = 0, id = 2521;
    uint32_t serverId = 0;
    uint16_t tileX = 0, tileY = 0;
};
struct CMSG_SYNC_SERVER_INFO_LIST {
    uint16_t length = 0, id = 2522;
    uint8_t listFlag = 0;
    std::vector<SServerInfo> servers;
};
struct CMSG_QUERY_NAME_INFO {
    uint16_t length = 0, id = 2525;
    int64_t playerId = 0, queryValue = 0;
};
struct CMSG_SYNC_NAME_INFO {
    uint16_t length = 0, id = 2526;
    int64_t playerId = 0;
    std::string playerName, leagueShortName;
};
struct CMSG_MONSTER_DIE {
    uint16_t length = 0, id = 2530;
    int64_t objectId = 0;
    uint32_t serverId = 0;
};
struct CMSG_THIRDFORCE_SYNC {
    uint16_t length = 0, id = 2531;
    std::vector<SThirdForceSynInfoBase> thirdForces;
    uint32_t serverId = 0;
};
struct CMSG_NOTIFY_CASTLE_REBUILD {
    uint16_t length = 0, id = 2532;
    uint32_t rebuildValue = 0;
};
struct CMSG_ALIEN_SYNC {
    uint16_t length = 0, id = 2533;
    std::vector<SAlienSyncInfoBase> aliens;
    uint32_t serverId = 0;
    void wire(auto& w)
    {
        w(length, id, aliens, serverId);
        // Without this pass alienFlags would stay 0 on reading, since the record's own wire method
        // omits it.
        w.each(aliens, [&](auto& alien) { w(alien.alienFlags); });
    }
};
struct CMSG_FIREWORKS_SYNC {
    uint16_t length = 0, id = 2534;
    uint16_t tileX = 0, tileY = 0;
    uint32_t value = 0;
};
struct CMSG_REQUEST_MONSTER_POS {
    uint16_t length = 0, id = 2535;
    uint8_t searchLevel = 0;
    // Needs 16 bits, because 256 doesn't fit into a byte.
    uint16_t searchKind = 2;   // 2 monster, 4 resource point, 256 other
    uint8_t searchSubKind = 0; // which resource
};
struct CMSG_RESPONSE_MONSTER_POS {
    uint16_t length = 0, id = 2536;
    // Look at this before using the tile, which is 0, 0 by default and would pass for a position.
    uint8_t found = 0;
    // Kind and sub kind repeat the request, so the receiver knows what was searched for; the level
    // is not repeated.
    uint16_t tileX = 0, tileY = 0, searchKind = 2;
    uint8_t searchSubKind = 0;
};
struct CMSG_REQUEST_PLAYER_INFO {
    uint16_t length = 0, id = 2539;
    int64_t playerId = 0;
    uint32_t value1 = 0, value2 = 0;
};
struct CMSG_RESPONSE_PLAYER_INFO {
    uint16_t length = 0, id = 2540;
    int64_t playerId = 0;
    // Stand in the same order as in the request, directly behind playerId, so an answer can be
    // matched to its question.
    uint32_t value1 = 0, value2 = 0;
    std::string playerName;
    int64_t id1 = 0;
    uint8_t flag1 = 0;
    uint32_t value3 = 0;
    uint8_t flag2 = 0, flag3 = 0;
};
struct CMSG_PLACEMENT_SYNC {
    uint16_t length = 0, id = 2541;
    std::vector<SPlacementSynInfo> placements;
    uint32_t serverId = 0;
};
struct CMSG_PLACEMENT_LIMIT_COUNT {
    uint16_t length = 0, id = 2542;
    uint32_t limitCount = 0;
};
struct CMSG_CAMEL_SYNC {
    uint16_t length = 0, id = 2543;
    std::vector<SCamelSyncInfoBase> camels;
    uint32_t serverId = 0;
};
// Has the tile in addition to the ids of 2510, so the place is known even if the object itself is
// not.
struct CMSG_OBJECT_DELAY_LEAVE { // a castle that burns down first
    uint16_t length = 0, id = 2553;
    int64_t objectId = 0;
    uint32_t serverId = 0;
    uint16_t tileX = 0, tileY = 0;
};

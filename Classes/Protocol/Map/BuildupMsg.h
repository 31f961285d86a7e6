/*
 * Carries the rallies a player takes part in, the troops he has sent to defend, and the requests
 * that start, join or leave them. Joining and leaving go by buildupId, while troops in defence are
 * called back by queueId. Several lists belong together by position or by content, so they have to
 * be filled and read as a group.
 */
#pragma once
#include "Protocol/Map/MarchElements.h"

// 1800-1814: rallies, and troops that defend other places

struct SOwnerBuildupSyncInfo { // a rally
    uint64_t buildupId = 0;
    uint8_t battleType = 0, buildupFlag = 0, buildupByte = 0;
    uint16_t buildupWord = 0;
    uint32_t buildupEndTime = 0;
    uint16_t targetX = 0, targetY = 0; // together the id of a dominion
};
struct SDefendCastleSyncInfo {
    uint16_t queueId = 0;
    uint64_t ownerId = 0;
    uint16_t targetX = 0, targetY = 0;
    uint64_t defendValue = 0;
};
// Names its place by dominionId, where the other kinds of defence give a tile.
struct SDefendDominionSyncInfo {
    uint16_t queueId = 0;
    uint32_t dominionId = 0;
    uint64_t defendValue = 0;
};
struct SDefendStationSyncInfo {
    uint16_t queueId = 0, targetX = 0, targetY = 0;
    uint64_t defendValue = 0;
};
struct SDefendLeagueBuildSyncInfo {
    uint16_t queueId = 0, targetX = 0, targetY = 0;
    uint32_t buildValue = 0;
    uint64_t defendValue = 0;
};
struct SLeagueBattleVersion {
    uint64_t battleId = 0;
    uint32_t battleVersion = 0;
};

struct CMSG_SYNC_OWNER_BUILDUP {
    uint16_t length = 0, id = 1800;
    std::vector<SOwnerBuildupSyncInfo> buildups;
    // Entry i belongs to buildups[i], so both lists need the same length and order; sorting one
    // alone would give rallies the wrong text.
    std::vector<std::string> buildupTexts; // of each rally: "server,target,number"
};
// Changes only the target of a known rally; its end time and flags are not sent again.
struct CMSG_UPDATE_OWNER_BUILDUP {
    uint16_t length = 0, id = 1801;
    uint64_t buildupId = 0;
    uint16_t targetX = 0, targetY = 0;
};
struct CMSG_LEAGUE_BATTLEFIELD_DOMINION_BATTLE {
    uint16_t length = 0, id = 1802;
    // Keyed by battle: a battle has one target here, but several battles may share the same one.
    Ruled<std::map<uint64_t, uint64_t>, ListRule{.readLimit = 1000}> dominionBattles; // battle, target
};
struct CMSG_QUERY_DEFEND_ARMY_INFO {
    uint16_t length = 0, id = 1803;
    uint64_t targetId = 0;
};
struct CMSG_NOTIFY_BUILDUP_BROADCAST {
    uint16_t length = 0, id = 1804;
    uint32_t broadcastValue = 0;
};
struct CMSG_START_BUILDUP {
    uint16_t length = 0, id = 1805;
    uint8_t battleType = 0;
    uint64_t targetId = 0;
    uint8_t buildupOption = 0; // how long the others have
    uint32_t buildupContext = 0;
    // The list varies in size and stands in the middle, so the server and target behind it have no
    // fixed offset.
    List8<QueueHeroInfo> heroes;
    uint32_t serverId = 0;
    uint16_t targetX = 0, targetY = 0;
    uint8_t buildupFlag2 = 0;
};
struct CMSG_START_DEFEND {
    uint16_t length = 0, id = 1806;
    uint8_t battleType = 0;
    uint64_t targetId = 0;
    List8<QueueHeroInfo> heroes;
};
struct CMSG_JOIN_BUILDUP {
    uint16_t length = 0, id = 1807;
    uint8_t battleType = 0;
    uint64_t buildupId = 0;
    List8<QueueHeroInfo> heroes;
};
struct CMSG_EXIT_BUILDUP {
    uint16_t length = 0, id = 1808;
    uint64_t buildupId = 0;
};
struct CMSG_SYNC_DEFEND_INFO {
    uint16_t length = 0, id = 1809;
    std::vector<SDefendCastleSyncInfo> castles;
    std::vector<SDefendDominionSyncInfo> dominions;
    std::vector<SDefendStationSyncInfo> stations;
    std::vector<SDefendLeagueBuildSyncInfo> leagueBuilds;
    // Has the same type as stations, so swapping the two compiles but breaks the layout. The order
    // of the five lists is the only thing that tells them apart.
    std::vector<SDefendStationSyncInfo> moreStations;
};
struct CMSG_BACK_DEFEND {
    uint16_t length = 0, id = 1810;
    // These are the queueId values from the lists of 1809, which all kinds of defence have.
    List1000<uint16_t> queueIds;
};
struct CMSG_QUERY_LAND_BATTLE {
    uint16_t length = 0, id = 1811;
    uint8_t landFlag = 0;
};
struct CMSG_SYNC_LAND_BATTLE {
    struct SBattleInfo {
        uint32_t battleNumber = 0;
        uint16_t battleWordA = 0, battleWordB = 0;
    };
    uint16_t length = 0, id = 1812;
    uint8_t landFlag = 0;
    std::vector<SBattleInfo> battles;
};
struct CMSG_SYNC_LEAGUE_BATTLE_COUNT {
    uint16_t length = 0, id = 1813;
    std::vector<SLeagueBattleVersion> battles;
    uint8_t beAttacked = 0;
    // A subset of battles, so the sizes must not be added: 5 battles with 2 marked ones are 5 in
    // all, 3 of them without a rally.
    std::vector<SLeagueBattleVersion> markedBattles; // the rallies among them
};
struct CMSG_SYNC_DEFEND_HERO_NUM {
    uint16_t length = 0, id = 1814;
    uint16_t defendHeroCount = 0;
};

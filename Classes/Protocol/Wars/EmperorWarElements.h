#pragma once
#include "Protocol/Message.h"

// Elements of the emperor war, which servers fight against each other

struct WorldBattleServerOfficial { // a title that a whole server holds
    uint32_t officialId = 0;
    uint32_t serverId = 0; // 0: vacant
    uint64_t officialValue = 0;
    std::string officialText;
};
struct WorldBattlePlayerOfficial {
    uint32_t officialId = 0; // 1: the emperor
    uint32_t serverId = 0;
    uint64_t playerId = 0;    // 0: vacant
    uint64_t cooldownEnd = 0; // until when it stays vacant
    uint8_t headId = 0;
    std::string playerName;
};
struct SForceMemberInfo {
    uint64_t playerId = 0;
    uint32_t serverId = 0;
    std::string playerName;
    uint64_t power = 0;
    uint8_t headId = 0;
    uint32_t authority = 0;                // 32: commander, 16: deputy
    uint16_t warStateA = 0, warStateB = 0; // one is not 0: at war
    uint64_t memberValue = 0;
};
struct SWorldBattleGroupSimpInfo {
    uint64_t groupId = 0, leaderId = 0;
    uint32_t serverId = 0, memberCount = 0, flagId = 0;
    uint64_t power = 0;
    std::string leaderName, groupName, shortName;
};
struct SWorldBattleGroupMemberInfo {
    uint64_t playerId = 0, power = 0;
    uint32_t serverId = 0, headId = 0;
    uint32_t authority = 0; // as in SForceMemberInfo
    uint64_t memberValue = 0;
    std::string playerName, memberText;
};
struct SWorldBattleRankInfo { // a player or a group
    uint64_t id = 0;
    uint32_t rank = 0, serverId = 0;
    int64_t score = 0;
    std::string name, subName;
};
struct WorldBattle_History_Data { // a past emperor
    uint32_t term = 0, headId = 0, serverId = 0;
    uint64_t reignTime = 0;
    std::string emperorName, emperorText;
};

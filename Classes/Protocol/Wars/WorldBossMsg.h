/*
 * Carries the world boss event from its schedule to the fight and the rewards. A fight takes two
 * exchanges: 5055 sends the heroes and 5056 answers with the boss and the armies, then 5057
 * reports the battle and 5058 brings the rewards. Rewards for boss levels are claimed apart from
 * that, with 5053.
 */
#pragma once
#include "Protocol/Codec.h"
#include "Protocol/Elements.h"
#include "Protocol/Map/MarchElements.h"
#include "Protocol/Map/PveElements.h"

// 5050-5061: the event of the world boss

struct SWorldBossActionRankData {
    int64_t rankedId = 0;
    // Test for -1 before showing rank + 1, or an unranked player would appear as number 0.
    int32_t rank = 0; // from 0, -1: not ranked
    int64_t score = 0;
    std::string playerName, leagueShortName;
};

struct CMSG_SYNC_WORLD_BOSS_ACTION_CONFIG {
    uint16_t length = 0, id = 5050;
    int64_t firstRoundStart = 0, eventEndTime = 0;
    int32_t battleSeconds = 0, restSeconds = 0;
};
struct CMSG_WORLD_BOSS_ACTION_REQUEST {
    uint16_t length = 0, id = 5051;
};
struct CMSG_WORLD_BOSS_ACTION_RETURN {
    uint16_t length = 0, id = 5052;
    int32_t myRank = 0; // from 0, -1: not ranked
    int64_t myScore = 0;
    int32_t bossId = 0; // his row of the table
    int64_t bossHp = 0;
    // Several bits can be set together: 5 has bits 0 and 2 set, so two rewards were claimed.
    int32_t rewardMask = 0; // a bit for each boss level whose reward was claimed
    std::vector<SWorldBossActionRankData> rankList;
};
struct CMSG_WORLD_BOSS_ACTION_REWARD_REQUEST {
    uint16_t length = 0, id = 5053;
    int32_t level = 0;
};
struct CMSG_WORLD_BOSS_ACTION_REWARD_RETURN {
    uint16_t length = 0, id = 5054;
    int32_t level = 0;
    uint8_t result = 1; // 0: claimed
};
struct CMSG_WORLD_BOSS_CHALLENGE_REQUEST {
    uint16_t length = 0, id = 5055;
    SealedBody codec;
    std::vector<QueueHeroInfo> queueHeroes;
};
struct CMSG_WORLD_BOSS_CHALLENGE_RETURN {
    uint16_t length = 0, id = 5056;
    SealedBody codec;
    int32_t bossId = 0;
    int64_t bossHp = 0;
    std::vector<PVEHeroArmyInfo> heroArmies;
    GlobalBonus globalBonus{};
};
struct CMSG_WORLD_BOSS_BATTLE_RESULT_REQUEST {
    uint16_t length = 0, id = 5057;
    SealedBody codec;
    int32_t battleValue = 0;
};
struct CMSG_WORLD_BOSS_BATTLE_RESULT_RETURN {
    uint16_t length = 0, id = 5058;
    // This reply has no SealedBody, unlike the three fight messages before it.
    uint8_t result = 1; // 0: rewarded
    std::vector<NumberValue> rewardList;
};
struct CMSG_SYNC_WORLD_BOSS_ATTACK_TIMES {
    uint16_t length = 0, id = 5059;
    int32_t attackLeftTimes = 0;
    int64_t recoverTime = 0;
};
struct CMSG_WORLD_BOSS_LV_REWARD_INFO_REQUEST {
    uint16_t length = 0, id = 5060;
};
struct CMSG_WORLD_BOSS_LV_REWARD_INFO_RETURN {
    // Repeats the boss and reward fields of 5052 without the rank list, for when only the rewards
    // are of interest.
    uint16_t length = 0, id = 5061;
    int32_t bossId = 0;
    int64_t bossHp = 0;
    int32_t rewardMask = 0;
};

/*
 * Carries a championship season between client and server: its timing, the progress of its quests
 * and the rewards already taken. Message 452 holds the whole list of quests, while 453 brings a
 * single one. Rewards by level are claimed with 455 and week boxes with 457; their replies bring
 * back the same kind of reward map or week mask that 452 holds.
 */
#pragma once
#include "Protocol/Message.h"

// 450-461: the championship season with its weekly quests

struct ChampionshipQuestData {
    uint32_t questId = 0, progress = 0, finishCount = 0;
    uint32_t week = 0;  // of the season, from 1; 0: a quest of the whole season
    uint32_t state = 0; // 3: finished
};

struct CMSG_SYNC_CHAMPIONSHIP_CONFIG {
    uint16_t length = 0, id = 450;
    uint64_t beginTime = 0, endTime = 0;
    uint32_t seasonDuration = 0, breakDuration = 0, weekDuration = 0, advanceDisplayTime = 0, tailValue = 0;
};
struct CMSG_QUEST_CHAMPIONSHIP_REQUEST {
    uint16_t length = 0, id = 451;
};
struct CMSG_SYN_ALL_QUEST_CHAMPIONSHIP {
    uint16_t length = 0, id = 452;
    // Weeks 1 and 3 taken give 1 + 4 = 5. Week 0 has no bit, since the shift would be negative.
    uint32_t signedWeeks = 0; // bit week - 1: its sign box was taken
    uint32_t extraValue = 0;
    SignedCount<std::vector<ChampionshipQuestData>> quests;
    SignedCount<std::set<uint32_t>> boughtPackages;
    // A level with both rewards taken holds 1 + 2 = 3.
    SignedCount<std::map<uint32_t, uint32_t>> receivedRewards; // by level; bit 0: ordinary, 1: advanced
};
struct CMSG_UPDATE_QUEST_CHAMPIONSHIP {
    uint16_t length = 0, id = 453;
    ChampionshipQuestData quest;
};
struct CMSG_UPDATE_QUEST_CHAMPIONSHIP_REQUEST {
    uint16_t length = 0, id = 454;
    uint32_t updateValue1 = 0, updateValue2 = 0;
    int32_t updateValue3 = 0;
};
struct CMSG_GAIN_REWARD_REQUEST_CHAMPIONSHIP {
    uint16_t length = 0, id = 455;
    Ruled<std::map<uint32_t, int32_t>, ListRule{.readLimit = 1000}> claimFlags;
    int32_t rewardRound = 0;
};
struct CMSG_GAIN_REWARD_RSP_CHAMPIONSHIP {
    uint16_t length = 0, id = 456;
    // Here 0 is the failure, the reverse of the result in 458, so the default counts as refused.
    uint8_t result = 0; // 0: refused
    std::map<uint32_t, uint32_t> receivedRewards;
    int32_t rewardRound = 0;
};
struct CMSG_GAIN_EXP_REWARD_REQUEST {
    uint16_t length = 0, id = 457;
    uint32_t week = 0;
};
struct CMSG_GAIN_EXP_REWARD_RETURN {
    uint16_t length = 0, id = 458;
    // Starts at 1 so that a reply left unfilled does not pass for success.
    uint8_t result = 1; // 0: done
    uint32_t signedWeeks = 0;
};
struct CMSG_SYNC_CHAMPIONSHIP_GIFT_ID {
    uint16_t length = 0, id = 459;
    uint32_t giftId = 0;
};
struct CMSG_SYNC_CHAMPIONSHIP_BOX_ID {
    uint16_t length = 0, id = 460;
    SignedCount<std::set<uint32_t>> chatBoxIds;
};
struct CMSG_SYNC_CHAMPIONSHIP_BANNER_ID {
    uint16_t length = 0, id = 461;
    SignedCount<std::set<uint32_t>> bannerIds;
};

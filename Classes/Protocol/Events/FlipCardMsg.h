/*
 * Keeps a board of cards in step with the server: 3600 tells which are already face up, 3603 asks
 * for one position, and 3604 answers with the reward found there and its multiple. A reward is
 * named by the pair of dropId and entryId, not by an item and a count.
 */
#pragma once
#include "Protocol/Message.h"

// 3600-3605: nine treasure cards, flipped one at a time

struct TreasureCardRewardData {
    int32_t dropId = 0, entryId = 0;
};

struct CMSG_SYNC_TREASURE_CARD_QUEST_INFO {
    uint16_t length = 0, id = 3600;
    int64_t beginTime = 0, endTime = 0;
    int32_t refreshCount = 0;
    // Position 0 is a real card, so "none" needs a value outside 0 to 8.
    uint8_t lastPosition = 255;                            // 255: none
    KeepMap<uint8_t, TreasureCardRewardData> flippedCards; // by position 0 to 8
    int32_t activityType = 0;
};
struct CMSG_TREASURE_CARD_REWARD_INFO_REQUEST {
    uint16_t length = 0, id = 3601;
};
struct CMSG_TREASURE_CARD_REWARD_INFO_RETURN {
    uint16_t length = 0, id = 3602;
    std::vector<TreasureCardRewardData> cardRewards;
    int32_t refreshCount = 0;
};
struct CMSG_TREASURE_CARD_GET_REWARD_REQUEST {
    uint16_t length = 0, id = 3603;
    uint8_t position = 0;
};
struct CMSG_TREASURE_CARD_GET_REWARD_RETURN {
    uint16_t length = 0, id = 3604;
    uint8_t position = 0;
    TreasureCardRewardData reward;
    int32_t multiple = 0;
};
struct CMSG_TREASURE_CARD_REFRESH_REQUEST {
    uint16_t length = 0, id = 3605;
};

/*
 * Takes the player through one round of desserts: load the plates with 4951, put rewards on them
 * with 4953, cook with 4957 and eat with 4959. Plates can be reset one at a time or all together.
 * Several replies carry no more than the header, so they bring no new state and the client has to
 * know what it asked for.
 */
#pragma once
#include "Protocol/Message.h"

// 4950-4962: cooking desserts on four plates and eating them

struct DessertRewardInfo {
    int32_t plateId = 0, rewardId = 0;
    uint8_t eaten = 0;
};

struct CMSG_SYNC_DESSERT_ACTION_QUEST_INFO {
    uint16_t length = 0, id = 4950;
    int64_t beginTime = 0, endTime = 0;
    int32_t useItemCount = 0;
    int64_t cooldownEndTime = 0;
};
struct CMSG_DESSERT_ACTION_REWARD_INFO_REQUEST {
    uint16_t length = 0, id = 4951;
};
struct CMSG_DESSERT_ACTION_REWARD_INFO_RETURN {
    uint16_t length = 0, id = 4952;
    int64_t cooldownEndTime = 0;
    // Two lists of one type, so swapping them would still compile.
    std::vector<DessertRewardInfo> plates, desserts;
    int32_t refreshCount = 0;
};
struct CMSG_DESSERT_ACTION_SET_REWARD_REQUEST {
    uint16_t length = 0, id = 4953;
    List1000<DessertRewardInfo> plates;
};
struct CMSG_DESSERT_ACTION_SET_REWARD_RETURN {
    uint16_t length = 0, id = 4954;
};
struct CMSG_DESSERT_ACTION_RESET_REWARD_REQUEST {
    uint16_t length = 0, id = 4955;
    int32_t plateId = 0;
};
struct CMSG_DESSERT_ACTION_RESET_REWARD_RETURN {
    uint16_t length = 0, id = 4956;
    // Names the plate again, so this reply can be applied without remembering the request.
    int32_t plateId = 0;
};
struct CMSG_DESSERT_ACTION_COOKING_REQUEST {
    uint16_t length = 0, id = 4957;
};
struct CMSG_DESSERT_ACTION_COOKING_RETURN {
    uint16_t length = 0, id = 4958;
};
struct CMSG_DESSERT_ACTION_GET_REWARD_REQUEST {
    uint16_t length = 0, id = 4959;
};
struct CMSG_DESSERT_ACTION_GET_REWARD_RETURN {
    uint16_t length = 0, id = 4960;
    // The request names no plate; which one was eaten is known just from this reply.
    int32_t plateId = 0, rewardId = 0;
};
struct CMSG_DESSERT_ACTION_RESET_ALL_REWARD_REQUEST {
    uint16_t length = 0, id = 4961;
};
struct CMSG_DESSERT_ACTION_RESET_ALL_REWARD_RETURN {
    uint16_t length = 0, id = 4962;
    int32_t refreshCount = 0;
};

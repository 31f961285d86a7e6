#pragma once
#include "Protocol/Elements.h"

// 3250-3269: the player's soldiers: training, healing, dismissal. A soldier id is type * 1000 + level.

struct SoldierInjuredInfo {
    int32_t soldierType = 0, count = 0;
};
struct SoldierProduceInfo {
    int32_t soldierType = 0, count = 0;
    int64_t endTime = 0;
};
struct SoldierCureInfo {
    int32_t soldierType = 0, count = 0;
};

struct CMSG_SYS_SOLDIER_INFO {
    uint16_t length = 0, id = 3250;
    List32<NumberValue64> soldiers; // by soldier id
    List32<SoldierInjuredInfo> injured;
    List32<SoldierProduceInfo> training;
    List32<SoldierCureInfo> healing;
    int64_t healEndTime = 0;
};
struct CMSG_SOLDIER_NORMAL_PRODUCE_REQUEST {
    uint16_t length = 0, id = 3251;
    int32_t soldierType = 0, count = 0;
    uint8_t useItems = 0;
    std::vector<NumberValue> items; // used up for missing resources
};
struct CMSG_SOLDIER_NORMAL_PRODUCE_RETURN {
    uint16_t length = 0, id = 3252;
    int32_t soldierType = 0, count = 0;
    int64_t endTime = 0;
};
struct CMSG_SOLDIER_GOLD_PRODUCE_REQUEST {
    uint16_t length = 0, id = 3253;
    int32_t soldierType = 0, count = 0;
};
struct CMSG_SOLDIER_GOLD_SPEED_PRODUCE_REQUEST {
    uint16_t length = 0, id = 3254;
    int32_t soldierType = 0;
};
struct CMSG_SOLDIER_ITEM_SPEED_PRODUCE_REQUEST {
    uint16_t length = 0, id = 3255;
    int32_t soldierType = 0, itemId = 0, itemCount = 0;
};
struct CMSG_SOLDIER_ITEM_SPEED_PRODUCE_RETURN {
    uint16_t length = 0, id = 3256;
    int32_t soldierType = 0;
    int64_t endTime = 0;
};
struct CMSG_SOLDIER_PRODUCE_OVER_REQUEST { // collects trained soldiers
    uint16_t length = 0, id = 3257;
    Ruled<std::set<int32_t>, ListRule{.readLimit = 1000}> soldierTypes;
};
struct CMSG_SOLDIER_PRODUCE_OVER_RETURN {
    uint16_t length = 0, id = 3258;
    int32_t soldierType = 0;
    int64_t count = 0; // all that the player has now
};
struct CMSG_SOLDIER_NORMAL_CURE_REQUEST {
    uint16_t length = 0, id = 3259;
    Ruled<std::map<int32_t, int32_t>, ListRule{.countWidth = 4, .readLimit = 1000}> soldiers; // by type
    uint8_t useItems = 0;
    List1000<NumberValue> items; // used up for missing resources
};
struct CMSG_SOLDIER_NORMAL_CURE_RETURN {
    uint16_t length = 0, id = 3260;
    Map32<int32_t, int32_t> healing, injured; // by type
    int64_t healEndTime = 0;
};
struct CMSG_SOLDIER_GOLD_CURE_REQUEST {
    uint16_t length = 0, id = 3261;
    Ruled<std::map<int32_t, int32_t>, ListRule{.countWidth = 4, .readLimit = 1000}> soldiers; // by type
};
struct CMSG_SOLDIER_GOLD_SPEED_CURE_REQUEST {
    uint16_t length = 0, id = 3262;
};
struct CMSG_SOLDIER_ITEM_SPEED_CURE_REQUEST {
    uint16_t length = 0, id = 3263;
    int32_t itemId = 0, itemCount = 0;
};
struct CMSG_SOLDIER_ITEM_SPEED_CURE_RETURN {
    uint16_t length = 0, id = 3264;
    int64_t healEndTime = 0;
};
struct CMSG_SOLDIER_CURE_OVER_REQUEST {
    uint16_t length = 0, id = 3265;
};
struct CMSG_SOLDIER_CURE_OVER_RETURN {
    uint16_t length = 0, id = 3266;
    Map32<int32_t, int64_t> soldiers; // by type: all that the player has now
    Map32<int32_t, int32_t> injured;
};
struct CMSG_SOLDIER_CHANGE_LEVEL { // all soldiers of a type rise to the next level
    uint16_t length = 0, id = 3267;
    int32_t soldierType = 0;
    int16_t level = 0;
    int64_t countBefore = 0, countAfter = 0;
    int32_t injuredBefore = 0, injuredAfter = 0;
    int32_t trainingBefore = 0, trainingAfter = 0;
    int32_t healingBefore = 0, healingAfter = 0;
};
struct CMSG_SOLDIER_DISMISS_REQUEST {
    uint16_t length = 0, id = 3268;
    int32_t soldierType = 0;
    int64_t count = 0;
};
struct CMSG_SOLDIER_DISMISS_RETURN {
    uint16_t length = 0, id = 3269;
    int32_t soldierType = 0;
    int64_t count = 0;
};

#pragma once
#include "Protocol/Elements.h"

// 3550-3561: the traps at the city's wall

struct CMSG_TRAP_CONSTRUCTOR_INFO {
    uint16_t length = 0, id = 3550;
    int32_t buildingId = 0, secondsLeft = 0, buildingCount = 0; // what is being built
    KeepMap<uint32_t, int32_t> traps;
};
struct CMSG_TRAP_BUILD {
    uint16_t length = 0, id = 3551;
    uint8_t payment = 0; // 1 resources, 2 gold
    int32_t trapId = 0, count = 0;
    uint8_t useItems = 0;
    List1000<NumberValue> items; // used up for missing resources
};
struct CMSG_TRAP_DESTROY {
    uint16_t length = 0, id = 3552;
    int32_t trapId = 0, count = 0;
};
struct CMSG_TRAP_DESTROY_RETURN {
    uint16_t length = 0, id = 3553;
    int32_t trapId = 0, count = 0;
};
struct CMSG_TRAP_BUILD_CANCEL {
    uint16_t length = 0, id = 3554;
};
struct CMSG_TRAP_BUILD_CANCEL_RETURN {
    uint16_t length = 0, id = 3555;
};
struct CMSG_TRAP_BUILD_END { // collects the traps that are built
    uint16_t length = 0, id = 3556;
};
struct CMSG_TRAP_BUILD_END_RETURN {
    uint16_t length = 0, id = 3557;
};
struct CMSG_TRAP_BUILD_END_TIP {
    uint16_t length = 0, id = 3558;
    int32_t trapId = 0, count = 0;
};
struct CMSG_TRAP_GOLD_ACCELERATE {
    uint16_t length = 0, id = 3559;
};
struct CMSG_TRAP_ITEM_ACCELERATE {
    uint16_t length = 0, id = 3560;
    int32_t itemId = 0, count = 0;
};
struct CMSG_TRAP_ITEM_ACCELERATE_RETURN {
    uint16_t length = 0, id = 3561;
};

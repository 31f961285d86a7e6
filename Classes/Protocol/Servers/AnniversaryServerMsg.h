/*
 * Declares three pairs of plain messages with which servers ask about, make and reward anniversary
 * donations. An even id asks and the next odd id answers; the structs hold data and no logic.
 */
#pragma once
#include "Protocol/Message.h"

// 20100-20105: the anniversary's donations, between servers

struct SMSG_ANNIVERSARY_DONATE_INFO_REQUEST {
    uint16_t length = 0, id = 20100;
    uint64_t valueA = 0;
    int32_t valueB = 0;
};
struct SMSG_SYNC_ANNIVERSARY_DONATE_INFO {
    uint16_t length = 0, id = 20101;
    int64_t valueA = 0;
    int32_t valueB = 0;
    int64_t valueC = 0;
};
struct SMSG_ANNIVERSARY_DONATE_REQUEST {
    uint16_t length = 0, id = 20102;
    uint64_t valueA = 0;
    int32_t valueB = 0, donateCount = 0;
};
struct SMSG_ANNIVERSARY_DONATE_RETURN {
    uint16_t length = 0, id = 20103;
    uint64_t valueA = 0;
    int32_t donateCount = 0;
    // Starts at 1, so the answering side has to set it to report 0; 20105 starts the same way.
    uint8_t result = 1;
    int32_t completedPhotos = 0;
    int64_t donatedValue = 0;
};
struct SMSG_ANNIVERSARY_SHARE_REWARD_REQUEST {
    uint16_t length = 0, id = 20104;
    uint64_t valueA = 0;
    int32_t valueB = 0, boxFlag = 0;
};
struct SMSG_ANNIVERSARY_SHARE_REWARD_RETURN {
    uint16_t length = 0, id = 20105;
    uint64_t valueA = 0;
    int32_t boxFlag = 0;
    uint8_t result = 1;
};

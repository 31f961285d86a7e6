/*
 * Shows which cards are open, asks to open a number of them, and gets back the cards opened with
 * their rewards. The request names a count and no positions, so the client learns the positions
 * from the reply.
 */
#pragma once
#include "Protocol/Elements.h"

// 4850-4852: a board of 25 face-down cards

struct CMSG_SYNC_LUCKY_LINE_INFO {
    uint16_t length = 0, id = 4850;
    std::map<int32_t, int32_t> cards; // position 1 to 25; not 0: opened
    int64_t beginTime = 0, endTime = 0;
};
struct CMSG_LUCKY_LINE_OPEN_REQUEST {
    uint16_t length = 0, id = 4851;
    int32_t openCount = 0;
};
struct CMSG_LUCKY_LINE_OPEN_RETURN {
    uint16_t length = 0, id = 4852;
    uint8_t result = 0; // 1: opened
    int32_t openCount = 0;
    std::vector<int32_t> openedCards;
    std::vector<NumberValue> rewards;
};

#pragma once
#include "Protocol/Message.h"

// 4350-4352: month cards with a reward a day

struct CMSG_MONTH_CARD_INFO {
    uint16_t length = 0, id = 4350;
    struct MonthCardInfo {
        int32_t cardId = 0;
        uint8_t receivedToday = 0, receivedDays = 0;
        int64_t endTime = 0;
    };
    std::vector<MonthCardInfo> cards; // others keep their state
};
struct CMSG_MONTH_CARD_REWARD_REQUEST {
    uint16_t length = 0, id = 4351;
    int32_t cardId = 0;
};
struct CMSG_MONTH_CARD_REWARD_RETURN {
    uint16_t length = 0, id = 4352;
    int32_t cardId = 0;
};

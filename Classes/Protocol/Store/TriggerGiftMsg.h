#pragma once
#include "Protocol/Message.h"

// 3650-3651: packs that a game event offers the player

struct TriggerGiftInfo {
    uint8_t triggerId = 0;
    int32_t buyTimes = 0;
    int64_t triggerTime = 0;
};

struct CMSG_SYNC_TRIGGER_GIFT_INFO {
    uint16_t length = 0, id = 3650;
    std::vector<TriggerGiftInfo> triggers;
};
struct CMSG_ADD_TRIGGER_GIFT_INFO {
    uint16_t length = 0, id = 3651;
    TriggerGiftInfo trigger;
};

#pragma once
#include "Protocol/Message.h"

// 20050-20053: the accumulation ranks, between servers

struct AccumulationRankEntry {
    int64_t entryId = 0;
    int32_t entryValue = 0;
};

struct SMSG_SYNC_ACCUMULATION_ACTION_RANK {
    uint16_t length = 0, id = 20050;
    uint8_t valueA = 0;
    std::vector<AccumulationRankEntry> entries;
};
struct SMSG_REQUEST_ACCUMLATION_ACTION_RANK {
    uint16_t length = 0, id = 20051;
    int32_t valueA = 0, valueB = 0;
    int64_t valueC = 0, valueD = 0;
};
struct SMSG_RESPONSE_ACCUMLATION_ACTION_RANK {
    uint16_t length = 0, id = 20052;
    int64_t valueA = 0;
    int32_t valueB = 0, valueC = 0;
    int64_t valueD = 0, valueE = 0;
};
struct SMSG_SYNC_ACCUMLATION_MARK {
    uint16_t length = 0, id = 20053;
    int32_t valueA = 0;
    int64_t valueB = 0;
    int32_t valueC = 0, valueD = 0;
    int64_t valueE = 0;
};

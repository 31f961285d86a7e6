/*
 * Serves two things under one id range: camels that the client lists and drives on the map, and
 * ranked events chosen by actionType. For the events, 2806 gives the time windows, 2804 asks for
 * the player's standing and 2805 returns it. Rank histories reuse the row type of the cycle
 * events.
 */
#pragma once
#include "Protocol/Events/CycleActionMsg.h"
#include "Protocol/Map/MarchElements.h"

// 2800-2808: the events of the operations hub, among them the camels on the kingdom map

struct CamelPosInfo {
    uint32_t camelId = 0;
    uint16_t posX = 0, posY = 0;
    bool inactive = false;
};

struct CMSG_ALL_CAMELS_REQUEST {
    uint16_t length = 0, id = 2800;
};
struct CMSG_ALL_CAMELS_RETURN {
    uint16_t length = 0, id = 2801;
    std::vector<CamelPosInfo> camels;
};
struct CMSG_DRIVE_CAMEL_REQUEST {
    uint16_t length = 0, id = 2802;
    int64_t objectId = 0;
    // Coordinates are 32 bits wide and signed here but 16 bits and unsigned in CamelPosInfo, so a
    // value copied back there must lie within 0 to 65535.
    int32_t posX = 0, posY = 0, direction = 0;
    std::vector<QueueHeroInfo> heroes;
};
struct CMSG_DRIVE_CAMEL_RETURN {
    uint16_t length = 0, id = 2803;
    int64_t objectId = 0;
    uint8_t status = 1;
};
struct CMSG_QUERY_OPERATION_ACTION {
    uint16_t length = 0, id = 2804;
    uint32_t actionType = 0;
};
struct CMSG_SYNC_OPERATION_ACTION {
    uint16_t length = 0, id = 2805;
    uint32_t actionType = 0;
    int64_t score = 0, markScore = 0;
    int32_t rank = 0; // below 1: not ranked
    int64_t scoreGap = 0, rankMinScore = 0;
    std::vector<std::pair<uint32_t, int64_t>> pointScores, ownPointScores; // point type, points
};
struct CMSG_SYNC_OPERATION_ACTION_CONFIG {
    uint16_t length = 0, id = 2806;
    struct SActionInfo {
        uint32_t actionType = 0;
        int64_t beginTime = 0, endTime = 0;
    };
    std::vector<SActionInfo> actions;
    uint32_t camelConfigId = 0;
};
struct CMSG_OPERATION_ACTION_RANK_RECORD_REQUEST {
    uint16_t length = 0, id = 2807;
    uint32_t actionType = 0;
};
struct CMSG_OPERATION_ACTION_RANK_RECORD_RETURN {
    uint16_t length = 0, id = 2808;
    uint32_t actionType = 0;
    std::vector<CycleActionRankRecord> records;
    // Entry i belongs to records[i]. With 10 records and 8 ids the last two have no server, so
    // check the size before indexing.
    std::vector<uint32_t> serverIds; // of the records; may be shorter
};

/*
 * Carries the championship's state, with groups and their ids sorted and free of duplicates.
 */
#pragma once
#include "Protocol/Message.h"

// 20200: the championship, between servers

struct SMSG_SYNC_CHAMPIONSHIP_ACTION_INFO {
    uint16_t length = 0, id = 20200;
    uint32_t actionValue = 0;
    uint64_t actionTime = 0;
    bool actionFlag = false;
    std::map<uint32_t, std::set<uint32_t>> idGroups;
};

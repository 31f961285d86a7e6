#pragma once
#include "Protocol/Message.h"

// 1150-1151, 3500: the watch tower's war log and the marches it sees coming

struct FightRecordInfo {
    int8_t attackerWon = 0;
    int8_t isAttacker = 0; // the player was the attacker; he won if both are 1
    int8_t extraFlag = 0;
    int64_t time = 0;
    std::string attackerName, defenderName, attackerLeague, defenderLeague;
};

struct CMSG_FIGHT_RECORD_REQUEST {
    uint16_t length = 0, id = 1150;
};
struct CMSG_SYN_FIGHT_RECORD {
    uint16_t length = 0, id = 1151;
    std::vector<FightRecordInfo> records;
};
struct CMSG_TOWER_MILITARY_SITUATION { // one march against the player
    uint16_t length = 0, id = 3500;
    uint32_t serverId = 0;
    int64_t marchKeyId = 0;
    uint16_t marchKeyIndex = 0;
    std::string situation; // JSON; empty when the march is over
    std::map<uint32_t, uint32_t> keyValues;
};

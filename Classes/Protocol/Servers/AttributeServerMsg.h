/*
 * Carries changes of name, signature and home server between servers as plain data. Requests and
 * returns are separate structs, and the id alone tells apart those with equal layouts, such as
 * 20156 and 20158.
 */
#pragma once
#include "Protocol/Message.h"

// 20150-20160: changes of names, signatures and home servers, between servers

struct SMSG_UPDATE_CASTLE_SIGNATURE {
    uint16_t length = 0, id = 20150;
    uint64_t playerId = 0;
    std::string signature;
    uint8_t signatureType = 0;
};
// A rename says what pays for it in costType and itemId; the return 20153 repeats playerId and
// newName but not these two.
struct SMSG_GAMESERVER_REQUEST_CHANGE_NAME {
    uint16_t length = 0, id = 20151;
    uint64_t playerId = 0;
    int32_t valueA = 0;
    std::string newName;
    uint8_t costType = 0;
    int32_t itemId = 0;
};
struct SMSG_INIT_USERNAME {
    uint16_t length = 0, id = 20152;
    uint64_t playerId = 0;
    std::string userName;
};
struct SMSG_GAMESERVER_RETURN_CHANGE_NAME {
    uint16_t length = 0, id = 20153;
    uint64_t playerId = 0;
    std::string newName;
    uint8_t result = 0;
    int32_t valueA = 0;
    uint8_t valueB = 0;
};
struct SMSG_GAMESERVER_REQUEST_CHANGE_SERVER_ID {
    uint16_t length = 0, id = 20154;
    uint64_t playerId = 0;
    int32_t valueA = 0, valueB = 0;
};
struct SMSG_GAMESERVER_RETURN_CHANGE_SERVER_ID {
    uint16_t length = 0, id = 20155;
    uint64_t playerId = 0, valueA = 0;
    int32_t valueB = 0, valueC = 0;
    uint8_t valueD = 0;
};
struct SMSG_NOTIFY_SERVER_ID_CHANGE {
    uint16_t length = 0, id = 20156;
    uint64_t playerId = 0;
    int32_t serverId = 0;
};
struct SMSG_REQUEST_SERVER_ID {
    uint16_t length = 0, id = 20157;
    int32_t valueA = 0, valueB = 0;
    uint64_t valueC = 0;
};
struct SMSG_RETURN_SERVER_ID {
    uint16_t length = 0, id = 20158;
    uint64_t playerId = 0;
    int32_t serverId = 0;
};
struct SMSG_COMMAND_CHANGE_NAME_REQUEST {
    uint16_t length = 0, id = 20159;
    uint64_t playerId = 0;
    std::string newName;
};
// Holds a result and no playerId, so the asker has to remember which 20159 it belongs to.
struct SMSG_COMMAND_CHANGE_NAME_RETURN {
    uint16_t length = 0, id = 20160;
    uint8_t result = 0;
};

/*
 * Spreads which servers exist and which players come and go. Server entries travel singly or as a
 * list, and smaller records cover a leaving server, changed IP texts, the removal of invalid data
 * and the state of connections.
 */
#pragma once
#include "Protocol/Elements.h"

// 21600-21610: the server list, players coming and going, between servers

struct SMSG_UPDATE_SERVER_INFO {
    uint16_t length = 0, id = 21600;
    SServerInfo server;
};
// Carries many entries at once, where SMSG_UPDATE_SERVER_INFO holds exactly one.
struct SMSG_SYNC_SERVER_INFO {
    uint16_t length = 0, id = 21601;
    std::vector<SServerInfo> servers;
};
struct SMSG_PLAYER_ONLINE {
    uint16_t length = 0, id = 21602;
    uint64_t id1 = 0;
    uint32_t value = 0;
    uint16_t shortValue = 0;
    uint64_t id2 = 0;
};
// Lacks the shortValue of SMSG_PLAYER_ONLINE, so id2 follows value directly.
struct SMSG_PLAYER_OFFLINE {
    uint16_t length = 0, id = 21603;
    uint64_t id1 = 0;
    uint32_t value = 0;
    uint64_t id2 = 0;
};
struct SMSG_SERVER_EXIT {
    uint16_t length = 0, id = 21604;
    uint32_t value = 0;
};
struct SMSG_DNS_UPDATE_DISTRIBUTION_IP {
    uint16_t length = 0, id = 21605;
    std::string ip;
};
struct SMSG_DNS_UPDATE_TOKEN_IP {
    uint16_t length = 0, id = 21606;
    std::string ip;
};
struct SMSG_DELETE_INVALID_DATA_REQUEST {
    uint16_t length = 0, id = 21607;
    uint32_t value = 0;
    uint64_t id1 = 0;
};
// Puts value2 between the two fields of the request, so id1 moves back by one place.
struct SMSG_DELETE_INVALID_DATA_RETURN {
    uint16_t length = 0, id = 21608;
    uint32_t value = 0, value2 = 0;
    uint64_t id1 = 0;
};
struct SMSG_SERVER_CONNECTION_STATUS_REQUEST {
    uint16_t length = 0, id = 21609;
    uint32_t value = 0;
};
struct SMSG_SERVER_CONNECTION_STATUS_RETURN {
    uint16_t length = 0, id = 21610;
    uint32_t value = 0;
};

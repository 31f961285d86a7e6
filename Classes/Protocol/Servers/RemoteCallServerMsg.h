/*
 * Carries calls from one server to another, along with mail, push messages, fight records and
 * lookups of the server an id belongs to. Requests and answers are separate records that meet
 * through 64-bit ids, since nothing else in them links the two. The lookup exists for one id and
 * for a whole set.
 */
#pragma once
#include "Protocol/Message.h"

// 21500-21514: remote calls, mail, push messages and the servers of ids, between servers

struct MailLoadEntry {
    // Starts at 1, while the byteValue of SMSG_LOAD_MAIL_RESPONSE itself starts at 0.
    uint8_t byteValue = 1;
    uint32_t value = 0, value2 = 0;
};

struct SMSG_REQUEST_RPC {
    uint16_t length = 0, id = 21500;
    uint64_t id1 = 0;
    uint32_t value = 0, value2 = 0;
};
struct SMSG_DEFAULT_RESPONSE_RPC {
    uint16_t length = 0, id = 21501;
    uint64_t id1 = 0, id2 = 0;
};
struct SMSG_RESPONSE_RPC {
    uint16_t length = 0, id = 21502;
    uint64_t id1 = 0;
};
// SMSG_REQUEST_RPC with two 16-bit values added at the end; SMSG_RESPONSE_RPC_EXTRA has a pair of
// the same names.
struct SMSG_REQUEST_RPC_EXTRA {
    uint16_t length = 0, id = 21503;
    uint64_t id1 = 0;
    uint32_t value = 0, value2 = 0;
    uint16_t shortValue = 0, shortValue2 = 0;
};
struct SMSG_TEST_RPC_EXTRA {
    uint16_t length = 0, id = 21504;
    uint64_t id1 = 0;
};
struct SMSG_RESPONSE_RPC_EXTRA {
    uint16_t length = 0, id = 21505;
    uint64_t id1 = 0, id2 = 0;
    uint16_t shortValue = 0, shortValue2 = 0;
};
struct SMSG_LOAD_MAIL_REQUEST {
    uint16_t length = 0, id = 21506;
    uint64_t id1 = 0, id2 = 0;
};
// flag comes before the two ids here, so they do not stand where the request has them.
struct SMSG_LOAD_MAIL_RESPONSE {
    uint16_t length = 0, id = 21507;
    bool flag = false;
    uint64_t id1 = 0, id2 = 0;
    std::string text;
    uint8_t byteValue = 0;
    uint32_t value = 0;
    std::string text2, text3;
    std::vector<MailLoadEntry> entries;
};
struct SMSG_PUSH_MESSAGE_REQUEST {
    uint16_t length = 0, id = 21508;
    uint32_t value = 0, value2 = 0;
    uint64_t id1 = 0, id2 = 0;
    std::string text;
};
struct SMSG_PUSH_MESSAGE_RESPONSE {
    uint16_t length = 0, id = 21509;
    uint32_t value = 0;
    uint64_t id1 = 0, id2 = 0;
    std::string text;
};
struct SMSG_FIGHT_RECORD_REQUEST {
    uint16_t length = 0, id = 21510;
    uint64_t id1 = 0;
    uint8_t flag = 0, flag2 = 0;
    uint32_t value = 0;
    uint64_t id2 = 0;
    std::string text, text2, text3, text4;
};
struct SMSG_SERVER_ID_REQUEST {
    uint16_t length = 0, id = 21511;
    uint64_t id1 = 0;
};
struct SMSG_SERVER_ID_RESPONSE {
    uint16_t length = 0, id = 21512;
    uint64_t id1 = 0;
    uint32_t serverId = 0;
};
struct SMSG_SERVER_ID_SET_REQUEST {
    uint16_t length = 0, id = 21513;
    // A set, so an id asked for twice is sent once.
    std::set<uint64_t> ids;
};
struct SMSG_SERVER_ID_SET_RESPONSE {
    uint16_t length = 0, id = 21514;
    // Maps each id to its server. An id may be absent, so look it up with find: operator[] would
    // add an entry with server 0.
    std::map<uint64_t, uint32_t> serverIds;
};

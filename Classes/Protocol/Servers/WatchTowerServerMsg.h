/*
 * Asks for and returns what a watch tower shows about marches. A march is named by SMarchKey, an
 * id together with an index, and the answer comes as a JSON text in situation with the serverId
 * beside it. There is a short request and a long one that also brings the details of the march.
 */
#pragma once
#include "Protocol/Message.h"

// 21650-21653: what the watch tower is told about marches, between servers.
// Fields without a known meaning are named by their width: id 64 bits, value 16 or 32, flag 8.

struct SMarchKey {
    int64_t marchKeyId = 0;
    uint16_t marchKeyIndex = 0;
};

struct SMSG_MARCH_INFO_REQUEST {
    uint16_t length = 0, id = 21650;
    uint16_t value1 = 0;
    int64_t id1 = 0;
    SMarchKey marchKey;
    int64_t id2 = 0;
    uint16_t value2 = 0;
};
// Repeats the marchKey, so the answer can be assigned to its march.
struct SMSG_MARCH_INFO_RETURN {
    uint16_t length = 0, id = 21651;
    int64_t id1 = 0;
    SMarchKey marchKey;
    int64_t id2 = 0;
    std::string situation; // JSON
    uint32_t serverId = 0;
};
struct SMSG_MARCH_INFORMATION_REQUEST {
    uint16_t length = 0, id = 21652;
    int64_t id1 = 0;
    SMarchKey marchKey;
    int64_t id2 = 0;
    uint16_t value1 = 0;
    uint8_t flag1 = 0;
    int64_t id3 = 0;
    uint8_t flag2 = 0;
    uint16_t value2 = 0;
    uint32_t value3 = 0;
    int64_t id4 = 0;
    uint16_t value4 = 0;
    uint32_t value5 = 0;
    int64_t id5 = 0;
    uint16_t value6 = 0;
    uint32_t value7 = 0;
    uint16_t value8 = 0, value9 = 0;
    int64_t id6 = 0;
    uint8_t flag3 = 0, flag4 = 0;
    uint32_t value10 = 0, value11 = 0;
    int64_t id7 = 0;
    uint32_t value12 = 0;
    uint16_t value13 = 0;
    int64_t id8 = 0;
    uint32_t value14 = 0;
    uint16_t value15 = 0, value16 = 0;
    int64_t id9 = 0;
    // A list of further keys besides the single marchKey above; it may be empty.
    std::vector<SMarchKey> marchKeys;
};
// Unlike SMSG_MARCH_INFO_RETURN it holds no key or id, only the server and the text.
struct SMSG_MARCH_INFORMATION_RESPONSE {
    uint16_t length = 0, id = 21653;
    uint32_t serverId = 0;
    std::string situation; // JSON
};

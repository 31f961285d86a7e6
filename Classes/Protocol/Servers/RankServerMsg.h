/*
 * Keeps rank lists current between servers and answers questions about them. Changes of name,
 * head, power or server go out as small records that hold just the key and the new data, so a list
 * can be corrected without being sent whole. Full league ranks travel as a list of entries.
 */
#pragma once
#include "Protocol/Message.h"

// 21450-21465: the rank lists, between servers

struct MSG_LEAGUE_RANK_INFO {
    int64_t valueA = 0;
    std::string textA, textB, textC;
    int32_t valueB = 0, valueC = 0;
    int64_t valueD = 0, valueE = 0;
    int32_t valueF = 0;
};

// The only record of this group with id 0: it has no number of its own, so a real one has to be
// set before it can tell a receiver anything.
struct SMSG_CS2GS_HEAD {
    uint16_t length = 0, id = 0;
    int64_t valueA = 0;
};
struct SMSG_RANK_INFO_REQUEST {
    uint16_t length = 0, id = 21450;
    int32_t rankType = 0, language = 0;
    int64_t valueA = 0, valueB = 0;
    int32_t valueC = 0;
};
struct SMSG_RANKINGS_MIN_VALUE {
    uint16_t length = 0, id = 21451;
    int32_t rankType = 0;
    int64_t minValue = 0;
};
struct SMSG_RANKINGS_FLAG {
    uint16_t length = 0, id = 21452;
    int64_t valueA = 0;
    int32_t valueB = 0;
    int8_t flag = 0;
};
struct SMSG_NAME_CHANGE {
    uint16_t length = 0, id = 21453;
    int64_t playerId = 0;
    std::string name;
};
struct SMSG_LEAGUE_NAME_CHANGE {
    uint16_t length = 0, id = 21454;
    std::string name;
    // Several ids can share one message, so the name is sent once for all of them. They are
    // unsigned, while leagueId further down is signed.
    std::vector<uint64_t> ids;
};
struct SMSG_LEAGUE_SHORT_NAME_CHANGE {
    uint16_t length = 0, id = 21455;
    std::string shortName;
    std::vector<uint64_t> ids;
};
struct SMSG_LORD_HEAD_CHANGE {
    uint16_t length = 0, id = 21456;
    int64_t playerId = 0;
    int32_t headId = 0;
};
struct SMSG_LORD_POWER_CHANGE {
    uint16_t length = 0, id = 21457;
    int32_t valueA = 0;
    int64_t valueB = 0, valueC = 0;
};
struct SMSG_POWER_CHANGE {
    uint16_t length = 0, id = 21458;
    int64_t valueA = 0;
    int32_t valueB = 0;
};
// serverId comes before playerId, the reverse of the head change, which matters when the record is
// filled by position.
struct SMSG_SERVER_ID_CHANGE {
    uint16_t length = 0, id = 21459;
    int32_t serverId = 0;
    int64_t playerId = 0;
};
struct SMSG_WORD_RANK_USERINFO_REQUEST {
    uint16_t length = 0, id = 21460;
    int32_t valueA = 0;
    int64_t valueB = 0;
};
// Returns valueA and valueB of the request first, then the details.
struct SMSG_WORD_RANK_USERINFO_RETURN {
    uint16_t length = 0, id = 21461;
    int32_t valueA = 0;
    int64_t valueB = 0;
    std::string textA, textB, textC;
    int32_t valueC = 0;
    int64_t valueD = 0;
    int32_t valueE = 0;
};
// Holds the same three fields as SMSG_RANKINGS_FLAG, but with flag before valueB instead of after
// it.
struct SMSG_CHECK_RANK_FLAG {
    uint16_t length = 0, id = 21462;
    int64_t valueA = 0;
    int8_t flag = 0;
    int32_t valueB = 0;
};
// Asks without any parameter, so it can only mean the whole list.
struct SMSG_WORD_LEAGUE_RANK_INFO_REQUEST {
    uint16_t length = 0, id = 21463;
};
struct SMSG_WORD_LEAGUE_RANK_INFO_RETURN {
    uint16_t length = 0, id = 21464;
    std::vector<MSG_LEAGUE_RANK_INFO> ranks;
};
struct SMSG_WORD_LEAGUE_RANK_DELETE {
    uint16_t length = 0, id = 21465;
    int64_t leagueId = 0;
};

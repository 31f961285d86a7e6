/*
 * Queries and notices around the war for the city: ranking, past kings, the present king, posts
 * that are given to players, and rewards that the king hands out. Most questions are a request
 * without content and a return with the next id. 915 to 920 repeat the three main queries with a
 * serverId, and their returns reuse the same row types, so one display can serve both sets.
 */
#pragma once
#include "Protocol/Elements.h"

// 900-920: the war for the royal city, its king and his rewards

struct Integral_Data { // one row of the ranking; of equal scores the earlier comes first
    int64_t rankedId = 0;
    int32_t integral = 0;
    // Breaks ties: of two rows with 50 points, the one with time 100 stands above the one with
    // time 200.
    int64_t integralTime = 0;
    std::string name, name2;
};
struct History_Data { // a past king
    int32_t term = 0, kingHeadId = 0;
    int64_t reignTime = 0;
    std::string kingName, leagueName;
};
struct KingRewardPlayer {
    int64_t playerId = 0;
    std::string playerName;
};
struct KingRewardInfo {
    // Counts what can still be given away, while receivers lists those who already got the item.
    int32_t itemId = 0, remainingCount = 0;
    std::vector<KingRewardPlayer> receivers;
};

struct CMSG_CANNON_BATTLE_DAMAGE {
    uint16_t length = 0, id = 900;
    List32<NumberValue> damages; // by cannon
};
struct CMSG_QUERY_DOMINION_ACTION_INTEGRAL_REQUEST {
    uint16_t length = 0, id = 901;
};
struct CMSG_QUERY_DOMINION_ACTION_INTEGRAL_RETURN {
    uint16_t length = 0, id = 902;
    List32<Integral_Data> entries;
};
struct CMSG_QUERY_DOMINION_ACTION_HISTORY_REQUEST {
    uint16_t length = 0, id = 903;
};
struct CMSG_QUERY_DOMINION_ACTION_HISTORY_RETURN {
    uint16_t length = 0, id = 904;
    // The history may be spread over several returns, so the entries of one are complete only once
    // this flag has been seen.
    uint8_t lastBatch = 0;
    List32<History_Data> entries;
};
struct CMSG_QUERY_KING_INFO_REQUEST {
    uint16_t length = 0, id = 905;
};
struct CMSG_QUERY_KING_INFO_RETURN {
    uint16_t length = 0, id = 906;
    int32_t kingLordId = 0, leagueFlag = 0;
    // Test kingName for being empty to find a vacant throne, not kingLordId or leagueFlag.
    std::string kingName, spareText, leagueName; // without a name there is no king
};
struct CMSG_DOMINION_ACTION_END {
    uint16_t length = 0, id = 907;
    int32_t dominionId = 0;
    std::string broadcastArg1, broadcastArg2;
};
struct CMSG_DOMINION_ACTION_SET_SLAVE_REQUEST {
    uint16_t length = 0, id = 908;
    int32_t dominionPlaceId = 0;
    // One message both appoints and dismisses, so a missing player id must not slip through as 0.
    int64_t playerId = 0; // 0: clears the post
};
struct CMSG_DOMINION_ACTION_SET_SLAVE_RETURN {
    uint16_t length = 0, id = 909;
    int32_t dominionPlaceId = 0;
    int64_t playerId = 0;
    std::string playerName;
    int64_t endTime = 0;
    int8_t headId = 0;
    // Runs against the results in which 0 is success: here 0 is the refusal, and an unfilled
    // return reads as accepted.
    uint8_t result = 1; // 0: refused
};
struct CMSG_SYNC_KING_INFO {
    uint16_t length = 0, id = 910;
    // 64 bits wide, while kingLordId in the king queries has 32, so the two are not
    // interchangeable.
    int64_t kingPlayerId = 0;
};
struct CMSG_KING_REWARD_INFO_REQUEST {
    uint16_t length = 0, id = 911;
};
struct CMSG_KING_REWARD_INFO_RETURN {
    uint16_t length = 0, id = 912;
    std::vector<KingRewardInfo> rewards;
};
struct CMSG_BESTOW_KING_REWARD_REQUEST {
    uint16_t length = 0, id = 913;
    int32_t itemId = 0;
    int64_t playerId = 0;
};
struct CMSG_BESTOW_KING_REWARD_RETURN {
    uint16_t length = 0, id = 914;
    int32_t itemId = 0;
    int64_t playerId = 0;
    std::string playerName;
    // 1 is the good case and the default 0 is not, the reverse of result in 1606.
    int8_t result = 0; // 1: bestowed
};
struct CMSG_QUERY_SERVER_DOMINION_ACTION_INTEGRAL_REQUEST { // the same questions about another server
    uint16_t length = 0, id = 915;
    int32_t serverId = 0;
};
struct CMSG_QUERY_SERVER_DOMINION_ACTION_INTEGRAL_RETURN {
    uint16_t length = 0, id = 916;
    // The return does not name its server, so whoever asks has to remember which serverId the
    // request carried.
    List32<Integral_Data> entries;
};
struct CMSG_QUERY_SERVER_DOMINION_ACTION_HISTORY_REQUEST {
    uint16_t length = 0, id = 917;
    int32_t serverId = 0;
};
struct CMSG_QUERY_SERVER_DOMINION_ACTION_HISTORY_RETURN {
    uint16_t length = 0, id = 918;
    uint8_t lastBatch = 0;
    List32<History_Data> entries;
};
struct CMSG_QUERY_SERVER_KING_INFO_REQUEST {
    uint16_t length = 0, id = 919;
    int32_t serverId = 0;
};
struct CMSG_QUERY_SERVER_KING_INFO_RETURN {
    uint16_t length = 0, id = 920;
    int32_t kingLordId = 0, leagueFlag = 0;
    std::string kingName, spareText, leagueName;
};

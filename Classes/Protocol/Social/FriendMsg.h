/*
 * Carries the friend list and the steps that change it. An application goes out with 1207, shows
 * up among those of 1203 and is settled by 1210 or 1212, each with its own answer. 1217 holds the
 * ids of all friends, and 1218 and 1219 carry ids added or removed later. No struct here defines a
 * wire method, so the declared order of the members is the only statement of their layout and
 * should not be changed casually.
 */
#pragma once
#include "Protocol/Elements.h"

// 1200-1222: friends, applications for friendship, friendship gifts

struct CMSG_SYNC_FRIEND_INFO { // an element, despite its name
    uint64_t playerId = 0;
    std::string name;
    int32_t headId = 0, castleLevel = 0;
    int64_t power = 0;
    std::string leagueText, secondText;
    int32_t serverId = 0;
    uint8_t giftSent = 0; // today
};
struct MSG_FRIEND_APPLY_VIEW { // an application that the player received
    uint64_t playerId = 0;
    std::string name;
    int32_t headId = 0, castleLevel = 0;
    int64_t value = 0;
    std::string message, leagueText;
    int32_t serverId = 0;
};
struct MSG_FRIEND_SEARCH_RETURN { // a player found
    uint64_t playerId = 0;
    std::string name;
    int32_t headId = 0;
    int8_t language = 0;
    int32_t castleLevel = 0;
    std::string leagueText, secondText;
    int32_t serverId = 0;
    uint8_t applied = 0; // the player already asked him
};

struct CMSG_FRIEND_VIEW_REQUEST {
    uint16_t length = 0, id = 1200;
};
struct CMSG_FRIEND_VIEW_RETURN {
    uint16_t length = 0, id = 1201;
    List32<CMSG_SYNC_FRIEND_INFO> friends;
};
struct CMSG_FRIEND_APPLY_VIEW_REQUEST {
    uint16_t length = 0, id = 1202;
};
struct CMSG_FRIEND_APPLY_VIEW_RETURN {
    uint16_t length = 0, id = 1203;
    List32<MSG_FRIEND_APPLY_VIEW> applications;
};
struct CMSG_SYNC_FRIEND_APPLY_COUNT {
    uint16_t length = 0, id = 1204;
    // One byte, so the count ends at 255; assigning 300 would leave 44.
    uint8_t count = 0;
};
struct CMSG_FRIEND_SEARCH_REQUEST {
    uint16_t length = 0, id = 1205;
    // castleLevel is a single signed byte here, a choice in the filter, whereas castleLevel in the
    // rows of 1206 is a 32-bit level.
    int8_t language = 0, castleLevel = 0; // the level filter's choice
    std::string name;
    uint8_t byName = 0;
};
struct CMSG_FRIEND_SEARCH_RETURN {
    uint16_t length = 0, id = 1206;
    List32<MSG_FRIEND_SEARCH_RETURN> players;
};
struct CMSG_FRIEND_APPLY_ADD_REQUEST {
    uint16_t length = 0, id = 1207;
    uint64_t playerId = 0;
    std::string message;
};
struct CMSG_FRIEND_DELETE_REQUEST {
    uint16_t length = 0, id = 1208;
    uint64_t playerId = 0;
};
struct CMSG_FRIEND_DELETE_RETURN {
    uint16_t length = 0, id = 1209;
    // Starts as a failure, so an answer that nobody filled in does not pass for a completed
    // deletion.
    int8_t result = 1; // 0: deleted
    uint64_t playerId = 0;
};
// Set both members together: one application is operation 1 with the player's id, all of them are
// operation 3 with playerId 0. The defaults mix the two forms.
struct CMSG_FRIEND_ACCEPT_REQUEST {
    uint16_t length = 0, id = 1210;
    int8_t operation = 1;  // 1: one, 3: all
    uint64_t playerId = 0; // 0: all
};
struct CMSG_FRIEND_ACCEPT_RETURN {
    uint16_t length = 0, id = 1211;
    List32<CMSG_SYNC_FRIEND_INFO> friends; // the new ones
    // This byte and the text after it keep their places between the list and operation, so
    // removing them would shift what follows.
    int8_t ignoredByte = 1;
    std::string ignoredText;
    int8_t operation = 1;
};
struct CMSG_FRIEND_REJECT_REQUEST {
    uint16_t length = 0, id = 1212;
    uint64_t playerId = 0; // 0: all
    // Rejecting uses the even codes and accepting the odd ones, so a code from 1 to 4 tells both
    // the action and whether it covers one or all.
    int8_t operation = 2;  // 2: one, 4: all
};
struct CMSG_FRIEND_REJECT_RETURN {
    uint16_t length = 0, id = 1213;
    int8_t result = 1;
    uint64_t playerId = 0;
    int8_t operation = 2;
};
struct CMSG_FRIEND_REJECTED_RETURN { // this player refused
    uint16_t length = 0, id = 1214;
    uint64_t playerId = 0;
};
struct CMSG_FRIEND_SEND_GIFT_REQUEST {
    uint16_t length = 0, id = 1215;
    uint64_t playerId = 0; // 0: all friends
};
struct CMSG_FRIEND_SEND_GIFT_RETURN {
    uint16_t length = 0, id = 1216;
    int8_t result = 1; // 0: sent, 2: the daily limit, 3: the friend's limit, 4: failed
    uint64_t playerId = 0;
    List32<NumberValue> rewards;
};
struct CMSG_SYNC_FRIEND {
    uint16_t length = 0, id = 1217;
    std::vector<uint64_t> friendIds;
    uint8_t giftsSent = 0;
    // A set, so a friend who was given something twice still appears once, and looking up an id
    // needs no scan of the list.
    std::set<uint64_t> giftedIds; // who got one today
};
struct CMSG_SYNC_FRIEND_ADD {
    uint16_t length = 0, id = 1218;
    std::vector<uint64_t> friendIds;
};
struct CMSG_SYNC_FRIEND_DEL {
    uint16_t length = 0, id = 1219;
    std::vector<uint64_t> friendIds;
};
struct CMSG_FRIEND_RECV_GIFT_COUNT_REQUEST {
    uint16_t length = 0, id = 1220;
};
struct CMSG_FRIEND_RECV_GIFT_COUNT_RETURN {
    uint16_t length = 0, id = 1221;
    int32_t count = 0; // today
};
struct CMSG_FRIEND_ACCEPT_RESULT {
    uint16_t length = 0, id = 1222;
    std::string name;
    int8_t operation = 1; // as in 1210
    int8_t result = 1;    // 0: nothing to tell
};

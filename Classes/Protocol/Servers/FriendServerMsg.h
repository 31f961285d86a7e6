/*
 * Carries friend lists, applications, searches, gifts and changes of friendship from one server to
 * another. The asker's id travels with the forwarded requests and comes back in most answers, so
 * that a reply can be matched to its player. Requests that name an asker also name the asker's
 * server, which the answers leave out. Several result and operation fields are preset to a value
 * other than 0, so a sender must overwrite them when another outcome applies.
 */
#pragma once
#include "Protocol/Social/FriendMsg.h"

// 20450-20472: friends, between servers. Mostly the client's messages with the player who asked.

struct MSG_SYNC_FRIEND_INFO { // a friend without the mark of a gift
    // Unsigned here, while the messages below hold player ids as int64_t. Values up to 2^63 - 1
    // are the same in both types.
    uint64_t playerId = 0;
    std::string name;
    int32_t headId = 0, castleLevel = 0;
    int64_t power = 0;
    std::string leagueText, secondText;
    int32_t serverId = 0;
};

struct SMSG_FRIEND_VIEW_REQUEST {
    uint16_t length = 0, id = 20450;
    int64_t askerId = 0;
    int32_t askerServerId = 0;
};
struct SMSG_FRIEND_VIEW_RESPONSE {
    uint16_t length = 0, id = 20451;
    List32<MSG_SYNC_FRIEND_INFO> friends;
    int64_t askerId = 0;
};
struct SMSG_FRIEND_APPLY_VIEW_REQUEST {
    uint16_t length = 0, id = 20452;
    int64_t askerId = 0;
    int32_t askerServerId = 0;
};
struct SMSG_FRIEND_APPLY_VIEW_RESPONSE {
    uint16_t length = 0, id = 20453;
    List32<MSG_FRIEND_APPLY_VIEW> applications;
    int64_t askerId = 0;
};
struct SMSG_FRIEND_APPLY_COUNT_RESPONSE {
    uint16_t length = 0, id = 20454;
    // Holds at most 127. Limit the number before storing it, because 130 would turn into -126.
    int8_t count = 0;
    int64_t askerId = 0;
};
struct SMSG_FRIEND_SEARCH_REQUEST {
    uint16_t length = 0, id = 20455;
    // castleLevel has 8 bits here but 32 in MSG_SYNC_FRIEND_INFO, so a level must fit the narrower
    // type before it is copied over.
    int8_t language = 0, castleLevel = 0;
    std::string name;
    uint8_t byName = 0;
    int64_t askerId = 0;
    int32_t askerServerId = 0;
};
struct SMSG_FRIEND_SEARCH_RESPONSE {
    uint16_t length = 0, id = 20456;
    List32<MSG_FRIEND_SEARCH_RETURN> players;
    int64_t askerId = 0;
};
struct SMSG_FRIEND_APPLY_ADD_REQUEST {
    uint16_t length = 0, id = 20457;
    int64_t playerId = 0;
    std::string message;
    int64_t askerId = 0;
    int32_t askerServerId = 0;
};
struct SMSG_FRIEND_DELETE_REQUEST {
    uint16_t length = 0, id = 20458;
    int64_t playerId = 0, askerId = 0;
    int32_t askerServerId = 0;
};
struct SMSG_FRIEND_DELETE_RESPONSE {
    uint16_t length = 0, id = 20459;
    int8_t result = 1;
    int64_t playerId = 0, askerId = 0;
};
struct SMSG_FRIEND_ACCEPT_REQUEST {
    uint16_t length = 0, id = 20460;
    // Preset to 1, where the rejection 20462 presets 2, so the two cases stay distinct even if a
    // handler looks at nothing but this field.
    int8_t operation = 1;
    int64_t playerId = 0, askerId = 0;
    int32_t askerServerId = 0;
};
struct SMSG_FRIEND_ACCEPT_RESPONSE {
    uint16_t length = 0, id = 20461;
    List32<MSG_SYNC_FRIEND_INFO> friends;
    int64_t askerId = 0;
    int8_t operation = 1;
};
struct SMSG_FRIEND_REJECT_REQUEST {
    uint16_t length = 0, id = 20462;
    int64_t playerId = 0;
    // Stands between the two ids, whereas the acceptance has it before both. The two requests
    // therefore differ in layout and not just in the preset value.
    int8_t operation = 2;
    int64_t askerId = 0;
    int32_t askerServerId = 0;
};
struct SMSG_FRIEND_REJECT_RESPONSE {
    uint16_t length = 0, id = 20463;
    int8_t result = 1;
    int64_t playerId = 0;
    int8_t operation = 2;
    int64_t askerId = 0;
};
struct SMSG_FRIEND_SEND_GIFT_REQUEST {
    uint16_t length = 0, id = 20464;
    int64_t askerId = 0;
    int32_t askerServerId = 0;
    int64_t playerId = 0;
};
struct SMSG_FRIEND_SEND_GIFT_RESPONSE {
    // The nested type adds no data of its own, so length and id are still the first members of the
    // message.
    struct SPLAYER_SERVER {
        int64_t playerId = 0;
        int32_t serverId = 0;
    };
    uint16_t length = 0, id = 20465;
    int64_t valueA = 0;
    SPLAYER_SERVER player;
    int8_t result = 1;
};
struct SMSG_SYNC_FRIEND_USER_INFO {
    uint16_t length = 0, id = 20466;
    int64_t playerId = 0;
    std::string name;
    int32_t valueA = 0;
    int8_t valueB = 0;
    int32_t valueC = 0;
    int64_t valueD = 0;
    // Starts at 1 while its neighbours start at 0, so an untouched value is not the same as a
    // cleared one.
    int8_t valueE = 1;
    int32_t valueF = 0;
    std::string text;
};
struct SMSG_SYNC_FRIEND {
    uint16_t length = 0, id = 20467;
    List8<uint64_t> friendIds;
    int64_t playerId = 0;
};
struct SMSG_SYNC_FRIEND_ADD {
    uint16_t length = 0, id = 20468;
    List8<uint64_t> friendIds;
    int64_t playerId = 0;
    int8_t operation = 1;
    std::string name;
    // Starts at 0, unlike the result fields of the answers above, which start at 1.
    int8_t result = 0;
};
struct SMSG_SYNC_FRIEND_DEL {
    uint16_t length = 0, id = 20469;
    List8<uint64_t> friendIds;
    int64_t playerId = 0;
};
struct SMSG_FRIEND_SEND_GIFT_CROSS_SERVER {
    uint16_t length = 0, id = 20470;
    int64_t valueA = 0, valueB = 0;
    std::string name;
};
struct SMSG_FRIEND_GET_COUNT_REQUEST {
    uint16_t length = 0, id = 20471;
    int64_t valueA = 0;
    int32_t valueB = 0, valueC = 0;
};
struct SMSG_FRIEND_GET_COUNT_RESPONSE {
    uint16_t length = 0, id = 20472;
    int64_t valueA = 0;
    int32_t valueB = 0, valueC = 0;
};

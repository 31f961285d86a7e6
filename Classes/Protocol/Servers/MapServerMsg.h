/*
 * Carries map state between servers as plain records: castle moves and looks, player logins, view
 * switches, placements, stations, camels and dominions. Every record opens with length and id; id
 * is preset to the number of that message, while length starts at 0 and is not computed here.
 * Questions and their answers take neighbouring ids, such as 20929 and 20930, and some answers
 * repeat the keys of the question while others bring only the value. The records have no methods,
 * and every scalar field starts at zero apart from id, so a field the sender leaves alone goes out
 * as 0.
 */
#pragma once
#include "Protocol/Message.h"

// 20900-21044 as far as they are about views, players, castles and other objects of the map, between servers.
// Fields without a known meaning are named by their width: id 64 bits, value 16 or 32, flag 8.

struct SMSG_MAP_ROUTE_CLIENT {
    uint16_t length = 0, id = 20900;
    int64_t playerId = 0;
};
struct SMSG_CLIENT_ROUTE_MAP {
    uint16_t length = 0, id = 20901;
    int64_t playerId = 0;
};
// The fields add up to 16 bytes (2+2+8+2+2), but where int64_t is aligned to 8 bytes the struct
// takes 24, so sizeof is no measure of the message's length.
struct SMSG_QUERY_MAP {
    uint16_t length = 0, id = 20902;
    int64_t playerId = 0;
    uint16_t tileX = 0, tileY = 0;
};
// The jump from 20902 to 20909 does not mean free numbers: 20903 and 20905 to 20908 belong to
// march messages. Check both groups before giving out a new id.
struct SMSG_MOVE_CASTLE {
    uint16_t length = 0, id = 20909;
    int64_t playerId = 0;
    uint8_t flag1 = 0;
    uint16_t tileX = 0, tileY = 0;
    uint8_t flag2 = 0;
};
struct SMSG_SYNC_CASTLE_FIRE_TIME {
    uint16_t length = 0, id = 20920;
    int64_t playerId = 0;
    // Only 32 bits wide, unlike the 64-bit endTime of a placement and warTimestamp, so a wider
    // time has to be narrowed before it is stored here.
    uint32_t fireTime = 0;
};
struct SMSG_REQUEST_MOVE_CASTLE_CHECK {
    uint16_t length = 0, id = 20929;
    int64_t playerId = 0;
    uint16_t tileX = 0, tileY = 0;
};
// Repeats playerId and tile of SMSG_REQUEST_MOVE_CASTLE_CHECK, so the asking side can tell which
// move was checked. The result stands before them, so the two records do not share a layout after
// id.
struct SMSG_RESPONSE_MOVE_CASTLE_CHECK {
    uint16_t length = 0, id = 20930;
    uint8_t result = 0;
    int64_t playerId = 0;
    uint16_t tileX = 0, tileY = 0;
};
struct SMSG_UPDATE_CASTLE_POS {
    uint16_t length = 0, id = 20931;
    int64_t playerId = 0;
    uint16_t tileX = 0, tileY = 0;
    uint8_t flag = 0;
};
// Has the same fields in the same order as SMSG_UPDATE_CASTLE_POS; only the id, 20932 against
// 20931, tells the two apart.
struct SMSG_CASTLE_POS_REPAIR {
    uint16_t length = 0, id = 20932;
    int64_t playerId = 0;
    uint16_t tileX = 0, tileY = 0;
    uint8_t flag = 0;
};
struct SMSG_PLAYER_LOGOUT {
    uint16_t length = 0, id = 20933;
    int64_t playerId = 0;
};
// The counterpart SMSG_PLAYER_LOGOUT needs only the player id, while a login brings a whole record
// of the player along. The numbers in the value names run on across both widths: value3 has 32
// bits, value4 and value5 have 16, value6 has 32 again, so check the type before assigning.
struct SMSG_PLAYER_LOGIN {
    uint16_t length = 0, id = 20934;
    int64_t playerId = 0;
    std::string playerName;
    uint8_t flag1 = 0;
    uint32_t value1 = 0, value2 = 0, value3 = 0;
    uint16_t value4 = 0, value5 = 0;
    uint32_t value6 = 0;
    int64_t id1 = 0;
    uint32_t value7 = 0;
    std::string text1;
    uint16_t value8 = 0;
    uint8_t flag2 = 0, flag3 = 0;
    uint32_t value9 = 0;
    int64_t id2 = 0, id3 = 0;
    uint8_t flag4 = 0;
    std::string text2;
    uint16_t value10 = 0, value11 = 0;
    uint32_t value12 = 0;
    int64_t id4 = 0;
};
struct SMSG_CHANGE_CASTLE_EFFECT {
    uint16_t length = 0, id = 20936;
    int64_t playerId = 0;
    uint32_t value1 = 0, value2 = 0;
};
struct SMSG_GAME_SERVER_READY {
    uint16_t length = 0, id = 20937;
    uint32_t serverId = 0;
};
struct SMSG_ADD_STATION {
    uint16_t length = 0, id = 20953;
    uint8_t flag = 0;
    int64_t id1 = 0;
    uint16_t tileX = 0, tileY = 0, value1 = 0;
    uint32_t value2 = 0;
};
struct SMSG_ADD_PLACEMENT {
    uint16_t length = 0, id = 20954;
    int64_t id1 = 0;
    uint32_t placementId = 0;
    uint16_t tileX = 0, tileY = 0;
    int64_t endTime = 0;
};
// Shares id1 and the tile with SMSG_ADD_PLACEMENT but has no placementId, so a receiver has to
// find the placement by the fields that are left.
struct SMSG_DEL_PLACEMENT {
    uint16_t length = 0, id = 20955;
    int64_t id1 = 0;
    uint16_t tileX = 0, tileY = 0;
    uint32_t value = 0;
};
struct SMSG_SYN_PLACEMENT_COUNT {
    uint16_t length = 0, id = 20956;
    uint32_t placementCount = 0;
};
struct SMSG_UPDATE_LEAGUE_SIMPLE_INFO {
    uint16_t length = 0, id = 20965;
    int64_t playerId = 0, leagueId = 0;
    std::string leagueShortName;
    uint32_t value1 = 0;
    uint16_t value2 = 0;
    uint8_t flag = 0;
};
struct SMSG_UPDATE_LORD_CATCH_STATE {
    uint16_t length = 0, id = 20966;
    int64_t playerId = 0;
    uint8_t catchState = 0;
};
struct SMSG_UPDATE_CASTLE_SKIN {
    uint16_t length = 0, id = 20967;
    int64_t playerId = 0;
    uint32_t skinId = 0;
    int64_t id1 = 0;
};
struct SMSG_UPDATE_SLAVE_OFFICIAL_ID {
    uint16_t length = 0, id = 20968;
    int64_t playerId = 0;
    int32_t dominionPlaceId = 0;
};
struct SMSG_UPDATE_DOMINION_INFO {
    uint16_t length = 0, id = 20971;
    // Signed, as in SMSG_UPDATE_DOMINION_BUILD_INFO, while SMSG_SYNC_DRIVE_ENTER_DOMINION holds a
    // dominionId as unsigned: -1 here would become 4294967295 there.
    int32_t dominionId = 0;
    uint32_t value1 = 0, value2 = 0;
    int64_t id1 = 0;
    uint32_t value3 = 0;
    std::string text;
    uint32_t value4 = 0;
};
struct SMSG_UPDATE_DOMINION_BUILD_INFO {
    uint16_t length = 0, id = 20972;
    int32_t dominionId = 0;
    uint16_t value = 0;
    int64_t id1 = 0;
};
// Has a tile but no field for on or off; SMSG_ENABLE_VIEW is the form with the switch and without
// a tile.
struct SMSG_ENABLE_VIEW_AND_LOOKAT {
    uint16_t length = 0, id = 20976;
    int64_t playerId = 0;
    uint16_t tileX = 0, tileY = 0;
};
struct SMSG_AGENT_VIEW_HEARTBEAT {
    uint16_t length = 0, id = 20977;
    int64_t id1 = 0;
    uint32_t value = 0;
};
// Brings back an id1 like the heartbeat's own, so answers for several senders can be kept apart.
struct SMSG_AGENT_VIEW_HEARTBEAT_RESULT {
    uint16_t length = 0, id = 20978;
    int64_t id1 = 0;
    uint8_t flag = 0;
};
struct SMSG_INIT_STATION_ERROR {
    uint16_t length = 0, id = 20979;
    int64_t id1 = 0;
    uint16_t value1 = 0, value2 = 0, value3 = 0;
};
// One generic update for many numeric attributes: attrType picks the attribute and, with 8 bits,
// allows numbers from 0 to 255. Text goes through SMSG_UPDATE_PLAYER_STRING_ATTR, because the type
// of attrValue is fixed for each message.
struct SMSG_UPDATE_PLAYER_NUMBER_ATTR {
    uint16_t length = 0, id = 20980;
    int64_t playerId = 0;
    uint8_t attrType = 0;
    uint32_t attrValue = 0;
};
struct SMSG_UPDATE_PLAYER_STRING_ATTR {
    uint16_t length = 0, id = 20981;
    int64_t playerId = 0;
    uint8_t attrType = 0;
    std::string attrValue;
};
struct SMSG_ENABLE_VIEW {
    uint16_t length = 0, id = 20982;
    int64_t playerId = 0;
    uint8_t enable = 0;
};
struct SMSG_UPDATE_MONSTER_GROUP_ID {
    uint16_t length = 0, id = 20988;
    uint32_t monsterGroupId = 0;
};
struct SMSG_SET_ACTIVITY_MONSTER {
    uint16_t length = 0, id = 20989;
    uint8_t flag = 0;
};
// Has no body; the id alone is the question.
struct SMSG_GET_ALINE_NUM {
    uint16_t length = 0, id = 20990;
};
struct SMSG_USE_FIRE_WORDKS {
    uint16_t length = 0, id = 20991;
    int64_t id1 = 0;
};
struct SMSG_REQUEST_RESOURCE_TYPE {
    uint16_t length = 0, id = 20994;
    int64_t id1 = 0, id2 = 0;
};
// Holds neither of the two ids from SMSG_REQUEST_RESOURCE_TYPE, so the receiver must know by other
// means which question this answers.
struct SMSG_RESPONSE_RESOURCE_TYPE {
    uint16_t length = 0, id = 20995;
    uint32_t resourceType = 0;
};
struct SMSG_REQUEST_CASTLE_COUNT {
    uint16_t length = 0, id = 20996;
};
struct SMSG_RESPONSE_CASTLE_COUNT {
    uint16_t length = 0, id = 20997;
    uint32_t castleCount = 0;
};
struct SMSG_NOTIFY_REFLUSH_CASTLE {
    uint16_t length = 0, id = 21001;
    int64_t id1 = 0;
};
struct SMSG_SYNC_THIRDFORCE_LEVEL {
    uint16_t length = 0, id = 21002;
    uint32_t value1 = 0, value2 = 0;
};
struct SMSG_DESTROY_CASTLE {
    uint16_t length = 0, id = 21003;
    int64_t id1 = 0;
};
struct SMSG_SET_WARTIMESTAMP {
    uint16_t length = 0, id = 21013;
    int64_t warTimestamp = 0;
};
struct SMSG_CROSS_DOMINION_SIMPLE_INFO_QUERY {
    uint16_t length = 0, id = 21026;
    int64_t id1 = 0;
    uint32_t value = 0;
};
struct SMSG_CROSS_DOMINIONBUILD_SUCCESS_SYNC {
    uint16_t length = 0, id = 21029;
    int64_t id1 = 0, id2 = 0;
    uint32_t value = 0;
};
struct SMSG_OTHER_MAP_LEAGUE_SIMPLE_INFO_REQUEST {
    uint16_t length = 0, id = 21030;
    int64_t id1 = 0;
};
// Adds a second id, a value and two texts to the single id1 of the request.
struct SMSG_OTHER_MAP_LEAGUE_SIMPLE_INFO_RESPONSE {
    uint16_t length = 0, id = 21031;
    int64_t id1 = 0, id2 = 0;
    uint32_t value = 0;
    std::string text1, text2;
};
struct SMSG_OTHER_MAP_LEAGUE_CHAT_MSG_SYNC {
    uint16_t length = 0, id = 21032;
    int64_t id1 = 0, id2 = 0;
    std::string text;
};
struct SMSG_REQUEST_PLACEMENT_TYPE_ID {
    uint16_t length = 0, id = 21036;
    int64_t id1 = 0;
};
// As with the resource type, the request's id1 is not repeated, so the answer cannot be matched by
// its own fields.
struct SMSG_RESPONSE_PLACEMENT_TYPE_ID {
    uint16_t length = 0, id = 21037;
    uint32_t placementTypeId = 0;
};
struct SMSG_PLACEMENT_COMPENSATE {
    uint16_t length = 0, id = 21038;
    uint32_t value1 = 0, value2 = 0;
    int64_t id1 = 0;
};
// The three camel messages are tied together by objectId. Adding has a flag that SMSG_UPDATE_CAMEL
// lacks; the remaining fields are the same and in the same order.
struct SMSG_ADD_CAMEL {
    uint16_t length = 0, id = 21042;
    uint8_t flag = 0;
    int64_t objectId = 0;
    uint32_t camelState = 0;
    uint16_t tileX = 0, tileY = 0;
    int64_t id1 = 0;
    uint32_t value = 0;
};
struct SMSG_UPDATE_CAMEL {
    uint16_t length = 0, id = 21043;
    int64_t objectId = 0;
    uint32_t camelState = 0;
    uint16_t tileX = 0, tileY = 0;
    int64_t id1 = 0;
    uint32_t value = 0;
};
// Still gives state, tile and id1 besides objectId, but drops the trailing value of the update.
struct SMSG_DELETE_CAMEL {
    uint16_t length = 0, id = 21044;
    int64_t objectId = 0;
    uint32_t camelState = 0;
    uint16_t tileX = 0, tileY = 0;
    int64_t id1 = 0;
};

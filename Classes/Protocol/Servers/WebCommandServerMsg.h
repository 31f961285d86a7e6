/*
 * Takes commands of the web administration to the servers and brings the outcome back: charges of
 * gold and items, online players, checks of marches, reloads of XML data and messages. Many
 * commands are a request with a return under the next id. Where a request has an id1, the return
 * often holds one too, which lets several open commands run side by side. General commands travel
 * as free text, the others in typed fields.
 */
#pragma once
#include "Protocol/Elements.h"

// 21700-21728: commands of the web administration, between servers

struct MSG_PLAYERID_GAMEID {
    uint64_t playerId = 0, gameId = 0;
};

struct SMSG_GET_PLAYERINFO_BY_NAME {
    uint16_t length = 0, id = 21700;
    uint64_t id1 = 0;
    std::string playerName;
    uint64_t id2 = 0;
    uint32_t value = 0;
};
struct SMSG_WEB_COMMAND {
    uint16_t length = 0, id = 21701;
    uint32_t value = 0, value2 = 0;
    std::string text;
};
struct SMSG_WEB_COMMAND_REQUEST {
    uint16_t length = 0, id = 21702;
    uint64_t id1 = 0;
    std::string text;
};
// Has exactly the fields of SMSG_WEB_COMMAND_REQUEST, so only the id gives the direction.
struct SMSG_WEB_COMMAND_RETURN {
    uint16_t length = 0, id = 21703;
    uint64_t id1 = 0;
    std::string text;
};
struct SMSG_GOLD_CHARGE_RETURN {
    uint16_t length = 0, id = 21704;
    std::string text;
    uint64_t id1 = 0;
    uint32_t value = 0, value2 = 0;
    std::string text2;
    uint32_t value3 = 0, value4 = 0, value5 = 0;
    std::string text3;
    uint64_t id2 = 0;
};
struct SMSG_GOLD_CHARGE_SUCCESS {
    uint16_t length = 0, id = 21705;
    uint64_t id1 = 0;
    std::string text;
};
struct SMSG_ITEM_CHARGE_REQUEST {
    uint16_t length = 0, id = 21706;
    uint64_t id1 = 0;
    uint32_t value = 0, value2 = 0, value3 = 0;
    // Starts at 1, unlike most flags, so a request that leaves it alone sends 1.
    uint8_t flag = 1;
};
// Repeats id1 and the three values of the request and adds a text and a second id. Its flag starts
// at 0, not at 1 as in the request; here flag2 is the one that starts at 1.
struct SMSG_ITEM_CHARGE_RETURN {
    uint16_t length = 0, id = 21707;
    uint64_t id1 = 0;
    uint32_t value = 0, value2 = 0, value3 = 0;
    std::string text;
    uint64_t id2 = 0;
    uint8_t flag = 0, flag2 = 1;
};
// Without a body, as no choice of players can be made.
struct SMSG_GET_ONLINE_PLAYER_REQUEST {
    uint16_t length = 0, id = 21708;
};
struct SMSG_RETURN_ONLINE_PLAYER {
    uint16_t length = 0, id = 21709;
    uint32_t value = 0;
    // Each entry pairs a playerId with a gameId; the list may be empty.
    std::vector<MSG_PLAYERID_GAMEID> players;
};
struct SMSG_PLAYER_CASTLE_REGIST_INFO {
    uint16_t length = 0, id = 21710;
    uint32_t value = 0, value2 = 0, value3 = 0;
};
struct SMSG_RESP_SERVER_ONLINE_NUM {
    uint16_t length = 0, id = 21711;
    List32<ServerOnlineInfo> servers;
};
struct SMSG_BACK_MARCH_RETURN {
    uint16_t length = 0, id = 21712;
    uint32_t value = 0;
};
struct SMSG_CHECK_MARCH_INFO_FIX_REQUEST {
    uint16_t length = 0, id = 21713;
    uint64_t id1 = 0;
};
// Gives id1 back with a list of pairs of 16-bit numbers, the same shape as in
// SMSG_CHECK_MARCH_INFO.
struct SMSG_CHECK_MARCH_INFO_FIX_RETURN {
    uint16_t length = 0, id = 21714;
    uint64_t id1 = 0;
    std::vector<std::pair<uint16_t, uint16_t>> pairs;
};
struct SMSG_CHECK_MARCH_INFO_REQUEST {
    uint16_t length = 0, id = 21715;
    uint64_t id1 = 0;
};
// Adds a 16-bit value to the lone id1 of the check request before it.
struct SMSG_CHECK_MARCH_BACK_REQUEST {
    uint16_t length = 0, id = 21716;
    uint64_t id1 = 0;
    uint16_t shortValue = 0;
};
// The three reload requests are alike, each with a list of 32-bit values, and differ only in id:
// 21717, 21719 and 21727. Choosing the wrong type therefore compiles without complaint.
struct SMSG_RELOAD_MS_XML_REQUEST {
    uint16_t length = 0, id = 21717;
    std::vector<uint32_t> values;
};
// Puts a value ahead of a list like that of the request; the other two reload returns do the same.
struct SMSG_RELOAD_MS_XML_RETURN {
    uint16_t length = 0, id = 21718;
    uint32_t value = 0;
    std::vector<uint32_t> values;
};
struct SMSG_RELOAD_XML_REQUEST {
    uint16_t length = 0, id = 21719;
    std::vector<uint32_t> values;
};
struct SMSG_RELOAD_XML_RETURN {
    uint16_t length = 0, id = 21720;
    uint32_t value = 0;
    std::vector<uint32_t> values;
};
struct SMSG_SEND_GAMEPM_REQUEST {
    uint16_t length = 0, id = 21721;
    uint32_t value = 0;
    std::string text;
};
struct SMSG_SEND_GAMEPM_RETURN {
    uint16_t length = 0, id = 21722;
    uint32_t value = 0, value2 = 0;
};
struct SMSG_TEST_POS_EMPTY_REQUEST {
    uint16_t length = 0, id = 21723;
    uint32_t value = 0, value2 = 0;
};
// Returns one number without the two values of the request, so the asker must remember what it
// asked about.
struct SMSG_TEST_POS_EMPTY_RETURN {
    uint16_t length = 0, id = 21724;
    uint32_t value = 0;
};
struct SMSG_CLEAR_VALIDATED_REQUEST {
    uint16_t length = 0, id = 21725;
    uint64_t id1 = 0;
};
struct SMSG_OPEN_LOGIN_REQUEST {
    uint16_t length = 0, id = 21726;
    uint32_t value = 0;
};
struct SMSG_RELOAD_AS_XML_REQUEST {
    uint16_t length = 0, id = 21727;
    std::vector<uint32_t> values;
};
struct SMSG_RELOAD_AS_XML_RETURN {
    uint16_t length = 0, id = 21728;
    uint32_t value = 0;
    std::vector<uint32_t> values;
};

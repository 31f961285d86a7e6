/*
 * Takes chat lines, left words, block updates and history requests from server to server. A single
 * line goes as flat fields in 20250, while 20256 to 20258 wrap an SServerChatEntry, so a field
 * added to one form does not appear in the other.
 */
#pragma once
#include "Protocol/Social/ChatElements.h"

// 20250-20261: the way of chat lines from server to server

struct SServerChatEntry { // laid out like a ChatHistory, with wider numbers
    // Has 16 bits, while server ids in the other headers here have 32: cut to fit, 70000 would
    // become 4464.
    uint16_t fromServerId = 0;
    uint64_t messageId = 0, senderId = 0, receiverId = 0;
    // A plain number here, where 20250 holds a ChatChannel; the two forms have to be kept in step.
    uint32_t channel = 1;
    std::string content;
    uint64_t sendTime = 0;
    uint32_t language = 0, historyType = 0;
    uint64_t mailId = 0;
    std::string name, leagueName;
    uint32_t headId = 0;
    uint8_t vipLevel = 0;
    std::string extension;
    uint8_t flagA = 0, flagB = 0, flagC = 0, flagD = 0;
    uint32_t valueA = 0, valueB = 0;
};

struct SMSG_ROUTE_CHAT_MSG { // what 553 asks for, and the sender
    uint16_t length = 0, id = 20250;
    uint16_t targetServerId = 0;
    uint32_t sendNumber = 0;
    uint64_t senderId = 0;
    ChatChannel channel = eCC_Personal;
    uint64_t receiverId = 0;
    std::string content;
    uint32_t language = 0;
    std::string senderName, senderLeagueName;
    uint32_t headId = 0;
    uint8_t vipLevel = 0;
    std::string extension;
    uint32_t valueA = 0;
    uint8_t valueB = 0;
    uint32_t valueC = 0;
    uint8_t valueD = 0;
    uint64_t valueE = 0;
};
struct SMSG_ROUTE_CHAT_MSG_RETURN {
    uint16_t length = 0, id = 20251;
    uint64_t valueA = 0, valueB = 0;
    uint32_t valueC = 0;
    uint64_t valueD = 0, valueE = 0;
    uint32_t valueF = 0;
};
struct SMSG_ROUTE_LEAVE_WORD_MSG {
    uint16_t length = 0, id = 20252;
    uint16_t valueA = 0;
    uint32_t valueB = 0;
    uint64_t valueC = 0, valueD = 0;
    std::string content;
    uint32_t language = 0;
    std::string senderName, senderLeagueName;
    uint32_t headId = 0;
    uint8_t vipLevel = 0;
    uint32_t valueE = 0;
};
struct SMSG_ROUTE_LEAVE_WORD_MSG_RETURN {
    uint16_t length = 0, id = 20253;
    uint64_t valueA = 0, valueB = 0, valueC = 0;
    uint32_t valueD = 0;
};
struct SMSG_ROUTE_CHAT_BLOCK_UPDATE {
    uint16_t length = 0, id = 20254;
    uint64_t valueA = 0;
    uint16_t valueB = 0;
    uint64_t valueC = 0;
};
// The first three values match 20254 in type and order; the answer then adds what a block list
// shows of the player.
struct SMSG_ROUTE_CHAT_BLOCK_UPDATE_RETURN { // ends like a BlockInfo
    uint16_t length = 0, id = 20255;
    uint64_t valueA = 0;
    uint16_t valueB = 0;
    uint64_t valueC = 0;
    std::string playerName, playerLeagueName;
    int32_t headId = 0;
    int64_t power = 0;
    int32_t leagueFlag = 0;
};
struct SMSG_ROUTE_CHAT_All_SERVER_MSG {
    uint16_t length = 0, id = 20256;
    uint32_t valueA = 0;
    uint8_t valueB = 0;
    uint64_t valueC = 0;
    SServerChatEntry entry;
    uint8_t valueD = 0;
    uint64_t valueE = 0;
};
// One entry serves the whole list, so a line for three receivers carries its text once. 20258 has
// the same layout and differs by its id.
struct SMSG_ROUTE_CHAT_WORLD_BATTLE_BROADCAST {
    uint16_t length = 0, id = 20257;
    std::vector<uint64_t> receiverIds;
    SServerChatEntry entry;
};
struct SMSG_ROUTE_CHAT_LEAGUE_BROADCAST {
    uint16_t length = 0, id = 20258;
    std::vector<uint64_t> receiverIds;
    SServerChatEntry entry;
};
struct SMSG_ROUTE_CHAT_READ_SHARE_MAIL_CHECK {
    uint16_t length = 0, id = 20259;
    uint64_t valueA = 0, valueB = 0;
};
// Repeats neither value of 20259, so the asker has to match the answer by other means.
struct SMSG_ROUTE_CHAT_READ_SHARE_MAIL_CHECK_RETURN {
    uint16_t length = 0, id = 20260;
    uint8_t result = 0;
};
struct SMSG_ROUTE_CHAT_HISTORY_REQUEST {
    uint16_t length = 0, id = 20261;
    uint64_t valueA = 0;
    // A set keeps an id once and in rising order: 9, 4, 9 becomes 4, 9.
    std::set<uint64_t> idSet;
};

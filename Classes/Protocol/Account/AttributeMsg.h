#pragma once
#include "Protocol/Message.h"

// 200-212: the player's attributes, name, signature and looks

struct CMSG_SYN_ATTRIBUTE_CHANGE {
    uint16_t length = 0, id = 200;
    int32_t attributeNumber = 0;
    int64_t value = 0;
    int32_t changeType = 0; // why it changed
};
struct CMSG_ATTRIBUTE_INFO { // the attributes that only have a number are named by it
    uint16_t length = 0, id = 201;
    std::string name;
    uint8_t gmFlag = 0, lordLevel = 0;
    int32_t lordExp = 0;
    uint32_t headId = 0;
    int64_t battlePower = 0;
    int32_t energy = 0;
    int64_t gold = 0, boundGold = 0, wood = 0, food = 0, ironMine = 0, silverMine = 0;
    int64_t attribute13 = 0;
    int32_t leagueHonor = 0, vipLevel = 0, vipPoints = 0;
    int64_t serverTime = 0, lastLogoutTime = 0, keptTime = 0;
    int64_t attribute8 = 0, forgeMaterial = 0, chatBanEndTime = 0, overlordTimes = 0;
    uint8_t battleMapType = 0; // 1: the overlord's, 2: the emperor war's
    int32_t ignoredInt = 0;
    int64_t ignoredTime = 0;
    int32_t citySkinId = 0;
    std::string signature;
    uint8_t signatureType = 0; // 0: the player's own text, 1: the default text of his skin
    int64_t attribute21 = 0, battleMapEndTime = 0, attribute25 = 0;
    uint8_t lordModelId = 0;
    int64_t registerTime = 0;
    int32_t chatBoxId = 0;
    int64_t championshipValue = 0, ignoredValue = 0, huntEndTime = 0, pveMedals = 0, mallPoints = 0;
    int32_t chatBubbleId = 0;
};
struct CMSG_CHANGE_NAME_REQUEST {
    uint16_t length = 0, id = 202;
    uint8_t costType = 0; // 1: gold, 2: a rename item
    int32_t itemId = 0;
    std::string newName;
};
struct CMSG_CHANGE_NAME_RETURN {
    uint16_t length = 0, id = 203;
    std::string name;
    int8_t result = 0; // 0: done, 1: not allowed, 2: too long, 3: taken
};
struct CMSG_UPDATE_PLAYER_NAME { // the same frame, for those who only want the name
    uint16_t length = 0, id = 203;
    std::string name;
};
struct CMSG_SYN_VERSION_CONTROL {
    uint16_t length = 0, id = 204;
    std::map<uint16_t, uint32_t> versionTable; // function, the lowest client version that has it
};
struct CMSG_CHANGE_LORD_HEAD {
    uint16_t length = 0, id = 205;
    int32_t headId = 0;
};
struct CMSG_CHANGE_CHAT_BOX {
    uint16_t length = 0, id = 206;
    int32_t chatBoxId = 0;
};
struct CMSG_CHANGE_SIGNATURE_REQUEST {
    uint16_t length = 0, id = 207;
    uint64_t playerId = 0;
    std::string signature;
};
struct CMSG_CHANGE_SIGNATURE_RETURN {
    uint16_t length = 0, id = 208;
    uint64_t playerId = 0;
    std::string signature;
    int8_t result = 0; // 0: done
};
struct CMSG_SIGNATURE_UPDATE {
    uint16_t length = 0, id = 209;
    uint8_t signatureType = 0;
    std::string signature;
};
struct CMSG_CHANGE_CHAT_BUBBLE {
    uint16_t length = 0, id = 211;
    int32_t bubbleId = 0;
};
struct CMSG_USE_ITEM_AND_CHANGE_CHAT_BUBBLE {
    uint16_t length = 0, id = 212;
    int32_t bubbleId = 0;
};

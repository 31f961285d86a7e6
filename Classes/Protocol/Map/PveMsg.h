#pragma once
#include "Protocol/Codec.h"
#include "Protocol/Elements.h"
#include "Protocol/Map/MarchElements.h"
#include "Protocol/Map/PveElements.h"

// 4550-4564: the campaign: its shop, chapters and battles

struct PVEShop {
    int32_t shopId = 0; // a good of the item shop
    uint8_t bought = 0;
};
struct PVE_CHAPTER {
    int32_t chapterId = 0;
    std::map<uint32_t, uint8_t> stars; // by section
};
struct PVEBattleResule { // how one troop did
    int32_t troopId = 0;
    uint8_t heroAttribute = 0;
    int32_t heroLevel = 0, soldierId = 0, damage = 0, lost = 0, atStart = 0;
};
struct PVEBattleOtherResule { // how all fighters outside the troops did
    int32_t damage = 0, lost = 0, atStart = 0;
};

struct CMSG_PVE_SHOP_INFO_REQUEST {
    uint16_t length = 0, id = 4550;
};
struct CMSG_SYNC_PVE_SHOP_INFO {
    uint16_t length = 0, id = 4551;
    int32_t refreshes = 0; // used so far
    std::vector<PVEShop> goods;
};
struct CMSG_PVE_SHOP_BUY_REQUEST {
    uint16_t length = 0, id = 4552;
    int16_t index = 0;
};
struct CMSG_PVE_SHOP_BUY_RETURN {
    uint16_t length = 0, id = 4553;
    uint16_t index = 0;
};
struct CMSG_PVE_SHOP_REFRESH_REQUEST {
    uint16_t length = 0, id = 4554;
};
struct CMSG_PVE_DAILY_REWARD_REQUEST {
    uint16_t length = 0, id = 4555;
    int32_t stage = 0;
};
struct CMSG_PVE_DAILY_REWARD_RETURN {
    uint16_t length = 0, id = 4556;
    int32_t stage = 0;
    std::vector<NumberValue> items, commonRewards; // common: resources and the like
};
struct CMSG_PVE_CHALLENGE_REQUEST {
    uint16_t length = 0, id = 4557;
    SealedBody codec;
    List1000<QueueHeroInfo> troops;
    std::vector<int32_t> extraValues;
};
struct CMSG_PVE_CHALLENGE_RETURN {
    uint16_t length = 0, id = 4558;
    SealedBody codec;
    std::vector<NumberValue> items; // how many the player owns
    std::vector<PVEHeroArmyInfo> troops;
    GlobalBonus globalBonus{};
};
struct CMSG_PVE_BATTLE_RESULE_REQUEST {
    uint16_t length = 0, id = 4559;
    SealedBody codec;
    uint8_t isPve = 0;
    int32_t stageId = 0; // chapter * 1000 + section
    uint8_t stars = 0;
    int32_t attackerPowerLost = 0, defenderPowerLost = 0;
    std::vector<PVEBattleResule> attackers, defenders;
    PVEBattleOtherResule otherAttackers, otherDefenders;
};
struct CMSG_PVE_BATTLE_RESULE_RETURN {
    uint16_t length = 0, id = 4560;
    uint8_t won = 0;
    int32_t extraValue = 0;
};
struct CMSG_PVE_BATTLE_USE_ITEM_REQUEST {
    uint16_t length = 0, id = 4561;
    uint8_t flag = 0;
    std::vector<NumberValue> items;
};
struct CMSG_PVE_BATTLE_USE_ITEM_RETURN {
    uint16_t length = 0, id = 4562;
    std::vector<NumberValue> items;
};
struct CMSG_SYNC_PVE_CHAPTER_INFO {
    uint16_t length = 0, id = 4563;
    int32_t rewardStage = 0; // taken today, 0: none
    std::vector<PVE_CHAPTER> chapters;
};
struct CMSG_SYNC_PVE_QUICK_LOGIN { // after a new connection during a battle
    uint16_t length = 0, id = 4564;
    uint8_t state = 0; // 1: show the result, else leave the battle
};

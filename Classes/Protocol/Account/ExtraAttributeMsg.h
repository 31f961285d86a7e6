#pragma once
#include "Protocol/Codec.h"
#include "Protocol/Message.h"

// 1050-1092: the player's numbered extra attributes, details of players, small rewards and cooldowns

struct ExtraAttributeValue {
    int32_t extraAttributeNumber = 0;
    int64_t value = 0;
};
struct ExtraAttributeEntry {
    uint32_t entryValue1 = 0, entryValue2 = 0, entryValue3 = 0, entryValue4 = 0, entryValue5 = 0,
             entryValue6 = 0;
    uint8_t entryFlag = 0;
};
struct ExtraAttributeData { // details of another player
    uint64_t playerId = 0;
    std::string name;
    int64_t leagueId = 0; // 0: none
    std::string infoText1;
    uint32_t serverId = 0;
    uint8_t lordSkin = 0;
    uint32_t infoValue1 = 0, infoValue2 = 0;
    int64_t infoCount1 = 0, infoCount2 = 0;
    std::array<uint32_t, 11> infoValues{};
    uint8_t infoFlag = 0;
    int64_t infoValue3 = 0;
    std::vector<ExtraAttributeEntry> entries;
    uint8_t signatureType = 0; // 1: the default text of a captured lord
    std::string signature;
    uint32_t infoValue4 = 0, infoValue5 = 0;
    std::string infoText2;
    uint16_t infoValue6 = 0;
};
struct RewardPair {
    int32_t key = 0, value = 0;
};

struct CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE {
    uint16_t length = 0, id = 1050;
    int32_t extraAttributeNumber = 0;
    int64_t value = 0;
};
struct CMSG_EXTRA_ATTRIBUTE_INFO {
    uint16_t length = 0, id = 1051;
    std::map<int32_t, int64_t> extraAttributes;
};
struct CMSG_VIP_LOGIN_INFO {
    uint16_t length = 0, id = 1052;
    uint8_t showDailyVip = 0;
    uint32_t vipValue1 = 0;
    int32_t vipValue2 = 0;
    uint32_t vipValue3 = 0;
};
struct CMSG_RECEIVE_OLD_PLAYER_REWARD {
    uint16_t length = 0, id = 1053;
    uint8_t rewardIndex = 0;
};
struct CMSG_RECEIVE_FIRST_BIND_REWARD {
    uint16_t length = 0, id = 1054;
};
struct CMSG_NPC_REWARD_REQUEST {
    uint16_t length = 0, id = 1055;
    SealedBody codec;
    uint8_t npcRewardId = 0;
};
struct CMSG_GET_MYSELF_EXTRA_ATTRIBUTE {
    uint16_t length = 0, id = 1056;
};
struct CMSG_SYN_MYSELF_EXTRA_ATTRIBUTE { // details of the player himself
    uint16_t length = 0, id = 1057;
    uint32_t detailValue1 = 0, detailValue2 = 0;
    int64_t detailValue3 = 0;
    uint32_t detailValue4 = 0;
    int64_t detailValue5 = 0;
    std::array<uint32_t, 65> detailValues{};
};
struct CMSG_GET_OTHER_EXTRA_ATTRIBUTE {
    uint16_t length = 0, id = 1058;
    uint64_t playerId = 0;
    uint32_t serverId = 0;
};
struct CMSG_SYN_OTHER_EXTRA_ATTRIBUTE {
    uint16_t length = 0, id = 1059;
    ExtraAttributeData data;
};
struct CMSG_CHANGE_AVATAR_REQUEST {
    uint16_t length = 0, id = 1060;
    uint32_t avatarParam1 = 0, avatarParam2 = 0;
};
struct CMSG_VIP_ITEM_END_REQUEST {
    uint16_t length = 0, id = 1061;
};
struct CMSG_ADD_CITYDEFENSE_REQUEST {
    uint16_t length = 0, id = 1062;
};
struct CMSG_OUTFIRE_REQUEST {
    uint16_t length = 0, id = 1063;
};
struct CMSG_SYN_CITYDEFENSE_FIRE {
    uint16_t length = 0, id = 1064;
    int32_t fireTime = 0;
};
struct CMSG_SYN_UPGRADE_REWARD {
    uint16_t length = 0, id = 1065;
    uint8_t rewardFlag = 0;
    int16_t cityLevel = 0;
};
struct CMSG_ENERGY_CD_END {
    uint16_t length = 0, id = 1066;
};
struct CMSG_MIGRATE_COST_REQUEST {
    uint16_t length = 0, id = 1067;
    uint32_t serverId = 0;
};
struct CMSG_MIGRATE_COST_RETURN {
    uint16_t length = 0, id = 1068;
    int32_t migrateCost = 0;
    uint8_t showTip = 0;
    int32_t migrateRank = 0;
    int64_t migratePower = 0, migrateTime = 0;
};
struct CMSG_RECEIVE_FANS_REWARD {
    uint16_t length = 0, id = 1069;
    uint8_t rewardIndex = 0;
};
struct CMSG_RECEIVE_CITY_LV_REWARD {
    uint16_t length = 0, id = 1070;
    uint8_t rewardIndex = 0;
};
struct CMSG_RECEIVE_CITY_FUND_REWARD {
    uint16_t length = 0, id = 1071;
    uint8_t rewardIndex = 0;
};
struct CMSG_RECEIVE_SIGN_ACTIVITY {
    uint16_t length = 0, id = 1072;
};
struct CMSG_ARMY_LOSS_REWARD_REQUEST {
    uint16_t length = 0, id = 1073;
};
struct CMSG_ARMY_LOSS_REWARD_RETURN {
    uint16_t length = 0, id = 1074;
    List32<RewardPair> rewards;
};
struct CMSG_SYNC_VEC_EXTRAATTR {
    uint16_t length = 0, id = 1075;
    List32<ExtraAttributeValue> extraAttributes;
};
struct CMSG_BUY_ALIEN_REWARD_TIMES_REQUEST {
    uint16_t length = 0, id = 1076;
};
struct CMSG_BUY_ALIEN_REWARD_TIMES_RETURN {
    uint16_t length = 0, id = 1077;
    uint8_t result = 0; // 0: success
};
struct CMSG_BUY_MOBILIZATION_TASK_TIMES_REQUEST {
    uint16_t length = 0, id = 1078;
};
struct CMSG_BUY_MOBILIZATION_TASK_TIMES_RETURN {
    uint16_t length = 0, id = 1079;
    uint8_t result = 0;
};
struct CMSG_COMPLETE_GUIDE_REQUEST {
    uint16_t length = 0, id = 1080;
    uint32_t guideId = 0;
    uint8_t guideFlag = 0;
};
struct CMSG_SYN_ALL_COMPLETE_GUIDE {
    uint16_t length = 0, id = 1081;
    std::vector<int32_t> guideIds;
};
struct CMSG_RECEIVE_REWARD_REQUEST { // the beginner's sign-in, like 1083 and 1084
    uint16_t length = 0, id = 1082;
};
struct CMSG_RECEIVE_REWARD_RETURN {
    uint16_t length = 0, id = 1083;
    int64_t signValue = 0;
    uint8_t signCount = 0, success = 0;
};
struct CMSG_REWARD_INFO {
    uint16_t length = 0, id = 1084;
    List8<RewardPair> rewards;
};
struct CMSG_WEEK_SHARE_REWARD_REQUEST {
    uint16_t length = 0, id = 1085;
};
struct CMSG_FIXED_TIME_REQUEST {
    uint16_t length = 0, id = 1086;
    uint8_t fixedTimeId = 0;
};
struct CMSG_FIXED_TIME_RETURN {
    uint16_t length = 0, id = 1087;
    uint8_t fixedTimeId = 0, result = 0;
};
struct CMSG_DAILY_VIP_REWARD_REQUEST {
    uint16_t length = 0, id = 1088;
};
struct CMSG_HOLY_PLACE_TIMES_CD_END {
    uint16_t length = 0, id = 1089;
};
struct CMSG_WORLD_BOSS_TIMES_CD_END {
    uint16_t length = 0, id = 1090;
};
struct CMSG_MICROPAYMENT_DAILY_REWARD_REQUEST {
    uint16_t length = 0, id = 1091;
};
struct CMSG_MICROPAYMENT_DAILY_REWARD_RETURN {
    uint16_t length = 0, id = 1092;
    uint8_t result = 0;
};

/*
 * Carries both sides of a capture: the captor's prisoners with ransom, release, execution and
 * punishment, and the state of the player's own lord. Most actions of the player are a request
 * followed by a RETURN with a result, and the BE_ messages tell the other side what happened to
 * it. Prisoner and reward records have two layouts: the plain one in lists, and wireNew where a
 * single record is announced. A change to such a record therefore has to be checked against both.
 */
#pragma once
#include "Protocol/Message.h"

// 4050-4087: lords that are captured, their ransom, and what prisoners suffer

// A prisoner.
struct LordCathInfo {
    int64_t playerId = 0, startTime = 0, endTime = 0; // of his state
    int64_t ransomFood = 0, ransomWood = 0, ransomIron = 0;
    uint8_t level = 0;
    int32_t headId = 0;
    // Starts as 2, so a record that nobody has filled in counts as executed, not as imprisoned.
    uint8_t state = 2; // 1 imprisoned, 2 executed: a slave
    std::string leagueShortName, name;
    // Besides dropping the ransom this puts name before leagueShortName, the reverse of the
    // declaration. Both are strings, so a mix-up would compile and merely swap the texts. After
    // reading in this form the ransom fields still hold what they held before, 0 in a new record.
    void wireNew(auto& w) // without a ransom
    {
        w(playerId, startTime, endTime, level, headId, state, name, leagueShortName);
    }
};
struct LordBeRewardInfo { // a reward on somebody's head
    int64_t playerId = 0, food = 0, wood = 0, iron = 0;
    std::string leagueShortName, name;
    // Holds the same fields as the struct, but name comes before leagueShortName, so it can't be
    // replaced by the declared order.
    void wireNew(auto& w) { w(playerId, food, wood, iron, name, leagueShortName); }
};
struct PunishRecord { // what the player did to a slave
    int64_t time = 0;
    int32_t punishId = 0, itemId = 0, itemCount = 0;
    std::string slaveName;
};
struct BePunishRecord { // what the player's own lord suffered; shown as a mail
    int64_t recordId = 0, time = 0;
    int32_t punishId = 0;
    // Test the bit and not the whole value: 3 also means read, since 3 & 1 is 1.
    uint8_t mailFlags = 0; // bit 0: read
    std::string holderName;
};

struct CMSG_LORD_CATCH_BASE_SYN { // the player's own lord
    uint16_t length = 0, id = 4050;
    int64_t ransomFood = 0, ransomWood = 0, ransomIron = 0;
    int64_t rewardFood = 0, rewardWood = 0, rewardIron = 0; // on the captor's head
    int64_t startTime = 0, endTime = 0;                     // of the state
    int64_t captorId = 0;
    // Selects what startTime and endTime stand for: with 3 they span the way home, with 1 the
    // captivity.
    uint8_t state = 0; // 0 at home, 1 captured, 2 executed, 3 on his way home
    int64_t lastRewardTime = 0;
};
struct CMSG_LORD_CATCH_INFO_REQUEST {
    uint16_t length = 0, id = 4051;
};
struct CMSG_LORD_CATCH_INFO_RETURN {
    uint16_t length = 0, id = 4052;
    std::vector<LordCathInfo> prisoners;
};
struct CMSG_LORD_BEREWARD_INFO_REQUEST {
    uint16_t length = 0, id = 4053;
    int64_t targetId = 0;
};
struct CMSG_LORD_BEREWARD_INFO_RETURN {
    uint16_t length = 0, id = 4054;
    std::vector<LordBeRewardInfo> offers;
};
struct CMSG_LORD_SET_RANSOM_REQUEST {
    uint16_t length = 0, id = 4055;
    int64_t playerId = 0, food = 0, wood = 0, iron = 0;
};
struct CMSG_LORD_SET_RANSOM_RETURN {
    uint16_t length = 0, id = 4056;
    int64_t playerId = 0, food = 0, wood = 0, iron = 0;
    // The hero soul answers use 1 for success, so a result check can't be shared between the two.
    uint8_t result = 0; // 0: done, like in all answers about lords
};
// Carries no amount, so the payer can't state one here; the sums are those of the ransom fields in
// 4050 and 4078.
struct CMSG_LORD_PAY_RANSOM_REQUEST {
    uint16_t length = 0, id = 4057;
};
struct CMSG_LORD_PAY_RANSOM_RETURN {
    uint16_t length = 0, id = 4058;
    uint8_t result = 0;
};
struct CMSG_LORD_REWARD_LORD_REQUEST {
    uint16_t length = 0, id = 4059;
    int64_t captorId = 0, food = 0, wood = 0, iron = 0;
    uint8_t tellAll = 0, tellLeague = 0;
};
struct CMSG_LORD_REWARD_LORD_RETURN {
    uint16_t length = 0, id = 4060;
    int64_t captorId = 0, food = 0, wood = 0, iron = 0;
    uint8_t result = 0;
    int64_t time = 0;
};
struct CMSG_LORD_RELEASE_LORD_REQUEST {
    uint16_t length = 0, id = 4061;
    int64_t playerId = 0;
};
struct CMSG_LORD_RELEASE_LORD_RETURN {
    uint16_t length = 0, id = 4062;
    int64_t playerId = 0;
    uint8_t result = 0;
};
struct CMSG_LORD_EXECUTE_LORD_REQUEST {
    uint16_t length = 0, id = 4063;
    int64_t playerId = 0;
};
struct CMSG_LORD_EXECUTE_LORD_RETURN {
    uint16_t length = 0, id = 4064;
    int64_t playerId = 0;
    uint8_t result = 0;
};
struct CMSG_LORD_BACK_LORD_REQUEST { // home at once, for gold
    uint16_t length = 0, id = 4065;
};
struct CMSG_LORD_BACK_LORD_RETURN {
    uint16_t length = 0, id = 4066;
    uint8_t result = 0;
};
struct CMSG_LORD_CATCHER_INFO_REQUEST {
    uint16_t length = 0, id = 4067;
};
// Describes the captor with the same six fields in the same order as 4071, but without his id and
// the times.
struct CMSG_LORD_CATCHER_INFO_RETURN {
    uint16_t length = 0, id = 4068;
    int32_t headId = 0;
    uint8_t level = 0;
    int16_t tileX = 0, tileY = 0;
    std::string name, leagueShortName;
};
// Names no prisoner, so the receiver can't tell from this message alone whose time is over.
struct CMSG_LORD_CATCH_USER_TIME_OVER {
    uint16_t length = 0, id = 4069;
};
struct CMSG_LORD_SELF_STATUS_TIME_OVER {
    uint16_t length = 0, id = 4070;
    // Must not be stored as the present state: 3 says that the way home is over, not that it
    // begins.
    uint8_t state = 0; // the one that ended
};
struct CMSG_LORD_BE_CATCH {
    uint16_t length = 0, id = 4071;
    int64_t captorId = 0;
    int32_t headId = 0;
    uint8_t level = 0;
    int16_t tileX = 0, tileY = 0;
    std::string name, leagueShortName;
    int64_t startTime = 0, endTime = 0;
};
struct CMSG_LORD_CATCH_LORD {
    uint16_t length = 0, id = 4072;
    LordCathInfo prisoner;
    // Passes length and id itself, because a message with its own wire method has to lay out its
    // head too; then the prisoner follows in the form without ransom.
    void wire(auto& w) { w(length, id), prisoner.wireNew(w); }
};
struct CMSG_LORD_BE_REWARD {
    uint16_t length = 0, id = 4073;
    LordBeRewardInfo offer;
    void wire(auto& w) { w(length, id), offer.wireNew(w); }
};
struct CMSG_LORD_BE_RELEASE {
    uint16_t length = 0, id = 4074;
    int64_t startTime = 0, endTime = 0; // of his way home
};
struct CMSG_LORD_BE_EXECUTE {
    uint16_t length = 0, id = 4075;
};
struct CMSG_LORD_BE_DEFEAT {
    uint16_t length = 0, id = 4076;
};
struct CMSG_LORD_BE_PAY_RANSOM {
    uint16_t length = 0, id = 4077;
    int64_t playerId = 0;
};
// Names no player, unlike 4056, which tells the captor's side whose ransom was set.
struct CMSG_LORD_UPDATE_RANSOM {
    uint16_t length = 0, id = 4078;
    int64_t food = 0, wood = 0, iron = 0;
};
struct CMSG_LORD_CATCH_USE_KEY_ITEM {
    uint16_t length = 0, id = 4079;
};
struct CMSG_LORD_CATCH_USE_KEY_ITEM_RETURN {
    uint16_t length = 0, id = 4080;
    uint8_t result = 0;
    int64_t startTime = 0, endTime = 0; // of his way home
};
struct CMSG_LORD_ESCAPE {
    uint16_t length = 0, id = 4081;
    int64_t playerId = 0;
    std::string text1, text2;
};
struct CMSG_LORD_PUNISH_INFO {
    uint16_t length = 0, id = 4082;
    List32<PunishRecord> records;
    // The records name slaves by text only, so ids have to be looked up here. As a set it holds an
    // id once, however often it is added.
    std::set<int64_t> punishedToday;
};
struct CMSG_LORD_BE_PUNISH_RECORD_INFO {
    uint16_t length = 0, id = 4083;
    List32<BePunishRecord> records;
};
// Asks for no particular punishment; which one it was, and the item with its count, stand in the
// answer.
struct CMSG_LORD_PUNISH_REQUEST {
    uint16_t length = 0, id = 4084;
    int64_t playerId = 0;
};
struct CMSG_LORD_PUNISH_RETURN {
    uint16_t length = 0, id = 4085;
    int64_t playerId = 0;
    int32_t punishId = 0, itemId = 0, itemCount = 0;
    uint8_t extraFlag = 0;
};
struct CMSG_LORD_SET_BE_PUNISH_FLAG { // the mails are read
    uint16_t length = 0, id = 4086;
    // Refers to BePunishRecord::recordId. No flag value is sent, so this message can only mark
    // mails as read, not as unread.
    Ruled<std::vector<int64_t>, ListRule{.countWidth = 4, .readLimit = 1000}> recordIds;
};
struct CMSG_LORD_DEL_BE_PUNISH_MAIL {
    uint16_t length = 0, id = 4087;
    Ruled<std::vector<int64_t>, ListRule{.countWidth = 4, .readLimit = 1000}> recordIds;
};

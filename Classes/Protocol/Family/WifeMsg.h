/*
 * Describes what the client and the server tell each other about the wives. 4150 brings the whole
 * state, with one WifeInfo for each wife, and 4201 adds a single new wife in a shorter form. The
 * rest are mostly pairs of request and reply, in which the reply carries new values under the
 * names they have in WifeInfo, so that they can be stored there, along with gains and rewards. The
 * mini-games share this pattern, but the card game spreads over several messages and gets its
 * outcome in 4192.
 */
#pragma once
#include "Protocol/Codec.h"
#include "Protocol/Elements.h"

// 4150-4212: the wives, their favour, dates, schedules and mini-games

struct WifeDialogInfo {
    int32_t dialogId = 0;
    int64_t time = 0; // from when it can be answered
};
struct WifeCompleteDateInfo {
    int32_t resultId = 0;
    int64_t time = 0;
};
struct WifeAchievementInfo {
    uint8_t achievementId = 0, stageId = 0;
};
// The group has a time of its own, apart from the time in each of its dialogs.
struct WifeRandomDialogInfo {
    int32_t wifeId = 0;
    int64_t time = 0;
    std::vector<WifeDialogInfo> dialogs;
};
struct WifeInfo {
    int32_t wifeId = 0, impressionLevel = 0, impressionValue = 0, todayImpression = 0;
    int32_t touchValue = 0, dateCountFree = 0, dateCountBought = 0, dailyValue = 0, todayTouchCount = 0;
    // Sets, so an id is held once, while answeredDialogIds below is a vector and would keep a
    // repeated id.
    std::set<int32_t> dailyAwardIds, reservedIds;
    std::vector<int32_t> answeredDialogIds; // today
    std::vector<WifeDialogInfo> dailyDialogs;
    std::vector<WifeCompleteDateInfo> completeDates;
    // Keyed by time slot, so a slot has at most one scene; storing another scene for the slot
    // replaces the first. 4176 names a single slot and scene.
    std::map<uint8_t, uint8_t> curSchedule, nextSchedule; // time slot, scene
    std::map<uint8_t, int32_t> playCounts;                // by schedule type
    int32_t appearanceId = 0;
    // Holds bytes, while appearanceId and the messages 4197 to 4200 use int32_t. Ids must stay
    // within 0 to 255 to be found here: 256 would turn into 0.
    std::set<uint8_t> unlockedAppearances;
    int32_t reservedValue1 = 0, reservedValue2 = 0;
    // These totals and gameCounts stand last because wireNew stops before them. After 4201 they
    // are 0 and empty.
    int32_t answeredDialogTotal = 0, cardWinCount = 0, dateDoneCount = 0, touchTotal = 0;
    std::map<uint8_t, int32_t> gameCounts; // by kind of game

    void wireNew(auto& w) // a new wife has no totals yet
    {
        // Repeats by hand the members from wifeId to reservedValue2 in the order of their
        // declaration. A member added among them must be added here too, or 4150 and 4201 will
        // differ in more than the totals.
        w(wifeId, impressionLevel, impressionValue, todayImpression, touchValue, dateCountFree,
          dateCountBought, dailyValue, todayTouchCount, dailyAwardIds, reservedIds, answeredDialogIds,
          dailyDialogs, completeDates, curSchedule, nextSchedule, playCounts, appearanceId,
          unlockedAppearances, reservedValue1, reservedValue2);
    }
};

struct CMSG_SYNC_WIFE_INFO {
    uint16_t length = 0, id = 4150;
    std::vector<WifeInfo> wives;
    int64_t doteEndTime = 0, seedId = 0;
    std::vector<WifeAchievementInfo> achievements;
    // Comes again in 4203 and 4205, each time together with playGameLock, so the two should be
    // updated as a pair.
    int64_t nextScheduleTime = 0;
    // Signed, as zones west of UTC are negative: -5 is five hours west. No real zone is 127 hours
    // off, so that value can't be mistaken for one. It must be tested before any reckoning with
    // the offset.
    int8_t timeZone = 0; // hours east of UTC; 127: the server does not know it
    uint8_t playGameLock = 0;
    // Of these counters huntExtraCount also arrives alone, in 4212.
    int32_t huntFreeUsed = 0, huntCountTotal = 0, huntScoreSum = 0, huntBestScore = 0, huntExtraCount = 0,
            huntCountReward = 0;
};
struct CMSG_WIFE_TOUCH_REQUEST {
    uint16_t length = 0, id = 4151;
    int32_t wifeId = 0, touchPart = 0;
};
struct CMSG_WIFE_TOUCH_RETURN {
    uint16_t length = 0, id = 4152;
    int32_t wifeId = 0, ignoredValue = 0;
    // impressionValue and impressionLevel have their counterparts in WifeInfo, impressionGain has
    // none. Store the first two as they come; adding the gain on top would count it twice.
    int32_t impressionGain = 0, impressionValue = 0, impressionLevel = 0, touchValue = 0;
};
struct CMSG_WIFE_ANSWER_REQUEST {
    uint16_t length = 0, id = 4153;
    int32_t wifeId = 0, dialogId = 0, answer = 0;
};
struct CMSG_WIFE_ANSWER_RETURN {
    uint16_t length = 0, id = 4154;
    int32_t wifeId = 0, dialogId = 0, ignoredValue = 0;
    int32_t impressionGain = 0, impressionValue = 0, impressionLevel = 0;
    List32<NumberValue> rewards;
};
struct CMSG_WIFE_SEND_GIFT_REQUEST {
    uint16_t length = 0, id = 4155;
    int32_t wifeId = 0, itemId = 0, count = 0;
};
struct CMSG_WIFE_SEND_GIFT_RETURN {
    uint16_t length = 0, id = 4156;
    int32_t wifeId = 0, impressionGain = 0, impressionValue = 0, impressionLevel = 0;
};
struct CMSG_WIFE_GET_DAILY_AWARD_REQUEST {
    uint16_t length = 0, id = 4157;
    int32_t wifeId = 0, awardId = 0;
};
struct CMSG_WIFE_GET_DAILY_AWARD_RETURN {
    uint16_t length = 0, id = 4158;
    int32_t wifeId = 0, awardId = 0;
    List32<NumberValue> rewards;
};
// A date is a chain of 4159 and 4160: the first request has the choice 0, and the reply names the
// appointment that the next request answers, until the date is over.
struct CMSG_WIFE_DATE_ANSWER_REQUEST {
    uint16_t length = 0, id = 4159;
    int32_t wifeId = 0, appointmentId = 0, choice = 0; // 0: the date begins
    int32_t dateUniqueId = 0;
    uint8_t flag = 0;
};
struct CMSG_WIFE_DATE_ANSWER_RETURN {
    uint16_t length = 0, id = 4160;
    int32_t wifeId = 0, ignoredValue1 = 0, ignoredValue2 = 0;
    int32_t nextAppointmentId = 0, resultId = 0; // 0: the date is over
    List32<NumberValue> rewards;
    int32_t ignoredValue3 = 0;
};
struct CMSG_WIFE_ADD_DATE_TIME_REQUEST {
    uint16_t length = 0, id = 4161;
    int32_t wifeId = 0, itemId = 0, count = 0;
};
struct CMSG_WIFE_ADD_DATE_TIME_BY_GOLD_REQUEST {
    uint16_t length = 0, id = 4162;
    int32_t wifeId = 0, itemId = 0, count = 0;
};
// The one reply declared here for both 4161 and 4162, and it doesn't tell which of them it
// answers. It carries the two counts under their names in WifeInfo.
struct CMSG_WIFE_ADD_DATE_TIME_RETURN {
    uint16_t length = 0, id = 4163;
    int32_t wifeId = 0, dateCountFree = 0, dateCountBought = 0;
};
struct CMSG_WIFE_GET_ACHIEVEMENT_AWARD_REQUEST {
    uint16_t length = 0, id = 4164;
    uint8_t achievementId = 0, stageId = 0;
};
struct CMSG_WIFE_GET_ACHIEVEMENT_AWARD_RETURN {
    uint16_t length = 0, id = 4165;
    uint8_t achievementId = 0, stageId = 0;
    List32<NumberValue> rewards;
};
struct CMSG_WIFE_DOTE_REQUEST {
    uint16_t length = 0, id = 4166;
    int32_t value = 0;
};
struct CMSG_WIFE_DOTE_RETURN {
    uint16_t length = 0, id = 4167;
    // value5 starts at 1, so a freshly made reply is not all zeros.
    int32_t value1 = 0, value2 = 0, value3 = 0, value4 = 0, value5 = 1;
    int64_t value6 = 0;
    List32<NumberValue> rewards;
};
struct CMSG_WIFE_DOTE_ACCELERATE_REQUEST {
    uint16_t length = 0, id = 4168;
    int32_t itemId = 0, count = 0;
};
struct CMSG_WIFE_DOTE_ACCELERATE_RETURN {
    uint16_t length = 0, id = 4169;
    int64_t value = 0;
};
struct CMSG_WIFE_DOTE_GOLD_ACCELERATE_REQUEST {
    uint16_t length = 0, id = 4170;
};
struct CMSG_WIFE_GET_RANDOM_DIALOGUE_REQUEST {
    uint16_t length = 0, id = 4171;
    int32_t wifeId = 0;
};
struct CMSG_WIFE_GET_RANDOM_DIALOGUE_RETURN {
    uint16_t length = 0, id = 4172;
    int32_t ignoredValue = 0;
    // The request asks for one wife, but the reply is a list in which each entry names its own
    // wifeId, so go by that and not by the wife that was asked for.
    std::vector<WifeRandomDialogInfo> offers;
};
struct CMSG_WIFE_QUICK_FINISH_DATE_REQUEST {
    uint16_t length = 0, id = 4173;
    int32_t wifeId = 0, appointmentId = 0, count = 0;
};
struct CMSG_WIFE_QUICK_FINISH_DATE_RETURN {
    uint16_t length = 0, id = 4174;
    int32_t wifeId = 0;
    // A std::vector, where the other reward lists among the wife messages are List32. The type is
    // part of the message's layout, so don't align it with the others.
    std::vector<NumberValue> rewards;
};
struct CMSG_WIFE_MODIFY_SCHEDULE_REQUEST {
    uint16_t length = 0, id = 4175;
    int32_t wifeId = 0;
    uint8_t timeSlot = 0, scene = 0;
};
struct CMSG_WIFE_MODIFY_SCHEDULE_RETURN {
    uint16_t length = 0, id = 4176;
    int32_t wifeId = 0;
    uint8_t timeSlot = 0, scene = 0;
};
struct CMSG_WIFE_GOLD_ADD_COUNT_REQUEST {
    uint16_t length = 0, id = 4179;
    int32_t wifeId = 0;
    uint8_t scheduleType = 0;
};
// Brings no count, only the wife and the schedule type. A receiver that shows playCounts has to
// adjust its own copy.
struct CMSG_WIFE_GOLD_ADD_COUNT_RETURN {
    uint16_t length = 0, id = 4180;
    int32_t wifeId = 0;
    uint8_t scheduleType = 0;
};
struct CMSG_WIFE_START_GAME_REQUEST {
    uint16_t length = 0, id = 4181;
    int32_t wifeId = 0;
    uint8_t scheduleType = 0;
};
struct CMSG_WIFE_START_GAME_RETURN {
    uint16_t length = 0, id = 4182;
    int32_t wifeId = 0;
    uint8_t scheduleType = 0;
};
struct CMSG_WIFE_WATERING_REQUEST {
    uint16_t length = 0, id = 4183;
    int32_t wifeId = 0;
};
struct CMSG_WIFE_WATERING_RETURN {
    uint16_t length = 0, id = 4184;
    int32_t wifeId = 0, impressionGain = 0, impressionValue = 0, impressionLevel = 0;
    // The two lists come one after the other and stay apart. 4186, 4192 and 4196 do the same,
    // while 4194 has only the first.
    List32<NumberValue> rewards, extraRewards;
};
struct CMSG_WIFE_PRICK_BUBBLE_NUM_REQUEST {
    uint16_t length = 0, id = 4185;
    int32_t wifeId = 0, count = 0;
};
struct CMSG_WIFE_PRICK_BUBBLE_NUM_RETURN {
    uint16_t length = 0, id = 4186;
    int32_t wifeId = 0, impressionGain = 0, impressionValue = 0, impressionLevel = 0;
    List32<NumberValue> rewards, extraRewards;
};
struct CMSG_WIFE_GENERATE_CARD_REQUEST {
    uint16_t length = 0, id = 4187;
    int32_t value = 0;
};
struct CMSG_WIFE_GENERATE_CARD_RETURN {
    uint16_t length = 0, id = 4188;
    int32_t value = 0;
};
struct CMSG_WIFE_CHOOSE_CARD_REQUEST {
    uint16_t length = 0, id = 4189;
    int32_t wifeId = 0;
    uint8_t card = 0, turn = 0; // position from 0; 0: the player's turn, 1: the wife's
};
struct CMSG_WIFE_CHOOSE_CARD_RETURN {
    uint16_t length = 0, id = 4190;
    int32_t ignoredValue = 0;
    // gameOver says no more than that the game has ended; who won and what it brings is in 4192.
    uint8_t card = 0, turn = 0, gameOver = 0;
};
struct CMSG_WIFE_CHOOSE_CARD_TIMEOUT_REQUEST {
    uint16_t length = 0, id = 4191;
    int32_t wifeId = 0;
};
struct CMSG_WIFE_CARD_FINISH_RETURN {
    uint16_t length = 0, id = 4192;
    int32_t wifeId = 0, impressionGain = 0, impressionValue = 0, impressionLevel = 0;
    List32<NumberValue> rewards, extraRewards;
    // Two separate values mean a win, so test for both: a test for nonzero would also take 2 and 3
    // for wins.
    uint8_t result = 0; // 1 and 4: won
};
struct CMSG_WIFE_DINING_ROOM_NUM_REQUEST {
    uint16_t length = 0, id = 4193;
    int32_t wifeId = 0, count = 0;
};
struct CMSG_WIFE_DINING_ROOM_NUM_RETURN {
    uint16_t length = 0, id = 4194;
    int32_t wifeId = 0, impressionGain = 0, impressionValue = 0, impressionLevel = 0;
    List32<NumberValue> rewards;
};
struct CMSG_WIFE_BEDROOM_NUM_REQUEST {
    uint16_t length = 0, id = 4195;
    int32_t wifeId = 0, count = 0;
};
struct CMSG_WIFE_BEDROOM_NUM_RETURN {
    uint16_t length = 0, id = 4196;
    int32_t wifeId = 0, impressionGain = 0, impressionValue = 0, impressionLevel = 0;
    List32<NumberValue> rewards, extraRewards;
};
struct CMSG_WIFE_CHANGE_APPEARANCE_REQUEST {
    uint16_t length = 0, id = 4197;
    int32_t wifeId = 0, appearanceId = 0;
};
struct CMSG_WIFE_CHANGE_APPEARANCE_RETURN {
    uint16_t length = 0, id = 4198;
    int32_t wifeId = 0, appearanceId = 0;
};
struct CMSG_WIFE_UNLOCK_APPEARANCE_REQUEST {
    uint16_t length = 0, id = 4199;
    int32_t wifeId = 0, appearanceId = 0;
};
struct CMSG_WIFE_UNLOCK_APPEARANCE_RETURN {
    uint16_t length = 0, id = 4200;
    int32_t wifeId = 0, appearanceId = 0;
};
struct CMSG_SYNC_NEW_WIFE_INFO {
    uint16_t length = 0, id = 4201;
    WifeInfo wife;
    // Uses the short form of the wife, since reading the totals here would run past what the
    // message holds.
    void wire(auto& w)
    {
        w(length, id);
        wife.wireNew(w);
    }
};
struct CMSG_WIFE_CLIENT_OFFSET_TIME_REQUEST {
    uint16_t length = 0, id = 4202;
    int8_t timeZone = 0;
};
struct CMSG_WIFE_CLIENT_OFFSET_TIME_RETURN {
    uint16_t length = 0, id = 4203;
    int8_t timeZone = 0;
    // The new offset can move the schedule, so the next time and the lock come with it, as in
    // 4150.
    int64_t nextScheduleTime = 0;
    uint8_t playGameLock = 0;
};
struct CMSG_WIFE_REFRESH_SCHEDULE_REQUEST {
    uint16_t length = 0, id = 4204;
};
struct CMSG_WIFE_REFRESH_SCHEDULE_RETURN {
    uint16_t length = 0, id = 4205;
    int64_t nextScheduleTime = 0;
    uint8_t playGameLock = 0;
};
struct CMSG_WIFE_HUNTING_REQUEST {
    uint16_t length = 0, id = 4206;
    int32_t wifeId = 0;
};
struct CMSG_WIFE_HUNTING_RETURN {
    uint16_t length = 0, id = 4207;
    int32_t ignoredValue = 0;
};
struct CMSG_WIFE_HUNTING_RESULT_REQUEST {
    uint16_t length = 0, id = 4208;
    // Stands between the header and the results of the hunt. The five values after it must keep
    // their place and order.
    SealedBody codec;
    int32_t wifeId = 0, plainHits = 0, score = 0, impression = 0, bonusPickups = 0;
};
struct CMSG_WIFE_HUNTING_RESULT_RETURN {
    uint16_t length = 0, id = 4209;
    int32_t wifeId = 0, impressionGain = 0, impressionValue = 0, impressionLevel = 0;
    int32_t shownValue = 0, huntScore = 0;
    List32<NumberValue> rewards;
};
// Has the same members as 4179 but its own id and its own reply, 4211, so a handler for one
// doesn't serve the other.
struct CMSG_WIFE_GOLD_ADD_COUNT_NEW_REQUEST {
    uint16_t length = 0, id = 4210;
    int32_t wifeId = 0;
    uint8_t scheduleType = 0;
};
struct CMSG_WIFE_GOLD_ADD_COUNT_NEW_RETURN {
    uint16_t length = 0, id = 4211;
    int32_t wifeId = 0;
    uint8_t scheduleType = 0;
};
struct CMSG_SYNC_WIFE_ADD_HUNT_COUNT {
    uint16_t length = 0, id = 4212;
    // Named like the counter in 4150, the one hunt value that this message brings up to date.
    int32_t huntExtraCount = 0;
};

/*
 * Carries the league's task board and each player's part in it. A player reads the board with
 * 2704, takes a task with 2714, and ends it with 2716 or 2719. Between those, the sync messages
 * 2721 to 2724 report single changes to the board or to the player's own task, so the whole list
 * need not be asked for again. Rewards are chosen by level from the lists in 2711.
 */
#pragma once
#include "Protocol/Elements.h"

// 2700-2724: the league's common task board

struct MobilizationTaskSimple {
    int32_t taskId = 0;
    // Passes right behind the 4 bytes of taskId, so a row takes 4 + 8 = 12 bytes, though alignment
    // may make it 16 in memory.
    int64_t refreshTime = 0; // 0: can be taken; else deleted, and refilled at this time
};
struct MobilizationActionRankRecord {
    int32_t rank = 0, serverId = 0;
    int64_t score = 0;
    std::string leagueName, leagueShortName;
};
struct MobilizationContributeData {
    int64_t playerId = 0, score = 0;
    int32_t times = 0;
};

struct CMSG_QUERY_MOBILIZATION_ACTION {
    uint16_t length = 0, id = 2700;
};
struct CMSG_SYNC_MOBILIZATION_ACTION {
    uint16_t length = 0, id = 2701;
    int32_t activityId = 0;
    int64_t firstRoundTime = 0, endTime = 0;
    int32_t roundDuration = 0, roundInterval = 0;
    int64_t extraTime = 0;
};
struct CMSG_MOBILIZATION_ACTION_STATUS_REQUEST {
    uint16_t length = 0, id = 2702;
};
struct CMSG_MOBILIZATION_ACTION_STATUS_RETURN {
    uint16_t length = 0, id = 2703;
    int64_t leagueScore = 0;
};
struct CMSG_MOBILIZATION_ACTION_TASK_INFO_REQUEST {
    uint16_t length = 0, id = 2704;
};
struct CMSG_MOBILIZATION_ACTION_TASK_INFO_RETURN {
    uint16_t length = 0, id = 2705;
    int64_t leagueScore = 0;
    int32_t taskId = 0; // 0: none
    // Takes 4 bytes here but 8 in 2723 and 2724; giving them one type would shift every field
    // behind it.
    int32_t progress = 0;
    int64_t taskEndTime = 0;
    uint8_t leagueLevel = 0;
    bool joined = false, rewardAvailable = false;
    std::vector<MobilizationTaskSimple> tasks;
};
struct CMSG_MOBILIZATION_ACTION_RANK_INFO_REQUEST {
    uint16_t length = 0, id = 2706;
    int32_t history = 0; // 1: of the past event
};
struct CMSG_MOBILIZATION_ACTION_RANK_INFO_RETURN {
    uint16_t length = 0, id = 2707;
    // Repeats the request's value, which tells an answer about the past event from one about the
    // current event when both were asked for.
    int32_t history = 0;
    std::vector<MobilizationActionRankRecord> ranks;
};
struct CMSG_MOBILIZATION_CONTRIBUTE_INFO_REQUEST {
    uint16_t length = 0, id = 2708;
    int32_t history = 0; // 1: of the past event
};
struct CMSG_MOBILIZATION_CONTRIBUTE_INFO_RETURN {
    uint16_t length = 0, id = 2709;
    int32_t history = 0;
    std::vector<MobilizationContributeData> contributions;
};
struct CMSG_MOBILIZATION_REWARD_CONFIG_REQUEST {
    uint16_t length = 0, id = 2710;
};
struct CMSG_MOBILIZATION_REWARD_CONFIG_RETURN {
    uint16_t length = 0, id = 2711;
    // A std::map goes through its levels in ascending order, whatever order they were put in.
    std::map<uint8_t, std::vector<NumberValue>> rewards; // to choose from, by reward level
};
struct CMSG_MOBILIZATION_GET_REWARD_REQUEST {
    uint16_t length = 0, id = 2712;
    List1000<uint8_t> choices; // the chosen index of each level
};
struct CMSG_MOBILIZATION_GET_REWARD_RETURN {
    uint16_t length = 0, id = 2713;
    uint8_t result = 0; // 0: done
};
struct CMSG_MOBILIZATION_GET_TASK_REQUEST {
    uint16_t length = 0, id = 2714;
    int32_t taskId = 0;
};
struct CMSG_MOBILIZATION_GET_TASK_RETURN {
    uint16_t length = 0, id = 2715;
    uint8_t result = 0; // 0: done
    int32_t taskId = 0;
    int64_t taskEndTime = 0;
};
struct CMSG_MOBILIZATION_GIVE_UP_TASK_REQUEST {
    uint16_t length = 0, id = 2716;
    int32_t taskId = 0;
};
struct CMSG_MOBILIZATION_GIVE_UP_TASK_RETURN {
    uint16_t length = 0, id = 2717;
    uint8_t result = 0; // 0: done
    int32_t taskId = 0;
};
// Has no return message of its own in this group; a deletion is told by 2721, along with the time
// of the refill.
struct CMSG_MOBILIZATION_DELETE_TASK_REQUEST {
    uint16_t length = 0, id = 2718;
    int32_t taskId = 0;
};
struct CMSG_MOBILIZATION_FINISH_TASK_REQUEST {
    uint16_t length = 0, id = 2719;
    int32_t taskId = 0;
};
struct CMSG_MOBILIZATION_FINISH_TASK_RETURN {
    uint16_t length = 0, id = 2720;
    uint8_t result = 0; // 0: done
    int32_t taskId = 0;
    int64_t personalScore = 0, leagueScore = 0;
};
struct CMSG_SYNC_MOBILIZATION_TASK_DELETE {
    uint16_t length = 0, id = 2721;
    int32_t taskId = 0;
    // Together with taskId this is the same pair as a MobilizationTaskSimple, enough to update
    // that one row of the board.
    int64_t refreshTime = 0;
};
struct CMSG_SYNC_MOBILIZATION_TASK_REFRESH {
    uint16_t length = 0, id = 2722;
    int32_t taskId = 0;
};
struct CMSG_SYNC_MOBILIZATION_MY_TASK {
    uint16_t length = 0, id = 2723;
    // Kept apart from taskId, because a player can have joined and hold no task: true with taskId
    // 0.
    bool joined = false;
    int32_t taskId = 0; // 0: none
    int64_t progress = 0, taskEndTime = 0;
};
struct CMSG_SYNC_MOBILIZATION_UPDATE_MY_TASK {
    uint16_t length = 0, id = 2724;
    int32_t taskId = 0; // 0: none any more
    // Neither joined nor taskEndTime comes along, so both keep the values from 2723 or 2705.
    int64_t progress = 0;
};

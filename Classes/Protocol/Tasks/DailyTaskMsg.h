/*
 * Progress and score of the day's tasks, first as a whole in 750 and then one task at a time in
 * 751, with a request and return for the score boxes.
 */
#pragma once
#include "Protocol/Message.h"

// 750-754: the tasks of the day and the boxes that their score opens

struct DailyTasksData {
    uint32_t taskId = 0;
    int32_t progress = 0;
};

struct CMSG_SYN_DAILY_TASKS {
    uint16_t length = 0, id = 750;
    int32_t receivedBoxMask = 0, activityScore = 0;
    int64_t refreshTime = 0;
    std::vector<DailyTasksData> tasks;
};
struct CMSG_UPDATE_ONE_DAILY_TASKS {
    uint16_t length = 0, id = 751;
    uint32_t taskId = 0;
    int32_t progress = 0;
    // Wider than the int32_t score in 750, so storing both in one place needs a conversion.
    int64_t activityScore = 0;
};
struct CMSG_DAILY_TASKS_REWARD_REQUEST {
    uint16_t length = 0, id = 752;
    // Boxes count from 1 here: box 1 is 1 and box 3 is 4.
    int32_t boxMask = 0; // 1 << (box - 1)
};
struct CMSG_DAILY_TASKS_REWARD_RETURN {
    uint16_t length = 0, id = 753;
    int32_t boxMask = 0; // 1 << (box - 1)
    uint8_t result = 1;  // 0: received
};
struct CMSG_DAILY_TASKS_FACEBOOK_SHARE {
    uint16_t length = 0, id = 754;
};

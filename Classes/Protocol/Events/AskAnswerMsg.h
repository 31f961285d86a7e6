#pragma once
#include "Protocol/Message.h"

// 4990-4995: the quiz event with its daily exams

struct CMSG_ASK_MODULE_INFO_REQUEST {
    uint16_t length = 0, id = 4990;
};
struct CMSG_SYNC_ASK_ANSWER_ACTION {
    uint16_t length = 0, id = 4991;
    int32_t ignoredInt = 0;
    int64_t beginTime = 0, endTime = 0;
    int32_t roundDuration = 0, roundInterval = 0; // seconds
    int32_t ignoredTail = 0;
};
struct CMSG_ASK_MODULE_START_REQUEST {
    uint16_t length = 0, id = 4992;
    std::vector<int16_t> questionIds;
};
struct CMSG_ASK_MODULE_INFO {
    uint16_t length = 0, id = 4993;
    int64_t ignoredTime = 0;
    int16_t examFlags = 0; // bit k: the exam of day k was passed
    uint8_t ignoredByte = 0;
    int64_t examStartTime = 0, questionTime = 0; // 0: not started
    int16_t ignoredShort = 0;
    uint8_t examState = 0; // 1: running, 2: finished
    uint8_t coins = 0, rightCount = 0, wrongCount = 0;
    std::vector<int16_t> questionIds;
};
struct CMSG_ASK_MODULE_ANSWER_REQUEST {
    uint16_t length = 0, id = 4994;
    int16_t questionId = 0, answer = 0; // from 1; -1: out of time
    int64_t answerTime = 0;
};
struct CMSG_ASK_MODULE_ANSWER_RETURN {
    uint16_t length = 0, id = 4995;
    int16_t questionId = 0, rightAnswer = 0;
    int64_t answerTime = 0;
    int16_t examState = 0; // 0: passed, 2: failed, else it goes on
};

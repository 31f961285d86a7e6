/*
 * Moves the player round a board by dice: 4500 gives the place on the map and what is pending,
 * 4502 the throw and its rewards. A waiting question is answered with 4505, and a chosen reward is
 * asked for with 4503.
 */
#pragma once
#include "Protocol/Elements.h"

// 4500-4507: the dice board with its questions

struct CMSG_SYNC_SOLOMON_INFO {
    uint16_t length = 0, id = 4500;
    int32_t mapId = 0, position = 0;
    int32_t answerTag = 0;   // 1: a question waits for its answer
    int32_t circleCount = 0; // laps not yet spent
    // The free roll has a time of its own, while a roll with useCoin set is paid for.
    int64_t nextFreeTime = 0;
};
struct CMSG_SOLOMON_ROLL_DICE_REQUEST {
    uint16_t length = 0, id = 4501;
    uint8_t useCoin = 0; // 0: the free roll
};
struct CMSG_SOLOMON_ROLL_DICE_RETURN {
    uint16_t length = 0, id = 4502;
    int32_t dice = 0;
    std::vector<NumberValue> rewards;
};
struct CMSG_SOLOMON_CHOOSE_REWARD_REQUEST {
    uint16_t length = 0, id = 4503;
    int32_t itemId = 0, count = 0;
};
struct CMSG_SOLOMON_CHOOSE_REWARD_RETURN {
    uint16_t length = 0, id = 4504;
    // Here 1 is success, so the default 0 reads as not granted.
    uint8_t result = 0; // 1: granted
    int32_t itemId = 0, count = 0;
};
struct CMSG_SOLOMON_ANWSER_QUESTIONS_REQUEST {
    uint16_t length = 0, id = 4505;
    uint8_t answer = 0;
};
struct CMSG_SOLOMON_ANWSER_QUESTIONS_RETURN {
    uint16_t length = 0, id = 4506;
    int32_t outcome = 0, outcomeValue = 0;
    std::vector<NumberValue> rewards;
};
struct CMSG_SOLOMON_INFO_REQUEST {
    uint16_t length = 0, id = 4507;
};

/*
 * Holds a request and a response for database access, both with id 0, so the id does not tell them
 * apart.
 */
#pragma once
#include "Protocol/Message.h"

// 0: database access, between servers

struct DatabaseRequest {
    uint16_t length = 0, id = 0;
    uint32_t u32Field = 0;
    uint64_t u64Field = 0;
    int32_t i32Field = 1;
    uint8_t firstByte = 0, secondByte = 0;
    std::string firstText, secondText;
};
struct DatabaseResponse {
    uint16_t length = 0, id = 0;
    uint32_t u32Field = 0, secondU32Field = 0;
    uint16_t firstShort = 0, secondShort = 0;
    std::string firstText, secondText;
};

/*
 * Describes the packets for listing reward tasks, joining them with heroes and deleting tasks or
 * heroes. Requests and their answers have neighbouring ids, and the SYNC packets report single
 * changes. Two small records, one for a task and one for a hero, are shared by several packets, so
 * a new field in either changes all of these.
 */
#pragma once
#include "Protocol/Message.h"

// 2000-2017: reward tasks of leagues, which no screen shows

struct RewardTaskSimple {
    // The fields stand in the order A, C, B, D, E, with 32 and 64 bits by turns. Sorting them by
    // name would change the layout.
    int32_t valueA = 0;
    int64_t valueC = 0;
    int32_t valueB = 0;
    int64_t valueD = 0;
    int32_t valueE = 0;
};
struct RewardTaskHero {
    uint64_t id = 0;
    int32_t value1 = 0, value2 = 0;
    std::string text;
    uint8_t flag = 0;
};

struct CMSG_REWARD_TASKS_INFO_REQUEST {
    uint16_t length = 0, id = 2000;
};
struct CMSG_REWARD_TASKS_INFO_RETURN {
    uint16_t length = 0, id = 2001;
    uint32_t value = 0;
    List32<RewardTaskSimple> tasks;
};
struct CMSG_REWARD_TASKS_HERO_REQUEST {
    uint16_t length = 0, id = 2002;
    uint32_t value = 0;
};
struct CMSG_REWARD_TASKS_HERO_RETURN {
    uint16_t length = 0, id = 2003;
    List32<RewardTaskHero> heroes;
};
struct CMSG_REWARD_TASK_JOIN_REQUEST {
    uint16_t length = 0, id = 2004;
    uint32_t value = 0;
    // Spells out its rule instead of using List32 as the answer does: a count of 4 bytes and a
    // limit of 1,000 on reading.
    Ruled<std::vector<int32_t>, ListRule{.countWidth = 4, .readLimit = 1000}> heroes;
};
struct CMSG_REWARD_TASK_JOIN_RETURN {
    uint16_t length = 0, id = 2005;
    int32_t value = 0;
    // Signed 32-bit numbers, while RewardTaskHero has an unsigned 64-bit id, so comparing the two
    // needs a conversion.
    List32<int32_t> heroes;
    uint8_t result = 0;
};
struct CMSG_SYNC_REWARD_TASK_HEROS {
    uint16_t length = 0, id = 2006;
    // Holds one value for each key, so a hero can't appear twice.
    Map32<int32_t, int32_t> heroes;
};
struct CMSG_SYNC_REWARD_TASK_BEGIN {
    uint16_t length = 0, id = 2007;
    uint32_t value1 = 0;
    uint64_t value2 = 0;
};
struct CMSG_SYNC_REWARD_TASK_END {
    uint16_t length = 0, id = 2008;
    uint32_t value = 0;
};
struct CMSG_SYNC_REWARD_TASK_REFRESH {
    // Carries one whole task record rather than a list, in the same form as the entries of
    // CMSG_REWARD_TASKS_INFO_RETURN.
    uint16_t length = 0, id = 2009;
    RewardTaskSimple task;
};
struct CMSG_SYNC_REWARD_TASK_DELETE {
    uint16_t length = 0, id = 2010;
    uint32_t value1 = 0;
    uint64_t value2 = 0;
};
struct CMSG_SYNC_REWARD_TASK_JOIN {
    uint16_t length = 0, id = 2011;
    int32_t value = 0;
    List32<RewardTaskHero> heroes;
};
struct CMSG_SYNC_REWARD_TASK_DELETE_HERO {
    uint16_t length = 0, id = 2012;
    uint32_t value1 = 0;
    uint64_t value2 = 0;
    List32<int32_t> heroes;
};
struct CMSG_REWARD_TASK_MY_HEROS_REQUEST {
    uint16_t length = 0, id = 2013;
};
struct CMSG_DELETE_REWARD_TASK_REQUEST {
    uint16_t length = 0, id = 2014;
    uint32_t value = 0;
};
struct CMSG_DELETE_REWARD_TASK_RETURN {
    uint16_t length = 0, id = 2015;
    uint32_t value = 0;
};
struct CMSG_DELETE_REWARD_TASK_HERO_REQUEST {
    uint16_t length = 0, id = 2016;
    uint32_t value = 0;
};
struct CMSG_DELETE_REWARD_TASK_HERO_RETURN {
    uint16_t length = 0, id = 2017;
    uint32_t value = 0;
    List32<int32_t> heroes;
};

/*
 * Puts the records of the timed events through the shared checks and pins by hand the layouts that
 * a plain field order would not explain: a map sent in two passes, a negative count and a count of
 * one byte. With packs the record is turned into the bytes, with reads the bytes into the record.
 */
#include "Protocol/Events/CommonExchangeMsg.h"
#include "Protocol/Events/ConquestEraMsg.h"
#include "Protocol/Events/MergeEventMsg.h"
#include "Protocol/Events/RushRankMsg.h"
#include "Protocol/Events/SpecialEventMsg.h"
#include "Protocol/Events/WeekCycleMsg.h"
#include "Tests/Protocol/MessageCheck.h"

#include <gtest/gtest.h>

TEST(TimedEventMessages, RushRank)
{
    checkRecords<CMSG_SYNC_RUSH_ACTION_CONFIG, CMSG_QUERY_RUSH_ACTION, CMSG_SYNC_RUSH_ACTION>();
}

TEST(TimedEventMessages, SpecialEvent)
{
    checkRecords<
        CMSG_QUERY_SPECIAL_EVENT_RETURN, CMSG_SPECIAL_EVENT_DROP, CMSG_SYNC_MERGE_SERVER_ACTION_CONFIG>();

    // The first pass holds 1, 2 and the list, which goes out sorted as 3, 4; the second repeats
    // key 9 and holds 5 to 8.
    const MergeServerActionData merge{1, 2, {4, 3}, 5, 6, 7, 8};
    packs(
        "merges in two passes", CMSG_SYNC_MERGE_SERVER_ACTION_CONFIG{.merges = {{9, merge}}},
        "4000 e60c 0100 09000000 0100000000000000 0200000000000000 0200 03000000 04000000"
        "09000000 05000000 06000000 0700000000000000 0800000000000000");
    // The second pass has no count of its own. Key 10 is new there, so an entry is made whose
    // first half stays zero.
    reads(
        "the second pass names another merge",
        "3800 e60c 0100 09000000 0100000000000000 0200000000000000 0000"
        "0a000000 05000000 06000000 0700000000000000 0800000000000000",
        CMSG_SYNC_MERGE_SERVER_ACTION_CONFIG{.merges = {{9, {1, 2}}, {10, {0, 0, {}, 5, 6, 7, 8}}}});
    // The 5 still fits into the 36 bytes; what follows keeps its defaults, and the entry stays.
    reads(
        "cut in the second pass",
        "2400 e60c 0100 09000000 0100000000000000 0200000000000000 0000 09000000 05000000",
        CMSG_SYNC_MERGE_SERVER_ACTION_CONFIG{.merges = {{9, {1, 2, {}, 5}}}});
}

TEST(TimedEventMessages, WeekCycle)
{
    checkRecords<
        CMSG_SYNC_WEEK_CYCLE_ACTION, CMSG_WEEK_CYCLE_AWARD_REQUEST, CMSG_WEEK_CYCLE_AWARD_RETURN,
        CMSG_SYNC_WEEK_CYCLE_ONE_QUEST_INFO>();

    reads(
        "a negative count means no rewards", "0c00 8a13 01000000 ffffffff",
        CMSG_WEEK_CYCLE_AWARD_RETURN{.taskId = 1});
}

TEST(TimedEventMessages, ConquestEra)
{
    checkRecords<CMSG_CONQUEST_ERA_INFO, CMSG_CONQUEST_ERA_REWARD_REQUEST, CMSG_CONQUEST_ERA_REWARD_RETURN>();
}

TEST(TimedEventMessages, CommonExchange)
{
    checkRecords<
        CMSG_SYNC_COMMON_EXCHAGE_ACTIVITY_INFO, CMSG_COMMON_EXCHAGE_COUNT_REQUEST,
        CMSG_COMMON_EXCHAGE_COUNT_RETURN, CMSG_COMMON_EXCHAGE_GET_REWARD_REQUEST,
        CMSG_COMMON_EXCHAGE_GET_REWARD_RETURN>();
}

TEST(TimedEventMessages, MergeEvent)
{
    checkRecords<
        CMSG_SYNC_MERGE_EVNET_ACTION, CMSG_SYNC_MERGE_EVNET_ACTION_CONFIG, CMSG_MERGE_EVNET_REWARD_REQUEST,
        CMSG_MERGE_EVNET_REWARD_RETURN>();

    // The 7 is key and first field at once, yet it is sent once.
    packs(
        "counted by one byte", CMSG_SYNC_MERGE_EVNET_ACTION{.entries = {{{7, {7, 2, 3}}}}},
        "1100 7616 01 07000000 02000000 03000000");
}

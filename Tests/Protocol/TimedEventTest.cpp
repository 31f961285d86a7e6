/*
 * Runs the shared record checks over the timed events, one test for each family of messages, with
 * the headers taken from Protocol itself. No bytes are spelled out here; whatever is checked lies
 * in checkRecords and the structs.
 */
#include "Protocol/CommonExchangeMsg.h"
#include "Protocol/ConquestEraMsg.h"
#include "Protocol/MergeEventMsg.h"
#include "Protocol/RushRankMsg.h"
#include "Protocol/SpecialEventMsg.h"
#include "Protocol/WeekCycleMsg.h"
#include "Tests/Protocol/MessageCheck.h"

#include <gtest/gtest.h>

TEST(TimedEventMessages, RushRank)
{
    // The list is made of types, so a struct that is renamed stops the build here.
    checkRecords<CMSG_SYNC_RUSH_ACTION_CONFIG, CMSG_QUERY_RUSH_ACTION, CMSG_SYNC_RUSH_ACTION>();
}

TEST(TimedEventMessages, SpecialEvent)
{
    checkRecords<
        CMSG_QUERY_SPECIAL_EVENT_RETURN, CMSG_SPECIAL_EVENT_DROP, CMSG_SYNC_MERGE_SERVER_ACTION_CONFIG>();
}

TEST(TimedEventMessages, WeekCycle)
{
    checkRecords<
        CMSG_SYNC_WEEK_CYCLE_ACTION, CMSG_WEEK_CYCLE_AWARD_REQUEST, CMSG_WEEK_CYCLE_AWARD_RETURN,
        CMSG_SYNC_WEEK_CYCLE_ONE_QUEST_INFO>();
}

TEST(TimedEventMessages, ConquestEra)
{
    checkRecords<CMSG_CONQUEST_ERA_INFO, CMSG_CONQUEST_ERA_REWARD_REQUEST, CMSG_CONQUEST_ERA_REWARD_RETURN>();
}

TEST(TimedEventMessages, CommonExchange)
{
    // EXCHAGE, like EVNET below, is how the structs are spelled, and the names here must follow.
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
}

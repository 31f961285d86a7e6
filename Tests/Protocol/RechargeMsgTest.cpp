/*
 * Hands the recharge records, family by family, to the shared checks of MessageCheck.h, and pins
 * the bytes of one nested record by hand. The names are template arguments, so a record has to be
 * listed to be checked.
 */
#include "Protocol/Events/DailyRechargeMsg.h"
#include "Protocol/Events/NoviceRechargeMsg.h"
#include "Protocol/Events/RechargeSignMsg.h"
#include "Protocol/Servers/DatabaseServerMsg.h"
#include "Protocol/Store/AccRebateMsg.h"
#include "Protocol/Store/RechargeFullMsg.h"
#include "Tests/Protocol/MessageCheck.h"

#include <gtest/gtest.h>

TEST(RechargeMessages, RechargeSign)
{
    checkRecords<
        CMSG_CHARGE_DAILY_INFO, CMSG_CHARGE_DAILY_SING_REQUEST, CMSG_CHARGE_DAILY_SING_RETURN,
        CMSG_CHARGE_DAILY_REWARD_REQUEST, CMSG_CHARGE_DAILY_REWARD_RETURN, CMSG_ADD_CHARGE_DAILY_GIFT>();
}

TEST(RechargeMessages, RechargeFull)
{
    checkRecords<CMSG_UPDATE_FULL_RECHARGE_GOLD, CMSG_SYNC_FULL_RECHARGE_INFO>();
}

TEST(RechargeMessages, NoviceRecharge)
{
    checkRecords<
        CMSG_NOVICE_RECHARG_REWARD_INFO, CMSG_ADD_NOVICE_RECHARG_REWARD_GIFT,
        CMSG_RECEIVE_NOVICE_RECHARG_REWARD, CMSG_RECEIVE_INDEX_NOVICE_RECHARG_REWARD,
        CMSG_RECEIVE_RECHARG_REWARD>();
}

TEST(RechargeMessages, DailyRecharge)
{
    checkRecords<
        CMSG_SYNC_DAILY_RECHARGE_INFO, CMSG_DAILY_RECHARGE_REWARD_REQUEST, CMSG_DAILY_RECHARGE_REWARD_RETURN,
        CMSG_DAILY_RECHARGE_POINT>();

    // Length 0x2c is all 44 bytes, header included; numbers go low byte first. The 9 of
    // rewardGroupId appears nowhere in them.
    packs(
        "the group that the client sets stays here",
        CMSG_SYNC_DAILY_RECHARGE_INFO{
            .types = {{1, {.activityId = 2, .currentDay = 3, .days = {{4, {5, 1}}}, .rewardGroupId = 9}}}},
        "2c00 7c15 0100 01 02000000 03000000 0100 04000000 05000000 01 0000000000000000 0000000000000000 "
        "0000");
    // Key 1 arrives first with 5 and {7, 1}, then with 6 and {8, 2}: the later number replaces the
    // earlier one, while both rewards stay. Two entries of 18 bytes behind the first 24 make 0x3c.
    reads(
        "rewards of a day that comes twice add up",
        "3c00 7c15 0000 0000000000000000 0000000000000000 0200"
        "01000000 05000000 0100 07000000 01000000 01000000 06000000 0100 08000000 02000000",
        CMSG_SYNC_DAILY_RECHARGE_INFO{.rewardConfigs = {{1, {1, 6, {{7, 1}, {8, 2}}}}}});
}

TEST(RechargeMessages, AccRebate)
{
    checkRecords<
        CMSG_RECHARGE_GIFT_REWARD_REQUEST, CMSG_RECHARGE_GIFT_REWARD_RETURN, CMSG_RECHARGE_GIFT_POINT>();
}

TEST(RechargeMessages, DatabaseServer)
{
    checkRecords<DatabaseRequest, DatabaseResponse>();
}

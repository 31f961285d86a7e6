#include "Protocol/Store/GiftPackMsg.h"

#include "Protocol/Servers/GiftPackServerMsg.h"
#include "Protocol/Store/GroupBuyMsg.h"
#include "Protocol/Store/MonthCardMsg.h"
#include "Protocol/Store/SubscriptionMsg.h"
#include "Protocol/Store/TriggerGiftMsg.h"
#include "Protocol/Store/WeeklyPrivilegeMsg.h"
#include "Tests/Protocol/MessageCheck.h"

#include <gtest/gtest.h>

TEST(GiftPackMessages, GiftPack)
{
    checkRecords<
        CMSG_GIFTPACK_INFO, CMSG_CHARGE_INFO, CMSG_GIFTPACK_CASTLE_POP, CMSG_GIFTPACK_EMOTICON,
        CMSG_GIFTPACK_FREE_INFO, CMSG_GIFTPACK_RECEIVE_FREE_REQUEST>();

    const GiftPackConfig gift{9, 9, 2, 3, 4, 5, {{2, 6, 7}}, {{9, 9}}, 9};
    packs(
        "five members of the gift", CMSG_CHARGE_INFO{.packTypeId = 1, .smallGift = gift},
        "2300 1505 01000000 02000000 03000000 04000000 05000000 0100 02 06000000 07000000");
}

TEST(GiftPackMessages, GiftPackServer)
{
    checkRecords<SMSG_GIFTPACK_INFO_REQUEST, SMSG_GIFTPACK_INFO>();
}

TEST(GiftPackMessages, TriggerGift)
{
    checkRecords<CMSG_SYNC_TRIGGER_GIFT_INFO, CMSG_ADD_TRIGGER_GIFT_INFO>();
}

TEST(GiftPackMessages, WeeklyPrivilege)
{
    checkRecords<CMSG_WEEKLY_SPECIAL_GIFT_REQUEST, CMSG_SYNC_WEEKLY_SPECIAL_GIFT_INFO>();
}

TEST(GiftPackMessages, Subscription)
{
    checkRecords<CMSG_SYNC_SUBSCRIPTION_INFO>();

    reads("a count without entries adds none", "0800 0410 05000000", CMSG_SYNC_SUBSCRIPTION_INFO{});
    reads(
        "a negative count means none", "1000 0410 ffffffff 01000000 02000000",
        CMSG_SYNC_SUBSCRIPTION_INFO{.rebateStageId = 1, .rebatePoints = 2});
}

TEST(GiftPackMessages, MonthCard)
{
    checkRecords<CMSG_MONTH_CARD_INFO, CMSG_MONTH_CARD_REWARD_REQUEST, CMSG_MONTH_CARD_REWARD_RETURN>();
}

TEST(GiftPackMessages, GroupBuy)
{
    checkRecords<
        CMSG_SYNC_GROUP_GIFT_ACTION_INFO, CMSG_SYNC_GROUP_GIFT_BUY_SUC, CMSG_GROUP_GIFT_REWARD_REQUEST,
        CMSG_GROUP_GIFT_REWARD_RETURN, CMSG_GROUP_GIFT_SERVER_BUY_TIMES_REQUEST,
        CMSG_GROUP_GIFT_SERVER_BUY_TIMES_RETURN>();
}

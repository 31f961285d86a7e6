#include "Protocol/Events/LuckyBoxMsg.h"
#include "Protocol/Events/LuckyLineMsg.h"
#include "Protocol/Events/LuckyStoreMsg.h"
#include "Protocol/Events/LuckyWheelMsg.h"
#include "Protocol/Social/RedEnvelopesMsg.h"
#include "Protocol/Store/SevenDayGiftMsg.h"
#include "Tests/Protocol/MessageCheck.h"

#include <gtest/gtest.h>

TEST(LuckyEventMessages, RedEnvelopes)
{
    checkRecords<
        CMSG_LUCKY_GIFT_INFO_RETURN, CMSG_SEND_LUCKY_GIFT_REQUEST, CMSG_SEND_LUCKY_GIFT_RETURN,
        CMSG_RECEIVE_ORDINARY_LUCKY_GIFT_REQUEST, CMSG_LUCKY_GIFT_DETAILED_INFO_REQUEST,
        CMSG_SYS_LUCKY_GIFT_DETAILED_INFO, CMSG_LUCKY_GIFT_TIMEOUT, CMSG_LUCKY_GIFT_NOTICE_RECEIVE,
        CMSG_LUCKY_GIFT_END_TIME_REQUEST, CMSG_QUERY_ACTIVITY_LUCKY_GIFT_INFO_REQUEST,
        CMSG_RECEIVE_ACTIVITY_LUCKY_GIFT_REQUEST, CMSG_ACTIVITY_LUCKY_GIFT_START>();

    const std::string noGift(76, '0');
    reads(
        "the later share of a player wins",
        ("5e00 cf08" + noGift +
         "0000 0200 0500000000000000 0000 01000000 0000 0200000000000000"
         "0500000000000000 0000 03000000 0000 0400000000000000")
            .c_str(),
        CMSG_SYS_LUCKY_GIFT_DETAILED_INFO{.receivers = {{{5, {5, "", 3, "", 4}}}}});
    reads(
        "a negative count means no receivers", ("2e00 cf08" + noGift + "0000 ffff").c_str(),
        CMSG_SYS_LUCKY_GIFT_DETAILED_INFO{});
}

TEST(LuckyEventMessages, LuckyLine)
{
    checkRecords<CMSG_SYNC_LUCKY_LINE_INFO, CMSG_LUCKY_LINE_OPEN_REQUEST, CMSG_LUCKY_LINE_OPEN_RETURN>();
}

TEST(LuckyEventMessages, LuckyStore)
{
    checkRecords<CMSG_SYNC_LUCKY_SHOP_INFO, CMSG_LUCKY_SHOP_SCRATCH_CARD, CMSG_SYNC_LUCKY_SHOP_FLAG>();
}

TEST(LuckyEventMessages, LuckyBox)
{
    checkRecords<
        CMSG_SYNC_LUCKY_TURNTABLE_INFO, CMSG_LUCKY_TURNTABLE_TURN_REQUEST, CMSG_LUCKY_TURNTABLE_TURN_RETURN,
        CMSG_LUCKY_TURNTABLE_TURN_NEW_SERVER_REQUEST, CMSG_LUCKY_TURNTABLE_TURN_NEW_SERVER_RETURN>();
}

TEST(LuckyEventMessages, LuckyWheel)
{
    checkRecords<
        CMSG_SYNC_WHEEL_INFO, CMSG_WHEEL_TURN_REQUEST, CMSG_WHEEL_TURN_RETURN, CMSG_WHEEL_REWARD_REQUEST,
        CMSG_WHEEL_REWARD_RETURN>();
}

TEST(LuckyEventMessages, SevenDayGift)
{
    checkRecords<
        CMSG_LUXURY_REWARD_INFO, CMSG_RECEIVE_LUXURY_REWARD, CMSG_LUXURY_NEW_REWARD_INFO,
        CMSG_RECEIVE_LUXURY_NEW_REWARD, CMSG_LUXURY_NEW_CONFIG_INFO>();
}

#include "Protocol/Lord/ItemMsg.h"

#include "Protocol/League/MarketMsg.h"
#include "Protocol/Store/ItemShopMsg.h"
#include "Tests/Protocol/MessageCheck.h"

#include <gtest/gtest.h>

TEST(ItemMsg, Records)
{
    checkRecords<
        CMSG_ITEM_INFO, CMSG_ITEM_USE, CMSG_ITEM_USE_CHOOSE, CMSG_ITEM_ADD_SOLDIER, CMSG_ITEM_ADD_SOLDIER_SUC,
        CMSG_ITEM_USE_RESULT, CMSG_ITEM_SELL, CMSG_ITEM_EQUIP_COMPLEX, CMSG_ANSWER_USE_SPECIAL_ITEM>();
}

TEST(ItemShopMsg, Records)
{
    checkRecords<
        CMSG_ITEM_SHOP_INFO_REQUEST, CMSG_SYN_ITEM_SHOP_INFO, CMSG_ITEM_SHOP_BUY_REQUEST,
        CMSG_ITEM_SHOP_BUY_RETURN>();
}

TEST(MarketMsg, Records)
{
    checkRecords<CMSG_MARKET_INFO, CMSG_MARKET_SUPPORT>();
}

#pragma once
#include "Protocol/Message.h"

// 1500-1503: the item shop

struct ItemShopInfo { // a good, from the server or from the shop's table
    int32_t ID = 0, Type = 0;
    int32_t Castle = 0; // the castle level that opens it
    int8_t hot = 0;
    int32_t priceType = 0, priceValue = 0;       // what it costs; 0: not for sale
    int32_t valueType = 0, valueAmount = 0;      // what it gives
    int32_t Increase = 0, VIP = 0, BuyTimes = 0; // stand in the table only
    void wire(auto& w) { w(ID, Type, Castle, hot, priceType, priceValue, valueType, valueAmount); }
};

struct CMSG_ITEM_SHOP_INFO_REQUEST {
    uint16_t length = 0, id = 1500;
    int32_t value = 0;
};
struct CMSG_SYN_ITEM_SHOP_INFO {
    uint16_t length = 0, id = 1501;
    std::vector<ItemShopInfo> goods;
};
struct CMSG_ITEM_SHOP_BUY_REQUEST {
    uint16_t length = 0, id = 1502;
    int32_t shopId = 0, count = 0;
    uint8_t callerFlag = 0; // 0: it goes into the bag; 1: used at once
};
struct CMSG_ITEM_SHOP_BUY_RETURN {
    uint16_t length = 0, id = 1503;
    int32_t shopId = 0, count = 0;
};

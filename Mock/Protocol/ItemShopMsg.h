#pragma once
#include <cstdint>

struct ItemShopInfo { // a good, from the server or from the shop's table
    int32_t ID = 0, Type = 0;
    int32_t Castle = 0; // the castle level that opens it
    int8_t hot = 0;
    int32_t priceType = 0, priceValue = 0;       // what it costs; 0: not for sale
    int32_t valueType = 0, valueAmount = 0;      // what it gives
    int32_t Increase = 0, VIP = 0, BuyTimes = 0; // stand in the table only
    void wire(auto& w) { w(ID, Type, Castle, hot, priceType, priceValue, valueType, valueAmount); }
};

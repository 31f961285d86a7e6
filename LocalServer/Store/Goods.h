#pragma once
#include "LocalServer/LocalServer.h"

// Goods of any shop, of a row of the table; false: there are none such, or the player has too little.
struct ItemShopInfo;
bool payForGoods(LocalServer& server, const ItemShopInfo* good, int32_t count);

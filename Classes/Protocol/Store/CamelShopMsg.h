#pragma once
#include "Protocol/Message.h"

// 400-404: the camel shop, which players know as the dragon shop

struct CamelShop {
    int32_t shopId = 0;     // of the item shop, or the small gift of a pack
    uint16_t goodsKind = 0; // 5: a gift pack
    uint8_t bought = 0;
};

struct CMSG_CAMEL_SHOP_INFO_REQUEST {
    uint16_t length = 0, id = 400;
};
struct CMSG_SYS_CAMEL_SHOP_INFO {
    uint16_t length = 0, id = 401;
    int32_t refreshCount = 0;
    std::map<uint16_t, std::vector<CamelShop>> shops; // by shop type
};
struct CMSG_CAMEL_SHOP_BUY_REQUEST {
    uint16_t length = 0, id = 402;
    uint16_t shopType = 0, index = 0;
    int32_t extraParam = 0;
};
struct CMSG_CAMEL_SHOP_BUY_RETURN {
    uint16_t length = 0, id = 403;
    uint16_t shopType = 0, index = 0;
    int32_t extraParam = 0;
};
struct CMSG_CAMEL_SHOP_REFRESH_REQUEST {
    uint16_t length = 0, id = 404;
};

#pragma once
#include "Protocol/Message.h"

// 1300-1305: the packs on sale, a finished purchase, the free daily pack

struct GiftPackRewardItem {
    uint8_t rewardType = 0; // 2: an item
    int32_t rewardId = 0, count = 0;
    bool operator==(const GiftPackRewardItem&) const = default;
};
struct GiftPackLeagueReward { // for the members of the buyer's league
    int32_t rewardId = 0, count = 0;
    bool operator==(const GiftPackLeagueReward&) const = default;
};
struct GiftPackConfig { // a small gift: one price tier of a pack
    int32_t smallGiftId = 0;
    int32_t giftState = 0; // bit 0: one purchase at a time
    int32_t baseGold = 0, bonusGold = 0, refund = 0, productId = 0;
    std::vector<GiftPackRewardItem> rewards;
    std::vector<GiftPackLeagueReward> leagueRewards;
    int32_t shopId = 0; // where gold buys it
    bool operator==(const GiftPackConfig&) const = default;
};
struct GiftPackCategoryConfig { // a pack
    int32_t packTypeId = 0, priority = 0;
    int32_t packState = 0;                             // bit 0: purchase-limited, bit 1: promoted
    int64_t startTime = 0, duration = 0, interval = 0; // of its sale periods; startTime 0: always on sale
    int32_t flag = 0;
    std::vector<GiftPackConfig> smallGifts;
    bool operator==(const GiftPackCategoryConfig&) const = default;
};

struct CMSG_GIFTPACK_INFO {
    uint16_t length = 0, id = 1300;
    std::vector<GiftPackCategoryConfig> categories;
};
struct CMSG_CHARGE_INFO { // a pack was bought
    uint16_t length = 0, id = 1301;
    int32_t packTypeId = 0;
    GiftPackConfig smallGift; // of which five members travel
    void wire(auto& w)
    {
        auto& gift = smallGift;
        w(length, id, packTypeId, gift.baseGold, gift.bonusGold, gift.refund, gift.productId, gift.rewards);
    }
};
struct CMSG_GIFTPACK_CASTLE_POP {
    uint16_t length = 0, id = 1302;
    int32_t castlePopId = 0;
};
struct CMSG_GIFTPACK_EMOTICON {
    uint16_t length = 0, id = 1303;
    std::set<uint32_t> boughtSmallGiftIds;
};
struct CMSG_GIFTPACK_FREE_INFO {
    uint16_t length = 0, id = 1304;
    uint8_t received = 0;
};
struct CMSG_GIFTPACK_RECEIVE_FREE_REQUEST {
    uint16_t length = 0, id = 1305;
};

#pragma once
#include <cstdint>
#include <vector>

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


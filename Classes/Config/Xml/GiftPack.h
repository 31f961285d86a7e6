#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Shop_giftXml : table::Table<Shop_giftXml> { // `Power`: what a pack counts for in recharge events
    static constexpr auto file = "xml/shop_gift.xml";
    ROW(CACTIVITYGIFT, (int) number, (string) text);
    ROW(Cell, (int) GiftID, (int) Power, (int) Recommend, (float) Price, (CACTIVITYGIFT) activity_gift,
        (CACTIVITYGIFT) activity_gift_item, (int) Point, (int) Gift_Value, (Items<string>) Title);
};

struct Trigger_giftXml : table::Table<Trigger_giftXml> { // offers that open by what the player does
    static constexpr auto file = "xml/trigger_gift.xml";
    ROW(Cell, (int) id, (int) gift_id, (int) time, (int) cond_type, (Items<int>) cond_param, (int) limit,
        (int) buy_times, (int) chance, (int) cd);
};

struct Vip_rewardXml : table::Table<Vip_rewardXml> { // boxes for VIP levels
    static constexpr auto file = "xml/vip_reward.xml";
    using CREWARDDROP = IntPair;
    ROW(Cell, (int) BoxID, (string) BoxName, (int) UnlockVipLv, (int) OpenTime, (CREWARDDROP) RewardDrop,
        (int) BoxType);
};

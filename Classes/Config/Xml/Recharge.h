/*
 * Describes what players get for paying: rewards for accumulated recharge, rebate stages, the
 * points and coupons of a purchase, and the days of the novice recharge. The first two tables have
 * a head with shared values above their cells, the last two are flat.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// Only the first group counts.
struct Recharge_accumulation_rewardXml : table::Table<Recharge_accumulation_rewardXml> {
    static constexpr auto file = "xml/recharge_accumulation_reward.xml";
    using CREWARD = ItemCount;
    // `ServerRechargeNum` is a float but `ClientRechargeNum` a list of ints. Comparing them turns
    // the int into a float, which is exact for every whole number only up to 16777216.
    ROW(Attributes, (int) HeroID, (int) ActivityID, (string) StartTime, (string) EndTime, (int) ShowTime,
        (float) ServerRechargeNum, (Items<int>) ClientRechargeNum, (Items<CREWARD>) RechargeReward,
        (Items<CREWARD>) RechargeRewardFinal);
    ROW(Cell, (int) RechargeDay, (Items<CREWARD>) RechargeDayReward);
    using Head = table::Group<Attributes, Cell>;
};

struct Recharge_giftXml : table::Table<Recharge_giftXml> { // rebate stages; only the first group counts
    static constexpr auto file = "xml/recharge_gift.xml";
    using CREWARD = ItemCount;
    ROW(Attributes, (int) CityLV, (int) city_skin, (string) city_skin_image, (int) effect,
        (string) Spine_atlas, (int) serverTime);
    // The city skin belongs to the group, so it is the same for all stages.
    ROW(Cell, (int) ID, (int) point, (Items<CREWARD>) reward);
    using Head = table::Group<Attributes, Cell>;
};

struct Recharge_pointXml : table::Table<Recharge_pointXml> { // what a purchase grants; `Code`: the product
    static constexpr auto file = "xml/recharge_point.xml";
    // A lookup by product must compare `Code`, not `ID`.
    ROW(Cell, (int) ID, (int) Point, (int) Code, (int) Coupons, (int) CouponsNew);
};

struct Recharge_rewardXml : table::Table<Recharge_rewardXml> { // the days of the novice recharge
    static constexpr auto file = "xml/recharge_reward.xml";
    using CREWARD = ItemCount;
    ROW(Cell, (int) ID, (Items<CREWARD>) Rewards, (int) Cash, (string) RechargeImage, (string) RechargeText,
        (Items<int>) ValueNumText, (string) Icon, (int) WifeItemID);
};

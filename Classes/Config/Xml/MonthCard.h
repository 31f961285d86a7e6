#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// Cards that pay every day, by gift pack. `gifttype` 2 is the month card itself; `Value`: what it is worth, as
// products of the store; `ResourceType`: the player's attribute that stands for the card.
struct Month_cardXml : table::Table<Month_cardXml> {
    static constexpr auto file = "xml/month_card.xml";
    using CDAILYREWARD = ItemCount;
    ROW(Cell, (int) ID, (int) RankID, (int) Novice, (int) DiscountBG, (Items<int>) Value, (int) Days,
        (Items<CDAILYREWARD>) DailyReward, (int) BuffID, (int) gifttype, (string) DescTid,
        (int) TotalRewardNum, (int) ResourceType, (string) DescTid2);
};

struct Luxury_rewardXml : table::Table<Luxury_rewardXml> { // the gift of seven days
    static constexpr auto file = "xml/luxury_reward.xml";
    using CREWARDS = ItemCount;
    ROW(Cell, (int) ID, (Items<CREWARDS>) Rewards);
};

struct Luxury_reward_newXml : table::Table<Luxury_reward_newXml> { // only the first group counts; then by day
    static constexpr auto file = "xml/luxury_reward_new.xml";
    using CREWARDS = ItemCount;
    ROW(Attributes, (int) Id, (int) ActivityID, (int) ActivityIDClient, (string) BeginTime, (int) NewTime,
        (int) Duration, (int) Intervals, (int) Package);
    ROW(Cell, (int) ID, (Items<CREWARDS>) Rewards);
    using Head = table::Group<Attributes, Cell>;
};

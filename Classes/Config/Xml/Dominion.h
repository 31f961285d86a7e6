#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// Only the first group counts. Fights come every `Intervals` seconds from `OpenTime`. Who takes a dominion
// `FightingTime` seconds after the begin, or later, has to hold it for `OccupiedTime`.
struct Dominion_baseXml : table::Table<Dominion_baseXml> {
    static constexpr auto file = "xml/dominion_base.xml";
    ROW(Attributes, (int) ID, (string) OpenTime, (int) Intervals, (int) NewCapital, (int) NewPalace,
        (int) ShieldTime, (int) NameTime, (int) BannerTime, (int) ShieldTime1, (string) DefendTime);
    ROW(Cell, (int) FightingTime, (int) OccupiedTime);
    using Head = table::Group<Attributes, Cell>;
};

struct Dominion_rewardXml : table::Table<Dominion_rewardXml> { // by dominion
    static constexpr auto file = "xml/dominion_reward.xml";
    ROW(Cell, (int) ID, (Items<ItemCount>) Reward);
};

struct DominiondefendXml : table::Table<DominiondefendXml> { // monsters of the holy places
    static constexpr auto file = "xml/dominiondefend.xml";
    ROW(CMONSTER, (int) first, (int) second, (int) third, (int) fourth, (int) fifth, (int) sixth);
    using CDROPID = IntPair;
    using CBEATDROPID = ItemCount;
    using CLOSTDROPID = IntPair;
    ROW(Cell, (int) ID, (string) Name, (int) model, (int) lv, (int) soldier, (string) ClientText, (int) type,
        (Items<CMONSTER>) Monster, (Items<int>) effects, (string) ClientEnemy, (Items<int>) ClientDropItem,
        (Items<CDROPID>) DropID, (Items<CBEATDROPID>) BeatDropID, (Items<CLOSTDROPID>) LostDropID,
        (int) LostDropExp, (int) LostHeroExp, (int) DropExp, (int) HeroExp, (int) ClientPower, (string) icon);
};

// Only the first row counts. The event and its war phase begin when the server opens.
struct DominiondefendbaseXml : table::Table<DominiondefendbaseXml> {
    static constexpr auto file = "xml/dominiondefendbase.xml";
    ROW(Cell, (int) ID, (int) ActivityID, (int) event_time, (int) war_time, (int) max_attack, (int) attack_cd,
        (int) attack_mark, (int) attack_protect, (int) show_time);
};

// By kind of score (3: the kingdom's), then by box.
struct DominiondefendrewardXml : table::Table<DominiondefendrewardXml> {
    static constexpr auto file = "xml/dominiondefendreward.xml";
    using CMARKREWARD = ItemCount;
    ROW(Attributes, (int) ID);
    ROW(Cell, (int) ID, (int) MarkAward, (Items<CMARKREWARD>) MarkReward);
    using Head = table::Group<Attributes, Cell>;
};

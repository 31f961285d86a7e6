#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// By chapter, then by section, 1 to 7. `BattleMap` and the positions of `Monster` and `Trap` name an object of
// NewMapObjXml; rewards are for one, two and three stars.
struct Pve_chapterXml : table::Table<Pve_chapterXml> {
    static constexpr auto file = "xml/pve_chapter.xml";
    using CMONSTER = BattleTroop;
    using CTRAP = BattleTrap;
    using CREWARD1 = ItemCount;
    using CREWARD2 = ItemCount;
    using CREWARD3 = ItemCount;
    ROW(CBRUSH_EVENT, (int) first, (int) second, (int) third);
    ROW(Attributes, (int) ChapterID, (int) ChapterFrontID, (string) ChapterName, (string) ChapterMap,
        (string) ChapterCSB);
    ROW(Cell, (int) SectionID, (int) FrontID, (int) UnlockLV, (string) Name, (int) BattleMap, (int) Head,
        (string) ClientIcon, (string) ClientIcon2, (float) ClientIconScale, (FloatPair) ClientIconOffset,
        (Items<CMONSTER>) Monster, (Items<CTRAP>) Trap, (Items<int>) ClientPowerUp, (int) ClientPower,
        (string) ClientEnemy, (string) ClientRecommend, (Items<CREWARD1>) Reward1, (Items<CREWARD2>) Reward2,
        (Items<CREWARD3>) Reward3, (IntPoint) BornPosition, (Items<int>) Task1, (Items<int>) Task2,
        (Items<int>) Task3, (Items<int>) Lost, (string) Task1_TID, (string) Task2_TID, (string) Task3_TID,
        (string) Lost_TID, (Items<int>) EventId_List, (IntPoint) Camera, (IntPoint) Camera_lock,
        (Items<CBRUSH_EVENT>) Brush_event);
    using Head = table::Group<Attributes, Cell>;
};

struct Pve_daily_rewardXml : table::Table<Pve_daily_rewardXml> { // stages from 1, by stars in all
    static constexpr auto file = "xml/pve_daily_reward.xml";
    ROW(CDROPITEM, (int) first, (int) second, (int) third);
    using CDROP = IntPair;
    ROW(CDROPITEM1, (int) kind, (int) itemId, (int) count); // kind 1: an attribute
    ROW(Cell, (int) ID, (int) MinStar, (int) MaxStar, (Items<CDROPITEM>) DropItem, (Items<CDROP>) Drop,
        (Items<int>) DropShow, (Items<CDROPITEM1>) DropItem1);
};

struct Pve_power_upXml : table::Table<Pve_power_upXml> {
    static constexpr auto file = "xml/pve_power_up.xml";
    ROW(Cell, (int) PowerUpID, (string) PowerUpName, (string) PowerUpInfo, (string) PowerUpIcon);
};

// Only the first group counts: how often the shop may be refreshed and the price of each time; then its places
// and the sections that open them.
struct Pve_shopXml : table::Table<Pve_shopXml> {
    static constexpr auto file = "xml/pve_shop.xml";
    ROW(Attributes, (int) Times, (Items<int>) cost);
    ROW(Cell, (int) ID, (int) ChapterID, (int) SectionID, (int) Drop);
    using Head = table::Group<Attributes, Cell>;
};

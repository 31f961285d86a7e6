/*
 * Lays out the king's road: its settings, the exchange offers and the tasks by day. Settings and
 * tasks are flat rows, while offers sit in groups whose attributes hold the times. An offer's cell
 * carries no times, so a reader needs its group too.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Imperial_baseXml : table::Table<Imperial_baseXml> { // the king's road; only the first row counts
    static constexpr auto file = "xml/imperial_base.xml";
    using CSCORE_REWARD = ItemCount;
    ROW(Cell, (int) ID, (int) Time, (int) TaskTime, (int) TaskDays, (int) ShopID, (int) Max_Score,
        (CSCORE_REWARD) Score_Reward, (int) Score_time);
};

struct Imperial_shopXml : table::Table<Imperial_shopXml> { // by exchange event, then by offer
    static constexpr auto file = "xml/imperial_shop.xml";
    using CSWAPOUT = ItemCount;
    using CEXCHANGEBACK = ItemCount;
    ROW(Attributes, (int) ID, (int) Type, (string) StartTime, (int) Time, (int) ShowTime, (int) ShowActivity,
        (int) Count);
    // SwapOut and ExchangeBack share one type, so mixing them up still compiles.
    ROW(Cell, (int) Exchange, (int) VipLV, (int) CastleLV, (int) ChampionshipLV, (Items<CSWAPOUT>) SwapOut,
        (Items<CEXCHANGEBACK>) ExchangeBack, (int) ExchangeMax, (int) ExchangeDay, (int) Num);
    using Head = table::Group<Attributes, Cell>;
};

// The first task of a day and theme names the theme.
struct Imperial_taskXml : table::Table<Imperial_taskXml> {
    static constexpr auto file = "xml/imperial_task.xml";
    using CREWARD = ItemCount;
    // ThemeName depends on file order: putting another task first within its Days and Theme
    // changes which name the theme takes.
    ROW(Cell, (int) Id, (int) Days, (int) Theme, (string) ThemeName, (int) Type, (int) SubType,
        (Items<CREWARD>) Reward, (int) Progress, (string) Icon, (string) Name, (int) SkipType,
        (int) SkipValue, (int) SkipEmptyIndex, (int) GuideID, (int) Class);
};

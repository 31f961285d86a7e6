#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Activity_shopXml : table::Table<Activity_shopXml> { // by page of the mall, then by kind of gift pack
    static constexpr auto file = "xml/activity_shop.xml";
    ROW(Attributes, (int) ID, (int) NumberID, (string) name, (string) icon, (int) isNew);
    ROW(Cell, (int) ShowType, (string) TypeName, (string) ImgHead);
    using Head = table::Group<Attributes, Cell>;
};

struct Daily_shop_rewardXml : table::Table<Daily_shop_rewardXml> { // the free pack; only the first row counts
    static constexpr auto file = "xml/daily_shop_reward.xml";
    ROW(Cell, (int) ID, (int) Type, (Items<ItemCount>) RewardItem, (int) GiftID);
};

// A pack whose boxes open as the whole server buys it. Only the first group counts.
struct GrouponXml : table::Table<GrouponXml> {
    static constexpr auto file = "xml/groupon.xml";
    using CBOXREWARD = ItemCount;
    ROW(Attributes, (int) Id, (int) ActivityID, (string) BeginTime, (string) EndTime, (int) ShowTime,
        (int) BuyTimes, (int) GiftID, (int) Mail);
    ROW(Cell, (int) Box, (int) BoxTimes, (Items<CBOXREWARD>) BoxReward);
    using Head = table::Group<Attributes, Cell>;
};

struct Point_baseXml : table::Table<Point_baseXml> { // times of the point mall; only the first row counts
    static constexpr auto file = "xml/Point_base.xml";
    ROW(Cell, (int) ID, (int) ActivityID, (string) StartTime, (string) EndTime, (int) showtime);
};

struct Point_shopXml : table::Table<Point_shopXml> { // `ExchangeBack`: the goods in the item shop
    static constexpr auto file = "xml/Point_shop.xml";
    ROW(Cell, (int) Exchange, (int) CastleLV, (int) ExchangeBack, (int) ExchangeMax);
};

struct PrivilegeXml : table::Table<PrivilegeXml> { // what a gift pack allows beside its items
    static constexpr auto file = "xml/privilege.xml";
    ROW(Cell, (int) ID, (string) Icon, (string) Name, (string) Info, (float) Scale);
};

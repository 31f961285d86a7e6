#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// Buildings on the map; `range` in tiles. `building_type`: 1 fort, 2 field, 3 tower, 4 storehouse.
struct Alliance_territoryXml : table::Table<Alliance_territoryXml> {
    static constexpr auto file = "xml/alliance_territory.xml";
    ROW(Cell, (int) ID, (int) building_type, (int) building_value, (int) building_value_max, (string) name,
        (int) conditions, (int) number, (int) star, (int) power, (int) range, (int) resource,
        (int) unlock_level, (int) packing_rate, (int) Model, (int) Grid, (int) resource_type);
};

struct Alliance_iconXml : table::Table<Alliance_iconXml> { // by building id / 100, then by state
    static constexpr auto file = "xml/alliance_icon.xml";
    ROW(Attributes, (int) ID, (string) icon, (string) icon2, (string) name, (string) desc);
    ROW(Cell, (int) status, (string) status_desc);
    using Head = table::Group<Attributes, Cell>;
};

struct Alliance_buffXml : table::Table<Alliance_buffXml> { // `BuildID`: the type of building that grants it
    static constexpr auto file = "xml/alliance_buff.xml";
    ROW(Cell, (int) ID, (int) BuildID, (string) name, (string) icon, (int) buffeffect, (string) desc,
        (int) value, (int) target);
};

struct Alliance_warehouseXml : table::Table<Alliance_warehouseXml> { // of each resource, by level
    static constexpr auto file = "xml/alliance_warehouse.xml";
    ROW(Cell, (int) level, (int) resource_num, (int) resource_max);
};

struct Daily_guild_rewardXml : table::Table<Daily_guild_rewardXml> { // boxes for the league's daily donations
    static constexpr auto file = "xml/daily_guild_reward.xml";
    ROW(Cell, (int) ID, (string) BoxName, (int) Point, (Items<ItemCount>) RewardItem,
        (Items<ItemCount>) RewardNature, (int) BoxType, (int) EffectID);
};

struct FlagXml : table::Table<FlagXml> { // by part of the flag, then by choice
    static constexpr auto file = "xml/flag.xml";
    ROW(Attributes, (int) flag);
    ROW(Cell, (int) ID, (string) flag_icon);
    using Head = table::Group<Attributes, Cell>;
};

struct League_chargeXml : table::Table<League_chargeXml> { // by recharge level of the league, then by stage
    static constexpr auto file = "xml/league_charge.xml";
    using CDROPID = ItemCount;
    ROW(Attributes, (int) Lv, (int) maxup, (int) maxdown, (int) MailID);
    ROW(Cell, (int) Stage, (int) Point, (Items<CDROPID>) DropID);
    using Head = table::Group<Attributes, Cell>;
};

// Only the first group counts. `VIP`: who may take all gifts at once. The cells are levels of gifts.
struct League_giftXml : table::Table<League_giftXml> {
    static constexpr auto file = "xml/league_gift.xml";
    ROW(Attributes, (int) VIP);
    ROW(Cell, (int) PowerLv, (int) PowerNum, (int) DropID, (string) Name, (string) Icon);
    using Head = table::Group<Attributes, Cell>;
};

struct League_recommendXml : table::Table<League_recommendXml> { // invitations to a league, in seconds
    static constexpr auto file = "xml/league_recommend.xml";
    ROW(Cell, (int) ID, (int) Times);
};

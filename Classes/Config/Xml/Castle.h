#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Building_towerXml : table::Table<Building_towerXml> { // warnings; `level`: of the lookout
    static constexpr auto file = "xml/building_tower.xml";
    ROW(Cell, (int) ID, (int) level);
};

// Only the first group counts. A step is taken by its id; the server's bits follow the file's order.
struct Castle_fundXml : table::Table<Castle_fundXml> {
    static constexpr auto file = "xml/castle_fund.xml";
    ROW(Attributes, (int) Gold);
    ROW(Cell, (int) ID, (int) Level, (Items<ItemCount>) Reward, (Items<ItemCount>) Item);
    using Head = table::Group<Attributes, Cell>;
};

struct Castle_gloryXml : table::Table<Castle_gloryXml> { // by kind of building, then by level above 30
    static constexpr auto file = "xml/castle_glory.xml";
    ROW(Attributes, (int) ID);
    ROW(Cell, (int) Level, (Items<int>) effects, (int) unlock_skill);
    using Head = table::Group<Attributes, Cell>;
};

struct Castle_up_rewardXml : table::Table<Castle_up_rewardXml> {
    static constexpr auto file = "xml/castle_up_reward.xml";
    ROW(Cell, (int) ID, (int) Level, (Items<ItemCount>) Reward, (int) Vip, (int) Worth);
};

// The picture of the city in tiles: `ImgNamePath` with `StartIdx` for the first column of a row.
struct CityBigMapXml : table::Table<CityBigMapXml> {
    static constexpr auto file = "xml/cityBigMap.xml";
    ROW(Size, (int) width, (int) height);
    ROW(Root, (Size) imgSize, (int) gridSize, (float) scale, (FloatPair) rotation, (string) MiniPath);
    ROW(Cell, (int) Row, (string) ImgNamePath, (int) StartIdx, (int) EndIdx);
    Root root;
};

struct City_signatureXml : table::Table<City_signatureXml> { // only the first row counts
    static constexpr auto file = "xml/city_signature.xml";
    ROW(Cell, (int) VIPLv, (int) CostSelf, (int) CostOther, (int) Limit, (string) Default);
};

struct Patrol_rewardXml : table::Table<Patrol_rewardXml> { // patrols of hidden soldiers, by level of the wall
    static constexpr auto file = "xml/patrol_reward.xml";
    using CPATROL_REWARD = IntPair;
    ROW(Cell, (int) build_lv, (Items<int>) patrol_reward_show, (Items<CPATROL_REWARD>) patrol_reward);
};

/*
 * Layouts for the emperor war: the schedule and limits of the event, its cities and forces, the
 * scoring, the rewards and the titles that follow from it. Most tables are flat lists with an id,
 * a score or a type in the first columns. The scores and the rewards by place are grouped instead,
 * so a reader first finds the group and then the cell within it.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// Only the first row counts; times in seconds, of notices in minutes.
struct World_champion_eventXml : table::Table<World_champion_eventXml> {
    static constexpr auto file = "xml/world_champion_event.xml";
    // Bring the notice times to seconds before combining them with the other durations: a notice
    // of 5 means 300 seconds. `StartTime` and `EndTime` are strings and cannot be compared with
    // those numbers directly.
    ROW(Cell, (int) ActivityId, (int) NeedCastleLv, (int) NeedPower, (int) NeedRank, (int) GuildMaxNum,
        (int) JoinTimes, (int) MaxNum, (int) BillboardNum, (int) GroupNum, (string) StartTime,
        (string) EndTime, (int) IntervalTime, (int) CycleTime, (int) TegistrationTime, (int) MatchAdvanceTime,
        (int) WarZonePrepareTime, (int) EndWarZoneTime, (int) LoopNum, (int) LoopTime, (int) LoopLastTime,
        (Items<int>) NoticeTimeStart, (Items<int>) NoticeTimeEnd, (int) RankMail, (int) GroupRankMail,
        (int) ScoreRankMail, (int) TroopSpeed, (int) Claim, (int) CrownCd, (int) ShieldTime,
        (int) ForceLeaderRefreshTime, (int) ResignTime, (int) GroupNumLimit);
};

// `Lv` is scored in group 28.
struct World_champion_event_cityXml : table::Table<World_champion_event_cityXml> {
    static constexpr auto file = "xml/world_champion_event_city.xml";
    // The scores for `Lv` come from the group 28 of World_champion_event_scoreXml, so a new level
    // here needs a look at that table too.
    ROW(Cell, (int) ID, (string) TID, (string) Pos, (int) Lv, (int) Attack_Cost, (int) Connect,
        (int) Investigation_Cost, (int) AttackHero, (int) DefendHero, (int) MiddleIcon, (string) Icon,
        (string) MapIcon, (int) MapIconScale, (int) Province, (int) Model, (int) Grid, (int) ResType,
        (int) Weight, (int) TradingID);
};

struct World_champion_event_forceXml : table::Table<World_champion_event_forceXml> {
    static constexpr auto file = "xml/world_champion_event_force.xml";
    ROW(Cell, (int) ID, (string) TID, (string) abbreviation, (string) Icon);
};

// By place of the force.
struct World_champion_event_l_rewardXml : table::Table<World_champion_event_l_rewardXml> {
    static constexpr auto file = "xml/world_champion_event_l_reward.xml";
    using CRANK = IntPair; // first rank, and the one after the last
    using CITEMREWARD = ItemCount;
    ROW(Attributes, (int) PowerRanking);
    // `Rank` is a half-open range: a pair of 1 and 4 covers the ranks 1, 2 and 3, and 4 already
    // belongs to the next row. A test that includes the second number would match two neighbouring
    // rows.
    ROW(Cell, (int) Id, (CRANK) Rank, (string) Name, (Items<CITEMREWARD>) ItemReward);
    using Head = table::Group<Attributes, Cell>;
};

struct World_champion_event_leaderXml : table::Table<World_champion_event_leaderXml> { // `Value` in 1/10000
    static constexpr auto file = "xml/world_champion_event_leader.xml";
    // A `Value` of 500 stands for 5 percent. Divide in floating point, since 500 / 10000 in
    // integers gives 0.
    ROW(Cell, (int) Type, (int) Value, (string) TID);
};

struct World_champion_event_ruleXml : table::Table<World_champion_event_ruleXml> {
    static constexpr auto file = "xml/world_champion_event_rule.xml";
    using CMEMBERS = IntPair;
    ROW(Cell, (int) ID, (CMEMBERS) Members, (int) Team);
};

struct World_champion_event_s_rewardXml : table::Table<World_champion_event_s_rewardXml> { // by score
    static constexpr auto file = "xml/world_champion_event_s_reward.xml";
    using CITEMREWARD = ItemCount;
    ROW(Cell, (int) Id, (int) Score, (Items<CITEMREWARD>) ItemReward);
};

struct World_champion_event_scoreXml : table::Table<World_champion_event_scoreXml> { // by kind of score
    static constexpr auto file = "xml/world_champion_event_score.xml";
    // `MaxMark` belongs to the group and so is one value for all its cells, while `Mark` is set
    // cell by cell.
    ROW(Attributes, (int) TypeID, (int) ScoreType, (int) ClientScoreType, (int) MaxMark);
    ROW(Cell, (int) ID, (int) Mark);
    using Head = table::Group<Attributes, Cell>;
};

struct World_champion_event_t_rewardXml : table::Table<World_champion_event_t_rewardXml> {
    static constexpr auto file = "xml/world_champion_event_t_reward.xml";
    using CITEMREWARD = ItemCount;
    // Unlike the other two reward tables of this event, a row has neither a rank range nor a score
    // to choose it by.
    ROW(Cell, (int) Id, (string) Name, (Items<CITEMREWARD>) ItemReward);
};

// Offices of the court; 1 is the emperor.
struct World_champion_p_titleXml : table::Table<World_champion_p_titleXml> {
    static constexpr auto file = "xml/world_champion_p_title.xml";
    ROW(Cell, (int) ID, (Items<int>) EffectID, (string) TID, (string) Icon);
};

struct World_champion_powerXml : table::Table<World_champion_powerXml> {
    static constexpr auto file = "xml/world_champion_power.xml";
    ROW(Cell, (int) ID, (string) TID, (string) abbreviation, (string) Icon);
};

struct World_champion_s_titleXml : table::Table<World_champion_s_titleXml> { // titles of whole servers
    static constexpr auto file = "xml/world_champion_s_title.xml";
    ROW(Cell, (int) ID, (Items<int>) EffectID, (string) TID, (string) Icon);
};

struct World_champion_titleXml : table::Table<World_champion_titleXml> {
    static constexpr auto file = "xml/world_champion_title.xml";
    // `TID` and `Icon` are integers here but strings in the two other title tables, so the three
    // cannot share code that reads these columns.
    ROW(Cell, (int) ID, (int) Type, (Items<int>) EffectID, (int) TID, (int) Icon);
};

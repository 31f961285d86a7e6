#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// The war of leagues and, with the names ending in "New", its variant with a buff. Only the first row counts.
// `NoticeTimeStart` and `NoticeTimeEnd` in minutes.
struct Lord_war_eventXml : table::Table<Lord_war_eventXml> {
    static constexpr auto file = "xml/lord_war_event.xml";
    ROW(CBUFFID, (int) warType, (int) buffId);
    ROW(Cell, (int) ActivityId, (int) NeedMemberNum, (int) NeedGuildRank, (int) RankScore, (int) RankLow,
        (int) RankNum, (string) StartTime, (string) EndTime, (int) LoopNum, (int) LoopTime,
        (int) LoopLastTime, (int) IntervalTime, (int) CycleTime, (int) MatchAdvanceTime, (int) EndWarZoneTime,
        (Items<int>) NoticeTimeStart, (Items<int>) NoticeTimeEnd, (int) RankMail, (int) JoinTimes,
        (int) ShieldTime, (int) CdTime, (int) TroopSpeed, (int) ResourceId, (int) MaxResource,
        (int) Reflush_Time, (int) LeagueGroupNum, (int) LoopNumNew, (int) LoopTimeNew, (int) LoopLastTimeNew,
        (int) IntervalTimeNew, (int) CycleTimeNew, (int) LeagueGroupNumNew, (int) RankMailNew,
        (Items<CBUFFID>) BuffID, (int) ServerNum, (int) BigGroupNum, (int) ActivityIdNew, (int) RankGroup);
};

// In the following tables war type 0 is the war without a buff.
struct Lord_war_event_buffXml : table::Table<Lord_war_event_buffXml> { // by war type
    static constexpr auto file = "xml/lord_war_event_buff.xml";
    ROW(Cell, (int) Type, (string) Buff_Name, (string) Image, (string) Map_Name, (int) Background_Effect,
        (int) Activity_Effect, (string) Activity_Image, (string) Battle_Map);
};

// By war type; `Lv` is scored in group 26.
struct Lord_war_event_cityXml : table::Table<Lord_war_event_cityXml> {
    static constexpr auto file = "xml/lord_war_event_city.xml";
    ROW(Attributes, (int) Type);
    ROW(Cell, (int) ID, (string) TID, (IntPair) EffectId, (string) Buff_Name, (string) Pos, (int) Lv,
        (int) Attack_Cost, (int) Connect, (int) Investigation_Cost, (int) AttackHero, (int) DefendHero,
        (int) MiddleIcon, (string) Icon, (string) MapIcon, (int) MapIconScale, (int) Province, (int) Model,
        (int) Grid, (int) ResType, (int) Weight, (int) TradingID);
    using Head = table::Group<Attributes, Cell>;
};

struct Lord_war_event_mapXml : table::Table<Lord_war_event_mapXml> {
    static constexpr auto file = "xml/lord_war_event_map.xml";
    ROW(Cell, (int) ID, (IntPoint) Coordinate);
};

struct Lord_war_event_rewardXml : table::Table<Lord_war_event_rewardXml> { // for leagues, by war type
    static constexpr auto file = "xml/lord_war_event_reward.xml";
    using CITEMREWARD = ItemCount;
    ROW(Attributes, (int) Type);
    ROW(Cell, (int) Id, (int) Level, (int) ActivityLeague, (int) Score, (int) LimitRank,
        (Items<CITEMREWARD>) ItemReward);
    using Head = table::Group<Attributes, Cell>;
};

// For players, by war type; `Level`: first rank, and the one after the last.
struct Lord_war_event_lord_rewardXml : table::Table<Lord_war_event_lord_rewardXml> {
    static constexpr auto file = "xml/lord_war_event_lord_reward.xml";
    using CITEMREWARD = ItemCount;
    ROW(Attributes, (int) Type);
    ROW(Cell, (int) ID, (IntPair) Level, (Items<CITEMREWARD>) ItemReward, (string) TitleTid);
    using Head = table::Group<Attributes, Cell>;
};

// By kind of score. `ScoreType`: 1 has a record of its own, 2 stands in the score list, 3 both.
struct Lord_war_event_scoreXml : table::Table<Lord_war_event_scoreXml> {
    static constexpr auto file = "xml/lord_war_event_score.xml";
    ROW(Attributes, (int) TypeID, (int) ScoreType);
    ROW(Cell, (int) ID, (int) Mark, (int) Num);
    using Head = table::Group<Attributes, Cell>;
};

struct Lord_war_targetXml : table::Table<Lord_war_targetXml> { // the names of these kinds
    static constexpr auto file = "xml/lord_war_target.xml";
    ROW(Cell, (int) TypeID, (string) NameTid, (string) DescribeTid);
};

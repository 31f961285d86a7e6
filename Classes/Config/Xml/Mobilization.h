#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// Settings, then by grade of the league; `NoticeTimeStart` and `NoticeTimeEnd` in minutes.
struct League_eventXml : table::Table<League_eventXml> {
    static constexpr auto file = "xml/league_event.xml";
    ROW(Attributes, (int) idx, (int) ActivityId, (int) TaskRank, (int) NeedMemberNum, (int) ActiveTime,
        (int) UpLevel, (int) DownLevel, (int) NeedScore, (int) ResetTime, (int) LeagueRewardRank,
        (string) StartTime, (string) EndTime, (int) IntervalTime, (int) CycleTime, (int) MatchAdvanceTime,
        (Items<int>) NoticeTimeStart, (Items<int>) NoticeTimeEnd, (int) RankMail);
    ROW(Cell, (int) Rank, (string) LeagueName, (int) BeginNum, (int) PerGroupNum, (int) QuestNum,
        (int) MaxQuest);
    using Head = table::Group<Attributes, Cell>;
};

struct League_event_rank_rewardXml : table::Table<League_event_rank_rewardXml> { // by rank of the league
    static constexpr auto file = "xml/league_event_rank_reward.xml";
    using CITEMREWARD = ItemCount;
    ROW(Cell, (int) Level, (Items<CITEMREWARD>) ItemReward);
};

// Reward levels of a player, by rising `Score` and `LimitRank`, the lowest grade of the league.
struct League_event_rewardXml : table::Table<League_event_rewardXml> {
    static constexpr auto file = "xml/league_event_reward.xml";
    using CITEMREWARD = ItemCount;
    ROW(Cell, (int) Level, (int) Score, (int) LimitRank, (Items<CITEMREWARD>) ItemReward);
};

struct League_event_taskXml : table::Table<League_event_taskXml> { // `Level`: quality; `Time` in seconds
    static constexpr auto file = "xml/league_event_task.xml";
    ROW(Cell, (int) Id, (int) Type, (int) SubType, (string) Icon, (string) Name, (int) Level,
        (Items<int>) Display, (int) Score, (int) Time, (int) Progress);
};

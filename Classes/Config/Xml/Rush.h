/*
 * Describes the rush events with their times and ranking limits, the rewards by rank, and the
 * marks that each kind of action earns.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Rush_eventXml : table::Table<Rush_eventXml> {
    static constexpr auto file = "xml/rush_event.xml";
    // The begin is text and the length an int, so the end has to be worked out from both.
    ROW(Cell, (int) Id, (int) ActivityStaticId, (int) ActivityId, (int) TypeID, (int) NewTime,
        (string) BeginTime, (int) Duration, (int) ShowTime, (int) ShowTimeEnd, (int) EventType, (int) Reward,
        (int) RankMax, (int) RankDisplay, (int) MinRankScore, (int) MailType, (string) Image, (string) Name);
};

struct Rush_event_rewardXml : table::Table<Rush_event_rewardXml> { // by reward set
    static constexpr auto file = "xml/rush_event_reward.xml";
    using CRANK = IntPair; // first and last rank
    using CREWARD = ItemCount;
    ROW(Attributes, (int) ID);
    // Both ends of `Rank` count: 4 and 10 cover seven ranks, while the same pair in
    // Operation_rankXml stops at rank 9.
    ROW(Cell, (int) Round, (CRANK) Rank, (Items<CREWARD>) ItemReward);
    using Head = table::Group<Attributes, Cell>;
};

struct Rush_event_scoreXml : table::Table<Rush_event_scoreXml> { // by kind of action
    static constexpr auto file = "xml/rush_event_score.xml";
    ROW(Cell, (int) TypeID, (Items<int>) PowerUp, (int) Mark, (string) Text, (string) Detail);
};

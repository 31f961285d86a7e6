/*
 * Describes the quiz event: when it runs, the rules and rewards of each kind of exam, and the
 * questions with their choices. Limits that hold for a whole exam stand in `Attributes`, its
 * reward steps in `Cell`.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Question_baseXml : table::Table<Question_baseXml> { // the quiz event
    static constexpr auto file = "xml/question_base.xml";
    // The start and end are text and must be parsed before they can be compared with the int
    // columns.
    ROW(Cell, (int) ID, (int) ActivityID, (string) Start_Time, (string) End_Time, (int) First_Time,
        (int) event_time, (int) Cycle_Time, (int) ShowTime, (int) CastalLv, (int) End_Reward_Time,
        (Items<int>) NoticeTimeStart, (Items<int>) NoticeTimeEnd);
};

// By kind of exam; `score`: first and last question.
struct Question_rewardXml : table::Table<Question_rewardXml> {
    static constexpr auto file = "xml/question_reward.xml";
    using CREWARD = ItemCount;
    ROW(Attributes, (int) ID, (int) stagetime, (int) answertime, (int) resttime, (int) needscore,
        (int) questionID, (int) revive, (int) Mail, (int) maxtask);
    // A `score` of 1 and 5 covers questions 1 to 5, and both entries are needed to know the range.
    ROW(Cell, (int) stage, (Items<int>) score, (int) time, (Items<CREWARD>) reward);
    using Head = table::Group<Attributes, Cell>;
};

struct Question_taskXml : table::Table<Question_taskXml> { // by question set; questions count from 1
    static constexpr auto file = "xml/question_task.xml";
    ROW(Attributes, (int) ID);
    ROW(Cell, (int) list, (string) question, (string) choice1, (string) choice2, (string) choice3,
        (string) choice4, (int) right);
    using Head = table::Group<Attributes, Cell>;
};

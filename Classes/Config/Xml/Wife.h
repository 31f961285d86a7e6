/*
 * Lays out the wife tables, one struct to an XML file, with no logic of its own. Each struct hands
 * itself to `table::Table` as template argument and gives its `file` and its kinds of row. Tables
 * of two levels also declare `Head`, which joins one `Attributes` with the `Cell` rows below it;
 * those without it are flat lists of `Cell`. Aliases such as `CREWARD` belong to their struct and
 * mean `ItemCount` in some tables and `IntPair` in others, so code must take the alias of the
 * table it reads.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct WifeXml : table::Table<WifeXml> { // by wife, then by level of favour
    static constexpr auto file = "xml/wife.xml";
    using CITEM = ItemCount;
    using CREWARD = ItemCount;
    using CEFFECT = IntPair;
    using CTOUCH = IntPair;
    // What holds for a wife at every level of favour stands here once; what changes with the level
    // is in `Cell`. The aliases have to come before the rows, since field types name them.
    ROW(Attributes, (int) ID, (string) Name, (int) Music_common, (int) Music_other, (int) Appointment_common,
        (int) Appointment_other, (string) Desc, (string) Head_Icon, (string) Head_Icon_Dark,
        (string) Wife_Body, (Items<string>) Spine, (Items<string>) Spine_atlas, (Items<string>) Spine_Arab,
        (Items<string>) Spine_atlas_Arab, (int) get, (string) Get_Des, (Items<CITEM>) Item, (int) WifeCd,
        (int) Appointment, (int) Appointment_item, (int) Touch, (string) Touch_place, (int) Touch_Num,
        (int) Dialogue, (int) Dialogue_Times, (string) Shoot_Welcome, (int) Touch_Pop);
    ROW(Cell, (int) Level, (int) Exp, (Items<int>) BuffEffect, (Items<CEFFECT>) Wife_Effect,
        (int) Wife_Reward, (int) Wife_Reward_Probability, (Items<CTOUCH>) Wife_Touch, (Items<CREWARD>) Reward,
        (int) Unlock_Appointment, (int) Unlock_love, (int) Unlock_dress, (int) Shoot_Buff);
    using Head = table::Group<Attributes, Cell>;
};

struct Wife_achievementXml : table::Table<Wife_achievementXml> {
    static constexpr auto file = "xml/wife_achievement.xml";
    using CREWARD = ItemCount;
    ROW(Attributes, (int) Id);
    ROW(Cell, (int) TaskId, (int) AchievementIcon, (string) AchievementDescriptionId, (int) AchievementType,
        (Items<int>) Value, (int) Value_Client, (Items<CREWARD>) ItemReward);
    using Head = table::Group<Attributes, Cell>;
};

// The lines of all dates: date x 1000 + line.
struct Wife_appointmentXml : table::Table<Wife_appointmentXml> {
    static constexpr auto file = "xml/wife_appointment.xml";
    ROW(Cell, (int) Dialogue_ID, (int) type, (string) Dialogue, (string) Choice1, (string) Choice2,
        (int) branch1, (int) branch2, (int) stop, (int) Result);
};

struct Wife_appointment_baseXml : table::Table<Wife_appointment_baseXml> { // by wife, then by date
    static constexpr auto file = "xml/wife_appointment_base.xml";
    ROW(Attributes, (int) ID);
    ROW(Cell, (int) Appointment_ID, (string) Name, (string) Background, (int) Unlock_Level);
    using Head = table::Group<Attributes, Cell>;
};

struct Wife_dailyXml : table::Table<Wife_dailyXml> {
    static constexpr auto file = "xml/wife_daily.xml";
    using CREWARD = IntPair;
    ROW(Cell, (int) ID, (int) EXPAdd, (Items<CREWARD>) DailyReward, (int) Effect);
};

struct Wife_dialogueXml : table::Table<Wife_dialogueXml> { // by wife, then by question
    static constexpr auto file = "xml/wife_dialogue.xml";
    ROW(Attributes, (int) ID);
    // The three choices are separate fields, not a list. The case of their names differs,
    // `Reward1` but `reward2` and `reward3`, and code has to spell them exactly so.
    ROW(Cell, (int) Dialogue_ID, (string) Dialogue, (string) Choice1, (int) Reward1, (int) Reward1_EXP,
        (string) Choice2, (int) reward2, (int) Reward2_EXP, (string) Choice3, (int) reward3,
        (int) Reward3_EXP);
    using Head = table::Group<Attributes, Cell>;
};

// By game: 1 bedroom, 2 dinner, 3 garden, 4 bathroom, 5 cards, 6 hunt, whose lists go by kind of prey.
struct Wife_gameXml : table::Table<Wife_gameXml> {
    static constexpr auto file = "xml/wife_game.xml";
    using CREWARD = IntPair;
    using CPOINT = IntPoint;
    // Has to be declared before `Attributes`, whose `Hit_Range` is a list of it.
    ROW(CSIZE, (int) width, (int) height);
    // Where lists go by kind of prey, the position is the only link between them: a new kind needs
    // its entry at the same place in each such list.
    ROW(Attributes, (int) Id, (string) Game_Name, (string) Background_Name, (string) Game_rule,
        (string) Game_icon, (string) Background, (int) time, (Items<CREWARD>) Reward, (Items<int>) Game_Audio,
        (Items<string>) Dialogue, (string) Times_Tip, (Items<int>) speed, (Items<int>) score,
        (int) Ready_Time, (Items<CSIZE>) Hit_Range, (Items<CPOINT>) Location, (Items<int>) Head_Location,
        (Items<float>) Head_Ratio, (int) Game_Times, (Items<int>) Max_Score, (int) Rank_CD, (int) Speed_Shoot,
        (float) Produce_rate, (Items<int>) Extra_Arrow, (Items<int>) Rush_hour, (Items<int>) Wolf_Arrow,
        (int) Arrow_Item, (int) Arrow_Max);
    ROW(Cell, (int) Game, (int) Heart, (Items<CREWARD>) Itemreward, (Items<int>) Gamereward, (int) maxmount,
        (Items<int>) pop);
    using Head = table::Group<Attributes, Cell>;
};

// Price of each further game; `CostNew` counts.
struct Wife_game_refreshXml : table::Table<Wife_game_refreshXml> {
    static constexpr auto file = "xml/wife_game_refresh.xml";
    ROW(Cell, (int) Times, (int) Cost, (int) CostNew);
};

struct Wife_photoXml : table::Table<Wife_photoXml> {
    static constexpr auto file = "xml/wife_photo.xml";
    ROW(Attributes, (int) ID);
    ROW(Cell, (int) PhotoID, (int) Wife, (int) Get, (string) Get_Desc, (string) Image, (string) Unlock_Image,
        (string) Share_Image, (string) ImageURL);
    using Head = table::Group<Attributes, Cell>;
};

// How dates end. The first two digits of an ending are its date; `Endding`: 1 ordinary, 2 perfect.
struct Wife_resultXml : table::Table<Wife_resultXml> {
    static constexpr auto file = "xml/wife_result.xml";
    using CREWARD = IntPair;
    // An ending numbered 1502 belongs to date 15; the rule of the first two digits works only for
    // dates from 10 to 99.
    ROW(Cell, (int) Result, (string) Result_name, (Items<string>) Result_Desc, (Items<CREWARD>) Reward,
        (Items<CREWARD>) Reward_Repeat, (int) Endding, (string) Endding_Image, (string) ImageURL,
        (Items<int>) EffectID);
};

struct Wife_scheduleXml : table::Table<Wife_scheduleXml> { // by wife, then by time of day, 1 to 4
    static constexpr auto file = "xml/wife_schedule.xml";
    ROW(Attributes, (int) ID);
    ROW(Cell, (int) Time, (int) Time_hour, (string) Time_icon, (string) Time_Name, (int) Scenes, (int) Cost);
    using Head = table::Group<Attributes, Cell>;
};

struct Wife_shootXml : table::Table<Wife_shootXml> { // rewards of the hunt
    static constexpr auto file = "xml/wife_shoot.xml";
    using CRANK = IntPair; // first rank, and the one after the last
    using CREWARD = ItemCount;
    // `TopAward` is a half-open range: 1 and 2 mean rank 1 alone, 4 and 11 mean ranks 4 to 10. The
    // next range has to begin with the number at which this one ends, or a rank falls between
    // them.
    ROW(Cell, (int) ID, (CRANK) TopAward, (Items<CREWARD>) FixReward);
};

struct Wife_touchXml : table::Table<Wife_touchXml> { // by wife, then by place: head, hands, chest, legs
    static constexpr auto file = "xml/wife_touch.xml";
    ROW(Attributes, (int) ID);
    ROW(Cell, (int) Type, (Items<int>) Dialogue_ID);
    using Head = table::Group<Attributes, Cell>;
};

struct Wife_touch_dialogueXml : table::Table<Wife_touch_dialogueXml> {
    static constexpr auto file = "xml/wife_touch_dialogue.xml";
    ROW(Cell, (int) Dialogue_ID, (string) Dialogue, (Items<int>) Sound, (Items<int>) Sound_Arabic);
};

struct Wife_wardrobeXml : table::Table<Wife_wardrobeXml> { // by wife, then by suit
    static constexpr auto file = "xml/wife_wardrobe.xml";
    // Kind 1 with threshold 12 asks for castle level 12, kind 2 with the same threshold for favour
    // 12. It stands before `Cell` because `Unlock` has this type.
    ROW(CUNLOCK, (int) kind, (int) threshold); // kind: 1 castle level, 2 favour
    ROW(Attributes, (int) ID);
    ROW(Cell, (int) Suit, (CUNLOCK) Unlock, (int) Suit_Common, (int) Suit_Arab, (string) Spine,
        (string) Spine_atlas, (string) Spine_Arab, (string) Spine_atlas_Arab);
    using Head = table::Group<Attributes, Cell>;
};

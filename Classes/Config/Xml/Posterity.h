#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// Children. `Gender` is 1 or 2, `Jazz` the level of their office.
struct Posterity_avatarXml : table::Table<Posterity_avatarXml> {
    static constexpr auto file = "xml/posterity_avatar.xml";
    ROW(Cell, (int) ID, (int) Gender, (string) BabyImage, (string) YoungIcon, (string) YoungImage,
        (string) AdultIcon, (string) AdultImage);
};

struct Posterity_baseXml : table::Table<Posterity_baseXml> { // only row 1 counts; times in seconds
    static constexpr auto file = "xml/posterity_base.xml";
    ROW(Cell, (int) ID, (int) RenameGold, (int) RequestCD, (int) RequestLimit, (int) RequestTimes,
        (int) RandomCD, (int) BlessingCD, (int) TaskTimes, (int) MarriageAdd, (int) DivorceTime,
        (int) DivorceCD, (ItemCount) RiseItem, (ItemCount) RiseItem10, (ItemCount) TrainItem1,
        (ItemCount) TrainItem10, (IntPair) BlessingReward, (int) RequestMAX, (Items<int>) RequestType,
        (int) TaskForceTimes);
};

struct Posterity_clientXml : table::Table<Posterity_clientXml> {
    static constexpr auto file = "xml/posterity_client.xml";
    ROW(Cell, (int) ID, (int) Gender, (string) Name, (string) Dialogue, (string) Icon, (string) Image);
};

struct Posterity_dialogueXml : table::Table<Posterity_dialogueXml> { // by gender; `Adult`: 1 no, 2 yes
    static constexpr auto file = "xml/posterity_dialogue.xml";
    ROW(Attributes, (int) Gender);
    ROW(Cell, (int) ID, (int) Adult, (string) Dialogue);
    using Head = table::Group<Attributes, Cell>;
};

struct Posterity_haremXml : table::Table<Posterity_haremXml> { // children a wife can have, by her favour
    static constexpr auto file = "xml/posterity_harem.xml";
    ROW(Attributes, (int) WifeID, (int) NowNum, (int) NowProbability);
    ROW(Cell, (int) WifeLV, (int) Probability, (int) LibraryID, (int) Num, (int) NumLimit);
    using Head = table::Group<Attributes, Cell>;
};

// Titles and weddings, by office level and gender.
struct Posterity_jazzXml : table::Table<Posterity_jazzXml> {
    static constexpr auto file = "xml/posterity_jazz.xml";
    ROW(Attributes, (int) ID);
    ROW(Cell, (int) Gender, (string) Name, (int) MarriageGold, (ItemCount) Marriageitem,
        (int) InterruptMarriageGold);
    using Head = table::Group<Attributes, Cell>;
};

struct Posterity_libraryXml : table::Table<Posterity_libraryXml> {
    static constexpr auto file = "xml/posterity_library.xml";
    ROW(Attributes, (int) LibraryID);
    ROW(Cell, (int) PosterityID, (int) Jazz, (int) LVLimit, (int) Stunt1ID, (int) Stunt2ID,
        (Items<int>) Stunt2Rreview);
    using Head = table::Group<Attributes, Cell>;
};

// By office level; with the last level a child is grown up.
struct Posterity_lvXml : table::Table<Posterity_lvXml> {
    static constexpr auto file = "xml/posterity_lv.xml";
    ROW(Attributes, (int) Jazz);
    ROW(Cell, (int) LV, (int) Exp);
    using Head = table::Group<Attributes, Cell>;
};

struct Posterity_nameXml : table::Table<Posterity_nameXml> { // by gender; the names themselves
    static constexpr auto file = "xml/posterity_name.xml";
    ROW(Attributes, (int) Gender);
    ROW(Cell, (int) ID, (string) Name);
    using Head = table::Group<Attributes, Cell>;
};

struct Posterity_raiseXml : table::Table<Posterity_raiseXml> { // what an hour of study may bring
    static constexpr auto file = "xml/posterity_raise.xml";
    ROW(Cell, (int) ID, (int) EXP, (int) Probability, (string) Icon);
};

struct Posterity_stunt1Xml : table::Table<Posterity_stunt1Xml> { // first training, then its levels
    static constexpr auto file = "xml/posterity_stunt1.xml";
    ROW(Attributes, (int) Stunt1ID);
    ROW(Cell, (int) Stunt1LV, (int) Stunt1BuffID, (int) Power);
    using Head = table::Group<Attributes, Cell>;
};

// Second training: the buffs it may bring. Their ids begin with the four digits of the training.
struct Posterity_stunt2Xml : table::Table<Posterity_stunt2Xml> {
    static constexpr auto file = "xml/posterity_stunt2.xml";
    ROW(Attributes, (int) Stunt2ID, (int) Times);
    ROW(Cell, (int) BuffTID, (int) Probability, (string) BuffIcon, (int) Power);
    using Head = table::Group<Attributes, Cell>;
};

// Only the first row counts; `Chain` 1: tell the league.
struct Posterity_taskXml : table::Table<Posterity_taskXml> {
    static constexpr auto file = "xml/posterity_task.xml";
    ROW(Cell, (int) Id, (int) Chain, (int) Type, (int) SubType, (int) Progress, (string) Name, (int) SkipType,
        (int) SkipValue, (int) SkipEmptyIndex, (int) GuideID, (int) Class);
};

/*
 * Layouts for the card-flipping event: its schedule, the contents of the cards, the chances, the
 * costs of refreshing and shuffling, and the look. Refreshes are paid in gold and shuffles in
 * items, and the shuffle costs also depend on the skin.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Treasure_cardXml : table::Table<Treasure_cardXml> { // only row 1 counts
    static constexpr auto file = "xml/treasure_card.xml";
    using CSYSMSG = IntPair;
    ROW(Cell, (int) Id, (int) TypeID, (int) ActivityID, (string) BeginTime, (string) EndTime,
        (string) Begin_Client, (string) End_Client, (string) End2_Client, (int) Refresh_free,
        (int) Refresh_everyday, (int) ShowTime, (Items<CSYSMSG>) SysMsg);
};

struct Treasure_card_dropXml : table::Table<Treasure_card_dropXml> { // `Type`: 1 an item, 2 a multiplier
    static constexpr auto file = "xml/treasure_card_drop.xml";
    ROW(Attributes, (int) DropId);
    // Check `Type` before using `ItemID`, because a card of type 2 is a multiplier and not an
    // item.
    ROW(Cell, (int) ID, (int) DropNum, (int) Type, (int) ItemID, (int) Num, (int) Probability,
        (int) Broadcast, (string) icon);
    using Head = table::Group<Attributes, Cell>;
};

struct Treasure_card_probabilityXml : table::Table<Treasure_card_probabilityXml> {
    static constexpr auto file = "xml/treasure_card_probability.xml";
    ROW(Cell, (int) Id, (int) DropProbability);
};

// Price of each refresh after the free ones.
struct Treasure_card_refreshXml : table::Table<Treasure_card_refreshXml> {
    static constexpr auto file = "xml/treasure_card_refresh.xml";
    // The free refreshes come from Treasure_cardXml: if `Refresh_free` is 2, the third refresh is
    // the first one priced here.
    ROW(Cell, (int) Refresh_times, (int) Cost_gold);
};

// By skin, then by number of the shuffle.
struct Treasure_card_ShuffleXml : table::Table<Treasure_card_ShuffleXml> {
    static constexpr auto file = "xml/treasure_card_Shuffle.xml";
    using CSHUFFLECOST = ItemCount;
    ROW(Attributes, (int) SkinType);
    ROW(Cell, (int) Shuffle_times, (CSHUFFLECOST) Cost_item);
    using Head = table::Group<Attributes, Cell>;
};

struct Treasure_card_skinXml : table::Table<Treasure_card_skinXml> { // by page of the event hub
    static constexpr auto file = "xml/treasure_card_skin.xml";
    // The texts, images and effects of a page are all strings in one row, so another look for the
    // event is a matter of data.
    ROW(Cell, (int) TypeID, (string) tid_ui_flip_card_text, (string) tid_ui_flip_card_help_info,
        (string) img_bg, (string) img_bg_1, (string) eff_e_ui_kapai_01, (string) eff_e_ui_kapai_02,
        (string) ui_flip_card_item_no_have);
};

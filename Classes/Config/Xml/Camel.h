/*
 * Layouts for the camel event. A group of CamelXml carries the texts and images of one art variant
 * as its attributes, and its cells describe the targets to be found in that variant.
 * Camel_shop_showXml stands apart as a flat list that gives a name to a type.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct CamelXml : table::Table<CamelXml> { // by art variant of the event, then by target
    static constexpr auto file = "xml/camel.xml";
    ROW(Attributes, (int) Art, (int) activityID, (string) tid_retrieve_monster_name,
        (string) tid_retrieve_search_btn, (string) tid_retrieve_search_tips, (string) tid_retrieve_map_help,
        (string) tid_retrieve_complete_tips, (string) tid_retrieve_complete_broadcast,
        (string) tid_retrieve_look_no, (string) tid_retrieve_search_share, (string) tid_retrieve_pop_help,
        (string) img_retrieve_search_btn, (string) img_retrieve_map_show_btn);
    ROW(Cell, (int) TargetID, (string) Icon, (string) NameTid, (string) DescribeTid);
    using Head = table::Group<Attributes, Cell>;
};

struct Camel_shop_showXml : table::Table<Camel_shop_showXml> {
    static constexpr auto file = "xml/camel_shop_show.xml";
    ROW(Cell, (int) type, (string) name);
};

/*
 * Describes the secret bosses as a flat table: one row holds a boss's looks, health, time, drops
 * and top rewards with their chances.
 */
#pragma once
#include "Config/Table.h"

struct Secret_bossXml : table::Table<Secret_bossXml> {
    static constexpr auto file = "xml/secret_boss.xml";
    ROW(Cell, (int) id, (string) act, (string) Head, (string) Image, (string) Name, (string) Dis, (int) Hp,
        (int) Time, (int) drop_nor, (int) drop_spe, (int) drop_death, (int) reward_top1,
        (int) reward_top1_chance, (int) reward_top2, (int) reward_top2_chance, (int) reward_top3,
        (int) reward_top3_chance, (int) lv, (int) next_lv_chance);
};

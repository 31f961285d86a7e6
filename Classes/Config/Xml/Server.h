/*
 * Describes the tables for merging servers: limits on what may move along, rewards sent with a
 * mail, the times and servers of a merge, and a whitelist of ids. All four are flat.
 */
#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

struct Server_merge_resXml : table::Table<Server_merge_resXml> { // what may move along, by castle level
    static constexpr auto file = "xml/server_merge_res.xml";
    // Unsigned, unlike IntPair, so amounts above 2147483647 fit. Subtracting more than the amount
    // wraps to a huge number instead of going below zero.
    ROW(CRESLIMIT, (unsigned) type, (unsigned) amount);
    ROW(Cell, (int) ID, (Items<CRESLIMIT>) ResLimit);
};

struct Server_merge_rewardXml : table::Table<Server_merge_rewardXml> {
    static constexpr auto file = "xml/server_merge_reward.xml";
    using CREWARD = IntPair;
    ROW(Cell, (int) ID, (int) MailID, (Items<CREWARD>) MergeReward);
};

struct Server_merge_timeXml : table::Table<Server_merge_timeXml> {
    static constexpr auto file = "xml/server_merge_time.xml";
    ROW(Cell, (int) ID, (string) BeginTime, (string) EndTime, (Items<int>) ServerID, (int) Days,
        (string) Operation, (string) Rule, (int) Team, (int) NewServerID, (string) Time3, (string) Time4);
};

struct Server_whitelistXml : table::Table<Server_whitelistXml> {
    static constexpr auto file = "xml/server_whitelist.xml";
    ROW(Cell, (int) QOXID);
};

/*
 * Checks that an id found in one sample table has its row in another. A test walks its rows and
 * passes each id with a text that says where it stood, and agree() reports both when the row is
 * missing. The tables come from the files that Sample puts into memoryFiles().
 */
#pragma once
// What many sample tables name in others.
#include "Config/Activity.h"
#include "Config/Buff.h"
#include "Config/Item.h"
#include "Config/Shop.h"
#include "Tests/Config/SampleTables.h"

class SampleLinks : public Sample {
protected:
    static void item(int id, const char* where)
    {
        agree(ItemConfig::singleton().getItemInofByID(id), where, id);
    }
    // An empty list fails too, since a loop over nothing would pass unnoticed; effects() below
    // accepts one.
    static void items(const std::vector<ItemCount>& list, const char* where)
    {
        EXPECT_FALSE(list.empty()) << where;
        for (const auto& entry : list)
            item(entry.id, where);
    }
    static void effect(int id, const char* where)
    {
        agree(CBuffEffect::singleton().getBuffEffectData(id), where, id);
    }
    static void effects(const std::vector<int>& ids, const char* where)
    {
        for (int id : ids)
            effect(id, where);
    }
    static void event(int id, const char* where)
    {
        agree(CActivityIconConfig::singleton().getActivityCfgInfo(id), where, id);
    }
    static void pack(int id, const char* where)
    {
        agree(CGiftPackConfig::singleton().rows.count(id), where, id);
    }
    // Products have no lookup here, so this searches the small gifts of all packs.
    static void product(int id, const char* where) // of the store
    {
        bool found = false;
        for (const auto& pack : CPackageShopConfig::singleton().getAllConfig())
            for (const auto& gift : pack.smallGifts)
                found |= gift.productId == id;
        agree(found, where, id);
    }
};

/*
 * Carries marches, rallies and investigations between servers: starting, joining, speeding up,
 * calling back and querying them. Most records are plain fields behind a preset id and a length
 * that starts at 0. The four that hold an army list define wire, which hands the members to w in a
 * fixed order and then passes the same list to wireArmyExtra. Because the members go in as
 * modifiable references, one such method can serve a w that reads as well as one that writes. The
 * ids are interleaved with those of the map messages, so a number skipped here may be in use
 * there.
 */
#pragma once
#include "Protocol/Map/MarchElements.h"

// 20903-21046 as far as they are about marches, rallies and investigations, between servers.
// Fields without a known meaning are named by their width: id 64 bits, value 16 or 32, flag 8.

struct SMSG_ARMY_RETURN {
    uint16_t length = 0, id = 20903;
    int64_t id1 = 0;
    uint16_t value = 0;
    // flag3 starts at 1 and the other two at 0, so a sender that sets none of them sends 0, 0, 1.
    uint8_t flag1 = 0, flag2 = 0, flag3 = 1;
};
struct SMSG_JOIN_BUILDUP {
    uint16_t length = 0, id = 20905;
    int64_t id1 = 0, id2 = 0;
    uint8_t flag = 0;
    uint16_t value1 = 0;
    uint32_t value2 = 0;
    int64_t id3 = 0, id4 = 0;
    std::vector<SMarchArmyInfo> armies;
    uint32_t value3 = 0;
    // Names the members one by one in the order of their declaration. A new field must be added to
    // this list too, otherwise w never sees it.
    void wire(auto& w)
    {
        w(length, id, id1, id2, flag, value1, value2, id3, id4, armies, value3);
        // Must follow the call above: if w is reading, armies gets its entries there, and before
        // that the extra step would find an empty list.
        wireArmyExtra(w, armies);
    }
};
struct SMSG_START_BUILDUP {
    uint16_t length = 0, id = 20906;
    int64_t id1 = 0, id2 = 0;
    uint32_t value1 = 0;
    uint16_t value2 = 0, value3 = 0;
    uint8_t flag1 = 0;
    uint16_t value4 = 0;
    uint32_t value5 = 0;
    uint8_t flag2 = 0;
    uint32_t value6 = 0;
    uint8_t flag3 = 0;
    int64_t id3 = 0;
    std::vector<SMarchArmyInfo> armies;
    // Same pattern as in SMSG_JOIN_BUILDUP: first the fixed fields, with armies last, then the
    // extra part of the armies. Both ends have to agree on this order, since the fields are passed
    // without names.
    void wire(auto& w)
    {
        w(length, id, id1, id2, value1, value2, value3, flag1, value4, value5, flag2, value6, flag3, id3,
          armies);
        wireArmyExtra(w, armies);
    }
};
struct SMSG_START_MARCH {
    uint16_t length = 0, id = 20907;
    int64_t id1 = 0;
    uint32_t value1 = 0;
    int64_t id2 = 0, id3 = 0, id4 = 0;
    uint16_t tileX = 0, tileY = 0;
    uint8_t flag = 0;
    uint16_t value2 = 0;
    uint32_t value3 = 0, value4 = 0, value5 = 0, value6 = 0, value7 = 0, value8 = 0, value9 = 0;
    std::vector<SMarchArmyInfo> armies;
    SoldierMap soldiers;
    // The soldiers go between the army list and its extra part, so the extra part does not
    // directly follow armies here.
    void wire(auto& w)
    {
        w(length, id, id1, value1, id2, id3, id4, tileX, tileY, flag, value2, value3, value4, value5, value6,
          value7, value8, value9, armies, soldiers);
        wireArmyExtra(w, armies);
    }
};
struct SMSG_BACK_MARCH {
    uint16_t length = 0, id = 20908;
    int64_t playerId = 0, marchId = 0;
};
// Unlike SMSG_BACK_MARCH, which names a player and a march, this one has a 16-bit value followed
// by a single id.
struct SMSG_IMM_BACK_MARCH {
    uint16_t length = 0, id = 20938;
    uint16_t value = 0;
    int64_t id1 = 0;
};
struct SMSG_MARCH_ACCELERATE {
    uint16_t length = 0, id = 20939;
    int64_t playerId = 0, marchId = 0;
    uint32_t value = 0;
};
// Leaves out the marchId of SMSG_MARCH_ACCELERATE, so the player is the only key.
struct SMSG_ALL_MARCH_ACCELERATE {
    uint16_t length = 0, id = 20940;
    int64_t playerId = 0;
    uint32_t value = 0;
};
struct SMSG_ACCELERATE_MARCH_CHECK_REQUEST {
    uint16_t length = 0, id = 20941;
    int64_t marchId = 0;
    uint8_t buyFlag = 0;
    uint32_t itemId = 0;
    int64_t id1 = 0;
};
// Repeats marchId, buyFlag, itemId and id1 of the check request in the same order, so the asker
// can go on without having stored them. flag1 starts at 1 and flag2 at 0; an answer that should
// differ must set them.
struct SMSG_ACCELERATE_MARCH_CHECK_RETURN {
    uint16_t length = 0, id = 20942;
    int64_t marchId = 0;
    uint8_t buyFlag = 0;
    uint32_t itemId = 0;
    int64_t id1 = 0;
    uint8_t flag1 = 1, flag2 = 0;
};
struct SMSG_INVESTIGATION_RESULT {
    uint16_t length = 0, id = 20950;
    uint8_t flag1 = 0;
    int64_t id1 = 0, id2 = 0;
    uint8_t flag2 = 0;
    uint16_t tileX = 0, tileY = 0;
    uint32_t value1 = 0;
    int64_t id3 = 0, id4 = 0, id5 = 0;
    uint32_t value2 = 0;
    uint8_t flag3 = 0;
    std::vector<SDefendInfo> defenders;
};
struct SMSG_INVESTIGATION_START {
    uint16_t length = 0, id = 20951;
    int64_t id1 = 0;
    uint8_t flag = 0;
    uint32_t value = 0;
};
struct SMSG_CANCEL_ALL_BUILDUP {
    uint16_t length = 0, id = 20962;
    int64_t id1 = 0;
};
struct SMSG_CHECK_MARCH_INFO {
    uint16_t length = 0, id = 20970;
    int64_t id1 = 0;
    // A list of two 16-bit numbers each; order and duplicates are kept, and it may be empty.
    std::vector<std::pair<uint16_t, uint16_t>> pairs;
};
struct SMSG_NOTIFY_EXIT_BUILDUP {
    uint16_t length = 0, id = 20973;
    int64_t id1 = 0, id2 = 0;
};
struct SMSG_QUERY_MARCH_ARMY_INFO {
    uint16_t length = 0, id = 20983;
    int64_t playerId = 0, marchId = 0;
    uint16_t queryKind = 0;
    uint8_t flag = 0;
};
struct SMSG_ANABASIS_RETURN {
    uint16_t length = 0, id = 20984;
    int64_t id1 = 0;
    uint16_t value = 0;
    uint8_t flag = 0;
};
// A flat record of one march. The names count each width apart from the other fields' meaning, and
// the value numbers run across 16 and 32 bits: value2 has 32 bits, value3 to value6 have 16,
// value7 onwards 32.
struct SMSG_UPDATE_MARCH_INFO {
    uint16_t length = 0, id = 20985;
    uint8_t flag1 = 0;
    int64_t id1 = 0;
    uint16_t value1 = 0;
    int64_t id2 = 0;
    uint8_t flag2 = 0;
    uint32_t value2 = 0;
    int64_t id3 = 0;
    uint16_t value3 = 0, value4 = 0, value5 = 0, value6 = 0;
    int64_t id4 = 0;
    uint32_t value7 = 0, value8 = 0;
    int64_t id5 = 0;
    uint8_t flag3 = 0;
    uint32_t value9 = 0, value10 = 0, value11 = 0, value12 = 0;
    int64_t id6 = 0, id7 = 0;
    uint8_t flag4 = 0, flag5 = 0;
    int64_t id8 = 0;
};
// Removing takes the marchId alone, in contrast to the long record of SMSG_UPDATE_MARCH_INFO.
struct SMSG_DEL_MARCH_INFO {
    uint16_t length = 0, id = 20986;
    int64_t marchId = 0;
};
struct SMSG_HARBOR_MARCH_HEARTBEAT {
    uint16_t length = 0, id = 20987;
    uint8_t flag = 0;
    uint32_t value = 0;
    int64_t id1 = 0;
};
struct SMSG_REQUEST_MARCH_INFO {
    uint16_t length = 0, id = 20992;
    int64_t marchId = 0;
};
// Gives the marchId of the request back ahead of the nested march, so the answer can be matched
// before the march itself is looked at.
struct SMSG_RESPONSE_MARCH_INFO {
    uint16_t length = 0, id = 20993;
    int64_t marchId = 0;
    uint32_t value1 = 0, value2 = 0;
    uint8_t flag1 = 0, flag2 = 0;
    SMarchInfoBase march;
};
struct SMSG_BACK_MARCH_BY_QUEUE_ID {
    uint16_t length = 0, id = 20998;
    int64_t id1 = 0;
    uint16_t queueId = 0;
    int64_t id2 = 0;
};
struct SMSG_REQUEST_MARCH_ID {
    uint16_t length = 0, id = 20999;
    int64_t id1 = 0;
};
// One id can lead to several marches, hence the list; with no entries it still answers for id1.
struct SMSG_RESPONSE_MARCH_ID {
    uint16_t length = 0, id = 21000;
    int64_t id1 = 0;
    std::vector<int64_t> marchIds;
};
struct SMSG_NOTIFY_HARBOR_MARCH_TIME {
    uint16_t length = 0, id = 21004;
    int64_t id1 = 0, id2 = 0;
    uint32_t value = 0;
};
struct SMSG_REQUEST_BUILDUP_BATTLE_MOVE_TIME {
    uint16_t length = 0, id = 21006;
    int64_t playerId = 0, id1 = 0;
};
struct SMSG_START_INVESTIGATION {
    uint16_t length = 0, id = 21009;
    int64_t id1 = 0, id2 = 0;
    uint16_t value1 = 0;
    uint32_t value2 = 0;
};
struct SMSG_END_INVESTIGATION {
    uint16_t length = 0, id = 21010;
    int64_t id1 = 0;
    uint16_t value = 0;
};
struct SMSG_ACC_INVESTIGATION {
    uint16_t length = 0, id = 21011;
    int64_t id1 = 0;
    uint16_t value1 = 0;
    uint32_t value2 = 0;
};
// Starts like SMSG_CHECK_MARCH_INFO, with id1 and the pairs, and adds the defenders after them.
struct SMSG_CROSS_CHECK_MARCH_INFO {
    uint16_t length = 0, id = 21025;
    int64_t id1 = 0;
    std::vector<std::pair<uint16_t, uint16_t>> pairs;
    std::vector<SDefendInfo> defenders;
};
struct SMSG_QUERY_HARBOR_MARCH {
    uint16_t length = 0, id = 21033;
    int64_t id1 = 0, id2 = 0;
    uint16_t value = 0;
};
struct SMSG_START_KNIGHT_MARCH {
    uint16_t length = 0, id = 21034;
    uint32_t value1 = 0;
    int64_t id1 = 0;
    uint16_t value2 = 0;
    uint32_t value3 = 0, value4 = 0;
    std::vector<SMarchArmyInfo> armies;
    int64_t id2 = 0;
    // Here id2 goes last, after the extra army part, which is why it needs a call of its own.
    // Moving it up to the other fields would shift everything behind it for the other end.
    void wire(auto& w)
    {
        w(length, id, value1, id1, value2, value3, value4, armies);
        wireArmyExtra(w, armies);
        w(id2);
    }
};
struct SMSG_REQUEST_QUEUE_MARCH_INFO {
    uint16_t length = 0, id = 21045;
    int64_t id1 = 0;
    uint16_t queueId = 0;
};
// Repeats id1 and queueId, the pair that SMSG_REQUEST_QUEUE_MARCH_INFO asks with.
struct SMSG_RESPONSE_QUEUE_MARCH_INFO {
    uint16_t length = 0, id = 21046;
    int64_t id1 = 0;
    uint16_t queueId = 0;
    uint8_t flag = 0;
    uint32_t value = 0;
    SMarchInfoBase march;
};

/*
 * Sends attacks on map objects out and brings their results back. The number of a result does not
 * follow from that of its attack: a castle attack is 20924 and its result 20911, while the cross
 * station attack 21017 is followed by its result 21018. Several messages have equal fields and
 * differ only in id, so the id must be read before the rest can be understood. Only 21015 has a
 * wire method, which sends an extra number for each army behind the ordinary fields.
 */
#pragma once
#include "Protocol/Elements.h"
#include "Protocol/Map/MarchElements.h"

// 20910-21041 as far as they are about attacks on the map and their results, between servers.
// Fields without a known meaning are named by their width: id 64 bits, value 16 or 32, flag 8.

struct SMSG_ATTACK_MONSTER_RESULT {
    uint16_t length = 0, id = 20910;
    int64_t id1 = 0, id2 = 0;
    uint8_t flag = 0;
    int64_t id3 = 0;
};
struct SMSG_ATTACK_CASTLE_RESULT {
    uint16_t length = 0, id = 20911;
    uint8_t flag = 0;
    int64_t id1 = 0;
    // The keys are unsigned while the single ids of this file are signed. Converting keeps the
    // bits, so -1 becomes 18446744073709551615; convert one side before comparing.
    KeepMap<uint64_t, int64_t> idValues;
};
struct SMSG_ATTACK_ALIEN_RESULT {
    uint16_t length = 0, id = 20912;
    int64_t id1 = 0;
    uint8_t flag = 0;
    int64_t id2 = 0;
    uint32_t value = 0;
    std::vector<uint32_t> values;
};
struct SMSG_ATTACK_OBJECT_BY_HARBOR_RESULT {
    uint16_t length = 0, id = 20913;
    uint8_t flag = 0;
    int64_t id1 = 0;
    uint32_t value = 0;
};
struct SMSG_ATTACK_RESOURCE_RESULT {
    uint16_t length = 0, id = 20914;
    int64_t id1 = 0;
    uint8_t flag = 0;
    int64_t id2 = 0, id3 = 0, id4 = 0;
};
struct SMSG_ATTACK_STATION_RESULT {
    uint16_t length = 0, id = 20915;
    int64_t id1 = 0;
    uint8_t flag = 0;
    int64_t id2 = 0, id3 = 0, id4 = 0;
};
struct SMSG_ATTACK_DOMINION_RESULT {
    uint16_t length = 0, id = 20916;
    int32_t dominionId = 0;
    int64_t id1 = 0;
    uint8_t flag1 = 0, flag2 = 0;
    List32<uint64_t> ids;
};
// Names the attack by dominion and id1 alone, in the same layout as the trade cancel 20919.
struct SMSG_CANCEL_ATTACK_DOMINION {
    uint16_t length = 0, id = 20917;
    int32_t dominionId = 0;
    int64_t id1 = 0;
};
struct SMSG_ATTACK_DOMINION_TRADE_RESULT {
    uint16_t length = 0, id = 20918;
    int32_t dominionId = 0;
    int64_t id1 = 0;
    uint8_t flag = 0;
    List32<uint64_t> ids;
};
struct SMSG_CANCEL_ATTACK_DOMINION_TRADE {
    uint16_t length = 0, id = 20919;
    int32_t dominionId = 0;
    int64_t id1 = 0;
};
struct SMSG_ATTACK_MONSTER {
    uint16_t length = 0, id = 20921;
    int64_t id1 = 0, objectId = 0;
    uint32_t monsterId = 0;
    uint16_t tileX = 0, tileY = 0, value = 0;
    // Starts at 1, unlike the flags of the other messages here, so 0 has to be set on purpose.
    uint8_t flag = 1;
};
// Field for field the same as the station attack 20923, so a change to one probably concerns the
// other, yet nothing in the code keeps them equal.
struct SMSG_ATTACK_RESOURCE {
    uint16_t length = 0, id = 20922;
    int64_t id1 = 0, id2 = 0, id3 = 0;
    uint16_t value1 = 0;
    int64_t id4 = 0;
    uint16_t value2 = 0, value3 = 0, value4 = 0;
};
struct SMSG_ATTACK_STATION {
    uint16_t length = 0, id = 20923;
    int64_t id1 = 0, id2 = 0, id3 = 0;
    uint16_t value1 = 0;
    int64_t id4 = 0;
    uint16_t value2 = 0, value3 = 0, value4 = 0;
};
struct SMSG_ATTACK_CASTLE {
    uint16_t length = 0, id = 20924;
    int64_t id1 = 0;
    // Each entry joins a 64-bit id with a 16-bit number. As a plain list it keeps the order and
    // does not stop the same id from appearing twice.
    std::vector<std::pair<uint64_t, uint16_t>> pairs;
    int64_t id2 = 0, id3 = 0;
};
struct SMSG_ATTACK_ALIEN {
    uint16_t length = 0, id = 20925;
    uint32_t value1 = 0;
    int64_t id1 = 0, objectId = 0;
    uint32_t invasionId = 0;
    uint16_t tileX = 0, tileY = 0;
    uint32_t value2 = 0;
    std::vector<uint32_t> values;
    std::vector<std::pair<uint64_t, uint16_t>> pairs;
    int64_t id2 = 0;
};
struct SMSG_ATTACK_CASTLE_BY_HARBOR {
    uint16_t length = 0, id = 20926;
    int64_t id1 = 0;
    uint32_t value1 = 0;
    int64_t id2 = 0;
    uint32_t value2 = 0;
    std::vector<std::pair<uint64_t, uint16_t>> pairs;
    int64_t id3 = 0;
};
// Has the same layout as 20928, but the two results differ: 20916 has two flags and 20918 only
// one.
struct SMSG_ATTACK_DOMINION {
    uint16_t length = 0, id = 20927;
    int64_t id1 = 0;
    std::vector<AttackDominionInfo> attacks;
    uint32_t value = 0;
    int64_t id2 = 0;
};
struct SMSG_ATTACK_TRADE {
    uint16_t length = 0, id = 20928;
    int64_t id1 = 0;
    std::vector<AttackDominionInfo> attacks;
    uint32_t value = 0;
    int64_t id2 = 0;
};
struct SMSG_NOTIFY_DEFEND_BY_ATTACK {
    uint16_t length = 0, id = 21005;
    uint8_t flag = 0;
    uint32_t value = 0;
    int64_t id1 = 0;
    std::string text1, text2;
    std::vector<int64_t> ids;
};
// Equals 21005 without its leading flag, so code that fills both can share all but that first
// field.
struct SMSG_EXPEDITION_DEFENDER_MOVED {
    uint16_t length = 0, id = 21007;
    uint32_t value = 0;
    int64_t id1 = 0;
    std::string text1, text2;
    std::vector<int64_t> ids;
};
struct SMSG_NOTIFY_ATTACK_CASTLE_MOVE {
    uint16_t length = 0, id = 21008;
    int64_t id1 = 0;
    uint32_t value = 0;
    std::string text;
};
struct SMSG_CANNON_BATTLE_DAMAGE {
    uint16_t length = 0, id = 21012;
    List32<NumberValue> damages;
};
// Repeats the fields of 20926 in the same order under another id.
struct SMSG_ATTACK_CROSS_CASTLE_BY_HARBOR {
    uint16_t length = 0, id = 21014;
    int64_t id1 = 0;
    uint32_t value1 = 0;
    int64_t id2 = 0;
    uint32_t value2 = 0;
    std::vector<std::pair<uint64_t, uint16_t>> pairs;
    int64_t id3 = 0;
};
struct SMSG_ATTACK_BATTLE_MAP_OBJECT_RESULT {
    uint16_t length = 0, id = 21015;
    uint8_t flag = 0;
    uint32_t value = 0;
    int64_t id1 = 0, id2 = 0, id3 = 0;
    KeepMap<uint64_t, std::vector<SMarchArmyInfo>> armyMap;
    // Sends the armies first and their armyExtra values afterwards in a second map with the same
    // keys. If key 7 holds two armies with the extras 5 and 9, the second map holds 7 with the
    // list 5, 9, and the reader puts them back by position.
    void wire(auto& w)
    {
        w(length, id, flag, value, id1, id2, id3, armyMap);
        KeepMap<uint64_t, std::vector<uint32_t>> armyExtraMap;
        // Only a writer collects the extras; a reader starts with an empty map that the next call
        // fills. A key whose army list is empty gets no entry here, because the entry is made by
        // the first push_back.
        if (!w.reading())
            for (auto& [key, armies] : armyMap)
                for (auto& army : armies)
                    armyExtraMap[key].push_back(army.armyExtra);
        // Has to come after armyMap in both directions, since the order of these two calls is the
        // order of the data.
        w(armyExtraMap);
        // A writer is done here; going on would only copy the extras back onto the armies they
        // came from.
        if (!w.reading()) return;
        for (auto& [key, armies] : armyMap) {
            const auto extra = armyExtraMap.find(key);
            // Skips a key without extras or with a different number of them. Two armies with three
            // extras keep the armyExtra they had, because positions could no longer be trusted,
            // and the check also keeps the index below within both lists.
            if (extra == armyExtraMap.end() || extra->second.size() != armies.size()) continue;
            for (size_t i = 0; i < armies.size(); ++i)
                armies[i].armyExtra = extra->second[i];
        }
    }
};
struct SMSG_ATTACK_CROSS_CASTLE_BY_HARBOR_RESULT {
    uint16_t length = 0, id = 21016;
    uint8_t flag = 0;
    int64_t id1 = 0;
    uint32_t value = 0;
};
// Has the same fields as 21019. value1 and value3 have 32 bits, but value2, value4 and value5 only
// 16, so a number above 65535 does not fit in those three.
struct SMSG_ATTACK_CROSS_STATION_BY_HARBOR {
    uint16_t length = 0, id = 21017;
    int64_t id1 = 0, id2 = 0;
    uint32_t value1 = 0;
    int64_t id3 = 0;
    uint16_t value2 = 0;
    uint32_t value3 = 0;
    uint16_t value4 = 0, value5 = 0;
    std::vector<std::pair<uint64_t, uint16_t>> pairs;
};
struct SMSG_ATTACK_CROSS_STATION_BY_HARBOR_RESULT {
    uint16_t length = 0, id = 21018;
    uint8_t flag = 0;
    int64_t id1 = 0;
    uint32_t value = 0;
    int64_t id2 = 0;
};
struct SMSG_ATTACK_CROSS_RESOURCE_BY_HARBOR {
    uint16_t length = 0, id = 21019;
    int64_t id1 = 0, id2 = 0;
    uint32_t value1 = 0;
    int64_t id3 = 0;
    uint16_t value2 = 0;
    uint32_t value3 = 0;
    uint16_t value4 = 0, value5 = 0;
    std::vector<std::pair<uint64_t, uint16_t>> pairs;
};
struct SMSG_ATTACK_CROSS_RESOURCE_BY_HARBOR_RESULT {
    uint16_t length = 0, id = 21020;
    uint8_t flag = 0;
    int64_t id1 = 0;
    uint32_t value = 0;
    int64_t id2 = 0;
};
struct SMSG_ATTACK_CROSS_DOMINION_BY_HARBOR {
    uint16_t length = 0, id = 21021;
    int64_t id1 = 0;
    uint32_t value1 = 0, value2 = 0, value3 = 0;
    std::vector<std::pair<uint64_t, uint16_t>> pairs;
    int64_t id2 = 0;
};
struct SMSG_ATTACK_CROSS_DOMINION_BY_HARBOR_RESULT {
    uint16_t length = 0, id = 21022;
    uint8_t flag1 = 0;
    int64_t id1 = 0;
    uint32_t value1 = 0, value2 = 0;
    uint8_t flag2 = 0;
    List32<uint64_t> ids;
};
struct SMSG_ATTACK_BY_SAME_MAP_REQUEST {
    uint16_t length = 0, id = 21023;
    uint8_t flag1 = 0;
    int64_t id1 = 0;
    uint32_t value1 = 0;
    uint8_t flag2 = 0;
    int64_t id2 = 0;
    uint32_t value2 = 0;
    int64_t id3 = 0;
    uint32_t value3 = 0;
    uint16_t value4 = 0, value5 = 0;
    // Two lists of the same type, as are values1 and values2 below: the compiler will not notice
    // if they are swapped.
    std::vector<std::pair<uint64_t, uint16_t>> pairs1, pairs2;
    std::vector<uint32_t> values1, values2;
};
struct SMSG_ATTACK_BY_SAME_MAP_RESULT {
    uint16_t length = 0, id = 21024;
    uint8_t flag = 0;
    int64_t id1 = 0;
};
struct SMSG_KNIGHT_ATTACK_CASTLE {
    uint16_t length = 0, id = 21035;
    uint32_t value1 = 0;
    int64_t id1 = 0;
    uint16_t value2 = 0;
    int64_t id2 = 0, id3 = 0;
};
// Repeats only the 32-bit value and id1 of the attack 21035; the result 21040 has the same two and
// a flag.
struct SMSG_KNIGHT_CANCEL_ATTACK_CASTLE {
    uint16_t length = 0, id = 21039;
    uint32_t value = 0;
    int64_t id1 = 0;
};
struct SMSG_KNIGHT_ATTACK_CASTLE_RESULT {
    uint16_t length = 0, id = 21040;
    uint32_t value = 0;
    int64_t id1 = 0;
    uint8_t flag = 0;
};
struct SMSG_ATTACK_BOSS {
    uint16_t length = 0, id = 21041;
    int64_t id1 = 0, id2 = 0;
    uint32_t value1 = 0;
    uint16_t value2 = 0, value3 = 0, value4 = 0;
    int64_t id3 = 0, id4 = 0;
};

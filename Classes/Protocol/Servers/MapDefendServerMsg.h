/*
 * Keeps battles, defenders and collected resources in step between servers. A battle is added as a
 * rally by 20947 or as a normal one by 20948, then changed and deleted by messages that name it by
 * battleId. Defenders who have arrived and those still on the way have separate messages to add
 * and delete them. The two messages with armies, 20904 and 20969, have wire methods, because the
 * extra data of the armies goes behind all other fields.
 */
#pragma once
#include "Protocol/Elements.h"
#include "Protocol/Map/MarchElements.h"

// 20904-21028 as far as they are about battles, defenders and collected resources, between servers.
// Fields without a known meaning are named by their width: id 64 bits, value 16 or 32, flag 8.

struct SPendingDefendInfo { // a defender who is on his way
    // Wraps the ordinary defender record, so a change to SDefendInfo also reaches 20961, 20963 and
    // 21028, which carry this one.
    SDefendInfo defender;
    uint32_t value1 = 0, value2 = 0;
};

struct SMSG_START_DEFEND {
    uint16_t length = 0, id = 20904;
    int64_t id1 = 0;
    uint8_t flag = 0;
    uint16_t value1 = 0;
    uint32_t value2 = 0;
    int64_t id2 = 0, id3 = 0, id4 = 0, id5 = 0;
    std::vector<SMarchArmyInfo> armies;
    SoldierMap soldiers;
    uint32_t value3 = 0;
    // The armies go through before wireArmyExtra, which needs them in place when reading. A new
    // field must be added at the same spot for both ends, as one call serves both directions.
    void wire(auto& w)
    {
        w(length, id, id1, flag, value1, value2, id2, id3, id4, id5, armies, soldiers, value3);
        wireArmyExtra(w, armies);
    }
};
struct SMSG_RESOURCE_COLLECT {
    uint16_t length = 0, id = 20935;
    int64_t id1 = 0;
    uint32_t value1 = 0;
    uint16_t value2 = 0;
    uint8_t flag1 = 0;
    uint32_t value3 = 0;
    int64_t id2 = 0;
    uint16_t value4 = 0, value5 = 0;
    uint32_t value6 = 0;
    uint8_t flag2 = 0, flag3 = 0;
};
struct SMSG_SYNC_JOIN_BATTLE {
    uint16_t length = 0, id = 20943;
    int64_t id1 = 0, id2 = 0;
    uint16_t value1 = 0, value2 = 0;
    uint8_t flag = 0;
};
struct SMSG_UPDATE_BATTLE_ATK_TIME {
    uint16_t length = 0, id = 20944;
    int64_t battleId = 0;
    uint32_t attackTime = 0;
    uint8_t flag = 0;
};
struct SMSG_UPDATE_BATTLE_VERSION {
    uint16_t length = 0, id = 20945;
    // Carries no version number, only the battle concerned, so the receiver has to work out the
    // new version itself.
    int64_t battleId = 0;
};
struct SMSG_UPDATE_BATTLE_DST_POS {
    uint16_t length = 0, id = 20946;
    int64_t battleId = 0;
    uint16_t tileX = 0, tileY = 0;
    uint8_t flag = 0;
};
// Holds more than 20948 does: the kind of battle, the rally type and two separate times, for the
// end of gathering and for the attack.
struct SMSG_ADD_BUILDUP_BATTLE {
    uint16_t length = 0, id = 20947;
    int64_t battleId = 0;
    uint8_t battleKind = 0, buildupType = 0;
    uint32_t gatherEndTime = 0, attackTime = 0;
    int64_t id1 = 0;
    uint32_t value1 = 0;
    uint16_t value2 = 0;
    int64_t id2 = 0;
    uint32_t value3 = 0;
    uint16_t value4 = 0, value5 = 0;
    int64_t id3 = 0;
    uint16_t value6 = 0;
    uint8_t flag = 0;
};
struct SMSG_ADD_NORMAL_BATTLE {
    uint16_t length = 0, id = 20948;
    int64_t battleId = 0;
    uint8_t flag1 = 0;
    uint16_t value1 = 0;
    uint32_t value2 = 0;
    int64_t id1 = 0;
    uint16_t value3 = 0;
    uint32_t value4 = 0;
    int64_t id2 = 0;
    uint16_t value5 = 0;
    uint32_t value6 = 0;
    uint16_t value7 = 0, value8 = 0;
    uint8_t flag2 = 0;
};
struct SMSG_DEL_BATTLE {
    uint16_t length = 0, id = 20949;
    int64_t battleId = 0;
    uint8_t flag = 0;
};
struct SMSG_SUPPORT_RESOURCE_RESULT {
    uint16_t length = 0, id = 20952;
    int64_t id1 = 0, id2 = 0;
    uint16_t value = 0;
    // Starts at 3, like the results of 22063 and 22064, so a sender must set 0 itself if it means
    // 0.
    uint8_t flag = 3;
};
struct SMSG_UPDATE_COLLECT_RESOURCE {
    uint16_t length = 0, id = 20957;
    int64_t id1 = 0;
    uint16_t value1 = 0;
    uint32_t value2 = 0;
};
struct SMSG_ADD_COLLECT_RESOURCE {
    uint16_t length = 0, id = 20958;
    uint8_t flag = 0;
    int64_t id1 = 0;
    uint16_t value1 = 0;
    uint32_t value2 = 0;
    uint16_t value3 = 0, value4 = 0;
    uint32_t value5 = 0, value6 = 0, value7 = 0, value8 = 0, value9 = 0, value10 = 0;
};
struct SMSG_ADD_DEFEND {
    uint16_t length = 0, id = 20959;
    SDefendInfo defender;
};
struct SMSG_DEL_DEFEND {
    uint16_t length = 0, id = 20960;
    int64_t id1 = 0;
    uint16_t value = 0;
};
struct SMSG_UPDATE_PENDING_DEFEND_TIME {
    uint16_t length = 0, id = 20961;
    // Carries the whole pending record and not just the time, so the receiver gets the defender's
    // data as well.
    SPendingDefendInfo defender;
};
struct SMSG_ADD_PENDING_DEFEND {
    uint16_t length = 0, id = 20963;
    SPendingDefendInfo defender;
};
struct SMSG_DEL_PENDING_DEFEND {
    uint16_t length = 0, id = 20964;
    int64_t id1 = 0, id2 = 0;
    uint32_t value1 = 0;
    uint16_t value2 = 0;
    uint8_t flag = 0;
};
struct SMSG_BACK_DEFEND {
    uint16_t length = 0, id = 20969;
    SDefendInfo defender;
    uint32_t value1 = 0;
    uint16_t value2 = 0, value3 = 0;
    uint32_t value4 = 0;
    int64_t id1 = 0;
    std::vector<SMarchArmyInfo> armies;
    SoldierMap soldiers;
    // Follows the pattern of 20904: all fields first, then the army extras at the very end, behind
    // the soldiers.
    void wire(auto& w)
    {
        w(length, id, defender, value1, value2, value3, value4, id1, armies, soldiers);
        wireArmyExtra(w, armies);
    }
};
struct SMSG_SYNC_EXIT_BATTLE {
    uint16_t length = 0, id = 20974;
    int64_t id1 = 0, id2 = 0;
    uint16_t value = 0;
    uint8_t flag = 0;
};
struct SMSG_UPDATE_COLLECT_EFFECT {
    uint16_t length = 0, id = 20975;
    int64_t id1 = 0;
    std::vector<NumberValue> collectEffects;
};
struct SMSG_OTHER_MAP_SYNC_DOMINION_DEFEND_INFO_REQUEST {
    uint16_t length = 0, id = 21027;
    int64_t id1 = 0;
    uint32_t value = 0;
};
struct SMSG_OTHER_MAP_SYNC_DOMINION_DEFEND_INFO_RESPONSE {
    uint16_t length = 0, id = 21028;
    int64_t id1 = 0;
    uint32_t value1 = 0, value2 = 0;
    // A list of full pending records, each with its two extra numbers, where 20959 sends one plain
    // defender.
    std::vector<SPendingDefendInfo> defenders;
};

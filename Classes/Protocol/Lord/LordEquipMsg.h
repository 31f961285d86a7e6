/*
 * Carries the lord's pieces of equipment and what is done to them: forging, wearing, setting gems,
 * grouping into suits, awakening, and merging or decomposing materials and gems. 2151 brings the
 * whole stock, split into stored pieces, worn pieces and suits, and later messages change parts of
 * it. Pieces are addressed by equipId; configId says what kind a piece is and is no lasting key,
 * as awakening changes it. Suits hold only equipIds, so the pieces themselves have to be looked up
 * among the stored and worn ones.
 */
#pragma once
#include "Protocol/Elements.h"

// 2150-2180: the lord's equipment, its forge, gems and suits

struct LordEquipBase {
    int32_t equipId = 0;  // of this piece
    int32_t configId = 0; // changes when the piece is awakened
    std::array<int32_t, 4> gems{};
};
struct LordEquipInfo : LordEquipBase { // a piece that is worn
    using Base = LordEquipBase;
    uint8_t slot = 0;
    // Writes the fields of the stored piece first and the slot last. The cast hands over only the
    // base part; passing the object itself would lead back into this method.
    void wire(auto& w) { w(static_cast<Base&>(*this), slot); }
};
struct LordEquipPackageInfo { // a suit
    uint8_t index = 0;
    std::string name;
    // The position is the slot, so an empty one needs its 0. Leaving it out would move the later
    // pieces to other slots.
    std::array<int32_t, 8> equipIds{}; // by slot, 0: none
};

struct CMSG_LORD_EQUIP_MERGE_SYN { // the forge
    uint16_t length = 0, id = 2150;
    uint8_t state = 0; // 4: finished
    int32_t equipId = 0, configId = 0;
    int64_t endTime = 0;
};
struct CMSG_LORD_EQUIP_SYN {
    uint16_t length = 0, id = 2151;
    std::vector<LordEquipBase> stored;
    std::vector<LordEquipInfo> worn;
    std::vector<LordEquipPackageInfo> suits;
};
struct CMSG_LORD_NEW_EQUIP_SYN {
    uint16_t length = 0, id = 2152;
    std::vector<LordEquipBase> equips;
};
struct CMSG_LORD_EQUIP_NORMAL_MERGE {
    uint16_t length = 0, id = 2153;
    // The two ids are of different sorts: configId is the kind to be made, usedEquipId a single
    // piece that the player owns.
    int32_t configId = 0, usedEquipId = 0; // the piece that the recipe uses up, 0: none
};
struct CMSG_LORD_EQUIP_GOLD_MERGE {
    uint16_t length = 0, id = 2154;
    int32_t configId = 0, usedEquipId = 0;
};
// Like finishing and speeding up with gold, this names no job, so there can be only one in the
// forge at a time.
struct CMSG_LORD_EQUIP_CANCEL_MERGE {
    uint16_t length = 0, id = 2155;
};
struct CMSG_LORD_EQUIP_COMPLETE_MERGE { // takes the finished piece
    uint16_t length = 0, id = 2156;
};
struct CMSG_LORD_EQUIP_GOLD_SPEED_MERGE {
    uint16_t length = 0, id = 2157;
};
struct CMSG_LORD_EQUIP_ITEM_SPEED_MERGE {
    uint16_t length = 0, id = 2158;
    int32_t itemId = 0, count = 0;
};
struct CMSG_LORD_EQUIP_DECOMPOSE {
    uint16_t length = 0, id = 2159;
    int32_t equipId = 0;
};
struct CMSG_LORD_EQUIP_DECOMPOSE_RETURN {
    uint16_t length = 0, id = 2160;
    int32_t equipId = 0;
    std::vector<NumberValue> items;
};
struct CMSG_LORD_EQUIP_PUT {
    uint16_t length = 0, id = 2161;
    int32_t equipId = 0; // 0: takes off what is there
    // Also needed when equipId is 0, since nothing else tells which piece comes off.
    uint8_t slot = 0;
};
struct CMSG_LORD_EQUIP_PUT_RETURN {
    uint16_t length = 0, id = 2162;
    int32_t equipId = 0;
    uint8_t slot = 0;
};
struct CMSG_LORD_GEM_PUT {
    uint16_t length = 0, id = 2163;
    int32_t equipId = 0;
    // Counts within the piece, whose gems array has four places.
    uint8_t socket = 0;
    int32_t gemId = 0; // 0: takes out the one that is there
    int32_t removalItemId = 0;
};
struct CMSG_LORD_GEM_PUT_RETURN {
    uint16_t length = 0, id = 2164;
    int32_t equipId = 0;
    uint8_t socket = 0;
    int32_t gemId = 0;
};
struct CMSG_LORD_PACKAGE_ADD {
    uint16_t length = 0, id = 2165;
    uint8_t index = 0;
    std::string name;
};
struct CMSG_LORD_PACKAGE_ADD_RETURN {
    uint16_t length = 0, id = 2166;
    uint8_t index = 0;
    std::string name;
};
struct CMSG_LORD_PACKAGE_SET {
    uint16_t length = 0, id = 2167;
    LordEquipPackageInfo suit;
};
struct CMSG_LORD_PACKAGE_SET_RETURN {
    uint16_t length = 0, id = 2168;
    LordEquipPackageInfo suit;
};
struct CMSG_LORD_PACKAGE_USE {
    uint16_t length = 0, id = 2169;
    uint8_t index = 0;
};
struct CMSG_LORD_PACKAGE_USE_RETURN {
    uint16_t length = 0, id = 2170;
    uint8_t index = 0;
};
struct CMSG_LORD_MATERIAL_MERGE {
    uint16_t length = 0, id = 2171;
    int32_t itemId = 0, count = 0;
};
struct CMSG_LORD_MATERIAL_MERGE_RETURN {
    uint16_t length = 0, id = 2172;
    // An amount to add to the stock, while the decompose answers with the same two fields give an
    // amount to take away. One handler for both would book one of them the wrong way round.
    int32_t itemId = 0, count = 0; // what was gained
};
struct CMSG_LORD_GEM_MERGE {
    uint16_t length = 0, id = 2173;
    int32_t itemId = 0, count = 0;
};
struct CMSG_LORD_GEM_MERGE_RETURN {
    uint16_t length = 0, id = 2174;
    int32_t itemId = 0, count = 0; // what was gained
};
struct CMSG_LORD_MATERIAL_DECOMPOSE {
    uint16_t length = 0, id = 2175;
    int32_t itemId = 0, count = 0;
};
struct CMSG_LORD_MATERIAL_DECOMPOSE_RETURN {
    uint16_t length = 0, id = 2176;
    int32_t itemId = 0, count = 0; // what was decomposed
};
struct CMSG_LORD_GEM_DECOMPOSE {
    uint16_t length = 0, id = 2177;
    int32_t itemId = 0, count = 0;
};
struct CMSG_LORD_GEM_DECOMPOSE_RETURN {
    uint16_t length = 0, id = 2178;
    int32_t itemId = 0, count = 0; // what was decomposed
};
struct CMSG_LORD_EQUIP_NORMAL_AWAKE {
    uint16_t length = 0, id = 2179;
    int32_t configId = 0; // 0 for a piece of the first grade that awakes
    // Tells which piece awakes, also when configId is 0.
    int32_t equipId = 0;
};
struct CMSG_LORD_EQUIP_GOLD_AWAKE {
    uint16_t length = 0, id = 2180;
    int32_t configId = 0, equipId = 0;
};

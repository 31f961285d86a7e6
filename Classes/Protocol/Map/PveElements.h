#pragma once
#include "Protocol/Message.h"

// The player's troops in battles that he fights himself

struct PVEHeroArmyInfo {
    int32_t soldierId = 0, soldierCount = 0;
    int16_t heroConfigId = 0, troopValue2 = 0, troopValue3 = 0;
    int32_t heroId = 0, heroLevel = 0;
    uint8_t heroAttribute = 0;
    Slots<int32_t, 5, uint16_t> soulIds{};
    Slots<uint8_t, 5, uint16_t> soulValues{}; // of the same slots
};

// Three values for every troop, then three for each kind of soldier: 1, 2, 4 and 8; in ten-thousandths.
using GlobalBonus = std::array<int32_t, 15>;

#pragma once
#include "Protocol/Message.h"

// 2950-2952: commands of the game masters

struct CMSG_PM_COMMAND {
    uint16_t length = 0, id = 2950;
    std::string command; // begins with "/"
};
struct CMSG_PM_EFFECT_RETURN {
    uint16_t length = 0, id = 2951;
    int32_t lordValue = 0, heroValue = 0;
};
struct TestBattleInfo {
    int32_t param1 = 0, param2 = 0, param3 = 0;
    uint8_t param4 = 0;
};
struct CMSG_PM_TEST_BATTLE { // of the server's tools
    uint16_t length = 0, id = 2952;
    uint8_t testMode = 0;
    std::vector<std::vector<TestBattleInfo>> attackerWaves, defenderWaves;
};

#pragma once
#include "Protocol/Message.h"

// The armies of marches, rallies and defenders

struct QueueHeroInfo { // one hero of a march that is about to start
    uint32_t heroId = 0, heroTroops = 0;
};
struct SMarchArmyInfo { // a hero and the soldiers he leads
    uint32_t heroId = 0;
    uint8_t heroQuality = 0;
    uint32_t heroLevel = 0, soldierCount = 0, soldierId = 0, soldierFull = 0;
    uint32_t armyExtra = 0; // most messages send it apart, in a list for all their armies
    void wire(auto& w) { w(heroId, heroQuality, heroLevel, soldierCount, soldierId, soldierFull); }
};
struct SMarchArmyInfoGroup { // the armies of one player in a march
    int64_t groupId = 0;
    std::vector<SMarchArmyInfo> armies;
};
struct SLeagueBattlePlayerInfo {
    int64_t playerId = 0;
    std::string playerName;
    uint32_t headId = 0;
    std::vector<SMarchArmyInfo> armies;
};
struct SLeagueBattlePlayerInfoEx { // a defender
    int64_t playerId = 0;
    std::string playerName;
    uint32_t headId = 0;
    uint16_t exValue = 0;
    uint32_t arriveTime = 0;
    std::vector<SMarchArmyInfo> armies;
};

// The armyExtra of all armies of a message, in their order: one list, which may be shorter than the armies.
void wireArmyExtra(auto& w, const std::vector<SMarchArmyInfo*>& armies)
{
    std::vector<uint32_t> extra;
    for (auto* army : armies)
        extra.push_back(army->armyExtra);
    w(extra);
    if (!w.reading()) return;
    for (size_t i = 0; i < armies.size() && i < extra.size(); ++i)
        armies[i]->armyExtra = extra[i];
}

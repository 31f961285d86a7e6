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
struct SMarchInfoBase {
    int64_t marchId = 0;
    uint16_t queueId = 0;
    int64_t ownerId = 0;
    uint8_t marchType = 0; // its purpose
    uint32_t speed = 0;    // thousandths of a tile per second
    uint16_t srcTileX = 0, srcTileY = 0, destTileX = 0, destTileY = 0;
    uint8_t marchFlag = 0;                     // set: only its owner may speed it up
    int64_t marchRefId = 0;                    // its league
    uint32_t championBannerId = 0;             // 0: none
    uint16_t originTileX = 0, originTileY = 0; // where its owner lives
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

// Sent between servers only
using SoldierMap = // soldier id, how many
    Ruled<std::map<int32_t, int64_t>, ListRule{.countWidth = 1, .repeat = RepeatedKey::Keep}>;
struct SDefendInfo {
    int64_t id1 = 0;
    uint16_t value1 = 0;
    int64_t id2 = 0;
    uint16_t value2 = 0;
    uint8_t flag = 0;
};
struct AttackDominionInfo {
    int64_t id1 = 0;
    uint16_t value1 = 0;
    int64_t id2 = 0;
    uint16_t value2 = 0;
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
// For a message with one list of armies: taken only when there is a value for each of them.
void wireArmyExtra(auto& w, std::vector<SMarchArmyInfo>& armies)
{
    std::vector<uint32_t> extra;
    for (auto& army : armies)
        extra.push_back(army.armyExtra);
    w(extra);
    if (!w.reading() || extra.size() != armies.size()) return;
    for (size_t i = 0; i < extra.size(); ++i)
        armies[i].armyExtra = extra[i];
}
void addArmies(std::vector<SMarchArmyInfo*>& all, auto& players)
{
    for (auto& player : players)
        for (auto& army : player.armies)
            all.push_back(&army);
}

/*
 * Carries the battles of a league, the defenders of castles and dominions, and the times and
 * results of single battles. Messages that list players with armies have their own wire method
 * with two steps: first the plain fields and lists, then one block with extra data for all armies
 * in them. In between, pointers to the armies are collected, so the block works on the records
 * inside the message and not on copies. The collecting must come after the lists, because reading
 * them may move or create their elements.
 */
#pragma once
#include "Protocol/Map/MarchElements.h"

// 2523-2549 as far as they are about battles, rallies and defenders. Times are server times in seconds.

struct SLeagueBuildupBattleSyncInfo { // a rally
    uint8_t battleKind = 0;
    int64_t battleId = 0;
    uint8_t buildupType = 0; // selects how long it gathers
    uint32_t gatherEndTime = 0, attackTime = 0;
    uint16_t rallyValue1 = 0, rallyValue2 = 0, rallyValue3 = 0, rallyValue4 = 0;
    uint32_t rallyValue5 = 0;
    std::string rallyText;
    std::vector<SLeagueBattlePlayerInfo> attackers, defenders;
};
// Is not just the full rally with one list less: rallyValue4 is missing too, while rallyValue5
// keeps its name. Copy it field by field.
struct SLeagueBuildupBattleHalfAtkSyncInfo { // one side of a rally
    uint8_t battleKind = 0;
    int64_t battleId = 0;
    uint8_t buildupType = 0;
    uint32_t gatherEndTime = 0, attackTime = 0;
    uint16_t rallyValue1 = 0, rallyValue2 = 0, rallyValue3 = 0;
    uint32_t rallyValue5 = 0;
    std::string rallyText;
    std::vector<SLeagueBattlePlayerInfo> players;
};
using SLeagueBuildupBattleHalfDefSyncInfo = SLeagueBuildupBattleHalfAtkSyncInfo;
struct SLeagueNormalBattleSyncInfo { // an attack without a rally
    uint8_t battleKind = 0;
    int64_t battleId = 0;
    uint32_t arriveTime = 0;
    int64_t atkPlayerId = 0;
    std::string atkName;
    uint32_t atkHead = 0;
    uint16_t atkTileX = 0, atkTileY = 0;
    int64_t defPlayerId = 0;
    std::string defName;
    uint32_t defHead = 0;
    uint16_t defTileX = 0, defTileY = 0;
    std::string battleText;
};
// Uses one set of side fields for either side; which side is meant follows from the list that
// holds the record.
struct SLeagueNormalBattleHalfAtkSyncInfo { // one side of it
    uint8_t battleKind = 0;
    int64_t battleId = 0;
    uint32_t arriveTime = 0;
    int64_t sidePlayerId = 0;
    std::string sideName;
    uint32_t sideHead = 0;
    uint16_t sideTileX = 0, sideTileY = 0;
    uint32_t sideValue = 0;
    std::string sideText;
};
using SLeagueNormalBattleHalfDefSyncInfo = SLeagueNormalBattleHalfAtkSyncInfo;
struct DominionGarrisonEntry {
    uint32_t garrisonValue = 0;
    int64_t garrisonId = 0;
    uint64_t garrisonValue2 = 0;
};
struct DominionBuffEntry {
    uint32_t buffValue = 0;
    uint8_t buffFlag = 0;
    uint32_t buffValue2 = 0;
};

struct CMSG_QUERY_BUILDUP_BATTLE_ATK_TIME {
    uint16_t length = 0, id = 2523;
    int64_t battleId = 0;
    uint8_t queryKind = 0;
};
// Doesn't repeat queryKind, so an answer can be matched to its query by battleId only.
struct CMSG_SYNC_BUILDUP_BATTLE_ATK_TIME {
    uint16_t length = 0, id = 2524;
    int64_t battleId = 0;
    uint32_t attackTime = 0;
};
struct CMSG_SYNC_BATTLE_INFO { // how a battle of the player ended
    uint16_t length = 0, id = 2528;
    int64_t battleRefId = 0;
    uint8_t marchType = 0, won = 0;
    uint32_t battleValue = 0;
    uint8_t battleFlag = 0;
};
struct CMSG_REQUEST_BATTLE_TARGET {
    uint16_t length = 0, id = 2537;
};
struct CMSG_RESPONSE_BATTLE_TARGET {
    uint16_t length = 0, id = 2538;
    uint8_t flag = 0;
    int64_t targetId = 0;
    uint16_t tileX = 0, tileY = 0;
};
struct CMSG_SYNC_DEFEND_HERO_INFO_NEW { // who defends a castle
    uint16_t length = 0, id = 2545;
    int64_t targetId = 0;
    uint16_t heroCapacity = 0;
    std::vector<SLeagueBattlePlayerInfoEx> defenders;
    uint32_t defendValue = 0;
    // Times and powers at position i belong to defenders[i]. Removing or sorting defenders without
    // doing the same to both lists gives them foreign values.
    std::vector<uint32_t> defenderTimes; // like the powers in the order of the defenders
    std::vector<int64_t> defenderPowers;
    void wire(auto& w)
    {
        w(length, id, targetId, heroCapacity, defenders, defendValue, defenderTimes, defenderPowers);
        // Starts only now that defenders has its final size. If the vector grew after this, the
        // pointers could be left dangling.
        std::vector<SMarchArmyInfo*> all;
        addArmies(all, defenders);
        wireArmyExtra(w, all);
    }
};
struct CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW {
    uint16_t length = 0, id = 2546;
    // Because 0 marks a message that came unasked, a request must not use it as its number.
    uint32_t requestSeq = 0; // 0: not asked for
    std::vector<SLeagueBuildupBattleSyncInfo> buildupBattles;
    std::vector<SLeagueNormalBattleSyncInfo> normalBattles;
    void wire(auto& w)
    {
        w(length, id, requestSeq, buildupBattles, normalBattles);
        std::vector<SMarchArmyInfo*> all;
        // Goes battle by battle, attackers before defenders: two rallies give attackers 1,
        // defenders 1, attackers 2, defenders 2. Both ends need this same order for the extra
        // block. Normal battles are left out, as they hold no army lists.
        for (auto& battle : buildupBattles)
            addArmies(all, battle.attackers), addArmies(all, battle.defenders);
        wireArmyExtra(w, all);
    }
};
struct CMSG_SYNC_LEAGUE_HALF_BATTLE_INFO_NEW {
    uint16_t length = 0, id = 2547;
    uint32_t requestSeq = 0;
    std::vector<SLeagueBuildupBattleHalfAtkSyncInfo> buildupAtk;
    std::vector<SLeagueBuildupBattleHalfDefSyncInfo> buildupDef;
    std::vector<SLeagueNormalBattleHalfAtkSyncInfo> normalAtk;
    std::vector<SLeagueNormalBattleHalfDefSyncInfo> normalDef;
    void wire(auto& w)
    {
        w(length, id, requestSeq, buildupAtk, buildupDef, normalAtk, normalDef);
        std::vector<SMarchArmyInfo*> all;
        // The braces work only because the half types for attack and defence are one type under
        // two names. With a separate struct for defence this loop would no longer compile. All
        // attacking halves come before the defending ones, unlike in 2546, where the sides
        // alternate.
        for (auto* halves : {&buildupAtk, &buildupDef})
            for (auto& battle : *halves)
                addArmies(all, battle.players);
        wireArmyExtra(w, all);
    }
};
struct CMSG_SYNC_DOMINION_DETAIL_INFO_NEW {
    uint16_t length = 0, id = 2548;
    uint32_t dominionConfigId = 0;
    uint16_t dominionLevel = 0;
    int64_t endTime = 0;
    uint32_t detailValue = 0, detailValue2 = 0;
    std::string leagueName;
    // Uses the plain player record, whereas 2549 lists defenders with the Ex record, so the lists
    // aren't interchangeable.
    std::vector<SLeagueBattlePlayerInfo> defenders;
    std::vector<DominionGarrisonEntry> garrison;
    std::vector<DominionBuffEntry> buffs;
    void wire(auto& w)
    {
        w(length, id, dominionConfigId, dominionLevel, endTime, detailValue, detailValue2, leagueName,
          defenders, garrison, buffs);
        std::vector<SMarchArmyInfo*> all;
        addArmies(all, defenders);
        wireArmyExtra(w, all);
    }
};
struct CMSG_SYNC_DOMINION_DEFEND_INFO_NEW {
    uint16_t length = 0, id = 2549;
    uint32_t dominionConfigId = 0;
    std::vector<SLeagueBattlePlayerInfoEx> defenders;
    uint32_t defendValue = 0;
    // Unlike 2545 no list of powers follows, so the extra block comes directly behind the times.
    std::vector<uint32_t> defenderTimes; // in the order of the defenders
    void wire(auto& w)
    {
        w(length, id, dominionConfigId, defenders, defendValue, defenderTimes);
        std::vector<SMarchArmyInfo*> all;
        addArmies(all, defenders);
        wireArmyExtra(w, all);
    }
};

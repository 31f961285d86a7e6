#pragma once
#include "Logic/Mail/BattleSides.h"

#include <map>

// A battle's detailed report, arranged for reading: each player with his troops, the player himself first, then who hit
// hardest.
struct RoundItemInfo {
    enum Kind { Army, Trap, Tower, Other } kind = Army;
    int id = 0, hero = 0, skillLevel = 0, level = 0; // id: of the soldiers, the trap or the tower
    int64_t survival = 0, kill = 0, loss = 0, injured = 0;
    std::vector<SlotsInfo> souls = {};
    bool isBest = false; // no other troops of their side hit as hard
    int face = 0;        // of a hero that is the computer's
    int64_t getCount() const { return survival + loss + injured; }
};
struct RoundPlayer {
    std::string name, picture;
    bool isNpc = false, isSelf = false, isBest = false; // isBest: nobody of his side hit as hard
    std::vector<RoundItemInfo> items;
    int64_t kill = 0;
    bool hasUnknownTroops() const;
};
struct Rounds {
    std::vector<RoundPlayer> attackers, defenders;
};
Rounds makeRounds(const BattleDetailReport& report);

struct SArmySummaryData { // one kind of soldiers of a side
    int64_t total = 0, lost = 0;
};
std::map<int, SArmySummaryData> sumByKind(const std::vector<RoundPlayer>& side);

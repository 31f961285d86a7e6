#pragma once
#include "Logic/Mail/BattleSides.h"
#include "Logic/Mail/CMail.h"

// What a battle's mail tells beside its numbers.

std::string getBattleTitle(const BattleReport& report, const SBattleSides& sides); // "Attack won"
// The attackers fell before they could look around: nobody knows how the other side is.
bool isAllDied(const BattleReport& report);
// Items and resources, below 0 what was lost. Ids below 44 are attributes, kArenaCup are cups, others items.
constexpr int kArenaCup = 10044, kFirstNoAttribute = 44;
std::vector<BattleReport::Resource> getBattleBooty(const CMail& mail);
std::vector<std::string> getBattleNotes(const CMail& mail, const SBattleSides& sides);

struct SLeaderAddEffDisp { // a leader's bonus on both sides, in percent
    std::string name;
    float attacker = 0, defender = 0;
};
std::vector<SLeaderAddEffDisp> compareLeaders(const BattleReport& report);

#pragma once
#include "Logic/Mail/BattleRounds.h"
#include "UI/Foundation/Layouts/GrowWith.h"

// Both sides, player by player: each troop, trap and tower with what it did.
void fillTroopsPage(List& page, const BattleDetailReport& report, const Rounds& round);

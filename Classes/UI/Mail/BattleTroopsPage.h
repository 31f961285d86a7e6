#pragma once
#include "Logic/Mail/BattleRounds.h"
#include "UI/Foundation/Layouts/GrowWith.h"

// The picture of whoever fought, and of his soldiers' kind. Null: no hero led them.
class HeroHeadIcon* showTroop(Controls& ui, const RoundItemInfo& item);

// Both sides, player by player: each troop, trap and tower with what it did.
void fillTroopsPage(List& page, const BattleDetailReport& report, const Rounds& round);

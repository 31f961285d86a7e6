#pragma once
#include "Logic/Mail/BattleRounds.h"
#include "UI/Foundation/Layouts/GrowWith.h"

// Both sides in sums: what became of each kind of soldiers, and what each lord did for his side.
void fillLordsPage(List& page, const Rounds& round);

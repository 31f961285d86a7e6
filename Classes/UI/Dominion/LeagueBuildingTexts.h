#pragma once
#include "Logic/Dominion/CDominionBuildingManager.h"
#include "UI/Foundation/Controls.h"

// What screens say about a building of a league.

const char* getStateColorTid(int buildingType, int stateKind); // a text id that colours the name of a state
// How much there is: of the building, in the storehouse, or left in the mine. It counts by itself.
void showBuildingValue(
    Controls& ui, Name<Text> name, const SLeagueBuildSynInfoBase& building,
    const CDominionBuildingManager::SGuildBuildingState& state);

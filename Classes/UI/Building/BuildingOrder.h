#pragma once
#include "Logic/Stands.h"

struct LevelUpInfo;
class CMainCityBuilding;

struct BuildingPlot {
    int position = 0, kind = 0; // kind: of a new building; 0: of the one that stands there
};

// A building's first or next level, as the player orders it. What is missing is offered to him; when everything is there
// the server is asked, and `sent` follows.
void orderLevel(const BuildingPlot& plot, const LevelUpInfo& level, const std::function<void()>& sent);
void orderForGold(const BuildingPlot& plot, const LevelUpInfo& level, const std::function<void()>& sent);

// As long as the building at a place is of the same kind and level, and at the same work.
Stands whileUnchanged(int position);

// Asks whether the work on the building is to end, or an idle one is to go. `done`: he wants it so.
void askToGiveUp(const CMainCityBuilding& building, std::function<void()> done);

// To the best building of a kind, or to a free plot for one, in place of the open screens; if need be to land that is
// still closed. False: there is none.
bool goToKind(int kind);
bool goToFreePlot(int kind);

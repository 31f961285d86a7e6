#pragma once
#include "Base/Behaviour.h"

class BattleBossAgent;
class BattleSoldierAgent;
class BattleTroopAgent;
class BuildingAttackAgent;

// How the agents of the battle behave. Each of these begins at its root.
behaviour::Progress<BattleTroopAgent> battleTroopTree();
behaviour::Progress<BattleSoldierAgent> battleSoldierTree();
behaviour::Progress<BattleBossAgent> battleBossTree();
behaviour::Progress<BuildingAttackAgent> buildingAttackTree();

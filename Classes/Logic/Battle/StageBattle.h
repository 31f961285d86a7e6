#pragma once
#include "Config/Records.h"
#include "Logic/Battle/Battle.h"
#include "Logic/Battle/BattleGrid.h"
#include "Protocol/Map/PveElements.h"

class BuildingAttackAgent;

enum EBattleType { eBT_None = -1, eBT_Pve, eBT_Village, eBT_Boss };

// All that a battle begins with. With the orders it is enough to fight it again.
struct SBattleSetup {
    int type = eBT_None;
    int chapter = 0, section = 0;      // of a stage
    int village = 0, villageEvent = 0; // event 0: the village itself
    int bossSet = 0;
    int64_t bossHp = 0; // below 1: all
    int progress = 0;   // chapter x 1000 + section, which strategies need
    unsigned seed = 0;
    std::vector<PVEHeroArmyInfo> troops = {}; // the player's, in the order of his choice
    GlobalBonus bonus{};
    int getStageId() const { return type == eBT_Village ? village : chapter * 1000 + section; }
};

// A stage, a village or the world boss with its map and all who fight there, from the tables.
class StageBattle {
public:
    // False: the tables lack the stage, or a troop's hero or soldiers.
    explicit StageBattle(const SBattleSetup& setup);
    bool isReady() const { return m_isReady; }
    const SBattleSetup& getSetup() const { return m_setup; }
    int getMapType() const { return m_mapType; }
    Vec2 getCamera() const { return m_camera; }
    struct Object { // that stands on the map, and takes no part in the fight
        int objType = 0;
        Vec2 place;
    };
    const std::vector<Object>& getObjects() const { return m_objects; }

private:
    bool load();
    bool loadStage();
    bool loadVillage();
    bool loadBoss();
    void loadMap(int mapType, IntPoint camera);
    bool addOwnTroops();
    template <class Monsters, class Traps>
    void addEnemies(const Monsters& monsters, const Traps& traps, bool mayBeAllies);
    void addOthers(); // of the map, whom the battle doesn't name
    void addBonuses(IBattleAttackableAgent& troop, const PVEHeroArmyInfo& info) const;
    bool setObstacle(const BuildingAttackAgent& building, bool stands); // false: it is none
    Vec2 findPlace(int object) const;
    int findObjType(int object) const;

    const SBattleSetup m_setup;
    int m_mapType;
    BattleGrid m_grid;
    Vec2 m_camera;
    std::vector<Object> m_objects;
    bool m_isReady = false;
    std::vector<Connection> m_listening;

public:
    Battle battle;
};

// The file that the last battle leaves behind: with it one fights it again.
std::string packBattle(const SBattleSetup& setup, const std::vector<SBattleOrder>& orders, int steps);
struct SBattleRecord {
    SBattleSetup setup;
    std::vector<SBattleOrder> orders;
    int steps = 0;
};
bool unpackBattle(const std::string& text, SBattleRecord& record); // false: it is none, or of another version

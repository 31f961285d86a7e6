#pragma once
#include "Base/LookUp.h"
#include "Logic/Battle/BattleArea.h"
#include "Logic/Battle/BattleDataManager.h"

#include <map>
#include <set>
#include <string>
#include <vector>

class Battle;
class BattleTroopAgent;

// What a battle is won, lost or graded by. `event`: kind of a condition and its arguments, as all tables write them.
struct SSBattleTaskMeta {
    enum Kind { Victory = 1, Defeat, Star };
    Kind kind = Victory;
    std::vector<int> event;
    std::string textId;
    bool isTriggered = false;
};

// A place where scripts wait for troops, and create them.
struct SBattleMapEventArea {
    SBattleAgentArea area;
    Vec2 origin; // in cells
    int width = 0, height = 0;
    std::set<int> troops = {}; // that are inside
};

// A unit or some of them, as scripts name them.
struct SBattleEventObject {
    enum Type { Any = 1, Attacker, Defender, Allies, Defenders, WithId, Trigger, Own, FirstOwn };
    int type = 0, id = 0;
};

// The conditions of a battle and what follows from them: its tasks, and scripts that run one action after the other.
class BattleEventManager {
public:
    explicit BattleEventManager(Battle& battle) : m_battle(battle) {}
    void addEvent(int id); // of the table of events; an unknown one is left out
    void addTask(SSBattleTaskMeta::Kind kind, const std::vector<int>& event, const std::string& textId);
    void addArea(int id, const SBattleMapEventArea& area) { m_areas[id] = area; }
    void addPlace(int object, Vec2 place) { m_places[object] = place; } // of the map, whatever it is
    void addBrush(int building, int startEvent, int stopEvent);
    void start(); // when all units are there
    void update(float seconds);

    const std::vector<SSBattleTaskMeta>& getTasks() const { return m_tasks; } // the first is the victory
    bool isTaskVictoryTriggered() const { return isTriggered(SSBattleTaskMeta::Victory); }
    bool isTaskDefeateTriggered() const { return isTriggered(SSBattleTaskMeta::Defeat); }
    int getStarNum() const;  // 0 without the victory
    int getLimitSec() const; // 0: there is none
    // How a building makes troops.
    struct Production {
        int building = 0, startEvent = 0, stopEvent = 0;
        float periodSec = 0; // 0: it makes none now
        float elapsedSec = 0;
    };
    const std::vector<Production>& getProductions() const { return m_productions; }

private:
    struct Watch {
        int event = 0, task = -1; // its place among the tasks
        std::vector<int> args;    // the kind of the condition first
        std::vector<int> units = {};
        std::map<int, int64_t> before = {};
        bool isListening = true;
        int arg(size_t i) const { return i < args.size() ? args[i] : 0; }
    };
    struct Script {
        int event = 0, trigger = 0; // the unit that set it off
        std::vector<std::vector<int>> actions = {};
        size_t next = 0;
        int repeats = 1;
        float waitSec = 0;
        bool isStopped = false;
    };
    // Conditions, in BattleEventManager.cpp
    void begin(Watch& watch) const;
    bool isMet(Watch& watch, int& trigger) const;
    bool isDead(const Watch& watch, int& trigger) const;
    bool isCrossed(const Watch& watch, int& trigger) const;
    bool hasChanged(const Watch& watch, int& trigger) const;
    bool isAmount(const Watch& watch) const;
    BattleDataManager::Total getAmount(const Watch& watch) const;
    bool isTriggered(SSBattleTaskMeta::Kind kind) const;
    void updateAreas();
    void fire(Watch& watch, int trigger);
    void judgeStars();
    void updateProductions(int event);

    // Actions, in BattleEventActions.cpp
    void startScript(int event, int trigger);
    bool updateScript(Script& script, float seconds);         // false: it has ended
    bool run(Script& script, const std::vector<int>& action); // false: it has to wait
    void moveView(const std::vector<int>& args);
    void createTroop(const std::vector<int>& args);
    void adjustAbility(const Script& script, const std::vector<int>& args, int sign);
    void sendTroops(const Script& script, const std::vector<int>& args);
    IBattleAttackableAgent* findObject(
        const Script& script, SBattleEventObject object, bool troopsOnly) const;
    std::vector<IBattleAttackableAgent*> findObjects(
        const Script& script, SBattleEventObject object, bool moves) const;

    Battle& m_battle;
    std::vector<SSBattleTaskMeta> m_tasks;
    std::vector<Watch> m_watches;
    std::vector<Script> m_scripts;
    std::map<int, SBattleMapEventArea> m_areas;
    int newest(int number) const { return lookUp(m_newest, number, number); }
    std::map<int, int> m_newest; // of the troops that a script has sent under a number
    std::map<int, Vec2> m_places;
    struct Crossing {
        int area, troop;
        bool enters;
    };
    std::vector<Crossing> m_crossings; // of this step
    std::vector<Production> m_productions;
    float m_victorySec = -1;
};

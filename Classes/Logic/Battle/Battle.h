#pragma once
#include "Engine/Core/Signal.h"
#include "Logic/Battle/BattleDataManager.h"
#include "Logic/Battle/BattleEventManager.h"
#include "Logic/Battle/BattleObjectManager.h"
#include "Logic/Battle/BattleSkillManager.h"

#include <functional>
#include <random>

class BattleSoldierAgent;

// What a battle asks of its map.
class IBattleSceneAgent {
public:
    virtual ~IBattleSceneAgent() = default;
    virtual std::vector<Vec2> findWaypoints(Vec2 from, Vec2 to) const = 0; // empty: no way
    virtual Vec2 gridPosToMapPos(Vec2 grid) const { return grid; }
    virtual bool isFree(Vec2 /*place*/, int /*width*/, int /*height*/) const { return true; } // cells
};

// A map without obstacles.
class OpenField final : public IBattleSceneAgent {
public:
    std::vector<Vec2> findWaypoints(Vec2 /*from*/, Vec2 to) const override { return {to}; }
};

// What the player tells a troop, or does himself. All that happens follows from the start of a battle and these.
struct SBattleOrder {
    int step = 0; // after which it came
    int troop = 0, target = 0;
    Vec2 place;        // without a target
    int strategy = 0;  // one that he uses there, without a troop
    int automatic = 0; // 1: his troops look for enemies by themselves from now on, -1: no longer
};

// A battle without its pictures. It goes on in steps of one length and knows no clock, window or sound, so the same
// seed and the same orders lead to the same end, at any speed. Whoever shows it reads the units after each step and
// listens to what passes in between.
class Battle {
public:
    static constexpr float kStepSec = 1 / 30.f;
    Battle(unsigned seed, const IBattleSceneAgent& scene) : scene(scene), m_random(seed) {}
    Battle(const Battle&) = delete;
    template <class Agent, class... Data>
    Agent& add(const SBattleFightData& data, const Data&... more)
    {
        return static_cast<Agent&>(objects.add(std::make_unique<Agent>(*this, data, more...)));
    }
    void step();
    void after(float seconds, std::function<void()> then); // in a later step
    void order(SBattleOrder order);                        // it is recorded; its step counts in a replay only
    const std::vector<SBattleOrder>& getOrders() const { return m_orders; }
    void replay(const std::vector<SBattleOrder>& orders, int steps); // from the start
    float getElapsedSec() const { return float(m_steps) * kStepSec; }
    int getSteps() const { return m_steps; }
    bool isOver() const { return !objects.getSoldiers(eBPT_Attacker) || !objects.getSoldiers(eBPT_Defender); }
    float random(float least, float greatest); // the battle's own, so that pictures can't change its course

    const IBattleSceneAgent& scene;
    BattleObjectManager objects;
    BattleDataManager data{*this};
    BattleSkillManager skills{*this};
    BattleEventManager events{*this};

    // What passes between two steps.
    Signal<const IBattleAttackableAgent&, int64_t, EBattleFightHurtType> hurt; // who, soldiers lost
    Signal<const IBattleAttackableAgent&> fallen;
    Signal<const BattleSoldierAgent&> shot;  // at its enemy
    Signal<int, Vec2> effect;                // of the effect table, where
    Signal<int> sound, story, rewardDropped; // the story's id, the reward's effect
    Signal<> aimsDue;
    Signal<Vec2> viewMoved;
    Signal<Vec2, float, float> bossWarned; // where it will strike, radius, seconds until then
    Signal<int> skillFired;                // of that troop
    Signal<int> scriptEnded;               // of that event

private:
    struct Later {
        int step;
        std::function<void()> then;
    };
    std::mt19937 m_random;
    std::vector<SBattleOrder> m_orders;
    std::vector<Later> m_later;
    int m_steps = 0;
};

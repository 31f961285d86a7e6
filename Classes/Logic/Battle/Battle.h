#pragma once
#include "Engine/Core/Signal.h"
#include "Logic/Battle/BattleObjectManager.h"

#include <random>

class BattleSoldierAgent;

// What a battle asks of its map.
class IBattleSceneAgent {
public:
    virtual ~IBattleSceneAgent() = default;
    virtual std::vector<Vec2> findWaypoints(Vec2 from, Vec2 to) const = 0; // empty: no way
};

// A map without obstacles.
class OpenField final : public IBattleSceneAgent {
public:
    std::vector<Vec2> findWaypoints(Vec2 /*from*/, Vec2 to) const override { return {to}; }
};

// What the player tells a troop. All that happens follows from the start of a battle and these.
struct SBattleOrder {
    int step = 0; // after which it came
    int troop = 0, target = 0;
    Vec2 place; // without a target
};

// A battle without its pictures. It goes on in steps of one length and knows no clock, window or sound, so the same
// seed and the same orders lead to the same end, at any speed. Whoever shows it reads the units after each step and
// listens to what passes in between.
class Battle {
public:
    static constexpr float kStepSec = 1 / 30.f;
    Battle(unsigned seed, const IBattleSceneAgent& scene) : scene(scene), m_random(seed) {}
    template <class Agent, class... Data>
    Agent& add(const SBattleFightData& data, const Data&... more)
    {
        return static_cast<Agent&>(objects.add(std::make_unique<Agent>(*this, data, more...)));
    }
    void step();
    void order(SBattleOrder order); // it is recorded; its step counts in a replay only
    const std::vector<SBattleOrder>& getOrders() const { return m_orders; }
    void replay(const std::vector<SBattleOrder>& orders, int steps); // from the start
    float getElapsedSec() const { return float(m_steps) * kStepSec; }
    int getSteps() const { return m_steps; }
    bool isOver() const { return !objects.getSoldiers(eBPT_Attacker) || !objects.getSoldiers(eBPT_Defender); }
    float random(float least, float greatest); // the battle's own, so that pictures can't change its course

    const IBattleSceneAgent& scene;
    BattleObjectManager objects;

    // What passes between two steps.
    Signal<const IBattleAttackableAgent&, int, EBattleFightHurtType> hurt; // who, soldiers lost
    Signal<const BattleSoldierAgent&, Vec2, float> shot;                   // target, seconds of flight

private:
    std::mt19937 m_random;
    std::vector<SBattleOrder> m_orders;
    int m_steps = 0;
};

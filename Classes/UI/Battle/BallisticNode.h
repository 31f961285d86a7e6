#pragma once
#include "Engine/Scene/Actions.h"
#include "UI/Foundation/IEffect.h"

#include <map>
#include <vector>

// The arc on which arrows, stones and rewards fly, from where the node stands.
struct FlyAction {
    enum class Turn { Never, WithWay }; // WithWay: its picture, which points up, turns to where it flies
    static act::Interval create(float seconds, Vec2 target, float height, Turn turn);
};

// The same for one part of what the node shows; the node stays where it is.
struct BulletFlyAction {
    static act::Interval create(float seconds, Vec2 target, float height, Ref<Node> part);
};

// An effect of a battle that flies to its target or plays once where it stands, and then leaves the field. If its layout
// has an "EffRootNode", only what that holds flies: the dust at a catapult stays.
class BallisticNode final : public Node {
public:
    explicit BallisticNode(const EffectConfig& config);
    int GetEffectId() const;
    void PlayBallist(float seconds, Vec2 target, float height);
    void Play(float delaySec);
    void Stop();
    bool IsUsing() const { return m_isUsing; }
    void SetUsingFlag(bool isUsing) { m_isUsing = isUsing; }

private:
    const EffectConfig& m_config;
    Ref<IEffect> m_effect;
    bool m_isUsing = false;
};

// Battles show such effects by the hundred: those that have ended are used again.
class BattleEffectCache {
public:
    BattleEffectCache();                          // with as many as a large battle needs
    Ref<BallisticNode> getFreeBullet(int effect); // in use from now on; null: there is no such effect

private:
    std::map<int, std::vector<Ref<BallisticNode>>> m_pools;
};

#pragma once
#include "Logic/GameReloadManager.h"
#include "UI/Foundation/Rewards/RewardInfo.h"

// For who shows in a way of his own what the player got: no tip tells of it. -1: it is shown in the usual way after all.
void needNoTip(const Rewards& rewards, int sign = 1);

// What a game has brought while its wheel still turns: a member of the page. Who leaves before the end is told all the
// same.
class HeldRewards final : IGameReloaded {
public:
    HeldRewards() { GameReloadManager::singleton().Register(this); }
    ~HeldRewards() override;
    HeldRewards(const HeldRewards&) = delete;
    void hold(const Rewards& rewards);
    bool isEmpty() const { return m_rewards.empty(); }
    Rewards take(); // to show them
    void show();

private:
    void OnGameReloaded() override { m_rewards.clear(); }
    Rewards m_rewards;
};

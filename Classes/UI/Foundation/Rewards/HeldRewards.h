#pragma once
#include "Logic/GameReloadManager.h"
#include "UI/Foundation/Rewards/RewardInfo.h"

// What a game has brought while its wheel still turns: a member of the page. Who leaves before the end is told all the
// same.
class HeldRewards final : IGameReloaded {
public:
    HeldRewards() { GameReloadManager::singleton().Register(this); }
    ~HeldRewards() override;
    HeldRewards(const HeldRewards&) = delete;
    void hold(const Rewards& rewards) { m_rewards.insert(m_rewards.end(), rewards.begin(), rewards.end()); }
    bool isEmpty() const { return m_rewards.empty(); }
    Rewards take() { return std::exchange(m_rewards, {}); }
    void show();

private:
    void OnGameReloaded() override { m_rewards.clear(); }
    Rewards m_rewards;
};

#pragma once
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"

struct CMSG_SYNC_WORLD_BOSS_ACTION_CONFIG;

// The boss whom all players of the kingdom fight, in rounds.
class CWorldBossActivityManager final : public Manager<CWorldBossActivityManager> {
public:
    void init();
    void OnGameReloaded() override { m_state = {}; }
    EventTimes::Round getActivityStage() const { return m_state.times.now(); }
    enum class Entry { Open, TooLate, Closed };
    Entry canEnterBattleScene() const; // too late: the round ends before a battle would

private:
    void onConfig(const CMSG_SYNC_WORLD_BOSS_ACTION_CONFIG& m);
    struct State {
        EventTimes times{.begin = 0, .end = 1}; // long over
    } m_state;
};

#pragma once
#include "Config/Xml/WorldBoss.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Activity/RewardSteps.h"
#include "Logic/Manager.h"
#include "Protocol/Wars/WorldBossMsg.h"

// The boss whom all players of the kingdom fight, in rounds: when, how he and the player are doing, and what beaten
// bosses bring.
class CWorldBossActivityManager final : public Manager<CWorldBossActivityManager> {
public:
    using Standing = CMSG_WORLD_BOSS_ACTION_RETURN;
    Signal<> changed; // the boss, the places, or the player's attacks

    void init();
    void OnGameReloaded() override { m_state = {}; }
    static unsigned getActivityID(); // in the list of events
    EventTimes::Round getActivityStage() const { return m_state.times.now(); }
    enum class Entry { Open, TooLate, Closed };
    Entry canEnterBattleScene() const; // too late: the round ends before a battle would

    const Standing& getBossData() const { return m_state.standing; }
    const World_boss_setXml::Cell* getBoss() const; // null: nothing is known of him yet
    bool isBossAlive() const { return getBoss() && m_state.standing.bossHp > 0; }

    // The player's attacks, which come back one after the other
    int getAttackLeftTimes() const { return m_state.attacks.attackLeftTimes; }
    static int getAttackMaxTimes();
    int64_t getAttackTimesRecorverLeftTime() const; // seconds; 0: none is coming back
    static int getNeededCastle();                   // the level from which he may attack

    // A reward for each beaten boss, while a round runs or has just ended
    RewardSteps getKillRewards() const;
    int getAvailableAwardNum() const { return getKillRewards().countReady(); }

    void request_WORLD_BOSS_ACTION() const { send(CMSG_WORLD_BOSS_ACTION_REQUEST{}); }
    void request_WORLD_BOSS_ACTION_REWARD(int level) const;

private:
    void askLevels();
    void awaitAttack();
    void onConfig(const CMSG_SYNC_WORLD_BOSS_ACTION_CONFIG& m);
    void onStanding(const Standing& m);
    void onLevels(const CMSG_WORLD_BOSS_LV_REWARD_INFO_RETURN& m);
    void onAttacks(const CMSG_SYNC_WORLD_BOSS_ATTACK_TIMES& m);
    void onReward(const CMSG_WORLD_BOSS_ACTION_REWARD_RETURN& m);
    void change();
    struct State {
        EventTimes times{.begin = 0, .end = 1}; // long over
        Standing standing;
        CMSG_SYNC_WORLD_BOSS_ATTACK_TIMES attacks;
        DelayCallerPtr recovery;  // of the next attack
        DelayCallerPtr timeKnown; // the server's time may come after the event
    } m_state;
};

#pragma once
#include "Config/Xml/SecretBoss.h"
#include "Logic/CUserManager.h"
#include "Logic/Pending.h"
#include "Protocol/Events/SecretBossMsg.h"

#include <deque>

// The ruins of the city, where a boss hides. The player throws things at him, the first one each day for nothing, the
// others for stakes that feed a jackpot. With full effort he meets another boss with a jackpot of its own.
class RuinsManager final : public Manager<RuinsManager>, public IUserListener {
public:
    enum Mode { kOrdinary, kFullEffort };
    using Winners = std::vector<StakeRankInfo>;
    Signal<> changed;  // stakes, free throws, the boss's health, winners
    Signal<> bossCame; // or another one
    Signal<int> fled;  // the boss
    Signal<const std::vector<NumberValue>&> hitBrought;
    Signal<int64_t> jackpotWon;

    void init();
    void OnGameReloaded() override;
    void onNewDay() override;

    static bool isEliteOpen();
    static int getEliteLevel(); // of VIP
    bool isFree(Mode mode) const { return !m_state.ruins[mode].freeTimes; }
    int getTipNum() const; // free throws

    // A visit
    void enter(); // as he left it
    void leave();
    Mode getMode() const { return m_state.mode; }
    bool canChangeTo(Mode mode) const;           // false: not open, or something is in the air
    bool changeMode(Mode mode);                  // if he can
    const Secret_bossXml::Cell* getBoss() const; // null: he is on his way
    int64_t getHp() const { return ruin().hp; }
    int64_t getFleeTime() const;  // seconds until he is gone
    int64_t getStakeGold() const; // that is left to spend
    static int getStake(Mode mode);
    enum class Throw { None, Free, Paid, TooDear };
    Throw getThrow() const;
    void beginThrow(); // its stake is gone
    void land();       // it hits: the server decides what that brings

    bool isJackpotKnown() const { return ruin().isJackpotKnown; } // with its winners
    int64_t getJackpot() const;                                   // as this mode shows it
    const Winners& getWinners() const { return ruin().winners; }

private:
    void onBoss(const CMSG_SECRET_BOSS_RETURN& m);
    void onStoneHit(const CMSG_ATTACK_SECRET_BOSS_RETURN& m) { onHit(kOrdinary, m.bossHp, m.rewards); }
    void onFireHit(const CMSG_ATTACK_SECRET_BOSS_TEN_RETURN& m) { onHit(kFullEffort, m.bossHp, m.rewards); }
    void onHit(Mode mode, int64_t hp, const std::vector<NumberValue>& rewards);
    void onRewardInfo(const CMSG_SECRET_REWARD_INFO_RETURN& m);
    void onJackpot(const CMSG_SECRET_WIN_BIG_REWARD& m);
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute) override;
    void enter(Mode mode);
    void askForBoss(); // what flies without an answer may have hit him, or not
    void askForWinners();
    int64_t pending() const;
    struct Ruin {          // as the server told last: it stays in view until the next answer
        int freeTimes = 0; // used today
        int bossId = 0;
        int64_t hp = 0, fleeTime = 0, jackpot = 0;
        bool isJackpotKnown = false;
        Winners winners;
    };
    struct State {
        Ruin ruins[2]; // by mode
        bool isVisited = false;
        Mode mode = kOrdinary;
        std::deque<int> flying; // stakes of throws without an answer; 0: a free one
        DelayCallerPtr flight, news;
    } m_state;
    Ruin& ruin() { return m_state.ruins[m_state.mode]; }
    const Ruin& ruin() const { return m_state.ruins[m_state.mode]; }
    void awaitFlight();
    Pending m_asked{[this] { askForBoss(); }}; // the server tells how things are
};

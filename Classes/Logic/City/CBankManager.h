#pragma once
#include "Logic/Manager.h"
#include "Logic/RunningJob.h"
#include "Protocol/City/BankMsg.h"

struct TradeInterest;

// The gold that the player has put into the bank for a time.
class CBankManager final : public Manager<CBankManager> {
public:
    Signal<> changed; // also when the time is up

    void init();
    void OnGameReloaded() override { m_state = {}, m_due = nullptr; }
    void requestInvest(int gold, int plan) const;
    void requestCancel() const; // the sum comes back without interest
    void requestEarn() const;   // when its time is up

    bool isInvested() const { return m_state.goldAmount > 0; }
    bool isDue() const { return isInvested() && !getRemainTime(); }
    const CMSG_INVEST_INFO& getInfo() const { return m_state; }
    int64_t getRemainTime() const;
    const TradeInterest* getPlan() const; // of the running investment; null: the tables have it no more
    static int getHighestLevel();         // of the player's banks
    static const TradeInterest* findPlan(int bankLevel, int plan);
    static int daysOf(const TradeInterest* plan);
    // with its interest; 0: no such plan
    static int64_t getFinallyGoldNum(int64_t gold, int bankLevel, int plan);
    RunningJob job() const; // totalSec 0: none, or one whose length nobody knows

private:
    void onInvestReturn(const CMSG_INVEST_RETURN& m);
    void onInvestCancelReturn(const CMSG_INVEST_CANCEL_RETURN& m) { end(m.goldReturned); }
    void onInvestEarnReturn(const CMSG_INVEST_EARN_RETURN& m) { end(m.goldEarned); }
    void onInvestInfo(const CMSG_INVEST_INFO& m);
    void end(int64_t gold);
    void told();
    CMSG_INVEST_INFO m_state;
    DelayCallerPtr m_due;
};

inline CBankManager& bank()
{
    return CBankManager::singleton();
}

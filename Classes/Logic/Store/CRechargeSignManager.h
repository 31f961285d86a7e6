#pragma once
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Logic/Store/RechargeDays.h"
#include "Protocol/Events/RechargeSignMsg.h"

// Every day with enough recharge opens the next box; a last one follows them.
class CRechargeSignManager final : public Manager<CRechargeSignManager> {
public:
    static constexpr int kPage = 4; // of the event hub
    Signal<> changed;

    static std::vector<NumberValue> getEachDayRewards(); // beside the day's box
    static int getHeroID();                              // the great one among the rewards; 0: there is none
    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override;

    EventTimes::Round getRound() const;
    RechargeDays getDays() const; // the last one is the final box
    int64_t getTodayRecharge() const;
    static int64_t getDailyTarget();
    void requestReceiveRewardByID(int box) const; // from 1

private:
    void onRechargeDailyInfo(const CMSG_CHARGE_DAILY_INFO& m);
    void onRechargeDailySignReturn(const CMSG_CHARGE_DAILY_SING_RETURN& m);
    void onRechargeDailyRewardReturn(const CMSG_CHARGE_DAILY_REWARD_RETURN& m);
    void onRechargeAddChargeDailyGift(const CMSG_ADD_CHARGE_DAILY_GIFT& m);
    void change();
    struct State {
        CMSG_CHARGE_DAILY_INFO info;
    } m_state;
};

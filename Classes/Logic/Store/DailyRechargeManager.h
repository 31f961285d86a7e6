#pragma once
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Logic/Store/RechargeDays.h"
#include "Protocol/Events/DailyRechargeMsg.h"

// Five days on which a recharge earns a box. One event is for new servers, one for all.
class DailyRechargeManager final : public Manager<DailyRechargeManager> {
public:
    enum Type { NewServer = 1, Everybody };
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override;

    EventTimes::Round getRound(int type) const;
    RechargeDays getDays(int type) const;
    int getCurDay(int type) const; // 0: it has not begun
    bool requestDailyRechargeAward(int type, int day);

private:
    void onDailyRechargeInfo(const CMSG_SYNC_DAILY_RECHARGE_INFO& m);
    void onDailyRechargeReturn(const CMSG_DAILY_RECHARGE_REWARD_RETURN& m);
    void onDailyRechargePoint(const CMSG_DAILY_RECHARGE_POINT& m);
    DailyRechargeRewardConfig getRewardConfig(int type, int day) const; // day 0: there is none
    void change();
    struct State {
        CMSG_SYNC_DAILY_RECHARGE_INFO info;
    } m_state;
};

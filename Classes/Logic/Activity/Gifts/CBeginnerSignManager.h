#pragma once
#include "Logic/Activity/RewardSteps.h"
#include "Logic/CUserManager.h"

// A gift for each of a new player's first days. He signs them one after the other; whoever comes back after some days
// may sign those, too.
class CBeginnerSignManager final : public Manager<CBeginnerSignManager>, IUserListener {
public:
    static constexpr int kPage = 1; // of the event hub
    Signal<> changed;
    Signal<> signDue;

    void init();
    void OnGameReloaded() override { m_isOffered = false; }
    void onNewDay() override { m_isOffered = false, onSignInfo(); }

    int getDueDay() const;       // up to this day he may sign by now
    RewardSteps getDays() const; // by their number
    bool isAllRewardClaimed() const;
    bool isCanSign() const { return getDays().countReady(); }
    void sendSign() const; // the next day

private:
    void onMainPlayerExtraAttr(int attribute) override;
    void onSignInfo();
    void onSignSuccess(const CMSG_RECEIVE_REWARD_RETURN& m);
    bool m_isOffered = false; // once a login, and once a day
};

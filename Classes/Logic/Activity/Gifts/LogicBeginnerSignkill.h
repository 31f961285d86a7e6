#pragma once
#include "Base/NumberValue.h"
#include "Logic/CUserManager.h"

// While bonuses for hunters run, each day brings a gift.
class LogicBeginnerSignkill final : public Manager<LogicBeginnerSignkill>, IUserListener {
public:
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_isAsked = false; }
    void onNewDay() override;
    bool isCanReward() const;
    std::vector<NumberValue> getRewards() const; // of the event that runs
    void requestReceiveSignActivity();

private:
    void onMainPlayerExtraAttr(int attribute) override;
    bool m_isAsked = false; // for today's gift
};

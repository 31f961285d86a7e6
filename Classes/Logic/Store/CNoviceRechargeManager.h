#pragma once
#include "Logic/CUserManager.h"
#include "Logic/Manager.h"
#include "Logic/Store/RechargeDays.h"

// A new player's recharges: one day after the other, each with its own reward. All of it stands in the player's extra
// attributes.
class CNoviceRechargeManager final : public Manager<CNoviceRechargeManager>, public IUserListener {
public:
    Signal<> changed;

    void init();
    void OnGameReloaded() override {}

    static RechargeDays getDays();
    static int getCompleteDay(); // so many are taken
    static bool isActive();      // some are left
    void requestReceiveRewardByID(int day) const;

private:
    void onMainPlayerExtraAttr(int attribute) override;
    int m_taken = -1; // the last that was told
};

#pragma once
#include "Logic/CUserManager.h"
#include "Logic/PlayerUser.h"

enum { kExtraDurability = 12, kExtraRepairCoolDown = 25 }; // extra attributes of the wall

// The city's wall: how long it burns, and when it may be repaired again. What is left of it is the player's extra
// attribute 12.
class CCityDurableManager final : public Manager<CCityDurableManager>, public IUserListener {
public:
    Signal<> changed; // the fire, the durability or the cool-down

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void sendMsgToAddDurable() const;
    void sendMsgToPutOutFire();
    void setFireTime(int64_t seconds); // it burns so long from now on; 0: no more

    int64_t getDurability() const { return GetMainPlayer()->getExtraAttr(kExtraDurability); }
    int64_t getMaxDurability() const; // of a wall of this level
    int64_t getFireLeftTime() const { return left(m_state.fireEndSec); }
    int64_t getCityDefenceCD() const { return left(m_state.repairEndSec); }

    void onMainPlayerExtraAttr(int attribute) override;

private:
    static int64_t left(int64_t endSec) { return std::max<int64_t>(0, endSec - SSTimer::getTimeCountSEC()); }
    void onRevServerFireTime(const CMSG_SYN_CITYDEFENSE_FIRE& m);
    void runTimeOutCanAddDurability(int64_t seconds);
    void runPutOutFireLogic(int64_t seconds);
    struct State {
        int64_t fireEndSec = 0, repairEndSec = 0; // by SSTimer::getTimeCountSEC
        DelayCallerPtr fireEnd, repairEnd, unanswered;
    } m_state;
};

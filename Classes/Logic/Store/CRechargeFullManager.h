/*
 * Offers the state of a gold recharge event that the server sends, kept as the message itself.
 * getInfo guards it: getRound and isRechargeFullValid build on that check.
 */
#pragma once
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Protocol/Store/RechargeFullMsg.h"

// So much gold bought until then brings a reward.
class CRechargeFullManager final : public Manager<CRechargeFullManager> {
public:
    Signal<> changed;
    void init();
    void OnGameReloaded() override { m_state = {}; }
    // A rewardKey of 0 means no event, as after a reload, so callers must expect null.
    const CMSG_SYNC_FULL_RECHARGE_INFO* getInfo() const { return m_state.rewardKey ? &m_state : nullptr; }
    EventTimes::Round getRound() const;
    bool isRechargeFullValid() const { return getRound().isRunning(); }

private:
    void onMsgSyncFullRechargeInfo(const CMSG_SYNC_FULL_RECHARGE_INFO& m);
    void onMsgUpdateFullRechargeGold(const CMSG_UPDATE_FULL_RECHARGE_GOLD& m);
    CMSG_SYNC_FULL_RECHARGE_INFO m_state;
};

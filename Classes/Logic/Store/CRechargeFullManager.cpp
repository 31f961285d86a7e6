/*
 * Stores the server's word on the full recharge event: a full sync replaces the state, a gold
 * update changes one field, and both signal listeners.
 */
#include "Logic/Store/CRechargeFullManager.h"

#include "Engine/Core/MadeHere.h"

void CRechargeFullManager::init()
{
    receive(
        &CRechargeFullManager::onMsgSyncFullRechargeInfo, &CRechargeFullManager::onMsgUpdateFullRechargeGold);
}

EventTimes::Round CRechargeFullManager::getRound() const
{
    // A begin of 1 lies before any real server time, so the end alone decides.
    return getInfo() ? EventTimes{.begin = 1, .end = m_state.endTime}.now() : EventTimes::Round();
}

void CRechargeFullManager::onMsgSyncFullRechargeInfo(const CMSG_SYNC_FULL_RECHARGE_INFO& m)
{
    m_state = m;
    changed();
}

void CRechargeFullManager::onMsgUpdateFullRechargeGold(const CMSG_UPDATE_FULL_RECHARGE_GOLD& m)
{
    m_state.currentGold = m.gold;
    changed();
}

MADE_HERE(CRechargeFullManager);

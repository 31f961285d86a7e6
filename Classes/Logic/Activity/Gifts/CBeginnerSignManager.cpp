/*
 * Works out which of a new player's first gifts can be signed for from two extra attributes, the
 * count of signed days and the time from which further days come due. getDays turns both into
 * reward steps, on which isCanSign, the hub's tip and sendSign rest. Changed attributes, a new day
 * and a successful answer all end in onSignInfo, which refreshes the views and may raise signDue.
 */
#include "Logic/Activity/Gifts/CBeginnerSignManager.h"

#include "Base/DateTime.h"
#include "Config/Xml/Novice.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/CGameLogic.h"
#include "Logic/PlayerUser.h"

static constexpr int kNextTime = 33, kSigned = 34; // extra attributes

void CBeginnerSignManager::init()
{
    receive(&CBeginnerSignManager::onSignSuccess);
    join(CUserManager::singleton(), this);
    EventOperationsManager::singleton().add(
        kPage,
        {.round =
             [this] {
                 return EventTimes::Round{isAllRewardClaimed() ? EventPhase::Hidden : EventPhase::Running};
             },
         .tips = [this] { return int(isCanSign()); }});
}

int CBeginnerSignManager::getDueDay() const
{
    const int64_t since = SSTimer::getServerTime() - GetMainPlayer()->getExtraAttr(kNextTime);
    // Rounds up: one second past the stored time gives 1 day, a day and one second gives 2. With 3
    // days signed the latter makes day 5 the due one; before the stored time nothing is added.
    const int64_t days = since > 0 ? (since + kDaySec - 1) / kDaySec : 0; // a day that has begun counts
    return int(std::min<int64_t>(GetMainPlayer()->getExtraAttr(kSigned) + days, INT32_MAX));
}

RewardSteps CBeginnerSignManager::getDays() const
{
    const int64_t signedDays = std::clamp<int64_t>(GetMainPlayer()->getExtraAttr(kSigned), 0, 63);
    // One low bit for each signed day, so 3 signed days give binary 111. The clamp to 63 keeps the
    // shift inside 64 bits.
    RewardSteps days(getDueDay(), (uint64_t(1) << signedDays) - 1);
    for (const auto* day : Novice_rewardXml::singleton().getDataArr())
        days.add(day->ID, day->ID, day->noviceReward);
    return days;
}

bool CBeginnerSignManager::isAllRewardClaimed() const
{
    return GetMainPlayer()->getExtraAttr(kSigned) >=
        int64_t(Novice_rewardXml::singleton().getDataArr().size());
}

void CBeginnerSignManager::sendSign() const
{
    if (isCanSign()) send(CMSG_RECEIVE_REWARD_REQUEST{});
}

void CBeginnerSignManager::onMainPlayerExtraAttr(int attribute)
{
    if (attribute == kSigned || attribute == kNextTime || attribute == kExtraAll) onSignInfo();
}

void CBeginnerSignManager::onSignInfo()
{
    changed();
    EventOperationsManager::singleton().change(kPage);
    // Leaving here does not touch m_isOffered, so a day that comes due later can still be offered.
    if (!isCanSign() || CGameLogic::singleton().getLoginType()) return;
    if (!std::exchange(m_isOffered, true)) signDue();
}

void CBeginnerSignManager::onSignSuccess(const CMSG_RECEIVE_REWARD_RETURN& m)
{
    if (!m.success) return;
    GetMainPlayer()->setExtraAttr(kNextTime, m.signValue);
    GetMainPlayer()->setExtraAttr(kSigned, m.signCount);
    onSignInfo();
    const auto days = getDays();
    if (const RewardStep* day = days.find(int(m.signCount))) flyGains(day->rewards);
}

MADE_HERE(CBeginnerSignManager);

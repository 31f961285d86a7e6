/*
 * Mirrors the player's investment as the server reports it and derives its remaining time, plan
 * and payout. The requests change nothing here: m_state follows the answers, through told while an
 * investment runs and through end when it is paid back, and both emit changed.
 */
#include "Logic/City/CBankManager.h"

#include "Base/DateTime.h"
#include "Base/Plausible.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"

void CBankManager::init()
{
    using Self = CBankManager;
    receive(
        &Self::onInvestReturn, &Self::onInvestCancelReturn, &Self::onInvestEarnReturn, &Self::onInvestInfo);
}

void CBankManager::requestInvest(int gold, int plan) const
{
    send(CMSG_INVEST_REQUEST{.goldAmount = gold, .planIndex = uint8_t(plan)});
}

void CBankManager::requestCancel() const
{
    send(CMSG_INVEST_CANCEL_REQUEST{});
}

void CBankManager::requestEarn() const
{
    send(CMSG_INVEST_EARN_REQUEST{});
}

int64_t CBankManager::getRemainTime() const
{
    return std::max<int64_t>(0, m_state.investEndTime - SSTimer::getServerTime());
}

int CBankManager::getHighestLevel()
{
    return CBuildingDataManager::singleton().getHighestLvl(kBank);
}

const TradeInterest* CBankManager::findPlan(int bankLevel, int plan)
{
    const auto* row = CBuildingFunctionConfig::singleton().getBankFunction(kBank, bankLevel);
    return row && plan >= 0 && size_t(plan) < row->trade_interest.size() ? &row->trade_interest[size_t(plan)]
                                                                         : nullptr;
}

const TradeInterest* CBankManager::getPlan() const
{
    return findPlan(m_state.bankLevel, m_state.planIndex);
}

int CBankManager::daysOf(const TradeInterest* plan)
{
    return plan ? int(plan->term / kDaySec) : 0;
}

int64_t CBankManager::getFinallyGoldNum(int64_t gold, int bankLevel, int plan)
{
    const TradeInterest* row = findPlan(bankLevel, plan);
    // The two rates are percentages that add up: 1000 gold at 5 and 3 gives 1000 * 108 / 100 =
    // 1080. Multiplying first keeps the division from cutting off the interest.
    return row ? gold * (100 + row->firstRate + row->secondRate) / 100 : 0;
}

RunningJob CBankManager::job() const
{
    const TradeInterest* plan = getPlan();
    if (!isInvested() || !plan) return {};
    // The server's clock may be a second ahead.
    return {SSTimer::getTimeCountSEC() + getRemainTime(), std::max<int64_t>(plan->term, getRemainTime())};
}

void CBankManager::onInvestReturn(const CMSG_INVEST_RETURN& m)
{
    m_state.goldAmount = m.goldAmount;
    m_state.planIndex = m.planIndex;
    m_state.investEndTime = m.investEndTime;
    // The level is taken from the highest bank at this moment, because findPlan needs it together
    // with the index.
    m_state.bankLevel = int16_t(getHighestLevel());
    told();
}

void CBankManager::onInvestInfo(const CMSG_INVEST_INFO& m)
{
    m_state = m;
    told();
}

void CBankManager::told()
{
    // Dropping the old timer first keeps an earlier end time from firing. An investment that is
    // already due gets no timer, only the signal below.
    m_due = nullptr;
    if (isInvested() && getRemainTime()) {
        m_due = DelayCaller::create([this] { changed(); });
        m_due->start(plausible(getRemainTime()) * 1000);
    }
    changed();
}

void CBankManager::end(int64_t gold)
{
    // Cleared before the signal, so that its listeners already find no investment.
    m_state = {};
    m_due = nullptr;
    ItemManager::singleton().rewardsCame({{{SRewards::Attribute, kAttrGold, gold}}});
    changed();
}

MADE_HERE(CBankManager);

/*
 * Works out a new player's recharge days from two extra attributes, the count of taken days and
 * today's points, and keeps no list of its own. getDays joins them with the reward table, and
 * requestReceiveRewardByID consults it before sending. Once init has joined the user events, the
 * listener signals changes and shows what a newly taken day brought.
 */
#include "Logic/Store/CNoviceRechargeManager.h"

#include "Config/Xml/Recharge.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/Gains.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Events/NoviceRechargeMsg.h"

enum { kTakenDays = 75, kPointsToday = 76 }; // extra attributes

static std::vector<NumberValue> rewardsOf(const Recharge_rewardXml::Cell& row)
{
    std::vector<NumberValue> rewards;
    if (row.WifeItemID) rewards.push_back({row.WifeItemID, 1});
    for (const auto& [id, count] : row.Rewards)
        rewards.push_back({id, count});
    return rewards;
}

void CNoviceRechargeManager::init()
{
    join(CUserManager::singleton(), this);
}

int CNoviceRechargeManager::getCompleteDay()
{
    return int(GetMainPlayer()->getExtraAttr(kTakenDays));
}

bool CNoviceRechargeManager::isActive()
{
    return size_t(getCompleteDay()) < Recharge_rewardXml::singleton().getDataArr().size();
}

RechargeDays CNoviceRechargeManager::getDays()
{
    const int64_t points = GetMainPlayer()->getExtraAttr(kPointsToday);
    const int today = getCompleteDay() + 1;
    RechargeDays days;
    const auto& rows = Recharge_rewardXml::singleton();
    for (int number = 1; size_t(number) <= rows.getDataArr().size(); ++number) {
        RechargeDay& day = days.emplace_back();
        const auto* row = rows.getCellByKey(number);
        // A number without a row keeps its blank entry, so that day n still stands at index n - 1,
        // where requestReceiveRewardByID looks.
        if (!row) continue;
        day = {.needed = row->Cash, .rewards = rewardsOf(*row)};
        if (number < today)
            day.state = RechargeDay::Taken, day.points = row->Cash;
        else if (number == today)
            day.state = points >= row->Cash ? RechargeDay::Ready : RechargeDay::Open, day.points = points;
    }
    return days;
}

void CNoviceRechargeManager::requestReceiveRewardByID(int day) const
{
    const auto days = getDays();
    if (day > 0 && size_t(day) <= days.size() && days[size_t(day) - 1].state == RechargeDay::Ready)
        send(CMSG_RECEIVE_RECHARG_REWARD{});
}

void CNoviceRechargeManager::onMainPlayerExtraAttr(int attribute)
{
    if (attribute == kExtraAll) m_taken = getCompleteDay(); // after a login nothing is new
    if (attribute != kTakenDays && attribute != kPointsToday && attribute != kExtraAll) return;
    changed();
    // The rewards fly only when the count of taken days rises by exactly one: from 2 to 3 shows
    // row 3. A jump or a repeated value shows nothing, and kExtraAll has already set m_taken
    // above, so before equals it.
    const int before = std::exchange(m_taken, getCompleteDay());
    const auto* row = Recharge_rewardXml::singleton().getCellByKey(m_taken);
    if (attribute == kTakenDays && m_taken == before + 1 && row) flyGains(rewardsOf(*row));
}

MADE_HERE(CNoviceRechargeManager);

/*
 * Runs two kinds of daily recharge events, one timed by the opening of the player's server and one
 * by dates, both with five boxes. The server's info and the tables are joined in getRound and
 * getRewardConfig, and getDays turns them into the states that the hub and the award request use.
 * Messages and onNewDay alter m_state.info and finish with change(), which signals listeners and
 * both hub pages.
 */
#include "Logic/Store/DailyRechargeManager.h"

#include "Base/DateTime.h"
#include "Config/Xml/DailyRecharge.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Activity/TableDate.h"
#include "Logic/Bag/Gains.h"
#include "Logic/CGameLogic.h"
#include "Logic/CUserManager.h"
#include "Logic/PlayerUser.h"

// Both the number of boxes shown and the limit at which onNewDay stops advancing.
static constexpr int kDays = 5;
static constexpr int kTypes[] = {DailyRechargeManager::NewServer, DailyRechargeManager::Everybody};

static int pageOf(int type)
{
    // Each type has its own hub page; init and change() must use the same one, so both ask here.
    return type == DailyRechargeManager::NewServer ? 31 : 32;
}

static const Daily_rechargeXml::Cell* rowOf(int type)
{
    for (const auto* row : Daily_rechargeXml::singleton().getDataArr())
        if (row->TypeID == type) return row;
    return nullptr;
}

void DailyRechargeManager::init()
{
    using Self = DailyRechargeManager;
    receive(&Self::onDailyRechargeInfo, &Self::onDailyRechargeReturn, &Self::onDailyRechargePoint);
    for (const int type : kTypes)
        EventOperationsManager::singleton().add(
            pageOf(type),
            {.round = [this, type] { return getRound(type); },
             .tips = [this, type] { return countReady(getDays(type)); }});
}

EventTimes::Round DailyRechargeManager::getRound(int type) const
{
    const auto* row = rowOf(type);
    if (!row) return {};
    EventTimes times{.beforeSec = row->ShowTime};
    if (type == NewServer) { // begins with a day of the player's own server
        const auto* server = CUserManager::singleton().getServerInfo(GetMainPlayer()->getServerId());
        if (!server) return {};
        // Cuts the opening time down to the start of its day, then adds the table's offset. With
        // 86400 seconds a day, an opening at 200000 gives 172800, and an offset of 3600 makes it
        // 176400.
        times.begin = server->openTime - server->openTime % kDaySec + row->NewTime;
        times.end = times.begin + row->Duration;
    } else {
        const auto& info = m_state.info; // the table's dates serve until the server has told its own
        times.begin = info.beginTime ? info.beginTime : parseDateTime(row->BeginTime);
        times.end = info.endTime ? info.endTime : parseDateTime(row->EndTime);
    }
    // Dates that are missing or the wrong way round give an empty round, not a running one.
    return times.end > times.begin ? times.now() : EventTimes::Round();
}

DailyRechargeRewardConfig DailyRechargeManager::getRewardConfig(int type, int day) const
{
    // For Everybody the server's own reward for the day goes before the table's; a day it didn't
    // send still falls back to the table.
    if (type == Everybody)
        if (const auto* config = lookUp(m_state.info.rewardConfigs, uint32_t(day))) return *config;
    const auto* row = rowOf(type);
    const auto* cell = row ? Daily_recharge_rewardXml::singleton().getCellByKey(row->Reward, day) : nullptr;
    // The empty config has day 0, by which getDays knows that there is no reward and shows the box
    // as Later.
    if (!cell) return {};
    DailyRechargeRewardConfig config{.day = uint32_t(day), .pointsNeeded = uint32_t(cell->Recharge)};
    for (const auto& [id, count] : cell->Reward)
        config.rewards.push_back({id, count});
    return config;
}

int DailyRechargeManager::getCurDay(int type) const
{
    const auto* own = lookUp(m_state.info.types, uint8_t(type));
    // Without word from the server this is 0, so that getDays finds all its days still ahead.
    return own ? own->currentDay : 0;
}

RechargeDays DailyRechargeManager::getDays(int type) const
{
    const auto* own = lookUp(m_state.info.types, uint8_t(type));
    const auto* row = rowOf(type);
    const bool isRunning = getRound(type).isRunning();
    const int today = getCurDay(type);
    RechargeDays days;
    bool isEarned = false; // the day before
    for (int day = 1; day <= kDays; ++day) {
        const auto config = getRewardConfig(type, day);
        const auto* look =
            row ? Daily_recharge_rewardXml::singleton().getCellByKey(row->Reward, day) : nullptr;
        const auto value = own ? lookUp(own->days, uint32_t(day), {}) : DailyRechargeInfo::DailyValue();
        RechargeDay& shown = days.emplace_back(
            RechargeDay{.points = value.points, .needed = config.pointsNeeded, .rewards = config.rewards});
        if (look) shown.box = look->BoxUnopened, shown.openBox = look->BoxOpen;
        // The order matters: outside the round even a received box shows as Later. With today 3
        // and 100 points needed, 40 points make day 2 Missed and day 3 Open, while 100 make either
        // Ready.
        if (!isRunning || !config.day || day > today)
            shown.state = RechargeDay::Later;
        else if (value.received)
            shown.state = RechargeDay::Taken;
        else if (value.points >= config.pointsNeeded)
            shown.state = RechargeDay::Ready;
        else
            shown.state = day == today ? RechargeDay::Open : RechargeDay::Missed;
        // Marks the box that follows an earned one: if day 3 is Ready or Taken and day 4 is Later,
        // day 4 is the next.
        shown.isNext = isRunning && isEarned && shown.state == RechargeDay::Later;
        isEarned = shown.state == RechargeDay::Ready || shown.state == RechargeDay::Taken;
    }
    return days;
}

bool DailyRechargeManager::requestDailyRechargeAward(int type, int day)
{
    const auto days = getDays(type);
    // False means that nothing was sent, or that send itself reported failure.
    return day > 0 && size_t(day) <= days.size() && days[size_t(day) - 1].state == RechargeDay::Ready &&
        send(CMSG_DAILY_RECHARGE_REWARD_REQUEST{.rechargeType = uint8_t(type), .day = uint32_t(day)});
}

void DailyRechargeManager::onDailyRechargeInfo(const CMSG_SYNC_DAILY_RECHARGE_INFO& m)
{
    m_state.info = m;
    change();
}

void DailyRechargeManager::onDailyRechargePoint(const CMSG_DAILY_RECHARGE_POINT& m)
{
    // The message names no type, so its points go to the current day of each type that is running.
    for (auto& [type, own] : m_state.info.types)
        if (getRound(type).isRunning()) {
            uint32_t& points = own.days[uint32_t(own.currentDay)].points;
            // Points don't fall within a day here: with 120 stored, a message of 10 leaves 120.
            // Only onNewDay sets them back.
            points = std::max(points, m.points); // the last box stays earned when other days follow
        }
    change();
}

void DailyRechargeManager::onDailyRechargeReturn(const CMSG_DAILY_RECHARGE_REWARD_RETURN& m)
{
    // An answer for an unknown type or day marks nothing, but its rewards are still shown.
    if (auto* own = lookUp(m_state.info.types, m.rechargeType))
        if (auto* day = lookUp(own->days, m.day)) day->received = 1;
    change();
    const std::vector<NumberValue>& gained = m.rewards;
    tellGains(gained);
}

// A day that earned its box is followed by the next; another one begins again.
void DailyRechargeManager::onNewDay()
{
    for (const int type : kTypes) {
        const auto* row = rowOf(type);
        auto* own = lookUp(m_state.info.types, uint8_t(type));
        if (!getRound(type).isRunning()) {
            // Emptied days make the next round start from day 1 through the branch below, whatever
            // currentDay was left.
            if (own) own->days.clear();
        } else if (!own || own->days.empty()) {
            // A running round implies a row, since getRound gives an empty one without it, so row
            // can be used here.
            m_state.info.types[uint8_t(type)] = {
                .activityId = row->ActivityID, .currentDay = 1, .days = {{1, {}}}};
        } else {
            auto& today = own->days[uint32_t(own->currentDay)];
            // If day 3 needs 100 points, 60 are set back to 0 and day 3 is tried again, while 100
            // lead on to day 4. Day 5 stays the current day and keeps its points.
            if (today.points < getRewardConfig(type, own->currentDay).pointsNeeded)
                today.points = 0;
            else
                own->currentDay = std::min(own->currentDay + 1, kDays);
        }
    }
    change();
}

void DailyRechargeManager::change()
{
    changed();
    for (const int type : kTypes)
        EventOperationsManager::singleton().change(pageOf(type));
}

MADE_HERE(DailyRechargeManager);

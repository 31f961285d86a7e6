#include "Logic/Activity/Games/LogicLuckyBox.h"

#include "Config/Item.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Activity/TableDate.h"
#include "Logic/Bag/Gains.h"
#include "Logic/PlayerUser.h"

#include <span>

static constexpr int kBoxes[] = {LogicLuckyBox::Usual, LogicLuckyBox::NewServer};

static int coinsOf(int box) // the attribute
{
    return box == LogicLuckyBox::NewServer ? 25 : 21;
}

const Other_activityXml::Cell* LogicLuckyBox::getRow(int box)
{
    for (const auto* row : Other_activityXml::singleton().getDataArr())
        if (bool(row->New_Server) == (box == NewServer)) return row;
    return nullptr;
}

void LogicLuckyBox::init()
{
    using Self = LogicLuckyBox;
    receive(&Self::onInfo, &Self::onTurn, &Self::onNewServerTurn);
    join(CUserManager::singleton(), this);
    constexpr int kTaskBoxes = 15; // the boxes of the day's tasks hold more while it runs
    CActivityManager::singleton().setSpecialCondition(
        kTaskBoxes, [this] { return getRound(NewServer).isRunning(); });
    for (const int box : kBoxes)
        EventOperationsManager::singleton().add(
            getPage(box),
            {.round = [this, box] { return getRound(box); },
             .tips = [this, box] { return int(getRound(box).isRunning() && getCoins(box) > 0); },
             .leads = [this, box] { return getCoins(box) > 0; }});
}

EventTimes::Round LogicLuckyBox::getRound(int box) const
{
    const auto* row = getRow(box);
    if (!row) return {};
    EventTimes times{.begin = m_state.begin, .end = m_state.end, .beforeSec = row->ShowTime};
    if (box == NewServer) {
        const auto* server = CUserManager::singleton().getServerInfo(GetMainPlayer()->getServerId());
        times.begin = server ? server->openTime : 0;
        times.end = times.begin + row->New_Server_Time;
    } else if (!times.begin) {
        times.begin = parseDateTime(row->BeginTime);
        times.end = parseDateTime(row->EndTime);
    }
    return times.now();
}

std::vector<LogicLuckyBox::Reward> LogicLuckyBox::getPrizes(int box) const
{
    std::vector<Reward> prizes;
    const auto* row = getRow(box);
    if (const auto* drop = row ? CClientDropConfig::singleton().getDropBoxInfo(row->Drop) : nullptr)
        for (const auto& item : drop->items)
            prizes.push_back({uint8_t(item.Type), item.ID, int32_t(item.Num)});
    return prizes;
}

int LogicLuckyBox::getRewardIdx(int box, const Reward& reward) const
{
    const auto prizes = getPrizes(box);
    const auto it = std::ranges::find_if(prizes, [&](const Reward& prize) {
        return prize.rewardType == reward.rewardType && prize.rewardId == reward.rewardId &&
            prize.rewardCount == reward.rewardCount;
    });
    return it == prizes.end() ? 0 : int(it - prizes.begin());
}

int64_t LogicLuckyBox::getCoins(int box) const
{
    return GetMainPlayer()->getValue(coinsOf(box));
}

void LogicLuckyBox::requestLuckyTurn(int box, int turns) const
{
    if (!getRound(box).isRunning() || getCoins(box) < turns) return;
    if (box == NewServer)
        send(CMSG_LUCKY_TURNTABLE_TURN_NEW_SERVER_REQUEST{.turns = turns});
    else
        send(CMSG_LUCKY_TURNTABLE_TURN_REQUEST{.turns = turns});
}

void LogicLuckyBox::change(int box)
{
    changed(box);
    EventOperationsManager::singleton().change(getPage(box));
}

void LogicLuckyBox::onMainPlayerAttrChange(int attribute)
{
    for (const int box : kBoxes)
        if (attribute == coinsOf(box) || attribute == kAttrAll) change(box);
}

void LogicLuckyBox::onInfo(const CMSG_SYNC_LUCKY_TURNTABLE_INFO& m)
{
    m_state.boxes[Usual] = {m.nextTimes, m.luckyValue};
    m_state.boxes[NewServer] = {m.nextTimesNewServer, m.luckyValueNewServer};
    m_state.begin = m.beginTime, m_state.end = m.endTime;
    for (const int box : kBoxes)
        change(box);
}

void LogicLuckyBox::onTurn(const CMSG_LUCKY_TURNTABLE_TURN_RETURN& m)
{
    take(Usual, m.turns, m.rewards, m.luckyValue);
}

void LogicLuckyBox::onNewServerTurn(const CMSG_LUCKY_TURNTABLE_TURN_NEW_SERVER_RETURN& m)
{
    take(NewServer, m.turns, m.rewards, m.luckyValue);
}

static void tellGained(const std::vector<LogicLuckyBox::Reward>& gained)
{
    GainList items, resources;
    for (const auto& [kind, id, count] : gained)
        (kind == 1 ? resources : items).push_back({id, count});
    tellGains(items, resources);
}

// Multipliers add up until something else is drawn, which they multiply.
void LogicLuckyBox::take(int box, int turns, const std::vector<Reward>& rewards, int luck)
{
    Box& own = m_state.boxes[box];
    own.luck = luck;
    if (turns > 0 && size_t(turns) <= rewards.size()) {
        std::vector<Reward> gained;
        for (Reward reward : std::span(rewards).first(size_t(turns)))
            if (reward.rewardType == kTimes) {
                own.nextTimes = std::max(0, own.nextTimes + reward.rewardCount);
            } else {
                reward.rewardCount *= std::max(1, std::exchange(own.nextTimes, 0));
                gained.push_back(reward);
            }
        bool isShown = false;
        turned(box, getRewardIdx(box, rewards[size_t(turns) - 1]), gained, isShown);
        if (!isShown) tellGained(gained); // he has left
    }
    change(box);
}

MADE_HERE(LogicLuckyBox);

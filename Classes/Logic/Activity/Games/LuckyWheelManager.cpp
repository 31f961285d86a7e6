#include "Logic/Activity/Games/LuckyWheelManager.h"

#include "Config/Item.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"

static constexpr int kWheels[] = {1, 2, 3};

static const Wheel_of_giftXml::Cell* wheelRow(int wheel)
{
    return Wheel_of_giftXml::singleton().getCellByKey(wheel);
}

void LuckyWheelManager::init()
{
    using Self = LuckyWheelManager;
    receive(&Self::onSync, &Self::onTurn, &Self::onBox);
    for (const int wheel : kWheels)
        EventOperationsManager::singleton().add(
            getPage(wheel),
            {.round = [this, wheel] { return getRound(wheel); },
             .tips = [this, wheel] { return getTipNum(wheel); },
             .title =
                 [this, wheel] {
                     const auto* settings = getSettings(wheel);
                     return settings ? settings->Name : std::string();
                 }});
    listen(ItemManager::singleton().itemsChanged, [this](auto&, const ItemManager::Ids& ids) {
        for (const int wheel : kWheels)
            if (std::ranges::count(ids, getCost(wheel, 1).id)) change(wheel);
    });
}

EventTimes::Round LuckyWheelManager::getRound(int wheel) const
{
    const auto* times = lookUp(m_state.times, wheel);
    const auto* row = wheelRow(wheel);
    if (!times || !row) return {};
    return EventTimes{
        .begin = times->beginTime,
        .end = times->endTime,
        .roundSec = wheel == Cycling ? times->openDuration : 0,
        .pauseSec = times->closedDuration,
        .beforeSec = row->ShowTime,
        .afterSec = row->ShowTimeEnd}
        .now();
}

// The cycling wheel's settings follow a list; groups of servers begin it at different places.
int LuckyWheelManager::getRoundKey(int wheel) const
{
    const auto* times = lookUp(m_state.times, wheel);
    const auto* row = wheelRow(wheel);
    if (!times || !row || row->Rounds.empty()) return -1;
    if (wheel != Cycling) return times->roundIndex;
    const int server = int(GetMainPlayer()->getServerId());
    const auto group =
        std::ranges::find_if(row->RoundsServer, [&](auto& g) { return g.lastServer >= server; });
    const int offset = group == row->RoundsServer.end() ? 0 : group->offset;
    const int64_t cycle = offset + getRound(wheel).number + 1;
    const auto round = std::ranges::find(row->Rounds, cycle, &Wheel_of_giftXml::CROUND::cycle);
    return round == row->Rounds.end() ? row->Rounds.back().round : round->round;
}

const LuckyWheelManager::Settings* LuckyWheelManager::getSettings(int wheel) const
{
    return Wheel_of_gift_cycleXml::singleton().getHeadByKey(getRoundKey(wheel));
}

std::vector<NumberValue> LuckyWheelManager::getPrizes(int wheel) const
{
    const auto* settings = getSettings(wheel);
    const auto* box = settings ? CClientDropConfig::singleton().getDropBoxInfo(settings->Drop) : nullptr;
    std::vector<NumberValue> prizes;
    if (box)
        for (const auto& item : box->items)
            prizes.push_back({item.ID, int32_t(item.Num)});
    return prizes;
}

int LuckyWheelManager::getPrizeIndex(int wheel, NumberValue prize) const
{
    const auto prizes = getPrizes(wheel);
    const auto same = [&](auto& p) { return p.id == prize.id && p.value == prize.value; };
    const auto it = std::ranges::find_if(prizes, same);
    return it == prizes.end() ? 0 : int(it - prizes.begin());
}

WheelTurnInfo LuckyWheelManager::turnsOf(int wheel) const
{
    return lookUp(m_state.turns, wheel, WheelTurnInfo());
}

RewardSteps LuckyWheelManager::getBoxes(int wheel) const
{
    const WheelTurnInfo turns = turnsOf(wheel);
    RewardSteps boxes(turns.turnedCount, uint32_t(turns.openedStages));
    if (const auto* settings = getSettings(wheel))
        for (const auto* box : settings->getDataArr())
            boxes.add(box->StageTimes, box->Reward);
    return boxes;
}

LuckyWheelManager::TurnType LuckyWheelManager::getTurnType(int wheel) const
{
    const auto* row = wheelRow(wheel);
    const WheelTurnInfo turns = turnsOf(wheel);
    return !row                                                   ? Normal
        : row->FreeTimes > turns.freeTurnsUsed                    ? Free
        : row->DailyDiscountTimes.times > turns.discountTurnsUsed ? Discounted
                                                                  : Normal;
}

int LuckyWheelManager::getMultiTurns(int wheel) const
{
    const auto* row = wheelRow(wheel);
    return row ? std::max(2, row->SpinNum) : 5;
}

NumberValue LuckyWheelManager::getCost(int wheel, int turns) const
{
    const auto* settings = getSettings(wheel);
    if (!settings) return {};
    if (turns > 1) return {settings->CostItem1.id, settings->CostItem5.count};
    NumberValue cost{settings->CostItem1.id, settings->CostItem1.count};
    const TurnType type = getTurnType(wheel);
    constexpr int kWhole = 10'000;
    if (type == Free) cost.value = 0;
    if (type == Discounted)
        cost.value = int(int64_t(cost.value) * wheelRow(wheel)->DailyDiscountTimes.factor / kWhole);
    return cost;
}

int LuckyWheelManager::getDiscount(int wheel) const
{
    const auto* row = wheelRow(wheel);
    return row ? 100 - row->DailyDiscountTimes.factor / 100 : 0;
}

std::string LuckyWheelManager::getDiscountBadge(int wheel) const
{
    const auto* row = wheelRow(wheel);
    return row ? row->DiscountBG : "";
}

int LuckyWheelManager::getRemainingTurns(int wheel) const
{
    const auto* settings = getSettings(wheel);
    return settings ? std::max(0, settings->DailyLimit - turnsOf(wheel).todayTurns) : 0;
}

LuckyWheelManager::Refusal LuckyWheelManager::whyNot(int wheel, int turns) const
{
    if (!getRound(wheel).isRunning()) return Refusal::NotRunning;
    if (getRemainingTurns(wheel) < turns) return Refusal::NoTurnsLeft;
    const NumberValue cost = getCost(wheel, turns);
    return cost.value > ItemManager::singleton().getItemCount(cost.id) ? Refusal::NoTokens : Refusal::None;
}

int LuckyWheelManager::getTipNum(int wheel) const
{
    return getBoxes(wheel).countReady() || whyNot(wheel, 1) == Refusal::None;
}

void LuckyWheelManager::requestLuckyWheelTurn(int wheel, int turns) const
{
    if (whyNot(wheel, turns) != Refusal::None) return;
    constexpr int kOne = 1, kMany = 5; // as the server names them, whatever the table says
    send(CMSG_WHEEL_TURN_REQUEST{
        .turns = turns == 1 ? kOne : kMany, .wheelType = wheel, .turnType = getTurnType(wheel)});
}

void LuckyWheelManager::requestLuckyWheelBoxOpen(int wheel, int stage) const
{
    const auto phase = getRound(wheel).phase;
    if (phase != EventPhase::Running && phase != EventPhase::Over)
        return showTip({.textId = "wheel_of_gift_time_end_tips"});
    if (getBoxes(wheel).isReady(stage))
        send(CMSG_WHEEL_REWARD_REQUEST{.stageBit = 1 << (stage - 1), .wheelType = wheel});
}

void LuckyWheelManager::change(int wheel)
{
    changed(wheel);
    if (wheelRow(wheel)) EventOperationsManager::singleton().change(getPage(wheel));
}

void LuckyWheelManager::onSync(const CMSG_SYNC_WHEEL_INFO& m)
{
    m_state = {.turns = m.turnInfo};
    for (const auto& wheel : m.wheels)
        m_state.times[wheel.wheelType] = wheel;
    awaitCycle();
    for (const int wheel : kWheels)
        change(wheel);
}

void LuckyWheelManager::awaitCycle() // each round of the cycling wheel is counted from 0
{
    const auto round = getRound(Cycling);
    const bool isTimeKnown = SSTimer::getServerTime();
    m_state.clock = awaitNextPhase({round}, [this, isTimeKnown, before = round.number] {
        if (isTimeKnown && getRound(Cycling).number != before) m_state.turns.erase(Cycling);
        awaitCycle();
        change(Cycling);
    });
}

void LuckyWheelManager::onTurn(const CMSG_WHEEL_TURN_RETURN& m)
{
    WheelTurnInfo& turns = m_state.turns[m.wheelType];
    turns.freeTurnsUsed += m.turns == 1 && m.turnType == Free;
    turns.discountTurnsUsed += m.turns == 1 && m.turnType == Discounted;
    turns.todayTurns += m.turns;
    turns.turnedCount += m.turns;
    bool isShown = false;
    turned(m, isShown);
    if (!isShown) tellGains(m.rewards); // he has left
    change(m.wheelType);
}

void LuckyWheelManager::onBox(const CMSG_WHEEL_REWARD_RETURN& m)
{
    if (m.result || m.stageBit < 1) return;
    m_state.turns[m.wheelType].openedStages |= m.stageBit;
    const auto boxes = getBoxes(m.wheelType);
    if (const RewardStep* box = boxes.find(std::bit_width(uint32_t(m.stageBit)))) tellGains(box->rewards);
    change(m.wheelType);
}

void LuckyWheelManager::onNewDay()
{
    for (auto& [wheel, turns] : m_state.turns)
        turns.discountTurnsUsed = turns.todayTurns = 0;
    for (const int wheel : kWheels)
        change(wheel);
}

MADE_HERE(LuckyWheelManager);

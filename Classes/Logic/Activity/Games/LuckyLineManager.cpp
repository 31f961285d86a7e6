#include "Logic/Activity/Games/LuckyLineManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Activity/TableDate.h"
#include "Logic/Bag/Gains.h"

void LuckyLineManager::init()
{
    receive(&LuckyLineManager::onInfo, &LuckyLineManager::onOpen);
    EventOperationsManager::singleton().add(
        kPage,
        {.round = [this] { return getRound(); },
         .tips = [this] { return getRound().isRunning() ? getLuckyLineNeedItemNum() : 0; },
         .leads = [] { return true; }});
    listen(ItemManager::singleton().itemsChanged, [this](auto&, const ItemManager::Ids& ids) {
        if (getRules() && std::ranges::count(ids, getRules()->Consumption)) change();
    });
}

EventTimes::Round LuckyLineManager::getRound() const
{
    const Rules* rules = getRules();
    if (!rules) return {};
    return EventTimes{
        .begin = m_state.begin ? m_state.begin : parseDateTime(rules->BeginTime),
        .end = m_state.end ? m_state.end : parseDateTime(rules->EndTime),
        .beforeSec = rules->ShowTime}
        .now();
}

bool LuckyLineManager::isRowFull(int row) const
{
    for (int column = 0; column < kSide; ++column)
        if (!m_state.cards[size_t(row * kSide + column)]) return false;
    return true;
}

bool LuckyLineManager::isColumnFull(int column) const
{
    for (int row = 0; row < kSide; ++row)
        if (!m_state.cards[size_t(row * kSide + column)]) return false;
    return true;
}

int LuckyLineManager::getLuckyLineNeedItemNum() const
{
    return getRules() ? int(ItemManager::singleton().getItemCount(getRules()->Consumption)) : 0;
}

bool LuckyLineManager::canOpen(int count) const
{
    const int closed = kCards - int(m_state.cards.count());
    return getRound().isRunning() && closed >= count && getLuckyLineNeedItemNum() >= count;
}

void LuckyLineManager::requestLuckyLineOpen(int count) const
{
    if (canOpen(count)) send(CMSG_LUCKY_LINE_OPEN_REQUEST{.openCount = count});
}

void LuckyLineManager::resetAllLuckyLineData()
{
    m_state.cards = {};
    change();
}

void LuckyLineManager::change()
{
    changed();
    EventOperationsManager::singleton().change(kPage);
}

void LuckyLineManager::onInfo(const CMSG_SYNC_LUCKY_LINE_INFO& m)
{
    m_state.begin = m.beginTime, m_state.end = m.endTime;
    Cards cards;
    for (const auto& [number, isOpen] : m.cards)
        if (number >= 1 && number <= kCards) cards[size_t(number) - 1] = isOpen;
    const bool isNew = m_state.cards.all() && cards.none(); // the full one is still looked at
    if (!isNew) m_state.cards = cards;
    change();
}

void LuckyLineManager::onOpen(const CMSG_LUCKY_LINE_OPEN_RETURN& m)
{
    Opened what;
    if (m.result == 1) {
        for (const int number : m.openedCards)
            if (number >= 1 && number <= kCards)
                m_state.cards.set(size_t(number) - 1), what.cards.push_back(number - 1);
        what.rewards = m.rewards;
        what.isAll = m_state.cards.all();
        if (what.isAll && getRules()) { // the answer may leave it out
            const auto& [prize, count] = getRules()->GrandPrize;
            const auto isPrize = [&, id = prize, most = count](const auto& reward) {
                return reward.id == id && reward.value == most;
            };
            if (std::ranges::none_of(what.rewards, isPrize)) what.rewards.push_back({prize, count});
        }
    }
    change();
    bool isShown = false;
    opened(what, isShown);
    if (!isShown) tellGains(what.rewards); // he has left
}

MADE_HERE(LuckyLineManager);

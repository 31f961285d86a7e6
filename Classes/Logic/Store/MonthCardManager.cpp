/*
 * Works out which month cards run, wait for today's reward or can be bought, and shows them on
 * three pages of the event hub. The server's messages fill m_state.cards; getMonthCardStatus joins
 * that with the table, the clock and the packs on sale, and the lists, tips and times are built on
 * its answer. Since a card can end without a message, change() also sets a clock for the coming
 * ends and runs again then.
 */
#include "Logic/Store/MonthCardManager.h"

#include "Base/DateTime.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Task/TaskDataManager.h"

static constexpr MonthCardManager::Page kPages[] = {
    MonthCardManager::Cards, MonthCardManager::Gift, MonthCardManager::SmallCards};

static EventTimes::Round firstWeek() // of the player
{
    const int64_t begin = GetMainPlayer()->getRegiesterTime();
    return EventTimes{.begin = begin, .end = begin + 7 * kDaySec + 1}.now();
}

void MonthCardManager::init()
{
    receive(&MonthCardManager::onMonthCardInfo, &MonthCardManager::onMonthCardRewardReturn);
    listen(CGiftPackManager::singleton().changed, [this] { change(); });
    for (const Page page : kPages) {
        const auto hasBought = [this, page] { // one that still runs
            return std::ranges::any_of(getCards(page), [this](int card) {
                const Status status = getMonthCardStatus(card);
                return status == Taken || status == Ready;
            });
        };
        // The callbacks hold copies of page and hasBought, as they are used long after this turn
        // of the loop.
        EventOperationsManager::singleton().add(
            page,
            {.round =
                 [=, this] {
                     if (getCards(page).empty()) return EventTimes::Round();
                     // The Cards page without a running card follows the player's first week; the
                     // other pages run as long as they have a card to show.
                     return page == Cards && !hasBought() ? firstWeek()
                                                          : EventTimes::Round{EventPhase::Running};
                 },
             .tips = [this, page] { return getTipNum(page); },
             .leads =
                 [=, this] {
                     return page == Cards || getTipNum(page) > 0 || (page == SmallCards && !hasBought());
                 },
             .isNew = [hasBought] { return !hasBought(); }});
    }
}

MonthCardManager::Page MonthCardManager::pageOf(const Row& row)
{
    constexpr int kWithOwnPage = 2;
    // gifttype is tested first, so such a card gets the Gift page however many daily rewards it
    // has. A card with one reward or none falls to SmallCards.
    return row.gifttype == kWithOwnPage ? Gift : row.DailyReward.size() > 1 ? Cards : SmallCards;
}

int MonthCardManager::getMonthCardId()
{
    for (const Row* row : Month_cardXml::singleton().getDataArr())
        if (pageOf(*row) == Gift) return row->ID;
    return 0;
}

int MonthCardManager::getPackageIDByAttributeType(int resource)
{
    // The test for 0 keeps a call without a resource from matching cards whose ResourceType is 0.
    for (const Row* row : Month_cardXml::singleton().getDataArr())
        if (resource && row->ResourceType == resource) return row->ID;
    return 0;
}

MonthCardManager::Status MonthCardManager::getMonthCardStatus(int card) const
{
    const Row* row = rowOf(card);
    if (!row) return Unknown;
    const auto own = lookUp(m_state.cards, card, {});
    // Both time and days must be left. A card of 30 days with 30 received no longer runs even if
    // endTime is ahead; it can be for sale again once receivedToday is cleared.
    if (own.endTime > SSTimer::getServerTime() && own.receivedDays < row->Days)
        return own.receivedToday ? Taken : Ready;
    return CGiftPackManager::singleton().isOnSale(card) && !own.receivedToday ? ForSale : NotForSale;
}

std::vector<int> MonthCardManager::getCards(Page page) const
{
    std::vector<const Row*> rows;
    // The order of the Status values matters: those above NotForSale are listed, and the sort puts
    // higher ones first, then goes by RankID and ID.
    for (const Row* row : Month_cardXml::singleton().getDataArr())
        if (pageOf(*row) == page && getMonthCardStatus(row->ID) > NotForSale) rows.push_back(row);
    std::ranges::sort(rows, {}, [this](const Row* row) {
        return std::tuple(-getMonthCardStatus(row->ID), row->RankID, row->ID);
    });
    std::vector<int> cards;
    for (const Row* row : rows)
        cards.push_back(row->ID);
    return cards;
}

int64_t MonthCardManager::getLeftSec(int card) const
{
    const Status status = getMonthCardStatus(card);
    const bool isRunning = status == Taken || status == Ready;
    // at() finds the card, because a running status comes from a stored endTime that is still
    // ahead.
    return isRunning ? m_state.cards.at(card).endTime - SSTimer::getServerTime() : 0;
}

int MonthCardManager::getLeftDays(int card) const
{
    const int64_t left = getLeftSec(card);
    if (!left) return 0;
    // A part of a day counts while today's reward waits. With two and a half days left, a Ready
    // card gives 3 and a Taken one 2. The next line limits this to the rewards still owed: 29 of
    // 30 received leaves 1.
    const int64_t days = left / kDaySec + (getMonthCardStatus(card) == Ready && left % kDaySec);
    return int(std::min<int64_t>(days, rowOf(card)->Days - m_state.cards.at(card).receivedDays));
}

bool MonthCardManager::isHeld(int card) const
{
    const auto* known = lookUp(m_state.cards, card);
    // Goes by the time alone, so a card whose days are all received is still held until endTime.
    return known && known->endTime > SSTimer::getServerTime();
}

bool MonthCardManager::isAnyRunning() const
{
    return std::ranges::any_of(
        m_state.cards, [this](const auto& card) { return getLeftSec(card.first) > 0; });
}

int MonthCardManager::getTipNum(Page page) const
{
    int ready = 0;
    for (const int card : getCards(page))
        ready += getMonthCardStatus(card) == Ready;
    return ready;
}

int64_t MonthCardManager::getNextRefreshTime()
{
    constexpr int64_t kLaterSec = 18000; // than the other things of a day
    return TaskDataManager::singleton().getDailyLeft(kLaterSec);
}

void MonthCardManager::requestReceiveReward(int card) const
{
    if (getMonthCardStatus(card) == Ready) send(CMSG_MONTH_CARD_REWARD_REQUEST{.cardId = card});
}

void MonthCardManager::onMonthCardInfo(const CMSG_MONTH_CARD_INFO& m)
{
    // Cards that the message does not name keep their state.
    for (const auto& card : m.cards)
        m_state.cards[card.cardId] = card;
    change();
}

void MonthCardManager::onMonthCardRewardReturn(const CMSG_MONTH_CARD_REWARD_RETURN& m)
{
    // The check of receivedToday keeps a second return on the same day from counting another day.
    if (auto* own = lookUp(m_state.cards, m.cardId); own && !own->receivedToday)
        own->receivedToday = 1, ++own->receivedDays;
    change();
    const Row* row = rowOf(m.cardId);
    if (!row) return;
    Gained gained;
    for (const auto& [id, count] : row->DailyReward)
        gained.push_back({id, count});
    tellGains(gained);
}

void MonthCardManager::onNewMorning()
{
    // receivedDays stays, so a running card that was Taken becomes Ready again.
    for (auto& [id, card] : m_state.cards)
        card.receivedToday = 0;
    change();
}

void MonthCardManager::change() // also when one ends
{
    std::vector<EventTimes::Round> ends;
    for (const auto& [id, card] : m_state.cards)
        if (card.endTime > SSTimer::getServerTime()) ends.push_back({.changesAt = card.endTime});
    m_state.clock = awaitNextPhase(ends, [this] { change(); });
    changed();
    for (const Page page : kPages)
        EventOperationsManager::singleton().change(page);
}

MADE_HERE(MonthCardManager);

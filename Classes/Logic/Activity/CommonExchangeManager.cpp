#include "Logic/Activity/CommonExchangeManager.h"

#include "Logic/Activity/CActivityManager.h"
#include "Logic/CGameLogic.h"

void CommonExchangeManager::init()
{
    using Self = CommonExchangeManager;
    receive(&Self::onEvents, &Self::onCounts, &Self::onSwapped);
    listen(CGameLogic::singleton().timeRefreshed, [this](int kind) {
        if (kind != CGameLogic::kNewDay) return;
        for (auto& [event, counts] : m_state.counts) {
            counts.today.clear();
            changed(event);
        }
    });
}

EventTimes::Round CommonExchangeManager::getRound(int event) const
{
    const auto* info = lookUp(m_state.events, event);
    const auto* row = Imperial_shopXml::singleton().getHeadByKey(event);
    if (!info || !row) return {};
    return EventTimes{.begin = info->beginTime, .end = info->endTime, .beforeSec = row->ShowTime}.now();
}

std::vector<const CommonExchangeManager::Offer*> CommonExchangeManager::getOffers(int event) const
{
    std::vector<const Offer*> offers;
    if (const auto* row = Imperial_shopXml::singleton().getHeadByKey(event))
        for (const auto* offer : row->getDataArr())
            offers.push_back(offer);
    return offers;
}

int CommonExchangeManager::getLeft(int event, const Offer& offer) const
{
    const Counts* counts = lookUp(m_state.counts, event);
    const auto done = [&](auto Counts::*kind) {
        return counts ? lookUp(counts->*kind, offer.Exchange, 0) : 0;
    };
    if (offer.ExchangeMax > 0) return std::max(0, offer.ExchangeMax - done(&Counts::total));
    if (offer.ExchangeDay > 0) return std::max(0, offer.ExchangeDay - done(&Counts::today));
    return -1;
}

void CommonExchangeManager::requestSwap(int event, int offer, int count) const
{
    if (getRound(event).isRunning() && count > 0)
        send(
            CMSG_COMMON_EXCHAGE_GET_REWARD_REQUEST{.activityId = event, .exchangeId = offer, .count = count});
}

void CommonExchangeManager::onEvents(const CMSG_SYNC_COMMON_EXCHAGE_ACTIVITY_INFO& m)
{
    auto& list = CActivityManager::singleton();
    for (const auto& [event, info] : std::exchange(m_state.events, {}))
        list.deleteAction(unsigned(event));
    for (const auto& info : m.exchanges) {
        m_state.events[info.activityId] = info;
        const auto* row = Imperial_shopXml::singleton().getHeadByKey(info.activityId);
        if (row && row->ShowActivity)
            list.insertAction(
                {.activityId = uint32_t(info.activityId),
                 .firstRoundTime = info.beginTime,
                 .endTime = info.endTime});
        changed(info.activityId);
    }
}

void CommonExchangeManager::onCounts(const CMSG_COMMON_EXCHAGE_COUNT_RETURN& m)
{
    Counts& counts = m_state.counts[m.activityId] = {};
    for (const auto& done : m.totalCounts)
        counts.total[done.exchangeId] = done.count;
    for (const auto& done : m.dailyCounts)
        counts.today[done.exchangeId] = done.count;
    changed(m.activityId);
}

void CommonExchangeManager::onSwapped(const CMSG_COMMON_EXCHAGE_GET_REWARD_RETURN& m)
{
    if (m.count < 1) return changed(m.activityId); // nothing was given: the rows show that again
    Counts& counts = m_state.counts[m.activityId];
    counts.total[m.exchangeId] += m.count;
    counts.today[m.exchangeId] += m.count;
    changed(m.activityId);
    std::vector<NumberValue> goods;
    if (const auto* offer = Imperial_shopXml::singleton().getCellByKey(m.activityId, m.exchangeId))
        for (const auto& [id, count] : offer->ExchangeBack)
            goods.push_back({id, count * m.count});
    rewarded(goods);
}

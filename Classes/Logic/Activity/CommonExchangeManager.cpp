#include "Logic/Activity/CommonExchangeManager.h"

#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Bag/Gains.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"

void CommonExchangeManager::init()
{
    using Self = CommonExchangeManager;
    receive(&Self::onEvents, &Self::onCounts, &Self::onSwapped);
    listen(ItemManager::singleton().itemsChanged, [this](auto&, auto&) {
        if (!m_state.events.empty()) CActivityManager::singleton().refreshActivityTipNum();
    });
}

void CommonExchangeManager::onNewDay()
{
    for (auto& [event, counts] : m_state.counts) {
        counts.today.clear();
        change(event);
    }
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
    return std::max(0, offer.ExchangeDay - done(&Counts::today));
}

std::pair<CommonExchangeManager::Need, int> CommonExchangeManager::getNeed(const Offer& offer) const
{
    if (GetMainPlayer()->getValue(kAttrVipLevel) < offer.VipLV) return {Need::Vip, offer.VipLV};
    if (CBuildingDataManager::singleton().getHighestLvl(kCastle) < offer.CastleLV)
        return {Need::Castle, offer.CastleLV};
    if (championLevel() < offer.ChampionshipLV) return {Need::Champion, offer.ChampionshipLV};
    return {Need::None, 0};
}

std::pair<CommonExchangeManager::Need, int> CommonExchangeManager::getCondition(const Offer& offer)
{
    if (offer.VipLV > 0) return {Need::Vip, offer.VipLV};
    if (offer.CastleLV > 0) return {Need::Castle, offer.CastleLV};
    if (offer.ChampionshipLV > 0) return {Need::Champion, offer.ChampionshipLV};
    return {Need::None, 0};
}

int CommonExchangeManager::getMost(int event, const Offer& offer) const
{
    if (!getRound(event).isRunning() || getNeed(offer).first != Need::None || offer.SwapOut.empty()) return 0;
    int most = getLeft(event, offer);
    for (const auto& [item, count] : offer.SwapOut)
        most = count > 0 ? std::min(most, ItemManager::singleton().getItemCount(item) / count) : 0;
    return most;
}

int CommonExchangeManager::GetCanExchangeItemCount(int event) const
{
    return int(std::ranges::count_if(getOffers(event), [&](const Offer* offer) {
        return getMost(event, *offer) > 0 && isNoticed(event, offer->Exchange);
    }));
}

static std::string noticeKey(int event, int offer)
{
    return "ExchangeNotify_" + std::to_string(GetMainPlayer()->getQoxID()) + '_' + std::to_string(event) +
        '_' + std::to_string(offer);
}

bool CommonExchangeManager::isNoticed(int event, int offer)
{
    return KeyValueStore::singleton().getBool(noticeKey(event, offer), true);
}

void CommonExchangeManager::SetExchangeNotify(int event, int offer, bool on)
{
    KeyValueStore::singleton().setBool(noticeKey(event, offer), on);
    change(event);
}

void CommonExchangeManager::change(int event)
{
    changed(event);
    CActivityManager::singleton().refreshActivityTipNum();
}

void CommonExchangeManager::requestSwap(int event, int offer, int count) const
{
    const auto* row = Imperial_shopXml::singleton().getCellByKey(event, offer);
    if (!row || count < 1 || count > getMost(event, *row)) return showTip({.textId = "nothing_paid"});
    send(CMSG_COMMON_EXCHAGE_GET_REWARD_REQUEST{.activityId = event, .exchangeId = offer, .count = count});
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
                 .endTime = info.endTime,
                 .endNoticeMinutes = {5, 0}},
                {.tips = [this, event = info.activityId] { return GetCanExchangeItemCount(event); },
                 .round = [this, event = info.activityId] { return getRound(event); }});
        requestCounts(info.activityId);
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
    change(m.activityId);
}

void CommonExchangeManager::onSwapped(const CMSG_COMMON_EXCHAGE_GET_REWARD_RETURN& m)
{
    if (m.count < 1) return; // nothing was given
    Counts& counts = m_state.counts[m.activityId];
    counts.total[m.exchangeId] += m.count;
    counts.today[m.exchangeId] += m.count;
    change(m.activityId);
    std::vector<NumberValue> goods;
    if (const auto* offer = Imperial_shopXml::singleton().getCellByKey(m.activityId, m.exchangeId))
        for (const auto& [id, count] : offer->ExchangeBack)
            goods.push_back({id, count * m.count});
    tellGains(goods);
}

MADE_HERE(CommonExchangeManager);

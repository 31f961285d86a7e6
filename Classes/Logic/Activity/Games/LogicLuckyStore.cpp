#include "Logic/Activity/Games/LogicLuckyStore.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"

void LogicLuckyStore::init()
{
    receive(&LogicLuckyStore::onInfo, &LogicLuckyStore::onFlags);
    EventOperationsManager::singleton().add(
        kPage, {.round = [this] { return getRound(); }, .tips = [this] { return int(!isOpen()); }});
}

EventTimes::Round LogicLuckyStore::getRound() const
{
    const int64_t end = m_state.resetTime;
    if (!end) return {};
    const bool isDue = end <= SSTimer::getServerTime(); // the next card: the old one stays until it comes
    return {.phase = EventPhase::Running, .end = end, .changesAt = isDue ? 0 : end};
}

const Lucky_shop_baseXml::Cell* LogicLuckyStore::getOffer() const
{
    return Lucky_shop_baseXml::singleton().getCellByKey(1, m_state.luckyValue);
}

const Lucky_shop_newXml::Cell* LogicLuckyStore::getLuckyShopRewardItems() const
{
    for (const auto* group : Lucky_shop_newXml::singleton().getDataArr())
        if (group->Identifier == m_state.identifier) return group->getCellByKey(m_state.itemsId);
    return nullptr;
}

void LogicLuckyStore::setOpen()
{
    if (isOpen()) return;
    m_state.stateFlags |= kScratched;
    send(CMSG_LUCKY_SHOP_SCRATCH_CARD{});
    change();
}

void LogicLuckyStore::change()
{
    changed();
    EventOperationsManager::singleton().change(kPage);
}

void LogicLuckyStore::onInfo(const CMSG_SYNC_LUCKY_SHOP_INFO& m)
{
    m_state = m;
    change();
}

void LogicLuckyStore::onFlags(const CMSG_SYNC_LUCKY_SHOP_FLAG& m)
{
    m_state.stateFlags = m.stateFlags;
    change();
}

MADE_HERE(LogicLuckyStore);

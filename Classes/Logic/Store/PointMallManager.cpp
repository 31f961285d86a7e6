#include "Logic/Store/PointMallManager.h"

#include "Config/Xml/Shop.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Activity/TableDate.h"
#include "Logic/Bag/Gains.h"
#include "Logic/CGameLogic.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CItemShopManager.h"

void PointMallManager::init()
{
    receive(&PointMallManager::onInfo, &PointMallManager::onBought);
    join(CUserManager::singleton(), this);
    listen(CGameLogic::singleton().userInfoComplete, [this] { requestPointMallInfo(); });
    listen(CItemShopManager::singleton().goodsChanged, [this] { changed(); });
    EventOperationsManager::singleton().add(
        kPage, {.round = [this] { return getRound(); }, .tips = [this] { return getTipNum(); }});
}

EventTimes::Round PointMallManager::getRound() const
{
    const auto* row = Point_baseXml::singleton().getCellByIndex(0);
    if (!row) return {};
    return EventTimes{
        .begin = m_state.begin ? m_state.begin : parseDateTime(row->StartTime),
        .end = m_state.end ? m_state.end : parseDateTime(row->EndTime),
        .beforeSec = row->showtime}
        .now();
}

std::vector<PointMallManager::Good> PointMallManager::getShopInfo() const
{
    std::vector<Good> goods;
    for (const auto* row : Point_shopXml::singleton().getDataArr())
        if (const auto* good = CItemShopManager::singleton().getItemShopInfoByShopId(row->ExchangeBack))
            goods.push_back(
                {.id = row->Exchange,
                 .shopId = row->ExchangeBack,
                 .item = good->valueType,
                 .amount = std::max(1, good->valueAmount),
                 .price = good->priceValue,
                 .left = std::max(0, row->ExchangeMax - lookUp(m_state.bought, row->Exchange, 0)),
                 .limit = row->ExchangeMax,
                 .castleLevel = row->CastleLV});
    return goods;
}

int PointMallManager::getTipNum() const
{
    return getRound().isRunning() && GetMainPlayer()->getValue(kAttrMallPoints) > 0;
}

void PointMallManager::requestBuyItem(int good, int count) const
{
    const auto goods = getShopInfo();
    const auto wanted = std::ranges::find(goods, good, &Good::id);
    if (getRound().isRunning() && wanted != goods.end() && count > 0 && count <= wanted->left)
        send(CMSG_BUY_REWARD_POINT_SHOP_ITEM_REQUEST{
            .goodsId = good, .shopId = wanted->shopId, .count = count});
}

void PointMallManager::onInfo(const CMSG_REWARD_POINT_SHOP_ITEM_INFO_RETURN& m)
{
    m_state.bought.clear(); // what isn't told was bought in another event
    for (const auto& [good, count] : m.boughtCounts)
        m_state.bought[good] = std::max(0, count);
    m_state.begin = m.beginTime;
    m_state.end = m.endTime;
    change();
}

void PointMallManager::onBought(const CMSG_BUY_REWARD_POINT_SHOP_ITEM_RETURN& m)
{
    const auto goods = getShopInfo();
    const auto bought = std::ranges::find(goods, m.goodsId, &Good::id);
    if (!m.result && bought != goods.end() && m.count > 0) {
        m_state.bought[m.goodsId] += std::min(m.count, bought->left);
        const int64_t gained = int64_t(bought->amount) * m.count;
        flyGains({{bought->item, int32_t(std::min<int64_t>(gained, INT32_MAX))}});
    }
    change();
}

void PointMallManager::change()
{
    changed();
    EventOperationsManager::singleton().change(kPage);
}

MADE_HERE(PointMallManager);

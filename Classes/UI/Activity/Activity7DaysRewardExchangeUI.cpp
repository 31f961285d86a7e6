#include "UI/Activity/Activity7DaysRewardExchangeUI.h"

#include "Config/Activity.h"
#include "Logic/Activity/CommonExchangeManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Events/OfferCell.h"
#include "UI/Foundation/Rewards/RewardItems.h"

static CommonExchangeManager& exchanges()
{
    return CommonExchangeManager::singleton();
}

void Activity7DaysRewardExchangeUI::bindController()
{
    listen(exchanges().changed, [this](int event) {
        if (event == data) refresh();
    });
    listen(ItemManager::singleton().itemsChanged, [this](auto&, auto&) { refresh(); });
}

void Activity7DaysRewardExchangeUI::initData(const int& event)
{
    data = event;
    exchanges().requestCounts(event);
    refresh();
}

void Activity7DaysRewardExchangeUI::refresh()
{
    const auto round = exchanges().getRound(data);
    if (!round.isSeen()) return closeUI();
    showClock(ui, "m_pLeftTimeLab", round, [this] { refresh(); });
    if (const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(unsigned(data))) {
        ui.text("m_pTitleLab", row->NameTid);
        ui.image("m_pActivityImage", row->Image);
    }
    m_offers.clear();
    for (const auto* offer : exchanges().getOffers(data)) {
        const bool isLocked = GetMainPlayer()->getValue(kAttrVipLevel) < offer->VipLV;
        m_offers.add<OfferCell>(SOffer{
            .price = toRewards(offer->SwapOut),
            .goods = toRewards(offer->ExchangeBack),
            .left = exchanges().getLeft(data, *offer),
            .lock = isLocked ? FilledText("package_vip", offer->VipLV) : FilledText(),
            .buy = [event = data, id = offer->Exchange](int count) {
                exchanges().requestSwap(event, id, count);
            }});
    }
}

static const EventScreen s_exchange(
    [](unsigned event) { return exchanges().isOwn(event); },
    [](unsigned event) { showUniqueDialog<Activity7DaysRewardExchangeUI>(int(event)); });

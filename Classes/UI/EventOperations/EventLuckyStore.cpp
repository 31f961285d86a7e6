#include "UI/EventOperations/EventLuckyStore.h"

#include "App/AudioManager.h"
#include "Logic/Activity/Games/LogicLuckyStore.h"
#include "Logic/Store/CGiftPackManager.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Store/CGiftPackDetailPage.h"

static LogicLuckyStore& luckyStore()
{
    return LogicLuckyStore::singleton();
}

void EventLuckyStore::bindController()
{
    ui.localise("m_pTextLuckyGift", "m_pTextComplete", "m_pTextMask", "m_pTextNoprice");
    listen(luckyStore().changed, [this] { refreshUI(); });
    listen(CGiftPackManager::singleton().changed, [this] { refreshUI(); });
    refreshUI();
}

void EventLuckyStore::open()
{
    AudioManager::singleton().PlayEffect(9);
    luckyStore().setOpen();
}

void EventLuckyStore::refreshUI()
{
    const auto round = luckyStore().getRound();
    showClock(
        ui, "m_pTextTime", round, [this] { refreshUI(); },
        {.running = round.changesAt ? "lucky_store_next" : "lucky_store_due"});
    const bool isSeen = luckyStore().isOpen() || luckyStore().isComplete();
    m_card.show(!isSeen);
    ui.show("m_pTextMask", !isSeen);
    ui.show("m_pImageChatBg", isSeen);
    char rank[16];
    std::snprintf(rank, sizeof rank, "%.2f", luckyStore().getLuckyRank());
    ui.text("m_pTextChat", "lucky_store_rank", rank);
    const auto* offer = luckyStore().getOffer();
    if (!offer) return;
    ui.text("m_pFontLabelSellOff", "lucky_store_less", 100 - offer->luck_rebate_client);
    const int pack = CGiftPackManager::singleton().getPackageTypeIDBySmallID(offer->luck_shopid);
    const auto* gift = CGiftPackManager::singleton().getSmallGiftConfig(pack, offer->luck_shopid);
    Rewards goods = gift ? rewardsOf(*gift) : Rewards();
    if (const auto* lucky = luckyStore().getLuckyShopRewardItems())
        for (const RewardInfo& good : toRewards(lucky->goodluck_reward))
            goods.push_back(good);
    showRewards(ui.find(Name<>("m_pPanelItem")), goods, {.side = 108, .centred = true});
    showPackPrice(ui, pack, offer->luck_shopid);
    constexpr int kHundreds = 100;
    const std::string full =
        fullPriceOf(pack, 100 - offer->luck_rebate_client, offer->luck_shopid, kHundreds);
    ui.text("m_pTextBe", "lucky_store_before", full);
    ui.show("m_pTextBe", isSeen && !luckyStore().isComplete() && !full.empty());
    ui.show("m_pImageComplete", luckyStore().isComplete());
    ui.show("m_pButtonCost", isSeen && !luckyStore().isComplete());
}

static const EventPage s_luckyStore(LogicLuckyStore::kPage, makeWhole<EventLuckyStore>);

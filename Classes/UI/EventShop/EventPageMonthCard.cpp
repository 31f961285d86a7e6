#include "UI/EventShop/EventPageMonthCard.h"

#include "Base/DateTime.h"
#include "Base/Format.h"
#include "Config/Buff.h"
#include "Config/Client.h"
#include "Config/Shop.h"
#include "Logic/EffectSum.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CProductManager.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Store/CGiftPackDetailPage.h"
#include "UI/Store/CGiftPackPopUI.h"
#include "UI/Store/ShopPurchase.h"

static MonthCardManager& monthCards()
{
    return MonthCardManager::singleton();
}

// What both kinds of pages say about a card.
static void showCard(Controls& ui, int card)
{
    const auto* row = MonthCardManager::rowOf(card);
    const auto* gift = CGiftPackManager::singleton().getFirstGiftPack(card);
    const auto* pack = CGiftPackConfig::singleton().getInfo(unsigned(card));
    if (!row || !pack) return;
    const auto status = monthCards().getMonthCardStatus(card);
    ui.text("m_pTextName", pack->Tid);
    ui.image("m_pImageIcon", pack->Icon);
    ui.text("m_pTextInfo", row->DescTid, getFormatCount(row->TotalRewardNum));
    showRewards(ui.find(Name<>("m_pPanelItem")), toRewards(row->DailyReward), {.side = 84});
    ui.show("m_pButtonReceive", status == MonthCardManager::Ready);
    ui.show("m_pPanelGot", status == MonthCardManager::Taken);
    ui.show("m_pPanelBuyPackage", status == MonthCardManager::ForSale);
    ui.show("m_pTextDays", status == MonthCardManager::Ready || status == MonthCardManager::Taken);
    ui.text("m_pTextDays", "month_card_days", monthCards().getLeftDays(card));
    ui.show("m_pPanelDiscount", status == MonthCardManager::ForSale && pack->OffPercent > 0);
    ui.text("m_pTextDiscount", "package_discount", pack->OffPercent);
    const auto [price, boundGold] = priceOf(gift);
    ui.plain("m_pTextPrice", price);
    ui.show("m_pImageDiamond", boundGold);
    ui.text(
        "m_pTextNoPrice", CGiftPackManager::singleton().isInBuying(card) ? Tid("package_in_buying") : own);
    ui.show("m_pTextNoPrice", price.empty());
    ui.allow("m_pButtonBuyPackage", !price.empty() && packs().isUnlock(card));
    const int64_t gold = gift ? int64_t(gift->baseGold) + gift->bonusGold : 0;
    ui.show("m_pTextGold", status == MonthCardManager::ForSale && gold);
    ui.text("m_pTextGold", "month_card_gold", getFormatCount(gold));
    ui.click("m_pButtonReceive", [card] { monthCards().requestReceiveReward(card); });
}

void CMonthCardCell::show(int card)
{
    ui.localise("Text_Got", "m_pButtonReceive");
    showCard(ui, card);
    if (const auto* row = MonthCardManager::rowOf(card)) { // what it does besides
        ui.show("m_pTextInfo2", row->DescTid2 != row->DescTid);
        ui.text("m_pTextInfo2", row->DescTid2);
        const auto worth = CProductManager::singleton().getSum(row->Value);
        const bool isForSale = monthCards().getMonthCardStatus(card) == MonthCardManager::ForSale;
        ui.show("m_pTextValue", isForSale && !worth.price.empty());
        ui.text(
            "m_pTextValue", "month_card_worth", CGiftPackConfig::getPriceString(worth.currency, worth.price));
        const auto badge = CClientGlobalConfig::singleton().getDragonShopDiscountImage(row->DiscountBG);
        if (!badge.empty()) ui.image("Image_Flag", badge);
    }
    const auto sale = CGiftPackManager::singleton().getRound(card);
    const bool ends = monthCards().getMonthCardStatus(card) == MonthCardManager::ForSale && sale.changesAt;
    ui.show("m_pTextTime", ends);
    if (ends) showClock(ui, "m_pTextTime", sale, {}, {.running = "event_clock_ends"});
    for (const char* control : {"m_pButtonBuyPackage", "m_pPanelTouch"})
        ui.click(control, [card] { CGiftPackPopUI::open({card, PackLook::Card}); });
    ui.click("m_pBtnTip", [card] {
        std::string goods;
        for (const RewardInfo& good : toRewards(MonthCardManager::rowOf(card)->DailyReward))
            goods += (goods.empty() ? "" : ", ") + tr("item_ui_num", good.count) + ' ' + lookOf(good).name;
        CSystemTip::showTid("month_card_inside", goods);
    });
}

void EventPageMonthCard::bindController()
{
    ui.localise("Text_Tip", "m_pTxtEmpty");
    ui.click("m_pBtnHelp", [] { CHelpUI::open("month_card_help"); });
    ui.show("m_pBtnHelp", m_page != MonthCardManager::SmallCards);
    follow(*this, [this] { initList(); });
}

void EventPageMonthCard::initList()
{
    const auto shown = monthCards().getCards(m_page);
    ui.show("m_pTxtEmpty", shown.empty());
    refill<CMonthCardCell>(m_cards, shown);
    ui.countdown("m_pTextTime", own, MonthCardManager::getNextRefreshTime(), {});
}

// The large one

void EventPageMonthGift::bindController()
{
    ui.localise("Text_Got", "m_pButtonReceive", "Text_Buff", "Text_NowGet", "m_pTextInfo_gift");
    ui.click("m_pButtonBuyPackage", [] { buyMonthCard(MonthCardManager::getMonthCardId()); });
    follow(*this, [this] { refreshUI(); });
}

void EventPageMonthGift::refreshUI()
{
    const int card = MonthCardManager::getMonthCardId();
    showCard(ui, card);
    const auto sale = CGiftPackManager::singleton().getRound(card);
    const bool isForSale = monthCards().getMonthCardStatus(card) == MonthCardManager::ForSale;
    ui.show("m_pPanelTime", isForSale && sale.changesAt); // a card that runs does not end with its sale
    showClock(ui, "m_pTextTime", sale, {});
    const auto* row = MonthCardManager::rowOf(card);
    const auto* buff = row ? CBuffConfig::singleton().getBuff(row->BuffID) : nullptr;
    std::vector<int> ids;
    if (buff) ids = buff->EffectID;
    std::vector<SPackLine> effects;
    for (const int id : ids) {
        EffectSum one;
        one.add(id);
        const auto* effect = CBuffEffect::singleton().getBuffEffectData(id);
        for (const auto& line : one.lines())
            effects.emplace_back(effect->Icon, line.name, line.value);
    }
    refill<CGiftPackDetailCell>(m_effects, effects);
    const auto* gift = CGiftPackManager::singleton().getFirstGiftPack(card);
    ui.show("m_pTextInfo_gift", isForSale && gift && !gift->leagueRewards.empty());
}

void buyMonthCard(int card)
{
    constexpr int64_t kSoonOverSec = 3 * kDaySec; // only then it can be bought again
    const auto* gift = CGiftPackManager::singleton().getFirstGiftPack(card);
    if (monthCards().getLeftSec(card) > kSoonOverSec) return CSystemTip::showTid("package_month_warning");
    if (gift) buyPack(card, gift->smallGiftId);
}

static Ref<IBaseUIComponent> makeCards()
{
    return makeCell<EventPageMonthCard>(MonthCardManager::Cards);
}
static Ref<IBaseUIComponent> makeSmallCards()
{
    return makeCell<EventPageMonthCard>(MonthCardManager::SmallCards);
}
static Ref<IBaseUIComponent> makeGift()
{
    return makeCell<EventPageMonthGift>();
}
static const EventPage s_cards(MonthCardManager::Cards, makeCards), s_gift(MonthCardManager::Gift, makeGift),
    s_smallCards(MonthCardManager::SmallCards, makeSmallCards);

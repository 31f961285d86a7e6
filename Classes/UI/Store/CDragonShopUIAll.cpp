#include "UI/Store/CDragonShopUIAll.h"

#include "Base/Format.h"
#include "Config/Shop.h"
#include "Config/Xml/Camel.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CItemShopManager.h"
#include "Logic/Store/DragonShopManager.h"
#include "Logic/Store/PveShopManager.h"
#include "Logic/Tip.h"
#include "UI/City/BuildingLook.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Store/CGiftPackNewUI.h"
#include "UI/Store/CGiftPackPopUI.h"
#include "UI/Store/ShopPurchase.h"

DrawnShop::DrawnShop(Controls& ui, SDrawnShop shop)
    : m_ui(ui),
      m_shop(std::move(shop)),
      m_shelves(ui, "m_pListViewItem")
{
    listen(m_shop.changed, [this] {
        m_shop.request();
        refreshUI();
    });
    listen(packs().changed, [this] { refreshUI(); });
    join(CUserManager::singleton(), this);
    ui.whenBound([this] {
        m_ui.click("m_pButtonRefresh", [this] { onClickButtonRefresh(); });
        showKeeper(m_ui, m_shop.keeper);
        m_shop.request();
    });
}

void DrawnShop::onMainPlayerAttrChange(int) // goods may cost anything
{
    refreshUI();
}

void DrawnShop::refreshUI()
{
    fillShelves(m_shelves, m_shop.shelves());
    m_ui.text("m_pTextTokennum", "event_cost", balanceOf(m_shop.currency));
    const int left = m_shop.left();
    m_ui.text("m_pTextRemainTimes", left ? "dragon_shop_page_remain" : "dragon_shop_page_remain_red", left);
    m_ui.countdown("m_pTextTime", "dragon_shop_page_time", DragonShopManager::getNextRefreshTime(), {});
    updateRefreshButton();
}

void DrawnShop::updateRefreshButton()
{
    const int cost = m_shop.cost();
    m_ui.show("m_pTextButtonFree", cost <= 0);
    m_ui.text("m_pTextButtonFree", cost < 0 ? Tid("dragon_shop_tomorrow") : own);
    m_ui.show("m_pImageGold", cost > 0);
    m_ui.show("m_pTextRefreshCost", cost > 0);
    const bool isShort = GetMainPlayer()->getValue(m_shop.currency) < cost;
    m_ui.text("m_pTextRefreshCost", costText("event_cost", getFormatCount(cost), isShort));
    m_ui.allow("m_pButtonRefresh", cost >= 0);
}

static Stands whileSold() // else he would pay for the goods of a new day
{
    return [changesAt = SSTimer::getServerTime() + DragonShopManager::getNextRefreshTime()] {
        return SSTimer::getServerTime() < changesAt;
    };
}

void DrawnShop::onClickButtonRefresh()
{
    const int cost = m_shop.cost();
    const int64_t missing = cost - GetMainPlayer()->getValue(m_shop.currency);
    if (cost < 0) return;
    const auto draw = [this, cost] {
        m_shop.isAgreed = cost > 0;
        m_shop.draw();
        refreshUI(); // the old goods wait
    };
    if (cost == 0 || (m_shop.isAgreed && missing <= 0)) return draw();
    if (missing > 0) {
        if (m_shop.currency == kAttrGold) return CMessageBoxMgr::singleton().buyResource(kAttrGold, missing);
        return getMedals();
    }
    const bool isGold = m_shop.currency == kAttrGold;
    ConfirmParam question{
        .text = isGold ? "dragon_shop_refresh_check" : "pve_shop_refresh_check",
        .stands = whileSold(),
        .buttonText = "ui_msg_btn_confirm"};
    if (isGold) {
        question.cost = cost;
    } else {
        question.icon = lookOf({RewardInfo::Attribute, m_shop.currency}).icon;
        question.iconText = {"event_cost", getFormatCount(cost)};
    }
    CMessageBoxMgr::singleton().showConfirm(question, [=, alive = std::weak_ptr<int>(m_alive)] {
        if (!alive.expired()) draw();
    });
}

// The camel's

static DragonShopManager& camel()
{
    return DragonShopManager::singleton();
}

static FilledText lockOfPack(int smallGift) // some are only for higher castles
{
    const auto type = CPackageShopConfig::singleton().getPackageTypeIDBySmallID(unsigned(smallGift));
    const auto* row = CGiftPackConfig::singleton().getInfo(type);
    const int level = row ? std::max(row->Castle_lv, row->ShopCastle_lv) : 0;
    const bool isTooEarly = CBuildingDataManager::singleton().getHighestLvl(kCastle) < level;
    return isTooEarly ? FilledText("goods_castle", level) : FilledText();
}

static SOffer packOffer(const CamelShop& entry)
{
    const auto& packs = CGiftPackManager::singleton();
    const int type = packs.getPackageTypeIDBySmallID(entry.shopId);
    const auto* sold = packs.getSmallGiftConfig(type, entry.shopId);
    const auto* gift =
        sold ? sold : CPackageShopConfig::singleton().getSmallGiftConfigBySmallId(unsigned(entry.shopId));
    if (!gift) return {.lock = "goods_closed"};
    const SOffer look = offerOf(gift->shopId, 0); // what stands for all that the window shows
    Rewards goods = look.goods.empty() ? rewardsOf(*gift) : look.goods;
    goods.resize(std::min<size_t>(goods.size(), 1));
    const auto [price, boundGold] = priceOf(gift);
    const FilledText lock = sold ? FilledText() : lockOfPack(entry.shopId);
    const bool isInBuying = sold && packs.isSmallGiftInBuying(*sold);
    const bool isForGold = boundGold && !isInBuying;
    return {
        .price = isForGold ? Rewards{{RewardInfo::Attribute, kAttrBoundGold, boundGold}} : Rewards(),
        .goods = goods,
        .left = !entry.bought,
        .isSingle = true,
        .discount = look.discount,
        .flag = look.flag,
        .lock = lock,
        .buy =
            [type, id = entry.shopId, isInBuying](int) {
                if (isInBuying) return CSystemTip::showTid("package_in_buying");
                CGiftPackPopUI::open({.pack = type, .smallGift = id});
            },
        .money = isInBuying ? tr("package_in_buying")
            : price.empty() ? tr("package_noprice")
                            : price};
}

static std::vector<SShelf> camelShelves()
{
    std::vector<SShelf> shelves;
    for (const auto& [type, entries] : camel().getShopInfo()) {
        const auto* row = Camel_shop_showXml::singleton().getCellByKey(type);
        std::vector<SOffer> goods;
        for (int i = 0; const CamelShop& entry : entries) {
            SOffer offer = entry.goodsKind == DragonShopManager::kPack ? packOffer(entry)
                                                                       : offerOf(entry.shopId, entry.bought);
            offer.stands = [type = type, i, good = entry.shopId, sale = whileSold()] {
                return sale() && camel().isSold(type, i, good);
            };
            if (!offer.buy)
                offer.buy = [type = type, i, good = entry.shopId](int) {
                    camel().requestBuyItemByIndex(type, i, good);
                };
            goods.push_back(std::move(offer));
            ++i;
        }
        auto lines = toShelves(goods);
        if (!lines.empty() && row) lines[0].name = row->name;
        std::ranges::move(lines, std::back_inserter(shelves));
    }
    return shelves;
}

CDragonShopPage::CDragonShopPage()
    : IBaseUIComponent("ui/dragon_shop_page.csb"),
      m_shop(
          ui,
          {.currency = kAttrGold,
           .changed = camel().changed,
           .request = [] { camel().requestCamelShopInfo(); },
           .shelves = camelShelves,
           .cost = [] { return camel().getRefreshCost(); },
           .left = [] { return camel().getRemainTimes(); },
           .draw = [] { camel().requestRefreshShop(); },
           .isAgreed = camel().isDrawAgreed(),
           .keeper = "people/merchant.png"})
{
}

void CDragonShopPage::openIn(Controls& ui)
{
    Layout* panel = ui.find(Name<Layout>("m_pPanelShop"));
    if (!panel) return;
    if (!panel->getChildren().empty()) return camel().requestCamelShopInfo();
    const auto page = makeCell<CDragonShopPage>();
    if (!page) return;
    page->setContentSize(panel->getContentSize());
    panel->addChild(page);
}

void CDragonShopUIAll::bindController()
{
    ui.localise("m_pTextTitle");
    ui.click("m_pBtnDragonShop", [] { CGiftPackNewUI::open({}); });
    CDragonShopPage::openIn(ui);
}

// That of the stages

static PveShopManager& stageShop()
{
    return PveShopManager::singleton();
}

static std::vector<SShelf> stageShelves()
{
    std::vector<SOffer> goods;
    for (int place = 0; const PVEShop& entry : stageShop().getShopInfo()) {
        SOffer offer = offerOf(entry.shopId, entry.bought);
        if (const auto lock = PveShopManager::getGridLock(place); lock.chapter > 0)
            offer.lock = {"goods_stage", lock.chapter, lock.section};
        else if (lock.chapter)
            offer.lock = "goods_closed";
        if (offer.lock || entry.bought) offer.discount = 0;
        offer.stands = [place, good = entry.shopId, sale = whileSold()] {
            return sale() && stageShop().isSold(place, good);
        };
        offer.buy = [place, good = entry.shopId](int) { stageShop().requestBuyItemByIndex(place, good); };
        goods.push_back(std::move(offer));
        ++place;
    }
    return toShelves(goods);
}

PveShopUI::PveShopUI()
    : UniqueDialog({.layout = "ui/pve_shop.csb", .directClose = true}),
      m_shop(
          ui,
          {.currency = kAttrPveMedals,
           .changed = stageShop().changed,
           .request = [] { stageShop().requestInfo(); },
           .shelves = stageShelves,
           .cost = [] { return stageShop().getRefreshCost(); },
           .left = [] { return stageShop().getRemainTimes(); },
           .draw = [] { stageShop().requestRefreshShop(); },
           .isAgreed = stageShop().isDrawAgreed(),
           .keeper = "people/officer.png"})
{
}

void PveShopUI::bindController()
{
    ui.localise("m_pTextTitle");
    ui.click("m_pBtnDragonShop", getMedals);
    m_shop.refreshUI();
}

// The building of its traders shows when other goods cost nothing.
static constexpr int kTokenShop = 7;
static const KindLook s_tokenShop(
    kTokenShop,
    [](auto&, BuildingLook& look) {
        constexpr int kSign = 7268;
        if (!camel().getRefreshCost()) look.idle(kSign);
    },
    [](LookChanges& changes) { changes.follow(kTokenShop, camel().changed); });

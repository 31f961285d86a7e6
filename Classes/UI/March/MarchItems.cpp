#include "UI/March/MarchItems.h"

#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Store/CItemShopManager.h"
#include "Logic/Tip.h"
#include "Protocol/Map/MarchKinds.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/Layouts/FitPlate.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/MessageBox/SpendGold.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Store/CBuyPackageTypeCell.h"

static int ownedOf(const MarchItem& item)
{
    return ItemManager::singleton().getItemCount(item.item);
}

std::vector<MarchItem> getMarchItems(int64_t march, MarchShop shop)
{
    std::vector<MarchItem> items;
    const int castle = CBuildingDataManager::singleton().getHighestLvl(kCastle);
    const ModelMarchInfo* way = map().getMarch(march);
    for (const ItemShopInfo& good : CItemShopManager::singleton().getItemShopInfoByType(shop)) {
        const MarchItem item{march,           good.ID, good.valueType,
                             good.priceValue, shop,    way && way->isGoingHome()};
        if (ownedOf(item) > 0 || (good.priceValue > 0 && castle >= good.Castle)) items.push_back(item);
    }
    return items;
}

static bool isTooLate(const MarchItem& item) // it has arrived, or turned round
{
    const ModelMarchInfo* march = map().getMarch(item.march);
    return !march || march->isGoingHome() != item.isForHome;
}

static void useOwn(const MarchItem& item)
{
    if (isTooLate(item)) return;
    map().useMarchItem(item.march, KingdomMap::Payment::OwnItem, item.item);
}
static void buyAndUse(const MarchItem& item)
{
    if (isTooLate(item)) return showTip({.textId = "nothing_paid"});
    map().useMarchItem(item.march, KingdomMap::Payment::Gold, item.shopId);
}

enum class Asked { EachTime, UntilHeWantsNone };
static void askToBuy(const MarchItem& item, Asked asked, BoxFunction answered)
{
    const auto secondsLeft = [id = item.march] {
        const ModelMarchInfo* march = map().getMarch(id);
        return march ? march->job().secondsLeft() : 0;
    };
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "bag_shop_check_are_you_sure",
         .stands = [item] { return !isTooLate(item); },
         .buttonText = "item_pop_btn_01",
         .cost = item.price,
         .checkGold = true,
         .secondsLeft = secondsLeft,
         .noRemindBox = asked == Asked::UntilHeWantsNone},
        std::move(answered));
}

// Rows

void CMarchSpeedUpItemUI::show(const MarchItem& item)
{
    const int owned = ownedOf(item);
    ui.localise("m_pTextUse", "m_pTextGet");
    if (const auto* row = ItemConfig::singleton().getItemInofByID(item.item)) {
        ui.text("m_pTextAdd", row->NameID);
        ui.text("m_pTextExplanation", ItemManager::getItemDes(item.item));
    }
    if (auto* cell = ItemCellUI::createItemCell(ui.find(Name<>("m_pLayerItem")))) {
        cell->setItemID(item.item);
        cell->setItemCount(owned);
    }
    ui.show("m_pButtonOne", owned > 0);
    ui.show("m_pButtonTwo", owned < 1);
    showGold(ui, "m_pTextGold", item.price);
    for (const char* button : {"m_pButtonOne", "m_pButtonTwo"})
        ui.click(button, [item] { onClick(item); });
}

void CMarchSpeedUpItemUI::onClick(const MarchItem& item)
{
    const auto close = [march = item.march, shop = item.shop] {
        if (shop != kRecallItems) return; // he may want another one
        if (auto* screen = CMarchBackUI::_getDialog()) screen->closeUI();
        raise("MARCH_RECALLED", march);
    };
    if (ownedOf(item) > 0) {
        useOwn(item);
        return close();
    }
    askToBuy(item, Asked::EachTime, [item, close](eMessageBoxEvent event) {
        if (event != kBoxConfirmed) return;
        buyAndUse(item);
        close();
    });
}

// Calling back

void CMarchBackUI::bindController()
{
    ui.text("m_pTextInfo", "map_walk_recall_title");
    ui.localise("m_pBtnGiftShop", "m_pTextEmpty");
    ui.click("m_pBtnGiftShop", [] { ScreenClasses::openOrTell("CGiftPackNewUI"); });
    ui.click("m_pButtonBack", [this] { closeUI(); });
}

void CMarchBackUI::initData(const int64_t&)
{
    follow(*this, [this] {
        const ModelMarchInfo* way = map().getMarch(data);
        if (!way || way->isGoingHome()) return closeUI();
        refill<CMarchSpeedUpItemUI>(m_items, getMarchItems(data, kRecallItems));
        ui.show("m_pTextEmpty", !m_items.size());
    });
}

// Speeding up

static MarchShop speedUpShopOf(const ModelMarchInfo& march)
{
    const bool isRally =
        isBuildUpAttackMarch(march.marchType) || isBuildUpAttackMarchWithdraw(march.marchType);
    return isRally ? kRallySpeedUpItems : kSpeedUpItems;
}

std::vector<MarchItem> getSpeedUpItems(int64_t id)
{
    const ModelMarchInfo* march = map().getMarch(id);
    return march ? getMarchItems(id, speedUpShopOf(*march)) : std::vector<MarchItem>();
}

void CMarchSpeedUpUI::bindController()
{
    ui.localise("Text_6", "m_pBtnGiftShop", "m_pTextEmpty");
    ui.click("m_pBtnGiftShop", [] { ScreenClasses::openOrTell("CGiftPackNewUI"); });
    listen(CItemShopManager::singleton().marchSpedUp, [this] { ui.effect("m_pNodeEffect", 1146); });
}

void CMarchSpeedUpUI::initData(const int64_t&)
{
    follow(*this, [this] { refresh(); });
}

void CMarchSpeedUpUI::refresh()
{
    constexpr int64_t kTooLateSec = 2;
    const ModelMarchInfo* march = map().getMarch(data);
    if (!march || march->job().secondsLeft() < kTooLateSec) return closeUI();
    showJob(ui, "LoadingBar_1", "m_pTextBuildspeedloadper", own, march->job());
    showItems(speedUpShopOf(*march));
    ui.show("m_pTextEmpty", !m_items.size());
}

void CMarchSpeedUpUI::showItems(MarchShop shop)
{
    Refill items(m_items);
    if (const int page = CItemShopManager::getPackagePageIDByItemShopType(shop))
        for (const int pack : packsInList(page))
            items.add<CBuyPackageTypeCell>(pack);
    for (const MarchItem& item : getMarchItems(data, shop))
        items.add<CMarchSpeedUpItemUI>(item);
}

void MarchSpeedupItemCell::show(const MarchItem& item)
{
    const int owned = ownedOf(item);
    if (auto* cell = ItemCellUI::createItemCell(ui.find(Name<>("m_pIconRoot")))) {
        cell->setItemID(item.item);
        cell->setClickEnabled(false);
        owned > 0 ? cell->setItemCount(owned) : cell->hideItemCount();
    }
    ui.show("m_pGoldPanel", owned < 1);
    showGold(ui, "m_pGoldNumLab", item.price);
    ui.click("m_pClickMask", [this, item] { onClick(item); });
}

static constexpr float kPriceStrip = 46;

void MarchSpeedupItemCell::leaveRoom(bool forPrices)
{
    if (std::exchange(m_hasRoom, forPrices) != forPrices)
        heighten(this, forPrices ? kPriceStrip : -kPriceStrip);
}

void MarchSpeedupItemCell::onClick(const MarchItem& item)
{
    constexpr float kTooLateSec = 2;
    const ModelMarchInfo* march = map().getMarch(item.march);
    if (!march || march->getTotalTime() - march->getPastTime() < kTooLateSec) return;
    const bool owns = ownedOf(item) > 0, canPay = GetMainPlayer()->getResValue(kAttrGold) >= item.price;
    if (owns || (canPay && !ItemManager::singleton().shouldShowCostSpeedupMarchTip())) {
        constexpr int kUsed = 60101; // an effect
        ui.effect("m_pIconRoot", kUsed);
        return owns ? useOwn(item) : spendGold(item.price, [&] { buyAndUse(item); });
    }
    askToBuy(item, Asked::UntilHeWantsNone, [item](eMessageBoxEvent event) {
        if (event != kBoxConfirmed && event != kBoxConfirmedForGood) return;
        ItemManager::singleton().setShouldShowCostSpeedupMarchTip(event == kBoxConfirmed);
        buyAndUse(item);
    });
}

void MarchSpeedupShutcutUI::bindController()
{
    ui.localise("Text_8");
    ui.click("m_pBtnNext", [this] {
        const int64_t march = data.id;
        closeUI();
        showUniqueDialog<CMarchSpeedUpUI>(march);
    });
}

void MarchSpeedupShutcutUI::initData(const SMarchToSpeedUp&)
{
    if (!map().isSpeedUpEnable(data.id)) {
        CSystemTip::showTid("msg_mass_cannot_speedup");
        return closeDirectly();
    }
    follow(*this, [this] { refresh(); });
    Node *panel = ui.find(Name<>("m_pBgPanel")), *arrow = ui.find(Name<>("m_pArrowImg"));
    ui.show("m_pArrowImg", data.height > 0);
    if (!panel || !arrow || data.height <= 0) return;
    const float middle = arrow->getPosition().y + arrow->getContentSize().h / 2;
    panel->setPosition({panel->getPosition().x, toNodeSpace({0, data.height}).y - middle});
}

void MarchSpeedupShutcutUI::refresh()
{
    if (!map().getMarch(data.id)) return closeUI();
    const auto items = getSpeedUpItems(data.id);
    refill<MarchSpeedupItemCell>(m_items, items);
    showPrices(std::ranges::any_of(items, [](const MarchItem& item) { return ownedOf(item) < 1; }));
}

void MarchSpeedupShutcutUI::showPrices(bool on) // their strip below the items
{
    if (std::exchange(m_showsPrices, on) != on)
        for (const char* name : {"m_pBgPanel", "m_pListView"})
            heighten(ui.find(Name<Widget>(name)), on ? kPriceStrip : -kPriceStrip);
    if (m_items.view())
        for (Widget* item : m_items.view()->getItems())
            if (auto* cell = dynamic_cast<MarchSpeedupItemCell*>(item)) cell->leaveRoom(on);
}

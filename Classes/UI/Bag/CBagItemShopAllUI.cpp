#include "UI/Bag/CBagItemShopAllUI.h"

#include "Base/Format.h"
#include "Config/Client.h"
#include "Config/Item.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Chat/CChatBubbleManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CItemShopManager.h"
#include "Logic/Task/PlotTaskManager.h"
#include "Protocol/City/BuildingMsg.h"
#include "UI/Chat/ChatBubbleSelectUI.h"
#include "UI/Foundation/Flight.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Items/CItemViewUI.h"
#include "UI/Foundation/Items/ItemSelectedUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/MessageBox/LockedFunction.h"
#include "UI/Store/CDragonShopUIAll.h"
#include "UI/Store/CGiftPackNewUI.h"
#include "UI/Store/ShopPurchase.h"

static constexpr int kTokenShop = 7, kTokenFunction = 3; // a building, and what opens it
static constexpr int kLocked = 8168;                     // an effect
static constexpr Name<> kLockEffect{"m_pNodeTabBtn3LockEff"};
using Lock = CBuildingDataManager::Lock;

void BagItemCell::bindController()
{
    m_item = ItemCellUI::createItemCell(ui.find(Name<>("m_pLayerBaglistback")));
}

void BagItemCell::fly()
{
    if (Node* icon = m_item ? m_item->ui.find(Name<>("pIconImage")) : nullptr)
        icon->runAction(act::sequence(act::delay(0.1f), act::hide(), act::delay(1.3f), act::show()));
}

void BagItemCell::show(int id)
{
    if (!m_item) return;
    if (Node* icon = m_item->ui.find(Name<>("pIconImage"))) icon->stopAllActions(), icon->setVisible(true);
    m_item->setClickedFun([this](int, int) { click(); });
    m_item->setItemID(id);
}

// Goods

static constexpr struct {
    const char *panel, *button, *holder, *name, *cost, *icon;
} kHalves[] = {
    {"Panel_17", "m_pButtonItemcost_1", "m_pLayerBaglistback_1", "m_pTextItemname_1", "m_pTextItemcost_0",
     "m_pGoldFirst"},
    {"Panel_17_0", "m_pButtonItemcost_2", "m_pLayerBaglistback_2", "m_pTextItemname_2", "m_pTextItemcost_2",
     "m_pGoldSecond"},
};

void CBagItemShopTypeCellUI::bindController()
{
    for (size_t i = 0; i < m_goods.size(); ++i)
        ui.click(kHalves[i].button, [this, i] { buyShopItem({m_goods[i].ID}); });
    join(CUserManager::singleton(), this);
}

void CBagItemShopTypeCellUI::show(const Goods& goods)
{
    m_goods = goods;
    for (size_t i = 0; i < m_goods.size(); ++i) {
        const ItemShopInfo& good = m_goods[i];
        const auto& half = kHalves[i];
        ui.show(half.panel, good.ID);
        const auto* item = ItemConfig::singleton().getItemInofByID(good.valueType);
        if (!good.ID || !item) continue;
        ui.text(half.name, own, tr(item->NameID));
        if (const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(good.priceType))
            ui.image(half.icon, icon->Icon);
        Node* holder = ui.find(Name<>(half.holder));
        if (!holder) continue;
        holder->removeAllChildren();
        if (auto* cell = ItemCellUI::createItemCell(holder)) {
            cell->setItemID(item->Id);
            cell->setItemCount(good.valueAmount > 1 ? good.valueAmount : 0);
            cell->setClickEnabled(true);
        }
    }
    goldChange();
}

void CBagItemShopTypeCellUI::goldChange()
{
    for (size_t i = 0; i < m_goods.size(); ++i) {
        const bool isEnough = GetMainPlayer()->getValue(m_goods[i].priceType) >= m_goods[i].priceValue;
        ui.text(
            kHalves[i].cost, isEnough ? "shop_resources_gold" : "shop_resources_gold_red",
            getFormatCount(m_goods[i].priceValue));
    }
}

// The screen

static constexpr Name<Widget> kGoods{"m_pListViewItemshopcell"};

static void offerBubble(int bubble)
{
    CMessageBoxMgr::singleton().showConfirm(
        TwoButtonParam{
            .text = "chat_bubble_pops_2",
            .stands = Stands::Leads,
            .yesText = "item_ui_btn_01",
            .noText = "cancel_button"},
        [bubble] { showUniqueDialog<ChatBubbleSelectUI>({bubble}); });
}

void CBagItemShopAllUI::bindController()
{
    ui.localise("m_pTextBagtitle_1", "m_pTextTip");
    ui.click("m_pBtnGiftShop", [] { CGiftPackNewUI::open({}); });
    m_items.showDetail([this](const int& id) {
        auto detail = ItemSelectedUI::createSelectedUI(ItemPanelType::Bag);
        if (!detail) return Ref<Widget>();
        detail->setItemID(id, m_items.column());
        listen(detail->selectionEnded, [this] { m_items.choose(0); });
        return Ref<Widget>(detail);
    });
    listen(ItemManager::singleton().itemsChanged, [this](const auto&, const std::vector<int>&) {
        if (m_tabs.current() == kBag && !m_isUseShown) updateBag();
    });
    listen(ItemManager::singleton().itemUsed, [this](int item) { showItemUseEffect(item); });
    listen(CChatBubbleManager::singleton().bubbleUnlocked, [](const ChatBubbleInfo& bubble) {
        offerBubble(bubble.bubbleId);
    });
    listen(shop().goodsChanged, [this] {
        if (m_tabs.current() == kShop || m_tabs.current() == kLeagueShop) updateShop();
    });
    ui.click("m_pPanelTabBtn3Lock", [this] { openLock(); });
    listen(buildings().buildingChanged, [this](int) { updateLock(); });
    listen(PlotTaskManager::singleton().functionUnlocked, [this](int) { updateLock(); });
    if (const Widget* goods = ui.find(kGoods)) m_goodsSize = goods->getContentSize();
    join(CUserManager::singleton(), static_cast<IUserListener*>(this));
    onMainPlayerAttrChange(kAttrHonour);
    updateLock();
}

void CBagItemShopAllUI::onMainPlayerAttrChange(int attribute)
{
    if (attribute == kAttrHonour || attribute == kAttrAll)
        ui.text("m_pTextLeagueGoldNum", own, FormateNumber(GetMainPlayer()->getValue(kAttrHonour), true));
}

void CBagItemShopAllUI::showTab(int tab)
{
    const bool isBag = tab == kBag, hasKinds = isBag || tab == kShop;
    ui.show("m_pPanelBag", isBag);
    ui.show("m_pPanelItemShop", tab == kShop || tab == kLeagueShop);
    ui.show("m_pPanelShop", tab == kDragonShop);
    ui.show("m_pPanelSubType", hasKinds);
    ui.show("m_pBtnGiftShop", tab != kLeagueShop);
    ui.show("m_pBtnLeagueShop", tab == kLeagueShop);
    if (tab == kDragonShop) return CDragonShopPage::openIn(ui);
    const Node* kinds = ui.find(Name<>("m_pPanelSubType"));
    if (Widget* goods = ui.find(kGoods); goods && kinds)
        goods->setContentSize({m_goodsSize.w, m_goodsSize.h + (hasKinds ? 0 : kinds->getContentSize().h)});
    static constexpr const char* kTitles[][4] = {
        {"item_ui_title_type_01", "item_ui_title_type_02", "item_ui_title_type_03", "item_ui_title_type_04"},
        {"bag_shop_tab_resource", "bag_shop_tab_war", "bag_shop_tab_buff", "bag_shop_tab_others"}};
    for (int i = 0; i < 4; ++i)
        ui.text(numbered("Text_%d", i), kTitles[isBag ? 0 : 1][i]);
    m_items.choose(0);
    if (m_kinds.current() == 0) return showKind(0);
    m_kinds.choose(0);
}

void CBagItemShopAllUI::showKind(int)
{
    m_items.fill({}, {}); // the others begin at the top
    m_tabs.current() == kBag ? updateBag() : updateShop();
}

// The camel's goods

void CBagItemShopAllUI::updateLock()
{
    const Lock lock = buildings().getSpecBuildingCurState(kTokenShop);
    ui.show("m_pPanelTabBtn3Lock", lock != Lock::Stands);
    Node* holder = ui.find(kLockEffect);
    if (!holder) return;
    holder->removeAllChildren();
    if (lock != Lock::Stands) IEffect::createFromID(kLocked, holder, lock == Lock::Free ? "open" : nullptr);
}

void CBagItemShopAllUI::openLock()
{
    if (buildings().getSpecBuildingCurState(kTokenShop) == Lock::Locked)
        return tellWhenItOpens(kTokenFunction);
    Node* holder = ui.find(kLockEffect);
    if (!holder) return;
    holder->removeAllChildren();
    IEffect::createFromID(kLocked, holder, "openNow", [this] {
        ui.await<CMSG_BUILDING_OPERAT_RETURN>("m_pPanelTabBtn3Lock");
        buildings().request(BuildingOperation::BuildForGold, kTokenShop, kTokenShop);
    });
}

void CBagItemShopAllUI::updateBag()
{
    const auto* ids = ItemManager::singleton().getItemIDListItemUseType(std::max(0, m_kinds.current()));
    m_items.fill(ids ? *ids : std::vector<int>(), [](int id) { return id; });
    ui.show("m_pTextTip", m_items.empty());
}

void CBagItemShopAllUI::showItemUseEffect(int item)
{
    constexpr int kUsed = 1009;
    const auto* row = ItemConfig::singleton().getItemInofByID(item);
    auto* cell = m_tabs.current() == kBag ? m_items.cellOf(item) : nullptr;
    auto* effect = !cell || !row ? nullptr : IEffect::createFromID(kUsed, this, nullptr, [this] {
        m_isUseShown = false;
        if (m_tabs.current() == kBag) updateBag();
    });
    if (!effect) return;
    m_isUseShown = true;
    cell->fly();
    effect->ui.image("m_pImageItemIcon", row->IconFile);
    effect->setPosition(middleIn(*this, *cell));
}

void CBagItemShopAllUI::updateShop()
{
    static constexpr int kTypes[] = {kShopResources, kShopWar, kShopBuffs, kShopOthers};
    const bool isLeague = m_tabs.current() == kLeagueShop;
    const auto goods =
        shop().getItemShopInfoShowItem(isLeague ? kShopLeague : kTypes[std::max(0, m_kinds.current())]);
    std::vector<CBagItemShopTypeCellUI::Goods> rows((goods.size() + 1) / 2);
    for (size_t i = 0; i < goods.size(); ++i)
        rows[i / 2][i % 2] = goods[i];
    m_goods.fill<CBagItemShopTypeCellUI>(rows);
    ui.show("m_pTextEmpty", rows.empty());
}

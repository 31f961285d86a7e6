#include "UI/Foundation/Events/GoodsShelf.h"

#include "Base/Format.h"
#include "Config/Client.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Hero/CSoulManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/Events/ActivityRewardExchangeNumBoxUI.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/Items/ItemText.h"
#include "UI/Foundation/MessageBox/BoxMessage.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Tips/CSystemTip.h"

void GoodsCell::bindController()
{
    ui.localise("Text_Bought");
    ui.click("m_pButtonBuy", [this] { buy(); });
}

void GoodsCell::show(const SOffer& offer)
{
    m_offer = offer;
    ui.plain("m_pTextName", offer.goods.empty() ? "" : lookOf(offer.goods[0]).name);
    const bool isLocked = bool(offer.lock), isOut = offer.left == 0;
    showRewards(ui.find(Name<>("m_pImageItem")), offer.goods, {.side = 108, .perLine = 1});
    bindPicture();
    ui.gray("m_pImageItem", isOut || isLocked);
    ui.show("m_pPanelBought", isOut);
    ui.show("m_pPanelLock", isLocked && !isOut);
    ui.text("m_pTextLock", offer.lock.get());
    ui.show("m_pTextCount", offer.left > 0 && !offer.isSingle && !isLocked);
    ui.text("m_pTextCount", offer.limit ? "offer_left_of" : "offer_left", offer.left, offer.limit);
    ui.show("m_pPanelValue", offer.discount);
    ui.text("m_pTextDiscount", "package_discount", offer.discount);
    if (offer.discount)
        ui.image("Image_Flag", CClientGlobalConfig::singleton().getDragonShopDiscountImage(offer.flag));
    ui.gray("Image_Flag", isOut);
    ui.show("m_pButtonBuy", !isOut);
    ui.allow("m_pButtonBuy", !isLocked && offer.stands()); // the price can be read
    const bool isForMoney = !offer.money.empty() && offer.price.empty();
    ui.show("m_pImageCost", !isForMoney);
    ui.show("m_pTextCost", !isForMoney);
    ui.plain("m_pTextPrice", isForMoney ? offer.money : "");
    if (offer.price.empty()) return;
    const RewardInfo& price = offer.price[0];
    ui.image("m_pImageCost", lookOf(price).icon);
    const bool isShort = GetMainPlayer()->getValue(price.id) < price.count;
    ui.text("m_pTextCost", costText("event_cost", FormateNumber(price.count, true), isShort));
}

void GoodsCell::bindPicture()
{
    const Node* picture = ui.find(Name<>("m_pImageItem"));
    if (!picture) return;
    ItemCellUI::Clicked clicked;
    if (!m_offer.money.empty()) // a pack: its window tells what else is in it
        clicked = [this](int, int) {
            if (m_offer.left == 0) return CSystemTip::showTid("dragonshop_msg1");
            if (!m_offer.lock) buy();
        };
    for (const auto& child : picture->getChildren())
        if (auto* item = dynamic_cast<ItemCellUI*>(child.get())) {
            item->setClickedFun(clicked);
            item->setClickEnabled(true); // without a function it tells what the good is
        }
}

static bool isRoomFor(const RewardInfo& good) // souls have a bag of their own
{
    const auto* item = ItemConfig::singleton().getItemInofByID(good.id);
    const auto souls = int64_t(CSoulManager::singleton().bagSouls().size());
    if (!item || item->Type != kItemSoul || souls + good.count <= int64_t(CSoulManager::kMost)) return true;
    CSystemTip::showTid("soul_max_tip1", CSoulManager::kMost);
    return false;
}

static void confirm(const SOffer& offer, int count)
{
    const RewardInfo& price = offer.price[0];
    const int64_t cost = price.count * count;
    ConfirmParam question{
        .text = "bag_shop_check_are_you_sure", .stands = offer.stands, .buttonText = "item_pop_btn_01"};
    if (!offer.goods.empty() && offer.goods[0].type == RewardInfo::Item) {
        const int id = offer.goods[0].id, total = int(offer.goods[0].count) * count;
        question.text = {
            "goods_sure", lookOf(offer.goods[0]).name, total, ItemManager::singleton().getItemCount(id),
            describeItem(id).text};
        question.shopItem = offer.shopItem, question.itemCount = total;
    }
    if (price.id == kAttrGold)
        question.cost = cost, question.checkGold = true;
    else
        question.icon = lookOf(price).icon, question.iconText = {"event_cost", getFormatCount(cost)};
    CMessageBoxMgr::singleton().showConfirm(question, [buy = offer.buy, count] { buy(count); });
}

void GoodsCell::buy()
{
    if (!m_offer.money.empty() || m_offer.price.empty()) return m_offer.buy(1);
    if (isOver(m_offer.stands, true)) return; // others are on their way
    if (!m_offer.goods.empty() && !isRoomFor(m_offer.goods[0])) return;
    if (m_offer.most() > 0) {
        SOffer asked = m_offer;
        asked.buy = [agreed = m_offer](int count) { confirm(agreed, count); };
        if (asked.most() == 1) return asked.buy(1); // no choice, and it asks anyway
        return (void) showUniqueDialog<ActivityRewardExchangeNumBoxUI>(asked);
    }
    const RewardInfo& price = m_offer.price[0];
    const int64_t missing = price.count - GetMainPlayer()->getValue(price.id);
    if (m_offer.help) return m_offer.help();
    if (price.id == kAttrGold || isResourceAttribute(price.id))
        return CMessageBoxMgr::singleton().buyResource(price.id, missing);
    CSystemTip::showInfo({.text = FilledText("goods_too_dear", getFormatCount(missing), lookOf(price).name)});
}

static constexpr size_t kPlaces = 4;

template <class Cell>
void ShelfOf<Cell>::show(const SShelf& shelf)
{
    for (size_t i = 0; i < kPlaces; ++i) {
        Node* place = ui.find(Name<>(numbered("m_pPanel_%d", int(i) + 1)));
        if (!place) return;
        place->setVisible(i < shelf.goods.size());
        if (!place->isVisible()) continue;
        if (place->getChildren().empty())
            if (const auto cell = makeCell<Cell>()) place->addChild(cell);
        for (const auto& child : place->getChildren())
            if (auto* cell = dynamic_cast<GoodsCell*>(child.get())) cell->show(shelf.goods[i]);
    }
}
template class ShelfOf<GoodsCell>;
template class ShelfOf<NamedGoodsCell>;

void showKeeper(Controls& ui, const char* picture)
{
    constexpr float kHeight = 120;
    if (Node* place = ui.find(Name<>("node_spine"))) place->addChild(makeFigure(picture, kHeight));
}

std::vector<SShelf> toShelves(const std::vector<SOffer>& goods)
{
    std::vector<SShelf> shelves;
    for (size_t i = 0; i < goods.size(); ++i) {
        if (i % kPlaces == 0) shelves.emplace_back();
        shelves.back().goods.push_back(goods[i]);
    }
    return shelves;
}

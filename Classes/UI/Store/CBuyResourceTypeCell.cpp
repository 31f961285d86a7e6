#include "UI/Store/CBuyResourceTypeCell.h"

#include "Base/Format.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CItemShopManager.h"
#include "UI/Foundation/Items/BatchUse.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

static void buy(const ItemShopInfo& good, int count)
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "bag_shop_check_are_you_sure",
         .buttonText = "item_pop_btn_01",
         .cost = int64_t(good.priceValue) * count,
         .checkGold = true,
         .shopItem = good.ID,
         .itemCount = count},
        [id = good.ID, count](eMessageBoxEvent event) {
            if (event == kBoxConfirmed) CItemShopManager::singleton().reqBuyShopItem(id, count);
        });
}

static void askHowManyToBuy(const ItemShopInfo& good)
{
    const int64_t most = GetMainPlayer()->getValue(kAttrGold) / std::max(1, good.priceValue);
    if (most < 2) return buy(good, 1);
    ScreenClasses::open(
        "UsedItemInBatches",
        SBatchUse{
            .itemId = good.valueType,
            .use = [good](int, int count) { buy(good, count); },
            .most = int(std::min<int64_t>(most, 999)),
            .buttonText = "city_plus_ui_info_btn_2"});
}

void CBuyResourceTypeCell::show(const SShopUse& offer)
{
    const int item = offer.good.valueType;
    const int owned = ItemManager::singleton().getItemCount(item);
    const auto* row = ItemConfig::singleton().getItemInofByID(item);
    if (!row) return;
    if (auto* cell = ItemCellUI::createItemCell(ui.find(Name<>("m_pLayerBaglistback")))) {
        cell->setItemID(item);
        cell->setItemCount(owned);
        cell->setClickEnabled(true);
    }
    ui.text("m_pTextName", own, tr(row->NameID));
    ui.text("m_pTextNote", ItemManager::getItemDes(item));
    ui.show("m_pImageStar", owned < 1);
    ui.show("m_pButtonSure", owned > 0);
    ui.text("m_pBtnText", "city_plus_ui_info_btn_1");
    ui.localise("m_pTextGetAndUse");
    const bool isEnough = GetMainPlayer()->getValue(kAttrGold) >= offer.good.priceValue;
    ui.text(
        "m_pTextPoints", isEnough ? "shop_resources_gold" : "shop_resources_gold_red",
        getFormatCount(offer.good.priceValue));
    ui.click("m_pButtonSure", [item, use = offer.use] { use ? use(item) : askHowManyToUse(item); });
    ui.click("m_pImageStar", [good = offer.good] { askHowManyToBuy(good); });
}

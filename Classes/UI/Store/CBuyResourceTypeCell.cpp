#include "UI/Store/CBuyResourceTypeCell.h"

#include "Base/Format.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CItemShopManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Items/BatchUse.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Store/CBuyPackageTypeCell.h"
#include "UI/Store/ShopPurchase.h"

void CBuyResourceTypeCell::show(const SShopUse& offer)
{
    const int item = offer.good.valueType;
    const int owned = ItemManager::singleton().getItemCount(item);
    const bool isUsed = offer.use || isOfUse(item), isBought = !isUsed || owned < 1;
    const auto* row = ItemConfig::singleton().getItemInofByID(item);
    if (!row) return;
    if (auto* cell = ItemCellUI::createItemCell(ui.find(Name<>("m_pLayerBaglistback")))) {
        cell->setItemID(item);
        cell->setItemCount(owned);
        cell->setClickEnabled(true);
    }
    ui.text("m_pTextName", own, tr(row->NameID));
    ui.text("m_pTextNote", ItemManager::getItemDes(item));
    ui.show("m_pImageStar", isBought);
    ui.show("m_pButtonSure", !isBought);
    ui.text("m_pBtnText", "city_plus_ui_info_btn_1");
    ui.text("m_pTextGetAndUse", isUsed ? own : Tid("bag_shop_buy"));
    const bool isEnough = GetMainPlayer()->getValue(kAttrGold) >= offer.good.priceValue;
    ui.text(
        "m_pTextPoints", isEnough ? "shop_resources_gold" : "shop_resources_gold_red",
        getFormatCount(offer.good.priceValue));
    ui.click("m_pButtonSure", [item, type = offer.good.Type, use = offer.use, missing = offer.missing] {
        if (use) return use(item);
        type == kShopVigour ? useItem(item, 1) : askHowManyToUse(item, missing);
    });
    ui.click("m_pImageStar", [isUsed, good = offer.good.ID, use = offer.use, missing = offer.missing] {
        buyShopItem({.good = good, .missing = missing, .isUsedAtOnce = isUsed && !use, .use = use});
    });
}

void fillWithHelp(List& list, int shopType, int64_t missing, int card)
{
    Refill rows(list);
    if (card) rows.add<CBuyPackageWeekCardCell>(card);
    const auto& shop = CItemShopManager::singleton();
    if (const int page = CItemShopManager::getPackagePageIDByItemShopType(shopType))
        for (const int pack : packsInList(page))
            rows.add<CBuyPackageTypeCell>(pack);
    for (const auto& good : shop.getItemShopInfoToUse(shopType))
        rows.add<CBuyResourceTypeCell>(SShopUse{good, {}, missing});
}

#include "UI/Store/CBuyPackageTypeCell.h"

#include "Base/Format.h"
#include "Config/Item.h"
#include "Config/Shop.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/MonthCardManager.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Store/CGiftPackPopUI.h"
#include "UI/Store/ShopPurchase.h"

static const GiftPackConfigInfo* rowOf(int packType)
{
    return CGiftPackConfig::singleton().getInfo(unsigned(packType));
}

std::vector<int> packsInList(int page)
{
    std::vector<unsigned> ids;
    CGiftPackConfig::singleton().getPackagesIDByPageID(page, ids);
    std::erase_if(ids, [](unsigned id) {
        const int pack = int(id);
        const bool isOver = CGiftPackManager::isTriggerPackage(pack) && !packs().isTriggerPackageValid(pack);
        return isOver || !packs().isOnSale(pack);
    });
    return {ids.begin(), ids.end()};
}

void CBuyPackageTypeCell::showPack(int packType, const std::function<void()>& tapped)
{
    const auto* gift = giftOf(packType);
    const auto* row = rowOf(packType);
    if (!gift || !row) return;
    const auto* good = CItemShopConfig::singleton().getItemShopCfgInfoByID(gift->shopId);
    const auto* item = good ? ItemConfig::singleton().getItemInofByID(good->valueType) : nullptr;
    ui.text("m_pTextName", item ? item->NameID : row->Tid);
    item ? ui.text("m_pTextNote", ItemManager::getItemDes(item->Id)) : ui.localise("m_pTextNote");
    if (auto* cell = ItemCellUI::createItemCell(ui.find(Name<>("m_pImageItem")))) {
        if (!item && cell->getItemID()) cell->setItemID(0); // the cell may have shown another pack
        if (!item)
            cell->setIconImg(row->Icon);
        else if (cell->getItemID() != item->Id)
            cell->setItemID(item->Id), cell->hideItemCount();
        cell->setClickedFun([tapped](int, int) { tapped(); });
    }
    showPackPrice(ui, packType);
    ui.click("m_pButtonCost", tapped);
}

void CBuyPackageTypeCell::show(int packType)
{
    showPack(packType, [packType] { CGiftPackPopUI::open({packType}); });
    ui.localise("m_pTextLimit");
    ui.show("m_pImageLimit", packs().getRound(packType).begin > 0);
}

void CGiftShopPackageCell::show(int packType)
{
    const auto* gift = giftOf(packType);
    if (!gift) return;
    showPack(packType, [packType, id = gift->smallGiftId] { buyPack(packType, id); });
    ui.localise("Text_Restrict");
    ui.show("m_pImageRestrict", isRestrictionPackage(packType, *gift));
    ui.show("m_pPanelGold", gift->baseGold);
    ui.text("m_pTextGold", own, getFormatCount(gift->baseGold));
    ui.show("m_pTextGiftGold", gift->bonusGold);
    ui.text("m_pTextGiftGold", own, getFormatCount(gift->bonusGold));
}

void CBuyPackageWeekCardCell::show(int card)
{
    const auto& cards = MonthCardManager::singleton();
    const auto* gift = CGiftPackManager::singleton().getFirstGiftPack(card);
    const auto* row = MonthCardManager::rowOf(card);
    if (!row || !rowOf(card)) return;
    const auto status = cards.getMonthCardStatus(card);
    ui.image("m_pImgRes", rowOf(card)->Icon);
    ui.text("m_pTextName", rowOf(card)->Tid);
    ui.text("m_pTextNote", row->DescTid, getFormatCount(row->TotalRewardNum));
    ui.localise("m_pTextUnclaim", "m_pTextClaimed");
    const auto [price, boundGold] = priceOf(gift);
    const bool isInBuying = packs().isInBuying(card);
    ui.text("m_pTextNoprice", isInBuying ? Tid("package_in_buying") : own);
    ui.plain("m_pTextPrice", price);
    ui.show("m_pImageDiamond", boundGold);
    ui.show("m_pLayoutState1", status == MonthCardManager::ForSale);
    ui.show("m_pTextNoprice", price.empty());
    ui.show("m_pLayoutState2", status != MonthCardManager::ForSale);
    ui.show("m_pTextUnclaim", status == MonthCardManager::Ready);
    ui.show("m_pTextClaimed", status == MonthCardManager::Taken);
    ui.allow("m_pButtonSure", status != MonthCardManager::Taken && !isInBuying);
    ui.click("m_pButtonSure", [card, status] {
        if (status == MonthCardManager::ForSale) return CGiftPackPopUI::open({card, PackLook::Card});
        MonthCardManager::singleton().requestReceiveReward(card);
    });
}

void CGiftPackIcon::show(int packType)
{
    ui.click("m_pPanelTouch", [packType] { CGiftPackPopUI::open({packType}); });
    if (!rowOf(packType)) return;
    ui.image("m_pImageIcon", rowOf(packType)->Icon);
    ui.text("m_pTextName", rowOf(packType)->Tid);
    ui.showLong("m_pTextName");
}

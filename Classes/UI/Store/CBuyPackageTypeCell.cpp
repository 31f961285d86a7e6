#include "UI/Store/CBuyPackageTypeCell.h"

#include "Base/Format.h"
#include "Config/Shop.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/MonthCardManager.h"
#include "UI/Store/CGiftPackPopUI.h"

static const GiftPackConfigInfo* rowOf(int packType)
{
    return CGiftPackConfig::singleton().getInfo(unsigned(packType));
}

void CBuyPackageTypeCell::show(int packType)
{
    const auto* gift = CGiftPackManager::singleton().getFirstGiftPack(packType);
    const auto* row = rowOf(packType);
    if (!gift || !row) return;
    ui.image("m_pImageItem", row->Icon);
    ui.text("m_pTextName", row->Tid);
    ui.localise("m_pTextNote", "m_pTextLimit", "m_pTextNoprice");
    const int64_t gold = int64_t(gift->baseGold) + gift->bonusGold;
    ui.show("m_pPanelGold", gold);
    ui.show("m_pTextNote", !gold);
    ui.text("m_pTextGold", own, getFormatCount(gold));
    ui.show("m_pImageLimit", CGiftPackManager::singleton().getRound(packType).begin > 0);
    showPackPrice(ui, packType);
    for (const char* way : {"m_pButtonCost", "m_pImageItem"})
        ui.click(way, [packType] { CGiftPackPopUI::open({packType}); }); // where it is bought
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
    ui.localise("m_pTextNoprice", "m_pTextUnclaim", "m_pTextClaimed");
    const auto [price, boundGold] = priceOf(gift);
    ui.plain("m_pTextPrice", price);
    ui.show("m_pImageDiamond", boundGold);
    ui.show("m_pLayoutState1", status == MonthCardManager::ForSale);
    ui.show("m_pTextNoprice", price.empty());
    ui.show("m_pLayoutState2", status != MonthCardManager::ForSale);
    ui.show("m_pTextUnclaim", status == MonthCardManager::Ready);
    ui.show("m_pTextClaimed", status == MonthCardManager::Taken);
    ui.allow("m_pButtonSure", status != MonthCardManager::Taken && !cards.isAsked());
    ui.click("m_pButtonSure", [this, card, status] {
        if (status == MonthCardManager::ForSale) return CGiftPackPopUI::open({card, PackLook::Card});
        if (MonthCardManager::singleton().requestReceiveReward(card)) ui.allow("m_pButtonSure", false);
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

#include "UI/Store/CBuyPackageTypeCell.h"

#include "Config/Shop.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CProductManager.h"
#include "UI/Store/CGiftPackPopUI.h"

void CBuyPackageTypeCell::show(int packType)
{
    const auto* gift = CGiftPackManager::singleton().getFirstGiftPack(packType);
    const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(packType));
    if (!gift || !row) return;
    ui.image("m_pImageItem", row->Icon);
    ui.text("m_pTextName", row->Tid);
    ui.localise("m_pTextNote", "m_pTextNoPrice", "m_pTextLimit");
    ui.show("m_pImageLimit", CGiftPackManager::singleton().getRound(packType).begin > 0);
    const std::string price = CProductManager::singleton().getPriceText(gift->productId);
    ui.plain("m_pTextPrice", price);
    ui.show("m_pTextNoPrice", price.empty());
    ui.click("m_pButtonBuyPackage", [packType] { CGiftPackPopUI::open(packType); });
}

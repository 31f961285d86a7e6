#include "UI/Store/CIndependentShopListUI.h"

#include "Base/Format.h"
#include "Config/Global.h"
#include "Config/Item.h"
#include "Config/Shop.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/Store/CBuyResourceTypeCell.h"
#include "UI/Store/CGiftPackNewUI.h"
#include "UI/Store/CVipUI.h"

// How each kind looks, and what it is called. The others are like the last one.
static constexpr struct SLook {
    int shopType;
    const char *layout, *title;
} kLooks[] = {
    {kShopVip, "ui/city_construction_vip.csb", "vip_use_item_title"},
    {kShopVigour, "ui/city_construction_energy.csb", "shop_spirit_title"},
    {21, "ui/city_construction_5.csb", "pve_stage_point_title"},
    {23, "ui/city_construction_5.csb", "relic_restore_title"},
    {kShopDragon, "ui/city_construction_5.csb", "dragon_shop_restore_title"},
    {27, "ui/city_construction_5.csb", "armory_forge_title_7"},
    {28, "ui/city_construction_5.csb", "honor_shop_restore_title"},
    {30, "ui/city_construction_5.csb", "royal_shop_restore_title"},
    {34, "ui/city_construction_item.csb", "item_shop_restore_title"},
    {35, "ui/city_construction_item.csb", "item_shop_restore_title"},
    {36, "ui/city_construction_item.csb", "item_shop_restore_title"},
    {kShopMedals, "ui/city_construction_pve.csb", "pve_use_item_title"},
    {0, "ui/city_construction_5.csb", "vip_use_item_title"}};

static const SLook& lookOfShop(int shopType)
{
    const auto look = std::ranges::find(kLooks, shopType, &SLook::shopType);
    return look == std::end(kLooks) ? std::end(kLooks)[-1] : *look;
}

const char* CIndependentShopListUI::getUIFilePath() const
{
    return lookOfShop(data.shopType).layout;
}

void CIndependentShopListUI::bindController()
{
    ui.click("m_pBtnGiftShop", [] { CGiftPackNewUI::open({}); });
}

void CIndependentShopListUI::initData(const SShopList&)
{
    const auto* item = ItemConfig::singleton().getItemInofByID(data.item);
    ui.text("m_pTextInfo", lookOfShop(data.shopType).title, item ? tr(item->NameID) : "");
    ui.text("m_pTextEmpty", data.emptyText.empty() ? "shop_list_empty" : data.emptyText);
    follow(*this, [this] { refreshUI(); });
}

void CIndependentShopListUI::updateTempAttributeValue(int64_t more)
{
    m_more = more;
    refreshUI();
}

void CIndependentShopListUI::refreshUI()
{
    if (data.shopType == kShopVip) showVipLevel(ui, m_more);
    updateAmount();
    createCellList();
}

int64_t CIndependentShopListUI::owned() const
{
    return data.item ? ItemManager::singleton().getItemCount(data.item)
                     : GetMainPlayer()->getValue(data.attribute);
}

void CIndependentShopListUI::updateAmount()
{
    if (data.shopType == kShopVigour) {
        const int64_t vigour = GetMainPlayer()->getValue(kAttrVigour),
                      most = CGlobalConfig::singleton().getMaxVigour();
        ui.text("m_pTextVipNum", "event_progress", vigour, most);
        ui.percent("m_pLoadingBar", std::min(vigour, most), most);
    }
    ui.text("m_pTextDragonNum", "event_cost", getFormatCount(GetMainPlayer()->getValue(kAttrPveMedals)));
    const auto* item = ItemConfig::singleton().getItemInofByID(data.item);
    ui.show("panel_item_num", item);
    if (!item) return;
    ui.image("img_item_icon", item->IconFile);
    ui.localise("m_pTextItemNeedTitle");
    ui.text(
        "m_pTextItemCurHave", owned() < data.needed ? "buy_item_cur_num_red" : "buy_item_cur_num",
        FormateNumber(owned()));
    ui.text("m_pTextItemNeed", "shop_resources_of", FormateNumber(data.needed));
}

void CIndependentShopListUI::createCellList()
{
    int64_t missing = data.needed ? std::max<int64_t>(0, data.needed - owned()) : 0;
    const auto* level = CVipCfg::singleton().getVipCfgInfo(int(GetMainPlayer()->getValue(kAttrVipLevel)));
    if (data.shopType == kShopVip && level)
        missing = std::max<int64_t>(0, level->VipPoint - GetMainPlayer()->getValue(kAttrVipPoints));
    fillWithHelp(m_items, data.shopType, missing);
    ui.show("m_pTextEmpty", m_items.size() == 0);
}

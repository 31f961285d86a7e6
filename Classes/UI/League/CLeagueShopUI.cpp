#include "UI/League/CLeagueShopUI.h"

#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Store/CItemShopManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Items/ItemText.h"
#include "UI/Store/ShopPurchase.h"

void CLeagueShopUICell::show(const ItemShopInfo& good)
{
    const RewardInfo item{RewardInfo::Item, good.valueType, std::max(1, good.valueAmount)};
    ui.text("m_pTextName", "guild_shop_name", lookOf(item).name);
    ui.text("m_pTextDes", "guild_shop_des", describeItem(good.valueType).text);
    ui.showLong("m_pTextDes");
    OfferCell::show({.price = {{RewardInfo::Attribute, good.priceType, good.priceValue}}, .goods = {item}});
    ui.enable("m_pBtnExchange", true); // who has too little honour is told so
    ui.click("m_pBtnExchange", [id = good.ID] { buyShopItem({id}); });
}

void CLeagueShopUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextEmpty");
    follow(*this, [this] { update(); });
    listen(LeagueDataManager::singleton().left, [this] { closeUI(); });
}

void CLeagueShopUI::update()
{
    ui.text("m_pTextShop_honor", "guild_shop_honor", getFormatCount(GetMainPlayer()->getValue(kAttrHonour)));
    refill<CLeagueShopUICell>(m_offers, shop().getItemShopInfoShowItem(kShopLeague));
    ui.show("m_pTextEmpty", !m_offers.size());
}

#include "UI/League/CLeagueShopUI.h"

#include "Config/Shop.h"
#include "Logic/League/CLeagueTechManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"

void CLeagueShopUICell::show(const LeagueShop* row)
{
    const RewardInfo item{RewardInfo::Item, row->Item.id, row->Item.value};
    ui.text("m_pTextName", "guild_shop_name", lookOf(item).name);
    const int needed = row->Science.value, known = CLeagueTechManager::singleton().getLevel(row->Science.id);
    OfferCell::show(
        {.price = {{RewardInfo::Attribute, row->Price.id, row->Price.value}},
         .goods = {item},
         .lock = known < needed ? FilledText("guild_shop_lock", needed) : FilledText(),
         .buy = [id = row->ID](int count) {
             for (int i = 0; i < count; ++i)
                 LeagueDataManager::singleton().buy(id);
         }});
}

void CLeagueShopUI::bindController()
{
    ui.localise("m_pTextTitle");
    join(CUserManager::singleton(), static_cast<IUserListener*>(this));
    listen(LeagueDataManager::singleton().bought, [this](int) { initList(); });
    listen(LeagueDataManager::singleton().left, [this] { closeUI(); });
}

void CLeagueShopUI::onMainPlayerAttrChange(int attribute)
{
    if (attribute == kAttrHonour || attribute == kAttrAll) initList();
}

void CLeagueShopUI::initList()
{
    ui.text("m_pTextShop_honor", "guild_shop_honor", getFormatCount(GetMainPlayer()->getValue(kAttrHonour)));
    m_offers.clear();
    for (const auto& [id, row] : CLeagueShopConfig::singleton().getAll())
        if (row.Price.value > 0) m_offers.add<CLeagueShopUICell>(&row);
}

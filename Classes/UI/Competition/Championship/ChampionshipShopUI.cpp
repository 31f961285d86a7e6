#include "UI/Competition/Championship/ChampionshipShopUI.h"

#include "Base/Format.h"
#include "Config/Item.h"
#include "Logic/Activity/ChampionshipManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Store/CItemShopManager.h"

static int64_t experienceOf(int item)
{
    const auto* box = BoxConfig::singleton().getBoxInfoByID(item);
    return box && !box->Fixed.empty() ? box->Fixed[0].count : 0;
}

void ChampionshipShopCell::show(const ItemShopInfo& good)
{
    CBuyResourceTypeCell::show({good, {}, 0}); // one, unless he wants more
    const int level = season().getLevelAt(season().getCurrentExp() + experienceOf(good.valueType));
    const int more = season().countRewardsUpTo(level) - season().countRewardsUpTo(season().getRewardLevel());
    ui.text("m_pTextNote", "championship_shop_note", level, getFormatCount(more));
    const bool isOfUse = season().isActive() && season().getCanBuyValue() > 0;
    ui.allow("m_pButtonSure", isOfUse);
    ui.allow("m_pImageStar", isOfUse);
}

void ChampionshipShopUI::bindController()
{
    ui.localise("Text_Title", "m_pTextEmpty");
    listen(season().changed, [this] { updateList(); });
    listen(ItemManager::singleton().itemsChanged, [this](auto&, auto&) { updateList(); });
    updateList();
}

void ChampionshipShopUI::updateList()
{
    m_items.fill<ChampionshipShopCell>(
        CItemShopManager::singleton().getItemShopInfoToUse(ChampionshipManager::kShopExperience));
    ui.show("m_pTextEmpty", !m_items.size());
}

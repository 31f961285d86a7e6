#include "UI/City/CCityPlusUI.h"

#include "Config/City.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "UI/City/CCityPlusDetail.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Store/CGiftPackNewUI.h"

void CCityPlusCell::show(const CityPlus* bonus)
{
    const CityPlusStatus* running = bonuses().getDataByCityPlusType(bonus->PlusType);
    const bool runs = running && running->secondsLeft();
    ui.image("m_pImage", bonus->Icon);
    ui.text("m_pTextAdd", "city_plus_ui_plus_name", tr(bonus->NameTid));
    ui.text("m_pTextExplanation", "city_plus_ui_plus_text", tr(bonus->TextTid));
    ui.show("m_pTextExplanation", !runs);
    ui.show("m_pLayer", runs);
    if (runs)
        showJob(
            ui, "m_pLoadingBar", "m_pTextTime", "city_plus_ui_info_time", {running->endSec, running->value});
    setClickFunction([type = bonus->PlusType](Widget&) { showUniqueDialog<CCityPlusDetail>(type); });
}

void CCityPlusUI::bindController()
{
    ui.localise("m_pTextInfo", "m_pBtnGiftShop");
    ui.click("m_pBtnGiftShop", [] { CGiftPackNewUI::open({}); });
    follow(*this, [this] { initList(); });
}

static bool isOffered(const CityPlus& bonus) // it runs, or the player can get it
{
    if (CCityPlusManager::isLeagueBuff(bonus.PlusType) && !LeagueDataManager::singleton().isSelfInLeague())
        return false;
    const CityPlusStatus* running = bonuses().getDataByCityPlusType(bonus.PlusType);
    return (running && running->secondsLeft()) || std::ranges::any_of(bonus.items, [](const auto& item) {
               return ItemManager::singleton().getItemByID(item.first) &&
                   (item.second || ItemManager::singleton().getItemCount(item.first));
           });
}

void CCityPlusUI::initList()
{
    std::vector<const CityPlus*> shown;
    for (const CityPlus& bonus : CCityPlusConfig::singleton().getAllConfig())
        if (isOffered(bonus)) shown.push_back(&bonus);
    refill<CCityPlusCell>(m_bonuses, shown);
}

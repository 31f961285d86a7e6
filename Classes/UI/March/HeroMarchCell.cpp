#include "UI/March/HeroMarchCell.h"

#include "Config/Hero.h"
#include "Config/Xml/Soldier.h"
#include "Logic/League/LeagueBattles.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Hero/HeroHeadIcon.h"
#include "UI/Hero/HeroStorageUI.h"

void HeroMarchCell::show(const SMarchArmyInfo& army)
{
    const int hero = int(army.heroId), level = int(army.heroLevel);
    const auto* row = HeroConfig::singleton().getHeroCfgInfoByID(hero);
    if (!row) return;
    setHeroNameWithQuality(ui, "m_pTextName", "hero_card_name", hero, getHeroQualityLv(army.heroQuality));
    if (auto* head = HeroHeadIcon::create(
            ui.find(Name<>("m_pPanelIcon")), hero, getHeroQualityLv(army.heroQuality), level,
            army.heroQuality))
        head->setAutoUpdateHero(false);
    const auto* soldier =
        SoldiersXml::singleton().getCellByKey(int(army.soldierId / 1000), int(army.soldierId));
    ui.show("m_pSoldierIcon", soldier);
    if (soldier) ui.image("m_pSoldierIcon", soldier->IconSmall);
    ui.text("m_pTextNum", own, getFormatCount(army.soldierCount), getFormatCount(army.soldierFull));
    ui.text("m_pTextPower", own, getFormatCount(getHeroMarchPower(army)));
}

void CBattleDetailHeroList::show(const std::vector<SMarchArmyInfo>& armies, bool attacks)
{
    ui.show("m_pImageBgAtk", attacks);
    ui.show("m_pImageBgDef", !attacks);
    const auto shares = getArmyShares(armies);
    int number = 0;
    for (const int type : {1, 2, 4, 8}) // others have no place here
        ui.text(numbered("m_pText_%d", ++number), own, shares.at(type));
}

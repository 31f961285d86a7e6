#include "UI/Fortress/BuildingFortressInfoUI.h"

#include "Config/Client.h"
#include "Config/MarkupText.h"
#include "Config/Xml/Village.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CBuildingFortressManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Battle/BattleTroopInfoUi.h"
#include "UI/Fortress/HoldCells.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Foundation/Texts/WrappedText.h"
#include "UI/Hero/HeroHeadIcon.h"

enum { kLocked, kUnsettled, kHappiest = 5 };

void BuildingFortressHeroCell::show(const BattleTroop& troop)
{
    auto* head = HeroHeadIcon::create(
        ui.find(Name<>("m_pPanelCur")), troop.heroId, getHeroQualityLv(troop.heroGrade), troop.heroLevel,
        troop.heroGrade);
    if (!head) return;
    head->setAutoUpdateHero(false); // an enemy
    head->setTouchEnabled(false);
    head->setIcon(getBattleFace(troop.heroId, troop.troopIconId));
}

void BuildingFortressInfoUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextTip1", "m_pTextPowerTip1");
    ui.click("m_pBtnDo", [this] {
        const int position = data;
        closeUI(); // the battle takes its place
        CBuildingFortressManager::singleton().startFight(position);
    });
    listen(CBuildingDataManager::singleton().buildingChanged, [this](int position) {
        if (position == data) initData(position);
    });
    listen<int>("CLOSE_HOLD_INFO", [this](int position) {
        if (position == data) closeUI();
    });
}

void BuildingFortressInfoUI::initData(const int& position)
{
    const auto* hold = CBuildingDataManager::singleton().getBuilding(position);
    const auto* village = VillageXml::singleton().getCellByKey(position);
    const auto* look = hold ? hold->getClientInfo() : nullptr;
    if (!village || !look) return closeUI();
    const int happy = hold->getCpartHappyState();
    const bool isLocked = happy == kLocked; // it shows what it could bring at its best
    m_picture.show(*look);
    showFace(ui, isLocked ? int(kHappiest) : happy);
    ui.text("m_pTextBuildlevel", own, tr(look->name_tid), hold->getLevel());
    if (Text* text = ui.find(Name<Text>("m_pTextSkillDes")))
        showWrapped(*text, fillMarkup(text->getLayoutText(), {tr(look->build_text_1)}));
    m_heroes.fill<BuildingFortressHeroCell>(village->Monster);
    ui.text("m_pTextTip2", happy == kUnsettled ? "building_fortress_brings_nothing" : own);
    m_rewards.clear();
    if (happy != kUnsettled)
        addRewards(
            m_rewards,
            CBuildingFortressManager::getDaily(
                position, isLocked ? 1 : hold->getLevel(), isLocked ? int(kHappiest) : happy));
    ui.text("m_pTextPowerTip2", own, getFormatCount(village->village_power));
    showState(happy, village->unlocklv);
}

void BuildingFortressInfoUI::showState(int happy, int neededCastle)
{
    const bool isTooEarly =
        happy == kLocked && CBuildingDataManager::singleton().getHighestLvl(kCastle) < neededCastle;
    const bool canFight = happy <= kUnsettled && !isTooEarly;
    ui.text(
        "m_pTextBtnDo",
        happy == kUnsettled ? "building_fortress_info_btn_do2" : "building_fortress_info_btn_do");
    ui.text("m_pTextUnlockTip", own, neededCastle);
    ui.show("m_pTextUnlockTip", isTooEarly);
    for (const char* power : {"m_pTextPowerTip1", "m_pTextPowerTip2", "img_power_icon"})
        ui.show(power, canFight);
    ui.allow("m_pBtnDo", canFight);
}

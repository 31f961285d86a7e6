/*
 * Fills the window of one PVE stage with its enemies, the rewards for one to three stars and the
 * button that starts the battle. What it shows comes from the table row for the chapter and
 * section, found by findRow. initData fills the lists once and hands showLock to follow, which
 * keeps the button and its hint up to date. onClickAttack tests the same conditions again before
 * it prepares the battle.
 */
#include "UI/Battle/PVEAttackInfoUI.h"

#include "Config/Client.h"
#include "Config/Xml/GridMap.h"
#include "Config/Xml/Pve.h"
#include "Logic/Battle/BattleHelper.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/Battle/PVEManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Battle/BattleTroopInfoUi.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Rewards/RewardWindow.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static const Pve_chapterXml::Cell* findRow(const SPveStage& stage)
{
    return Pve_chapterXml::singleton().getCellByKey(stage.chapter, stage.section);
}

void DungeonHeroCell::show(const BattleTroop& troop)
{
    ui.image("m_pImgHeroIcon", getBattleFace(troop.heroId, troop.troopIconId));
    const int quality = getHeroQualityLv(troop.heroGrade);
    ui.image("m_pImgHeroBg", CClientGlobalConfig::singleton().getQualityInfo(quality)->image);
    const auto* soldier = LogicNewSoldier::getSoldierConfigById(troop.soldierId);
    // Without a soldier row the icon is hidden, and its picture is not looked up.
    ui.show("m_pImgArmyType", soldier);
    if (soldier) ui.image("m_pImgArmyType", LogicNewSoldier::getSoldierTypeIconPath(soldier->Icon_Type));
    ui.show("m_pPane_lv", troop.heroLevel > 0);
    ui.text("m_pTextHero_lv", own, troop.heroLevel);
    ui.text("m_pTextSoldierNum", own, getFormatCount(troop.soldierCount));
}

static Rewards rewardsOf(const SPveStage& stage, int stars)
{
    const auto* row = findRow(stage);
    if (!row) return {};
    // Anything other than 1 or 2 gets the third reward. An unknown stage has an empty list.
    return toRewards(stars == 1 ? row->Reward1 : stars == 2 ? row->Reward2 : row->Reward3);
}

void DungeonBoxDetailUI::initData(const SStageBox& box)
{
    ui.text("m_pTextTitle", own, box.stars);
    showRewardsInWindow(
        ui.find(Name<>("m_pListViewAll")), rewardsOf(box.stage, box.stars),
        {.side = 100, .perLine = 4, .centred = true});
}

void PVERewardCell::show(const SPveStage& stage, int stars)
{
    static constexpr const char* kAims[] = {"pve_stage_text_12", "pve_stage_text_13", "pve_stage_text_14"};
    // Stars have to be 1 to 3, as they index the table: 3 takes "pve_stage_text_14". The loop
    // below then lights as many stars, so 2 shows the first two.
    ui.text("m_pTextDes", kAims[stars - 1]);
    for (int i = 1; i <= 3; ++i)
        ui.show(("m_pImgStar_" + std::to_string(i)).c_str(), stars >= i);
    const bool isWon = PVEManager::singleton().getBoxState(stage.chapter, stage.section, stars);
    ui.show("m_pImgComplete", isWon);
    ui.show("m_pImgNotComplete", !isWon);
    Rewards rewards = rewardsOf(stage, stars);
    constexpr size_t kMost = 2; // the chest beside them shows all
    // Cuts only this copy: of five rewards the first two stay here, while the chest's window reads
    // the full list again.
    if (rewards.size() > kMost) rewards.resize(kMost);
    showRewards(ui.find(Name<>("m_pListView")), rewards, {.side = 84});
}

void PVEAttackInfoUI::bindController()
{
    ui.localise("m_pTextTitleArmy", "m_pTextTroops_Atk", "m_pTextReward", "m_pBtnAttack");
    ui.click("m_pBtnAttack", [this] { onClickAttack(); });
    // The number is captured by value, so that each chest keeps its own after the loop has ended.
    for (int stars = 1; stars <= 3; ++stars)
        ui.click(numbered("m_pBtnBox_%d", stars), [this, stars] {
            showUniqueDialog<DungeonBoxDetailUI>({data, stars});
        });
}

void PVEAttackInfoUI::initData(const SPveStage& stage)
{
    const auto* row = findRow(stage);
    if (!row) return;
    ui.text("m_pTextTitle", row->Name);
    m_enemies.clear();
    for (const BattleTroop& troop : row->Monster) {
        const auto* object = NewMapObjXml::singleton().getCellByKey(row->BattleMap, troop.position);
        constexpr int kEnemy = 2;
        // The row lists troops by position, and only those whose object on the battle map has the
        // attribute 2 are shown. A position with no object is skipped.
        if (object && object->attrib == kEnemy) m_enemies.add<DungeonHeroCell>(troop);
    }
    m_rewards.clear();
    for (int stars = 1; stars <= 3; ++stars)
        m_rewards.add<PVERewardCell>(stage, stars);
    // showLock uses the row without a test, so it may only be registered after the check at the
    // top.
    follow(*this, [this] { showLock(); }); // the castle may rise meanwhile
}

bool PVEAttackInfoUI::isNextAfterWon() const
{
    // The first section of a chapter has nothing before it to win. Section 4 asks for the one-star
    // box of section 3.
    return data.section <= 1 || PVEManager::singleton().getBoxState(data.chapter, data.section - 1, 1);
}

void PVEAttackInfoUI::showLock()
{
    const auto* row = findRow(data);
    const bool isHighEnough = PVEManager::singleton().getIsUnLockLvBySectionID(data.chapter, data.section);
    const bool isOpen = isHighEnough && isNextAfterWon();
    ui.gray("m_pBtnAttack", !isOpen);
    ui.show("m_pPanelPower", isOpen);
    ui.show("m_pTextUnlockTip", !isOpen);
    ui.text("m_pTextTroops", own, getFormatCount(row->ClientPower));
    // If both conditions fail, the level is named first; the section before is only named once the
    // level is high enough.
    if (!isHighEnough)
        ui.text("m_pTextUnlockTip", "pve_stage_text_4", row->UnlockLV);
    else if (!isOpen)
        ui.text("m_pTextUnlockTip", "pve_stage_text_5", data.chapter, data.section - 1);
}

void PVEAttackInfoUI::onClickAttack()
{
    const auto* row = findRow(data);
    if (!row) return;
    // The same tests in the same order as in showLock, so the tip agrees with the hint in the
    // window.
    if (!PVEManager::singleton().getIsUnLockLvBySectionID(data.chapter, data.section))
        return CSystemTip::showTid("pve_stage_text_4", row->UnlockLV);
    if (!isNextAfterWon()) return CSystemTip::showTid("pve_stage_text_5", data.chapter, data.section - 1);
    LogicBattle::singleton().preparePEVBattle(
        data.chapter, data.section, [](int chapter, int section, int stars) {
            PVEManager::singleton().refreshChapterInfo(chapter, section, stars);
        });
}

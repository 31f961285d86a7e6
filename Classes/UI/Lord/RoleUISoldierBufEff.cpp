/*
 * Lists the player's kinds of soldiers with their number and the bonus that their barracks give.
 * updateInfo gathers one SSoldierBonus per kind and refills the list, whose cells turn the effect
 * id into text. It runs through follow, set up in bindController.
 */
#include "UI/Lord/RoleUISoldierBufEff.h"

#include "Base/Format.h"
#include "Config/Buff.h"
#include "Config/Building.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/Follow.h"

void RoleUISoldierBufEffCell::show(const SSoldierBonus& bonus, int row)
{
    ui.show("m_pImgBg", bonus.isHad);
    ui.show("m_pImgHaveFlag", bonus.isHad);
    ui.show("Image_bg", row % 2);
    ui.text("m_pTextNum", own, FormateNumber(bonus.count));
    ui.text("m_pTextName", own, tr(bonus.nameId));
    // An effect of 0 marks barracks without a matching function; when no effect is found, the text
    // gets an empty value.
    const auto* effect = CBuffEffect::singleton().getBuffEffectData(bonus.effect);
    ui.text("m_pTextBuf", "lord_info_soldier_eff_num_plus", effect ? effect->getValueString() : "");
}

void RoleUISoldierBufEff::bindController()
{
    ui.localise("m_pTextNum", "m_pTextName", "m_pTextEffAdd", "m_pTextTitle");
    follow(*this, [this] { updateInfo(); });
}

void RoleUISoldierBufEff::updateInfo()
{
    std::vector<int> soldiers;
    std::vector<SSoldierBonus> bonuses;
    LogicNewSoldier::getValidHeighestLvSoldiers(soldiers);
    for (const int soldier : soldiers) {
        // The way leads from soldier to type to barracks, and the highest level of those barracks
        // decides the bonus. The count is for the whole type, not just for the soldier named.
        const int type = LogicNewSoldier::getSoldierType(soldier),
                  barracks = LogicNewSoldier::getBuildingTypeBySoldierType(type);
        const auto* function = CBuildingFunctionConfig::singleton().getSoldierFunction(
            barracks, CBuildingDataManager::singleton().getHighestLvl(barracks));
        const int64_t count = LogicNewSoldier::singleton().getSoldierNumByType(type);
        bonuses.push_back(
            {.isHad = count > 0,
             .count = count,
             .nameId = LogicNewSoldier::getSoldierConfigById(soldier)->Name,
             .effect = function ? function->soldier_effect : 0});
    }
    refill<RoleUISoldierBufEffCell>(m_bonuses, bonuses);
}

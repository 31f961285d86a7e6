#include "UI/Soldier/CSoldierInfoUI.h"

#include "Config/MarkupText.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Soldier/CFariyProduceUI.h"
#include "UI/Soldier/SoldierCells.h"

void CSoldierSkillList::show(int id)
{
    const auto* skill = Soldiers_skillXml::singleton().getCellByKey(id);
    if (!skill) return;
    ui.text("m_pTextSkillName", own, tr(skill->SkillName));
    growWithText(*this, "m_pTextSkillDes", fillMarkup("soldier_info_skill_desc", {soldierSkillText(id)}));
    CSoldierSkillIconCell::showIn(ui.find(Name<>("m_pPanelSkillIcon")), id);
}

void CSoldierInfoUI::bindController()
{
    ui.localise(
        "m_pTextTitle", "Text_Skill", "Text_Dismiss", "Text_Attack", "Text_Defend", "Text_Speed",
        "Text_Health", "Text_Range", "Text_Power", "Text_Food", "Text_Load");
    ui.click("m_pButtonLeft", [this] { initData(neighbour(-1)); });
    ui.click("m_pButtonRight", [this] { initData(neighbour(1)); });
    ui.click("m_pButtonDismiss", [this] { CFariyProduceUI::dismissSoldier(m_soldier); });
}

int CSoldierInfoUI::neighbour(int step) const
{
    std::vector<int> levels;
    LogicNewSoldier::getSoldierVectorByType(LogicNewSoldier::getSoldierType(m_soldier), levels);
    const auto place = std::ranges::find(levels, m_soldier) - levels.begin() + step;
    return place >= 0 && place < std::ssize(levels) ? levels[size_t(place)] : 0;
}

void CSoldierInfoUI::initData(const int& id)
{
    const auto* row = LogicNewSoldier::getSoldierConfigById(id);
    if (!row) return;
    m_soldier = id;
    ui.show("m_pButtonLeft", neighbour(-1));
    ui.show("m_pButtonRight", neighbour(1));
    ui.text("m_pTextName", own, tr(row->Name));
    ui.text("m_pTextDesc", own, tr(row->ArmInfo));
    showSoldierFigure(ui, "m_pSpriteSoldier", *row);
    ui.image("m_pImageType", LogicNewSoldier::getSoldierTypeIconPath(row->Icon_Type));
    const std::pair<const char*, double> values[] = {
        {"m_pTextAttack", row->ATK},  {"m_pTextDefend", row->DEF},       {"m_pTextHealth", row->HP},
        {"m_pTextLoad", row->Load},   {"m_pTextFood", row->OneConsumeC}, {"m_pTextSpeed", row->March_Speed},
        {"m_pTextPower", row->Power}, {"m_pTextRange", row->Range},
    };
    for (const auto& [name, value] : values)
        ui.text(name, own, value < 1000 ? TextValue(value) : TextValue(getFormatCount(int64_t(value))));
    m_skills.fill<CSoldierSkillList>(skillsOf(*row));
}

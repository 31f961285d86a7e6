/*
 * Lists, for each hero id handed to the dialog, the first skill of that hero, one cell each.
 */
#include "UI/March/CHeroMarchSkillUI.h"

#include "Config/MarkupText.h"
#include "Logic/Hero/HeroDataManager.h"
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Foundation/Texts/FilledText.h"

void CHeroMarchSkillList::show(int id, int level)
{
    const auto* skill = HeroSkillConfig::singleton().getSkillInfo(id);
    // An empty level list must stop here, because the description below reads its last entry.
    if (!skill || skill->levels.empty()) return;
    ui.text("m_pTextSkillName", skill->Name);
    ui.image("m_pImageIcon", skill->Icon);
    ui.text("m_pTextLevel", own, level);
    growWithText(
        *this, "m_pTextSkillDes",
        fillMarkup("hero_march_skill_cell_desc", {skill->levels.back().getInfoText()}));
}

void CHeroMarchSkillUI::initControls()
{
    // Cleared first so that a second run doesn't add the cells twice.
    m_skills.clear();
    for (const int id : data) {
        const auto* hero = HeroDataManager::singleton().getHeroInfoByID(id);
        const auto skills = hero ? hero->skills() : std::vector<NumberValue>();
        // Unknown heroes and those without skills get no cell. The skill's id and value become the
        // cell's id and level.
        if (!skills.empty()) m_skills.add<CHeroMarchSkillList>(int(skills[0].id), int(skills[0].value));
    }
}

#include "UI/Hero/HeroIntroductionUI.h"

#include "App/CSystemEnvironment.h"
#include "Config/MarkupText.h"
#include "Logic/CSpineModel.h"
#include "Logic/Hero/HeroDataManager.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Foundation/Texts/WrappedText.h"

static const ClientHeroInfo* ownHero(int id)
{
    return HeroDataManager::singleton().getHeroInfoByID(id);
}

// Cells

void HeroIntroductionCell1::show(const char* styleId, const std::string& text)
{
    growWithText(*this, "m_pTextTip", fillMarkup(styleId, {text}));
}

void HeroIntroductionCell2::show(int id)
{
    const auto* skill = HeroSkillConfig::singleton().getSkillInfo(id);
    if (!skill || skill->levels.empty()) return;
    const auto& highest = skill->levels.back();
    ui.image("m_pImgSkill", skill->Icon);
    ui.text("m_pTextSkill_lv", own, highest.LV);
    ui.text("m_pSkillName", own, tr(highest.Info), highest.LV);
    growWithText(
        *this, "m_pTextSkillDes", fillMarkup("hero_introduction_skill_des", {highest.getInfoText()}));
}

void HeroSkillInfoCell::show(const Level& level, int row)
{
    ui.show("m_pPanelCur", level.isCurrent);
    ui.show("m_pImage_bg1", row % 2 == 0);
    ui.text("m_pTextLevel", own, level.star);
    ui.text("m_pTextPower", own, level.power);
    growWithText(*this, "m_pTextTip", fillMarkup("hero_skill_info_cell_des", {level.text}));
}

// Who he is

void HeroIntroductionUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextArmyType");
    ui.text("m_pTextHeroPowerLv", "hero_introduction_hero_power_lv", tr("hero_power_num"));
    ui.click("m_pImgArmyType_1", [this] {
        if (const auto* hero = ownHero(data))
            addWidgetTipDlg(this, "m_pImgArmyType_1", hero->getArmyTypeName(), TipSide::FarBelow, 10);
    });
}

void HeroIntroductionUI::addTextDes(const char* titleId, const char* styleId, const std::string& text)
{
    m_lines.add<HeroIntroductionCell3>(titleId);
    m_lines.add<HeroIntroductionCell1>(styleId, text);
}

void HeroIntroductionUI::initData(const int& id)
{
    const auto* hero = ownHero(id);
    if (!hero) return;
    ui.image("m_pImgIconBg", hero->quality().image);
    ui.image("m_pImgIcon", hero->config.IconSmall);
    ui.text("m_pTextHeroName", own, hero->getNameText());
    ui.image("m_pImgArmyType_1", hero->getArmyTypeIcon());
    for (int mark = 1; mark <= kStrengths; ++mark)
        ui.show(numbered("img_hero_power_lv_%d", mark), mark <= hero->config.Strong);
    m_lines.clear();
    addTextDes("hero_intro_src_title", "hero_intro_text_style", hero->getSourceText());
    m_lines.add<HeroIntroductionCell3>("hero_intro_skill_title");
    for (const auto& skill : hero->skills())
        m_lines.add<HeroIntroductionCell2>(skill.id);
    addTextDes("hero_intro_desc_title", "hero_intro_text", hero->getDescText());
    addTextDes("hero_intro_info_title", "hero_intro_text", hero->getInfoText());
    m_panel.fit();
}

// A skill

void HeroSkillInfoUI::bindController()
{
    ui.localise("m_pTextSkillTitle", "m_pTextTitle_1", "m_pTextTitle_2", "m_pTextTitle_3");
}

void HeroSkillInfoUI::initData(const SHeroSkill& shown)
{
    constexpr int kHighest = 30, kSkills = 4; // a star raises one of a hero's skills, each in its turn
    const auto* skill = HeroSkillConfig::singleton().getSkillInfo(shown.id);
    if (!skill) return;
    ui.show("m_panelLock", shown.level < 1);
    ui.show("m_pPane_lv", shown.level > 0);
    ui.text("m_pTextSkill_lv", own, shown.level);
    ui.image("m_pImgSkill", skill->Icon);
    if (const auto* now = HeroSkillConfig::singleton().getSkillLvInfo(shown.id, std::max(1, shown.level)))
        ui.text(
            "m_pTextName", shown.level > 0 ? own : Tid("hero_skill_info_name"), tr(now->Info), shown.level);
    ui.text("m_pTextSkillAttributes", "hero_skill_not_learned");
    std::vector<HeroSkillInfoCell::Level> levels;
    for (int number = 1; number <= kHighest; ++number) {
        const auto* level = HeroSkillConfig::singleton().getSkillLvInfo(shown.id, number);
        if (!level) continue;
        const bool isCurrent = number == shown.level;
        if (Text* gains = isCurrent ? ui.find(Name<Text>("m_pTextSkillAttributes")) : nullptr)
            showText(*gains, fillMarkup("hero_plain_value", {level->getSimpleInfoText(true)}));
        levels.push_back(
            {.star = shown.position + kSkills * number - kSkills + 1,
             .power = level->Power,
             .text = level->getSimpleInfoText(false),
             .isCurrent = isCurrent});
    }
    m_levels.fill<HeroSkillInfoCell>(levels);
}

// He joins

void HeroShowUI::bindController()
{
    ui.localise("m_pTextOK", "m_pTextTitle");
    ui.click("m_pBtnOK", [this] { closeUI(); });
}

void HeroShowUI::initData(const int& id)
{
    const auto* hero = ownHero(id);
    if (!hero) return;
    ui.text("m_pTextHeroName", own, hero->getNameText());
    ui.image("m_pImgSoldierType1", hero->getArmyTypeIcon());
    ui.text("m_pTextDes", own, hero->getDescText());
    if (Node* holder = ui.find(Name<>("m_pNodeHero"))) {
        holder->removeAllChildren();
        Ref<Node> model = CSpineModel::createModel(hero->config.IconBody);
        holder->addChild(model ? model : Ref<Node>(makeFigure(hero->config.Iconhalf, 384)));
    }
    HeroDataManager::singleton().playHeroSound(id);
}

void HeroLegendUI::initData(const int& id)
{
    const auto* hero = ownHero(id);
    Text* story = hero ? ui.find(Name<Text>("m_pTextDes")) : nullptr;
    if (story) showText(*story, fillMarkup("hero_plain_value", {hero->getInfoText()}));
}

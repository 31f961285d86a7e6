#include "UI/Science/CScienceMainUI.h"

#include "Config/Research.h"
#include "Config/Text.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/EffectSum.h"
#include "Logic/League/CLeagueTechManager.h"
#include "Logic/Science/CScienceManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/Science/CScienceInfoUI.h"
#include "UI/Science/ScienceTreeSkill.h"

static constexpr struct {
    const char *button, *label;
} kBranches[] = {
    {"m_pBtnRes", "m_pTextBtnRes"}, {"m_pBtnLogistics", "m_pTextBtnLogistics"},
    {"m_pBtnDef", "m_pTextBtnDef"}, {"m_pBtnMilitary", "m_pTextBtnMilitary"},
    {"m_pBtnArt", "m_pTextBtnArt"}, {"m_pBtnFormation", "m_pTextBtnFormation"},
};

void CScienceMainUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextSpeed", "m_pTextEmpty");
    for (int type = 0; type < int(std::size(kBranches)); ++type) {
        ui.localise(kBranches[type].label);
        ui.click(kBranches[type].button, [type] {
            CScienceInfoUI::open(0);
            if (auto* tree = CScienceInfoUI::_getDialog()) tree->onClickScienceType(type);
        });
    }
    ui.click("m_pBtnSpeed", [] {
        if (const int running = sciences().getAllScienceInfo()->runningId)
            ScienceTreeSkill_First::open(running);
    });
    listen(sciences().changed, [this] { updateSkill(); });
}

void CScienceMainUI::initControls()
{
    follow(*this, [this] {
        ui.text("m_pTextInfo", own, CBuildingDataManager::singleton().getHighestLvl(kAcademy));
        showBranchLocks(ui);
        ui.show("m_pTextEmpty", !sciences().isResearchScienceNow());
    });
    updateSkill();
}

void CScienceMainUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    const auto* next =
        name == "next" ? ScienceConfig::singleton().getScienceInfoByScienceId(findNextResearch()) : nullptr;
    IUniqueDialog::getWidgetAsync(next ? kBranches[next->Type - 1].button : name, found);
}

void CScienceMainUI::updateSkill()
{
    const int running = sciences().isResearchScienceNow() ? sciences().getAllScienceInfo()->runningId : 0;
    const auto* row = ScienceConfig::singleton().getScienceInfoByScienceId(running);
    ui.show("m_pCurStudy", row);
    if (m_shining)
        if (Node* holder = ui.find(Name<>(numbered("m_pNodeEff_%d", m_shining)))) holder->removeAllChildren();
    m_shining = row ? row->Type : 0;
    if (!row) return;
    ui.image("m_pImgSkill", row->icon);
    ui.text("m_pTextStudySkillName", own, tr(row->Tid));
    ui.effect(numbered("m_pNodeEff_%d", m_shining), 1222);
    m_job.follow([] { return sciences().job(); }, {});
}

// Its levels

void ScienceUpgradTipCell::show(const SScienceLevel& level, int row)
{
    ui.show("Image_bg", row % 2 == 0);
    ui.show("m_pPanelCur", level.isCurrent);
    ui.text("m_pTextLv", own, level.level);
    ui.text("m_pTextTip", own, level.bonus);
    ui.show("m_pTextRetAdd", level.power);
    ui.text("m_pTextRetAdd", own, level.power);
}

void ScienceUpgradTipUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextLv", "m_pTextUpRet", "m_pTextUpRetAdd");
}

static std::string bonusOf(int effect)
{
    EffectSum sum;
    sum.add(effect);
    const auto lines = sum.lines();
    return lines.empty() ? "–" : lines[0].value;
}

static std::string withPresentBonus(const std::string& text, const std::vector<SScienceLevel>& levels)
{
    const auto present = std::ranges::find(levels, true, &SScienceLevel::isCurrent);
    return present == levels.end() ? text : text + ' ' + present->bonus;
}

void ScienceUpgradTipUI::initData(const SScienceKey& key)
{
    ui.show("m_pTextUpRetAdd", !key.isOfLeague);
    if (key.isOfLeague) return showLeagueTech(key.id);
    const auto* science = ScienceConfig::singleton().getScienceInfoByScienceId(key.id);
    if (!science) return;
    const int current = sciences().getScienceLvBySkillByID(key.id);
    ui.image("m_pImgSkill", science->icon);
    ui.text("m_pTextSkill", "science_info_text_00", tr(science->Tid), current);
    std::vector<SScienceLevel> levels;
    for (const auto& [number, level] : science->levels)
        levels.push_back(
            {number, level.Power, sciences().getLordSkillAddValue(science->Type - 1, key.id, number),
             number == current});
    const std::string text = describeResearch(*science);
    ui.text("m_pTextSkillAttributes", own, science->LordSkil > 0 ? text : withPresentBonus(text, levels));
    m_levels.fill<ScienceUpgradTipCell>(levels);
}

void ScienceUpgradTipUI::showLeagueTech(int id)
{
    const auto* tech = CLeagueTechManager::singleton().getTech(id);
    const auto* all = lookUp(CLeagueTechConfig::singleton().getMapTechInfo(), id);
    if (!tech || !all) return;
    ui.image("m_pImgSkill", tech->Icon);
    ui.text("m_pTextSkill", "science_info_text_00", tr(tech->Tid), tech->Lv);
    std::vector<SScienceLevel> levels;
    for (const auto& [number, level] : *all)
        if (number) levels.push_back({number, 0, bonusOf(level.EffectID), number == tech->Lv});
    ui.text("m_pTextSkillAttributes", own, withPresentBonus(tr(tech->Info), levels));
    m_levels.fill<ScienceUpgradTipCell>(levels);
}

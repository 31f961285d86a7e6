#include "UI/Lord/CLordSkillUseUI.h"

#include "Base/Format.h"
#include "Config/Client.h"
#include "Config/MarkupText.h"
#include "Logic/Lord/LogicLordSkill.h"
#include "Logic/PlayerUser.h"
#include "Logic/Task/PlotTaskManager.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Texts/WrappedText.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/Lord/CLordSkillUI.h"
#include "UI/MainUI/HudButtons.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapWays.h"

// One of them

void CLordSkillUseCell::show(int skill)
{
    m_skill = skill;
    const auto* row = skills().shownLevel(skill);
    if (!row) return;
    const bool isLearnt = skills().getSkillLevel(skill) > 0;
    ui.text("Name", own, LogicLordSkill::isLeaderSkill(skill) ? tr("leader_skill_text1") : tr(row->Tid));
    ui.image("Icon", row->icon);
    ui.show("Lock", !isLearnt);
    ui.gray("Icon", !isLearnt);
    ui.show("img_lv_bg", row->Subscript > 0);
    if (row->Subscript > 0) setSoldierLevelImage(ui.find(Name<Sprite>("sp_lv")), row->Subscript);
    playUseState();
    if (isLearnt) return;
    const int level = skills().getSkillUnlockLevel(skill);
    const bool isOfCastle = LogicLordSkill::rowOf(skill)->LordSkillType == LogicLordSkill::kOfCastle;
    const bool isTooLow = !isOfCastle && GetMainPlayer()->getValue(kAttrLordLevel) < level;
    ui.show("Time");
    if (isOfCastle)
        ui.text("Time", "lord_skill_use_12", std::max(0, level - LogicLordSkill::kCastleBeforeGlory));
    else if (isTooLow)
        ui.text("Time", "lord_skill_use_8", level);
    else
        ui.text("Time", "lord_skill_use_11");
}

void CLordSkillUseCell::playUseState() // works, then rests, then is ready
{
    const int64_t works = skills().effectLeft(m_skill), rests = skills().coolDownLeft(m_skill);
    ui.show("Time", works || rests);
    ui.show("State", works || rests);
    ui.show("m_pEffectNode", works);
    if (!works && !rests) return;
    if (works) glow();
    ui.text("State", works ? "lord_skill_use_5" : "lord_skill_use_4");
    ui.countdown("Time", works ? "lord_skill_use_7" : "lord_skill_use_6", works ? works : rests, [this] {
        playUseState();
    });
}

void CLordSkillUseCell::glow()
{
    constexpr int kGlow = 8143;
    ui.show("m_pEffectNode");
    ui.effect("m_pEffectNode", kGlow);
}

void useLordSkill(int skill)
{
    using enum LogicLordSkill::WhyNot;
    switch (skills().whyNotUse(skill)) {
    case Nothing: skills().requestUseSkill(skill); break;
    case NoneHurt: CSystemTip::showTid("lord_skill_tips_31_no"); break;
    case NoTraps: CSystemTip::showTid("lord_skill_tips_26_no"); break;
    case AlwaysWorks: CSystemTip::showTid("leader_skill_text3"); break;
    case TooDear: {
        const auto cost = skills().costOf(skill);
        CMessageBoxMgr::singleton().buyResource(cost.id, cost.value - GetMainPlayer()->getValue(cost.id));
        break;
    }
    default: CSystemTip::showTid("lord_skill_rests");
    }
}

// All of them

void CLordSkillUseUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pText_1", "m_pText_2", "m_pGoBtn");
    ui.click("m_pUseBtn", [this] { onUseClick(); });
    ui.click("m_pGoBtn", [this] { onGoClick(); });
    follow(*this, [this] { update(); });
    const auto showHelp = [this](const CMSG_LORD_SKILL_USE_ACTIVE_RETURN& used) {
        constexpr int kSeesFar = 110, kStopsMarches = 130; // they help on the map
        if (used.skillId != kSeesFar && used.skillId != kStopsMarches) return;
        if (KingdomMapView::singleton().isOpen() || !goToMap()) closeUI();
    };
    listen(skills().skillUsed, whileThere(showHelp));
    listen(skills().skillsChanged, [this] {
        if (const ListView* list = m_skills.view())
            for (Widget* item : list->getItems())
                if (auto* cell = dynamic_cast<CLordSkillUseCell*>(item)) cell->show(cell->skill());
    });
}

void CLordSkillUseUI::onTableChange(int page)
{
    const auto all = skills().getUsableSkills(page + 1);
    m_skills.clear();
    for (const int skill : all)
        if (auto* cell = m_skills.add<CLordSkillUseCell>(skill))
            cell->setClickFunction([this, skill](Widget&) { choose(skill); });
    choose(all.empty() ? 0 : all.front());
}

void CLordSkillUseUI::choose(int skill)
{
    m_skill = skill;
    m_isTold = false;
    if (const ListView* list = m_skills.view())
        for (Widget* item : list->getItems())
            if (auto* cell = dynamic_cast<CLordSkillUseCell*>(item))
                cell->setSelected(cell->skill() == skill);
    update();
}

void CLordSkillUseUI::update()
{
    const auto* row = skills().shownLevel(m_skill);
    const int level = skills().getSkillLevel(m_skill);
    ui.show("m_pDesc", row);
    ui.show("m_pGoBtn", row && !level);
    ui.show("m_pUseBtn", row && level);
    if (!row) return;
    const bool isLeader = LogicLordSkill::isLeaderSkill(m_skill);
    const std::string does = LogicLordSkill::getSkillDesc(m_skill, level, "honor_skill_text_info_color");
    if (Text* text = ui.find(Name<Text>("m_pDesc")))
        showText(
            *text,
            fillMarkup("lord_skill_use_10", {isLeader ? tr("leader_skill_text1") : tr(row->Tid), does}));
    const auto cost = skills().costOf(m_skill);
    const bool isEnough = GetMainPlayer()->getValue(cost.id) >= cost.value;
    ui.show("m_pimgItem", cost.value);
    ui.show("m_pTextItemnum", cost.value);
    if (const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(cost.id))
        ui.image("m_pimgItem", icon->Icon);
    ui.text(
        "m_pTextItemnum", isEnough ? "lord_skill_main_btn_3_1" : "lord_skill_main_btn_3_2",
        getFormatCount(cost.value));
    ui.text("m_pUseBtn", cost.value ? "" : isLeader ? "leader_skill_text5" : "lord_skill_main_btn_1");
    ui.allow("m_pUseBtn", !m_isTold && !skills().coolDownLeft(m_skill));
}

void CLordSkillUseUI::onUseClick()
{
    useLordSkill(m_skill);
    if (!LogicLordSkill::isLeaderSkill(m_skill)) return;
    m_isTold = true;
    if (CLordSkillUseCell* cell = cellOf(m_skill)) cell->glow();
    update();
}

CLordSkillUseCell* CLordSkillUseUI::cellOf(int skill) const
{
    if (const ListView* list = m_skills.view())
        for (Widget* item : list->getItems())
            if (auto* cell = dynamic_cast<CLordSkillUseCell*>(item); cell && cell->skill() == skill)
                return cell;
    return nullptr;
}

void CLordSkillUseUI::onGoClick() // where it is learnt
{
    constexpr int kCastlePlace = 1;
    const auto* row = LogicLordSkill::rowOf(m_skill);
    if (!row) return;
    const int skill = m_skill;
    closeUI();
    row->LordSkillType == LogicLordSkill::kOfCastle ? void(goToBuilding(kCastlePlace))
                                                    : CLordSkillUI::open(skill);
}

void CLordSkillUseUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    const int skill = std::atoi(name.c_str());
    CLordSkillUseCell* cell = skill ? cellOf(skill) : nullptr;
    if (!cell) return IUniqueDialog::getWidgetAsync(name, found);
    m_skills.scrollBy(-float(m_skills.size()));
    m_skills.scrollBy(float(*m_skills.view()->getIndex(cell)));
    found(cell);
}

static const Opener s_used([](ScreenOpeners& open) {
    open.listen(skills().skillUsed, [](const CMSG_LORD_SKILL_USE_ACTIVE_RETURN& used) {
        const std::string text = LogicLordSkill::getUseInfo(used);
        if (!text.empty()) CSystemTip::showInfo({.text = FilledText::plain(text)});
    });
});

static const HudButton s_skill(
    "m_pImgSkill", [] { return PlotTaskManager::singleton().isMainUIFunctionUnlock(4); },
    [] { CLordSkillUseUI::open({}); });

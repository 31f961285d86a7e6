#include "UI/League/CLeagueTechUI.h"

#include "Base/DateTime.h"
#include "Config/Buff.h"
#include "Config/Xml/League.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/ActivityMarkBoxPreviewUI.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Page.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/League/CLeagueDonateUI.h"
#include "UI/Science/CScienceMainUI.h"

// The cells

// Effects. The second one has an end: the sign next to the first, 7005, stays, and would cover the picture for good.
enum { kStudying = 7004, kStudied = 1035 };

void CLeagueStudyCell::bindController()
{
    ui.localise("m_pTextNow", "m_pTextAccelerate");
    for (const char* target : {"m_pPanel_Sure", "m_pButton_Accelerate"})
        ui.click(target, [] { CLeagueTechUI::openTech(techs().getStudyTechId()); });
}

void CLeagueStudyCell::show(const TechInfo* tech)
{
    ui.image("m_pImageTechicon_0", tech->Icon);
    ui.text("m_pTextName", own, tr(tech->Tid));
    const bool isStudied = techs().getStudyTechId() == tech->ID; // else it has just ended
    const int from = isStudied ? tech->Lv : tech->Lv - 1;
    ui.text("m_pTextLv_0", own, from, from + 1);
    ui.show("m_pButton_Accelerate", isStudied);
    if (!isStudied) return;
    showJob(ui, "m_pLoadingBarTime", "m_pTextConsuming", own, techs().job());
    ui.effect("m_pNodeEff_0", kStudying);
}

void CLeagueTechTypeCell::bindController()
{
    ui.click("m_pCell_0", [this] {
        if (auto* screen = CLeagueTechUI::_getDialog()) screen->onClickTechType(m_type);
    });
}

void CLeagueTechTypeCell::show(int type, bool isOpen)
{
    m_type = type;
    ui.text("m_pTextType_0", "guild_science_type_" + std::to_string(type));
    const auto& config = CLeagueTechConfig::singleton();
    if (techs().isOpen(type))
        ui.text(
            "m_pCellText_0", "guild_science_type_own", techs().getCurTotalLevByType(type),
            techs().getMaxTotalLevByType(type));
    else
        ui.text(
            "m_pCellText_0", "guild_science_type_lock", techs().getCurTotalLevByType(type - 1),
            config.getLimitByType(type), type - 1);
    ui.show("m_pCellText_0", techs().isOpen(type - 1)); // the next one that is closed says what it needs
    ui.show("m_pImageDrop_0", isOpen);
    ui.show("m_pImageIcon0", !isOpen);
}

void CLeagueTechCell::bindController()
{
    ui.click("Panel_0", [this] { CLeagueTechUI::openTech(m_tech); });
}

void CLeagueTechCell::show(const TechInfo* tech)
{
    m_tech = tech->ID;
    ui.image("m_pImageTechicon_0", tech->Icon);
    ui.gray("m_pImageTechicon_0", !techs().isOpen(tech->Type));
    ui.text("m_pTextName_0", own, tr(tech->Tid));
    const int most = CLeagueTechConfig::singleton().getTechMaxLevel(tech->ID);
    ui.text("m_pTextLv_0", own, tech->Lv, most);
    ui.percent("LoadingBar_1", tech->Lv, most);
    const bool isStudied = techs().getStudyTechId() == tech->ID;
    ui.show("m_pImageTimeBg_0", isStudied);
    ui.show("m_pPanelMax", !tech->next);
    ui.show("Panel_Resource", tech->next && !isStudied);
    const bool canPay = int64_t(leagues().getLeague().leagueMoney) >= tech->Resource.value;
    ui.text("Text_Number", canPay ? "guild_price" : "guild_need_unmet", getFormatCount(tech->Resource.value));
    if (!isStudied) return;
    showJob(ui, "LoadingBar_1", "m_pTextTime_0", own, techs().job());
    ui.effect("m_pNodeEff_0", kStudying);
}

// The screen

void CLeagueTechUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextDonate");
    ui.click("m_pButtonDonate", [] { showUniqueDialog<CLeagueDonateUI>(); });
    listen(techs().techsChanged, [this] { initUI(); });
    follow(*this, [this] { updateMoney(); });
    listen(leagues().moneyChanged, [this] { initUI(); });
    listen(leagues().left, [this] { closeUI(); });
    for (int type = 1; type <= 3 && techs().isOpen(type); ++type)
        m_openTypes = {type};
}

void CLeagueTechUI::initControls()
{
    askServer(*this, [] { leagues().onQueryLeagueMoneyRequest(); });
    initUI();
    addPage<CLeagueDonateDetailCell>(ui, "m_pPanelDailyReward");
}

void CLeagueTechUI::initUI()
{
    m_list.clear();
    const int studied = techs().getStudyTechId(), before = std::exchange(m_studied, studied),
              finished = before != studied ? before : 0;
    if (const auto* tech = techs().getTech(studied ? studied : finished)) {
        auto* panel = m_list.add<CLeagueStudyCell>(tech);
        if (panel && !studied)
            panel->ui.effect("m_pNodeEff_0", kStudied, [this] { initUI(); }); // then it goes
    }
    for (int type = 1; type <= 3; ++type) {
        const auto branch = techs().getTechsByType(type);
        if (branch.empty()) continue;
        m_list.add<CLeagueTechTypeCell>(type, m_openTypes.contains(type));
        if (!m_openTypes.contains(type)) continue;
        for (const TechInfo* tech : branch)
            if (auto* cell = m_list.add<CLeagueTechCell>(tech); cell && tech->ID == finished)
                cell->ui.effect("m_pNodeEff_0", kStudied);
    }
}

void CLeagueTechUI::updateMoney()
{
    ui.text("m_pTextMithril", own, getFormatCount(int64_t(leagues().getLeague().leagueMoney)));
    ui.text("m_pTextHonor", own, getFormatCount(GetMainPlayer()->getValue(kAttrHonour)));
    showBadge(ui, "m_pTextTipNum", techs().getTipNum());
}

void CLeagueTechUI::onClickTechType(int type)
{
    if (!m_openTypes.erase(type)) m_openTypes.insert(type);
    initUI();
}

void CLeagueTechUI::openTech(int techId)
{
    if (techs().getStudyTechTime(techId) > 0)
        showUniqueDialog<CLeagueTechDonate>(techId);
    else if (techs().getTech(techId))
        showUniqueDialog<CLeagueUpradeUI>(techId);
}

// The day's gifts

static const Opener s_dayBoxes([](ScreenOpeners&) { techs().waitsForBox = isStillThere; });

void CLeagueDonateDetailCell::bindController()
{
    ui.localise("Text_science_mithril");
}

void CLeagueDonateDetailCell::initController()
{
    follow(*this, [this] { update(); });
}

void CLeagueDonateDetailCell::update()
{
    const auto boxes = techs().getDailyRewards();
    std::vector<BoxLook> looks;
    for (const RewardStep& box : boxes.all()) {
        const auto* row = Daily_guild_rewardXml::singleton().getCellByKey(box.id);
        looks.push_back({row->BoxType, row->EffectID, true});
    }
    ui.text("m_pTextMithril", own, getFormatCount(techs().getDonateScore()));
    m_boxes.show(
        boxes, [](const RewardStep& box, const BoxLook&) { openBox(box); }, looks);
    const int64_t left = CLeagueTechManager::getNextRefreshTime();
    ui.show("m_pTextTimenum", left > 0);
    if (left > 0) ui.countdown("m_pTextTimenum", own, left, {});
}

void CLeagueDonateDetailCell::openBox(const RewardStep& box)
{
    const auto* row = Daily_guild_rewardXml::singleton().getCellByKey(box.id);
    if (!row) return;
    std::vector<NumberValue> resources;
    for (const auto& [kind, amount] : row->RewardNature)
        resources.push_back({int32_t(kind), int32_t(amount)});
    showUniqueDialog<ActivityMarkBoxPreviewUI>(
        {box,
         techs().getDonateScore(),
         [id = box.id] { techs().requestDailyTaskRewardByID(id); },
         {},
         resources,
         row->BoxName,
         row->BoxType});
}

// The next level

void CLeagueUpradeUI::bindController()
{
    ui.localise("m_pTextinfo", "m_pTextTips", "Text_6", "Text_7");
    ui.click("m_pButtonTime", [this] { techs().requestUpgrade(data); });
    listen(techs().techsChanged, [this] {
        if (techs().getStudyTechTime(data) > 0) closeUI(); // it has begun
    });
    ui.click("m_pButtonAdd", [] { showUniqueDialog<CLeagueDonateUI>(); });
    ui.click("m_pBtnInfo", [this] { ScienceUpgradTipUI::open({data, true}); });
    listen(leagues().left, [this] { closeUI(); });
    follow(*this, [this] { update(); });
}

void CLeagueUpradeUI::initData(const int&)
{
    update();
}

void CLeagueUpradeUI::update()
{
    const auto* tech = techs().getTech(data);
    if (!tech) return;
    showTech(ui, *tech);
    const auto* next = tech->next;
    ui.show("m_pLayerScienceup", next);
    ui.show("m_pLayerDonate", !next);
    if (!next) return ui.localise("m_pTextNote");
    const int64_t money = int64_t(leagues().getLeague().leagueMoney);
    ui.text("m_pTextNeed", own, getFormatCount(tech->Resource.value));
    ui.text(
        "m_pTextNow", money < tech->Resource.value ? "guild_scienceup_now_red" : "guild_scienceup_now",
        getFormatCount(money));
    ui.text("m_pTextContribution", own, FormateDateTime(unsigned(tech->Time)));
    for (size_t i = 0; i < 2; ++i) {
        const char* name = numbered("m_pTextPrevious_%d", int(i) + 1);
        const bool isNeeded = i < tech->Previous.size() && tech->Previous[i].id;
        ui.show(name, isNeeded);
        if (!isNeeded) continue;
        const PreviousTech& needed = tech->Previous[i];
        const auto* other = techs().getTech(needed.id);
        ui.text(
            name, techs().isMet(needed) ? "guild_scienceup_previous" : "guild_scienceup_previous_red",
            other ? tr(other->Tid) : "", needed.level);
    }
    using Upgrade = CLeagueTechManager::Upgrade;
    const Upgrade state = techs().checkUpgrade(data);
    ui.show("m_pTextTips", state == Upgrade::NoRight);
    ui.show("m_pButtonTime", state != Upgrade::NoRight);
    ui.allow("m_pButtonTime", state == Upgrade::Possible);
    ui.text("m_pButtonTime", state == Upgrade::Busy ? "guild_scienceup_busy" : "guild_scienceup_start");
}

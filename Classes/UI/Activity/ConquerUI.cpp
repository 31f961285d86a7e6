#include "UI/Activity/ConquerUI.h"

#include "Config/Activity.h"
#include "Config/Building.h"
#include "Config/Xml/Unlock.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Task/PlotTaskManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/MainUI/HudButtons.h"

using State = CConquestEraManager::State;

static CConquestEraManager& eras()
{
    return CConquestEraManager::singleton();
}

static bool isSomethingLeft()
{
    const auto rows = Unlock_lvXml::singleton().getDataArr();
    const bool isAllUnlocked = std::ranges::all_of(
        rows, [](const auto* row) { return PlotTaskManager::singleton().isMainUIFunctionUnlock(row->ID); });
    return !eras().isGetAllReward() || !isAllUnlocked;
}

static const HudButton s_conquer("m_pLayerConquer", isSomethingLeft, [] { showUniqueDialog<ConquerUI>(); });
static const HudBadge s_conquestRewards("m_pTextConquerTip", [] {
    return int(eras().isHaveCanGetRewardTip());
});

void ConquerActivityTitleCell::show(int era)
{
    const auto* row = EraXml::singleton().getHeadByKey(era);
    if (!row) return;
    const int days = eras().getDaysLeft(era);
    ui.text(
        "m_pTextTitle", days ? "conquer_activity_cell_title_gray" : "conquer_activity_cell_title",
        tr(row->ChapterName));
    if (days)
        ui.text("m_pTextTip", "era_ui_text2", days);
    else
        ui.text(
            "m_pTextTip",
            era == eras().getCurrentEra() ? "conquer_activity_enable_tip" : "conquer_activity_opened_tip");
    ui.gray("panel_bg", days);
}

void ConquerActivityContentCell::show(const SEraStep& step)
{
    const bool isLocked = eras().getDaysLeft(step.era);
    const auto* event = CActivityIconConfig::singleton().getActivityCfgInfo(unsigned(step.step->ID));
    ui.image("imageView_pic", step.step->Image);
    ui.show("m_pTextName", event);
    if (event) ui.text("m_pTextName", isLocked ? "era_ui_text3_gray" : "era_ui_text3", tr(event->NameTid));
    growWithText(*this, "m_pTextTip", *TextConfigManager::singleton().getConfig(step.step->Desc));
    ui.gray("panel_content", isLocked);
}

void ConquerActivityItemCell::bindController()
{
    ui.click("btn_get", [this] { eras().requestReward(m_step.era, m_step.step->ID); });
}

void ConquerActivityItemCell::show(const SEraStep& step)
{
    m_step = step;
    const State state = eras().getState(step.era, *step.step);
    showRewards(ui.find(Name<>("list_item")), toRewards(step.step->Reward), {.side = 88, .perLine = 4});
    ui.show("m_pTextGetTip", state == State::Locked);
    ui.text("m_pTextGetTip", "conquer_activity_item_locked");
    ui.show("btn_get", state != State::Locked);
    ui.allow("btn_get", state == State::Ready);
    if (state == State::CastleTooLow)
        ui.text("m_pTextBtntext", "conquer_btn_lock", tr("global_speak_unlock_tip", step.step->CityLv));
    else
        ui.text("m_pTextBtntext", state == State::Taken ? "mail_notice_btn_over" : "mail_notice_btn");
    ui.gray("list_item", state == State::Locked);
}

static int buildingOf(int function) // with whose first level it opens; 0: none
{
    static const std::map<int, int> kBuildings = {{5, 22}, {9, 58}, {3, 7}};
    return lookUp(kBuildings, function, 0);
}

static int castleOf(const Unlock_lvXml::Cell& function)
{
    const int building = buildingOf(function.ID);
    if (!building) return function.BuildLv;
    const auto* first = CBuildingLevelUpConfig::singleton().getBuildInfo(building, 1);
    return std::max(1, CBuildingLevelUpConfig::getBuildRequirelvlFromInfo(first, kCastle));
}

void ConquerUnlockCell::show(int function)
{
    const auto* row = Unlock_lvXml::singleton().getCellByKey(function);
    if (!row) return;
    const auto& plot = PlotTaskManager::singleton();
    const bool isOpen = plot.isMainUIFunctionUnlock(function);
    ui.text("m_pTextTitle", row->PowerName);
    ui.image("img_bg", row->BgImage);
    ui.show("img_light", isOpen);
    if (row->Chapter) {
        ui.text("m_pTextUnlock", "era_unlock_text3", row->Chapter);
        ui.text(
            "m_pTextUnlockTip", isOpen ? "conquer_unlock_5" : "conquer_unlock_4", plot.getUnlockChapterID(),
            row->Chapter);
    } else {
        const int castle = CBuildingDataManager::singleton().getHighestLvl(kCastle), needed = castleOf(*row);
        ui.text("m_pTextUnlock", buildingOf(row->ID) ? "era_unlock_text2" : "era_unlock_text1", needed);
        ui.show("m_pTextUnlock", needed > 0);
        ui.text(
            "m_pTextUnlockTip", castle >= needed ? "conquer_unlock_5" : "conquer_unlock_4", castle, needed);
    }
    growWithText(*this, "m_pTextDes", *TextConfigManager::singleton().getConfig(row->FuncDes));
}

void ConquerUI::bindController()
{
    ui.localise("m_pTextTitle");
    listen(eras().changed, [this] {
        showBadge(ui, "m_pTextNum_2", eras().isHaveCanGetRewardTip());
        m_tabs.current() == 1 ? fillEras() : showTab(m_tabs.current());
    });
    listen(PlotTaskManager::singleton().tasksChanged, [this] {
        if (m_tabs.current() == 0) fillFunctions();
    });
    showBadge(ui, "m_pTextNum_2", eras().isHaveCanGetRewardTip());
}

void ConquerUI::showTab(int tab)
{
    if (tab == 0) {
        const bool isFirst = !m_functions.size();
        fillFunctions();
        if (isFirst)
            m_functions.scrollBy(float(std::ranges::count_if( // to what is still closed
                Unlock_lvXml::singleton().getDataArr(), [](const auto* row) {
                    return row->Show && PlotTaskManager::singleton().isMainUIFunctionUnlock(row->ID);
                })));
    }
    if (tab != 1) return;
    m_eras.clear(); // it begins at the present age again
    fillEras();
}

void ConquerUI::fillFunctions()
{
    std::vector<const Unlock_lvXml::Cell*> rows;
    for (const auto* row : Unlock_lvXml::singleton().getDataArr())
        if (row->Show) rows.push_back(row);
    std::ranges::stable_sort(rows, {}, &Unlock_lvXml::Cell::BuildLv);
    Refill cells(m_functions);
    for (const auto* row : rows)
        cells.add<ConquerUnlockCell>(row->ID);
}

// It opens with the present age at the top, and stays where it is when a reward is taken.
void ConquerUI::fillEras()
{
    ListView* view = m_eras.view();
    if (!view) return;
    const bool isFirst = !m_eras.size();
    const Vec2 place = view->getOffset();
    const int current = eras().getCurrentEra();
    float above = 0;
    m_eras.clear();
    for (const auto* era : EraXml::singleton().getDataArr()) {
        if (era->ChapterID == current)
            for (const Widget* cell : view->getItems())
                above += cell->getContentSize().h + view->getItemMargin();
        m_eras.add<ConquerActivityTitleCell>(era->ChapterID);
        for (const auto* step : era->getDataArr()) {
            m_eras.add<ConquerActivityContentCell>(SEraStep{era->ChapterID, step});
            m_eras.add<ConquerActivityItemCell>(SEraStep{era->ChapterID, step});
        }
    }
    view->forceLayout();
    if (isFirst) view->jumpTo(ScrollEdge::Top);
    view->setOffset(isFirst ? view->getOffset() + Vec2{0, std::min(above, m_eras.hidden().after)} : place);
}

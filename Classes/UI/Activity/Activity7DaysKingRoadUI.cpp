/*
 * Draws the event from what road() knows and keeps just the chosen day and theme itself. A tab
 * leads through chooseDay() or chooseTheme() to refresh(), which fills the tabs, the tasks and the
 * last reward anew. Claims are sent as requests and change nothing here; the manager's signal
 * brings the next refresh(). The static objects tie the dialog to its main screen button, its
 * badge and its event number.
 */
#include "UI/Activity/Activity7DaysKingRoadUI.h"

#include "Base/Format.h"
#include "Config/Activity.h"
#include "Logic/Activity/Gifts/C7DayskingRoadActivityManager.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Activity/EventTasks.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/MainUI/HudButtons.h"

static C7DayskingRoadActivityManager& road()
{
    return C7DayskingRoadActivityManager::singleton();
}

static const HudButton s_road(
    "m_pLayerBtn_Day7Ac", [] { return road().getRound().isRunning(); },
    [] { showUniqueDialog<Activity7DaysKingRoadUI>(); });
static const HudBadge s_tips("m_pTextDay7AcTip", [] { return road().GetTatalCanClaimCount(); });

void ActivityRoadTab::bindController()
{
    ui.click("m_pDayBtn", [this] {
        // Without the copy, show() could replace the function while it is still running.
        const auto choose = m_choose; // it draws all tabs again
        choose();
    });
}

void ActivityRoadTab::show(const SRoadTab& tab)
{
    m_choose = tab.choose;
    ui.plain("m_pTextDay", tab.text);
    ui.show("m_pImgDayOn", tab.isChosen);
    ui.show("m_pLockIcon", tab.isLocked);
    showBadge(ui, "m_pDayTipNumLab", tab.tips);
}

void Activity7DaysKingRoadUI::bindController()
{
    ui.localise("m_pTextTaskDes", "m_pBtnText1");
    ui.click("m_pHelpBtn", [] { callHelpUI("imperial_info"); });
    ui.click("m_pBtnClaim", [this] { takeLastReward(); });
    listen(road().changed, [this] { refresh(); });
}

void Activity7DaysKingRoadUI::initControls()
{
    if (const auto* row =
            CActivityIconConfig::singleton().getActivityCfgInfo(road().GetKingRoadActivityID())) {
        ui.text("m_pTitleLab", row->NameTid);
        ui.image("m_pActivityImage", row->UIIcon);
    }
    refresh();
    if (m_day > road().GetActivityDay()) chooseDay(m_day); // says that it has not come yet
}

void Activity7DaysKingRoadUI::chooseDay(int day)
{
    // Returns before m_day changes, so the day on view stays.
    if (day > road().GetActivityDay()) return CSystemTip::showTid("imperial_info_days_tips", day);
    m_day = day;
    chooseTheme(0); // its first
}

void Activity7DaysKingRoadUI::chooseTheme(int theme)
{
    m_theme = theme;
    m_tasks.clear(); // of the others none stays in its place
    if (ListView* tasks = m_tasks.view()) tasks->jumpTo(ScrollEdge::Top);
    refresh();
}

void Activity7DaysKingRoadUI::refresh()
{
    const auto round = road().getRound();
    const auto* base = road().getBase();
    // updateLastReward() uses the base row without a check of its own, so this one must come
    // first.
    if (!round.isSeen() || !base) return closeAsOver(*this, round);
    showClock(ui, "m_pLeftTimeLab", round, [this] { refresh(); });

    std::vector<SRoadTab> days;
    // Days count from 1. With 7 days and the activity on its third, tabs 4 to 7 are locked but can
    // still be tapped, and chooseDay() then tells why nothing opens.
    for (int day = 1; day <= base->TaskDays; ++day)
        days.push_back(
            {tr("imperial_info_day", day), road().GetCanClaimCount(day), day > road().GetActivityDay(),
             day == m_day, [this, day] { chooseDay(day); }});
    m_days.fill<ActivityRoadTab>(days);

    std::vector<SRoadTab> themes;
    for (const auto& theme : road().GetDayThemeVector(m_day)) {
        // 0 stands for the day's first theme. It is settled before the tab is made, so that this
        // tab is marked as chosen and getTasks() gets a real number.
        if (!m_theme) m_theme = theme.id;
        themes.push_back(
            {tr(theme.nameTid), road().GetCanClaimCount(m_day, theme.id), false, theme.id == m_theme,
             [this, id = theme.id] { chooseTheme(id); }});
    }
    m_themes.fill<ActivityRoadTheme>(themes);

    std::vector<SEventTask> tasks;
    for (const auto& task : road().getTasks(m_day, m_theme))
        tasks.push_back(eventTask(*task.row, task.progress, task.isTaken, [id = task.row->Id] {
            road().request_KING_ROAD_REWARD(id);
        }));
    sortTasks(tasks);
    refillInPlace<EventTaskCell>(m_tasks, tasks);
    updateLastReward();
}

void Activity7DaysKingRoadUI::updateLastReward()
{
    const auto* base = road().getBase();
    const int done = road().GetCompletedTaskCount(), needed = base->Max_Score;
    // Counts the rows of the whole table, not those of the chosen day.
    const auto all = Imperial_taskXml::singleton().getDataArr().size();
    ui.text("m_pProgressLab", own, getFormatCount(done), getFormatCount(int64_t(all)));
    const bool isTaken = road().GetKingRoadBoolScoreAward();
    // Here the same count is measured against the needed score and capped by it: 45 done with 40
    // needed shows 40 of 40 and a full bar.
    ui.text(
        "m_pTextProgressScore", "event_progress", getFormatCount(std::min(done, needed)),
        getFormatCount(needed));
    ui.percent("m_pLoadingTask", std::min(done, needed), needed);
    showRewards(
        ui.find(Name<>("m_pPanelRewardItem")),
        {{RewardInfo::Item, base->Score_Reward.id, base->Score_Reward.count}}, {.side = 100, .perLine = 1});
    ui.show("m_pImageComplete", isTaken);
    ui.show("m_pBtnClaim", !isTaken);
    ui.gray("m_pBtnClaim", !road().isCanClaimTotal()); // a tap says what is missing
}

void Activity7DaysKingRoadUI::takeLastReward()
{
    if (!road().isCanClaimTotal()) return CSystemTip::showTid("imperial_target_info_4");
    road().request_KING_ROAD_SCORE_REWARD_REQUEST();
}

// An event number of 0 is turned down first, or it would match a road whose own number is 0.
static const EventScreen s_event(
    [](unsigned event) { return event && event == road().GetKingRoadActivityID(); },
    [](unsigned) { showUniqueDialog<Activity7DaysKingRoadUI>(); });

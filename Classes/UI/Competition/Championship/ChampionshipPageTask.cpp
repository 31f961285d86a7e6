/*
 * Shows the championship's tasks, by week on the page and for the whole season in a dialog of its
 * own. Both follow the data and refill lists of ChampionshipTaskCell, which works out lock,
 * progress and state for each quest. The same conditions that lock a task also decide where its
 * button leads: goTo() first sends the player to the league or the card that is lacking, and only
 * then to the task itself.
 */
#include "UI/Competition/Championship/ChampionshipPageTask.h"

#include "Base/Format.h"
#include "Logic/Activity/ChampionshipManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/MonthCardManager.h"
#include "UI/Activity/EventTasks.h"
#include "UI/Competition/Championship/ChampionshipUI.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Tips/CSystemTip.h"

// A task

static constexpr int kMonthCardTask = 101;

static bool needsCard(const Championship_taskXml::Cell& row)
{
    const auto& cards = MonthCardManager::singleton();
    return row.Type == kMonthCardTask && !cards.isHeld(cards.getMonthCardId());
}

static bool needsLeague(const Championship_taskXml::Cell& row)
{
    return row.NeedAlliance && !LeagueDataManager::singleton().getLeagueId();
}

// The first lack found is the one told: league, then card, then building. With a limit of 10 and a
// highest building of level 8 the task is locked and the text is filled with 10; a Limit.on of 0
// asks for no building.
static FilledText lockOf(const Championship_taskXml::Cell& row) // why it can't be done yet; none: it can
{
    if (needsLeague(row)) return "daily_tasks_limit_no_guild";
    if (needsCard(row)) return "championship_needs_card";
    const bool isLow =
        row.Limit.on > 0 && CBuildingDataManager::singleton().getHighestLvl(row.Limit.on) < row.Limit.value;
    if (!isLow) return {};
    return FilledText(row.TidLimit.empty() ? "pve_stage_text_4" : row.TidLimit, {row.Limit.value});
}

static void goTo(const Championship_taskXml::Cell& row)
{
    constexpr int kEventPage = 9; // a way
    const TaskTarget cards{.skipType = kEventPage, .skipValue = MonthCardManager::Gift};
    if (needsLeague(row))
        ScreenClasses::openOrTell("League");
    else if (!(needsCard(row) ? TaskRoute::go(cards, 0) : TaskRoute::go(targetOf(row), row.GuideID)))
        return;
    if (auto* tasks = ChampionshipChallengeUI::_getDialog()) tasks->closeUI();
    if (auto* screen = ChampionshipUI::_getDialog()) screen->closeUI();
}

// The subject's name is looked up by type and subtype, as in task_80_3. Without a subtype or such
// a text its place stays empty.
static TextInfo describeTask(const Championship_taskXml::Cell& row)
{
    const std::string subject = "task_" + std::to_string(row.Type) + "_" + std::to_string(row.SubType);
    const bool isNamed = row.SubType && TextConfigManager::singleton().hasConfig(subject);
    return FilledText(row.Info, {getFormatCount(row.Progress), row.Exp, isNamed ? tr(subject) : ""}).get();
}

void ChampionshipTaskCell::bindController()
{
    EventTaskCell::bindController();
    ui.localise("m_pTextOver");
}

void ChampionshipTaskCell::show(const ChampionshipQuestData& quest)
{
    const auto* row = Championship_taskXml::singleton().getCellByKey(int(quest.questId));
    if (!row) return;
    constexpr int kCountedByTimes = 80;
    const bool isDone = int(quest.finishCount) >= row->Num || ChampionshipManager::isFinished(quest);
    // A quest of week 0 runs through the whole season, any other only in its own week.
    const bool isRunning =
        season().isActive() && (!quest.week || int(quest.week) == season().getCurrentWeek());
    const bool byTimes = row->Type == kCountedByTimes;
    const FilledText lock = isDone ? FilledText() : lockOf(*row);
    // A finished task shows a full bar as 1 of 1. Type 80 counts completions, so 2 of 5 times
    // gives 2 of 5; the others show the progress within the current completion.
    SEventTask task{
        .title = lockedText(FilledText(row->Name).get(), bool(lock)),
        .progress = isDone ? 1
            : byTimes      ? quest.finishCount
                           : quest.progress,
        .target = isDone ? 1
            : byTimes    ? row->Num
                         : row->Progress,
        .rewards = {{RewardInfo::Attribute, kAttrChampionPoints, row->Exp}},
        .isTaken = isDone};
    // A task that needs a league has a way even without a SkipType, since goTo() leads to the
    // league first. The row is copied into the callback.
    if (row->SkipType || needsLeague(*row)) task.go = [row = *row] { goTo(row); };
    EventTaskCell::show(task);
    ui.show("m_pTextLock", bool(lock));
    ui.show("m_pTextDescription", !lock);
    ui.gray("m_pRewardPanel", bool(lock));
    ui.text("m_pTextLock", lockedText(lock.get()));
    ui.text("m_pTextDescription", describeTask(*row));
    ui.show("m_pTextProgress", !lock);
    // Cut to the number wanted, so that further completions don't show as 6 of 5.
    ui.text("m_pTextProgress", own, std::min(int(quest.finishCount), row->Num), row->Num);
    ui.show("m_pProgLab", !isDone);
    ui.show("m_pTextGoto", isRunning);
    ui.show("m_pTextOver", !isRunning);
    ui.gray("m_pGotoButton", !isRunning);
}

// A week

void ChampionshipPageTask::bindController()
{
    ui.localise("Text_sign", "Text_challenge");
    ui.click("m_pButtonPrev", [this] { turn(-1); });
    ui.click("m_pButtonNext", [this] { turn(1); });
    ui.click("m_pPanelSign", [this] { onButtonSign(); });
    ui.click("m_pButtonChallenge", [] { showUniqueDialog<ChampionshipChallengeUI>(); });
    static constexpr Name<> kFigure{"m_pNodeSpine"};
    if (Node* place = ui.find(kFigure)) place->addChild(makeFigure("people/hero_full_5.png", 250));
    follow(*this, [this] {
        // Only a new season chooses the week; other updates leave the player on the one he turned
        // to. The upper bound is at least 1, because std::clamp needs its bounds in order even
        // when there are no weeks yet.
        if (const int now = season().getCurrentSeasonID(); now != std::exchange(m_season, now))
            m_week = std::clamp(season().getCurrentWeek(), 1, std::max(1, season().getNumOfWeeks()));
        updateList();
        refreshSignBox();
    });
}

void ChampionshipPageTask::turn(int weeks)
{
    const int week = m_week + weeks;
    if (week < 1 || week > season().getNumOfWeeks()) return;
    m_week = week;
    updateList();
}

void ChampionshipPageTask::updateList()
{
    ui.show("m_pButtonPrev", m_week > 1);
    ui.show("m_pButtonNext", m_week < season().getNumOfWeeks());
    ui.text("m_pTextTitle", own, m_week);
    // A week to come can be turned to, but it shows the lock and its list stays empty.
    const bool isLocked = season().getCurrentWeek() < m_week;
    ui.show("m_pPanelLock", isLocked);
    ui.show("m_pPanelTask", !isLocked);
    ui.text("m_pTextLock", own, season().getCurrentWeek());
    // Points beyond the weekly maximum are not shown.
    const int64_t most = ChampionshipManager::getMaxWeekExp();
    ui.text(
        "m_pTextExp", own, getFormatCount(std::min(season().getWeekExp(m_week), most)), getFormatCount(most));
    refill<ChampionshipTaskCell>(
        m_tasks, isLocked ? std::vector<ChampionshipQuestData>() : season().getWeekTask(m_week));
    const auto [finished, all] = season().getSeasonProgress();
    ui.text("m_pTextProgress", own, finished, all);
}

void ChampionshipPageTask::refreshSignBox()
{
    ui.show("m_pPanelSignDone", season().isBoxSigned());
    ui.gray("m_pImageBox", !season().isAdvanceRewardEnable() || !season().isActive());
    ui.show("m_pEffectNodeTip", season().canSignBox());
}

// Tells the player why the box can't be signed, the missing pack first; only then is the request
// sent.
void ChampionshipPageTask::onButtonSign()
{
    if (!season().isAdvanceRewardEnable()) return CSystemTip::showTid("championship_task_sign_tips_1");
    if (season().isBoxSigned()) return CSystemTip::showTid("championship_task_sign_tips_2");
    season().requestGainExpReward();
}

// The season

void ChampionshipChallengeUI::bindController()
{
    follow(*this, [this] { updateList(); });
}

void ChampionshipChallengeUI::updateList()
{
    const auto [finished, all] = season().getSeasonProgress();
    ui.text("m_pTextTitle", own, finished, all);
    // Week 0 holds the tasks of the whole season.
    refill<ChampionshipTaskCell>(m_tasks, season().getWeekTask(0));
    ui.show("m_pTextEmpty", !all);
}

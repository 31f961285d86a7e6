/*
 * Shows an operation event with its clock, scores, boxes, sources of points and rank rewards. The
 * event's number is turned into m_type, and nearly everything is then looked up by that type.
 * initData() sets the page up and asks the server, while UpdatePageData() redraws from what the
 * manager holds, after a signal or a change of tab. For the boss event a separate message brings
 * the number of giants and the next time to ask.
 */
#include "UI/Activity/ActivityOperationUI.h"

#include "Base/Format.h"
#include "Config/Activity.h"
#include "Config/Xml/Boss.h"
#include "Config/Xml/Operation.h"
#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "UI/Activity/ActivityRandDetailUI.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Events/ActivityMarkBoxPreviewUI.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Rewards/RewardItems.h"

void ActivityOperationUI::bindController()
{
    ui.localise("Text_36", "m_pRankRewardTiplab");
    ui.click("m_pHelpBtn", [this] {
        const auto* camels = operations().getCamelRow();
        const std::string own = camels ? camels->tid_retrieve_pop_help : "retrieve_pop_help";
        callHelpUI(m_type == operations().kBoss ? "boss_pop_help" : own);
    });
    // New times start over with initData(), which also goes through askServer() again; new scores
    // only need a redraw.
    listen(operations().timesChanged, [this] { initData(data); });
    listen(operations().scoresChanged, [this] { UpdatePageData(); });
    listen(operations().bossInfoCame, [this](auto& m) { showBosses(m); });
}

void ActivityOperationUI::initControls()
{
    // Set before a tab is chosen, because the tabs' callback draws the page by m_type.
    m_type = operations().GetActivityType(data);
    m_tabs.choose(firstEventTab());
}

void ActivityOperationUI::initData(const unsigned& event)
{
    m_type = operations().GetActivityType(event);
    if (const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(event)) {
        ui.text("m_pTextTitle", row->NameTid);
        ui.image("m_pActivityImage", row->Image);
    }
    ui.hide("m_pActivityTipLab");
    // Drops the end awaited so far; showBosses() sets a new one when the boss event's reply comes.
    m_nextBosses = {};
    askServer(*this, [this] {
        operations().request_QUERY_OPERATION_ACTION(m_type);
        // The request goes out in any case, but only a running event shows that it waits for
        // scores or asks for bosses.
        if (!operations().IsOperationRuning(m_type)) return;
        ui.await<CMSG_SYNC_OPERATION_ACTION>("m_pScoreSrcListView");
        if (m_type == operations().kBoss) operations().requestBossInfo();
    });
    UpdatePageData();
}

static SEventTarget targetOf(int kind) // camels have their own words for it
{
    // The camels' row is tried first, then the general targets. A kind found in neither gives an
    // empty target, without even its marks.
    const auto marks = COperationActivityManager::getMarks(kind);
    const auto* camels = operations().getCamelRow();
    if (const auto* row = camels ? camels->getCellByKey(kind) : nullptr)
        return {row->Icon, row->NameTid, row->DescribeTid, marks};
    const auto* row = CActivityIconConfig::singleton().getActivityTargetCfgInfo(unsigned(kind));
    return row ? SEventTarget{row->Icon, row->NameTid, row->DescribeTid, marks} : SEventTarget{};
}

void ActivityOperationUI::UpdatePageData()
{
    const auto round = operations().getRound(m_type);
    if (!round.isSeen()) return closeAsOver(*this, round);
    showClock(ui, "m_pLeftTimeLab", round, [this] { initData(data); });
    updateLeagueScore();
    updateOwnScore();

    const auto boxes = operations().getMarkAwardInfo(m_type);
    showEventBoxes(m_steps, boxes);
    std::vector<SEventTarget> targets;
    for (const auto& point : operations().getPoints(m_type, COperationActivityManager::Side::Player)) {
        SEventTarget target = targetOf(point.kind);
        // The point's own value comes last, behind the marks that targetOf() put in.
        target.marks.push_back(point.value);
        targets.push_back(target);
    }
    m_sources.clear();
    fillTargets(m_sources, targets);

    fillMarks(m_marks, boxes);
    m_ranks.clear();
    // A band's second number is the first rank outside it, hence the 1 taken off: 4 and 11 mean
    // ranks 4 to 10.
    if (const auto* bands = Operation_rankXml::singleton().getHeadByKey(m_type))
        for (const auto* band : bands->getDataArr())
            m_ranks.add<AcitiviRankMarkOrRankUI>(
                rankRow(band->TopAward.first, band->TopAward.second - 1, toRewards(band->FixReward)));
}

void ActivityOperationUI::updateLeagueScore()
{
    const bool isInLeague = LeagueDataManager::singleton().isSelfInLeague();
    ui.show("m_pRankRewardTiplab", isInLeague);
    // The labels exist twice, numbered 1 and 2, and both sets have to be kept alike.
    for (const int page : {1, 2}) {
        ui.showNone(numbered("m_pGuildRankLab%d", page), isInLeague, "m_pScoreSrcListView"); // or its place
        if (!isInLeague) ui.text(numbered("m_pGuildScoreLab%d", page), "activity_act_rank_alliance_tips");
    }
    if (!isInLeague) return;
    const auto& league = operations().getLeagueScore(m_type);
    // The largest last rank of all bands: bands ending before 2, 4 and 11 give 10. It stays 0 if
    // the type has no bands.
    int last = 0; // place that is paid
    if (const auto* bands = Operation_rankXml::singleton().getHeadByKey(m_type))
        for (const auto* band : bands->getDataArr())
            last = std::max(last, band->TopAward.second - 1);
    const FilledText place =
        placeText({league.rank, league.score, league.rankMinScore, league.scoreGap, last});
    for (const int page : {1, 2}) {
        ui.showNone(numbered("m_pGuildScoreLab%d", page), true, "m_pScoreSrcListView");
        ui.text(numbered("m_pGuildScoreLab%d", page), "activity_league_score", getFormatCount(league.score));
        ui.text(numbered("m_pGuildRankLab%d", page), place.get());
    }
}

void ActivityOperationUI::updateOwnScore()
{
    const int64_t score = operations().getOwnScore(m_type);
    const auto boxes = operations().getMarkAwardInfo(m_type);
    // Null when no further mark is left, and then the closing text is shown. Otherwise the label
    // tells what is missing: 700 points and a mark at 1000 give 300.
    const auto* next = boxes.next();
    for (const int page : {1, 2}) {
        for (const char* label : {"m_pMyScoreLab%d", "m_pMyRankLab%d"})
            ui.showNone(numbered(label, page), true, "m_pScoreSrcListView");
        ui.text(numbered("m_pMyScoreLab%d", page), "activity_my_score", getFormatCount(score));
        if (next)
            ui.text(
                numbered("m_pMyRankLab%d", page), "activity_act_mark_no", getFormatCount(next->mark - score));
        else
            ui.text(numbered("m_pMyRankLab%d", page), "activity_act_mark_end");
    }
}

// How many giants there are, and when the next ones come
void ActivityOperationUI::showBosses(const CMSG_BOSS_INFO_RETURN& m)
{
    if (m_type != operations().kBoss) return; // he looks at another event by now
    // When the end comes the bosses are asked for again, and that reply sets the next end, so the
    // count renews itself while the page shows this event.
    m_nextBosses.await(m.endTime, [] { operations().requestBossInfo(); });
    ui.show("m_pActivityTipLab", m.endTime > 0);
    if (m.endTime <= 0) return;
    const auto* base = Boss_baseXml::singleton().getCellByIndex(0);
    // An end that has just passed counts as 0, never as a negative time.
    const int64_t left = std::max<int64_t>(0, m.endTime - SSTimer::getServerTime());
    ui.countdown("m_pActivityTipLab", "boss_num_text", left, {}, m.bossCount, base ? base->RefreshNum : 0);
}

// A negative type means that the event is no operation, so this page doesn't claim it. Type 0 is a
// valid one.
static const EventScreen s_operations(
    [](unsigned event) { return operations().GetActivityType(event) >= 0; },
    [](unsigned event) { showUniqueDialog<ActivityOperationUI>(event); });

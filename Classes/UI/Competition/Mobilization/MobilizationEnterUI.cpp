/*
 * Decides which of two pages an activity opens with and runs the one for a player whose league has
 * not joined. openMobilization asks the manager which page fits; the page here redraws from the
 * manager's state and, once an answer says that the league has joined, closes itself and goes
 * through openMobilization again. The buttons and the head are free functions, so that the task
 * page can draw them on its own controls. The static object at the end ties the activity's id to
 * this entrance.
 */
#include "UI/Competition/Mobilization/MobilizationEnterUI.h"

#include "Config/Activity.h"
#include "Config/Xml/Mobilization.h"
#include "Logic/Activity/Wars/CMobilizationManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Competition/Mobilization/MobilizationRankUI.h"
#include "UI/Competition/Mobilization/MobilizationRewardUI.h"
#include "UI/Competition/Mobilization/MobilizationRuleUI.h"
#include "UI/Competition/Mobilization/MobilizationTaskUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"

using MobilizationStage = CMobilizationManager::Stage;

void openMobilization()
{
    if (mobilization().hasJoined())
        showUniqueDialog<MobilizationTaskUI>();
    else
        showUniqueDialog<MobilizationEnterUI>();
}

void bindMobilizationButtons(Controls& ui)
{
    ui.localise("Text_Rule", "Text_Rank", "Text_Reward");
    ui.click("m_pButtonRule", [] { showUniqueDialog<MobilizationRuleUI>(); });
    ui.click("m_pButtonRank", [] { showUniqueDialog<MobilizationRankUI>(); });
    ui.click("m_pButtonReward", [] { showUniqueDialog<MobilizationRewardUI>(); });
}

void showMobilizationHead(Controls& ui, Tid clock, int64_t end)
{
    // Without a row for the activity the title keeps what it showed before; clock and badge are
    // still set.
    if (const auto* row =
            CActivityIconConfig::singleton().getActivityCfgInfo(mobilization().getMobilizationActionID()))
        ui.text("m_pTextTitle", own, tr(row->NameTid));
    // The countdown takes the seconds that remain, not a point in time: an end of 1000 at server
    // time 940 gives 60.
    ui.countdown("m_pTextTime", clock, end - SSTimer::getServerTime(), {});
    showBadge(ui, "m_pTextTipNum", mobilization().isRewardNeedGet());
}

void MobilizationConditionCell::show(int members)
{
    const auto& league = LeagueDataManager::singleton();
    // Members whose rank number is 0 or less are left out of the count.
    const auto count = std::ranges::count_if(league.getMembers(), [](const auto& member) {
        return LeagueDataManager::getRankNumber(member.second.memberRank) > 0;
    });
    // The league is checked apart from the count: with a requirement of 0 an empty member list
    // would otherwise pass for a player without a league.
    const bool isMet = league.isSelfInLeague() && count >= members;
    ui.show("m_pImageTrue", isMet);
    ui.show("m_pImageFalse", !isMet);
    ui.text("m_pTextInfo", "event_league_cell_require_count", members);
}

void MobilizationEnterUI::bindController()
{
    ui.localise("Text_Condition", "m_pTextTip");
    bindMobilizationButtons(ui);
    listen(mobilization().infoCame, [this] {
        // Moves on only from an open page. After closeUI nothing of this object is used, and
        // hasJoined being true makes the call below choose the task page.
        if (!mobilization().hasJoined() || !isOpen()) return;
        closeUI();
        openMobilization();
    });
}

void MobilizationEnterUI::initControls()
{
    follow(*this, [this] { updateUI(); });
    askServer(*this, [this] {
        mobilization().requestMobilizationActionTaskInfo();
        // The request goes out in either case, but only a player with a league gets a list that
        // waits for the answer.
        if (LeagueDataManager::singleton().isSelfInLeague())
            ui.await<CMSG_MOBILIZATION_ACTION_TASK_INFO_RETURN>("m_pListViewCondition");
    });
}

void MobilizationEnterUI::updateUI()
{
    const auto* season = League_eventXml::singleton().getHeadByIndex(0);
    // The season is read further down for its activity and its member count, so the page cannot
    // stay without one.
    if (!season) return closeUI();
    const MobilizationStage stage = mobilization().getMobilizationStatus();
    const bool isOpen = stage == MobilizationStage::Open, isMatching = stage == MobilizationStage::Matching;
    showMobilizationHead(
        ui,
        isOpen           ? "event_league_time_1"
            : isMatching ? "event_league_time_3"
                         : "event_league_time_2",
        mobilization().getStageEnd());
    if (const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(unsigned(season->ActivityId))) {
        ui.image("m_pImageActivity", row->Image);
        ui.text("m_pTextBrief", row->BriefTid);
        ui.text("m_pTextIntroduce", row->HelpTid);
    }
    // Round number 0 counts as the first round. While matching, the stage text then falls to the
    // last choice, though the clock above already shows the text for matching.
    const bool isFirst = !mobilization().getRound().number;
    ui.text(
        "m_pStageTxt",
        isOpen                       ? "event_league_stage_1"
            : isMatching && !isFirst ? "event_league_stage_3"
                                     : "event_league_stage_2");
    ui.showNone("m_pTextTip", isOpen, "m_pListViewCondition"); // it may take part after all
    if (!LeagueDataManager::singleton().isSelfInLeague()) ui.text("m_pTextTip", "event_league_no_league");
    ui.show("Text_Condition", !isOpen);
    // Round brackets matter here: (1, 30) makes one cell that asks for 30 members, while braces
    // would make two cells, 1 and 30. An open stage gives no cells at all.
    refill<MobilizationConditionCell>(m_conditions, std::vector<int>(isOpen ? 0 : 1, season->NeedMemberNum));
    ui.allow("m_pButtonRank", !isOpen && LeagueDataManager::singleton().isSelfInLeague());
}

static const EventScreen s_mobilization(
    [](unsigned event) { return event == mobilization().getMobilizationActionID(); },
    [](unsigned) {
        openMobilization();
        // The main page is opened before a page chosen by number. Numbers other than 1 to 3 leave
        // just the main page.
        const int page = firstEventPage();
        if (page == 1) showUniqueDialog<MobilizationRuleUI>();
        if (page == 2) showUniqueDialog<MobilizationRewardUI>();
        if (page == 3) showUniqueDialog<MobilizationRankUI>();
    });

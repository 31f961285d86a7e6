/*
 * Shows how the player's group and the player himself stand, with the sources of their points, and
 * the rules beside them. Opening draws the rules once from the config and the scores from the
 * manager, then asks for fresh scores. Each signal rebuilds the scores, and the screen closes
 * itself when the stage is Closed.
 */
#include "UI/Competition/EmperorWar/ActivityEmperorWarScoreUI.h"

#include "Base/Format.h"
#include "Config/Xml/EmperorWar.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "UI/Competition/WarCells.h"
#include "UI/Foundation/AskServer.h"

using Stage = SEmperorWarActivityStage;
using War = CEmperorWarActivityManager;

void ActivityEmperorWarScoreUI::bindController()
{
    ui.localise("m_pTextTitle");
    listen(emperorWar().scoresCame, [this] { UpdatePageData(); });
    listen(emperorWar().changed, [this] { UpdatePageData(); });
}

void ActivityEmperorWarScoreUI::initControls()
{
    m_tabs.choose(0);
    showRules();
    UpdatePageData();
    askServer(*this, [this] {
        emperorWar().requestWorldBattleScoreData();
        ui.await<CMSG_WORLD_BATTLE_ACTION_DETAIL_RETURN>("m_pDetailListView");
    });
}

// Turns one standing into what addScore draws. Outside the battling stage the score is 0 and no
// place is set.
static SWarScore emperorScoreOf(War::Whose whose)
{
    const bool isGroup = whose == War::Group, counts = emperorWar().IsNowJoinBattlingStage();
    const auto standing = emperorWar().GetSoreData(whose);
    const std::string id =
        isGroup ? "champion_war_event_detail_league_" : "champion_war_event_detail_individual_";
    const std::string gap = getFormatCount(standing.gap);
    SWarScore score{
        .title = isGroup ? "champion_war_event_detail_league" : "champion_war_event_detail_individual",
        .score = {id + "score", {getFormatCount(counts ? standing.score : 0)}}};
    // A rank below 1 means no place yet, so only the gap is told. Otherwise the gap refers to a
    // neighbour: rank 5 names place 4 above it, and rank 1, with nobody above, names place 2.
    if (counts && standing.rank < 1)
        score.place = {id + "rank2", {gap}};
    else if (counts)
        score.place = {id + "rank1", {standing.rank, standing.rank == 1 ? 2 : standing.rank - 1, gap}};
    for (const auto& item : standing.items) {
        const int kind = int(item.id);
        score.sources.push_back(sourceOf(kind, emperorWar().GetTargetMarkDetail(whose, kind)));
        // Sets the limit on the source just added, so it has to follow the push_back.
        score.sources.back().limit = emperorWar().getTargetMarkLimit(whose, kind);
    }
    return score;
}

void ActivityEmperorWarScoreUI::UpdatePageData()
{
    const Stage stage = emperorWar().GetActivityStage();
    // Leaves before the countdown, which needs a running stage and its end.
    if (stage.stage == Stage::Closed) return closeUI();
    ui.countdown(
        "m_pTimeTxt", "champion_war_event_score_stage" + std::to_string(stage.stage),
        stage.end - SSTimer::getServerTime(), {});
    ui.showNone("m_pDetailListView", true, "m_pDetailListView"); // no points before they are told
    m_details.clear();
    for (const auto whose : {War::Group, War::Personal})
        addScore(m_details, emperorScoreOf(whose));
}

void ActivityEmperorWarScoreUI::showRules()
{
    const auto* rules = World_champion_eventXml::singleton().getCellByIndex(0);
    if (!rules) return;
    m_rules.clear();
    // ForceLeaderRefreshTime is shown divided by 60: 300 reads as 5.
    m_rules.add<WarRuleCell>(
        FilledText("lord_war_event_detail_rules"),
        FilledText(
            "champion_war_event_rule_text", rules->NeedCastleLv, rules->MaxNum, rules->GroupNumLimit,
            rules->ForceLeaderRefreshTime / 60));
}

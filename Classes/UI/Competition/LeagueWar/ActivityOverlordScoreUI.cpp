/*
 * Shows the league's and the player's own points in a war with their sources, and on a second tab
 * the rules. Opening draws what is already known and then asks the server; the changed signal of
 * the same war redraws the page. Every redraw passes through refresh, which closes the dialog once
 * the war is closed, restarts the clock and fills the visible tab.
 */
#include "UI/Competition/LeagueWar/ActivityOverlordScoreUI.h"

#include "Base/Format.h"
#include "Config/Xml/LordWar.h"
#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "UI/Competition/WarCells.h"
#include "UI/Foundation/AskServer.h"

using LeagueWarStage = SOverlordActivityStage;

LeagueWar& ActivityOverlordScoreUI::war() const
{
    return OverlordBuffWarManager::getInstance(data);
}

void ActivityOverlordScoreUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextAct_title_1_t2", "m_pTextAct_title_2_t2");
    for (const int kind : {LeagueWar::Plain, LeagueWar::WithBuff})
        listen(OverlordBuffWarManager::getInstance(kind).changed, [this, kind] {
            if (kind == data) refresh();
        });
}

void ActivityOverlordScoreUI::initData(const int&)
{
    refresh();
    askServer(*this, [this] {
        // A player without a league sends no request and sees no waiting state.
        if (!LeagueDataManager::singleton().isSelfInLeague()) return;
        war().requestOverlordActivityData();
        war().requestOverlordRankData(); // the page below tells the same points
        ui.await<LeagueWar::View>("m_pDetailListView");
    });
}

void ActivityOverlordScoreUI::refresh()
{
    const LeagueWarStage stage = war().GetOverlordActivityStage();
    // Has to come before the clock is picked: the lookup below takes stage - 1 as its index and
    // has texts for stages 1 to 3 only.
    if (stage.stage == LeagueWarStage::Closed) return closeUI();
    static constexpr const char* kClocks[] = {
        "lord_war_event_stage1", "lord_war_event_stage3", "lord_war_event_stage4"};
    ui.countdown("m_pTimeTxt", kClocks[stage.stage - 1], stage.end - SSTimer::getServerTime(), {});
    m_tabs.current() == 1 ? showRules() : showScores();
}

// The cities that a text about the war with a buff names: all of the second rank, then the last other one.
static std::vector<std::string> citiesOf(int type)
{
    std::vector<std::string> names;
    std::string other;
    if (const auto* cities = Lord_war_event_cityXml::singleton().getHeadByKey(type))
        for (const auto* city : cities->getDataArr())
            city->Lv == 2 ? names.push_back(tr(city->TID)) : void(other = tr(city->TID));
    // Added even when no city was found, so the result has at least one entry, which may be empty.
    names.push_back(other);
    return names;
}

static SEventTarget sourceIn(const LeagueWar& war, LeagueWar::Whose whose, int kind)
{
    SEventTarget source = sourceOf(kind, war.GetTargetMarkDetail(whose, kind));
    // The war with a buff takes name, text and places from its own table; without a row there, the
    // general texts of sourceOf remain.
    const auto* row = Lord_war_targetXml::singleton().getCellByKey(kind);
    if (row && war.kind == LeagueWar::WithBuff)
        source.name = row->NameTid, source.text = row->DescribeTid,
        source.places = citiesOf(war.getBuffWarType());
    return source;
}

static SWarScore scoreOf(const LeagueWar& war, LeagueWar::Whose whose)
{
    const auto standing = war.GetOverlordSoreData(whose);
    // Until the battling stage is joined the score reads 0 and no place is given, whatever
    // standing holds.
    const bool isLeague = whose == LeagueWar::League, counts = war.IsNowJoinBattlingStage();
    const std::string gap = getFormatCount(standing.gap);
    SWarScore score{
        .title = isLeague ? "lord_war_event_detail_league" : "lord_war_event_detail_individual",
        .score = {
            isLeague ? "lord_war_event_detail_league_score" : "lord_war_event_detail_individual_score",
            getFormatCount(counts ? standing.score : 0)}};
    // A rank below 1 means no place yet, so only the gap is told. The first place gets 1 and the
    // gap. Rank 5 gets 5, 4 and the gap, the 4 being the place next above.
    if (counts && standing.rank < 1)
        score.place = {
            isLeague ? "lord_war_event_detail_league_rank2" : "lord_war_event_detail_individual_rank2", gap};
    else if (counts && standing.rank == 1)
        score.place = {"lord_war_event_detail_rank3", 1, gap};
    else if (counts)
        score.place = {
            isLeague ? "lord_war_event_detail_league_rank1" : "lord_war_event_detail_individual_rank1",
            standing.rank, standing.rank - 1, gap};
    // The sources are listed even while the points do not count yet, so the player can see what
    // will earn them.
    for (const auto& item : standing.items)
        score.sources.push_back(sourceIn(war, whose, int(item.id)));
    return score;
}

void ActivityOverlordScoreUI::showScores()
{
    m_details.clear();
    for (const auto whose : {LeagueWar::League, LeagueWar::Personal})
        addScore(m_details, scoreOf(war(), whose));
    ui.showNone("m_pDetailListView", true, "m_pDetailListView"); // no points before they are told
}

void ActivityOverlordScoreUI::showRules()
{
    const auto* rules = Lord_war_eventXml::singleton().getCellByIndex(0);
    // If the table has no row, the rules are still shown, with 0 for the numbers.
    const int rank = rules ? rules->NeedGuildRank : 0;
    m_rules.clear();
    // The plain war has a single rule text and ends here; the five titled rules below belong to
    // the other war.
    if (data == LeagueWar::Plain)
        return (void) m_rules.add<WarRuleCell>(
            "lord_war_event_detail_rules",
            FilledText("lord_war_event_detail_rule_text", rules ? rules->NeedMemberNum : 0, rank));
    for (int i = 1; i <= 5; ++i) {
        // The text ids are built from the number: rule 2 uses elemental_war_detail_2 as title and
        // elemental_war_detail_2_detail as body.
        const std::string title = "elemental_war_detail_" + std::to_string(i);
        m_rules.add<WarRuleCell>(FilledText(title), FilledText(title + "_detail", {rank}));
    }
}

/*
 * Shows two ranked lists on tabs: the leagues, and what the members of the player's own league
 * contributed. Opening asks for the leagues; the members are asked for when their tab is chosen.
 * As askMembers sends nothing while the league has no place, showLeagues repeats the attempt once
 * the places are there. Answers arrive as signals from the manager, and each redraws its list
 * together with the player's own row in a separate panel.
 */
#include "UI/Competition/Mobilization/MobilizationRankUI.h"

#include "Config/Xml/Mobilization.h"
#include "Logic/League/LeagueDataManager.h"
#include "UI/Foundation/AskServer.h"
#include "UI/League/LeagueViewMemberUI.h"

// A smaller rank is better: from 5 to 3 shows the up arrow, from 3 to 5 the down arrow, an equal
// rank neither. A previous rank of 0 means that there is nothing to compare with. Even ranks get
// the dark background.
static void showMove(Controls& ui, int rank, int previous)
{
    ui.show("m_pImageUp", previous && rank < previous);
    ui.show("m_pImageDown", previous && rank > previous);
    ui.show("m_pPanelDark", rank % 2 == 0);
}

// Leagues

void MobilizationRankLeagueCell::show(const CMobilizationManager::LeagueRank& league)
{
    using Zone = CMobilizationManager::Zone;
    const Zone zone = mobilization().getZone(league.rank);
    // The colour is a text key that the values are put into, so the rank, name and score of a row
    // all use the same one.
    const char* colour = zone == Zone::Rises ? "event_league_rank_cell_color_2"
        : zone == Zone::Falls                ? "event_league_rank_cell_color_1"
                                             : "event_league_rank_cell_color_3";
    ui.text("m_pTextRankNum", colour, league.rank);
    ui.text(
        "m_pTextLeagueName", colour,
        tr("event_league_rank_name", league.serverId, league.leagueShortName, league.leagueName));
    ui.showLong("m_pTextLeagueName");
    ui.text("m_pTextScore", colour, getFormatCount(league.score));
    ui.show("m_pImageGreen", zone == Zone::Rises);
    ui.show("m_pImageRed", zone == Zone::Falls);
    showMove(ui, league.rank, league.previous);
}

// Has to run after show, which sets the visibility of these same images from the rank and zone.
void MobilizationRankLeagueCell::showForMine()
{
    ui.hide("m_pImageUp", "m_pImageDown", "m_pPanelDark", "m_pImageGreen", "m_pImageRed");
}

// Members

void MobilizationRankContributionCell::show(const CMobilizationManager::Contribution& one)
{
    const bool isOwn = GetMainPlayer()->isSelf(uint64_t(one.playerId));
    const char* colour = isOwn ? "event_league_rank_cell_color_2" : "event_league_rank_cell_color_3";
    // Someone in the ranking may not be among the members; his row then keeps rank and score but
    // has an empty name.
    const auto* member = lookUp(leagues().getMembers(), uint64_t(one.playerId));
    ui.text("m_pTextRankNum", colour, one.rank);
    ui.text("m_pTextLordName", colour, member ? member->playerName : "");
    ui.text("m_pTextScore", colour, getFormatCount(one.score));
    ui.text("m_pTextTimes", colour, one.times);
    // Without a score no move is shown: rank 7 after rank 4 with 0 points is passed on as previous
    // 0, which hides both arrows.
    showMove(ui, one.rank, one.score ? one.previous : 0);
    // Keeps the id and not the member's pointer, because the member list may have changed by the
    // time of the tap. The player's own row and a member who is gone do nothing.
    ui.click("Panel_Click", [id = uint64_t(one.playerId), isOwn] {
        const auto* who = isOwn ? nullptr : lookUp(leagues().getMembers(), id);
        if (who) showUniqueDialog<LeagueViewMemberUI>({.member = *who, .leagueId = leagues().getLeagueId()});
    });
}

void MobilizationRankContributionCell::showForMine()
{
    ui.hide("m_pImageUp", "m_pImageDown", "m_pPanelDark", "Panel_Click");
}

// The screen

template <class Cell, class Item>
static void showOwn(Controls& ui, Name<> panel, const Item* item)
{
    Node* holder = ui.find(panel);
    // No item hides the panel and ends here. Otherwise the old cell is removed first, so that
    // repeated answers don't stack cells in the holder. The item is needed only during this call.
    ui.show(panel, item);
    if (!holder || !item) return;
    holder->removeAllChildren();
    const auto cell = makeCell<Cell>();
    if (!cell) return;
    cell->show(*item);
    cell->showForMine();
    holder->addChild(cell);
}

void MobilizationRankUI::bindController()
{
    ui.localise("Text_Rank1", "Text_Rank2", "Text_Rank3", "Text_Rank4", "Text_Rank5", "m_pTextMemberJoin");
    ui.text("m_pTextTitle", mobilization().showsHistory() ? Tid("event_league_rank_history_title") : own);
    ui.hide("m_pTextSegment", "m_pPanelMyLeague", "m_pPanelMyContribution");
    listen(mobilization().leaguesCame, [this] { showLeagues(); });
    listen(mobilization().contributionsCame, [this] { showContributions(); });
    // Reloads only a list that already has rows; an empty one is asked for through the tab or
    // showLeagues.
    listen(leagues().membersChanged, [this] {
        if (m_members.size()) askMembers();
    });
}

void MobilizationRankUI::initControls()
{
    // Tab 0 sends nothing by itself, so choosing it here does not ask for the members.
    m_tabs.choose(0);
    askServer(*this, [this] {
        mobilization().requestMobilizationActionRankInfo();
        ui.await<CMSG_MOBILIZATION_ACTION_RANK_INFO_RETURN>("m_pListViewLeague");
        if (m_tabs.current()) askMembers();
    });
}

// An empty ranking counts as no place whatever grade the manager gives. The result is also null if
// the config has no row for that grade.
static const League_eventXml::Cell* getPlace() // of his league; null: it has none
{
    return mobilization().getLeagues().empty()
        ? nullptr
        : League_eventXml::singleton().getCellByKey(1, mobilization().getGrade());
}

void MobilizationRankUI::askMembers()
{
    // Both early exits write the text instead of sending a request, so the list is not left
    // waiting for an answer that was never asked for.
    if (!leagues().isSelfInLeague()) return ui.text("m_pTextContribution", "daily_tasks_limit_no_guild");
    if (!getPlace()) return ui.text("m_pTextContribution", own, 0);
    mobilization().requestMobilizationContributeInfo();
    ui.await<CMSG_MOBILIZATION_CONTRIBUTE_INFO_RETURN>("m_pListViewContribution");
}

void MobilizationRankUI::showLeagues()
{
    const auto& all = mobilization().getLeagues();
    const auto* grade = getPlace();
    const bool isMatched = mobilization().getMobilizationStatus() != CMobilizationManager::Stage::Matching;
    // While matching, the name of a known grade is hidden; the text for having none is shown at
    // any stage.
    ui.show("m_pTextSegment", isMatched || !grade);
    ui.text("m_pTextSegment", own, tr(grade ? grade->LeagueName : "event_league_rank_segment_none"));
    // Cleared apart from the filling, so that rows of an earlier answer go away when there is no
    // grade.
    m_leagues.clear();
    if (grade) m_leagues.fill<MobilizationRankLeagueCell>(all);
    const auto& league = leagues().getLeague();
    // Both the name and the short name have to match for a row to count as the player's league.
    const auto mine = std::ranges::find_if(all, [&](const auto& one) {
        return one.leagueName == league.leagueName && one.leagueShortName == league.shortName;
    });
    // The iterator is dereferenced only after the check against the end; a null pointer makes
    // showOwn hide the panel.
    showOwn<MobilizationRankLeagueCell>(
        ui, "m_pPanelMyLeague", grade && mine != all.end() ? &*mine : nullptr);
    if (m_tabs.current() && !m_members.size()) askMembers(); // chosen before the places came
}

void MobilizationRankUI::showContributions()
{
    const auto& all = mobilization().getContributions();
    m_members.fill<MobilizationRankContributionCell>(all);
    // The list shows every entry, but the number counts only those with points: scores of 50, 0
    // and 20 give three rows and the number 2.
    const auto active = std::ranges::count_if(all, [](const auto& one) { return one.score > 0; });
    ui.text("m_pTextContribution", own, int(active));
    const auto mine = std::ranges::find_if(
        all, [](const auto& one) { return GetMainPlayer()->isSelf(uint64_t(one.playerId)); });
    showOwn<MobilizationRankContributionCell>(
        ui, "m_pPanelMyContribution", mine == all.end() ? nullptr : &*mine);
}

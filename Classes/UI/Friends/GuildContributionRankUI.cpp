#include "UI/Friends/GuildContributionRankUI.h"

#include "Config/Client.h"
#include "Logic/City/BuildingLevelText.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Menus/FilterUI.h"
#include "UI/League/LeagueTexts.h"
#include "UI/League/LeagueViewMemberUI.h"

static constexpr const char* kKinds[] = {
    "guild_contribution_type_comprehensive_text", "guild_contribution_type_warfare_text",
    "guild_contribution_type_resource_text"};
static constexpr const char* kTimes[] = {
    "guild_contribution_time_all_text", "guild_contribution_time_week_text"};

void GuildContributionPlayer::bindController()
{
    ui.localise("Text_1", "Text_2");
    ui.click("Cell1", [this] {
        const auto& leagues = LeagueDataManager::singleton();
        const auto* member = lookUp(leagues.getMembers(), m_player);
        if (member && !GetMainPlayer()->isSelf(m_player))
            showUniqueDialog<LeagueViewMemberUI>({*member, leagues.getLeagueId()});
    });
    ui.click("m_pImageExpansion", [this] {
        if (auto* screen = GuildContributionRankUI::_getDialog()) screen->toggle(m_player);
    });
}

void GuildContributionPlayer::show(const SContributionRow& row)
{
    m_player = row.member.playerId;
    const auto& leagues = LeagueDataManager::singleton();
    const auto* member = lookUp(leagues.getMembers(), m_player);
    if (!member) return;
    const bool isBest = row.rank <= 3;
    ui.show("m_pImageRanking", isBest);
    if (isBest) ui.image("m_pImageRanking", "events/medal_" + std::to_string(row.rank));
    ui.text("m_pBitmapFontLabel", "rank_list_rank", row.rank);
    ui.show("m_pBitmapFontLabel", !isBest);
    setRankEff(ui.find(Name<>("m_pNodeEffect")), row.rank);
    ui.text(
        "m_pBMFontLabelLv", "rank_list_value",
        leagues.getMemberLevelName(LeagueDataManager::getRankNumber(member->memberRank)));
    ui.show("m_pImgMy", GetMainPlayer()->isSelf(m_player));
    showHead(ui, "cell_pImgPlayers", member->headId);
    ui.text("cell_pTextName", "rank_list_name", member->playerName);
    ui.showLong("cell_pTextName");
    ui.text("m_pTextHeroLv", "rank_list_value", getBuildingLvString(member->castleLevel));
    ui.text("cell_pTextAtk_num", "rank_list_value", FormateNumber(int64_t(member->power)));
    const int64_t all = row.member.get(row.kind, row.thisWeek);
    ui.text("m_pTextContribution", "rank_list_value", FormateNumber(all));
    ui.show("m_pImageExpansion", row.kind == SContribution::All);
    if (!row.isOpen) return;
    const auto part = [&](SContribution::Kind kind, const char* value, const char* share) {
        const int64_t amount = row.member.get(kind, row.thisWeek);
        ui.text(value, "rank_list_value", FormateNumber(amount));
        ui.text(share, "rank_list_percent", all > 0 ? amount * 100 / all : 0);
    };
    part(SContribution::Warfare, "m_pTextwarfare_value", "m_pTextwarfare_proportion_value");
    part(SContribution::Resource, "m_pTextresource_value", "m_pTextresource_proportion_value");
}

GuildContributionRankUI::GuildContributionRankUI()
    : UniqueDialog({.layout = "ui/contribution_leaderboard.csb", .directClose = true}),
      m_list(
          ui, "m_pListView", TallList<GuildContributionPlayer>::Start::Top,
          {.count = [this] { return m_rows.size(); },
           .layout =
               [this](size_t row) {
                   return m_rows[row].isOpen ? "ui/contribution_leaderboard_list_4.csb"
                                             : "ui/contribution_leaderboard_list_1.csb";
               },
           .show = [this](GuildContributionPlayer& cell, size_t row) { cell.show(m_rows[row]); }})
{
}

void GuildContributionRankUI::bindController()
{
    ui.localise("m_pTextInfo");
    const auto& drop = CClientGlobalConfig::singleton().DropSpeed; // seconds
    ui.click("m_pBtnComplex_contribution", [this, sec = drop.LeftSpeed] {
        Node* anchor = ui.find(Name<>("m_pBtnComplex_contribution"));
        if (!anchor) return;
        FilterUI::toggle(
            *anchor, {{0, tr(kKinds[0])}, {1, tr(kKinds[1])}, {2, tr(kKinds[2])}}, m_kind,
            [this](int kind) {
                if (m_kind == kind) return; // what is open stays so
                m_kind = SContribution::Kind(kind);
                refresh();
            },
            sec, sec);
    });
    ui.click("m_pBtnTime_Week", [this, sec = drop.RightSpeed] {
        Node* anchor = ui.find(Name<>("m_pBtnTime_Week"));
        if (!anchor) return;
        FilterUI::toggle(
            *anchor, {{0, tr(kTimes[0])}, {1, tr(kTimes[1])}}, m_thisWeek,
            [this](int thisWeek) {
                if (m_thisWeek == thisWeek) return;
                m_thisWeek = thisWeek;
                refresh();
            },
            sec, sec);
    });
    ui.click("m_pBtnRanking", [this] {
        m_beginsWithMe = !m_beginsWithMe;
        refresh();
    });
    listen(CRankManager::singleton().contributionsCame, [this] {
        m_isKnown = true;
        refresh();
    });
    auto& leagues = LeagueDataManager::singleton();
    listen(leagues.left, [this] { closeUI(); });
    listen(leagues.membersChanged, [this, &leagues] {
        const auto& all = leagues.getMembers();
        const auto isGone = [&](const auto& row) { return !lookUp(all, row.member.playerId); };
        if (!all.empty() && std::ranges::any_of(m_rows, isGone)) refresh();
    });
}

void GuildContributionRankUI::initData(const NoData&)
{
    m_isKnown = false;
    refresh();
    askServer(*this, [this] {
        CRankManager::singleton().requestContributions();
        ui.await<CMSG_LEAGUE_CONTRIBUTE_INFO_RETURN>("m_pListView");
    });
}

void GuildContributionRankUI::toggle(uint64_t player)
{
    if (!m_open.insert(player).second) m_open.erase(player);
    for (size_t i = 0; i < m_rows.size(); ++i) {
        if (m_rows[i].member.playerId != player) continue;
        m_rows[i].isOpen = m_open.contains(player);
        m_list.changed(i);
        return;
    }
}

void GuildContributionRankUI::refresh()
{
    ui.text("m_pTextComplex_contribution", kKinds[m_kind]);
    ui.text("m_pTextTime_Week", kTimes[m_thisWeek]);
    ui.text("m_pTextRanking", m_beginsWithMe ? "guild_contribution_first" : "guild_contribution_me");
    m_open.clear();
    m_rows.clear();
    if (m_isKnown)
        for (const SContribution& member : CRankManager::singleton().getContributions(m_kind, m_thisWeek))
            m_rows.push_back({member, int(m_rows.size()) + 1, m_kind, m_thisWeek});
    m_list.reload();
    if (!m_beginsWithMe) return;
    const auto own = std::ranges::find_if(
        m_rows, [](const auto& row) { return GetMainPlayer()->isSelf(row.member.playerId); });
    if (own != m_rows.end()) m_list.showRow(size_t(own - m_rows.begin()));
}

#include "UI/League/LeagueMemberUI.h"

#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Page.h"
#include "UI/League/LeagueTexts.h"
#include "UI/League/LeagueViewMemberUI.h"

// By power

void LeagueMemberRankCell::bindController()
{
    ui.localise("Text_View");
    ui.click("Button_View", [this] { CUserManager::singleton().requestPlayerInfo(m_player, 0); });
}

void LeagueMemberRankCell::show(const SRankedMember& ranked, int row)
{
    const SLeagueMemberInfo& member = ranked.member;
    m_player = member.playerId;
    const int place = row + 1;
    ui.show("m_pImageRanknum", place <= 3);
    if (place <= 3) ui.image("m_pImageRanknum", "events/medal_" + std::to_string(place));
    ui.image("m_pImageBg", place <= 3 ? "theme/cell_selected" : "theme/cell");
    setRankEff(ui.find(Name<>("m_pNodeEffect")), place);
    ui.show("m_pTextRanknum", place > 3);
    ui.text("m_pTextRanknum", "guild_leaguer_rank_cell_rank", place);
    ui.text("m_pTextName", own, member.playerName);
    ui.text("m_pTextClass", own, ranked.title);
    ui.text("m_pTextPower", own, getFormatValue(kAttrPower, int64_t(member.power)));
}

void LeagueMemberRankPage::setRankInfo(std::vector<SRankedMember> members)
{
    std::ranges::stable_sort(
        members, std::greater(), [](const SRankedMember& ranked) { return ranked.member.power; });
    m_ranks.fill(std::move(members));
}

LeagueMemberAndRankBaseUI::LeagueMemberAndRankBaseUI(Controls& ui, MemberClicked clicked)
    : list(ui, "m_pListView", std::move(clicked)),
      m_ui(ui),
      m_tabs(
          ui,
          {{"m_pTabButton_1", "m_pTextItemTitle1", "m_pImageTabBtn_1", "m_pPanelMember"},
           {"m_pTabButton_2", "m_pTextItemTitle2", "m_pImageTabBtn_2", "m_pPanelRank"}})
{
}

void LeagueMemberAndRankBaseUI::bind()
{
    m_ui.localise("m_pTextInfo", "m_pTextItemTitle1", "m_pTextItemTitle2", "m_pTextAtk");
    m_ui.click("m_pBtnCompetence", [] { showUniqueDialog<LeagueMemberPowerListUI>(); });
}

void LeagueMemberAndRankBaseUI::fill(
    const std::vector<SLeagueMemberInfo>& members, const std::map<uint8_t, uint64_t>& advisers,
    const LeagueMemberBaseUI::Options& options)
{
    list.initDataFromInfo(members, advisers, options);
    if (!m_ranks) m_ranks = addPage<LeagueMemberRankPage>(m_ui, "m_pPanelRank");
    if (!m_ranks) return;
    std::vector<SRankedMember> ranked;
    for (const SLeagueMemberInfo& member : members) {
        const auto post =
            std::ranges::find(advisers, member.playerId, [](const auto& adviser) { return adviser.second; });
        ranked.push_back(
            {member,
             post != advisers.end()
                 ? tr(LeagueDataManager::getAdviserConfig(post->first).title)
                 : nameOfRank(LeagueDataManager::getRankNumber(member.memberRank), options.isOwn)});
    }
    m_ranks->setRankInfo(std::move(ranked));
}

// The player's league

static std::vector<SLeagueMemberInfo> ownMembers()
{
    std::vector<SLeagueMemberInfo> members;
    for (const auto& [id, member] : leagues().getMembers())
        members.push_back(member);
    sortForList(members);
    return members;
}

static void view(const SLeagueMemberInfo& member, const SLeagueInfo& league)
{
    if (!GetMainPlayer()->isSelf(member.playerId))
        showUniqueDialog<LeagueViewMemberUI>({member, league.leagueId, league.shortName});
}

LeagueMemberUI::LeagueMemberUI()
    : UniqueDialog({.layout = "ui/alliance_view.csb", .directClose = true, .bottomMargin = 0}),
      m_pages(ui, [](const SLeagueMemberInfo& member) { view(member, leagues().getLeague()); })
{
    leagues().onQueryLeagueMemberInfo();
}

LeagueMemberUI::~LeagueMemberUI()
{
    leagues().onLeaguePanelClose();
}

void LeagueMemberUI::bindController()
{
    m_pages.bind();
    listen(leagues().left, [this] { closeUI(); });
    const auto refreshSoon = [this] { // many members may change at once
        scheduleOnce(
            "members", [this](float) { refreshData(); }, 0.2f);
    };
    listen(leagues().membersChanged, refreshSoon);
    listen(leagues().infoSynced, refreshSoon);
}

void LeagueMemberUI::initControls()
{
    refreshData();
    m_pages.onClickMember();
}

void LeagueMemberUI::refreshData()
{
    if (leagues().getMembers().empty()) return;
    m_pages.fill(ownMembers(), leagues().getLeague().advisers, {.mayAssign = true, .hidesFree = false});
}

// Another league

LeagueOtherMemberUI::LeagueOtherMemberUI()
    : UniqueDialog({.layout = "ui/alliance_view.csb", .directClose = true, .bottomMargin = 0}),
      m_pages(ui, [this](const SLeagueMemberInfo& member) { view(member, data); })
{
}

void LeagueOtherMemberUI::bindController()
{
    m_pages.bind();
    listen(leagues().otherMembersCame, [this](uint64_t league) {
        if (league == data.leagueId) refreshData();
    });
}

void LeagueOtherMemberUI::initData(const SLeagueInfo&)
{
    refreshData();
    m_pages.onClickMember();
    askServer(*this, [this] {
        leagues().requestOtherMembers(data.leagueId);
        ui.await<CMSG_SYNC_OTHER_LEAGUE_MEMBER>("m_pListView");
    });
}

void LeagueOtherMemberUI::refreshData()
{
    auto members = leagues().getOtherMembers(data.leagueId);
    std::ranges::stable_sort(members, std::greater(), &SLeagueMemberInfo::power);
    m_pages.fill(members, data.advisers, {.isOwn = false});
}

// An adviser

LeagueAdviserSelectUI::LeagueAdviserSelectUI()
    : UniqueDialog({.layout = "ui/alliance_hero.csb", .directClose = true, .bottomMargin = 0}),
      m_list(ui, "m_pListView", [this](const SLeagueMemberInfo& member) { choose(member); })
{
}

void LeagueAdviserSelectUI::bindController()
{
    ui.text("m_pTextInfo", "guild_leaguer_advicer_title");
    listen(leagues().left, [this] { closeUI(); });
    listen(leagues().membersChanged, [this] { refreshData(); });
}

void LeagueAdviserSelectUI::initData(const int&)
{
    refreshData();
}

void LeagueAdviserSelectUI::refreshData()
{
    auto members = ownMembers();
    std::erase_if(
        members, [](const SLeagueMemberInfo& m) { return m.memberRank <= LeagueDataManager::kApplicant; });
    m_list.initDataFromInfo(std::move(members), leagues().getLeague().advisers, {.withLeader = false});
}

void LeagueAdviserSelectUI::choose(const SLeagueMemberInfo& member)
{
    if (leagues().getAdviserJob(member.playerId) == data) return;
    leagues().reqAssignAdviser(member.playerId, data);
    closeUI();
}

// Rights

namespace {
class RightCell final : public IBaseUIComponent {
public:
    RightCell() : IBaseUIComponent("ui/alliance_competence_list.csb") {}
    void show(const LeagueConfigManager::PowerInfo* right)
    {
        for (int rank = 1; rank <= 5; ++rank)
            ui.show(numbered("m_pImgCompetence_%d", rank), right->power >> rank & 1);
        ui.text("m_pTextCompetence", own, tr(right->tid));
    }
};
} // namespace

void LeagueMemberPowerListUI::bindController()
{
    ui.localise("m_pTextInfo");
    const auto& config = LeagueConfigManager::singleton();
    for (const int id : config.powerIds)
        if (const auto* right = config.getPowerInfo(id); right && !right->tid.empty())
            m_rights.add<RightCell>(right);
}

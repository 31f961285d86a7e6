#include "UI/League/LeagueMemberList.h"

#include "Config/Dominion.h"
#include "Logic/City/BuildingLevelText.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/TurnedPages.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/UIManager.h"
#include "UI/League/LeagueTexts.h"

// One member

void LeagueMemberCell::bindController()
{
    ui.localise("m_pTextAssign", "m_pTextAssignNone", "Text_InBattle");
    ui.click("Cell1", [this] {
        if (m_shown.member.playerId && m_clicked) m_clicked(m_shown.member);
    });
    ui.click("m_pBtnAssign", [this] { ScreenClasses::open("LeagueAdviserSelectUI", m_shown.adviser); });
}

void LeagueMemberCell::show(const SShownMember& shown, const MemberClicked& clicked)
{
    m_shown = shown;
    m_clicked = clicked;
    const SLeagueMemberInfo& member = shown.member;
    const bool isThere = member.playerId != 0;
    for (const char* name : {"cell_pImgPlayers", "cell_pTextName", "m_pLayer_1", "m_pImgLv", "m_pImgAtk"})
        ui.show(name, isThere);
    ui.show("m_pPanelAssign", !isThere);
    ui.show("m_pBtnAssign", shown.mayAssign && leagues().isLeader());
    ui.show("m_pTextAssignNone", !shown.mayAssign || !leagues().isLeader());
    showHead(ui, "cell_pImgPlayers", member.headId);
    ui.text("cell_pTextName", "guild_leaguer_name", member.playerName);
    ui.showLong("cell_pTextName");
    ui.text("cell_pTextAtk_num", own, FormateNumber(int64_t(member.power)));
    ui.text("m_pTextHeroLv", own, getBuildingLvString(member.castleLevel));
    const bool seesOnline =
        isThere && leagues().isMember(member.playerId) && leagues().may(LeagueRight::SeeOnline);
    ui.show("m_pTextLoard", seesOnline);
    ui.text("m_pTextLoard", own, showOnline(member.lastOfflineTime));
    ui.show("m_pImageLight", seesOnline && !member.lastOfflineTime);
    ui.show("m_pTextApplyInfo", !member.applyText.empty());
    ui.text("m_pTextApplyInfo", own, member.applyText);
    ui.showLong("m_pTextApplyInfo");
    ui.show("m_pImageReward", shown.isRewarded);
    ui.show("m_pImgInBattle", member.inBattle && uint64_t(SSTimer::getServerTime()) < member.inBattleEndTime);
    showRank();
    showPlace();
}

void LeagueMemberCell::showRank()
{
    const auto& config = LeagueConfigManager::singleton();
    const bool isLeader = m_shown.member.memberRank == LeagueDataManager::kLeader;
    const auto* look = isLeader ? config.getMemberConfig(5)
        : m_shown.adviser >= 0  ? config.getAdviserConfig(m_shown.adviser)
                                : nullptr;
    ui.show("m_pPanelJob", look != nullptr);
    if (!look) look = config.getMemberConfig(0);
    if (!look) return;
    ui.image("m_pImgBg", look->bg);
    ui.image("m_pImageLight", look->light);
    for (const char* place : {"m_pImageBgOfficial", "m_pImgBgJob"})
        ui.image(place, look->bgOfficial);
    ui.image("m_pImageAdvise", look->icon);
    ui.text("m_pTextAdviserJob", own, tr(look->name));
}

void LeagueMemberCell::showPlace()
{
    const auto* place = CDominionPlaceConfig::singleton().getPlaceInfo(
        int(m_shown.member.officialPlaceType), int(m_shown.member.officialPlaceId));
    ui.show("m_pLayoutOfficial", place != nullptr);
    if (!place) return;
    ui.image("m_pOfficialIcon", place->Icon);
    ui.text("m_pTextOffice", own, tr(place->TID));
}

// One row

void LeagueMemberListCell::bindController()
{
    ui.click("m_pLayer_1", [this] {
        if (titleClicked) titleClicked();
    });
    ui.click("m_pBtnAgreeAll", [] { leagues().handleAllApplications(true); });
    ui.click("m_pBtnDenyAll", [] {
        CMessageBoxMgr::singleton().showConfirm(
            {.text = "guild_deny_all_sure", .stands = whileInLeague(), .buttonText = "ui_msg_btn_confirm"},
            [] { leagues().handleAllApplications(false); });
    });
}

void LeagueMemberListCell::showTitle(
    const std::string& name, int rank, const std::string& people, bool isOpen)
{
    ui.text("m_pTextName", own, name);
    ui.text("m_pTextPeople", own, people);
    ui.show("m_pImgLv", rank > 0); // applicants have none
    ui.image("m_pImgLv", "league/rank_" + std::to_string(std::clamp(rank, 1, 5)));
    ui.show("m_pButton_On", isOpen);
    ui.show("m_pButton_Off", !isOpen);
}

void LeagueMemberListCell::put(const char* place, const SShownMember* shown, const MemberClicked& clicked)
{
    if (shown && !shown->member.playerId && shown->adviser < 0) shown = nullptr; // a gap
    auto& cell = m_cells[place];
    if (!cell && shown) {
        Node* holder = ui.find(Name<>(place));
        cell = holder ? makeCell<LeagueMemberCell>() : Ref<LeagueMemberCell>();
        if (cell) holder->addChild(cell);
    }
    if (!cell) return;
    cell->setVisible(shown != nullptr);
    if (shown) cell->show(*shown, clicked);
}

void LeagueMemberListCell::showMembers(
    const SShownMember* first, const SShownMember* second, const MemberClicked& clicked)
{
    const bool isLeader = first && first->member.memberRank == LeagueDataManager::kLeader;
    put("Cell_leader", isLeader ? first : nullptr, clicked);
    put("Cell1", isLeader ? nullptr : first, clicked);
    put("Cell2", second, clicked);
}

// The list

static bool isThere(const SShownMember& shown) // neither a free post nor a gap
{
    return shown.member.playerId != 0;
}

bool mayAnswerApplicants()
{
    const auto* self = leagues().getSelf();
    return self &&
        LeagueConfigManager::singleton().checkPower(int(LeagueRight::Invite), int(self->memberRank));
}

std::string nameOfRank(int rank, bool isOwnLeague)
{
    return isOwnLeague ? leagues().getMemberLevelName(rank)
                       : tr("guild_leaguer_type_" + std::to_string(rank));
}

void sortForList(std::vector<SLeagueMemberInfo>& members)
{
    std::ranges::stable_sort(members, std::greater(), [](const SLeagueMemberInfo& member) {
        return std::tuple(GetMainPlayer()->isSelf(member.playerId), !member.lastOfflineTime, member.power);
    });
}

LeagueMemberBaseUI::LeagueMemberBaseUI(Controls& ui, Name<Layout> panel, MemberClicked clicked)
    : m_clicked(std::move(clicked)),
      m_list(
          ui, panel, TallList<LeagueMemberListCell>::Start::Top,
          {.count = [this] { return m_rows.size(); },
           .layout =
               [this](size_t row) {
                   return m_rows[row].first < 0 ? "ui/alliance_view_2.csb" : "ui/alliance_member_list.csb";
               },
           .show = [this](LeagueMemberListCell& cell, size_t row) { show(cell, m_rows[row]); }})
{
}

void LeagueMemberBaseUI::initDataFromInfo(
    std::vector<SLeagueMemberInfo> members, const std::map<uint8_t, uint64_t>& advisers,
    const Options& options)
{
    m_members = std::move(members);
    m_isOwn = options.isOwn;
    const auto* applicants = lookUp(m_groups, kApplicants);
    const size_t before = applicants ? applicants->size() : 0;
    m_groups.clear();
    auto& posts = m_groups[kAdvisers];
    for (int post = 0; post < LeagueDataManager::kAdvisers; ++post)
        posts.push_back({.adviser = post, .mayAssign = options.mayAssign});
    for (const SLeagueMemberInfo& member : m_members) {
        const bool isRewarded = options.isRewarded && options.isRewarded(member.playerId);
        const auto post = std::ranges::find_if(
            advisers, [&](const auto& entry) { return entry.second == member.playerId; });
        if (post != advisers.end() && post->first < posts.size()) {
            posts[post->first].member = member;
            posts[post->first].isRewarded = isRewarded;
            continue;
        }
        const int rank = LeagueDataManager::getRankNumber(member.memberRank);
        m_groups[rank == 5 ? kLeader : Group(rank)].push_back({.member = member, .isRewarded = isRewarded});
    }
    if (options.hidesFree)
        std::erase_if(posts, [](const SShownMember& shown) { return !shown.member.playerId; });
    if (!options.withLeader) m_groups.erase(kLeader);
    if (before) keepApplicants(before);
    if (!m_isOwn) m_groups.erase(kApplicants); // who asks there is their affair
    m_isOpen.try_emplace(kApplicants, false);
    const bool hasAdviser =
        std::ranges::any_of(advisers, [](const auto& adviser) { return adviser.second != 0; });
    m_isOpen.try_emplace(kAdvisers, hasAdviser);
    layOut();
}

// Whoever has been accepted leaves a gap until the player rests: he may be on his way to a member further down.
void LeagueMemberBaseUI::keepApplicants(size_t before)
{
    auto& applicants = m_groups[kApplicants];
    if (applicants.size() >= before) return;
    applicants.resize(before);
    const auto isGap = [this](size_t row) { // the title, too, when nobody is left
        const auto [group, first] = m_rows[row];
        if (group != kApplicants) return false;
        const auto& waiting = m_groups[kApplicants];
        const int count = int(waiting.size()), from = std::max(first, 0);
        const int end = first < 0 ? count : std::min(first + 2, count);
        return std::none_of(waiting.begin() + from, waiting.begin() + end, isThere);
    };
    const auto takeOut = [this] {
        auto& waiting = m_groups[kApplicants];
        std::erase_if(waiting, std::not_fn(isThere));
        if (waiting.empty()) m_groups.erase(kApplicants);
        layOut();
    };
    UIManager::singleton().whenAtRest(*m_list.view(), [=, this] { m_list.fold(isGap, takeOut); });
}

void LeagueMemberBaseUI::layOut()
{
    m_rows.clear();
    if (m_members.empty()) return m_list.refresh(); // every league has some: they aren't told yet
    for (const Group group : {kApplicants, kLeader, kAdvisers, kRank4, kRank3, kRank2, kRank1}) {
        const auto* members = lookUp(m_groups, group);
        if (!members && (group == kApplicants || group == kLeader)) continue;
        m_rows.push_back({group});
        const bool isOpen =
            m_isOpen.try_emplace(group, true).first->second; // also an empty one: somebody may come
        if (!members || !isOpen) continue;
        for (int first = 0; first < int(members->size()); first += 2)
            m_rows.push_back({group, first});
    }
    m_list.refresh();
}

void LeagueMemberBaseUI::openOnly(Group group)
{
    for (const Group each : {kApplicants, kRank1, kRank2, kRank3, kRank4, kAdvisers, kLeader})
        m_isOpen[each] = each == group;
    layOut();
}

void LeagueMemberBaseUI::show(LeagueMemberListCell& cell, const Row& row)
{
    const auto& members = m_groups[row.group];
    if (row.first >= 0) {
        const size_t second = size_t(row.first) + 1;
        return cell.showMembers(
            &members[size_t(row.first)], second < members.size() ? &members[second] : nullptr, m_clicked);
    }
    const auto count = std::ranges::count_if(members, isThere),
               online = std::ranges::count_if(members, [&](const SShownMember&shown) {
                   return isThere(shown) && !shown.member.lastOfflineTime;
               });
    const int rank = row.group == kLeader ? 5 : row.group == kAdvisers ? 4 : int(row.group);
    cell.titleClicked = [this, group = row.group] {
        m_isOpen[group] = !m_isOpen[group];
        ++TurnedPages::singleton().count;
        layOut();
    };
    cell.showTitle(
        row.group == kAdvisers ? tr("guild_leaguer_type_6") : nameOfRank(rank, m_isOwn), rank,
        m_isOwn ? tr("guild_leaguer_type_1_num_1", count, online) : std::to_string(count),
        m_isOpen[row.group]);
    const bool mayJudge = m_isOwn && row.group == kApplicants && count && mayAnswerApplicants();
    for (const char* button : {"m_pBtnAgreeAll", "m_pBtnDenyAll"}) {
        cell.ui.show(button, mayJudge);
        cell.ui.allow(button, !leagues().isHandlingAll());
    }
}

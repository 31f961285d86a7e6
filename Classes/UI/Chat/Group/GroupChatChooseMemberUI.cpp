#include "UI/Chat/Group/GroupChatChooseMemberUI.h"

#include "Config/Global.h"
#include "Config/Lord.h"
#include "Engine/Text/Bidi.h"
#include "Logic/Friends/FriendsManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Tips/CSystemTip.h"

enum { kFriends, kLeague }; // pages

void GroupChatChooseMemberCell::show(const SChoiceRow& row)
{
    ui.click("m_pToggle", [row] {
        if (auto* screen = GroupChatChooseMemberUI::_getDialog()) screen->tap(row);
    });
    if (row.rank) {
        ui.plain("m_pTextName", row.title);
        ui.text("m_pTextPeople", "guild_leaguer_type_1_num_1", row.count, row.picked);
        ui.show("m_pButton_On", row.isOpen);
        ui.show("m_pButton_Off", !row.isOpen);
        return;
    }
    if (const auto* head = CLordHeadConfig::singleton().getHeadInfo(row.player.headId))
        ui.image("m_pImageIcon", head->SmallIcon);
    ui.text("m_pTextName", "group_text_member_check1", row.player.name);
    ui.showLong("m_pTextName");
    ui.show("m_pImageSelected", row.picked);
}

GroupChatChooseMemberUI::GroupChatChooseMemberUI()
    : UniqueDialog({.layout = "ui/group_chat_members.csb", .level = 12, .directClose = true}),
      m_list(
          ui, "m_pListViewLeague", TallList<GroupChatChooseMemberCell>::Start::Top,
          {.count = [this] { return m_rows.size(); },
           .layout =
               [this](size_t row) {
                   return m_rows[row].rank ? "ui/group_chat_member_cell.csb"
                                           : "ui/group_chat_member_cell2.csb";
               },
           .show = [this](GroupChatChooseMemberCell& cell, size_t row) { cell.show(m_rows[row]); }}),
      m_tabs(
          ui,
          {{"m_pLayer_One", "m_pTextOne", "m_pImage_One_Select", ""},
           {"m_pLayer_Two", "m_pTextTwo", "m_pImage_Two_Select", ""}},
          [this](int page) {
              if (page == kLeague && !LeagueDataManager::singleton().isSelfInLeague()) {
                  CSystemTip::showTid("rank_list_myrank_over1");
                  return m_tabs.choose(kFriends);
              }
              update();
              m_list.showRow(0);
          })
{
}

void GroupChatChooseMemberUI::bindController()
{
    ui.localise("m_pTxtNoFriend");
    ui.click("m_pBtnOk", [this] { onSelectMembers(); });
    listen(LeagueDataManager::singleton().membersChanged, [this] { update(); });
    listen(FriendsManager::singleton().listCame, [this] { update(); });
}

void GroupChatChooseMemberUI::initData(const SMemberChoice& choice)
{
    m_picked.clear();
    ui.text("m_pTextTitle", choice.title);
    ui.text("m_pBtnOk", choice.button);
    askServer(*this, [this] {
        auto& friends = FriendsManager::singleton();
        if (friends.getFriends().size() == friends.getNumOfFriends()) return;
        friends.requestFriendList();
        ui.await<CMSG_FRIEND_VIEW_RETURN>("m_pListViewLeague");
    });
    m_tabs.current() < 0 ? m_tabs.choose(kFriends) : update();
}

void GroupChatChooseMemberUI::update()
{
    m_rows.clear();
    const bool isFriends = m_tabs.current() == kFriends;
    isFriends ? updateFriendsList() : updateLeagueMember();
    ui.showNone("m_pTxtNoFriend", m_rows.empty(), "m_pListViewLeague");
    ui.text("m_pTxtNoFriend", isFriends ? data.nobody : "grpchat_choose_none");
    ui.allow("m_pBtnOk", !m_picked.empty());
    m_list.refresh();
}

static std::string nameOf(const CMSG_SYNC_FRIEND_INFO& one)
{
    const std::string name = getNameWithLeague(one.leagueText, one.name);
    if (one.serverId == GetMainPlayer()->getServerId()) return name;
    return keptTogether(name) + tr("tid_chat_main_playname_server_id", one.serverId);
}

void GroupChatChooseMemberUI::updateFriendsList()
{
    auto friends = FriendsManager::singleton().getFriends();
    std::ranges::sort(friends, {}, &CMSG_SYNC_FRIEND_INFO::playerId);
    for (const auto& one : friends)
        if ((data.isEverywhere || int(one.serverId) == GetMainPlayer()->getServerId()) &&
            mayCome(one.playerId))
            m_rows.push_back(
                {.picked = isPicked(one.playerId), .player = {one.playerId, nameOf(one), one.headId}});
}

void GroupChatChooseMemberUI::updateLeagueMember()
{
    constexpr int kAdvisers = 6; // whatever their rank
    const auto& leagues = LeagueDataManager::singleton();
    if (leagues.getMembers().empty()) return;
    for (const int rank : {5, kAdvisers, 4, 3, 2, 1}) {
        const std::string title = rank == kAdvisers // they stand with the deputies
            ? "R4 " + tr("guild_leaguer_type_6")
            : "R" + std::to_string(rank) + " " + leagues.getMemberLevelName(rank);
        SChoiceRow heading{rank, title, 0, 0, !m_folded.contains(rank)};
        const size_t place = m_rows.size();
        for (const auto& [id, member] : leagues.getMembers()) {
            const bool isAdviser = leagues.getAdviserJob(id) >= 0;
            if (rank != (isAdviser ? kAdvisers : leagues.getRankNumber(member.memberRank)) || !mayCome(id))
                continue;
            ++heading.count;
            heading.picked += isPicked(id);
            const int head = member.portraitId ? int(member.portraitId) : int(member.headId);
            if (heading.isOpen)
                m_rows.push_back({.picked = isPicked(id), .player = {id, member.playerName, head}});
        }
        heading.isOpen = heading.isOpen && heading.count;
        m_rows.insert(m_rows.begin() + std::ptrdiff_t(place), heading);
    }
}

bool GroupChatChooseMemberUI::mayPick(uint64_t player) const
{
    if (data.mayPick) return data.mayPick(player, m_picked.size());
    const int most = CGlobalConfig::singleton().GroupChat.member_max;
    if (int(m_picked.size() + data.members.size()) < most) return true;
    CSystemTip::showTid("grpchat_text_limit30_noadd", most);
    return false;
}

void GroupChatChooseMemberUI::tap(const SChoiceRow& row)
{
    if (row.rank) {
        if (!m_folded.erase(row.rank)) m_folded.insert(row.rank);
    } else if (!std::erase(m_picked, row.player.playerId)) {
        if (!mayPick(row.player.playerId)) return;
        m_picked.push_back(row.player.playerId);
    }
    update();
}

void GroupChatChooseMemberUI::onSelectMembers()
{
    const auto choice = data;
    const auto picked = m_picked;
    if (!choice.staysOpen) closeUI();
    if (choice.chosen) choice.chosen(picked);
}

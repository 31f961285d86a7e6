#include "UI/Dominion/CDominionLeagueMemberUI.h"

#include "Config/Dominion.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

static std::string nameOfPost(int dominion, int place)
{
    const auto* post = CDominionPlaceConfig::singleton().getPlaceInfo(dominion, place);
    return post ? tr(post->TID) : std::string();
}

CDominionLeagueMemberUI::CDominionLeagueMemberUI()
    : UniqueDialog({.layout = "ui/alliance_hero.csb", .directClose = true, .bottomMargin = 0}),
      m_list(ui, "m_pListView", [this](const SLeagueMemberInfo& member) { choose(member); })
{
}

void CDominionLeagueMemberUI::bindController()
{
    ui.text("m_pTextInfo", "guild_dominion_choose");
    listen(leagues().left, [this] { closeUI(); });
    listen(leagues().membersChanged, [this] { initData(data); });
}

void CDominionLeagueMemberUI::initData(const std::pair<int, int>&)
{
    std::vector<SLeagueMemberInfo> members;
    for (const auto& [id, member] : leagues().getMembers())
        if (member.memberRank > LeagueDataManager::kApplicant) members.push_back(member);
    sortForList(members);
    m_list.initDataFromInfo(std::move(members), leagues().getLeague().advisers, {});
}

void CDominionLeagueMemberUI::choose(const SLeagueMemberInfo& member)
{
    const auto [dominion, place] = data;
    const std::string post = nameOfPost(dominion, place),
                      present = nameOfPost(int(member.officialPlaceType), int(member.officialPlaceId));
    const auto text = present.empty() ? FilledText{"msg_placeget_get", post, member.playerName}
                                      : FilledText{"msg_placeget_replace", member.playerName, present, post};
    CMessageBoxMgr::singleton().showConfirm(
        {.text = text,
         .stands = [player = member.playerId] { return _getDialog() && leagues().getMember(player); },
         .buttonText = "ui_msg_btn_confirm"},
        [dominion, place, player = member.playerId, isNew = present.empty()] {
            CDominionMemberManager::singleton().grantPlayer(dominion, place, player);
            if (isNew) raise("POST_GIVEN");
            if (auto* screen = _getDialog()) screen->closeUI();
        });
}

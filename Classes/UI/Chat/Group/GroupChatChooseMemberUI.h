#pragma once
#include "Protocol/Social/GroupChatMsg.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/Tabs.h"
#include "UI/Foundation/Lists/TallList.h"

#include <set>

struct SMemberChoice {
    std::vector<uint64_t> members = {}; // who is there already
    std::function<void(const std::vector<uint64_t>& picked)> chosen = {};
    // For other purposes than a group:
    const char *title = "grpchat_choose_title", *nobody = "grpchat_choose_nofriend",
               *button = "grpchat_choose_ok";
    bool isEverywhere = false; // friends in other kingdoms, too
    bool staysOpen = false;    // who is asked next may say no
    // One more than so many; false: not he, and the player was told why.
    std::function<bool(uint64_t player, size_t picked)> mayPick = {};
};

// A rank of the league with how many of it were picked, or one player.
struct SChoiceRow {
    int rank = 0; // of a heading; 0: it is a player
    std::string title{};
    int count = 0, picked = 0;
    bool isOpen = false;
    GroupChatMember player{};
};
class GroupChatChooseMemberCell final : public IBaseUIComponent {
public:
    void show(const SChoiceRow& row);
};

// The player chooses among his friends and his league: whom he takes into a group, or asks for something.
class GroupChatChooseMemberUI final : public UniqueDialog<GroupChatChooseMemberUI, SMemberChoice> {
public:
    GroupChatChooseMemberUI();
    void bindController() override;
    void initData(const SMemberChoice& choice) override;
    void tap(const SChoiceRow& row);

private:
    void onSelectMembers();
    void update();
    void updateFriendsList();
    void updateLeagueMember();
    bool mayPick(uint64_t player) const;
    bool mayCome(uint64_t player) const { return !std::ranges::count(data.members, player); }
    bool isPicked(uint64_t player) const { return std::ranges::count(m_picked, player) > 0; }
    std::vector<uint64_t> m_picked; // in this order
    std::set<int> m_folded;         // ranks
    std::vector<SChoiceRow> m_rows;
    TallList<GroupChatChooseMemberCell> m_list;
    Tabs m_tabs;
};

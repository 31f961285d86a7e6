#pragma once
#include "Protocol/League/LeagueElements.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/TallList.h"

// A member, a free post of an adviser, or the leader.
struct SShownMember {
    SLeagueMemberInfo member;
    int adviser = -1; // his post
    bool mayAssign = false, isRewarded = false;
};
using MemberClicked = std::function<void(const SLeagueMemberInfo& member)>;

class LeagueMemberCell final : public IBaseUIComponent {
public:
    LeagueMemberCell() : IBaseUIComponent("ui/alliance_view_1.csb") {}
    void bindController() override;
    void show(const SShownMember& shown, const MemberClicked& clicked);

private:
    void showRank();
    void showPlace();
    SShownMember m_shown;
    MemberClicked m_clicked;
};

// One row: the title of a group, which opens and closes it, or two of its members.
class LeagueMemberListCell final : public IBaseUIComponent {
public:
    void bindController() override;
    void showTitle(const std::string& name, int rank, const std::string& people, bool isOpen);
    void showMembers(const SShownMember* first, const SShownMember* second, const MemberClicked& clicked);
    std::function<void()> titleClicked;

private:
    void put(const char* place, const SShownMember* shown, const MemberClicked& clicked);
    std::map<std::string, Ref<LeagueMemberCell>> m_cells; // by place
};

// The members of a league by their rank. Several screens show it and decide what a tap on a member does.
class LeagueMemberBaseUI {
public:
    enum Group { kApplicants, kRank1, kRank2, kRank3, kRank4, kAdvisers, kLeader };
    struct Options {
        bool mayAssign = false; // free posts of advisers offer to fill them
        bool hidesFree = true;  // or are not there
        bool withLeader = true;
        bool isOwn = true; // the player's league: its ranks have its own names, and he sees who is online
        std::function<bool(uint64_t playerId)> isRewarded = {};
    };
    LeagueMemberBaseUI(Controls& ui, Name<Layout> panel, MemberClicked clicked);
    void initDataFromInfo(
        std::vector<SLeagueMemberInfo> members, const std::map<uint8_t, uint64_t>& advisers,
        const Options& options);
    void openOnly(Group group);
    const std::vector<SLeagueMemberInfo>& getMembers() const { return m_members; }

private:
    struct Row {
        Group group;
        int first = -1; // of two members; -1: the title
    };
    void keepApplicants(size_t before);
    void layOut();
    void show(LeagueMemberListCell& cell, const Row& row);
    std::vector<SLeagueMemberInfo> m_members;
    std::map<Group, std::vector<SShownMember>> m_groups;
    std::map<Group, bool> m_isOpen; // as the player left them
    bool m_isOwn = true;
    std::vector<Row> m_rows;
    MemberClicked m_clicked;
    TallList<LeagueMemberListCell> m_list;
};

bool mayAnswerApplicants(); // by his rank in the league, whatever his force has made him
std::string nameOfRank(int rank, bool isOwnLeague); // 0 to 5

// The player first, then who is online, then the strongest.
void sortForList(std::vector<SLeagueMemberInfo>& members);

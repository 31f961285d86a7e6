#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/LongList.h"
#include "UI/Foundation/Lists/Tabs.h"
#include "UI/League/LeagueMemberList.h"

struct SRankedMember {
    SLeagueMemberInfo member;
    std::string title; // of his rank, or his post
};

// A place among the members.
class LeagueMemberRankCell final : public IBaseUIComponent {
public:
    LeagueMemberRankCell() : IBaseUIComponent("ui/alliance_view_rank_cell.csb") {}
    void bindController() override;
    void show(const SRankedMember& ranked, int row);

private:
    uint64_t m_player = 0;
};

// The members by power.
class LeagueMemberRankPage final : public IBaseUIComponent {
public:
    LeagueMemberRankPage() : IBaseUIComponent("ui/alliance_view_rank_page.csb") {}
    void setRankInfo(std::vector<SRankedMember> members);

private:
    LongList<LeagueMemberRankCell, SRankedMember> m_ranks{ui, "m_pPanelAll"};
};

// What the member screens of all leagues share: the members by rank, and by power.
class LeagueMemberAndRankBaseUI {
public:
    LeagueMemberAndRankBaseUI(Controls& ui, MemberClicked clicked);
    void bind();
    void fill(
        const std::vector<SLeagueMemberInfo>& members, const std::map<uint8_t, uint64_t>& advisers,
        const LeagueMemberBaseUI::Options& options);
    void onClickMember() { m_tabs.choose(0); }
    LeagueMemberBaseUI list;

private:
    Controls& m_ui;
    LeagueMemberRankPage* m_ranks = nullptr; // a child
    Tabs m_tabs;
};

class LeagueMemberUI final : public UniqueDialog<LeagueMemberUI> {
public:
    LeagueMemberUI();
    ~LeagueMemberUI() override;
    void bindController() override;
    void initControls() override;
    void showPendingMemberOnly() { m_pages.list.openOnly(LeagueMemberBaseUI::kApplicants); }

private:
    void refreshData();
    LeagueMemberAndRankBaseUI m_pages;
};

class LeagueOtherMemberUI final : public UniqueDialog<LeagueOtherMemberUI, SLeagueInfo> {
public:
    LeagueOtherMemberUI();
    void bindController() override;
    void initData(const SLeagueInfo& league) override;

private:
    void refreshData();
    LeagueMemberAndRankBaseUI m_pages;
};

// The leader chooses whom he gives a post.
class LeagueAdviserSelectUI final : public UniqueDialog<LeagueAdviserSelectUI, int> {
public:
    LeagueAdviserSelectUI();
    void bindController() override;
    void initData(const int& position) override;

private:
    void refreshData();
    void choose(const SLeagueMemberInfo& member);
    LeagueMemberBaseUI m_list;
};

// Which ranks hold which rights.
class LeagueMemberPowerListUI final : public UniqueDialog<LeagueMemberPowerListUI> {
public:
    LeagueMemberPowerListUI() : UniqueDialog({.layout = "ui/alliance_competence.csb"}) {}
    void bindController() override;

private:
    List m_rights{ui, "m_pListView_1"};
};

#pragma once
#include "Logic/League/LeagueDataManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/LongList.h"
#include "UI/Foundation/Lists/Tabs.h"

class LeagueInfoCell final : public CellTemplate {
public:
    LeagueInfoCell() : CellTemplate("ui/alliance_create_list_1.csb") {}
    void bindController() override;
    void show(const SLeagueInfo& league, int row);
    bool shows(const SLeagueInfo& league) const { return league.leagueId == m_league.leagueId; }

private:
    SLeagueInfo m_league;
};

class LeagueJoinInviteCell final : public IBaseUIComponent {
public:
    LeagueJoinInviteCell() : IBaseUIComponent("ui/alliance_create_invite_2.csb") {}
    void bindController() override;
    void show(const ClientLeagueInviteInfo& invite);

private:
    void answer(bool accept);
    uint64_t m_league = 0;
};

// Where a player finds a league: by searching, by an invitation, or by founding his own.
class LeagueJoinSearchUI final : public UniqueDialog<LeagueJoinSearchUI> {
public:
    LeagueJoinSearchUI() : UniqueDialog({.layout = "ui/alliance_create_1.csb", .bottomMargin = 0}) {}
    void bindController() override;
    void initControls() override;
    void initData(const NoData&) override;
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;
    void doSearch(const std::string& text);
    void refreshInviteData(); // how many are not answered

private:
    void showLeagues(bool isNew);
    void showInvites();
    void refreshCreateButton();
    void onCreateBtnClicked();

    LongList<LeagueInfoCell, SLeagueInfo> m_leagues{ui, "m_pList"};
    List m_invites{ui, "m_pListInvite"};
    Tabs m_tabs{
        ui,
        {{"m_pBtnFind", "Text_Find", "m_pImageBtn_1", "m_pLayerFind"},
         {"m_pBtnInvite", "Text_Invite", "m_pImageBtn_2", "m_pLayerInvite"},
         {"m_pBtnCreateTitle", "Text_Create", "m_pImageBtn_3", "m_pLayerCreate"}}};
    std::function<void(Widget*)> m_wanted; // by the tutorial, until the list has come
};

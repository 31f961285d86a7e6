#pragma once
#include "Logic/Activity/Wars/LeagueWar.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// What a league has won at a score: one of up to three items, which the player chooses while they are given out.
class COverlordGuildRewardDataCell final : public IBaseUIComponent {
public:
    struct Row {
        SOverlordGuildRewardRow reward;
        bool isReached = false, isOpen = false; // open: he may choose
    };
    COverlordGuildRewardDataCell() : IBaseUIComponent("ui/overlord_guildreward_data_cell.csb") {}
    void show(const Row& row);
    bool IsEnabled() const { return m_isEnabled; }
    int GetCheckedBoxIndex() const { return m_choice; } // -1: he has not chosen

private:
    void choose(int slot);
    static constexpr int kSlots = 3;
    bool m_isEnabled = false;
    int m_choice = -1;
};

// The rewards of a war of the leagues: for the league's score, and for the best players. It opens with the war's kind.
class ActivityOverlordRewardUI final : public UniqueDialog<ActivityOverlordRewardUI, int> {
public:
    ActivityOverlordRewardUI() : UniqueDialog({.layout = "ui/OverlordReward.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override { m_tabs.choose(0); }
    void initData(const int& kind) override;

private:
    LeagueWar& war() const;
    void refresh();
    void showLeague();
    void showPersonal();
    void claim();
    List m_league{ui, "m_pRewardListView1_2"}, m_personal{ui, "m_pRewardListView2"};
    Tabs m_tabs{
        ui,
        {{"m_pGuildBtn", "m_pTextAct_title_1_t2", "m_pImageBtn_1_t2", "m_pGuildPanel"},
         {"m_pPersonBtn", "m_pTextAct_title_2_t2", "m_pImageBtn_2_t2", "m_pPersonPanel"}},
        [this](int) { refresh(); }};
};

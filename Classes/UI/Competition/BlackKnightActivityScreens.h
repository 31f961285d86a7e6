#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/LongList.h"
#include "UI/Foundation/Lists/Tabs.h"
#include "UI/Friends/RankCell.h"

// The best leagues and players against the black knights, and where one stands oneself.
class BlackKnightActivityRankUI final : public UniqueDialog<BlackKnightActivityRankUI> {
public:
    BlackKnightActivityRankUI() : UniqueDialog({.layout = "ui/black_knight_rank_ui.csb", .directClose = true})
    {
    }
    void bindController() override;
    void initControls() override;

private:
    void showRanks();
    LongList<RankCell, std::pair<int, SRankRow>> m_rows{ui, "m_pPanelRanks"};
    Tabs m_tabs{
        ui,
        {{"m_pTabBtnGuild", "m_pTextAct_title_1_t2", "m_pImageBtn_1_t2", ""},
         {"m_pTabBtnPerson", "m_pTextAct_title_2_t2", "m_pImageBtn_2_t2", ""}},
        [this](int) {
            m_rows.fill({}); // the other list begins at its top
            showRanks();
        }};
};

// What one gets for the waves that are held, for the league's place and for one's own.
class BlackKnightActivityRewardUI final : public UniqueDialog<BlackKnightActivityRewardUI> {
public:
    BlackKnightActivityRewardUI()
        : UniqueDialog({.layout = "ui/black_knight_reward_ui.csb", .directClose = true})
    {
    }
    void bindController() override;
    void initControls() override;

private:
    void showRewards();
    List m_rewards{ui, "m_pListView"};
    Tabs m_tabs{
        ui,
        {{"m_pDefnRewardBtn", "m_pTextAct_title_1", "m_pCheckBox_1", ""},
         {"m_pGuildRewardBtn", "m_pTextAct_title_2", "m_pCheckBox_2", ""},
         {"m_pPersonGlobalBtn", "m_pTextAct_title_3", "m_pCheckBox_3", ""}},
        [this](int) { showRewards(); }};
};

// The scores, what earns them, and the rules.
class BlackKnightActivityScoreUI final : public UniqueDialog<BlackKnightActivityScoreUI> {
public:
    BlackKnightActivityScoreUI()
        : UniqueDialog({.layout = "ui/black_knight_score_ui.csb", .directClose = true})
    {
    }
    void bindController() override;
    void initControls() override;

private:
    void refresh();
    void showScores();
    List m_details{ui, "m_pDetailListView"};
    Tabs m_tabs{
        ui,
        {{"m_pTabBtnScore", "m_pTextAct_title_1_t2", "m_pImageBtn_1_t2", ""},
         {"m_pTabBtnRular", "m_pTextAct_title_2_t2", "m_pImageBtn_2_t2", ""}},
        [this](int) { refresh(); }};
};

#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// What the war for the crown brings: for the player's points, and for the places of his group, of which there are three
// kinds.
class ActivityEmperorWarRewardUI final : public UniqueDialog<ActivityEmperorWarRewardUI> {
public:
    ActivityEmperorWarRewardUI() : UniqueDialog({.layout = "ui/EmperorWarReward.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    void showScoreRewardPage();
    void showRanking(int ranking);
    List m_scores{ui, "m_pScoreRewardContainer"}, m_ranks{ui, "m_pTeamRewardContainer"};
    Tabs m_tabs{
        ui,
        {{"m_pTab_Btn_Reward_1", "m_pTab_Btn_title_1", "m_pTab_Btn_Highlight_1", "PanelScoreReward"},
         {"m_pTab_Btn_Reward_2", "m_pTab_Btn_title_2", "m_pTab_Btn_Highlight_2", "PanelTeamReward"}},
        [this](int tab) {
            if (tab == 1) m_rankings.choose(0);
        }};
    Tabs m_rankings{
        ui,
        {{"m_pTab_Team_Rank_1_Reward", "m_pTextAct_title_1", "m_pCheckBox_1", ""},
         {"m_pTab_Team_Rank_2_Reward", "m_pTextAct_title_2", "m_pCheckBox_2", ""},
         {"m_pTab_Team_Rank_3_Reward", "m_pTextAct_title_3", "m_pCheckBox_3", ""}},
        [this](int tab) { showRanking(tab + 1); }};
};

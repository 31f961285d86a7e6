/*
 * Declares the page for operation events, which keeps only the event's type and the awaited boss
 * time itself and takes scores and rewards from the manager. Its three tabs share one redraw,
 * UpdatePageData().
 */
#pragma once
#include "Logic/ReportEnd.h"
#include "UI/Foundation/Events/StepBar.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// Camels to lead home, or a giant to chase away: points for the player and for his league. It opens with the event's
// number.
class ActivityOperationUI final : public UniqueDialog<ActivityOperationUI, unsigned> {
public:
    ActivityOperationUI() : UniqueDialog({.layout = "ui/LocateCamelsUi.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;
    void initData(const unsigned& event) override;

private:
    void UpdatePageData();
    void updateLeagueScore();
    void updateOwnScore();
    void showBosses(const struct CMSG_BOSS_INFO_RETURN& m);
    StepBar m_steps{ui, "m_pLoadingBarBar", "m_pPanelBox"};
    List m_sources{ui, "m_pScoreSrcListView"}, m_marks{ui, "m_pListView_Reward"},
        m_ranks{ui, "m_pListView_RankReward"};
    // A change of tab redraws all three panels, not just the one that comes to the front.
    Tabs m_tabs{
        ui,
        {{"m_pScoreDetailTabBtn", "m_pTextAct_title_1", "m_pCheckBox_1", "m_pScoreDetailPanel"},
         {"m_pScoreRewardTabBtn", "m_pTextAct_title_2", "m_pCheckBox_2", "m_pScoreRewardPanel"},
         {"m_pRankRewardTabBtn", "m_pTextAct_title_3", "m_pCheckBox_3", "m_pRankRewardPanel"}},
        [this](int) { UpdatePageData(); }};
    ReportedEnd m_nextBosses;
    // The default 0 is also a real type, so it must be set from the event before anything is
    // drawn.
    int m_type = 0;
};

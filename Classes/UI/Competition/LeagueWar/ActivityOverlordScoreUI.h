#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

class LeagueWar;

// The scores of a war of the leagues, what earns them, and the rules. It opens with the war's kind.
class ActivityOverlordScoreUI final : public UniqueDialog<ActivityOverlordScoreUI, int> {
public:
    ActivityOverlordScoreUI() : UniqueDialog({.layout = "ui/overlord_rule.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override { m_tabs.choose(0); }
    void initData(const int& kind) override;

private:
    LeagueWar& war() const;
    void refresh();
    void showScores();
    void showRules();
    List m_details{ui, "m_pDetailListView"}, m_rules{ui, "m_pListRule"};
    Tabs m_tabs{
        ui,
        {{"m_pTabBtnScore", "m_pTextAct_title_1_t2", "m_pImageBtn_1_t2", "m_pScorePanel"},
         {"m_pTabBtnRular", "m_pTextAct_title_2_t2", "m_pImageBtn_2_t2", "m_pRularPanel"}},
        [this](int) { refresh(); }};
};

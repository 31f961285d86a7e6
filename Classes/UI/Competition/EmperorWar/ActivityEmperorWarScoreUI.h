/*
 * Declares a dialog with two tabs, one for the scores, refilled as news comes from the manager,
 * and one for the rules, filled once at opening.
 */
#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// The scores of the war for the crown, what earns them, and the rules.
class ActivityEmperorWarScoreUI final : public UniqueDialog<ActivityEmperorWarScoreUI> {
public:
    ActivityEmperorWarScoreUI() : UniqueDialog({.layout = "ui/overlord_rule.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    void UpdatePageData();
    void showRules();
    List m_details{ui, "m_pDetailListView"}, m_rules{ui, "m_pListRule"};
    // The score panel is tab 0, which initControls chooses at opening.
    Tabs m_tabs{
        ui,
        {{"m_pTabBtnScore", "m_pTextAct_title_1_t2", "m_pImageBtn_1_t2", "m_pScorePanel"},
         {"m_pTabBtnRular", "m_pTextAct_title_2_t2", "m_pImageBtn_2_t2", "m_pRularPanel"}}};
};

#pragma once
#include "Protocol/Wars/EmperorWarElements.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// A group that fights for the crown. A tap shows its members.
class ActivityEmperorWarGroupCell final : public IBaseUIComponent {
public:
    ActivityEmperorWarGroupCell() : IBaseUIComponent("ui/emperor_war_group_cell.csb") {}
    void show(const SWorldBattleGroupSimpInfo& group);
};

// The player's own group, and all of them. It opens with one of these tabs.
class ActivityEmperorWarGroupUI final : public UniqueDialog<ActivityEmperorWarGroupUI, int> {
public:
    enum { kMine, kAll };
    ActivityEmperorWarGroupUI() : UniqueDialog({.layout = "ui/EmperorWarGroup.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& tab) override;

private:
    void request();
    void UpdatePageData();
    void updatePanelTipStatus();
    void leaveGroup();
    List m_members{ui, "m_pMemListView"}, m_groups{ui, "m_pGroupListView"};
    Tabs m_tabs{
        ui,
        {{"m_pTabBtnMy", "m_pTextAct_title_1", "m_pCheckBox_1", "m_pMyGoupPanel"},
         {"m_pTabBtnAll", "m_pTextAct_title_2", "m_pCheckBox_2", "m_pAllGroupPanel"}},
        [this](int) { request(); }};
};

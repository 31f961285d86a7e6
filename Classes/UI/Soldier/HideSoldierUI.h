#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

class HideSoldierArmySubCell final : public IBaseUIComponent { // soldiers of one kind who are out
public:
    HideSoldierArmySubCell() : IBaseUIComponent("ui/hide_soldier_cell_2_1.csb") {}
    void show(const std::pair<const int, int64_t>& soldiers);
};

// The patrol that hides soldiers from attackers: what it brings, who is out, and until when.
class HideSoldierUI final : public UniqueDialog<HideSoldierUI> {
public:
    HideSoldierUI() : UniqueDialog({.layout = "ui/hide_soldier.csb", .directClose = true}) {}
    void bindController() override;

private:
    void updateUI();
    List m_soldiers{ui, "m_pListView"};
};

class ExpeditionSoldierItem;
class HideSoldierSettingUI final : public UniqueDialog<HideSoldierSettingUI> {
public:
    HideSoldierSettingUI() : UniqueDialog({.layout = "ui/hide_soldier_setting.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    std::vector<ExpeditionSoldierItem*> rows() const;
    int64_t chosen() const;
    void updateSoldiers();
    void updateArmySelect();
    void onBtnPull();
    void onBtnSetting();
    List m_soldiers{ui, "m_pListView"};
    std::map<int, int64_t> m_counts; // of the rows that are shown
    bool m_isUpdating = false;
};

#pragma once
#include "Logic/Pending.h"
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/List.h"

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
    void initControls() override { updateUI(); }
    void updateUI();

private:
    List m_soldiers{ui, "m_pListView"};
};

class HideSoldierRow final : public IBaseUIComponent { // how many of a kind are to go
public:
    HideSoldierRow() : IBaseUIComponent("ui/hide_soldier_row.csb") {}
    void show(const std::pair<const int, int64_t>& soldiers);
    int soldier() const { return m_soldier; }
    int64_t owned() const { return m_owned; }
    int64_t amount() const { return m_amount.amount(); }
    void choose(int64_t amount) { m_amount.set(amount); }
    void limit(int64_t most) { m_amount.setRange(0, std::min(m_owned, most)); }
    std::function<void()> changed;

private:
    AmountChooser m_amount{ui, {"m_pBtnLess", "m_pBtnAdd", "Slider_1", "TextField_1"}, [this](int64_t) {
                               if (changed) changed();
                           }};
    int m_soldier = 0;
    int64_t m_owned = 0;
};

class HideSoldierSettingUI final : public UniqueDialog<HideSoldierSettingUI> {
public:
    HideSoldierSettingUI() : UniqueDialog({.layout = "ui/hide_soldier_setting.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    std::vector<HideSoldierRow*> rows() const;
    int64_t chosen() const;
    void updateArmySelect();
    void onBtnPull();
    void onBtnSetting();
    List m_soldiers{ui, "m_pListView"};
    Pending m_request;
    bool m_isUpdating = false;
};

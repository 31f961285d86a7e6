#pragma once
#include "Logic/Activity/Gifts/CConquestEraManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

struct SEraStep {
    int era = 0;
    const CConquestEraManager::Step* step = nullptr; // never null
};

// The name of an age, and whether it has begun.
class ConquerActivityTitleCell final : public IBaseUIComponent {
public:
    ConquerActivityTitleCell() : IBaseUIComponent("ui/conquer_activity_title.csb") {}
    void show(int era);
};

// What there is to do in it.
class ConquerActivityContentCell final : public IBaseUIComponent {
public:
    ConquerActivityContentCell() : IBaseUIComponent("ui/conquer_activity_content.csb") {}
    void show(const SEraStep& step);
};

// What that brings.
class ConquerActivityItemCell final : public IBaseUIComponent {
public:
    ConquerActivityItemCell() : IBaseUIComponent("ui/conquer_activity_item.csb") {}
    void bindController() override;
    void show(const SEraStep& step);

private:
    SEraStep m_step;
};

// A function of the game, and when it opens.
class ConquerUnlockCell final : public IBaseUIComponent {
public:
    ConquerUnlockCell() : IBaseUIComponent("ui/conquer_unlock_cell.csb") {}
    void show(int function);
};

// What the player will see yet: functions that open, and the ages of the game with their rewards.
class ConquerUI final : public UniqueDialog<ConquerUI> {
public:
    ConquerUI() : UniqueDialog({.layout = "ui/conquer.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override { m_tabs.choose(0); }

private:
    void showTab(int tab);
    void fillEras();
    void fillFunctions();
    List m_functions{ui, "m_pListViewUnlock"}, m_eras{ui, "m_pListViewConquer"};
    Tabs m_tabs{
        ui,
        {{"m_pBtnUnlock", "m_pTextBtnUnlock", "m_pImgUnlockClick", "m_pListViewUnlock"},
         {"m_pBtnConquer", "m_pTextBtnConquer", "m_pImgConquerClick", "Panel_7"}},
        [this](int tab) { showTab(tab); }};
};

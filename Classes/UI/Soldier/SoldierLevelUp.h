#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

#include <array>

// What a new level of a barracks brings: another soldier, and stronger ones.
struct SBarracksLevel {
    int building = 0, level = 0; // the new one
};
class CSoldierLvUpTip final : public UniqueDialog<CSoldierLvUpTip, SBarracksLevel> {
public:
    CSoldierLvUpTip() : UniqueDialog({.layout = "ui/soldier_lv_up_tip.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SBarracksLevel& barracks) override;
};

// A row of heroes, or the name of a group of them.
class SoldierLevelUpInfoList final : public IBaseUIComponent {
public:
    static constexpr int kColumns = 5;
    using Heroes = std::array<int, kColumns>; // 0: none
    SoldierLevelUpInfoList() : IBaseUIComponent("ui/soldier_lv_up_list.csb") {}
    void show(const Heroes& heroes);
};
class SoldierLevelUpInfoListTitle final : public IBaseUIComponent {
public:
    SoldierLevelUpInfoListTitle() : IBaseUIComponent("ui/soldier_lv_up_list_title.csb") {}
    void show(const char* textId) { ui.text("m_pTextTitle", textId); }
};

// Two soldiers of one type compared, and the heroes who lead such.
struct SSoldierPair {
    int current = 0, next = 0;
};
class SoldierLevelUpInfoUI final : public UniqueDialog<SoldierLevelUpInfoUI, SSoldierPair> {
public:
    SoldierLevelUpInfoUI() : UniqueDialog({.layout = "ui/soldier_lv_up_tip.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SSoldierPair& soldiers) override;

private:
    void showHeroList(int type);
    List m_heroes{ui, "m_pListViewHero"};
};

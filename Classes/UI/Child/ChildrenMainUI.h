#pragma once
#include "Logic/Child/ChildDataManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// A child in the row below, to look after.
class PageCellChild final : public CellTemplate {
public:
    PageCellChild() : CellTemplate("ui/child_head_cell.csb") {}
    void show(uint64_t child, bool isShown);
};

// What one child is and can: level, title, talents, mother; and the way to what it may do next.
class CChildInfoPage final : public IBaseUIComponent {
public:
    CChildInfoPage() : IBaseUIComponent("ui/child_baby_page.csb") {}
    void bindController() override;
    void refreshUI(uint64_t child);

private:
    void showMarriage(const ClientChildInfo& child);
    uint64_t m_child = 0;
};

// The nursery: babies, youths and couples, one child at a time. It follows a child that grows up or marries.
class ChildrenMainUI final : public UniqueDialog<ChildrenMainUI> {
public:
    ChildrenMainUI() : UniqueDialog({.layout = "ui/children_main_ui.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;
    void switchToChildByChildID(uint64_t child);

private:
    bool isLow();
    void showTab(int tab);
    void showChild(uint64_t child);
    void updateTips();
    void updateGiftPack();
    void updateDivorce();
    void onDivorceClick();
    void speak();

    Tabs m_tabs{
        ui,
        {{"m_pBtnBaby", "m_pTabButtonText01", "m_pImageBtn_1", ""},
         {"m_pBtnYouth", "m_pTabButtonText02", "m_pImageBtn_2", ""},
         {"m_pBtnMarried", "m_pTabButtonText03", "m_pImageBtn_3", ""}},
        [this](int tab) { showTab(tab); }};
    List m_heads{ui, "m_pListView"};
    Ref<CChildInfoPage> m_page;
    uint64_t m_child = 0, m_last[3] = {};
};

#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

struct SAchievementRow {
    int achievement = 0, stage = 0;
};
class DateAchieveCell final : public IBaseUIComponent {
public:
    DateAchieveCell() : IBaseUIComponent("ui/wife_achieve_cell.csb") {}
    void bindController() override { ui.localise("m_pBtnText1"); }
    void show(const SAchievementRow& row);
};

// What the player has done with his family, what he gets for it, what it all gives, and the album.
class WifeMemoryMainUI final : public UniqueDialog<WifeMemoryMainUI> {
public:
    WifeMemoryMainUI() : UniqueDialog({.layout = "ui/wife_memory.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;
    void initData(const NoData&) override;

private:
    void refresh();
    void showTitle(int tab);
    List m_achievements{ui, "m_pListView"}, m_buffs{ui, "m_pBuffListView"};
    Tabs m_tabs{
        ui,
        {{"m_pBtnAchieve", "m_pTextBtnAchieve", "m_pBtnImageAchieve", "m_pPanelAchieve"},
         {"m_pBtnMemory", "m_pTextBtnMemory", "m_pBtnImageMemory", "m_pPanelPhoto"},
         {"m_pBtnPhoto", "m_pTextBtnPhoto", "m_pBtnImagePhoto", "m_pPhotoRoot"}},
        [this](int tab) { showTitle(tab); }};
};

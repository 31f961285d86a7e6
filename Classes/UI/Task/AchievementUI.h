#pragma once
#include "Logic/Task/LogicAchievement.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/LongList.h"
#include "UI/Foundation/Lists/Tabs.h"

class AchieveCell final : public CellTemplate {
public:
    AchieveCell() : CellTemplate("ui/achieve_cell_1.csb") {}
    void bindController() override;
    void show(const LogicAchievement::AchieveData& achievement);

private:
    void showAchieveStar(int levels, int level);
    int m_id = 0;
};

// The lord's title and what it gives.
class AchievementLordTitle final : public IBaseUIComponent {
public:
    AchievementLordTitle() : IBaseUIComponent("ui/achieve_lord_title.csb") {}
    void bindController() override;
    void show();

private:
    List m_effects{ui, "m_pPannelCurTitle"};
};

// What the next one would give, and the points that it takes.
class AchievementNextTitle final : public IBaseUIComponent {
public:
    AchievementNextTitle() : IBaseUIComponent("ui/achieve_next_title.csb") {}
    void bindController() override;
    void show();

private:
    void refreshScorePannel();
    List m_effects{ui, "m_pPannelNextTitle"};
};

// Achievements and the lord's title.
class AchievementUI final : public UniqueDialog<AchievementUI> {
public:
    AchievementUI() : UniqueDialog({.layout = "ui/achieve_main.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override { chooseTab(0); }
    void chooseTab(int tab) { m_tabs.choose(tab); }

private:
    void refresh();
    std::vector<int> m_order; // by id, as he has found them
    LongList<AchieveCell, LogicAchievement::AchieveData> m_achievements{ui, "m_pPanelAchieve"};
    List m_title{ui, "m_pListLordTitle"};
    Tabs m_tabs{
        ui,
        {{"m_pBtnAchieve", "m_pTextBtnAchieve", "m_pBtnImageAchieve", "m_pPanelAchieve"},
         {"m_pBtnLordTitle", "m_pTextBtnLordTitle", "m_pBtnImageLordTitle", "m_pPanelLordTitle"}}};
};

#pragma once
#include "Logic/Task/TaskDataManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/List.h"
#include "UI/Foundation/Tabs.h"

class TaskCell final : public CellTemplate {
public:
    TaskCell() : CellTemplate("ui/taskui_cell.csb") {}
    void bindController() override;
    void show(const ClientQuestInfo* quest);

private:
    void onClicked();
    int m_quest = 0;
};

class TaskDailyCell final : public CellTemplate {
public:
    TaskDailyCell() : CellTemplate("ui/task_cell_3.csb") {}
    void bindController() override;
    void show(const TaskDataManager::Daily& task);

private:
    const DailyTaskCfgInfo* m_config = nullptr;
};

// Quests beside the story, and what the day asks for: its points open three boxes.
class TaskUI final : public UniqueDialog<TaskUI> {
public:
    TaskUI() : UniqueDialog({.layout = "ui/taskui.csb"}) {}
    void bindController() override;
    void initControls() override { m_tabs.choose(0); }

private:
    void refreshQuests();
    void refreshDaily();
    void showBox(int box, float share);
    void onBoxClicked(int box);
    List m_quests{ui, "m_pListViewAll"}, m_daily{ui, "m_pListViewDaily"};
    Tabs m_tabs{
        ui,
        {{"m_pButton_1", "m_pTabButtonText01", "m_pImageBtn_1", "Panel_task"},
         {"m_pButton_2", "m_pTabButtonText02", "m_pImageBtn_2", "Panel_daily"}}};
};

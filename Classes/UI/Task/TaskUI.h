#pragma once
#include "Logic/Task/TaskDataManager.h"
#include "UI/Foundation/Events/StepBar.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"
#include "UI/Task/PowerTaskUIPage.h"

class TaskCell final : public CellTemplate {
public:
    TaskCell() : CellTemplate("ui/taskui_cell.csb") {}
    void bindController() override;
    void show(const ClientQuestInfo* quest);
    bool shows(const ClientQuestInfo* quest) const { return m_quest == quest->questId; }

private:
    void onClicked();
    int m_quest = 0;
};

class TaskDailyCell final : public CellTemplate {
public:
    TaskDailyCell() : CellTemplate("ui/task_cell_3.csb") {}
    void bindController() override;
    void show(const TaskDataManager::Daily& task);
    bool shows(const TaskDataManager::Daily& task) const { return m_config == task.config; }

private:
    const DailyTaskCfgInfo* m_config = nullptr;
};

// Quests beside the story, what the day asks for, whose points open boxes, and ways to grow stronger. It opens with one of
// these pages.
class TaskUI final : public UniqueDialog<TaskUI, int>, IUserListener {
public:
    enum Page { kQuests, kDaily, kPower };
    TaskUI() : UniqueDialog({.layout = "ui/taskui.csb"}) {}
    void bindController() override;
    void initData(const int& page) override;

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute, int64_t before, int64_t now, int reason) override;
    void refreshQuests();
    void refreshDaily();
    void refreshPower();
    void showPower();
    void onBoxClicked(const RewardStep& box);
    List m_quests{ui, "m_pListViewAll"}, m_daily{ui, "m_pListViewDaily"};
    StepBar m_boxes{ui, "m_pLoadingBarScore", "m_pPanelBoxes"};
    Tabs m_tabs{
        ui,
        {{"m_pButton_1", "m_pTabButtonText01", "m_pImageBtn_1", "Panel_task"},
         {"m_pButton_2", "m_pTabButtonText02", "m_pImageBtn_2", "Panel_daily"},
         {"m_pButton_3", "m_pTabButtonText03", "m_pImageBtn_3", "Panel_power"}},
        [this](int page) {
            if (page == kPower) showPower();
        }};
    int m_first = 0;              // the quest above the others; 0: none is chosen yet
    Ref<TaskCell> m_recommended;  // shows it
    Ref<PowerTaskUIPage> m_power; // since it was first chosen
};

#pragma once
#include "Logic/Task/TaskDataManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Rewards/RewardInfo.h"

class TaskTipCell final : public CellTemplate {
public:
    TaskTipCell() : CellTemplate("ui/tasktip_cell.csb") {}
    void show(const RewardInfo& reward);
};

// One quest with all that it brings. A tap on its picture opens it.
class TaskTip final : public UniqueDialog<TaskTip, int> { // the quest
public:
    TaskTip() : UniqueDialog({.layout = "ui/tasktip.csb"}) {}
    void bindController() override;
    void initData(const int& quest) override;

private:
    void onQuestDataChanged();
    void onButtonClicked();
    List m_rewards{ui, "m_pListViewAll"};
};

// One task of the day: how often it was done, and what it counts.
class TaskTipDailyUI final : public UniqueDialog<TaskTipDailyUI, int> { // the task
public:
    TaskTipDailyUI() : UniqueDialog({.layout = "ui/tasktip_daily.csb"}) {}
    void bindController() override;
    void initData(const int& task) override;

private:
    void onQuestDataChanged();
};

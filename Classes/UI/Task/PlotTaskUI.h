#pragma once
#include "Logic/Task/PlotTaskManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

class PlotTaskCell final : public CellTemplate {
public:
    PlotTaskCell() : CellTemplate("ui/plot_task_cell.csb") {}
    void bindController() override;
    void show(const PlotTaskManager::Task& task);
    int getTaskID() const { return m_task.row->TasksID; }

private:
    void onButtonGoClicked();
    PlotTaskManager::Task m_task;
};

// The present chapter of the story: what it is about, what it brings, and its tasks with their rewards.
class PlotTaskUI final : public UniqueDialog<PlotTaskUI> {
public:
    PlotTaskUI() : UniqueDialog({.layout = "ui/plot_task.csb"}) {}
    void bindController() override;
    void initControls() override;
    static int lastRead(); // chapter
    // "go_2" and "receive_2" are the buttons of the chapter's task 2.
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;

private:
    void refreshUI();
    void showHint();
    std::vector<int> m_order; // of the tasks, as they are shown
    List m_tasks{ui, "m_pListViewTask"};
};

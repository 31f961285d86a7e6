#pragma once
#include "Logic/Task/LogicPowerTask.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

struct PowerTaskId {
    int chapter = 0, task = 0;
};

class PowerTaskCell final : public CellTemplate {
public:
    PowerTaskCell() : CellTemplate("ui/power_task_cell.csb") {}
    void bindController() override;
    void show(const PowerTaskId& task);

private:
    PowerTaskId m_task;
};

// A way to where the tasks are done.
struct PowerTaskPath {
    std::string name;
    int type = 0, subType = 0, skipType = 0, skipValue = 0, guide = 0;
};

class PowerTaskCellPath final : public CellTemplate {
public:
    PowerTaskCellPath() : CellTemplate("ui/power_task_cell_path.csb") {}
    void show(const PowerTaskPath& path);
};

// The page of the task screen with the ways to grow stronger, one kind at a time.
class PowerTaskUIPage final : public IBaseUIComponent {
public:
    PowerTaskUIPage() : IBaseUIComponent("ui/power_task.csb") {}
    void bindController() override;
    void initController() override;

private:
    static std::vector<Tab> makeTabs();
    static constexpr int kMostTabs = 5;
    void updateCurTable();
    int m_chapter = 0;
    List m_paths{ui, "m_pPanelChannel"}, m_tasks{ui, "m_pListViewTask"};
    Tabs m_tabs{ui, makeTabs(), [this](int) { updateCurTable(); }};
};

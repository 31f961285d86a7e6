#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// The tasks of the week.
class ActivityWeekCycleUI final : public UniqueDialog<ActivityWeekCycleUI> {
public:
    ActivityWeekCycleUI() : UniqueDialog({.layout = "ui/cycle_task_activity_ui.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override { refresh(); }

private:
    void refresh();
    List m_tasks{ui, "m_pRewardPanel"};
};

#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Rewards/RewardInfo.h"
#include "UI/Foundation/Texts/FilledText.h"

// A task of an event: what to do, how far it is, what it brings.
struct SEventTask {
    int id = 0; // in its list
    FilledText title = {};
    int64_t progress = 0, target = 0;
    Rewards rewards = {};
    bool isTaken = false;
    std::function<void()> take = {};
    std::function<void()> go = {}; // to where it is done; none: there is no such place
    bool isDone() const { return progress >= target; }
};

// Its row: take, go there, or taken. Rows with a look of their own derive and name their layout.
class EventTaskCell : public IBaseUIComponent {
public:
    explicit EventTaskCell(const char* layout = "ui/activity_week_cycle_cell.csb") : IBaseUIComponent(layout)
    {
    }
    void bindController() override;
    void show(const SEventTask& task);
    bool shows(const SEventTask& task) const { return task.id == m_task.id; }

private:
    SEventTask m_task;
};

// Those that can be taken first, then the open ones, the taken ones at the end.
void sortTasks(std::vector<SEventTask>& tasks);

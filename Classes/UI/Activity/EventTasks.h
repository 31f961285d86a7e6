#pragma once
#include "UI/Foundation/Events/EventTaskCell.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Task/TaskRoute.h"

// What a task of an event asks for, in words: all their tables number its kind and what it is about in the same way.
FilledText eventTaskTitle(const std::string& text, int type, int subType, int64_t target);

void goFromEvents(const TaskTarget& target, int guide); // the lists of events close when there is a way

// A row of such a table as a task of the screen; `go` leads to where it is done.
template <class Row>
SEventTask eventTask(const Row& row, int64_t progress, bool isTaken, std::function<void()> take)
{
    SEventTask task{
        .id = int(row.Id),
        .title = eventTaskTitle(row.Name, row.Type, row.SubType, row.Progress),
        .progress = progress,
        .target = row.Progress,
        .rewards = toRewards(row.Reward),
        .isTaken = isTaken,
        .take = std::move(take)};
    if (row.SkipType)
        task.go = [target = targetOf(row), guide = row.GuideID] { goFromEvents(target, guide); };
    return task;
}

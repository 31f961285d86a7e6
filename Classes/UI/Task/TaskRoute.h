#pragma once
#include <string>

// Where the "Go" of a task leads. All tables of tasks describe it by the same numbers.
struct TaskTarget {
    int skipType = 0, skipValue = 0; // the kind of way, and what it leads to
    int type = 0, subType = 0;       // of the task
    int emptyIndex = 0;              // a place to show when there is nothing yet
    std::string web = {};            // the name of an address
    bool isGuided = false;           // somebody shows the rest of the way
};

// One kind of way. The feature that can go it adds the row:
//   static const TaskRoute s_building(2, [](auto& t) { return goToBuildingOf(t.skipValue); });
struct TaskRoute {
    using Go = bool (*)(const TaskTarget& target); // false: not now; the player has been told why
    TaskRoute(int skipType, Go go);
    static bool go(TaskTarget target, int guide); // and the guide shows the rest of the way
};

// Takes a quest's reward, or goes where it can be done.
void goOnWith(const struct ClientQuestInfo& quest);

template <class Row>
TaskTarget targetOf(const Row& task)
{
    TaskTarget target{task.SkipType, task.SkipValue, task.Type, task.SubType, task.SkipEmptyIndex};
    if constexpr (requires { task.SkipWebA; }) target.web = task.SkipWebA;
    return target;
}

#include "Logic/Task/TaskCount.h"

#include "Engine/App/MainThread.h"

static std::map<int, const TaskCount*>& rows()
{
    static std::map<int, const TaskCount*> all;
    return all;
}

TaskCount::TaskCount(int kind, Count counts, Follow follows, Shown shows)
    : count(counts),
      follow(follows),
      shown(shows)
{
    rows()[kind] = this;
}

TaskCount::TaskCount(int kind, IsReached reached, Follow follows)
    : isReached(reached),
      follow(follows),
      shown(Shown::YesOrNo)
{
    rows()[kind] = this;
}

void TaskCounts::init()
{
    for (const auto& [kind, row] : rows())
        if (row->follow) row->follow(*this);
}

int64_t TaskCounts::get(int kind, int parameter, int target) const
{
    const auto row = rows().find(kind);
    if (row == rows().end()) return 0;
    const TaskCount& task = *row->second;
    if (task.count) return task.count(parameter);
    return task.isReached(parameter, target) ? std::max(target, 1) : 0;
}

bool TaskCounts::isYesOrNo(int kind) const
{
    const auto row = rows().find(kind);
    return row != rows().end() && row->second->shown == TaskCount::Shown::YesOrNo;
}

void TaskCounts::tellLater()
{
    if (std::exchange(m_isDue, true)) return;
    MainThread::post([] {
        singleton().m_isDue = false;
        singleton().changed();
    });
}

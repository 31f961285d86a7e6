#include "Logic/Task/TaskCount.h"

#include "Base/SSTimer.h"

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

void TaskCounts::init()
{
    for (const auto& [kind, row] : rows())
        if (row->follow) row->follow(*this);
}

int64_t TaskCounts::get(int kind, int parameter) const
{
    const auto row = rows().find(kind);
    return row == rows().end() ? 0 : row->second->count(parameter);
}

bool TaskCounts::isYesOrNo(int kind) const
{
    const auto row = rows().find(kind);
    return row != rows().end() && row->second->shown == TaskCount::Shown::YesOrNo;
}

void TaskCounts::tellLater()
{
    if (std::exchange(m_isDue, true)) return;
    DelayCaller::callOnce(
        [] {
            singleton().m_isDue = false;
            singleton().changed();
        },
        1);
}

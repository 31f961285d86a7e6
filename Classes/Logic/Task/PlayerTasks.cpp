// Tasks that the player's own counters tell.
#include "Logic/PlayerUser.h"
#include "Logic/Task/TaskCount.h"

static void followPlayer(TaskCounts& counts)
{
    counts.follow(GetMainPlayer()->extraAttrStored);
}

template <int Number>
static int64_t extra(int)
{
    return GetMainPlayer()->getExtraAttr(Number);
}

static const TaskCount s_counts[] = {
    {14, extra<13>, followPlayer}, // soldiers trained
    {26, [](int) { return int64_t(GetMainPlayer()->getExtraAttr(kExtraLeague) > 0); }, followPlayer,
     TaskCount::Shown::YesOrNo},
    {57, [](int level) { return int64_t(GetMainPlayer()->getExtraAttr(kExtraMonsterLevel) >= level); },
     followPlayer},
    {110, extra<41>, followPlayer},
    {143, extra<40>, followPlayer},
};

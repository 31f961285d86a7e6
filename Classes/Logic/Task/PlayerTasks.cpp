// Tasks that the player's own counters tell.
#include "Logic/CUserManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Task/TaskCount.h"

static void followPlayer(TaskCounts& counts)
{
    counts.follow(GetMainPlayer()->extraAttrStored);
}

class LordLevel final : public Single<LordLevel>, IUserListener, Listening {
public:
    void init() { join(CUserManager::singleton(), this); }

private:
    void onMainPlayerAttrChange(int attribute) override
    {
        if (attribute == kAttrLordLevel) TaskCounts::singleton().tellLater();
    }
};

template <int Number>
static int64_t extra(int)
{
    return GetMainPlayer()->getExtraAttr(Number);
}

static const TaskCount s_counts[] = {
    {kTaskTraining, extra<13>, followPlayer},
    {26, [](int, int) { return GetMainPlayer()->getExtraAttr(kExtraLeague) > 0; }, followPlayer},
    {kTaskMonsters, [](int level, int) { return GetMainPlayer()->getExtraAttr(kExtraMonsterLevel) >= level; },
     followPlayer},
    {kTaskGiveHelp, extra<41>, followPlayer},
    {143, extra<40>, followPlayer},
    // Those of achievements only
    {7, extra<2>, followPlayer},
    {41, extra<37>, followPlayer},
    {102, extra<8>, followPlayer},
    {105, [](int) { return GetMainPlayer()->getExtraAttr(3) + GetMainPlayer()->getExtraAttr(5); },
     followPlayer},
    {107, extra<39>, followPlayer},
    {111, extra<42>, followPlayer},
    {112, extra<43>, followPlayer},
    {118, [](int) { return GetMainPlayer()->getValue(kAttrLordLevel); },
     [](TaskCounts&) { LordLevel::singleton(); }},
    {136, extra<14>, followPlayer},
    {141, extra<32>, followPlayer},
    {145, extra<31>, followPlayer},
    {146, extra<11>, followPlayer},
    {147, extra<10>, followPlayer},
};

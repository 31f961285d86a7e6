#include "UI/Task/TaskRoute.h"

#include "Logic/Tutorial/CTaskGuideManager.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static std::map<int, TaskRoute::Go>& routes()
{
    static std::map<int, TaskRoute::Go> all;
    return all;
}

TaskRoute::TaskRoute(int skipType, Go way)
{
    routes()[skipType] = way;
}

bool TaskRoute::go(const TaskTarget& target, int guide)
{
    const auto way = routes().find(target.skipType);
    if (way == routes().end()) {
        CSystemTip::showTid("maincity_not_built");
        return false;
    }
    if (!way->second(target)) return false;
    CTaskGuideManager::singleton().RunGuide(guide);
    return true;
}

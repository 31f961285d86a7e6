#include "UI/Task/TaskRoute.h"

#include "App/AudioManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Task/TaskDataManager.h"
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

bool TaskRoute::go(TaskTarget target, int guide)
{
    enum { kHelp = 27, kLeagueHelp = 28, kLeagueGift = 71, kLeagueShop = 72, kDonation = 103 };
    const bool isOfLeague = target.type == kHelp || target.type == kLeagueHelp ||
        target.type == kLeagueGift || target.type == kLeagueShop || target.type == kDonation;
    if (isOfLeague && !LeagueDataManager::singleton().isLeagueFunctionEnable()) {
        CSystemTip::showTid("msg_not_guilds_champion_war");
        return false;
    }
    const auto way = routes().find(target.skipType);
    if (way == routes().end()) {
        CSystemTip::showTid("maincity_not_built");
        return false;
    }
    target.isGuided = guide > 0;
    if (!way->second(target)) return false;
    CTaskGuideManager::singleton().RunGuide(guide);
    return true;
}

void goOnWith(const ClientQuestInfo& quest)
{
    constexpr int kTaken = 55; // a sound
    if (quest.state != ClientQuestInfo::kComplete) {
        TaskRoute::go(targetOf(*quest.config), quest.config->GuideID);
        return;
    }
    AudioManager::singleton().PlayEffect(kTaken);
    ItemManager::singleton().expectRewards();
    TaskDataManager::singleton().requestTaskRewardByID(quest.questId);
}

#include "UI/Task/TaskRoute.h"

#include "App/AudioManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Task/TaskDataManager.h"
#include "Logic/Tutorial/CTaskGuideManager.h"
#include "UI/Competition/CPalaceUI.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Task/PlotTaskUI.h"
#include "UI/Task/TaskTip.h"
#include "UI/Task/TaskUI.h"

static std::map<int, TaskRoute::Go>& routes()
{
    static std::map<int, TaskRoute::Go> all;
    return all;
}

TaskRoute::TaskRoute(int skipType, Go way)
{
    routes()[skipType] = way;
}

static void closeTasks(const TaskTarget& target) // what the player has gone to takes their place
{
    enum { kScreen = 1, kWeb = 3, kShare = 6, kNowhere = 7 };
    constexpr int kTasksOfTheDay = 17;
    const bool staysHere = target.skipType == kWeb || target.skipType == kShare ||
        target.skipType == kNowhere || (target.skipType == kScreen && target.skipValue == kTasksOfTheDay);
    if (staysHere) return;
    if (auto* tasks = TaskUI::_getDialog()) tasks->closeUI();
    if (auto* story = PlotTaskUI::_getDialog()) story->closeUI();
    if (auto* palace = CPalaceUI::_getDialog()) palace->closeUI();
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
    const bool hasWay = way != routes().end();
    if (!hasWay && guide <= 0) {
        CSystemTip::showTid("maincity_not_built");
        return false;
    }
    target.isGuided = guide > 0;
    if (hasWay && !way->second(target)) return false;
    closeTasks(target);
    CTaskGuideManager::singleton().RunGuide(guide);
    return true;
}

void goOnWith(const ClientQuestInfo& quest)
{
    constexpr int kTaken = 55; // a sound
    if (quest.state != ClientQuestInfo::kComplete && !quest.config->SkipType)
        return void(showUniqueDialog<TaskTip>(quest.questId)); // there is no way; it says what is wanted
    if (quest.state != ClientQuestInfo::kComplete) {
        TaskRoute::go(targetOf(*quest.config), quest.config->GuideID);
        return;
    }
    AudioManager::singleton().PlayEffect(kTaken);
    TaskDataManager::singleton().requestTaskRewardByID(quest.questId);
}

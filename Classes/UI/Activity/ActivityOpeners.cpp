/*
 * Hooks the rewarded signals of three event managers up to one reward effect, so a gain is shown
 * by the same code whichever event it comes from, and no event page has to listen for it.
 */
#include "Logic/Activity/Gifts/C7DayskingRoadActivityManager.h"
#include "Logic/Activity/Gifts/CConquestEraManager.h"
#include "Logic/Activity/Wars/HolyActivityManager.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/ScreenOpeners.h"

// What a listed event gives, whatever page is open.
static void showGains(const std::vector<NumberValue>& rewards)
{
    RewardEffect::singleton().showNewReward(toRewards(rewards));
}

static const Opener s_rewards([](ScreenOpeners& open) {
    open.listen(C7DayskingRoadActivityManager::singleton().rewarded, showGains);
    open.listen(HolyActivityManager::singleton().rewarded, showGains);
    open.listen(CConquestEraManager::singleton().rewarded, showGains);
});

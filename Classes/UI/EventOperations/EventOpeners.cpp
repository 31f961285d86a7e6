#include "Logic/Activity/AccumulationManager.h"
#include "Logic/Activity/CommonExchangeManager.h"
#include "Logic/Activity/LuckyWheelManager.h"
#include "Logic/Activity/WeekCycleActivityManager.h"
#include "Logic/Store/LogicWeeklyPass.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/ScreenOpeners.h"

// What an event gives, whatever page is open.
static void showGains(const std::vector<NumberValue>& rewards)
{
    RewardEffect::singleton().showNewReward(toRewards(rewards));
}

static const Opener s_rewards([](ScreenOpeners& open) {
    open.listen(LuckyWheelManager::singleton().rewarded, showGains);
    open.listen(AccumulationManager::singleton().rewarded, showGains);
    open.listen(WeekCycleActivityManager::singleton().rewarded, showGains);
    open.listen(CommonExchangeManager::singleton().rewarded, showGains);
    open.listen(LogicWeeklyPass::singleton().rewarded, showGains);
});

#include "Logic/Activity/AccumulationManager.h"
#include "Logic/Activity/CommonExchangeManager.h"
#include "Logic/Activity/LuckyWheelManager.h"
#include "Logic/Activity/WeekCycleActivityManager.h"
#include "Logic/Store/CNoviceRechargeManager.h"
#include "Logic/Store/CRechargeSignManager.h"
#include "Logic/Store/DailyRechargeManager.h"
#include "Logic/Store/GroupBuyPrivilegeManager.h"
#include "Logic/Store/LogicWeeklyPass.h"
#include "Logic/Store/MonthCardManager.h"
#include "Logic/Store/PointMallManager.h"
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
    open.listen(MonthCardManager::singleton().rewarded, showGains);
    open.listen(DailyRechargeManager::singleton().rewarded, showGains);
    open.listen(CRechargeSignManager::singleton().rewarded, showGains);
    open.listen(CNoviceRechargeManager::singleton().rewarded, showGains);
    open.listen(GroupBuyPrivilegeManager::singleton().rewarded, showGains);
    open.listen(PointMallManager::singleton().rewarded, showGains);
});

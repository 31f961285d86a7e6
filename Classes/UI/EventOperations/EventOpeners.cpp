#include "Logic/Activity/AnniversaryManager.h"
#include "Logic/Activity/CommonExchangeManager.h"
#include "Logic/Activity/Games/LuckyWheelManager.h"
#include "Logic/Activity/Games/SolomonManager.h"
#include "Logic/Activity/Games/SweetyActivityManager.h"
#include "Logic/Activity/Gifts/AccumulationManager.h"
#include "Logic/Activity/Gifts/CBeginnerSignManager.h"
#include "Logic/Activity/Gifts/CCastleRewardManager.h"
#include "Logic/Activity/Gifts/CDailySignManager.h"
#include "Logic/Activity/Gifts/FixTimeEnjoyManager.h"
#include "Logic/Activity/Gifts/LogicBeginnerSignkill.h"
#include "Logic/Activity/Gifts/LogicSevenDayGift.h"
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
using Gains = std::vector<NumberValue>;
static void showGains(const Gains& rewards)
{
    RewardEffect::singleton().showNewReward(toRewards(rewards));
}
static void showGainsAndResources(const Gains& items, const Gains& resources)
{
    RewardEffect::singleton().showNewReward(toRewards(items, resources));
}

static const Opener s_rewards([](ScreenOpeners& open) {
    open.listen(CDailySignManager::singleton().rewarded, showGains);
    open.listen(CBeginnerSignManager::singleton().rewarded, showGains);
    open.listen(LogicBeginnerSignkill::singleton().rewarded, showGains);
    open.listen(CCastleRewardManager::singleton().rewarded, showGainsAndResources);
    open.listen(FixTimeEnjoyManager::singleton().rewarded, showGainsAndResources);
    open.listen(LuckyWheelManager::singleton().rewarded, showGains);
    open.listen(LogicSevenDayGift::singleton().rewarded, showGains);
    open.listen(LogicSevenDayGiftNew::singleton().rewarded, showGains);
    open.listen(AnniversaryManager::singleton().rewarded, showGains);
    open.listen(SolomonManager::singleton().rewarded, showGains);
    open.listen(SweetyActivityManager::singleton().eaten, [](NumberValue what) { showGains({what}); });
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

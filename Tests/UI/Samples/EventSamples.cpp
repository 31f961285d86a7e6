#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/LuckyWheelManager.h"
#include "Logic/CLoadingManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CProductManager.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Activity/ActivityRandDetailUI.h"
#include "UI/Activity/ActivityUI.h"
#include "UI/EventOperations/EventOperationsUI.h"
#include "UI/Store/CGiftBuySuccess.h"
#include "UI/Store/CGiftPackPopUI.h"

static constexpr int64_t kDaySec = 86400;

static Node* eventList()
{
    const int64_t now = SSTimer::getServerTime();
    CActivityManager::singleton().insertAction(
        {.activityId = 601, .firstRoundTime = now - kDaySec, .endTime = now + kDaySec}, [] { return 2; });
    return showUniqueDialog<ActivityUI>();
}

static Node* race()
{
    Node* screen = showUniqueDialog<ActivityRandDetailUI>(601);
    tell(CMSG_SYNC_CYCLE_ACTION{
        .activityId = 601,
        .score = 12'400,
        .rank = 4,
        .scoreGap = 1'850,
        .tasks = {1, 2, 3},
        .markAwards = {{20'000, {{10009, 1}}}, {10'000, {{10004, 5}}}}});
    return screen;
}

static Node* eventHub()
{
    LuckyWheelManager::singleton();
    const int64_t now = SSTimer::getServerTime();
    tell(CMSG_SYNC_WHEEL_INFO{
        .wheels = {{.beginTime = now - kDaySec, .endTime = now + kDaySec, .wheelType = 1, .roundIndex = 1}}});
    return showUniqueDialog<EventOperationsUI>(33);
}

static Node* giftPack(int pack)
{
    CGiftPackManager::singleton();
    CProductManager::singleton().onProductLst("3011;0.99;EUR/3031;4.99;EUR/");
    const GiftPackConfig gift{
        .smallGiftId = pack * 10 + 1,
        .baseGold = 500,
        .productId = pack * 10 + 1,
        .rewards = {{2, 10001, 5}, {2, 10002, 5}}};
    tell(CMSG_GIFTPACK_INFO{.categories = {{.packTypeId = pack, .smallGifts = {gift}}}});
    return showUniqueDialog<CGiftPackPopUI>(pack);
}

static const Samples s_events({
    {"event list", eventList},
    {"harvest race", race},
    {"event hub", eventHub},
    {"gift pack", [] { return giftPack(301); }},
    {"gift pack with gold", [] { return giftPack(303); }},
    {"purchase",
     [] {
         return showUniqueDialog<CGiftBuySuccess>(
             {.packTypeId = 301, .smallGift = {.baseGold = 500, .rewards = {{2, 10001, 5}}}});
     }},
});

#include "Base/DateTime.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/Activity/CommonExchangeManager.h"
#include "Logic/Activity/Games/CAskAnswerActivityManager.h"
#include "Logic/Activity/Games/LuckyWheelManager.h"
#include "Logic/Activity/Gifts/C7DayskingRoadActivityManager.h"
#include "Logic/Activity/RushRankManager.h"
#include "Logic/Activity/Wars/HolyActivityManager.h"
#include "Logic/CLoadingManager.h"
#include "Logic/CUserManager.h"
#include "Logic/Map/LogicAnubis.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CProductManager.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Activity/Activity7DaysKingRoadUI.h"
#include "UI/Activity/Activity7DaysRewardExchangeUI.h"
#include "UI/Activity/ActivityAnubisUI.h"
#include "UI/Activity/ActivityAskAnswerApplyUI.h"
#include "UI/Activity/ActivityAskAnswerQuestionUI.h"
#include "UI/Activity/ActivityAskAnswerResultUI.h"
#include "UI/Activity/ActivityHolyUI.h"
#include "UI/Activity/ActivityOperationUI.h"
#include "UI/Activity/ActivityRandDetailUI.h"
#include "UI/Activity/ActivityRushRankUI.h"
#include "UI/Activity/ActivitySpecialDetailUI.h"
#include "UI/Activity/ActivityUI.h"
#include "UI/Activity/ActivityWeeklyCalendarUI.h"
#include "UI/Activity/ConquerUI.h"
#include "UI/EventOperations/EventOperationsUI.h"
#include "UI/Foundation/Events/ActivityRewardExchangeNumBoxUI.h"
#include "UI/Store/CGiftBuySuccess.h"
#include "UI/Store/CGiftPackPopUI.h"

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

static void tellServerBegan(int64_t daysAgo)
{
    CUserManager::singleton();
    GetMainPlayer()->setServerId(1);
    tell(CMSG_SYNC_SERVER_INFO_LIST{
        .servers = {{.serverId = 1, .openTime = SSTimer::getServerTime() - daysAgo * kDaySec}}});
}

static Node* calendar()
{
    CActivityManager::singleton();
    tellServerBegan(100);
    return showUniqueDialog<ActivityWeeklyCalendarUI>();
}

static Node* calendarEntry()
{
    CActivityManager::singleton();
    tellServerBegan(100);
    return showUniqueDialog<WeeklyCalendarActivityDetailUI>(4);
}

static Node* kingsRoad()
{
    const int64_t now = SSTimer::getServerTime();
    C7DayskingRoadActivityManager::singleton();
    tell(CMSG_SYNC_KING_ROAD_QUEST_INFO{
        .claimedTaskIds = {1},
        .beginTime = now - 3 * kDaySec,
        .endTime = now + 4 * kDaySec,
        .taskValues = {{18, 101, 1}, {127, 1, 350}}});
    return showUniqueDialog<Activity7DaysKingRoadUI>();
}

static Node* swapStall()
{
    const int64_t now = SSTimer::getServerTime();
    CommonExchangeManager::singleton();
    tell(CMSG_SYNC_COMMON_EXCHAGE_ACTIVITY_INFO{.exchanges = {{628, now - kDaySec, now + kDaySec}}});
    return showUniqueDialog<Activity7DaysRewardExchangeUI>(628);
}

static Node* builderRace()
{
    const int64_t now = SSTimer::getServerTime();
    RushRankManager::singleton();
    tell(CMSG_SYNC_RUSH_ACTION_CONFIG{.actions = {{1, now - kDaySec, now + kDaySec, {1, 2}}}});
    Node* screen = showUniqueDialog<ActivityRushRankUI>(0);
    tell(CMSG_SYNC_RUSH_ACTION{
        .rushIndex = 1,
        .score = 8'450,
        .rank = 2,
        .scoreGap = 1'150,
        .ranks = {{.id = 1, .score = 9'600, .name = "Old Pike", .leagueName = "SPN"}}});
    return screen;
}

static void tellQuiz(int64_t daysAgo)
{
    const int64_t begin = SSTimer::getServerTime() - daysAgo * kDaySec - 3600;
    CAskAnswerActivityManager::singleton();
    tell(CMSG_SYNC_ASK_ANSWER_ACTION{
        .beginTime = begin,
        .endTime = begin + 7 * kDaySec,
        .roundDuration = int32_t(5 * kDaySec),
        .roundInterval = int32_t(2 * kDaySec)});
    tell(CMSG_ASK_MODULE_INFO{
        .examFlags = 1,
        .examStartTime = SSTimer::getServerTime() - 10,
        .examState = 1,
        .coins = 12,
        .rightCount = 1,
        .questionIds = {1, 2, 3}});
}

static Node* quizDays()
{
    tellQuiz(2);
    return showUniqueDialog<ActivityAskAnswerApplyUI>();
}

static Node* quizQuestion()
{
    tellQuiz(2);
    return showUniqueDialog<ActivityAskAnswerQuestionUI>();
}

static Node* holyPlaces()
{
    HolyActivityManager::singleton();
    tellServerBegan(3);
    tell(CMSG_SYNC_HOLY_PLACE_ACTION_INFO{
        .kingdomScore = 2'600, .personalScores = {{1, 26}}, .leagueScores = {{1, 61}}});
    return showUniqueDialog<ActivityHolyUI>(638);
}

static Node* camelWeeks()
{
    const int64_t now = SSTimer::getServerTime();
    COperationActivityManager::singleton();
    tell(CMSG_SYNC_OPERATION_ACTION_CONFIG{
        .actions = {{1, now - kDaySec, now + kDaySec}}, .camelConfigId = 1});
    Node* screen = showUniqueDialog<ActivityOperationUI>(622);
    tell(CMSG_SYNC_OPERATION_ACTION{
        .actionType = 1, .score = 4'200, .rank = 3, .ownPointScores = {{1, 480}, {2, 140}}});
    return screen;
}

static Node* guest()
{
    const auto now = uint64_t(SSTimer::getServerTime());
    LogicAnubis::singleton();
    tell(CMSG_SYNC_LEAGUE_BOSS_ACTION_CONFIG{
        .actions = {{2, now - kDaySec, now + kDaySec, uint32_t(2 * kDaySec), uint32_t(5 * kDaySec)}}});
    return showUniqueDialog<ActivityAnubisUI>(646);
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
    return showUniqueDialog<CGiftPackPopUI>({pack});
}

static const Samples s_events({
    {"event list", eventList},
    {"harvest race", race},
    {"special event", [] { return showUniqueDialog<ActivitySpecialDetailUI>(602); }, {}, true},
    {"calendar of the week", calendar},
    {"calendar entry", calendarEntry},
    {"kings road", kingsRoad, {}, true},
    {"swap stall", swapStall, {}, true},
    {"how many swaps",
     [] {
         return showUniqueDialog<ActivityRewardExchangeNumBoxUI>(
             {.price = {{RewardInfo::Item, 10001, 2}}, .goods = {{RewardInfo::Item, 10002, 1}}, .left = 5});
     }},
    {"builder race", builderRace, {}, true},
    {"quiz days", quizDays},
    {"quiz question", quizQuestion, {}, true},
    {"quiz passed", [] { return showUniqueDialog<ActivityAskAnswerResultSuc>(3); }},
    {"quiz failed", [] { return showUniqueDialog<ActivityAskAnswerResultFail>(1); }},
    {"quiz prizes", [] { return showUniqueDialog<ActivityAskAnswerResultReward>(); }},
    {"holy places", holyPlaces, {}, true},
    {"holy boxes", [] { return showUniqueDialog<ActivityHolyRewardUI>(); }},
    {"ages", [] { return showUniqueDialog<ConquerUI>(); }},
    {"camel weeks", camelWeeks, {}, true},
    {"league guest", guest, {}, true},
    {"event hub", eventHub},
    {"gift pack", [] { return giftPack(301); }, {}, true},
    {"gift pack with gold", [] { return giftPack(303); }, {}, true},
    {"purchase",
     [] {
         return showUniqueDialog<CGiftBuySuccess>(
             {.packTypeId = 301, .smallGift = {.baseGold = 500, .rewards = {{2, 10001, 5}}}});
     }},
});

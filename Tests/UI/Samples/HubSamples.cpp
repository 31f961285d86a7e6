// The pages of the event hub, as the local server fills them, and the windows that they open.
#include "Logic/Activity/Games/CFlipCardManager.h"
#include "Logic/Activity/Games/LuckyLineManager.h"
#include "Logic/Activity/Games/SweetyActivityManager.h"
#include "Logic/Activity/Gifts/LogicSevenDayGift.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/EventOperations/BeginnerSignkillUI.h"
#include "UI/EventOperations/EventOperationsPageAccumulation.h"
#include "UI/EventOperations/EventOperationsPageSign.h"
#include "UI/EventOperations/EventOperationsUI.h"
#include "UI/EventOperations/EventPageFlipCardActivity.h"
#include "UI/EventOperations/EventPageSolomon.h"
#include "UI/EventOperations/EventPageSweetyActivity.h"
#include "UI/EventOperations/OnlineRewardsPageVipBox.h"
#include "UI/EventOperations/OnlineRewardsUI.h"

// The number is captured by value because the lambda outlives this call; a reference to the
// parameter would dangle.
static Sample hubPage(const char* name, int number)
{
    return {name, [number] { return showUniqueDialog<EventOperationsUI>(number); }, {}, true};
}

// Fills the plates from the kitchen's own menus, both by request and in a told message, then asks
// for the cooking and opens the page. Plates count from 1 up to and including kPlates.
static Node* desserts()
{
    auto& kitchen = SweetyActivityManager::singleton();
    CMSG_DESSERT_ACTION_REWARD_INFO_RETURN info;
    for (int plate = 1; plate <= SweetyActivityManager::kPlates; ++plate) {
        auto dishes = kitchen.getMenu(plate);
        // Keeps the first dishes that fit: with room for 2, a menu of 5 loses its last 3. A menu
        // shorter than the room would be filled up with zeros.
        dishes.resize(size_t(SweetyActivityManager::getRoom(plate)));
        // The request and the message below take the same shortened list, so both sides agree on
        // the plates.
        kitchen.requestSetReward(plate, dishes);
        for (const int dish : dishes)
            info.plates.push_back({.plateId = plate, .rewardId = dish});
    }
    tell(info);
    // Comes after the loop and the message, when all plates are set.
    kitchen.requestCooking();
    return showUniqueDialog<EventOperationsUI>(SweetyActivityManager::kPage);
}

static Node* pudding() // that nobody has touched
{
    // The event began a minute ago and lasts another day, so it is running whenever the sample is
    // opened.
    tell(CMSG_SYNC_DESSERT_ACTION_QUEST_INFO{
        .beginTime = SSTimer::getServerTime() - 60, .endTime = SSTimer::getServerTime() + 86400});
    // Fills desserts, whereas desserts() above fills plates of the same message.
    tell(CMSG_DESSERT_ACTION_REWARD_INFO_RETURN{.desserts = {{.plateId = 1, .rewardId = 1}}});
    return showUniqueDialog<SweetyActivityMsgBox>();
}

// Started a minute ago with a day to stay open, so the page is shown inside its open time.
static Node* newGifts()
{
    tell(CMSG_LUXURY_NEW_CONFIG_INFO{
        .beginTime = SSTimer::getServerTime() - 60, .openDuration = 86400, .closedDuration = 86400});
    return showUniqueDialog<EventOperationsUI>(LogicSevenDayGiftNew::kPage);
}

static Node* oldGifts() // bought the day before yesterday; one is taken
{
    constexpr int64_t kDaySec = 86400;
    // The purchase lies 2 * 86'400 = 172'800 seconds back and only one day is taken, so the gifts
    // are behind the days gone by.
    tell(CMSG_LUXURY_REWARD_INFO{.takenDays = 1, .buyTime = SSTimer::getServerTime() - 2 * kDaySec});
    return showUniqueDialog<EventOperationsUI>(LogicSevenDayGift::kPage);
}

// Tells a running event with two cards turned, and then the rewards. Two entries share it: the
// page and the window that lists the cards.
static void tellCards()
{
    CMSG_SYNC_TREASURE_CARD_QUEST_INFO info{
        .beginTime = SSTimer::getServerTime() - 60,
        .endTime = SSTimer::getServerTime() + 86400,
        .activityType = 19};
    // The places count from 0, so these are the first and the fifth. Their values, {1, 1} and {1,
    // 4}, are both among the five rewards told below.
    info.flippedCards[0] = {1, 1}, info.flippedCards[4] = {1, 4};
    tell(info);
    tell(CMSG_TREASURE_CARD_REWARD_INFO_RETURN{.cardRewards = {{1, 1}, {1, 2}, {1, 3}, {1, 4}, {1, 5}}});
}

static Node* turnedCards()
{
    tellCards();
    // The page number equals the activityType told in tellCards.
    return showUniqueDialog<EventOperationsUI>(19);
}

static Node* fullLines() // a row and a column
{
    CMSG_SYNC_LUCKY_LINE_INFO info{
        .beginTime = SSTimer::getServerTime() - 60, .endTime = SSTimer::getServerTime() + 86400};
    // Cards 1 to 5 make the row. 5 * card - 3 gives 2, 7, 12, 17 and 22, the second column of a
    // grid five wide. Card 2 lies in both, so nine cards are set and not ten.
    for (int card = 1; card <= 5; ++card)
        info.cards[card] = info.cards[5 * card - 3] = 1;
    tell(info);
    return showUniqueDialog<EventOperationsUI>(LuckyLineManager::kPage);
}

// Helpers without parameters, such as oldGifts, stand here by name; a dialog that takes an
// argument needs a lambda around it.
static const Samples s_hub({
    hubPage("first days", 1),
    hubPage("month of gifts", 2),
    {"gifts for signing", [] { return showUniqueDialog<CDailyMainUI>(); }, {}, true},
    hubPage("news of the hub", 5),
    hubPage("castle gifts", 6),
    hubPage("castle fund", 7),
    hubPage("saving up", 8),
    hubPage("lucky box", 11),
    hubPage("big picture", 12),
    hubPage("scratch card", 17),
    {"seven gifts", oldGifts, {}, true},
    {"seven more gifts", newGifts, {}, true},
    hubPage("treasure cards", 19),
    {"treasure cards turned", turnedCards, {}, true},
    hubPage("free lunch", 22),
    hubPage("pudding hour", 21),
    hubPage("lucky wheel", 33),
    {"pudding eaten", desserts, {}, true},
    hubPage("treasure map", 23),
    hubPage("five in a row", 25),
    {"two in a row are full", fullLines, {}, true},
    {"places of the rich", [] { return showUniqueDialog<CAccumulationRankPage>(1); }, {}, true},
    {"points of purchases", [] { return showUniqueDialog<EventOperationsPointsDesUI>(); }, {}, true},
    {"cards that lay there",
     [] {
         // The rewards have to be told first, as this window is opened without any argument.
         tellCards();
         return showUniqueDialog<FlipCardActivityRewardShow>();
     },
     {},
     true},
    {"reward for laps", [] { return showUniqueDialog<SolomonChooseBox>(); }, {}, true},
    {"gift of the hunters", [] { return showUniqueDialog<BeginnerSignkillUI>(); }, {}, true},
    {"boxes for those who stay", [] { return showUniqueDialog<OnlineRewardsUI>(); }, {}, true},
    {"boxes for VIPs",
     [] { return showUniqueDialog<OnlineRewardsUI>(OnlineRewardsUI::kVipBoxes); },
     {},
     true},
    {"box for a VIP", [] { return showUniqueDialog<VipBoxDetailUI>(3); }, {}, true},
    {"throw the pudding away", pudding, {}, true},
});

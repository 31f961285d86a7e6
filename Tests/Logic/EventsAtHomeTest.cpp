// What the day's tasks and events promise, the local server pays.
#include "Base/DateTime.h"
#include "Config/Quest.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Events/Contests.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/Lord/Bag.h"
#include "Logic/Activity/AnniversaryManager.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/Activity/ChampionshipManager.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Activity/Games/RuinsManager.h"
#include "Logic/Activity/Games/SweetyActivityManager.h"
#include "Logic/Activity/Gifts/C7DayskingRoadActivityManager.h"
#include "Logic/Activity/Gifts/CCastleRewardManager.h"
#include "Logic/Activity/Gifts/CConquestEraManager.h"
#include "Logic/Activity/Gifts/LogicBeginnerSignkill.h"
#include "Logic/Activity/Wars/CWorldBossActivityManager.h"
#include "Logic/Activity/WeekCycleActivityManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/Science/ScienceGrowManager.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/DailyRechargeManager.h"
#include "Logic/Store/PointMallManager.h"
#include "Logic/Task/TaskDataManager.h"
#include "Net/Taps.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Tests/Logic/AtHome.h"

TEST_F(AtHome, BuildingEarnsPointsAndTheirBoxesComeByMail)
{
    constexpr int kField = 71, kCamels = COperationActivityManager::kCamels;
    const auto points = [&] {
        operations().request_QUERY_OPERATION_ACTION(kCamels);
        run(1);
        return operations().getOwnScore(kCamels);
    };
    const int64_t before = points();
    buildings().request(BuildingOperation::UpgradeForGold, kField);
    EXPECT_GT(points(), before);
    const auto boxes = [] {
        return std::ranges::count_if(
            CMailManager::singleton().getMailGroup(kMailNotice), [](const MailPtr& mail) {
                return mail->info.content.find(R"("type":622)") != std::string::npos &&
                    mail->info.accessory.size() == 1;
            });
    };
    EXPECT_EQ(boxes(), 0);
    countCamel(server, 2'000);
    EXPECT_GT(points(), 2'000);
    EXPECT_EQ(boxes(), 1);
}

TEST_F(AtHome, AnOrderThatWentWithTheLineIsToldAndNotGivenAgain)
{
    constexpr int kField = 71;
    const auto isTold = [this] {
        return std::ranges::count(std::exchange(tips, {}), "order_no_answer") == 1;
    };
    const auto loseLine = [this] {
        run(1);
        server.cut();
        server.delayMs = 0;
        run(5);
    };
    const auto build = [&](int field) {
        buildings().request(BuildingOperation::Upgrade, field);
        loseLine();
        return buildings().getBuilding(field)->isBusy();
    };
    server.once<CMSG_BUILDING_OPERAT_REQUEST>([](auto&) {});
    server.delayMs = 3000;
    EXPECT_FALSE(build(kField));
    EXPECT_TRUE(isTold());
    EXPECT_TRUE(build(kField));
    EXPECT_FALSE(isTold());
    server.delayMs = 3000; // it is heard, and its answer gets lost
    EXPECT_TRUE(build(kField + 1));
    EXPECT_TRUE(isTold());

    server.delayMs = 3000; // this one costs nothing
    Taps::singleton().during([] { MessageSubject::singleton().send(CMSG_APPLY_ENTER_LEAGUE_FAST{}); });
    server.sent();
    loseLine();
    EXPECT_TRUE(isTold());
    EXPECT_EQ(server.sent().find("CMSG_APPLY_ENTER_LEAGUE_FAST"), std::string::npos);

    server.delayMs = 3000; // the chat says its lines again itself
    Taps::singleton().during([] { ChatManager::singleton().sendChatMessage(eCC_World, "hello"); });
    loseLine();
    EXPECT_FALSE(isTold());
}

TEST_F(AtHome, AHarvestThatWentWithTheLineIsThereForTheNextTap)
{
    constexpr int kField = 71;
    ASSERT_TRUE(buildings().getBuilding(kField)->isResourceFull());
    server.once<CMSG_BUILDING_OPERAT_REQUEST>([](auto&) {});
    buildings().collect(kField);
    run(1);
    server.cut();
    run(5);
    EXPECT_TRUE(buildings().getBuilding(kField)->isResourceFull());
    buildings().collect(kField);
    run(1);
    EXPECT_FALSE(buildings().getBuilding(kField)->isResourceFull());
}

TEST_F(AtHome, WhatAPageShowsAsReadyIsPaid)
{
    constexpr int kMonsters = 57, kTraining = 127;
    auto& road = C7DayskingRoadActivityManager::singleton();
    auto& week = WeekCycleActivityManager::singleton();
    auto& ages = CConquestEraManager::singleton();
    auto& champion = ChampionshipManager::singleton();
    auto& growth = ScienceGrowManager::singleton();
    auto& castle = CCastleRewardManager::singleton();
    const struct {
        const char* name;
        std::function<int()> countReady;
        std::function<void()> take;
    } pages[] = {
        {"king's road", [&] { return road.GetTatalCanClaimCount(); },
         [&] {
             for (int day = 1; day <= road.GetActivityDay(); ++day)
                 for (const auto& task : road.getTasks(day))
                     if (task.isReady()) road.request_KING_ROAD_REWARD(task.row->Id);
             if (road.isCanClaimTotal()) road.request_KING_ROAD_SCORE_REWARD_REQUEST();
         }},
        {"busy week", [&] { return week.GetTatalCanClaimCount(); },
         [&] {
             for (const auto& task : week.getTasks())
                 if (task.isReady()) week.requestWeekCycleAward(task.row->Id);
         }},
        {"ages", [&] { return int(ages.isHaveCanGetRewardTip()); },
         [&] {
             for (const auto* age : EraXml::singleton().getDataArr())
                 for (const auto* step : age->getDataArr())
                     if (ages.getState(age->ChapterID, *step) == CConquestEraManager::State::Ready)
                         ages.requestReward(age->ChapterID, step->ID);
         }},
        {"championship", [&] { return int(champion.isRewardCanGet()); },
         [&] { champion.requestGainReward(); }},
        {"researches", [&] { return growth.getCountReceiveReward(1); },
         [&] { growth.requestAllScieneceGrowAward(); }},
        {"castle", [&] { return castle.getSteps(CCastleRewardManager::Gifts).countReady(); },
         [&] {
             for (int step = 1; step <= 4; ++step)
                 castle.requestReward(CCastleRewardManager::Gifts, step);
         }},
    };
    server.earn(kAttrChampionPoints, 500);
    cityOf(server).buildings[1].level = 9; // the castle
    server.obey("/event 639 now");         // the busy week
    enter();
    server.reached(kTraining, 1, 500);
    for (int i = 0; i < 5; ++i)
        server.reached(kMonsters, 4, 1);
    run(5 * kDaySec); // all days of the road are open
    run(5);           // and all news of them is read
    for (const auto& page : pages) {
        const auto gifts = [&] {
            int all = 0;
            for (const auto& [id, count] : server.data<Bag>("Item").counts)
                all += count;
            return all;
        };
        const int before = gifts();
        EXPECT_GT(page.countReady(), 0) << page.name;
        page.take();
        run(1);
        EXPECT_EQ(page.countReady(), 0) << page.name;
        EXPECT_GT(gifts(), before) << page.name;
    }
}

TEST_F(AtHome, ADaysTaskIsDoneWhenAllOfItIs)
{
    const auto& tasks = TaskDataManager::singleton();
    const auto timesDone = [&](int id) {
        for (const auto& task : tasks.getDailyTasks())
            if (task.config->ID == id) return task.count;
        return -1;
    };
    for (const auto& [id, task] : CDailyTaskConfig::singleton().getConfigInfo()) {
        server.didToday(task.Type, task.Progress - 1);
        run();
        EXPECT_EQ(timesDone(id), 0) << task.TidName;
        server.didToday(task.Type, 1);
        run();
        EXPECT_EQ(timesDone(id), 1) << task.TidName;
    }
}

TEST_F(AtHome, PointsOfAContestFillItsBoxesAndItsPlacesArePaid)
{
    constexpr unsigned kRace = 601;
    constexpr const char* kOfRace = R"("type":601)";
    auto& events = CActivityManager::singleton();
    const auto letters = [](const char* type) {
        return std::ranges::count_if(CMailManager::singleton().getMailGroup(kMailNotice), [&](auto& mail) {
            return mail->info.content.find(type) != std::string::npos && !mail->info.accessory.empty();
        });
    };
    const auto standing = [&] {
        events.requestActivityInfoByID(kRace);
        run(1);
        return events.getMyActivityInfo();
    };
    sleep(7 * kDaySec); // then the others have points, too
    enter();
    countDeed(server, Deed::Training, 3'000);
    run(10);
    const auto before = standing();
    const int64_t box = events.getMarkAwardInfo().next()->mark, boxes = letters(kOfRace);
    countDeed(server, Deed::Training, box - before.score);
    const auto after = standing();
    EXPECT_EQ(after.score, box);
    EXPECT_LT(after.rank, before.rank);
    EXPECT_EQ(letters(kOfRace), boxes + 1);
    server.obey("/event 601 after");
    for (int login = 0; login < 2; ++login, server.enter()) { // they pay once
        run(10);
        EXPECT_EQ(letters(kOfRace), boxes + 2);
    }
}

TEST_F(AtHome, WhoComesBackIsTrulyToldWhichThrowsAreFree)
{
    auto& ruins = RuinsManager::singleton();
    const int free = ruins.getTipNum();
    ruins.enter();
    run(1);
    ruins.beginThrow();
    ruins.land();
    run(1);
    ruins.OnGameReloaded();
    enter();
    run(10);
    EXPECT_EQ(ruins.getTipNum(), free - 1);
}

TEST_F(AtHome, TheBossOfTheRuinsComesOnceHoweverOftenHeIsTold)
{
    auto& ruins = RuinsManager::singleton();
    int came = 0;
    listen(ruins.bossCame, [&] { ++came; });
    ruins.enter();
    run(1);
    server.enter(); // as at midnight
    run(1);
    EXPECT_EQ(came, 1);
    for (int i = 0; i < 20 && came < 2; ++i, run(1))
        ruins.beginThrow(), ruins.land();
    EXPECT_EQ(came, 2); // another one
}

TEST_F(AtHome, AFreeThrowThatNeverLandsIsStillFree)
{
    auto& ruins = RuinsManager::singleton();
    const int free = ruins.getTipNum();
    ruins.enter();
    run(1);
    ruins.beginThrow();
    ruins.leave();
    run(1);
    EXPECT_EQ(ruins.getTipNum(), free);
}

TEST_F(AtHome, AnotherRoundOfTheBossTakesNoFightsAway)
{
    const auto& boss = CWorldBossActivityManager::singleton();
    sleep(2 * kHourSec);
    server.enter();
    run(2);
    const int most = CWorldBossActivityManager::getAttackMaxTimes();
    EXPECT_EQ(boss.getAttackLeftTimes(), most);
    server.obey("/event 604 now");
    run(1);
    EXPECT_EQ(boss.getAttackLeftTimes(), most);
}

TEST_F(AtHome, WhoWinsFromTheTreasureChestIsAmongItsWinners)
{
    auto& ruins = RuinsManager::singleton();
    int64_t won = 0;
    listen(ruins.jackpotWon, [&](int64_t gold) { won = gold; });
    ruins.enter();
    run(1);
    for (int i = 0; i < 20 && !won; ++i, run(1))
        ruins.beginThrow(), ruins.land();
    ASSERT_GT(won, 0);
    EXPECT_EQ(std::ranges::count(ruins.getWinners(), won, &StakeRankInfo::gold), 1);
}

TEST_F(AtHome, TheHuntersGiftIsToldWhenItIsTakenNotWithEachLogin)
{
    int told = 0;
    listen(ItemManager::singleton().rewardsCame, [&](auto&) { ++told; });
    server.obey("/event 656 now");
    run(10);
    LogicBeginnerSignkill::singleton().requestReceiveSignActivity();
    run();
    EXPECT_EQ(told, 1);
    enter();
    run(1);
    EXPECT_EQ(told, 1);
}

TEST_F(AtHome, ARoundThatThePlayerSeesBeginHoldsNoMoreForHimThanTheNext)
{
    std::map<std::string, std::set<int>> ready; // what can be taken as it begins
    for (int day = 0; day < 28; ++day) {
        const auto note = [&](const std::string& what, const EventTimes::Round& round, int count) {
            const bool beginsToday = round.isRunning() && round.begin / kDaySec == server.now() / kDaySec;
            if (day && beginsToday) ready[what].insert(count);
        };
        for (const auto& event : events().getListed())
            note("event " + std::to_string(event.id), event.round, events().getTipNum(event.id));
        for (const int page : hub().getPages())
            note("page " + std::to_string(page), hub().getRound(page), hub().getTipNum(page));
        sleep(kDaySec);
        enter();
    }
    EXPECT_GT(ready.size(), 20u);
    for (const auto& [what, counts] : ready)
        EXPECT_EQ(counts.size(), 1u) << what;
}

TEST_F(AtHome, AStallThatComesAgainHasAllItsGoods)
{
    auto& stall = PointMallManager::singleton();
    const auto left = [&] {
        run(2); // a server tells much at once
        return stall.getShopInfo().at(0).left;
    };
    server.obey("/event 634 now");
    const int most = left();
    stall.requestBuyItem(stall.getShopInfo().at(0).id, 1);
    EXPECT_EQ(left(), most - 1);
    server.obey("/event 634 soon");
    EXPECT_EQ(left(), most) << "the game has run on since";
}

TEST_F(AtHome, TheNextPassIsForSaleHoweverLateTheLastOneWasBought)
{
    constexpr int kPass = 341;
    const auto isForSale = [&] {
        run(2); // all events are told again
        return CGiftPackManager::singleton().getFirstGiftPack(kPass) != nullptr;
    };
    EXPECT_TRUE(isForSale());
    server.obey("/paid 3411");
    EXPECT_FALSE(isForSale());
    server.obey("/event 646 soon");
    EXPECT_TRUE(isForSale());
}

TEST_F(AtHome, AMealThatFollowsTheKitchensRestIsKept)
{
    auto& kitchen = SweetyActivityManager::singleton();
    const auto cook = [&] {
        for (int plate = 1; plate <= SweetyActivityManager::kPlates; ++plate) {
            std::vector<int> dishes = kitchen.getMenu(plate);
            dishes.resize(size_t(SweetyActivityManager::getRoom(plate)));
            kitchen.requestSetReward(plate, dishes);
            run();
        }
        kitchen.requestCooking();
        run();
    };
    addItems(server, kitchen.getUseItemAndNum().id, 100);
    cook();
    while (kitchen.getStage() == SweetyActivityManager::Stage::Eat && kitchen.requestEat())
        run();
    EXPECT_EQ(kitchen.getStage(), SweetyActivityManager::Stage::Rest);
    run(double(kitchen.getRestEnd() - server.now()) + 5); // his page stays open
    cook();
    kitchen.requestInfo(); // and opens once more
    run();
    EXPECT_EQ(kitchen.getStage(), SweetyActivityManager::Stage::Eat);
}

TEST_F(AtHome, TheLastBoxForRechargesWaitsWhateverTheNextDayBrings)
{
    constexpr int kLast = 5, kEvent = DailyRechargeManager::Everybody;
    auto& recharges = DailyRechargeManager::singleton();
    const auto state = [&] {
        run(1);
        return recharges.getDays(kEvent).at(kLast - 1).state;
    };
    server.obey("/event 626 now");
    for (int day = 1; day <= kLast; ++day) {
        server.obey("/paid 3021"); // enough for every day
        server.obey("/midnight");
        run(20); // it tells all anew
    }
    server.obey("/paid 3131"); // not enough for the last
    EXPECT_EQ(state(), RechargeDay::Ready);
    EXPECT_TRUE(recharges.requestDailyRechargeAward(kEvent, kLast));
    EXPECT_EQ(state(), RechargeDay::Taken);
}

TEST_F(AtHome, AFinishedPictureIsFollowedByTheNextAndTheLastOneStillTakesGifts)
{
    auto& party = AnniversaryManager::singleton();
    const auto give = [&](int cakes) {
        party.requestDonate(cakes);
        run(1);
    };
    addItems(server, party.getDonateItemID(), 100);
    const int64_t before = party.getProgress(), needed = AnniversaryManager::getPicture(1)->DonateMax;
    give(60);
    EXPECT_EQ(party.getCurrentPhotoID(), 2);
    EXPECT_EQ(party.getProgress(), before + 6'000 - needed);
    give(20);
    EXPECT_TRUE(party.isCompleted());
    server.obey("/midnight");
    run(20); // it tells all anew
    EXPECT_EQ(party.getBoxes().countReady(), 0);
    give(10);
    EXPECT_EQ(party.getBoxes().countReady(), 3);
}

TEST_F(AtHome, AFrameThatComesWithAPackIsThereAtOnceAndForGood)
{
    constexpr int kFrame = 6;
    const auto& champion = ChampionshipManager::singleton();
    EXPECT_FALSE(champion.isChatBoxEnabled(kFrame));
    server.obey("/paid 3811");
    run(1);
    EXPECT_TRUE(champion.isChatBoxEnabled(kFrame));
    server.obey("/event 660 soon"); // the next season, which needs another pack
    run(11);
    EXPECT_FALSE(champion.isAdvanceRewardEnable());
    EXPECT_TRUE(champion.isChatBoxEnabled(kFrame));
}

TEST_F(AtHome, TheSecondSeasonHasItsOwnRewards)
{
    constexpr int kOfSecond = 10420; // for each of its levels, with a pack
    auto& champion = ChampionshipManager::singleton();
    const int& owned = server.data<Bag>("Item").counts[kOfSecond];
    const int before = owned;
    server.obey("/event 660 soon");
    run(11);
    server.obey("/paid 3811");
    run(1);
    EXPECT_EQ(champion.getCurrentSeasonID(), 2);
    champion.requestGainReward();
    run(1);
    EXPECT_EQ(owned, before + 1);
    EXPECT_FALSE(champion.isRewardCanGet());
}

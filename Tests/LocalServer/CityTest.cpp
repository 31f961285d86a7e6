// What a player's city gives at home is what the game's screens promise.
#include "LocalServer/City/City.h"

#include "Config/Xml/Boss.h"
#include "Config/Xml/Castle.h"
#include "Config/Xml/Item.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/Bonuses.h"
#include "LocalServer/City/Wall.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Lord/Prison.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/PMCommandMsg.h"
#include "Protocol/Account/ServerNameMsg.h"
#include "Protocol/City/BankMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/CityBuffMsg.h"
#include "Protocol/City/PatrolMsg.h"
#include "Protocol/City/SoldierMsg.h"
#include "Protocol/City/TrapMsg.h"
#include "Protocol/City/WishPoolMsg.h"
#include "Protocol/Events/AccumulationMsg.h"
#include "Protocol/Events/SecretBossMsg.h"
#include "Protocol/Family/ChildMsg.h"
#include "Protocol/Family/WifeMsg.h"
#include "Protocol/League/LeagueBuildMsg.h"
#include "Protocol/Lord/HeroSoulMsg.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Protocol/Lord/LordCatchMsg.h"
#include "Protocol/Lord/LordSkillMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Map/MarchKinds.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Map/PveMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Social/MailMsg.h"
#include "Tests/LocalServer/CityAtHome.h"

TEST_F(CityAtHome, WhatIsGivenUpBringsHalfOfItsCost)
{
    EXPECT_EQ(gainedBy(CMSG_TRAP_DESTROY{.trapId = 1, .count = 3}, kWood), 150);
    EXPECT_EQ(gainedBy(CMSG_TRAP_DESTROY{.trapId = 1, .count = 900}, kWood), 850) << "17 are left";
    EXPECT_EQ(gainedBy(CMSG_TRAP_BUILD{.payment = 1, .trapId = 1, .count = 5}, kWood), -500);
    EXPECT_EQ(gainedBy(CMSG_TRAP_BUILD_CANCEL{}, kWood), 250);
    gainedBy(CMSG_TRAP_BUILD{.payment = 1, .trapId = 1, .count = 5}, kWood);
    sleep(3600);
    EXPECT_EQ(gainedBy(CMSG_TRAP_BUILD_CANCEL{}, kWood), 0) << "they were finished";
    EXPECT_EQ(gainedBy(CMSG_SOLDIER_DISMISS_REQUEST{.soldierType = 1, .count = 10}, kFood), 200);
    enum { kUpgrade = 8, kGiveUp = 10 };
    const int64_t cost = -gainedBy(CMSG_BUILDING_OPERAT_REQUEST{.operation = kUpgrade, .position = 2}, kWood);
    EXPECT_GT(cost, 0);
    EXPECT_EQ(gainedBy(CMSG_BUILDING_OPERAT_REQUEST{.operation = kGiveUp, .position = 2}, kWood), cost / 2);
}

TEST_F(CityAtHome, WhatIsBoughtCostsWhatItsButtonSays)
{
    constexpr int kGold = 1, kMedals = 9, kShield = 10201;
    const CMSG_CITY_BUFF_GET_USE buy{.buffId = 2, .itemId = kShield};
    EXPECT_EQ(gainedBy(buy, kGold), -500);
    EXPECT_EQ(gainedBy(buy, kMedals), 0) << "other shops ask for them";
    EXPECT_EQ(gainedBy(CMSG_CHANGE_SERVER_FLAG_REQUEST{.bannerId = 3}, kGold), -300);
    EXPECT_EQ(gainedBy(CMSG_CHANGE_SERVER_NAME_REQUEST{.serverName = "Mill"}, kGold), -500);
}

TEST_F(CityAtHome, GoldInTheBankIsNotSpent)
{
    constexpr int kGold = 1, kBank = 10;
    CMSG_ACCUMULATION_INFO event;
    MessageSubject::singleton().registerListener<decltype(event)>(this, [&](const auto& m) { event = m; });
    cityOf(server).buildings[kBank] = {.kind = kBank};
    server.obey("/event 637 now");
    const int64_t spent = event.consumedGold;
    EXPECT_EQ(gainedBy(CMSG_INVEST_REQUEST{.goldAmount = 200}, kGold), -200);
    server.earn(kGold, -30);
    enter();
    EXPECT_EQ(event.consumedGold, spent + 30);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(CityAtHome, AKingdomKnowsSinceWhenItHasItsName)
{
    CMSG_SYNC_SERVER_NAME_FLAG_SET_TIME told;
    MessageSubject::singleton().registerListener<decltype(told)>(this, [&](const auto& m) { told = m; });
    const int64_t now = server.now();
    gainedBy(CMSG_CHANGE_SERVER_NAME_REQUEST{.serverName = "Mill"}, kFood);
    sleep(60);
    enter(); // again
    EXPECT_EQ(told.nameSetTime, now);
    EXPECT_EQ(told.flagSetTime, 0);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(CityAtHome, WhatAHelpOrAPreviewShowsIsWhatComes)
{
    constexpr int kStakeGold = 8, kThrows = 8;
    std::set<int> shown[2], dropped[2];
    for (const int mode : {0, 1})
        for (const int row : {100'000, 100'001}) {
            const auto* items = Drop_showXml::singleton().getCellByKey(row + mode * 10);
            ASSERT_TRUE(items);
            shown[mode].insert({items->itemid1, items->itemid2, items->itemid3, items->itemid4});
        }
    auto& messages = MessageSubject::singleton();
    const auto note = [&](const auto& m) { dropped[m.mode].insert(m.rewards.at(0).id); };
    messages.registerListener<CMSG_ATTACK_SECRET_BOSS_RETURN>(this, note);
    messages.registerListener<CMSG_ATTACK_SECRET_BOSS_TEN_RETURN>(this, note);
    server.earn(kStakeGold, 1'000);
    for (int i = 0; i < kThrows; ++i) {
        messages.send(CMSG_ATTACK_SECRET_BOSS_REQUEST{});
        messages.send(CMSG_ATTACK_SECRET_BOSS_TEN_REQUEST{});
        run();
    }
    messages.unregisterListener(this);
    for (const int mode : {0, 1})
        EXPECT_EQ(dropped[mode], shown[mode]) << mode;

    const auto expectAll = [](const auto& promised, const auto& given, const char* whose) {
        std::set<int> items;
        for (const auto& [item, count] : given)
            items.insert(int(item));
        for (const int item : promised)
            EXPECT_TRUE(items.contains(item)) << whose << ' ' << item;
    };
    for (const auto* wall : Patrol_rewardXml::singleton().getDataArr())
        expectAll(wall->patrol_reward_show, wall->patrol_reward, "patrol");
    const auto* boss = Boss_baseXml::singleton().getCellByIndex(0);
    auto loot = boss->AttackReward;
    loot.insert(loot.end(), boss->KillReward.begin(), boss->KillReward.end());
    expectAll(boss->RewardPreview, loot, "boss");
}

TEST_F(CityAtHome, WhoLooksOnHearsThatThePartnersFamilyIsReady)
{
    constexpr uint64_t kDottie = 9002;
    CMSG_WIFE_CHILD_MARRY_ACCEPT_REQUEST accept{.ownChildId = kDottie, .fromList = true};
    uint32_t progress = 0;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_WIFE_CHILD_MARRY_LIST_RETURN>(this, [&](const auto& m) {
        accept.proposerPlayerId = m.proposals.at(0).playerId;
        accept.proposerChildId = m.proposals.at(0).childId;
    });
    messages.registerListener<CMSG_WIFE_CHILD_GET_TASK_PROGRESS_RETURN>(
        this, [&](const auto& m) { progress = m.progress; });
    messages.send(CMSG_WIFE_CHILD_MARRY_LIST_REQUEST{});
    run();
    messages.send(accept);
    run(50);
    EXPECT_EQ(progress, 0u);
    run(15);
    EXPECT_EQ(progress, 1u);
    messages.unregisterListener(this);
}

TEST_F(CityAtHome, DatesThatGoAgainEndAsWellAsThePlayerCan)
{
    constexpr int kDate = 11;
    int roses = 0;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_WIFE_QUICK_FINISH_DATE_RETURN>(
        this, [&](const auto& m) { roses = int(m.rewards.at(0).value); });
    for (const int lastLine : {11204, 11104}) // the ordinary ending came first
        messages.send(CMSG_WIFE_DATE_ANSWER_REQUEST{.wifeId = 1, .appointmentId = lastLine});
    messages.send(CMSG_WIFE_QUICK_FINISH_DATE_REQUEST{.wifeId = 1, .appointmentId = kDate, .count = 1});
    run();
    EXPECT_EQ(roses, 2);
    messages.unregisterListener(this);
}

TEST_F(CityAtHome, TwoDaughtersDoNotMarryTheSameSon)
{
    constexpr uint64_t kDottie = 9002, kWren = 9003;
    std::set<uint64_t> partners;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_WIFE_CHILD_MARRY_ACCEPT_RETURN>(
        this, [&](const auto& m) { partners.insert(m.partner.childId); });
    messages.send(CMSG_WIFE_CHILD_STUDY_GOLD_REQUEST{.childId = kWren, .count = 10}); // she grows up
    for (const uint64_t daughter : {kDottie, kWren}) {
        messages.send(
            CMSG_CHAT_SEND{.extension = R"({"type":27,"ChildID":)" + std::to_string(daughter) + "}"});
        run(15);
    }
    EXPECT_EQ(partners.size(), 2u);
    messages.unregisterListener(this);
}

TEST_F(CityAtHome, AChildTakesNoLessonsWhenItHasGrownUp)
{
    constexpr int kLesson = 10008, kHeld = 20;
    constexpr uint64_t kWren = 9003;
    int& held = server.data<Bag>("Item").counts[kLesson] = kHeld;
    MessageSubject::singleton().send(CMSG_WIFE_CHILD_STUDY_GOLD_REQUEST{.childId = kWren, .count = 10});
    run();
    EXPECT_EQ(held, kHeld - 9);
}

TEST_F(CityAtHome, EveryLevelOfTheCastleIsRewardedOnceHoweverItIsReached)
{
    enum { kUpgrade = 8, kForGold = 16, kWithItems };
    constexpr int kHour = 10102, kMany = 10'000;
    addItems(server, kHour, kMany);
    int rewards = 0;
    MessageSubject::singleton().registerListener<CMSG_SYN_UPGRADE_REWARD>(
        this, [&](const auto&) { ++rewards; });
    const auto work = [&](uint8_t operation) {
        MessageSubject::singleton().send(CMSG_BUILDING_OPERAT_REQUEST{
            .operation = operation, .position = 1, .kindOrItem = kHour, .itemCount = kMany});
        run();
    };
    for (const uint8_t end : {kWithItems, kForGold}) { // the table ends with level 10
        rewards = 0;
        work(kUpgrade);
        work(end);
        work(end); // a second tap
        EXPECT_EQ(rewards, 1) << int(end);
    }
}

TEST_F(CityAtHome, WhoIsDoneIsNotLostToTheNextOrder)
{
    server.obey("/peace");
    int64_t traps = 0, soldiers = 0;
    MessageSubject::singleton().registerListener<CMSG_TRAP_CONSTRUCTOR_INFO>(
        this, [&](const auto& m) { traps = m.traps.at(1); });
    MessageSubject::singleton().registerListener<CMSG_SOLDIER_PRODUCE_OVER_RETURN>(
        this, [&](const auto& m) { soldiers = m.count; });
    for (int order = 0; order < 2; ++order) {
        MessageSubject::singleton().send(CMSG_TRAP_BUILD{.payment = 1, .trapId = 1, .count = 5});
        MessageSubject::singleton().send(CMSG_SOLDIER_NORMAL_PRODUCE_REQUEST{.soldierType = 1, .count = 10});
        run(3600);
    }
    EXPECT_EQ(traps, 25);
    EXPECT_EQ(soldiers, 1210);
}

TEST_F(CityAtHome, ABuilderStaysWhereHeWorks)
{
    enum { kUpgrade = 8, kGiveUp = 10 };
    std::vector<int> places;
    MessageSubject::singleton().registerListener<CMSG_WORKER_INFO>(this, [&](const auto& m) {
        places = {m.workers[0].position, m.workers[1].position};
    });
    const auto order = [&](int operation, int16_t position) {
        MessageSubject::singleton().send(
            CMSG_BUILDING_OPERAT_REQUEST{.operation = uint8_t(operation), .position = position});
        run();
        return places;
    };
    EXPECT_EQ(order(kUpgrade, 7), (std::vector{7, 0}));
    EXPECT_EQ(order(kUpgrade, 2), (std::vector{7, 2}));
    EXPECT_EQ(order(kGiveUp, 7), (std::vector{0, 2})) << "the one who costs nothing is free again";
    EXPECT_EQ(order(kUpgrade, 72), (std::vector{72, 2}));
    MessageSubject::singleton().send(CMSG_EXCHANGE_BUILDING_REQUEST{.exchanges = {{72, 79}}});
    run();
    EXPECT_EQ(places, (std::vector{79, 2})) << "he goes with his building";
}

TEST_F(CityAtHome, FieldsBringMoreWithABonus)
{
    enum { kCollect = 12 };
    const CMSG_BUILDING_OPERAT_REQUEST collect{.operation = kCollect, .position = 71};
    const auto collected = [&] {
        gainedBy(collect, kWood);
        run(600);
        return double(gainedBy(collect, kWood));
    };
    const double usual = collected();
    ASSERT_GT(usual, 0);
    constexpr int kMoreHarvest = 6;
    beginBonus(server, kMoreHarvest);
    EXPECT_GT(collected(), usual * 1.03);
}

TEST_F(CityAtHome, ASkillOfTheCastleIsWorthItsPrice)
{
    constexpr int kCheer = 60, kLargerTroops = 3, kGold = 1, kCastle = 1;
    for (auto& [position, building] : cityOf(server).buildings)
        if (building.kind == kCastle) building.level = 31;
    const int64_t usual = effectOf(server, kLargerTroops);
    EXPECT_EQ(gainedBy(CMSG_LORD_SKILL_USE_ACTIVE_REQUEST{.skillId = kCheer}, kGold), -100);
    EXPECT_EQ(effectOf(server, kLargerTroops), usual + 1500);
}

TEST_F(CityAtHome, TheGameHearsOfTheEndOfABonus)
{
    size_t running = 0;
    MessageSubject::singleton().registerListener<CMSG_STATUS_INFO>(
        this, [&](const auto& m) { running = m.buffs.size(); });
    constexpr int kMoreHarvest = 6, kItsTimeSec = 86'400;
    beginBonus(server, kMoreHarvest);
    run(kItsTimeSec - 10);
    EXPECT_EQ(running, 1u);
    run(20);
    EXPECT_EQ(running, 0u);
}

TEST_F(CityAtHome, APatrolThatEndsWhileThePlayerIsAwayBringsItsReward)
{
    constexpr int kReward = 10001, kLevelOfTheWall = 7;
    int brought = 0; // a letter tells of it
    MessageSubject::singleton().registerListener<CMSG_MAILBOX_MAIL>(this, [&](const auto& m) {
        for (const auto& mail : m.mails)
            for (const auto& gift : mail.accessory)
                if (gift.id == kReward && gift.count == kLevelOfTheWall)
                    brought += gift.count; // others bring 10
    });
    MessageSubject::singleton().send(CMSG_PATROL_REQUEST{.soldiers = {{1002, 100}}});
    sleep(86'400);
    enter();
    run();
    EXPECT_EQ(brought, kLevelOfTheWall);
    MessageSubject::singleton().send(CMSG_PATROL_REQUEST{.soldiers = {{1002, 100}}});
    sleep(86'400);
    MessageSubject::singleton().send(CMSG_CANCEL_PATROL_REQUEST{}); // too late
    run();
    EXPECT_EQ(brought, 2 * kLevelOfTheWall);
}

TEST_F(CityAtHome, AHigherWellGrantsItsWishesAtOnce)
{
    constexpr int kWell = 24, kUpgradeForGold = 9;
    int free = 0;
    MessageSubject::singleton().registerListener<CMSG_WISHINGPOOL_INFO>(
        this, [&](const auto& m) { free = m.info.freeWishes; });
    server.obey("/midnight");
    run();
    EXPECT_EQ(free, 3) << "at level 3";
    gainedBy(CMSG_FREE_WISHES{.resourceType = kWood, .wishCount = 3}, kWood);
    for (int level = 4; level <= 6; ++level)
        gainedBy(CMSG_BUILDING_OPERAT_REQUEST{.operation = kUpgradeForGold, .position = kWell}, kWood);
    EXPECT_EQ(free, 1) << "one more at level 6";
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(CityAtHome, AHoldIsHisAsSoonAsItsBattleIsWon)
{
    constexpr int kFarm = 100, kWon = 255, kMustBeWon = 0, kProduces = 2;
    Building& hold = cityOf(server).buildings[kFarm];
    hold.areaState = kMustBeWon;
    for (const auto& [result, state] : {std::pair(0, kMustBeWon), {kWon, kProduces}}) {
        MessageSubject::singleton().send(
            CMSG_PVE_BATTLE_RESULE_REQUEST{.stageId = kFarm, .stars = uint8_t(result)});
        run();
        EXPECT_EQ(hold.areaState, state) << "he may leave the game before he closes the result";
    }
}

TEST_F(CityAtHome, TheCartOfTheHoldsTakesOnlySoMuch)
{
    const auto collectAfter = [this](int64_t seconds) {
        sleep(seconds);
        enter();
        return gainedBy(CMSG_CPART_BUILD_TAX_REQUEST{}, kFood);
    };
    collectAfter(0);
    const int64_t whole = collectAfter(86'400);
    EXPECT_GT(whole, 0);
    EXPECT_EQ(collectAfter(2 * 86'400), whole);
}

TEST_F(CityAtHome, WhoCollectsOftenLosesNoHourlyItemOfTheHolds)
{
    static constexpr int kHourly = 10001, kHalfAnHour = 1800;
    const auto collect = [this] {
        gainedBy(CMSG_CPART_BUILD_TAX_REQUEST{}, kFood);
        return server.data<Bag>("Item").counts[kHourly];
    };
    const int before = collect();
    sleep(kHalfAnHour);
    EXPECT_EQ(collect(), before);
    sleep(kHalfAnHour);
    EXPECT_GT(collect(), before);
}

TEST_F(CityAtHome, APatrolThatIsAskedForTwiceLosesNobody)
{
    const auto& atHome = server.data<Soldiers>("Soldier").own;
    const auto before = atHome;
    for (const int64_t count : {100, 50})
        MessageSubject::singleton().send(CMSG_PATROL_REQUEST{.soldiers = {{1002, count}}});
    MessageSubject::singleton().send(CMSG_CANCEL_PATROL_REQUEST{});
    run();
    EXPECT_EQ(atHome, before);
}

TEST_F(CityAtHome, WhatOnlyTheServerKnowsOfIsToldAsAWholeSum)
{
    constexpr int kBuildingSpeed = 100; // a wife's, a child's, the academy's and the VIP's
    const int64_t before = effectOf(server, kBuildingSpeed);
    int64_t told = 0;
    MessageSubject::singleton().registerListener<CMSG_EFFECT_INFO>(
        this, [&](const auto& m) { told = m.effects.at(kBuildingSpeed); });
    enter();
    EXPECT_EQ(told, before);
    const auto isMoreAfter = [&](const auto& request) {
        const int64_t former = told;
        MessageSubject::singleton().send(request);
        run();
        return told > former && told == effectOf(server, kBuildingSpeed);
    };
    EXPECT_TRUE(isMoreAfter(CMSG_WIFE_SEND_GIFT_REQUEST{.wifeId = 2, .itemId = 10801, .count = 50}));
    constexpr uint64_t kWren = 9003;
    EXPECT_TRUE(isMoreAfter(CMSG_WIFE_CHILD_STUDY_GOLD_REQUEST{.childId = kWren, .count = 10}));
    for (const char* paid : {"/paid 3111", "/paid 3321"}) // a month card, a subscription
        EXPECT_TRUE(isMoreAfter(CMSG_PM_COMMAND{.command = paid})) << paid;
}

TEST_F(CityAtHome, WhatIsUsedOutOfTheBagDoesWhatItSays)
{
    enum { kBusyBees = 10202, kCastleOnWheels = 10303, kHorn, kSoulCrumb = 10909 };
    const auto use = [&](int item, int count = 1) {
        MessageSubject::singleton().send(CMSG_ITEM_USE{.itemId = item, .count = count});
        run();
    };
    size_t souls = 0;
    MessageSubject::singleton().registerListener<CMSG_SYNC_ADD_HERO_SOUL>(
        this, [&](const auto& m) { souls += m.souls.size(); });
    use(kSoulCrumb, 4);
    EXPECT_EQ(souls, 2u);
    constexpr int kMoreHarvest = 6;
    use(kBusyBees);
    EXPECT_TRUE(endOfBonus(server, kMoreHarvest));

    std::set<int> places;
    MessageSubject::singleton().registerListener<CMSG_NOTIFY_OWNER_CASTLE>(
        this, [&](const auto& m) { places.insert(m.tileX); });
    for (int i = 0; i < 3; ++i)
        use(kCastleOnWheels);
    EXPECT_EQ(places.size(), 3u) << "another place each time";

    int returned = 0;
    MessageSubject::singleton().registerListener<CMSG_NOTIFY_MARCH_END>(
        this, [&](const auto& m) { returned += m.returned; });
    for (const uint16_t x : {632, 900}) { // one camps, the other is on its way
        MessageSubject::singleton().send(
            CMSG_START_MARCH{.marchType = kMarchCamp, .tileX = x, .tileY = 644, .heroes = {{{1, 100}}}});
        run(600);
    }
    use(kHorn);
    run(3600);
    EXPECT_EQ(returned, 2);
}

TEST_F(CityAtHome, TheWallBurnsByTheMinuteAndWaitsOnceForEachRepair)
{
    enum { kDurability = 12, kRepairWait = 25 };
    std::map<int, int64_t> told;
    MessageSubject::singleton().registerListener<CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE>(
        this, [&](const auto& m) { told[m.extraAttributeNumber] = m.value; });
    setWallOnFire(server);
    run(0);
    const int64_t whole = told[kDurability];
    run(125);
    EXPECT_EQ(told[kDurability], whole - 20);
    MessageSubject::singleton().send(CMSG_ADD_CITYDEFENSE_REQUEST{});
    run(20);
    enter();
    EXPECT_EQ(told[kDurability], whole + 480);
    EXPECT_EQ(told[kRepairWait], 40);
    sleep(3600); // the fire lasts half an hour
    enter();
    EXPECT_EQ(told[kDurability], whole + 200);
    EXPECT_EQ(told[kRepairWait], 0);
    constexpr int kRaiseAtOnce = 9, kWall = 2;
    MessageSubject::singleton().send(
        CMSG_BUILDING_OPERAT_REQUEST{.operation = kRaiseAtOnce, .position = kWall});
    run();
    EXPECT_GE(told[kDurability], whole + 710) << "a higher wall isn't a damaged one";
}

TEST_F(CityAtHome, VigourComesBackWhileThePlayerIsAway)
{
    constexpr int kVigour = 7, kStepSec = 300 * 10 / 11; // the leader's skill makes it faster
    int64_t vigour = 0;
    MessageSubject::singleton().registerListener<CMSG_ATTRIBUTE_INFO>(
        this, [&](const auto& m) { vigour = m.energy; });
    server.earn(kVigour, -30);
    enter();
    const int64_t before = vigour;
    sleep(10 * kStepSec);
    enter();
    EXPECT_EQ(vigour, before + 10);
    sleep(1000 * kStepSec);
    enter();
    EXPECT_EQ(vigour, 100) << "no more than all";
}

TEST_F(CityAtHome, ThePrisonsLogHoldsTheLastPunishments)
{
    constexpr int64_t kBaron = 2001;
    CMSG_LORD_PUNISH_INFO log;
    MessageSubject::singleton().registerListener<CMSG_LORD_PUNISH_INFO>(
        this, [&](const auto& m) { log = m; });
    for (int day = 0; day < 40; ++day, sleep(86'400)) {
        openPrison(server);
        capture(server, kBaron);
        MessageSubject::singleton().send(CMSG_LORD_PUNISH_REQUEST{.playerId = kBaron});
    }
    enter();
    ASSERT_EQ(log.records.size(), 30u);
    EXPECT_GE(log.records[29].time, server.now() - 86'400);
    EXPECT_NE(log.records[28].punishId, log.records[29].punishId);
    MessageSubject::singleton().unregisterListener(this);
}

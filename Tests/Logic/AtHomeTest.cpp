// What the game promises, a player at home gets.
#include "Tests/Logic/AtHome.h"

#include "Base/DateTime.h"
#include "Config/Buff.h"
#include "Config/Global.h"
#include "Config/Item.h"
#include "Config/Research.h"
#include "Config/Shop.h"
#include "Config/Xml/Wife.h"
#include "Config/XmlFile.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/Effects.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Lord/Prison.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Social/Letters.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CWarDamageRecoupManager.h"
#include "Logic/City/CWishPoolManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/League/CLeagueTechManager.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/Lord/LogicSkin.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/Map/ExpeditionArmy.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Soldier/CTrapManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Task/LogicAchievement.h"
#include "Logic/Wife/WifeDataManager.h"
#include "Protocol/Account/PMCommandMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/Map/PveMsg.h"

// Client and server each add up effects on their own; a difference would make the shown times and
// costs disagree with what the server does. Several rows can share a type, so the set compares
// each type once.
TEST_F(AtHome, WhatMakesThePlayerFasterCountsForBothSides)
{
    std::set<int> types;
    for (const auto& [id, effect] : CBuffEffect::singleton().rows)
        if (effect.Target == 1) types.insert(effect.Type);
    // Guards against an empty or barely filled table, with which the loop below would pass without
    // checking much.
    EXPECT_GT(types.size(), 20u);
    for (const int type : types)
        EXPECT_EQ(GetMainPlayer()->getEffectValue(type), effectOf(server, type)) << "effect " << type;
}

// Compares the price the client computes with the gold the server really takes, once with the
// sample's resources and once with almost none, when gold has to cover the resources as well.
TEST_F(AtHome, WhatIsDoneAtOnceCostsWhatItWasSaidTo)
{
    constexpr int kField = 71, kTower = 68, kHammer = 10102, kRider = 2002;
    const LogicNewSoldier::Counts patients{{1002, 60}};
    auto& soldiers = LogicNewSoldier::singleton();
    auto& sciences = CScienceManager::singleton();
    // A research that is still running would stand in the way of the one ordered below, so it is
    // finished first.
    sciences.sendGoldSpeedUp(); // the one that runs
    // Without hammers in the bag the tower's price has to include them too.
    addItems(server, kHammer, -100);
    run();
    // Looked up at each call, because a research bought in one pass may be full in the next. Price
    // and order still mean the same one, as nothing runs between the two calls.
    const auto study = [&] {
        for (const auto& [id, science] : sciences.getAllScienceInfo()->sciences)
            if (!sciences.isFull(id)) return id;
        return 0;
    };
    const auto priceAt = [](int position) {
        return CBuildingDataManager::goldToBuild(*buildings().getBuilding(position)->getLevelUpInfo());
    };
    // getPrice is a function and not a number because levels and resources change from order to
    // order; a price taken when the table is built would be out of date in the second pass.
    struct Order {
        const char* name;
        std::function<int64_t()> getPrice;
        std::function<void()> give;
    };
    const Order orders[] = {
        {"soldiers", [] { return LogicNewSoldier::goldToProduce(kRider, 2000); },
         [&] { soldiers.requestSoldierGoldProduce(kRider, 2000); }},
        {"patients", [&] { return LogicNewSoldier::goldToCure(patients); },
         [&] { soldiers.requestSoldierGoldCure(patients); }},
        {"a research", [&] { return sciences.goldToStudy(study()); },
         [&] { sciences.sendGoldStudy(study()); }},
        {"a building", [&] { return priceAt(kField); },
         [] { buildings().request(BuildingOperation::UpgradeForGold, kField); }},
        {"a tower that takes hammers", [&] { return priceAt(kTower); },
         [] { buildings().request(BuildingOperation::UpgradeForGold, kTower); }},
    };
    for (const bool isPoor : {false, true})
        for (const Order& order : orders) {
            // Curing empties the hospital, so the 60 patients are put back before every order, and
            // the client is told, since it computes the price from what it knows.
            server.data<Soldiers>("Soldier").injured[1] = 60,
            tellSoldiers(server); // the others are well again
            run();
            // Earning the difference sets each resource to exactly 10, whatever earlier orders
            // left.
            if (isPoor)
                for (const int resource : {kAttrFood, kAttrWood, kAttrIron, kAttrSilver})
                    server.earn(resource, 10 - server.has(resource));
            run();
            // Both values have to be read before the order: afterwards the level has risen and the
            // price would be that of the next step.
            const int64_t gold = server.has(kAttrGold), price = order.getPrice();
            order.give();
            run();
            EXPECT_EQ(gold - server.has(kAttrGold), price) << order.name << (isPoor ? ", poor" : "");
            run(100);
        }
}

// The counterpart for orders that take time: the resources must drop by the stated costs, and the
// started job must last as long as was stated.
TEST_F(AtHome, WorkTakesWhatItWasSaidTo)
{
    constexpr int kField = 71, kRiders = 2, kRider = 2002, kTrap = 1;
    const LogicNewSoldier::Counts patients{{1002, 60}};
    auto& soldiers = LogicNewSoldier::singleton();
    auto& sciences = CScienceManager::singleton();
    sciences.sendGoldSpeedUp(); // the one that runs
    run();
    int study = 0;
    for (const auto& [id, science] : sciences.getAllScienceInfo()->sciences)
        if (!sciences.isFull(id)) study = id;
    // A copy, so the time and costs of this level stay at hand when the building's own info
    // changes.
    const LevelUpInfo level = *buildings().getBuilding(kField)->getLevelUpInfo();
    const auto& trap = *CTrapConfigManager::singleton().getTrap(kTrap);
    // Seconds and costs are computed here, before the first order is given, while `give` and
    // `getJob` are called later in the loop. An order must therefore not change what a later row
    // promised.
    const struct {
        const char* name;
        int64_t seconds;
        std::vector<NumberValue> costs;
        std::function<void()> give;
        std::function<RunningJob()> getJob;
    } orders[] = {
        {"soldiers", LogicNewSoldier::getRecruitTimeSpeed(kRider, 500),
         LogicNewSoldier::costToProduce(kRider, 500),
         [&] { soldiers.requestSoldierNormalProduce(kRider, 500); },
         [&] { return soldiers.trainingJob(kRiders); }},
        {"patients", LogicNewSoldier::secondsToCure(patients), LogicNewSoldier::costToCure(patients),
         [&] { soldiers.requestSoldierNormalCure(patients); }, [&] { return soldiers.cureJob(); }},
        {"a research", sciences.secondsToStudy(study), table::pairs(sciences.nextLevel(study)->Resource),
         [&] { sciences.sendStudy(study); }, [&] { return sciences.job(); }},
        {"a building", secondsFor(level), level.requirement_money,
         [] { buildings().request(BuildingOperation::Upgrade, kField); },
         [] { return buildings().getBuilding(kField)->job(); }},
        {"traps",
         CTrapManager::secondsFor(kTrap, 1),
         {trap.cost.begin(), trap.cost.end()},
         [] { MessageSubject::singleton().send(CMSG_TRAP_BUILD{.payment = 1, .trapId = kTrap, .count = 1}); },
         [] { return traps().job(); }},
    };
    for (const auto& order : orders) {
        // Keeps the stock in the order of `costs`, so index i means the same resource in both
        // lists. An id may appear only once per row: entries of 10 and 20 for one resource would
        // both be compared with a drop of 30.
        std::vector<int64_t> before;
        for (const auto& cost : order.costs)
            before.push_back(server.has(cost.id));
        order.give();
        run();
        // One second of tolerance, as the clock may move while the order is handled.
        EXPECT_NEAR(double(order.getJob().secondsLeft()), double(order.seconds), 1) << order.name;
        for (size_t i = 0; i < before.size(); ++i)
            EXPECT_EQ(before[i] - server.has(order.costs[i].id), order.costs[i].value) << order.name;
    }
}

TEST_F(AtHome, SoldiersNeverBringWhatTheyCost)
{
    constexpr int kRider = 2002, kCheaperTraining = 118, kCheaperHealing = 105;
    // A billion riders at only 3 units each would come to 3,000,000,000, beyond the 2,147,483,647
    // of a signed 32-bit number. A product that wrapped could turn negative, and taking off a
    // negative cost would give resources away.
    for (const auto& cost : LogicNewSoldier::costToProduce(kRider, 1'000'000'000))
        EXPECT_GT(cost.value, 0) << "more than a cost can say";
    // A reduction this large must stop the cost at 0 and not push it below.
    for (const int effect : {kCheaperTraining, kCheaperHealing})
        GetMainPlayer()->setEffectInfo(effect, 12'000);
    for (const auto& costs :
         {LogicNewSoldier::costToProduce(kRider, 500), LogicNewSoldier::costToCure({{1002, 60}})})
        for (const auto& cost : costs)
            EXPECT_EQ(cost.value, 0);
}

TEST_F(AtHome, AFullArmyCostsWhatItWasSaidTo)
{
    constexpr int kFood = 3;
    // Built anew at each call, so that the totals after the recruiting are not those of an army
    // put together before it.
    const auto army = [] { return ExpeditionArmy({}, {1, 2, 12}); };
    // A reference, so it shows the server's current count after run(); `before` below keeps the
    // old value.
    const int64_t& trained = server.data<Soldiers>("Soldier").trained;
    for (const bool hasFood : {true, false}) { // gold pays for what is missing
        if (!hasFood) {
            server.earn(kFood, -server.has(kFood));
            server.earn(kAttrGold, 1'000'000);
            // Takes away the soldiers at hand. The first pass filled the army, and without a gap
            // there would be nothing to buy.
            for (const int type : {1, 2, 4, 8})
                muster(server, type, -1'000'000);
        }
        run();
        const int64_t gold = server.has(kAttrGold), food = server.has(kFood),
                      cost = army().getBuyArmyGoldCost(), missing = army().totalCapacity() - army().total(),
                      before = trained;
        // A cost of 0 would mean that the army was full already, and the checks below would prove
        // nothing.
        ASSERT_GT(cost, 0);
        CMSG_HERO_SOLDIER_RECRUIT_REQUEST recruit{.useGold = 1};
        recruit.heroIds.insert({1, 2, 12});
        MessageSubject::singleton().send(recruit);
        run(1);
        EXPECT_EQ(army().total(), army().totalCapacity());
        // Exactly the missing soldiers are trained, neither the whole capacity nor a surplus.
        EXPECT_EQ(trained, before + missing);
        EXPECT_EQ(gold - server.has(kAttrGold), cost);
        // Food may only drop in the first pass; in the second there is none, and gold pays for it.
        EXPECT_EQ(food > server.has(kFood), hasFood);
    }
}

TEST_F(AtHome, AGiftShortensTheLeaguesStudyAsItWasSaidTo)
{
    constexpr int kTech = 2;
    // A gift can only shorten a study that is under way.
    techs().requestUpgrade(kTech);
    run();
    for (const auto type : {techs().kNormal, techs().kCritical}) {
        const int64_t before = techs().getStudyTechTime(kTech);
        techs().requestDonateNew(type, kTech, 1);
        run();
        EXPECT_EQ(before - techs().getStudyTechTime(kTech), techs().getAccelerateTime(type));
        // If the promised time and the real change were both 0, the check above would pass; this
        // one demands real progress.
        EXPECT_GT(before, techs().getStudyTechTime(kTech));
    }
}

// The client's forecast from withExp must match what the server makes of the same books, including
// the experience left at the end.
TEST_F(AtHome, BooksTakeAHeroAsFarAsTheyWereSaidTo)
{
    constexpr int kBook = 10420, kEach = 500;
    // A reference to the live hero, so after run() it shows the new level, while `promised` was
    // computed from the old one.
    const auto& hero = *heroes().getHeroInfoByID(12);
    // Dividing and adding one gives more experience than the way to the top needs: with 1,200 to
    // go it is 3 books, or 1,500. This tests the cap at the highest level too.
    const int books = int(hero.expToHighest() / kEach) + 1;
    const auto promised = hero.withExp(int64_t(books) * kEach);
    EXPECT_GT(promised.level, hero.level);
    addItems(server, kBook, books);
    heroes().reqUseExpBalls(12, {{kBook, books}});
    run();
    EXPECT_EQ(hero.level, promised.level);
    EXPECT_EQ(hero.exp, promised.exp);
}

TEST_F(AtHome, ASkinShowsOnTheMapAndGrantsWhatItIsSaidTo)
{
    constexpr int kLent = 1, kOwn = 2, kProduction = 150;
    const auto isShown = [&] { return !ownCastle(server).decorationList.empty(); };
    const auto grants = [] { return GetMainPlayer()->getEffectValue(kProduction); };
    loseDominion(server, kThrone); // it grants as much, and might be lost while he sleeps
    sleep(6 * kDaySec);            // until his month card, which does so too, is over
    run(1);
    // The baseline is only of use once the other sources of this effect are gone; otherwise their
    // end would look like the end of the skin.
    const int before = grants();
    EXPECT_FALSE(isShown());
    skins().requestUseSkin(kLent);
    run();
    EXPECT_TRUE(isShown());
    const int more = grants();
    EXPECT_GT(more, before);
    // Eight days outlast the lent skin: it leaves the map, the used type falls back to 0 and the
    // bonus goes, though the player still counts as having it.
    sleep(8 * kDaySec);
    run(1);
    EXPECT_FALSE(isShown());
    EXPECT_EQ(skins().getCurUsedSkinType(), 0);
    EXPECT_EQ(grants(), before);
    skins().requestUseSkin(kOwn);
    run();
    EXPECT_TRUE(isShown());
    // Both skins grant the same, so the value measured with the first one serves for the second.
    EXPECT_EQ(grants(), more);
    EXPECT_TRUE(skins().isHaveSkinByID(kLent)); // a frame asks for it
}

TEST_F(AtHome, AMonthCardGrantsItsBonusForAllItsDays)
{
    constexpr int kBuildingSpeed = 100;
    const auto bonus = [] { return GetMainPlayer()->getEffectValue(kBuildingSpeed); };
    const int before = bonus();
    MessageSubject::singleton().send(CMSG_PM_COMMAND{.command = "/paid 3111"});
    run(1);
    const int more = bonus();
    EXPECT_GT(more, before);
    // The sleeps add up: after 29 days the bonus still holds, and two days later, on day 31, it is
    // gone.
    for (const auto& [days, expected] : {std::pair(29, more), std::pair(2, before)}) {
        sleep(days * kDaySec);
        run(10); // he is logged in again
        EXPECT_EQ(bonus(), expected) << days;
        // The end has to reach both sides, or the client would go on showing times the server no
        // longer grants.
        EXPECT_EQ(bonus(), effectOf(server, kBuildingSpeed)) << days;
    }
}

// The achievement's reward is claimed before the title is raised. Both requests are handled in one
// run, in the order they were sent.
TEST_F(AtHome, AHigherTitleGrantsMore)
{
    constexpr int kCastle = 1, kSupport = 304;
    auto& titles = LogicAchievement::singleton();
    const int before = GetMainPlayer()->getEffectValue(kSupport);
    titles.requestAchievementReceiveReward(kCastle);
    titles.requestAchievementUpLordTitle();
    run();
    EXPECT_EQ(titles.getAchievementLordTitleLv(), 2);
    EXPECT_EQ(GetMainPlayer()->getEffectValue(kSupport), before + 500);
}

TEST_F(AtHome, SoldiersRiseWithTheirBarracksAndTheirLordHearsOfIt)
{
    constexpr int kWorkshop = 31, kAtOnce = 9, kCatapults = 8;
    MessageSubject::singleton().send(
        CMSG_BUILDING_OPERAT_REQUEST{.operation = kAtOnce, .position = kWorkshop});
    run(1);
    auto& soldiers = LogicNewSoldier::singleton();
    const auto raised = soldiers.takeLevelUp();
    // Stops here if there is no news, because the lines below read from it.
    ASSERT_TRUE(raised);
    EXPECT_EQ(LogicNewSoldier::getSoldierId(raised->soldierType, raised->level), 8002);
    // The soldiers at hand move up as a whole: the type has as many afterwards as before.
    EXPECT_EQ(soldiers.getSoldierNumByType(kCatapults), raised->countBefore);
    // The news is handed out once, so a second call finds nothing and the lord is not told twice.
    EXPECT_FALSE(soldiers.takeLevelUp());
}

// The demand is met between 120 and 240 seconds after it was made, and logging in again in between
// must not lose it. The ransom then comes as an attachment to a letter, not straight into the
// stock.
TEST_F(AtHome, APrisonerPaysTheRansomHeIsAskedForAndGoes)
{
    constexpr int64_t kBaron = 2001;
    auto& prison = LogicLordPrison::singleton();
    prison.requestRansom(kBaron, {500, 0, 20});
    run(120);
    EXPECT_TRUE(prison.getPrisionerInfo(kBaron));
    enter(); // he remembers it
    run(120);
    EXPECT_FALSE(prison.getPrisionerInfo(kBaron));
    const auto& letters = CMailManager::singleton().getMailGroup(kMailNotice);
    const auto ransom = std::ranges::find_if(
        letters, [](const MailPtr& mail) { return mail->info.content.find("215") != std::string::npos; });
    ASSERT_NE(ransom, letters.end());
    // Read when the letter is already there, so the difference shows what claiming it brings and
    // leaves out what was produced during the wait.
    const int64_t food = server.has(kAttrFood), iron = server.has(kAttrIron);
    CMailManager::singleton().recvAccessory(*ransom);
    run();
    EXPECT_EQ(server.has(kAttrFood) - food, 500);
    EXPECT_EQ(server.has(kAttrIron) - iron, 20);
}

TEST_F(AtHome, APrisonerWhoWorksPaysARansomToo)
{
    constexpr int64_t kBaron = 2001;
    auto& prison = LogicLordPrison::singleton();
    prison.requestExecute(kBaron);
    run();
    // Makes sure that he really serves when the ransom is asked; otherwise this would repeat the
    // plain case above.
    ASSERT_EQ(prison.getPrisionerInfo(kBaron)->state, LogicLordPrison::kServing);
    prison.requestRansom(kBaron, {500, 0, 0});
    run(200);
    EXPECT_FALSE(prison.getPrisionerInfo(kBaron));
}

// The demand belongs to one captivity. The 200 seconds are enough for a working prisoner to pay,
// as the test above shows, so finding him here means that the old demand ended with his release.
TEST_F(AtHome, WhoIsCaughtAgainStaysUntilHeIsAskedAgain)
{
    constexpr int64_t kBaron = 2001;
    auto& prison = LogicLordPrison::singleton();
    prison.requestRansom(kBaron, {500, 0, 0});
    prison.requestRelease(kBaron);
    run();
    capture(server, kBaron);
    run(200);
    EXPECT_TRUE(prison.getPrisionerInfo(kBaron));
}

TEST_F(AtHome, WishesAtOnceBringWhatTheyWereSaidTo)
{
    auto& pool = CWishPoolManager::singleton();
    // Starts a new day, which gives back the free wishes; the check below needs more than one of
    // them.
    server.obey("/midnight");
    run(1);
    const int wishes = pool.getFreeTimesWish();
    EXPECT_GT(wishes, 1);
    const int64_t before = server.has(kAttrFood), promised = pool.getAmount(kAttrFood, wishes);
    const auto wishItems = [&] {
        return server.data<Bag>("Item").counts[CGlobalConfig::singleton().WishPool.itemID];
    };
    const int items = wishItems();
    // With no items in the bag a second wish could not take any, and the last check would pass for
    // the wrong reason.
    EXPECT_GT(items, 0);
    // Both taps come before run(), when the client has no answer yet. Only one may count: food
    // rises by one promise and the items stay untouched.
    for (int tap = 0; tap < 2; ++tap) // before the answer: the second one would take items
        pool.sendMsgToServerWish(kAttrFood, wishes);
    run();
    EXPECT_EQ(server.has(kAttrFood), before + promised);
    EXPECT_EQ(wishItems(), items);
}

// The same getter returns 1 while the hold is under attack and its happiness otherwise. Each
// victory adds one, so 3 becomes 4, then 5, and stays there.
TEST_F(AtHome, AProtectedHoldIsHappierThanBefore)
{
    constexpr int kHold = 101, kHour = 3600, kHalfADay = 43'200, kAttacked = 1;
    const auto hold = [] { return buildings().getBuilding(kHold); };
    for (const int happy : {4, 5, 5}) { // it was 3, and 5 is the most
        EXPECT_EQ(hold()->getCpartHappyState(), kAttacked);
        const int64_t output = hold()->getCpartOutputTime();
        sleep(kHour);
        MessageSubject::singleton().send(CMSG_PVE_BATTLE_RESULE_REQUEST{.stageId = kHold, .stars = 1});
        run(1);
        EXPECT_EQ(hold()->getCpartHappyState(), happy);
        // The hour under attack must not count as production, so the start of the output moves on
        // by at least that hour.
        EXPECT_GE(hold()->getCpartOutputTime() - output, kHour); // it has brought nothing meanwhile
        sleep(kHalfADay);                                        // until something happens again
        run(1);
    }
}

TEST_F(AtHome, ADeletedLetterNeverComesBack)
{
    auto& mails = CMailManager::singleton();
    std::set<int64_t> kept;
    // The server lists the ids of its letters at login; collecting them shows what it still keeps,
    // whatever the client has hidden.
    MessageSubject::singleton().registerListener<CMSG_MAILBOX_MAIL_IDS>(this, [&](auto& m) {
        for (const auto& [id, flag] : m.mails)
            kept.insert(id);
    });
    sendGifts(server, {{10001, 1}});
    run(1);
    const MailPtr letter = mails.getMailGroup(kMailNotice).front();
    mails.recvAccessory(letter);
    run(1);
    mails.deleteMail(letter);
    run(1);
    // Another letter makes sure that the list is not empty. An empty one would also lack the
    // deleted id and prove nothing.
    sendGifts(server, {{10001, 1}});
    server.enter();
    run(5); // it tells much
    EXPECT_FALSE(kept.empty() || kept.contains(letter->info.id));
    // The listener refers to the local `kept`, so it has to go before the test returns. An ASSERT
    // further up could leave early and skip this line.
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(AtHome, NobodyBuysWithoutMoney)
{
    const auto& goods = CItemShopConfig::singleton().getVecItemshopCfgInfo();
    const auto good = std::ranges::find(goods, int(kAttrGold), &ItemShopInfo::priceType);
    ASSERT_NE(good, goods.end());
    // Leaves one gold less than two purchases need: at a price of 100 he has 199, the first leaves
    // 99, and the second must be refused and leave 99 again.
    server.earn(kAttrGold, good->priceValue * 2 - 1 - server.has(kAttrGold));
    for (const int left : {good->priceValue - 1, good->priceValue - 1}) {
        MessageSubject::singleton().send(CMSG_ITEM_SHOP_BUY_REQUEST{.shopId = good->ID, .count = 1});
        run();
        EXPECT_EQ(server.has(kAttrGold), left);
    }
}

TEST_F(AtHome, WhatScreensPromiseIsInTheBagAfterwards)
{
    constexpr int kWife = 1, kRose = 10501;
    auto& losses = CWarDamageRecoupManager::singleton();
    auto& wives = WifeDataManager::singleton();
    countDead(server, 1001, 3'500);
    run();
    using Items = std::map<int, int>;
    // Adds the counts up by id, as a reward may name an item twice, while the bag only shows the
    // sum.
    const auto nextFavour = [&] {
        Items items;
        for (const auto& [id, count] :
             WifeXml::singleton().getCellByKey(kWife, wives.getWifeImpressionID(kWife) + 1)->Reward)
            items[int(id)] += int(count);
        return items;
    };
    // The promises are read while the table is built, before anything is taken. Afterwards the
    // favour has risen, and nextFavour() would describe the level after it.
    const struct {
        const char* name;
        Items promised;
        std::function<void()> take;
    } promises[] = {
        {"for lost soldiers", losses.getItems(), [&] { losses.sendMsgToRecoup(); }},
        {"for favour", nextFavour(),
         [&] {
             // Rounds up, so the gifts just reach the next level: with 25 missing and 10 per rose
             // it is (25 + 9) / 10 = 3.
             const int missing = wives.getExpOfLevel(kWife) - wives.getWifeInfoByID(kWife)->impressionValue;
             const int each = ItemConfig::singleton().getItemInofByID(kRose)->Value;
             wives.requestSendGift(kWife, kRose, (missing + each - 1) / each);
         }},
    };
    for (const auto& promise : promises) {
        // An empty promise would skip both loops below and pass unchecked.
        EXPECT_FALSE(promise.promised.empty()) << promise.name;
        Items before;
        for (const auto& [id, count] : promise.promised)
            before[id] = ItemManager::singleton().getItemCount(id);
        promise.take();
        run();
        for (const auto& [id, count] : promise.promised)
            EXPECT_EQ(ItemManager::singleton().getItemCount(id) - before[id], count) << promise.name;
    }
}

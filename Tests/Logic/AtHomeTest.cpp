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
#include "LocalServer/City/Bonuses.h"
#include "LocalServer/Effects.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Travels.h"
#include "LocalServer/Social/Letters.h"
#include "Logic/Activity/Wars/HolyActivityManager.h"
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
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/LogicAnubis.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Soldier/CTrapManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Task/LogicAchievement.h"
#include "Logic/Wife/WifeDataManager.h"
#include "Protocol/Account/PMCommandMsg.h"
#include "Protocol/City/BuildingMsg.h"

TEST_F(AtHome, WhatMakesThePlayerFasterCountsForBothSides)
{
    std::set<int> types;
    for (const auto& [id, effect] : CBuffEffect::singleton().rows)
        if (effect.Target == 1) types.insert(effect.Type);
    EXPECT_GT(types.size(), 20u);
    for (const int type : types)
        EXPECT_EQ(GetMainPlayer()->getEffectValue(type), effectOf(server, type)) << "effect " << type;
}

TEST_F(AtHome, WhatIsDoneAtOnceCostsWhatItWasSaidTo)
{
    constexpr int kField = 71, kRider = 2002;
    const LogicNewSoldier::Counts patients{{1002, 60}};
    auto& soldiers = LogicNewSoldier::singleton();
    auto& sciences = CScienceManager::singleton();
    sciences.sendGoldSpeedUp(); // the one that runs
    run();
    const auto study = [&] {
        for (const auto& [id, science] : sciences.getAllScienceInfo()->sciences)
            if (!sciences.isFull(id)) return id;
        return 0;
    };
    const auto level = [] { return *buildings().getBuilding(kField)->getLevelUpInfo(); };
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
        {"a building", [&] { return CBuildingDataManager::goldToBuild(level()); },
         [] { buildings().request(BuildingOperation::UpgradeForGold, kField); }},
    };
    for (const bool isPoor : {false, true})
        for (const Order& order : orders) {
            server.data<Soldiers>("Soldier").injured[1] = 60,
            tellSoldiers(server); // the others are well again
            run();
            if (isPoor)
                for (const int resource : {kAttrFood, kAttrWood, kAttrIron, kAttrSilver})
                    server.earn(resource, 10 - server.has(resource));
            run();
            const int64_t gold = server.has(kAttrGold), price = order.getPrice();
            order.give();
            run();
            EXPECT_EQ(gold - server.has(kAttrGold), price) << order.name << (isPoor ? ", poor" : "");
            run(100);
        }
}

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
    const LevelUpInfo level = *buildings().getBuilding(kField)->getLevelUpInfo();
    const auto& trap = *CTrapConfigManager::singleton().getTrap(kTrap);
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
        std::vector<int64_t> before;
        for (const auto& cost : order.costs)
            before.push_back(server.has(cost.id));
        order.give();
        run();
        EXPECT_NEAR(double(order.getJob().secondsLeft()), double(order.seconds), 1) << order.name;
        for (size_t i = 0; i < before.size(); ++i)
            EXPECT_EQ(before[i] - server.has(order.costs[i].id), order.costs[i].value) << order.name;
    }
}

TEST_F(AtHome, AFullArmyCostsWhatItWasSaidTo)
{
    const auto army = [] { return ExpeditionArmy({}, {1, 2, 12}); };
    const int64_t gold = server.has(kAttrGold), cost = army().getBuyArmyGoldCost();
    ASSERT_GT(cost, 0);
    CMSG_HERO_SOLDIER_RECRUIT_REQUEST recruit{.useGold = 1};
    recruit.heroIds.insert({1, 2, 12});
    MessageSubject::singleton().send(recruit);
    run();
    EXPECT_EQ(army().total(), army().totalCapacity());
    EXPECT_EQ(gold - server.has(kAttrGold), cost);
}

TEST_F(AtHome, AMarchTakesAsLongAsItWasSaidTo)
{
    constexpr int kGloves = 3, kPlace = 2; // they make marches faster
    equipment().requestSetEquip(kGloves, kPlace);
    run();
    for (const int kind : {kMarchMonster, kMarchAttack, kMarchGather, kMarchKnights}) {
        const March march{.kind = uint8_t(kind), .toX = 300, .troops = {{1, 10}, {2, 10}}};
        const ExpeditionArmy army({.marchType = kind, .distance = 300}, {1, 2});
        const double seconds = march.toX * 1000. / speedOf(server, march);
        EXPECT_NEAR(seconds, double(army.seconds()), 1) << kind;
    }
}

TEST_F(AtHome, ABonusForGatheringBringsMore)
{
    constexpr int kLevel = 1, kBonus = 7;
    const auto harvest = [this] {
        const int64_t before = server.has(kAttrWood);
        KingdomMap::singleton().doMarch(
            kMarchGather, {623, 648}, kFields + 100 * kAttrWood + kLevel, {{1, 148}, {2, 888}, {3, 594}});
        run(60);
        KingdomMap::singleton().recallQueue(1); // it has room for more
        run(60);
        return server.has(kAttrWood) - before;
    };
    const int64_t usual = harvest();
    EXPECT_GT(usual, 0);
    beginBonus(server, kBonus, 1);
    EXPECT_EQ(harvest(), usual * 12 / 10);
}

TEST_F(AtHome, AttacksOnAHolyPlaceHurtItsGuardAndComeBack)
{
    constexpr int64_t kGuard = 66'001;
    const auto& player = *GetMainPlayer();
    const int32_t before = server.data<Travels>("Travels").guardLife;
    const auto points = [] {
        return HolyActivityManager::singleton().getActionScore(HolyActivityManager::Personal);
    };
    const int64_t pointsBefore = points();
    KingdomMap::singleton().doMarch(kMarchHolyMonster, {655, 604}, kGuard, {{1, 300}});
    run();
    EXPECT_EQ(player.getExtraAttr(kExtraHolyPlaceTimes), 9);
    run(double(player.getExtraAttr(kExtraHolyPlaceEnd) - server.now()) + 5);
    EXPECT_LT(server.data<Travels>("Travels").guardLife, before);
    EXPECT_EQ(points(), pointsBefore + HolyActivityManager::getAttackMark());
    EXPECT_EQ(player.getExtraAttr(kExtraHolyPlaceTimes), 10);
    EXPECT_EQ(player.getExtraAttr(kExtraHolyPlaceEnd), 0);
}

TEST_F(AtHome, AGiftShortensTheLeaguesStudyAsItWasSaidTo)
{
    constexpr int kTech = 2;
    techs().requestUpgrade(kTech);
    run();
    for (const auto type : {techs().kNormal, techs().kCritical}) {
        const int64_t before = techs().getStudyTechTime(kTech);
        techs().requestDonateNew(type, kTech, 1);
        run();
        EXPECT_EQ(before - techs().getStudyTechTime(kTech), techs().getAccelerateTime(type));
        EXPECT_GT(before, techs().getStudyTechTime(kTech));
    }
}

TEST_F(AtHome, BooksTakeAHeroAsFarAsTheyWereSaidTo)
{
    constexpr int kBook = 10420, kEach = 500;
    const auto& hero = *heroes().getHeroInfoByID(12);
    const int books = int(hero.expToHighest() / kEach) + 1;
    const auto promised = hero.withExp(int64_t(books) * kEach);
    EXPECT_GT(promised.level, hero.level);
    addItems(server, kBook, books);
    heroes().reqUseExpBalls(12, {{kBook, books}});
    run();
    EXPECT_EQ(hero.level, promised.level);
    EXPECT_EQ(hero.exp, promised.exp);
}

TEST_F(AtHome, AWornPieceIsStillWornWhenItComesFromTheAnvil)
{
    constexpr int kSlot = 1, kBetterCoat = 202;
    const int coat = equipment().GetSlotEquipID(kSlot);
    ASSERT_TRUE(equipment().requestForge(equipment().getRecipe(kBetterCoat, coat)));
    run(100);
    equipment().tryGetEquip();
    run();
    EXPECT_EQ(equipment().FindEquipment(coat)->configId, kBetterCoat);
    enter();
    EXPECT_EQ(equipment().GetSlotEquipID(kSlot), coat);
}

TEST_F(AtHome, AwakeningAPieceAgainCostsWhatItWasSaidTo)
{
    constexpr int kHelmet = 1, kLastStep = 120, kStone = 10604;
    for (const int item : {10602, kStone, 10652})
        addItems(server, item, 50);
    server.earn(kAttrSteel, 5000);
    run();
    for (int turn = 0; turn < 5; ++turn) { // what it becomes is chance
        const int now = equipment().FindEquipment(kHelmet)->configId;
        const auto recipe =
            equipment().getRecipe(turn ? LogicLordEquipment::GetHonourForgeEquipID(now) : kLastStep, kHelmet);
        const int64_t steel = server.has(kAttrSteel);
        const int stones = ItemManager::singleton().getItemCount(kStone);
        ASSERT_TRUE(equipment().requestForge(recipe)) << turn;
        run(101);
        EXPECT_EQ(steel - server.has(kAttrSteel), recipe.steel) << turn;
        const auto stone = std::ranges::find(recipe.materials, kStone, &ItemCount::id);
        EXPECT_EQ(stones - ItemManager::singleton().getItemCount(kStone), stone->count) << turn;
        equipment().tryGetEquip();
        run();
    }
}

TEST_F(AtHome, AGemOutlivesItsPiece)
{
    constexpr int kHelmet = 1, kGem = 10601;
    const auto gems = [&] { return server.data<Bag>("Item").counts[kGem]; };
    const int before = gems();
    equipment().requestSetEquip(0, 0);
    equipment().requestDestroyEquip(kHelmet);
    run();
    EXPECT_EQ(gems(), before + 1);
}

TEST_F(AtHome, ASkinShowsOnTheMapAndGrantsWhatItIsSaidTo)
{
    constexpr int kLent = 1, kOwn = 2, kProduction = 150;
    const auto isShown = [&] { return !ownCastle(server).decorationList.empty(); };
    const auto grants = [] { return GetMainPlayer()->getEffectValue(kProduction); };
    loseDominion(server, kThrone); // it grants as much, and might be lost while he sleeps
    sleep(6 * kDaySec);            // until his month card, which does so too, is over
    run(1);
    const int before = grants();
    EXPECT_FALSE(isShown());
    skins().requestUseSkin(kLent);
    run();
    EXPECT_TRUE(isShown());
    const int more = grants();
    EXPECT_GT(more, before);
    sleep(8 * kDaySec);
    run(1);
    EXPECT_FALSE(isShown());
    EXPECT_EQ(skins().getCurUsedSkinType(), 0);
    EXPECT_EQ(grants(), before);
    skins().requestUseSkin(kOwn);
    run();
    EXPECT_TRUE(isShown());
    EXPECT_EQ(grants(), more);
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
    for (const auto& [days, expected] : {std::pair(29, more), std::pair(2, before)}) {
        sleep(days * kDaySec);
        run(10); // he is logged in again
        EXPECT_EQ(bonus(), expected) << days;
        EXPECT_EQ(bonus(), effectOf(server, kBuildingSpeed)) << days;
    }
}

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

TEST_F(AtHome, ABrokenPieceGivesSomeOfItsMaterialBackOnce)
{
    constexpr int kHelmet = 7;
    const auto& bag = ItemManager::singleton();
    const auto& material = LogicLordEquipment::rowOf(equipment().FindEquipment(kHelmet)->configId)->forging;
    const int before = bag.getItemCount(int(material.at(0).id));
    for (int tap = 0; tap < 2; ++tap)
        equipment().requestDestroyEquip(kHelmet);
    run();
    EXPECT_EQ(bag.getItemCount(int(material[0].id)), before + int(material[0].count + 1) / 2);
    EXPECT_FALSE(equipment().FindEquipment(kHelmet));
}

TEST_F(AtHome, SoldiersRiseWithTheirBarracksAndTheirLordHearsOfIt)
{
    constexpr int kWorkshop = 31, kAtOnce = 9, kCatapults = 8;
    MessageSubject::singleton().send(
        CMSG_BUILDING_OPERAT_REQUEST{.operation = kAtOnce, .position = kWorkshop});
    run();
    auto& soldiers = LogicNewSoldier::singleton();
    const auto raised = soldiers.takeLevelUp();
    ASSERT_TRUE(raised);
    EXPECT_EQ(LogicNewSoldier::getSoldierId(raised->soldierType, raised->level), 8002);
    EXPECT_EQ(soldiers.getSoldierNumByType(kCatapults), raised->countBefore);
    EXPECT_FALSE(soldiers.takeLevelUp());
}

TEST_F(AtHome, GatherersBringWhatTheyWereSaidToCarry)
{
    constexpr int kFood = 3, kField = 30301;
    const ExpeditionGoal goal{
        .marchType = kMarchGather, .distance = 20, .resourceType = kFood, .resourceAmount = 20'000};
    const ExpeditionArmy army(goal, {1, 2, 3, 8});
    const int64_t before = server.has(kFood), load = army.load() / ExpeditionArmy::getResourceWeight(kFood);
    EXPECT_GT(load, 6'000);
    std::vector<QueueHeroInfo> troops;
    for (const auto& [hero, count] : army.soldiers())
        troops.push_back({uint32_t(hero), uint32_t(count)});
    KingdomMap::singleton().doMarch(kMarchGather, {613, 648}, kField, troops);
    const auto learnt = [hero = heroes().getHeroInfoByID(1)] { return hero->exp; };
    const auto known = learnt();
    run(600);
    EXPECT_NEAR(double(server.has(kFood) - before), double(load), 20);
    EXPECT_GT(learnt(), known);
}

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
    const int64_t food = server.has(kAttrFood), iron = server.has(kAttrIron);
    CMailManager::singleton().recvAccessory(*ransom);
    run();
    EXPECT_EQ(server.has(kAttrFood) - food, 500);
    EXPECT_EQ(server.has(kAttrIron) - iron, 20);
}

TEST_F(AtHome, TheLordComesHomeAndTheRewardThatNobodyEarnedToo)
{
    constexpr int64_t kBaron = 2001;
    auto& prison = LogicLordPrison::singleton();
    const std::function<void()> ways[] = {
        [&] { EXPECT_TRUE(prison.requestPayRansom()); },
        [&] {
            KingdomMap::singleton().doMarch(kMarchAttack, {652, 612}, kBaron, {{1, 600}, {3, 600}});
        }};
    for (const auto& way : ways) {
        server.obey("/captured");
        run();
        const int64_t before = server.has(kAttrWood);
        const int64_t ransom = &way == ways ? prison.getRansom()[1] : 0;
        EXPECT_TRUE(prison.requestReward({0, 500, 0}, false, false));
        run();
        EXPECT_EQ(before - server.has(kAttrWood), 500);
        way();
        run(700);
        EXPECT_FALSE(prison.isHeld());
        EXPECT_EQ(before - server.has(kAttrWood), ransom);
    }
}

TEST_F(AtHome, WishesAtOnceBringWhatTheyWereSaidTo)
{
    auto& pool = CWishPoolManager::singleton();
    const int wishes = pool.getFreeTimesWish();
    EXPECT_GT(wishes, 1);
    const int64_t before = server.has(kAttrFood), promised = pool.getAmount(kAttrFood, wishes);
    const auto wishItems = [&] {
        return server.data<Bag>("Item").counts[CGlobalConfig::singleton().WishPool.itemID];
    };
    const int items = wishItems();
    EXPECT_GT(items, 0);
    for (int tap = 0; tap < 2; ++tap) // before the answer: the second one would take items
        pool.sendMsgToServerWish(kAttrFood, wishes);
    run();
    EXPECT_EQ(server.has(kAttrFood), before + promised);
    EXPECT_EQ(wishItems(), items);
}

TEST_F(AtHome, TheGuardianWhoWasCalledDropsSomethingAndCountsAttacks)
{
    constexpr int kBanner = 10704, kType = 2;
    addItems(server, kBanner, 1);
    for (int tap = 0; tap < 2; ++tap)
        LogicAnubis::singleton().requestUseAnubisItem(kBanner, 640, 612);
    run();
    const auto& guardians = server.data<Travels>("Travels").guardians;
    ASSERT_EQ(guardians.size(), 1u);
    const auto [id, guardian] = *guardians.begin();
    EXPECT_EQ(LogicAnubis::getAnubisTypeByAnubisId(guardian.boss), kType);
    const auto drops = [&] { return server.data<Bag>("Item").counts[10102]; };
    const int before = drops(), attacks = LogicAnubis::getLeftAtkNum(kType);
    KingdomMap::singleton().startBuildup(kMarchAnubisRally, id, 0, {{1, 300}});
    run(600);
    EXPECT_EQ(drops(), before + 1);
    EXPECT_EQ(LogicAnubis::getLeftAtkNum(kType), attacks - 1);
}

TEST_F(AtHome, ADeletedLetterNeverComesBack)
{
    auto& mails = CMailManager::singleton();
    std::set<int64_t> kept;
    MessageSubject::singleton().registerListener<CMSG_MAILBOX_MAIL_IDS>(this, [&](auto& m) {
        for (const auto& [id, flag] : m.mails)
            kept.insert(id);
    });
    sendGifts(server, {{10001, 1}});
    run(1);
    const MailPtr letter = mails.getMailGroup(kMailNotice).front();
    mails.recvAccessory(letter);
    mails.deleteMail(letter);
    run(1);
    sendGifts(server, {{10001, 1}});
    server.enter();
    run(1);
    EXPECT_FALSE(kept.empty() || kept.contains(letter->info.id));
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(AtHome, NobodyBuysWithoutMoney)
{
    const auto& goods = CItemShopConfig::singleton().getVecItemshopCfgInfo();
    const auto good = std::ranges::find(goods, int(kAttrGold), &ItemShopInfo::priceType);
    ASSERT_NE(good, goods.end());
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
    using Items = std::map<int, int>;
    const auto nextFavour = [&] {
        Items items;
        for (const auto& [id, count] :
             WifeXml::singleton().getCellByKey(kWife, wives.getWifeImpressionID(kWife) + 1)->Reward)
            items[int(id)] += int(count);
        return items;
    };
    const struct {
        const char* name;
        Items promised;
        std::function<void()> take;
    } promises[] = {
        {"for lost soldiers", losses.getItems(), [&] { losses.sendMsgToRecoup(); }},
        {"for favour", nextFavour(),
         [&] {
             const int missing = wives.getExpOfLevel(kWife) - wives.getWifeInfoByID(kWife)->impressionValue;
             const int each = ItemConfig::singleton().getItemInofByID(kRose)->Value;
             wives.requestSendGift(kWife, kRose, (missing + each - 1) / each);
         }},
    };
    for (const auto& promise : promises) {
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

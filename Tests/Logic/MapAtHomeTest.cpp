// What the map promises, a player at home gets.
#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Config/Monster.h"
#include "Config/Text.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/Bonuses.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Travels.h"
#include "LocalServer/Social/Letters.h"
#include "Logic/Activity/Wars/HolyActivityManager.h"
#include "Logic/Battle/CBattleReport.h"
#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/Dominion/LeagueDominionDataManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/League/LeagueNewsManager.h"
#include "Logic/Lord/LogicLordEquipment.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/Mail/BattleBrief.h"
#include "Logic/Mail/BattleRounds.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/Map/ExpeditionArmy.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/LogicAnubis.h"
#include "Protocol/Map/DominionMsg.h"
#include "Tests/Logic/AtHome.h"

// Letters are compared by their id, so the one with the highest id counts as the newest, wherever
// it stands in the group. The group must hold at least one battle letter, because with none the
// search ends at the end iterator, which is dereferenced here. The report is handed out by value,
// so it stays usable when later letters change the group.
static BattleReport newestBattle()
{
    const auto& letters = CMailManager::singleton().getMailGroup(kMailBattle);
    return *(*std::ranges::max_element(letters, {}, [](auto& mail) {
                return mail->info.id;
            }))->getBattleReport();
}

// Two reckonings of the same way are held against each other: the server's speed for a March, and
// the seconds that ExpeditionArmy tells the player before he sends anybody. The gloves are put on
// first, so a bonus that only one side knew of would show as a difference.
TEST_F(AtHome, AMarchTakesAsLongAsItWasSaidTo)
{
    constexpr int kGloves = 3, kPlace = 2; // they make marches faster
    equipment().requestSetEquip(kGloves, kPlace);
    run();
    for (const int kind : {kMarchMonster, kMarchAttack, kMarchGather, kMarchKnights}) {
        const March march{.kind = uint8_t(kind), .toX = 300, .troops = {{1, 10}, {2, 10}}};
        const ExpeditionArmy army({.marchType = kind, .distance = 300}, {1, 2});
        // The speed counts thousandths of a tile per second, hence the factor 1000. At a speed of
        // 1500, the 300 tiles would take 200 seconds.
        const double seconds = march.toX * 1000. / speedOf(server, march);
        EXPECT_NEAR(seconds, double(army.seconds()), 1) << kind;
    }
}

TEST_F(AtHome, TheWayToTheNextKingdomLeadsOverTheSea)
{
    const auto& whose = County::kSnore;
    const Vec2 castle{float(whose.x), float(whose.y)};
    KingdomMap& map = KingdomMap::singleton();
    const auto way = float(map.getToOtherSvrPlayerDistance(castle));
    // The forecast must be made for heroes 1 and 3, the same who march in the next line, and for
    // the distance the map itself reckons. Otherwise the times compared below would belong to
    // different armies.
    const int64_t told = ExpeditionArmy({.marchType = kMarchAttackAfar, .distance = way}, {1, 3}).seconds();
    map.doMarch(kMarchAttackAfar, castle, whose.id, {{1, 300}, {3, 1000}});
    run(1);
    // The first pass looks at the way out, the second at the way back, and both should last as
    // long as was told, give or take three seconds. The 20 extra seconds leave room for what
    // happens between arrival and return. After both passes 2 * told + 41 seconds have gone, so
    // the troops must be home.
    for (const bool returns : {false, true}) {
        // This has to stop the test when no march is left, since the next line dereferences the
        // first one.
        ASSERT_EQ(map.getOwnerMarches().size(), 1u);
        const ModelMarchInfo& march = map.getOwnerMarches().begin()->second;
        EXPECT_EQ(march.isGoingHome(), returns);
        EXPECT_NEAR(double(march.job().totalSec), double(told), 3);
        run(int(told) + 20);
    }
    EXPECT_TRUE(map.getOwnerMarches().empty());
}

TEST_F(AtHome, ABeatenMonsterComesBackWhileThePlayerLooksOn)
{
    constexpr int64_t kMonster = kMonsters + 2; // the first one is soon back
    KingdomMap& map = KingdomMap::singleton();
    // Without syncing and a view over the tile the map would not be told which objects stand
    // there, and both lookups below would find nothing for the wrong reason.
    map.enableSync();
    map.viewMoved({612, 620});
    map.doMarch(kMarchMonster, {612, 620}, kMonster, {{1, 300}, {3, 1000}});
    // Forty seconds are enough for the way and the fight, so the monster is gone from the map. By
    // the hundredth second it must stand there again under the same id, though the view was never
    // moved and nothing was asked for anew.
    run(40);
    EXPECT_FALSE(map.getObjects().find(kMonster));
    run(60);
    EXPECT_TRUE(map.getObjects().find(kMonster));
}

TEST_F(AtHome, AHeroWhoReadsOnAMarchIsStillAway)
{
    constexpr int kHero = 1, kBook = 10420;
    // The reference is kept through both requests, so the checks at the end read the record that
    // the manager updates in place. Only the number of points before is copied.
    const ClientHeroInfo& hero = *heroes().getHeroInfoByID(kHero);
    const int before = hero.exp;
    // The hero has to be away before he reads. The news about his points then comes while he
    // camps, and it must not overwrite the state that says he isn't in town.
    KingdomMap::singleton().doMarch(kMarchCamp, {640, 640}, 0, {{kHero, 100}});
    run(1);
    heroes().reqUseExpBalls(kHero, {{kBook, 1}});
    run();
    EXPECT_NE(hero.exp, before);
    EXPECT_FALSE(hero.isInHomeTown());
}

TEST_F(AtHome, ATileHasRoomForOneTent)
{
    KingdomMap& map = KingdomMap::singleton();
    // Hero 1 gets to the tile first and stays. Hero 3 is sent to the same tile once the first 30
    // seconds are over, and has to be turned away and back home within the next 30, which leaves
    // one camp and no march.
    for (const uint32_t hero : {1, 3}) {
        map.doMarch(kMarchCamp, {640, 640}, 0, {{hero, 100}});
        run(30);
    }
    EXPECT_EQ(map.getCamps().size(), 1u);
    EXPECT_TRUE(map.getOwnerMarches().empty()) << "the other one is home again";
}

TEST_F(AtHome, ABonusForGatheringBringsMore)
{
    constexpr int kLevel = 1, kBonus = 7;
    // One harvest lasts the same time whenever it is called: 60 seconds from setting out, then 60
    // more to come home after the recall. The wood gained is measured from a count taken at its
    // own start, so two harvests differ only by the bonus begun between them.
    const auto harvest = [this] {
        const int64_t before = server.has(kAttrWood);
        // The id of a field is put together from its resource times 100 and its level. The field
        // of food used further down, 30301, ends in 301 for resource 3 at level 1.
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
    // The multiplication has to come first, because 12 / 10 alone would be 1 in whole numbers and
    // the bonus would vanish. A usual harvest of 5,000 must become 6,000.
    EXPECT_EQ(harvest(), usual * 12 / 10);
}

TEST_F(AtHome, FieldsHoldWhatTheirLevelsPromise)
{
    KingdomMap::singleton().enableSync();
    KingdomMap::singleton().viewMoved({620, 648});
    run(1);
    // The hundreds name the resource and the rest the level, so 403 is resource 4 at level 3. The
    // same number finds the row in the table and, added to kFields, the object on the map. One
    // view has to show all four fields.
    for (const int field : {301, 403, 501, 602}) {
        const MapObject* object = KingdomMap::singleton().getObjects().find(kFields + field);
        // A field that is out of view leaves this null too, and the assertion then ends the test
        // before its amount is read.
        const auto* known = object ? object->as<SResourceSyncInfoBase>() : nullptr;
        ASSERT_TRUE(known) << field;
        const auto* row = CResourceConfig::singleton().getResourceConfigInfo(unsigned(field));
        EXPECT_EQ(known->resourceAmount, unsigned(row->volume)) << field;
    }
}

TEST_F(AtHome, ABonusHelpsThoseWhoGatherAlreadyWhileItLasts)
{
    server.obey("/peace");
    constexpr int kBonus = 7, kLasts = 28'800;
    const auto gather = [](std::vector<QueueHeroInfo> troops) {
        KingdomMap::singleton().doMarch(
            kMarchGather, {623, 648}, kFields + 100 * kAttrWood + 1, std::move(troops));
    };
    const auto job = [] { return KingdomMap::singleton().getResourceCollectInfo(623, 648)->job(); };
    const std::vector<QueueHeroInfo> troops{{1, 148}, {2, 888}, {3, 594}};
    const int64_t before = server.has(kAttrWood);
    gather(troops);
    run(60);
    // The job is copied before the bonus begins, so that the later ones can be measured against
    // it.
    const RunningJob usual = job();
    beginBonus(server, kBonus);
    // The news of the bonus has to arrive without time going by. Any second spent here would be
    // taken off both remaining times alike, and their ratio would no longer be 1.2.
    run(0);
    // The whole time and what is left of it shrink by the same factor: a job of 600 seconds with
    // 480 to go becomes one of 500 with 400 to go.
    EXPECT_NEAR(double(job().totalSec), double(usual.totalSec) / 1.2, 1);
    EXPECT_NEAR(double(job().secondsLeft()), double(usual.secondsLeft()) / 1.2, 1);
    run(double(usual.totalSec) * 2);
    const int64_t load = server.has(kAttrWood) - before;
    // The troops gather 100 a second without a bonus, so their load is the usual time times 100.
    // The bonus fills them sooner but doesn't make them carry more. The tolerance is worth one
    // second.
    EXPECT_NEAR(double(load), double(usual.totalSec) * 100, 100);

    // Twice the usual time has already passed since the bonus began, and it is subtracted here, so
    // 90 seconds of the bonus are left whatever the usual time is. The troops start under it, and
    // the 120 seconds that follow reach 30 seconds beyond its end.
    run(double(kLasts - 60 - 2 * usual.totalSec) - 30);
    gather(troops);
    run(120); // it ends
    EXPECT_NEAR(double(job().totalSec), double(usual.totalSec), 1);
    run(double(usual.totalSec) * 2);
    EXPECT_EQ(server.has(kAttrWood), before + 2 * load);
}

TEST_F(AtHome, AttacksOnAHolyPlaceHurtItsGuardAndComeBack)
{
    constexpr int64_t kGuard = 66'001;
    const auto& player = *GetMainPlayer();
    // The guard's life is copied as a number, since the server's record is the one that changes in
    // the fight.
    const int32_t before = server.data<Travels>("Travels").guardLife;
    const auto points = [] {
        return HolyActivityManager::singleton().getActionScore(HolyActivityManager::Personal);
    };
    const int64_t pointsBefore = points(), vigour = server.has(kAttrVigour), beaten = server.has(kAttrKills);
    KingdomMap::singleton().doMarch(kMarchHolyMonster, {655, 604}, kGuard, {{1, 300}});
    run();
    // An attack is taken off as soon as the troops set out, here from 10 to 9. Once the end time
    // has passed, the last two checks expect it to be given back and the end time to be cleared to
    // 0.
    EXPECT_EQ(player.getExtraAttr(kExtraHolyPlaceTimes), 9);
    EXPECT_EQ(server.has(kAttrVigour), vigour) << "nobody asked for any";
    run(double(player.getExtraAttr(kExtraHolyPlaceEnd) - server.now()) + 5);
    EXPECT_LT(server.data<Travels>("Travels").guardLife, before);
    EXPECT_EQ(getBattleFoe(newestBattle()), BattleFoe::Guardian);
    // Both checks are needed: the sum of kills could agree with the letter at zero as well, if
    // nobody had been hurt.
    EXPECT_GT(server.has(kAttrKills), beaten);
    EXPECT_EQ(server.has(kAttrKills) - beaten, newestBattle().attack_side.kill);
    EXPECT_EQ(points(), pointsBefore + HolyActivityManager::getAttackMark());
    EXPECT_EQ(player.getExtraAttr(kExtraHolyPlaceTimes), 10);
    EXPECT_EQ(player.getExtraAttr(kExtraHolyPlaceEnd), 0);
}

TEST_F(AtHome, GatherersBringWhatTheyWereSaidToCarry)
{
    constexpr int kFood = 3, kField = 30301;
    const ExpeditionGoal goal{
        .marchType = kMarchGather, .distance = 20, .resourceType = kFood, .resourceAmount = 20'000};
    const ExpeditionArmy army(goal, {1, 2, 3, 8});
    // What the army can bear is divided by the weight of one unit of food, which gives the number
    // of units it should bring home.
    const int64_t before = server.has(kFood), load = army.load() / ExpeditionArmy::getResourceWeight(kFood);
    EXPECT_GT(load, 6'000);
    // The march takes exactly the soldiers that the forecast gave to its heroes. Sending other
    // numbers would make the comparison of loads meaningless.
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

TEST_F(AtHome, WhoTakesOnlyWhomAFieldNeedsIsSoldNobodyElse)
{
    // The price is that of soldiers who would have to be bought to carry the wanted amount. It
    // stays 0 as long as those the player owns are enough, and an army that always asked for full
    // ranks would fail at 1,000 units.
    const auto costOf = [](int64_t amount) {
        const ExpeditionGoal goal{
            .marchType = kMarchGather, .resourceType = kAttrFood, .resourceAmount = amount};
        return ExpeditionArmy(goal, {1, 2, 12}).getBuyArmyGoldCost();
    };
    EXPECT_EQ(costOf(1'000), 0);
    EXPECT_GT(costOf(1'000'000), 0) << "more than they can carry";
}

TEST_F(AtHome, TheLordComesHomeAndTheRewardThatNobodyEarnedToo)
{
    constexpr int64_t kBaron = 2001;
    auto& prison = LogicLordPrison::singleton();
    // The lord can be freed in two ways, by paying or by beating the baron who holds him. Both
    // have to bring back the 500 wood that was set aside as a reward.
    const std::function<void()> ways[] = {
        [&] { EXPECT_TRUE(prison.requestPayRansom()); },
        [&] {
            KingdomMap::singleton().doMarch(kMarchAttack, {652, 612}, kBaron, {{1, 600}, {3, 600}});
        }};
    for (const auto& way : ways) {
        server.obey("/captured");
        run();
        const int64_t before = server.has(kAttrWood);
        // Only the first way costs a ransom, and the address tells which one this is, so the loop
        // has to go by reference. The ransom is read before it is paid. Index 1 is wood, as in the
        // reward below.
        const int64_t ransom = &way == ways ? prison.getRansom()[1] : 0;
        EXPECT_TRUE(prison.requestReward({0, 500, 0}, false, false));
        run();
        EXPECT_EQ(before - server.has(kAttrWood), 500);
        way();
        run(700);
        EXPECT_FALSE(prison.isHeld());
        // The reward is no longer missing, only the ransom is. With 1,000 wood and a ransom of 200
        // the player has 500 while the reward is offered and 800 in the end; after a victory he
        // has all 1,000 again.
        EXPECT_EQ(before - server.has(kAttrWood), ransom);
    }
}

TEST_F(AtHome, TheGuardianWhoWasCalledDropsSomethingAndCountsAttacks)
{
    constexpr int kBanner = 10704, kType = 2;
    addItems(server, kBanner, 1);
    // The second tap comes before the first is answered, and there is only one banner. Exactly one
    // guardian may appear.
    for (int tap = 0; tap < 2; ++tap)
        LogicAnubis::singleton().requestUseAnubisItem(kBanner, 640, 612);
    run();
    const auto& guardians = server.data<Travels>("Travels").guardians;
    ASSERT_EQ(guardians.size(), 1u);
    // The pair is copied, while guardians stays a reference to the server's own data, so its size
    // can be checked again after the fight.
    const auto [id, guardian] = *guardians.begin();
    EXPECT_EQ(LogicAnubis::getAnubisTypeByAnubisId(guardian.boss), kType);
    const auto drops = [&] { return server.data<Bag>("Item").counts[10102]; };
    const int before = drops(), attacks = LogicAnubis::getLeftAtkNum(kType);
    KingdomMap::singleton().startBuildup(kMarchAnubisRally, id, 0, {{1, 300}});
    run(600);
    EXPECT_EQ(drops(), before + 1);
    EXPECT_EQ(LogicAnubis::getLeftAtkNum(kType), attacks - 1);
    EXPECT_EQ(guardians.size(), 1u);
    EXPECT_FALSE(std::ranges::count(tips, "world_march_fight_text_5")) << "he still stands";
    const BattleReport letter = newestBattle();
    EXPECT_EQ(getBattleFoe(letter), BattleFoe::LeagueBoss);
    // A victory without destruction is the case meant here: the attackers win and get their loot,
    // but the guardian keeps standing for others.
    EXPECT_TRUE(letter.victory && !letter.destroy);
    EXPECT_EQ(letter.attack_side.survival, 300u);
    EXPECT_FALSE(letter.resource.empty());
    // The letter holds only a key to the rounds of the battle. They have to be requested and
    // arrive before findReport can give them.
    CBattleReport::singleton().requestDownload(letter.detail);
    run();
    const BattleDetailReport* detail = CBattleReport::singleton().findReport(letter.detail);
    ASSERT_TRUE(detail);
    EXPECT_EQ(makeRounds(*detail).defenders.at(0).name, tr("w_anubis"));
}

TEST_F(AtHome, TheLeaguesMineGrowsAtOnceAndEmptiesForGood)
{
    constexpr int kMine = 9301, kX = 640, kY = 640;
    forts().build(kMine, kX, kY);
    run();
    const auto valueNow = [] { return forts().getValueNow(*forts().getSelfBuildingInfo(kMine)); };
    const int64_t before = valueNow();
    run(10);
    EXPECT_GT(valueNow(), before) << "seen in the list of buildings";
    run(600);
    // Meals would be taken from the same food that dig measures, and the sums at the end would no
    // longer fit.
    server.data<Soldiers>("Soldier").lastMealSec = server.now() + kDaySec; // nobody is hungry meanwhile
    const auto dig = [this] {
        const int64_t owned = server.has(kAttrFood);
        const auto id = int64_t(forts().getSelfBuildingInfo(kMine)->buildingId);
        KingdomMap::singleton().startDefend(kMarchDefendFort, id, {{1, 500}});
        run(1'500); // they come home by themselves
        EXPECT_TRUE(server.data<Travels>("Travels").camping.empty());
        return server.has(kAttrFood) - owned;
    };
    // The detail must be requested afresh, or the amount from before the digging would be read. It
    // is stored in hundredths, so 12,345 counts as 123 units.
    const auto stock = [this] {
        forts().requestDetail(kMine, kX, kY);
        run();
        return int64_t(forts().getLeagueBuildingDetail(kMine)->storedAmount) / 100;
    };
    // The order within this line matters, and it is kept: the stock is read first, then the troops
    // dig.
    const int64_t full = stock(), first = dig();
    EXPECT_GT(first, 0);
    EXPECT_EQ(stock(), full - first);
    const int64_t second = dig();
    // The second load comes off on top of the first, so nothing may have grown back in between.
    EXPECT_EQ(stock(), full - first - second);
}

TEST_F(AtHome, TheLeagueHoldsItsOwnFort) // its menu offers to defend it, not to rally against it
{
    KingdomMap& map = KingdomMap::singleton();
    map.enableSync();
    map.viewMoved({640, 622});
    run(1);
    const MapObject* fort = map.getObjects().find(kFort);
    ASSERT_TRUE(fort);
    EXPECT_EQ(fort->as<SLeagueBuildSynInfoBase>()->occupierLeagueId, leagues().getLeagueId());
}

TEST_F(AtHome, OnlyACastleOnTheLeaguesLandGainsByIt)
{
    constexpr int kLargerTroops = 3;
    // The castle is moved directly in the server's data, which tells nobody. Some request has to
    // follow, so that the server reckons the effects anew and sends them.
    const auto gained = [this](uint16_t x) {
        server.data<Travels>("Travels").castleX = x;
        forts().requestStorage(0, 0); // whatever he does
        run(1);
        return GetMainPlayer()->getEffectValue(kLargerTroops);
    };
    run(600); // the fort is finished
    // The first castle stands outside and gives the number to compare with. The places 634 and 648
    // still lie on the league's land, 649 is one tile too far, and there the gain must be lost
    // again.
    const int usual = gained(630);
    EXPECT_EQ(gained(634), usual + 500) << "behind its border";
    EXPECT_EQ(gained(648), usual + 500);
    EXPECT_EQ(gained(649), usual);
}

TEST_F(AtHome, TheLeagueSeesARallyAsItWasCalled)
{
    constexpr int kFortress = 3, kOption = 2; // how long it waits
    auto& league = LeagueDataManager::singleton();
    const int rewarded = LogicAnubis::getAlienLeftTimes();
    const int64_t targets[][2] = {
        {kMarchInvaderRally, kInvader},
        {kMarchRally, County::kGrumbold.id},
        {kMarchDominionRally, kDominions + kFortress}};
    for (const auto& [kind, target] : targets) {
        KingdomMap::singleton().startBuildup(int(kind), target, kOption, {{1, 10}}, false);
        run(1);
        league.reqBattleInfo();
        run(2);
        const auto& rallies = league.battles().rallies();
        // Other players may have rallies in the same list, so the own one is known by its first
        // attacker.
        const auto own = std::ranges::find_if(rallies, [](const auto& rally) {
            return GetMainPlayer()->isSelf(uint64_t(rally.second.attackers.at(0).playerId));
        });
        ASSERT_NE(own, rallies.end()) << kind;
        const auto& rally = own->second;
        EXPECT_EQ(rally.rallyTimeType, kOption) << kind;
        EXPECT_EQ(rally.attack.shortName, league.getLeague().shortName) << kind;
        EXPECT_EQ(rally.isMonster(), kind == kMarchInvaderRally);
        // The count was read once, before the loop. The invaders take one from it, and leaving
        // that rally must give it back, because the two later passes expect the full number again.
        EXPECT_EQ(LogicAnubis::getAlienLeftTimes(), rewarded - rally.isMonster());
        EXPECT_EQ(rally.invasionId > 0, rally.isMonster());
        const int64_t most = LeagueDominionDataManager::singleton().getDominionHeroMax(kFortress, true);
        EXPECT_EQ(rally.maxAttackHeroes == most, rally.isDominionBattle());
        // Each rally is left before the next is called, or the search above could find the old one
        // and the hero would still be bound to it.
        MessageSubject::singleton().send(CMSG_EXIT_BUILDUP{.buildupId = rally.battleId});
        run(1);
    }
}

TEST_F(AtHome, ARallyIsListedUntilItHasArrived)
{
    constexpr int kFarAway = 4001;
    auto& league = LeagueDataManager::singleton();
    KingdomMap::singleton().startBuildup(kMarchDominionRally, kDominions + kFarAway, 0, {{1, 10}}, false);
    // The list is asked for anew at each call, and the result points into it, or is null if the
    // player has no rally there. What is needed after the next request has to be copied, as is
    // done with the id and the arrival below.
    const auto findOwn = [&]() -> const ClientLeagueBuildupBattleSyncInfo* {
        run(1);
        league.reqBattleInfo();
        run(1);
        for (const auto& [id, rally] : league.battles().rallies())
            if (GetMainPlayer()->isSelf(uint64_t(rally.attackers.at(0).playerId))) return &rally;
        return nullptr;
    };
    const auto* rally = findOwn();
    ASSERT_TRUE(rally);
    run(double(rally->gatherEndTime - server.now()) + 2);
    rally = findOwn();
    ASSERT_TRUE(rally) << "on its way";
    // Between these two times the rally has stopped gathering but has not arrived, and it must
    // still be listed.
    EXPECT_LE(rally->gatherEndTime, server.now());
    ASSERT_GT(rally->arriveTime, server.now());
    const uint64_t id = rally->battleId;
    const int64_t arrives = rally->arriveTime;
    league.requestArmies(id);
    run(1);
    EXPECT_EQ(league.battles().getArmies(id).at(0).arriveTime, arrives) << "he can call it back";
    run(double(arrives - server.now()) + 2);
    EXPECT_FALSE(findOwn());
}

TEST_F(AtHome, ADominionTakesAsManyDefendersAsItsPlateSays)
{
    const auto& dominions = LeagueDominionDataManager::singleton();
    // An empty list would let the loop pass without checking anything.
    ASSERT_FALSE(dominions.getDominionBaseInfo().empty());
    // The flag false asks for the limit of the defenders, as true asks for that of the attackers
    // in the test of rallies above.
    for (const auto& [id, dominion] : dominions.getDominionBaseInfo())
        EXPECT_EQ(dominion.defendHeroMax, dominions.getDominionHeroMax(int(id), false)) << id;
}

TEST_F(AtHome, ALetterTellsWhatInvadersHaveLeft)
{
    server.obey("/peace");
    const auto win = [this] {
        KingdomMap::singleton().startBuildup(
            kMarchInvaderRally, kInvader, 0, {{1, 148}, {2, 888}, {3, 594}}, false);
        run(900);
        const BattleReport letter = newestBattle();
        EXPECT_TRUE(letter.victory && letter.destroy);
        return letter.resource.size();
    };
    EXPECT_EQ(win(), lootOf(server, kInvader).size());
    // The number of rewarded fights is set to its limit, so the next victory is still a victory
    // but its letter must list no loot.
    server.data<Travels>("Travels").rewardedFights = CGlobalConfig::singleton().invasion.numbertimes;
    EXPECT_EQ(win(), 0u);
}

TEST_F(AtHome, TheLeagueReadsWhatBecomesOfItsDominions)
{
    constexpr int kMillHill = 7, kNotWon = 11, kWon = 10, kGivenUp = 15; // kinds of news
    const auto& league = LeagueNewsManager::singleton();
    const auto latest = [&] {
        run(15); // it isn't asked again at once
        LeagueNewsManager::singleton().requestNews();
        run();
        return int(league.getNews().front().newsType);
    };
    // Two heroes with 10 soldiers each lose, with 450 each they win. The losing try has to come
    // first, and giving the dominion up needs the victory before it.
    for (const uint32_t soldiers : {10, 450}) {
        KingdomMap::singleton().startBuildup(
            kMarchDominionRally, kDominions + kMillHill, 0, {{1, soldiers}, {3, soldiers}});
        run(900);
        EXPECT_EQ(latest(), soldiers == 10 ? kNotWon : kWon);
    }
    MessageSubject::singleton().send(CMSG_DOMINION_DISCARD{.dominionId = kMillHill});
    EXPECT_EQ(latest(), kGivenUp);
}

TEST_F(AtHome, ALetterThatIsKeptStaysHoweverManyCome)
{
    constexpr int kMany = 70;
    KingdomMap::singleton().doMarch(kMarchScout, {652, 612}, 2001, {});
    run(60);
    auto& mails = CMailManager::singleton();
    // The pointer keeps the letter at hand, and it is marked before the flood of others arrives,
    // since it couldn't be saved once it was pushed out.
    const MailPtr kept = mails.getMailGroup(kMailSpy).front();
    mails.favoriteMail(kept, true);
    run();
    for (int i = 0; i < kMany; ++i)
        report(server, kMailResource, "{}");
    std::vector<int64_t> known;
    auto& messages = MessageSubject::singleton();
    // The listener has to be in place before the new login, which brings the ids of the letters
    // the server still has. It writes into a local vector, so it must be taken off before the test
    // ends.
    messages.registerListener<CMSG_MAILBOX_MAIL_IDS>(this, [&](const auto& m) {
        for (const auto& mail : m.mails)
            known.push_back(mail.mailId);
    });
    server.enter();
    run(30);
    messages.unregisterListener(this);
    EXPECT_TRUE(std::ranges::count(known, kept->info.id));
    // Fewer than 70 ids show that old letters really were dropped; without this check the kept one
    // might have survived only because nothing was removed.
    EXPECT_LT(known.size(), size_t(kMany));
}

// What a player at home finds and leaves on the map.
#include "Base/DateTime.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/Bonuses.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/Contests.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/SkinMsg.h"
#include "Protocol/Events/ChampionshipMsg.h"
#include "Protocol/Events/OperationActivityMsg.h"
#include "Protocol/League/LeagueBuildMsg.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/MapBattleMsg.h"
#include "Protocol/Map/MapBossMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Map/MarchKinds.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Protocol/Wars/HolyPlaceMsg.h"
#include "Tests/LocalServer/CityAtHome.h"

static CMSG_START_MARCH toWolf()
{
    return {
        .marchType = kMarchMonster, .targetId = 20004, .tileX = 620, .tileY = 620, .heroes = {{{1, 100}}}};
}
static CMSG_START_MARCH toField()
{
    return {.marchType = kMarchGather, .targetId = 30301, .tileX = 613, .tileY = 648, .heroes = {{{1, 100}}}};
}

TEST_F(CityAtHome, AMarchGoesOnWhileThePlayerIsAway)
{
    constexpr int kExperience = 30;
    constexpr int kLoad = 5; // an effect
    const int64_t carried = 1000 * (10'000 + effectOf(server, kLoad)) / 10'000;
    const struct {
        const char* left;
        double afterSec;
        CMSG_START_MARCH march;
        int brings;
        int64_t amount;
    } cases[] = {
        {"on the way", 3, toWolf(), kExperience, 80},
        {"in the fight", 12, toWolf(), kExperience, 80},
        {"after the fight", 14, toWolf(), kExperience, 80},
        {"on the way to a field", 3, toField(), kFood, carried},
        {"in the field", 20, toField(), kFood, carried},
    };
    const auto& out = server.data<Travels>("Travels");
    server.data<Soldiers>("Soldier").lastMealSec = server.now() + 10 * kDaySec; // nobody is hungry meanwhile
    for (const auto& c : cases) {
        const int64_t before = server.has(c.brings);
        MessageSubject::singleton().send(c.march);
        run(c.afterSec);
        server.accept(); // the next login; what was due is forgotten
        sleep(86'400);
        enter();
        EXPECT_EQ(server.has(c.brings) - before, c.amount) << c.left;
        EXPECT_TRUE(out.marches.empty() && out.fighting.empty() && out.gathering.empty()) << c.left;
    }
}

TEST_F(CityAtHome, WhoMarchesToAFreePlaceIsSeenOnTheWay)
{
    auto& subject = MessageSubject::singleton();
    subject.send(
        CMSG_START_MARCH{.marchType = kMarchCamp, .tileX = 600, .tileY = 680, .heroes = {{{1, 100}}}});
    run(1);
    bool isSeen = false;
    subject.registerListener<CMSG_SYNC_MARCH_NEW>(this, [&](const auto& m) {
        for (const SMarchSyncInfo& march : m.marches)
            isSeen |= march.marchType == kMarchCamp;
    });
    subject.send(CMSG_QUERY_MAP{.tileX = 630, .tileY = 630});
    run();
    EXPECT_TRUE(isSeen);
    subject.unregisterListener(this);
}

TEST_F(CityAtHome, CamelsWalkWhileTheirEventRuns)
{
    size_t camels = 0;
    MessageSubject::singleton().registerListener<CMSG_CAMEL_SYNC>(
        this, [&](const auto& m) { camels = m.camels.size(); });
    for (const auto& [when, seen] : {std::pair("before", 0u), {"now", 2u}, {"after", 0u}}) {
        camels = 0;
        server.obey(std::string("/event 622 ") + when);
        MessageSubject::singleton().send(CMSG_QUERY_MAP{.tileX = 630, .tileY = 630});
        run();
        EXPECT_EQ(camels, seen) << when;
    }
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(CityAtHome, AFightCountsOnceAlsoWhenADayBeginsMeanwhile)
{
    constexpr int kExperience = 30;
    const int64_t before = server.has(kExperience);
    MessageSubject::singleton().send(toWolf());
    const auto& fighting = server.data<Travels>("Travels").fighting;
    for (int second = 0; fighting.empty() && second < 60; ++second)
        run(1);
    ASSERT_FALSE(fighting.empty());
    server.obey("/midnight");
    run(60);
    EXPECT_EQ(server.has(kExperience) - before, 80);
}

TEST_F(CityAtHome, VigourIsForFightsThatTakePlace)
{
    constexpr int kVigour = 7, kFight = 10, kVipPoints = 10;
    server.earn(kVipPoints, 10'000); // who may fight several times at once
    const auto costs = [&](std::initializer_list<CMSG_START_MARCH> marches) {
        server.earn(kVigour, 100);
        const int64_t before = server.has(kVigour);
        for (const auto& march : marches) {
            MessageSubject::singleton().send(march);
            run(5);
        }
        run(90);
        return before - server.has(kVigour);
    };
    CMSG_START_MARCH several = toWolf(), hopeless = toWolf();
    several.marchMode = hopeless.marchMode = 1;
    hopeless.targetId = 20012, hopeless.tileX = 652;
    EXPECT_GT(costs({several}), kFight);
    EXPECT_EQ(costs({toWolf(), toWolf()}), kFight) << "the second one came too late";
    EXPECT_EQ(costs({hopeless}), kFight) << "who loses the first fight goes home";

    const int64_t before = server.has(kVigour);
    MessageSubject::singleton().send(toWolf());
    run(1);
    EXPECT_EQ(before - server.has(kVigour), kFight);
    MessageSubject::singleton().send(
        CMSG_CANCEL_MARCH{.marchId = server.data<Travels>("Travels").marches.at(0).id});
    run(90);
    EXPECT_EQ(server.has(kVigour), before) << "called back";

    int fights = 0;
    MessageSubject::singleton().registerListener<CMSG_SYNC_BATTLE_INFO>(this, [&](const auto&) { ++fights; });
    server.data<Travels>("Travels").boss = {endOfVisit(server), 0};
    const CMSG_START_MARCH toGiant{
        .marchType = kMarchBoss, .targetId = kMapBoss, .tileX = 656, .tileY = 656, .heroes = {{{1, 100}}}};
    EXPECT_EQ(costs({toGiant}), 0) << "somebody has beaten him";
    EXPECT_EQ(fights, 0);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(CityAtHome, WhatIsTakenIsNotTakenTwice)
{
    constexpr int kPlacement = 10903, kMillHill = 7;
    auto& out = server.data<Travels>("Travels");
    auto& subject = MessageSubject::singleton();
    for (int army = 0; army < 2; ++army)
        subject.send(toField());
    run(18);
    EXPECT_EQ(out.gathering.size(), 1u) << "a field has room for one army";

    int& posts = server.data<Bag>("Item").counts[kPlacement];
    posts = 2;
    for (int cart = 0; cart < 2; ++cart)
        subject.send(CMSG_START_MARCH{.marchType = kMarchPutUp, .targetId = 1, .tileX = 626, .tileY = 622});
    run(60);
    EXPECT_EQ(posts, 1);

    int taken = 0;
    subject.registerListener<CMSG_DOMINION_CHANGE_HAND>(this, [&](const auto&) { ++taken; });
    for (int army = 0; army < 2; ++army) {
        Marches(server).leave(
            {.target = kDominions + kMillHill,
             .kind = kMarchDominionRallyAttack,
             .toX = 644,
             .toY = 642,
             .troops = {{1, 900}, {2, 900}, {3, 900}}});
        run(300);
    }
    EXPECT_EQ(taken, 1) << "it is the league's already";
    subject.unregisterListener(this);
}

TEST_F(CityAtHome, ASearchFindsOnlyWhatIsThereToTake)
{
    auto& subject = MessageSubject::singleton();
    bool isFound = false;
    subject.registerListener<CMSG_RESPONSE_MONSTER_POS>(this, [&](const auto& m) { isFound = m.found; });
    const auto finds = [&](const CMSG_REQUEST_MONSTER_POS& what) {
        subject.send(what);
        run();
        return isFound;
    };
    const CMSG_REQUEST_MONSTER_POS wolf{.searchLevel = 4},
        field{.searchLevel = 1, .searchKind = 4, .searchSubKind = 3};
    EXPECT_TRUE(finds(wolf) && finds(field));
    subject.send(toWolf());
    subject.send(toField());
    run(18);
    EXPECT_FALSE(finds(wolf)) << "it has run away";
    EXPECT_FALSE(finds(field)) << "the player's own troops are there";
    run(3600);
    EXPECT_TRUE(finds(wolf) && finds(field));
}

TEST_F(CityAtHome, InvadersWhoAreChasedOffAreGoneForAWhile)
{
    constexpr int kAnyInvader = 256;
    auto& subject = MessageSubject::singleton();
    bool isFound = false, isSeen = false;
    subject.registerListener<CMSG_RESPONSE_MONSTER_POS>(this, [&](const auto& m) { isFound = m.found; });
    subject.registerListener<CMSG_ALIEN_SYNC>(this, [&](const auto& m) {
        for (const auto& alien : m.aliens)
            isSeen |= alien.objectId == kInvader;
    });
    const auto areThere = [&] {
        isSeen = false;
        subject.send(CMSG_REQUEST_MONSTER_POS{
            .searchLevel = uint8_t(invaderOfWeek(server)->lv), .searchKind = kAnyInvader});
        subject.send(CMSG_QUERY_MAP{.tileX = 630, .tileY = 630});
        run();
        EXPECT_EQ(isFound, isSeen);
        return isSeen;
    };
    const auto attack = [&](std::vector<QueueHeroInfo> troops) {
        Marches(server).leave(
            {.target = kInvader,
             .kind = kMarchInvaderRallyAttack,
             .toX = kInvaderPlace.first,
             .toY = kInvaderPlace.second,
             .troops = std::move(troops)});
        run(30);
    };
    attack({{3, 1}});
    EXPECT_TRUE(areThere()) << "they have won";
    attack({{1, 500}, {3, 500}});
    EXPECT_FALSE(areThere());
    run(60);
    EXPECT_TRUE(areThere());
    subject.unregisterListener(this);
}

TEST_F(CityAtHome, WhoDefendsADominionComesHomeWhenHeIsCalledOrItIsGivenUp)
{
    constexpr int kIsland = 3;
    const auto& soldiers = server.data<Soldiers>("Soldier").own;
    const auto& out = server.data<Travels>("Travels");
    const auto before = soldiers;
    const CMSG_START_DEFEND defend{
        .battleType = kMarchDefendDominion, .targetId = kIsland, .heroes = {{{3, 100}}}};
    MessageSubject::singleton().send(defend);
    run(5);
    MessageSubject::singleton().send(CMSG_BACK_DEFEND{.queueIds = {{out.marches.at(0).queue}}});
    run(15);
    EXPECT_EQ(soldiers, before) << "he was still on his way";
    MessageSubject::singleton().send(defend);
    run(600);
    ASSERT_EQ(out.camping.size(), 1u);
    MessageSubject::singleton().send(CMSG_DOMINION_DISCARD{.dominionId = kIsland});
    run(600);
    EXPECT_EQ(soldiers, before);
}

TEST_F(CityAtHome, TheMapShowsThePlayersCastleAsItIs)
{
    constexpr int kLentSkin = 10906, kSkin = 10901;
    SCastleSynInfoBase castle;
    auto& subject = MessageSubject::singleton();
    subject.registerListener<CMSG_CASTLE_SYNC>(this, [&](const auto& m) { castle = m.castles[0]; });
    subject.send(CMSG_CHANGE_LORD_HEAD{.headId = 7});
    subject.send(CMSG_ITEM_USE{.itemId = kLentSkin, .count = 1});
    run();
    EXPECT_EQ(castle.decorationList, "1,0," + std::to_string(server.now() + 7 * 86'400));
    EXPECT_EQ(castle.headId, 7u);
    subject.send(CMSG_ITEM_USE{.itemId = kSkin, .count = 1});
    run();
    EXPECT_EQ(castle.decorationList, "1,0,0");
    subject.send(CMSG_CHANGE_SKIN_REQUEST{});
    run();
    EXPECT_EQ(castle.decorationList, "");
    subject.send(CMSG_CHANGE_NAME_REQUEST{.costType = 1, .newName = "Quince"});
    run();
    EXPECT_EQ(castle.playerName, "Quince");
    constexpr int kRaiseAtOnce = 9, kCastle = 1;
    const int before = castle.castleLevel;
    subject.send(CMSG_BUILDING_OPERAT_REQUEST{.operation = kRaiseAtOnce, .position = kCastle});
    run();
    EXPECT_EQ(castle.castleLevel, before + 1);
}

TEST_F(CityAtHome, WhoReachesTheTopOfTheSeasonHasItsBannerOnTheMap)
{
    constexpr int kExperience = 26, kTop = 10, kBoth = 3, kSkin = 10901;
    SCastleSynInfoBase castle;
    uint32_t ofArmy = 0;
    auto& subject = MessageSubject::singleton();
    subject.registerListener<CMSG_CASTLE_SYNC>(this, [&](const auto& m) { castle = m.castles[0]; });
    subject.registerListener<CMSG_SYNC_MARCH_NEW>(this, [&](const auto& m) {
        if (m.marches[0].ownerId == server.playerId) ofArmy = m.marches[0].championBannerId;
    });
    const auto shown = [&] {
        subject.send(CMSG_GAIN_REWARD_REQUEST_CHAMPIONSHIP{.claimFlags = {{kTop, kBoth}}, .rewardRound = 1});
        tellCastles(server);
        run();
        return std::pair(castle.stateFlags & 0x10, castle.decorationList);
    };
    server.earn(kExperience, 1'000);
    EXPECT_EQ(shown(), std::pair(0, std::string())) << "it is for those who have bought a pack";
    server.obey("/paid 3811");
    EXPECT_EQ(shown(), std::pair(0x10, std::string("0,0,0,1")));
    subject.send(CMSG_ITEM_USE{.itemId = kSkin, .count = 1});
    subject.send(toField());
    run();
    EXPECT_EQ(castle.decorationList, "1,0,0,1");
    EXPECT_EQ(ofArmy, 1u);
    subject.unregisterListener(this);
}

TEST_F(CityAtHome, ACastleShowsTheOfficeOfItsLord)
{
    constexpr int kIsland = 3;
    constexpr int64_t kPike = 1005;
    std::map<int64_t, int> offices, atCourt; // the dominions of those who hold one, and the emperor's friends
    auto& subject = MessageSubject::singleton();
    subject.registerListener<CMSG_CASTLE_SYNC>(this, [&](const auto& m) {
        offices.clear(), atCourt.clear();
        for (const auto& castle : m.castles) {
            if (castle.dominionPlaceId) offices[castle.objectId] = castle.dominionId;
            if (castle.championTitle) atCourt[castle.objectId] = castle.championTitle;
        }
    });
    subject.send(CMSG_SET_DOMINION_OFFICIAL{.dominionId = kIsland, .dominionPlaceId = 1, .playerId = kPike});
    run();
    EXPECT_EQ(offices, (std::map<int64_t, int>{{server.playerId, kThrone}, {kPike, kIsland}}));
    subject.send(CMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_REQUEST{
        .officialId = 2, .playerId = uint64_t(kPike), .appoint = true});
    run();
    EXPECT_EQ(atCourt, (std::map<int64_t, int>{{server.playerId, 1}, {kPike, 2}}));
    subject.unregisterListener(this);
}

TEST_F(CityAtHome, ACastleMovesOnlyOnWheelsOfItsOwn)
{
    constexpr int kWheels = 10303;
    const auto& travels = server.data<Travels>("Travels");
    server.data<Bag>("Item").counts[kWheels] = 1;
    for (const uint16_t x : {600, 610}) // there are none left for the second place
        MessageSubject::singleton().send(CMSG_MOVE_CASTLE{.itemId = kWheels, .tileX = x, .tileY = 600});
    run();
    EXPECT_EQ(travels.castleX, 600);
}

TEST_F(CityAtHome, TheBossOfTheMapFallsAndLeavesHisTreasure)
{
    constexpr int kChest = 10009;
    std::vector<uint32_t> lives;
    MessageSubject::singleton().registerListener<CMSG_BOSS_SYNC>(
        this, [&](const auto& m) { lives.push_back(m.bosses[0].hp); });
    int64_t points = 0;
    MessageSubject::singleton().registerListener<CMSG_SYNC_OPERATION_ACTION>(
        this, [&](const auto& m) { points = m.ownPointScores.empty() ? 0 : m.ownPointScores[0].second; });
    const auto askForPoints = [&] {
        constexpr int kGiants = 2;
        MessageSubject::singleton().send(CMSG_QUERY_OPERATION_ACTION{.actionType = kGiants});
        run();
        return points;
    };
    sleep(2 * 86'400); // until he is there
    const int64_t pointsBefore = askForPoints();
    const int before = server.data<Bag>("Item").counts[kChest];
    for (const uint32_t soldiers : {10, 600, 600, 600, 600}) {
        CMSG_START_MARCH march{.marchType = kMarchBoss, .targetId = 60001, .tileX = 656, .tileY = 656};
        for (const uint32_t hero : {1, 2, 3})
            march.heroes.push_back({hero, soldiers});
        MessageSubject::singleton().send(march);
        run(600);
    }
    ASSERT_GT(lives.size(), 2u);
    EXPECT_GT(lives[0] - lives[1], 2 * (240'000 - lives[0])) << "more soldiers, more harm";
    EXPECT_EQ(server.data<Bag>("Item").counts[kChest] - before, 3);
    EXPECT_NEAR(double(askForPoints() - pointsBefore), 240'000 / 20, 5)
        << "blows count for the giant's event";
}

TEST_F(CityAtHome, TheLeaguesMineFeedsThePlayersTroops)
{
    constexpr int kMine = 9301, kBuild = 1;
    auto& subject = MessageSubject::singleton();
    std::vector<LeagueBuildQueueInfo> armies;
    subject.registerListener<CMSG_LEAGUE_BUILDING_DETAIL_RETURN>(
        this, [&](const auto& m) { armies = m.queueList; });
    subject.send(CMSG_LEAGUE_BUILDING_OPERAT_REQUEST{
        .operation = kBuild, .territoryId = kMine, .posX = 640, .posY = 640});
    run(600);
    const auto* mine = fortAt(server, 640, 640);
    ASSERT_TRUE(mine);
    const auto arriveAndDig = [this] { run(secondsOf(server.data<Travels>("Travels").marches.at(0)) + 300); };
    subject.send(
        CMSG_START_DEFEND{.battleType = kMarchDefendFort, .targetId = mine->id, .heroes = {{{1, 1000}}}});
    arriveAndDig();
    subject.send(CMSG_LEAGUE_BUILDING_DETAIL_REQUEST{.posX = 640, .posY = 640, .territoryId = kMine});
    run();
    ASSERT_EQ(armies.size(), 1u);
    EXPECT_EQ(int64_t(armies[0].playerId), server.playerId);
    constexpr int kHarvestRace = 601;
    server.obey("/event 601 now");
    const int64_t points = standingOf(server, kHarvestRace).points;
    EXPECT_GT(gainedBy(CMSG_BACK_DEFEND{.queueIds = {{armies[0].marchQueueId}}}, kFood), 0);
    EXPECT_GT(standingOf(server, kHarvestRace).points, points) << "he has gathered food";

    constexpr int kDemolish = 3; // while they dig again
    run(600);
    subject.send(
        CMSG_START_DEFEND{.battleType = kMarchDefendFort, .targetId = mine->id, .heroes = {{{1, 100}}}});
    arriveAndDig();
    EXPECT_GT(
        gainedBy(CMSG_LEAGUE_BUILDING_OPERAT_REQUEST{.operation = kDemolish, .territoryId = kMine}, kFood),
        0);
    EXPECT_TRUE(server.data<Travels>("Travels").camping.empty());
}

TEST_F(CityAtHome, ABonusForGatheringCountsInTheLeaguesMineToo)
{
    constexpr int kMine = 9301, kBuild = 1, kGatheringBonus = 7;
    auto& subject = MessageSubject::singleton();
    int64_t end = 0;
    subject.registerListener<CMSG_LEAGUE_BUILD_COLLECT_TIME_RETURN>(
        this, [&](const auto& m) { end = int64_t(m.endTime); });
    subject.send(CMSG_LEAGUE_BUILDING_OPERAT_REQUEST{
        .operation = kBuild, .territoryId = kMine, .posX = 640, .posY = 640});
    run(600);
    const auto* mine = fortAt(server, 640, 640);
    ASSERT_TRUE(mine);
    subject.send(
        CMSG_START_DEFEND{.battleType = kMarchDefendFort, .targetId = mine->id, .heroes = {{{1, 1000}}}});
    auto& out = server.data<Travels>("Travels");
    run(secondsOf(out.marches.at(0)) + 100);
    const auto askForEnd = [&] {
        subject.send(CMSG_LEAGUE_BUILD_COLLECT_TIME_REQUEST{.posX = 640, .posY = 640});
        run();
        return end;
    };
    const int64_t usual = askForEnd();
    beginBonus(server, kGatheringBonus);
    EXPECT_LT(askForEnd(), usual - 60);
    EXPECT_EQ(out.camping.size(), 1u);
    run(double(end - server.now()) + 2);
    EXPECT_TRUE(out.camping.empty()) << "they have dug all that they can carry";
}

TEST_F(CityAtHome, WhoLooksOnSeesTheThroneBecomeSafe)
{
    int64_t safeUntil = -1;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_DOMINION_SYNC>(this, [&](const auto& m) {
        for (const auto& one : m.dominions)
            if (one.dominionConfigId == kThrone) safeUntil = one.protectEndTime;
    });
    const auto lookOn = [&](int64_t until) { run(double(until - server.now()) + 2); };
    lookOn(throneWar(server).nextSec);
    EXPECT_EQ(safeUntil, 0) << "the war has begun";
    lookOn(throneWar(server).endSec);
    EXPECT_EQ(safeUntil, throneWar(server).nextSec);
    messages.unregisterListener(this);
}

TEST_F(CityAtHome, NobodyFightsForADominionThatIsSafe)
{
    constexpr int kMillHill = 7, kHalfHour = 1800;
    std::set<int> embattled;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_ALL_DOMINION_BATTLE>(this, [&](const auto& m) {
        embattled.clear();
        for (const auto& battle : m.battles)
            embattled.insert(battle.dominionId);
    });
    for (int turn = 0; turn < 2; ++turn, sleep(kHalfHour)) {
        messages.send(CMSG_QUERY_ALL_DOMINION_BATTLE{});
        run(1);
        EXPECT_EQ(embattled.contains(kMillHill), !safeUntil(server, kMillHill));
    }
    messages.unregisterListener(this);
}

TEST_F(CityAtHome, AHolyPlaceCanBeTakenOnceItsGuardsAreBeaten)
{
    constexpr int kGuardsBeaten = 8;
    bool isGuarded = true;
    size_t guards = 0;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_DOMINION_SYNC>(this, [&](const auto& m) {
        for (const auto& one : m.dominions)
            if (one.dominionConfigId == kHolyPlace) isGuarded = !(one.stateFlags & kGuardsBeaten);
    });
    messages.registerListener<CMSG_HOLY_PLACE_MONSTER_SYNC>(
        this, [&](const auto& m) { guards = m.monsters.size(); });
    int fights = 0;
    for (; isGuarded && fights < 20; ++fights) {
        messages.send(CMSG_START_MARCH{
            .marchType = kMarchHolyMonster,
            .targetId = kHolyGuard,
            .tileX = 655,
            .tileY = 604,
            .heroes = {{{1, 500}, {3, 500}}}});
        run(300);
    }
    EXPECT_EQ(fights, 4 + 7) << "one was hurt before";
    EXPECT_EQ(guards, 0u);
    messages.send(CMSG_START_BUILDUP{
        .battleType = kMarchDominionRally,
        .targetId = kDominions + kHolyPlace,
        .heroes = {{{1, 500}, {3, 500}}}});
    run(900);
    EXPECT_TRUE(server.data<OwnDominions>("Dominions").levels.contains(kHolyPlace));
    run(3600);
    EXPECT_EQ(guards, 1u) << "others come, for points";
    EXPECT_FALSE(isGuarded);
    messages.unregisterListener(this);
}

TEST_F(CityAtHome, ABeatenWolfStaysAwayForAMinuteUnlessALessonNeedsIt)
{
    bool isDead = false, isFound = false;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_MONSTER_DIE>(this, [&](const auto&) { isDead = true; });
    messages.registerListener<CMSG_RESPONSE_MONSTER_POS>(this, [&](const auto& m) { isFound = m.found; });
    const auto look = [&](double afterSec) {
        run(afterSec);
        messages.send(CMSG_REQUEST_MONSTER_POS{.searchLevel = 1, .searchKind = 2});
        run();
        return isFound;
    };
    for (const bool isForLesson : {false, true}) {
        if (isForLesson) server.obey("/tutorial 1007");
        messages.send(CMSG_START_MARCH{
            .marchType = kMarchMonster,
            .targetId = kMonsters + 1,
            .tileX = 608,
            .tileY = 620,
            .heroes = {{{1, 100}}}});
        isDead = false;
        for (int sec = 0; sec < 100 && !isDead; ++sec)
            run(1);
        EXPECT_FALSE(look(2));
        EXPECT_EQ(look(8), isForLesson);
        EXPECT_TRUE(look(60));
    }
    messages.unregisterListener(this);
}

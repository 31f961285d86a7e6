// Wars and limits at home: what is fought for can be won and lost, and nobody gets more than was promised.
#include "Config/Global.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/Contests.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/SkinMsg.h"
#include "Protocol/City/WatchTowerMsg.h"
#include "Protocol/League/LeagueBuildMsg.h"
#include "Protocol/League/LeagueHelpMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/League/LeagueTechMsg.h"
#include "Protocol/Map/MapBattleMsg.h"
#include "Protocol/Map/MarchKinds.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Social/MailMsg.h"
#include "Protocol/Tasks/PlotTaskMsg.h"
#include "Protocol/Wars/BlackKnightMsg.h"
#include "Protocol/Wars/DominionActionMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Protocol/Wars/HolyPlaceMsg.h"
#include "Protocol/Wars/KingdomActionMsg.h"
#include "Protocol/Wars/LeagueBattlefieldMsg.h"
#include "Protocol/Wars/MobilizationMsg.h"
#include "Tests/LocalServer/LeagueAtHome.h"

TEST_F(LeagueAtHome, TheStorehouseTakesNoMoreADayThanItWasSaidTo)
{
    constexpr int kBuild = 1, kStorehouse = 9401, kIron = 5, kDone = 1, kFull = 2;
    constexpr uint16_t kX = 650, kY = 640;
    std::vector<int> results;
    MessageSubject::singleton().registerListener<CMSG_STORE_RESOURCE_RETURN>(
        this, [&](const auto& m) { results.push_back(m.result); });
    send(CMSG_LEAGUE_BUILDING_OPERAT_REQUEST{
        .operation = kBuild, .territoryId = kStorehouse, .posX = kX, .posY = kY});
    server.earn(kIron, 1'000'000);
    const int64_t before = server.has(kIron);
    for (const int64_t amount : {500'000, 150'000, 60'000}) { // of 200,000 a day
        CMSG_STORE_RESOURCE_REQUEST put{.posX = kX, .posY = kY};
        put.resources.push_back({kIron, amount});
        send(put, 600);
    }
    EXPECT_EQ(results, (std::vector{kFull, kDone, kFull}));
    EXPECT_EQ(server.has(kIron), before - 150'000);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, TheLeagueSeesWhoComesForItsFortAndHasTimeToSendTroops)
{
    constexpr int kAgainstFort = 13;
    constexpr int64_t kFort = 64001;
    std::map<uint64_t, SLeagueBuildupBattleSyncInfo> sieges;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_LEAGUE_BATTLE_COUNT>(this, [&](const auto& m) {
        sieges.clear();
        CMSG_QUERY_LEAGUE_BATTLE all;
        for (const auto& battle : m.battles)
            all.battleIds.push_back(battle.battleId);
        messages.send(all);
    });
    messages.registerListener<CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW>(this, [&](const auto& m) {
        for (const auto& battle : m.buildupBattles)
            if (battle.battleKind == kAgainstFort) sieges[uint64_t(battle.battleId)] = battle;
    });
    sleep(7 * 86'400);
    enter();
    run(1);
    ASSERT_EQ(sieges.size(), 1u);
    const auto siege = sieges.begin()->second;
    EXPECT_EQ(siege.rallyValue5, 640u | 622u << 16) << "where it stands";
    EXPECT_FALSE(siege.defenders.empty()) << "its usual guests";
    run(double(int64_t(siege.attackTime) - server.now()) - 10);
    EXPECT_EQ(holderOfFort(server, kFort), FortHolder::League);
    run(20);
    EXPECT_EQ(holderOfFort(server, kFort), FortHolder::Grapes) << "nobody helped them";
    EXPECT_TRUE(sieges.empty());
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, HelpBringsHonourUntilTheDaysLimit)
{
    constexpr int kHonour = 9;
    auto& rule = CGlobalConfig::singleton().LeagueHonor;
    const int usual = std::exchange(rule.maxhelp, 1);
    server.obey("/midnight");         // two of them ask
    server.obey("/event 602 before"); // no event gives more of it
    const int64_t before = server.has(kHonour);
    int flags = 0;
    MessageSubject::singleton().registerListener<CMSG_PLOT_QUEST_CHANGE_FLAG_NEW>(
        this, [&](const auto& m) { flags |= m.questFlags; });
    send(CMSG_HAND_LEAGUE_HELP{});
    MessageSubject::singleton().unregisterListener(this);
    EXPECT_EQ(server.has(kHonour), before + rule.help);
    EXPECT_EQ(flags, 1) << "the story has nobody else ask him";
    rule.maxhelp = usual;
}

TEST_F(LeagueAtHome, FriendsHelpWithAWorkAlsoAfterHeHasLeftAndComeBack)
{
    constexpr int kUpgrade = 8;
    std::vector<std::string> helpers;
    MessageSubject::singleton().registerListener<CMSG_NOTIFY_BE_LEAGUE_HELP>(
        this, [&](const auto& m) { helpers.push_back(m.name); });
    send(CMSG_BUILDING_OPERAT_REQUEST{.operation = kUpgrade, .position = 2}, 30);
    for (int login = 0; login < 2; ++login) {
        server.accept();
        enter();
        run(60);
    }
    EXPECT_EQ(helpers, (std::vector<std::string>{County::kMarrow.name, County::kButtons.name}));
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, WhoFoundsAnotherOneBeginsThereAlone)
{
    constexpr int kUpgrade = 8;
    auto& messages = MessageSubject::singleton();
    std::set<int64_t> members;
    int64_t points = -1;
    size_t helps = 0;
    int waves = -1;
    messages.registerListener<CMSG_NOTIFY_BE_LEAGUE_HELP>(this, [&](const auto&) { ++helps; });
    messages.registerListener<CMSG_KNIGHT_ACTION_RETURN>(this, [&](const auto& m) { waves = m.defendCount; });
    messages.registerListener<CMSG_MOBILIZATION_ACTION_TASK_INFO_RETURN>(
        this, [&](const auto& m) { points = m.leagueScore; });
    messages.registerListener<CMSG_MOBILIZATION_CONTRIBUTE_INFO_RETURN>(this, [&](const auto& m) {
        for (const auto& one : m.contributions)
            members.insert(one.playerId);
    });
    size_t found = 0;
    messages.registerListener<CMSG_RESP_LEAGUE_INFO_LIST>(
        this, [&](const auto& m) { found = m.leagues.size(); });
    server.obey("/event 621 now");
    send(CMSG_KNIGHT_ACTION_SET_BEGIN_TIME_REQUEST{.delaySeconds = 600}, 1'300);
    EXPECT_EQ(waves, 20);
    send(CMSG_EXIT_LEAGUE{});
    send(CMSG_CREATE_LEAGUE{.leagueName = "The Lone Ladle"});
    send(CMSG_QUERY_LEAGUE{.searchText = "ladle"});
    send(CMSG_KNIGHT_ACTION_REQUEST{});
    send(CMSG_MOBILIZATION_ACTION_TASK_INFO_REQUEST{});
    send(CMSG_MOBILIZATION_CONTRIBUTE_INFO_REQUEST{});
    send(CMSG_BUILDING_OPERAT_REQUEST{.operation = kUpgrade, .position = 2}, 60);
    EXPECT_EQ(found, 1u) << "others can look for it";
    EXPECT_EQ(points, 0);
    EXPECT_EQ(waves, 0);
    EXPECT_EQ(members, std::set{server.playerId});
    EXPECT_EQ(helps, 0u);
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, ANewDayBringsNewTasksToWhoPlaysOn)
{
    constexpr int kTaken = 73;
    int64_t told = 0;
    MessageSubject::singleton().registerListener<CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE>(this, [&](const auto& m) {
        if (m.extraAttributeNumber == kTaken) told = m.value;
    });
    server.obey("/event 630 now");
    send(CMSG_MOBILIZATION_GET_TASK_REQUEST{.taskId = 1});
    EXPECT_EQ(told, 1);
    server.endDay();
    send(CMSG_MOBILIZATION_ACTION_STATUS_REQUEST{});
    EXPECT_EQ(told, 0);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, TheWeatherAndHeldCitiesHelpWhoeverIsOnTheBattleMap)
{
    constexpr int kCity = 5002, kSunny = 150, kOfCity = 151; // effects
    const auto helps = [&] { return std::pair(effectOf(server, kSunny), effectOf(server, kOfCity)); };
    server.obey("/event 633 now");
    run(60);
    const auto [sun, city] = helps();
    send(CMSG_ENTER_LEAGUE_BATTLEFIELD_REQUEST{});
    EXPECT_EQ(helps(), std::pair(sun + 500, city));
    takeCity(server, kCity);
    EXPECT_EQ(helps(), std::pair(sun + 500, city + 500));
    send(CMSG_EXIT_LEAGUE_BATTLEFIELD_REQUEST{});
    EXPECT_EQ(helps(), std::pair(sun, city));
}

TEST_F(LeagueAtHome, AnArmyThatIsBeatenCountsOnTheBattleMapOnly)
{
    CMSG_LEAGUE_BATTLEFIELD_ACTIVITY_VIEW_RETURN told;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<decltype(told)>(this, [&](const auto& m) { told = m; });
    const auto pointsOfAFight = [&] {
        send(CMSG_ENTER_LEAGUE_BATTLEFIELD_VIEW{});
        const auto before = told;
        send(
            CMSG_START_MARCH{
                .marchType = kMarchAttack,
                .targetId = County::kGrumbold.id,
                .tileX = 626,
                .tileY = 640,
                .heroes = {{{1, 900}, {3, 900}}}},
            900);
        send(CMSG_ENTER_LEAGUE_BATTLEFIELD_VIEW{});
        EXPECT_EQ(told.leagueScore - before.leagueScore, told.personalScore - before.personalScore);
        return told.personalScore - before.personalScore;
    };
    server.obey("/event 632 now");
    run(60);
    EXPECT_EQ(pointsOfAFight(), 0);
    run(3600); // his soldiers are well again
    server.obey("/event 632 now");
    run(60);
    send(CMSG_ENTER_LEAGUE_BATTLEFIELD_REQUEST{});
    EXPECT_EQ(pointsOfAFight(), 20);
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, OnlyALeagueWithEnoughMembersJoinsTheCommonTasks)
{
    bool hasJoined = false;
    MessageSubject::singleton().registerListener<CMSG_MOBILIZATION_ACTION_TASK_INFO_RETURN>(
        this, [&](const auto& m) { hasJoined = m.joined; });
    const auto joinsWith = [&](uint64_t members) {
        auto& ranks = ownLeague(server).ranks;
        ranks = {{uint64_t(server.playerId), 32}, {2002, 1}}; // he leads it; the other only asks to join
        for (uint64_t id = 2011; ranks.size() < members + 1; ++id)
            ranks[id] = 2;
        send(CMSG_MOBILIZATION_ACTION_TASK_INFO_REQUEST{});
        return hasJoined;
    };
    send(CMSG_EXIT_LEAGUE{});
    send(CMSG_CREATE_LEAGUE{.leagueName = "The Lone Ladle"});
    server.obey("/event 630 now");
    EXPECT_FALSE(joinsWith(4));
    EXPECT_TRUE(joinsWith(5));
    EXPECT_TRUE(joinsWith(4)) << "it is in already";
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, NobodyStaysOnTheBattleMapWhenTheWarIsOverForHim)
{
    constexpr int kMap = 23;
    for (const bool leaves : {false, true}) { // his league, or he waits for the end
        server.obey("/event 632 now");
        send(CMSG_ENTER_LEAGUE_BATTLEFIELD_REQUEST{});
        EXPECT_EQ(server.has(kMap), 1);
        leaves ? send(CMSG_EXIT_LEAGUE{}) : run(kDaySec + 1);
        send(CMSG_ENTER_LEAGUE_BATTLEFIELD_VIEW{}); // how it stands
        EXPECT_EQ(server.has(kMap), 0) << leaves;
    }
}

TEST_F(LeagueAtHome, TheWarOfKingsPaysThePlaceOverAllItsStages)
{
    constexpr int kChest = 10009, kOfStage = 7, kOfWar = 5; // for the first
    std::multiset<int64_t> chests;
    MessageSubject::singleton().registerListener<CMSG_MAILBOX_MAIL>(this, [&](const auto& m) {
        for (const auto& mail : m.mails)
            for (const auto& gift : mail.accessory)
                if (gift.id == kChest) chests.insert(gift.count);
    });
    server.obey("/event 629 now"); // it is in its second stage
    countDeed(server, Deed::Training, 10'000);
    run();
    chests.clear();
    sleep(3 * 86'400);
    enter();
    enter();
    EXPECT_EQ(chests.count(kOfStage + kOfWar), 1u) << "in one letter";
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, TheNextExpeditionHasAllItsStages)
{
    int64_t begin = 0, next = 0;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_KINGDOM_ACTION_CONFIG>(this, [&](const auto& m) {
        begin = int64_t(m.startTime), next = begin + m.activeLength + m.pauseLength;
    });
    enter();
    const int64_t announced = next;
    sleep(announced - server.now());
    for (int day = 0; day < 3; ++day, sleep(86'400)) {
        enter();
        EXPECT_EQ(begin, announced);
        EXPECT_EQ((server.now() - begin) / 86'400, day);
    }
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, WhatThePlayerDoesForAnExpeditionCountsForHisKingdom)
{
    constexpr int64_t kPoints = 4'000;
    std::vector<uint64_t> scores;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_KINGDOM_SERVER_ACTION_VALUE_RETURN>(
        this, [&](const auto& m) { scores.push_back(m.serverScore); });
    server.obey("/event 631 now");
    send(CMSG_KINGDOM_SERVER_ACTION_VALUE_REQUEST{});
    for (const Deed deed : {Deed::Food, Deed::Building, Deed::Training, Deed::Study, Deed::Invaders})
        countDeed(server, deed, kPoints); // each stage counts some of them
    send(CMSG_KINGDOM_SERVER_ACTION_VALUE_REQUEST{});
    ASSERT_EQ(scores.size(), 2u);
    EXPECT_GE(scores[1], scores[0] + kPoints);
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, AThroneThatNobodyDefendsIsLostWithAllThatBelongsToIt)
{
    constexpr int kKingsSkin = 10001, kKingsPost = 1;
    const auto player = uint64_t(server.playerId);
    int64_t king = 0;
    int skin = 0;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_KING_INFO>(this, [&](const auto& m) { king = m.kingPlayerId; });
    messages.registerListener<CMSG_CHANGE_SKIN_RETURN>(this, [&](const auto& m) { skin = m.skinId; });
    const auto goToNextSiege = [&] {
        sleep(double(throneWar(server).nextSec - server.now()) + 1900);
        enter();
    };
    const auto defend = [&](int32_t soldiers) {
        CMSG_START_DEFEND help{.battleType = kMarchDefendDominion, .targetId = kThrone};
        help.heroes.push_back({3, uint32_t(soldiers)});
        send(help, 600);
    };
    send(CMSG_CHANGE_SKIN_REQUEST{.skinId = kKingsSkin});
    defend(1'000);
    goToNextSiege();
    EXPECT_TRUE(isKing(server) || throneWar(server).endSec > server.now());
    EXPECT_TRUE(server.data<OwnDominions>("Dominions").levels.contains(kThrone));
    EXPECT_EQ(skin, kKingsSkin);
    Marches(server).callAllBack();
    run(600);
    goToNextSiege();
    EXPECT_FALSE(server.data<OwnDominions>("Dominions").levels.contains(kThrone));
    EXPECT_EQ(king, County::kGrumbold.id);
    EXPECT_EQ(skin, 0);
    EXPECT_FALSE(ownLeague(server).posts.contains(player));
    EXPECT_EQ(holderOf(server, kThrone).first.id, County::kGrapes.id);
    takeDominion(server, kThrone);
    run(double(throneWar(server).endSec - server.now()));
    EXPECT_EQ(king, server.playerId) << "he has won it back";
    EXPECT_EQ(ownLeague(server).posts[player].second, uint32_t(kKingsPost));
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, TheCrownGoesToWhoLeadsTheBestGroupAndThenAllSignUpAnew)
{
    constexpr uint64_t kLeaderless = 903;
    constexpr int kCity = 6001, kBoxes = 10602, kTownCrier = 10702;
    CMSG_WORLD_BATTLE_ACTION_RETURN part;
    CMSG_WORLD_BATTLE_ACTION_DETAIL_RETURN scores;
    int crowns = 0, refusals = 0;
    size_t warsAtHome = 0;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_LEAGUE_BATTLE_COUNT>(
        this, [&](const auto& m) { warsAtHome = m.battles.size(); });
    messages.registerListener<decltype(part)>(this, [&](const auto& m) { part = m; });
    messages.registerListener<CMSG_WORLD_BATTLE_JOIN_GROUP_RETURN>(
        this, [&](const auto& m) { refusals += m.result; });
    messages.registerListener<decltype(scores)>(this, [&](const auto& m) { scores = m; });
    messages.registerListener<CMSG_MAILBOX_MAIL>(this, [&](const auto& m) {
        for (const auto& mail : m.mails)
            for (const auto& gift : mail.accessory)
                if (gift.id == kBoxes && mail.content.find(R"("type":606)") != std::string::npos)
                    crowns += int(gift.count);
    });
    const auto fight = [&](int64_t food) {
        server.obey("/event 606 before");
        const int64_t tickets = has(kTownCrier);
        for (int tap = 0; tap < 2; ++tap)
            send(CMSG_WORLD_BATTLE_NEW_SIGN_UP_REQUEST{});
        EXPECT_EQ(has(kTownCrier), tickets - 1);
        send(CMSG_WORLD_BATTLE_JOIN_GROUP_REQUEST{.groupId = kLeaderless});
        send(CMSG_WORLD_BATTLE_JOIN_GROUP_REQUEST{.groupId = kLeaderless}); // a second tap
        EXPECT_EQ(std::exchange(refusals, 0), 1);
        sleep(86'400); // the battle begins
        enter();
        EXPECT_GT(warsAtHome, 0u);
        send(CMSG_WORLD_BATTLE_ENTER_REQUEST{});
        EXPECT_EQ(warsAtHome, 0u) << "they are not fought on the battle map";
        takeEmperorsCity(server, kCity);
        countFood(server, food);
        send(CMSG_WORLD_BATTLE_ACTION_REQUEST{});
        send(CMSG_WORLD_BATTLE_ACTION_DETAIL_REQUEST{});
        EXPECT_TRUE(part.signedUp);
        EXPECT_EQ(part.ownGroup.memberCount, 4u);
        EXPECT_EQ(scores.personalScore, 100 + food / 1'000);
        constexpr int64_t kPolishers = 1'500; // behind them, or before them
        EXPECT_EQ(int64_t(scores.groupGap), std::abs(scores.groupScore - kPolishers));
        crowns = 0;
        sleep(7 * 86'400);
        enter();
        send(CMSG_WORLD_BATTLE_ACTION_REQUEST{});
        EXPECT_FALSE(part.signedUp);
    };
    fight(50'000);
    EXPECT_FALSE(isEmperor(server));
    EXPECT_EQ(crowns, 0);
    fight(900'000);
    EXPECT_TRUE(isEmperor(server));
    EXPECT_EQ(crowns, 20);
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, WhatWasNotReachedOrWasTakenIsNotGiven)
{
    constexpr int kChest = 10009, kBread = 10001;
    const auto given = [&](int item, const auto& request) {
        const int64_t before = has(item);
        send(request);
        return has(item) - before;
    };
    EXPECT_EQ(given(kChest, CMSG_LEAGUE_DONATE_REWARD_REQUEST{.rewardMask = 0b100}), 0); // of 500 points
    EXPECT_EQ(given(kChest, CMSG_HOLY_PLACE_ACTION_REWARD_REQUEST{.scoreType = 3, .boxFlag = 0b10}), 0);
    CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_REQUEST claim;
    claim.rewardChoices.assign({0, 0, 0});
    EXPECT_EQ(given(kBread, claim), 5);
    EXPECT_EQ(given(kBread, claim), 0);
    server.obey("/event 630 after");
    CMSG_MOBILIZATION_GET_REWARD_REQUEST choose;
    choose.choices.assign({0, 0, 0, 0});
    EXPECT_EQ(given(kChest, choose), 0) << "the fourth level is far away";
}

TEST_F(LeagueAtHome, WavesOfKnightsArePaidWhenTheirRoundIsOver)
{
    std::set<int> gifts;
    int waves = 0;
    MessageSubject::singleton().registerListener<CMSG_KNIGHT_ACTION_RETURN>(
        this, [&](const auto& m) { waves = m.defendCount; });
    MessageSubject::singleton().registerListener<CMSG_MAILBOX_MAIL>(this, [&](const auto& m) {
        for (const auto& mail : m.mails)
            for (const auto& gift : mail.accessory)
                gifts.insert(int(gift.id));
    });
    server.obey("/event 621 now");
    send(CMSG_KNIGHT_ACTION_SET_BEGIN_TIME_REQUEST{.delaySeconds = 600}, 1'300);
    EXPECT_EQ(waves, 20) << "who looks on hears of the last one";
    gifts.clear();
    sleep(86'400);
    enter();
    for (const int gift : {10102, 10702, 10420}) // for the waves, for the league and for the player
        EXPECT_TRUE(gifts.contains(gift)) << gift;
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, TheWatchTowerSeesKnightsUntilTheLastWaveIsHeld)
{
    std::map<int, bool> coming; // by their force
    MessageSubject::singleton().registerListener<CMSG_TOWER_MILITARY_SITUATION>(
        this, [&](const auto& m) { coming[m.marchKeyIndex] = !m.situation.empty(); });
    server.obey("/event 621 now");
    const std::pair<int, std::map<int, bool>> steps[] = {
        {50, {}},
        {20, {{1, true}, {2, false}, {3, false}}},
        {300, {{1, false}, {2, true}, {3, false}}},
        {300, {{1, false}, {2, false}, {3, false}}}};
    send(CMSG_KNIGHT_ACTION_SET_BEGIN_TIME_REQUEST{.delaySeconds = 60});
    for (const auto& [seconds, expected] : steps) {
        run(seconds);
        EXPECT_EQ(coming, expected) << seconds;
    }
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, TheHolyPlacesAreFoughtForAnewInEachRound)
{
    CMSG_SYNC_HOLY_PLACE_ACTION_INFO info;
    std::set<int> gifts;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_HOLY_PLACE_ACTION_INFO>(this, [&](const auto& m) { info = m; });
    messages.registerListener<CMSG_MAILBOX_MAIL>(this, [&](const auto& m) {
        for (const auto& mail : m.mails)
            for (const auto& gift : mail.accessory)
                gifts.insert(int(gift.id));
    });
    send(CMSG_HOLY_PLACE_ACTION_REWARD_REQUEST{.scoreType = 3, .boxFlag = 1});
    send(CMSG_QUERY_HOLY_PLACE_ACTION_INFO{});
    EXPECT_EQ(info.kingdomBoxMask, 1);
    EXPECT_GT(info.personalScores.at(0).points, 0);
    gifts.clear();
    sleep(7 * 86'400);
    enter();
    EXPECT_EQ(info.kingdomBoxMask, 0);
    EXPECT_EQ(info.personalScores.at(0).points, 0);
    EXPECT_TRUE(gifts.contains(10002)) << "the league's box, which nobody has opened";
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, NobodyStaysOnTheBattlefieldUntilTheNextBattle)
{
    int visits = -1;
    MessageSubject::singleton().registerListener<CMSG_SYS_LEAGUE_BATTLEFIELD_INFO>(
        this, [&](const auto& m) { visits = m.enterTimes; });
    constexpr int kMap = 23; // an attribute
    server.obey("/event 632 now");
    run(60);
    send(CMSG_ENTER_LEAGUE_BATTLEFIELD_REQUEST{});
    EXPECT_EQ(visits, 1);
    EXPECT_EQ(server.has(kMap), 1);
    sleep(9 * 86'400); // a battle begins every nine days
    enter();
    EXPECT_EQ(visits, 0);
    EXPECT_EQ(server.has(kMap), 0);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, ACommonTaskDoneInTimeCountsFetchedOrNot)
{
    constexpr int kBuild = 4;
    int64_t score = 0;
    MessageSubject::singleton().registerListener<CMSG_MOBILIZATION_ACTION_TASK_INFO_RETURN>(
        this, [&](const auto& m) { score = m.leagueScore; });
    const auto look = [&] {
        send(CMSG_MOBILIZATION_ACTION_TASK_INFO_REQUEST{});
        return score;
    };
    server.obey("/event 630 now");
    const int64_t before = look();
    send(CMSG_MOBILIZATION_GET_TASK_REQUEST{.taskId = kBuild});
    countForTask(server, CommonTask(kBuild), 1);
    sleep(2 * 3600);
    EXPECT_GT(look(), before);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, TheFirstLeaguesOfCommonTasksRiseAndTheLastOnesFall)
{
    int grade = 0;
    MessageSubject::singleton().registerListener<CMSG_MOBILIZATION_ACTION_TASK_INFO_RETURN>(
        this, [&](const auto& m) { grade = m.leagueLevel; });
    const auto look = [&] {
        send(CMSG_MOBILIZATION_ACTION_TASK_INFO_REQUEST{});
        return grade;
    };
    server.obey("/event 630 now");
    const int before = look();
    for (const int task : {1, 2, 3, 5, 6, 7}) {
        send(CMSG_MOBILIZATION_GET_TASK_REQUEST{.taskId = task});
        countForTask(server, CommonTask(task), 20'000);
        send(CMSG_MOBILIZATION_FINISH_TASK_REQUEST{.taskId = task});
    }
    for (const int change : {1, 0}) { // in the second round nobody does anything
        server.obey("/event 630 soon");
        run(20);
        EXPECT_EQ(look(), before + change);
    }
    MessageSubject::singleton().unregisterListener(this);
}

// What the player does for his league at home is there when he looks again.
#include "Tests/LocalServer/LeagueAtHome.h"

#include "LocalServer/City/Barracks.h"
#include "LocalServer/County.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "LocalServer/Map/Travels.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/League/LeagueBoardMsg.h"
#include "Protocol/League/LeagueBuildMsg.h"
#include "Protocol/League/LeagueGiftMsg.h"
#include "Protocol/League/LeagueLatestMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/League/LeagueTechMsg.h"
#include "Protocol/League/MarketMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/MapBattleMsg.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Social/GroupChatMsg.h"
#include "Protocol/Social/MailMsg.h"
#include "Protocol/Social/RankMsg.h"
#include "Protocol/Social/RedEnvelopesMsg.h"
#include "Protocol/Wars/LeagueBattlefieldMsg.h"
#include "Protocol/Wars/MobilizationMsg.h"

namespace {
constexpr int kBuild = 1, kTakeDown = 3, kTerritory = 9102;

void doCommonTask(LocalServer& server) // it brings 150 points
{
    constexpr int kTask = int(CommonTask::Soldiers);
    server.obey("/event 630 now");
    MessageSubject::singleton().send(CMSG_MOBILIZATION_GET_TASK_REQUEST{.taskId = kTask});
    countForTask(server, CommonTask::Soldiers, 500);
    MessageSubject::singleton().send(CMSG_MOBILIZATION_FINISH_TASK_REQUEST{.taskId = kTask});
}
} // namespace

TEST_F(LeagueAtHome, WhoBuildsAFortGoesThereAndComesHomeWhenItIsTakenDown)
{
    send(CMSG_LEAGUE_BUILDING_OPERAT_REQUEST{
        .operation = kBuild, .territoryId = kTerritory, .posX = 650, .posY = 640});
    const int64_t before = swordsmen();
    CMSG_START_DEFEND help{
        .battleType = kMarchDefendFort, .targetId = server.data<LeagueForts>("LeagueForts").forts.back().id};
    help.heroes.push_back({3, 300});
    send(help);
    ASSERT_EQ(travels.marches.size(), 1u);
    EXPECT_EQ(travels.marches[0].toX, 650);
    EXPECT_EQ(travels.marches[0].toY, 640);
    bool isGuarded = false; // as the list of the league's buildings says
    MessageSubject::singleton().registerListener<CMSG_SELF_LEAGUEBUILD_SYNC>(
        this, [&](const auto& m) { isGuarded = m.buildings.back().strengthValue > 0; });
    run(secondsOf(travels.marches[0]) + 1);
    EXPECT_TRUE(isGuarded);
    std::vector<std::string> builders;
    MessageSubject::singleton().registerListener<CMSG_LEAGUE_BUILDING_DETAIL_RETURN>(
        this, [&](const auto& m) {
            for (const auto& one : m.queueList)
                builders.push_back(one.playerName);
        });
    send(CMSG_KICK_MEMBER{.playerId = 1005}); // he helps no longer
    send(CMSG_LEAGUE_BUILDING_DETAIL_REQUEST{.posX = 650, .posY = 640, .territoryId = kTerritory});
    EXPECT_EQ(builders, std::vector{playerName(server)});
    send(CMSG_LEAGUE_BUILDING_OPERAT_REQUEST{.operation = kTakeDown, .territoryId = kTerritory}, 600);
    EXPECT_EQ(swordsmen(), before);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, ACartBringsGoodsToTheStorehouseAndBackInItsTime)
{
    constexpr int kIron = 5, kStorehouse = 9401;
    constexpr uint16_t kX = 650, kY = 640;
    send(CMSG_LEAGUE_BUILDING_OPERAT_REQUEST{
        .operation = kBuild, .territoryId = kStorehouse, .posX = kX, .posY = kY});
    CMSG_STORE_RESOURCE_REQUEST put{.posX = kX, .posY = kY};
    put.resources.push_back({kIron, 500});
    CMSG_GET_LEAGUEBUILD_RESOURCE_REQUEST fetch{.posX = kX, .posY = kY};
    fetch.resources.push_back({kIron, 200});
    int refusals = 0;
    MessageSubject::singleton().registerListener<CMSG_STORE_RESOURCE_RETURN>(
        this, [&](const auto& m) { refusals += m.result == 3; });
    const int64_t before = server.has(kIron);
    int64_t& stored = server.data<LeagueForts>("LeagueForts").stored[kIron];
    const auto go = [&] { run(secondsOf(travels.marches.at(0)) + 1); }; // one way
    const auto expect = [&](int64_t inCity, int64_t inStore, const char* when) {
        EXPECT_EQ(server.has(kIron) - before, inCity) << when;
        EXPECT_EQ(stored, inStore) << when;
    };
    send(put);
    send(put); // there is one cart
    expect(-500, 0, "on the way");
    go();
    expect(-500, 500, "there");
    go();
    send(fetch);
    send(fetch);
    EXPECT_EQ(refusals, 2) << "he is told each time";
    expect(-500, 500, "on the way again");
    go();
    expect(-500, 300, "loaded");
    go();
    expect(-300, 300, "at home");
    send(put);
    go();
    send(fetch);
    EXPECT_EQ(refusals, 2) << "the other one is on its way home";
    go(), go();
    expect(-600, 600, "both at home");
    send(put);
    send(CMSG_LEAGUE_BUILDING_OPERAT_REQUEST{.operation = kTakeDown, .territoryId = kStorehouse});
    go(), go();
    expect(-600, 600, "nobody there takes it");
    send(CMSG_EXIT_LEAGUE{});
    enter();
    EXPECT_EQ(server.has(kIron), before) << "who leaves the league takes it along";
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, ACartThatIsCalledBackBringsHomeWhatWasMeantForAFriend)
{
    constexpr int kIron = 5;
    const int64_t before = server.has(kIron);
    for (const bool isCalledBack : {true, false}) {
        CMSG_MARKET_SUPPORT gift{.targetId = County::kMarrow.id, .supportCount = 1};
        gift.resources.push_back({kIron, 500});
        send(gift);
        EXPECT_EQ(server.has(kIron), before - 500);
        if (isCalledBack) send(CMSG_CANCEL_MARCH{.marchId = travels.marches.at(0).id});
        run(600);
        EXPECT_EQ(server.has(kIron), before - (isCalledBack ? 0 : 500));
    }
}

TEST_F(LeagueAtHome, APlaceInTheWarIsTheOneInItsRanks)
{
    CMSG_LEAGUE_BATTLEFIELD_ACTIVITY_VIEW_RETURN told;
    CMSG_LEAGUE_BATTLEFIELD_RANK_VIEW_RETURN ranks;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<decltype(told)>(this, [&](const auto& m) { told = m; });
    messages.registerListener<decltype(ranks)>(this, [&](const auto& m) { ranks = m; });
    for (const int city : {0, 5002, 5003, 5004}) { // with each of them the league gets on
        if (city) takeCity(server, city);
        send(CMSG_ENTER_LEAGUE_BATTLEFIELD_VIEW{});
        send(CMSG_LEAGUE_BATTLEFIELD_RANK_VIEW_REQUEST{});
        EXPECT_EQ(ranks.leagueRanks.at(size_t(told.leagueRank - 1)).score, told.leagueScore);
        EXPECT_EQ(ranks.personalRanks.at(size_t(told.personalRank - 1)).score, told.personalScore);
    }
    EXPECT_EQ(told.leagueRank, 1);
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, WhoJoinsARallyIsNotAtHome)
{
    const int64_t before = swordsmen();
    CMSG_JOIN_BUILDUP join{.battleType = 1, .buildupId = 601};
    join.heroes.push_back({3, 300});
    send(join);
    send(join); // a second tap
    EXPECT_EQ(swordsmen(), before - 300);
    send(CMSG_EXIT_BUILDUP{.buildupId = 601});
    EXPECT_EQ(swordsmen(), before);
}

TEST_F(LeagueAtHome, WhoFightsBesideHisFriendsIsStillAmongThem)
{
    SLeagueBuildupBattleSyncInfo rally;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW>(
        this, [&](const auto& m) { rally = m.buildupBattles.at(0); });
    CMSG_JOIN_BUILDUP join{.battleType = 1, .buildupId = 601};
    join.heroes.push_back({3, 300});
    send(join, 1800);
    for (int sec = 0; sec < 100 && travels.fighting.empty(); ++sec)
        run(1);
    send(CMSG_QUERY_LEAGUE_BATTLE{.battleIds = {601}});
    EXPECT_EQ(std::ranges::count(rally.attackers, server.playerId, &SLeagueBattlePlayerInfo::playerId), 1);
    EXPECT_LE(rally.attackTime, server.now());
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, WhoLeavesItTakesHisTroopsAlong)
{
    server.obey("/peace");
    const int64_t before = swordsmen();
    for (const auto& [kind, place] : {std::pair(kMarchReinforce, 1005), std::pair(kMarchDefendDominion, 7)}) {
        CMSG_START_DEFEND help{.battleType = uint8_t(kind), .targetId = uint64_t(place)};
        help.heroes.push_back({3, 100});
        send(help, 600);
    }
    CMSG_JOIN_BUILDUP join{.battleType = 1, .buildupId = 601};
    join.heroes.push_back({3, 100});
    send(join);
    ASSERT_EQ(travels.camping.size() + travels.rallies.size(), 3u);
    send(CMSG_EXIT_LEAGUE{});
    EXPECT_TRUE(travels.camping.empty() && travels.rallies.empty()) << "at once";
    run(600);
    EXPECT_EQ(swordsmen(), before);
}

TEST_F(LeagueAtHome, WhatThePlayerDoesForItIsCountedUntilHeLeaves)
{
    std::array<int64_t, 4> own{};
    MessageSubject::singleton().registerListener<CMSG_LEAGUE_CONTRIBUTE_INFO_RETURN>(
        this, [&](const auto& m) {
            for (const auto& one : m.members)
                if (int64_t(one.playerId) == server.playerId)
                    own = {one.warfareAll, one.resourceAll, one.warfareWeek, one.resourceWeek};
        });
    const auto look = [&] {
        send(CMSG_LEAGUE_CONTRIBUTE_INFO_REQUEST{});
        return own;
    };
    const auto before = look();
    send(CMSG_DO_LEAGUE_DONATE_CRIT_NEW_REQUEST{.donateType = 1, .donateTimes = 1});
    const int64_t given = look()[1] - before[1];
    EXPECT_GT(given, 0);
    EXPECT_EQ(own[3], before[3] + given);
    sleep(7 * 86'400);
    EXPECT_EQ(look()[3], 0);
    EXPECT_EQ(own[1], before[1] + given);
    send(CMSG_EXIT_LEAGUE{});
    send(CMSG_APPLY_ENTER_LEAGUE_FAST{});
    EXPECT_EQ(look(), (std::array<int64_t, 4>{}));
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, GiftsFillTheBoxOfAll)
{
    uint32_t boxes = 0;
    MessageSubject::singleton().registerListener<CMSG_SYS_LEAGUE_GIFT_BINARY>(
        this, [&](const auto& m) { boxes = m.energyBoxMask; });
    const auto& energy = ownLeague(server).energy;
    send(CMSG_RECEIVE_LEAGUE_GIFT_REQUEST{.giftId = 1});
    EXPECT_EQ(energy, 1140u) << "the last box is not open yet";
    send(CMSG_OPEN_LEAGUE_GIFT_INTEGRAL_REWARD_REQUEST{.energyBoxId = 2});
    EXPECT_EQ(energy, 140u);
    EXPECT_EQ(boxes, 0b10u);
    const int64_t before = has(10009);
    ownLeague(server).energy = 5000; // what the next one takes
    send(CMSG_RECEIVE_ALL_LEAGUE_GIFT_REQUEST{});
    send(CMSG_OPEN_LEAGUE_GIFT_INTEGRAL_REWARD_REQUEST{.energyBoxId = 3});
    EXPECT_GE(has(10009), before + 3) << "a larger one holds something better";
    send(CMSG_OPEN_LEAGUE_GIFT_INTEGRAL_REWARD_REQUEST{.energyBoxId = 2});
    ownLeague(server).energy = 7000;
    send(CMSG_OPEN_LEAGUE_GIFT_INTEGRAL_REWARD_REQUEST{.energyBoxId = 2});
    EXPECT_EQ(boxes, 0b110u) << "as many as there is energy for";
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, WhoBuysAPackBringsEachMemberAGift)
{
    std::vector<LEAGUE_GIFT_DATA> gifts;
    MessageSubject::singleton().registerListener<CMSG_ADD_LEAGUE_GIFT>(
        this, [&](const auto& m) { gifts.push_back(m.gift); });
    server.obey("/paid 3011");
    run(1);
    ASSERT_EQ(gifts.size(), 1u);
    EXPECT_EQ(gifts[0].originName, playerName(server));
    EXPECT_EQ(gifts[0].itemId, 10001);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, PointsOfAnEventCountUntilItsRewardsWereGiven)
{
    int64_t points = 0;
    MessageSubject::singleton().registerListener<CMSG_MOBILIZATION_ACTION_TASK_INFO_RETURN>(
        this, [&](const auto& m) { points = m.rewardAvailable ? m.leagueScore : 0; });
    const auto pointsWhen = [&](const char* when) {
        server.obey(std::string("/event 630 ") + when);
        send(CMSG_MOBILIZATION_ACTION_TASK_INFO_REQUEST{});
        return points;
    };
    EXPECT_EQ(pointsWhen("now"), 0);
    doCommonTask(server);
    EXPECT_EQ(pointsWhen("after"), 150);
    EXPECT_EQ(pointsWhen("soon"), 0);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, TasksTakenTodayCountInTheNextLeagueToo)
{
    constexpr int kTaken = 73; // the game forgets it when he leaves
    int64_t told = 0;
    MessageSubject::singleton().registerListener<CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE>(this, [&](const auto& m) {
        if (m.extraAttributeNumber == kTaken) told = m.value;
    });
    server.obey("/event 630 now");
    send(CMSG_MOBILIZATION_GET_TASK_REQUEST{.taskId = 1});
    EXPECT_EQ(std::exchange(told, 0), 1);
    send(CMSG_EXIT_LEAGUE{});
    send(CMSG_CREATE_LEAGUE{.leagueName = "The Lone Ladle"}, 1);
    EXPECT_EQ(told, 1);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, NewsTellWhatHappened)
{
    std::vector<int> kinds;
    MessageSubject::singleton().registerListener<CMSG_LEAGUE_LATEST_RETURN>(this, [&](const auto& m) {
        for (const auto& one : m.news)
            kinds.push_back(one.newsType);
    });
    send(CMSG_HANDLE_APPLY_ENTER_LEAGUE{.playerId = 2002, .accept = 1});
    send(CMSG_KICK_MEMBER{.playerId = 1005});
    send(CMSG_LEAGUE_LATEST_REQUEST{});
    ASSERT_GT(kinds.size(), 2u);
    EXPECT_EQ(kinds[0], int(LeagueNews::Left));
    EXPECT_EQ(kinds[1], int(LeagueNews::Joined));
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, ADominionTellsWhoHoldsIt)
{
    constexpr int kOwn = 3, kFree = 7, kOfOthers = 13;
    std::map<int, std::pair<std::string, int>> holders;
    std::vector<size_t> news;
    int64_t latest = 0;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_DOMINION_DETAIL_INFO_NEW>(this, [&](const auto& m) {
        holders[int(m.dominionConfigId)] = {m.leagueName, m.dominionLevel};
    });
    messages.registerListener<CMSG_DOMINION_LATEST_RETURN>(this, [&](const auto& m) {
        news.push_back(m.entries.size());
        latest = m.entries.empty() ? 0 : m.entries[0].newsTime;
    });
    for (const int id : {kOwn, kFree, kOfOthers}) {
        send(CMSG_QUERY_DOMINION_DETAIL_INFO{.dominionId = id});
        send(CMSG_DOMINION_LATEST_REQUEST{.dominionId = int16_t(id)});
    }
    using Holders = decltype(holders);
    EXPECT_EQ(
        holders,
        (Holders{
            {kOwn, {County::kSpoons.name, 2}}, {kFree, {"", 3}}, {kOfOthers, {County::kGrapes.name, 3}}}));
    EXPECT_EQ(news, (std::vector<size_t>{3, 0, 3}));
    takeDominion(server, kFree);
    send(CMSG_DOMINION_LATEST_REQUEST{.dominionId = kFree});
    EXPECT_EQ(latest, server.now());
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, TheProvinceMapTellsWhereThereIsPeaceAndWhereWarWas)
{
    SDominionSimpleInfoBase throne;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_ALL_DOMINION_OCCUPY>(this, [&](const auto& m) {
        throne = *std::ranges::find(m.occupations, kThrone, &SDominionSimpleInfoBase::dominionId);
    });
    send(CMSG_QUERY_ALL_DOMINION_OCCUPY{});
    EXPECT_EQ(throne.occupyTime, 0);
    EXPECT_EQ(throne.shieldEndTime, throneWar(server).nextSec);
    run(double(throneWar(server).nextSec - server.now()));
    takeDominion(server, kThrone);
    send(CMSG_QUERY_ALL_DOMINION_OCCUPY{});
    EXPECT_EQ(throne.occupyTime, server.now());
    EXPECT_EQ(throne.shieldEndTime, 0);
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, AFullLeagueTakesNobody)
{
    constexpr uint64_t kFull = 505, kOpen = 503, kStrict = 502;
    int result = 0;
    MessageSubject::singleton().registerListener<CMSG_NOTIFY_APPLY_ENTER_LEAGUE_RESULT>(
        this, [&](const auto& m) { result = m.result; });
    const auto isInAfter = [&](auto request) {
        result = 0;
        send(CMSG_EXIT_LEAGUE{});
        send(request, 5);
        return ownLeague(server).id == request.leagueId;
    };
    EXPECT_FALSE(isInAfter(CMSG_APPLY_ENTER_LEAGUE{.leagueId = kFull}));
    EXPECT_GT(result, 2) << "he may try again";
    EXPECT_FALSE(isInAfter(CMSG_HANDLE_INVITE_ENTER_LEAGUE{.leagueId = kFull, .accept = 1}));
    EXPECT_TRUE(isInAfter(CMSG_APPLY_ENTER_LEAGUE{.leagueId = kOpen}));
    EXPECT_TRUE(isInAfter(CMSG_APPLY_ENTER_LEAGUE{.leagueId = kStrict}));
    EXPECT_EQ(result, 1);

    auto& ranks = ownLeague(server).ranks;
    for (uint64_t id = 70'000; ranks.size() < 50; ++id)
        ranks[id] = 2;
    send(CMSG_HANDLE_APPLY_ENTER_LEAGUE{.playerId = 2002, .accept = 1});
    send(CMSG_INVITE_ENTER_LEAGUE{.playerId = 2011}, 5);
    EXPECT_EQ(std::ranges::count_if(ranks, [](const auto& one) { return one.second > 1; }), 50);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, AnEnvelopeIsOpenedByOthersAlsoWhenItsSenderLeaves)
{
    LuckyGiftBaseInfo envelope;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SEND_LUCKY_GIFT_RETURN>(
        this, [&](const auto& m) { envelope.giftId = m.giftId; });
    messages.registerListener<CMSG_SYS_LUCKY_GIFT_DETAILED_INFO>(
        this, [&](const auto& m) { envelope = m.base; });
    send(CMSG_SEND_LUCKY_GIFT_REQUEST{.channel = 1, .totalCount = 4, .totalGold = 40});
    server.accept(); // the next login; what was due is forgotten
    enter();
    run(60);
    send(CMSG_LUCKY_GIFT_DETAILED_INFO_REQUEST{.giftId = envelope.giftId});
    EXPECT_EQ(envelope.takenGold, 40);
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, EachLeagueHasABoardOfItsOwn)
{
    const uint64_t own = uint64_t(County::kSpoons.id), other = uint64_t(County::kGrapes.id);
    std::vector<ChatHistory> lines;
    MessageSubject::singleton().registerListener<CMSG_LEAGUE_BOARD_RETURN>(
        this, [&](const auto& m) { lines = m.messages; });
    const auto look = [&](uint64_t league) {
        send(CMSG_LEAGUE_BOARD_REQUEST{.leagueId = league, .requestType = 1});
        return lines.size();
    };
    const size_t before = look(own);
    EXPECT_GT(before, 0u);
    send(CMSG_LEAGUE_BOARD_LEAVE_WORD{.leagueId = other, .strContent = "Who has our pot?"});
    EXPECT_EQ(look(own), before);
    EXPECT_EQ(look(other), 1u);
    send(CMSG_EXIT_LEAGUE{});
    EXPECT_EQ(look(own), before) << "anybody may read it";
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, WhoHasLeftBearsNoLeaguesName)
{
    send(CMSG_EXIT_LEAGUE{});
    EXPECT_EQ(ownLeague(server).shortName, "") << "it would stand below his castle";
}

TEST_F(LeagueAtHome, WhomThePlayerHasRefusedDoesNotAskAgain)
{
    std::vector<uint64_t> asked;
    MessageSubject::singleton().registerListener<CMSG_ADD_LEAGUE_INVITE>(
        this, [&](const auto& m) { asked.push_back(m.invite.leagueId); });
    send(CMSG_EXIT_LEAGUE{}, 3);
    ASSERT_EQ(asked.size(), 2u);
    const uint64_t refused = asked[0], other = asked[1];
    send(CMSG_HANDLE_INVITE_ENTER_LEAGUE{.leagueId = refused});
    asked.clear();
    send(CMSG_EXIT_LEAGUE{}, 3);
    EXPECT_EQ(asked, std::vector{other});
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, WhatWasEarnedInARoundComesByMail)
{
    std::vector<MailInfo> letters;
    MessageSubject::singleton().registerListener<CMSG_MAILBOX_MAIL>(this, [&](const auto& m) {
        std::ranges::copy_if(
            m.mails, std::back_inserter(letters), [](const auto& mail) { return !mail.accessory.empty(); });
    });
    constexpr int kKingsRoad = 627, kAllHands = 630;
    doCommonTask(server);
    for (const int event : {kKingsRoad, kAllHands}) {
        letters.clear();
        server.obey("/event " + std::to_string(event) + " soon"); // the next round
        send(CMSG_KEEP_LIVE_TEST{}, 1);
        EXPECT_EQ(letters.size(), 1u) << event;
    }
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, WhoHoldsTheThroneForLongEnoughInItsWarIsKing)
{
    auto& own = server.data<OwnDominions>("Dominions") = OwnDominions::ofNewPlayer();
    const auto attack = [&] {
        March march{
            .target = kDominions + kThrone, .kind = kMarchDominionRallyAttack, .toX = 606, .toY = 606};
        march.troops.push_back({3, 600});
        Marches(server).leave(march);
        run(secondsOf(travels.marches.back()) + 4);
    };
    attack();
    EXPECT_FALSE(own.levels.contains(kThrone)) << "in peace";
    run(double(throneWar(server).nextSec - server.now()));
    attack();
    EXPECT_TRUE(own.levels.contains(kThrone));
    EXPECT_FALSE(isKing(server));
    run(double(throneWar(server).endSec - server.now()));
    EXPECT_TRUE(isKing(server));
    EXPECT_EQ(ownLeague(server).posts[uint64_t(server.playerId)], std::pair(uint32_t(kThrone), 1u));
    EXPECT_EQ(throneWar(server).safeUntil(server.now()), throneWar(server).nextSec);
}

TEST_F(LeagueAtHome, WhatMembersBuyFillsTheBoxesOfAllAndRaisesTheLeague)
{
    CMSG_SYNC_LEAGUE_RECHARGE_ACTION shown;
    size_t letters = 0;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_LEAGUE_RECHARGE_ACTION>(this, [&](const auto& m) { shown = m; });
    messages.registerListener<CMSG_MAILBOX_MAIL>(this, [&](const auto& m) { letters += m.mails.size(); });
    sleep(4 * 86'400); // on any day
    server.obey("/event 605 now");
    send(CMSG_QUERY_LEAGUE_RECHARGE_ACTION{}, 1);
    const uint64_t before = shown.rechargeScore;
    EXPECT_GT(int64_t(shown.actionEndTime), server.now());
    letters = 0;
    server.obey("/paid 3011");
    run(1);
    EXPECT_EQ(shown.rechargeScore, before + 500);
    EXPECT_EQ(letters, 2u) << "one with both boxes of the first level, and his own of the day";
    server.obey("/event 649 soon"); // the next week
    send(CMSG_KEEP_LIVE_TEST{}, 1);
    EXPECT_EQ(shown.actionId, 2u);
    EXPECT_EQ(shown.rechargeScore, 0u);
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, MembersOfOtherLeaguesAreKnownByTheirNamesToo)
{
    const uint64_t other = membersOf(4).begin()->first;
    std::vector<std::string> names;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_CHAT_BLOCK>(this, [&](const auto& m) {
        for (const BlockInfo& block : m.blocks)
            names.push_back(block.strPlayerName);
    });
    messages.registerListener<CMSG_GROUP_CHAT_CREATE_RETURN>(
        this, [&](const auto& m) { names.push_back(m.joinedNames.at(0)); });
    CMSG_GROUP_CHAT_CREATE_REQUEST group{.name = "Soup"};
    group.playerIds.insert(other);
    send(group);
    CMSG_CHAT_CONTACT_OPERATION block;
    block.playerIds.push_back(other);
    send(block);
    EXPECT_EQ(names, std::vector(2, findPerson(other).name));
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, WhoHasLeftItStaysAwayFromItsWar)
{
    constexpr int kMap = 23; // an attribute
    send(CMSG_EXIT_LEAGUE{});
    send(CMSG_ENTER_LEAGUE_BATTLEFIELD_REQUEST{});
    EXPECT_EQ(server.has(kMap), 0);
}

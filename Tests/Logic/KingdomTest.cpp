#include "Base/DateTime.h"
#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Xml/Boss.h"
#include "Config/Xml/KingdomWar.h"
#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/Activity/Wars/KingdomExpeditionManager.h"
#include "Logic/CUserManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/Empire/CWorldTrendManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/LogicAnubis.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Tests/World.h"

namespace {
class Kingdoms : public World {};
} // namespace

TEST_F(Kingdoms, ArrowsAroundACamelLeadToTheCities)
{
    memoryFiles()[CDominionConfig::file] = "<r><dominion ID='7' Pos='100:100' Lv='3' Icon='city'/>"
                                           "<dominion ID='4001' Pos='600:600' Lv='4' Icon='city'/></r>";
    const struct {
        const char* name;
        Vec2 camel;
        int nearest, main; // directions
    } cases[] = {
        {"between them", {300, 300}, 2, 5},
        {"beside the near one", {110, 100}, 1, 5},
        {"both the same way: the main one", {50, 50}, -1, 5},
        {"above it", {100, 90}, 3, 5},
    };
    for (const auto& c : cases) {
        const auto around = COperationActivityManager::GetNearestCamelCity(c.camel);
        if (c.nearest >= 0) {
            EXPECT_EQ(around[size_t(c.nearest)].cityId, 7) << c.name;
        }
        EXPECT_EQ(around[size_t(c.main)].cityId, 4001) << c.name;
    }
    const auto border = COperationActivityManager::GetNearestCamelCity({0, 500});
    EXPECT_EQ(border[1].cityId, -1) << "the map ends there";
}

TEST_F(Kingdoms, AttacksOnASummonedBossAreCounted)
{
    memoryFiles()[AnubisXml::file] =
        "<r><Type typeID='1' callitem='5,1' ExtraAttribute='61' MaxNum='3'><Boss ID='10011'/></Type></r>";
    CUserManager::singleton(); // keeps the attributes
    KingdomMap::singleton();
    enter();
    const auto left = [&](int64_t used) {
        server.push(CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = 61, .value = used});
        run();
        return LogicAnubis::getLeftAtkNum(LogicAnubis::getAnubisTypeByAnubisId(10011));
    };
    EXPECT_EQ(left(0), 3);
    EXPECT_EQ(left(2), 1);
    EXPECT_EQ(left(9), 0) << "never below";
    CMSG_NOTIFY_OWNER_MARCH march;
    march.march.marchId = 7, march.march.marchType = 41, march.march.speed = 10, march.march.destTileX = 9;
    server.push(march);
    EXPECT_EQ(left(1), 1) << "one is on its way";
    server.push(CMSG_SYNC_OWNER_BUILDUP{
        .buildups = {{.buildupId = 7, .battleType = 14, .buildupEndTime = uint32_t(server.now() + 60)}}});
    EXPECT_EQ(left(1), 1) << "its rally is no second one";
}

TEST_F(Kingdoms, TheNewsComeInSeveralMessages)
{
    auto& trend = CWorldTrendManager::singleton();
    int shown = 0;
    listen(trend.trendCame, [&] { ++shown; });
    const auto page = [](int battle, bool isLast) {
        return CMSG_SYNC_ALL_DOMINION_BATTLE{.lastBatch = isLast, .battles = {{.battleId = battle}}};
    };
    server.once<CMSG_QUERY_ALL_DOMINION_BATTLE>([&](auto&) { server.push(page(1, false)); }); // and no more
    trend.sendMsgToRequstWorldTrendInfo();
    run();
    server.once<CMSG_QUERY_ALL_DOMINION_BATTLE>([&](auto&) {
        server.push(page(2, false));
        server.push(page(3, true));
    });
    trend.sendMsgToRequstWorldTrendInfo();
    run();
    EXPECT_EQ(shown, 1);
    ASSERT_EQ(trend.getBattles().size(), 2u) << "without what was left of the first answer";
    EXPECT_EQ(trend.getBattles()[0].battleId, 2);
}

TEST_F(Kingdoms, WhoGetsAnOfficeLeavesTheOther)
{
    auto& war = CEmperorWarActivityManager::singleton();
    enter();
    std::vector<int> done;
    listen(war.appointmentAnswered, [&](bool isDone) { done.push_back(isDone); });
    const auto holderOf = [&](unsigned office) {
        const auto* held = war.GetServerOfficial(office);
        return held ? held->serverId : 0;
    };
    war.requestWorldBattleCountry();
    run();
    ASSERT_EQ(holderOf(1), 2u);
    const struct {
        const char* name;
        unsigned office, server;
        bool isRefused;
        unsigned first, second; // who holds them then
    } cases[] = {
        {"another office", 2, 2, false, 0, 2},
        {"refused", 1, 1, true, 0, 2},
        {"it loses it", 2, 0, false, 0, 0},
    };
    for (const auto& c : cases) {
        if (c.isRefused)
            server.once<CMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_REQUEST>(
                [&](auto&) { server.push(CMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_RETURN{.result = 2}); });
        war.requestWorldBattleCountrySet(c.office, c.server);
        run();
        EXPECT_EQ(std::pair(holderOf(1), holderOf(2)), std::pair(c.first, c.second)) << c.name;
        EXPECT_EQ(done.back(), !c.isRefused) << c.name;
    }
}

TEST_F(Kingdoms, AnExpeditionHasStagesAndAnOpponent)
{
    memoryFiles()[Kvk_eventXml::file] =
        "<r><Event ActivityId='631' IntervalTime='259200' Stagetime='86400'/></r>";
    CGlobalConfig::singleton().Kingdomexpedition = {
        .ID = 631, .matchbegintime = 3600, .protectionTime = 3600};
    CUserManager::singleton();
    auto& expedition = KingdomExpeditionManager::singleton();
    GetMainPlayer()->setServerId(1);
    enter();
    const struct {
        const char* name;
        int64_t passedSec; // since its first day
        int stage, opponent;
        bool mayAttack;
    } cases[] = {
        {"long before", -2 * kHourSec, 0, 0, false}, {"the last hour before", -kHourSec / 2, 0, 2, false},
        {"first day", kHourSec, 1, 2, false},        {"last day", 2 * kDaySec + kHourSec, 3, 2, true},
        {"between two", 4 * kDaySec, 0, 0, false},   {"the next one", 8 * kDaySec, 2, 2, false},
    };
    for (const auto& c : cases) {
        const int64_t begin = SSTimer::getServerTime() - c.passedSec;
        server.push(CMSG_SYNC_KINGDOM_ACTION_CONFIG{
            .startTime = uint64_t(begin),
            .endTime = uint64_t(begin + 28 * kDaySec),
            .activeLength = int32_t(3 * kDaySec),
            .pauseLength = int32_t(4 * kDaySec)});
        run();
        run();
        EXPECT_EQ(expedition.getStage(), c.stage) << c.name;
        EXPECT_EQ(expedition.getMatchServerID(), c.opponent) << c.name;
        EXPECT_EQ(expedition.canAttackOtherKingdom(), c.mayAttack) << c.name;
    }
    auto& events = CActivityManager::singleton();
    EXPECT_TRUE(events.getRound(631).isSeen());
    CGlobalConfig::singleton().Kingdomexpedition.protectionTime = 2'000'000'000;
    EXPECT_FALSE(events.getRound(631).isSeen()) << "the kingdom is too young for it";
    CGlobalConfig::singleton().Kingdomexpedition.protectionTime = 3600;
    // At a login the expedition is told before the kingdoms.
    expedition.OnGameReloaded();
    GetMainPlayer()->setServerId(0);
    server.push(CMSG_SYNC_KINGDOM_ACTION_CONFIG{
        .startTime = uint64_t(server.now() - 60),
        .endTime = uint64_t(server.now() + kDaySec),
        .activeLength = int32_t(3 * kDaySec),
        .pauseLength = int32_t(4 * kDaySec)});
    run();
    GetMainPlayer()->setServerId(1);
    CGameLogic::singleton().userInfoComplete();
    run();
    EXPECT_EQ(expedition.getMatchServerID(), 2);
}

TEST_F(Kingdoms, ALateAnswerDoesNotTurnTheStageBack)
{
    auto& expedition = KingdomExpeditionManager::singleton();
    expedition.requestStanding(1);
    expedition.requestStanding(2);
    for (const uint32_t stage : {2, 1})
        server.push(CMSG_SYNC_KINGDOM_ACTION{.stage = stage, .score = stage * 10});
    run();
    EXPECT_EQ(CActivityManager::singleton().getMyActivityInfo().score, 20);
}

TEST_F(Kingdoms, ATaskShowsWhatItEarnedInTheStageLookedAt)
{
    constexpr int kTask = 7; // of both stages
    auto& expedition = KingdomExpeditionManager::singleton();
    for (const uint32_t stage : {1, 2}) {
        expedition.requestStanding(int(stage));
        server.push(CMSG_SYNC_KINGDOM_ACTION{.stage = stage, .taskMarks = {{kTask, stage * 10}}});
        run();
    }
    for (const int stage : {2, 1, 2}) {
        expedition.requestStanding(stage);
        EXPECT_EQ(expedition.getTaskMark(kTask), stage * 10);
    }
}

TEST_F(Kingdoms, TheForceIsSortedByRankAndPower)
{
    auto& war = CEmperorWarActivityManager::singleton();
    server.push(CMSG_SYNC_FORCE_POWER_INFO_RETURN{
        .syncMask = 63,
        .members = {
            {.playerId = 1, .power = 5000},
            {.playerId = 2, .power = 900, .authority = 16},
            {.playerId = 3, .power = 50, .authority = 16, .warStateB = 1},
            {.playerId = 4, .power = 100, .authority = 32}}});
    run();
    std::vector<uint64_t> order;
    for (const auto& member : war.GetForceMembers())
        order.push_back(member.playerId);
    EXPECT_EQ(order, (std::vector<uint64_t>{4, 2, 3, 1}));
}

// What events give for what the player does.
#include "Config/Xml/Novice.h"
#include "Config/Xml/ScienceGrow.h"
#include "Config/Xml/SecretBoss.h"
#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/Events/Contests.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/City/WishPoolMsg.h"
#include "Protocol/Events/CycleActionMsg.h"
#include "Protocol/Events/DailySignMsg.h"
#include "Protocol/Events/OperationActivityMsg.h"
#include "Protocol/Events/RushRankMsg.h"
#include "Protocol/Events/ScienceGrowMsg.h"
#include "Protocol/Events/SecretBossMsg.h"
#include "Protocol/Family/ChildMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Wars/WorldBossMsg.h"
#include "Tests/LocalServer/CityAtHome.h"

TEST_F(CityAtHome, WhatThePlayerDoesBringsExperienceOfTheChampionship)
{
    constexpr int kExperience = 26;
    const CMSG_WISHING wish{.wishKind = 2, .resourceType = kFood};
    int64_t gained = 0;
    for (int i = 0; i < 3; ++i)
        gained += gainedBy(wish, kExperience);
    EXPECT_EQ(gained, 15) << "a task takes three wishes";
}

TEST_F(CityAtHome, AHarvestBringsThePlayerForwardInTheRace)
{
    CMSG_SYNC_RUSH_ACTION race;
    MessageSubject::singleton().registerListener<CMSG_SYNC_RUSH_ACTION>(
        this, [&](const auto& m) { race = m; });
    const auto ask = [&] {
        MessageSubject::singleton().send(CMSG_QUERY_RUSH_ACTION{.rushIndex = 1});
        run();
        return race.rank;
    };
    sleep(10 * 86'400 + 6'300); // just before its end: by then the others have their points
    countFood(server, 8'450'000);
    EXPECT_EQ(ask(), 4);
    countFood(server, 2'000'000);
    EXPECT_EQ(ask(), 3);
    EXPECT_NEAR(double(race.scoreGap), 12'500 - 10'450, 10);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(CityAtHome, WhoBeatsTheBossOfTheRuinsGetsHisShareOfTheChest)
{
    constexpr int kFirstBoss = 2, kStakeGold = 8;
    int64_t life = 1, chest = 0, won = 0;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_ATTACK_SECRET_BOSS_RETURN>(this, [&](const auto& m) { life = m.bossHp; });
    messages.registerListener<CMSG_SECRET_REWARD_INFO_RETURN>(
        this, [&](const auto& m) { chest = m.poolGold; });
    messages.registerListener<CMSG_SECRET_WIN_BIG_REWARD>(this, [&](const auto& m) { won += m.gold; });
    server.earn(kStakeGold, 1'000);
    messages.send(CMSG_SECRET_REWARD_INFO_REQUEST{});
    for (int i = 0; i < 100 && life > 0; ++i) {
        EXPECT_EQ(won, 0);
        messages.send(CMSG_ATTACK_SECRET_BOSS_REQUEST{});
        run();
    }
    const int share = Secret_bossXml::singleton().getCellByKey(kFirstBoss)->reward_top1; // in 1/10,000
    EXPECT_NEAR(double(won), double(chest / 10 * share / 10'000), 1) << "this way shows a tenth of the chest";
    messages.unregisterListener(this);
}

TEST_F(CityAtHome, FightsWithTheWorldBossComeBackWhileThePlayerIsAway)
{
    constexpr int kStepSec = 1800;
    CMSG_SYNC_WORLD_BOSS_ATTACK_TIMES told;
    MessageSubject::singleton().registerListener<CMSG_SYNC_WORLD_BOSS_ATTACK_TIMES>(
        this, [&](const auto& m) { told = m; });
    enter();
    const int before = told.attackLeftTimes;
    sleep(kStepSec + 60);
    enter();
    EXPECT_EQ(told.attackLeftTimes, before + 1);
    EXPECT_GT(told.recoverTime, server.now()) << "and the next one is on its way";
    MessageSubject::singleton().send(CMSG_WORLD_BOSS_TIMES_CD_END{});
    run();
    EXPECT_EQ(told.attackLeftTimes, before + 1) << "nothing is due yet";
    sleep(10 * kStepSec);
    enter();
    EXPECT_EQ(told.attackLeftTimes, 5) << "no more than all";
    EXPECT_EQ(told.recoverTime, 0);
    MessageSubject::singleton().send(CMSG_WORLD_BOSS_CHALLENGE_REQUEST{});
    enter();
    EXPECT_EQ(told.attackLeftTimes, 5) << "a fight that was cut short is still his";
    MessageSubject::singleton().send(CMSG_WORLD_BOSS_BATTLE_RESULT_REQUEST{.battleValue = 1});
    run();
    EXPECT_EQ(told.attackLeftTimes, 4);
    EXPECT_GT(told.recoverTime, server.now());
}

TEST_F(CityAtHome, TheWorldBossKeepsTheWoundsOfHisNextLife)
{
    CMSG_WORLD_BOSS_ACTION_RETURN boss;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_WORLD_BOSS_ACTION_RETURN>(this, [&](const auto& m) { boss = m; });
    const auto fight = [&](int32_t hurt) {
        messages.send(CMSG_WORLD_BOSS_CHALLENGE_REQUEST{});
        messages.send(CMSG_WORLD_BOSS_BATTLE_RESULT_REQUEST{.battleValue = hurt});
        messages.send(CMSG_WORLD_BOSS_ACTION_REQUEST{});
        run();
        return std::pair(int(boss.bossId), int64_t(boss.bossHp));
    };
    const auto [id, hp] = fight(1'200'000);
    int64_t left = 500'000 + 800'000 + 1'200'000; // of his three lives
    for (const auto& lord : boss.rankList)
        left -= lord.score;
    EXPECT_EQ(std::pair(id, hp), std::pair(3, left)) << "what all lords have done, nothing else";
    EXPECT_EQ(fight(2'000'000), std::pair(3, int64_t(0))) << "there is no fourth";
    messages.unregisterListener(this);
}

TEST_F(CityAtHome, WhoHasHurtTheWorldBossLeastIsTheLastOnTheList)
{
    CMSG_WORLD_BOSS_ACTION_RETURN boss;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_WORLD_BOSS_ACTION_RETURN>(this, [&](const auto& m) { boss = m; });
    for (const int32_t hurt : {0, 10}) {
        if (hurt) messages.send(CMSG_WORLD_BOSS_CHALLENGE_REQUEST{});
        if (hurt) messages.send(CMSG_WORLD_BOSS_BATTLE_RESULT_REQUEST{.battleValue = hurt});
        messages.send(CMSG_WORLD_BOSS_ACTION_REQUEST{});
        run();
        EXPECT_EQ(boss.myRank, hurt ? int32_t(boss.rankList.size()) - 1 : -1);
    }
    messages.unregisterListener(this);
}

TEST_F(CityAtHome, TheWorldBossPaysEachBoxThatHeHasDropped)
{
    auto& messages = MessageSubject::singleton();
    int64_t boxes = 0;
    messages.registerListener<CMSG_WORLD_BOSS_BATTLE_RESULT_RETURN>(
        this, [&](const auto& m) { boxes = m.rewardList.at(0).value; });
    for (const auto& [hurt, dropped] : {std::pair(500, 1), {20'000, 1}, {60'000, 2}}) {
        messages.send(CMSG_WORLD_BOSS_CHALLENGE_REQUEST{});
        messages.send(CMSG_WORLD_BOSS_BATTLE_RESULT_REQUEST{.battleValue = hurt});
        run();
        EXPECT_EQ(boxes, dropped) << hurt;
    }
    messages.unregisterListener(this);
}

TEST_F(CityAtHome, ABoxForThoseWhoStayHoldsAllThatItShows)
{
    const auto* box = OnlineXml::singleton().getHeadByKey(1);
    std::vector<int> items;
    MessageSubject::singleton().registerListener<CMSG_NEW_ONLINE_REWARD_SUCCESS>(this, [&](const auto& m) {
        for (const auto& reward : m.rewards)
            items.push_back(int(reward.id));
    });
    sleep(box->Time);
    enter();
    MessageSubject::singleton().send(CMSG_NEW_ONLINE_REWARD_REQUEST{});
    run();
    EXPECT_TRUE(items.empty()) << "he was away";
    run(box->Time);
    MessageSubject::singleton().send(CMSG_NEW_ONLINE_REWARD_REQUEST{});
    run();
    EXPECT_EQ(items, std::vector(box->DropItem.begin(), box->DropItem.end()));
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(CityAtHome, TheLastPackForResearchesIsSoldWhenAllGiftsAreTaken)
{
    memoryFiles()[Tech_grow_lvXml::file] =
        "<r><G CastleLV='1'><R ID='1' PackType='1' FreeReward='10103,1' PayReward='10103,1'/>"
        "<R ID='2' PackType='2' FreeReward='10103,1' PayReward='10103,1'/></G></r>";
    memoryFiles()[Tech_grow_typeXml::file] =
        "<r><S PackType='1' PackID='302'/><S PackType='2' PackID='303'/></r>";
    Tech_grow_lvXml::singleton().loadData();
    Tech_grow_typeXml::singleton().loadData();
    int stage = 0;
    MessageSubject::singleton().registerListener<CMSG_GET_ALL_SCIENCE_GROW_AWARD_RETURN>(
        this, [&](const auto& m) { stage = m.stage; });
    for (const char* pack : {"/paid 3021", "", "/paid 3031"}) {
        if (*pack) server.obey(pack);
        MessageSubject::singleton().send(CMSG_GET_ALL_SCIENCE_GROW_AWARD_REQUEST{});
        run();
        EXPECT_EQ(stage, 2) << pack;
    }
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(CityAtHome, SmallHarvestsAddUpToPointsOfTheRaces)
{
    constexpr int kHarvestRace = 601;
    server.obey("/event 601 now");
    const int64_t before = standingOf(server, kHarvestRace).points;
    for (const int64_t food : {900, 900, 300})
        countFood(server, food);
    EXPECT_EQ(standingOf(server, kHarvestRace).points - before, 2);
}

TEST_F(CityAtHome, TheBestOfARaceStandWhereTheirPointsPutThem)
{
    constexpr int kHarvestRace = 601;
    std::vector<std::string> names;
    MessageSubject::singleton().registerListener<CMSG_CYCLE_ACTION_RANK_RECORD_RETURN>(
        this, [&](const auto& m) {
            names.clear();
            for (const auto& record : m.records)
                names.push_back(record.playerName);
        });
    server.obey("/event 601 now");
    for (const int64_t more : {1'000, 1'000'000}) {
        countDeed(server, Deed::Building, more);
        MessageSubject::singleton().send(CMSG_CYCLE_ACTION_RANK_RECORD_REQUEST{.activityId = kHarvestRace});
        run();
        const auto own = std::ranges::find(names, playerName(server));
        EXPECT_EQ(own - names.begin() + 1, standingOf(server, kHarvestRace).place);
    }
    EXPECT_EQ(names[0], playerName(server));
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(CityAtHome, WhoRestsInARaceIsOvertaken)
{
    constexpr int kHarvestRace = 601;
    server.obey("/event 601 now");
    countDeed(server, Deed::Building, 6'000);
    int place = standingOf(server, kHarvestRace).place;
    EXPECT_GT(place, 0);
    for (int pause = 0; pause < 2; ++pause) {
        sleep(20 * 3600);
        const int now = standingOf(server, kHarvestRace).place;
        EXPECT_GT(now, std::exchange(place, now));
    }
}

TEST_F(CityAtHome, PointsOfTheCamelsStayWithTheLeagueThatTheyWereEarnedFor)
{
    constexpr uint32_t kCamels = 1;
    CMSG_SYNC_OPERATION_ACTION told;
    MessageSubject::singleton().registerListener<CMSG_SYNC_OPERATION_ACTION>(
        this, [&](const auto& m) { told = m; });
    const auto ask = [&] {
        MessageSubject::singleton().send(CMSG_QUERY_OPERATION_ACTION{.actionType = kCamels});
        run();
        return told.score;
    };
    EXPECT_GT(ask(), 0);
    const auto ownBefore = told.ownPointScores;
    MessageSubject::singleton().send(CMSG_EXIT_LEAGUE{});
    run();
    EXPECT_EQ(ask(), 0);
    EXPECT_EQ(told.ownPointScores, ownBefore) << "his boxes remember them";
    MessageSubject::singleton().unregisterListener(this);
}

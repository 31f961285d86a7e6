// Who marches against the player's castle is seen, fought and told of, and takes nothing that no letter names.
#include "LocalServer/Map/Attackers.h"

#include "Engine/Core/Json.h"
#include "LocalServer/City/Bonuses.h"
#include "LocalServer/City/City.h"
#include "LocalServer/City/Wall.h"
#include "LocalServer/County.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/WatchTowerMsg.h"
#include "Protocol/Lord/LordCatchMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Social/MailMsg.h"
#include "Tests/LocalServer/LeagueAtHome.h"

namespace {
constexpr int kFood = 3, kShield = 2;

class AttackersAtHome : public LeagueAtHome {
protected:
    AttackersAtHome()
    {
        auto& messages = MessageSubject::singleton();
        messages.registerListener<CMSG_MAILBOX_MAIL>(this, [this](const auto& m) {
            for (const MailInfo& mail : m.mails)
                letters.push_back(parseJson(mail.content));
        });
        messages.registerListener<CMSG_TOWER_MILITARY_SITUATION>(
            this, [this](const auto& m) { seen = parseJson(m.situation); });
        messages.registerListener<CMSG_LORD_BE_CATCH>(this, [this](const auto&) { steps += "caught "; });
        messages.registerListener<CMSG_LORD_BE_EXECUTE>(this, [this](const auto&) { steps += "washes "; });
        messages.registerListener<CMSG_LORD_BE_RELEASE>(this, [this](const auto&) { steps += "free "; });
        messages.registerListener<CMSG_LORD_BE_DEFEAT>(this, [this](const auto&) { steps += "guests "; });
        messages.registerListener<CMSG_LORD_ESCAPE>(this, [this](const auto&) { steps += "escaped "; });
        messages.registerListener<CMSG_NOTIFY_CASTLE_REBUILD>(
            this, [this](const auto&) { steps += "rebuilt "; });
    }
    ~AttackersAtHome() override { MessageSubject::singleton().unregisterListener(this); }
    void sendAllAway()
    {
        auto& soldiers = server.data<Soldiers>("Soldier");
        for (const auto& [id, count] : std::exchange(soldiers.own, {}))
            soldiers.away[id / 1000] += count;
    }
    void raid()
    {
        server.obey("/raid 10");
        run(30);
    }
    int count(int type) const // of a system letter
    {
        return int(std::ranges::count_if(letters, [=](const auto& one) { return one["type"] == type; }));
    }
    std::vector<Json::Value> letters;
    Json::Value seen;
    std::string steps;
};
} // namespace

TEST_F(AttackersAtHome, WhoDefendsHisCastleLosesNoMoreThanTheHospitalsHeal)
{
    const int64_t food = server.has(kFood);
    int64_t before = 0, after = 0;
    const auto& soldiers = server.data<Soldiers>("Soldier");
    for (const auto& [id, count] : soldiers.own)
        before += count;
    const int injured = lookUp(soldiers.injured, 1, 0);
    server.obey("/raid 10");
    run();
    EXPECT_EQ(seen["sponsor"]["name"], County::kGrumbold.name) << "the lookout tells";
    run(20);
    EXPECT_TRUE(seen.isNull()) << "they are gone";
    ASSERT_EQ(letters.size(), 1u);
    const Json::Value& letter = letters[0];
    EXPECT_TRUE(letter["victory"].asBool());
    EXPECT_EQ(server.has(kFood), food);
    for (const auto& [id, count] : soldiers.own)
        after += count;
    EXPECT_GT(lookUp(soldiers.injured, 1, 0), injured);
    EXPECT_GT(before, after);
    EXPECT_GT(letter["defend_side"]["trap_loss"].asInt(), 0);
}

TEST_F(AttackersAtHome, WhoLeavesItEmptyIsToldWhatHeHasLost)
{
    sendAllAway();
    const int64_t food = server.has(kFood);
    const double wall = wallOf(server);
    raid();
    ASSERT_FALSE(letters.empty());
    const Json::Value& letter = letters[0];
    EXPECT_FALSE(letter["victory"].asBool());
    EXPECT_GT(letter["resource"][0]["value"].asInt64(), 0);
    EXPECT_EQ(food - server.has(kFood), letter["resource"][0]["value"].asInt64());
    EXPECT_LT(wallOf(server), wall);
    EXPECT_EQ(steps, "guests caught ");
    EXPECT_EQ(count(260) + count(213), 2) << "letters say why";
    run(2 * 3600); // nobody pays
    EXPECT_EQ(steps, "guests caught washes free ");
    EXPECT_EQ(count(214), 1);
}

TEST_F(AttackersAtHome, WhatLiesInTheStorehouseIsSafe)
{
    constexpr int64_t kHidden = 70'000; // at its seventh level
    for (const auto& [food, taken] : {std::pair(kHidden - 1, 0), {kHidden + 5'000, 500}}) {
        server.earn(kFood, food - server.has(kFood));
        sendAllAway();
        raid();
        EXPECT_EQ(server.has(kFood), food - taken);
    }
}

TEST_F(AttackersAtHome, ARewardBringsTheLordHome)
{
    sendAllAway();
    raid();
    send(CMSG_LORD_REWARD_LORD_REQUEST{.captorId = County::kGrumbold.id, .food = 500}, 1000);
    EXPECT_EQ(steps, "guests caught free ");
    EXPECT_EQ(count(216), 1);
}

TEST_F(AttackersAtHome, TheRewardIsEarnedWhileThePlayerIsAwayAndNothingIsTakenForAFreeLord)
{
    sendAllAway();
    raid();
    const int64_t food = server.has(kFood);
    send(CMSG_LORD_REWARD_LORD_REQUEST{.captorId = County::kGrumbold.id, .food = 500});
    EXPECT_EQ(server.has(kFood), food - 500);
    sleep(86'400);
    enter();
    EXPECT_EQ(count(216), 1) << "his friends have not waited for him";
    EXPECT_EQ(count(214), 0);
    const int64_t left = server.has(kFood);
    send(CMSG_LORD_REWARD_LORD_REQUEST{.captorId = County::kGrumbold.id, .food = 500});
    send(CMSG_LORD_PAY_RANSOM_REQUEST{});
    EXPECT_EQ(server.has(kFood), left);
}

TEST_F(AttackersAtHome, WhoLooksNextDoorDoesNotSeeThemThere)
{
    int marches = 0;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_MARCH_NEW>(&marches, [&](const auto&) { ++marches; });
    send(CMSG_START_LOOK_OTHER_SERVER{.serverId = serverNextDoor(server)});
    raid();
    EXPECT_FALSE(letters.empty());
    EXPECT_EQ(marches, 0);
    send(CMSG_ENABLE_VIEW{.enable = 1});
    send(CMSG_QUERY_MAP{});
    EXPECT_GT(marches, 0);
    messages.unregisterListener(&marches);
}

TEST_F(AttackersAtHome, TheyAreSeenToArriveWhenTheFightBegins)
{
    constexpr int kWaySec = 600;
    SMarchSyncInfo march;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_MARCH_NEW>(&march, [&](const auto& m) { march = m.marches[0]; });
    server.obey("/raid " + std::to_string(kWaySec));
    run();
    const double way = std::hypot(march.destTileX - march.srcTileX, march.destTileY - march.srcTileY);
    EXPECT_NEAR((way * 1000 - march.travelled) / march.speed, kWaySec, 0.5);
    messages.unregisterListener(&march);
}

TEST_F(AttackersAtHome, TheyComeOnceADayUnlessAShieldIsUp)
{
    const auto countFights = [this] { return attackersOf(server).fights.size(); };
    run(2 * 3600);
    EXPECT_EQ(countFights(), 1u);
    server.endDay();
    send(CMSG_KEEP_LIVE_TEST{});
    beginBonus(server, kShield);
    run(2 * 3600);
    EXPECT_EQ(countFights(), 1u);
    endShield(server);
    run(3600);
    EXPECT_EQ(countFights(), 2u);
    server.obey("/raid 60");
    beginBonus(server, kShield);
    run(100);
    EXPECT_EQ(countFights(), 2u) << "it is in time as long as they are on their way";
}

TEST_F(AttackersAtHome, TheyTurnRoundWhenThereIsNothingToFightFor)
{
    const std::function<void()> ways[] = {
        [this] { beginBonus(server, kShield); }, [this] { moveElsewhere(server); }};
    const Attackers& attackers = attackersOf(server);
    for (const auto& escape : ways) {
        server.obey("/raid 600");
        run(100);
        EXPECT_FALSE(seen.isNull());
        escape();
        send(CMSG_KEEP_LIVE_TEST{});
        EXPECT_TRUE(seen.isNull()) << "the alarm is over";
        run(90);
        EXPECT_NE(attackers.who, 0) << "it is as far as they have come";
        run(20);
        EXPECT_EQ(attackers.who, 0);
        endShield(server);
    }
    EXPECT_TRUE(attackers.fights.empty());
}

TEST_F(AttackersAtHome, ACastleWithoutAWallMovesAndHasItsFoodBack)
{
    sendAllAway();
    const int64_t food = server.has(kFood);
    const uint16_t x = travels.castleX;
    for (int i = 0; i < 5 && travels.castleX == x; ++i) {
        EXPECT_LE(server.has(kFood), food);
        raid();
    }
    EXPECT_NE(travels.castleX, x);
    EXPECT_NE(steps.find("rebuilt"), std::string::npos);
    EXPECT_EQ(count(262), 1);
    EXPECT_EQ(wallOf(server), 1);
}

TEST_F(AttackersAtHome, AGuestLeavesThroughTheHolesInTheWall)
{
    while (wallOf(server) > 0.5)
        setWallOnFire(server);
    raid();
    EXPECT_EQ(steps, "escaped ");
    EXPECT_EQ(count(261), 1);
}

TEST_F(AttackersAtHome, TheLookoutTellsOfThoseWhoFindTheCastleAtHome)
{
    server.obey("/raid 600");
    run();
    EXPECT_FALSE(seen.isNull());
    for (const bool isAtWar : {true, false}) {
        server.earn(kAttrMap, isAtWar ? 1 : -1);
        Marches(server).changeMap(isAtWar);
        run();
        EXPECT_EQ(seen.isNull(), isAtWar);
    }
}

// Reports tell of marches and battles as they were, wherever and whenever that was.
#include "Config/Hero.h"
#include "Engine/Core/Json.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/WarRecord.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/League/LeagueBuildMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/MarchKinds.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Social/MailMsg.h"
#include "Protocol/Wars/LeagueBattlefieldMsg.h"
#include "Tests/LocalServer/LeagueAtHome.h"

class ReportsAtHome : public LeagueAtHome {
protected:
    ReportsAtHome()
    {
        MessageSubject::singleton().registerListener<CMSG_MAILBOX_MAIL>(this, [this](const auto& m) {
            for (const MailInfo& mail : m.mails)
                if (mail.type != kLetter)
                    reports.push_back(parseJson(mail.content)), sent.push_back(mail.time);
        });
    }
    ~ReportsAtHome() override { MessageSubject::singleton().unregisterListener(this); }
    void attack(int64_t castle, uint16_t x, uint16_t y)
    {
        send(
            CMSG_START_MARCH{
                .marchType = kMarchAttack,
                .targetId = castle,
                .tileX = x,
                .tileY = y,
                .heroes = {{{1, 500}}}},
            100);
    }
    void join(int64_t rally, uint32_t soldiers)
    {
        send(CMSG_JOIN_BUILDUP{.buildupId = uint64_t(rally), .heroes = {{{1, soldiers}}}}, 4'000);
    }
    static constexpr int kLetter = 101;
    std::vector<Json::Value> reports;
    std::vector<int64_t> sent;
};

TEST_F(ReportsAtHome, TheTroopsOfEachBattleAddUpToItsReport)
{
    send(CMSG_MAILBOX_MAIL_REQUEST{.mailIds = {{1, 2, 11}}}); // of old battles
    server.obey("/peace"), server.obey("/raid 1");
    attack(County::kGrumbold.id, 652, 612);
    join(kFriendsRally, 10);
    std::erase_if(reports, [](const Json::Value& one) { return !one.isMember("detail"); });
    ASSERT_EQ(reports.size(), 6u);
    const auto countOf = [](const Json::Value& players, const char* what) {
        int64_t sum = 0;
        for (const Json::Value& player : players)
            for (const char* kind : {"armys", "traps", "towers"})
                for (const Json::Value& each : player[kind])
                    if (kind == std::string("armys") || what == std::string("kill"))
                        sum += each[what].asInt64();
        return sum;
    };
    for (const Json::Value& report : reports) {
        const Json::Value told = parseJson(tellBattle(server, report["detail"].asString()));
        for (const auto& [side, players] :
             {std::pair("attack_side", "attackers"), {"defend_side", "defenders"}}) {
            EXPECT_EQ(told[side]["name"].asString(), report[side]["name"].asString());
            for (const char* what : {"kill", "loss", "injured", "survival"})
                EXPECT_EQ(countOf(told["summary"][players], what), report[side][what].asInt64())
                    << report["detail"].asString() << side << what;
        }
    }
    EXPECT_EQ(reports.back()["attack_side"]["name"].asString(), County::kButtons.name) << "it was his rally";
    EXPECT_GT(reports.back()["attack_side"]["amount"].asInt(), 10);
}

TEST_F(ReportsAtHome, WhoJoinsARallyIsCreditedWithWhomHisOwnTroopsHaveBeaten)
{
    server.obey("/peace");
    const int64_t before = server.has(kAttrKills);
    join(kFriendsRally, 100);
    const auto report = std::ranges::find_if(reports, [](auto& one) { return one.isMember("detail"); });
    ASSERT_NE(report, reports.end());
    const Json::Value told = parseJson(tellBattle(server, (*report)["detail"].asString()));
    const Json::Value& attackers = told["summary"]["attackers"];
    std::vector<std::string> names;
    for (const Json::Value& one : attackers)
        names.push_back(one["name"].asString());
    EXPECT_EQ(
        names, (std::vector<std::string>{County::kButtons.name, County::kTansy.name, playerName(server)}));
    const int64_t own = attackers[2]["armys"][0]["kill"].asInt64();
    EXPECT_GT(own, 0);
    EXPECT_LT(own, (*report)["attack_side"]["kill"].asInt64());
    EXPECT_EQ(server.has(kAttrKills) - before, own);
}

TEST_F(ReportsAtHome, TheLeagueRemembersItsWars)
{
    constexpr int kTheirs = 14;
    std::vector<SLeagueBattleRecordInfo> attacks, defences;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_LEAGUE_BATTLE_RECORD>(this, [&](const auto& m) {
        attacks.clear(), defences.clear();
        for (const auto& war : m.records)
            (war.battleSide ? defences : attacks).push_back(war);
    });
    send(CMSG_QUERY_LEAGUE_BATTLE_RECORD{});
    const size_t attacked = attacks.size(), defended = defences.size();
    const std::tuple<uint8_t, int64_t, uint32_t> rallies[] = {
        // and soldiers
        {kMarchRally, County::kGrumbold.id, 1'000},
        {kMarchDominionRally, kDominions + kTheirs, 1},
        {kMarchInvaderRally, kInvader, 1}}; // of no league
    for (const auto& [kind, target, soldiers] : rallies)
        send(
            CMSG_START_BUILDUP{.battleType = kind, .targetId = uint64_t(target), .heroes = {{{3, soldiers}}}},
            2'000);
    send(CMSG_QUERY_LEAGUE_BATTLE_RECORD{});
    ASSERT_EQ(attacks.size(), attacked + 2);
    EXPECT_FALSE(attacks[0].winFlag);
    EXPECT_TRUE(attacks[1].winFlag);
    ASSERT_EQ(defences.size(), defended + 2) << "the baron came to two friends";
    EXPECT_FALSE(defences[0].winFlag);
    for (const auto& war : {attacks[0], attacks[1], defences[0]})
        EXPECT_EQ(
            std::pair(war.firstLeagueName, war.secondLeagueName),
            std::pair(std::string(County::kSpoons.name), std::string(County::kGrapes.name)));
}

TEST_F(ReportsAtHome, TheirPlacesLieOnTheMapOfTheWar)
{
    constexpr int kWar = 1'000'000;
    server.obey("/event 632 now");
    run(60);
    send(CMSG_ENTER_LEAGUE_BATTLEFIELD_REQUEST{});
    send(
        CMSG_START_MARCH{
            .marchType = kMarchScout, .targetId = County::kGrumbold.id, .tileX = 626, .tileY = 640},
        100);
    attack(County::kGrumbold.id, 626, 640);
    ASSERT_EQ(reports.size(), 2u);
    EXPECT_EQ(reports[0]["target"]["serverid"].asInt(), kWar);
    for (const char* side : {"attack_side", "defend_side"})
        EXPECT_EQ(reports[1][side]["server_id"].asInt(), kWar) << side;
}

TEST_F(ReportsAtHome, ADominionThatWasWonMeanwhileIsOursSinceThen)
{
    send(CMSG_JOIN_BUILDUP{.buildupId = uint64_t(kFriendsRally), .heroes = {{{1, 500}}}});
    sleep(50'000);
    server.accept();
    enter();
    run(1);
    ASSERT_EQ(reports.size(), 2u); // of the battle, and that it is ours
    EXPECT_EQ(sent[0], sent[1]);
    EXPECT_LT(sent[1], server.now() - 40'000);
}

TEST_F(ReportsAtHome, WhatHeLostWhileHeWasAwayIsToldWhenHisMailboxIsKnown)
{
    size_t early = 1;
    MessageSubject::singleton().registerListener<CMSG_MAILBOX_MAIL_IDS>(
        this, [&](auto&) { early = reports.size(); });
    sleep(double(throneWar(server).nextSec - server.now()) + 1900);
    enter();
    run(1);
    EXPECT_EQ(early, 0u);
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(reports[0]["value"].asString(), std::to_string(kThrone));
}

TEST_F(ReportsAtHome, WhatTroopsDigInTheLeaguesMineIsReported)
{
    server.obey("/peace");
    constexpr int kMine = 9301, kBuild = 1, kFood = 3;
    send(
        CMSG_LEAGUE_BUILDING_OPERAT_REQUEST{
            .operation = kBuild, .territoryId = kMine, .posX = 640, .posY = 640},
        600);
    server.data<Soldiers>("Soldier").lastMealSec = server.now() + 10'000; // nobody is hungry meanwhile
    const int64_t before = server.has(kFood);
    const auto* mine = fortAt(server, 640, 640);
    ASSERT_TRUE(mine);
    send(
        CMSG_START_DEFEND{.battleType = kMarchDefendFort, .targetId = mine->id, .heroes = {{{1, 1000}}}},
        4'000);
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(reports[0]["ucResourceType"].asInt(), 1);
    EXPECT_EQ(reports[0]["nResourceID"].asInt(), kMine);
    EXPECT_EQ(reports[0]["nValue"].asInt64(), server.has(kFood) - before);
}

TEST_F(ReportsAtHome, AHeroWhoIsThereAlreadyBringsHisPieces)
{
    constexpr int kHero = 10, kItem = 2;
    const auto* hero = HeroConfig::singleton().getHeroCfgInfoByID(kHero);
    ASSERT_TRUE(hero);
    joinAsAward(server, kHero);
    const int64_t before = has(hero->PieceID);
    send(
        CMSG_START_MARCH{
            .marchType = kMarchMonster,
            .targetId = kMonsters + 5,
            .tileX = 624,
            .tileY = 620,
            .heroes = {{{1, 600}, {2, 600}}}},
        100);
    ASSERT_EQ(reports.size(), 1u);
    const Json::Value& award = reports[0]["first_kill_drop"][0];
    EXPECT_EQ(award["nType"].asInt(), kItem);
    EXPECT_EQ(award["nItemID"].asInt(), hero->PieceID);
    EXPECT_EQ(award["nCount"].asInt64(), has(hero->PieceID) - before);
}

#include "Config/Global.h"
#include "Engine/Core/Files.h"
#include "LocalServer/Map/Travels.h"
#include "Logic/CUserManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/Map/FortRange.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/MarchKinds.h"
#include "Tests/Directories.h"
#include "Tests/World.h"

namespace {
class MapWar : public World {
protected:
    MapWar()
    {
        Files::singleton().setResourceRoots({kSampleDir, kSampleDir + "resource/"});
        CUserManager::singleton(), CMailManager::singleton(); // hear of food and letters
        enter();
    }
    static int64_t food() { return GetMainPlayer()->getFoodNum(); }
    KingdomMap& map = KingdomMap::singleton();
};
} // namespace

TEST_F(MapWar, ScoutsAndVictorsTellWhatTheyFound)
{
    constexpr int64_t kBaron = 2001;
    const auto& mails = CMailManager::singleton();
    const size_t scouted = mails.getMailGroup(kMailSpy).size(),
                 fought = mails.getMailGroup(kMailBattle).size();
    int64_t before = food();
    const int64_t cost = CGlobalConfig::singleton().getSpyInfoCfg()->costs.at(9);
    map.doMarch(kMarchScout, {652, 612}, kBaron, {});
    run(20);
    EXPECT_EQ(food(), before - cost);
    EXPECT_EQ(mails.getMailGroup(kMailSpy).size(), scouted + 1);
    constexpr int64_t kInvader = 62001;
    map.doMarch(kMarchScoutInvader, {612, 634}, kInvader, {});
    run(20);
    ASSERT_EQ(mails.getMailGroup(kMailSpy).size(), scouted + 2);
    const SpyReport* camp = mails.getMailGroup(kMailSpy).front()->get<SpyReport>();
    ASSERT_TRUE(camp && camp->invaders && !camp->invaders->empty());
    EXPECT_LT(food(), before - cost) << "whoever is looked at";
    before = food();
    map.doMarch(kMarchAttack, {652, 612}, kBaron, {{1, 600}, {3, 600}});
    run(60);
    ASSERT_EQ(mails.getMailGroup(kMailBattle).size(), fought + 1);
    const BattleReport* report = mails.getMailGroup(kMailBattle).front()->getBattleReport();
    ASSERT_TRUE(report && report->resource.size() == 1);
    EXPECT_EQ(report->attack_side.amount, 1'200);
    EXPECT_EQ(food(), before + int64_t(report->resource[0].value));
}

TEST_F(MapWar, AWonSiegeGivesTheDominionToTheLeague)
{
    constexpr int64_t kMillHill = 40007, kSpoons = 501;
    std::map<int64_t, int64_t> holders;
    MessageSubject::singleton().registerListener<CMSG_DOMINION_SYNC>(this, [&](auto& m) {
        for (const auto& dominion : m.dominions)
            holders[dominion.objectId] = dominion.occupierId;
    });
    map.startBuildup(kMarchDominionRally, kMillHill, 0, {{1, 300}});
    run(60);
    EXPECT_EQ(map.getBuildups().size(), 1u) << "the others have as long as he has chosen";
    run(300);
    EXPECT_EQ(holders[kMillHill], kSpoons);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(MapWar, WhoJoinsAFriendsRallyIsNotAtHome)
{
    const auto& soldiers = LogicNewSoldier::singleton();
    enter();
    const int64_t before = soldiers.getSoldierNumByType(1);
    CMSG_JOIN_BUILDUP join{.battleType = kMarchDominionRally, .buildupId = 601};
    join.heroes.push_back({3, 200});
    for (int tap = 0; tap < 2; ++tap)
        MessageSubject::singleton().send(join);
    run();
    EXPECT_EQ(soldiers.getSoldierNumByType(1), before - 200);
    map.leaveBuildup(601);
    run();
    EXPECT_EQ(soldiers.getSoldierNumByType(1), before);
}

TEST_F(MapWar, TowersOfALeagueWatchOverLandOfTheirOwn)
{
    constexpr int kTower = 9201;
    const LeagueDataManager& leagues = LeagueDataManager::singleton();
    enter(); // it hears of the league
    server.push(
        CMSG_SYNC_LEAGUE_MEMBER_NEW{.member = {.playerId = GetMainPlayer()->getQoxID(), .memberRank = 2}});
    map.enableSync();
    using enum FortRange::Place;
    const struct {
        const char* name;
        int x, y;
        FortRange::Place place;
    } cases[] = {
        {"beside its land", 102, 97, Fits},
        {"on the last row of it", 101, 97, Forbidden},
        {"above", 97, 102, Fits},
        {"outside of the fort's", 110, 97, Forbidden},
    };
    for (const int fort : {9101, 9102}) {
        server.push(CMSG_LEAGUEBUILD_SYNC{
            .buildings =
                {{.buildingId = 1,
                  .ownerLeagueId = leagues.getLeagueId(),
                  .territoryId = fort,
                  .posX = 100,
                  .posY = 100,
                  .buildState = 2},
                 {.buildingId = 2,
                  .ownerLeagueId = leagues.getLeagueId(),
                  .territoryId = kTower,
                  .posX = 97,
                  .posY = 97}},
            .serverId = unsigned(map.getCurrentServer())});
        run();
        for (const auto& c : cases)
            EXPECT_EQ(FortRange::getPlace(kTower, c.x, c.y), c.place) << c.name << " of " << fort;
        const int edge = fort == 9101 ? 94 : 92; // the first column of its land
        EXPECT_EQ(FortRange::getPlace(fort, edge, 100), Forbidden);
        EXPECT_EQ(FortRange::getPlace(fort, edge - 1, 100), Fits) << "another's first tile lies outside";
    }
}

TEST_F(MapWar, WhoeverIsOutIsOnTheListUntilHeIsHome)
{
    const auto& out = server.data<Travels>("Travels");
    for (const int kind : {kMarchScoutInvader, kMarchInvaderRallyAttack}) {
        map.doMarch(kind, {612, 634}, 62'001, {});
        run();
        ASSERT_FALSE(out.marches.empty());
        for (; !out.marches.empty() || !out.fighting.empty(); run(0.5))
            ASSERT_FALSE(map.getOwnerMarches().empty()) << kind;
    }
}

// What takes time goes on at its own pace.
#include "Base/DateTime.h"
#include "LocalServer/City/City.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/League/LeagueHelpMsg.h"
#include "Tests/LocalServer/LeagueAtHome.h"

// Follows works on buildings and the server's time by letting time run and comparing end times, a
// reported level or the clock before and after. The helps arrive while time runs, without the
// player asking for them.
TEST_F(LeagueAtHome, FriendsHelpWithEachOfTwoFieldsUntilItIsDone)
{
    enum { kUpgrade = 8, kFinish = 16 };
    constexpr int kHelpSec = 60;
    constexpr int16_t kFarm = 71, kOtherFarm = 75;
    auto& buildings = cityOf(server).buildings;
    // Adds up the end times before the work and subtracts those after it: two farms that each end
    // 60 seconds earlier give 120.
    const auto helpedWith = [&](std::initializer_list<int16_t> farms, auto work) {
        int64_t seconds = 0;
        for (const int16_t farm : farms)
            seconds += buildings[farm].endSec;
        work();
        for (const int16_t farm : farms)
            seconds -= buildings[farm].endSec;
        return seconds;
    };
    for (const int16_t farm : {kFarm, kOtherFarm})
        send(CMSG_BUILDING_OPERAT_REQUEST{.operation = kUpgrade, .position = farm});
    EXPECT_EQ(helpedWith({kFarm, kOtherFarm}, [this] { run(25); }), 2 * kHelpSec);
    send(CMSG_BUILDING_OPERAT_REQUEST{.operation = kFinish, .position = kFarm});
    EXPECT_EQ(helpedWith({kOtherFarm}, [this] { run(60); }), kHelpSec);
}

TEST_F(LeagueAtHome, ANewBuildingIsHelpedToItsFirstLevel)
{
    constexpr int kBuild = 1, kSawmill = 51;
    // 0 is the level expected, so the start value must be another one, which stays if no message
    // comes.
    int level = -1;
    MessageSubject::singleton().registerListener<CMSG_NOTIFY_BE_LEAGUE_HELP>(
        this, [&](const auto& m) { level = m.level; });
    send(CMSG_BUILDING_OPERAT_REQUEST{.operation = kBuild, .position = 80, .kindOrItem = kSawmill}, 25);
    EXPECT_EQ(level, 0) << "the present one";
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, TimeGoesOnWhenTheDevicesClockIsSetBack)
{
    constexpr int kCollect = 12, kWood = 4, kPauseSec = 600;
    const auto collect = [this] {
        const int64_t before = server.has(kWood);
        send(CMSG_BUILDING_OPERAT_REQUEST{.operation = kCollect, .position = 71});
        return server.has(kWood) - before;
    };
    // Empties the field first, so that what is collected later has grown since.
    collect();
    const int64_t before = server.now();
    sleep(-2 * kDaySec);
    enter();
    run(kPauseSec);
    EXPECT_EQ(server.now(), before + kPauseSec);
    EXPECT_GT(collect(), 0);
    sleep(2 * kDaySec);
    // Two days back, 600 seconds on and two days forward: the device agrees with the server again,
    // which must not add the two days.
    EXPECT_EQ(server.now(), before + kPauseSec) << "it is right again";
}

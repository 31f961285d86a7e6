#include "Logic/City/NextBuilding.h"

#include "Logic/City/CBuildingDataManager.h"
#include "Protocol/City/BuildingMsg.h"
#include "Tests/UI/Gallery.h"

// What an idle builder is called to, with the sample's buildings.
namespace {
class NextBuilding : public ScreenTest {
protected:
    NextBuilding()
    {
        useSample(kEnglish);
        CBuildingDataManager::singleton().init();
    }
    void put(const std::map<int, int>& levels, int rising = 0) // of each kind
    {
        CMSG_BUILDING_INFO all;
        for (const auto& [kind, level] : levels)
            all.buildings.push_back(
                {.position = int16_t(kind),
                 .kind = int16_t(kind),
                 .level = int16_t(level),
                 .secondsLeft = kind == rising ? 600 : 0,
                 .state = kind == rising ? kUpgrading : kIdle});
        server.push(all);
        run();
    }
    static std::map<int, int> allAt(int level)
    {
        std::map<int, int> levels;
        for (int kind = kCastle; kind <= kLastHold; ++kind)
            if (CBuildingLevelUpConfig::singleton().getBuildInfo(kind, level)) levels[kind] = level;
        return levels;
    }
};
} // namespace

TEST_F(NextBuilding, TheFirstBuilderWorksForTheCastle)
{
    const auto* next = CBuildingLevelUpConfig::singleton().getBuildInfo(kCastle, 9);
    ASSERT_TRUE(next);
    ASSERT_FALSE(next->requirement_build_level.empty());
    const auto [kind, level] = next->requirement_build_level.front();
    put({{kCastle, 8}, {2, 7}, {5, 4}, {21, 7}});
    EXPECT_EQ(findNextBuilding(0).kind, kind); // it is lower than the castle wants
    put({{kCastle, 8}, {2, level}, {kind, level}});
    EXPECT_EQ(findNextBuilding(0).kind, kCastle);
    put({});
    EXPECT_EQ(findNextBuilding(0).kind, 0);
}

TEST_F(NextBuilding, ABuilderDoesNotWaitForTheOtherOne)
{
    auto levels = allAt(8);
    levels[kAcademy] = 7;
    put(levels, kCastle);
    for (const int builder : {0, 1})
        EXPECT_EQ(findNextBuilding(builder).kind, kAcademy); // the castle is high enough for it as it is
    levels[kWall] = 7;
    put(levels, kWall); // which the castle needs
    for (const int builder : {0, 1})
        EXPECT_EQ(findNextBuilding(builder).kind, kAcademy);
    put(allAt(8), kCastle);
    EXPECT_EQ(findNextBuilding(0).kind, 0);
}

TEST_F(NextBuilding, OfSeveralFieldsOneIsMeantThatCanRise)
{
    constexpr int kFarm = kFirstField;
    put(allAt(8));
    for (int position = 201; const int level : {3, 6, 8}) {
        const MSG_BUILDING_INFO farm{
            .position = int16_t(position++), .kind = kFarm, .level = int16_t(level), .state = kIdle};
        server.push(CMSG_UPDATE_BUILDING{.building = farm});
    }
    run();
    EXPECT_EQ(findNextBuilding(1), (NextWork{kFarm, 202}));
}

TEST_F(NextBuilding, NobodyIsCalledToWorkWhereNothingIsLeftToDo)
{
    const auto& config = CBuildingLevelUpConfig::singleton();
    std::map<int, int> levels;
    for (int kind = kCastle; kind <= kLastHold; ++kind)
        while (config.getBuildInfo(kind, levels[kind] + 1))
            ++levels[kind];
    std::erase_if(levels, [](const auto& one) { return !one.second; });
    put(levels);
    for (const int builder : {0, 1})
        EXPECT_EQ(findNextBuilding(builder).kind, 0);
    levels[kFirstHold] = 1; // nobody has won it yet
    put(levels);
    EXPECT_EQ(findNextBuilding(1).kind, 0);
    const auto second = std::next(levels.begin());
    --second->second;
    put(levels);
    EXPECT_EQ(findNextBuilding(1).kind, second->first);
}

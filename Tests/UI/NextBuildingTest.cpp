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
    void put(const std::map<int, int>& levels) // of each kind
    {
        CMSG_BUILDING_INFO all;
        for (const auto& [kind, level] : levels)
            all.buildings.push_back(
                {.position = int16_t(kind), .kind = int16_t(kind), .level = int16_t(level), .state = kIdle});
        server.push(all);
        run();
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
    EXPECT_EQ(findNextBuilding(0), kind); // it is lower than the castle wants
    put({{kCastle, 8}, {2, level}, {kind, level}});
    EXPECT_EQ(findNextBuilding(0), kCastle);
    put({});
    EXPECT_EQ(findNextBuilding(0), 0);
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
        EXPECT_EQ(findNextBuilding(builder), 0);
    const auto second = std::next(levels.begin());
    --second->second;
    put(levels);
    EXPECT_EQ(findNextBuilding(1), second->first);
}

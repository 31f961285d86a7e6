#include "Logic/Store/LogicWeeklyPass.h"
#include "Tests/World.h"

TEST_F(World, AWeeklyPassHasNoMoreLevelsThanRewards)
{
    memoryFiles()["xml/weekly_pass.xml"] = R"(<passes><Pass Id="1" OpenGear="3" RewardID="1"/></passes>)";
    memoryFiles()["xml/weekly_pass_reward.xml"] =
        R"(<rewards><Pass ID="1"><Level Level="1" Gear1="7,1"/><Level Level="2" Gear1="7,1"/></Pass></rewards>)";
    auto& passes = LogicWeeklyPass::singleton();
    server.push(CMSG_SUPERCHAMPIONSHIP_ACTION_RETURN{.actionId = 1, .level = INT32_MAX});
    run();
    EXPECT_EQ(passes.getActivityTips(1), 2);
    server.push(CMSG_SUPERCHAMPIONSHIP_REWARD_RETURN{.actionId = 1, .takeAll = true});
    run();
    EXPECT_EQ(passes.getActivityTips(1), 0);
}

#include "Logic/Store/LogicWeeklyPass.h"
#include "Tests/World.h"

TEST_F(World, AWeeklyPassHasNoMoreLevelsThanRewards)
{
    memoryFiles()["xml/weekly_pass.xml"] = R"(<passes><Pass Id="1" OpenGear="3" RewardID="1"/></passes>)";
    memoryFiles()["xml/weekly_pass_reward.xml"] =
        R"(<rewards><Pass ID="1"><Level Level="1" Gear1="7,1"/><Level Level="4" Gear1="7,1"/><Level Level="5" Gear2="7,1"/></Pass></rewards>)";
    auto& passes = LogicWeeklyPass::singleton();
    server.push(CMSG_SUPERCHAMPIONSHIP_ACTION_RETURN{.actionId = 1, .level = INT32_MAX});
    run();
    EXPECT_EQ(passes.getActivityTips(1), 2) << "the last level has nothing for him";
    server.push(CMSG_SUPERCHAMPIONSHIP_REWARD_RETURN{.actionId = 1, .takeAll = true});
    run();
    EXPECT_EQ(passes.getActivityTips(1), 0);
}

TEST_F(World, AWeeklyPassTellsWhetherThePlayerChoseHowManyToGive)
{
    memoryFiles()["xml/weekly_pass.xml"] =
        R"(<passes><Pass Id="1" ShowTime="100" ShowTimeEnd="100" OpenGear="3" RewardID="1"/></passes>)";
    auto& passes = LogicWeeklyPass::singleton();
    server.push(CMSG_SYNC_SUPERCHAMPIONSHIP_CONFIG{
        .actions = {{1, uint64_t(server.now() - 10), uint64_t(server.now() + 10)}}});
    run();
    std::vector<int> chosen;
    server.on<CMSG_SUPERCHAMPIONSHIP_DONATE_REQUEST>([&](auto& request) {
        chosen.push_back(request.batch);
        server.push(CMSG_SUPERCHAMPIONSHIP_DONATE_RETURN{.actionId = 1, .level = 1});
    });
    passes.requestDonate(1, 1);
    passes.requestDonate(1, 1, LogicWeeklyPass::Give::Chosen);
    run();
    EXPECT_EQ(chosen, (std::vector{0, 1}));
}

TEST_F(World, AGearOfAPassThatNobodySellsStaysLocked)
{
    memoryFiles()["xml/weekly_pass.xml"] =
        R"(<passes><Pass Id="1" OpenGear="4" Package="7,1"/><Pass Id="2" OpenGear="4" Package="7,1;8,1"/></passes>)";
    auto& passes = LogicWeeklyPass::singleton();
    const auto now = uint64_t(server.now());
    server.push(
        CMSG_SYNC_SUPERCHAMPIONSHIP_CONFIG{.actions = {{1, now - 10, now + 10}, {2, now - 10, now + 10}}});
    run();
    for (const int pass : {1, 2}) {
        EXPECT_EQ(passes.getNextUnlock(pass), 0);
        server.push(CMSG_SYNC_SUPERCHAMPIONSHIP_GIFT_ID{.actionId = pass, .unlockFlags = 2});
        run();
        EXPECT_EQ(passes.getNextUnlock(pass), pass == 1 ? LogicWeeklyPass::kNothing : 1);
        EXPECT_EQ(passes.isAllOpen(pass), pass == 1);
    }
}

TEST_F(World, WhatAWeeklyPassLeftComesByMail)
{
    memoryFiles()["xml/weekly_pass.xml"] =
        R"(<passes><Pass Id="1" ShowTime="100" ShowTimeEnd="100" OpenGear="3" RewardID="1"/></passes>)";
    memoryFiles()["xml/weekly_pass_reward.xml"] =
        R"(<rewards><Pass ID="1"><Level Level="1" Gear1="7,1"/><Level Level="2" Gear1="7,1"/></Pass></rewards>)";
    auto& passes = LogicWeeklyPass::singleton();
    server.once<CMSG_SUPERCHAMPIONSHIP_ACTION_REQUEST>(
        [&](auto&) { server.push(CMSG_SUPERCHAMPIONSHIP_ACTION_RETURN{.actionId = 1, .level = 1}); });
    server.push(CMSG_SYNC_SUPERCHAMPIONSHIP_CONFIG{
        .actions = {{1, uint64_t(server.now() - 10), uint64_t(server.now() + 10)}}});
    run(5);
    EXPECT_TRUE(passes.isReady(1, 1));
    run(10);
    EXPECT_FALSE(passes.isReady(1, 1));
    EXPECT_EQ(passes.getTakenGears(1, 1), 4);
    EXPECT_EQ(passes.getTakenGears(1, 2), 0) << "never reached";
    passes.requestDonate(1, 1); // nothing is sent
    EXPECT_EQ(tips, std::vector<std::string>{"weekly_pass_event_over"});
    server.push(CMSG_SYNC_SUPERCHAMPIONSHIP_CONFIG{
        .actions = {{1, uint64_t(server.now() + 50), uint64_t(server.now() + 60)}}});
    run();
    EXPECT_EQ(passes.getActivityTips(1), 0) << "the next one has not begun";
}

TEST_F(World, OnlyPassesThatAreShownAreAskedFor)
{
    memoryFiles()["xml/weekly_pass.xml"] =
        R"(<passes><Pass Id="1" ShowTimeEnd="100"/><Pass Id="2" ShowTimeEnd="100"/><Pass Id="3"/></passes>)";
    LogicWeeklyPass::singleton();
    const auto now = uint64_t(server.now());
    server.sent();
    server.push(CMSG_SYNC_SUPERCHAMPIONSHIP_CONFIG{
        .actions = {{1, now - 10, now + 10}, {2, now - 60, now - 50}, {3, now - 60, now - 50}}});
    run();
    EXPECT_EQ(
        server.sent(),
        "CMSG_SUPERCHAMPIONSHIP_ACTION_REQUEST 1\nCMSG_SUPERCHAMPIONSHIP_SHOWACTION_REQUEST 2");
}

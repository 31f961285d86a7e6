#include "Config/Building.h"
#include "Config/Global.h"
#include "Config/Xml/ScienceGrow.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/Lord/LogicSkin.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Science/ScienceGrowManager.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/ScienceMsg.h"
#include "Tests/World.h"

namespace {

constexpr int64_t kBaron = 2001;

class LordPrison : public World {
protected:
    LordPrison()
    {
        memoryFiles()[CBuildingFunctionConfig::file] =
            "<r><prison><item><info level='1' executed_time='600' catch_time='3600' "
            "catch_num='1'/><info level='2' executed_time='1200'/></item></prison></r>";
        memoryFiles()[CClientBuildingConfigManager::file] =
            "<r><item build_Type='58'><info level='1'/></item></r>";
        memoryFiles()[CGlobalConfig::file] =
            "<r><prison PunishmentTimes='1' Minload='100' ransom_3='1000'/>"
            "<Resourceweight><weight type='3' weight='1'/><weight type='5' weight='5'/></Resourceweight></r>";
        CBuildingDataManager::singleton();
        prison.getCatchLordInfos();
        build(1);
    }
    void build(int16_t level)
    {
        server.push(CMSG_BUILDING_INFO{.buildings = {{.position = 58, .kind = kPrison, .level = level}}});
        run();
    }
    void hold(int64_t secondsLeft, uint8_t state = LogicLordPrison::kHeld)
    {
        server.push(CMSG_LORD_CATCH_INFO_RETURN{
            .prisoners = {
                {.playerId = kBaron,
                 .endTime = server.now() + secondsLeft,
                 .state = state,
                 .name = "Baron"}}});
        run();
    }
    size_t releases() // asked for since the last call
    {
        const std::string sent = server.sent();
        size_t count = 0;
        for (size_t at = 0; (at = sent.find("CMSG_LORD_RELEASE_LORD_REQUEST", at)) != sent.npos; ++at)
            ++count;
        return count;
    }
    LogicLordPrison& prison = LogicLordPrison::singleton();
};

} // namespace

TEST_F(LordPrison, AGuestWhoseTimeIsOverStaysUntilTheServerLetsHimGo)
{
    server.once<CMSG_LORD_RELEASE_LORD_REQUEST>([](auto&) {}); // silence
    hold(-599);
    EXPECT_TRUE(LogicLordPrison::canBePunished(prison.getCatchLordInfos()[0]));
    run(2.5);
    EXPECT_EQ(releases(), 1u);
    EXPECT_TRUE(prison.getPrisionerInfo(kBaron));
    run(61); // he asks again
    EXPECT_EQ(releases(), 1u);
    EXPECT_FALSE(prison.getPrisionerInfo(kBaron));
}

TEST_F(LordPrison, NobodyIsAskedForOneWhoHasGone)
{
    hold(100);
    server.push(CMSG_LORD_BE_PAY_RANSOM{.playerId = kBaron});
    run();
    EXPECT_FALSE(prison.requestRansom(kBaron, {5, 0, 0}));
    EXPECT_FALSE(prison.requestRelease(kBaron));
    EXPECT_FALSE(prison.requestExecute(kBaron));
    EXPECT_FALSE(prison.requestPunish(kBaron));
}

TEST_F(LordPrison, TasksAreLimitedByTheDay)
{
    hold(1000);
    EXPECT_TRUE(prison.CanPunishSlave(kBaron));
    server.push(CMSG_LORD_PUNISH_RETURN{.playerId = kBaron, .punishId = 1, .itemId = 5, .itemCount = 2});
    run();
    EXPECT_FALSE(prison.CanPunishSlave(kBaron));
    EXPECT_FALSE(prison.CanTodayPunishSlave());
    ASSERT_EQ(prison.GetPunishRecordVector().size(), 1u);
    EXPECT_EQ(prison.GetPunishRecordVector()[0].slaveName, "Baron");
}

TEST_F(LordPrison, TheOwnLordGoesHomeStepByStep)
{
    server.obey("/captured");
    const int64_t now = server.now();
    server.push(
        CMSG_LORD_BE_CATCH{.captorId = kBaron, .name = "Baron", .startTime = now, .endTime = now + 100});
    server.push(CMSG_LORD_UPDATE_RANSOM{.food = 50});
    run();
    EXPECT_EQ(prison.getCaughtRemainTime(), 700); // and the time in which he may have to work
    EXPECT_FALSE(LogicSkin::checkCanChangeLord(GetMainPlayer()->getQoxID()));
    EXPECT_EQ(prison.getFirstMissing(), kAttrFood);
    EXPECT_FALSE(prison.requestPayRansom());
    GetMainPlayer()->setValue(kAttrFood, 50);
    EXPECT_TRUE(prison.requestPayRansom());
    run();
    const auto& own = prison.getLordCatchBaseInfo();
    EXPECT_EQ(own.state, LogicLordPrison::kReturning);
    EXPECT_EQ(own.captorId, 0);
    EXPECT_EQ(prison.getRansom(), LogicLordPrison::Amounts());
    run(120);
    EXPECT_EQ(own.state, LogicLordPrison::kAtHome);
}

TEST_F(LordPrison, ALoginEndsNobodysTimeBeforeThePrisonIsKnown)
{
    CBuildingDataManager::singleton().OnGameReloaded();
    const int64_t end = server.now() - 700; // a lower prison would let them go
    server.push(CMSG_LORD_CATCH_BASE_SYN{
        .startTime = end - 100, .endTime = end, .captorId = kBaron, .state = LogicLordPrison::kCaptured});
    run();
    hold(-700);
    run(3);
    build(2);
    run(3);
    EXPECT_EQ(releases(), 0u);
    EXPECT_EQ(prison.getLordCatchBaseInfo().state, LogicLordPrison::kCaptured);
    EXPECT_EQ(prison.getCaughtRemainTime(), end + 1200 - server.now());
    server.push(CMSG_LORD_BE_EXECUTE{});
    run();
    EXPECT_EQ(prison.getCaughtRemainTime(), end + 1200 - server.now()) << "that changes nothing";
}

TEST_F(LordPrison, ARewardGrowsByAStepAndRests)
{
    const int64_t now = server.now();
    const struct {
        const char* name;
        int64_t last, food, iron;
        bool isSent;
    } cases[] = {
        {"too little", 0, 110, 0, false},      {"a step more", 0, 120, 0, true},
        {"iron weighs more", 0, 20, 20, true}, {"announced a moment ago", now - 100, 500, 0, false},
        {"long ago", now - 700, 500, 0, true},
    };
    for (const auto& c : cases) {
        prison.OnGameReloaded();
        server.push(CMSG_LORD_CATCH_BASE_SYN{
            .rewardFood = 20,
            .startTime = now,
            .endTime = now + 900,
            .captorId = kBaron,
            .state = 1,
            .lastRewardTime = c.last});
        run();
        EXPECT_EQ(prison.requestReward({c.food, 0, c.iron}, false, false), c.isSent) << c.name;
        run();
    }
}

TEST_F(LordPrison, SignaturesNameWhoWroteThem)
{
    const struct {
        const char *text, *name;
    } cases[] = {{"ABC,Lord", "(ABC)Lord"}, {",Lord", "Lord"}, {"A,B,C", "(A)B"}, {"Lord", ""}};
    for (const auto& c : cases)
        EXPECT_EQ(LogicSkin::getCatchFullName(c.text), c.name) << c.text;
}

TEST_F(LordPrison, ResearchBringsRewardsInParts)
{
    memoryFiles()[Tech_grow_lvXml::file] =
        "<r><g CastleLV='0'><w ID='1' PackType='1' NeedTechPoint='2' FreeReward='7,1' PayReward='8,1'/>"
        "<w ID='2' PackType='1' NeedTechPoint='9' FreeReward='7,1'/></g></r>";
    auto& growth = ScienceGrowManager::singleton();
    CScienceManager::singleton();
    server.push(CMSG_SCIENCE_INFO{.levels = {{101, 2}}});
    server.push(CMSG_SYNC_SCIENCE_GROW_INFO{.stage = 1});
    run();
    EXPECT_EQ(growth.getReceiveFlag(1), ScienceGrowManager::kFree);
    EXPECT_FALSE(growth.isRewardCanGet(2));
    server.push(CMSG_GET_SCIENCE_GROW_AWARD_RETURN{.rewardLevel = 1, .rewardFlags = 1, .stage = 1});
    run();
    EXPECT_FALSE(growth.isRewardCanGet(1));
    server.push(CMSG_SYNC_SCIENCE_GROW_GIFT_INFO{.boughtStage = 1});
    run();
    EXPECT_EQ(growth.getReceiveFlag(1), ScienceGrowManager::kPaid);
    EXPECT_EQ(growth.getCountReceiveReward(1), 1);
}

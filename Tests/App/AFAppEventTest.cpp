#include "App/AFAppEvent.h"

#include "App/GameFacts.h"
#include "Protocol/Account/AFAppEventMsg.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Tests/App/AppTest.h"

static Responder s_reports([](LocalServer& server) { server.on<CMSG_ADD_AF_OPERATE>([](auto&) {}); });

namespace {
class Milestones : public AppTest {
protected:
    Milestones()
    {
        memoryFiles()["xml/ec_event.xml"] = "<e><r ID='100' name='castle'/><r ID='101' name='step'/></e>";
        server.push(CMSG_AF_INFO{.events = {{{12, 0}, {19, 1}, {7, 5}}}});
        run();
    }
    std::string toServer() // "event=value ..."
    {
        std::string text;
        std::istringstream lines(server.sent());
        for (std::string name, event, value; lines >> name >> event >> value;)
            text += event + "=" + value + ' ';
        return text;
    }
    std::string extraAttribute(int number, int64_t value)
    {
        server.push(CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = number, .value = value});
        run();
        return toServer();
    }
    AFAppEvent& events = AFAppEvent::singleton();
};
} // namespace

TEST_F(Milestones, ACastleLevelIsToldOnceToServerAndPlatform)
{
    const auto upgrade = [&](int16_t level) {
        server.push(CMSG_BUILDING_OPERAT_RETURN{.building = {.kind = 1, .level = level}});
        server.push(CMSG_SYN_UPGRADE_REWARD{.rewardFlag = 2, .cityLevel = level});
        run();
        return toServer();
    };
    EXPECT_EQ(upgrade(5), "11=5 100=5 12=1 ");
    EXPECT_EQ(
        called(), "sendAdEvent 7 level_up [5]\nsendAdEvent 16 castle [5]\nsendAdEvent 7 reach_castlelv5");
    EXPECT_EQ(upgrade(6), "11=6 100=6 ");
    EXPECT_EQ(upgrade(4), "23=1 ");
    EXPECT_EQ(upgrade(1), "");
}

TEST_F(Milestones, Amounts)
{
    GameFacts::singleton().leagueId = [] { return 77; };
    const struct {
        const char* name;
        int attribute;
        int64_t value;
        const char* told;
    } cases[] = {
        {"few troops", 13, 999, "28=1 "},    {"more troops", 13, 10'000, "111=1 112=1 29=1 30=1 "},
        {"less than nothing", 13, -1, ""},   {"might", 39, 500'000, "32=1 33=1 "},
        {"a monster", 24, 4, "20=1 "},       {"a monster told before", 24, 2, ""},
        {"another league state", 38, 2, ""}, {"a league", 38, 1, "5=1 "},
    };
    for (const auto& c : cases)
        EXPECT_EQ(extraAttribute(c.attribute, c.value), c.told) << c.name;
    const std::string calls = called();
    EXPECT_EQ(calls.substr(calls.rfind('\n') + 1), "sendAdEvent 7 join_group [77]");
}

TEST_F(Milestones, LevelsAreToldWhenTheyRise)
{
    events.WifeImpressionLv(2, 9);
    EXPECT_EQ(toServer(), "7=8 109=9 "); // 5 was told before
    events.PVEChapter(11);
    events.PVEChapter(10);
    EXPECT_EQ(toServer(), "9=10 ");
}

TEST_F(Milestones, TheTutorialEndsWithItsLastForcedStep)
{
    GameFacts::singleton().lastForceGuideID = [] { return 10050; };
    events.TutorialCompletion(10001, "begin");
    events.TutorialCompletion(10050, "end");
    EXPECT_EQ(toServer(), "0=1 101=10001 1=1 101=10050 ");
    EXPECT_EQ(
        called(),
        "sendAdEvent 7 tutorial_begin\nsendAdEvent 16 step [10001]\n"
        "sendAdEvent 7 tutorial_complete [end] [10050] [1]\nshowPostNotificationsPermission\n"
        "sendAdEvent 16 step [10050]");
}

TEST_F(Milestones, AfterAReloadNothingIsToldUntilTheServerHasSpoken)
{
    events.OnGameReloaded();
    events.Quest_1();
    EXPECT_EQ(toServer() + called(), "");
    server.push(CMSG_AF_INFO{});
    run();
    events.Quest_1();
    events.TaskReward1(3); // has no name in the table
    EXPECT_EQ(toServer(), "24=1 103=3 ");
    EXPECT_EQ(called(), "sendAdEvent 1 quest_1");
}

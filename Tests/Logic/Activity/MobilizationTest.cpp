/*
 * Checks how the client's league manager turns server messages and the passing of time into
 * stages, task lists, rewards and zones. The fixture puts small config tables into the in-memory
 * files, so the expected numbers come from there and not from real game data. The tests push
 * messages, call run() to have them handled, and then read the manager's answers, the last tip or
 * the request that was sent. run(seconds) and sleep() move the time on which stages and task ends
 * depend.
 */
#include "Config/Xml/Mobilization.h"

#include "Base/DateTime.h"
#include "Logic/Activity/Wars/CMobilizationManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Protocol/League/LeagueMsg.h"
#include "Tests/World.h"

namespace {
class Mobilization : public World {
protected:
    Mobilization()
    {
        // The tests count on these numbers: matching opens 3600 seconds before a round, two
        // leagues rise and two fall, there are three grades, and each grade allows two tasks.
        memoryFiles()[League_eventXml::file] =
            "<r><S idx='1' ActivityId='630' UpLevel='2' DownLevel='2' MatchAdvanceTime='3600'>"
            "<G Rank='1' QuestNum='2'/><G Rank='2' QuestNum='2'/><G Rank='3' QuestNum='2'/></S></r>";
        memoryFiles()[League_event_taskXml::file] = "<r><T Id='1' Score='50' Time='3600' Progress='10'/><T "
                                                    "Id='2' Score='50' Time='3600' Progress='10'/></r>";
        // LimitRank ties a level to a grade: 450 points pass all three scores, yet a league of
        // grade 2 stops at level 2.
        memoryFiles()[League_event_rewardXml::file] =
            "<r><L Level='1' Score='100' LimitRank='1'/><L Level='2' Score='300' LimitRank='1'/>"
            "<L Level='3' Score='400' LimitRank='3'/></r>";
        // One extra task can be bought for 100. The next row has the price -1, which the manager
        // reports as no cost at all.
        memoryFiles()["xml/consumption.xml"] =
            "<r><P id='1' Limit='1' type='3' Price='100'/><P id='2' Limit='9' type='3' Price='-1'/></r>";
    }
    // A negative passedSec puts the first round in the future. The interval counts from the end of
    // a round, so with one day of play and two of pause the second round starts three days after
    // the first.
    void tellRound(int64_t passedSec)
    {
        server.push(CMSG_SYNC_MOBILIZATION_ACTION{
            .firstRoundTime = server.now() - passedSec,
            .roundDuration = int32_t(kDaySec),
            .roundInterval = int32_t(2 * kDaySec)});
        run();
    }
    void tellInfo(CMSG_MOBILIZATION_ACTION_TASK_INFO_RETURN info)
    {
        // These two override what the caller passed, so a test that needs another grade has to
        // push the message itself.
        info.joined = true, info.leagueLevel = 2;
        server.push(info);
        run();
    }
    CMobilizationManager& league = CMobilizationManager::singleton();
};
} // namespace

TEST_F(Mobilization, HasItsStagesRoundByRound)
{
    using enum CMobilizationManager::Stage;
    // `left` runs to the next change of stage. When the first round is over, the next one is two
    // days away and its matching starts an hour earlier, hence two days less an hour.
    const struct {
        const char* name;
        int64_t passedSec;
        CMobilizationManager::Stage stage;
        int64_t left;
    } cases[] = {
        {"long before", -2 * kDaySec, Waiting, 2 * kDaySec - kHourSec},
        {"the first are matched", -kHourSec, Matching, kHourSec},
        {"its first second", 0, Open, kDaySec},
        {"over", kDaySec, Rewards, 2 * kDaySec - kHourSec},
        {"the next are matched", 3 * kDaySec - 10, Matching, 10},
        {"the second round", 3 * kDaySec + 5, Open, kDaySec - 5},
    };
    EXPECT_EQ(league.getMobilizationStatus(), None);
    for (const auto& c : cases) {
        tellRound(c.passedSec);
        EXPECT_EQ(league.getMobilizationStatus(), c.stage) << c.name;
        EXPECT_EQ(league.getStageEnd() - server.now(), c.left) << c.name;
    }
}

TEST_F(Mobilization, WhoTapsTwoTasksIsToldThatHeHasOne)
{
    tellRound(kHourSec);
    tellInfo({.tasks = {{1}, {2}}});
    // The same result 1 leads to different tips: the manager picks the text by whether a task of
    // its own is running.
    const auto refuse = [&] {
        server.push(CMSG_MOBILIZATION_GET_TASK_RETURN{.result = 1});
        run();
        return tips.back();
    };
    EXPECT_EQ(refuse(), "msg_event_league_accept_failure_3");
    server.push(CMSG_MOBILIZATION_GET_TASK_RETURN{.taskId = 1, .taskEndTime = server.now() + 100});
    EXPECT_EQ(refuse(), "msg_event_league_accept_failure_1");
}

TEST_F(Mobilization, ATaskIsTakenOnlyWhenThatMakesSense)
{
    tellRound(kHourSec);
    tellInfo({.tasks = {{1}, {2}}});
    // The empty handler leaves the request unanswered, so the test can push an answer with an end
    // time of its own choice.
    server.once<CMSG_MOBILIZATION_GET_TASK_REQUEST>([](auto&) {});
    league.requestAcceptMobilizationTask(1);
    EXPECT_EQ(server.sent(), "CMSG_MOBILIZATION_GET_TASK_REQUEST 1");
    server.push(CMSG_MOBILIZATION_GET_TASK_RETURN{.taskId = 1, .taskEndTime = server.now() + 100});
    run();
    league.requestAcceptMobilizationTask(2);
    EXPECT_EQ(tips.back(), "msg_event_league_accept_failure_1");
    run(100); // its time is over
    EXPECT_EQ(league.getOwnTask(), 0);
    // Attribute 73 holds the tasks already taken: 2 equals the QuestNum of this grade, so another
    // one has to be bought first. Attribute 74 holds the purchases.
    GetMainPlayer()->setExtraAttr(73, 2);
    league.requestAcceptMobilizationTask(2);
    EXPECT_EQ(tips.back(), "msg_event_league_accept_failure_4");
    EXPECT_EQ(league.getBuyTaskTimesCost(), 100);
    GetMainPlayer()->setExtraAttr(74, 1);
    EXPECT_FALSE(league.getBuyTaskTimesCost());
    GetMainPlayer()->setExtraAttr(74, 0);
    // The round was an hour old, so a further day takes it past its end.
    run(double(kDaySec));
    league.requestAcceptMobilizationTask(2);
    EXPECT_EQ(tips.back(), "msg_event_league_accept_failure_2");
    EXPECT_FALSE(league.getBuyTaskTimesCost()) << "nobody could take it any more";
    league.requestBuyMobilizationTaskTimes(); // the question was still open
    EXPECT_EQ(server.sent(), "");
}

TEST_F(Mobilization, ADeletedTaskMakesRoomForANewOne)
{
    tellRound(kHourSec);
    tellInfo({.tasks = {{1}, {2}}});
    // The deleted task keeps its slot until the refresh, so the list stays at two entries, with
    // the empty slot behind the task that can be taken.
    server.push(CMSG_SYNC_MOBILIZATION_TASK_DELETE{.taskId = 1, .refreshTime = server.now() + 10});
    run();
    ASSERT_EQ(league.getTasks().size(), 2u);
    EXPECT_EQ(league.getTasks()[0].taskId, 2) << "what can be taken stands first";
    run(10);
    server.push(CMSG_SYNC_MOBILIZATION_TASK_REFRESH{.taskId = 7});
    run();
    ASSERT_EQ(league.getTasks().size(), 2u);
    EXPECT_EQ(league.getTasks()[1].taskId, 7);
}

TEST_F(Mobilization, EachLevelBringsWhatThePlayerChose)
{
    std::vector<SRewards::Reward> gains;
    listen(ItemManager::singleton().rewardsCame, [&](auto& came) { gains = came.rewards; });
    tellRound(kDaySec + kHourSec);
    tellInfo({.leagueScore = 450, .rewardAvailable = true});
    EXPECT_EQ(league.getMobilizationRewardLevel(), 2) << "the third is for a higher grade";
    EXPECT_TRUE(league.isRewardNeedGet());
    // The request {1, 0} holds one index per level: index 1 of level 1 is item 11, and index 0 of
    // level 2 is five of item 20.
    server.push(CMSG_MOBILIZATION_REWARD_CONFIG_RETURN{.rewards = {{1, {{10, 1}, {11, 1}}}, {2, {{20, 5}}}}});
    run();
    const auto ask = [&](uint8_t result) {
        server.once<CMSG_MOBILIZATION_GET_REWARD_REQUEST>(
            [&](auto&) { server.push(CMSG_MOBILIZATION_GET_REWARD_RETURN{.result = result}); });
        league.requestMobilizationGetReward({1, 0});
        run();
    };
    // Repeats the score and grade told above, so that asking for the info again does not change
    // the reward level.
    server.on<CMSG_MOBILIZATION_ACTION_TASK_INFO_REQUEST>([&](auto&) {
        server.push(CMSG_MOBILIZATION_ACTION_TASK_INFO_RETURN{
            .leagueScore = 450, .leagueLevel = 2, .joined = true, .rewardAvailable = true});
    });
    server.push(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{.league = {.leagueId = 501}});
    run();
    ask(1);
    EXPECT_TRUE(gains.empty());
    EXPECT_TRUE(league.isRewardNeedGet()) << "he may try again";
    ask(0);
    ASSERT_EQ(gains.size(), 2u);
    EXPECT_EQ(gains[0].id, 11);
    EXPECT_EQ(gains[1].count, 5);
    EXPECT_FALSE(league.isRewardNeedGet());
}

TEST_F(Mobilization, TheLastFallAndTheFirstRise)
{
    using enum CMobilizationManager::Zone;
    tellRound(kHourSec);
    CMSG_MOBILIZATION_ACTION_RANK_INFO_RETURN ranks;
    for (int rank = 1; rank <= 5; ++rank)
        ranks.ranks.push_back({rank, 1, 100, std::to_string(rank), ""});
    // With five leagues and two falling, ranks 4 and 5 fall. Grade 1 has nothing below it and
    // grade 3 nothing above, so there the zone becomes Stays.
    const struct {
        uint8_t grade;
        std::vector<CMobilizationManager::Zone> zones;
    } cases[] = {
        {1, {Rises, Rises, Stays, Stays, Stays}},
        {2, {Rises, Rises, Stays, Falls, Falls}},
        {3, {Stays, Stays, Stays, Falls, Falls}},
    };
    for (const auto& c : cases) {
        // Pushed directly because tellInfo would set the grade back to 2.
        server.push(CMSG_MOBILIZATION_ACTION_TASK_INFO_RETURN{.leagueLevel = c.grade, .joined = true});
        server.push(ranks);
        run();
        std::vector<CMobilizationManager::Zone> zones;
        for (const auto& one : league.getLeagues())
            zones.push_back(league.getZone(one.rank));
        EXPECT_EQ(zones, c.zones) << int(c.grade);
    }
}

TEST_F(Mobilization, ATaskThatIsOverMakesRoomForAnother)
{
    for (const int task : {1, 2}) {
        // Sent past the manager's own checks; the server answers it. The second pass only works if
        // the first task was cleared when its 3600 seconds had run out.
        MessageSubject::singleton().send(CMSG_MOBILIZATION_GET_TASK_REQUEST{.taskId = task});
        run();
        EXPECT_EQ(league.getOwnTask(), task);
        sleep(3601);
        run();
        EXPECT_EQ(league.getOwnTask(), 0);
    }
}

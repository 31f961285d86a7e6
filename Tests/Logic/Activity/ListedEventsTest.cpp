// The events of the list: when they are seen, what can be taken, what the player hears of them.
#include "Base/DateTime.h"
#include "Config/City.h"
#include "Config/Global.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/Activity/CommonExchangeManager.h"
#include "Logic/Activity/EventDeeds.h"
#include "Logic/Activity/Games/CAskAnswerActivityManager.h"
#include "Logic/Activity/Gifts/C7DayskingRoadActivityManager.h"
#include "Logic/Activity/Gifts/CConquestEraManager.h"
#include "Logic/Activity/RushRankManager.h"
#include "Logic/Activity/Wars/HolyActivityManager.h"
#include "Logic/Activity/WeekCycleActivityManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CMarqueeManager.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Tests/World.h"

namespace {
// Checks which events are listed and announced, and how the managers of single events turn tables
// and server messages into rounds, tasks, boxes and claims. A test writes its tables, names the
// manager so that it exists to listen, pushes messages and runs the world to deliver them or to
// let time pass. A table written in a test can replace the fixture's, so it has to be there before
// it is first read.
class ListedEvents : public World {
protected:
    ListedEvents()
    {
        // SortID puts 627 before 601, against the order of the rows, so a list that kept the
        // table's order would be noticed.
        memoryFiles()["resource/xml/activity_icon.xml"] =
            R"(<e><activity_type><List ActivityID="601" NameTid="race" SortID="2"/><List ActivityID="627" NameTid="road" SortID="1"/></activity_type><activity_target/></e>)";
    }
    CActivityManager& list = CActivityManager::singleton();
    // Gives the player's server, number 1, its opening time, from which the server's age is
    // counted. The number set on the player must match the one in the message, or the entry would
    // not be his.
    void tellServerBegan(int64_t time)
    {
        CUserManager::singleton();
        GetMainPlayer()->setServerId(1);
        server.push(CMSG_SYNC_SERVER_INFO_LIST{.servers = {{.serverId = 1, .openTime = time}}});
        run();
    }
    // Writes the list in its own order as one string: an s before a special event, an exclamation
    // mark after one whose round runs. "s9! 627 " is a running special event 9, then 627 between
    // its rounds.
    std::string listed() const
    {
        std::string ids;
        for (const auto& event : list.getListed())
            ids += (event.isSpecial ? "s" : "") + std::to_string(event.id) +
                (event.round.isRunning() ? "! " : " ");
        return ids;
    }
};
} // namespace

TEST_F(ListedEvents, StandInTheListByWhatRunsAndTheirPlace)
{
    // Both special events share group 9 and are listed under that number, as one entry.
    memoryFiles()["resource/xml/special_event.xml"] =
        R"(<events><List ID="602" GroupID="9" Type="10,14" text1="help"/><List ID="603" GroupID="9" Type="10" text1="help"/></events>)";
    const int64_t now = server.now();
    server.push(CMSG_SYNC_CYCLE_ACTION_ID{
        .actions = {
            {.activityId = 601, .firstRoundTime = now - 100, .roundDuration = 200, .roundInterval = 1000},
            {.activityId = 627, .firstRoundTime = now - 100, .roundDuration = 200, .roundInterval = 1000}}});
    // 603 runs now and ends at 100 seconds, while 602 begins at 50, so the group has a running
    // event without a gap.
    server.push(
        CMSG_QUERY_SPECIAL_EVENT_RETURN{.events = {{602, now + 50, now + 500}, {603, now - 50, now + 100}}});
    run();
    EXPECT_EQ(listed(), "s9! 627! 601! ");
    EXPECT_EQ(list.getActiveNum(), 3);
    // The rounds of 601 and 627 began 100 seconds ago and last 200, so they are one second over.
    // With an interval of 1000 they come again, and so they stay listed without the mark.
    run(101);
    EXPECT_EQ(listed(), "s9! 627 601 "); // the other one of the group runs; rounds come again
}

TEST_F(ListedEvents, OfAnOldServerWaitOnAYoungOne)
{
    // The server is 100 seconds old and the event asks for 160, so it stays out of the list
    // although its round has begun. After 61 more seconds the age is 161.
    tellServerBegan(server.now() - 100);
    server.push(CMSG_SYNC_CYCLE_ACTION_ID{
        .actions = {
            {.activityId = 601,
             .firstRoundTime = server.now() - 10,
             .roundDuration = 9000,
             .serverAgeRequired = 160}}});
    run();
    EXPECT_EQ(listed(), "");
    run(61);
    EXPECT_EQ(listed(), "601! ");
}

TEST_F(ListedEvents, TheWarForTheThroneIsOneWhateverTheServerLists)
{
    memoryFiles()["resource/xml/activity_icon.xml"] =
        R"(<e><activity_type><List ActivityID="645" NameTid="throne"/></activity_type><activity_target/></e>)";
    // Names 645 as the event of the throne. No message about it is pushed, so its entry and its
    // running round have to come from the tables.
    memoryFiles()[CGlobalConfig::file] = R"(<r><EmpireActivity ID="645"/></r>)";
    memoryFiles()["xml/dominion_base.xml"] =
        R"(<d><b ID="1" OpenTime="2023-11-01 0:0:0" Intervals="604800"/></d>)"; // some days ago
    // An opening at second 1 makes the server decades old, so its age cannot hold the event back.
    tellServerBegan(1);
    EXPECT_EQ(listed(), "645! ");
    EXPECT_EQ(list.getActiveNum(), 1);
}

TEST_F(ListedEvents, AreAnnouncedMinutesBeforeTheyBeginAndEnd)
{
    // Five minutes before the start is second 100, so 99 is still silent and 101 has the first
    // tip. The 0 asks for another at the beginning itself, second 400, which the run to 501
    // passes.
    list.insertAction(
        {.activityId = 601,
         .firstRoundTime = server.now() + 400,
         .endTime = server.now() + 1000,
         .startNoticeMinutes = {5, 0},
         .endNoticeMinutes = {5}});
    run(99);
    EXPECT_TRUE(tips.empty());
    run(2);
    EXPECT_EQ(tips, std::vector<std::string>{"msg_activity_open_0"});
    run(400);
    EXPECT_EQ(tips.size(), 2u);
    // The same event is told again without notice minutes. The earlier ones must survive: the new
    // end is at second 1001, so the closing tip is due at 701, within the 300 seconds that follow.
    list.insertAction({.activityId = 601, .firstRoundTime = server.now(), .endTime = server.now() + 500});
    run(300);
    EXPECT_EQ(tips.back(), "msg_activity_close_0") << "its owner knows only the dates";
}

TEST_F(ListedEvents, TheBarAtTheTopKnowsABeginningFromAnEnd)
{
    std::vector<std::string> notices;
    listen(CMarqueeManager::singleton().scrolled, [&](const SNotice& notice) {
        notices.push_back(notice.text);
    });
    // The notices fall at seconds 100 and 700, and a single run passes both. An event marked
    // isGreat is told by the scrolling bar, with its name and the minutes left, and the two texts
    // must not be mixed up.
    list.insertAction(
        {.activityId = 601,
         .firstRoundTime = server.now() + 400,
         .endTime = server.now() + 1000,
         .startNoticeMinutes = {5},
         .endNoticeMinutes = {5}},
        CActivityManager::Owner{.isGreat = true});
    run(1000);
    EXPECT_EQ(
        notices,
        (std::vector<std::string>{"msg_activity_open_0(race(), 5)", "msg_activity_close_0(race(), 5)"}));
}

TEST_F(ListedEvents, OnlyTheAnswerOfTheOpenPageGivesItAnotherNumber)
{
    const CMSG_SYNC_CYCLE_ACTION_ID::SActionInfo race{
        .activityId = 601, .firstRoundTime = 1, .roundDuration = 9},
        road{.activityId = 627, .firstRoundTime = 1, .roundDuration = 9};
    server.push(CMSG_SYNC_CYCLE_ACTION_ID{.actions = {race, road}});
    run();
    for (const unsigned event : {601, 627}) { // one page after the other, and both answers are late
        // The empty handler swallows the request, so no answer comes by itself. After the loop 627
        // is the page asked for last, and so the open one.
        server.once<CMSG_QUERY_CYCLE_ACTION>([](auto&) {});
        list.requestActivityInfoByID(event);
    }
    // A late answer for the page before. It names an event that is known, so 627 must not be
    // renamed to it.
    server.push(CMSG_SYNC_CYCLE_ACTION{.activityId = 601});
    run();
    EXPECT_TRUE(list.getActionInfoByActionID(601) && list.getActionInfoByActionID(627));
    // 628 is unknown, so it is taken as the new number of the open page: the entry of 627 moves
    // there and the old number finds nothing.
    server.push(CMSG_SYNC_CYCLE_ACTION{.activityId = 628});
    run();
    EXPECT_TRUE(list.getActionInfoByActionID(628) && !list.getActionInfoByActionID(627));
}

TEST_F(ListedEvents, BoxesOfTheNextGroupShowWhenTheGroupBeforeIsReached)
{
    // Sends four boxes from the highest mark down, with groups matched to them by position: 10 and
    // 20 are in group 1, 30 and 40 in group 2. Returns how many boxes are shown.
    const auto marks = [&](int64_t score) {
        server.push(CMSG_SYNC_CYCLE_ACTION{
            .score = score,
            .markAwards = {{40, {{1, 1}}}, {30, {{1, 1}}}, {20, {{1, 1}}}, {10, {{1, 1}}}},
            .markAwardGroups = {"2", "2", "1", "1"}});
        run();
        return list.getMarkAwardInfo().all().size();
    };
    // At 15 the mark of 20 is still ahead, so group 2 stays hidden. Reaching exactly 20 completes
    // group 1 and shows all four.
    EXPECT_EQ(marks(15), 2u);
    EXPECT_EQ(marks(20), 4u);
}

TEST_F(ListedEvents, BoxesOpenForThePointsThatAreCountedForThem)
{
    // The two scores disagree on purpose. Judged by score, 5000 is beyond the mark of 1000; judged
    // by markScore, 0 is not, and the same box is locked.
    server.push(CMSG_SYNC_CYCLE_ACTION{.score = 5000, .markScore = 0, .markAwards = {{1000, {{1, 1}}}}});
    run();
    EXPECT_EQ(list.getMarkAwardInfo().all()[0].state, RewardStep::Taken);
    EXPECT_EQ(list.getMarkAwardInfo(CActivityManager::MarkedBy::Boxes).all()[0].state, RewardStep::Locked);
}

TEST_F(ListedEvents, TheCalendarKnowsTheDaysOfTheWeek)
{
    // The world's clock stands on a Tuesday, 14 November 2023, 22:13:20.
    memoryFiles()["xml/weekly_calendar.xml"] = R"(<entries>
        <Entry ID="1" Start_Time="2020-01-05 00:00:00" All_Sever="1" Start_Day="1" event_time="86400" Cycle_Time="518400"/>
        <Entry ID="2" Start_Time="2020-01-05 00:00:00" All_Sever="1" Start_Day="2" event_time="86400" Cycle_Time="518400"/>
        <Entry ID="3" Start_Time="2020-01-05 00:00:00" End_Time="2021-01-05 00:00:00" All_Sever="1" event_time="86400" Cycle_Time="518400"/>
        </entries>)";
    // The server is made 1000 days old so that its youth cannot keep an entry out.
    tellServerBegan(server.now() - 1000 * kDaySec);
    // Start_Time is a Sunday and Start_Day counts from there, 1 being Monday. One day of event and
    // 518,400 seconds of pause make exactly a week, so the entries return on the same weekday.
    const auto monday = list.isWeeklyActivityActive(1), tuesday = list.isWeeklyActivityActive(2);
    ASSERT_TRUE(monday && tuesday);
    EXPECT_EQ(tuesday->begin - monday->begin, kDaySec);
    // Monday's day is already over, so there is nothing new to see in it; Tuesday's is today.
    EXPECT_FALSE(monday->isNew);
    EXPECT_TRUE(tuesday->isNew);
    EXPECT_FALSE(list.isWeeklyActivityActive(3)); // over for good
    EXPECT_TRUE(list.isWeeklyCalendarActive());
    // Once the player has looked at Tuesday's entry, no new one is left and the calendar's own
    // mark goes out.
    list.addWeeklyActivityCheck(2);
    EXPECT_FALSE(list.isWeeklyCalendarActive());
}

TEST_F(ListedEvents, TheCalendarBelievesAServerWithDatesOfItsOwn)
{
    // ID_List ties the entry to event 601, whose dates from the server replace the ones that would
    // follow from Start_Day.
    memoryFiles()["xml/weekly_calendar.xml"] =
        R"(<e><Entry ID="1" Start_Time="2020-01-05 00:00:00" All_Sever="1" Start_Day="7" event_time="604800" ID_List="601"/></e>)";
    tellServerBegan(server.now() - 1000 * kDaySec);
    // Lets the server begin 601 the given seconds from now and returns how far the calendar's
    // begin is from it: 0 when it follows the server, -1 when the entry is not in this week.
    const auto beginAfter = [&](int64_t sec) {
        const int64_t begin = server.now() + sec;
        server.push(CMSG_SYNC_CYCLE_ACTION_ID{
            .actions = {{.activityId = 601, .firstRoundTime = begin, .roundDuration = kWeekSec}}});
        run();
        const auto week = list.isWeeklyActivityActive(1);
        return week ? week->begin - begin : -1;
    };
    // From Tuesday, one day ahead is Wednesday and one day back is Monday, both in this week. Six
    // days ahead is the next Monday, so the entry is absent.
    EXPECT_EQ(beginAfter(kDaySec), 0);
    EXPECT_EQ(beginAfter(6 * kDaySec), -1); // not in this week
    EXPECT_EQ(beginAfter(-kDaySec), 0);
}

TEST_F(ListedEvents, TheKingsRoadOpensADayAtATimeAndPaysOnce)
{
    memoryFiles()["xml/imperial_base.xml"] =
        R"(<e><Event ID="627" TaskDays="7" Max_Score="2" Score_Reward="9,1"/></e>)";
    memoryFiles()["xml/imperial_task.xml"] =
        R"(<t><Task Id="1" Days="1" Theme="1" Type="127" SubType="1" Reward="5,1" Progress="10"/><Task Id="2" Days="2" Theme="1" Type="127" SubType="2" Reward="6,1" Progress="10"/><Task Id="3" Days="1" Theme="1" Type="41" Reward="7,1" Progress="3"/></t>)";
    // Task 3 needs 3 of type 41. If this older total of 40 were counted for the road, the task
    // would be ready and the claim counts below would be one too high.
    GetMainPlayer()->setExtraAttr(37, 40); // wishes of his life, which are none of the road's
    auto& road = C7DayskingRoadActivityManager::singleton();
    std::vector<int> gained;
    listen(ItemManager::singleton().rewardsCame, [&](auto& gains) { gained.push_back(gains.rewards[0].id); });
    // The round begins at midnight, so the day of the road changes with the calendar day and the
    // run below can stop exactly on the second day.
    const int64_t midnight = server.now() / kDaySec * kDaySec;
    server.push(CMSG_SYNC_KING_ROAD_QUEST_INFO{
        .beginTime = midnight, .endTime = midnight + 7 * kDaySec, .taskValues = {{127, 1, 4}, {127, 2, 90}}});
    run();
    EXPECT_EQ(road.GetActivityDay(), 1);
    EXPECT_EQ(road.GetTatalCanClaimCount(), 0); // the second day's task is done, but locked
    // Deeds add to the value the server told: 4 + 6 = 10, just what task 1 asks for.
    tellDeed(127, 1, 6);
    EXPECT_EQ(road.GetTatalCanClaimCount(), 1);
    server.push(CMSG_KING_ROAD_REWARD_RETURN{.taskId = 1});
    // The second answer for the same task must not pay again, so item 5 is gained once.
    server.push(CMSG_KING_ROAD_REWARD_RETURN{.taskId = 1}); // told twice
    run(midnight + kDaySec - server.now());
    EXPECT_EQ(gained, std::vector{5});
    EXPECT_EQ(road.GetActivityDay(), 2);
    // Task 2 has had its 90 of 10 from the start and is unlocked by the new day. With task 1 that
    // makes two finished tasks, enough for Max_Score 2, although task 2 is not yet taken.
    EXPECT_EQ(road.GetTatalCanClaimCount(), 2); // a task, and the last reward
    server.push(CMSG_KING_ROAD_SCORE_REWARD_RETURN{.rewards = {{9, 1}}});
    run();
    EXPECT_FALSE(road.isCanClaimTotal());
    // The last reward is gone, and the tip in the list still counts task 2.
    EXPECT_EQ(list.getTipNum(627), 1);
}

TEST_F(ListedEvents, AnOfferIsOnlyForThoseWhoCanPayAndWantToHear)
{
    // The three offers differ in what holds them back: a daily limit of 3, a VIP level of 3, and
    // no limit given at all, which reads as zero swaps and not as endless ones.
    memoryFiles()["xml/imperial_shop.xml"] =
        R"(<e><Event ID="628" ShowTime="60" ShowActivity="1"><Offer Exchange="1" SwapOut="7,2;8,5" ExchangeBack="9,1" ExchangeDay="3"/><Offer Exchange="2" VipLV="3" SwapOut="7,1" ExchangeBack="9,1" ExchangeMax="3"/><Offer Exchange="3" SwapOut="7,1" ExchangeBack="9,1"/></Event></e>)";
    memoryFiles()["resource/xml/item.xml"] =
        R"(<items><List Id="7" Type="42"/><List Id="8" Type="42"/></items>)";
    auto& stall = CommonExchangeManager::singleton();
    server.push(CMSG_ITEM_INFO{.items = {{7, 7}, {8, 20}}});
    // The round starts in nine seconds: it can be seen already, but its offers do not count as
    // swaps the player could make.
    server.push(
        CMSG_SYNC_COMMON_EXCHAGE_ACTIVITY_INFO{.exchanges = {{628, server.now() + 9, server.now() + 100}}});
    run();
    EXPECT_TRUE(stall.getRound(628).isSeen());
    EXPECT_EQ(stall.GetCanExchangeItemCount(628), 0) << "it has not begun";
    run(10);
    server.push(CMSG_COMMON_EXCHAGE_COUNT_RETURN{.activityId = 628, .dailyCounts = {{1, 1}}});
    run();
    const auto& offers = stall.getOffers(628);
    ASSERT_EQ(offers.size(), 3u);
    // The most is the smallest of three numbers: 7 / 2 = 3 by item 7, 20 / 5 = 4 by item 8, and 3
    // - 1 = 2 by the day's limit.
    EXPECT_EQ(stall.getMost(628, *offers[0]), 2); // of three, one is gone today
    EXPECT_EQ(stall.getMost(628, *offers[2]), 0) << "the table allows none";
    EXPECT_EQ(stall.getNeed(*offers[1]), std::pair(CommonExchangeManager::Need::Vip, 3));
    // Offer 1 is the one that counts: the second lacks the VIP level and the third allows no swap.
    EXPECT_EQ(stall.GetCanExchangeItemCount(628), 1);
    // Switching off the notice takes the offer out of the count without blocking the swap itself,
    // as the request below shows.
    stall.SetExchangeNotify(628, 1, false);
    EXPECT_EQ(stall.GetCanExchangeItemCount(628), 0);
    std::vector<int> asked;
    server.on<CMSG_COMMON_EXCHAGE_GET_REWARD_REQUEST>([&](auto& m) { asked.push_back(m.count); });
    // The manager checks the count before it asks: 3 is above the 2 still allowed and never
    // reaches the server.
    for (const int count : {3, 2}) // 3 are too many
        stall.requestSwap(628, 1, count);
    run();
    EXPECT_EQ(asked, std::vector{2});
    server.push(CMSG_COMMON_EXCHAGE_GET_REWARD_RETURN{.activityId = 628, .exchangeId = 1, .count = 2});
    run();
    // The day's limit is used up, 1 + 2 = 3. The bag was not told of any change, so the answer's
    // count alone must bring this to zero.
    EXPECT_EQ(stall.getMost(628, *offers[0]), 0);
}

TEST_F(ListedEvents, TheQuizLetsThoseOnWhoPassedOneOfTwo)
{
    using Status = CAskAnswerActivityManager::Status;
    auto& quiz = CAskAnswerActivityManager::singleton();
    const int64_t now = server.now();
    // Days are counted from the begin, not from midnight, and passed holds one bit per day, the
    // lowest for the first. Days one and two are easy, three and four hard, the fifth is the
    // final. With 0b0101 the first and third were passed, so the final opens; with 0b0011 both
    // easy ones were, but no hard one, and it stays locked. An exam of the day before does not use
    // up today's.
    const struct {
        const char* name;
        int64_t sinceBegin;
        int16_t passed;
        int64_t examBegan; // seconds ago; 0: none
        uint8_t state;
        Status status;
    } cases[] = {
        {"before the first day", -10, 0, 0, 0, Status::None},
        {"the first second", 0, 0, 0, 0, Status::CanStart},
        {"the last hour of a day", kDaySec - kHourSec, 0, 0, 0, Status::TooLate},
        {"an exam runs", 2 * kHourSec, 0, 60, 1, Status::Running},
        {"yesterday's exam", kDaySec + kHourSec, 1, 2 * kHourSec, 2, Status::CanStart},
        {"passed today", kDaySec + kHourSec, 2, 60, 2, Status::Passed},
        {"failed today", kDaySec + kHourSec, 1, 60, 2, Status::Failed},
        {"both easy ones failed", 2 * kDaySec, 0, 0, 0, Status::Locked},
        {"one of them passed", 2 * kDaySec, 2, 0, 0, Status::CanStart},
        {"the final", 4 * kDaySec, 0b0101, 0, 0, Status::CanStart},
        {"both hard ones failed", 4 * kDaySec, 0b0011, 0, 0, Status::Locked},
        {"after the last day", 5 * kDaySec, 0b0101, 0, 0, Status::None},
    };
    for (const auto& c : cases) {
        // Each case moves the begin back by its seconds and leaves the clock alone. The exam's own
        // start is sent as seconds ago, so it can fall on the day before.
        server.push(CMSG_SYNC_ASK_ANSWER_ACTION{
            .beginTime = now - c.sinceBegin,
            .endTime = now - c.sinceBegin + 7 * kDaySec,
            .roundDuration = int32_t(5 * kDaySec),
            .roundInterval = int32_t(2 * kDaySec)});
        server.push(CMSG_ASK_MODULE_INFO{
            .examFlags = c.passed,
            .examStartTime = c.examBegan ? now - c.examBegan : 0,
            .examState = c.state});
        run();
        EXPECT_EQ(quiz.getStatus(), c.status) << c.name;
    }
}

TEST_F(ListedEvents, AnExamOpensWithItsOwnAnswer)
{
    memoryFiles()[Question_rewardXml::file] = R"(<e><Exam ID="1" questionID="1" maxtask="1"/></e>)";
    memoryFiles()[Question_taskXml::file] = R"(<e><Set ID="1"><Task list="1"/></Set></e>)";
    auto& quiz = CAskAnswerActivityManager::singleton();
    const int64_t now = server.now();
    server.push(CMSG_SYNC_ASK_ANSWER_ACTION{
        .beginTime = now - kHourSec, .endTime = now + 7 * kDaySec, .roundDuration = int32_t(5 * kDaySec)});
    run();
    int begun = 0;
    const Connection heard = quiz.begun.connect([&] { ++begun; });
    server.once<CMSG_ASK_MODULE_START_REQUEST>([&](auto&) {
        // Three answers follow one request. The first has no running exam and must not count as a
        // start; the second opens the exam; the third repeats it and must not open it again.
        server.push(CMSG_ASK_MODULE_INFO{}); // to what the page has asked before
        server.push(CMSG_ASK_MODULE_INFO{.examStartTime = now, .examState = 1});
        server.push(CMSG_ASK_MODULE_INFO{.examStartTime = now, .examState = 1});
    });
    quiz.request_CMSG_ASK_MODULE_START_REQUEST();
    run();
    EXPECT_EQ(begun, 1);
}

TEST_F(ListedEvents, TheQuizIsAnnouncedAsTheFirstRowSays)
{
    // The first row is meant by its place in the table, not by its ID: the minutes come from ID 2,
    // which stands first, while 640 is written in the row of ID 1.
    memoryFiles()["xml/question_base.xml"] =
        R"(<e><Quiz ID="2" NoticeTimeStart="9;5" NoticeTimeEnd="3"/><Quiz ID="1" ActivityID="640"/></e>)";
    CAskAnswerActivityManager::singleton();
    server.push(
        CMSG_SYNC_ASK_ANSWER_ACTION{.beginTime = server.now() + 60, .endTime = server.now() + kDaySec});
    run();
    const auto* quiz = list.getActionInfoByActionID(640);
    ASSERT_TRUE(quiz);
    // The text "9;5" becomes two notices, and their order is kept.
    EXPECT_EQ(quiz->startNoticeMinutes, (std::vector<unsigned>{9, 5}));
    EXPECT_EQ(quiz->endNoticeMinutes, std::vector<unsigned>{3});
}

TEST_F(ListedEvents, ARaceShowsItsResultsForAWhileAndTheOneThatEndsFirst)
{
    memoryFiles()["xml/rush_event.xml"] =
        R"(<e><Event Id="1" ActivityStaticId="601" TypeID="0" ShowTimeEnd="60"/><Event Id="2" ActivityStaticId="627" TypeID="0" ShowTimeEnd="60"/></e>)";
    auto& races = RushRankManager::singleton();
    const int64_t now = server.now();
    // Both known races are of kind 0, and the one ending at 100 seconds wins over the one ending
    // at 500. Number 9 has no row in the table and must do no harm.
    server.push(CMSG_SYNC_RUSH_ACTION_CONFIG{
        .actions = {{1, now - 10, now + 500}, {2, now - 10, now + 100}, {9, now, now + 9}}});
    run();
    EXPECT_EQ(races.getKindOf(627), 0);
    // -1 means that the event is not the one shown for any kind, here because 627 has taken the
    // place.
    EXPECT_EQ(races.getKindOf(601), -1);
    run(100);
    // At its very end the race is over but still shown, as ShowTimeEnd grants 60 seconds for the
    // results.
    EXPECT_EQ(races.getRound(0).phase, EventPhase::Over);
    run(60);
    // After those 60 seconds the kind leaves the list. Race 1, whose dates reach to 500, does not
    // step in by itself.
    EXPECT_EQ(listed(), "");
}

TEST_F(ListedEvents, HolyBoxesAreGivenOnceAndKeepTheEventInTheList)
{
    memoryFiles()["resource/xml/activity_icon.xml"] =
        R"(<e><activity_type><List ActivityID="638"/></activity_type><activity_target/></e>)";
    memoryFiles()["xml/dominiondefendbase.xml"] =
        R"(<e><Event ID="1" ActivityID="638" event_time="1000" war_time="100"/></e>)";
    memoryFiles()["xml/dominiondefendreward.xml"] =
        R"(<s><Score ID="1"><Box ID="3" MarkAward="10" MarkReward="5,1"/></Score></s>)";
    auto& holy = HolyActivityManager::singleton();
    int gained = 0;
    listen(ItemManager::singleton().rewardsCame, [&](auto&) { ++gained; });
    // The box needs 10 points, which neither score reaches alone: 6 + 4 = 10.
    server.push(CMSG_SYNC_HOLY_PLACE_ACTION_INFO{.personalScores = {{1, 6}, {2, 4}}});
    tellServerBegan(server.now() - 50); // a login tells it last
    CGameLogic::singleton().userInfoComplete();
    // The server began 50 seconds ago and the fight lasts 100, so at 150 it no longer runs. The
    // untaken box keeps the event in the list, without the running mark.
    run(100); // the fight is over
    EXPECT_EQ(listed(), "638 ");
    // The box is asked for by a bit, not by its number: box 3 is 1 << (3 - 1) = 4.
    server.once<CMSG_HOLY_PLACE_ACTION_REWARD_REQUEST>([](auto& request) { EXPECT_EQ(request.boxFlag, 4); });
    holy.requestReceiveBox(1, 3);
    run();
    // Result 1 is a refusal and gives nothing, the first 0 pays, and the second 0 is a repeat that
    // must not pay again.
    for (const uint8_t result : {1, 0, 0})
        server.push(CMSG_HOLY_PLACE_ACTION_REWARD_RETURN{.scoreType = 1, .boxFlag = 4, .result = result});
    run();
    EXPECT_EQ(gained, 1);
    EXPECT_EQ(listed(), "");
    int changes = 0;
    listen(holy.changed, [&] { ++changes; });
    // A new opening time moves the fight to new dates, and the manager must signal this once.
    tellServerBegan(server.now() - 50);
    run();
    EXPECT_EQ(changes, 1) << "an open page hears of the next fight";
}

TEST_F(ListedEvents, TheNextWeekBeginsWithoutTheServer)
{
    // Three days of event and eleven of pause make 14 days. The two rows start on the same weekday
    // and take turns, so one of them begins each Friday.
    memoryFiles()["xml/cycle_base.xml"] =
        R"(<w><Week ID="1" ActivityID="601" Start_Day="5" event_time="259200" Cycle_Time="950400" Min_Time="86400"/>
        <Week ID="2" ActivityID="601" Start_Day="5" event_time="259200" Cycle_Time="950400"/></w>)";
    memoryFiles()["xml/cycle_task.xml"] =
        R"(<t><Theme Theme="11" Max_Lv="9"><Task Id="1" Type="14" Progress="5"/></Theme><Theme Theme="21" Max_Lv="9"><Task Id="7" Type="14" Progress="5"/></Theme><Theme Theme="22" Min_Lv="10" Max_Lv="19"><Task Id="8" Type="14" Progress="5"/></Theme></t>)";
    auto& week = WeekCycleActivityManager::singleton();
    memoryFiles()[CClientBuildingConfigManager::file] =
        "<r><item build_Type='1'><info level='1'/></item></r>";
    CBuildingDataManager::singleton();
    // Sets the castle's level and returns the Id of the week's first task, or 0 if there is none,
    // which shows the theme that was chosen.
    const auto growTo = [&](int16_t level) {
        server.push(CMSG_BUILDING_INFO{.buildings = {{.position = 1, .kind = 1, .level = level}}});
        run();
        return week.getTasks().empty() ? 0 : week.getTasks()[0].row->Id;
    };
    const int64_t monday = (server.now() / kDaySec - 1) * kDaySec; // today is a Tuesday
    tellServerBegan(monday - 5 * kDaySec + 12 * kHourSec);         // on the Wednesday before
    // Week 1 is told as just over, from Friday to Monday. The manager has to work out the
    // following one from the tables.
    server.push(CMSG_SYNC_WEEK_CYCLE_ACTION{
        .cycleId = 1, .beginTime = monday - 3 * kDaySec, .endTime = monday, .themeId = 11});
    server.push(CMSG_TIME_REFRESH{.refreshType = 2});
    run();
    // Four days after Monday is this week's Friday, when the second row has its turn.
    EXPECT_EQ(week.getRound().begin, monday + 4 * kDaySec);
    ASSERT_EQ(week.getTasks().size(), 1u);
    // Before the week begins its tasks follow the castle: level 9 still fits theme 21 with task 7,
    // and level 10 moves to theme 22 with task 8.
    EXPECT_EQ(growTo(9), 7);
    EXPECT_EQ(growTo(10), 8);
    // Were this deed kept, the task would be ready as soon as the week starts.
    tellDeed(14, 0, 5); // nothing counts before it begins
    EXPECT_EQ(week.GetTatalCanClaimCount(), 0);
    // Leads from Tuesday evening to Saturday evening, well inside the three days from Friday.
    run(4 * kDaySec);
    server.push(CMSG_TIME_REFRESH{.refreshType = 2});
    run();
    // Level 20 is above the theme's limit of 19, yet the tasks must not change or vanish while the
    // player is working on them.
    EXPECT_EQ(growTo(20), 8); // the tasks of the week that runs stay
    tellDeed(14, 0, 5);
    EXPECT_EQ(week.GetTatalCanClaimCount(), 1);
}

TEST_F(ListedEvents, BoxesStandInTheOrderOfTheirMarksHoweverTheTableLists)
{
    // The higher mark is listed first and has the lower ID, so neither the table's order nor the
    // ID gives the right result; the boxes must be sorted by mark.
    memoryFiles()["xml/operation_mark.xml"] =
        R"(<t><Type ID="2"><Box ID="1" MarkAward="500" MarkReward="1,1"/><Box ID="2" MarkAward="100" MarkReward="1,1"/></Type></t>)";
    const auto boxes = COperationActivityManager::singleton().getMarkAwardInfo(2).all();
    ASSERT_EQ(boxes.size(), 2u);
    EXPECT_EQ(std::pair(boxes[0].mark, boxes[1].mark), std::pair(int64_t(100), int64_t(500)));
}

TEST_F(ListedEvents, PointsOnTheMapGoToThePlayerHisLeagueOrBoth)
{
    using Side = COperationActivityManager::Side;
    memoryFiles()["xml/operation_action.xml"] =
        R"(<a><Action ID="2" ActivityID="601" PointType="1;2;3"/></a>)";
    // Type says whose points a kind gives: 1 the league's, 2 the player's, 3 both. Kind 4 is not
    // among the action's PointType and must not appear.
    memoryFiles()["xml/operation_point.xml"] =
        R"(<k><Kind PointType="1" Type="3"/><Kind PointType="2" Type="2"/><Kind PointType="3" Type="1"/><Kind PointType="4" Type="3"/></k>)";
    auto& operations = COperationActivityManager::singleton();
    server.push(CMSG_SYNC_OPERATION_ACTION_CONFIG{.actions = {{2, server.now() - 1, server.now() + 100}}});
    server.push(CMSG_SYNC_OPERATION_ACTION{
        .actionType = 2, .pointScores = {{1, 10}, {3, 30}}, .ownPointScores = {{1, 4}, {2, 5}}});
    run();
    // Packs values and kinds into one number, so that a wrong kind shows as well as a wrong value.
    const auto sum = [&](Side side) {
        int64_t all = 0;
        for (const auto& point : operations.getPoints(2, side))
            all += point.value * 100 + point.kind;
        return all;
    };
    // The league has kinds 1 and 3: 1001 + 3003 = 4004. The player has kinds 1 and 2: 401 + 502 =
    // 903.
    EXPECT_EQ(sum(Side::League), 4004);
    EXPECT_EQ(sum(Side::Player), 903);
    // The own score adds the player's plain values, 4 + 5.
    EXPECT_EQ(operations.getOwnScore(2), 9);
}

TEST_F(ListedEvents, AnAgePaysCastlesThatAreHighEnough)
{
    memoryFiles()["xml/era.xml"] =
        R"(<c><Chapter ChapterID="1"><Step ID="601" Reward="5,1"/><Step ID="602" Reward="6,1" CityLv="9"/></Chapter></c>)";
    memoryFiles()[CClientBuildingConfigManager::file] =
        "<r><item build_Type='1'><info level='1'/></item></r>";
    auto& eras = CConquestEraManager::singleton();
    // Step 601 asks for no castle level and can be taken at once. Step 602 needs level 9.
    EXPECT_TRUE(eras.isHaveCanGetRewardTip());
    server.push(CMSG_CONQUEST_ERA_REWARD_RETURN{.eraId = 1, .rewardId = 601});
    run();
    EXPECT_FALSE(eras.isHaveCanGetRewardTip());
    // Nothing to take now is not the same as everything taken: step 602 still waits for a higher
    // castle.
    EXPECT_FALSE(eras.isGetAllReward());
    bool isReady = false; // as an open screen hears it
    // The question is put inside the signal, so the new level must already be known when changed
    // fires; otherwise an open screen would draw the old state.
    listen(eras.changed, [&] { isReady = eras.isHaveCanGetRewardTip(); });
    server.push(CMSG_UPDATE_BUILDING{.building = {.position = 1, .kind = 1, .level = 9}});
    run();
    EXPECT_TRUE(isReady);
}

/*
 * Checks two pieces of plain calculation: which phase of which round an event is in at a given
 * second, and how far a row of rewards has been reached. EventTimes::at is fed fixed times, so no
 * clock or server is involved. RewardSteps is given a value and a mask of taken rewards first,
 * then its steps one by one, and is asked for states, the next step and the filling of the bar.
 * Ids count from 1, so id n belongs to bit n - 1 of the mask.
 */
#include "Logic/Activity/EventTimes.h"

#include "Logic/Activity/RewardSteps.h"

#include <gtest/gtest.h>

// Ends are exclusive: an event from 100 to 200 runs at 199 and is over at 200. changesAt is the
// next second at which the phase differs, and 0 if none will come.
TEST(EventTimes, TellWhatIsSeenAndWhenThatChanges)
{
    const EventTimes once{.begin = 100, .end = 200, .beforeSec = 10, .afterSec = 20};
    // A round and its pause make 80 seconds, so rounds begin at 100, 180, 260 and so on, and
    // number 5 begins at 100 + 5 * 80 = 500. Without an end they go on.
    const EventTimes weekly{.begin = 100, .roundSec = 50, .pauseSec = 30, .beforeSec = 10};
    // The third round would begin at 260, which is the end itself, so the second is the last.
    const EventTimes twice{.begin = 100, .end = 260, .roundSec = 50, .pauseSec = 30};
    // Collecting would last until 150 + 60 = 210, but the next round begins at 180 and takes
    // precedence.
    const EventTimes dense{.begin = 100, .roundSec = 50, .pauseSec = 30, .afterSec = 60};
    // The second round would run until 230 and is cut off at 200.
    const EventTimes cut{.begin = 100, .end = 200, .roundSec = 50, .pauseSec = 30};
    using enum EventPhase;
    const struct {
        const char* name;
        EventTimes times;
        int64_t now;
        EventPhase phase;
        // Between rounds, number and begin already speak of the coming round. After the last one
        // they stay with it, as at 240 for "twice". Times that make no sense give zeros, even
        // INT64_MIN, whose distance from now does not fit into 64 bits.
        int64_t number, begin, changesAt;
    } cases[] = {
        {"long before", once, 50, Hidden, 0, 100, 90},
        {"announced", once, 90, Announced, 0, 100, 100},
        {"its first second", once, 100, Running, 0, 100, 200},
        {"its last second", once, 199, Running, 0, 100, 200},
        {"over, to collect", once, 200, Over, 0, 100, 220},
        {"gone for good", once, 220, Hidden, 0, 100, 0},
        {"between two rounds", weekly, 155, Hidden, 1, 180, 170},
        {"a later round is announced", weekly, 175, Announced, 1, 180, 180},
        {"a later round", weekly, 500, Running, 5, 500, 550},
        {"the last round", twice, 185, Running, 1, 180, 230},
        {"no round after the end", twice, 240, Hidden, 1, 180, 0},
        {"over, until the next round", dense, 155, Over, 0, 100, 180},
        {"the next round comes first", dense, 185, Running, 1, 180, 230},
        {"the end cuts a round short", cut, 185, Running, 1, 180, 200},
        {"and nothing follows", cut, 200, Hidden, 1, 180, 0},
        {"the server has told nothing", {}, 100, Hidden, 0, 0, 0},
        {"ends before it begins", {.begin = 100, .end = 90}, 95, Hidden, 0, 0, 0},
        {"began before all time", {.begin = INT64_MIN, .roundSec = 1}, 100, Hidden, 0, 0, 0},
    };
    for (const auto& c : cases) {
        const auto round = c.times.at(c.now);
        EXPECT_EQ(round.phase, c.phase) << c.name;
        EXPECT_EQ(round.number, c.number) << c.name;
        EXPECT_EQ(round.begin, c.begin) << c.name;
        EXPECT_EQ(round.changesAt, c.changesAt) << c.name;
    }
}

// Each step takes an equal third of the bar, however far apart the marks are. A value of 150 fills
// two thirds and 50 of the 900 between 100 and 1000, about 68.5 percent.
TEST(RewardSteps, AreReadyOnceAndStandAtEqualDistancesOnTheBar)
{
    RewardSteps steps(150, 0b001);
    for (const int mark : {50, 100, 1000})
        steps.add(mark, std::vector<NumberValue>{{10001, 1}});
    EXPECT_EQ(steps.countReady(), 1); // the second; the first is taken, the third far away
    EXPECT_EQ(steps.next()->mark, 100);
    EXPECT_NEAR(steps.percent(), 100 * (2 + 50 / 900.f) / 3, 0.01);
}

// Without a given id a step is numbered in the order of adding, before sorting. Mark 50 is added
// last and becomes id 3, which is why bit 2 marks it as taken.
TEST(RewardSteps, StandAsTheirMarksDoWhateverTheTablesOrder)
{
    RewardSteps steps(150, 0b100);
    for (const int mark : {1000, 100, 50})
        steps.add(mark, std::vector<NumberValue>{{10001, 1}});
    EXPECT_EQ(steps.next()->mark, 100);
    EXPECT_NEAR(steps.percent(), 100 * (2 + 50 / 900.f) / 3, 0.01);
    EXPECT_EQ(steps.all().front().id, 3) << "the lowest one, which the server counts as the third";
}

TEST(RewardSteps, AreKnownByTheirIds)
{
    RewardSteps steps(100, 0b10000);
    for (const int id : {7, 5, 2})
        steps.add(id, id * 10, std::vector<NumberValue>());
    EXPECT_EQ(steps.find(5)->state, RewardStep::Taken);
    EXPECT_TRUE(steps.isReady(7));
    EXPECT_FALSE(steps.isReady(1)) << "there is none";
}

// Two steps at 100, and a first one at 0, leave no distance to divide by. They must count as full
// steps.
TEST(RewardSteps, FillTheBarThoughTwoHaveTheSameMark)
{
    RewardSteps steps(100);
    for (const int mark : {0, 100, 100})
        steps.add(mark, std::vector<NumberValue>());
    EXPECT_EQ(steps.percent(), 100);
}

// The mask has 64 bits, for ids 1 to 64. The other two ids have no bit that could record them as
// taken, so they are never ready.
TEST(RewardSteps, AreNotOfferedWhereNobodyCanAskForThem)
{
    RewardSteps steps(100);
    for (const int id : {0, 1, 65}) // the server has a bit for the second only
        steps.add(id, 10, std::vector<NumberValue>());
    EXPECT_EQ(steps.countReady(), 1);
    EXPECT_TRUE(steps.isReady(1));
}

TEST(RewardSteps, AreKnownToBeTakenOnALongWayToo)
{
    constexpr int kLast = 40;
    // Bit 39 lies beyond a 32-bit mask. The 1 is widened before the shift, since shifting an int
    // that far is undefined.
    RewardSteps steps(kLast, uint64_t(1) << (kLast - 1));
    for (int mark = 1; mark <= kLast; ++mark)
        steps.add(mark, std::vector<NumberValue>{{10001, 1}});
    EXPECT_EQ(steps.countReady(), kLast - 1);
    EXPECT_EQ(steps.all().back().state, RewardStep::Taken);
}

/*
 * Checks the order in which one pass of the shared runner calls user events, host events, delayed
 * calls and registered runners, and what becomes of changes made during the pass. Callbacks from
 * say() append a word to one string; pass() runs the runner once and takes that string away. The
 * runner is a singleton, so the fixture ends all singletons after each test.
 */
#include "App/CContinualRunner.h"

#include <gtest/gtest.h>

#include <memory>

namespace {
class ContinualRunner : public testing::Test {
protected:
    ~ContinualRunner() override { Singles::endAll(); }
    CContinualRunner::Function say(const std::string& word)
    {
        return [this, word] { said += word + ' '; };
    }
    std::string pass()
    {
        runner.run();
        return std::exchange(said, {});
    }
    CContinualRunner& runner = CContinualRunner::singleton();
    std::string said;
    int hosts[3] = {};
};
} // namespace

TEST_F(ContinualRunner, RunsByPriorityThenInTheOrderOfPosting)
{
    runner.PostHostEvent(&hosts[1], say("replaced"));
    // A host has one pending event at most, so this one takes the place of "replaced".
    runner.PostHostEvent(&hosts[1], say("host1"));
    runner.PostHostEvent(&hosts[0], say("host0"));
    runner.PostUserEvent(say("a"));
    runner.PostUserEvent(say("b"));
    runner.PostUserEvent(say("first"), eEventPriority::First);
    EXPECT_EQ(pass(), "first a b host0 host1 ");
    EXPECT_EQ(pass(), "");
}

TEST_F(ContinualRunner, WhatAPassPostsWaitsForTheNext)
{
    runner.PostUserEvent([&] {
        runner.PostUserEvent(say("event"));
        runner.DelayFrameCall(say("delayed"), 2);
    });
    runner.DelayFrameCall([&] { runner.DelayFrameCall(say("inner"), 1); }, 0);
    // Delayed calls that fall due together run in the order of posting: "second" was posted before
    // the pass, "delayed" and "inner" during it.
    runner.DelayFrameCall(say("second"), 2);
    EXPECT_EQ(pass(), "");
    EXPECT_EQ(pass(), "event second delayed inner ");
}

TEST_F(ContinualRunner, AHostThatIsGoneIsNotCalledInTheSamePass)
{
    runner.PostUserEvent([&] { runner.RemoveHostEvent(&hosts[0]); });
    runner.PostHostEvent(&hosts[0], say("gone"));
    runner.PostHostEvent(&hosts[1], [&] { runner.RemoveHostEvent(&hosts[2]); });
    runner.PostHostEvent(&hosts[2], say("gone"));
    EXPECT_EQ(pass(), "");
}

TEST_F(ContinualRunner, RunnersMayComeAndGoDuringAPass)
{
    struct Runner : IContinualRunner {
        std::function<void()> function;
        void continualRun() override { function(); }
    };
    auto first = std::make_unique<Runner>(), second = std::make_unique<Runner>();
    second->function = say("second");
    first->function = [&] {
        say("first")();
        runner.RegisterRunner(second.get());
    };
    runner.RegisterRunner(first.get());
    // Registering the same runner twice still gives one call per pass.
    runner.RegisterRunner(first.get());
    EXPECT_EQ(pass(), "first ");
    EXPECT_EQ(pass(), "first second ");
    // Destroying a registered runner in the middle of a pass must also keep the pass from calling
    // it.
    first->function = [&] { second.reset(); };
    EXPECT_EQ(pass(), "");
}

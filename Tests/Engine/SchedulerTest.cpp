/*
 * Checks when the scheduler runs the functions it was given, in which order, and what happens when
 * they schedule, pause or end calls while a frame is under way. The fixture's tell() makes
 * functions that append a word to a shared story, so the story after some frames shows the order
 * of the calls. A frame runs posted work first, then updates by rising priority, then keyed calls.
 * The last test covers the main thread's sleep and what wakes it.
 */
#include "Engine/App/Scheduler.h"

#include "Engine/App/MainThread.h"
#include "Tests/Engine/EngineTest.h"

#include <chrono>
#include <thread>

class SchedulerTest : public EngineTest {
protected:
    Scheduler& scheduler = Scheduler::singleton();
    std::string story;
    // Captures just the pointer, so the word must outlive the scheduled function, as a literal
    // does.
    std::function<void(float)> tell(const char* word)
    {
        return [this, word](float) { story += word; };
    }
};

TEST_F(SchedulerTest, PostedWorkThenUpdatesByPriorityThenKeyedCalls)
{
    // Owners are told apart by address alone; the values are not used.
    const int owners[4]{};
    scheduler.schedule(&owners[0], "key", {}, tell("call "));
    scheduler.scheduleUpdate(&owners[1], 0, tell("game "));
    scheduler.scheduleUpdate(&owners[2], -1, tell("stage "));
    scheduler.scheduleUpdate(&owners[3], Scheduler::kSystemPriority, tell("system "));
    MainThread::post([this] {
        story += "posted ";
        // Posted while posted work is running, so it waits for the next frame instead of
        // prolonging this one.
        MainThread::post([this] { story += "later "; });
    });
    frame();
    EXPECT_EQ(story, "posted system stage game call ");
    story.clear();
    frame();
    EXPECT_EQ(story, "later system stage game call ");
}

TEST_F(SchedulerTest, CallsComeWhenTheyAreDue)
{
    // The first frame after scheduling counts as second 0, whatever its length. The repeat value
    // counts the calls after the first: an interval of 2 with a repeat of 1 gives two calls, at
    // seconds 2 and 4. Without a repeat the calls go on.
    const struct {
        const char* name;
        Scheduler::Times times;
        const char* calls; // at seconds 0 to 6
    } cases[] = {
        {"every frame", {}, "1111111"},
        {"once, next frame", {.repeat = 0}, "1000000"},
        {"once, after two seconds", {.repeat = 0, .delay = 2}, "0010000"},
        {"every second one", {.interval = 2}, "0010101"},
        {"twice, with a pause between", {.interval = 2, .repeat = 1}, "0010100"},
        {"once, whatever the interval", {.interval = 2, .repeat = 0}, "1000000"},
        {"twice, after a delay", {.interval = 1, .repeat = 1, .delay = 3}, "0001100"},
        {"twice a frame", {.interval = 0.5f}, "0222222"},
        {"paused", {.paused = true}, "0000000"},
    };
    for (const auto& c : cases) {
        std::string calls;
        int count = 0;
        scheduler.schedule(this, c.name, c.times, [&](float) { ++count; });
        for (int i = 0; i < 7; ++i) {
            frame(1);
            calls += std::to_string(std::exchange(count, 0));
        }
        EXPECT_EQ(calls, c.calls) << c.name;
        // The cases share one owner, so an endless call would otherwise run on into the next case.
        scheduler.unscheduleAll(this);
    }
}

TEST_F(SchedulerTest, WhatOnlyAnEndedCallHeldMayEndCallsOfItsOwn)
{
    const int owners[2]{};
    // The deleter calls back into the scheduler. Once the function below is the sole holder, this
    // happens while the scheduler discards that ended call, and the other owner's "tick" must come
    // through unharmed.
    std::shared_ptr<void> held(this, [this](void* node) { scheduler.unscheduleAll(node); });
    scheduler.schedule(&owners[0], "last", {.repeat = 0}, [held = std::move(held)](float) {});
    scheduler.schedule(&owners[1], "tick", {}, tell("tick "));
    frame();
    frame();
    EXPECT_EQ(story, "tick tick ");
}

TEST_F(SchedulerTest, WhatAFrameSchedulesWaitsForTheNextOne)
{
    const int owner = 0;
    scheduler.scheduleUpdate(&owner, 0, [this, &owner](float) {
        story += "update ";
        scheduler.schedule(this, "close", {.repeat = 0}, tell("close "));
        scheduler.unscheduleUpdate(&owner);
    });
    frame();
    EXPECT_EQ(story, "update ");
    frame();
    EXPECT_EQ(story, "update close ");
    scheduler.schedule(this, "tick", {.interval = 1}, [this](float) {
        story += "tick ";
        scheduler.setPaused(this, "tick", true);
    });
    frame();
    // Five intervals are due at once, but the first call pauses its own key, so the other four
    // must not follow.
    frame(5);
    EXPECT_EQ(story, "update close tick ") << "it is late but paused";
}

TEST_F(SchedulerTest, ANodesCallsSleepWithIt)
{
    auto node = make<Node>();
    node->schedule("key", tell("x"));
    frame();
    EXPECT_EQ(story, "");
    scene->addChild(node);
    frame();
    node->setVisible(false); // count-downs under a full screen go on
    frame();
    EXPECT_EQ(story, "xx");
    node->removeFromParent();
    scene->addChild(node);
    frame();
    EXPECT_EQ(story, "xx") << "removing for good ends them";
}

TEST_F(SchedulerTest, ACallMayEndItselfAndOthers)
{
    scheduler.schedule(this, "a", {}, [this](float) {
        story += "a";
        // Ends the running call as well as "b", which is due in this same frame. The function goes
        // on to use its captures, so it must stay alive until it returns.
        scheduler.unscheduleAll(this);
        scheduler.schedule(this, "c", {.repeat = 0}, tell("c"));
    });
    scheduler.schedule(this, "b", {}, tell("b"));
    frame();
    EXPECT_EQ(story, "a");
    frame();
    frame();
    EXPECT_EQ(story, "ac");
}

TEST_F(SchedulerTest, AnAnswerWakesTheFrameLoopOnce)
{
    using namespace std::chrono;
    const auto sleep = [](milliseconds most) {
        const auto begin = steady_clock::now();
        MainThread::sleepUntil(begin + most);
        return steady_clock::now() - begin >= most;
    };
    // A wake that comes early is kept, so the next sleep returns at once; that sleep uses it up,
    // and the one after lasts its full time.
    MainThread::wake(); // before the loop sleeps
    EXPECT_FALSE(sleep(hours(1)));
    EXPECT_TRUE(sleep(milliseconds(1)));
    // The wake may come before or during the sleep, and either way it has to end it.
    std::thread answer(MainThread::wake);
    EXPECT_FALSE(sleep(hours(1)));
    answer.join();
}

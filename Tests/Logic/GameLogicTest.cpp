/*
 * Plays the game against a pretended server. A test pushes messages or calls the logic directly,
 * lets frames pass with run(), and then compares counters, or a log that its listeners wrote, with
 * what is expected. Listeners, loader, waiting indicators and questions are singletons that
 * outlive a single test, so a test that hangs itself into one by hand, or swaps the clock, has to
 * undo that before it ends.
 */
#include "Logic/Bag/ItemManager.h"
#include "Logic/CGameLoad.h"
#include "Logic/CLoadingManager.h"
#include "Logic/Tip.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Tests/Logic/Road.h"

using GameLogic = Road;

TEST_F(GameLogic, HandlesTenMessagesAFrame)
{
    int handled = 0;
    // The listener is filed under this and refers to a local counter, so it has to be unregistered
    // before the test body ends.
    MessageSubject::singleton().registerListener<CMSG_TIME_REFRESH>(this, [&](auto&) { ++handled; });
    for (int i = 0; i < 25; ++i)
        server.push(CMSG_TIME_REFRESH{});
    // While the run state is off the messages stay queued and none is lost. Of the 25, the first
    // frame afterwards takes 10, and the other 15 need at least two more.
    game.setMsgRunState(false);
    run();
    EXPECT_EQ(handled, 0);
    game.setMsgRunState(true);
    run();
    EXPECT_EQ(handled, 10);
    run(0.1);
    EXPECT_EQ(handled, 25);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(GameLogic, RunnersMayLeaveWhileTheyRun)
{
    std::string log;
    // The runner named 'a' leaves in the middle of its own run(), so the set of runners changes
    // while a frame is going through it.
    struct Runner : ILogicRunner {
        std::string& log;
        char name;
        Runner(std::string& l, char n) : log(l), name(n) {}
        void run() override
        {
            log += name;
            if (name == 'a') exit();
        }
        void onEnter() override { log += '+'; }
        void onExit() override { log += '-'; }
    } a(log, 'a'), b(log, 'b');
    a.enter();
    a.enter();
    b.enter();
    run();
    run();
    a.exit();
    b.exit();
    // Entering twice counts once, so a and b give "++". The first frame gives "a-b", as a leaves
    // at once and b still gets its turn, and the second gives "b". Leaving again does nothing for
    // a, which is out already, and b ends with "-".
    EXPECT_EQ(log, "++a-bb-");
}

TEST_F(GameLogic, StatesFollowTheirRules)
{
    EXPECT_FALSE(game.SetGameState(E_Game_State::None));
    EXPECT_FALSE(game.SetGameState(E_Game_State::Login)); // the present one
    EXPECT_TRUE(game.SetGameState(E_Game_State::InGame));
    EXPECT_TRUE(game.isActiveState());
    // The question that this raises makes the state inactive until it is answered.
    game.errorLongTouchConfirm();
    EXPECT_FALSE(game.isActiveState());
    answer(0);
    EXPECT_TRUE(game.isActiveState());
}

TEST_F(GameLogic, LoadingWaitsForTheNetworkAndTheServer)
{
    // This handler swallows the request, so the login stays at the user info and only the count of
    // silent frames can end it.
    server.once<CMSG_USERINFO_REQUEST>([](auto&) {});
    login();
    EXPECT_EQ(game.getLoginState(), E_LoginState_UserInfo);
    run(40); // 450 frames without a message
    EXPECT_EQ(question(), "login_error_tip_13");

    game.reloadGame();
    // Here the network goes at the very moment of the request. A shorter limit then holds, and the
    // player reads another text than for a silent server.
    server.once<CMSG_USERINFO_REQUEST>([&](auto&) { hasNetwork = false; });
    login();
    run(15); // 180 frames
    EXPECT_EQ(question(), "login_error_tip_16");
}

TEST_F(GameLogic, LoadingDoesAsMuchAsAFrameHasTimeFor)
{
    // They are static so that the clock below can use them without a capture. Starting from the
    // real time keeps the clock from jumping back.
    static int64_t s_now, s_lookMs; // each look at the clock takes so long
    s_now = wallClockMs();
    const auto clock = std::exchange(wallClockMs, [] { return s_now += s_lookMs; });
    const auto framesToLoad = [&](int64_t lookMs) {
        s_lookMs = lookMs;
        percents.clear();
        auto& loader = CGameLoad::singleton();
        loader.enter();
        int frames = 0;
        for (; percents.empty() || percents.back() < 60; ++frames)
            loader.run();
        loader.exit();
        // The last frame may report steps beyond 60, so only the first seven are compared.
        percents.resize(7);
        EXPECT_EQ(percents, (std::vector{25, 29, 34, 41, 44, 56, 60}));
        return frames;
    };
    // A clock that stands still never uses up a frame's time, so one frame does all the steps. At
    // 8 ms a look the same steps spread over more than 30 frames.
    EXPECT_EQ(framesToLoad(0), 1);
    EXPECT_GT(framesToLoad(8), 30);
    wallClockMs = clock;
}

TEST_F(GameLogic, LoadStepsAreRegisteredOnce)
{
    auto& loader = CGameLoad::singleton();
    loader.reset();
    int calls = 0;
    // Both registrations below are refused: the place 2 is taken and 7 does not exist. The login
    // then goes through the whole loading without calling this once.
    const auto count = [&](int&) { return ++calls > 0; };
    loader.registerLoad(2, count, 0, 0); // keeps what it has
    loader.registerLoad(7, count, 0, 0); // beyond the last
    login();
    EXPECT_TRUE(game.isGameState());
    EXPECT_EQ(calls, 0);
}

TEST_F(GameLogic, ANewDayEmptiesTheDailyCounters)
{
    std::vector<int> refreshed;
    listen(game.timeRefreshed, [&](int kind) { refreshed.push_back(kind); });
    // Only the refresh of type 2 empties this counter, while listeners hear of both types.
    GetMainPlayer()->setExtraAttr(71, 3);
    server.push(CMSG_TIME_REFRESH{.refreshType = 1});
    run();
    EXPECT_EQ(GetMainPlayer()->getExtraAttr(71), 3);
    server.push(CMSG_TIME_REFRESH{.refreshType = 2});
    run();
    EXPECT_EQ(GetMainPlayer()->getExtraAttr(71), 0);
    EXPECT_EQ(refreshed, (std::vector{1, 2}));
}

// Waiting indicators

TEST_F(GameLogic, WaitingEndsWithItsMessage)
{
    auto& waiting = CLoadingManager::singleton();
    std::string log;
    listen(waiting.globalLoading, [&](bool on) { log += on ? "G" : "g"; });
    listen(waiting.loadingBegan, [&](Node&) { log += '+'; });
    listen(waiting.loadingEnded, [&](Node&) { log += '-'; });
    const auto one = make<Node>(), two = make<Node>();
    // The number 3457 belongs to CMSG_TIME_REFRESH, so the keep-alive message ends nothing. The
    // refresh ends the waiting of both nodes and then the global one, which gives "--g".
    waiting.setGlobalLoading(3457);
    waiting.addListener(one.get(), 3457);
    waiting.addListener(two.get(), 3457);
    waiting.addListener(two.get(), 12); // still waits for the first
    waiting.addListener(one.get(), 3457);
    waiting.addListener(nullptr, 3457);
    server.push(CMSG_KEEPLIVE{});
    run();
    EXPECT_EQ(log, "G+++");
    server.push(CMSG_TIME_REFRESH{});
    run(0.1);
    EXPECT_EQ(log, "G+++--g");
    waiting.addListener(one.get(), 5);
    // A reload ends what still waits, as its answer will not come: the global indicator is told
    // first, then the node.
    GameReloadManager::singleton().doReloaded();
    EXPECT_EQ(log, "G+++--g+g-");
    log.clear();
    // With a patience given, the indicator goes out by itself. It still stands after 7 seconds and
    // is gone after 9.
    waiting.setGlobalLoading(3457, CLoadingManager::kPatienceMs);
    run(7);
    EXPECT_EQ(log, "G");
    run(2); // the answer was lost
    EXPECT_EQ(log, "Gg");
}

// A server that sends nonsense

TEST_F(GameLogic, NumbersThatNoGameKnowsBreakNoSum)
{
    login();
    const int64_t now = SSTimer::getServerTime();
    SRewards came;
    listen(ItemManager::singleton().rewardsCame, [&](const SRewards& rewards) { came = rewards; });
    for (const int64_t value : {INT64_MIN, INT64_MAX}) {
        SCOPED_TRACE(value);
        server.push(CMSG_KEEP_LIVE_TEST{.clientTimeMs = uint64_t(value)});
        server.push(CMSG_SYN_SERVER_TIME{.clientTimeMs = uint64_t(value), .serverTime = value});
        // Gold is first sent to the opposite end of the range, so the next change spans all of it.
        // The difference between INT64_MAX and INT64_MIN does not fit into 64 bits.
        server.push(CMSG_SYN_ATTRIBUTE_CHANGE{
            .attributeNumber = kAttrGold, .value = value < 0 ? INT64_MAX : INT64_MIN});
        server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrGold, .value = value});
        CMSG_REWARD_BOX box;
        box.rewards.push_back({value < 0 ? INT32_MIN : INT32_MAX, value < 0 ? INT32_MIN : INT32_MAX});
        server.push(box);
        CMSG_ITEM_USE_RESULT used;
        // Three rewards of one kind are joined into a single entry. Their sum would leave the
        // range, so the test looks at the sign alone.
        for (int i = 0; i < 3; ++i)
            used.rewards.push_back({7, 1, value});
        server.push(used);
        run(0.1);
        EXPECT_NEAR(SSTimer::getServerTime(), now, 1);
        ASSERT_EQ(came.rewards.size(), 1u);
        EXPECT_EQ(came.rewards[0].count > 0, value > 0) << came.rewards[0].count;
        EXPECT_EQ(GetMainPlayer()->getValue(kAttrGold) > 0, value > 0);
        server.push(CMSG_ATTRIBUTE_INFO{.gold = value, .serverTime = value});
        run(0.1);
        EXPECT_NEAR(SSTimer::getServerTime(), now, 1);
    }
}

TEST_F(GameLogic, OnlySoManyQuestionsStandOpen)
{
    int closed = 0;
    const auto blocking = askPlayer({.textId = "must be answered", .blocks = true});
    for (int i = 0; i < 2000; ++i)
        askPlayer({.textId = "more", .answered = [&](int) { ++closed; }});
    const auto& questions = Questions::singleton();
    EXPECT_LE(questions.getOpen().size(), 20u);
    // The blocking question has no callback, so the sum comes to 2001 only if it is still open and
    // each of the other 2000 is either open or was told of its end.
    EXPECT_EQ(closed + questions.getOpen().size(), 2001u) << "each hears of its end";
    EXPECT_TRUE(questions.find(blocking));
}

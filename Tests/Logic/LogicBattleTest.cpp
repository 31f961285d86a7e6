#include "Logic/Battle/LogicBattle.h"

#include "Engine/Core/Files.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/BattleTroops.h"
#include "Logic/Activity/Wars/CWorldBossActivityManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Battle/PVEManager.h"
#include "Logic/CLoadingManager.h"
#include "Logic/Tip.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "Tests/Directories.h"
#include "Tests/Logic/Road.h"

namespace {

class LogicBattleTest : public World {
protected:
    LogicBattleTest()
    {
        Files::singleton().setResourceRoots({kSampleDir, kSampleDir + "resource/"});
        listen(logic.troopsAsked, [](auto& start) { start({1, 2, 3}, {{1, 300}, {2, 300}, {3, 300}}); });
        listen(logic.resultCame, [this](auto& came) { results.push_back(came); });
        listen(logic.left, [this](auto&) { ++left; });
        listen(Tips::singleton().shown, [this](const STip& tip) { tips += tip.textId + ' '; });
        PVEManager::singleton();
        CWorldBossActivityManager::singleton();
        enter();
    }
    template <class... A, class F>
    void listen(Signal<A...>& signal, F function)
    {
        listening.push_back(signal.connect(function));
    }
    void fight()
    {
        logic.getStage()->battle.step();
        logic.getStage()->battle.order({.automatic = 1});
        for (int i = 0; i < 100'000 && logic.getState() == LogicBattle::State::Fighting; ++i)
            logic.letTimePass(1 / 60.f);
        run();
    }
    LogicBattle& logic = LogicBattle::singleton();
    std::vector<Connection> listening;
    std::vector<SBattleResult> results;
    std::string tips;
    int left = 0;
};

} // namespace

TEST_F(LogicBattleTest, WhoLetsThemFightAloneOnceDoesSoInTheNextBattle)
{
    for (const bool isFirst : {true, false}) {
        logic.preparePEVBattle(1, 1);
        run();
        if (isFirst) logic.setAutomatic(true);
        for (int i = 0; i < 3000 && logic.getState() == LogicBattle::State::Fighting; ++i)
            logic.letTimePass(1 / 60.f);
        run();
        ASSERT_FALSE(results.empty());
        EXPECT_TRUE(results.back().victory);
        logic.quitBattle();
    }
    EXPECT_EQ(results.size(), 2u);
}

TEST_F(LogicBattleTest, AStageIsWonAndRewardedOnce)
{
    int won = 0;
    for (const size_t rewards : {3, 0}) {
        logic.preparePEVBattle(1, 1, [&](int, int, int stars) { won += stars; });
        logic.preparePEVBattle(1, 2); // another goes on
        run();
        ASSERT_EQ(logic.getState(), LogicBattle::State::Fighting);
        EXPECT_EQ(logic.getSetup().section, 1);
        fight();
        ASSERT_FALSE(results.empty());
        EXPECT_TRUE(results.back().victory);
        EXPECT_EQ(results.back().stars, 3);
        EXPECT_EQ(results.back().rewards.size(), rewards);
        logic.quitBattle();
        EXPECT_EQ(logic.getState(), LogicBattle::State::Idle);
    }
    EXPECT_EQ(won, 6);
    EXPECT_EQ(left, 2);
    EXPECT_EQ(PVEManager::singleton().getStarNumByChapter(1, 1), 3);
}

TEST_F(LogicBattleTest, WithoutAnAnswerThePlayerStaysAtHome)
{
    server.once<CMSG_PVE_CHALLENGE_REQUEST>([](auto&) {});
    logic.preparePEVBattle(1, 1);
    EXPECT_FALSE(logic.isReady());
    run(16);
    EXPECT_TRUE(logic.isReady());
    EXPECT_FALSE(logic.getStage());
    server.push(CMSG_PVE_CHALLENGE_RETURN{}); // too late
    run();
    EXPECT_EQ(logic.getState(), LogicBattle::State::Idle);

    server.once<CMSG_PVE_CHALLENGE_REQUEST>([this](auto&) { // a hero whom nobody knows
        CMSG_PVE_CHALLENGE_RETURN m;
        m.troops.resize(1);
        m.troops[0].heroId = 999;
        m.troops[0].soldierId = 1001;
        m.troops[0].soldierCount = 5;
        server.push(m);
    });
    logic.preparePEVBattle(1, 1);
    run();
    EXPECT_EQ(logic.getState(), LogicBattle::State::Idle);
    EXPECT_EQ(tips, "battle_cannot_begin battle_cannot_begin ");
}

TEST_F(LogicBattleTest, TroopsStandInTheOrderOfTheChoice)
{
    server.once<CMSG_PVE_CHALLENGE_REQUEST>([this](auto& request) { // one is left out
        auto troops = enlist(server, request.troops);
        std::ranges::reverse(troops);
        troops.pop_back();
        troops[0].soldierCount = 200;
        server.push(CMSG_PVE_CHALLENGE_RETURN{.troops = troops});
    });
    logic.preparePEVBattle(1, 1);
    run();
    ASSERT_TRUE(logic.getStage());
    for (const auto& [id, soldiers] : {std::pair(1, 300), {2, 300}, {3, 200}}) {
        const auto& data = logic.getStage()->battle.objects.getBattleAttackableAgent(id)->getFightData();
        EXPECT_EQ(data.heroId, id);
        EXPECT_EQ(data.amount, soldiers);
    }
}

TEST_F(LogicBattleTest, ALostReportIsSentAgain)
{
    logic.preparePEVBattle(1, 1);
    run();
    server.once<CMSG_PVE_BATTLE_RESULE_REQUEST>([](auto&) {});
    fight();
    EXPECT_TRUE(results.empty());
    server.push(CMSG_SYNC_PVE_QUICK_LOGIN{.state = 0}); // the server has not got it
    run();
    run();
    EXPECT_EQ(results.size(), 1u);
    server.push(CMSG_SYNC_PVE_QUICK_LOGIN{.state = 1});
    run();
    EXPECT_EQ(results.size(), 1u);
}

TEST_F(LogicBattleTest, OnlyTheResultTellsWhatWasWon)
{
    constexpr int kChest = 10009;
    logic.preparePEVBattle(1, 1);
    run();
    server.once<CMSG_PVE_BATTLE_RESULE_REQUEST>([](auto&) {});
    fight();
    run(5);
    CGameLogic::singleton().userInfoComplete(); // a new login
    ItemManager::singleton().setPauseShowGetItemsTip(false);
    addItems(server, kChest, 1);
    run();
    EXPECT_EQ(tips, "");
    logic.quitBattle();
    addItems(server, kChest, 1);
    run(1);
    EXPECT_EQ(tips, "drop_tips_1 ");
}

TEST_F(LogicBattleTest, ALessonThatIsBrokenOffPausesNothing)
{
    logic.preparePEVBattle(1, 1);
    run();
    logic.pause(); // a story
    logic.pauseForLesson();
    CTutorialManager::singleton().rested();
    EXPECT_TRUE(logic.isPaused());
    logic.resume();
    EXPECT_FALSE(logic.isPaused());
}

TEST_F(LogicBattleTest, AStartAnewBreaksItOffAndThePlayerHearsOfIt)
{
    logic.preparePEVBattle(1, 1);
    run();
    logic.OnGameReloaded();
    EXPECT_FALSE(logic.getStage());
    EXPECT_EQ(tips, "");
    CGameLogic::singleton().loginLeft();
    CGameLogic::singleton().loginLeft();
    EXPECT_EQ(tips, "battle_broken_off ");
    logic.preparePEVBattle(1, 1);
    run();
    fight(); // to its result
    logic.OnGameReloaded();
    CGameLogic::singleton().loginLeft();
    EXPECT_EQ(tips, "battle_broken_off ");
}

TEST_F(LogicBattleTest, APauseIsAsLongAsItsLastReason)
{
    logic.preparePEVBattle(1, 1);
    run();
    const auto& battle = logic.getStage()->battle;
    logic.pause();
    logic.pause();
    logic.resume();
    logic.letTimePass(1);
    EXPECT_EQ(battle.getSteps(), 0);
    logic.resume();
    logic.resume(); // once too often
    logic.letTimePass(1);
    EXPECT_EQ(battle.getSteps(), 5); // a hitch is not made up for
    logic.updateCheckedTroop(1);
    EXPECT_TRUE(logic.attack(11));
    EXPECT_FALSE(logic.attack(2));
    logic.updateCheckedTroop(1);
    EXPECT_FALSE(logic.attack(11));
    logic.updateCheckedTroop(1);
    battle.objects.getBattleAttackableAgent(1)->forceKillAgent();
    EXPECT_FALSE(logic.attack(11)) << "by the fallen";
    logic.OnGameReloaded();
    EXPECT_FALSE(logic.getStage());
}

TEST_F(LogicBattleTest, WhenItHasEndedNobodyMovesAnyMore)
{
    bool isStill = false;
    listen(logic.paused, [&] { isStill = true; });
    listen(logic.resumed, [&] { isStill = false; });
    logic.preparePEVBattle(1, 1);
    run();
    logic.requestQuitBattle();
    EXPECT_TRUE(isStill);
    logic.pause();
    logic.resume(); // a story closes
    EXPECT_TRUE(isStill);
}

TEST_F(LogicBattleTest, TheReportCountsEveryLossOnce)
{
    CMSG_PVE_BATTLE_RESULE_REQUEST report;
    logic.preparePEVBattle(1, 7);
    run();
    server.once<CMSG_PVE_BATTLE_RESULE_REQUEST>([&](auto& m) { report = m; });
    fight();
    int lost[2] = {report.otherAttackers.lost, report.otherDefenders.lost};
    int hurt[2] = {report.otherAttackers.damage, report.otherDefenders.damage};
    for (const auto& row : report.attackers)
        lost[0] += row.lost, hurt[0] += row.damage;
    for (const auto& row : report.defenders)
        lost[1] += row.lost, hurt[1] += row.damage;
    EXPECT_EQ(report.stageId, 1007);
    EXPECT_GT(lost[0], 0);
    EXPECT_EQ(lost[0], hurt[1]);
    EXPECT_EQ(lost[1], hurt[0]);
}

TEST_F(LogicBattleTest, TheBossIsFoughtOnlyWhileARoundIsLongEnough)
{
    const struct {
        const char* name;
        int begunSec, lastsSec;
        LogicBattle::State state;
        std::string tip;
    } cases[] = {
        {"it runs", 60, 3600, LogicBattle::State::Asked, ""},
        {"it is nearly over", 3500, 3600, LogicBattle::State::Idle, "champion_war_event_warzone_info_2 "},
        {"it has ended", 3700, 3600, LogicBattle::State::Idle, "champion_war_event_warzone_info_3 "},
    };
    for (const auto& c : cases) {
        tips.clear();
        const int64_t now = SSTimer::getServerTime();
        server.push(CMSG_SYNC_WORLD_BOSS_ACTION_CONFIG{
            .firstRoundStart = now - c.begunSec,
            .eventEndTime = now + 86'400,
            .battleSeconds = c.lastsSec,
            .restSeconds = 600});
        run();
        logic.prepareMonsterBossBattle();
        EXPECT_EQ(logic.getState(), c.state) << c.name;
        EXPECT_EQ(tips, c.tip) << c.name;
        logic.OnGameReloaded();
    }
}

TEST_F(LogicBattleTest, WhatWasDoneToTheBossIsReportedAfterAStartAnew)
{
    const int64_t now = SSTimer::getServerTime();
    server.push(CMSG_SYNC_WORLD_BOSS_ACTION_CONFIG{
        .firstRoundStart = now - 60,
        .eventEndTime = now + 86'400,
        .battleSeconds = 3600,
        .restSeconds = 600});
    run();
    std::vector<int> reports;
    logic.prepareMonsterBossBattle();
    run();
    ASSERT_EQ(logic.getState(), LogicBattle::State::Fighting);
    logic.getStage()->battle.order({.automatic = 1});
    for (int i = 0; i < 20'000 && !logic.getStage()->battle.data.getHurt(); ++i)
        logic.letTimePass(1 / 60.f);
    const int64_t hurt = logic.getStage()->battle.data.getHurt();
    EXPECT_GT(hurt, 0);
    server.once<CMSG_WORLD_BOSS_BATTLE_RESULT_REQUEST>([&](auto& m) { reports.push_back(m.battleValue); });
    logic.OnGameReloaded();
    CGameLogic::singleton().loginLeft();
    CGameLogic::singleton().loginLeft();
    run();
    EXPECT_EQ(reports, std::vector<int>{int(hurt)}) << "once";
}

TEST_F(LogicBattleTest, AResultWithoutAnAnswerOutlastsAStartAnew)
{
    const struct {
        const char* name;
        bool isKnown;
        int reports;
    } cases[] = {{"the report was lost", false, 1}, {"its answer was lost", true, 0}};
    for (const auto& c : cases) {
        std::vector<int> stars;
        logic.preparePEVBattle(1, 1);
        run();
        server.once<CMSG_PVE_BATTLE_RESULE_REQUEST>([](auto&) {});
        fight();
        ASSERT_EQ(logic.getState(), LogicBattle::State::Reporting);
        logic.OnGameReloaded();
        auto& player = *GetMainPlayer();
        const auto himself = int64_t(player.getQoxID());
        player.changePlayer(himself + 1); // who has nothing to do with it
        server.push(CMSG_SYNC_PVE_QUICK_LOGIN{.state = 1});
        run();
        CGameLogic::singleton().loginLeft();
        logic.OnGameReloaded();
        player.changePlayer(himself);
        server.push(CMSG_SYNC_PVE_QUICK_LOGIN{.state = c.isKnown});
        run();
        server.once<CMSG_PVE_BATTLE_RESULE_REQUEST>([&](auto& m) { stars.push_back(m.stars); });
        auto& game = CGameLogic::singleton();
        const auto before = game.getGameState();
        game.SetGameState(E_Game_State::Entering);
        game.loginLeft();
        run();
        EXPECT_TRUE(stars.empty()) << "the login was broken off";
        game.SetGameState(before == E_Game_State::None ? E_Game_State::InGame : before);
        game.loginLeft();
        run();
        EXPECT_EQ(int(stars.size()), c.reports) << c.name;
        EXPECT_EQ(tips, "") << "nothing was broken off";
    }
}

class SilentServer : public Road {
protected:
    SilentServer() : logic(LogicBattle::singleton())
    {
        Files::singleton().setResourceRoots({kSampleDir, kSampleDir + "resource/"});
        listen(logic.troopsAsked, [](auto& start) { start({1, 2, 3}, {{1, 300}, {2, 300}, {3, 300}}); });
        listen(logic.resultCame, [this](auto& came) { won += came.victory; });
        login();
        logic.preparePEVBattle(1, 1);
        run(1);
    }
    void win()
    {
        logic.getStage()->battle.step();
        logic.getStage()->battle.order({.automatic = 1});
        while (logic.getState() == LogicBattle::State::Fighting)
            logic.letTimePass(1 / 60.f);
    }
    LogicBattle& logic;
    int won = 0;
};

TEST_F(SilentServer, AWinOutlastsALostReportAndALostAnswer)
{
    const struct {
        const char* name;
        bool hasCome;
    } cases[] = {{"the report", false}, {"the answer", true}};
    for (const auto& c : cases) {
        server.once<CMSG_PVE_BATTLE_RESULE_REQUEST>([&](auto&) { isBattleReported(server) = c.hasCome; });
        win();
        run(14);
        EXPECT_EQ(won, 0) << c.name;
        run(10);
        EXPECT_EQ(std::exchange(won, 0), 1) << c.name;
        logic.quitBattle();
        logic.preparePEVBattle(1, 1);
        run(1);
    }
}

TEST_F(SilentServer, WhoNeverAnswersIsNotWaitedForForEver)
{
    const uint16_t answer = CMSG_PVE_BATTLE_RESULE_RETURN{}.id;
    for (int i = 0; i < 2; ++i)
        server.once<CMSG_PVE_BATTLE_RESULE_REQUEST>([](auto&) {});
    win();
    EXPECT_TRUE(CLoadingManager::singleton().isGlobalMsgType(answer));
    run(60);
    EXPECT_EQ(logic.getState(), LogicBattle::State::Idle);
    EXPECT_EQ(std::ranges::count(tips, "battle_no_answer"), 1);
    EXPECT_FALSE(CLoadingManager::singleton().isGlobalMsgType(answer));
}

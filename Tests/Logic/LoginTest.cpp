#include "App/AuthManager.h"
#include "App/CSystemEnvironment.h"
#include "App/ConselManager.h"
#include "Base/DateTime.h"
#include "Logic/CLoadingManager.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Logic/Map/CWatchTowerManager.h"
#include "Logic/Pending.h"
#include "Net/Proven.h"
#include "Net/Taps.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/ServerNameMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Tests/Logic/Road.h"

using Login = Road;

TEST_F(Login, LeadsIntoTheGame)
{
    login();
    EXPECT_TRUE(game.isActiveState());
    EXPECT_EQ(game.getLoginState(), E_LoginState_Complete);
    EXPECT_TRUE(std::ranges::is_sorted(percents));
    EXPECT_EQ(percents.front(), 12);
    EXPECT_EQ(percents.back(), 100);
    EXPECT_EQ(std::ranges::count(percents, 44), 1); // once, or the bar would stay there
    EXPECT_EQ(GetMainPlayer()->getName(), "Merrit of Larkstead");
    EXPECT_EQ(GetMainPlayer()->getServerId(), 1);
    const std::string way = "CMSG_LOGIN 1 0 1001 \"key\" 0 2 0 0 1001\n"
                            "CMSG_ENTER_GAME_REQUEST 1 0 1001 \"local\" 1 1001\n"
                            "CMSG_USERINFO_REQUEST 1001 1 1001 1020000\n";
    EXPECT_EQ(server.sent().substr(0, way.size()), way); // then the features ask for theirs
}

TEST_F(Login, TheNextStartKnowsTheAccountAndItsServer)
{
    config = servers({"one"}, "<Update><recommend>7:1</recommend></Update>");
    login();
    game.closeConnect();
    server.sent();
    config = servers({"one"}, "<Update><recommend>8:1</recommend></Update>"); // for new players
    game.reloadGame();
    EXPECT_TRUE(game.isLoginState());
    login();
    EXPECT_TRUE(game.isGameState());
    EXPECT_EQ(server.sent().substr(0, 38), "CMSG_LOGIN 1 0 1001 \"key\" 0 2 0 7 1001");
}

// Whatever goes wrong before the game: one box tells it, and its button starts over.
TEST_F(Login, EachFailureHasItsText)
{
    const auto login = [&](uint8_t result) {
        return [&, result] {
            server.once<CMSG_LOGIN>([&, result](auto&) { server.push(CMSG_LOGIN_RETURN{.result = result}); });
        };
    };
    const auto enter = [&](uint8_t result) {
        return [&, result] {
            server.once<CMSG_ENTER_GAME_REQUEST>(
                [&, result](auto&) { server.push(CMSG_ENTER_GAME_RETURN{.result = result}); });
        };
    };
    const struct {
        const char* name;
        std::function<void()> prepare;
        const char* textId;
        bool keepsAutoLogin = true;
    } cases[] = {
        {"login: unknown account", login(3), "login_error_tip_17", false},
        {"login: no game server", login(10), "login_error_tip_6"},
        {"login: any other", login(77), "login_error_tip_7"},
        {"enter: banned", enter(6), "msg_account_prohibit", false},
        {"enter: full", enter(100), "login_error_tip_14"},
        {"enter: any other", enter(2), "login_error_tip_8"},
        {"no game server named",
         [&] {
             server.once<CMSG_LOGIN>(
                 [&](auto&) { server.push(CMSG_LOGIN_RETURN{.loginToken = "x", .result = 1}); });
         },
         "login_error_tip_4"},
        {"the game server is down", [&] { server.deadHosts = {"127.0.0.1"}; }, "login_error_tip_2"},
        {"the login server is down", [&] { server.deadHosts = {"one"}; }, "login_error_tip_1"},
        {"no network", [&] { hasNetwork = false; }, "login_error_tip_16"},
        {"no login server in the configuration", [&] { config = "<root/>"; }, "login_error_tip_12"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        c.prepare();
        this->login();
        EXPECT_EQ(question(), c.textId);
        EXPECT_EQ(AuthManager::singleton().isAutoLogin(), c.keepsAutoLogin);

        server.deadHosts.clear();
        hasNetwork = true;
        config = servers({"one"});
        answer();
        EXPECT_EQ(question(), "");
        if (!c.keepsAutoLogin) { // the player chooses an account
            EXPECT_EQ(game.getLoginState(), E_LoginState_Choose);
            EXPECT_EQ(server.getConnectState(), coState::Closed);
            AuthManager::singleton().loginAccountByType(kLoginDevice);
            callBack("retLoginAccontSuccess", {"1001", "key", "0", "1", "Merrit"});
            run(10);
        } else {
            this->login();
        }
        EXPECT_TRUE(game.isActiveState());
        game.reloadGame();
    }
}

TEST_F(Login, ABusyServerIsAskedAgain)
{
    server.once<CMSG_LOGIN>([&](auto&) { server.push(CMSG_LOGIN_RETURN{.result = 2}); });
    for (int i = 0; i < 5; ++i)
        server.once<CMSG_ENTER_GAME_REQUEST>(
            [&](auto&) { server.push(CMSG_ENTER_GAME_RETURN{.result = 3}); });
    login();
    EXPECT_TRUE(game.isActiveState());
}

TEST_F(Login, AServerThatStaysBusyIsAskedLessAndLess)
{
    for (int i = 0; i < 1000; ++i)
        server.once<CMSG_LOGIN>([&](auto&) { server.push(CMSG_LOGIN_RETURN{.result = 2}); });
    login();
    run(50);
    const std::string sent = server.sent();
    const auto asked = std::ranges::count(sent, '\n');
    EXPECT_GE(asked, 8);
    EXPECT_LE(asked, 16);
    EXPECT_EQ(question(), "");
}

TEST_F(Login, NobodyWaitsInTheBackground)
{
    server.once<CMSG_LOGIN>([](auto&) {});
    login();
    sleep(100);
    game.onWillEnterForeground();
    run(30);
    EXPECT_EQ(question(), "");
    run(20);
    EXPECT_EQ(question(), "login_error_tip_13");
}

TEST_F(Login, TriesThreeLoginServers)
{
    KeyValueStore::singleton().setInt("curLServerNum", 9); // of a longer list
    config = servers({"dead", "dead too", "three"});
    server.deadHosts = {"dead", "dead too"};
    login();
    EXPECT_TRUE(game.isGameState());
    EXPECT_EQ(KeyValueStore::singleton().getInt("curLServerNum"), 2);

    game.reloadGame();
    config = servers({"dead", "alive", "dead", "dead"});
    login();
    EXPECT_EQ(question(), "login_error_tip_1");
}

TEST_F(Login, ASilentServerIsReportedOnce)
{
    server.once<CMSG_LOGIN>([](auto&) {});
    login();
    run(34);
    EXPECT_EQ(question(), "");
    run(2);
    EXPECT_EQ(question(), "login_error_tip_13");
    Questions::singleton().withdrawAll();
    game.onLoginTimeOut();
    EXPECT_EQ(question(), "");

    game.reloadGame();
    config = servers({"one"}, "<CountryServerConfig><array><a>gb</a><b>5</b></array></CountryServerConfig>");
    KeyValueStore::singleton().setInt("QOXID_LOGIN_SERVER_KEY1001", -1);
    server.once<CMSG_LOGIN_DISTRIBUTUON_REQUEST>([](auto&) {});
    login();
    run(36);
    EXPECT_EQ(question(), "login_error_tip_13");
}

TEST_F(Login, WhatStopsItIsToldOnce)
{
    server.once<CMSG_ENTER_GAME_REQUEST>([&](auto&) { server.push(CMSG_ENTER_GAME_RETURN{.result = 6}); });
    login();
    server.cut();
    run(60);
    EXPECT_EQ(question(), "msg_account_prohibit");
    EXPECT_EQ(Questions::singleton().getOpen().size(), 1u);

    AuthManager::singleton().setAutoLogin(true);
    game.reloadGame();
    server.once<CMSG_USERINFO_REQUEST>([&](auto&) { server.cut(); });
    login();
    run(60); // the loader gives up
    EXPECT_EQ(question(), "login_error_tip_3");
    EXPECT_EQ(Questions::singleton().getOpen().size(), 1u);
}

TEST_F(Login, WhatTheGameServerSaysAtOnceWaitsForTheManagers)
{
    server.once<CMSG_ENTER_GAME_REQUEST>([&](auto&) {
        server.push(CMSG_ENTER_GAME_RETURN{.result = 1});
        server.push(CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = 47, .value = 5});
    });
    login();
    EXPECT_EQ(GetMainPlayer()->getExtraAttr(47), 5);
}

TEST_F(Login, ThePlayersCountryChoosesHisFirstServer)
{
    config = servers(
        {"one"},
        "<CountryServerConfig><array><a>US,gb</a><b>5</b></array><array><a>fr</a><b/></array>"
        "</CountryServerConfig>");
    server.once<CMSG_LOGIN_DISTRIBUTUON_REQUEST>(
        [&](auto&) { server.push(CMSG_LOGIN_DISTRIBUTUON_RETURN{.distributionInfo = "x;CountryCode=GB"}); });
    login();
    EXPECT_EQ(GetMainPlayer()->getServerId(), 5);
    game.reloadGame();
    server.sent();
    login();
    EXPECT_EQ(server.sent().find("DISTRIBUTUON"), std::string::npos); // it is known now
}

TEST_F(Login, TheTermsComeFirstWhenTheyAreDue)
{
    Texts shown;
    listen(game.agreementDue, [&](const Texts& links) { shown = links; });
    const Texts links = {"title", "text", "button", "terms", "a", "b", "privacy", "c", "d", "rest"};
    java().answer("showAgreement", [&](auto&) {
        MainThread::post([&] { game.retShowAgreement(true, links); });
        return JavaValue{};
    });
    login();
    EXPECT_EQ(shown, links);
    EXPECT_EQ(game.getAgreementLinks().size(), 2u);
    EXPECT_TRUE(game.isLoginState());
    game.finishQoxidToLogin(); // accepted
    run(10);
    EXPECT_TRUE(game.isGameState());
}

TEST_F(Login, FilesThatAreMissingStopIt)
{
    memoryFiles()["pmrt_new/font/font_battle1.fnt"] = "";
    java().answer("requestAndroidPermissions", [](auto&) { return JavaValue{true}; });
    login();
    ASSERT_EQ(notices.size(), 1u);
    EXPECT_EQ(notices[0].kind, SLoginNotice::FilesMissing);
    EXPECT_EQ(game.getLoginState(), E_LoginState_Start);
}

// A test edition knows its login server, too.
TEST_F(Login, AKnownAccountGoesStraightToItsServer)
{
    GetMainPlayer()->setLoginID(1001, false);
    server.sent();
    game.loginStart(true);
    run(10);
    EXPECT_TRUE(game.isGameState());
    EXPECT_EQ(called().find("requestGameConfig"), std::string::npos);

    game.reloadGame();
    server.deadHosts = {CSystemEnvironment::singleton().getLoginSrvIP()};
    game.loginStart(true);
    run(10);
    EXPECT_EQ(question(), "login_error_tip_1");
}

// In the game

class InGame : public Road {
protected:
    InGame()
    {
        login();
        server.sent();
    }
};

TEST_F(InGame, ALostConnectionComesBackByItself)
{
    int resets = 0;
    struct Listener : IGameLogicListener {
        int& count;
        Listener(int& c) : count(c) {}
        void onQuickLogin() override { ++count; }
    } listener(resets);
    game.RegListener(&listener);
    const auto& marches = CWatchTowerManager::singleton().getWatchTowerInfo();
    server.push(CMSG_TOWER_MILITARY_SITUATION{.marchKeyId = 7, .situation = "{}"});
    run(0.1);
    EXPECT_EQ(marches.size(), 1u);
    server.cut();
    run(0.1);
    EXPECT_TRUE(CLoadingManager::singleton().isGlobalMsgType(34));
    run(2);
    const std::string sent = server.sent(); // then the managers ask for what they may have missed
    EXPECT_TRUE(sent.starts_with("CMSG_QUICK_LOGIN_REQUEST 1 0 1001 \"local\" 1001\n")) << sent;
    EXPECT_EQ(sent.find("LOGIN", sent.find('\n')), sent.npos) << sent;
    EXPECT_TRUE(game.isActiveState());
    EXPECT_FALSE(CLoadingManager::singleton().isGlobalMsgType(34));
    EXPECT_EQ(resets, 1);
    EXPECT_TRUE(marches.empty()) << "it may have arrived meanwhile";
    game.UnRegListener(&listener);
}

TEST_F(InGame, WhatANewLoginTellsIsHeardThoughHeWaitsForSomethingElse)
{
    const auto& marches = CWatchTowerManager::singleton().getWatchTowerInfo();
    server.once<CMSG_QUICK_LOGIN_REQUEST>([&](auto&) {
        server.push(CMSG_QUICK_LOGIN_RETURN{.result = 1});
        server.push(CMSG_TOWER_MILITARY_SITUATION{.marchKeyId = 7, .situation = "{}"});
        server.delayMs = 1000;
        server.push(CMSG_USERINFO_RETURN{.reConnectToken = "local"});
        server.delayMs = 0;
    });
    server.cut();
    run(0.8);
    CLoadingManager::singleton().setGlobalLoading(4242, 8000); // he buys something
    run(5);
    EXPECT_EQ(marches.size(), 1u);
}

TEST_F(InGame, WhatFollowsTheEndOfTheGameInANewLoginIsNotHeard)
{
    int completed = 0;
    listen(game.userInfoComplete, [&] { ++completed; });
    server.once<CMSG_QUICK_LOGIN_REQUEST>([&](auto&) {
        server.push(CMSG_QUICK_LOGIN_RETURN{.result = 1});
        server.push(CMSG_PLAYER_MIGRATE_RESULT{.migrateResult = 0});
        server.push(CMSG_USERINFO_RETURN{.reConnectToken = "local"});
    });
    server.cut();
    run(5);
    EXPECT_TRUE(game.isLoginState());
    EXPECT_EQ(completed, 0);
}

TEST_F(InGame, ALineThatBreaksInTheMiddleOfANewLoginLeavesNothingOfIt)
{
    for (const int result : {1, 4}) { // of the next one
        server.once<CMSG_QUICK_LOGIN_REQUEST>([this](auto&) {
            server.push(CMSG_QUICK_LOGIN_RETURN{.result = 1});
            server.push(CMSG_TOWER_MILITARY_SITUATION{.marchKeyId = 7, .situation = "{}"});
            server.later(0.2, [this] { server.cut(); });
        });
        if (result != 1)
            server.once<CMSG_QUICK_LOGIN_REQUEST>(
                [=, this](auto&) { server.push(CMSG_QUICK_LOGIN_RETURN{.result = uint8_t(result)}); });
        server.cut();
        run(5);
        EXPECT_TRUE(CWatchTowerManager::singleton().getWatchTowerInfo().empty());
        EXPECT_EQ(question(), result == 1 ? "" : "login_error_tip_9");
    }
}

TEST_F(InGame, HalfOfANewLoginProvesNothing)
{
    const auto& marches = CWatchTowerManager::singleton().getWatchTowerInfo();
    const CMSG_TOWER_MILITARY_SITUATION march{.marchKeyId = 7, .situation = "{}"};
    server.push(march);
    run(0.1);
    server.once<CMSG_QUICK_LOGIN_REQUEST>([&](auto&) {
        server.push(CMSG_QUICK_LOGIN_RETURN{.result = 1});
        server.push(CMSG_WEB_PLACARD{});
        server.push(march);
        server.push(CMSG_USERINFO_RETURN{.reConnectToken = "local"});
    });
    server.cut();
    run(0.1);
    int told = 0;
    whenProven([&] { return marches.empty(); }, [&] { ++told; }); // he calls it back
    run(5);
    EXPECT_EQ(marches.size(), 1u);
    EXPECT_EQ(told, 0);
}

TEST_F(InGame, APromotionThatTheLineTookIsNotGivenTwice)
{
    server.once<CMSG_CHANGE_MEMBER_POWER>([&](auto&) { server.cut(); }); // it was heard
    for (const float seconds : {0.1f, 5.f}) {                            // once more while the line is away
        Taps::singleton().during([] { LeagueDataManager::singleton().requestPowerChange(7, true); });
        run(seconds);
    }
    const std::string sent = server.sent();
    EXPECT_EQ(sent.find("CMSG_CHANGE_MEMBER_POWER"), sent.rfind("CMSG_CHANGE_MEMBER_POWER")) << sent;
    EXPECT_EQ(std::ranges::count(tips, "order_no_answer"), 1);
}

TEST_F(InGame, WhatHeOrdersWithoutALineIsStillWaitedForWhenItGoesOut)
{
    server.once(CMSG_QUICK_LOGIN_REQUEST{}.id, [this](const char* frame) { // the line was tested meanwhile
        server.push(CMSG_KEEP_LIVE_TEST{.clientTimeMs = uint64_t(SSTimer::getTimeCountMS())});
        server.answerAsUsual(frame);
    });
    server.cut();
    run(0.1);
    int gaveUp = 0;
    Pending order([&] { ++gaveUp; });
    Taps::singleton().during([&] {
        order.begin();
        LeagueDataManager::singleton().requestPowerChange(7, true);
        ChatManager::singleton().sendChatMessage(eCC_World, "hello");
    });
    run(5);
    const std::string sent = server.sent();
    for (const char* request : {"CMSG_CHANGE_MEMBER_POWER", "CMSG_CHAT_SEND"}) {
        EXPECT_NE(sent.find(request), std::string::npos) << request;
        EXPECT_EQ(sent.find(request), sent.rfind(request)) << request;
    }
    EXPECT_EQ(gaveUp, 0);
}

TEST_F(InGame, AServerThatRefusesANewLoginSaysWhy)
{
    int told = 0;
    MessageSubject::singleton().registerListener<CMSG_SYSTEM_MESSAGE>(this, [&](auto&) { ++told; });
    server.once<CMSG_QUICK_LOGIN_REQUEST>([&](auto&) {
        server.push(CMSG_QUICK_LOGIN_RETURN{.result = 2});
        server.push(CMSG_SYSTEM_MESSAGE{});
    });
    server.cut();
    run(5);
    EXPECT_EQ(told, 1);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(InGame, ADayThatBeginsWhileTheConnectionIsAwayBeginsWithTheNext)
{
    std::vector<int> begun;
    listen(game.timeRefreshed, [&](int kind) { begun.push_back(kind); });
    const auto loseUntil = [&](int64_t hour) {
        const int64_t sec = (hour * kHourSec - server.now() % kDaySec + kDaySec) % kDaySec;
        sleep(double(sec) - 10);
        server.cut();
        sleep(20);
        run(5);
        return std::exchange(begun, {});
    };
    EXPECT_EQ(loseUntil(0), std::vector{2});
    EXPECT_EQ(loseUntil(3), std::vector<int>{});
    EXPECT_EQ(loseUntil(5), std::vector{1});
    EXPECT_EQ(loseUntil(21), std::vector<int>{});
    server.push(CMSG_TIME_REFRESH{.refreshType = 2}); // it keeps another time
    run(1);
    begun.clear();
    EXPECT_EQ(loseUntil(0), std::vector<int>{});
    EXPECT_EQ(loseUntil(21), (std::vector{2, 1}));
}

TEST_F(InGame, WhoseWarEndsWhileTheConnectionIsAwayFollowsHisCastle)
{
    int thrownOut = 0, moved = 0;
    listen(BattleMapVisit::singleton().thrownOut, [&] { ++thrownOut; });
    listen(BattleMapVisit::singleton().castleMoved, [&] { ++moved; });
    server.earn(kAttrMap, 1);
    run(0.1);
    moved = 0;
    server.cut();
    server.earn(kAttrMap, -1);
    run(5);
    EXPECT_TRUE(game.isActiveState());
    EXPECT_EQ(thrownOut, 1);
    EXPECT_EQ(moved, 1);
}

TEST_F(InGame, NothingWaitsForWhatALostConnectionOwed)
{
    auto& waiting = CLoadingManager::singleton();
    const auto before = make<Node>(), after = make<Node>();
    int ended = 0;
    listen(waiting.loadingEnded, [&](Node&) { ++ended; });
    waiting.addListener(before.get(), 3457);
    server.cut();
    run(0.1);
    waiting.addListener(after.get(), 3457); // the finger was down already
    run(5);
    EXPECT_TRUE(game.isActiveState());
    EXPECT_EQ(ended, 2);
}

TEST_F(InGame, AnAccountThatIsBoundDuringAPauseIsRewardedAfterIt)
{
    const auto isAsked = [this] {
        return server.sent().find("CMSG_RECEIVE_FIRST_BIND_REWARD") != std::string::npos;
    };
    server.cut();
    run(0.1);
    AuthManager::singleton().setBindAccountSuccessFlag(true);
    EXPECT_FALSE(isAsked());
    run(2);
    EXPECT_TRUE(isAsked());
}

TEST_F(InGame, AQuickLoginThatFailsEndsInABox)
{
    const auto refuse = [&](uint8_t result) {
        return [&, result] {
            server.once<CMSG_QUICK_LOGIN_REQUEST>(
                [&, result](auto&) { server.push(CMSG_QUICK_LOGIN_RETURN{.result = result}); });
        };
    };
    const struct {
        const char* name;
        std::function<void()> prepare;
        const char* textId;
    } cases[] = {
        {"refused", refuse(2), "login_error_tip_3"},
        {"another device plays", refuse(4), "login_error_tip_9"},
        {"three times no connection", [&] { server.deadHosts = {"127.0.0.1"}; }, "login_error_tip_5"},
        {"no network", [&] { hasNetwork = false; }, "login_error_tip_16"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        c.prepare();
        server.cut();
        run(5);
        EXPECT_EQ(question(), c.textId);
        EXPECT_FALSE(game.isActiveState());
        game.quickLogin(); // does not disturb the box
        run(5);
        EXPECT_EQ(question(), c.textId);

        server.deadHosts.clear();
        hasNetwork = true;
        AuthManager::singleton().setAutoLogin(true);
        answer();
        EXPECT_TRUE(game.isLoginState());
        login();
        EXPECT_TRUE(game.isActiveState());
    }
}

TEST_F(InGame, ALineThatBreaksAgainAndAgainEndsTheGameOnlyAfterLong)
{
    const auto lose = [&](int times, float seconds) {
        for (int i = 0; i < times; ++i)
            server.once<CMSG_QUICK_LOGIN_REQUEST>([&](auto&) { server.cut(); });
        server.cut();
        run(seconds);
    };
    for (int tunnel = 0; tunnel < 2; ++tunnel) {
        lose(5, 25);
        EXPECT_EQ(question(), "") << "it is there again";
        EXPECT_TRUE(game.isActiveState());
    }
    server.sent();
    lose(20, 47);
    EXPECT_EQ(question(), "login_error_tip_13");
    const std::string sent = server.sent();
    EXPECT_LT(std::ranges::count(sent, '\n'), 15) << "thousands may try: " << sent;
}

TEST_F(InGame, AQuickLoginWithoutAnAnswerEndsInABoxEachTime)
{
    const auto lose = [&](int answerAfterSec) {
        server.once<CMSG_QUICK_LOGIN_REQUEST>([&, answerAfterSec](auto& request) {
            server.delayMs = answerAfterSec * 1000;
            if (answerAfterSec) server.push(CMSG_USERINFO_RETURN{.reConnectToken = request.reConnectToken});
            server.delayMs = 0;
        });
        server.cut();
        run(47);
        EXPECT_EQ(question(), "login_error_tip_13");
    };
    lose(50);
    run(10);
    EXPECT_TRUE(game.isActiveState()); // it came at last
    lose(0);
    answer();
    login();
    EXPECT_TRUE(game.isActiveState());
}

TEST_F(InGame, MaintenanceEndsTheGame)
{
    server.push(CMSG_SERVER_MAINTAIN{});
    run(40);
    EXPECT_EQ(question(), "ui_msg_restart");
    EXPECT_EQ(server.getConnectState(), coState::Closed);
    called();
    answer();
    run(1);
    EXPECT_NE(called().find("ExitGame"), std::string::npos);
}

TEST_F(InGame, AnotherAccountStartsTheGameAnew)
{
    int restarts = 0;
    uint64_t closedFor = 0; // what its screens store is still the former player's
    listen(game.loginRestarted, [&] { ++restarts, closedFor = GetMainPlayer()->getQoxID(); });
    callBack("retLoginError", {"4", "0", ""}); // the first attempt fails, and the game goes on
    run(1);
    EXPECT_EQ(game.getLoginState(), E_LoginState_Complete);
    callBack("retLoginAccontSuccess", {"1002", "key2", "0", "2", "Marrow"});
    run(1);
    EXPECT_EQ(restarts, 1);
    EXPECT_EQ(closedFor, 1001u);
    EXPECT_TRUE(game.isLoginState());
    EXPECT_EQ(game.getLoginState(), E_LoginState_None);
    EXPECT_EQ(GetMainPlayer()->getQoxID(), 1002u);
    EXPECT_EQ(GetMainPlayer()->getExtraAttr(kExtraLeague), 0); // it was the other one's
    EXPECT_EQ(GetMainPlayer()->getServerId(), 0);
}

TEST_F(InGame, TestersChangeTheAccount)
{
    ConselManager::singleton().accountChosen(77);
    EXPECT_TRUE(game.isLoginState());
    EXPECT_EQ(GetMainPlayer()->getQoxID(), 77u);
}

TEST_F(InGame, OnlyASuccessfulMigrationStartsTheGameAnew)
{
    std::vector<std::string> told;
    listen(Tips::singleton().shown, [&](const STip& tip) { told.push_back(tip.textId); });
    server.push(CMSG_PLAYER_MIGRATE_RESULT{.migrateResult = 1});
    run(1);
    EXPECT_TRUE(game.isGameState());
    EXPECT_EQ(told, std::vector<std::string>{"move_server_refused"});
    server.push(CMSG_PLAYER_MIGRATE_RESULT{.migrateResult = 0});
    run(1);
    EXPECT_TRUE(game.isLoginState());
}

#include "App/CSystemEnvironment.h"
#include "Config/Client.h"
#include "Config/Language.h"
#include "Config/Version.h"
#include "Engine/Net/HttpClient.h"
#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/CMarqueeManager.h"
#include "Logic/CMergeServerManager.h"
#include "Logic/CSetingManager.h"
#include "Logic/CSpineModel.h"
#include "Logic/Chat/TranslateUtil.h"
#include "Logic/Friends/CRedEnvelopesManager.h"
#include "Logic/LogicAccount.h"
#include "Logic/Map/CWatchTowerManager.h"
#include "Logic/UserDataDBManager.h"
#include "Protocol/Account/SystemMsg.h"
#include "Tests/HttpServer.h"
#include "Tests/Logic/Road.h"

// The local database

class UserData : public AppTest {
protected:
    using Data = UserDataDBManager;
    template <class Record>
    Record read(Record record = {})
    {
        data.getUserData(record);
        return record;
    }
    static void play(int64_t account) { GetMainPlayer()->setLoginID(account, false); }
    Data& data = Data::singleton();
};

TEST_F(UserData, BelongsToTheAccount)
{
    play(1);
    EXPECT_EQ(read(Data::RedPoint{5, 7}).clickSec, 7); // none is stored
    EXPECT_TRUE(data.setUserData(Data::RedPoint{5, 100}));
    EXPECT_FALSE(data.setUserData(Data::RedPoint{5, 100}));
    EXPECT_TRUE(data.setUserData(Data::PveHeroes{3, 0, 9, 4, 5, 6}));
    EXPECT_FALSE(data.setUserData(Data::PveHeroes{3, 9, 4, 5}));
    EXPECT_TRUE(data.setUserData(Data::GroupChatCheck{1, 20}));
    play(2);
    EXPECT_EQ(read(Data::RedPoint{5}).clickSec, 0);
    EXPECT_TRUE(read<Data::PveHeroes>().empty());
    EXPECT_EQ(read(Data::GroupChatCheck{8, 9}).versionId, 9);
    play(1);
    GameReloadManager::singleton().doReloaded(); // from the file again
    EXPECT_EQ(read(Data::RedPoint{5}).clickSec, 100);
    EXPECT_EQ(read<Data::PveHeroes>(), (std::vector{3, 9, 4, 5}));
    EXPECT_EQ(read<Data::GroupChatCheck>().versionId, 20);
}

TEST_F(UserData, BeginsAnewWhenTheFileIsDamaged)
{
    std::ofstream(path + Data::file) << std::string(5000, 'x');
    play(1);
    data.setUserData(Data::RedPoint{5, 100});
    GameReloadManager::singleton().doReloaded();
    EXPECT_EQ(read(Data::RedPoint{5}).clickSec, 100);
}

// The lookout

TEST_F(Road, ASilencedAlarmWaitsForAnotherMarch)
{
    auto& tower = CWatchTowerManager::singleton();
    const auto see = [&](int64_t march) {
        server.push(CMSG_TOWER_MILITARY_SITUATION{.marchKeyId = march, .situation = "{}"});
        run();
        return tower.isCloseWatchtowerEffect();
    };
    see(7);
    tower.setCloseWatchTowerEffect(true);
    EXPECT_TRUE(see(7)); // it goes faster now
    static_cast<IGameLogicListener&>(tower).onQuickLogin();
    EXPECT_TRUE(see(7));
    EXPECT_FALSE(see(8));
}

// Notices

TEST_F(Road, NoticesGoToTheMarqueeAndTheChat)
{
    memoryFiles()[CClientGlobalConfig::file] = "<root><MarqueeUIHideTime time='300'/></root>";
    memoryFiles()[CClientGlobalConfig::messageFile] =
        "<root><List id='1' type='3' content='c1'/><List id='2' type='2' content='c2' title='t'/>"
        "<List id='3' type='1' content='c3' button='b'/><List id='33' type='3' content='king'/>"
        "<List id='35' type='3' content='relic'/><List id='39' type='3' content='hero'/>"
        "<List id='40' type='3' content='box'/>"
        "<List id='44' type='3' content='court'/><List id='45' type='3' content='title'/>"
        "<List id='47' type='3' content='boss'/><List id='48' type='3' content='camel'/></root>";
    COperationActivityManager::singleton(); // knows the camels
    auto& marquee = CMarqueeManager::singleton();
    Texts scrolled, said;
    listen(marquee.scrolled, [&](const SNotice& notice) { scrolled.push_back(notice.text); });
    CRedEnvelopesManager::singleton(); // learns who is king
    listen(marquee.saidToWorld, [&](const std::string& text) { said.push_back(text); });
    const struct {
        int id;
        const char *params, *text;
    } cases[] = {
        {1, "a,b", "c1(a, b)"},
        {33, "1,2,3,4,5", "king"}, // too short
        {33, "0,Ann,0,77,Bob,0", "king(Ann, Bob, , )"},
        {33, "0,Ann,0,78,Bob,1", "king(Ann, Bob, King, )"},
        {33, "0,A,1,79,B,1,0,80,Bob,1", "king(A, B, King, )"}, // called "A,1,79,B,1"
        {39, "Ann,1,3,SPN", "hero((SPN) Ann, Wilkin Brightspur, 3)"},
        {39, "Ann, of the Mill,1,3,SPN", "hero((SPN) Ann, of the Mill, Wilkin Brightspur, 3)"},
        {33, "0,Ann,Lee,0,77,Bob,Lee,0", "king(Ann,Lee, Bob,Lee, , )"},
        {39, "Ann,1,3,", "hero(Ann, Wilkin Brightspur, 3)"},         // is in no league
        {40, "Ann,,10001,1,10002,5,7", "box(Ann, Sack of Grain, )"}, // the count is wrong
        {40, "Ann,SPN,10001,1,10002,5", "box((SPN) Ann, Sack of Grain, 5 x Bundle of Logs. )"},
        {35, "2,Ann,7", "Ann has beaten Shy Giant: 7."},
        {35, "2,Ann,7,all", "Ann has beaten Shy Giant: 7. all"},
        {35, "99,Ann,7", "relic(99, Ann, 7)"}, // there is no such boss
        {44, "Ann,3,2,Bob,77", "court(Ann, 3, Bob, Keeper of the Boots)"},
        {44, "Ann,3,1,Bob,77", "Bob of Kingdom 3 wears the emperor's crown."},
        {44, "A,3,1,Bob,79,3,1,Bob,78", "Bob of Kingdom 3 wears the emperor's crown."}, // the same
        {45, "Ann,3,1", "title(Ann, 3, Land of Plenty)"},
        {47, "", "boss(Road Giant)"},
        {39, "[url t.co/xyz],1,3,", "hero([\u2060url t.co/xyz], Wilkin Brightspur, 3)"}, // chosen by a player
        {48, "x", "camel(x)"},
        {48, "Ann,7,1200", "camel(Ann, Mill Hill, 1,200)"},
    };
    TextConfigManager::singleton().initFromFile(TextConfigManager::Main, kEnglish);
    for (const auto& c : cases) {
        server.push(CMSG_SYSTEM_MESSAGE{.messageId = c.id, .params = c.params});
        run();
        EXPECT_EQ(said.back(), c.text);
    }
    EXPECT_EQ(std::ranges::count(scrolled, "hero([\u2060url t.co/xyz], Wilkin Brightspur, 3)"), 1)
        << "no link";
    EXPECT_EQ(scrolled.size() + 2, said.size()); // the camel is in the chat only

    server.push(CMSG_SYSTEM_MESSAGE{.messageId = 99});
    server.push(CMSG_SYSTEM_MESSAGE{.messageId = 2});
    askPlayer({.textId = "maintenance", .blocks = true});
    server.push(CMSG_SYSTEM_MESSAGE{.messageId = 3});
    server.push(CMSG_SYSTEM_MESSAGE{.messageId = 3});
    run();
    EXPECT_EQ(tips, Texts{"c2"});
    EXPECT_EQ(question(), "c3");
    EXPECT_EQ(CRedEnvelopesManager::singleton().getKingQoxID(), 78u) << "the chat shows who is king";
    EXPECT_EQ(Questions::singleton().getOpen().size(), 2u) << "one notice above what blocks the game";
    Questions::singleton().withdrawAll();

    marquee.closeMarqueeUI();
    run(299);
    server.push(CMSG_WEB_PLACARD{.repeatCount = 2, .text = "quiet"});
    run();
    EXPECT_NE(scrolled.back(), "quiet");
    EXPECT_EQ(said.back(), "quiet");
    run(1);
    server.push(CMSG_WEB_PLACARD{.repeatCount = 1, .text = "loud"});
    run();
    EXPECT_EQ(scrolled.back(), "loud");
}

TEST_F(Road, AMergeIsAnnouncedOnceADay)
{
    auto& merges = CMergeServerManager::singleton();
    int due = 0;
    listen(merges.noticeDue, [&] { ++due; });
    GetMainPlayer()->setServerId(1);
    const int64_t now = server.now();
    const CMSG_SYNC_MERGE_SERVER_ACTION_CONFIG schedule{
        .merges = {
            {7, {.beginTime = now - 90'000, .endTime = now + 10, .serverIds = {1, 2}, .tipDays = 2}},
            {9, {.beginTime = now - 10, .endTime = now + 900, .serverIds = {1}}}}};
    server.push(schedule);
    run();
    EXPECT_EQ(due, 1);
    EXPECT_EQ(merges.isServerInMerge(1)->id, 7);
    EXPECT_EQ(merges.isServerInMerge(1)->days, 1);
    EXPECT_FALSE(merges.isServerInMerge(3));
    merges.markTipped();
    server.push(schedule);
    run(10);
    EXPECT_EQ(due, 1);
    EXPECT_EQ(merges.isServerInMerge(1)->id, 9); // the first one is over
}

// The e-mail account

TEST(LogicAccount, ChecksAddressesAndPasswords)
{
    const struct {
        const char* text;
        bool isValid;
    } addresses[] =
        {
            {"merrit@larkstead.example", true},
            {"a-b+c.d@x-y.co.uk", true},
            {"a@b", false},
            {"@b.c", false},
            {"a..b@c.d", false},
            {".a@b.c", false},
            {"a@b.c.", false},
            {"a@.c", false},
            {"a b@c.d", false},
            {"a@b@c.d", false},
            {"a.@b.c", false},
            {"", false},
        },
      passwords[] = {
          {"abcdef", false}, {"abcde1", true}, {"ab1", false},
          {"123456", false}, {"12345_", true}, {"abcdefghijklmnop1", false},
          {"______", false},
      };
    for (const auto& c : addresses)
        EXPECT_EQ(LogicAccount::checkMailValid(c.text), c.isValid) << c.text;
    for (const auto& c : passwords)
        EXPECT_EQ(LogicAccount::checkPasswordValid(c.text), c.isValid) << c.text;
}

TEST_F(Road, TheMailAccountRemembersWhoLoggedIn)
{
    auto& account = LogicAccount::singleton();
    std::vector<int> results;
    listen<int>("ACCOUNT_MAIL_LOGIN_RET", [&](int result) { results.push_back(result); });
    callBack("onMailLoginResult", {"0", "b@x.y"});
    callBack("onMailLoginResult", {"0", "a@x.y"});
    callBack("onMailLoginResult", {"0", "b@x.y"});
    callBack("onMailLoginResult", {"3", ""});
    run();
    EXPECT_EQ(account.getSelfMailList(), (Texts{"a@x.y", "b@x.y"}));
    EXPECT_EQ(KeyValueStore::singleton().getString("MAIL_ACCOUNT_LIST_KEY"), "a@x.y,b@x.y");
    EXPECT_EQ(tips, Texts{"setting_account_mail_login_tip3"});
    EXPECT_EQ(results, (std::vector{0, 0, 0, 3}));

    EXPECT_EQ(account.getSendCD("a@x.y", false), 0);
    account.resetSendCD("a@x.y", false);
    run(20);
    EXPECT_EQ(account.getSendCD("a@x.y", false), 100);
    EXPECT_EQ(account.getSendCD("a@x.y", true), 0);
    callBack("onMailBindState", {"1", "a@x.y"});
    run();
    EXPECT_EQ(account.getMailBindName(), "a@x.y");
    game.reloadGame();
    EXPECT_EQ(account.getMailBindState(), 0);
}

// Settings

TEST_F(Road, AnotherLanguageStartsTheGameAnew)
{
    const LanguageData arabic{.key = kArabic, .name = "arabic"};
    CSetingManager::singleton().switchLanguage(arabic);
    answer(0);
    EXPECT_EQ(CSystemEnvironment::singleton().getCurLanguage(), kEnglish);
    called();
    CSetingManager::singleton().switchLanguage(arabic);
    answer();
    EXPECT_EQ(CSystemEnvironment::singleton().getCurLanguage(), kArabic);
    EXPECT_NE(called().find("switchLanguage"), std::string::npos);
    EXPECT_NE(readStored("user.tmp").find("Language=\"14\""), std::string::npos);
}

TEST_F(Road, TheGiftCodeServiceDecides)
{
    std::string path, reply;
    HttpServer web([&](const HttpServer::Request& request) {
        path = request.path;
        return HttpServer::ok(reply);
    });
    memoryFiles()["resource/local/url_android/url_en.xml"] =
        "<root><setting GameID='77'/><url CDKeyUrl='" + web.address("{1}-{2}-{3}") + "'/></root>";
    GameConfigManager::singleton().doReloaded();
    game.preInitData();
    GetMainPlayer()->setLoginID(1001, false);
    const std::string nested(5000, '[');
    const struct {
        const char *reply, *textId;
    } cases[] = {
        {"{\"succ\":1}", "redeem_code_success_tip_1"},
        {"{\"succ\":0}", "redeem_code_fail_tip_1"},
        {"{\"succ\":-61}", "redeem_code_fail_tip_2"},
        {"{\"succ\":-52}", "redeem_code_fail_tip_3"},
        {"{\"succ\":-55}", "redeem_code_fail_tip_1"},
        {"<html>", "redeem_code_fail_tip_1"},
        {"[1]", "redeem_code_fail_tip_1"},
        {nested.c_str(), "redeem_code_fail_tip_1"},
    };
    for (const auto& c : cases) {
        reply = c.reply;
        tips.clear();
        CSetingManager::singleton().requestCDKey("SOUP");
        for (int i = 0; i < 5000 && tips.empty(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1)); // for the real socket
            run();
        }
        EXPECT_EQ(tips, Texts{c.textId}) << c.reply;
        EXPECT_EQ(path, "77-1001-SOUP");
        const bool isTaken = tips[0] == "redeem_code_success_tip_1"; // else he may correct it
        EXPECT_EQ(CSetingManager::singleton().getLastCode(), isTaken ? "" : "SOUP") << c.reply;
    }
}

TEST_F(Road, ATranslationComesOrIsSaidToBeMissing)
{
    std::string reply;
    HttpServer web([&](const HttpServer::Request&) { return HttpServer::ok(reply); });
    CUrlConfig::singleton().setTranslationUrl(web.address("").c_str());
    const std::pair<const char*, const char*> cases[] = {
        {R"({"data":{"5":{"t":"Soup"}}})", "Soup"},
        {R"({"error":{"message":"tired"},"data":{"5":{"t":"Soup"}}})", "translation_missing"},
        {R"({"data":{}})", "translation_missing"},
        {"<html>", "translation_missing"}};
    for (const auto& [answer, heard] : cases) {
        reply = answer;
        tips.clear();
        TranslateUtil::getTranlateString(
            5, "Suppe", [&](uint64_t, const std::string& text) { tips.push_back(text); });
        for (int i = 0; i < 5000 && tips.empty(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1)); // for the real socket
            run();
        }
        EXPECT_EQ(tips, Texts{heard}) << answer;
    }
}

// Figures

TEST_F(Road, AFigureNeedsBothItsFiles)
{
    memoryFiles()["a.json"] = "{}";
    EXPECT_FALSE(CSpineModel::create("a.json", ""));
    EXPECT_FALSE(CSpineModel::create("a.json", "a.atlas"));
    memoryFiles()["a.atlas"] = "";
    Files::singleton().clearCache();
    EXPECT_TRUE(CSpineModel::create("a.json", "a.atlas"));
}

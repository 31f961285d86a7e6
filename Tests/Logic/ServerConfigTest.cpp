/*
 * Checks what the login makes of the configuration the platform hands it: updates, maintenance,
 * switches, addresses, fallback servers and new resource files. Most tests put elements into
 * config, call login() and look at the login state, the notices or the managers that took the
 * values. reloadGame() returns the game to its start, which lets one test log in several times.
 * Files and stored values outlive such a reload, and some tests build on that.
 */
#include "App/AssetsDownloaderArab.h"
#include "App/CSystemEnvironment.h"
#include "App/Digest.h"
#include "App/UtilArSetting.h"
#include "Config/Version.h"
#include "Logic/CGlobalControl.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Tests/Engine/Downloads.h"
#include "Tests/Logic/Road.h"

class ServerConfigTest : public Road {
protected:
    static std::string update(const std::string& elements)
    {
        return servers({"one"}, "<Update>" + elements + "</Update>");
    }
};

// The client is 1.2.0, the player 1001; the tests play on 2023-11-14 at 22:13 UTC.
TEST_F(ServerConfigTest, UpdatesAndMaintenanceStandBeforeTheLogin)
{
    // Whatever is in more follows the maintenance element as its neighbour within the update
    // section, which is where the whitelist belongs.
    const auto maintained = [](const std::string& from, const std::string& to, const char* more = "") {
        return "<isMaintain><state>1</state><startAt>" + from + "</startAt><endAt>" + to +
            "</endAt></isMaintain>" + more;
    };
    // Versions are compared part by part: 1.10 is newer than 1.2.0 because 10 is more than 2.
    // Times may stop at the hour or the minute. Empty or unreadable ones count as no limit, so the
    // maintenance holds. A server list closes the game only to a player whose last server is in
    // it, so 5 is shut out and 4 is not.
    const struct {
        const char* name;
        std::string elements;
        E_Login_State state;
        int server = 0; // of the last login
    } cases[] = {
        {"nothing", "", E_LoginState_Complete},
        {"this version is offered", "<version_prompt>1.2.0</version_prompt>", E_LoginState_Complete},
        {"a newer one is offered", "<version_prompt>1.2.1</version_prompt>", E_LoginState_UpdateOffered},
        {"a newer one is required", "<version_compel>1.10</version_compel>", E_LoginState_UpdateRequired},
        {"maintenance", maintained("", ""), E_LoginState_Maintenance},
        {"now", maintained("2023-11-14 22:00", "2023-11-14 23:00:00"), E_LoginState_Maintenance},
        {"over", maintained("2023-11-14 20", "2023-11-14 22:13:20"), E_LoginState_Complete},
        {"not yet", maintained("2023-11-14 23:00", "2023-11-15 1"), E_LoginState_Complete},
        {"unreadable times", maintained("14/11/2023 23:00", "soon"), E_LoginState_Maintenance},
        {"exempt", maintained("", "", "<whitelist>7,1001</whitelist>"), E_LoginState_Complete},
        {"his server", "<server>3,5</server>", E_LoginState_Maintenance, 5},
        {"another server", "<server>3,5</server>", E_LoginState_Complete, 4},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        config = update(c.elements);
        GetMainPlayer()->setServerId(c.server);
        notices.clear();
        login();
        EXPECT_EQ(game.getLoginState(), c.state);
        // The comparison yields 0 or 1 and relies on the order of the states: from UpdateOffered
        // upwards there is exactly one notice.
        EXPECT_EQ(notices.size(), c.state >= E_LoginState_UpdateOffered);
        // Tries to go on regardless. Only a finished check or a mere offer may let the player in;
        // required updates and maintenance must still hold him.
        game.requestLoginServerInfo();
        run(10);
        const bool isOpen = c.state <= E_LoginState_UpdateOffered; // an offer may be declined
        EXPECT_EQ(game.isGameState(), isOpen);
        game.reloadGame();
    }
}

TEST_F(ServerConfigTest, AnOfferedUpdateCanBeDeclined)
{
    config = update("<version_prompt>2</version_prompt><server>9</server>");
    // The last server comes from the device here, so the maintenance of server 9 applies to this
    // account as well as the offer of version 2.
    KeyValueStore::singleton().setInt("QOXID_LOGIN_SERVER_KEY1001", 9); // the account's, which is new here
    login();
    ASSERT_EQ(notices.size(), 1u);
    EXPECT_TRUE(notices[0].isMaintained);
    notices[0].goOn();
    ASSERT_EQ(notices.size(), 2u);
    EXPECT_EQ(notices[1].kind, SLoginNotice::Maintenance);
    // login() ran for ten seconds, so the value is the time at which it began.
    EXPECT_EQ(notices[1].value, server.now() - 10);
}

TEST_F(ServerConfigTest, AMaintenanceWhoseEndHasPassedLetsThePlayerIn)
{
    // The end has passed, but no start is given. The login still raises a notice, and only the
    // check after it lets the player in.
    config = update("<isMaintain><state>1</state><endAt>2023-11-14 22:00:00</endAt></isMaintain>");
    login();
    ASSERT_EQ(notices.size(), 1u);
    game.checkUpdate(); // as the notice does then
    run(10);
    EXPECT_TRUE(game.isGameState());
}

TEST_F(ServerConfigTest, SetsSwitchesAndAddresses)
{
    // The code switch is asked for and also hidden for 1.2.0, which is the client's own version;
    // the hiding wins. In groupChatCheck the entries are separated by semicolons, and the 2 has no
    // number of its own.
    config = update(
        "<EventCenterShowFlag>1</EventCenterShowFlag><event_tip>3</event_tip><CashShowFlag>0</CashShowFlag>"
        "<showActiveCodeFlag>1</showActiveCodeFlag><hideActiveCodeVersion>1.2.0</hideActiveCodeVersion>"
        "<url>store://page</url><shield_server>8,9</shield_server><groupChatCheck>1,20;2;3,40</"
        "groupChatCheck>"
        "<enableGroupChatCheck>1</enableGroupChatCheck><giftpackId>301</giftpackId><version>9.9</version>");
    std::string version;
    // The version is announced during the login, so the listener has to be there before it.
    listen(game.serverVersionKnown, [&](const std::string& text) { version = text; });
    login();
    const auto& control = CGlobalControl::singleton();
    const auto& addresses = CUrlConfig::singleton();
    EXPECT_TRUE(control.getActiveFlag());
    EXPECT_EQ(control.getEventTipFlag(), 3);
    EXPECT_FALSE(control.get3thCoinSwitch());
    EXPECT_FALSE(control.getCDKeySwitch()); // hidden in this version
    EXPECT_TRUE(control.getFunSwitch());    // not named: as it was
    EXPECT_EQ(addresses.getUpdateVersonUrl(), "store://page");
    EXPECT_EQ(game.getShieldServer(), (std::vector{8, 9}));
    int chatVersion = 0;
    // Finds the entry "3,40" and writes its second number, past the incomplete entry before it.
    EXPECT_TRUE(addresses.findChatGroupVerInfo(3, chatVersion));
    EXPECT_EQ(chatVersion, 40);
    EXPECT_TRUE(addresses.enableGroupChatCheck);
    EXPECT_EQ(game.getServerSwitch("giftpackId"), 301);
    EXPECT_EQ(version, "9.9");
}

TEST_F(ServerConfigTest, AVersionUnderReviewHasAServerOfItsOwn)
{
    config = servers(
        {"one"}, "<CheckLoginServer><array><ip>review</ip><port/><v>1.2.0</v></array></CheckLoginServer>");
    // The ordinary host is dead, so the game can only get in through the host listed for version
    // 1.2.0.
    server.deadHosts = {"one"};
    login();
    EXPECT_TRUE(game.isGameState());
    EXPECT_TRUE(game.isCheckVersion());
    // The port element is empty, and 5999 is what the client then uses.
    EXPECT_EQ(game.getCheckLS()->port, 5999);
    EXPECT_EQ(GetMainPlayer()->getServerId(), 100);
}

TEST_F(ServerConfigTest, TheStoredOneHelpsWhenNoneComes)
{
    // Taken before the login, which itself runs for ten seconds; both halves of the stored value
    // must still show this time.
    const std::string sec = std::to_string(server.now());
    server.delayMs = 3000;
    login();
    // Kept as it came.
    EXPECT_EQ(KeyValueStore::singleton().getString("LOGIN_CONFIG_SERVER_TIME"), sec + '-' + sec);
    server.delayMs = 0;
    game.reloadGame();
    // From here on each step takes one source away: first the fresh configuration is unreadable
    // and the stored one serves, then the stored file is gone, and at last the built-in list is
    // empty too.
    config = "<html><p>Bad gateway";
    login();
    EXPECT_TRUE(game.isGameState());

    Files::singleton().remove("1001_loginData.tmp"); // then the built-in servers
    game.reloadGame();
    login();
    EXPECT_TRUE(game.isGameState());
    game.reloadGame();
    memoryFiles()[LoginServerConfig::file] = "<root/>";
    // Makes the manager read its files again; otherwise the emptied server list would not be
    // noticed.
    GameConfigManager::singleton().doReloaded();
    login();
    // With no source left the player is asked instead of let in.
    EXPECT_EQ(question(), "login_error_tip_10");
}

TEST_F(ServerConfigTest, FeaturesOpenWithTheClientsVersion)
{
    login();
    // 1.2.0 corresponds to 1,020,000. Feature 1 needs exactly that and is open, feature 2 needs
    // one more and is closed, and feature 3 is not in the table, which leaves it open.
    server.push(CMSG_SYN_VERSION_CONTROL{.versionTable = {{1, 1'020'000}, {2, 1'020'001}}});
    run();
    EXPECT_TRUE(game.IsFunctionThisVersionOpened(1));
    EXPECT_FALSE(game.IsFunctionThisVersionOpened(2));
    EXPECT_TRUE(game.IsFunctionThisVersionOpened(3));
}

TEST_F(ServerConfigTest, NewFilesComeBeforeTheGameInEachLanguage)
{
    FileServer web;
    std::string assets;
    // Each edition gets one file whose content is its own two-letter name, hence the size of 2 in
    // the manifest.
    for (const std::string edition : {"en", "ar"}) {
        web.put("dl_resource_" + edition + "/a.txt", edition);
        assets += (assets.empty() ? "" : ", ") + ("\"dl_resource_" + edition) +
            R"(/a.txt": {"size": 2, "md5": ")" + md5(edition) + R"("})";
    }
    // The path joins the manifest folder, the resource version 12 and the offered version 1.0.1,
    // all of which are set below.
    web.put(
        "release/project_12_1.0.1.manifest",
        R"({"version": "1.0.1", "packageUrl": ")" + web.address() + R"(", "assets": {)" + assets + "}}");
    // The files on the device are at 1.0.0, older than the 1.0.1 on offer, so there is something
    // to fetch.
    memoryFiles()["mydownload/project.manifest"] = R"({"version": "1.0.0"})";
    setVersion("version='1.2.0' LoginControl='1' ResourceVersion='12' ManifestFolder_Android='release/'");
    config = servers(
        {"one"},
        "<ResourceConfig><CdnUrl>" + web.address() +
            "</CdnUrl><HotUpdate><array><rv>12</rv><v>1.0.1</v></array></HotUpdate></ResourceConfig>");
    GameConfigManager::singleton().doReloaded(); // it has read another version
    const auto& files = AssetsDownloaderArab::singleton();
    for (const auto& [language, file] : std::map<int, std::string>{{kEnglish, "en"}, {kArabic, "ar"}}) {
        SCOPED_TRACE(file);
        CSystemEnvironment::singleton().setCurLanguage(language);
        game.reloadGame();
        // In the second round the other language is already at 1.0.1, yet this one starts at
        // 1.0.0: the version is kept for each language.
        EXPECT_EQ(files.getLocalVersion(), "1.0.0");
        login();
        EXPECT_TRUE(runUntil([this] { return question() != ""; }));
        EXPECT_EQ(question(), "update_content");
        answer();
        EXPECT_TRUE(runUntil([&] { return files.getLocalVersion() == "1.0.1"; }));
        EXPECT_EQ(game.getLoginState(), E_LoginState_None); // begins anew with them
        // Only the manifest and this language's file are fetched, though the manifest lists both
        // editions.
        EXPECT_EQ(web.asked(), "release/project_12_1.0.1.manifest dl_resource_" + file + "/a.txt ");
        // With the new files in place the same configuration leads straight into the game.
        login();
        EXPECT_TRUE(game.isGameState());
    }
    // The environment is a singleton, so the language would otherwise stay Arabic after this test.
    CSystemEnvironment::singleton().setCurLanguage(kEnglish);
}

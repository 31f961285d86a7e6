/*
 * Provides the fixture that takes the game from its login state to a running one. The constructor
 * prepares files, connection and platform answers and collects tips, percentages and notices; a
 * test may then change config, hasNetwork or the server before it calls login(). Each frame first
 * runs the posted callbacks and then the game, which is how the platform's answers get in.
 */
#pragma once
#include "App/PlatformImpl.h"
#include "Config/Xml/PrevImage.h"
#include "Engine/App/MainThread.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Java/JavaCallback.h"
#include "Logic/CGameLogic.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Account/LoginMsg.h"
#include "Tests/App/AppTest.h"

// The road into the game without its screens. The platform answers as a phone does; the test gives the server
// configuration and plays the servers.
class Road : public AppTest {
protected:
    // begin() runs while game is being initialised, before config and the members after it exist.
    // It is static for that reason, and the answers below read those members only when they are
    // asked.
    explicit Road(IConnection* connection = nullptr) : game(begin(connection ? connection : &server))
    {
        const auto answerWith = [](const char* callback, const Texts& texts) {
            return [=](auto&) { return callBack(callback, texts); };
        };
        java().answer("IsNetworkConnected", [this](auto&) { return JavaValue{hasNetwork}; });
        // Builds the answer at the time of the request, so a config set after construction still
        // counts.
        java().answer("requestGameConfig", [this](auto&) {
            return callBack("retGameConfig", {config, std::to_string(server.now()), "192.0.2.1"});
        });
        java().answer("autoLogin", answerWith("retLoginAccontSuccess", {"1001", "key", "0", "1", "Merrit"}));
        java().answer("showAgreement", answerWith("retNotShowAgreement", {}));
        listen(game.tipChanged, [this](const std::string& id, const auto&) { loginTips.push_back(id); });
        listen(game.percentReached, [this](float percent) { percents.push_back(int(percent)); });
        listen(game.noticeDue, [this](const SLoginNotice& notice) { notices.push_back(notice); });
        game.SetGameState(E_Game_State::Login);
        game.preInitData();
    }
    using Texts = std::vector<std::string>;
    static JavaValue callBack(const char* name, const Texts& texts) // in the next frame
    {
        // Copies the texts because the caller's are gone by the next frame. The name is copied
        // only as a pointer and must outlive the call, as a literal does.
        MainThread::post([=] { jni::Callback::call(name, texts); });
        return {};
    }
    // Builds the configuration as XML: one array element with ip and port per host, and then more,
    // placed inside the root beside the server list.
    static std::string servers(const Texts& hosts, const std::string& more = {}, int port = 7300)
    {
        std::string text = "<root><LoginServer>";
        for (const auto& host : hosts)
            text += "<array><ip>" + host + "</ip><port>" + std::to_string(port) + "</port></array>";
        return text + "</LoginServer>" + more + "</root>";
    }
    void login() // until the game runs, or something stops it
    {
        game.loginStart();
        run(10);
    }
    std::string question() const // what blocks the game: its text
    {
        const auto& open = Questions::singleton().getOpen();
        // Takes the last entry in the order of the keys; answer() picks the same one, so the two
        // always speak of the same question.
        return open.empty() ? "" : open.rbegin()->second.textId;
    }
    void answer(int event = Questions::kConfirmed)
    {
        // Also guards the next line, since an empty map has no last entry to read.
        ASSERT_NE(question(), "");
        Questions::singleton().answer(Questions::singleton().getOpen().rbegin()->first, event);
        run();
    }

    CGameLogic& game;
    std::string config = servers({"one"});
    bool hasNetwork = true;
    Texts loginTips;
    std::vector<int> percents;
    std::vector<SLoginNotice> notices;

private:
    static CGameLogic& begin(IConnection* connection)
    {
        MessageSubject::singleton().setConnection(connection);
        Files::singleton().setSearchPaths({"resource/", ""});
        memoryFiles()["pmrt_new/font/font_battle1.fnt"] = "font";
        memoryFiles()[PrevImageXml::file] = "<root/>"; // threads would load them, in real time
        setVersion("version='1.2.0' LoginControl='1'");
        return CGameLogic::singleton();
    }
    void stepGame(float seconds) override
    {
        // Posted callbacks go first, so that the update of the same frame already sees what they
        // brought.
        MainThread::run();
        game.Update(seconds);
    }
};

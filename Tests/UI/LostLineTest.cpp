#include "Base/LeftOut.h"
#include "Engine/Java/JavaBridge.h"
#include "Engine/Widgets/ListView.h"
#include "Engine/Widgets/Text.h"
#include "Engine/Widgets/TextField.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/CGameLogic.h"
#include "Logic/ToldAgain.h"
#include "Protocol/Account/LoginMsg.h"
#include "Tests/UI/Probe.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Foundation/MessageBox/CMessageBoxChoice.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/UIManager.h"

// After a lost line nothing waits for what went with it: no list stays empty, no button off, and each asks again. What is
// shown stays until it is told anew, and before the first answer nothing is denied. The local server never gets what is
// sent while the line is dying.
namespace {

class Line final : public IConnection, Listening {
public:
    explicit Line(LocalServer& server) : m_server(server)
    {
        listen(
            server.connectResult, [this](coState request, bool isOpen) { connectResult(request, isOpen); });
        listen(server.connectionFailed, [this] { connectionFailed(); });
    }
    bool connectServer(const std::string& host, uint16_t port, coState request) override
    {
        isDying = false;
        return m_server.connectServer(host, port, request);
    }
    coState getConnectState() const override { return m_server.getConnectState(); }
    bool sendMsg(const unsigned char* frame, int length) override
    {
        lost += isDying;
        return isDying || m_server.sendMsg(frame, length);
    }
    std::unique_ptr<CMsg> PickMsg() override { return m_server.PickMsg(); }
    void disConnectAndClearData() override { m_server.disConnectAndClearData(); }
    bool isDying = false;
    int lost = 0;

private:
    LocalServer& m_server;
};

using Sights = std::map<std::string, Widget*>; // what one sees, by its way down from the screen

void collect(Node& node, const std::string& way, Sights& sights)
{
    if (!node.isVisible()) return;
    if (auto* widget = dynamic_cast<Widget*>(&node)) sights[way] = widget;
    std::map<std::string, int> names;
    for (const auto& child : node.getChildren()) {
        const std::string name = child->getName().empty() ? child->kind() : child->getName();
        collect(*child, way + '/' + name + '#' + std::to_string(names[name]++), sights);
    }
}

Sights sightsIn(Node& screen)
{
    Sights sights;
    collect(screen, "", sights);
    return sights;
}

class LostLine : public ScreenTest, public testing::WithParamInterface<Sample> {
protected:
    LostLine()
    {
        MessageSubject::singleton().setConnection(&line);
        java().answer("IsNetworkConnected", [](auto&) { return JavaValue{true}; });
        setDevice(720, 1280);
        game().SetGameState(E_Game_State::InGame);
        enterSample();
        server.once<CMSG_ENTER_GAME_REQUEST>([](auto&) {}); // he is there already
        tell(CMSG_LOGIN_RETURN{
            .gameServerHost = "here", .gameServerPort = 7300, .loginToken = "local", .result = 1});
        run(0.2);
        game().stopTimeOut();
        onValueLeftOut = nullptr; // the gallery looks at the texts
    }
    Ref<Node> open()
    {
        closeAll();
        return Ref<Node>(GetParam().open());
    }
    Ref<Node> openAsKnown() // to the server, not only to the sample
    {
        const Ref<Node> opened = open();
        run(0.3);
        breakLine();
        return opened && opened->getParent() ? opened : Ref<Node>();
    }
    void closeAll()
    {
        CMessageBoxMgr::singleton().closeAll();
        for (IUniqueDialog* screen : UIManager::singleton().getOpenScreens())
            screen->closeDirectly();
        if (GetParam().close) GetParam().close();
        run(0.1);
    }
    void breakLine() // and it comes back
    {
        server.cut();
        run(1.5);
        ASSERT_TRUE(game().isActiveState());
        ASSERT_EQ(server.getConnectState(), coState::QuickLogin);
    }
    Line line{server};
    int steps = 30; // each takes some messages

private:
    void stepGame(float seconds) override
    {
        for (int i = 0; i < steps; ++i)
            game().Update(i ? 0 : seconds);
    }
};

bool isClock(const std::string& text) // it goes on by itself
{
    for (size_t at = text.find(':'); at != std::string::npos; at = text.find(':', at + 1))
        if (at && std::isdigit(static_cast<unsigned char>(text[at - 1])) &&
            std::isdigit(static_cast<unsigned char>(text[at + 1])))
            return true;
    return false;
}

std::map<std::string, std::string> textsIn(Node& screen)
{
    std::map<std::string, std::string> texts;
    for (const auto& [way, widget] : sightsIn(screen))
        if (const auto* text = dynamic_cast<Text*>(widget); text && !isClock(text->getText()))
            texts[way] = text->getText();
    return texts;
}

std::map<std::string, size_t> rowsIn(Node& screen)
{
    std::map<std::string, size_t> rows;
    for (const auto& [way, widget] : sightsIn(screen))
        if (const auto* list = dynamic_cast<ListView*>(widget))
            rows[way] = list->getItems().size();
        else if (auto* table = dynamic_cast<TableView*>(widget))
            rows[way] = table->getRows();
    return rows;
}

void answerYes()
{
    const auto tap = [](Controls& ui, const char* yes) {
        Widget* button = ui.find(Name<Widget>(yes));
        if (button && button->isShown()) button->click();
    };
    auto* box = CUIDialogManager::getUIByName("messagebox_ok");
    if (box && box->isOpen()) tap(box->ui, "m_pButtonConfirm");
    if (auto* choice = CMessageBoxChoice::_getDialog()) tap(choice->ui, "m_pButtonYes");
    ReleasePool::drain();
}

} // namespace

TEST_P(LostLine, AScreenAsksAgainForWhatItShows)
{
    const auto openAndLoseLine = [&](bool isDying) {
        line.isDying = isDying;
        const Ref<Node> screen = open();
        run(0.3);
        breakLine();
        run(0.5);
        return screen && screen->getParent() ? rowsIn(*screen) : std::map<std::string, size_t>();
    };
    const auto rows = openAndLoseLine(true);
    if (std::ranges::none_of(rows, [](const auto& list) { return !list.second; })) return;
    for (const auto& [list, wanted] : openAndLoseLine(false)) {
        const auto found = rows.find(list);
        if (found != rows.end() && wanted) {
            EXPECT_GT(found->second, 0u) << list;
        }
    }
}

TEST_P(LostLine, NoButtonStaysOff)
{
    Ref<Node> screen = openAsKnown();
    if (!screen) return;
    std::set<std::string> tapped;
    for (const auto& [way, _] : sightsIn(*screen)) {
        const std::string name = way.substr(way.rfind('/') + 1);
        const Sights sights = sightsIn(*screen);
        const auto found = sights.find(way);
        if (found == sights.end() || !found->second->getClickFunction()) continue;
        const Ref<Widget> button = found->second;
        const bool canTap = button->isShown() && button->isEnabled() && button->isTouchEnabled();
        if (!canTap || !tapped.insert(name).second) continue; // of many rows one will do
        line.isDying = true;
        line.lost = 0;
        button->click();
        ReleasePool::drain();
        run(0.4);
        answerYes();
        run(0.1);
        line.isDying = false;
        if (!game().isActiveState()) return; // it ends the game, or begins it anew
        if (line.lost) {
            breakLine();
            run(0.2);
            const Sights after = sightsIn(*screen);
            const auto same = after.find(way);
            const bool waitsForMore = // the end of a fight for its report, a purchase for the store
                LogicBattle::singleton().getState() != LogicBattle::State::Idle || name == "m_pButtonCost#0";
            EXPECT_TRUE(same == after.end() || same->second->isEnabled() || waitsForMore) << name;
        }
        CMessageBoxMgr::singleton().closeAll();
        for (IUniqueDialog* other : UIManager::singleton().getOpenScreens())
            if (other != screen.get()) other->closeDirectly();
        if (screen->getParent()) continue;
        screen = openAsKnown();
        if (!screen) return;
    }
}

TEST_P(LostLine, WhatIsTypedStays)
{
    const Ref<Node> screen = openAsKnown();
    if (!screen) return;
    const auto texts = [&] {
        std::map<std::string, std::string> typed;
        for (const auto& [way, widget] : sightsIn(*screen))
            if (const auto* field = dynamic_cast<TextField*>(widget)) typed[way] = field->getText();
        return typed;
    };
    for (const auto& [_, widget] : sightsIn(*screen))
        if (auto* field = dynamic_cast<TextField*>(widget)) {
            field->openKeyboard();
            View::singleton().getTextInput()->insert("7");
        }
    const auto typed = texts();
    if (typed.empty()) return;
    breakLine();
    run(0.5);
    EXPECT_EQ(texts(), typed);
}

TEST_P(LostLine, WhatIsShownStaysWhileTheLineIsAway)
{
    const std::string_view name = GetParam().name;
    const bool runsByItself = name == "login" || name == "skirmish";
    const Ref<Node> screen = openAsKnown();
    if (!screen || runsByItself) return;
    const auto before = textsIn(*screen);
    server.cut();
    run(0.25);
    ASSERT_TRUE(isToldAgain());
    listen(game().userInfoComplete, [this] { server.delayMs = 1000; }); // what it asks for again comes late
    steps = 1; // what the server tells first stands on what it tells last
    for (int i = 0; i < 100 && isToldAgain(); ++i) {
        ASSERT_EQ(textsIn(*screen), before);
        run(0.01);
    }
    EXPECT_FALSE(isToldAgain());
    steps = 30;
    run(0.2);
    const auto now = textsIn(*screen);
    for (const auto& [way, text] : before)
        EXPECT_TRUE(now.contains(way)) << way << ": " << text;
    EXPECT_EQ(CLoadingManager::singleton().countWaiting(), 0u) << "a spinner covers what he reads";
}

TEST_P(LostLine, NothingIsSaidBeforeItIsKnown)
{
    const std::string_view name = GetParam().name;
    const bool runsByItself = name == "login" || name == "skirmish" || name == "league buildings";
    if (runsByItself) return;
    server.delayMs = 1000;
    s_tellsSamples = false;
    const Ref<Node> screen = open();
    s_tellsSamples = true;
    if (!screen) return;
    run(0.5);
    const auto before = textsIn(*screen);
    run(1.5);
    if (!screen->getParent()) return;
    auto now = textsIn(*screen);
    for (const auto& [way, text] : before) // more may follow
        EXPECT_TRUE(now.contains(way) && now[way].starts_with(text))
            << way << ": " << text << " -> " << now[way];
}

INSTANTIATE_TEST_SUITE_P(All, LostLine, testing::ValuesIn(Samples::all()), [](const auto& info) {
    std::string name = info.param.name;
    std::replace(name.begin(), name.end(), ' ', '_');
    return name;
});

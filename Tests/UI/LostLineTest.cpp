#include "Base/LeftOut.h"
#include "Engine/Java/JavaBridge.h"
#include "Engine/Widgets/ListView.h"
#include "Engine/Widgets/TextField.h"
#include "Logic/CGameLogic.h"
#include "Logic/CLoadingManager.h"
#include "Protocol/Account/LoginMsg.h"
#include "Tests/UI/Probe.h"
#include "Tests/UI/Samples/Samples.h"

// A lost line takes nothing from what he sees and types, and before the server's first answer nothing is denied.
namespace {

class LostLine : public ScreenTest, public testing::WithParamInterface<Sample> {
protected:
    LostLine()
    {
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
    void loseLine() // and it comes back
    {
        server.cut();
        run(1.5);
        ASSERT_EQ(server.getConnectState(), coState::QuickLogin);
    }

private:
    void stepGame(float seconds) override
    {
        constexpr int kSteps = 30; // each takes some messages
        for (int i = 0; i < kSteps; ++i)
            game().Update(i ? 0 : seconds);
    }
};

bool isClock(const std::string& text)
{
    for (size_t at = text.find(':'); at != std::string::npos; at = text.find(':', at + 1))
        if (at && std::isdigit(static_cast<unsigned char>(text[at - 1])) &&
            std::isdigit(static_cast<unsigned char>(text[at + 1])))
            return true;
    return false;
}

using Sights = std::map<std::string, std::string>; // what one reads, by its way down from the screen

void collect(Node& node, const std::string& way, Sights& sights)
{
    if (!node.isVisible()) return;
    if (const auto* text = dynamic_cast<const TextHolder*>(&node)) sights[way] = text->getText();
    const auto* list = dynamic_cast<const ListView*>(&node);
    auto* table = dynamic_cast<TableView*>(&node);
    if (list || table) sights[way] = (list ? list->getItems().size() : table->getRows()) ? "rows" : "";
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

void typeInto(Node& node) // each of its fields
{
    if (!node.isVisible()) return;
    if (auto* field = dynamic_cast<TextField*>(&node)) {
        field->openKeyboard();
        View::singleton().getTextInput()->insert("seven 7");
    }
    for (const auto& child : std::vector(node.getChildren()))
        typeInto(*child);
}

void expectKept(const Sights& before, Sights now, const char* when) // more may follow
{
    for (const auto& [way, text] : before) {
        const bool goesOn = isClock(text) || isClock(now[way]); // or a title takes turns with it
        EXPECT_TRUE(goesOn || now[way].starts_with(text))
            << when << way << ": " << text << " -> " << now[way];
    }
}

} // namespace

TEST_P(LostLine, LeavesWhatHeSees)
{
    static const std::set<std::string> s_runByThemselves = {
        "login",      "opening story", "skirmish",     "league building", "league buildings",
        "wife cards", "wife dinner",   "wife pillows", "wife roses"};
    if (s_runByThemselves.contains(GetParam().name)) return;
    server.delayMs = 1000;
    s_tellsSamples = false;
    const Ref<Node> screen(GetParam().open());
    s_tellsSamples = true;
    if (!screen) return;
    run(0.5);
    const Sights early = sightsIn(*screen);
    run(1.5);
    if (!screen->getParent()) return;
    expectKept(early, sightsIn(*screen), "denied too early: ");

    server.delayMs = 0;
    loseLine(); // the sample may have forgotten what the server knows
    if (!screen->getParent()) return;
    typeInto(*screen);
    const Sights before = sightsIn(*screen);
    loseLine();
    expectKept(before, sightsIn(*screen), "lost: ");
    EXPECT_EQ(CLoadingManager::singleton().countWaiting(), 0u) << "a spinner covers what he reads";
}

INSTANTIATE_TEST_SUITE_P(All, LostLine, testing::ValuesIn(Samples::all()), [](const auto& info) {
    std::string name = info.param.name;
    std::replace(name.begin(), name.end(), ' ', '_');
    return name;
});

#include "Engine/Core/Random.h"
#include "Logic/CGameLoad.h"
#include "Logic/GameReloadManager.h"
#include "Logic/PlayerUser.h"
#include "Tests/UI/Gallery.h"
#include "Tests/UI/Samples/Samples.h"

// Whoever plays next on the same phone reads there what he would read on a new one, and nothing of the player before him.
namespace {
class NextPlayer : public ScreenTest, public testing::WithParamInterface<Sample> {
protected:
    static void addTexts(const Node& node, std::string& texts)
    {
        if (!node.isVisible()) return;
        if (const auto* holder = dynamic_cast<const TextHolder*>(&node); holder && !holder->getText().empty())
            texts += node.getName() + ": " + holder->getText() + '\n';
        for (const auto& child : node.getChildren())
            addTexts(*child, texts);
    }
    std::string read()
    {
        std::string texts;
        const Ref<Node> screen(GetParam().open());
        if (!screen) return texts;
        run();
        addTexts(*screen, texts);
        auto* dialog = dynamic_cast<IUniqueDialog*>(screen.get());
        dialog ? dialog->closeDirectly() : GetParam().close();
        return texts;
    }
    static void begin(int64_t account)
    {
        GameReloadManager::singleton().doReloaded();
        GetMainPlayer()->changePlayer(account);
    }
    // What the game knows by itself: the server is silent, the time and all chances are the same.
    std::string readWithoutServer(int64_t account)
    {
        begin(account);
        server.disConnectAndClearData();
        SSTimer::singleton().initServerTime(1'700'000'000);
        randomEngine().seed(1);
        return read();
    }
};
} // namespace

TEST_P(NextPlayer, ReadsNothingOfTheFormerOne)
{
    constexpr int64_t kFormer = 1001, kNext = 2001;
    useSample(kEnglish);
    for (int row = 0; CGameLoad::makeManagers(row);)
        ++row;
    const std::string onNewPhone = readWithoutServer(kNext);
    begin(kFormer);
    server.accept();
    enter();
    game().userInfoComplete();
    read();
    EXPECT_EQ(readWithoutServer(kNext), onNewPhone);
}
INSTANTIATE_TEST_SUITE_P(All, NextPlayer, testing::ValuesIn(Samples::all()), [](const auto& info) {
    std::string name = info.param.name;
    std::replace(name.begin(), name.end(), ' ', '_');
    return name;
});

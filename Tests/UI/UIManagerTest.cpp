#include "UI/Foundation/UIManager.h"

#include "Config/Model.h"
#include "Engine/App/View.h"
#include "Engine/Core/Log.h"
#include "Engine/Render/Texture.h"
#include "Logic/PlayerUser.h"
#include "Render/RenderMgr.h"
#include "Tests/UI/Probe.h"
#include "UI/Foundation/IEffect.h"

namespace {

std::string s_steps; // what the screens went through

template <int kNumber>
class Page final : public UniqueDialog<Page<kNumber>, int> {
    using Base = UniqueDialog<Page<kNumber>, int>;

public:
    Page()
        : Base(
              {.layout = kNumber == 3 ? "ui/window.csb" : "ui/page.csb",
               .level = kNumber < 10 ? kNumber * 10 : kNumber,
               .autoClosable = kNumber != 1})
    {
    }
    void handleCustomData(const int&) override { s_steps += "handle" + std::to_string(this->data) + ' '; }
    void bindController() override { s_steps += "bind "; }
    void initControls() override { s_steps += this->getParent() ? "controls " : "too early "; }
    void initData(const int&) override { s_steps += "data" + std::to_string(this->data) + ' '; }
    void onClose() override { s_steps += "close "; }
};
using Low = Page<1>; // stays when all others are closed
using High = Page<2>;
using Popup = Page<3>;
using Beside = Page<20>; // as high as High

class Late final : public UniqueDialog<Late> { // its event has just ended
public:
    Late() : UniqueDialog({.layout = "ui/page.csb"}) {}
    void bindController() override { closeUI(); }
};

class Screens : public ScreenTest {
protected:
    Screens()
    {
        s_steps.clear();
        memoryFiles()["ui/page.csb"] = "panel - 0 0 768 1366\n  button m_pBtnClose 0 0 90 90 \"\"\n";
        memoryFiles()["ui/window.csb"] = "panel - 0 0 768 1366\n  panel touchclose 0 0 768 1366\n";
    }
    template <class... S>
    static std::string visible() // which of them are: "101"
    {
        std::string all;
        ((all += S::_getDialog() ? S::_getDialog()->isVisible() ? "1" : "0" : "-"), ...);
        return all;
    }
    static void pressBack()
    {
        EventDispatcher::singleton().keyReleased(kBackKey);
        ReleasePool::drain();
    }
};

} // namespace

TEST_F(Screens, OneThatIsOpenedAgainComesToTheFront)
{
    showUniqueDialog<High>();
    showUniqueDialog<Beside>();
    EXPECT_EQ((visible<High, Beside>()), "01");
    showUniqueDialog<High>();
    EXPECT_EQ((visible<High, Beside>()), "10");
}

TEST_F(Screens, FullOneHidesWhatLiesBelow)
{
    showUniqueDialog<Low>();
    showUniqueDialog<Popup>();
    EXPECT_EQ((visible<Low, High, Popup>()), "1-1");
    auto* high = showUniqueDialog<High>(); // above the window, whatever their levels are
    EXPECT_EQ((visible<Low, High, Popup>()), "010");
    high->playOpenUIAnimation();
    EXPECT_EQ((visible<Low, High, Popup>()), "111") << "while it opens";
    run(0.5);
    EXPECT_EQ((visible<Low, High, Popup>()), "010");
    high->closeUI();
    EXPECT_EQ((visible<Low, High, Popup>()), "1-1") << "while it closes";
    EXPECT_TRUE(high->getParent());
    run(0.5);
    EXPECT_EQ(UIManager::singleton().getOpenScreens().size(), 2u);
}

TEST_F(Screens, WindowsJumpIntoTheirPlaces)
{
    memoryFiles()["ui/window.csb"] = "panel - 0 0 768 1366\n  panel touchclose 0 0 768 1366\n"
                                     "  panel m_pPanelBox 0 0 90 90\nanim open_ui 0 12\n"
                                     "  m_pPanelBox scale 0:0.7 12:1\n";
    const auto* window = showUniqueDialog<Popup>();
    run();
    const Node* box = window->ui.reader.FindController("m_pPanelBox");
    EXPECT_LT(box->getScaleX(), 0.9f);
    run(0.3);
    EXPECT_EQ(box->getScaleX(), 1);
}

TEST_F(Screens, OpenOnceAndHearOfEveryOpening)
{
    showUniqueDialog<High>(1);
    showUniqueDialog<High>(2);
    EXPECT_EQ(s_steps, "handle1 bind controls data1 data2 ");
    High::_getDialog()->closeUI();
    showUniqueDialog<High>(3)->closeDirectly(); // while the other one leaves
    EXPECT_EQ(s_steps, "handle1 bind controls data1 data2 close handle3 bind controls data3 close ");
}

TEST_F(Screens, OneThatClosesWhileItOpensIsNotThere)
{
    const size_t before = UIManager::singleton().getOpenScreens().size();
    EXPECT_FALSE(showUniqueDialog<Late>());
    EXPECT_EQ(UIManager::singleton().getOpenScreens().size(), before);
}

TEST_F(Screens, LeaveInTheirOwnWays)
{
    const auto openAll = [] {
        showUniqueDialog<Low>();
        showUniqueDialog<High>();
        showUniqueDialog<Popup>();
    };
    openAll();
    int quits = 0;
    listen(UIManager::singleton().quitAsked, [&] { ++quits; });
    pressBack();
    EXPECT_EQ((visible<Low, High, Popup>()), "01-");
    pressBack();
    EXPECT_EQ((visible<Low, High, Popup>()), "1--");
    EXPECT_EQ(quits, 0);
    pressBack();
    EXPECT_EQ((visible<Low, High, Popup>()), "1--") << "the back key does not close it";
    EXPECT_EQ(quits, 1);
    openAll();
    UIManager::singleton().closeAllAutoCloseDialog();
    EXPECT_EQ((visible<Low, High, Popup>()), "1--");
    openAll();
    GameReloadManager::singleton().doReloaded();
    EXPECT_EQ((visible<Low, High, Popup>()), "---");
}

TEST_F(Screens, FullOnesLeaveRoomForACutOut)
{
    View& view = View::singleton();
    const float height = view.getDesignSize().h;
    const auto place = [](IUniqueDialog* screen) {
        const Rect box = screen->getBoundingBox();
        screen->closeDirectly();
        return std::pair(box.y, box.h);
    };
    view.setSafeArea(true, 60, 30);
    EXPECT_EQ(place(showUniqueDialog<High>()), std::pair(30.f, height - 90));
    EXPECT_EQ(place(showUniqueDialog<Popup>()), std::pair(0.f, height));
    view.setSafeArea(false, 60, 30);
    EXPECT_EQ(place(showUniqueDialog<High>()), std::pair(0.f, height));
}

TEST_F(Screens, LogTellsWhichPicturesAreHeld)
{
    const std::string drawing =
        "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 4 4'><path d='M0 0h4v4H0Z'/></svg>";
    std::vector<Ref<Texture>> held;
    for (int i = 0; i < 50; ++i)
        held.push_back(TextureCache::singleton().add(
            "held" + std::to_string(i), std::vector<uint8_t>(drawing.begin(), drawing.end())));
    static std::vector<std::string> s_lines;
    const auto told = [](int tag) {
        s_lines.clear();
        setLogListener([](const std::string& line) { s_lines.push_back(line); });
        UIManager::singleton().printCachedTexLog(tag);
        setLogListener(nullptr);
        std::string all;
        for (const std::string& line : s_lines) {
            EXPECT_LE(line.size(), 1000u);
            all += line;
        }
        return all;
    };
    EXPECT_NE(told(0).find("held49: "), std::string::npos);
    held.resize(1);
    const std::string purged = told(1);
    EXPECT_NE(purged.find("held0: "), purged.npos);
    EXPECT_EQ(purged.find("held49: "), purged.npos);
}

// What moves in layouts

TEST_F(Screens, AnimationsPlayOnByTheirNames)
{
    memoryFiles()["ui/a.csb"] = "panel - 0 0 9 9\n  node A 0 0 0 0\n"
                                "anim open_ui 0 6\n  A position 0:0,0 6:6,0\n"
                                "anim begin_turn 10 16\n  A position 10:10,0 16:16,0\n"
                                "anim turn_turn 20 26\n  A position 20:20,0 26:26,0\n";
    const struct {
        const char* key;
        bool loops;
        int ends;          // in a second
        float least, most; // where the control is then
    } cases[] = {
        {"open_ui", false, 1, 6, 6},
        {"begin", true, 9, 20, 26},
        {"turn", true, 10, 20, 26},
        {"none", false, 0, 0, 0}};
    for (const auto& c : cases) {
        const auto panel = makeCell<IBaseUIComponent>("ui/a.csb");
        UIManager::singleton().addGameUI(panel.get(), 1);
        int ends = 0;
        panel->ui.reader.PlayAnimation(c.key, [&] { ++ends; });
        run(1);
        const float x = panel->ui.reader.FindController("A")->getPosition().x;
        EXPECT_EQ(panel->ui.reader.isLoop(c.key), c.loops) << c.key;
        EXPECT_EQ(ends, c.ends) << c.key;
        EXPECT_TRUE(x >= c.least && x <= c.most) << c.key << ' ' << x;
        panel->removeFromParent();
    }
}

struct Copyable final : IBaseUIComponent {
    Copyable() : IBaseUIComponent("ui/a.csb") {}
    Ref<Node> createCloneInstance() const override { return make<Copyable>(); }
};

TEST_F(Screens, CopiedCellMovesOnItsOwn)
{
    memoryFiles()["ui/a.csb"] =
        "panel - 0 0 9 9\n  node A 0 0 0 0\nanim open_ui 0 6\n  A position 0:0,0 6:6,0\n";
    const auto cell = makeCell<Copyable>();
    const Ref<Node> copy = cell->clone();
    UIManager::singleton().addGameUI(copy.get(), 1);
    Controls& ui = static_cast<Copyable&>(*copy).ui;
    ui.reader.PlayAnimation("open_ui");
    run(1);
    EXPECT_EQ(ui.reader.FindController("A")->getPosition().x, 6);
    EXPECT_EQ(cell->ui.reader.FindController("A")->getPosition().x, 0);
}

TEST_F(Screens, EffectsEndByThemselvesUnlessTheyLoop)
{
    memoryFiles()[EffectConfigManager::file] =
        "<effects><effect ID='1' File='ui/once.csb' Scale='2'/><effect ID='2' File='ui/always.csb'/>"
        "<effect ID='3' File='ui/once.csb' Type='flyer' Gravity='100'/></effects>";
    memoryFiles()["ui/once.csb"] = "panel - 0 0 9 9\nanim autoplay 0 30\n";
    memoryFiles()["ui/always.csb"] = "panel - 0 0 9 9\nanim autoplay_autoplay 0 30\n";
    Node* layer = UIManager::singleton().getMainLayer();
    int ends = 0;
    const auto play = [&](int id) {
        return Ref<IEffect>(IEffect::createFromID(id, layer, nullptr, [&] { ++ends; }));
    };
    EXPECT_FALSE(play(9));
    const auto once = play(1), always = play(2);
    EXPECT_EQ(once->getScaleX(), 2);
    run(2);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(!once->getParent() && always->getParent());

    const auto thrown = play(3);
    thrown->RunActionByPoints(0.4f, {0, 0}, {40, 0});
    run(0.2);
    EXPECT_NEAR(thrown->getPosition().x, 20, 0.01);
    EXPECT_NEAR(thrown->getPosition().y, 2, 0.01); // 100 * 0.2 * 0.2 / 2
    run(0.2);
    EXPECT_NEAR(thrown->getPosition().y, 0, 0.01);
}

TEST_F(Screens, WhatAdornsMovesOnlyAfterATouch)
{
    memoryFiles()[EffectConfigManager::file] = "<effects><effect ID='1' File='ui/sign.csb'/></effects>";
    memoryFiles()["ui/sign.csb"] =
        "panel - 0 0 9 9\n  node A 0 0 0 0\nanim autoplay_autoplay 0 60\n  A position 0:0,0 60:60,0\n";
    RenderMgr& ground = RenderMgr::singleton();
    const auto scrollView = make<OffsetScrollView>(View::singleton().getDesignSize());
    ground.InitGround({}, -25);
    Node* map = ground.CreateGroundNode(*UIManager::singleton().getMainScene(), scrollView.get(), nullptr);
    for (Node* place : {UIManager::singleton().getMainLayer(), map}) {
        const IEffect* sign = IEffect::adorn(1, place);
        const auto isMoving = [&] {
            const float before = sign->ui.reader.FindController("A")->getPosition().x;
            run(0.3);
            return sign->ui.reader.FindController("A")->getPosition().x != before;
        };
        EXPECT_FALSE(isMoving());
        View::singleton().touchBegan(0, {10, 10});
        View::singleton().touchEnded(0, {10, 10});
        EXPECT_TRUE(isMoving()) << (place == map ? "on a map" : "on a screen");
        run(2);
        EXPECT_FALSE(isMoving());
    }
    ground.clearMap();
}

TEST_F(Screens, EffectThatNeverPlayedShowsItsFrames)
{
    memoryFiles()["ui/fill.csb"] =
        "panel - 0 0 9 9\n  node A 0 0 0 0\nanim fill 0 60\n  A position 0:0,0 60:60,0\n";
    EffectConfig config;
    config.File = "ui/fill.csb";
    const auto effect = IEffect::create(config, UIManager::singleton().getMainLayer());
    for (const auto& [frame, x] : {std::pair{30, 30}, {99, 60}, {-1, 0}}) {
        effect->ShowAnimationFrame(frame);
        run(0.1);
        EXPECT_EQ(effect->ui.reader.FindController("A")->getPosition().x, x) << frame;
    }
}

TEST_F(Screens, ResourcesFlyToTheirIcon)
{
    memoryFiles()[EffectConfigManager::file] = "<effects><effect ID='1002' File='ui/always.csb'/></effects>";
    memoryFiles()["ui/always.csb"] = "panel - 0 0 9 9\nanim autoplay_autoplay 0 30\n";
    memoryFiles()["ui/page.csb"] = "panel - 0 0 768 1366\n  text m_pTextMain_resource1 0 0 90 30 \"\"\n"
                                   "  image m_pImageMain_resource2 500 1300 60 60 scale=0.5\n"
                                   "  image m_pImgItem 100 200 40 40\n";
    auto* screen = showUniqueDialog<High>();
    run(0.4); // until it has opened
    const Node* icon = screen->ui.reader.FindController("m_pImageMain_resource2");
    const auto fly = [&](int attribute) {
        screen->flyResource(screen->ui.reader.FindController("m_pImgItem"), attribute);
        return Ref<IEffect>(dynamic_cast<IEffect*>(screen->getChildren().back().get()));
    };
    EXPECT_FALSE(fly(kAttrWood)) << "the bar has no such icon";
    const auto effect = fly(kAttrFood);
    ASSERT_TRUE(effect);
    EXPECT_EQ(effect->getPosition(), (Vec2{120, 220}));
    run(0.9);
    EXPECT_EQ(effect->getPosition(), icon->getPosition());
    run(0.1);
    EXPECT_GT(icon->getScaleX(), 1);
    run(0.3);
    EXPECT_FLOAT_EQ(icon->getScaleX(), 0.5f);
    EXPECT_FALSE(effect->getParent());
}

#include "Base/DateTime.h"
#include "Config/Model.h"
#include "Engine/App/Director.h"
#include "Engine/Render/ProgramState.h"
#include "Engine/Render/Sprite.h"
#include "Logic/CGameLogic.h"
#include "Logic/CLoadingManager.h"
#include "Logic/CUserManager.h"
#include "Logic/PlayerUser.h"
#include "Net/Taps.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Events/AskAnswerMsg.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Tests/UI/Gallery.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/CLoadingUI.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Inputs/InputBoxUI.h"
#include "UI/Foundation/Inputs/TextInputs.h"
#include "UI/Foundation/Lists/Tabs.h"
#include "UI/Foundation/Menus/CFlyMenu.h"
#include "UI/Foundation/Menus/FilterUI.h"
#include "UI/Foundation/Menus/ModelPopMenu.h"
#include "UI/Foundation/MessageBox/CMessageBoxChoice.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Nodes/BatchNodes.h"
#include "UI/Foundation/Nodes/CUIPageView.h"
#include "UI/Foundation/Nodes/CUIShaderManager.h"
#include "UI/Foundation/Nodes/CUITextEditor.h"
#include "UI/Foundation/Nodes/CUIWipeNode.h"
#include "UI/Foundation/SceneChangeUI.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Store/CBuyResourceUI.h"

namespace {

class Kingdom final : public UniqueDialog<Kingdom> {
public:
    Kingdom() : UniqueDialog({.layout = "ui/kingdom.csb"}) {}
};

class Province final : public UniqueDialog<Province> {
public:
    Province() : UniqueDialog({.layout = "ui/kingdom.csb"}) {}
};

struct Good final : IBaseUIComponent {
    Good() : IBaseUIComponent("good.csb") {}
};

class Foundation : public ScreenTest {
protected:
    static Node& layer() { return *UIManager::singleton().getMainLayer(); }
    static void touch(std::vector<Vec2> way)
    {
        Touch touch(0, way[0]);
        EventDispatcher::singleton().touchBegan(touch);
        for (size_t i = 1; i < way.size(); ++i) {
            touch.moveTo(way[i]);
            EventDispatcher::singleton().touchMoved(touch);
        }
        EventDispatcher::singleton().touchEnded(touch);
    }
};

} // namespace

TEST_F(Foundation, TopBarFollowsThePlayerAndSells)
{
    memoryFiles()["ui/kingdom.csb"] =
        "panel - 0 0 768 1366\n  layout - 0 1290 768 76 file=ui/top_bar.csb pin=top,left,right\n";
    useSample(kEnglish);
    GetMainPlayer()->setValue(kAttrGold, 5000);
    GetMainPlayer()->setValue(kAttrFood, 120000);
    Probe ui(showUniqueDialog<Kingdom>());
    EXPECT_EQ(ui.text("m_pBaseTxtGoldnum"), "5.0K");
    EXPECT_EQ(ui.text("m_pTextMain_resource2"), "120.0K");
    expectReadable(*Kingdom::_getDialog(), "top bar");
    savePicture("top bar");
    ui.click("m_pimgMain_resource2");
    ASSERT_TRUE(CBuyResourceUI::_getDialog());
    EXPECT_TRUE(Probe(CBuyResourceUI::_getDialog()).visible("m_pImageBtn_2")) << "food is chosen";
}

TEST_F(Foundation, LayoutsAreMadeByTheGamesReaders)
{
    memoryFiles()["ui/a.csb"] = "node Root 3 4 50 60\n  button Btn 0 0 9 9 \"\"\n  node3d Model 5 5 7 7\n";
    SimpleCSReader reader;
    ASSERT_TRUE(reader.Read("ui/a.csb"));
    EXPECT_TRUE(reader.FindWidget("Root"));
    EXPECT_FLOAT_EQ(dynamic_cast<Button*>(reader.FindController("Btn"))->getZoomScale(), 0.2f);
    EXPECT_FALSE(reader.FindController("Model"));
    EXPECT_EQ(reader.FindRoot()->getChildren().back()->getPosition(), Vec2());
}

TEST_F(Foundation, PicturesGoIntoImagesAndSprites)
{
    memoryFiles()["ui/kingdom.csb"] =
        "panel - 0 0 768 1366\n  image m_pImgIcon 0 0 9 9\n  sprite m_pimgEffect 0 0 9 9\n";
    useSample(kEnglish);
    Controls& ui = showUniqueDialog<Kingdom>()->ui;
    ui.image("m_pImgIcon", "theme/close");
    ui.image("m_pimgEffect", "theme/close");
    EXPECT_EQ(ui.find(Name<ImageView>("m_pImgIcon"))->getPicture(), "theme/close");
    EXPECT_EQ(ui.find(Name<Sprite>("m_pimgEffect"))->getPicture(), "theme/close");
}

TEST_F(Foundation, AnEffectPlaysInTheMiddleOfWhatItAdorns)
{
    memoryFiles()[EffectConfigManager::file] = "<e><effect ID='1' File='effect/point.csb' Scale='1'/>"
                                               "<effect ID='2' File='effect/banner.csb' Scale='1'/></e>";
    memoryFiles()["effect/point.csb"] = "panel - 0 0 0 0\n";
    memoryFiles()["effect/banner.csb"] = "panel - 0 0 60 20\n";
    memoryFiles()["ui/item.csb"] = "panel - 0 0 200 200\n  panel frame 10 10 100 40\n  node bare 5 5 0 0\n";
    const auto cell = makeCell<IBaseUIComponent>("ui/item.csb");
    ASSERT_TRUE(cell);
    const auto placeOf = [&](const char* holder, int effect) {
        cell->ui.effect(Name<>(holder), effect);
        return cell->ui.find(Name<>(holder))->getChildren().back()->getPosition();
    };
    EXPECT_EQ(placeOf("frame", 1), (Vec2{50, 20}));
    EXPECT_EQ(placeOf("frame", 2), (Vec2{20, 10}));
    EXPECT_EQ(placeOf("bare", 2), (Vec2{}));
}

TEST_F(Foundation, RepeatedPictureFillsACellOfAnySize)
{
    memoryFiles()["ui/a.csb"] =
        "panel - 0 0 300 200\n  sprite full_repeat_image 0 0 128 128 image=map/grass anchor=0,0\n";
    useSample(kEnglish);
    const auto cell = makeCell<IBaseUIComponent>("ui/a.csb");
    const Node* picture = cell->ui.reader.FindController("full_repeat_image");
    EXPECT_EQ(picture->getContentSize(), (Size{300, 200}));
    cell->setContentSize({500, 400});
    EXPECT_EQ(picture->getContentSize(), (Size{500, 400}));
}

TEST_F(Foundation, GrayReachesWhatDraws)
{
    auto panel = make<Layout>();
    auto image = make<ImageView>(), hidden = make<ImageView>();
    panel->addChild(image);
    panel->addChild(hidden);
    hidden->setVisible(false);
    const auto isGray = [](const Ref<ImageView>& view) {
        return view->getSlices().getProgramState()->getProgram() == ProgramCache::singleton().get("Gray");
    };
    CUIWalkForGray(panel.get());
    EXPECT_TRUE(isGray(image) && !isGray(hidden));
    SetNodeGray(panel.get(), true);
    EXPECT_TRUE(isGray(hidden));
    SetNodeGray(panel.get(), false);
    EXPECT_FALSE(isGray(image) || isGray(hidden));
}

TEST_F(Foundation, FieldsTakeWholeLetters)
{
    auto field = make<CUITextEditor>();
    layer().addChild(field);
    field->openKeyboard();
    const struct {
        int limit;
        const char *before, *typed, *after;
    } cases[] = {{5, "abc", "de", "abcde"},     {5, "abc", "def", "abcde"}, {5, "abcd", "é", "abcd"},
                 {5, "abcde", "f", "abcde"},    {2, "abcde", "f", "abcde"}, {0, "", "a", ""},
                 {-1, "abcdef", "g", "abcdefg"}};
    for (const auto& c : cases) {
        field->setLengthLimit(c.limit);
        field->setText(c.before);
        View::singleton().getTextInput()->insert(c.typed);
        EXPECT_EQ(field->getText(), c.after) << c.limit << ' ' << c.before << " + " << c.typed;
    }
    const struct {
        const char* property;
        int style;
    } properties[] = {{"a:1;fontStyle:4", 4}, {"fontStyle:", -1}, {"fontStyle", -1}, {"", -1}};
    for (const auto& [property, style] : properties) {
        field->setUserObject(make<LayoutProperty>(property));
        EXPECT_EQ(getFontStyleFromExtensionData(field.get()), style) << property;
    }
}

TEST_F(Foundation, InputBoxRefusesBlankAndLongNames)
{
    std::string confirmed;
    const struct {
        const char *text, *confirmed;
    } cases[] = {{"  ", ""}, {"0123456789abcdefg", ""}, {"a***b", ""}, {" ab ", " ab "}};
    for (const auto& c : cases) {
        auto* box = showUniqueDialog<InputBoxUI>(
            {.text = c.text, .confirmed = [&](const std::string& text) { confirmed = text; }});
        Probe(box).click("Button_1");
        EXPECT_EQ(confirmed, c.confirmed) << c.text;
        EXPECT_EQ(InputBoxUI::_getDialog() == nullptr, !confirmed.empty()) << c.text;
    }
    for (const auto& [typed, text] : {std::pair{"cdef", "abcd"}, {"سلام", "abس"}}) {
        auto* box = showUniqueDialog<InputBoxUI>({.text = "ab", .maxBytes = 4});
        box->ui.find(Name<TextField>("m_pTextFieldName"))->openKeyboard();
        View::singleton().getTextInput()->insert(typed);
        EXPECT_EQ(Probe(box).text("m_pTextFieldName"), text) << "no more can be typed";
    }
}

TEST_F(Foundation, AFieldForANumberHoldsNothingElse)
{
    auto field = make<TextField>();
    layer().addChild(field);
    int64_t heard = 0;
    constexpr int64_t kLeast = 10;
    typeNumber(*field, [&](int64_t number) {
        heard = std::max(number, kLeast);
        field->setText(std::to_string(heard));
    });
    for (const auto& [typed, number] : {std::pair{"x:640", 640}, {"012", 12}, {"5", 10}, {"1 250", 1250}}) {
        field->openKeyboard();
        for (const char* letter = typed; *letter; ++letter)
            View::singleton().getTextInput()->insert({*letter});
        field->closeKeyboard();
        EXPECT_EQ(field->getText(), std::to_string(number)) << typed;
        EXPECT_EQ(heard, number) << typed;
    }
}

TEST_F(Foundation, PagesTurnByTheLengthOfTheDrag)
{
    auto view = make<CUIPageView>(Size{400, 300});
    layer().addChild(view);
    for (int i = 0; i < 4; ++i)
        view->pushPage(make<Node>());
    std::vector<int> told;
    view->setCallback([&](int page) { told.push_back(page); });
    const struct {
        float way;
        int page;
    } drags[] = {{-160, 0}, {-240, 1}, {-480, 3}, {-240, 3}, {240, 2}, {2000, 0}};
    for (const auto& [way, page] : drags) {
        touch({{200, 100}, {200 + way / 2, 100}, {200 + way, 100}});
        run(0.5);
        EXPECT_FLOAT_EQ(view->getOffset().x, -400.f * float(page)) << way;
    }
    EXPECT_EQ(told, (std::vector{0, 1, 3, 2, 0}));
    view->setCurPageIndex(9);
    EXPECT_EQ(told.back(), 3);
}

TEST_F(Foundation, SwipeCollectsFromEveryBuildingItPasses)
{
    CUIWipeNode::listenTouchOn(&layer());
    std::string wiped;
    listen<int>("COLLECT_SAME_TYPE_RES", [&](int kind) { wiped += "all " + std::to_string(kind); });
    std::vector<Ref<Node>> icons;
    for (const int kind : {52, 55, 52}) {
        auto host = make<Node>();
        host->setContentSize({50, 50});
        host->setPosition({100.f * float(icons.size()), 0});
        layer().addChild(host);
        CUIWipeNode::create([&wiped, n = icons.size()] { wiped += std::to_string(n) + ' '; }, *host, kind);
        icons.push_back(host);
    }
    const auto swipe = [&](std::vector<Vec2> way) {
        wiped.clear();
        touch(std::move(way));
        return wiped;
    };
    EXPECT_EQ(swipe({{220, 20}, {160, 20}, {120, 20}, {20, 20}, {20, 30}}), "2 1 0 ");
    EXPECT_EQ(swipe({{20, 20}}), "0 all 52");
    EXPECT_EQ(swipe({{120, 20}}), "1 ");
    EXPECT_EQ(swipe({{70, 20}, {20, 20}}), "");
    CUIWipeNode::create([&] { wiped += "gone ", icons[1]->removeFromParent(); }, *icons[1], 53);
    dynamic_cast<CUIWipeNode&>(*icons[1]->getChildren().front()).setWipeEvent({});
    EXPECT_EQ(swipe({{120, 20}}), "gone all 53") << "the server may answer before the finger is lifted";
}

TEST_F(Foundation, MenusRunTheChosenAction)
{
    std::string done;
    CFlyMenu::showUI({.title = "a", .items = {{.name = "b"}}});
    CFlyMenu::showUI(
        {.title = "Anna",
         .items = {{"look", "", [&] { done += "look "; }}, {"write", "", [&] { done += "write "; }}}});
    Probe fly(CFlyMenu::_getDialog());
    EXPECT_EQ(fly.text("m_pTitleLab"), "Anna");
    const auto rows = fly.cells("m_pListView");
    ASSERT_EQ(rows.size(), 3u); // two with a separator between them
    rows[2]->click();
    EXPECT_EQ(done, "write ");
    EXPECT_FALSE(CFlyMenu::_getDialog());

    auto anchor = make<Widget>(), other = make<Widget>(), panel = make<Widget>();
    panel->addChild(anchor);
    panel->addChild(other);
    panel->setPosition({30, 200});
    layer().addChild(panel);
    Node& root = *Director::singleton().getScene();
    const auto toggle = [&](Widget& button) {
        FilterUI::toggle(
            button, {{0, "all"}, {7, "soup"}}, 7, [&](int value) { done += std::to_string(value); });
        return dynamic_cast<FilterUI*>(root.getChildByName("menu")); // not in the panel: lists would cover it
    };
    anchor->setContentSize({200, 60});
    anchor->setAnchorPoint({0.5, 0.5});
    const Vec2 corner = anchor->toWorldSpace({});
    anchor->setScale(1.25f); // while it is pressed
    FilterUI* menu = toggle(*anchor);
    ASSERT_TRUE(menu);
    EXPECT_EQ(menu->toWorldSpace({0, menu->getContentSize().h}), corner);
    Probe(Probe(menu).cells("m_pListView")[1]).click("m_pLayout");
    EXPECT_EQ(done, "write 7");
    EXPECT_FALSE(root.getChildByName("menu"));
    EXPECT_TRUE(toggle(*anchor));
    EXPECT_TRUE(toggle(*other)) << "in place of the first";
    EXPECT_FALSE(toggle(*other));
    toggle(*anchor);
    touch({{700, 900}});
    EXPECT_FALSE(root.getChildByName("menu")) << "a tap beside it";
    toggle(*anchor);
    EventDispatcher::singleton().keyReleased(kBackKey);
    EXPECT_FALSE(root.getChildByName("menu"));
    toggle(*anchor);
    panel->setVisible(false);
    run(0.5);
    EXPECT_FALSE(root.getChildByName("menu")) << "its button has gone";
}

TEST_F(Foundation, ASecondTapAnswersNoQuestionThatTheFirstHasJustOpened)
{
    useSample(kEnglish);
    int answers = 0;
    const auto answered = [&answers] { ++answers; };
    const auto tap = [this](Controls& box, const char* name) {
        const Node& button = *box.reader.FindController(name);
        const Size size = button.getContentSize();
        touch({button.toWorldSpace({size.w / 2, size.h / 2})});
        run();
    };
    CMessageBoxMgr& boxes = CMessageBoxMgr::singleton();
    Controls& one =
        boxes.showConfirm({.text = "ui_msg_quit", .stands = Stands::IsRead, .cost = 10}, answered)->ui;
    run(0.15);
    tap(one, "m_pButtonConfirm");
    EXPECT_EQ(answers, 0);
    run(0.3);
    tap(one, "m_pButtonConfirm");
    EXPECT_EQ(answers, 1);

    boxes.showConfirm(TwoButtonParam{.text = "ui_msg_quit", .stands = Stands::IsRead, .cost = 10}, answered);
    Controls& two = CMessageBoxChoice::_getDialog()->ui;
    run(0.15);
    tap(two, "m_pButtonYes");
    EXPECT_EQ(answers, 1);
    run(0.3);
    tap(two, "m_pButtonYes");
    EXPECT_EQ(answers, 2);
}

TEST_F(Foundation, ATapPressesWhatStoodThereAMomentBefore)
{
    memoryFiles()["good.csb"] =
        "panel - 0 0 300 100\n  button m_pBuy 0 0 300 100\n  text m_pName 0 0 300 40\n";
    memoryFiles()["ui/kingdom.csb"] = "panel - 0 0 768 1366\n  text m_pTitle 0 600 300 40\n"
                                      "  button m_pUse 0 400 300 100\n  list m_pShelf 0 200 700 100\n";
    Controls& ui = showUniqueDialog<Kingdom>()->ui;
    int pressed = 0;
    ui.click("m_pUse", [&] { ++pressed; });
    const auto row = make<Widget>();
    const auto good = makeCell<Good>(), beside = makeCell<Good>();
    row->setContentSize({700, 100});
    row->addChild(good);
    row->addChild(beside);
    beside->setPosition({400, 0});
    good->ui.click("m_pBuy", [&] { ++pressed; });
    ui.find(Name<ListView>("m_pShelf"))->addItem(row);

    const Vec2 kUse{150, 450}, kGood{150, 250};
    const struct {
        const char* what;
        Controls& changed;
        const char *name, *text;
        Vec2 at;
        int presses;
    } cases[] = {
        {"the screen says something else", ui, "m_pTitle", "Ours", kUse, 1},
        {"the button does", ui, "m_pUse", "Buy", kUse, 0},
        {"another good has taken its place", good->ui, "m_pName", "Cake", kGood, 0},
        {"only the one beside it is another", beside->ui, "m_pName", "Cake", kGood, 1},
    };
    for (const auto& c : cases) {
        run(1);
        c.changed.plain(c.name, c.text);
        run(0.1);
        touch({c.at});
        EXPECT_EQ(std::exchange(pressed, 0), c.presses) << c.what;
        run(0.3);
        touch({c.at});
        EXPECT_EQ(std::exchange(pressed, 0), 1) << "he has seen that " << c.what;
    }
}

TEST_F(Foundation, ASecondTapFallsThroughNoScreenThatHasClosed)
{
    memoryFiles()["ui/kingdom.csb"] = "panel - 0 0 768 1366\n  button m_pClose 100 200 300 100\n";
    Kingdom* screen = showUniqueDialog<Kingdom>();
    screen->ui.click("m_pClose", [screen] { screen->closeDirectly(); });
    int below = 0;
    auto button = make<Widget>();
    button->setContentSize({768, 1366});
    button->setAnchorPoint({});
    button->setTouchEnabled(true);
    button->setClickFunction([&](Widget&) { ++below; });
    UIManager::singleton().addGameUI(button.get(), 0);
    run(1);
    touch({{250, 250}});
    run(0.1);
    touch({{250, 250}});
    EXPECT_EQ(below, 0);
    run(0.3);
    touch({{250, 250}});
    EXPECT_EQ(below, 1);
}

TEST_F(Foundation, WhoTapsOnClosesOneScreenAfterTheOtherButAnswersNoQuestion)
{
    memoryFiles()["ui/kingdom.csb"] = "panel - 0 0 768 1366\n  button m_pBtnClose 100 200 300 100\n"
                                      "  button m_pButtonConfirm 100 400 300 100\n";
    const auto open = [](auto* screen) {
        for (const char* button : {"m_pBtnClose", "m_pButtonConfirm"})
            screen->ui.click(button, [screen] { screen->closeDirectly(); });
    };
    for (const auto& [y, leftOpen] : {std::pair(250, std::array{1, 1, 0}), {450, {1, 1, 1}}}) {
        open(showUniqueDialog<Kingdom>()), open(showUniqueDialog<Province>());
        run(1);
        for (const int left : leftOpen) { // the second tap belongs to a double tap
            touch({{250, float(y)}});
            run(0.2);
            EXPECT_EQ(UIManager::singleton().getOpenScreens().size(), left) << y;
        }
    }
    auto* first = showUniqueDialog<Kingdom>();
    first->ui.click("m_pBtnClose", [=] {
        first->closeDirectly();
        open(showUniqueDialog<Province>());
    });
    run(1);
    for (int taps = 0; taps < 4; ++taps) {
        touch({{250, 250}});
        run(0.1);
    }
    EXPECT_TRUE(Province::_getDialog()) << "he hasn't seen it";
}

TEST_F(Foundation, WhatReplacesACountdownStays)
{
    memoryFiles()["ui/kingdom.csb"] = "panel - 0 0 768 1366\n"
                                      "  text m_pTime 0 0 300 40 \"\"\n"
                                      "  bar m_pBar 0 100 300 40\n";
    Controls& ui = showUniqueDialog<Kingdom>()->ui;
    Probe read(Kingdom::_getDialog());
    const std::function<void()> writers[] = {
        [&] { ui.text("m_pTime", "At the gate!"); },
        [&] { ui.text("m_pTime", TextInfo{.text = "At the gate!"}); },
        [&] { ui.plain("m_pTime", "At the gate!"); }};
    for (const auto& write : writers) {
        showJob(ui, "m_pBar", "m_pTime", "Knights in", {SSTimer::getServerTime() + 10, 20});
        run(2);
        write();
        ui.percent("m_pBar", 5);
        const std::string text = read.text("m_pTime");
        run(2);
        EXPECT_EQ(read.text("m_pTime"), text);
        EXPECT_EQ(ui.find(Name<LoadingBar>("m_pBar"))->getPercent(), 5);
    }
}

TEST_F(Foundation, ClocksOfOneThingAgreeWheneverTheyWereOpened)
{
    memoryFiles()["ui/kingdom.csb"] = "panel - 0 0 768 1366\n"
                                      "  text m_pEarly 0 0 300 40 \"\"\n"
                                      "  text m_pLate 0 100 300 40 \"\"\n"
                                      "  bar m_pBar 0 200 300 40\n";
    Controls& ui = showUniqueDialog<Kingdom>()->ui;
    Probe read(Kingdom::_getDialog());
    const RunningJob job{SSTimer::getTimeCountSEC() + 20, 20};
    showJob(ui, "m_pBar", "m_pEarly", "Knights in", job);
    run(0.7);
    showJob(ui, "m_pBar", "m_pLate", "Knights in", job);
    for (int look = 0; look < 10; ++look, run(0.3)) {
        EXPECT_EQ(read.text("m_pLate"), read.text("m_pEarly"));
        EXPECT_NE(read.text("m_pLate").find(FormateDateTime(unsigned(job.secondsLeft()))), std::string::npos);
    }
}

TEST_F(Foundation, RingClosesOnce)
{
    useSample(kEnglish);
    int closed = 0;
    std::string done;
    ModelPopMenu* ring = ModelPopMenu::create(
        layer(), ModelPopMenu::MenuType::City,
        {{.title = "item_ui_btn_use", .click = [&] { done += "a"; }},
         {.title = "buygold_btn_no",
          .finish =
              [&](Controls& cell) { // has its title already
                  done += cell.find(Name<Text>("title"))->getText() + ' ';
              }}},
        [&] { ++closed; });
    ring->setAttachedObjectID(0, ModelPopMenu::EAttachedObjectType::March);
    EXPECT_FALSE(ring->isAttachedInObject(0, ModelPopMenu::EAttachedObjectType::March));
    ASSERT_EQ(ring->getAllWidgetHasFunction().size(), 2u); // the first button and the background
    EXPECT_TRUE(ring->getAllWidgetHasFunction()[0]->getTouchFunction()) << "it makes a sound";
    ring->getAllWidgetHasFunction()[0]->click();
    EXPECT_EQ(done, tr("buygold_btn_no") + " a");
    const auto kept = make<Widget>(), dropped = make<Widget>();
    for (const auto& widget : {kept, dropped}) {
        widget->setTouchEnabled(true);
        ring->registerTouchWidget(widget.get());
    }
    ring->unregisterTouchWidget(dropped.get());
    const Ref<Node> alive(ring);
    CGameLogic::singleton().isInTutorial = [] { return true; }; // which points at one of its buttons
    ring->getAllWidgetHasFunction()[1]->click();
    EventDispatcher::singleton().keyReleased(kBackKey);
    EXPECT_TRUE(alive->getParent());
    CGameLogic::singleton().isInTutorial = [] { return false; };
    ring->getAllWidgetHasFunction()[1]->click();
    ring->close();
    run(1);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(alive->getParent());
    EXPECT_TRUE(!kept->isTouchEnabled() && dropped->isTouchEnabled());
}

TEST_F(Foundation, WhateverWaitsHasItsSpinner)
{
    memoryFiles()["ui/kingdom.csb"] = "panel - 0 0 768 1366\n"
                                      "  panel m_pAll 0 0 768 1366\n"
                                      "    list m_pList 100 200 300 400\n"
                                      "      panel m_pRow 0 0 300 50\n"
                                      "    text m_pTextHint 0 0 100 20 \"nothing\" hidden\n";
    ScreenOpeners::singleton();
    auto* screen = showUniqueDialog<Kingdom>();
    const auto* list = dynamic_cast<const ListView*>(screen->ui.reader.FindController("m_pList"));
    ASSERT_TRUE(list);
    const auto spinners = [&] { return Probe(screen).cells<CLoadingCtrl>("m_pAll"); };
    auto& waiting = CLoadingManager::singleton();
    for (const char* name : {"m_pList", "m_pRow", "m_pTextHint"}) {
        SCOPED_TRACE(name);
        Node* node = screen->ui.reader.FindController(name);
        waiting.addListener(node, 7);
        waiting.addListener(node, 7);
        run(0.1);
        ASSERT_EQ(spinners().size(), 1u);
        EXPECT_TRUE(spinners()[0]->isShown());
        const Rect box = node->getBoundingBox();
        const Vec2 middle = node->getParent()->toWorldSpace({box.x + box.w / 2, box.y + box.h / 2});
        const Vec2 at = spinners()[0]->getParent()->toWorldSpace({0, 0});
        EXPECT_NEAR(at.x, middle.x, 1);
        EXPECT_NEAR(at.y, middle.y, 1);
        EXPECT_EQ(list->getItems().size(), 1u) << "it is no item";
        waiting.onMsg(7);
        EXPECT_TRUE(spinners().empty());
    }
}

TEST_F(Foundation, OnlyThePageThatHeLooksAtShowsThatItWaits)
{
    memoryFiles()["ui/kingdom.csb"] = "panel - 0 0 768 1366\n"
                                      "  panel m_pAll 0 0 768 1366\n"
                                      "    panel m_pList 0 0 768 600\n"
                                      "    panel m_pRow 0 0 768 600\n";
    ScreenOpeners::singleton();
    auto* screen = showUniqueDialog<Kingdom>();
    Tabs tabs(screen->ui, {{"", "", "", "m_pList"}, {"", "", "", "m_pRow"}});
    for (const int page : {0, 1, 0}) {
        tabs.choose(page);
        CLoadingManager::singleton().addListener(
            screen->ui.reader.FindController(page ? "m_pRow" : "m_pList"), 7);
        const auto spinners = Probe(screen).cells<CLoadingCtrl>("m_pAll");
        EXPECT_EQ(std::ranges::count_if(spinners, [](auto* spinner) { return spinner->isShown(); }), 1);
    }
}

TEST_F(Foundation, ASpinnerReturnsAfterALostLineOnlyWhereNothingIsShownYet)
{
    memoryFiles()["ui/kingdom.csb"] = "panel - 0 0 768 1366\n  panel m_pAll 0 0 768 1366\n";
    constexpr uint16_t kAnswer = 7;
    auto& loading = CLoadingManager::singleton();
    auto* screen = showUniqueDialog<Kingdom>();
    askServer(*screen, [screen] { screen->ui.await("m_pAll", kAnswer); });
    for (const bool isKnown : {false, true}) {
        if (isKnown) loading.onMsg(kAnswer);
        loading.clearLoading();
        CGameLogic::singleton().userInfoComplete();
        run(0.1);
        EXPECT_EQ(loading.countWaiting(), isKnown ? 0u : 1u);
    }
}

TEST_F(Foundation, AButtonAsksOnceUntilItsAnswerIsLongOverdue)
{
    memoryFiles()["ui/kingdom.csb"] =
        "panel - 0 0 768 1366\n  panel m_pAll 0 0 768 1366\n    button m_pBtn 100 200 300 100\n";
    ScreenOpeners::singleton();
    auto* screen = showUniqueDialog<Kingdom>();
    int asked = 0;
    screen->ui.click("m_pBtn", [&] {
        ++asked;
        CLoadingManager::singleton().addListener(screen->ui.reader.FindController("m_pBtn"), 7);
    });
    run(1);
    const auto tap = [] { touch({{250, 250}}); };
    tap();
    tap();
    EXPECT_EQ(asked, 1);
    CLoadingManager::singleton().onMsg(7);
    tap();
    EXPECT_EQ(asked, 2);
    run(9);
    EXPECT_TRUE(Probe(screen).cells<CLoadingCtrl>("m_pAll").empty()) << "who may ask again sees no wheel";
    tap();
    EXPECT_EQ(asked, 3);
}

TEST_F(Foundation, ATapThatIsAnsweredLateShowsIt)
{
    memoryFiles()["ui/kingdom.csb"] =
        "panel - 0 0 768 1366\n  panel m_pAll 0 0 768 1366\n    button m_pBtn 100 200 300 100\n";
    ScreenOpeners::singleton();
    auto* screen = showUniqueDialog<Kingdom>();
    screen->ui.click("m_pBtn", [&] { MessageSubject::singleton().send(CMSG_ASK_MODULE_INFO_REQUEST{}); });
    run(1);
    auto& waiting = CLoadingManager::singleton();
    for (const bool isSlow : {false, true}) {
        const auto before = uint64_t(SSTimer::getTimeCountMS());
        server.delayMs = isSlow ? 3000 : 0;
        touch({{250, 250}});
        run(1);
        server.delayMs = 0;
        server.push(CMSG_KEEP_LIVE_TEST{.clientTimeMs = before}); // the echo of another tap
        run(0.1);
        EXPECT_EQ(waiting.countWaiting(), size_t(isSlow));
        run(3); // its own comes behind the answer
        EXPECT_EQ(waiting.countWaiting(), 0u);
    }
}

TEST_F(Foundation, ALateAnswersSpinnerTurnsWhereHeTappedLast)
{
    memoryFiles()["ui/kingdom.csb"] = "panel - 0 0 768 1366\n"
                                      "  button m_pBtn 100 200 300 100\n  button m_pRow 100 600 300 100\n";
    ScreenOpeners::singleton();
    auto* screen = showUniqueDialog<Kingdom>();
    screen->ui.click("m_pBtn", [] { MessageSubject::singleton().send(CMSG_ASK_MODULE_INFO_REQUEST{}); });
    screen->ui.click("m_pRow", [] { MessageSubject::singleton().send(CMSG_ITEM_USE{.itemId = 7}); });
    auto& waiting = CLoadingManager::singleton();
    Ref<Node> spinner;
    listen(waiting.loadingBegan, [&](Node& place) { spinner = &place; });
    run(1);
    server.delayMs = 5000;
    for (const float y : {250.f, 650.f}) {
        touch({{250, y}});
        run(1);
        ASSERT_TRUE(spinner);
        EXPECT_NEAR(spinner->toWorldSpace({0, 0}).y, y, 1);
        EXPECT_EQ(waiting.countWaiting(), 1u);
    }
    Taps::singleton().lineBroke();
    run(0.1);
    EXPECT_EQ(waiting.countWaiting(), 1u) << "nobody has told yet what came of it";
    Taps::singleton().lineIsBack();
    run(0.1);
    EXPECT_EQ(waiting.countWaiting(), 0u);
}

TEST_F(Foundation, ALateAnswersSpinnerTurnsOverNoOtherButton)
{
    memoryFiles()["ui/kingdom.csb"] = "panel - 0 0 768 1366\n  panel m_pPage 0 0 768 1366\n"
                                      "    button m_pBtn 100 200 300 100\n";
    ScreenOpeners::singleton();
    showUniqueDialog<InputBoxUI>({.text = "below", .maxBytes = 9});
    auto* screen = showUniqueDialog<Kingdom>();
    bool closes = false;
    screen->ui.click("m_pBtn", [&] {
        MessageSubject::singleton().send(CMSG_ASK_MODULE_INFO_REQUEST{});
        if (closes) screen->closeDirectly();
    });
    auto& waiting = CLoadingManager::singleton();
    Ref<Node> spinner;
    listen(waiting.loadingBegan, [&](Node& place) { spinner = &place; });
    run(1);
    server.delayMs = 3000;
    touch({{250, 250}});
    run(1);
    ASSERT_TRUE(spinner);
    EXPECT_NEAR(spinner->toWorldSpace({0, 0}).x, 250, 1);
    EXPECT_TRUE(spinner->isShown());
    Node& page = *screen->ui.find(Name<>("m_pPage"));
    const Vec2 home = page.getPosition();
    page.setPosition(home + Vec2{0, 400}); // scrolled
    run(0.1);
    EXPECT_NEAR(spinner->toWorldSpace({0, 0}).y, 650, 1);
    page.setPosition(home);
    screen->ui.hide("m_pPage");
    run(0.1);
    EXPECT_FALSE(spinner->isShown()) << "he reads another page";
    screen->ui.show("m_pPage");
    run(4); // it has been answered
    closes = true;
    touch({{250, 250}});
    run(1);
    EXPECT_EQ(waiting.countWaiting(), 1u);
    EXPECT_NEAR(spinner->toWorldSpace({0, 0}).x, 384, 1) << "what lies where the button was isn't awaited";
}

TEST_F(Foundation, WaitingEndsWithItsScreen)
{
    memoryFiles()["ui/kingdom.csb"] =
        "panel - 0 0 768 1366\n  panel m_pAll 0 0 768 1366\n    list m_pList 0 0 9 9\n";
    ScreenOpeners::singleton();
    int ended = 0;
    listen(CLoadingManager::singleton().loadingEnded, [&](Node&) { ++ended; });
    constexpr int kAnswer = 3457;
    const auto open = [] {
        auto* screen = showUniqueDialog<Kingdom>();
        CLoadingManager::singleton().addListener(screen->ui.reader.FindController("m_pList"), kAnswer);
        return screen;
    };
    open()->closeDirectly();
    run(0.1);
    EXPECT_EQ(ended, 1);
    const size_t before = Object::countLiving();
    open()->closeDirectly();
    run(0.1);
    EXPECT_EQ(Object::countLiving(), before) << "nothing is kept for an answer that nobody waits for";
    const auto* screen = open();
    run(9); // the answer is lost
    EXPECT_EQ(ended, 3);
    EXPECT_TRUE(screen->isOpen());
}

TEST_F(Foundation, SceneChangesWhenAllIsThere)
{
    std::string steps;
    bool ready = false;
    SceneChangeUI::showUI(
        {.map = EMapType::Battle,
         .covered = [&] { steps += "covered "; },
         .done = [&] { steps += SceneChangeUI::_getDialog() ? "done" : "late"; },
         .isReady = [&] { return ready; }});
    const auto quits = UIManager::singleton().quitAsked.connect([&] { steps += "quit "; });
    run(3);
    EventDispatcher::singleton().keyReleased(kBackKey);
    EXPECT_EQ(steps, "");
    ready = true;
    run(0.5);
    EXPECT_EQ(steps, "covered done");
    EXPECT_FALSE(SceneChangeUI::_getDialog());

    steps.clear();
    SceneChangeUI::showUI({.map = EMapType::MainCity, .covered = [&] { steps += "covered"; }});
    run(1.2);
    EXPECT_EQ(steps, "");
    run(0.8);
    EXPECT_EQ(steps, "covered");
}

TEST_F(Foundation, ProgramsOfTheGameArePutTogetherAgainWhenTheCardHasLostThem)
{
    int times = 0;
    auto& programs = CUIShaderManager::sharedShaderCache();
    Program& program = programs.addProgram("glow", [&](Program&) { ++times; });
    EXPECT_EQ(programs.programForKey("glow"), &program);
    EXPECT_EQ(programs.programForKey("other"), nullptr);
    EventDispatcher::singleton().dispatch("event_come_to_foreground");
    EXPECT_EQ(times, 2);
}

TEST_F(Foundation, ABatchKeepsItsLook)
{
    const auto batch = make<CUIBatchNode>();
    const auto picture = make<Texture>(Image{1, 1, {255, 255, 255, 255}});
    batch->addChild(make<Sprite>(picture));
    batch->addChild(make<Sprite>(make<Texture>(Image{1, 1, {0, 0, 0, 255}})));
    EXPECT_EQ(batch->getTexture(), picture.get());
    batch->setOpacity(10);
    EXPECT_EQ(batch->getOpacity(), 255);
}

TEST_F(Foundation, WhatHeOrdersWithoutALineGoesOutOnceItIsBack)
{
    memoryFiles()["ui/kingdom.csb"] =
        "panel - 0 0 768 1366\n  button m_pAsk 100 200 300 100\n  button m_pUse 100 600 300 100\n";
    ScreenOpeners::singleton();
    auto& ui = showUniqueDialog<Kingdom>()->ui;
    ui.click("m_pAsk", [] { MessageSubject::singleton().send(CMSG_ASK_MODULE_INFO_REQUEST{}); });
    ui.click("m_pUse", [] { MessageSubject::singleton().send(CMSG_ITEM_USE{.itemId = 7, .count = 1}); });
    const auto tapBoth = [] { touch({{250, 250}}), touch({{250, 650}}); };
    run(1);
    server.once<CMSG_ASK_MODULE_INFO_REQUEST>([](auto&) {});
    server.once<CMSG_ITEM_USE>([](auto&) {});
    server.delayMs = 5000;
    tapBoth();
    server.sent();
    Taps::singleton().lineBroke();
    server.delayMs = 0;
    EXPECT_TRUE(Taps::singleton().lineIsBack()) << "he may have paid";
    EXPECT_EQ(server.sent(), "") << "it may have been done";
    run(6);
    Taps::singleton().lineBroke();
    tapBoth();
    tapBoth();
    EXPECT_EQ(server.sent(), "");
    Taps::singleton().lineIsBack();
    EXPECT_EQ(server.sent(), "CMSG_ASK_MODULE_INFO_REQUEST\nCMSG_ITEM_USE 7 1\nCMSG_ASK_MODULE_INFO_REQUEST");
}

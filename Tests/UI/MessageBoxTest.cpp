#include "Config/Shop.h"
#include "Engine/Widgets/CheckBox.h"
#include "Logic/CGameLogic.h"
#include "Logic/PlayerUser.h"
#include "Logic/Question.h"
#include "Protocol/City/BuildingMsg.h"
#include "Tests/UI/Gallery.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/Growth/ResourceNeeds.h"
#include "UI/Foundation/MessageBox/CMessageBoxChoice.h"
#include "UI/Foundation/MessageBox/CMessageBoxChoiceEx.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/MessageBox/SimpleMessageBox.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Store/CBuyResourceUI.h"
#include "UI/Store/CGiftPackNewUI.h"

namespace {

using Boxes = CMessageBoxMgr::Boxes;

class MessageBox : public ScreenTest {
protected:
    BoxFunction note(const std::string& name)
    {
        return [this, name](eMessageBoxEvent event) { heard += name + std::to_string(event) + ' '; };
    }
    void setGold(int64_t gold) { GetMainPlayer()->setValue(kAttrGold, gold); }
    static void pressBack()
    {
        EventDispatcher::singleton().keyReleased(kBackKey);
        ReleasePool::drain();
    }
    static CUIDialogManager* openBox(const char* layout) // null: it is closed
    {
        auto* box = CUIDialogManager::getUIByName(layout);
        return box && box->isOpen() ? box : nullptr;
    }
    CMessageBoxMgr& boxes = CMessageBoxMgr::singleton();
    std::string heard;
};

} // namespace

TEST_F(MessageBox, NextQuestionEndsTheSharedOneOnly)
{
    boxes.showConfirm({.text = "a", .stands = Stands::IsRead}, note("a"));
    auto* above = boxes.showConfirm({.text = "b", .stands = Stands::IsRead}, note("b"), Boxes::Another);
    EXPECT_EQ(heard, "");
    auto* shared = boxes.showConfirm({.text = "c", .stands = Stands::IsRead}, note("c"));
    EXPECT_EQ(heard, "a3 ");
    Probe(above).click("m_pButtonConfirm");
    Probe(shared).click("m_pBtnClose");
    EXPECT_EQ(heard, "a3 b1 c3 ");
}

TEST_F(MessageBox, AnswerMayAskTheNextQuestion)
{
    auto* box = boxes.showConfirm({.text = "a", .stands = Stands::IsRead}, [&](eMessageBoxEvent) {
        boxes.showConfirm({.text = "b", .stands = Stands::IsRead}, note("b"));
    });
    Probe(box).click("m_pButtonConfirm");
    ASSERT_TRUE(box->isVisible());
    EXPECT_EQ(Probe(box).text("m_pTextshuoming"), "b");
    Probe(box).click("m_pButtonConfirm");
    EXPECT_EQ(heard, "b1 ");
}

TEST_F(MessageBox, TellsWhetherToAskAgain)
{
    for (const bool ticked : {false, true}) {
        auto* box =
            boxes.showConfirm({.text = "a", .stands = Stands::IsRead, .noRemindBox = true}, note("a"));
        box->ui.find(Name<CheckBox>("m_nNoRemindNextTimeCheckBox"))->setSelected(ticked);
        Probe(box).click("m_pButtonConfirm");
    }
    EXPECT_EQ(heard, "a1 a4 ");
}

TEST_F(MessageBox, TooLittleGoldLeadsToTheShop)
{
    const struct {
        const char* name;
        int64_t gold, goldWhenHeTaps;
        bool prompt;
        const char* heard;
        bool asksAgain, opensShop;
    } cases[] = {
        {"enough", 1000, 1000, false, "a1 ", false, false},
        {"one too little", 999, 999, false, "a3 ", false, true},
        {"his last purchase came meanwhile", 999, 2000, false, "a3 ", false, true},
        {"asked first", 999, 999, true, "a3 ", true, false},
    };
    for (const auto& c : cases) {
        heard.clear();
        setGold(c.gold);
        auto* box = boxes.showConfirm(
            {.text = "a", .stands = Stands::IsRead, .cost = 1000, .checkGold = true, .goldPrompt = c.prompt},
            note("a"));
        setGold(c.goldWhenHeTaps);
        Probe(box).click("m_pButtonConfirm");
        EXPECT_EQ(heard, c.heard) << c.name;
        EXPECT_EQ(box->isVisible(), c.asksAgain) << c.name;
        if (c.asksAgain) Probe(box).click("m_pButtonConfirm");
        EXPECT_EQ(CGiftPackNewUI::_getDialog() != nullptr, c.opensShop || c.asksAgain) << c.name;
        if (auto* shop = CGiftPackNewUI::_getDialog()) shop->closeDirectly();
    }
}

TEST_F(MessageBox, WhatTheCastleOpensLaterIsNotOnSaleYet)
{
    enterSample();
    ScreenOpeners::singleton(); // they answer what is open
    server.push(CMSG_BUILDING_INFO{.buildings = {{.position = 1, .kind = 1, .level = 2}}});
    run(0.2);
    CMessageBoxMgr::singleton().buyResource(kAttrSilver, 50);
    buyMissing(kAttrSilver, {{kAttrSilver, 1'000'000}});
    EXPECT_FALSE(CBuyResourceUI::_getDialog());
    EXPECT_TRUE(CSystemTip::_getDialog());
}

TEST_F(MessageBox, WhatNoShopSellsIsOnlyNamed)
{
    enterSample();
    CMessageBoxMgr::singleton().buyResource(kAttrPveMedals, 50);
    EXPECT_FALSE(CBuyResourceUI::_getDialog());
    EXPECT_TRUE(CSystemTip::_getDialog());
    CMessageBoxMgr::singleton().buyResource(kAttrWood, 50);
    EXPECT_TRUE(CBuyResourceUI::_getDialog());
}

TEST_F(MessageBox, APriceIsComparedWithTheGoldThatItsGoodCosts)
{
    CItemShopConfig::singleton().rows = {
        {.ID = 5, .priceType = kAttrBoundGold, .priceValue = 120},
        {.ID = 6, .priceType = kAttrGold, .priceValue = 120}};
    setGold(0);
    GetMainPlayer()->setValue(kAttrBoundGold, 120);
    const auto asked = [&](int good, int64_t cost) {
        auto* box =
            boxes.showConfirm({.text = "a", .stands = Stands::IsRead, .cost = cost, .shopItem = good});
        return Probe(box).text("m_pTextshuoming");
    };
    EXPECT_EQ(asked(5, 120), "a");
    EXPECT_EQ(asked(5, 121), "msg_noDenarius_txt(1)");
    EXPECT_EQ(asked(6, 120), "msg_nogold_txt(120)");
}

TEST_F(MessageBox, CountsDownAndStaysAtNothing)
{
    RunningJob job{.endSec = SSTimer::getTimeCountSEC() + 3};
    const auto left = [&] { return job.secondsLeft(); };
    auto* box = boxes.showConfirm({.text = "a", .stands = Stands::IsRead, .secondsLeft = left});
    EXPECT_EQ(Probe(box).text("m_pTextOne"), "item_pop_lasttime(00:00:03)");
    run(5);
    EXPECT_EQ(Probe(box).text("m_pTextOne"), "item_pop_lasttime(00:00:00)");
    EXPECT_TRUE(box->isVisible());
    job.endSec = SSTimer::getTimeCountSEC() + 90061;
    box = boxes.showConfirm({.text = "a", .stands = Stands::IsRead, .secondsLeft = left});
    EXPECT_EQ(Probe(box).text("m_pTextOne"), "item_pop_lasttime(1D 01:01:01)");
}

TEST_F(MessageBox, AWorkThatIsShortenedCostsLess)
{
    const int64_t now = SSTimer::getTimeCountSEC();
    RunningJob job{.endSec = now + 900};
    const auto ask = [&] {
        askToFinishForGold(
            [&] { return job.secondsLeft() / 100 + 1; }, [&] { return job; }, [this] { heard += "paid "; });
        run(1.5);
    };
    setGold(7);
    ask();
    ASSERT_TRUE(openBox("messagebox_ok"));
    Probe box(openBox("messagebox_ok"));
    EXPECT_EQ(box.text("m_pButtonConfirm"), "msg_nogold_btn");
    job.endSec -= 300; // a member of the league helps
    run(1.5);
    EXPECT_EQ(box.text("m_pTextOne"), "item_pop_lasttime(00:09:57)");
    EXPECT_EQ(box.text("m_pText_icon"), "build_create_ui_btn_once_white(6)");
    box.click("m_pButtonConfirm");
    EXPECT_EQ(heard, "paid ");
    ask();
    job.endSec += 300; // another one has begun
    run(1.5);
    EXPECT_FALSE(openBox("messagebox_ok"));
}

TEST_F(MessageBox, EndsWithWhatItAsksAbout)
{
    useSample(kEnglish);
    bool stands = true;
    const auto isSo = [&] { return stands; };
    const auto tapIn = [](const char* layout, const char* button) {
        return [=] { Probe(openBox(layout)).click(button); };
    };
    const auto isOpen = [](const char* layout) { return [=] { return openBox(layout) != nullptr; }; };
    const struct {
        const char* name;
        std::function<void()> ask, tap;
        std::function<bool()> isOpen;
    } cases[] = {
        {"confirm", [&] { boxes.showConfirm({.text = "ui_msg_quit", .stands = isSo}, note("a")); },
         tapIn("messagebox_ok", "m_pButtonConfirm"), isOpen("messagebox_ok")},
        {"two buttons",
         [&] { boxes.showConfirm(TwoButtonParam{.text = "ui_msg_quit", .stands = isSo}, note("a")); },
         [] { Probe(CMessageBoxChoice::_getDialog()).click("m_pButtonYes"); },
         [] { return CMessageBoxChoice::_getDialog() != nullptr; }},
        {"how many",
         [&] {
             boxes.showItem({.text = "ui_msg_quit", .stands = isSo, .maximum = 3}, [&](auto event, int) {
                 note("a")(event);
             });
         },
         tapIn("messagebox", "m_pButtonUse"), isOpen("messagebox")}};
    for (const auto& c : cases) {
        heard.clear();
        stands = true;
        c.ask();
        run(3);
        ASSERT_TRUE(c.isOpen()) << c.name;
        stands = false;
        run(1.1f);
        EXPECT_FALSE(c.isOpen()) << c.name;
        EXPECT_EQ(heard, "a3 ") << c.name << ": nobody has answered";

        stands = true;
        c.ask();
        stands = false; // in the same second
        c.tap();
        EXPECT_EQ(heard, "a3 a3 ") << c.name << ": too late";
        EXPECT_FALSE(c.isOpen()) << c.name;
    }
}

TEST_F(MessageBox, GrowsWithItsText)
{
    useSample(kEnglish);
    const auto height = [&](const std::string& text) {
        auto* box = boxes.showConfirm({.text = FilledText::plain(text), .stands = Stands::IsRead});
        return box->ui.reader.FindController("m_pPanelBox")->getContentSize().h;
    };
    const float usual = height("Short");
    std::string text;
    for (int i = 0; i < 100; ++i)
        text += "very long ";
    EXPECT_GT(height(text), usual + 300);
    EXPECT_EQ(height("Short"), usual);
    boxes.showSimpleConfirm({.title = "help_title", .text = FilledText::plain(text)}, {});
    const auto* label = SimpleMessageBox::_getDialog()->ui.find(Name<Text>("m_pTextContent"));
    EXPECT_EQ(label->getContentSize().h, label->getRenderedSize().h) << "by no more than it needs";
}

TEST_F(MessageBox, WordsAboutMissingGoldStandAboveTheOffer)
{
    useSample(kEnglish);
    auto* box = boxes.showConfirm(
        {.text = "ui_msg_quit", .stands = Stands::IsRead, .cost = 1500, .noRemindBox = true});
    const auto find = [&](const char* name) { return box->ui.reader.FindController(name); };
    const Rect offer = find("m_nNoRemindNextTimeCheckBox")->getParent()->getBoundingBox();
    EXPECT_GE(find("m_pTextshuoming")->getBoundingBox().y, offer.y + offer.h);
}

TEST_F(MessageBox, LeavesAfterItsClosingEffect)
{
    memoryFiles()["ui/messagebox_ok.csb"] = "panel - 0 0 768 1366\n  button m_pBtnClose 0 0 90 90 \"\"\n"
                                            "anim close_ui 0 30\n  m_pBtnClose opacity 0:255 30:0\n";
    auto* box = boxes.showConfirm({.text = "a", .stands = Stands::IsRead});
    const Ref<Node> root(box->ui.reader.FindRoot());
    box->closeUI();
    EXPECT_FALSE(box->isVisible());
    run(0.3);
    EXPECT_TRUE(root->getParent());
    run(0.3);
    EXPECT_FALSE(root->getParent() || box->ui.reader.FindRoot());

    boxes.showConfirm({.text = "b", .stands = Stands::IsRead})->closeUI();
    boxes.showConfirm({.text = "c", .stands = Stands::IsRead}); // while the other one leaves
    run(1);
    EXPECT_TRUE(box->isVisible());
    EXPECT_EQ(UIManager::singleton().getMainLayer()->getChildren().size(), 1u);
}

TEST_F(MessageBox, ClosedOneSellsNothing)
{
    memoryFiles()["ui/messagebox_ok.csb"] = "panel - 0 0 768 1366\n  button m_pButtonConfirm 0 0 90 90 \"\"\n"
                                            "  button m_pBtnClose 0 0 90 90 \"buygold_btn_no\"\n"
                                            "anim close_ui 0 30\n  m_pBtnClose opacity 0:255 30:0\n";
    useSample(kEnglish);
    auto* box =
        boxes.showConfirm({.text = "a", .stands = Stands::IsRead, .cost = 5, .checkGold = true}, note("a"));
    EXPECT_EQ(Probe(box).text("m_pBtnClose"), "Not now");
    Probe(box).click("m_pBtnClose");
    Probe(box).click("m_pButtonConfirm"); // while it leaves
    EXPECT_EQ(heard, "a3 ");
    EXPECT_FALSE(CGiftPackNewUI::_getDialog());
}

TEST_F(MessageBox, WhatElseAYesTakesIsShownAndMustBeThere)
{
    enterSample();
    GetMainPlayer()->setValue(kAttrFood, 50);
    const auto agree = [this](int64_t food) {
        auto* box = boxes.showConfirm(
            {.text = "ui_msg_quit", .stands = Stands::IsRead, .resources = {{kAttrFood, food}}}, note("a"));
        EXPECT_EQ(box->ui.find(Name<>("m_pCostPanel"))->getChildren().size(), 1u);
        Probe(box).click("m_pButtonConfirm");
    };
    agree(50);
    EXPECT_EQ(heard, "a1 ");
    agree(51);
    EXPECT_EQ(heard, "a1 a3 ");
    EXPECT_TRUE(CBuyResourceUI::_getDialog());
}

TEST_F(MessageBox, BackKeyClosesTheTopmostThenAsksToQuit)
{
    ScreenOpeners::singleton();
    boxes.showConfirm({.text = "a", .stands = Stands::IsRead}, note("a"));
    boxes.showConfirm({.text = "b", .stands = Stands::IsRead}, note("b"), Boxes::Another);
    pressBack();
    EXPECT_EQ(heard, "b3 ");
    pressBack();
    EXPECT_EQ(heard, "b3 a3 ");
    pressBack();
    auto* quit = dynamic_cast<CMessageBoxConfirm*>(CUIDialogManager::getUIByName("messagebox_ok"));
    ASSERT_TRUE(quit && quit->isVisible());
    EXPECT_EQ(Probe(quit).text("m_pTextshuoming"), "ui_msg_quit");
}

TEST_F(MessageBox, BoxThatMustBeAnsweredStays)
{
    ScreenOpeners::singleton();
    auto* box = boxes.showConfirm(
        {.text = "a", .stands = Stands::IsRead, .backKeyCloses = false, .outsideTapCloses = false},
        note("a"));
    pressBack(); // asks whether to quit
    pressBack();
    EXPECT_TRUE(box->isVisible());
    EXPECT_EQ(heard, "");
}

TEST_F(MessageBox, ReloadClosesEveryBox)
{
    auto* shared = boxes.showConfirm({.text = "a", .stands = Stands::IsRead}, note("a"));
    auto* above = boxes.showConfirm({.text = "b", .stands = Stands::IsRead}, note("b"), Boxes::Another);
    GameReloadManager::singleton().doReloaded();
    EXPECT_FALSE(shared->isVisible() || above->isVisible());
    EXPECT_EQ(heard, "a3 b3 ");
}

TEST_F(MessageBox, ALostNetworkLeavesNoBoxBelowItsOwn)
{
    ScreenOpeners::singleton();
    boxes.showConfirm({.text = "a", .stands = Stands::IsRead}, note("a"));
    boxes.showConfirm({.text = "b", .stands = Stands::IsRead}, note("b"), Boxes::Another);
    boxes.showConfirm(TwoButtonParam{.text = "c", .stands = Stands::IsRead}, note("c"));
    CGameLogic::singleton().onNetworkError();
    run(0.1);
    EXPECT_EQ(heard, "a3 b3 c3 ");
    EXPECT_EQ(Questions::singleton().getOpen().size(), 1u);
    const auto* box = CUIDialogManager::getUIByName("messagebox_ok");
    ASSERT_TRUE(box);
    EXPECT_TRUE(box->isVisible());
}

TEST_F(MessageBox, ShowsTheQuestionsOfTheLogic)
{
    ScreenOpeners::singleton();
    int answer = 0;
    const auto first = askPlayer({.textId = "lost", .answered = [&](int event) { answer = event; }});
    auto* box = dynamic_cast<CMessageBoxConfirm*>(CUIDialogManager::getUIByName("messagebox_ok"));
    ASSERT_TRUE(box);
    Probe(box).click("m_pButtonConfirm");
    EXPECT_EQ(answer, Questions::kConfirmed);
    EXPECT_FALSE(Questions::singleton().find(first));

    const auto second = askPlayer({.textId = "again", .answered = [&](int) { answer = -1; }});
    Questions::singleton().withdraw(second);
    EXPECT_FALSE(box->isVisible());
    EXPECT_EQ(answer, Questions::kConfirmed);
}

TEST_F(MessageBox, ATapBesideItLeavesAnUpdateThatFails)
{
    ScreenOpeners::singleton();
    memoryFiles()["ui/messagebox_ok.csb"] = "panel - 0 0 768 1366\n  panel touchclose 0 0 768 1366\n";
    CGameLogic::singleton().errorUpdateConfirm();
    const auto* box = CUIDialogManager::getUIByName("messagebox_ok");
    ASSERT_TRUE(box);
    pressBack();
    EXPECT_TRUE(box->isVisible());
    box->ui.reader.FindWidget("touchclose")->click();
    EXPECT_TRUE(Questions::singleton().getOpen().empty());
}

// Two buttons

TEST_F(MessageBox, TwoButtonsAskedFromAnAnswerFollowLater)
{
    boxes.showConfirm(TwoButtonParam{.text = "a", .stands = Stands::IsRead}, [&](eMessageBoxEvent event) {
        note("a")(event);
        if (event == kBoxSecond)
            boxes.showConfirm(TwoButtonParam{.text = "b", .stands = Stands::IsRead}, note("b"));
    });
    Probe(CMessageBoxChoice::_getDialog()).click("m_pButtonNo");
    EXPECT_EQ(heard, "a2 a3 ");
    run(0.5);
    ASSERT_TRUE(CMessageBoxChoice::_getDialog());
    EXPECT_EQ(Probe(CMessageBoxChoice::_getDialog()).text("m_pTextshuoming"), "b");
}

TEST_F(MessageBox, NextQuestionNeedNotBeAnsweredLikeTheLast)
{
    boxes.showConfirm(
        TwoButtonParam{.text = "a", .stands = Stands::IsRead, .backKeyCloses = false}, note("a"));
    pressBack();
    Probe(CMessageBoxChoice::_getDialog()).click("m_pButtonNo");
    boxes.showConfirm(
        TwoButtonParam{.text = "b", .stands = Stands::IsRead}, note("b")); // in the box that is still open
    run(0.5);
    Probe(CMessageBoxChoice::_getDialog()).click("m_pBtnClose");
    EXPECT_EQ(heard, "a2 b3 ");
}

TEST_F(MessageBox, DecidingAnswerKeepsTheBox)
{
    bool closes = false;
    boxes.showConfirmWithFunMsgBoxRet(
        {.text = "a", .stands = Stands::IsRead}, [&](eMessageBoxEvent) { return closes; });
    Probe ui(CMessageBoxChoice::_getDialog());
    ui.click("m_pButtonNo");
    EXPECT_TRUE(CMessageBoxChoice::_getDialog());
    closes = true;
    ui.click("m_pButtonNo");
    EXPECT_FALSE(CMessageBoxChoice::_getDialog());
}

TEST_F(MessageBox, AnswersStandOnTheirButtons)
{
    const struct {
        size_t answers;
        const char *shown, *heard; // the buttons, and what each of them tells
    } cases[] = {
        {1, "", ""}, {2, "56", "24 34 "}, {3, "012", "04 14 24 "}, {4, "3456", "04 14 24 34 "}, {5, "", ""}};
    for (const auto& c : cases) {
        heard.clear();
        for (const char button : std::string(c.shown)) {
            boxes.showChoice(
                {.text = "a", .answers = std::vector<FilledText>(c.answers, "b")},
                [&](int event) { heard += std::to_string(event); });
            Probe ui(CMessageBoxChoiceEx::_getDialog());
            for (int i = 0; i < 7; ++i)
                EXPECT_EQ(
                    ui.visible(numbered("m_pBtn_%d", i)),
                    std::string(c.shown).find(char('0' + i)) != std::string::npos);
            ui.click(numbered("m_pBtn_%d", button - '0'));
            heard += ' ';
            run(1);
        }
        EXPECT_EQ(heard, c.heard) << c.answers;
    }
}

// The others

TEST_F(MessageBox, CountIsKeptWithinItsLimits)
{
    boxes.showItem(
        {.text = "a", .stands = Stands::IsRead, .start = 4, .maximum = 10},
        [&](eMessageBoxEvent event, int count) {
            heard += std::to_string(event) + ' ' + std::to_string(count);
        });
    auto* box = CUIDialogManager::getUIByName("messagebox");
    Probe ui(box);
    const auto type = [&](const std::string& text) {
        auto* field = box->ui.find(Name<TextField>("TextField_2"));
        field->openKeyboard();
        View::singleton().getTextInput()->insert(text);
        field->closeKeyboard();
        return ui.text("TextField_2");
    };
    EXPECT_EQ(type("12"), "item_ui_num(10)");
    EXPECT_EQ(type("-3"), "item_ui_num(0)");
    EXPECT_EQ(type("7"), "item_ui_num(7)");
    ui.click("m_pButtonUse");
    EXPECT_EQ(heard, "1 7");
}

TEST_F(MessageBox, TitledBoxAnswersOnce)
{
    boxes.showSimpleConfirm({.title = "help_title", .text = "a", .backKeyCloses = true}, note("a"));
    Probe(SimpleMessageBox::_getDialog()).click("m_pBtnLeftConfirm");
    EXPECT_EQ(heard, "a2 ");
    run(1);
    boxes.showSimpleConfirm({.title = "help_title", .text = "b"}, note("b")); // stays open
    Probe(SimpleMessageBox::_getDialog()).click("m_pBtnRightConfirm");
    ASSERT_TRUE(SimpleMessageBox::_getDialog());
    SimpleMessageBox::_getDialog()->closeDirectly();
    EXPECT_EQ(heard, "a2 b1 ");
}

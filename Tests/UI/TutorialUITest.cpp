#include "Engine/App/View.h"
#include "Engine/Widgets/Button.h"
#include "Tests/UI/Probe.h"
#include "UI/Tutorial/CTutorialUI.h"

namespace {
class TwoButtons final : public UniqueDialog<TwoButtons> {
public:
    TwoButtons() : UniqueDialog({.layout = "ui/two.csb"}) {}
    void bindController() override
    {
        ui.click("m_pBtnLeft", [this] { taps += 'l'; });
        ui.click("m_pBtnRight", [this] { taps += 'r'; });
    }
    std::string taps;
};

class TutorialFocus : public ScreenTest {
protected:
    TutorialFocus()
    {
        memoryFiles()["ui/two.csb"] = "panel - 0 0 768 1366\n  button m_pBtnLeft 100 600 100 100\n  button "
                                      "m_pBtnRight 500 600 100 100\n";
        memoryFiles()["ui/tutorial.csb"] = "panel - 0 0 768 1366\n  panel m_pPanelFocus 0 0 768 1366\n";
        screen = showUniqueDialog<TwoButtons>();
        focus = showUniqueDialog<CTutorialUI>();
        run(1);
    }
    void tap(Vec2 at)
    {
        View::singleton().touchBegan(0, View::singleton().toFrame(at));
        View::singleton().touchEnded(0, View::singleton().toFrame(at));
        run(0.1);
    }
    const Vec2 left{150, 650}, right{550, 650};
    TwoButtons* screen = nullptr;
    CTutorialUI* focus = nullptr;
};
} // namespace

TEST_F(TutorialFocus, OnlyTheControlInTheRingCanBeTapped)
{
    focus->point({this, screen->ui.reader.FindWidget("m_pBtnRight"), true});
    tap(left);
    EXPECT_EQ(screen->taps, "");
    EXPECT_FALSE(focus->wasUsed(this));
    tap(right);
    EXPECT_EQ(screen->taps, "r"); // its own click, once
    EXPECT_TRUE(focus->wasUsed(this));
}

TEST_F(TutorialFocus, AGuideTakesNoTapAway)
{
    focus->point({this, screen->ui.reader.FindWidget("m_pBtnRight"), false});
    tap(left);
    EXPECT_FALSE(focus->wasUsed(this));
    tap(right);
    EXPECT_EQ(screen->taps, "lr");
}

TEST_F(TutorialFocus, NothingIsTakenAwayWhenItsControlIsGone)
{
    focus->point({this, screen->ui.reader.FindWidget("m_pBtnRight"), true});
    screen->ui.hide("m_pBtnRight");
    tap(left);
    EXPECT_EQ(screen->taps, "l");
    focus->clear();
    tap(left);
    EXPECT_EQ(screen->taps, "ll");
}

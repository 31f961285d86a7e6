/*
 * Checks the small helpers that decorate nodes: badges, tips and faces, and what they do when
 * there is no node. Each test builds its own nodes or opens the bare screen below, calls a helper,
 * often more than once, and then looks at visibility, texts and the number of children.
 */
#include "UI/Foundation/Layouts/PlayerNodes.h"

#include "Config/Mail.h"
#include "Tests/UI/Probe.h"

namespace {
struct Screen : UniqueDialog<Screen> {
    Screen() : UniqueDialog({.layout = "player_nodes.csb"}) {}
};
} // namespace

using PlayerNodes = ScreenTest;

TEST_F(PlayerNodes, ABadgeShowsACountOrADot)
{
    const auto badge = make<Node>();
    const auto text = make<Text>();
    badge->addChild(text);
    // A count of zero hides the badge, which is the text's parent, and not just the text.
    setBubbleUIStatus(text.get(), "num", 0, false);
    EXPECT_FALSE(badge->isVisible());
    setBubbleUIStatus(text.get(), "num", 3, false);
    EXPECT_TRUE(badge->isVisible());
    EXPECT_EQ(text->getText(), "num(3)");
    setBubbleUIStatus(text.get(), "num", 3, true);
    setBubbleUIStatus(text.get(), "num", 4, true);
    EXPECT_FALSE(text->isVisible());
    // The text and the dot: the second call has to use the dot of the first again.
    EXPECT_EQ(badge->getChildren().size(), 2u); // one dot
    // Back to a count, the dot stays as the last child but is hidden.
    setBubbleUIStatus(text.get(), "num", 3, false);
    EXPECT_FALSE(badge->getChildren().back()->isVisible());
    // A number too long for the badge is made smaller: in a badge of 50 it ends up 40 wide,
    // measured with its scale.
    badge->setContentSize({50, 50});
    setBubbleUIStatus(text.get(), "num", 1'000'000, false);
    EXPECT_NEAR(text->getRenderedSize().w * text->getScaleX(), 40, 0.1f);
}

TEST_F(PlayerNodes, ATipStaysUntilTheNextTouch)
{
    Screen::open({});
    auto* screen = Screen::_getDialog();
    ASSERT_TRUE(screen->ui.find<Widget>("m_pBtnClose"));
    const size_t before = screen->getChildren().size();
    addWidgetTipDlg(screen, "m_pBtnClose", "one", TipSide::Above, 5);
    addWidgetTipDlg(screen, "m_pBtnClose", "two", TipSide::Left, 5);
    // One more and not two: the second tip takes the place of the first.
    EXPECT_EQ(screen->getChildren().size(), before + 1);
    Touch touch{};
    EventDispatcher::singleton().touchBegan(touch);
    EXPECT_EQ(screen->getChildren().size(), before);
    // There is no tip left now, and a touch must still do no harm.
    EventDispatcher::singleton().touchBegan(touch);
}

TEST_F(PlayerNodes, AFaceThatMovesStandsInPlaceOfItsPicture)
{
    enterSample();
    const auto image = make<ImageView>();
    image->setContentSize({50, 50});
    EmojiConfigInfo face;
    face.image = "faces/king.png", face.animation = 99011;
    showEmoji(image.get(), face);
    // The picture is emptied, or it would show behind the moving face, which hangs below the image
    // as a child.
    EXPECT_EQ(image->getPicture(), "");
    ASSERT_EQ(image->getChildren().size(), 1u);
    EXPECT_FALSE(image->getChildren()[0]->getChildren().empty());
    face.animation = 99; // there is none
    showEmoji(image.get(), face);
    EXPECT_EQ(image->getPicture(), "faces/king.png");
}

// Callers may pass a node that a layout lacks. The helpers that give something back have to give a
// value that counts as false.
TEST_F(PlayerNodes, NothingHappensWithoutANode)
{
    setRankEff(nullptr, 1);
    setRewardBoxEff(nullptr, 1, 1);
    EXPECT_FALSE(setEmojiEff(nullptr, 1, 1));
    setVipNodeEff(nullptr, 1);
    EXPECT_FALSE(createLineNode(nullptr));
    setSoulSubScript(nullptr);
    setSoldierLevelImage(nullptr, 1);
    setLordSpine(nullptr, 1, 1);
    addWidgetTipDlg(nullptr, "x", "", TipSide::Below, 0);
}

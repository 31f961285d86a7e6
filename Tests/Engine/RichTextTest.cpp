/*
 * Checks how a rich text flows its elements: where lines break, how large the result is, when the
 * layout happens and which element a tap reaches. The fixture puts one text into the scene. Its
 * widthOf() measures a string on a separate text, so expected widths come from the same layout
 * code and not from fixed numbers. A changed text has to pass through layOut() or a frame before
 * its size reflects the change.
 */
#include "Engine/Widgets/RichText.h"

#include "Tests/Engine/EngineTest.h"
#include "Tests/Engine/Pictures.h"

namespace {

class RichTextTest : public EngineTest {
protected:
    RichTextTest() { rich.setPosition({100, 100}); }
    float widthOf(const std::string& text)
    {
        const auto one = make<RichText>();
        one->setText(text);
        return one->getRenderedSize().w;
    }
    RichText& rich = add<RichText>();
};

TEST_F(RichTextTest, breaksOnlyWhereElementsEndLines)
{
    rich.add({.text = "Build a castle "});
    rich.add({.text = "now", .style = {.color = {255, 0, 0}}});
    rich.layOut();
    const Size line = rich.getContentSize();
    EXPECT_NEAR(line.w, widthOf("Build a castle now"), 1);
    rich.add({.text = ", please", .endsLine = true}); // the last element begins no new line
    rich.layOut();
    EXPECT_EQ(rich.getContentSize().h, line.h);
    rich.add({.text = "again"});
    rich.layOut();
    EXPECT_EQ(rich.getContentSize().h, line.h * 2);
    rich.clear();
    rich.layOut();
    EXPECT_EQ(rich.getContentSize(), Size());
}

TEST_F(RichTextTest, wrapsAtItsWidthAcrossElements)
{
    rich.setAdaptToContent(false);
    rich.setContentSize({300, 0});
    rich.add({.text = "You have won "});
    rich.add({.text = "1000"});
    rich.add({.text = "!"}); // stays with its word
    rich.layOut();
    const float line = rich.getContentSize().h;
    EXPECT_EQ(rich.getContentSize().w, 300);
    // Wide enough for "You have won 1000" but not for the "!" behind it. The number has to move
    // down with its mark, so the first line ends before the "1"; had the mark wrapped alone, the
    // rendered width would reach past "You have won 1".
    rich.setContentSize({widthOf("You have won 1000") + 1, 0});
    rich.layOut();
    EXPECT_EQ(rich.getContentSize().h, line * 2);
    EXPECT_LT(rich.getRenderedSize().w, widthOf("You have won 1"));
    rich.setAlignment(16); // at the upper edge of the size that was set
    rich.setContentSize({300, 200});
    rich.layOut();
    EXPECT_EQ(rich.getContentSize(), (Size{300, 200}));
}

TEST_F(RichTextTest, changesAreLaidOutBeforeDrawing)
{
    rich.setText("Build");
    // Setting the text measures nothing yet; the size stays empty until the frame lays it out.
    EXPECT_EQ(rich.getContentSize(), Size());
    frame();
    EXPECT_GT(rich.getContentSize().w, 0);
    const Ref<Node> copy = rich.clone();
    scene->addChild(copy);
    frame();
    EXPECT_EQ(copy->getContentSize(), rich.getContentSize());
}

TEST_F(RichTextTest, elementsAreClickedWhereTheyStand)
{
    int clicks = 0, below = 0;
    auto& panel = add<Widget>();
    panel.setContentSize({500, 500});
    panel.setPosition({250, 250});
    panel.setTouchEnabled(true);
    panel.setClickFunction([&](Widget&) { ++below; });
    // Behind the text, so the panel hears just those taps that the text lets through.
    panel.setLocalZOrder(-1);
    rich.add({.text = "Visit "});
    rich.add({.text = "our page", .click = [&] {
                  // The function removes the very element being clicked, so the text has to
                  // survive that in mid-call.
                  ++clicks;
                  rich.clear(); // legal
              }});
    frame();
    const Size size = rich.getContentSize();
    tap({100 + 10, 100 + size.h / 2});
    EXPECT_EQ(clicks, 0);
    EXPECT_EQ(below, 1); // a text lets taps through beside its links
    tap({100 + size.w - 10, 100 + size.h / 2});
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(below, 1);
}

TEST_F(RichTextTest, picturesStandAmongLetters)
{
    memoryFiles()["coin.png"] = pngFile(60, 50);
    rich.add({.text = "Costs "});
    rich.add({.picture = "coin.png", .endsLine = true});
    rich.add({.text = "in gold"});
    // No picture of this name was stored; layout and drawing have to go on without it.
    rich.add({.picture = "none.png"});
    rich.layOut();
    EXPECT_NEAR(rich.getContentSize().w, widthOf("Costs ") + 60, 1);
    EXPECT_GE(rich.getContentSize().h, 50 + 20);
    frame();
}

} // namespace

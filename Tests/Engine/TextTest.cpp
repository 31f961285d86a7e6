#include "Engine/Widgets/BitmapText.h"
#include "Tests/Engine/EngineTest.h"

namespace {

class TextTest : public EngineTest {};

TEST_F(TextTest, boxStaysWhileTheTextChanges)
{
    auto& text = add<Text>();
    text.setContentSize({60, 30});
    text.setText("Marching to the castle");
    EXPECT_EQ(text.getContentSize(), (Size{60, 30}));
    const Size line = text.getRenderedSize();
    EXPECT_GT(line.w, 150); // one line, longer than the box
    text.setTextArea({60, 0});
    EXPECT_EQ(text.getContentSize(), (Size{60, 30}));
    EXPECT_EQ(text.getRenderedSize().w, 60);
    EXPECT_GE(text.getRenderedSize().h, 3 * line.h);
    text.setTextArea({});
    EXPECT_EQ(text.getRenderedSize(), line);
    EXPECT_EQ(text.getContentSize(), line); // it sizes itself
}

TEST_F(TextTest, highBoxWrapsByItself)
{
    auto& text = add<Text>();
    text.setText("Marching to the castle");
    const Size line = text.getContentSize();
    EXPECT_EQ(text.getRenderedSize(), line);
    text.setContentSize({60, 100});
    EXPECT_GE(text.getRenderedSize().h, 3 * line.h);
    text.setText("to");
    EXPECT_LT(text.getRenderedSize().w, 30);
}

TEST_F(TextTest, cloneLooksAlike)
{
    auto& text = add<BitmapText>();
    text.setLayoutText("ui_march");
    text.setTextStyle({.size = 33, .underline = true});
    text.setText("March");
    const Ref<Node> copy = text.clone();
    auto* cloned = dynamic_cast<BitmapText*>(copy.get());
    ASSERT_TRUE(cloned);
    EXPECT_EQ(cloned->getLayoutText(), "ui_march");
    EXPECT_EQ(cloned->getTextStyle(), text.getTextStyle());
    cloned->setText("March March");
    EXPECT_GT(cloned->getContentSize().w, text.getContentSize().w); // it still sizes itself
}

TEST_F(TextTest, bitmapTextKeepsItsFont)
{
    auto& text = add<BitmapText>();
    text.setFont("numbers.fnt");
    text.setTextStyle({.font = "Helvetica", .color = {255, 0, 0}});
    EXPECT_EQ(text.getTextStyle().font, "numbers.fnt");
    EXPECT_EQ(text.getTextStyle().color, (Color{255, 0, 0}));
    text.setTextStyle({.font = "other.fnt"});
    EXPECT_EQ(text.getTextStyle().font, "other.fnt");
}

} // namespace

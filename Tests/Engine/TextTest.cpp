#include "Engine/Widgets/BitmapText.h"
#include "Tests/Engine/PictureTest.h"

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

class PaintedTextTest : public PictureTest {
protected:
    float getPaintedWidth()
    {
        take();
        float left = 200, right = 0;
        for (float x = 0; x < 200; x += 0.5f)
            for (float y = 0.5f; y < 200; y += 0.5f) // at 0 lies the row below the picture
                if (at(x, y).r > 60) left = std::min(left, x), right = std::max(right, x);
        return right - left;
    }
};

TEST_F(PaintedTextTest, takesSmallerLettersBeforeItIsCut)
{
    auto& text = add<Text>();
    text.setPosition({100, 100});
    text.setText("Marching home");
    const Size line = text.getContentSize();
    const float whole = getPaintedWidth();
    const struct {
        const char* name;
        Size box;
        float width;
    } cases[] = {
        {"room enough", {line.w, line.h}, whole},
        {"a little too long", {line.w * 0.85f, line.h}, whole * 0.85f},
        {"much too long", {line.w * 0.4f, line.h}, whole * 0.3f}, // no half letter
        {"two small lines", {line.w * 0.5f, line.h * 1.5f}, whole * 0.45f},
    };
    for (const auto& c : cases) {
        text.setContentSize(c.box);
        EXPECT_NEAR(getPaintedWidth(), c.width, 10) << c.name;
        EXPECT_EQ(text.getRenderedSize(), line) << "what it would like to have";
    }
    text.setText("1,250,000");
    text.setContentSize(text.getRenderedSize());
    const float number = getPaintedWidth();
    text.setContentSize({text.getRenderedSize().w / 2, line.h});
    EXPECT_NEAR(getPaintedWidth(), number * 0.7f, 3) << "half a number would be another one";
    text.setContentSize({line.w * 1.2f, line.h});
    text.setClipping(true);
    text.setText("Marching home\u2026");
    const float dotted = getPaintedWidth();
    text.setText("Marching home again");
    EXPECT_NEAR(getPaintedWidth(), dotted, 3) << "what is cut ends with a whole word, and dots";
    text.setContentSize({line.w * 0.9f, line.h});
    text.setClipping(true, true);
    EXPECT_NEAR(getPaintedWidth(), line.w * 0.9f, 3) << "unless its end is shown";
}

} // namespace

#include "Engine/Widgets/Button.h"

#include "Engine/Widgets/CheckBox.h"
#include "Engine/Widgets/ImageView.h"
#include "Engine/Widgets/LoadingBar.h"
#include "Engine/Widgets/RadialProgress.h"
#include "Engine/Widgets/Slider.h"
#include "Tests/Engine/EngineTest.h"
#include "Tests/Engine/Pictures.h"

namespace {

// The small controls: what they show, and which event they raise when.
class ButtonTest : public EngineTest {
protected:
    ButtonTest()
    {
        for (const char* name : {"a.png", "b.png", "c.png"})
            Files::singleton().setMemoryFile(name, pngFile(40, 20));
        Files::singleton().setMemoryFile("large.png", pngFile(80, 80));
    }
    size_t drawnVertices()
    {
        Director::singleton().redraw();
        frame();
        return Renderer::singleton().getStatistics().vertices;
    }
};

TEST_F(ButtonTest, ShowsItsState)
{
    auto& button = add<Button>();
    button.setPosition({100, 100});
    button.setPictures("a.png", "b.png");
    const auto shown = [&] { return button.getSlices().getPicture(); };
    press({100, 100});
    EXPECT_EQ(shown(), "b.png");
    lift({100, 100});
    EXPECT_EQ(shown(), "a.png");
    button.setBright(false);
    EXPECT_EQ(shown(), "a.png");
    EXPECT_NE(button.getSlices().getColor(), Color()) << "darker, for want of a picture";
    button.setPictures("a.png", "b.png", "c.png");
    EXPECT_EQ(shown(), "c.png");
    EXPECT_EQ(button.getSlices().getColor(), Color());
    EXPECT_TRUE(button.isEnabled());
}

TEST_F(ButtonTest, GrowsWhilePressedWithTheActionOnly)
{
    auto& button = add<Button>();
    button.setPosition({100, 100});
    button.setPictures("a.png");
    button.setZoomScale(0.5f);
    const auto pressedWidth = [&] {
        press({100, 100});
        run(0.2f);
        const float width = button.getBoundingBox().w;
        EXPECT_EQ(button.getScaleX(), 1) << "the scale is the caller's";
        lift({100, 100});
        run(0.2f);
        EXPECT_EQ(button.getBoundingBox().w, 40);
        return width;
    };
    EXPECT_EQ(pressedWidth(), 40);
    button.setPressAction(true);
    EXPECT_EQ(pressedWidth(), 60);
    EXPECT_FALSE(Director::singleton().frame(1)) << "at rest nothing is drawn";

    press({100, 100});
    run(0.2f);
    const auto copy = button.clone();
    EXPECT_EQ(copy->getBoundingBox().w, 40);
    const Ref<Node> alive(&button);
    button.removeFromParent();
    EXPECT_EQ(button.getBoundingBox().w, 40);
}

TEST_F(ButtonTest, HasATitleLikeAnyText)
{
    auto& button = add<Button>();
    button.setPictures("a.png");
    button.setLayoutText("common_ok");
    button.setText("OK");
    button.setTextStyle({.size = 30});
    const auto copy = button.clone();
    auto& text = dynamic_cast<TextHolder&>(*copy);
    EXPECT_EQ(text.getText(), "OK");
    EXPECT_EQ(text.getLayoutText(), "common_ok");
    EXPECT_EQ(text.getTextStyle().size, 30);
    button.setContentSize({200, 60});
    EXPECT_EQ(button.getTitle().getPosition(), (Vec2{100, 30}));
    EXPECT_EQ(text.getText(), "OK");
}

TEST_F(ButtonTest, PicturesSetTheSizeUntilSomeoneDoes)
{
    ImageView image("a.png");
    EXPECT_EQ(image.getContentSize(), (Size{40, 20}));
    EXPECT_TRUE(image.setPicture("large.png"));
    EXPECT_EQ(image.getContentSize(), (Size{80, 80}));
    image.setContentSize({50, 50});
    image.setPicture("a.png");
    EXPECT_EQ(image.getContentSize(), (Size{50, 50}));
    EXPECT_FALSE(image.setPicture("gone.png"));
    EXPECT_EQ(image.getInnerRenderer(), &image.getSlices());
}

TEST_F(ButtonTest, CheckBoxTellsOnlyWhatThePlayerDid)
{
    auto& box = add<CheckBox>();
    box.setPictures("a.png", "b.png");
    box.setPosition({100, 100});
    std::string story;
    box.setSelectFunction([&](CheckBox&, bool selected) { story += selected ? "on " : "off "; });
    box.setClickFunction([&](Widget&) { story += box.isSelected() ? "clicked on " : "clicked off "; });
    box.setSelected(true);
    EXPECT_EQ(drawnVertices(), 8u);
    tap({100, 100});
    EXPECT_EQ(drawnVertices(), 4u);
    tap({100, 100});
    EXPECT_EQ(story, "off clicked off on clicked on ");
}

TEST_F(ButtonTest, SliderCountsInWholeNumbers)
{
    auto& slider = add<Slider>();
    slider.setPictures("a.png", "b.png", "c.png");
    slider.setContentSize({200, 20});
    slider.setPosition({200, 100}); // from 100 to 300
    std::vector<int> told;
    slider.setSlideFunction([&](Slider& sender) { told.push_back(sender.getValue()); });
    slider.setMaximum(7);
    slider.setValue(9);
    EXPECT_EQ(slider.getValue(), 7);
    EXPECT_EQ(slider.getThumbPosition(), (Vec2{200, 10}));
    press({315, 100}); // on the half of the thumb that sticks out
    drag({200, 300});
    drag({201, 300});
    drag({-500, 100});
    lift({-500, 100});
    EXPECT_EQ(told, (std::vector<int>{4, 0}));
    slider.setMaximum(0);
    EXPECT_EQ(slider.getThumbPosition().x, 0);
    tap({200, 100});
    EXPECT_EQ(slider.getValue(), 0);
}

TEST_F(ButtonTest, LoadingBarCutsOrSqueezesItsPicture)
{
    using enum LoadingBar::Side;
    using enum LoadingBar::Mode;
    const struct {
        const char* what;
        LoadingBar::Side side;
        LoadingBar::Mode mode;
        float percent, left, right, uLeft, uRight; // what is drawn of 200 units
    } rows[] = {
        {"from the left", Left, Clip, 25, 0, 50, 0, 0.25f},
        {"from the right", Right, Clip, 25, 150, 200, 0.75f, 1},
        {"squeezed", Left, Scale, 25, 0, 50, 0, 1},
        {"squeezed to the right", Right, Scale, 25, 150, 200, 0, 1},
        {"too much", Left, Clip, 300, 0, 200, 0, 1},
    };
    for (const auto& row : rows) {
        LoadingBar bar("a.png");
        bar.setContentSize({200, 10});
        bar.setFillFrom(row.side);
        bar.setMode(row.mode);
        bar.setPercent(row.percent);
        const auto copy = bar.clone();
        auto& sprite = dynamic_cast<Sprite&>(*copy->getInnerRenderer());
        const auto& corners = sprite.getCorners();
        EXPECT_FLOAT_EQ(sprite.getNodeToParent().transform(Vec2{corners[0].x, 0}).x, row.left) << row.what;
        EXPECT_FLOAT_EQ(sprite.getNodeToParent().transform(Vec2{corners[3].x, 0}).x, row.right) << row.what;
        EXPECT_FLOAT_EQ(corners[2].u, row.uLeft) << row.what;
        EXPECT_FLOAT_EQ(corners[1].u, row.uRight) << row.what;
    }
    LoadingBar bar;
    bar.setPercent(std::nanf(""));
    EXPECT_EQ(bar.getPercent(), 0);
}

TEST_F(ButtonTest, RadialProgressUncoversLikeAClock)
{
    auto& clock = add<RadialProgress>("large.png");
    const struct {
        float percent;
        size_t vertices; // the midpoint, twelve o'clock, the corners passed, and the hand
    } rows[] = {{0, 0}, {5, 3}, {25, 4}, {50, 5}, {99, 7}, {100, 4}};
    for (const auto& row : rows) {
        clock.setPercent(row.percent);
        EXPECT_EQ(drawnVertices(), row.vertices) << row.percent;
    }
    frame();
    EXPECT_FALSE(Director::singleton().frame(1)) << "drawing it changes nothing";
}

} // namespace

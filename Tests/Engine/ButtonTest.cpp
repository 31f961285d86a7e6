/*
 * Checks the small controls by touching them as a player would and then reading their state, the
 * events they raised, or what was drawn. Pictures come from memory, and their sizes, 40 by 20 and
 * 80 by 80, are what the expected positions and widths rest on. Most events are gathered in a
 * string or a list, so that their order and number are checked along with their content. Where the
 * look matters, the tests count vertices or read the pixels of a hidden window.
 */
#include "Engine/Widgets/Button.h"

#include "Engine/Widgets/CheckBox.h"
#include "Engine/Widgets/ImageView.h"
#include "Engine/Widgets/LoadingBar.h"
#include "Engine/Widgets/RadialProgress.h"
#include "Engine/Widgets/Slider.h"
#include "Engine/Widgets/WebView.h"
#include "Tests/Engine/EngineTest.h"
#include "Tests/Engine/Pictures.h"

namespace {

// The small controls: what they show, and which event they raise when.
class ButtonTest : public EngineTest {
protected:
    ButtonTest()
    {
        for (const char* name : {"a.png", "b.png", "c.png"})
            memoryFiles()[name] = pngFile(40, 20);
        memoryFiles()["large.png"] = pngFile(80, 80);
    }
    size_t drawnVertices()
    {
        // A frame in which nothing has changed is not drawn, so the count would be that of an
        // earlier one. Asking for a redraw makes it current.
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
    // Being bright is a matter of looks only: the button stays enabled, as the last line of the
    // test shows.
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
    // The picture is 40 wide and the zoom scale 0.5, so it grows to 40 * (1 + 0.5) = 60. Without
    // the press action the zoom scale has no effect.
    EXPECT_EQ(pressedWidth(), 60);
    EXPECT_FALSE(Director::singleton().frame(1)) << "at rest nothing is drawn";

    press({100, 100});
    run(0.2f);
    // Copied while pressed and grown, the clone still has to start at its resting size.
    const auto copy = button.clone();
    EXPECT_EQ(copy->getBoundingBox().w, 40);
    // Leaving the scene gives up the parent's hold on the button, which is read once more below.
    // No lift() follows, so removal itself has to undo the growth.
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
    // The title sits in the middle of the new size, and the copy made before keeps its own text.
    EXPECT_EQ(button.getTitle().getPosition(), (Vec2{100, 30}));
    EXPECT_EQ(text.getText(), "OK");
}

TEST_F(ButtonTest, PicturesSetTheSizeUntilSomeoneDoes)
{
    ImageView image("a.png");
    EXPECT_EQ(image.getContentSize(), (Size{40, 20}));
    EXPECT_TRUE(image.setPicture("large.png"));
    EXPECT_EQ(image.getContentSize(), (Size{80, 80}));
    // From here on the size is the caller's, and a new picture no longer changes it.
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
    // Set by code, so the story stays empty until the first tap.
    box.setSelected(true);
    // Two pictures of 4 vertices each, the box and its mark; without the mark 4 remain.
    EXPECT_EQ(drawnVertices(), 8u);
    tap({100, 100});
    EXPECT_EQ(drawnVertices(), 4u);
    tap({100, 100});
    // The select function comes before the click function, and by then isSelected() already gives
    // the new state.
    EXPECT_EQ(story, "off clicked off on clicked on ");
}

TEST_F(ButtonTest, ARowTakesTheTapOnABoxThatOnlyShows)
{
    auto& row = add<Button>();
    row.setContentSize({200, 40});
    row.setPosition({100, 100});
    auto box = make<CheckBox>();
    box->setPictures("a.png", "b.png");
    // The middle of the row, so both the box and the row lie under the tap at (100, 100).
    box->setPosition({100, 20});
    row.addChild(box);
    int taps = 0;
    row.setClickFunction([&](Widget&) { ++taps; });
    tap({100, 100});
    EXPECT_EQ(taps, 0);
    EXPECT_TRUE(box->isSelected());
    // After showSelected() the box no longer takes touches, and the row's click does not change
    // what it shows.
    box->showSelected(false);
    tap({100, 100});
    EXPECT_EQ(taps, 1);
    EXPECT_FALSE(box->isSelected());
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
    // Values above the maximum are cut to it, and setting one by code tells nothing.
    slider.setValue(9);
    EXPECT_EQ(slider.getValue(), 7);
    EXPECT_EQ(slider.getThumbPosition(), (Vec2{200, 10}));
    // The thumb is 40 wide and centred at 300, so it reaches to 320. The value stays 7, and
    // nothing is told.
    press({315, 100}); // on the half of the thumb that sticks out
    // Half way along, 0.5 * 7 = 3.5 rounds to 4. At 201 it is still 4, so it is not told again.
    // Once pressed, the slider follows the finger even far above it.
    drag({200, 300});
    drag({201, 300});
    drag({-500, 100});
    lift({-500, 100});
    EXPECT_EQ(told, (std::vector<int>{4, 0}));
    // With a maximum of 0 the share value / maximum has no meaning; the thumb has to rest at the
    // start.
    slider.setMaximum(0);
    EXPECT_EQ(slider.getThumbPosition().x, 0);
    tap({200, 100});
    EXPECT_EQ(slider.getValue(), 0);
}

TEST_F(ButtonTest, LoadingBarCutsOrSqueezesItsPicture)
{
    // Red is 50 + x, so the colour of a pixel tells which column of the picture it came from. It
    // is never 0, which marks the pixels left bare.
    memoryFiles()["ramp.png"] = pngFile(200, 20, [](int x, int) {
        return Color{uint8_t(50 + x), 0, 0, 255};
    });
    // The design size equals that of the window, so one unit is one pixel.
    View::singleton().setDesignSize({200, 20});
    const auto window = openHiddenWindow(200, 20);
    ASSERT_TRUE(window);
    using enum LoadingBar::Side;
    using enum LoadingBar::Mode;
    const struct {
        const char* what;
        LoadingBar::Side side;
        LoadingBar::Mode mode;
        float percent;
        int left, right, redLeft, redRight; // what is drawn, and its colour there
    } rows[] = {
        {"from the left", Left, Clip, 25, 0, 49, 50, 99},
        {"from the right", Right, Clip, 25, 150, 199, 200, 249},
        {"squeezed", Left, Scale, 25, 0, 49, 52, 247},
        {"squeezed to the right", Right, Scale, 25, 150, 199, 52, 247},
        {"too much", Left, Clip, 300, 0, 199, 50, 249},
        {"nothing", Left, Clip, -1, 200, -1, 0, 0},
    };
    for (const bool sliced : {false, true})
        for (const auto& row : rows) {
            if (sliced && row.mode == Scale) continue; // its ends keep their shape
            scene->removeAllChildren();
            LoadingBar bar("ramp.png");
            if (sliced) bar.setInsets({30, 5, 30, 5});
            bar.setFillFrom(row.side);
            bar.setMode(row.mode);
            bar.setPercent(row.percent);
            // The copy is what gets drawn, so clone() has to bring along side, mode, percent and
            // insets.
            const auto copy = bar.clone();
            copy->setPosition({100, 10});
            scene->addChild(copy);
            frame();
            const Image picture = Renderer::singleton().readPicture();
            const auto red = [&](int x) { return int(picture.pixels[size_t(10 * 200 + x) * 4]); };
            int left = 0, right = 199;
            while (left < 200 && red(left) == 0)
                ++left;
            while (right >= 0 && red(right) == 0)
                --right;
            EXPECT_EQ(left, row.left) << row.what;
            EXPECT_EQ(right, row.right) << row.what;
            // Without a drawn column neither edge is a place whose colour could be read.
            if (right < 0) continue;
            EXPECT_NEAR(red(left), row.redLeft, 3) << row.what;
            EXPECT_NEAR(red(right), row.redRight, 3) << row.what;
        }
    scene->removeAllChildren();
    LoadingBar bar;
    // Comparisons with NaN are false, so limiting to 0 and 100 alone could let it through.
    bar.setPercent(std::nanf(""));
    EXPECT_EQ(bar.getPercent(), 0);
}

TEST_F(ButtonTest, WebViewAsksBeforeItLoads)
{
    WebView page;
    page.load("https://example.com/terms");
    // rfind() from position 0 finds the word only at the very start. A false answer leaves the
    // page at the address it had.
    page.setLoadFunction([](WebView&, const std::string& address) { return address.rfind("game:", 0) != 0; });
    page.load("game:close");
    EXPECT_EQ(page.getAddress(), "https://example.com/terms");
}

TEST_F(ButtonTest, WebViewDoesNotShowWhoThePlayerIs)
{
    auto& page = add<WebView>();
    page.setContentSize({600, 100});
    const auto lettersOf = [&](const std::string& address) {
        page.load(address);
        return drawnVertices();
    };
    // As many vertices mean as many letters, so the part after the question mark is not drawn,
    // though getAddress() still has it.
    const size_t bare = lettersOf("https://example.com/events");
    EXPECT_GT(bare, 0u);
    EXPECT_EQ(lettersOf("https://example.com/events?token=secret"), bare);
    EXPECT_EQ(page.getAddress(), "https://example.com/events?token=secret");
}

TEST_F(ButtonTest, WebViewShowsTheWordsOfTheLastPage)
{
    std::vector<WebView::Tell> asked;
    // The answers are held back here, so the test can give them late and in the wrong order.
    WebView::readPage = [&](auto&, auto tell) { asked.push_back(std::move(tell)); };
    auto& page = add<WebView>();
    page.setContentSize({600, 100});
    for (const char* address : {"https://example.com/a", "https://example.com/b"})
        page.load(address);
    // The hook is shared by all pages, so it is put back before the next test.
    WebView::readPage = nullptr;
    asked[1]("");
    EXPECT_EQ(drawnVertices(), 0u);
    // This answers the first page, which the second has replaced, so its words must not appear.
    asked[0]("late");
    EXPECT_EQ(drawnVertices(), 0u);
    page.removeFromParent();
    asked[1]("too late");
}

TEST_F(ButtonTest, RadialProgressUncoversLikeAClock)
{
    auto& clock = add<RadialProgress>("large.png");
    const struct {
        float percent;
        // The picture is square, so the hand passes corners at 12.5, 37.5, 62.5 and 87.5 percent.
        // At 25 that is 3 + 1 = 4 vertices, at 99 it is 3 + 4 = 7. A full circle is a plain
        // rectangle of 4.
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

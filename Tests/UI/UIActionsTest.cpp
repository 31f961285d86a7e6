#include "Engine/App/Director.h"
#include "Engine/Widgets/LoadingBar.h"
#include "Tests/UI/Probe.h"
#include "UI/Foundation/Inputs/HeldClicks.h"
#include "UI/Foundation/ProgressActions.h"
#include "UI/Foundation/Texts/TextActions.h"
#include "UI/Foundation/UIManager.h"

namespace {

class UIActions : public ScreenTest {
protected:
    template <class T>
    Ref<T> add(Ref<T> node)
    {
        UIManager::singleton().getMainLayer()->addChild(node);
        return node;
    }
};

} // namespace

TEST_F(UIActions, TextsCount)
{
    const struct {
        const char* name;
        act::Interval action;
        float seconds[3];
        const char* texts[3];
    } cases[] = {
        {"clock", CTimeCounterAction::create(3700, 0, 3), {0, 1, 3700}, {"01:01:40", "01:01:39", ""}},
        {"days",
         CTimeTextCounterAction::create(90061, 0, 4),
         {0, 1, 2},
         {"1D 01:01:01", "1D 01:01:00", "1D 01:00:59"}},
        {"format",
         CTimeTextCounterAction::create(5, 0, 3, "{1} left: {2}", {"Soup"}),
         {0, 2, 5},
         {"Soup left: 00:00:05", "Soup left: 00:00:03", "Soup left: 00:00:00"}},
        {"number", CountStringTo::create(2, 0, 1'000'000), {0, 1, 2}, {"0", "500,000", "1,000,000"}},
        {"falling", CountStringTo::create(2, 10, -5), {0, 1, 2}, {"10", "3", "-5"}},
        {"percent", UIChangeValueTo::create(1, 10, 0, "%"), {0, 0.5f, 1}, {"10%", "5%", "0%"}},
    };
    for (const auto& c : cases) {
        const auto label = add(make<Text>());
        label->runAction(c.action);
        EXPECT_EQ(label->getText(), c.texts[0]) << c.name; // at once
        Director::singleton().frame(0);                    // the first step of an action takes no time
        float passed = 0;
        for (int i = 1; i < 3; ++i) {
            Director::singleton().frame(c.seconds[i] - passed);
            passed = c.seconds[i];
            EXPECT_EQ(label->getText(), c.texts[i]) << c.name;
        }
    }
}

TEST_F(UIActions, CountdownGoesOnThroughAPause)
{
    const auto label = add(make<Text>());
    label->runAction(CTimeTextCounterAction::create(3600, 0, 3));
    run(1.5);
    Director::singleton().frame(0, 600);
    EXPECT_EQ(label->getText(), "00:49:59");
}

TEST_F(UIActions, CursorRidesOnTheBar)
{
    const auto bar = add(make<LoadingBar>());
    bar->setContentSize({500, 20});
    auto cursor = make<ImageView>();
    cursor->setName("m_pImageCursor");
    cursor->setContentSize({40, 20});
    bar->addChild(cursor);
    const struct {
        float percent;
        LoadingBar::Side side;
        bool visible;
        float scale, x;
    } cases[] = {
        {0, LoadingBar::Side::Left, false, 0, 0},    {1, LoadingBar::Side::Left, true, 0.125f, 5},
        {50, LoadingBar::Side::Right, true, 1, 250}, {90, LoadingBar::Side::Right, true, 1, 50},
        {100, LoadingBar::Side::Left, false, 0, 0},
    };
    for (const auto& c : cases) {
        bar->setFillFrom(c.side);
        bar->runAction(CLoadingBarProgressAction::create(c.percent, 0, 9));
        EXPECT_EQ(cursor->isVisible(), c.visible) << c.percent;
        if (!c.visible) continue;
        EXPECT_FLOAT_EQ(cursor->getScaleX(), c.scale) << c.percent;
        EXPECT_FLOAT_EQ(cursor->getPosition().x, c.x) << c.percent;
    }
}

TEST_F(UIActions, BarRunsAroundBeforeItStops)
{
    auto sprite = make<NineSlice>();
    sprite->setContentSize({100, 10});
    const auto bar = C9ScaleSpritePorgress::create(sprite);
    bar->setPercentage(1.7f);
    EXPECT_EQ(sprite->getContentSize().w, 100);
    bar->setPercentage(0.000001f);
    EXPECT_FALSE(sprite->isVisible());

    using Type = C9ScaleSpritePorgress::EAnimType;
    bar->progressToPercentage(1, 0.3f, Type::Forward, 2, 0.55f); // 1.75 bars
    int restarts = 0;
    float last = 0.55f, passed = 0;
    for (; passed < 5 && std::abs(bar->getCurrentPercentage() - 0.3f) > 0.0001f; passed += 0.1f) {
        Director::singleton().frame(0.1f);
        if (bar->getCurrentPercentage() < last) ++restarts;
        last = bar->getCurrentPercentage();
    }
    EXPECT_EQ(restarts, 2);
    EXPECT_NEAR(passed, 1.75f, 0.11f);
}

TEST_F(UIActions, FollowersHangElsewhere)
{
    const auto cart = add(make<Node>()), flag = add(make<Node>()), layer = add(make<Node>());
    auto rider = make<Node>();
    cart->addChild(rider);
    flag->runAction(make<FollowTarget>(rider, Vec2{0, 40}));
    layer->runAction(make<FarScreenFollow>(cart, Rect(), 0.5f));
    run(0.1);
    cart->setPosition({100, 30});
    run(0.1);
    EXPECT_EQ(flag->getPosition(), (Vec2{100, 70}));
    EXPECT_EQ(layer->getPosition(), (Vec2{50, 0}));
}

TEST_F(UIActions, HeldButtonTakesLargerSteps)
{
    const auto button = add(make<Button>());
    button->setContentSize({100, 100});
    button->setPosition({100, 100});
    std::string steps;
    AddRepeatClickEventTo(button.get(), [&](float step) { steps += std::to_string(int(step)) + ' '; });
    Touch touch(0, {100, 100});
    const auto hold = [&](double seconds, Vec2 end = {100, 100}) {
        steps.clear();
        touch = Touch(0, {100, 100});
        EventDispatcher::singleton().touchBegan(touch);
        run(seconds / 2);
        touch.moveTo(end);
        EventDispatcher::singleton().touchMoved(touch);
        run(seconds / 2);
        EventDispatcher::singleton().touchEnded(touch);
        return steps;
    };
    EXPECT_EQ(hold(0.2), "0 ");
    EXPECT_EQ(hold(1.1).substr(0, 8), "1 0 1 1 ");
    EXPECT_EQ(hold(0.4, {140, 100}), ""); // slid away
    EXPECT_EQ(hold(1.6, {140, 100}), "1 0 ");
    EXPECT_EQ(hold(0.2), "0 ") << "the next tap counts";
    const std::string all = hold(7);
    for (const char* step : {" 2 ", " 5 ", " 10 ", " 100 "})
        EXPECT_NE(all.find(step), all.npos) << step;

    AddDelayClickEventTo(button.get(), [&](float) { steps += "held "; });
    EXPECT_EQ(hold(0.3), "");
    EXPECT_EQ(hold(2), "held ");
}

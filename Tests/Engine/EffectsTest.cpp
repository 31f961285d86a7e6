/*
 * Steps skeletons, particles and streaks through time without a window and checks counts,
 * callbacks and whether a frame had to be drawn. The tests choose the length of a step, so the
 * numbers follow from the frames that were run and not from a clock. Director's frame() returns
 * whether something was drawn, which shows that effects at rest cost nothing.
 */
#include "Engine/Effects/MotionStreak.h"
#include "Engine/Effects/Particles.h"
#include "Engine/Effects/Skeleton.h"
#include "Engine/Effects/SkeletonData.h"
#include "Engine/Events/EventDispatcher.h"
#include "Tests/Engine/EngineTest.h"
#include "Tests/Engine/Pictures.h"

// The animation lasts 2 seconds although its last key is at 1. The skin "blue" is empty on
// purpose: it must be accepted even though it gives the hand no picture.
static const char kWaver[] = R"({
    "bones": [{"name": "root"}, {"name": "arm", "parent": "root", "x": 10}],
    "slots": [{"name": "hand", "bone": "arm"}],
    "skins": {"red": {"hand": {"region": "hand", "w": 4, "h": 4}}, "blue": {}},
    "animations": {"wave": {"duration": 2, "bones": {"arm": {"rotation": [[0, 0], [1, 90]]}}, "opacity": {"hand": [[0, 1]]}}}
})";

class EffectsTest : public EngineTest {};

TEST_F(EffectsTest, AFigureWithoutFilesKeepsTime)
{
    auto& figure = add<Skeleton>("none.json", "none.atlas");
    EXPECT_EQ(log(), "none.json: missing\n");
    int passes = 0;
    EXPECT_FALSE(figure.setAnimation("idle", Skeleton::Loop::Forever));
    figure.setCompleteFunction([&] { ++passes; });
    // 25 steps of 0.1 seconds give two passes: an animation that is not known still lasts about a
    // second, so code that waits for its end is not left hanging.
    run(2.5f, 0.1f);
    EXPECT_EQ(passes, 2);
    figure.setAnimation("idle", Skeleton::Loop::Once);
    // Removes the figure from within its own callback, in the middle of a frame, which the figure
    // has to survive.
    figure.setCompleteFunction([&] { figure.removeFromParent(); });
    run(3, 0.1f);
    EXPECT_TRUE(scene->getChildren().empty());
}

TEST_F(EffectsTest, AFigureHasItsAnimationsAndSkins)
{
    memoryFiles()["waver.json"] = kWaver;
    // No atlas exists under this name; animations and skins come from the JSON alone.
    auto& figure = add<Skeleton>("waver.json", "waver.atlas");
    EXPECT_TRUE(figure.setAnimation("wave", Skeleton::Loop::Once));
    EXPECT_TRUE(figure.setSkin("blue"));
    EXPECT_FALSE(figure.setSkin("green"));
    EXPECT_EQ(figure.getAnimations(), std::vector<std::string>{"wave"});
    EXPECT_TRUE(figure.clone());
}

TEST_F(EffectsTest, BrokenFiguresAreRefused)
{
    const std::string whole = kWaver;
    std::string problem;
    // Stops short of the last brace, so none of these beginnings is a complete object.
    for (size_t length = 0; length < whole.rfind('}'); ++length) {
        SkeletonData data;
        EXPECT_FALSE(parseSkeleton(whole.substr(0, length), data, problem)) << length;
    }
    for (size_t at = 0; at < whole.size(); ++at) { // must not crash, whatever it makes of it
        std::string changed = whole;
        // Flips one bit: 0 becomes 4 and a quote becomes &, so both the values and the syntax get
        // damaged.
        changed[at] = char(changed[at] ^ 4);
        SkeletonData data;
        parseSkeleton(changed, data, problem);
    }
    SkeletonData data;
    // A bone that is its own parent is not yet known when the parent is looked up, so it fails
    // like one in the wrong order.
    EXPECT_FALSE(parseSkeleton(R"({"bones": [{"name": "a", "parent": "a"}]})", data, problem));
    EXPECT_EQ(problem, "a bone comes before its parent");
}

TEST_F(EffectsTest, ParticlesAreBornLiveAndEnd)
{
    ParticleStyle style;
    style.rate = 10;
    style.life = {1, 0};
    style.most = 8;
    auto& particles = add<Particles>(style);
    // 11 steps of 0.05 seconds at 10 a second make 5.5 births, and the half one has to wait.
    // Later, a life of one second would allow about 10 at a time, but the limit of 8 holds them
    // back.
    run(0.55f, 0.05f);
    EXPECT_EQ(particles.getCount(), 5u);
    run(3, 0.05f);
    EXPECT_LE(particles.getCount(), 8u);
    particles.stop();
    bool isDrawn = false;
    // 30 steps are 1.5 seconds, more than the life of the youngest particle. isDrawn keeps the
    // answer of the last frame, the one in which the count fell to zero.
    for (int frames = 0; particles.getCount() > 0 && frames < 30; ++frames)
        isDrawn = Director::singleton().frame(0.05f);
    EXPECT_EQ(particles.getCount(), 0u);
    EXPECT_TRUE(isDrawn) << "the last one does not stay on the screen";
    EXPECT_FALSE(Director::singleton().frame(0.05f));
    particles.reset();
    run(0.2f, 0.05f);
    EXPECT_GT(particles.getCount(), 0u);
}

TEST_F(EffectsTest, AStreakAtRestNeedsNoDrawing)
{
    memoryFiles()["dot.png"] = pngFile(4, 4);
    auto& streak = add<MotionStreak>(0.5f, 2.f, 20.f, Color(), "dot.png");
    // Gives the trail its first point; without it the move that follows would leave nothing to
    // fade.
    frame();
    streak.setPosition({100, 0});
    frame();
    EXPECT_TRUE(Director::singleton().frame(0.1f)) << "it fades";
    run(1);
    EXPECT_FALSE(Director::singleton().frame(0.1f));
}

TEST_F(EffectsTest, TheyLiveOnWhenTheyAreShownAgain)
{
    memoryFiles()["dot.png"] = pngFile(4, 4);
    // Made without add(), so these references keep the nodes alive while they are out of the
    // scene.
    const auto particles = make<Particles>(ParticleStyle{});
    const auto figure = make<Skeleton>("none.json", "none.atlas");
    const auto streak = make<MotionStreak>(0.5f, 2.f, 20.f, Color(), "dot.png");
    int passes = 0;
    figure->setAnimation("idle", Skeleton::Loop::Forever);
    figure->setCompleteFunction([&] { ++passes; });
    for (int shown = 1; shown <= 2; ++shown) {
        scene->addChild(streak);
        frame();
        // 100 in the first round and 200 in the second, so the streak really moves both times.
        streak->setPosition({100.f * float(shown), 0});
        frame();
        EXPECT_TRUE(Director::singleton().frame(0.1f)) << "it fades";
        streak->removeFromParent();

        scene->addChild(particles);
        scene->addChild(figure);
        // Slightly more than one pass of the figure, so the count goes up by one in each round.
        run(1.1f, 0.1f);
        EXPECT_EQ(passes, shown);
        EXPECT_GT(particles->getCount(), 0u);
        particles->reset();
        scene->removeAllChildren();
    }
}

TEST_F(EffectsTest, TheParticleSwitchTellsOfChanges)
{
    std::string told;
    // The connection has to be kept, as the function is heard no longer than it lives.
    const auto heard =
        EventDispatcher::singleton().connect("PARTICLE_SYSTEM_CHANGE_STATE", [&](const std::any& on) {
            told += std::any_cast<bool>(on) ? "on " : "off ";
        });
    // The switch starts on, so the first false is a change and the second is not. The last value
    // leaves it on again.
    for (const bool on : {false, false, true})
        Particles::setEnabled(on);
    EXPECT_EQ(told, "off on ");
}

/*
 * Tests how soldiers, the models that carry them and teams of numbered places behave, with
 * pictures, XML and layouts that live in memory. The fixture encodes direction and frame number in
 * the size of the numbered pictures, so a test can read from the sprite's size what is on show. A
 * typical test sets an animation, angle or id, lets time pass with frame and run, and then
 * compares pictures, frame lists or counted callbacks. The model tests inherit the soldiers' files
 * and add a small layout whose named nodes hold the soldiers.
 */
#include "Engine/Core/Log.h"
#include "Engine/Layout/LayoutLoader.h"
#include "Render/CModel.h"
#include "Render/CModelTeam.h"
#include "Render/CSoldier.h"
#include "Render/CUIScrollViewTouchWrapper.h"
#include "Tests/Engine/EngineTest.h"
#include "Tests/Engine/Pictures.h"

#include <numbers>

static constexpr float kHalfTurn = std::numbers::pi_v<float>;

class SoldierTest : public EngineTest {
protected:
    SoldierTest()
    {
        auto& files = memoryFiles();
        std::string eight, flipped;
        // One entry per direction, separated by semicolons; the number after the comma is 1 for
        // direction 6, the one expected to be mirrored in x.
        for (int i = 0; i < 8; ++i)
            eight += (i ? ";d" : "d") + std::to_string(i) + "_{1}.png," + (i == 6 ? "1" : "0");
        // A pass of walk takes 8 frames of 0.1 s, so 0.8 s; a pass of hit follows the list 1;2;3;2
        // and takes 0.4 s. The times given to run below depend on these lengths.
        files["xml/soldierAct.xml"] = "<models><model ID='5'>"
                                      "<act Name='walk' animationArr='" +
            eight +
            "' StartIdx='1' EndIdx='8' Speed='0.1' Repeat='0' Scale='0.5'/>"
            "<act Name='hit' animationArr='d0_{1}.png,0' idxArr='1;2;3;2' Speed='0.1' Repeat='1' Scale='1'/>"
            "<act Name='sheet' plistPath='s.plist' animationArr='s_{1}.png,2' StartIdx='1' EndIdx='2' "
            "Speed='0.1' "
            "Scale='1'/></model><model ID='6'><act Name='walk' animationArr='d0_{1}.png,0' Speed='1' "
            "Scale='1'/></model>"
            "<model ID='7'><act Name='walk' animationArr='d0_{1}.png,0' Speed='1' "
            "Scale='1'/></model></models>";
        // For example d6_04.png is 7 by 5 pixels, which shown() reads back as direction 6, frame
        // 4.
        for (int direction = 0; direction < 8; ++direction)
            for (int frame = 0; frame <= 8; ++frame)
                files["d" + std::to_string(direction) + "_0" + std::to_string(frame) + ".png"] =
                    pngFile(direction + 1, frame + 1); // the size tells which one is shown
        files["s.png"] = pngFile(16, 16);
        // The sheet holds s_01.png but no s_02.png, although the act asks for frames 1 to 2.
        files["s.plist"] = "<plist><dict><key>frames</key><dict><key>s_01.png</key><dict><key>frame</key>"
                           "<string>{{0,0},{9,9}}</string></dict></dict></dict></plist>";
        files["common_lack.png"] = pngFile(2, 2);
        // The acts go into a singleton, so the XML has to be in memoryFiles before this call.
        SoldierActXml::singleton().loadData();
    }
    // Soldiers enlisted in one test share the counter ended. The frame of zero seconds lets the
    // soldier take up its animation without using up any of its time.
    CSoldier& enlist(const std::string& animation, int repeat = 0)
    {
        auto& soldier = add<CSoldier>(5);
        soldier.setAnimationName(animation, repeat, [this] { ++ended; });
        frame(0);
        return soldier;
    }
    // Meaningful for the d pictures alone; the sheet and common_lack.png encode no direction in
    // their size.
    static std::pair<int, int> shown(const CSoldier& soldier) // direction and frame number
    {
        const Size size = soldier.getSprite()->getContentSize();
        return {int(size.w) - 1, int(size.h) - 1};
    }
    int ended = 0;
};

TEST_F(SoldierTest, looksWhereItsAngleLeads)
{
    CSoldier& soldier = enlist("walk");
    // An eighth of a turn lowers the direction by one, modulo 8, starting from 2 at angle 0: a
    // half turn is four eighths, 2 - 4 = -2, hence 6. Negative angles and several turns wrap
    // round.
    const struct {
        float angle;
        int direction;
    } cases[] = {
        {0, 2},
        {kHalfTurn / 2, 0},
        {kHalfTurn, 6},
        {3 * kHalfTurn / 2, 4},
        {2 * kHalfTurn, 2},
        {-kHalfTurn / 2, 4},
        {9 * kHalfTurn / 2, 0},
        {kHalfTurn / 4, 1},
        {kHalfTurn / 8 + 0.0005f, 2}, // on the boundary: the clockwise neighbour
        {-100 * kHalfTurn, 2}};
    for (const auto& c : cases) {
        soldier.setAngle(c.angle);
        EXPECT_EQ(soldier.getDirection(), c.direction) << c.angle;
        // The direction is known at once, but the picture is looked at after the next frame.
        frame(0);
        EXPECT_EQ(shown(soldier).first, c.direction) << c.angle;
        EXPECT_EQ(soldier.getSprite()->isFlippedX(), c.direction == 6);
    }
    EXPECT_EQ(soldier.getSprite()->getScaleX(), 0.5f);
}

TEST_F(SoldierTest, beginsWhereItIsTold)
{
    CSoldier& soldier = enlist("walk");
    EXPECT_EQ(soldier.getFrames(), (std::vector{1, 2, 3, 4, 5, 6, 7, 8}));
    // In a range from StartIdx to EndIdx, 3 is the frame to begin with; the frames before it move
    // to the end.
    soldier.setStartPlayIdx(3);
    frame(0);
    EXPECT_EQ(soldier.getFrames(), (std::vector{3, 4, 5, 6, 7, 8, 1, 2}));
    // A start beyond the eight frames falls back to the first one.
    soldier.setStartPlayIdx(99);
    frame(0);
    EXPECT_EQ(soldier.getFrames()[0], 1);
    // The start outlives the change of animation. In an idxArr it acts as a position counted from
    // zero: position 2 of 1;2;3;2 holds the 3, and from there the list wraps round to 3, 2, 1, 2.
    soldier.setStartPlayIdx(2);
    soldier.setAnimationName("hit");
    frame(0);
    EXPECT_EQ(soldier.getFrames(), (std::vector{3, 2, 1, 2}));
    soldier.setRandomStartEnable(true);
    frame(0);
    EXPECT_EQ(soldier.getFrames().size(), 4u);
}

TEST_F(SoldierTest, goesOnWalkingWhenItTurns)
{
    CSoldier& soldier = enlist("walk");
    frame(0);
    // 0.35 s at 0.1 s a frame is the middle of the fourth frame, well away from a change of
    // picture.
    run(0.35f, 0.05f);
    EXPECT_EQ(shown(soldier), std::pair(2, 4));
    // Turning swaps the pictures but keeps the place in the pass; a restart would show frame 1.
    soldier.setAngle(kHalfTurn);
    frame(0);
    EXPECT_EQ(shown(soldier), std::pair(6, 4));
}

TEST_F(SoldierTest, tellsWhenItHasPlayedOftenEnough)
{
    // The two counts are taken after 0.5 s and after 1.5 s in total. With repeat 0 the act's own
    // Repeat decides: hit ends after one pass, walk goes on. Two passes of hit take 0.8 s, so they
    // end between the checks, and -1 has no end. An act that does not exist, fly, reports its end
    // too, so a caller is not left waiting.
    const struct {
        const char* animation;
        int repeat, endedAfterOne, endedAfterThree;
    } cases[] = {{"hit", 0, 1, 1},  {"hit", 2, 0, 1},  {"hit", -1, 0, 0},
                 {"walk", 0, 0, 0}, {"walk", 1, 0, 1}, {"fly", 0, 1, 1}};
    for (const auto& c : cases) {
        ended = 0;
        CSoldier& soldier = enlist(c.animation, c.repeat);
        frame(0);
        run(0.5f, 0.05f);
        EXPECT_EQ(ended, c.endedAfterOne) << c.animation << c.repeat;
        run(1, 0.05f);
        EXPECT_EQ(ended, c.endedAfterThree) << c.animation << c.repeat;
        soldier.removeFromParent();
    }
}

TEST_F(SoldierTest, theSameNameStartsAnewOnlyWhatHasEnded)
{
    CSoldier& soldier = enlist("hit", 1);
    frame(0);
    run(0.25f, 0.05f);
    const auto again = [&] { soldier.setAnimationName("hit", 1, [this] { ++ended; }); };
    // This comes 0.25 s into a pass of 0.4 s. After 0.2 s more the pass has ended; had it begun
    // anew here, it would stand at 0.2 s and ended would still be 0.
    again();
    run(0.2f, 0.05f);
    EXPECT_EQ(ended, 1) << "it went on";
    // Now the pass is over, so the same call starts another: still running after 0.3 s, ended
    // after 0.6 s.
    again();
    run(0.3f, 0.05f);
    EXPECT_EQ(ended, 1);
    run(0.3f, 0.05f);
    EXPECT_EQ(ended, 2);

    soldier.setAnimationName("hit", 1); // as a fight does, where nobody waits for the end
    run(0.6f, 0.05f);
    EXPECT_EQ(shown(soldier).second, 2) << "the last of its pictures";
    soldier.setAnimationName("hit", 1);
    frame(0);
    EXPECT_EQ(shown(soldier).second, 1);
}

TEST_F(SoldierTest, aResetAtTheEndForgetsTheOtherCallback)
{
    for (const bool resets : {false, true}) {
        int told = 0;
        auto& soldier = add<CSoldier>(5);
        // Both callbacks wait for the same pass, and the second call leaves the first callback in
        // place. The one from setAnimationName runs first, so a reset inside it can still drop the
        // other.
        soldier.setAnimationNameWithParams(
            "hit", 1, [](void* count) { ++*static_cast<int*>(count); }, &told);
        soldier.setAnimationName("hit", 1, [&] {
            if (resets) soldier.reset();
        });
        frame(0);
        run(0.5f, 0.05f);
        EXPECT_EQ(told, resets ? 0 : 1);
        soldier.removeFromParent();
    }
}

TEST_F(SoldierTest, pausesAndBeginsThePassAnew)
{
    CSoldier& soldier = enlist("walk");
    frame(0);
    run(0.25f, 0.05f);
    soldier.pauseAction();
    run(1, 0.05f);
    EXPECT_EQ(shown(soldier).second, 3);
    // Resuming does not continue at frame 3 but starts the pass again from frame 1.
    soldier.resumeAction();
    frame(0);
    EXPECT_EQ(shown(soldier).second, 1);
    soldier.setAnimationName("hit", 1, [&] { soldier.removeFromParent(); });
    run(1, 0.05f);
    EXPECT_TRUE(scene->getChildren().empty()) << "the callback may remove it";
}

TEST_F(SoldierTest, shownAgainItObeysAsBefore)
{
    // The Ref keeps the soldier alive while it has no parent.
    const Ref<CSoldier> soldier(&enlist("walk"));
    soldier->removeFromParent();
    scene->addChild(soldier);
    soldier->setAngle(kHalfTurn);
    frame(0);
    EXPECT_EQ(shown(*soldier).first, 6);
}

TEST_F(SoldierTest, aMissingFrameOfASheetShowsThatItLacks)
{
    CSoldier& soldier = enlist("sheet");
    EXPECT_EQ(soldier.getSprite()->getContentSize(), (Size{9, 9}));
    EXPECT_TRUE(soldier.getSprite()->isFlippedY());
    // The gap is reported when the animation is set up, before the missing frame is due.
    EXPECT_EQ(log(), "CSoldier::update---CC_SHOW_EMPTY_IMG---can't load(s_02.png)\n");
    frame(0);
    run(0.1f, 0.05f);
    EXPECT_EQ(soldier.getSprite()->getContentSize(), (Size{2, 2}));
}

TEST_F(SoldierTest, thePreviewShowsEveryKind)
{
    CSoldier::testAllSoldier(scene.get(), 0);
    frame();
    Node* preview = scene->getChildByName("soldier preview");
    ASSERT_TRUE(preview);
    const std::string first = writeLayout(*preview);
    // Without a parent given, the preview already in the scene makes way for the new one, so there
    // is still one child.
    CSoldier::testAllSoldier(nullptr, 6);
    EXPECT_EQ(scene->getChildren().size(), 1u);
    EXPECT_NE(writeLayout(*scene->getChildByName("soldier preview")), first);
}

// Models

class ModelTest : public SoldierTest {
protected:
    ModelTest()
    {
        std::string problem;
        memoryFiles()["dragon.csb"] = kDragon;
        // Parsing the text here as well makes a mistake in the layout show up as such, not as a
        // puzzling failure in a test.
        EXPECT_TRUE(parseLayout(kDragon, problem)) << problem;
    }
    // Animations share one row of frames: the idle loop takes 0 to 60, attack 70 to 100. At 60
    // frames a second they last 1 s and 0.5 s.
    static constexpr char kDragon[] = R"(panel dragon 0 0 100 100
  node new_body 10 10 0 0
  node new_shadow 10 0 0 0
  node new_body1 20 10 0 0
  node new_body2 30 10 0 0
anim autoplay_autoplay 0 60
  new_body position 0:10,10 60:10,40
anim attack 70 100
  new_body position 70:10,10 100:90,10
)";
};

TEST_F(ModelTest, holdsASoldierForEachPart)
{
    EXPECT_FALSE(CModel::create(scene.get(), "dragon.json", 5, "walk", 0));
    EXPECT_FALSE(CModel::create(scene.get(), "dragon", 5, "walk", 0));
    const auto model = CModel::create(scene.get(), "dragon.csb", 5, "walk", kHalfTurn);
    ASSERT_TRUE(model);
    EXPECT_EQ(model->getId(), 5);
    EXPECT_TRUE(model->isEagle());
    EXPECT_EQ(model->getScoldierModel()->getDirection(), 6);
    // Gives 0 for an anchor that holds no soldier.
    const auto soldierAt = [&](const char* anchor) {
        const auto& children = model->getNodeByName(anchor)->getChildren();
        return children.empty() ? 0 : static_cast<CSoldier&>(*children[0]).getId();
    };
    // The shadow's soldier has the id of the body plus one.
    EXPECT_EQ(soldierAt("new_shadow"), 6);
    // The ids go to the bodies in order, and 0 leaves a body empty.
    model->setId({5, 0, 7});
    EXPECT_EQ(soldierAt("new_body"), 5);
    EXPECT_EQ(soldierAt("new_body1"), 0);
    EXPECT_EQ(soldierAt("new_body2"), 7);
    model->setId(6);
    EXPECT_EQ(soldierAt("new_body"), 6);
    EXPECT_EQ(soldierAt("new_body2"), 0);
    // Without an angle the old one is kept; the call below passes 0 and so turns the soldier.
    model->changeFace("hit");
    EXPECT_EQ(model->getScoldierModel()->getAngle(), kHalfTurn);
    model->changeFaceOnce("hit", 0);
    EXPECT_EQ(model->getScoldierModel()->getAngle(), 0);
    model->setId(std::vector<int>{});
    EXPECT_EQ(model->getId(), 0);
    EXPECT_FALSE(model->getScoldierModel());
    EXPECT_FALSE(model->isEagle());
}

TEST_F(ModelTest, playsTheAnimationsOfItsLayout)
{
    auto& model = add<CModelCSB>();
    model.initFromFile("dragon.csb");
    const Node& body = *model.getNodeByName("new_body");
    frame(0);
    run(0.5f, 0.05f);
    // Half of the loop is done, so y is halfway from 10 to 40.
    EXPECT_NEAR(body.getPosition().y, 25, 2) << "its idle loop";
    EXPECT_FALSE(model.PlayAnimation("", Timeline::Loop::Once));
    int passes = 0;
    EXPECT_TRUE(model.PlayAnimation("attack", Timeline::Loop::Once, [&] { ++passes; }));
    EXPECT_EQ(model.getCurActionName(), "attack");
    run(2, 0.05f);
    EXPECT_EQ(passes, 1);
    EXPECT_EQ(body.getPosition().x, 90);
    // Played without a callback, the animation must not call the one from before.
    EXPECT_TRUE(model.PlayAnimation("attack", Timeline::Loop::Forever));
    run(2, 0.05f);
    EXPECT_EQ(passes, 1);
}

TEST_F(ModelTest, canBeTappedWhateverItsLayoutSays)
{
    auto& model = add<CModelCSB>();
    model.initFromFile("dragon.csb");
    int taps = 0;
    model.setClickEvent([&](Widget&) { ++taps; });
    auto* root = dynamic_cast<Widget*>(model.getRoot());
    ASSERT_TRUE(root);
    EXPECT_TRUE(root->isTouchEnabled());
    root->click();
    EXPECT_EQ(taps, 1);
}

TEST_F(ModelTest, copiesHaveSoldiersOfTheirOwn)
{
    const auto model = CModel::create(scene.get(), "dragon.csb", 5, "walk", 0);
    const Ref<Node> copy = model->clone();
    ASSERT_TRUE(copy);
    auto& other = static_cast<CModelCSB&>(*copy);
    // Exactly one: the copy must not hold a cloned soldier beside a newly made one.
    EXPECT_EQ(other.getNodeByName("new_body")->getChildren().size(), 1u);
    EXPECT_NE(other.getScoldierModel(), model->getScoldierModel());
    EXPECT_EQ(other.getId(), 5);
    scene->addChild(copy);
    run(0.5f, 0.05f);
    EXPECT_GT(other.getNodeByName("new_body")->getPosition().y, 15);
}

TEST_F(ModelTest, withoutALayoutTheSoldierStandsThere)
{
    const auto model = CModel::create(scene.get(), "none.csb", 5, "walk", 0);
    ASSERT_TRUE(model->getScoldierModel());
    EXPECT_FALSE(static_cast<CModelCSB&>(*model).PlayAnimation("attack", Timeline::Loop::Once));
    const Ref<Node> copy = model->clone();
    EXPECT_TRUE(static_cast<CModel&>(*copy).getScoldierModel());
}

TEST_F(ModelTest, aShadowWithoutABodyIsOne)
{
    memoryFiles()["ghost.csb"] = "panel ghost 0 0 9 9\n  node new_shadow 1 1 0 0\n";
    const auto model = CModel::create(scene.get(), "ghost.csb", 5, "walk", 0);
    model->setId(6);
    const auto& shadows = model->getNodeByName("new_shadow")->getChildren();
    // The soldier for id 5 has to go when the id changes, or there would be two shadows.
    ASSERT_EQ(shadows.size(), 1u);
    EXPECT_EQ(static_cast<CSoldier&>(*shadows[0]).getId(), 7);
}

TEST_F(ModelTest, teamsHaveNumberedPlaces)
{
    memoryFiles()["team.csb"] = "panel team 0 0 9 9\n  node p_2 1 1 0 0\n  node p_0 2 2 0 0\n";
    const auto team = CModelTeam::create("team.csb");
    ASSERT_TRUE(team);
    // The highest number plus one, so the missing p_1 counts as a place although nothing can be
    // added there.
    EXPECT_EQ(team->getPlaces(), 3u);
    EXPECT_TRUE(team->addSubTeam(2, "team.csb"));
    EXPECT_FALSE(team->addSubTeam(1, "team.csb"));
    EXPECT_FALSE(team->addSubTeam(3, "team.csb"));
    EXPECT_FALSE(CModelTeam::create("none.csb"));
}

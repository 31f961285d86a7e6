/*
 * Checks the renderer in two ways. Tests on RenderTest need no pixels: they count draw calls and
 * vertices, or ask Director::frame() whether anything had to be drawn. Tests on PictureTest draw
 * into a hidden window and compare colors at chosen points. Square and Clip hand quads and clip
 * rectangles straight to the renderer, so the numbers can be worked out by hand. In both kinds the
 * scene is built first, and a change shows in the statistics or the picture only after another
 * frame.
 */
#include "Engine/Events/EventDispatcher.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/ClippingNode.h"
#include "Engine/Render/Gl.h"
#include "Engine/Render/NineSlice.h"
#include "Engine/Render/ProgramState.h"
#include "Engine/Render/Sprite.h"
#include "Engine/Text/Label.h"
#include "Engine/Widgets/Button.h"
#include "Engine/Widgets/LoadingBar.h"
#include "Engine/Widgets/RadialProgress.h"
#include "Tests/Directories.h"
#include "Tests/Engine/PictureTest.h"

namespace {

// Nodes without a picture, for what is drawn and in which order.
class Square : public Node {
public:
    Square(Color color, Rect at, Ref<Texture> texture = {}) : m_texture(std::move(texture))
    {
        setColor(color);
        setPosition({at.x, at.y});
        setContentSize({at.w, at.h});
    }
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override
    {
        const auto out = renderer.addQuads({m_texture.get()}, 1, getGlobalZOrder());
        // The corners come as (0, 0), (w, 0), (0, h), (w, h): i % 2 picks the side in x, i / 2 the
        // one in y. The texture's v runs the other way, 1 at y = 0 and 0 at y = h.
        for (size_t i = 0; i < 4; ++i) {
            const Vec3 at = nodeToWorld.transform(
                Vec3{i % 2 ? getContentSize().w : 0, i / 2 ? getContentSize().h : 0, 0});
            out[i] = {at.x, at.y, at.z, getDisplayedColor(), float(i % 2), 1 - float(i / 2)};
        }
    }

private:
    Ref<Texture> m_texture;
};

class Clip : public Node {
public:
    explicit Clip(Rect rect) : m_rect(rect) {}
    // Overrides visit() and not draw(), so that the clip is in force for the children as well. The
    // rectangle is pushed as it was given, without the parent's matrix.
    void visit(Renderer& renderer, const Mat4& parent, bool parentMoved) override
    {
        renderer.pushClip(m_rect);
        Node::visit(renderer, parent, parentMoved);
        renderer.popClip();
    }

private:
    Rect m_rect;
};

class RenderTest : public EngineTest {
protected:
    size_t drawCalls()
    {
        frame();
        return renderer.getStatistics().drawCalls;
    }
    Renderer& renderer = Renderer::singleton();
};

static Ref<Texture> textureOf(Color color)
{
    return make<Texture>(Image{1, 1, {color.r, color.g, color.b, color.a}});
}

TEST_F(RenderTest, neighboursAreOneDrawCallWhateverTheirTextures)
{
    for (int i = 0; i < 20'000; ++i)
        add<Square>(kRed, Rect{0, 0, 1, 1});
    // 65,536 vertices are 16,384 quads, so the first call takes that many and the second the other
    // 3,616.
    EXPECT_EQ(drawCalls(), 2u); // 65,536 vertices fit into one
    EXPECT_EQ(renderer.getStatistics().vertices, 80'000u);
    for (int i = 0; i < 7; ++i) {
        add<Square>(kRed, Rect{0, 0, 1, 1}, textureOf(kWhite));
        add<Square>(kRed, Rect{0, 0, 1, 1});
    }
    EXPECT_EQ(drawCalls(), 2u);
    // A draw call takes eight textures, and the squares without one use up a place: seven textures
    // and the plain squares still fit, the eighth texture does not.
    add<Square>(kRed, Rect{0, 0, 1, 1}, textureOf(kWhite)); // the ninth
    EXPECT_EQ(drawCalls(), 3u);
    add<Sprite>(textureOf(kWhite)); // it names the standard program
    EXPECT_EQ(drawCalls(), 3u);
    add<Sprite>(textureOf(kWhite))
        .setProgramState(make<ProgramState>(ProgramCache::singleton().get(ProgramCache::kSprite)));
    EXPECT_EQ(drawCalls(), 4u);
}

TEST_F(RenderTest, groupsGatherWhatLiesApart)
{
    // Each plate is a normal quad with an additive one on top. In plain tree order the blend would
    // change at every quad; with the second quads sent to a group, the ten plates become one call
    // and the group another.
    struct Plate : Node {
        explicit Plate(int group) : group(group) {}
        void draw(Renderer& renderer, const Mat4&) override
        {
            renderer.addQuads({}, 1);
            renderer.pushGroup(group);
            renderer.addQuads({.blend = Blend::kAdditive}, 1);
            renderer.popGroup();
        }
        int group;
    };
    struct Marker : Node {
        explicit Marker(int group) : group(group) {}
        void draw(Renderer& renderer, const Mat4&) override { renderer.addGroup(group); }
        int group;
    };
    const int names = renderer.createGroup();
    for (int i = 0; i < 10; ++i)
        add<Plate>(names);
    EXPECT_EQ(drawCalls(), 1u); // the names are drawn nowhere
    add<Marker>(names);
    EXPECT_EQ(drawCalls(), 2u);
    add<Marker>(names);
    EXPECT_EQ(drawCalls(), 2u) << "a group has one place";
}

TEST_F(RenderTest, frameWithoutChangeIsNotDrawnEvenWithACameraThatHidesThings)
{
    auto& ground = add<Square>(kRed, Rect{0, 0, 1, 1});
    ground.setVisible(false);
    auto& camera = add<Camera>(60.f, 1.f, 1.f, 5000.f);
    // The camera changes visibility while the frame is being drawn. If that asked for a new frame
    // as other changes do, each frame would cause the next and the second frame(0) would return
    // true.
    camera.setBeforeDraw([&] { ground.setVisible(true); });
    camera.setAfterDraw([&] { ground.setVisible(false); });
    EXPECT_TRUE(Director::singleton().frame(0));
    EXPECT_EQ(renderer.getStatistics().drawCalls, 1u);
    EXPECT_FALSE(Director::singleton().frame(0));
    camera.removeFromParent();
    // Taking the camera away is a change, so one more frame is drawn. Nobody shows the ground now,
    // hence no draw calls.
    EXPECT_TRUE(Director::singleton().frame(0));
    EXPECT_EQ(renderer.getStatistics().drawCalls, 0u);
}

TEST_F(RenderTest, whatNobodySeesAsksForNoFrame)
{
    const auto draws = [] { return Director::singleton().frame(0); };
    auto& city = add<Node>();
    const auto house = make<Node>();
    auto bar = make<LoadingBar>("house.png");
    bar->setContentSize({100, 10});
    // x grows with each call, so that no call sets a value that is there already and would be no
    // change anyway.
    auto change = [&, x = 0.f]() mutable {
        house->setPosition({++x, 0});
        bar->setPercent(x);
    };
    // Gets the first frame out of the way, so that what follows depends on the changes alone.
    draws();
    change();
    EXPECT_FALSE(draws()) << "not in the scene yet";
    city.addChild(house);
    house->addChild(bar);
    EXPECT_TRUE(draws());
    EXPECT_FALSE(draws());
    bar->setPercent(50);
    EXPECT_TRUE(draws()) << "its picture has no parent";
    city.setVisible(false);
    EXPECT_TRUE(draws()) << "it is gone";
    // Below a hidden node neither moves, nor a change of visibility, nor a new child may ask for a
    // frame. Showing the city again then draws them all at once.
    change();
    house->setVisible(false);
    house->setVisible(true);
    house->addChild(make<Node>());
    EXPECT_FALSE(draws());
    city.setVisible(true);
    EXPECT_TRUE(draws());
    house->removeFromParent();
    EXPECT_TRUE(draws());
    change();
    EXPECT_FALSE(draws());
}

TEST_F(RenderTest, sharedValuesRedrawOnlyWhatShowsThem)
{
    const auto water = make<ProgramState>(ProgramCache::singleton().get(ProgramCache::kSprite));
    frame();
    // No node uses this state, so its new value needs no frame, but it is kept for later.
    water->setUniform("u_deltaTime", 1.f);
    EXPECT_FALSE(Director::singleton().frame(0));
    EXPECT_EQ(std::get<float>(*water->getUniform("u_deltaTime")), 1);
}

TEST_F(RenderTest, statisticsStandInACornerWhileTheyAreWanted)
{
    add<Square>(kRed, Rect{0, 0, 1, 1});
    Director::singleton().setShowingStatistics(true);
    const auto other = make<Scene>();
    other->addChild(make<Square>(kRed, Rect{0, 0, 1, 1}));
    Director::singleton().runScene(other);
    // The label has moved along to the scene that runs now: the old one is left with its square,
    // the new one has its square and the label.
    EXPECT_EQ(scene->getChildren().size(), 1u);
    ASSERT_EQ(other->getChildren().size(), 2u);
    run(0.6f);
    const auto& label = dynamic_cast<Label&>(*other->getChildren()[1]);
    // The 4 corners are those of the one square; the text does not count itself.
    EXPECT_EQ(label.getText(), "30 frames/s, 2 drawn\n1 draw calls, 4 corners");
    run(3);
    EXPECT_FALSE(Director::singleton().frame(0)) << "it does not make frames that only itself needs";
    Director::singleton().setShowingStatistics(false);
    EXPECT_EQ(other->getChildren().size(), 1u);
}

TEST_F(PictureTest, drawsInTreeOrderButForGlobalZ)
{
    // Global Z goes before tree order: blue at -1 comes first, then green and the faint white at
    // 0, red at 1 last. White at opacity 128 gives 128 over black, and over green it leaves the
    // 255 in the middle channel.
    add<Square>(kRed, Rect{10, 10, 100, 100}).setGlobalZOrder(1);
    add<Square>(kGreen, Rect{60, 60, 100, 100});
    add<Square>(kBlue, Rect{10, 60, 100, 100}).setGlobalZOrder(-1);
    auto& faint = add<Square>(kWhite, Rect{150, 150, 40, 40});
    faint.setOpacity(128);
    take();
    EXPECT_TRUE(isNear(at(80, 80), kRed));
    EXPECT_TRUE(isNear(at(80, 140), kGreen));
    EXPECT_TRUE(isNear(at(30, 140), kBlue));
    EXPECT_TRUE(isNear(at(180, 180), {128, 128, 128}));
    EXPECT_TRUE(isNear(at(155, 155), {128, 255, 128}));
    EXPECT_TRUE(isNear(at(5, 5), kBlack));
}

TEST_F(PictureTest, eachFindsItsTextureAmongThoseOfItsDrawCall)
{
    const auto colorOf = [](int i) {
        return Color{uint8_t(20 * i), uint8_t(250 - 20 * i), uint8_t(i % 2 * 200), 255};
    };
    for (int i = 0; i < 12; ++i)
        add<Square>(kWhite, Rect{float(i) * 16, 0, 16, 100}, textureOf(colorOf(i)));
    for (int i = 0; i < 12; ++i)
        add<Square>(i % 3 ? kWhite : kRed, Rect{float(i) * 16, 50, 16, 100});
    for (const bool skipsBranches : {true, false}) { // a phone and a software renderer
        glContext().skipsBranches = skipsBranches;
        take();
        // Twelve textures and the plain squares need 13 places at eight to a call, so two calls.
        // The tolerance of 0 below catches a square that reads a neighbour's texture.
        EXPECT_EQ(renderer.getStatistics().drawCalls, 2u);
        for (int i = 0; i < 12; ++i) {
            EXPECT_TRUE(isNear(at(float(i) * 16 + 8, 25), colorOf(i), 0)) << i;
            EXPECT_TRUE(isNear(at(float(i) * 16 + 8, 75), i % 3 ? kWhite : kRed, 0)) << i;
        }
    }
}

TEST_F(PictureTest, otherProgramsTakeSeveralTexturesToo)
{
    // The three sprites use one and the same state, which lets them share a draw call although
    // their textures differ.
    const auto swapped = ProgramState::shared(*ProgramCache::singleton().get(ProgramCache::kSwapRedBlue));
    const Color colors[] = {{200, 100, 0, 255}, {0, 100, 200, 255}, {250, 0, 50, 255}};
    for (int i = 0; i < 3; ++i) {
        auto& sprite = add<Sprite>(textureOf(colors[i]));
        sprite.setScale(50);
        sprite.setPosition({25 + float(i) * 50, 25});
        sprite.setProgramState(swapped);
    }
    for (const bool skipsBranches : {true, false}) {
        glContext().skipsBranches = skipsBranches;
        take();
        EXPECT_EQ(renderer.getStatistics().drawCalls, 1u);
        for (int i = 0; i < 3; ++i)
            EXPECT_TRUE(isNear(at(float(i) * 50 + 25, 25), {colors[i].b, colors[i].g, colors[i].r}, 0)) << i;
    }
}

TEST_F(PictureTest, framesAroundPicturesPartNoDrawCalls)
{
    const auto halves = make<Texture>(Image{2, 1, {255, 0, 0, 255, 0, 0, 255, 255}}); // red and blue
    const auto put = [&](Rect frame, float scale, float rotation = 0) {
        auto picture = make<Sprite>(halves);
        picture->setScale(scale, 100); // 100 by 100
        picture->setPosition({100, 100});
        picture->setRotation(rotation);
        add<Clip>(frame).addChild(picture);
    };
    // The picture reaches from 50 to 150 with red up to 100, and the frame from 40 to 90, so red
    // is left between 50 and 90. A single draw call shows that the quads themselves are cut, along
    // with their texture coordinates.
    put({40, 60, 50, 20}, 50);
    put({130, 60, 80, 20}, -50); // mirrored
    take();
    EXPECT_EQ(renderer.getStatistics().drawCalls, 1u);
    EXPECT_TRUE(isNear(at(49, 70), kBlack));
    EXPECT_TRUE(isNear(at(51, 61), kRed));
    EXPECT_TRUE(isNear(at(51, 59), kBlack));
    EXPECT_TRUE(isNear(at(91, 70), kBlack));
    EXPECT_TRUE(isNear(at(131, 79), kRed)); // would be blue, were the whole picture squeezed into the frame
    EXPECT_TRUE(isNear(at(131, 81), kBlack));
    // Cutting a turned quad upright would not leave a quad, so this clip needs a draw call of its
    // own. Without it the picture would cover (106, 120).
    put({100, 0, 5, 200}, 50, 45);
    take();
    EXPECT_EQ(renderer.getStatistics().drawCalls, 2u) << "the card cuts what is turned";
    EXPECT_TRUE(isNear(at(106, 120), kBlack));
}

TEST_F(PictureTest, clipsWithinTheClipsAround)
{
    auto& outer = add<Clip>(Rect{50, 50, 100, 100});
    // The outer clip goes from 50 to 150 and this one from 0 to 100, so green is left between 50
    // and 100. Red shows around it up to 150, and the blue square proves that both clips are gone
    // afterwards.
    auto inner = make<Clip>(Rect{0, 0, 100, 100});
    outer.addChild(make<Square>(kRed, Rect{0, 0, 200, 200}));
    outer.addChild(inner);
    inner->addChild(make<Square>(kGreen, Rect{0, 0, 200, 200}));
    add<Square>(kBlue, Rect{0, 0, 10, 10});
    take();
    EXPECT_TRUE(isNear(at(49, 60), kBlack));
    EXPECT_TRUE(isNear(at(51, 51), kGreen));
    EXPECT_TRUE(isNear(at(99, 99), kGreen));
    EXPECT_TRUE(isNear(at(101, 99), kRed));
    EXPECT_TRUE(isNear(at(149, 149), kRed));
    EXPECT_TRUE(isNear(at(151, 149), kBlack));
    EXPECT_TRUE(isNear(at(5, 5), kBlue));
}

TEST_F(PictureTest, stencilsClipWithinEachOther)
{
    // Pictures whose left half can't be seen; the second one lies a quarter further down.
    memoryFiles()["half.png"] = pngFile(100, 100, [](int x, int) {
        return Color{9, 9, 9, uint8_t(x < 50 ? 10 : 255)};
    });
    const auto stencil = [](Vec2 at) {
        auto sprite = make<Sprite>("half.png");
        sprite->setPosition(at);
        return sprite;
    };
    auto model = make<ClippingNode>(stencil({100, 100}));
    // The left half has an alpha of 10 / 255, about 0.04, and falls below 0.05. This stencil lets
    // through x from 100 to 150 and y from 50 to 150; the inner one has the same x, but y from 25
    // to 125. So (125, 140) is in the outer one alone and (125, 100) in both.
    model->setAlphaThreshold(0.05f);
    auto inner = make<ClippingNode>(stencil({100, 75}));
    model->addChild(make<Square>(kRed, Rect{0, 0, 200, 200}));
    model->addChild(inner);
    inner->setAlphaThreshold(0.05f);
    inner->addChild(make<Square>(kGreen, Rect{0, 0, 200, 200}));
    // One blue square is drawn before the clipped nodes and one after them, to show that the
    // stencils touch neither.
    add<Square>(kBlue, Rect{0, 0, 20, 20});
    scene->addChild(model);
    add<Square>(kBlue, Rect{180, 0, 20, 20});
    take();
    EXPECT_TRUE(isNear(at(75, 100), kBlack));
    EXPECT_TRUE(isNear(at(125, 140), kRed));
    EXPECT_TRUE(isNear(at(125, 100), kGreen));
    EXPECT_TRUE(isNear(at(125, 40), kBlack)); // within the inner stencil only
    EXPECT_TRUE(isNear(at(10, 10), kBlue));
    EXPECT_TRUE(isNear(at(190, 10), kBlue));
    // Without a stencil a ClippingNode clips nothing, so green covers what was cut off before.
    model->setStencil({});
    inner->setStencil({});
    take();
    EXPECT_TRUE(isNear(at(75, 100), kGreen));
}

TEST_F(PictureTest, aClockLiesOnTiltedGround)
{
    memoryFiles()["white.png"] = pngFile(20, 20);
    auto& ground = add<Node>();
    ground.setPosition({100, 100});
    ground.setRotation3D({-60, 0, 0});
    const auto clock = make<RadialProgress>("white.png");
    clock->setPosition({0, 100});
    ground.addChild(clock);
    // Without perspective the middle of the clock would be at 100 + 100 * cos 60° = 150. It lies
    // further back and is therefore seen nearer to the middle, at about 132. At 99 a slice is
    // missing, so the clock is no longer a whole picture, but it must follow the ground just the
    // same.
    for (const float percent : {100.f, 99.f}) {
        clock->setPercent(percent);
        take();
        EXPECT_TRUE(isNear(at(100, 132), kWhite)) << percent;
        EXPECT_TRUE(isNear(at(100, 150), kBlack)) << percent;
    }
}

TEST_F(PictureTest, nineSliceKeepsItsCornersAndTurnedFramesStandUpright)
{
    // Red corners of 10 pixels, green edges, a blue middle; in the sheet all of it lies on its side.
    const auto colorOf = [](int x, int y) {
        const bool edgeX = x < 10 || x >= 30, edgeY = y < 10 || y >= 20;
        return edgeX && edgeY ? kRed : edgeX || edgeY ? kGreen : kBlue;
    };
    // A pixel (x, y) of the sheet shows (y, 29 - x) of the upright picture. The upright top left
    // corner (0, 0) is thus found at (29, 0), the top right one of the sheet: a quarter turn
    // clockwise.
    const auto sheet = pngFile(30, 40, [&](int x, int y) { return colorOf(y, 29 - x); });
    memoryFiles()["s.png"] = sheet;
    memoryFiles()["s.plist"] =
        "<plist><dict><key>frames</key><dict><key>box.png</key><dict><key>frame</key>"
        "<string>{{0,0},{40,30}}</string><key>rotated</key><true/></dict></dict></dict></plist>";
    SheetCache::singleton().addSheet("s.plist");
    auto& box = add<NineSlice>();
    ASSERT_TRUE(box.setPicture("box.png"));
    box.setInsets({10, 10, 10, 10});
    // The box covers 10 to 190 and 10 to 90. Its corners stay 10 wide, so (18, 12) is red, while
    // (60, 18) lies on a stretched edge.
    box.setContentSize({180, 80});
    box.setPosition({100, 50});
    auto& sprite = add<Sprite>("box.png");
    sprite.setPosition({100, 150});
    take();
    EXPECT_TRUE(isNear(at(18, 12), kRed));
    EXPECT_TRUE(isNear(at(60, 18), kGreen));
    EXPECT_TRUE(isNear(at(18, 50), kGreen));
    EXPECT_TRUE(isNear(at(100, 50), kBlue));
    EXPECT_TRUE(isNear(at(188, 88), kRed));
    // Upright the sprite is 40 wide and reaches from 80 to 120. On its side it would begin at 85,
    // and this point would be black.
    EXPECT_TRUE(isNear(at(82, 137), kRed));
    EXPECT_TRUE(isNear(at(100, 137), kGreen));
    EXPECT_TRUE(isNear(at(100, 150), kBlue));
}

TEST_F(PictureTest, everythingComesBackAfterALostContext)
{
    memoryFiles()["a.png"] = pngFile(20, 20, Color{250, 100, 0});
    int recreated = 0;
    const auto listener = EventDispatcher::singleton().connect(
        "event_come_to_foreground", [&](const std::any&) { ++recreated; });
    auto& sprite = add<Sprite>("a.png");
    sprite.setPosition({50, 50});
    auto& swapped = add<Sprite>("a.png");
    swapped.setPosition({100, 50});
    const auto swap = make<ProgramState>(ProgramCache::singleton().get(ProgramCache::kSwapRedBlue));
    swapped.setProgramState(swap);
    const auto made = make<Texture>(Image{1, 1, {10, 200, 10, 255}}); // no file to read it from again
    add<Square>(kWhite, Rect{140, 40, 20, 20}, made.get());
    // Round 0 shows the first context, rounds 1 and 2 what was restored. The second loss matters
    // because restored things have to be restorable again, and the event must have come exactly
    // once for each loss.
    for (int context = 0; context < 3; ++context) {
        take();
        EXPECT_TRUE(isNear(at(50, 50), {250, 100, 0})) << context;
        EXPECT_TRUE(isNear(at(100, 50), {0, 100, 250})) << context;
        EXPECT_TRUE(isNear(at(150, 50), {10, 200, 10})) << context;
        EXPECT_EQ(recreated, context);
        window->recreateContext();
    }
}

TEST_F(PictureTest, programsTakeValuesAndChangeInPlace)
{
    const std::string head =
        "precision mediump float; uniform float u_f; uniform vec2 u_2; uniform vec3 u_3;"
        "uniform vec4 u_4; uniform mat4 u_m; uniform sampler2D u_map; uniform vec4 u_a[2];";
    // The values give 1 for red, 0.5 for green and 0.25 for blue, hence 255, 128 and 64.
    const auto program = make<Program>(
        Program::kStandardVertex, head + "void main() { gl_FragColor = vec4(u_f, u_2.y, u_3.z, 1.0); }");
    const auto state = make<ProgramState>(program);
    state->setUniform("u_f", 1.f);
    state->setUniform("u_2", Vec2{0, 0.5f});
    state->setUniform("u_3", Vec3{0, 0, 0.25f});
    state->setUniform("u_4", Vec4{0, 0, 0, 0.5f});
    state->setUniform("u_m", Mat4::translation(0, 1));
    state->setUniform("u_map", make<Texture>(Image{1, 1, {255, 0, 128, 255}}));
    struct Drawn : Node {
        void draw(Renderer& renderer, const Mat4&) override
        {
            const auto out = renderer.addQuads({.program = getProgramState()}, 1);
            for (size_t i = 0; i < 4; ++i)
                out[i] = {i % 2 ? 200.f : 0.f, i / 2 ? 200.f : 0.f};
        }
    };
    add<Drawn>().setProgramState(state);
    take();
    EXPECT_TRUE(isNear(at(50, 50), {255, 128, 64}));
    // u_map, u_4 and u_m were set while the first source made no use of them; the state has to
    // keep them for the new one. They give 128 from the texture, 128 from 0.5, and 255 from the y
    // of the translation in the fourth column.
    program->setSource(
        Program::kStandardVertex,
        head + "void main() { gl_FragColor = vec4(texture2D(u_map, vec2(0.5)).b, u_4.w, u_m[3].y, 1.0); }");
    take();
    EXPECT_TRUE(isNear(at(50, 50), {128, 128, 255}));
    program->setSource(Program::kStandardVertex, "this is no shader");
    log();
    take();
    EXPECT_NE(log().find("cannot build the GL program"), std::string::npos);
    EXPECT_TRUE(isNear(at(50, 50), kWhite)); // better plain than not there
}

TEST_F(PictureTest, whatIsDisabledIsDarkerUnlessItIsDrawnInAWayOfItsOwn)
{
    memoryFiles()["white.png"] = pngFile(8, 8, [](int, int) { return kWhite; });
    auto& button = add<Button>();
    button.setPictures("white.png");
    button.setContentSize({200, 200});
    button.setPosition({100, 100});
    button.setBright(false);
    take();
    EXPECT_TRUE(isNear(at(100, 100), {130, 130, 130}));
    // Gives out the vertex color alone. White here means that the darkening does not sit in the
    // vertex color but in the way the picture is drawn, which a program of its own replaces.
    const auto program = make<Program>(
        Program::kStandardVertex, "varying mediump vec4 v_color; void main() { gl_FragColor = v_color; }");
    button.getInnerRenderer()->setProgramState(make<ProgramState>(program));
    take();
    EXPECT_TRUE(isNear(at(100, 100), kWhite));
}

TEST_F(PictureTest, directDrawingLeavesNoTraces)
{
    struct Direct : Node {
        void draw(Renderer& renderer, const Mat4&) override
        {
            // The function is kept and called when the renderer reaches it, so the node must still
            // exist then. It puts another GL program in place behind the renderer's back; the
            // green square that follows shows whether the renderer sets its own again.
            renderer.addCustom([this, &renderer] {
                ++calls;
                EXPECT_NE(renderer.getViewProjection(), Mat4());
                ProgramCache::singleton().getStandard().apply(renderer.getViewProjection());
            });
        }
        int calls = 0;
    };
    add<Square>(kRed, Rect{0, 0, 50, 50});
    auto& direct = add<Direct>();
    add<Square>(kGreen, Rect{100, 0, 50, 50});
    frame();
    EXPECT_EQ(direct.calls, 1);
    take();
    EXPECT_TRUE(isNear(at(25, 25), kRed));
    EXPECT_TRUE(isNear(at(125, 25), kGreen));
}

TEST_F(PictureTest, camerasShowTheGroundBelowTheFlatPicture)
{
    // As the world map does it: a tilted ground that only its own camera sees.
    auto& ground = add<Square>(kRed, Rect{0, 0, 200, 200});
    ground.setAnchorPoint({0.5f, 0.5f});
    ground.setPosition({100, 100});
    ground.setRotation3D({-60, 0, 0});
    auto& flat = add<Square>(kGreen, Rect{0, 0, 50, 200});
    auto& camera = add<Camera>(60.f, 1.f, 1.f, 5000.f);
    camera.setPosition({100, 100});
    camera.setPositionZ(Camera::standardDistance({200, 200}));
    camera.lookAt({100, 100, 0});
    // Swapping the two around the camera's pass keeps the ground out of the flat picture and the
    // flat square out of the camera's.
    camera.setBeforeDraw([&] { ground.setVisible(true), flat.setVisible(false); });
    camera.setAfterDraw([&] { ground.setVisible(false), flat.setVisible(true); });
    take();
    EXPECT_TRUE(isNear(at(100, 100), kRed));
    // Tilted by 60 degrees, the upper half of the ground is only 100 * cos 60° = 50 high even
    // before perspective, so it ends well below 190.
    EXPECT_TRUE(isNear(at(100, 190), kBlack)); // foreshortened
    EXPECT_TRUE(isNear(at(5, 190), kGreen));
    EXPECT_TRUE(isNear(at(45, 100), kGreen)); // above the ground
    // The ground kept its own mask and does not match 2, so the camera no longer sees it.
    camera.setMask(2);
    take();
    EXPECT_TRUE(isNear(at(100, 100), kBlack));
}

// The sample art as a player sees it.
TEST_F(PictureTest, drawingsAreSharpAtAnySize)
{
    Files::singleton().setResourceRoots({kSampleDir + "art"});
    auto& back = add<Square>(Color{120, 140, 90}, Rect{0, 0, 200, 200});
    // Behind the rest, whatever is added later.
    back.setLocalZOrder(-1);
    auto& button = add<NineSlice>();
    ASSERT_TRUE(button.setPicture("theme/button.svg"));
    button.setInsets({24, 24, 24, 24});
    button.setContentSize({180, 50});
    button.setPosition({100, 30});
    auto& castle = add<Sprite>("city/castle_1.svg");
    castle.setScale(90 / castle.getContentSize().w);
    castle.setPosition({50, 110});
    auto& small = add<Sprite>("theme/close.svg");
    small.setScale(0.25f);
    small.setPosition({110, 180});
    auto& large = add<Sprite>("theme/lock.svg");
    large.setScale(80 / large.getContentSize().w);
    large.setPosition({150, 110});
    take();
    EXPECT_TRUE(isNear(at(100, 30), {0x4a, 0x78, 0xb5}, 12));
    EXPECT_TRUE(isNear(at(2, 2), {120, 140, 90}));
    const auto pixelsPerUnit = [](const Sprite& sprite) {
        return float(sprite.getTexture()->getWidthPx()) / sprite.getContentSize().w;
    };
    // The window has 2 pixels per unit, and a scale of 0.25 does not make the texture coarser than
    // that. At a scale of 4 it takes 4 * 2 = 8.
    EXPECT_EQ(pixelsPerUnit(small), 2);
    small.setScale(4);
    waitFor([&] { return pixelsPerUnit(small) == 8; });
    // 600 pixels for 200 units are 3 per unit, so the small one needs 4 * 3 = 12 and the castle 3.
    // Both have to be drawn anew though no node has changed.
    View::singleton().setFrameSize(600, 600); // another screen
    waitFor([&] { return pixelsPerUnit(small) == 12 && pixelsPerUnit(castle) == 3; });
}

} // namespace

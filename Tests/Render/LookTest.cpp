/*
 * Draws small scenes and looks at the pixels: shaders set on nodes, water, repeating strips,
 * markers on a zoomed map, stencil nodes, 3D models with their effects, and whole maps. A test
 * puts nodes into the scene, calls take() to get the picture and asks at() for the colour at a
 * place. The fixture replaces the wall clock by a number that the tests move on themselves, and
 * puts its plain pictures into memoryFiles(). WorldLookTest adds the soldier table and the picture
 * index for the sample's maps.
 */
#include "Base/SSTimer.h"
#include "Config/Xml/LordWar.h"
#include "Engine/Events/EventDispatcher.h"
#include "Engine/Layout/PictureIndex.h"
#include "Engine/Render/Sprite.h"
#include "Engine/Widgets/Button.h"
#include "Engine/Widgets/ImageView.h"
#include "Engine/Widgets/Layout.h"
#include "Render/CSoldier.h"
#include "Render/EasySprite3D.h"
#include "Render/Effect3DShadowPlannar.h"
#include "Render/EffectWater.h"
#include "Render/MathTool.h"
#include "Render/RenderMgr.h"
#include "Render/ScaleIndepentNode.h"
#include "Render/ShaderMgr.h"
#include "Render/StencilNodes.h"
#include "Render/TMXLayer.h"
#include "Render/TMXTiledMap.h"
#include "Render/TexRepeateSprite.h"
#include "Tests/Directories.h"
#include "Tests/Engine/PictureTest.h"

// The game's own ways of drawing, as a player sees them.
class LookTest : public PictureTest {
protected:
    explicit LookTest(Size design = {200, 200}, int pixelsPerUnit = 2) : PictureTest(design, pixelsPerUnit)
    {
        // wallClockMs is a plain function pointer, so the lambda can capture nothing and reads a
        // static.
        wallClockMs = [] { return s_nowMs; };
        Files::singleton().setResourceRoots({kSampleDir});
        Files::singleton().setSearchPaths({"resource/", ""});
        memoryFiles()["red.png"] = pngFile(40, 40, Color{200, 40, 20});
        memoryFiles()["white.png"] = pngFile(40, 40);
        RenderMgr::singleton().Init();
        shaders(); // first, as in the game: it keeps the time
    }
    ~LookTest() override { wallClockMs = m_clock; }
    Sprite& addSprite(const std::string& picture, Vec2 place)
    {
        auto& sprite = add<Sprite>(picture);
        sprite.setPosition(place);
        return sprite;
    }
    static ShaderMgr& shaders() { return ShaderMgr::singleton(); } // made when the sample's files are there
    static inline int64_t s_nowMs = 5000;                          // time stands still

private:
    // Set before the constructor's body runs, so it holds the clock that was there before the
    // replacement.
    int64_t (*const m_clock)() = wallClockMs;
};

// {200, 40, 20} gives 180.
static int spread(Color color) // 0: grey
{
    return std::max({color.r, color.g, color.b}) - std::min({color.r, color.g, color.b});
}

TEST_F(LookTest, nodesAreGreyedBrightenedAndSwappedWithAllBelowThem)
{
    Sprite& grey = addSprite("red.png", {30, 30});
    auto inner = make<Sprite>("red.png");
    // The parent is 40 wide and centred on 30, so its corner lies at 10 and the child appears at
    // {30, 90}.
    inner->setPosition({20, 80});
    grey.addChild(inner);
    Sprite& bright = addSprite("red.png", {90, 30});
    Sprite& swapped = addSprite("red.png", {150, 30});
    auto& button = add<ImageView>("red.png");
    button.setPosition({90, 100});
    Sprite& plain = addSprite("red.png", {150, 100});
    shaders().setGrayShader(&grey);
    shaders().setBrightShader(&bright);
    shaders().setSwapRBShader(&swapped);
    // Reach::Node leaves the children out, but must still catch the part with which a widget draws
    // itself.
    shaders().setGrayShader(&button, ShaderMgr::Reach::Node);
    shaders().setGrayShader(&plain);
    // Undoes the line before; plain has to show its own red again.
    shaders().setDefaultShader(&plain);
    shaders().setGrayShader(nullptr);
    // The second round runs after the context was made anew: the looks must be there again without
    // being set again.
    for (int context = 0; context < 2; ++context) {
        take();
        EXPECT_LT(spread(at(30, 30)), 3) << context;
        EXPECT_LT(spread(at(30, 90)), 3);
        // {200, 40, 20} times 1.3, with the 260 cut off at 255.
        EXPECT_TRUE(isNear(at(90, 30), {255, 52, 26}));
        EXPECT_TRUE(isNear(at(150, 30), {20, 40, 200}));
        EXPECT_LT(spread(at(90, 100)), 3) << "what draws a widget";
        EXPECT_TRUE(isNear(at(150, 100), {200, 40, 20}));
        window->recreateContext();
    }
    EXPECT_EQ(log(), "") << "all programs are sound";
}

TEST_F(LookTest, looksFollowTheTextureOfTheAlphaChannel)
{
    auto& sprite = add<Sprite>("red.png");
    sprite.setTextureAdd(TextureCache::singleton().get("white.png"));
    ASSERT_TRUE(sprite.getProgramState()->getProgram()->hasAlphaTexture());
    shaders().setGrayShader(&sprite);
    // One look has two programs; the sprite's alpha texture decides that this one is taken.
    EXPECT_EQ(sprite.getProgramState()->getProgram(), shaders().getProgram("GrayEtc"));
    shaders().setDefaultShader(&sprite);
    EXPECT_EQ(sprite.getProgramState(), &ProgramCache::singleton().getStandardAlphaTwin());
    EXPECT_FALSE(shaders().getProgram("Pink"));
    EXPECT_FALSE(ShaderMgr::createProgramState("Pink"));
}

TEST_F(LookTest, waterRipplesInStep)
{
    auto& pool = add<Layout>();
    pool.setAnchorPoint({});
    pool.setContentSize({200, 200});
    for (const float x : {50.f, 150.f}) {
        auto water = make<ImageView>("art/map/water.svg");
        water->setContentSize({90, 180});
        water->setPosition({x, 100});
        pool.addChild(water);
    }
    // Only the layout itself, so the water in it keeps still: this is the picture to compare with.
    shaders().setOutcityUVWaterEffectShader(&pool, ShaderMgr::Reach::Node);
    take();
    const Image still = picture;
    shaders().setOutcityUVWaterEffectShader(&pool);
    take();
    EXPECT_NE(picture.pixels, still.pixels);
    // The same spot of both pictures, which stand 100 apart.
    EXPECT_TRUE(isNear(at(20, 50), at(120, 50), 2));
    const Image before = picture;
    // Game time passes while the wall clock stands: no new frame is due for the water alone.
    run(0.5f);
    EXPECT_FALSE(Director::singleton().frame(0)) << "it waits for the clocks";
    take();
    EXPECT_NE(picture.pixels, before.pixels) << "but not where something else moves";
    s_nowMs += 1000;
    take();
    EXPECT_NE(picture.pixels, before.pixels);
    EXPECT_GT(at(50, 100).b, at(50, 100).r);
    // Even after a long run the water's time lies between 0.4 and 0.8 instead of growing on.
    run(100, 0.5f);
    EXPECT_NEAR(shaders().getWaterTime(), 0.6f, 0.2f);
}

TEST_F(LookTest, stripsRepeatAndRunAlong)
{
    // Half red, half green.
    memoryFiles()["line.png"] = pngFile(20, 20, [](int x, int) { return x < 10 ? kRed : kGreen; });
    auto strip = TexRepeateSprite::create("line.png");
    ASSERT_TRUE(strip);
    strip->setAnchorPoint({});
    // 20 units become 200, and five repeats leave 40 for each.
    strip->setScale(10, 1);
    strip->setUVScale(5, 1); // 20 units red, 20 green
    scene->addChild(strip);
    auto other = strip->clone();
    other->setPosition({0, 50});
    // One repeat over 200 units: red up to 100, green behind it.
    static_cast<TexRepeateSprite&>(*other).setUVScale(1, 1);
    scene->addChild(other);
    take();
    EXPECT_TRUE(isNear(at(10, 10), kRed));
    EXPECT_TRUE(isNear(at(30, 10), kGreen));
    EXPECT_TRUE(isNear(at(50, 10), kRed));
    EXPECT_TRUE(isNear(at(50, 60), kRed)) << "the copy has its own scale";
    EXPECT_TRUE(isNear(at(150, 60), kGreen));
    strip->setUVScale(-5, 1);
    take();
    EXPECT_TRUE(isNear(at(10, 10), kGreen)) << "mirrored";
    strip->setUVScale(5, 1);
    // At speed 5, 1000 ms shift the strip by 20 of its 40 units, so red and green change places.
    strip->setUVSpeed(5, 0);
    s_nowMs += 1000; // half a picture further
    take();
    EXPECT_TRUE(isNear(at(10, 10), kGreen));
    EXPECT_TRUE(isNear(at(30, 10), kRed));
    EXPECT_TRUE(isNear(at(50, 60), kRed));
    const auto late = strip->clone();
    EXPECT_TRUE(late->getProgramState()->getUniform("u_timeMs")) << "a new one is in step at once";
    strip->removeFromParent();
    scene->addChild(strip);
    // The second half makes the shift a whole picture, so red is back; leaving the scene must not
    // stop the run.
    s_nowMs += 1000;
    take();
    EXPECT_TRUE(isNear(at(10, 10), kRed)) << "shown again, it runs on";
    EXPECT_FALSE(TexRepeateSprite::create("none.png"));
}

TEST_F(LookTest, markersKeepTheirSizeOnAZoomedMap)
{
    auto& map = add<Node>();
    map.setScale(2);
    map.setPosition({20, 20});
    auto markers = make<ScaleIndepentNode>();
    map.addChild(markers);
    auto marker = make<Sprite>("red.png");
    // On the map 40 becomes 20 + 2 * 40 = 100. The marker reaches from 80 to 120; scaled along, it
    // would reach from 60 to 140 and cover 76.
    marker->setPosition({40, 40});
    markers->addChild(marker);
    take();
    EXPECT_TRUE(isNear(at(100, 100), {200, 40, 20})) << "twice as far away";
    EXPECT_TRUE(isNear(at(84, 84), {200, 40, 20}));
    EXPECT_TRUE(isNear(at(76, 76), kBlack)) << "but as large as ever";

    marker->setContentSize({100, 100});
    const auto touch = make<ScaleIndepentTouch>(markers.get(), marker);
    markers->addChild(touch);
    // The area is 100 wide, so 49 from its middle hits and 51 misses, at either scale. At scale 0
    // nothing is hit, not even the middle itself.
    const struct {
        float scale, inside, outside;
    } cases[] = {{2, 49, 51}, {0.5f, 49, 51}, {0, 1000, 0}};
    for (const auto& c : cases) {
        map.setScale(c.scale);
        const Vec2 middle = touch->toWorldSpace({50, 50});
        EXPECT_EQ(touch->hitTest(middle + Vec2{c.inside, 0}), c.scale != 0) << c.scale;
        EXPECT_FALSE(touch->hitTest(middle + Vec2{0, c.outside})) << c.scale;
    }
}

TEST_F(LookTest, eachPixelIsDrawnOnceBetweenTheStencilNodes)
{
    // The order of adding matters: the sprites between the exclusive and the closing node are the
    // ones held to one drawing per pixel.
    add<StencilClearNode>();
    add<StenciExclusiveNode>();
    for (const float x : {80.f, 100.f}) {
        Sprite& faint = addSprite("white.png", {x, 100});
        faint.setOpacity(100);
    }
    add<StenciCloseNode>();
    addSprite("white.png", {30, 30}).setOpacity(100);
    addSprite("white.png", {30, 30}).setOpacity(100);
    take();
    EXPECT_TRUE(isNear(at(70, 100), {100, 100, 100}));
    // Both sprites cover 80 to 100; drawn twice, white at opacity 100 would give about 161 here,
    // as it does at {30, 30}.
    EXPECT_TRUE(isNear(at(90, 100), {100, 100, 100}));
    EXPECT_GT(at(30, 30).r, 130);
}

// Models

static const char kPost[] =
    "mesh -\nvertex -10 0 0 0 1\nvertex 10 0 0 1 1\nvertex 10 60 0 1 0\nvertex -10 60 0 0 0\nface 0 1 2 3\n";

// Writes its letter whenever it is drawn and counts the meshes it was asked to make states for, so
// a test can read order and number from outside. The string must outlive it, since only a
// reference is kept.
class Counted final : public Effect3D {
public:
    Counted(std::string& order, char name) : m_order(order), m_name(name) {}
    void draw(const Mat4&) override { m_order += m_name; }

protected:
    Ref<ProgramState> createState(const Mesh&) override
    {
        ++meshes;
        return make<ProgramState>(ProgramCache::singleton().get(ProgramCache::kSprite));
    }

public:
    int meshes = 0;

private:
    std::string& m_order;
    char m_name;
};

TEST_F(LookTest, effectsComeBeforeAndAfterTheirModel)
{
    memoryFiles()["posts.c3b"] = std::string(kPost) + kPost + kPost + kPost;
    auto sprite = EasySprite3D::create("posts.c3b");
    ASSERT_TRUE(sprite);
    EXPECT_EQ(sprite->getContentSize(), (Size{20, 60}));
    EXPECT_FALSE(EasyUISprite3D::create("none.c3b"));
    std::string order;
    // Added first but with the highest number, so it must be drawn last; negative numbers come
    // before the model, and 0 is not drawn at all.
    const auto after = make<Counted>(order, 'c');
    sprite->addEffect(after, 2);
    sprite->addEffect(make<Counted>(order, 'a'), -1);
    sprite->addEffect(make<Counted>(order, 'b'), 1);
    sprite->addEffect(make<Counted>(order, '0'), 0);
    sprite->addEffect({}, 1);
    EXPECT_EQ(after->meshes, 3) << "of the model's four";
    sprite->setPosition({100, 20});
    scene->addChild(sprite);
    frame();
    EXPECT_EQ(order, "") << "nothing shows the models";
    scene->addChild(RenderMgr::singleton().Create3DRenderNode(), -1);
    frame();
    EXPECT_EQ(order, "abc");
    take();
    EXPECT_TRUE(isNear(at(100, 50), kWhite));
    sprite->setDrawSelf(false);
    take();
    EXPECT_TRUE(isNear(at(100, 50), kBlack));
}

TEST_F(LookTest, shadowsLieOnTheGround)
{
    // Light from {30, 100, -20} onto the plane y = 0: a point 100 high slides back along it to
    // {-30, 0, 20}.
    const Mat4 flat = MathTool::getPlanarShadowProjectMatrix({0, 1, 0}, 0, {30, 100, -20});
    const Vec3 point = flat.transform(Vec3{0, 100, 0});
    EXPECT_NEAR(point.x, -30, 0.01f);
    EXPECT_NEAR(point.y, 0, 0.01f);
    EXPECT_NEAR(point.z, 20, 0.01f);

    // A post on a wall: its shadow falls onto the plane behind it.
    memoryFiles()["post.c3b"] = kPost;
    addSprite("white.png", {100, 100}).setScale(5);
    auto sprite = EasySprite3D::create("post.c3b");
    auto shadow = make<Effect3DShadowPlannar>();
    // The post stands 20 before the wall, as far as the light's z, so its shadow moves by {-40,
    // 20}: the middle {60, 110} falls on {20, 130}.
    shadow->setProjectInfo({40, -20, 20}, {0, 0, 1}, 0);
    sprite->addEffect(shadow, -1);
    sprite->setColor(kRed);
    sprite->setPosition({60, 80});
    sprite->setPositionZ(20);
    scene->addChild(sprite);
    scene->addChild(RenderMgr::singleton().Create3DRenderNode());
    take();
    EXPECT_TRUE(isNear(at(60, 110), kRed));
    EXPECT_LT(at(20, 130).r, 240) << "its shadow";
    EXPECT_TRUE(isNear(at(150, 130), kWhite));
}

TEST_F(LookTest, lightPlaysOnWater)
{
    memoryFiles()["pond.c3b"] = "mesh art/map/deep_water.svg\nvertex -90 -90 0 0 1\nvertex 90 -90 0 1 1\n"
                                "vertex 90 90 0 1 0\nvertex -90 90 0 0 0\nface 0 1 2 3\n";
    auto sprite = EasySprite3D::create("pond.c3b");
    sprite->setPosition({100, 100});
    sprite->setGlobalZOrder(1); // its effects share it
    scene->addChild(sprite);
    scene->addChild(RenderMgr::singleton().Create3DRenderNode());
    take();
    const Image still = picture;
    auto water = make<EffectWater>();
    water->setUniformFloat("_Height", 3); // without a model: nothing
    sprite->addEffect(water, 1);
    water->setUniformVec4("_CausticTex1_ST", {2, 2, 0, 0});
    EXPECT_TRUE(water->processConsoleCommand("waterfloat", {"_Distortion", "20"}));
    EXPECT_TRUE(water->processConsoleCommand("watervec4", {"_TintColor", "1", "1", "0.5", "1"}));
    // Handled, but without a value nothing is set: 20 stays.
    EXPECT_TRUE(water->processConsoleCommand("waterfloat", {"_Distortion"}));
    EXPECT_EQ(std::get<float>(*water->getState()->getUniform("_Distortion")), 20);
    EXPECT_EQ(std::get<Vec4>(*water->getState()->getUniform("_TintColor")), (Vec4{1, 1, 0.5f, 1}));
    take();
    int brighter = 0, darker = 0;
    // Looks at the red channel alone; the effect may only add light, with 3 steps of tolerance
    // downwards.
    for (size_t i = 0; i < picture.pixels.size(); i += 4) {
        brighter += picture.pixels[i] > still.pixels[i] + 20;
        darker += picture.pixels[i] + 3 < still.pixels[i];
    }
    EXPECT_GT(brighter, 3000);
    EXPECT_EQ(darker, 0);
    EXPECT_EQ(log(), "");
}

TEST_F(LookTest, tilesThatComeLateAreDrawnAsTold)
{
    memoryFiles()["pair.png"] = pngFile(2, 2, [](int x, int) { return x ? kGreen : kRed; });
    const auto map = vellow::TMXTiledMap::createWithXML(
        "<map width='1' height='1' tilewidth='2' tileheight='2'><tileset firstgid='1' deferred='true' "
        "tilewidth='2' tileheight='2'><image source='pair.png' width='2' height='2'/></tileset>"
        "<layer name='land' width='1' height='1'><data encoding='csv'>1</data></layer></map>",
        "");
    ASSERT_TRUE(map) << log();
    // Without smoothing the border between the 100 units of red and of green stays sharp, so 10
    // units beside it the colours are pure.
    map->getLayer("land")->setAlias();
    map->setScale(100);
    scene->addChild(map);
    // The tileset is deferred: the first frames may have nothing to draw.
    waitFor([&] { return renderer.getStatistics().vertices > 0; });
    take();
    EXPECT_TRUE(isNear(at(90, 100), kRed)) << "nothing is mixed";
    EXPECT_TRUE(isNear(at(110, 100), kGreen));
}

// The world, as the sample has it.
class WorldLookTest : public LookTest {
protected:
    WorldLookTest() : LookTest({768, 1366}, 1)
    {
        PictureIndex& index = PictureIndex::singleton();
        for (const char* folder : {"art/map/", "art/people/"})
            index.add(folder);
        // A picture asked for by name is looked up in these folders through the index; the lambda
        // may hold it by reference, since the singleton outlives the fixture.
        TextureCache::singleton().setSubstitute(
            [&index](const std::string& file) { return index.find(file); });
        SoldierActXml::singleton().loadData();
    }
};

TEST_F(WorldLookTest, everyWarHasItsLand)
{
    std::vector<std::string> files = {"pmrt_new/map/big2_map.tmx", "pmrt_new/map/big3_map.tmx"};
    for (const auto* war : Lord_war_event_buffXml::singleton().getDataArr())
        files.push_back(war->Battle_Map);
    EXPECT_EQ(files.size(), 6u);
    for (const auto& file : files) {
        const auto map = vellow::TMXTiledMap::create(file, 5, vellow::TMXTiledMap::Use::Ground);
        ASSERT_TRUE(map) << file << log();
        EXPECT_EQ(map->getMapSize(), (Size{1220, 1220})) << file;
        EXPECT_EQ(map->getLayers().size(), 3u) << file;
        // big2_map.tmx needs big2_map_overview.png beside it.
        EXPECT_TRUE(Files::singleton().exists(file.substr(0, file.rfind('.')) + "_overview.png")) << file;
    }
}

TEST_F(WorldLookTest, theCountyLiesOnTheTiltedGround)
{
    RenderMgr& ground = RenderMgr::singleton();
    const Size view = View::singleton().getDesignSize();
    const auto scrollView = make<OffsetScrollView>(view);
    // The ground is set up before its node is made, and it is told the layer only once the map
    // hangs below that node.
    ground.InitGround({}, -25);
    Node* mapNode = ground.CreateGroundNode(*scene, scrollView.get(), nullptr);
    const auto map =
        vellow::TMXTiledMap::create("pmrt_new/map/big_map.tmx", 5, vellow::TMXTiledMap::Use::Ground);
    ASSERT_TRUE(map) << log();
    EXPECT_EQ(map->getMapSize(), (Size{1280, 1280}));
    mapNode->addChild(map);
    vellow::TMXLayer* layer = map->getLayers()[0];
    layer->setUseTileClipp(true);
    ground.setGroundlayer(layer);
    const auto placeOf = [&](Vec2 tile) { return RenderMgr::convertTileCoordToNodeCoord(layer, tile, 40); };
    const auto lookAt = [&](Vec2 tile) {
        const Vec2 middle = placeOf(tile);
        // Half the view, {384, 683}, less the place puts the tile into the middle of the screen;
        // scroll view and ground both have to follow.
        scrollView->setOffset(Vec2{view.w / 2, view.h / 2} - middle);
        ground.MoveMapToScreenCenter(middle);
    };
    lookAt({630, 630});
    for (const int type : {1001, 2001, 4001, 8001}) {
        auto soldier = make<CSoldier>(type);
        soldier->setAnimationName("run");
        // Keeps the four close to tile {630, 630}: type 4001 gives 4 % 3 = 1 and so x = 630, y =
        // 632.001.
        soldier->setPosition(placeOf({629.f + float(type / 1000 % 3), 628.f + float(type) / 1000}));
        ground.SetUpNode(*soldier);
        mapNode->addChild(soldier);
    }
    run(0.3f);
    take();
    // Black is what shows where nothing is drawn; the points reach close to all four edges.
    const auto expectNoHoles = [&] {
        for (const float y : {10.f, 350.f, 700.f, 1000.f, 1350.f})
            for (const float x : {5.f, 200.f, 384.f, 600.f, 760.f})
                EXPECT_FALSE(isNear(at(x, y), kBlack, 10)) << "a hole at " << x << ' ' << y;
    };
    expectNoHoles();
    const Color grass{139, 187, 88};
    int green = 0;
    // 24 columns of 43 rows make 1032 points, of which more than 300 must come near the colour.
    for (float x = 4; x < view.w; x += 32)
        for (float y = 4; y < view.h; y += 32)
            green += bool(isNear(at(x, y), grass, 24));
    EXPECT_GT(green, 300) << "most of it is grass";
    for (const Vec2 tile : {Vec2{560, 540}, Vec2{500, 620}, Vec2{20, 600}}) { // hills, mountains, the coast
        lookAt(tile);
        take();
        expectNoHoles();
    }
    // RenderMgr outlives the test, the layer does not.
    ground.clearMap();
}

/*
 * Draws skeletons, particles, streaks, sprites and models in a scene of 200 by 200 design units
 * and checks colours at chosen points. A test adds nodes, lets time pass with run() or frame(),
 * and calls take(); at(), isBlank() and picture then tell what was drawn. A change to a node
 * therefore needs another take() before it can be checked. The y axis points up and the background
 * is black, so a black point is read as a place where nothing was drawn.
 */
#include "Engine/Core/Random.h"
#include "Engine/Effects/MotionStreak.h"
#include "Engine/Effects/Particles.h"
#include "Engine/Effects/Skeleton.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/NineSlice.h"
#include "Engine/Render/Sprite3D.h"
#include "Tests/Directories.h"
#include "Tests/Engine/PictureTest.h"

// Effects as a player sees them, most with the sample art.
class EffectsPictureTest : public PictureTest {
protected:
    EffectsPictureTest()
    {
        Files::singleton().setResourceRoots({kSampleDir + "resource", kSampleDir});
        memoryFiles()["dot.png"] = pngFile(16, 16);
    }
    bool isBlank(Rect area) const // black all over, in design units
    {
        // Takes one sample per unit and leaves out the right and top edges: {0, 160, 200, 40}
        // means x from 0 to 199 and y from 160 to 199. An area without width or height counts as
        // blank.
        for (float x = area.x; x < area.right(); x += 1)
            for (float y = area.y; y < area.top(); y += 1)
                if (!isNear(at(x, y), kBlack, 30)) return false;
        return true;
    }
};

TEST_F(EffectsPictureTest, figuresLive)
{
    auto& herald = add<Skeleton>("figures/wilkin.json", "figures/wilkin.atlas");
    herald.setPosition({50, 20});
    auto& boss = add<Skeleton>("figures/uncle_boulder.json", "figures/uncle_boulder.atlas");
    boss.setPosition({145, 20});
    // Reading the log also empties it. Nothing in it here means that both figures loaded without a
    // complaint.
    EXPECT_EQ(log(), "");
    EXPECT_TRUE(herald.setAnimation("idle", Skeleton::Loop::Forever));
    EXPECT_TRUE(boss.setAnimation("idle", Skeleton::Loop::Forever));
    take();
    const Color flag = at(50, 130), chest = at(145, 70);
    EXPECT_GT(flag.r, flag.b + 60) << "a red flag above his helmet";
    EXPECT_GT(chest.r, chest.b + 40);
    EXPECT_TRUE(isBlank({0, 160, 200, 40}));
    // A copy of the idle pose, because the next take() replaces the picture it is compared with.
    const Image before = picture;
    EXPECT_TRUE(herald.setAnimation("cheer", Skeleton::Loop::Once));
    EXPECT_TRUE(boss.setAnimation("roar", Skeleton::Loop::Once));
    run(0.8f);
    take();
    EXPECT_NE(picture.pixels, before.pixels);
    herald.setSkin("off duty");
    take();
    EXPECT_TRUE(isBlank({20, 136, 60, 40})) << "without his flag";
}

TEST_F(EffectsPictureTest, particlesGlowWhereTheyFly)
{
    // A thin upright column: 60 particles a second rising at 60 units a second are born one unit
    // apart. At a size of 20, about 20 of them overlap at a point, which is why an alpha of 12 is
    // enough when their light is added up. About 60 are alive at a time, far below the limit of
    // 400.
    ParticleStyle style;
    style.picture = "dot.png";
    style.rate = 60;
    style.most = 400;
    style.speed = {60, 0};
    style.angle = {90, 0};
    style.life = {1, 0};
    style.startSize = style.endSize = {20, 0};
    style.startColor = {200, 100, 0, 12};
    style.endColor = {0, 0, 200, 12};
    style.additive = true;
    add<Particles>(style).setPosition({100, 50});
    // Longer than the life of one second, so the column has reached its full height, from 50 to
    // about 110.
    run(1.5f);
    take();
    // At 55 the particles are young and near the start colour. At 100 they have lived about 50/60
    // of their second, so blue outweighs red.
    const Color low = at(100, 55), high = at(100, 100);
    EXPECT_GT(low.r, low.b);
    EXPECT_GT(high.b, high.r);
    EXPECT_TRUE(isBlank({0, 0, 80, 200}));
}

TEST_F(EffectsPictureTest, particlesLieWhereTheyAreBornOnTiltedGround)
{
    auto& ground = add<Node>();
    ground.setPosition({100, 100});
    ground.setRotation3D({-60, 0, 0});
    // Where the point 100 units up the tilted ground lands on the screen. The projection gives -1
    // to 1, so 100 + place.y * 100 below turns it into design units of a screen 200 high; x stays
    // in the middle at 100.
    const Vec3 place = Camera::standardViewProjection({200, 200})
                           .transform(ground.getNodeToWorld().transform(Vec3{0, 100, 0}));
    ParticleStyle style;
    style.picture = "dot.png";
    // Without speed the particles stay where they are born, so the place of birth alone decides
    // what is seen.
    style.speed = {};
    const std::pair<Particles::Space, Node*> cases[] = {
        {Particles::Space::Relative, nullptr},
        {Particles::Space::Free, nullptr},
        {Particles::Space::Free, &ground}};
    // The ground stands still, so both spaces, with or without a reference node, must give the
    // same place. They differ in the path of transforms that leads there.
    for (const auto& [space, reference] : cases) {
        const auto particles = make<Particles>(style);
        particles->setSpace(space);
        particles->setReference(reference);
        particles->setPosition({0, 100});
        ground.addChild(particles);
        run(0.3f);
        take();
        EXPECT_TRUE(isNear(at(100, 100 + place.y * 100), kWhite)) << int(space) << bool(reference);
        // Otherwise the particles of this case would still light up the point when the next case
        // is checked.
        particles->removeFromParent();
    }
}

TEST_F(EffectsPictureTest, theirPicturesAreSpritesLikeAnyOther)
{
    // Red to the left, green to the right; once turned in a sheet with blue around it, once a drawing.
    memoryFiles()["sheet.png"] = pngFile(64, 64, [](int x, int y) {
        // A frame of 20 by 10 that is stored turned takes up 10 by 20 pixels here. Turned back,
        // its upper red half becomes the left one and green the right one. A reader that forgot to
        // swap width and height would pick up blue.
        return x >= 10 || y >= 20 ? kBlue : y < 10 ? kRed : kGreen;
    });
    memoryFiles()["sheet.plist"] =
        "<plist><dict><key>frames</key><dict><key>turned.png</key><dict><key>frame</key>"
        "<string>{{0,0},{20,10}}</string><key>rotated</key><true/></dict></dict></dict></plist>";
    SheetCache::singleton().addSheet("sheet.plist");
    // All red; a second texture leaves the left half only.
    memoryFiles()["halved.png"] = pngFile(20, 10, [](int, int) { return kRed; });
    // Black stands for transparent in the alpha picture, so the right half of left.png shows the
    // black background, as its case below expects.
    memoryFiles()["alpha.png"] = pngFile(20, 10, [](int x, int) { return x < 10 ? kWhite : kBlack; });
    memoryFiles()["halved.plist"] =
        "<plist><dict><key>frames</key><dict><key>left.png</key><dict><key>frame</key>"
        "<string>{{0,0},{20,10}}</string></dict></dict><key>metadata</key><dict>"
        "<key>alphaTextureFileName</key><string>alpha.png</string></dict></dict></plist>";
    SheetCache::singleton().addSheet("halved.plist");
    const std::string drawing =
        "<svg xmlns='http://www.w3.org/2000/svg' width='20' height='10'><path "
        "fill='#f00' d='M0 0h10v10H0z'/><path fill='#0f0' d='M10 0h10v10H10z'/></svg>";
    memoryFiles()["drawing.svg"].assign(drawing.begin(), drawing.end());
    // One square of 40 centred on the bone. The atlas written in the loop ties its region "flag"
    // to the picture under test.
    const std::string figure = R"({"bones": [{"name": "root"}], "slots": [{"name": "flag", "bone": "root"}],
        "skins": {"plain": {"flag": {"region": "flag", "x": -20, "y": -20, "w": 40, "h": 40}}}})";
    const std::pair<std::string, Color> cases[] = {
        {"turned.png", kGreen}, {"drawing.svg", kGreen}, {"left.png", kBlack}};
    for (const auto& [picture, right] : cases) {
        ParticleStyle style;
        style.picture = picture;
        style.speed = {};
        style.startSize = style.endSize = {40, 0};
        auto& particles = add<Particles>(style);
        particles.setPosition({50, 50});
        memoryFiles()["flag.json"] = figure;
        memoryFiles()["flag.atlas"] = "flag " + picture;
        // The file names stay the same while the atlas names another picture in each round, so a
        // figure kept from the round before must not be used again.
        SkeletonCache::singleton().purge();
        auto& skeleton = add<Skeleton>("flag.json", "flag.atlas");
        skeleton.setPosition({150, 50});
        // It takes 100 seconds to fade, so three frames leave it practically at full strength.
        // Each position needs its own frame to become part of the trail, which then runs from 30
        // to 170 with its middle at 100.
        auto& streak = add<MotionStreak>(100.f, 2.f, 40.f, kWhite, picture);
        for (const float x : {30.f, 100.f, 170.f}) {
            streak.setPosition({x, 150});
            frame();
        }
        auto& slices = add<NineSlice>();
        slices.setPicture(picture);
        slices.setContentSize({40, 40});
        slices.setPosition({100, 100});
        take();
        // The square nodes are 40 wide, so 12 units to either side of the middle lies well inside
        // a half of 20, away from the seam and the outer edge.
        for (const Vec2 middle : {Vec2{50, 50}, Vec2{150, 50}, Vec2{100, 100}, Vec2{100, 150}}) {
            EXPECT_TRUE(isNear(at(middle.x - 12, middle.y), kRed, 20)) << picture << middle.x;
            EXPECT_TRUE(isNear(at(middle.x + 12, middle.y), right, 20)) << picture << middle.x;
        }
        // Clears the places for the next picture; the references taken in this round must not be
        // used after it.
        scene->removeAllChildren();
    }
}

TEST_F(EffectsPictureTest, streaksFollowAndFade)
{
    auto& map = add<Node>();
    const auto made = make<MotionStreak>(1.f, 2.f, 20.f, kGreen, "dot.png");
    map.addChild(made);
    MotionStreak& streak = *made;
    // Runs from x = 10 to 190 in steps of 6, at 30 steps a second. The trail at 170 is then about
    // 0.1 seconds old and at 60 about 0.7, out of a fading time of one second, hence the
    // difference in green.
    for (int step = 0; step <= 30; ++step) {
        streak.setPosition({10 + float(step) * 6, 100});
        frame();
    }
    take();
    EXPECT_GT(at(170, 100).g, at(60, 100).g + 60);
    EXPECT_TRUE(isNear(at(170, 130), kBlack));
    // Moves the parent and not the streak: the trail has to come along from y = 100 to 140 without
    // being laid anew.
    map.setPosition({0, 40});
    take();
    EXPECT_TRUE(isNear(at(170, 100), kBlack)) << "it stays on the map that is moved";
    EXPECT_GT(at(170, 140).g, 150);
    run(2);
    take();
    EXPECT_TRUE(isBlank({0, 80, 200, 40}));
}

// A box whose lid hangs on a bone.
static const char kChest[] = R"(# a chest
bone lid - 0 40 0 0 0 0
key lid 0 0 40 0 0 0 0
key lid 30 0 40 0 -90 0 0
mesh dot.png
vertex -40 0 0 0 1
vertex 40 0 0 1 1
vertex 40 40 0 1 0
vertex -40 40 0 0 0
face 0 1 2 3
mesh -
vertex -40 40 0 0 0 lid 1
vertex 40 40 0 1 0 lid 1
vertex 40 80 0 1 1 lid 1
vertex -40 80 0 0 1 lid 1
face 0 1 2 3
)";

TEST_F(EffectsPictureTest, modelsMoveByTheirBones)
{
    memoryFiles()["chest.c3b"] = kChest;
    auto& chest = add<Sprite3D>(ModelData::load("chest.c3b"));
    // The chest starts at y = 50, so its body covers 50 to 90 and the open lid 90 to 130, both
    // from x = 60 to 140. Key 30 turns the lid by -90 degrees about its hinge at 90, which leaves
    // nothing to see at 120.
    chest.setPosition({100, 50});
    chest.setColor(kRed);
    // The second round draws after the context was made anew, so the meshes and textures have to
    // be there again without loading the model a second time.
    for (int context = 0; context < 2; ++context) {
        chest.playFrames(0, 0);
        take();
        EXPECT_TRUE(isNear(at(100, 70), kRed));
        EXPECT_TRUE(isNear(at(100, 120), kRed)) << "the lid stands open";
        EXPECT_TRUE(isNear(at(30, 70), kBlack));
        chest.playFrames(30, 30);
        take();
        EXPECT_TRUE(isNear(at(100, 70), kRed));
        EXPECT_TRUE(isNear(at(100, 120), kBlack)) << "and lies flat now";
        window->recreateContext();
    }
    EXPECT_GT(renderer.getStatistics().drawCalls, 1u);
    chest.playFrames(0, 30);
    // Holds the chest while it has no parent; without this reference it could be gone before it is
    // added again.
    const Ref<Node> alive(&chest);
    chest.removeFromParent();
    scene->addChild(alive);
    // auto makes a copy here, so the animation cannot change the value it is compared with.
    const auto before = chest.getMatrixPalette();
    run(0.3f);
    EXPECT_NE(chest.getMatrixPalette(), before) << "shown again, it goes on";
}

TEST_F(EffectsPictureTest, brokenModelsAreRefused)
{
    const std::string whole = kChest;
    // Lines are counted from 1. In the face "0 0 1", for example, the mesh has one vertex, so
    // corner 0 is known and corner 1 is not.
    const struct {
        const char *file, *problem;
    } cases[] = {
        {"", "it has no faces"},
        {"mesh -\nvertex 1 2 3", "line 2: a vertex needs five numbers"},
        {"vertex 0 0 0 0 0", "line 1: a vertex belongs to no mesh"},
        {"mesh -\nvertex 0 0 0 0 0\nface 0 0 1", "line 3: a face has an unknown corner"},
        {"mesh -\nvertex 0 0 0 0 0\nface 0 0", "line 3: a face has fewer than three corners"},
        {"bone a b 0 0 0 0 0 0", "line 1: a bone comes before its parent"},
        {"mesh -\nbone a - 0 0 0 0 0 0", "line 2: bones come before the meshes"},
        {"key a 0 0 0 0 0 0 0", "line 1: a key names an unknown bone"},
        {"nonsense", "line 1: unknown word"},
    };
    std::string problem;
    for (const auto& c : cases) {
        ModelData data;
        EXPECT_FALSE(ModelData::parse(c.file, data, problem)) << c.file;
        EXPECT_EQ(problem, c.problem);
    }
    // Damage may leave a model that still parses, so the result is not checked. Whatever is
    // accepted must also survive being posed.
    forEachDamage(whole, [&](const std::string& damaged) {
        ModelData data;
        if (ModelData::parse(damaged, data, problem)) data.pose(7);
    });
    EXPECT_FALSE(ModelData::load("none.c3b"));
    // The whole log of this test: parse() tells its problems through its argument, and load() is
    // what writes a line.
    EXPECT_EQ(log(), "none.c3b: missing\n");
}

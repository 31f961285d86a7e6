/*
 * Feeds each file format of the engine with damaged, missing and senseless files. A table holds,
 * for each kind, a small whole file and a function that loads it and shows the result. One test
 * spoils that content in many ways and passes if nothing crashes; the other checks that the log
 * names the file that could not be used. Both go through the table's function, so a new format
 * needs only a new row.
 */
#include "Engine/Audio/Audio.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Effects/Particles.h"
#include "Engine/Effects/Skeleton.h"
#include "Engine/Layout/LayoutLoader.h"
#include "Engine/Map/TmxMap.h"
#include "Engine/Render/Sprite.h"
#include "Engine/Render/Sprite3D.h"
#include "Engine/Text/Label.h"
#include "Engine/Widgets/ImageView.h"
#include "Tests/Engine/EngineTest.h"
#include "Tests/Engine/Pictures.h"

#include <cctype>

namespace {

// The content should use as much of its format as it can, since only what stands there gets
// damaged. The ending of the file name has to be unique, as it names the tests.
struct Kind {
    const char* file;
    const char* content;
    void (*use)(const std::string& file, Node& scene); // reads it and shows what it made of it
    bool isNamedWhenMissing = true;
};

const Kind kKinds[] = {
    {"drawing.svg",
     "<svg width='40' height='20' viewBox='0 0 96 48'><path d='M0 0L9 9A5 5 0 1 1 9 9z'/></svg>",
     [](const std::string& file, Node& scene) {
         auto image = make<ImageView>();
         image->setPicture(file);
         scene.addChild(image);
     }},
    {"sheet.plist",
     "<plist><dict><key>frames</key><dict><key>sword</key><dict><key>frame</key><string>{{2,4},{10,6}}</"
     "string>"
     "<key>offset</key><string>{1,-2}</string><key>sourceSize</key><string>{16,12}</string></dict></dict>"
     "<key>metadata</key><dict><key>textureFileName</key><string>sword.png</string></dict></dict></plist>",
     [](const std::string& file, Node& scene) {
         // The sprite asks for the frame by the name the sheet gives it, so a sheet that was read
         // in part is drawn too.
         SheetCache::singleton().addSheet(file);
         scene.addChild(make<Sprite>("sword"));
     }},
    {"window.csb",
     "panel m_pRoot 0 0 400 200 row=vertical margin=5\n"
     "  text m_pText 20 150 200 30 \"words\" size=24 outline=2 tag=7 z=2\n"
     "  button m_pBtn 300 10 80 40 \"ok\" slices=5,5,5,5 scale=2,2 anchor=0,1 pin=top,left=5,right=5%\n"
     "  slider m_pSlider 0 0 50 20 most=100 value=50\n"
     "  list m_pList 0 0 50% 25% margin=4 inner=100,200\n"
     "  bar m_pBar 0 0 50 10 value=50\n"
     "anim open 0 60\n"
     "  m_pBtn scale 0:0.5 30:1 60:2\n"
     "  m_pText opacity 0:0 60:255\n",
     [](const std::string& file, Node& scene) {
         const auto root = loadLayout(file);
         if (!root) return;
         scene.addChild(root);
         if (const auto timeline = loadTimeline(file)) {
             root->runAction(timeline);
             // The animation runs during the frames that follow, so damaged keys are also worked
             // with and not just read.
             timeline->play("open", Timeline::Loop::Forever);
         }
     },
     false}, // screens without a layout make do with another one
    {"letters.fnt",
     "common lineHeight=32 base=26\npage id=0 file=\"sword.png\"\n"
     "char id=65 x=1 y=2 width=20 height=30 xoffset=1 yoffset=4 xadvance=22 page=0\n"
     "kerning first=65 second=65 amount=-2\n",
     [](const std::string& file, Node& scene) {
         auto label = make<Label>();
         label->setStyle({.font = file});
         // At the font's own size "AA" takes 22 + 22 - 2 = 42, and the "A" before it takes it past
         // 50, so the label also has to break the line.
         label->setArea({50, 0});
         label->setText("A AA");
         scene.addChild(label);
     }},
    {"map.tmx",
     "<map orientation='isometric' width='3' height='2' tilewidth='64' tileheight='32'>"
     "<tileset firstgid='1' tilewidth='64' tileheight='32' spacing='2' margin='1'><image source='sword.png' "
     "width='200' height='100'/><tile id='1'><animation><frame tileid='1' duration='500'/></animation></tile>"
     "</tileset><layer name='land' width='3' height='2' x='1' y='2'><data encoding='csv'>1,2,3,4,5,6</data>"
     "</layer><objectgroup offsetx='4'><object id='4' x='10' y='20'><polygon points='0,0 10,-5.5'/></object>"
     "</objectgroup></map>",
     [](const std::string& file, Node&) {
         const auto map = TmxMap::load(file);
         if (!map) return;
         // Nothing is put into the scene here. The tilesets are asked for these ids whatever they
         // hold, so getPx() has to bear ids that a damaged set does not cover.
         for (const auto& set : map->tilesets)
             for (const int id : {0, 1, TmxMap::kId + 0})
                 set.getPx(id);
     }},
    {"figure.json",
     R"({"bones": [{"name": "a", "x": 10}], "slots": [{"name": "s", "bone": "a"}],
         "skins": {"red": {"s": {"region": "sword.png", "w": 4, "h": 4}}},
         "animations": {"go": {"duration": 2, "bones": {"a": {"rotation": [[0, 0], [1, 90]]}},
                               "opacity": {"s": [[0, 1], [2, 0]]}}}})",
     [](const std::string& file, Node& scene) {
         auto figure = make<Skeleton>(file, "figure.atlas");
         figure->setAnimation("go", Skeleton::Loop::Forever);
         scene.addChild(figure);
     }},
    {"sparks.txt",
     "picture sword.png\nmost 50\nrate 100\nduration 5\narea 5 6\ngravity 0 -9\nlife 1 0.5\nspeed 50 10\n"
     "spin 90 5\nstartSize 20 3\nendSize 2 1\nstartColor 255 200 100 255\nendColor 1 2 3 0\n",
     [](const std::string& file, Node& scene) { scene.addChild(make<Particles>(file)); }},
    {"model.c3b",
     "bone hip - 0 1 2 0 90 0\nbone knee hip 0 5 0 0 0 0\nkey knee 0 0 5 0 0 0 0\nkey knee 30 0 5 0 90 0 0\n"
     "mesh sword.png\nvertex 0 0 0 0 1 hip 1\nvertex 9 0 0 1 1 knee 0.5 hip 0.5\nvertex 0 9 0 0 0\nface 0 1 "
     "2\n",
     [](const std::string& file, Node& scene) {
         // What load() returns goes on unchecked, so Sprite3D has to accept whatever comes of a
         // missing or broken model.
         auto model = make<Sprite3D>(ModelData::load(file));
         model->playFrames(0, 30);
         scene.addChild(model);
     }},
};

class DamagedFilesTest : public EngineTest, public testing::WithParamInterface<Kind> {
protected:
    // Smaller than some of the files claim: the map gives its picture as 200 by 100. Places
    // outside the picture are thus part of the test.
    DamagedFilesTest() { memoryFiles()["sword.png"] = pngFile(32, 16); }
    void use(const std::string& content)
    {
        // The number goes in front, as in "0map.tmx" and "1map.tmx", so the ending stays the same.
        // With one name for all, a cache could answer with the first content and the damage would
        // never be read.
        const std::string name = std::to_string(m_files++) + GetParam().file; // caches know it by its name
        memoryFiles()[name] = content;
        GetParam().use(name, *scene);
        frame();
        frame();
        scene->removeAllChildren();
        memoryFiles().erase(name);
        log();
    }

private:
    int m_files = 0;
};

TEST_P(DamagedFilesTest, NeverCrash)
{
    const std::string whole = GetParam().content;
    // GoogleTest allows one capture at a time, so it has to be ended below before another can
    // start.
    testing::internal::CaptureStderr(); // the decoders have a lot to say
    forEachDamage(whole, [this](const std::string& damaged) { use(damaged); });
    // Each run of digits is replaced as a whole, by one value after the other: "-5.5" has two runs
    // and gives, among others, "-nan.5" and "-5.nan". The search goes on behind the run.
    for (size_t at = 0, end = 0; at < whole.size(); at = end + 1) {
        // isdigit() is undefined for negative values, which a plain char may have.
        for (end = at; end < whole.size() && std::isdigit(static_cast<unsigned char>(whole[end]));)
            ++end;
        if (end == at) continue;
        // The limits of 32-bit integers, values too large for 64 bits or for a double, one too
        // small for a normal float, and words that number parsers may accept. The last one takes
        // the number away.
        for (const char* number :
             {"0", "-1", "4095", "65536", "2147483647", "-2147483648", "99999999999999999999", "1e38",
              "1e999", "nan", "inf", "1e-40", ""})
            use(whole.substr(0, at) + number + whole.substr(end));
    }
    testing::internal::GetCapturedStderr();
}

TEST_P(DamagedFilesTest, AreNamedInTheLog)
{
    const Kind& kind = GetParam();
    // One file does not exist, the other name leads out of the resources; both have to be reported
    // alike.
    for (const char* before : {"gone_", "../"}) {
        const std::string name = std::string(before) + kind.file;
        // The row's function is called directly, because the fixture's use() changes the name and
        // asks for the log itself.
        kind.use(name, *scene);
        frame();
        const std::string told = log();
        EXPECT_EQ(told.find(name) != told.npos, kind.isNamedWhenMissing) << name << ": " << told;
    }
    const std::string broken = std::string("broken_") + kind.file;
    memoryFiles()[broken] = "\x01\x02 what is this?";
    // Here the name is expected for every kind, also for layouts, which may be missing without a
    // word.
    kind.use(broken, *scene);
    frame();
    const std::string told = log();
    EXPECT_NE(told.find(broken), told.npos) << told;
}

INSTANTIATE_TEST_SUITE_P(All, DamagedFilesTest, testing::ValuesIn(kKinds), [](const auto& info) {
    const std::string file = info.param.file;
    // Test names may hold only letters, digits and underscores, so "map.tmx" becomes "tmx".
    return file.substr(file.find('.') + 1);
});

} // namespace

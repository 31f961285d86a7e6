#include "Engine/App/Scheduler.h"
#include "Engine/Render/Sheet.h"
#include "Engine/Render/Sprite.h"
#include "Tests/Engine/EngineTest.h"
#include "Tests/Engine/Pictures.h"

#include <fstream>
#include <thread>

namespace {

class TextureTest : public EngineTest {
protected:
    static void file(const std::string& name, const std::string& content) { memoryFiles()[name] = content; }
    static Image decode(const std::string& file, float scale = 1)
    {
        return Image::decode({file.begin(), file.end()}, scale);
    }
    void finishLoading()
    {
        while (cache.getLoading()) {
            frame();
            std::this_thread::yield();
        }
    }
    TextureCache& cache = TextureCache::singleton();
};

TEST_F(TextureTest, drawingsHaveTheirOwnSizeAndAsManyPixelsAsAsked)
{
    const struct {
        const char* svg;
        float scale;
        Size size;
        int widthPx;
    } rows[] = {
        {"<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 96 48'><path d='M0 0h9v9z'/></svg>",
         1,
         {96, 48},
         96},
        {"<svg width='40px' height=\"20\" viewBox='0 0 96 48'><path d='M0 0h9v9z'/></svg>", 2, {40, 20}, 80},
        {"<svg stroke-width='7' width='100%' height='100%' viewBox='0,0,10,10'><path d='M0 0h9v9z'/></svg>",
         3,
         {10, 10},
         30},
        {"<svg viewBox='0 0 900000 900000'><path d='M0 0h9v9z'/></svg>",
         1,
         {900000, 900000},
         Image::kMaxSidePx},
        {"<svg viewBox='0 0 -5 5'><path d='M0 0h9v9z'/></svg>", 1, {}, 0},
        {"<svg><path d='M0 0h9v9z'/></svg>", 1, {}, 0},
    };
    for (const auto& row : rows) {
        const Image image = decode(row.svg, row.scale);
        EXPECT_EQ(image.size, row.size) << row.svg;
        EXPECT_EQ(image.width, row.widthPx) << row.svg;
    }
}

TEST_F(TextureTest, damagedPicturesDoNoHarm)
{
    const std::string png = pngFile(20, 10, [](int x, int y) {
        return Color{uint8_t(x * 9), uint8_t(y * 9), 0};
    });
    ASSERT_EQ(decode(png).width, 20);
    const auto check = [](const std::string& file) {
        const Image image = decode(file);
        EXPECT_EQ(image.pixels.size(), size_t(image.width) * size_t(image.height) * 4);
    };
    testing::internal::CaptureStderr(); // the decoders have a lot to say
    forEachDamage(png, check);
    forEachDamage("<svg viewBox='0 0 96 48'><path fill='#102030' d='M0 0L9 9A5 5 0 1 1 9 9z'/></svg>", check);
    std::string huge = png;
    huge[16] = '\x7f'; // two thousand million columns
    EXPECT_FALSE(decode(huge));
    const auto path = [](const char* numbers) {
        return "<svg viewBox='0 0 9 9'><path stroke='#1e9999' d='M3 " + std::string(numbers) +
            "H3Q2 1 2 1'/></svg>";
    };
    EXPECT_TRUE(decode(path("9E1")));
    EXPECT_FALSE(decode(path("9E110"))); // far outside of any picture
    EXPECT_FALSE(decode("not a picture at all"));
    EXPECT_FALSE(decode(""));
    testing::internal::GetCapturedStderr();
}

TEST_F(TextureTest, missingPictureIsOneLogLineAndItsSubstitute)
{
    EXPECT_FALSE(cache.get("gone.png"));
    EXPECT_FALSE(cache.get("gone.png"));
    EXPECT_EQ(log(), "no picture: gone.png\n");
    file("empty.png", pngFile(3, 3));
    cache.setSubstitute([](const std::string&) { return "empty.png"; });
    ASSERT_TRUE(cache.get("gone.png"));
    EXPECT_EQ(cache.get("gone.png"), cache.get("empty.png"));
}

TEST_F(TextureTest, loadsBesideTheMainThreadAndTellsInALaterFrame)
{
    file("a.png", pngFile(4, 2));
    std::string told;
    const auto tell = [&](const char* name) {
        return [&told, name](const Ref<Texture>& texture) {
            told += name + (texture ? std::to_string(texture->getWidthPx()) : "-") + ' ';
        };
    };
    cache.load("a.png", tell("first"));
    cache.load("a.png", tell("again"));
    cache.load("gone.png", tell("gone"));
    EXPECT_EQ(cache.getLoading(), 2);
    EXPECT_EQ(told, "");
    finishLoading();
    EXPECT_NE(told.find("first4 again4 "), told.npos);
    EXPECT_NE(told.find("gone- "), told.npos);
    told.clear();
    cache.load("a.png", tell("known"));
    EXPECT_EQ(told, "");
    frame();
    EXPECT_EQ(told, "known4 ");
    told.clear();
    Scheduler::singleton().schedule(this, "close", {.repeat = 0}, [&](float) {
        cache.load("a.png", tell("purged"));
        cache.purgeUnused();
    });
    frame();
    frame();
    EXPECT_EQ(told, "purged4 ");
}

TEST_F(TextureTest, purgeTakesWhatTheFrameLetGoOfAndNothingInUse)
{
    for (const char* name : {"dialog.png", "icon.png", "kept.png"})
        file(name, pngFile(2, 2));
    const auto kept = cache.get("kept.png");
    auto& dialog = add<Sprite>("dialog.png");
    add<Sprite>("icon.png");
    dialog.removeFromParent(); // the release pool still holds it
    cache.purgeUnused();
    EXPECT_TRUE(cache.find("dialog.png"));
    frame();
    EXPECT_FALSE(cache.find("dialog.png"));
    EXPECT_TRUE(cache.find("icon.png"));
    EXPECT_TRUE(cache.find("kept.png"));
}

const char* const kSheet = R"(<?xml version="1.0"?><plist version="1.0"><dict>
<key>frames</key><dict>
 <key>sword.png</key><dict>
  <key>frame</key><string>{{2,4},{10,6}}</string><key>offset</key><string>{1,-2}</string>
  <key>rotated</key><true/><key>sourceSize</key><string>{16,12}</string></dict>
 <key>plain.png</key><dict><key>frame</key><string>{{0,0},{8,8}}</string><key>rotated</key><false/></dict>
 <key>bad.png</key><dict><key>frame</key><string>{{0,0},{1e30,8}}</string></dict>
</dict>
<key>metadata</key><dict><key>textureFileName</key><string>items_1.png</string></dict></dict></plist>)";

class SheetTest : public TextureTest {
protected:
    SheetTest()
    {
        file("ui/items.plist", kSheet);
        file("ui/items_1.png", pngFile(32, 16));
    }
    SheetCache& sheets = SheetCache::singleton();
};

TEST_F(SheetTest, registersFramesWithoutTheirTexture)
{
    EXPECT_TRUE(sheets.addSheet("ui/items.plist"));
    EXPECT_EQ(log(), "ui/items.plist: bad frame bad.png\n");
    EXPECT_FALSE(cache.find("ui/items_1.png"));
    const Frame* sword = sheets.getFrame("sword.png");
    ASSERT_TRUE(sword);
    EXPECT_EQ(sword->texture, cache.find("ui/items_1.png"));
    EXPECT_EQ(sword->size, (Size{16, 12}));
    EXPECT_EQ(sword->rect, (Rect{2, 4, 10, 6}));
    EXPECT_TRUE(sword->rotated);
    EXPECT_FALSE(sheets.getFrame("bad.png"));
    cache.purgeUnused();
    frame();
    EXPECT_FALSE(cache.find("ui/items_1.png"));
    EXPECT_TRUE(sheets.getFrame("sword.png")->texture); // comes back when it is wanted
}

TEST_F(SheetTest, redirectionLeadsToSheetsOtherFilesOrTheNameItself)
{
    file("new.png", pngFile(5, 5));
    file("own.png", pngFile(7, 7));
    file("kept.png", pngFile(3, 3));
    sheets.setRedirection([](const std::string& name, std::string& frameName) -> std::string {
        if (name == "a/sword.png" || name == "own.png") {
            frameName = name.substr(name.rfind('/') + 1);
            return "ui/items.plist";
        }
        return name == "old.png" ? "new.png" : name == "kept.png" ? "nowhere.png" : "";
    });
    const struct {
        const char* name;
        float width;
    } rows[] = {{"a/sword.png", 16}, {"old.png", 5}, {"own.png", 7}, {"kept.png", 3}, {"gone.png", 0}};
    for (const auto& [name, width] : rows) {
        const Frame* frame = sheets.getPicture(name);
        EXPECT_EQ(frame ? frame->size.w : 0, width) << name;
    }
    EXPECT_EQ(cache.get("old.png")->getSize().w, 5) << "without a frame, too";
}

TEST_F(SheetTest, afterAnUpdateWhatHasChangedIsReadAnew)
{
    file("same.png", pngFile(2, 2));
    file("new.png", pngFile(2, 2));
    sheets.addSheet("ui/items.plist");
    auto& shown = add<Sprite>("new.png");
    const Sprite same("same.png"), plain("plain.png"), missing("late.png");
    EXPECT_FALSE(sheets.addSheet("late.plist"));

    Files::singleton().setSearchPaths({"update/", ""});
    const std::string sheet = kSheet;
    file("update/new.png", pngFile(5, 5));
    file("update/late.png", pngFile(5, 5));
    file("update/late.plist", sheet);
    file("update/ui/items.plist", std::string(sheet).replace(sheet.find("{8,8}"), 5, "{5,8}"));
    cache.forgetChanged();
    sheets.addSheet("ui/items.plist");
    for (const char* name : {"new.png", "late.png", "plain.png"})
        EXPECT_EQ(Sprite(name).getContentSize().w, 5) << name;
    EXPECT_TRUE(sheets.addSheet("late.plist"));
    EXPECT_EQ(Sprite("same.png").getTexture(), same.getTexture());
    EXPECT_EQ(shown.getContentSize().w, 2);
}

TEST_F(SheetTest, damagedSheetsDoNoHarm)
{
    int number = 0;
    forEachDamage(kSheet, [&](const std::string& damaged) {
        const std::string name = "ui/" + std::to_string(number++) + ".plist";
        file(name, damaged);
        if (sheets.addSheet(name)) Sprite("sword.png");
    });
    EXPECT_FALSE(sheets.addSheet("gone.plist"));
}

} // namespace

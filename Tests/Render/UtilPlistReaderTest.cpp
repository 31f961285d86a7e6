#include "Render/UtilPlistReader.h"

#include "App/UtilArSetting.h"
#include "Engine/Render/Sheet.h"
#include "Tests/Engine/EngineTest.h"
#include "Tests/Engine/Pictures.h"

class UtilPlistReaderTest : public EngineTest {
protected:
    UtilPlistReaderTest()
    {
        auto& files = memoryFiles();
        files["ktxImage/change_format"] = R"({"moon.png": "ktx/moon.ktx", "sun.png": "ktx/sun.ktx"})";
        files["plist/Output.txt"] = R"({"chest.png": 3, "key.png": 9, "hat_2.png": 3, "odd.png": "3"})";
        files["plist/PlistArray.txt"] = R"({"3": "plist/icons.plist"})";
        files["xml/ResourcePath.xml"] =
            "<paths><p Name='sun.png' path='day/' pName='' aName='sun.png' iName='' readPlist='0'/>"
            "<p Name='hat.png' path='' pName='' aName='hat_2.png' iName='' readPlist='1'/>"
            "<p Name='cap.png' path='lost/' pName='' aName='cap.png' iName='' readPlist='1'/></paths>";
    }
};

TEST_F(UtilPlistReaderTest, PicturesLieWhereTheListsSay)
{
    const auto& reader = UtilPlistReader::singleton();
    const struct {
        const char *name, *picture, *path, *frame;
    } cases[] = {
        {"in a sheet", "ui/icons/chest.png", "plist/icons.plist", "chest.png"},
        {"another format", "moon.png", "ktx/moon.ktx", "ktx/moon.ktx"},
        {"the table has the last word", "sun.png", "day/sun.png", "day/sun.png"},
        {"renamed within the sheets", "hat.png", "plist/icons.plist", "hat_2.png"},
        {"renamed, but in no sheet", "cap.png", "", "lost/cap.png"},
        {"a sheet without a file", "key.png", "", "key.png"},
        {"a sheet that is no number", "odd.png", "", "odd.png"},
        {"unknown", "a/b.png", "", "b.png"},
    };
    for (const auto& c : cases) {
        std::string frame;
        EXPECT_EQ(reader.findPlistPath(c.picture, frame), c.path) << c.name;
        EXPECT_EQ(frame, c.frame) << c.name;
    }
}

TEST_F(UtilPlistReaderTest, TheEngineAsksForEveryPicture)
{
    auto& files = memoryFiles();
    files["plist/icons.png"] = pngFile(8, 8);
    files["plist/icons.plist"] =
        "<plist><dict><key>frames</key><dict><key>chest.png</key><dict><key>frame</key>"
        "<string>{{2,2},{4,5}}</string></dict></dict></dict></plist>";
    files["day/sun.png"] = pngFile(3, 3);
    files["art/star.png"] = pngFile(6, 6);
    SheetCache& sheets = SheetCache::singleton();
    sheets.setRedirection(
        [](const std::string& name, std::string&) { return name == "star" ? "art/star.png" : ""; });
    UtilPlistReader::singleton();
    EXPECT_EQ(sheets.getPicture("ui/chest.png")->size, (Size{4, 5}));
    EXPECT_EQ(sheets.getPicture("sun.png")->size, (Size{3, 3}));
    EXPECT_EQ(sheets.getPicture("star")->size, (Size{6, 6})) << "who was asked before still is";
}

TEST_F(UtilPlistReaderTest, ListsFollowTheEdition)
{
    const auto& reader = UtilPlistReader::singleton();
    auto& files = memoryFiles();
    files["plist/PlistArray.txt"] = R"({"3": "plist/other.plist"})";
    files["plist/Output.txt"] = "[]";
    UtilArSetting::singleton().searchPathsChanged();
    std::string frame;
    EXPECT_EQ(reader.findPlistPath("chest.png", frame), "");
    EXPECT_EQ(log(), "plist/Output.txt: it is no JSON object\n");
    files["plist/Output.txt"] = R"({"chest.png": 3})";
    UtilArSetting::singleton().searchPathsChanged();
    EXPECT_EQ(reader.findPlistPath("chest.png", frame), "plist/other.plist");
}

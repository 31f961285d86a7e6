/*
 * Checks how files are found, guarded and decoded, and how settings are kept in settings.txt. The
 * tests work on real files in a directory of their own, which is emptied before and removed after
 * each test. Files and KeyValueStore are singletons: ending them and asking again stands for a new
 * start of the program.
 */
#include "Engine/Core/KeyValueStore.h"
#include "Tests/Engine/EngineTest.h"

#include <filesystem>
#include <fstream>

class FilesTest : public EngineTest {
protected:
    FilesTest()
    {
        std::filesystem::remove_all(directory);
        files.setWritableDirectory(directory);
    }
    void TearDown() override
    {
        // Comes first, so that whatever the singletons leave behind while they end is removed as
        // well.
        EngineTest::TearDown();
        std::filesystem::remove_all(directory);
    }
    const std::string directory = testDirectory("files_test");
    Files& files = Files::singleton();
};

TEST_F(FilesTest, TheFirstSearchPathWins)
{
    files.write("package/resource/a.txt", "package");
    files.write("package/b.txt", "root");
    files.write("download/a.txt", "download");
    files.setResourceRoots({directory + "package"});
    files.setSearchPaths({"resource", ""});
    EXPECT_EQ(files.readText("a.txt"), "package");
    EXPECT_EQ(files.readText("b.txt"), "root");
    // A full path may stand among the search paths too. The download hides the packaged file until
    // it is removed.
    files.setSearchPaths({directory + "download/", "resource/", ""});
    EXPECT_EQ(files.readText("a.txt"), "download");
    files.remove("download/a.txt");
    EXPECT_EQ(files.readText("a.txt"), "package");
    EXPECT_EQ(files.getSize("none.txt"), -1);
    EXPECT_EQ(files.readText("none.txt"), "");
}

TEST_F(FilesTest, NothingOutsideTheDirectoryIsTouched)
{
    // The last two and the empty name mean the directory itself, and removing that would take
    // everything with it. A backslash counts as a separator too.
    for (const char* name : {"../x", "a/../../x", "/tmp/x", "", "a\\..\\x", ".", "./"}) {
        EXPECT_FALSE(files.write(name, "x")) << name;
        EXPECT_FALSE(files.removeDirectory(name)) << name;
        EXPECT_NE(log(), "") << name;
    }
    EXPECT_EQ(files.getFullPath("../../etc/passwd"), "");
}

TEST_F(FilesTest, EveryFilePassesTheDecoder)
{
    files.write("a.txt", "abc");
    files.setDecoder([](const std::string&, Files::Bytes& bytes) { bytes.resize(1); });
    EXPECT_EQ(files.readText(directory + "a.txt"), "a");
}

TEST_F(FilesTest, SettingsWaitForAFullDisk)
{
    auto& store = KeyValueStore::singleton();
    // The store writes to this name first. A failed save must leave no settings.txt and must keep
    // the value for the next try.
    files.createDirectory("settings.txt.part"); // nothing can be written there
    store.setInt("number", 5);
    store.saveNow();
    EXPECT_FALSE(files.exists(directory + "settings.txt"));
    files.removeDirectory("settings.txt.part");
    store.saveNow();
    EXPECT_EQ(files.readText(directory + "settings.txt"), "number=5\n");
}

TEST_F(FilesTest, SettingsSurviveTheProcessAndACutFile)
{
    // Holds the separator, a line break and backslashes, and serves as key and value, so both have
    // to be escaped.
    const std::string odd = "a=b\\n\n\\=";
    {
        auto& store = KeyValueStore::singleton();
        store.setString(odd, odd);
        store.setInt("number", -5);
        store.setBool("flag", true);
    }
    frame(); // writes them
    const std::string text = files.readText(directory + "settings.txt");
    Singles::endAll();
    scene = {};
    for (size_t length = 0; length <= text.size(); ++length) {
        std::ofstream(directory + "settings.txt") << text.substr(0, length);
        // Not the member files: it refers to the object that Singles::endAll() has ended.
        Files::singleton().setWritableDirectory(directory);
        auto& store = KeyValueStore::singleton();
        if (length == text.size()) {
            EXPECT_EQ(store.getString(odd), odd);
            EXPECT_EQ(store.getInt("number"), -5);
            EXPECT_EQ(store.getInt("flag", 3), 3);
        }
        EXPECT_EQ(store.getBool("none", true), true);
        // "flag=true" and its line break are 10 characters. A line cut before the break does not
        // count, as its value might be incomplete.
        EXPECT_EQ(store.getBool("flag"), length >= text.find("flag=true") + 10 || length == text.size());
        Singles::endAll();
    }
}

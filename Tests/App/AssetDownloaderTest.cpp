#include "App/AssetDownloader.h"

#include "App/Digest.h"
#include "Config/Version.h"
#include "Tests/App/AppTest.h"
#include "Tests/Engine/Downloads.h"

class MissingAssets : public AppTest {
protected:
    FileServer web;
};

TEST_F(MissingAssets, AManifestBringsWhatIsMissingOrChanged)
{
    const std::string folder = AssetDownloader::folder;
    std::filesystem::create_directories(path + folder);
    std::ofstream(path + folder + "same.png") << "same";
    std::ofstream(path + folder + "old.plist") << "old";
    std::ofstream(path + "settings.txt") << "the player's";
    const auto entry = [](const std::string& name, const std::string& content) {
        return '"' + name + R"(": {"md5": ")" + md5(content) + "\"}";
    };
    web.put(
        "res_version.manifest",
        R"({"version": "1", "packageUrl": ")" + web.address("all/") + R"(", "remoteVersionUrl": ")" +
            web.address("some/") + R"(", "assets": {)" + entry("same.png", "same") + ',' +
            entry("old.plist", "new") + ',' + entry("deep/new.jpg", "new") + ',' +
            entry("settings.txt", "evil") + ',' + entry("changed.png", "right") + "}}");
    web.put("all/settings.txt", "evil");
    web.put("all/changed.png", "wrong");
    web.put("all/old.plist", "new");
    web.put("all/deep/new.jpg", "new");
    web.put("some/asked.png", "asked");
    CUrlConfig::singleton().setTranslationUrl(web.address().c_str());

    std::string came;
    auto& assets = AssetDownloader::singleton();
    assets.bindCallback(
        [&](const std::string& key, int status) { came += key + std::to_string(status) + ' '; });
    const auto stored = [&](const char* name) { return readStored(folder + name); };
    EXPECT_TRUE(runUntil([&] { return !came.empty() && stored("old.plist") == "new"; }));
    EXPECT_EQ(came, "deep/new.jpg0 ");
    EXPECT_EQ(stored("deep/new.jpg"), "new");
    EXPECT_TRUE(runUntil([&] { return !stored("settings.txt").empty(); }));
    EXPECT_EQ(readStored("settings.txt"), "the player's");
    EXPECT_EQ(stored("changed.png"), "");

    came.clear();
    assets.requestDownload("asked.png");
    assets.requestDownload("asked.png");
    assets.requestDownload("../outside.png");
    EXPECT_TRUE(runUntil([&] { return !came.empty(); }));
    EXPECT_EQ(came, "asked.png0 ");
    EXPECT_EQ(Files::singleton().readText("asked.png"), "asked");
    const std::string asked = web.asked();
    EXPECT_EQ(asked.find("same"), asked.npos);
    EXPECT_EQ(asked.find("asked"), asked.rfind("asked"));
}

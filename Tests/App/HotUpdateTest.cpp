/*
 * Plays whole updates against a local file server: a version is offered, a login checks for it,
 * and the files land in the download folder of resource number 12. The fixture turns the updater's
 * signals into words in one string, so a test compares the course of events as text. What the
 * server was asked for shows which files were really fetched. The updater is a singleton that
 * keeps its state between checks, which the tests use to play a second login, a retry or a new
 * start.
 */
#include "App/AssetsDownloaderArab.h"
#include "App/CSystemEnvironment.h"
#include "App/Digest.h"
#include "App/UtilArSetting.h"
#include "Tests/App/AppTest.h"
#include "Tests/Engine/Downloads.h"

namespace {
class HotUpdate : public AppTest {
protected:
    HotUpdate()
    {
        setVersion("ResourceVersion='12' ManifestFolder_Android='release/'");
        // The packaged manifest gives the local version, 1.0.0, that offered versions are compared
        // with.
        memoryFiles()["mydownload/project.manifest"] = R"({"version": "1.0.0"})";
        UtilArSetting::singleton().setUpdateUrlPrefix(web.address().c_str());
        listenTo();
    }
    void listenTo()
    {
        auto& updates = AssetsDownloaderArab::singleton();
        listen(updates.nothingUpdated, [this] { told += "nothing "; });
        listen(updates.updated, [this] { told += "updated "; });
        listen(updates.failed, [this] { told += "failed "; });
        listen(updates.began, [this] { told += "began "; });
        // Kept out of the string, so that the expected texts do not depend on how often progress
        // is reported.
        listen(updates.progressed, [this](float p) { percent = p; });
        // Accepts each offer at once, as a player would who agrees; the byte count stays in the
        // string.
        listen(updates.offered, [this](int64_t bytes) {
            told += std::to_string(bytes) + " ";
            AssetsDownloaderArab::singleton().startUpdate();
        });
    }
    // Publishes the files and a manifest listing their digests and sizes. The version must also be
    // entered for number 12, because the updater takes the manifest's name from there.
    void offer(const std::string& version, const std::map<std::string, std::string>& files)
    {
        UtilArSetting::singleton().insertVersionToMap(12, version);
        std::string text =
            R"({"version": ")" + version + R"(", "packageUrl": ")" + web.address() + R"(", "assets": {)";
        for (const auto& [name, content] : files) {
            web.put(name, content);
            // The text ends with the opening brace only before the first file, so every later one
            // gets a comma in front.
            text += (text.back() == '{' ? "\"" : ", \"") + name + R"(": {"md5": ")" + md5(content) +
                R"(", "size": )" + std::to_string(content.size()) + "}";
        }
        web.put("release/project_12_" + version + ".manifest", text + "}}");
    }
    std::string check() // as one login does
    {
        AssetsDownloaderArab::singleton().checkUpdate();
        run(0.2);
        // Only these three words end a check. The byte count and "began" come on the way and must
        // not stop the waiting.
        EXPECT_TRUE(runUntil([this] {
            return told.find("nothing") != told.npos || told.find("updated") != told.npos ||
                told.find("failed") != told.npos;
        }));
        return std::exchange(told, {});
    }
    FileServer web;
    std::string told;
    float percent = 0;
};
} // namespace

TEST_F(HotUpdate, WithoutANewVersionTheLoginGoesOn)
{
    EXPECT_EQ(check(), "nothing ");
    EXPECT_EQ(web.asked(), "");
    UtilArSetting::singleton().insertVersionToMap(12, "1.0.1"); // but there is no manifest
    EXPECT_EQ(check(), "nothing ");
    // A manifest that cannot be fetched must not hold up the login.
    EXPECT_EQ(web.asked(), "release/project_12_1.0.1.manifest ");
}

TEST_F(HotUpdate, TheEditionsFilesComeAndAreFoundFirst)
{
    std::filesystem::create_directories(path + "download11");
    std::filesystem::create_directories(path + "download6");
    memoryFiles()["ui/a.txt"] = "packaged";
    offer(
        "1.0.1",
        {{"ui/b.txt", "new"}, {"dl_resource_en/c.txt", "english"}, {"dl_resource_ar/c.txt", "arabic"}});
    // The size offered counts every file in the manifest, for both languages: 3 + 7 + 6 = 16,
    // although the Arabic file is not fetched.
    EXPECT_EQ(check(), "16 began updated ");
    EXPECT_EQ(percent, 100);
    EXPECT_EQ(AssetsDownloaderArab::singleton().getLocalVersion(), "1.0.1");
    EXPECT_EQ(Files::singleton().readText("ui/b.txt"), "new");
    EXPECT_EQ(Files::singleton().readText("ui/a.txt"), "packaged");
    EXPECT_TRUE(Files::singleton().exists("dl_resource_en/c.txt"));
    EXPECT_FALSE(Files::singleton().exists("dl_resource_ar/c.txt"));
    EXPECT_FALSE(std::filesystem::exists(path + "download11"));
    // For number 12 the old folders looked for are 11 down to 7.
    EXPECT_TRUE(std::filesystem::exists(path + "download6")); // too old to be looked for
    EXPECT_EQ(check(), "nothing ");

    // The other edition takes over the files that belong to both.
    web.asked();
    CSystemEnvironment::singleton().setCurLanguage(kArabic);
    EXPECT_EQ(check(), "16 began updated ");
    // ui/b.txt is already there with the right content, so only the Arabic file is fetched, though
    // 16 bytes were offered again.
    EXPECT_EQ(web.asked(), "release/project_12_1.0.1.manifest dl_resource_ar/c.txt ");
}

TEST_F(HotUpdate, TheFirstStartsLanguageChoiceCounts)
{
    CSystemEnvironment::singleton().setCurLanguage(kArabic); // the start-up has looked for updates before
    offer("1.0.1", {{"dl_resource_en/c.txt", "english"}, {"dl_resource_ar/c.txt", "arabic"}});
    EXPECT_EQ(check(), "13 began updated ");
    EXPECT_EQ(web.asked(), "release/project_12_1.0.1.manifest dl_resource_ar/c.txt ");
}

TEST_F(HotUpdate, FailuresAreRetriedBeforeThePlayerIsAsked)
{
    offer("1.0.1", {{"a.txt", "new"}});
    web.remove("a.txt");
    EXPECT_EQ(check(), "3 began failed ");
    // A file is asked for five times before the update fails.
    EXPECT_EQ(web.asked(), "release/project_12_1.0.1.manifest a.txt a.txt a.txt a.txt a.txt ");
    // It has the same length as the right one, so only the digest can tell them apart.
    web.put("a.txt", "old"); // a wrong one
    // A retry goes on with the manifest already loaded: the server is asked for the file alone,
    // and "began" is not told again.
    AssetsDownloaderArab::singleton().retryUpdate();
    EXPECT_TRUE(runUntil([this] { return !told.empty(); }));
    EXPECT_EQ(std::exchange(told, {}), "failed ");
    EXPECT_EQ(web.asked(), "a.txt a.txt a.txt a.txt a.txt ");
    web.put("a.txt", "new");
    AssetsDownloaderArab::singleton().retryUpdate();
    EXPECT_TRUE(runUntil([this] { return !told.empty(); }));
    EXPECT_EQ(told, "updated ");
}

TEST_F(HotUpdate, ADamagedFileKeepsNobodyOut)
{
    offer("1.0.1", {{"ui/logo.csb", "new"}});
    EXPECT_EQ(check(), "3 began updated ");
    // Opening the stream empties the file, which leaves a damaged download behind.
    std::ofstream(path + "download12/ui/logo.csb").close();
    auto& updates = AssetsDownloaderArab::singleton();
    updates.init(); // a start that nothing comes of
    EXPECT_EQ(updates.getLocalVersion(), "1.0.1");
    // A second start without a finished check in between gives up the downloaded version and
    // returns to the packaged 1.0.0, so the next check fetches the files again.
    updates.init();
    EXPECT_EQ(updates.getLocalVersion(), "1.0.0");
    EXPECT_EQ(check(), "3 began updated ");
    EXPECT_EQ(readStored("download12/ui/logo.csb"), "new");
}

TEST_F(HotUpdate, WithoutSpaceTheLoginGoesOn)
{
    offer("1.0.1", {{"a.txt", "new"}});
    // Two bytes are too few for the three offered; exactly three are enough.
    java().answer("getFreeSpace", [](auto&) { return int64_t(2); });
    EXPECT_EQ(check(), "3 nothing ");
    java().answer("getFreeSpace", [](auto&) { return int64_t(3); });
    EXPECT_EQ(check(), "3 began updated ");
}

TEST_F(HotUpdate, AnAnswerThatComesAfterAReloadStartsNothing)
{
    // Neither call has an offer to act on, so both must do nothing and leave the next check
    // undisturbed.
    AssetsDownloaderArab::singleton().startUpdate();
    AssetsDownloaderArab::singleton().retryUpdate();
    EXPECT_EQ(check(), "nothing ");
}

/*
 * Checks how the resource number, the language and Java's expansion files decide the search paths,
 * the download folders and the manifest address, and how reports about the expansion file become
 * signals. The tests set a version and fake Java answers, then ask the UtilArSetting singleton.
 * Its state carries over from one step to the next within a test, so the order of the steps
 * matters.
 */
#include "App/CSystemEnvironment.h"
#include "App/UtilArSetting.h"
#include "Config/Version.h"
#include "Engine/Java/JavaCallback.h"
#include "Tests/App/AppTest.h"

namespace {
class Edition : public AppTest {
protected:
    // Applies the language's paths before listing them. The brackets make an empty entry visible
    // as [], and the writable directory is shortened to ~/ so that the expected text is the same
    // wherever it lies.
    std::string paths() // without the writable directory's own path
    {
        edition.addLanguageSearchPaths();
        std::string text;
        for (std::string entry : Files::singleton().getSearchPaths()) {
            if (entry.compare(0, path.size(), path) == 0) entry.replace(0, path.size(), "~/");
            text += '[' + entry + ']';
        }
        return text;
    }
    UtilArSetting& edition = UtilArSetting::singleton();
};
} // namespace

TEST_F(Edition, SearchPathsFollowTheLanguage)
{
    setVersion("ResourceVersion='12'");
    Files::singleton().setSearchPaths({"resource/", "mydownload/", ""});
    java().answer("IsApkExpansion", [](auto&) { return false; });
    const std::string english = "[~/download12/][resource/][]";
    const std::string arabic =
        "[~/download12/][resource/def_resource_ar/resource/][resource/def_resource_ar/][resource/][]";
    EXPECT_EQ(paths(), english);
    // Asking again must not add the same paths twice.
    EXPECT_EQ(paths(), english);
    // Urdu shares the Arabic resources, which come before the common ones so that they are found
    // first.
    CSystemEnvironment::singleton().setCurLanguage(kUrdu);
    EXPECT_EQ(paths(), arabic);
    EXPECT_EQ(paths(), arabic);
    EXPECT_EQ(edition.getDownloaderPath(), path + "download12/dl_resource_ar/");
    CSystemEnvironment::singleton().setCurLanguage(kTurkish);
    EXPECT_EQ(paths(), english);

    java().answer("IsApkExpansion", [](auto&) { return true; });
    // The empty path is left out. The others come after the usual paths as main, patch, patch.b,
    // not in Java's order, and each gives its resource/ folder before itself.
    java().answer("getObbPaths", [](auto&) {
        return std::vector<std::string>{"/a/patch", "", "/a/main", "patch.b"};
    });
    const std::string expanded = english +
        "[/a/main/resource/][/a/main/][/a/patch/resource/][/a/patch/][patch.b/resource/]"
        "[patch.b/]";
    EXPECT_EQ(paths(), expanded);
    EXPECT_EQ(paths(), expanded);
}

TEST_F(Edition, AddressesAndFoldersOfTheResourceNumber)
{
    EXPECT_EQ(edition.getStoragePath(), path + "download1/"); // the sample's
    setVersion("ResourceVersion='7' ManifestFolder_Android='release/android/'");
    CUrlConfig::singleton().loadData();
    const auto manifest = [&](const char* prefix) {
        edition.setUpdateUrlPrefix(prefix);
        return edition.getManifest();
    };
    // Without a version for resource number 7, the name falls back to 0.0.0.
    EXPECT_EQ(manifest(""), "release/android/project_7_0.0.0.manifest");
    edition.insertVersionToMap(7, "1.0.3");
    // The first version given for a number stays, so 1.0.4 changes nothing.
    edition.insertVersionToMap(7, "1.0.4");
    EXPECT_EQ(manifest("http://cdn"), "http://cdn/release/android/project_7_1.0.3.manifest");
    // A null prefix keeps the one set before, unlike an empty one.
    EXPECT_EQ(manifest(nullptr), "http://cdn/release/android/project_7_1.0.3.manifest");
    std::vector<std::string> old;
    edition.getOldDirectory(old);
    // The five numbers below the current one are looked for: for 7 these are 6 down to 2.
    EXPECT_EQ(old.size(), 5u);
    EXPECT_EQ(old.back(), path + "download2/");
    setVersion("ResourceVersion='0'");
    CUrlConfig::singleton().loadData();
    // The sum is empty only if both paths are: resource number 0 has no download folder.
    EXPECT_EQ(edition.getStoragePath() + edition.getDownloaderPath(), "");
}

TEST_F(Edition, TheExpansionFileIsWaitedFor)
{
    std::string told;
    listen(edition.obbProgressed, [&](float percent) { told += std::to_string(int(percent)) + ' '; });
    listen(edition.obbFailed, [&](int state) { told += "failed" + std::to_string(state) + ' '; });
    listen(edition.loginDue, [&](bool isNew) { told += isNew ? "new " : "there "; });
    // Each report must end the waiting for the connection, whatever it says, so the flag is raised
    // before every call.
    const auto report = [&](const char* name, const char* first, const char* second) {
        edition.setIsConnectServer(true);
        EXPECT_TRUE(jni::Callback::call(name, {first, second}));
        EXPECT_FALSE(edition.IsConnectServer());
        return std::exchange(told, {});
    };
    EXPECT_EQ(report("setDownloadState", "1", "0"), "there ");
    EXPECT_EQ(report("setDownloadState", "0", "0"), "");
    // The 0 leaves a download open. Progress and failure do not close it, so the final 1 is told
    // as "new", whereas the first 1, with nothing open, was "there".
    EXPECT_FALSE(edition.ObbDownloadFinish());
    EXPECT_EQ(report("setDownloadProgress", "50", "200"), "25 ");
    // A total of 0 counts as complete instead of being divided by; above, 50 of 200 gives 25.
    EXPECT_EQ(report("setDownloadProgress", "50", "0"), "100 ");
    EXPECT_EQ(report("setDownloadState", "4", "0"), "failed4 ");
    EXPECT_EQ(report("setDownloadState", "1", "0"), "new ");
}

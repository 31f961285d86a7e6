/*
 * Works out the folders and addresses that belong to this build's resource number and edition, and
 * rebuilds the list of search paths from them. The list is made from the current one, so each
 * rebuild first takes out what an earlier one put in. The reports on the expansion file end here
 * too: when it is complete the paths are rebuilt first, and then the listeners are told.
 */
#include "App/UtilArSetting.h"

#include "App/CSystemEnvironment.h"
#include "App/JavaCalls.h"
#include "Base/LookUp.h"
#include "Config/Version.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Layout/LayoutFile.h"
#include "Engine/Render/Texture.h"

#include <algorithm>

static const std::string DEF_PATHS = "resource/def_resource_"; // an edition's folder among the packaged files
static const std::string DL_PATHS = "dl_resource_";            // and among the downloaded ones
static const std::string _storagePath = "download";
static const std::string _manifestsPath = "mydownload";

static int resourceNumber()
{
    return CUrlConfig::singleton().getGameInfo()->resourceVersion;
}

static std::string storageOf(int number)
{
    return Files::singleton().getWritableDirectory() + _storagePath + std::to_string(number) + "/";
}

static bool contains(const std::string& text, const std::string& part)
{
    return text.find(part) != text.npos;
}

std::string UtilArSetting::getResourcePath() const
{
    return resourceNumber() >= 1 ? std::to_string(resourceNumber()) : "";
}

std::string UtilArSetting::getStoragePath() const
{
    return resourceNumber() >= 1 ? storageOf(resourceNumber()) : "";
}

std::string UtilArSetting::getDownloaderPath() const
{
    const std::string storage = getStoragePath();
    // With number 7 and the edition "ar" this ends in "download7/dl_resource_ar/".
    return storage.empty() ? "" : storage + DL_PATHS + getLanguageSuffix() + "/";
}

std::string UtilArSetting::getLanguageSuffix()
{
    return CSystemEnvironment::singleton().isRightToLeft() ? "ar" : "en";
}

void UtilArSetting::getOldDirectory(std::vector<std::string>& folders) const
{
    const int current = resourceNumber();
    // Newest first: number 8 gives 7, 6, 5, 4 and 3, number 3 gives 2 and 1, and 1 or less gives
    // none.
    for (int number = current - 1; number >= std::max(1, current - 5); --number)
        folders.push_back(storageOf(number));
}

void UtilArSetting::setUpdateUrlPrefix(const char* text)
{
    if (text) m_urlPrefix = text;
}

void UtilArSetting::insertVersionToMap(int number, const std::string& version)
{
    m_versions.try_emplace(number, version);
}

std::string UtilArSetting::getRemoteVersion() const
{
    return lookUp(m_versions, resourceNumber(), "0.0.0");
}

std::string UtilArSetting::getManifest() const
{
    std::string address = m_urlPrefix;
    // An empty prefix gets no slash. For number 7 without an announced version the file's name is
    // "project_7_0.0.0.manifest".
    if (!address.empty() && address.back() != '/') address += '/';
    return address + CUrlConfig::singleton().getManifestFolder() + "project_" +
        std::to_string(resourceNumber()) + "_" + getRemoteVersion() + ".manifest";
}

// Search paths

// The expansion files hold packaged files; a patch comes after them.
static std::vector<std::string> pathsWithin(const std::vector<std::string>& expansionFiles)
{
    std::vector<std::string> paths;
    for (const auto& file : expansionFiles) {
        if (file.empty()) continue;
        const bool isPatch = file.compare(0, 6, "patch.") == 0;
        // "patch.x" and "main.x", in whatever order, give "main.x/resource/", "main.x",
        // "patch.x/resource/", "patch.x".
        paths.insert(isPatch ? paths.end() : paths.begin(), {file + "/resource/", file});
    }
    return paths;
}

static void removeRepeated(std::vector<std::string>& paths)
{
    std::vector<std::string> once;
    // The first of equal paths stays, so a path keeps its best rank.
    for (auto& path : paths)
        if (std::find(once.begin(), once.end(), path) == once.end()) once.push_back(std::move(path));
    paths = std::move(once);
}

void UtilArSetting::addLanguageSearchPaths()
{
    Files& files = Files::singleton();
    files.clearCache();
    auto paths = files.getSearchPaths();
    const bool rightToLeft = getLanguageSuffix() == "ar";
    std::erase_if(paths, [&](const std::string& path) {
        // Folders of an edition go, except those of "ar" while that edition is in use.
        const bool isEdition =
            contains(path, DEF_PATHS) && !(rightToLeft && contains(path, DEF_PATHS + "ar"));
        return isEdition || contains(path, DL_PATHS) || contains(path, _manifestsPath);
    });
    if (AndroidIsApkExpansion()) {
        const auto expansionFiles = AndroidGetObbPaths();
        // Taken out before they are added again below, so that they end up last, in the order of
        // pathsWithin.
        std::erase_if(paths, [&](const std::string& path) {
            return std::ranges::any_of(expansionFiles, [&](const std::string& file) {
                return !file.empty() && path.compare(0, file.size(), file) == 0;
            });
        });
        const auto within = pathsWithin(expansionFiles);
        paths.insert(paths.end(), within.begin(), within.end());
    }
    // These go in front of the packaged files, and the storage folder then in front of these. For
    // number 7 the order begins with "download7/", "def_resource_ar/resource/" and
    // "def_resource_ar/".
    if (rightToLeft) paths.insert(paths.begin(), {DEF_PATHS + "ar/resource/", DEF_PATHS + "ar/"});
    paths.insert(paths.begin(), getStoragePath());
    if (const std::string folder = getResourcePath(); !folder.empty())
        std::stable_partition(paths.begin(), paths.end(), [&](const std::string& path) {
            // The slash keeps number 7 from matching "download70/". The partition is stable, so
            // the rest keeps its order.
            return contains(path, _storagePath + folder + "/");
        });

    for (auto& path : paths) {
        // Spelling is evened out before repeats are removed: "resource" and "resource/" count as
        // one path only after this.
        if (const size_t doubled = path.find("//"); doubled != path.npos) path.erase(doubled, 1);
        if (!path.empty() && path.back() != '/') path += '/';
    }
    removeRepeated(paths);
    for (size_t i = 0; i < paths.size(); ++i)
        logLine("searchPaths[%zu]=%s", i, paths[i].c_str());
    files.setSearchPaths(std::move(paths));
    LayoutCache::singleton().purge();
    TextureCache::singleton().forgetChanged();
    // Last, because whoever listens reads its lists again and needs the new paths and emptied
    // caches.
    searchPathsChanged();
}

// Expansion file

void UtilArSetting::setObbDownloadProgress(int done, int total)
{
    m_obbSeen = true;
    m_isConnected = false;
    // 50 of 200 gives 25; a total of 0 or less counts as complete. In int the product would
    // overflow once done passes 21,474,836.
    obbProgressed(total <= 0 ? 100 : float(double(done) * 100 / total));
}

// State 0 notes that a download was seen, 1 means complete, and any other is passed on as a
// failure. If 1 comes with neither state 0 nor progress before it, loginDue carries false and the
// login goes on without a new start.
void UtilArSetting::setObbDownloadState(int state, int /*detail*/)
{
    m_obbState = state;
    m_isConnected = false;
    if (state == 0) {
        m_obbSeen = true;
    } else if (state == 1) {
        addLanguageSearchPaths();
        obbFinished();
        loginDue(m_obbSeen);
    } else {
        obbFailed(state);
    }
}

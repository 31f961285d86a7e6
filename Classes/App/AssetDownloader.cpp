/*
 * Downloads single files into a folder of their own, which init puts first among the search paths.
 * Every job passes through doDownload and stays in m_pending under its key until the downloader
 * reports success or failure. The manifest is such a job too: its check lists the differing files
 * in m_missing on the transfer's thread, and onSuccess then starts a job for each. The manifest
 * also brings the base address that requestDownload puts before a key.
 */
#include "App/AssetDownloader.h"

#include "App/Digest.h"
#include "Config/Version.h"
#include "Engine/Core/Files.h"
#include "Engine/Net/UpdateManager.h"

static constexpr char kManifest[] = "project.manifest";

AssetDownloader::AssetDownloader()
{
    m_heard.push_back(
        m_downloader.succeeded.connect([this](const Download& download) { onSuccess(download); }));
    // A failed key is forgotten, so that it can be asked for again.
    m_heard.push_back(m_downloader.failed.connect(
        [this](const Download& download, const std::string&) { m_pending.erase(download.id); }));
}

void AssetDownloader::init()
{
    Files& files = Files::singleton();
    auto paths = files.getSearchPaths();
    // The older paths stay behind the new one, so files that were never downloaded are still
    // found.
    paths.insert(paths.begin(), files.getWritableDirectory() + folder);
    files.setSearchPaths(std::move(paths));
    checkOutVersion();
}

void AssetDownloader::checkOutVersion()
{
    const std::string& service = CUrlConfig::singleton().getTranslationUrl();
    if (!service.empty())
        doDownload(
            {.srcUrl = service + "res_version.manifest",
             .storagePath = std::string("resource/local/") + kManifest,
             .customId = kManifest});
}

void AssetDownloader::requestDownload(const std::string& key)
{
    doDownload(
        {.srcUrl = m_baseUrl + key, .storagePath = key, .customId = key, .type = getResourceType(key)});
}

int AssetDownloader::getResourceType(const std::string& name)
{
    // The ending is compared as it is written: "a.png" gives 0, while "a.PNG" or a name without a
    // dot gives 1 and is not reported when it comes.
    const size_t dot = name.rfind('.');
    const std::string ending = dot == name.npos ? "" : name.substr(dot);
    return ending == ".png" || ending == ".jpg" ? 0 : 1;
}

void AssetDownloader::doDownload(const DownloaderRes& job)
{
    if (job.customId.empty() || job.storagePath.empty() || job.srcUrl.empty()) return;
    // A key that is already under way is left alone, and the second request is dropped.
    if (!m_pending.emplace(job.customId, job).second) return;
    Download download{.id = job.customId, .address = job.srcUrl};
    if (isSafeRelativePath(job.storagePath)) download.file = folder + job.storagePath; // else it is refused
    // A check answers with an empty text to accept the file and with a reason to reject it. This
    // one holds a share of the list itself, so the list lives as long as the transfer needs it.
    if (job.customId == kManifest)
        download.check = [missing = m_missing](const std::string& path) {
            return loadManifest(path, *missing);
        };
    else if (!job.md5.empty())
        download.check = [md5 = job.md5](const std::string& path) {
            return MD5File(path) == md5 ? "" : "wrong digest";
        };
    m_downloader.start(std::move(download));
}

std::string AssetDownloader::loadManifest(const std::string& path, Missing& missing)
{
    missing = {};
    const auto manifest = SManifest::parse(Files::singleton().readText(path));
    if (!manifest) return "no manifest";
    missing.baseUrl = manifest->remoteVersionUrl;
    // Compares the digest of what the game has under this key with the manifest's; only files that
    // differ become jobs. They are merely collected here, since m_pending is not for this thread.
    for (const auto& [key, asset] : manifest->assets)
        if (MD5File(key) != asset.md5)
            missing.jobs.push_back({manifest->packageUrl + key, key, key, getResourceType(key), asset.md5});
    return {};
}

void AssetDownloader::onSuccess(const Download& download)
{
    // Taken out before anything else happens, so the callback may ask for the same key again. For
    // an unknown key the handle is empty.
    const auto pending = m_pending.extract(download.id);
    if (download.id == kManifest) {
        // Takes the whole list and leaves an empty one for the next manifest.
        const Missing missing = std::exchange(*m_missing, {});
        m_baseUrl = missing.baseUrl;
        for (const auto& job : missing.jobs)
            doDownload(job);
    } else if (pending && pending.mapped().type == 0 && m_completed) {
        // Only pictures are reported; other files just lie in the folder from now on.
        m_completed(download.id, 0);
    }
}

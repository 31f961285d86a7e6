/*
 * Keeps a folder of downloaded files in step with a remote manifest, as a state machine on the
 * main thread. update() compares versions and fetches the manifest, then startUpdate_next() picks
 * the missing assets and fetch() hands them to the Downloader, whose signals come back to
 * onProgress(), onSuccess(), onError() and onIdle(). Files wait in "incoming" until the manifest
 * becomes ".ready"; from then on install() may be repeated until it succeeds, also by
 * initManifests() after an interruption. m_storage must end with a slash, as paths are simply
 * appended to it.
 */
#include "Engine/Net/UpdateManager.h"

#include "Engine/Core/Files.h"
#include "Engine/Core/Json.h"
#include "Engine/Core/Log.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

// The id tells the manifest's download from those of assets. The other text starts a check's
// answer, because a check can only return a string and onError() must still tell unpacking from
// fetching.
static constexpr char kManifestId[] = "@manifest", kNotUnpacked[] = "cannot unpack: ";
static constexpr int64_t kMostManifestBytes = 64 << 20, kMostAssetBytes = int64_t(1) << 40;
static constexpr int64_t kMostUnannouncedBytes = 32 << 20; // of a file whose size the manifest does not tell

static bool exists(const std::string& path)
{
    std::error_code ignored;
    return fs::exists(path, ignored);
}

// Manifests

static std::string textOf(const Json::Value& object, const char* key)
{
    const Json::Value& value = object[key];
    return value.isString() ? value.asString() : "";
}

// Refuses an asset without a usable digest, path or size. A missing size counts as 0, which stands
// for unknown, and a missing path is replaced by the key.
static std::optional<SManifest::Asset> readAsset(const std::string& key, const Json::Value& object)
{
    if (!object.isObject()) return std::nullopt;
    const Json::Value &size = object["size"], &compressed = object["compressed"];
    SManifest::Asset asset{
        .path = textOf(object, "path"),
        .md5 = textOf(object, "md5"),
        .size = size.isInt64() ? size.asInt64() : 0,
        .compressed = compressed.isBool() && compressed.asBool()};
    if (asset.path.empty()) asset.path = key;
    // In lower case, since digests are compared as plain strings and name files.
    std::ranges::transform(asset.md5, asset.md5.begin(), [](unsigned char c) { return std::tolower(c); });
    // The digest becomes part of a file name in stagedFile(), so something like "../x" must not
    // pass.
    const bool hasDigest = !asset.md5.empty() && asset.md5.size() <= 128 &&
        std::ranges::all_of(asset.md5, [](unsigned char c) { return std::isxdigit(c); });
    if (!hasDigest || !isSafeRelativePath(asset.path) || asset.size < 0 || asset.size > kMostAssetBytes)
        return std::nullopt;
    return asset;
}

std::optional<SManifest> SManifest::parse(const std::string& json)
{
    const Json::Value root = parseJson(json);
    if (!root.isObject() || !root["version"].isString()) return std::nullopt;
    SManifest manifest{
        .version = textOf(root, "version"),
        .packageUrl = textOf(root, "packageUrl"),
        .remoteVersionUrl = textOf(root, "remoteVersionUrl")};
    const Json::Value& assets = root["assets"];
    for (const auto& key : assets.isObject() ? assets.getMemberNames() : Json::Value::Members()) {
        auto asset = readAsset(key, assets[key]);
        if (!asset) {
            logLine("a manifest with a wrong asset: %s", key.c_str());
            return std::nullopt;
        }
        manifest.assets.emplace(key, std::move(*asset));
    }
    return manifest;
}

// Compares number by number: "1.10" is newer than "1.9" because 10 > 9, and "1.2.0" is newer than
// "1.2" because parts are left over. Equal versions give false, and a part without digits counts
// as 0.
bool isNewerVersion(const std::string& version, const std::string& than)
{
    const char *left = version.c_str(), *right = than.c_str();
    while (true) {
        char *leftEnd = nullptr, *rightEnd = nullptr;
        const long long a = std::strtoll(left, &leftEnd, 10), b = std::strtoll(right, &rightEnd, 10);
        if (a != b) return a > b;
        left = std::strchr(leftEnd, '.');
        right = std::strchr(rightEnd, '.');
        if (!left || !right) return left;
        ++left, ++right;
    }
}

// The local version

UpdateManager::UpdateManager(std::string packagedManifest, std::string storage, Digest digest)
    : m_storage(std::move(storage)),
      m_packagedManifest(std::move(packagedManifest)),
      m_digest(std::move(digest))
{
    m_heard.push_back(m_downloader.progressed.connect(
        [this](const Download& download, int64_t bytes, int64_t) { onProgress(download, bytes); }));
    m_heard.push_back(
        m_downloader.succeeded.connect([this](const Download& download) { onSuccess(download); }));
    m_heard.push_back(m_downloader.failed.connect(
        [this](const Download& download, const std::string& why) { onError(download, why); }));
    m_heard.push_back(m_downloader.idle.connect([this] { onIdle(); }));
}

UpdateManager::~UpdateManager() = default;

// "project.manifest.en" is installed. Before that it is ".temp" while its files are fetched, then ".ready".
std::string UpdateManager::manifestFile(const char* stage) const
{
    const std::string edition = getEdition();
    // With the stage ".ready" and the edition "en" this ends in "project.manifest.ready.en".
    return m_storage + "project.manifest" + stage + (edition.empty() ? "" : "." + edition);
}

// The order matters: an interrupted removal is finished first, then an interrupted installation,
// and only then is the installed manifest read, since installing replaces it.
void UpdateManager::initManifests()
{
    Files& files = Files::singleton();
    if (m_storage.empty()) return;
    if (exists(discardedFolder())) files.removeDirectory(discardedFolder());
    // Old and new files may be mixed now, so everything goes and the packaged version counts
    // again.
    if (!finishInterrupted()) discardDownloads();

    auto packaged = SManifest::parse(files.readText(m_packagedManifest));
    m_local = SManifest::parse(files.readText(manifestFile()));
    if (packaged && m_local && isNewerVersion(packaged->version, m_local->version)) {
        // The app itself was updated; older downloads must not hide its files.
        discardDownloads();
        m_local.reset();
    }
    // Still empty when the packaged manifest cannot be read either; update() then tells
    // NoLocalManifest.
    if (!m_local) m_local = std::move(packaged);
}

std::string UpdateManager::discardedFolder() const
{
    // "data/" becomes "data.old", a sibling of the folder, so renaming suffices to move it.
    return m_storage.substr(0, m_storage.size() - 1) + ".old";
}

void UpdateManager::discardDownloads()
{
    Files& files = Files::singleton();
    files.rename(m_storage, discardedFolder()); // at once, or some would stay when it is interrupted
    files.removeDirectory(discardedFolder());
}

// What an archive held, listed beside it: "digest path" a line.
static std::string listName(const SManifest::Asset& archive)
{
    return archive.md5 + ".unpacked";
}

static std::string listUnpacked(const std::string& folder, const UpdateManager::Digest& digest)
{
    std::string list;
    std::error_code failed;
    for (const auto& entry : fs::recursive_directory_iterator(folder, failed))
        if (entry.is_regular_file())
            list += digest(entry.path()) + ' ' + entry.path().lexically_relative(folder).string() + '\n';
    return list;
}

// Compares each installed file with the digests recorded for it: from the manifest for single
// files, from the ".unpacked" list for an archive's content. If any differs, the storage is set
// aside, sound single files go back to "incoming" under their digests, and the packaged version
// counts until the next update.
void UpdateManager::checkInstalled()
{
    Files& files = Files::singleton();
    const auto installed = SManifest::parse(files.readText(manifestFile()));
    if (!installed) return;
    std::map<std::string, std::set<std::string>> digests; // by path; two archives may hold the same one
    std::vector<const SManifest::Asset*> single;
    for (const auto& [key, asset] : installed->assets) {
        const std::string path = m_storage + asset.path;
        if (!asset.compressed) {
            if (!exists(path)) continue; // it is no other than the packaged one
            digests[path].insert(asset.md5);
            single.push_back(&asset);
            continue;
        }
        const fs::path folder = fs::path(path).parent_path();
        std::istringstream list(files.readText(folder / listName(asset)));
        // The digest ends at the first space and the name takes the rest of the line, so "ab12 my
        // file.txt" gives "my file.txt".
        for (std::string digest, name; list >> digest && std::getline(list >> std::ws, name);)
            digests[folder / name].insert(digest);
    }
    // Sound files leave the map; one matching digest is enough when several are recorded for a
    // path.
    std::erase_if(digests, [this](const auto& file) { return file.second.count(m_digest(file.first)); });
    if (digests.empty()) return;
    for (const auto& [path, wanted] : digests)
        logLine("damaged: %s", path.c_str());
    files.rename(m_storage, discardedFolder());
    files.createDirectory(m_storage + "incoming");
    for (const auto* asset : single) // the next update need not fetch the sound ones again
        if (!digests.count(m_storage + asset->path))
            files.rename(discardedFolder() + "/" + asset->path, stagedFile(*asset));
    files.removeDirectory(discardedFolder());
    initManifests();
}

// Steps

void UpdateManager::update()
{
    if (!m_local) return tell({SUpdateEvent::NoLocalManifest});
    switch (m_state) {
    case State::Unchecked:
    case State::BeforeVersion:
    case State::VersionKnown:
        m_state = State::VersionKnown;
        compareVersion();
        break;
    case State::BeforeManifest: downloadManifest(); break;
    case State::NeedsUpdate:
    case State::Failed:
        m_state = m_remote ? State::NeedsUpdate : State::BeforeManifest;
        m_remote ? startUpdate() : downloadManifest();
        break;
    case State::UpToDate: tell({SUpdateEvent::AlreadyUpToDate}); break;
    case State::DownloadingVersion:
    case State::DownloadingManifest:
    case State::ManifestLoaded:
    case State::Updating: break; // it goes on by itself
    }
}

void UpdateManager::compareVersion()
{
    if (!isNewerVersion(getRemoteVersion(), m_local->version)) {
        m_state = State::UpToDate;
        return tell({SUpdateEvent::AlreadyUpToDate});
    }
    m_state = State::BeforeManifest;
    tell({SUpdateEvent::NewVersionFound});
    downloadManifest();
}

void UpdateManager::downloadManifest()
{
    if (getRemoteManifestUrl().empty()) {
        m_state = State::Unchecked;
        return tell({SUpdateEvent::ManifestNotDownloaded});
    }
    m_state = State::DownloadingManifest;
    // No check here, so a part left by an earlier attempt is dropped and the manifest is fetched
    // anew. onIdle() goes on from there.
    m_downloader.start(
        {.id = kManifestId,
         .address = getRemoteManifestUrl(),
         .file = manifestFile(".temp"),
         .mostBytes = kMostManifestBytes});
}

void UpdateManager::onManifest()
{
    m_state = State::ManifestLoaded;
    m_remote = SManifest::parse(Files::singleton().readText(manifestFile(".temp")));
    if (!m_remote) {
        m_state = State::Unchecked;
        return tell({SUpdateEvent::ManifestNotParsed});
    }
    if (m_remote->version == m_local->version) {
        m_state = State::UpToDate;
        return tell({SUpdateEvent::AlreadyUpToDate});
    }
    m_state = State::NeedsUpdate;
    startUpdate();
}

// Fetching. Files wait under their digest, so whatever was fetched for another attempt or version is found again.

std::string UpdateManager::stagedFile(const SManifest::Asset& asset) const
{
    // For example "incoming/ab12", or "incoming/ab12.zip" for an archive, whose content is
    // unpacked into "incoming/ab12.zip.d/".
    return m_storage + "incoming/" + asset.md5 + (asset.compressed ? ".zip" : "");
}

static std::string unpackedFolder(const std::string& archive)
{
    return archive + ".d/";
}

// Collects what has to be fetched and starts it. An asset is left out when the local manifest has
// the same digest, when it is not wanted or installed already, or when its file waits in
// "incoming"; that one needs no new check, because the Downloader gives a file its final name only
// after the check has passed.
void UpdateManager::startUpdate_next()
{
    if (m_state != State::NeedsUpdate) return; // a late answer of the player
    m_state = State::Updating;
    m_fetched.clear(), m_waiting.clear(), m_failed.clear();
    m_totalBytes = m_fetchedBytes = 0;
    // Asked before the first download, which would create the folder.
    const bool resumes = exists(m_storage + "incoming");
    std::set<std::string> files; // several assets may have the same content
    for (const auto& [key, asset] : m_remote->assets) {
        const auto local = m_local->assets.find(key);
        const bool isSame = local != m_local->assets.end() && local->second.md5 == asset.md5;
        const std::string file = stagedFile(asset);
        if (isSame || !isWanted(key) || isInstalled(key, asset) || exists(file)) continue;
        // Two assets with one digest are fetched once; install() later puts the file in both
        // places.
        if (!files.insert(file).second) continue;
        m_waiting.insert(key);
        m_totalBytes += asset.size;
    }

    const int64_t space = getFreeSpace();
    if (space >= 0 && space < m_totalBytes) {
        m_state = State::NeedsUpdate;
        return tell({SUpdateEvent::NoSpace, "space", "not enough space"});
    }
    // Nothing to fetch, but the new manifest must still be installed.
    if (m_waiting.empty() && !resumes) return updateSucceed();
    const std::string count = std::to_string(m_waiting.size());
    const std::string message = resumes
        ? "Resuming from previous unfinished update, " + count + " files remains to be finished."
        : "Start to update " + count + " files from remote package.";
    tell({SUpdateEvent::Progress, "", message, 0});
    if (m_waiting.empty()) return updateSucceed();
    for (const auto& key : std::set(m_waiting))
        fetch(key);
}

void UpdateManager::fetch(const std::string& key)
{
    const SManifest::Asset& asset = m_remote->assets.at(key);
    // Enters the key in m_fetched, so percent() knows the file before its first byte.
    setFetched(key, 0);
    // The check runs on the transfer's thread, so it takes copies of the asset and the digest
    // function and does not touch this object.
    m_downloader.start(
        {.id = key,
         .address = m_remote->packageUrl + asset.path,
         .file = stagedFile(asset),
         .check = [digest = m_digest, asset,
                   folder = unpackedFolder(stagedFile(asset))](const std::string& path) -> std::string {
             if (digest(path) != asset.md5) return "wrong digest";
             if (!asset.compressed) return "";
             const std::string problem = unpackArchive(path, folder);
             if (!problem.empty()) return kNotUnpacked + problem;
             // The list lies among the unpacked files, so install() puts it where checkInstalled()
             // reads it.
             const std::string list = listUnpacked(folder, digest);
             std::ofstream(folder + listName(asset), std::ios::binary) << list;
             return flushToDisk(folder + listName(asset)) ? "" : kNotUnpacked + std::string("cannot write");
         },
         .mostBytes = asset.size ? asset.size : kMostUnannouncedBytes});
}

// Fetches again only what failed; m_failed is emptied first, so that onIdle() judges this round
// alone.
void UpdateManager::downloadFailedAssets()
{
    if (m_state != State::Failed) return;
    m_state = State::Updating;
    const auto failed = std::exchange(m_failed, {});
    if (failed.empty()) return updateSucceed(); // all is there but could not be installed
    m_waiting = failed;
    for (const auto& key : failed)
        fetch(key);
}

void UpdateManager::setFetched(const std::string& key, int64_t bytes)
{
    int64_t& known = m_fetched[key];
    const int64_t counted = std::min(bytes, m_remote->assets.at(key).size);
    // Replaces the file's earlier share instead of adding to it: with 300 known and 500 told of a
    // size of 400, the sum grows by 100. A transfer that begins anew lowers it.
    m_fetchedBytes += counted - std::exchange(known, counted);
}

float UpdateManager::percent() const
{
    if (m_fetched.empty()) return 100;
    // No sizes are known, so files count instead: 4 files with 1 waiting make 75.
    if (m_totalBytes == 0)
        return 100.f * float(m_fetched.size() - m_waiting.size()) / float(m_fetched.size());
    return float(100.0 * double(m_fetchedBytes) / double(m_totalBytes));
}

void UpdateManager::onProgress(const Download& download, int64_t bytes)
{
    if (download.id == kManifestId) return;
    setFetched(download.id, bytes);
    tell({SUpdateEvent::Progress, download.id, "", percent()});
}

void UpdateManager::onSuccess(const Download& download)
{
    if (download.id == kManifestId) return; // the downloader must be idle before it is used again
    m_waiting.erase(download.id);
    setFetched(download.id, m_remote->assets.at(download.id).size);
    tell({SUpdateEvent::Progress, download.id, "", percent()});
    tell({SUpdateEvent::FileUpdated, download.id});
}

void UpdateManager::onError(const Download& download, const std::string& why)
{
    logLine("%s: %s", download.id.c_str(), why.c_str());
    if (download.id == kManifestId) {
        m_state = State::Unchecked;
        return tell({SUpdateEvent::ManifestNotDownloaded, "", why});
    }
    m_failed.insert(download.id);
    // A failed file stays in m_waiting and its bytes no longer count.
    setFetched(download.id, 0);
    const bool isUnpacking = why.compare(0, std::strlen(kNotUnpacked), kNotUnpacked) == 0;
    tell({isUnpacking ? SUpdateEvent::NotUnpacked : SUpdateEvent::FileFailed, download.id, why});
}

// Idle comes after the last result, so here m_failed is complete. A fetched manifest is handled
// here too, not in onSuccess().
void UpdateManager::onIdle()
{
    if (m_state == State::DownloadingManifest) return onManifest();
    if (m_state != State::Updating) return;
    if (m_failed.empty()) return updateSucceed();
    m_state = State::Failed;
    tell({SUpdateEvent::Failed});
}

// Installing

void UpdateManager::updateSucceed()
{
    Files& files = Files::singleton();
    const std::string ready = manifestFile(".ready");
    // This one step decides: before it the old version counts, after it the new one.
    const bool decided = exists(ready) /* a retry */ || files.rename(manifestFile(".temp"), ready);
    if (!decided || !install(ready, manifestFile())) {
        m_state = State::Failed;
        return tell({SUpdateEvent::Failed, "", "cannot write"});
    }
    // Only now, as a failed installation must leave the old version in m_local for the next
    // comparison.
    m_local = m_remote;
    m_state = State::UpToDate;
    tell({SUpdateEvent::Finished, "", "", 100});
}

// Repeats install() for the editions whose ".ready" manifest was left behind, stopping at the
// first failure. Without one, or without the folder, the answer is true. The names are collected
// first, because install() renames and removes files in the folder being listed.
bool UpdateManager::finishInterrupted()
{
    static const std::string kReady = "project.manifest.ready";
    std::vector<std::string> editions;
    std::error_code missing;
    for (const auto& entry : fs::directory_iterator(m_storage, missing))
        if (const std::string name = entry.path().filename(); name.compare(0, kReady.size(), kReady) == 0)
            editions.push_back(name.substr(kReady.size()));
    return std::ranges::all_of(editions, [this](const std::string& edition) {
        return install(m_storage + kReady + edition, m_storage + "project.manifest" + edition);
    });
}

// Where what was fetched belongs, by where it waits.
static std::map<std::string, std::vector<std::string>> placesOf(
    const SManifest::Asset& asset, const std::string& staged, const std::string& storage)
{
    std::error_code failed;
    if (!asset.compressed) {
        if (!exists(staged)) return {};
        return {{staged, {storage + asset.path}}};
    }
    std::map<std::string, std::vector<std::string>> places;
    const fs::path folder = unpackedFolder(staged), target = fs::path(storage + asset.path).parent_path();
    for (const auto& entry : fs::recursive_directory_iterator(folder, failed))
        if (entry.is_regular_file())
            places[entry.path()] = {target / entry.path().lexically_relative(folder)};
    return places;
}

static bool place(const std::string& staged, const std::string& target, bool isLast)
{
    std::error_code failed;
    // The path from the target to the staged file starts with ".." unless the target contains that
    // file. For "incoming/ab12" and the target "incoming" it is "ab12", and removing the target
    // below would delete what is to be installed.
    const bool holdsStaged = *fs::path(staged).lexically_relative(target).begin() != "..";
    if (holdsStaged) { // a name such as "." means a folder of ours
        logLine("%s is no place for a file", target.c_str());
        return false;
    }
    if (fs::is_directory(target, failed)) fs::remove_all(target, failed); // of the old version
    fs::create_directories(fs::path(target).parent_path(), failed);
    // Only the last target may take the staged file itself; until then it must stay, so that an
    // interrupted installation can be repeated.
    if (isLast) {
        fs::rename(staged, target, failed);
    } else {
        // Copied beside the target and renamed, so the target is not seen half written.
        const std::string part = target + ".part";
        fs::copy_file(staged, part, fs::copy_options::overwrite_existing, failed);
        if (!failed) fs::rename(part, target, failed);
    }
    if (failed) logLine("%s: %s", target.c_str(), failed.message().c_str());
    return !failed;
}

// Each step may be repeated: what is already in its place waits no more.
bool UpdateManager::install(const std::string& ready, const std::string& target)
{
    Files& files = Files::singleton();
    const auto next = SManifest::parse(files.readText(ready));
    // A manifest that does not parse cannot be installed, so it is removed rather than tried
    // again; the result is false either way.
    if (!next) return files.remove(ready) && false;
    if (const auto former = SManifest::parse(files.readText(target)))
        for (const auto& [key, asset] : former->assets)
            if (!next->assets.count(key)) files.remove(m_storage + asset.path);

    // By staged file, since assets with one digest share it: of two targets the first gets a copy,
    // the last the file.
    std::map<std::string, std::vector<std::string>> places;
    std::vector<std::string> keys;
    for (const auto& [key, asset] : next->assets) {
        const auto own = placesOf(asset, stagedFile(asset), m_storage);
        if (!own.empty()) keys.push_back(key);
        for (const auto& [staged, targets] : own)
            places[staged].insert(places[staged].end(), targets.begin(), targets.end());
    }
    onInstalling(*next, keys);
    for (const auto& [staged, targets] : places)
        for (const auto& path : targets)
            if (!place(staged, path, &path == &targets.back())) return false;

    // Comes after the files: as long as ".ready" exists, the next start repeats the installation.
    if (!files.rename(ready, target)) return false;
    files.removeDirectory(m_storage + "incoming");
    return true;
}

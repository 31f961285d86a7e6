#pragma once
#include "Engine/Core/Signal.h"
#include "Engine/Net/Downloader.h"

#include <map>
#include <optional>
#include <set>
#include <vector>

// What the files of one version are, as a JSON document lists them.
struct SManifest {
    struct Asset {
        std::string path;        // below the storage folder
        std::string md5;         // lower-case hexadecimal
        int64_t size = 0;        // 0: not announced
        bool compressed = false; // an archive that is unpacked beside its place
    };
    std::string version;          // 1.0.3
    std::string packageUrl;       // before every path
    std::string remoteVersionUrl; // where single files are fetched when they are needed
    std::map<std::string, Asset> assets;

    // Nothing: it is no manifest, or it names a file outside the storage folder or without a digest.
    static std::optional<SManifest> parse(const std::string& json);
};

bool isNewerVersion(const std::string& version, const std::string& than); // 1.0.10 than 1.0.9, 1.0.0 than 1.0

struct SUpdateEvent {
    enum Code {
        NoLocalManifest,
        ManifestNotDownloaded,
        ManifestNotParsed,
        NewVersionFound,
        AlreadyUpToDate,
        Progress,
        FileUpdated,
        FileFailed,
        Finished,
        Failed, // some files are missing; downloadFailedAssets tries them again
        NotUnpacked,
        NoSpace,
    };
    Code code;
    std::string asset = {}; // its key
    std::string message = {};
    float percent = 0;
};

// Brings the files in a storage folder to another version. Everything new is fetched and checked in a folder of its own
// first; the storage changes in one step that is finished at the next start if it is interrupted. So the game finds
// either the old version or the new one. Main thread only.
class UpdateManager {
public:
    using Digest = std::function<std::string(const std::string& path)>; // MD5 of a file, on any thread
    // `storage` is a folder in the writable directory; without one nothing can be updated.
    UpdateManager(std::string packagedManifest, std::string storage, Digest digest);
    virtual ~UpdateManager();
    UpdateManager(const UpdateManager&) = delete;

    Signal<const SUpdateEvent&> told;

    virtual void initManifests(); // before the first file of the storage is read
    // Gives up the version when one of its files is damaged; the sound ones stay at hand.
    void checkInstalled();
    virtual void update();           // one step after the other, as far as it goes
    virtual void startUpdate_next(); // fetches what has changed
    void downloadFailedAssets();
    const SManifest* getLocalManifest() const { return m_local ? &*m_local : nullptr; }
    const SManifest* getRemoteManifest() const { return m_remote ? &*m_remote : nullptr; }

protected:
    enum class State {
        Unchecked,
        BeforeVersion,
        DownloadingVersion,
        VersionKnown,
        BeforeManifest,
        DownloadingManifest,
        ManifestLoaded,
        NeedsUpdate,
        Updating,
        UpToDate,
        Failed,
    };
    virtual std::string getRemoteVersion() const = 0;
    virtual std::string getRemoteManifestUrl() const = 0;
    virtual std::string getEdition() const { return {}; } // each has a manifest of its own in the storage
    virtual void compareVersion();
    virtual void downloadManifest();
    virtual void startUpdate() { startUpdate_next(); } // may ask the player first
    virtual void updateSucceed();
    virtual void onError(const Download& download, const std::string& why);
    virtual void onProgress(const Download& download, int64_t bytes);
    virtual void onSuccess(const Download& download);

    virtual bool isWanted(const std::string& /*key*/) const { return true; }
    virtual bool isInstalled(const std::string& /*key*/, const SManifest::Asset&) const { return false; }
    // These assets are about to take their places, and will, even if it is interrupted: it then comes again for the rest.
    virtual void onInstalling(const SManifest&, const std::vector<std::string>& /*keys*/) {}
    virtual int64_t getFreeSpace() const { return -1; } // bytes; negative: unknown

    void tell(SUpdateEvent event) const { told(event); }
    const std::string m_storage;
    State m_state = State::Unchecked;

private:
    std::string manifestFile(const char* stage = "") const;
    void onManifest();
    void fetch(const std::string& key);
    void onIdle();
    std::string stagedFile(const SManifest::Asset& asset) const;
    std::string discardedFolder() const;
    void discardDownloads();
    bool finishInterrupted();
    bool install(const std::string& ready, const std::string& target);
    float percent() const;
    void setFetched(const std::string& key, int64_t bytes);

    const std::string m_packagedManifest;
    const Digest m_digest;
    std::optional<SManifest> m_local, m_remote;
    std::map<std::string, int64_t> m_fetched; // bytes by the keys of this update
    int64_t m_totalBytes = 0, m_fetchedBytes = 0;
    std::set<std::string> m_waiting, m_failed;
    std::vector<Connection> m_heard;
    Downloader m_downloader;
};

// Unpacks a zip archive. Answers what is wrong with it; empty: nothing. An entry that would leave the directory is
// wrong, as is a content that no resources shrink so far from. A wrong archive leaves nothing behind.
std::string unpackArchive(const std::string& archive, const std::string& directory);

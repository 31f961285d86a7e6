#pragma once
#include "Engine/Core/Single.h"
#include "Engine/Net/Downloader.h"

#include <map>
#include <string>
#include <vector>

struct DownloaderRes {
    std::string srcUrl, storagePath; // where it comes from; its place in the folder of these downloads
    std::string customId;            // its key; one download of a key at a time
    int type = 1;                    // 0: a picture
    std::string md5 = {};            // of what must come; empty: unknown
};

// Fetches single files that the game misses, and those that a manifest lists and the game has in another version. Pictures
// are reported when they have come. All lie in a folder of their own, so that no manifest replaces what the game has
// written: settings, databases, updates.
class AssetDownloader final : public Single<AssetDownloader> {
public:
    static constexpr auto folder = "single/";                                  // in the writable directory
    using Completed = std::function<void(const std::string& key, int status)>; // status 0: it is there

    AssetDownloader();
    void init(); // the downloads are found first from now on
    void bindCallback(Completed function) { m_completed = std::move(function); }
    void setThreadMaxCount(int count) { m_downloader.setThreadMaxCount(count); }
    void checkOutVersion();
    void requestDownload(const std::string& key);
    void doDownload(const DownloaderRes& job);
    static int getResourceType(const std::string& name);

private:
    // What a manifest asks for; found out on the transfer's thread.
    struct Missing {
        std::string baseUrl;
        std::vector<DownloaderRes> jobs;
    };
    static std::string loadManifest(const std::string& path, Missing& missing);
    void onSuccess(const Download& download);
    std::map<std::string, DownloaderRes> m_pending; // by key
    std::shared_ptr<Missing> m_missing = std::make_shared<Missing>();
    std::string m_baseUrl; // of files that are asked for by name
    Completed m_completed;
    std::vector<Connection> m_heard;
    Downloader m_downloader;
};

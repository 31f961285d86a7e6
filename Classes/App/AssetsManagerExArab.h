#pragma once
#include "Engine/Net/UpdateManager.h"

// Updates the files of the language's edition to the version that the server has announced, after the player agreed.
class AssetsManagerExArab final : public UpdateManager {
public:
    explicit AssetsManagerExArab(const std::string& localManifest);
    Signal<int64_t> offered; // the pack's size in bytes; startUpdate_next goes on

    void initManifests() override;
    void startUpdate_next() override;

private:
    std::string getRemoteVersion() const override;
    std::string getRemoteManifestUrl() const override;
    std::string getEdition() const override { return m_edition; }
    void startUpdate() override;
    bool isWanted(const std::string& key) const override;
    bool isInstalled(const std::string& key, const SManifest::Asset& asset) const override;
    void onInstalling(const SManifest& manifest, const std::vector<std::string>& keys) override;
    int64_t getFreeSpace() const override;

    // What was downloaded, so that the editions share the files that belong to both.
    void loadHistoryJson();
    void saveToFile() const;
    std::map<std::string, std::string> m_history; // digests by key
    const std::string m_edition;
};

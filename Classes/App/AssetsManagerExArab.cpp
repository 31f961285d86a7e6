/*
 * Fills in what UpdateManager leaves to its subclass: where the version and manifest come from,
 * which keys the edition wants, what counts as installed and how much space is free. startUpdate
 * only offers the size, and the work goes on when startUpdate_next is called. isInstalled relies
 * on a history of digests, which onInstalling extends and history.json keeps between runs.
 */
#include "App/AssetsManagerExArab.h"

#include "App/DeviceID.h"
#include "App/Digest.h"
#include "App/UtilArSetting.h"
#include "Base/LookUp.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Json.h"

AssetsManagerExArab::AssetsManagerExArab(const std::string& localManifest)
    : UpdateManager(localManifest, UtilArSetting::singleton().getStoragePath(), &MD5File),
      m_edition(UtilArSetting::getLanguageSuffix())
{
}

void AssetsManagerExArab::initManifests()
{
    loadHistoryJson();
    UpdateManager::initManifests();
    // Each load clears the map first, so afterwards it holds exactly what the file on disk says.
    loadHistoryJson(); // the downloads may have been given up
    UtilArSetting::singleton().addLanguageSearchPaths();
}

std::string AssetsManagerExArab::getRemoteVersion() const
{
    return UtilArSetting::singleton().getRemoteVersion();
}

std::string AssetsManagerExArab::getRemoteManifestUrl() const
{
    return UtilArSetting::singleton().getManifest();
}

void AssetsManagerExArab::startUpdate()
{
    int64_t bytes = 0;
    for (const auto& [key, asset] : getRemoteManifest()->assets)
        bytes += asset.size;
    offered(bytes);
}

void AssetsManagerExArab::startUpdate_next()
{
    std::vector<std::string> outdated;
    UtilArSetting::singleton().getOldDirectory(outdated);
    // The old folders go before the base class continues, so the space they took is free by then.
    for (const auto& folder : outdated)
        Files::singleton().removeDirectory(folder);
    UpdateManager::startUpdate_next();
}

bool AssetsManagerExArab::isWanted(const std::string& key) const
{
    static const std::string kEditionFolder = "dl_resource_";
    // A key without the folder belongs to every edition. If m_edition were "xx",
    // "dl_resource_xx/a" would be wanted and "dl_resource_yy/a" not.
    return key.find(kEditionFolder) == key.npos || key.find(kEditionFolder + m_edition) != key.npos;
}

int64_t AssetsManagerExArab::getFreeSpace() const
{
    return DeviceHelper::getFreeSpace();
}

// History

bool AssetsManagerExArab::isInstalled(const std::string& key, const SManifest::Asset& asset) const
{
    const auto* digest = lookUp(m_history, key);
    if (!digest || *digest != asset.md5) return false;
    return asset.compressed ||
        Files::singleton().exists(m_storage + asset.path); // an archive is gone once it is unpacked
}

void AssetsManagerExArab::onInstalling(const SManifest& manifest, const std::vector<std::string>& keys)
{
    // Each key must be in the manifest, as at() throws otherwise.
    for (const auto& key : keys)
        m_history[key] = manifest.assets.at(key).md5;
    if (!keys.empty()) saveToFile();
}

void AssetsManagerExArab::loadHistoryJson()
{
    m_history.clear();
    const Json::Value root = parseJson(Files::singleton().readText(m_storage + "history.json"));
    // A missing or damaged history leaves the map empty, so isInstalled then answers false for
    // every asset.
    if (!root.isObject()) return;
    for (const auto& key : root.getMemberNames())
        if (root[key].isString()) m_history[key] = root[key].asString();
}

void AssetsManagerExArab::saveToFile() const
{
    Json::Value root(Json::objectValue);
    for (const auto& [key, digest] : m_history)
        root[key] = digest;
    Files::singleton().write(m_storage + "history.json", writeJson(root) + "\n");
}

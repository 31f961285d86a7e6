/*
 * Wraps a manager that is rebuilt for each check and condenses its event codes into the few
 * signals the login listens to. reset creates the manager, connects its signals to this object and
 * loads its manifests; checkUpdate then starts the update through a short timer. The manager's
 * events come back to onEvent, where m_isUpdating, set by the first progress event, decides
 * whether the end is told as updated or nothingUpdated.
 */
#include "App/AssetsDownloaderArab.h"

#include "App/AssetsManagerExArab.h"
#include "Engine/Core/KeyValueStore.h"

#include <algorithm>

AssetsDownloaderArab::AssetsDownloaderArab() = default;
AssetsDownloaderArab::~AssetsDownloaderArab() = default;

// A damaged file may keep the game from ever reaching the login, where it would be replaced.
static constexpr char kStartingKey[] = "START_WITHOUT_LOGIN";

void AssetsDownloaderArab::init()
{
    reset();
    auto& store = KeyValueStore::singleton();
    // The key is removed only in checkUpdate, so finding it set means that the last start never
    // got that far.
    if (store.getBool(kStartingKey)) m_manager->checkInstalled();
    store.setBool(kStartingKey, true);
    // Saved at once, since a start that breaks off later must still leave the key behind.
    store.saveNow();
}

void AssetsDownloaderArab::reset()
{
    m_start.reset();
    m_isUpdating = false;
    m_manager = std::make_unique<AssetsManagerExArab>("mydownload/project.manifest");
    m_told.clear();
    m_told.push_back(m_manager->told.connect([this](const SUpdateEvent& event) { onEvent(event); }));
    m_told.push_back(m_manager->offered.connect([this](int64_t bytes) { offered(bytes); }));
    m_manager->initManifests();
}

std::string AssetsDownloaderArab::getLocalVersion() const
{
    const auto* manifest = m_manager->getLocalManifest();
    return manifest ? manifest->version : "";
}

void AssetsDownloaderArab::checkUpdate()
{
    KeyValueStore::singleton().remove(kStartingKey);
    reset(); // since the last time the language may have changed, and what the server announces
    if (!m_manager->getLocalManifest()) return onLoadEnd();
    m_start = DelayCaller::create([this] { m_manager->update(); });
    m_start->start(100);
}

void AssetsDownloaderArab::startUpdate()
{
    m_manager->startUpdate_next();
}

void AssetsDownloaderArab::retryUpdate()
{
    m_manager->downloadFailedAssets();
}

void AssetsDownloaderArab::onLoadEnd()
{
    m_isUpdating ? updated() : nothingUpdated();
}

void AssetsDownloaderArab::onEvent(const SUpdateEvent& event)
{
    constexpr int kAttempts = 5;
    switch (event.code) {
    case SUpdateEvent::NoLocalManifest:
    case SUpdateEvent::ManifestNotDownloaded:
    case SUpdateEvent::ManifestNotParsed:
    case SUpdateEvent::AlreadyUpToDate:
    case SUpdateEvent::Finished:
    case SUpdateEvent::NoSpace: return onLoadEnd();
    case SUpdateEvent::Progress:
        if (!std::exchange(m_isUpdating, true)) began();
        // Maps 0..100 to 14..100: 50 percent shows as 43 + 14 = 57.
        return progressed(std::min(100.f, event.percent * 0.86f + 14)); // the login has filled the rest
    case SUpdateEvent::Failed:
        // Four failures are retried silently; the fifth is told and clears the count, so
        // retryUpdate gets a new series.
        if (++m_failures < kAttempts) return m_manager->downloadFailedAssets();
        m_failures = 0;
        return failed();
    case SUpdateEvent::NewVersionFound:
    case SUpdateEvent::FileUpdated:
    case SUpdateEvent::FileFailed:
    case SUpdateEvent::NotUnpacked: return;
    }
}

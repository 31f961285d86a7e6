#pragma once
#include "Engine/Core/Signal.h"
#include "Engine/Core/Single.h"

#include <cstdint>
#include <memory>
#include <string>

class AssetsManagerExArab;

// Brings the game's files up to date before the login goes on. The game logic asks once per login, after it has read the
// server's configuration; exactly one of `nothingUpdated`, `updated` and `failed` answers.
class AssetsDownloaderArab final : public Single<AssetsDownloaderArab> {
public:
    Signal<> nothingUpdated;  // the login goes on
    Signal<> updated;         // the game starts anew, with its tables
    Signal<> failed;          // the player may retry (retryUpdate) or leave
    Signal<int64_t> offered;  // the pack's size in bytes; the player agrees (startUpdate) or leaves
    Signal<> began;           // the first file comes
    Signal<float> progressed; // percent for the login screen's bar

    AssetsDownloaderArab();
    ~AssetsDownloaderArab();
    void checkUpdate();
    void startUpdate();
    void retryUpdate();
    void reset(); // by start-up and each reload; listeners stay
    const std::string& getLocalVersion() const { return m_localVersion; } // empty: unknown

private:
    std::unique_ptr<AssetsManagerExArab> m_manager;
    std::string m_localVersion;
    bool m_isUpdating = false;
    int m_failures = 0; // kept across checks
};

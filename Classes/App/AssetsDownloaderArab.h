#pragma once
#include "Base/SSTimer.h"
#include "Engine/Core/Signal.h"

#include <memory>
#include <string>

class AssetsManagerExArab;
struct SUpdateEvent;

// Brings the game's files up to date before the login goes on. The game logic asks once per login, after it has read the
// server's configuration; `nothingUpdated`, `updated` or `failed` answers. Start-up makes it before it reads the first
// file that may have been updated: an interrupted update is finished then.
class AssetsDownloaderArab final : public Single<AssetsDownloaderArab> {
public:
    Signal<> nothingUpdated;  // the login goes on
    Signal<> updated;         // the game starts anew, with its tables
    Signal<> failed;          // the player may retry (retryUpdate) or leave
    Signal<int64_t> offered;  // the pack's size in bytes; the player agrees (startUpdate) or leaves
    Signal<> began;           // files come
    Signal<float> progressed; // percent for the login screen's bar

    AssetsDownloaderArab();
    ~AssetsDownloaderArab();
    void init(); // at the start
    void checkUpdate();
    void startUpdate();
    void retryUpdate();
    void reset();                        // gives up what is under way; listeners stay
    std::string getLocalVersion() const; // empty: unknown

private:
    void onEvent(const SUpdateEvent& event);
    void onLoadEnd();
    std::unique_ptr<AssetsManagerExArab> m_manager;
    std::vector<Connection> m_told;
    DelayCallerPtr m_start;
    bool m_isUpdating = false;
    int m_failures = 0; // kept across checks
};

#pragma once
#include "Logic/Manager.h"

// Keeps the connection to the game server alive and the server's time right, and notices when the connection is dead:
// then the game logic logs in again.
class CKeepLive final : public Manager<CKeepLive>, public ISSTimerListener, public IMessageListener {
public:
    void init();
    void OnGameReloaded() override { resetNet(); }
    void resetNet() { m_awaitsEcho = false; }
    void onMsg(uint16_t id);              // each received message
    int64_t getLastServerMsgTime() const; // seconds since the server said something of its own
    enum class When { Due, Soon };        // Soon: the device may have slept
    void requestServerTime(When when);

    int onTimeUp(uint64_t lateMs) override;
    void onConnectClose() override;

private:
    void testNet();
    void keepLive();
    void onEcho(const struct CMSG_KEEP_LIVE_TEST& m);
    void onServerTime(const struct CMSG_SYN_SERVER_TIME& m);

    // None of this is the player's, so a reload keeps it.
    bool m_awaitsEcho = false;
    int64_t m_keepLiveMs = 0, m_timeRequestMs = 0; // of the last ones
    int64_t m_lastServerSec = 0;
    int64_t m_timeIntervalMs = 450'000;
    int m_timeAnswers = 0;
};

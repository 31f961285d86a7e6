#pragma once
#include "Logic/Manager.h"

// The player's family. As yet it knows the time zone by which their day runs.
class WifeDataManager final : public Manager<WifeDataManager> {
public:
    Signal<> offsetTimeSet; // the server has taken the device's time zone over

    void init();
    void OnGameReloaded() override { m_state = {}; }

    void requestWifeOffsetTime(int8_t hoursEast) const;
    bool getPlayGameLock() const { return m_state.isLocked; } // until the next day begins for them

private:
    void onWifeInfo(const struct CMSG_SYNC_WIFE_INFO& m);
    void onOffsetTime(const struct CMSG_WIFE_CLIENT_OFFSET_TIME_RETURN& m);
    void onSchedule(const struct CMSG_WIFE_REFRESH_SCHEDULE_RETURN& m);

    struct State {
        bool isLocked = false;
    } m_state;
};

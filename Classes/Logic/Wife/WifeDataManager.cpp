#include "Logic/Wife/WifeDataManager.h"

#include "Protocol/WifeMsg.h"

void WifeDataManager::init()
{
    using Self = WifeDataManager;
    receive(&Self::onWifeInfo, &Self::onOffsetTime, &Self::onSchedule);
}

void WifeDataManager::requestWifeOffsetTime(int8_t hoursEast) const
{
    send(CMSG_WIFE_CLIENT_OFFSET_TIME_REQUEST{.timeZone = hoursEast});
}

void WifeDataManager::onWifeInfo(const CMSG_SYNC_WIFE_INFO& m)
{
    m_state.isLocked = m.playGameLock;
}

void WifeDataManager::onOffsetTime(const CMSG_WIFE_CLIENT_OFFSET_TIME_RETURN& m)
{
    m_state.isLocked = m.playGameLock;
    offsetTimeSet();
}

void WifeDataManager::onSchedule(const CMSG_WIFE_REFRESH_SCHEDULE_RETURN& m)
{
    m_state.isLocked = m.playGameLock;
}

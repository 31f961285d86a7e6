#include "Logic/CMarqueeManager.h"

#include "Base/SSTimer.h"
#include "Config/Client.h"
#include "Logic/CGameLogic.h"

void CMarqueeManager::pushNotice(const SNotice& notice)
{
    const int64_t sinceClosed = SSTimer::getServerTime() - *m_closedSec;
    const bool isQuiet = *m_closedSec && sinceClosed >= 0 &&
        sinceClosed < CClientGlobalConfig::singleton().MarqueeUIHideTime.time;
    if (notice.scrolls && !isQuiet && !CGameLogic::singleton().isInTutorial()) scrolled(notice);
    if (notice.isChat) saidToWorld(notice.text);
}

void CMarqueeManager::closeMarqueeUI()
{
    *m_closedSec = SSTimer::getServerTime();
}

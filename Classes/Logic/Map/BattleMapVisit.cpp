#include "Logic/Map/BattleMapVisit.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/CUserManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Map/CWatchTowerManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerUser.h"

void BattleMapVisit::init()
{
    receive(&BattleMapVisit::onOwnerCastle);
    listen(CUserManager::singleton().battleMapEntered, [this](int, bool isNew) {
        m_state = {.isOnTheWay = isNew}; // else he has logged in there
        if (isNew) CWatchTowerManager::singleton().forgetMarches();
    });
    listen(CUserManager::singleton().battleMapLeft, [this](int) {
        const bool isAsked = m_state.wantsHome;
        m_state = {.isOnTheWay = true};
        HeroQueueDataManager::singleton().setAllHeroReturn();
        KingdomMap::singleton().onQuickLogin(); // no march comes home from there
        CWatchTowerManager::singleton().forgetMarches();
        if (!isAsked) thrownOut();
    });
}

bool BattleMapVisit::isOn(Map map)
{
    return GetMainPlayer()->getValue(kAttrMap) == map;
}

BattleMapVisit::Map BattleMapVisit::getLookedAt()
{
    return Map(KingdomMap::singleton().getCurrentServer() / KingdomMap::kServersPerMap);
}

void BattleMapVisit::onOwnerCastle(const CMSG_NOTIFY_OWNER_CASTLE&)
{
    if (std::exchange(m_state.isOnTheWay, false)) castleMoved();
}

MADE_HERE(BattleMapVisit);

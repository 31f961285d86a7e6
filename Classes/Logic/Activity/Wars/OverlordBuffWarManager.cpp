#include "Logic/Activity/Wars/OverlordBuffWarManager.h"

#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/Wars/COverlordActivityManager.h"
#include "Logic/PlayerUser.h"

LeagueWar& OverlordBuffWarManager::getInstance(int kind)
{
    if (kind == Plain) return COverlordActivityManager::singleton();
    return singleton();
}

LeagueWar& OverlordBuffWarManager::getBattleInstance()
{
    return getInstance(COverlordActivityManager::singleton().IsNowJoinBattlingStage() ? Plain : WithBuff);
}

int OverlordBuffWarManager::getTypeOnMap()
{
    const LeagueWar& war = getBattleInstance();
    return war.IsInBattleScene() ? war.getBuffWarType() : 0;
}

static std::string guideKey()
{
    return "isFinishOverlordBuffWarGuide-" + std::to_string(GetMainPlayer()->getQoxID());
}

bool OverlordBuffWarManager::isShowGuide()
{
    return !KeyValueStore::singleton().getBool(guideKey().c_str(), false);
}

void OverlordBuffWarManager::finishGuide()
{
    KeyValueStore::singleton().setBool(guideKey().c_str(), true);
}

MADE_HERE(OverlordBuffWarManager);

// The ways of tasks to the kingdom map.
#include "Config/Dominion.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerUser.h"
#include "Logic/Task/TaskCount.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapWays.h"
#include "UI/March/MapSearchUI.h"
#include "UI/Task/TaskRoute.h"

static constexpr int kDominion = 8;

static bool goHome() // on the map, unless he looks at his kingdom already
{
    const KingdomMap& map = KingdomMap::singleton();
    const bool isThere = KingdomMapView::singleton().isOpen() && MapRules::isAtHome();
    return isThere ? goToMap() : goToPlace({0, map.getSelfPos()});
}

static bool goToTargetMap(const TaskTarget& target)
{
    if (KingdomMap::singleton().getSelfMapType()) // the nearest dominion would be one of the war's
        return CSystemTip::showTid("lord_war_event_msg_1"), false;
    const DominionInfo* dominion = target.skipValue == kDominion
        ? CDominionConfig::singleton().getConfig(MapRules::findNearestDominion(target.emptyIndex, true))
        : nullptr;
    if (!(dominion ? goToPlace(placeOf(*dominion)) : goHome())) return false;
    if (target.skipValue <= 0 || target.skipValue >= kDominion) return true;
    const bool hasLevel = target.type == kTaskMonsters || target.type == kTaskGather;
    if (auto* search = showUniqueDialog<MapSearchUI>()) {
        search->onClickItem(target.skipValue, hasLevel ? target.subType : 0);
        if (!target.isGuided) search->showHandEffect();
    }
    return true;
}

static const TaskRoute s_map(4, goToTargetMap);

// The ways of tasks to the kingdom map.
#include "Config/Dominion.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerUser.h"
#include "Logic/Task/PlotTaskManager.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/March/MapSearchUI.h"
#include "UI/Task/TaskRoute.h"

static constexpr int kMapFunction = 1, kDominion = 8;

static const DominionInfo* findNearestDominion(int level) // 0: any
{
    const KingdomMap& map = KingdomMap::singleton();
    const DominionInfo* nearest = nullptr;
    const auto distance = [&](const DominionInfo& each) {
        return map.distanceFromMyCastle({float(each.x), float(each.y)});
    };
    for (const auto& [id, dominion] : CDominionConfig::singleton().getAllConfig(0))
        if ((!level || dominion.Lv == level) && (!nearest || distance(dominion) < distance(*nearest)))
            nearest = &dominion;
    return nearest;
}

static bool goToMap(const TaskTarget& target)
{
    const auto& plot = PlotTaskManager::singleton();
    if (!plot.isMainUIFunctionUnlock(kMapFunction)) return plot.tellHowToUnlock(kMapFunction), false;
    if (GetMainPlayer()->getValue(kAttrMap)) {
        CSystemTip::showTid("lord_war_event_msg_1");
        return false;
    }
    const Vec2 home = KingdomMap::singleton().getSelfPos();
    const DominionInfo* dominion =
        target.skipValue == kDominion ? findNearestDominion(target.emptyIndex) : nullptr;
    raise(
        "MAP_FOCUS",
        dominion ? std::pair(dominion->x, dominion->y) : std::pair(int(home.x), int(home.y)));
    if (target.skipValue <= 0 || target.skipValue >= kDominion) return true;
    enum { kGather = 16, kBeatMonster = 57 };
    const bool hasLevel = target.type == kBeatMonster || target.type == kGather;
    if (auto* search = showUniqueDialog<MapSearchUI>()) {
        search->onClickItem(target.skipValue, hasLevel ? target.subType : 0);
        search->showHandEffect();
    }
    return true;
}

static const TaskRoute s_map(4, goToMap);

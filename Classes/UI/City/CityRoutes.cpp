// The ways of tasks into the city.
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/COpenAreaManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Task/TaskCount.h"
#include "UI/Building/CNewBuildingDetail.h"
#include "UI/City/CNewMainCityUI.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Task/TaskRoute.h"

static bool showPlace(int position) // it can be tapped there
{
    auto* city = goToCity();
    if (city) city->showPlace(position);
    return city;
}

static bool offer(int kind, int plot)
{
    if (!showPlace(plot)) return false;
    // The answer would turn "Build" into "Upgrade".
    if (!buildings().isBeingOrdered(plot)) CNewBuildingDetail::open({plot, kind});
    return true;
}

static bool goToBest(const TaskTarget& target) // or to where it may stand
{
    const int best = buildings().getHighestLvlBuidingIndex(target.skipValue);
    const int plot = buildings().getEmtpyIndexByBuildingType(target.skipValue);
    if (best < 0 && plot > 0 && CBuildingAreaConfig::singleton().getBuildVec(plot)->size() > 1)
        return offer(target.skipValue, plot); // a tap there begins with another kind
    const int position = best >= 0 ? best : plot >= 0 ? plot : target.emptyIndex;
    if (position > 0 && !COpenAreaManager::singleton().isPositionOpened(position))
        return showPlace(target.emptyIndex > 0 ? target.emptyIndex : position);
    if (position > 0) return goToBuilding(position);
    CSystemTip::showTid("maincity_not_built");
    return false;
}

// Soldiers are trained where nobody is trained yet. Without a wish, those who wait to be collected come first.
static bool goToBarracks(const TaskTarget& target)
{
    const auto& soldiers = LogicNewSoldier::singleton();
    const auto find = [](auto isWanted) {
        for (int kind = kBarracks; kind < kBarracks + 4; ++kind) {
            const int position = buildings().getHighestLvlBuidingIndex(kind);
            if (position >= 0 && isWanted(LogicNewSoldier::getSoldierTypeByBuildingType(kind)))
                return position;
        }
        return -1;
    };
    const int full = target.skipValue ? -1 : find([&](int type) { return soldiers.isCanClaim(type); });
    if (full >= 0) return showPlace(full);
    const int free = find([&](int type) { return !soldiers.getProduceInfo(type); });
    if (free >= 0) return goToBuilding(free);
    const int busy = buildings().getHighestLvlBuidingIndex(kBarracks);
    if (busy >= 0) return showPlace(busy);
    return goToBest({.skipValue = kBarracks, .emptyIndex = target.emptyIndex}); // where they may stand
}

// Of fields that are to be picked: the best one may be empty, or grow just now.
static bool goToFullest(const TaskTarget& target)
{
    int fullest = -1;
    double most = 0;
    for (const auto& [position, field] : buildings().getAllBuildings())
        if (field.getBuildTpye() == target.skipValue && !field.isBusy() && field.getStorage() > most)
            fullest = position, most = field.getStorage();
    return fullest >= 0 ? goToBuilding(fullest) : goToBest(target);
}

static bool goToBuildingOf(const TaskTarget& target)
{
    switch (target.type) {
    case kTaskTraining: return goToBarracks(target);
    case kTaskBuildings:
    case kTaskBuildingLevel: return goToBest(target);
    default: return goToFullest(target);
    }
}

static bool goToFreePlot(const TaskTarget& target) // and offers the building there
{
    const int plot = buildings().getEmtpyIndexByBuildingType(target.skipValue);
    const bool hasClosedLand =
        target.emptyIndex > 0 && !COpenAreaManager::singleton().isPositionOpened(target.emptyIndex);
    if (plot < 0 && hasClosedLand) return showPlace(target.emptyIndex); // there is room for more of them
    if (plot < 0 || target.type == kTaskHold) return goToBest(target);  // it stands already
    return offer(target.skipValue, plot);
}

static const TaskRoute s_routes[] = {{2, goToBuildingOf}, {5, goToFreePlot}};

// The ways of tasks into the city.
#include "Logic/City/CBuildingDataManager.h"
#include "UI/Building/CNewBuildingDetail.h"
#include "UI/City/CNewMainCityUI.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Task/TaskRoute.h"

static bool goToBest(const TaskTarget& target)
{
    const int position = CBuildingDataManager::singleton().getHighestLvlBuidingIndex(target.skipValue);
    if (position < 0) return false;
    goToBuilding(position);
    return true;
}

static bool goToFreePlot(const TaskTarget& target) // and offers the building there
{
    const auto& buildings = CBuildingDataManager::singleton();
    const NewCityMapUI* city = NewCityMapUI::_getDialog();
    if (!city || !city->getMainCityUI()) return false;
    for (int position = 1; position <= buildings.kLastPosition; ++position) {
        const auto kinds = buildings.getBuildable(position);
        if (std::ranges::find(kinds, target.skipValue) == kinds.end()) continue;
        UIManager::singleton().closeAllAutoCloseDialog();
        city->getMainCityUI()->moveScrollViewToBuidling(position, 0.3f);
        CNewBuildingDetail::open({position, target.skipValue});
        return true;
    }
    return goToBest(target); // all plots are taken
}

static const TaskRoute s_routes[] = {{2, goToBest}, {5, goToFreePlot}};

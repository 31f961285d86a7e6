#include "UI/Building/SpeedUpQueue.h"

#include "Base/LookUp.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Science/CScienceManager.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/Growth/JobView.h"

static std::map<int, SpeedUpQueue>& speedUps()
{
    static std::map<int, SpeedUpQueue> all;
    return all;
}

SpeedUpRow::SpeedUpRow(int kind, SpeedUpQueue queue)
{
    speedUps()[kind] = queue;
}

const SpeedUpQueue* findSpeedUpQueue(int kind)
{
    return lookUp(speedUps(), kind);
}

int64_t SpeedUpQueue::secondsToPay(int place) const
{
    const int64_t free = finishFree ? GetMainPlayer()->getBuildingFreeTime() : 0;
    return std::max<int64_t>(0, job(place).secondsLeft() - free);
}

int64_t SpeedUpQueue::gold(int place) const
{
    return GetMainPlayer()->getResourceAndTimeCost(std::vector<NumberValue64>{{100, secondsToPay(place)}});
}

void SpeedUpQueue::askToPay(int place) const
{
    const int64_t leftSec = job(place).secondsLeft();
    askToFinishForGold(
        [this, place] { return gold(place); }, [this, place] { return job(place); },
        [this, place] { payGold(place); }, leftSec - secondsToPay(place));
}

static const SpeedUpRow s_building(
    SpeedUpTarget::Building,
    {[](int place) {
         const CMainCityBuilding* building = buildings().getBuilding(place);
         return building && building->isBusy() ? building->job() : RunningJob();
     },
     [](int place, int item, int count) { buildings().sendItemBuildSpeedUp(place, item, count); },
     [](int place) { buildings().request(BuildingOperation::SpeedUpForGold, place); },
     [](int place) { buildings().sendFinfishNow(place); }});

static const SpeedUpRow s_research(
    SpeedUpTarget::Research,
    {[](int) { return sciences().isResearchScienceNow() ? sciences().job() : RunningJob(); },
     [](int, int item, int count) { sciences().sendItemSpeedUp(item, count); },
     [](int) { sciences().sendGoldSpeedUp(); }, [](int) { sciences().sendGoldSpeedUp(); }});

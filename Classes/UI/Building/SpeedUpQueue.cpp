#include "UI/Building/SpeedUpQueue.h"

#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Soldier/CTrapManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/City/COpeatorBuilding.h"

static CBuildingDataManager& buildings()
{
    return CBuildingDataManager::singleton();
}

static CScienceManager& science()
{
    return CScienceManager::singleton();
}

static LogicNewSoldier& soldiers()
{
    return LogicNewSoldier::singleton();
}

static int soldierTypeAt(int place) // of the building that trains there
{
    const CMainCityBuilding* building = buildings().getBuilding(place);
    return building ? LogicNewSoldier::getSoldierTypeByBuildingType(building->getBuildTpye()) : 0;
}

static std::string trainedSoldier(int place)
{
    const SoldierTraining* training = soldiers().getProduceInfo(soldierTypeAt(place));
    const auto* soldier = training ? LogicNewSoldier::getSoldierConfigById(training->soldierId) : nullptr;
    return soldier ? tr(soldier->Name) : "";
}

const SpeedUpQueue* findSpeedUpQueue(int kind)
{
    static const std::map<int, SpeedUpQueue> s_queues = {
        {SpeedUpTarget::Building,
         {[](int place) {
              const CMainCityBuilding* building = buildings().getBuilding(place);
              return building && building->isBusy() ? building->job() : RunningJob();
          },
          [](int place, int item, int count) { buildings().sendItemBuildSpeedUp(place, item, count); },
          [](int place) { buildings().request(BuildingOperation::SpeedUpForGold, place); },
          [](int place) { buildings().sendFinfishNow(place); }}},
        {SpeedUpTarget::Training,
         {[](int place) { return soldiers().trainingJob(soldierTypeAt(place)); },
          [](int place, int item, int count) {
              if (const SoldierTraining* training = soldiers().getProduceInfo(soldierTypeAt(place)))
                  soldiers().requestSoldierItemSpeedProduce(training->soldierId, item, count);
          },
          [](int place) { soldiers().requestSoldierGoldSpeedProduce(soldierTypeAt(place)); }, nullptr,
          trainedSoldier}},
        {SpeedUpTarget::Healing,
         {[](int) { return soldiers().cureJob(); },
          [](int, int item, int count) { soldiers().requestSoldierItemSpeedCure(item, count); }}},
        {SpeedUpTarget::Research,
         {[](int) { return science().isResearchScienceNow() ? science().job() : RunningJob(); },
          [](int, int item, int count) { science().sendItemSpeedUp(item, count); },
          [](int) { science().sendGoldSpeedUp(); }, [](int) { science().sendGoldSpeedUp(); }}},
        {SpeedUpTarget::Traps,
         {[](int) { return CTrapManager::singleton().job(); },
          [](int, int item, int count) { CTrapManager::singleton().sendItemSpeedUp(item, count); }}},
    };
    return lookUp(s_queues, kind);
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

// What tasks and tutorials ask about the city.
#include "Config/Global.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CBuildingFortressManager.h"
#include "Logic/City/CWorkerManger.h"
#include "Logic/Task/TaskCount.h"
#include "Logic/Tutorial/CTutorialManager.h"

static int64_t countBuildings(int kind) // those that stand
{
    // Buildings that are being upgraded or removed still count; only the first construction keeps
    // one out.
    return std::ranges::count_if(buildings().getAllBuildings(), [&](const auto& each) {
        return each.second.getBuildTpye() == kind && each.second.getNowStatus() != kConstructing;
    });
}

static void followCity(TaskCounts& counts)
{
    counts.follow(buildings().cityChanged);
    counts.follow(buildings().buildingChanged);
}

static const TaskCount s_counts[] = {
    {kTaskBuildings, countBuildings, followCity},
    {kTaskBuildingLevel, [](int kind) { return int64_t(buildings().getHighestLvl(kind)); }, followCity,
     TaskCount::Shown::YesOrNo},
    {kTaskHold,
     [](int, int) {
         return CBuildingFortressManager::singleton().getHaveFortressBuildingNum(kFirstHold) > 0;
     },
     followCity},
    {kTaskHarvest,
     [](int resource) { // an hour's harvest of the holds, of food to silver
         constexpr int kFood = 3, kSilver = 6;
         const bool isHarvested = resource >= kFood && resource <= kSilver;
         // Resources 3 to 6 map to four consecutive holds: 3 gives kFirstHold, 5 gives kFirstHold
         // + 2. Other numbers count as 0.
         return isHarvested
             ? CBuildingFortressManager::singleton().getOneHourResCount(kFirstHold + resource - kFood)
             : 0;
     },
     [](TaskCounts& counts) { counts.follow(CBuildingFortressManager::singleton().changed); }},
};

// Projection for std::ranges::count, which walks the map's pairs and needs just the kind to
// compare.
static int kindOf(const std::pair<const int, CMainCityBuilding>& building)
{
    return building.second.getBuildTpye();
}

// Shared by the conditions and the events below, so that a tap and the question about it use the
// same name.
static const char *const kMapTapped = "ClickMainUIMapButton", *const kLeagueTapped = "ClickMainUIUnionButton";

static const ScriptCondition s_conditions[] = {
    // Once it was tapped, they hold for every tutorial.
    {"FirstClickMap", [](auto&) { return CTutorialManager::singleton().hasHappened(kMapTapped); }},
    {"FirstClickUnion", [](auto&) { return CTutorialManager::singleton().hasHappened(kLeagueTapped); }},
    {"BuildNum",
     [](auto& s) {
         // The two lists are paired by place: build 2,5 with num 1,3 asks for one building of kind
         // 2 and three of kind 5. Surplus entries of the longer list are ignored, and buildings
         // under construction count too.
         const auto kinds = table::numbers(s.text("build"), ','), wanted = table::numbers(s.text("num"), ',');
         for (size_t i = 0; i < std::min(kinds.size(), wanted.size()); ++i)
             if (std::ranges::count(buildings().getAllBuildings(), kinds[i], kindOf) < wanted[i])
                 return false;
         return true;
     }},
    {"HaveGoldWorker",
     [](auto&) {
         // A hire with time left is enough; whether he is at work does not matter.
         const auto* worker = CWorkerManger::singleton().getWorkerInfo(1);
         return worker && worker->getTime() > 0;
     }},
    {"LeaderSkillOpen",
     [](auto&) {
         return buildings().getHighestLvl(kCastle) >= CGlobalConfig::singleton().Leader_parameter.Castle_lv;
     }},
};

static const ScriptEvent s_areaOpened("OpenArea"), s_gathered("GatherResource"), s_mapTapped(kMapTapped),
    s_leagueTapped(kLeagueTapped);

static const ScriptAction s_actions[] = {
    {"WaitForBuildDone",
     [](auto& s) { CTutorialManager::singleton().await("BuildingStands" + std::to_string(s.number("idx"))); },
     [](auto& s) {
         const int kind = s.number("idx");
         // With check set, a first building of that kind that is not busy ends the step without
         // the awaited event.
         const auto* first = s.number("check") ? buildings().getBuildingByType(kind) : nullptr;
         if (CTutorialManager::singleton().hasCome() || (first && !first->isBusy())) return StepState::Done;
         // Without the event the step waits as long as something of that kind is being worked on,
         // kind 0 meaning any building. When nothing is busy and mayBeAnswered is false, it ends
         // rather than wait on.
         const bool isAnyBusy = std::ranges::any_of(buildings().getAllBuildings(), [kind](const auto& each) {
             return each.second.isBusy() && (!kind || each.second.getBuildTpye() == kind);
         });
         return isAnyBusy || s.mayBeAnswered() ? StepState::Waits : StepState::Done;
     }},
};

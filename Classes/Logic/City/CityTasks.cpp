// What tasks and tutorials ask about the city.
#include "Config/Global.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CBuildingFortressManager.h"
#include "Logic/City/CWorkerManger.h"
#include "Logic/Task/TaskCount.h"
#include "Logic/Tutorial/ScriptWords.h"

static CBuildingDataManager& buildings()
{
    return CBuildingDataManager::singleton();
}

static int64_t countBuildings(int kind) // those that stand
{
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
    {90,
     [](int, int) {
         return CBuildingFortressManager::singleton().getHaveFortressBuildingNum(kFirstHold) > 0;
     },
     followCity},
};

// A building that is only being built has level 0.
static int levelOf(int kind)
{
    const int level = buildings().getHighestLvl(kind);
    return level == 1 && !countBuildings(kind) ? 0 : level;
}

static bool isWorkedOn(int kind)
{
    const auto* building = buildings().getBuildingByType(kind);
    return building && building->isBusy();
}

static const ScriptCondition s_conditions[] = {
    {"BuildLV",
     [](auto& s) {
         const int level = levelOf(s.number("build")), wanted = s.number("lv");
         if (s.number("upgrading")) return level > wanted || (level == wanted && isWorkedOn(s.number("build")));
         return s.number("equal") ? level == wanted : level >= wanted;
     }},
    {"BuildNum",
     [](auto& s) {
         const auto kinds = table::numbers(s.text("build"), ','), wanted = table::numbers(s.text("num"), ',');
         for (size_t i = 0; i < std::min(kinds.size(), wanted.size()); ++i)
             if (countBuildings(kinds[i]) < wanted[i]) return false;
         return true;
     }},
    {"BuildsLevel",
     [](auto& s) {
         for (const auto& pair : table::split(s.text("build_lv"), ';'))
             if (const auto each = table::numbers(pair, ','); each.size() == 2 && levelOf(each[0]) < each[1])
                 return false;
         return true;
     }},
    {"BuildFirst",
     [](auto& s) {
         const int kind = s.number("build");
         return buildings().getHighestLvlBuidingIndex(kind) >= 0 && buildings().getHighestLvl(kind) <= 1;
     }},
    {"HaveGoldWorker",
     [](auto&) {
         const auto* worker = CWorkerManger::singleton().getWorkerInfo(1);
         return worker && worker->getTime() > 0;
     }},
    {"LeaderSkillOpen",
     [](auto&) {
         return buildings().getHighestLvl(kCastle) >= CGlobalConfig::singleton().Leader_parameter.Castle_lv;
     }},
};

static const ScriptEvent s_areaOpened("OpenArea"), s_gathered("GatherResource"),
    s_mapTapped("FirstClickMap", "ClickMainUIMapButton"),
    s_leagueTapped("FirstClickUnion", "ClickMainUIUnionButton");

static const ScriptGoal s_built("ListenForBuildDone", [](auto& s) -> const char* {
    const auto* building = buildings().getBuilding(s.number("idx"));
    return !building || building->getLevel() >= s.number("lv") ? nullptr : "Step";
});

static const ScriptAction s_actions[] = {
    {"WaitForBuildDone", nullptr,
     [](auto& s) {
         for (const auto& [position, building] : buildings().getAllBuildings())
             if (building.getBuildTpye() == s.number("idx") && building.isBusy()) return StepState::Waits;
         return StepState::Done;
     }},
};

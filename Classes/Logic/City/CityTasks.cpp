// What tasks and tutorials ask about the city.
#include "Logic/City/CBuildingDataManager.h"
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
};

static const ScriptCondition s_conditions[] = {
    {"BuildLV",
     [](auto& s) {
         const int level = buildings().getHighestLvl(s.number("build")), wanted = s.number("lv");
         return s.number("equal") ? level == wanted : level >= wanted;
     }},
    {"BuildNum",
     [](auto& s) {
         const auto kinds = table::numbers(s.text("build"), ','), wanted = table::numbers(s.text("num"), ',');
         for (size_t i = 0; i < std::min(kinds.size(), wanted.size()); ++i)
             if (countBuildings(kinds[i]) < wanted[i]) return false;
         return true;
     }},
};

static const ScriptAction s_actions[] = {
    {"WaitForBuildDone", nullptr,
     [](auto& s) {
         for (const auto& [position, building] : buildings().getAllBuildings())
             if (building.getBuildTpye() == s.number("idx") && building.isBusy()) return StepState::Waits;
         return StepState::Done;
     }},
};

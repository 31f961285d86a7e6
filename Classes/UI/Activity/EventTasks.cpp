#include "UI/Activity/EventTasks.h"

#include "Base/Format.h"
#include "Config/Building.h"
#include "Config/Research.h"
#include "Logic/Task/TaskCount.h"
#include "UI/Activity/Activity7DaysKingRoadUI.h"
#include "UI/Activity/ActivityUI.h"
#include "UI/Activity/ActivityWeekCycleUI.h"

FilledText eventTaskTitle(const std::string& text, int type, int subType, int64_t target)
{
    const std::string count = getFormatCount(target);
    switch (type) {
    case kTaskBuildings:
    case kTaskBuildingLevel: {
        const auto* building = CClientBuildingConfigManager::singleton().getInfo(subType, 1);
        return {text, {count, building ? tr(building->name_tid) : ""}};
    }
    case kTaskResearch: {
        const auto* research = ScienceConfig::singleton().getScienceInfoByScienceId(subType);
        return {text, {count, research ? tr(research->Tid) : ""}};
    }
    case kTaskTrainingOfType: {
        static const std::map<int, const char*> kKinds = {
            {1, "ui_garrison_army_type_1"},
            {2, "ui_garrison_army_type_2"},
            {4, "ui_garrison_army_type_3"},
            {8, "ui_garrison_army_type_4"}};
        return {text, {count, tr(lookUp(kKinds, subType, ""))}};
    }
    case kTaskGatherHours:
    case kTaskMonsters:
    case kTaskFurtherMonsters: return {text, {count, subType}};
    case kTaskHeroesOfLevel: return {text, {target, subType}};
    }
    return {text, {count}};
}

void goFromEvents(const TaskTarget& target, int guide)
{
    auto* road = Activity7DaysKingRoadUI::_getDialog(); // the way may lead to the other one
    auto* week = ActivityWeekCycleUI::_getDialog();
    if (!TaskRoute::go(target, guide)) return;
    if (road && road == Activity7DaysKingRoadUI::_getDialog()) road->closeUI();
    if (week && week == ActivityWeekCycleUI::_getDialog()) week->closeUI();
    if (auto* list = ActivityUI::_getDialog()) list->closeUI();
}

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
        const int army = subType == 8 ? 4 : subType == 4 ? 3 : subType; // each kind has a bit
        return {text, {count, tr("ui_garrison_army_type_" + std::to_string(army))}};
    }
    case kTaskGatherHours:
    case kTaskMonsters:
    case kTaskFurtherMonsters: return {text, {count, subType}};
    case kTaskHeroesOfLevel: return {text, {target, subType}};
    }
    return {text, {count}};
}

template <class Screen>
static void closeScreen()
{
    if (auto* screen = Screen::_getDialog()) screen->closeUI();
}

void goFromEvents(const TaskTarget& target, int guide)
{
    if (!TaskRoute::go(target, guide)) return;
    closeScreen<Activity7DaysKingRoadUI>();
    closeScreen<ActivityWeekCycleUI>();
    closeScreen<ActivityUI>();
}

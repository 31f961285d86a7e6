#include "UI/Activity/EventTasks.h"

#include "Base/Format.h"
#include "Config/Building.h"
#include "Config/Research.h"

FilledText eventTaskTitle(const std::string& text, int type, int subType, int64_t target)
{
    enum {
        kBuildings = 8,
        kBuildingLevel = 9,
        kResearch = 18,
        kGathering = 39,
        kMonsters = 57,
        kHeroes = 115,
        kSoldiers = 127,
        kFurther = 140
    };
    const std::string count = getFormatCount(target);
    switch (type) {
    case kBuildings:
    case kBuildingLevel: {
        const auto* building = CClientBuildingConfigManager::singleton().getInfo(subType, 1);
        return {text, {count, building ? tr(building->name_tid) : ""}};
    }
    case kResearch: {
        const auto* research = ScienceConfig::singleton().getScienceInfoByScienceId(subType);
        return {text, {count, research ? tr(research->Tid) : ""}};
    }
    case kSoldiers: {
        const int army = subType == 8 ? 4 : subType == 4 ? 3 : subType; // each kind has a bit
        return {text, {count, tr("ui_garrison_army_type_" + std::to_string(army))}};
    }
    case kGathering:
    case kMonsters:
    case kFurther: return {text, {count, subType}};
    case kHeroes: return {text, {target, subType}};
    }
    return {text, {count}};
}

#include "Logic/City/NextBuilding.h"

#include "Logic/City/CBuildingDataManager.h"

#include <set>

// The kind itself if it can rise, else what it waits for. Busy ones are noted and passed over.
static int findNeeded(int kind, std::set<int>& busy, std::set<int>& seen)
{
    const CMainCityBuilding* building = buildings().getBuildingByType(kind);
    if (!building || !building->getLevelUpInfo() || !seen.insert(kind).second) return 0;
    for (const auto& [needed, level] : building->getLevelUpInfo()->requirement_build_level) {
        const CMainCityBuilding* other = buildings().getBuildingByType(needed);
        if (!other) return needed;
        if (other->isBusy())
            busy.insert(needed);
        else if (buildings().getHighestLvl(needed) < level)
            return findNeeded(needed, busy, seen);
    }
    return kind;
}

static bool waitsForBusy(int kind, const std::set<int>& busy)
{
    const CMainCityBuilding* building = buildings().getBuildingByType(kind);
    const LevelUpInfo* next = building ? building->getLevelUpInfo() : nullptr;
    return next && std::ranges::any_of(next->requirement_build_level, [&](const NumberValue& needed) {
               return busy.contains(needed.id);
           });
}

static bool canBeBuilt(int kind) // for the first time
{
    const LevelUpInfo* first = CBuildingLevelUpConfig::singleton().getBuildInfo(kind, 1);
    if (!first || buildings().getEmtpyIndexByBuildingType(kind) < 0 ||
        buildings().getSpecBuildingCurState(kind) == CBuildingDataManager::Lock::Locked)
        return false;
    return std::ranges::all_of(first->requirement_build_level, [](const NumberValue& needed) {
        return buildings().getHighestLvl(needed.id) >= needed.value;
    });
}

int findNextBuilding(int builder)
{
    const CMainCityBuilding* castle = buildings().getBuildingByType(kCastle);
    if (!castle) return 0;
    std::set<int> busy, seen;
    if (!builder && castle->getLevelUpInfo()) return findNeeded(kCastle, busy, seen);
    for (int kind = kCastle + 1; kind <= kLastHold; ++kind) {
        const CMainCityBuilding* building = buildings().getBuildingByType(kind);
        if (!building) {
            if (canBeBuilt(kind)) return kind;
            continue;
        }
        if (building->getLevel() >= castle->getLevel() || building->isBusy() || !building->getLevelUpInfo())
            continue;
        busy.clear();
        seen.clear();
        const int next = findNeeded(kind, busy, seen);
        if (next && next != kCastle && !waitsForBusy(next, busy)) return next;
    }
    return castle->getLevelUpInfo() ? kCastle : 0;
}

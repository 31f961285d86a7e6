/*
 * Picks the work for an idle builder by walking from a wanted building down through its level
 * requirements to something that can be started. findNeeded does the walk for buildings that
 * exist, canBeBuilt checks first constructions, and findLower offers candidates below the castle's
 * level. findNextBuilding looks at the castle first and then at the other kinds in ascending
 * order, so the lower kind wins.
 */
#include "Logic/City/NextBuilding.h"

#include "Logic/City/CBuildingDataManager.h"

#include <set>

// The building itself if it can rise, else what it waits for; nothing if that is being worked on.
static NextWork findNeeded(const CMainCityBuilding& building, std::set<int>& seen)
{
    const LevelUpInfo* next = building.getLevelUpInfo();
    // The set of visited buildings ends the recursion when requirements lead back to a building
    // already seen.
    if (!next || building.isBusy() || !seen.insert(building.getIndex()).second) return {};
    bool isWaiting = false;
    for (const auto& [kind, level] : next->requirement_build_level) {
        if (buildings().getHighestLvl(kind) >= level) continue;
        if (!buildings().getBuildingByType(kind)) return {kind};
        const auto* best = buildings().getBuilding(buildings().getHighestLvlBuidingIndex(kind));
        const NextWork needed = best ? findNeeded(*best, seen) : NextWork{};
        if (needed.kind) return needed;
        // This requirement is unmet but offers no work now; the loop goes on, since a later one
        // may.
        isWaiting = true;
    }
    return isWaiting ? NextWork{} : NextWork{building.getBuildTpye(), building.getIndex()};
}

static NextWork findNeeded(const CMainCityBuilding& building)
{
    std::set<int> seen;
    return findNeeded(building, seen);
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

// The highest one of a kind that is still lower than the castle
static const CMainCityBuilding* findLower(int kind, int castleLevel)
{
    const CMainCityBuilding* best = nullptr;
    for (const auto& [position, building] : buildings().getAllBuildings())
        if (building.getBuildTpye() == kind && !building.isToBeWon() && !building.isBusy() &&
            building.getLevel() < castleLevel && (!best || building.getLevel() > best->getLevel()))
            best = &building;
    return best;
}

NextWork findNextBuilding(int builder)
{
    const CMainCityBuilding* castle = buildings().getBuildingByType(kCastle);
    if (!castle) return {};
    const NextWork forCastle = findNeeded(*castle);
    // Builder 0 takes the castle's need at once; another builder gets it only as the fallback at
    // the end.
    if (!builder && forCastle.kind) return forCastle;
    for (int kind = kCastle + 1; kind <= kLastHold; ++kind) {
        if (!buildings().getBuildingByType(kind) && canBeBuilt(kind)) return {kind};
        const CMainCityBuilding* building = findLower(kind, castle->getLevel());
        const NextWork next = building ? findNeeded(*building) : NextWork{};
        // A lower building may itself wait for the castle; that result is passed over and the
        // search goes on to the next kind.
        if (next.kind && next.kind != kCastle) return next;
    }
    return forCastle;
}

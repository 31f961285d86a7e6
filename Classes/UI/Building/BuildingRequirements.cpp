#include "UI/Building/BuildingRequirements.h"

#include "Config/Client.h"
#include "Logic/City/CBuildingDataManager.h"
#include "UI/City/NewCityMapUI.h"

static CBuildingDataManager& buildings()
{
    return CBuildingDataManager::singleton();
}

SNeed needOfBuilding(int kind, int level)
{
    const auto* look = CClientBuildingConfigManager::singleton().getInfo(kind, 1);
    SNeed need{.needed = level, .has = buildings().getHighestLvl(kind)};
    if (look) need.picture = look->small_icon, need.name = tr(look->name_tid);
    if (const int position = buildings().getHighestLvlBuidingIndex(kind); position > 0)
        need.go = [position] { goToBuilding(position); };
    return need;
}

static void addBuilder(std::vector<SNeed>& needs)
{
    const auto busy = buildings().getBusyBuildings();
    if (busy.size() < CBuildingDataManager::kBuilders) return;
    const auto secondsLeft = [](const CMainCityBuilding* building) { return building->job().secondsLeft(); };
    const auto* first = *std::ranges::min_element(busy, {}, secondsLeft);
    needs.push_back(
        {.picture = "icons/hammer.png",
         .name = tr("build_up_ui_worker_busy"),
         .needed = 1,
         .go = [position = first->getIndex()] { goToBuilding(position); }});
}

std::vector<SNeed> needsOf(const LevelUpInfo& level)
{
    std::vector<SNeed> needs;
    addBuilder(needs);
    for (const auto& [kind, needed] : level.requirement_build_level)
        needs.push_back(needOfBuilding(kind, needed));
    for (const auto& [resource, amount] : level.requirement_money)
        needs.push_back(needOfResource(resource, amount));
    return needs;
}

#include "UI/Building/BuildingRequirements.h"

#include "Config/Client.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CWorkerManger.h"
#include "UI/Building/BuildingOrder.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/City/NewCityMapUI.h"

static CBuildingDataManager& buildings()
{
    return CBuildingDataManager::singleton();
}

static void nameBuilding(SNeed& need, int kind)
{
    if (const auto* look = CClientBuildingConfigManager::singleton().getInfo(kind, 1))
        need.picture = look->small_icon, need.name = tr(look->name_tid);
    need.go = [kind] { goToKind(kind); };
}

SNeed needOfBuilding(int kind, int level)
{
    SNeed need{.needed = level, .has = buildings().getHighestLvl(kind)};
    nameBuilding(need, kind);
    return need;
}

static SNeed needOfBuildings(int kind, int count) // so many of them
{
    SNeed need{.needed = count};
    for (const auto& [position, building] : buildings().getAllBuildings())
        need.has += building.getBuildTpye() == kind;
    nameBuilding(need, kind);
    return need;
}

SNeed needOfItem(int item, int count)
{
    SNeed need{.needed = count, .has = ItemManager::singleton().getItemCount(item)};
    if (const ItemCfgInfo* row = ItemConfig::singleton().getItemInofByID(item))
        need.picture = row->IconFile, need.name = tr(row->NameID);
    need.go = [] { ScreenClasses::openOrTell("CBagItemShopAllUI"); };
    return need;
}

// A free builder, or the one who is ready first
static void addBuilder(std::vector<SNeed>& needs)
{
    const auto& workers = CWorkerManger::singleton();
    const ClientWorkerInfo* first = workers.getShortestTimeWorker();
    const CMainCityBuilding* building = first ? buildings().getBuilding(first->position) : nullptr;
    if (!building || !building->isBusy()) return;
    const int position = building->getIndex();
    const RunningJob job = building->job();
    needs.push_back(
        {.picture = "icons/hammer.png",
         .name = building->getClientInfo() ? tr(building->getClientInfo()->name_tid) : "",
         .needed = 1,
         .go =
             [position] {
                 const CMainCityBuilding* busy = buildings().getBuilding(position);
                 if (!busy) return;
                 if (busy->job().secondsLeft() <= GetMainPlayer()->getBuildingFreeTime())
                     return buildings().sendFinfishNow(position);
                 if (!hasSpeedUpItem(SpeedUpTarget::Building))
                     return COpeatorBuilding::singleton().command(25, position);
                 ScreenClasses::openOrTell(
                     "CItemSpeedUpUI", SpeedUpTarget{position, SpeedUpTarget::Building});
             },
         .canBuy = workers.getWorkerInfo(1) != nullptr,
         .leftSec = std::max<int64_t>(1, job.secondsLeft())});
}

std::vector<SNeed> needsOf(const LevelUpInfo& level)
{
    std::vector<SNeed> needs;
    addBuilder(needs);
    for (const auto& [kind, needed] : level.requirement_build_level)
        needs.push_back(needOfBuilding(kind, needed));
    for (const auto& [resource, amount] : level.requirement_money)
        needs.push_back(needOfResource(resource, amount));
    for (const auto& [kind, count] : level.requirement_build_num)
        needs.push_back(needOfBuildings(kind, count));
    for (const auto& [item, count] : level.requirement_item)
        needs.push_back(needOfItem(item, count));
    return needs;
}

#include "UI/Building/BuildingRequirements.h"

#include "Config/Client.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/BuildingLevelText.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CWorkerManger.h"
#include "UI/Building/BuildingOrder.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/Growth/ResourceNeeds.h"
#include "UI/Store/CIndependentShopListUI.h"

static void nameBuilding(SNeed& need, int kind)
{
    if (const auto* look = CClientBuildingConfigManager::singleton().getInfo(kind, 1))
        need.picture = look->small_icon, need.name = tr(look->name_tid);
    need.go = [kind] { goToKind(kind); };
}

SNeed needOfBuilding(int kind, int level)
{
    SNeed need{.needed = level, .has = buildings().getHighestLvl(kind)};
    need.write = [](int64_t each) { return getBuildingLvString(int(each)); };
    nameBuilding(need, kind);
    return need;
}

static SNeed needOfBuildings(int kind, int count) // so many of them
{
    SNeed need{.needed = count};
    for (const auto& [position, building] : buildings().getAllBuildings())
        need.has += building.getBuildTpye() == kind;
    nameBuilding(need, kind);
    need.go = [kind] { goToFreePlot(kind) || goToKind(kind); };
    return need;
}

// Where an item is sold that buildings rise with
static void openShopFor(int kind, int item, int count)
{
    enum { kForWarHall = 34, kForTowers, kForOthers }; // shops
    std::vector<int> kinds;                            // that it is meant for
    CClientGlobalConfig::singleton().isFindBuildingLvUpItem(item, kinds);
    int shop = kShopOthers;
    if (!std::ranges::count(kinds, kind))
        shop = kForOthers;
    else if (kind == 3 || kind == 68)
        shop = kForTowers;
    else if (kind == kWarHall)
        shop = kForWarHall;
    CIndependentShopListUI::open(
        {.shopType = shop, .item = item, .needed = count, .emptyText = "honor_shop_restore_empty_1"});
}

static SNeed needOfItem(int kind, int item, int count) // of the bag
{
    SNeed need{.needed = count, .has = ItemManager::singleton().getItemCount(item), .isInPrice = true};
    if (const ItemCfgInfo* row = ItemConfig::singleton().getItemInofByID(item))
        need.picture = row->IconFile, need.name = tr(row->NameID);
    need.go = [=] { openShopFor(kind, item, count); };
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
         .leftSec = std::max<int64_t>(1, job.secondsLeft()),
         .isFree = job.secondsLeft() <= GetMainPlayer()->getBuildingFreeTime()});
}

std::vector<SNeed> needsOf(int kind, const LevelUpInfo& level)
{
    std::vector<SNeed> needs;
    addBuilder(needs);
    for (const auto& [other, needed] : level.requirement_build_level)
        needs.push_back(needOfBuilding(other, needed));
    std::ranges::move(needsOfResources(level.requirement_money), std::back_inserter(needs));
    for (const auto& [other, count] : level.requirement_build_num)
        needs.push_back(needOfBuildings(other, count));
    for (const auto& [item, count] : level.requirement_item)
        needs.push_back(needOfItem(kind, item, count));
    return needs;
}

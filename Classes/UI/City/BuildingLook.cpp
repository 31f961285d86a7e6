#include "UI/City/BuildingLook.h"

#include "Config/Client.h"
#include "Logic/CLogicStateManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CCityPlusManager.h"

namespace {
struct LookRow {
    KindLook::Show show;
    KindLook::Follow follow;
};
} // namespace

static std::map<int, LookRow>& rows()
{
    static std::map<int, LookRow> all;
    return all;
}

KindLook::KindLook(int kind, Show show, Follow follow)
{
    rows()[kind] = {show, follow};
}

void LookChanges::init()
{
    for (const auto& [kind, row] : rows())
        if (row.follow) row.follow(*this);
    for (int kind = kFirstField; kind <= kLastField; ++kind) {
        follow(kind, CCityPlusManager::singleton().bonusesChanged);
        follow(kind, GetMainPlayer()->effectsReceived); // they may be full sooner
        follow(kind, CLogicStateManager::singleton().changed);
    }
}

void BuildingLook::work(const RunningJob& running, std::function<void()> finish)
{
    job = running;
    const int64_t paidSec = job.secondsLeft() - GetMainPlayer()->getBuildingFreeTime();
    if (paidSec > 0)
        changesInMs = paidSec * 1000;
    else
        tip = Free, tap = std::move(finish);
}

static void showWork(const CMainCityBuilding& building, BuildingLook& look)
{
    look.fences = building.getClientInfo()->building_csb;
    look.beginSound = 18;
    look.work(building.job(), [position = building.getIndex()] {
        CBuildingDataManager::singleton().sendFinfishNow(position);
    });
}

static void showField(const CMainCityBuilding& building, BuildingLook& look)
{
    const ClientBuildingInfo& info = *building.getClientInfo();
    look.changesInMs = building.getMsUntilFull();
    const auto* bonus = CCityPlusManager::singleton().getDataByCityPlusType(CCityPlusManager::kProduction);
    look.isBoosted = bonus && bonus->secondsLeft() > 0;
    if (!building.isResourceFull()) return;
    if (!info.resource_full.empty()) look.layout = info.resource_full;
    const int attribute = building.getResourceFunction()->harvest_type;
    const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(attribute);
    if (icon && !info.tip_effect) look.icon = icon->Image;
    look.collect(info.tip_effect, [kind = building.getBuildTpye()] {
        CBuildingDataManager::singleton().collectSameTypeRes(kind);
    });
    look.swipe = [position = building.getIndex()] { CBuildingDataManager::singleton().collect(position); };
}

bool hasOrders(int kind)
{
    return (kind >= kAcademy && kind <= kTrapWorkshop) || (kind >= kBarracks && kind < kBarracks + 4);
}

static bool hasSignBeside(const CMainCityBuilding& building) // where it leads is open while he works on it
{
    return hasOrders(building.getBuildTpye()) || building.isOutsideWall();
}

// The sign of the building, not its bar; but a hold fills its cart all the time. What is free would seem to be the work
// on the building, and what can be collected takes the tap that would open the ring: of that only what was ordered.
static void showBeside(const CMainCityBuilding& building, const LookRow& row, BuildingLook& look)
{
    BuildingLook own;
    row.show(building, own);
    const bool isOrder = hasOrders(building.getBuildTpye());
    // An idle sign would lead to a ring that offers only the work.
    if (own.tip == BuildingLook::Free || own.tip == BuildingLook::Idle) return;
    if (own.tip == BuildingLook::Collect && !isOrder) return;
    look.tip = own.tip;
    look.effect = own.effect;
    look.icon = own.icon;
    look.text = own.text;
    look.tap = own.tap;
    if (building.isOutsideWall() && own.job.totalSec)
        look.tip = BuildingLook::Cycle, look.cycle = own.job, look.icon = own.jobIcon;
    const int64_t changesInMs = own.changesInMs ? own.changesInMs : own.job.secondsLeft() * 1000;
    if (changesInMs && (!look.changesInMs || changesInMs < look.changesInMs)) look.changesInMs = changesInMs;
}

BuildingLook lookOf(const CMainCityBuilding& building)
{
    BuildingLook look;
    const ClientBuildingInfo* info = building.getClientInfo();
    if (!info) return look;
    look.layout = info->csb_path;
    if (CBuildingDataManager::singleton().isInEditStatus()) return look;
    const LookRow* row = lookUp(rows(), building.getBuildTpye());
    if (building.isBusy()) {
        showWork(building, look);
        if (row && look.tip == BuildingLook::None && hasSignBeside(building))
            showBeside(building, *row, look);
    } else if (building.getResourceFunction()) {
        showField(building, look);
    } else if (row) {
        row->show(building, look);
    }
    return look;
}

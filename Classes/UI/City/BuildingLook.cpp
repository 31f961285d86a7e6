#include "UI/City/BuildingLook.h"

#include "Config/Client.h"
#include "Logic/City/CBuildingDataManager.h"

namespace {
struct Row {
    KindLook::Show show;
    KindLook::Follow follow;
};
} // namespace

static std::map<int, Row>& rows()
{
    static std::map<int, Row> all;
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
}

static void showWork(const CMainCityBuilding& building, BuildingLook& look)
{
    look.fences = building.getClientInfo()->building_csb;
    look.job = building.job();
    const int64_t paidSec = look.job.secondsLeft() - GetMainPlayer()->getBuildingFreeTime();
    if (paidSec > 0) {
        look.changesInMs = paidSec * 1000;
        return;
    }
    look.tip = BuildingLook::Free;
    look.tap = [position = building.getIndex()] {
        CBuildingDataManager::singleton().sendFinfishNow(position);
    };
}

static void showField(const CMainCityBuilding& building, BuildingLook& look)
{
    look.changesInMs = building.getMsUntilFull();
    if (!building.isResourceFull()) return;
    const int attribute = building.getResourceFunction()->harvest_type;
    const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(attribute);
    if (icon) look.icon = icon->Image;
    look.collect(
        0, [kind = building.getBuildTpye()] { CBuildingDataManager::singleton().collectSameTypeRes(kind); });
}

BuildingLook lookOf(const CMainCityBuilding& building)
{
    BuildingLook look;
    const ClientBuildingInfo* info = building.getClientInfo();
    if (!info) return look;
    look.layout = info->csb_path;
    if (CBuildingDataManager::singleton().isInEditStatus()) return look;
    if (building.isBusy()) {
        showWork(building, look);
    } else if (building.getResourceFunction()) {
        showField(building, look);
    } else if (const Row* row = lookUp(rows(), building.getBuildTpye())) {
        row->show(building, look);
    }
    return look;
}

#include "UI/Building/BuildingOrder.h"

#include "Logic/City/BuildingBuyResManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/COpenAreaManager.h"
#include "Logic/City/CWorkerManger.h"
#include "Logic/PlayerUser.h"
#include "UI/Building/BuildingRequirements.h"
#include "UI/City/CNewMainCityUI.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

void orderLevel(const BuildingPlot& plot, const LevelUpInfo& level, const std::function<void()>& sent)
{
    if (buildings().isBeingOrdered(plot.position)) return;
    bool lacksResources = false;
    for (const SNeed& need : needsOf(plot.kind, level)) {
        if (need.isMet() || (need.leftSec && need.canBuy)) continue; // the builders are asked below
        if (!need.canBuy) return need.go ? need.go() : void();
        lacksResources = true;
    }
    const auto* look = CClientBuildingConfigManager::singleton().getInfo(plot.kind, 1);
    if (!CWorkerManger::singleton().askForWorker(secondsFor(level), look ? look->name_tid : "")) return;
    const auto operation = level.level > 1 ? BuildingOperation::Upgrade : BuildingOperation::Build;
    if (!lacksResources) {
        buildings().request(operation, plot.position, plot.kind);
        GetMainPlayer()->promise(level.requirement_money);
        return sent();
    }
    const int purpose = level.level > 1 ? BuildingBuyResManager::Upgrade : BuildingBuyResManager::Build;
    BuildingBuyResManager::singleton().showBuyDialog(
        purpose, level.requirement_money, [plot, operation, sent] {
            buildings().requestPaid(
                operation, plot.position, plot.kind,
                BuildingBuyResManager::singleton().trySetMsgToUseItemData());
            sent();
        });
}

Stands whileUnchanged(int position)
{
    return unchanged([position] {
        const CMainCityBuilding* building = buildings().getBuilding(position);
        if (!building) return std::tuple(0, 0, kIdle);
        const bool works = building->job().secondsLeft() > 0; // else it is done, and only the news are late
        return std::tuple(
            building->getBuildTpye(), building->getLevel(), works ? building->getNowStatus() : kIdle);
    });
}

void orderForGold(const BuildingPlot& plot, const LevelUpInfo& level, const std::function<void()>& sent)
{
    if (buildings().isBeingOrdered(plot.position)) return;
    for (const SNeed& need : needsOf(plot.kind, level))
        if (!need.isMet() && !need.canBuy && !need.isInPrice && need.go) return need.go();
    const auto operation =
        level.level > 1 ? BuildingOperation::UpgradeForGold : BuildingOperation::BuildForGold;
    const auto price = [row = &level] { return buildings().goldToBuild(*row); };
    const auto order = [plot, operation, sent] {
        buildings().request(operation, plot.position, plot.kind);
        sent();
    };
    if (!price()) return order();
    askToBuyAtOnce(price, whileUnchanged(plot.position), order);
}

void askToGiveUp(const CMainCityBuilding& building, std::function<void()> done)
{
    const BuildingState state = building.getNowStatus();
    const bool canRemove = CBuildingLevelUpConfig::singleton().isBuildingCanRemove(building.getBuildTpye());
    const char* question = getCancleMessageContentTid(state, canRemove);
    if (!question) return;
    auto& boxes = CMessageBoxMgr::singleton();
    if (state == kIdle && !CWorkerManger::singleton().isHaveWorkerFree()) {
        boxes.showConfirm(
            {.text = "build_remove_cue_full", .stands = Stands::IsRead, .buttonText = "ui_msg_btn_confirm"});
        return;
    }
    boxes.showConfirm(
        {.text = question,
         .stands = whileUnchanged(building.getIndex()),
         .buttonText = state == kIdle ? "build_remove_cue_btn" : "ui_msg_btn_confirm"},
        [state, position = building.getIndex(), done = std::move(done)] {
            buildings().cancelNowBuildingStatus(state, position);
            done();
        });
}

bool goToKind(int kind)
{
    const int best = buildings().getHighestLvlBuidingIndex(kind);
    if (best <= 0) return goToFreePlot(kind);
    return goToBuilding(best);
}

static int findClosedPlot(int kind) // which it may have once the land there is opened
{
    for (int position = 1; position <= CBuildingDataManager::kLastPosition; ++position) {
        const auto* kinds = CBuildingAreaConfig::singleton().getBuildVec(position);
        const bool isClosed = !COpenAreaManager::singleton().isPositionOpened(position);
        if (kinds && isClosed && std::ranges::count(*kinds, kind)) return position;
    }
    return -1;
}

bool goToFreePlot(int kind)
{
    const int open = buildings().getEmtpyIndexByBuildingType(kind);
    const int plot = open < 0 ? findClosedPlot(kind) : open;
    auto* city = plot < 0 ? nullptr : goToCity();
    if (!city) return false;
    city->closeMenu();
    const float seconds = city->moveScrollViewToBuidling(plot, 0.3f);
    if (open < 0) return true;
    DelayCaller::callOnce(
        [plot, kind] {
            const auto* map = NewCityMapUI::_getDialog();
            if (!map || !map->getMainCityUI()) return;
            if (CBuildingAreaConfig::singleton().getBuildVec(plot)->size() > 1)
                ScreenClasses::openOrTell("CCreatePageNewBuildingUI", BuildingPlot{plot, kind});
            else
                map->getMainCityUI()->onClickBuildingCell(plot, true); // the bank opens for nothing
        },
        int64_t(seconds * 1000));
    return true;
}

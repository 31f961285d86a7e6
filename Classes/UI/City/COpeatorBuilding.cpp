#include "UI/City/COpeatorBuilding.h"

#include "Config/City.h"
#include "Config/Client.h"
#include "Config/Item.h"
#include "Logic/Activity/Games/RuinsManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Child/ChildDataManager.h"
#include "Logic/City/CBankManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/City/CWishPoolManager.h"
#include "Logic/Hero/CHideSoldierManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Store/DragonShopManager.h"
#include "Logic/Task/PlotTaskManager.h"
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Bag/CBagItemShopAllUI.h"
#include "UI/Building/CHonorBuildingDetail.h"
#include "UI/Building/CNewBuildingDetail.h"
#include "UI/Building/SpeedUpQueue.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"

using Building = const CMainCityBuilding&;
using Operations = std::vector<int>;

namespace {
struct Row {
    BuildingAction::Run run;
    BuildingAction::Button button = nullptr;
};
} // namespace

// What the rows of the table do

static Row screen(const char* name, BuildingAction::Button button = nullptr)
{
    return {[name](Building) { ScreenClasses::open(name); }, button};
}

static BuildingAction::Run at(const char* name) // which opens with the position
{
    return [name](Building building) { ScreenClasses::openOrTell(name, building.getIndex()); };
}

static BuildingAction::Run speedUp(SpeedUpTarget::Kind kind)
{
    return [kind](Building building) {
        ScreenClasses::openOrTell("CItemSpeedUpUI", SpeedUpTarget{building.getIndex(), kind});
    };
}

static void upgrade(Building building)
{
    if (buildings().isBeingOrdered(building.getIndex())) return; // the answer would close the window again
    if (building.getLevel() < kHonourLevel)
        CNewBuildingDetail::open({building.getIndex()});
    else
        CHonorBuildingDetail::open(building.getIndex());
}

static void finishWorkForGold(Building building)
{
    findSpeedUpQueue(SpeedUpTarget::Building)->askToPay(building.getIndex());
}

static void cancelWork(Building building) // or remove the building, when there is none
{
    const BuildingState state = building.getNowStatus();
    const bool canRemove = CBuildingLevelUpConfig::singleton().isBuildingCanRemove(building.getBuildTpye());
    const char* question = getCancleMessageContentTid(state, canRemove);
    if (!question) return CSystemTip::showTid("maincity_not_built");
    CMessageBoxMgr::singleton().showConfirm(
        {.text = question, .stands = whileUnchanged(building.getIndex()), .buttonText = "item_pop_btn_01"},
        [state, position = building.getIndex()] { buildings().cancelNowBuildingStatus(state, position); });
}

static void showProduction(Building)
{
    ScreenClasses::openOrTell("CCityPlusDetail", int(CCityPlusManager::kProduction));
}

static void showBonuses(Building)
{
    CCityPlusManager::singleton().requestLeagueBuff();
    ScreenClasses::openOrTell("CCityPlusUI");
}

static void showMembers(Building)
{
    const auto& league = LeagueDataManager::singleton();
    if (!league.isLeagueFunctionEnable()) return CSystemTip::showTid("msg_not_guilds_champion_war");
    if (!league.isSelfInLeague()) return CSystemTip::showTid("daily_tasks_limit_no_guild");
    ScreenClasses::openOrTell("LeagueMemberUI");
}

// What stands on the buttons

void priceButton(tModelPopMenuInfo& button, int64_t gold)
{
    const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(kAttrGold);
    if (!icon) return;
    const bool isShort = GetMainPlayer()->getValue(kAttrGold) < gold;
    button.cost = {isShort ? "build_operate_text_gold_red" : "build_operate_text_gold", gold};
    button.costIcon = icon->Image;
}

static void priceOfWork(Building building, tModelPopMenuInfo& button)
{
    if (building.isBusy()) priceButton(button, building.job().goldToFinish());
}

static void countOfBoosts(Building building, tModelPopMenuInfo& button)
{
    const auto* row = CCityPlusConfig::singleton().getCityPlusData(CCityPlusManager::kProduction);
    if (!row || !building.getResourceFunction()) return;
    int count = 0;
    for (const int item : row->ItemId)
        count += ItemManager::singleton().getItemCount(item);
    button.time = "build_operate_text_day";
    button.own = {"build_operate_text_own", count};
    const auto* running = CCityPlusManager::singleton().getDataByCityPlusType(CCityPlusManager::kProduction);
    if (const int64_t left = running ? running->secondsLeft() : 0)
        button.finish = [left](Controls& cell) {
            cell.countdown("m_pTextTime", "build_operate_text_gold", left, [&cell] {
                cell.text("m_pTextTime", "build_operate_text_day");
            });
        };
}

static void showPoint(tModelPopMenuInfo& button, int count) // what waits behind it
{
    button.redPoint = count > 0;
    button.pointCount = count;
}

static void countOfWishes(Building, tModelPopMenuInfo& button)
{
    showPoint(button, CWishPoolManager::singleton().getFreeTimesWish());
}

static void countOfDraws(Building, tModelPopMenuInfo& button) // of other goods, today
{
    showPoint(button, DragonShopManager::singleton().getRemainTimes());
}

static void countOfThrows(Building, tModelPopMenuInfo& button) // that are free
{
    showPoint(button, RuinsManager::singleton().getTipNum());
}

static void countOfWives(Building, tModelPopMenuInfo& button) // who ask something or play for nothing
{
    const auto& wives = WifeDataManager::singleton();
    showPoint(button, wives.getDailyDialogNum() + wives.getCanFreePlayGameCheckAllWife());
}

static void countOfHunts(Building, tModelPopMenuInfo& button)
{
    showPoint(button, WifeDataManager::singleton().getHuntLeftCount());
}

static void countOfChildren(Building, tModelPopMenuInfo& button)
{
    showPoint(button, ChildDataManager::singleton().getChildrenAllTipCount());
}

static void freePatrol(Building, tModelPopMenuInfo& button)
{
    showPoint(button, !CHideSoldierManager::singleton().isBusy());
}

static void stateOfBank(Building, tModelPopMenuInfo& button) // he could invest, or take it out
{
    const auto& bank = CBankManager::singleton();
    showPoint(button, !bank.isInvested() || bank.isDue());
}

static std::map<int, Row>& features()
{
    static std::map<int, Row> all;
    return all;
}

BuildingAction::BuildingAction(int operation, Run run, Button button)
{
    features()[operation] = {std::move(run), button};
}

static const Row* findRow(int operation)
{
    static const auto details = at("CBuildingDetailInfo");
    static const std::map<int, Row> s_table = {
        {2, {details}},
        {3, {upgrade}},
        {4, {[](Building b) { buildings().collect(b.getIndex()); }}},
        {5, {at("CHomeTownInfoUI")}},
        {6, {cancelWork}},
        {7, {cancelWork}},
        {8, {cancelWork}},
        {9, {details}},
        {10, screen("CScienceMainUI")},
        {12, screen("CFariyReliveUI")},
        {14, screen("HeroStorageUI")},
        {15, screen("CWishPoolUI", countOfWishes)},
        {16, {showBonuses}},
        {18, {details}},
        {19, screen("CDragonShopUIAll", countOfDraws)},
        {21, screen("WallUI")},
        {23, {showProduction, countOfBoosts}},
        {25, {finishWorkForGold, priceOfWork}},
        {26, {speedUp(SpeedUpTarget::Building)}},
        {27, {speedUp(SpeedUpTarget::Traps)}},
        {28, {speedUp(SpeedUpTarget::Training)}},
        {30, {speedUp(SpeedUpTarget::Healing)}},
        {32, {speedUp(SpeedUpTarget::Research)}},
        {33, screen("CWatchTowerUI")},
        {34, {showMembers}},
        {35, screen("EventOperationsUI")},
        {46, screen("CCityDurableUI")},
        {49, screen("HeroQueueShowUI")},
        {51, {[](Building) { CBagItemShopAllUI::open(CBagItemShopAllUI::kShop); }}},
        {57, screen("ActivityUI")},
        {60, {details}},
        {64, screen("LeagueReinforcementsUI")},
        {85, screen("CSecretBossUI", countOfThrows)},
        {90, {details}},
        {91, screen("LordEquipWarehouseUI")},
        {92, {details}},
        {93, screen("PrisonUI")},
        {98, screen("CBuildingCitySkin")},
        {101, screen("BankInfoUI", stateOfBank)},
        {103, screen("WifeMainViewUI", countOfWives)},
        {107, screen("HideSoldierUI", freePatrol)},
        {108, screen("WifeHuntUI", countOfHunts)},
        {112, {speedUp(SpeedUpTarget::Forge)}},
        {114, screen("ChildrenMainUI", countOfChildren)},
        {115, screen("CVipShopUI")},
        {116, screen("CPalaceUI")},
    };
    static const Row s_details{details};
    if (const Row* row = lookUp(features(), operation)) return row;
    const bool isDetails = (operation >= 36 && operation <= 44) || (operation >= 52 && operation <= 55) ||
        (operation >= 102 && operation <= 109);
    const Row* row = lookUp(s_table, operation);
    return row ? row : isDetails ? &s_details : nullptr;
}

void COpeatorBuilding::command(int operation, int position) const
{
    const CMainCityBuilding* building = buildings().getBuilding(position);
    if (!building) return;
    if (const Row* row = findRow(operation))
        row->run(*building);
    else
        CSystemTip::showTid("maincity_not_built");
}

void COpeatorBuilding::modifyOperation(Building building, tModelPopMenuInfo& button)
{
    const Row* row = findRow(button.operation);
    if (row && row->button) row->button(building, button);
}

// What a building offers

static std::map<int, KindOperations::Change>& kinds()
{
    static std::map<int, KindOperations::Change> all;
    return all;
}

KindOperations::KindOperations(int kind, Change change)
{
    kinds()[kind] = change;
}

bool hasSpeedUpItem(SpeedUpTarget::Kind kind)
{
    const auto* row = CItemSpeedUpConfigManager::singleton().getInfo(kind);
    return row && ItemManager::singleton().isHaveItem(row->ItemId);
}

static void changeFieldOperations(Building building, Operations& operations)
{
    if (building.getStorage() < 1) std::erase(operations, 4);
    if (CCityPlusConfig::singleton().getCityPlusData(CCityPlusManager::kProduction)) operations.push_back(23);
}

std::vector<int> COpeatorBuilding::getNowOpearte(Building building)
{
    const ClientBuildingInfo* info = building.getClientInfo();
    if (!info) return {};
    const Operations* lists[] = {
        &info->operate, &info->build_operate, &info->upgrade_operate, &info->remove_operate};
    Operations operations = *lists[building.getNowStatus()];
    const bool isFree = building.job().secondsLeft() <= GetMainPlayer()->getBuildingFreeTime();
    switch (building.getNowStatus()) {
    case kIdle:
        if (building.getResourceFunction()) changeFieldOperations(building, operations);
        if (const auto* change = lookUp(kinds(), building.getBuildTpye())) (*change)(building, operations);
        break;
    case kConstructing:
    case kUpgrading:
        if (isFree) std::erase(operations, 25);
        if ((!isFree || building.getNowStatus() == kConstructing) && hasSpeedUpItem(SpeedUpTarget::Building))
            operations.push_back(26);
        break;
    case kRemoving: break;
    }
    const auto hide = [&operations](int operation, bool on) {
        if (on) std::erase(operations, operation);
    };
    constexpr int kExpeditions = 13, kRuins = 7; // a building, a function of the game
    if (building.getBuildTpye() == kExpeditions &&
        PlotTaskManager::singleton().isMainUIFunctionUnlock(kRuins) &&
        std::ranges::find(operations, 85) == operations.end())
        operations.push_back(85);
    hide(96, !CClientGlobalConfig::singleton().isEnableHonor());
    hide(114, !ChildDataManager::singleton().hasChildren());
    hide(34, !LeagueDataManager::singleton().isSelfInLeague());
    return operations;
}

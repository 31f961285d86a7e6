/*
 * Keeps the city's buildings by position, answers questions about them and sends the orders that
 * build, upgrade, remove, speed up and harvest. Most orders pass through order, which remembers
 * the tap of a build or upgrade so that it counts as under way until the answer comes. Answers
 * reach apply, which stores the new info, forgets the pending order and sets a timer that reports
 * the end of the work through sendFinfishNow. The signals buildingChanged and cityChanged follow
 * the update, so listeners read the new city. Level-up rewards wait in a queue until takeUpReward
 * fetches them.
 */
#include "Logic/City/CBuildingDataManager.h"

#include "Config/City.h"
#include "Config/Global.h"
#include "Config/Xml/Castle.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/COpenAreaManager.h"
#include "Logic/City/CWorkerManger.h"
#include "Logic/PlayerUser.h"
#include "Logic/ReportEnd.h"
#include "Logic/Task/PlotTaskManager.h"
#include "Logic/Tip.h"
#include "Net/Taps.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/Map/MapMsg.h"

static constexpr int kFullNotification = 12;

CBuildingDataManager::CBuildingDataManager() : INotifyMsgListioner(kFullNotification) {}

void CBuildingDataManager::init()
{
    using Self = CBuildingDataManager;
    receive(&Self::onMsgSynBuildingBaseInfo, &Self::msgUpdateBuilding, &Self::onMsgSynSingleBuilding);
    receive(&Self::onMsgBuildingUpReward, &Self::onMsgLostReturn);
    CLogicStateManager::singleton().addLogicState(this);
    listen<int>("COLLECT_SAME_TYPE_RES", [this](int kind) { collectSameTypeRes(kind); });
}

const CMainCityBuilding* CBuildingDataManager::getBuildingByType(int kind) const
{
    for (const auto& [position, building] : m_state.buildings)
        if (building.getBuildTpye() == kind) return &building;
    return nullptr;
}

// The result is -1 when no building of the kind has reached level 1; among equals the first one
// met wins.
int CBuildingDataManager::getHighestLvlBuidingIndex(int kind) const
{
    int best = -1, highest = 0; // one that is being built is none yet
    for (const auto& [position, building] : m_state.buildings)
        if (building.getBuildTpye() == kind && building.getLevel() > highest)
            best = position, highest = building.getLevel();
    return best;
}

int CBuildingDataManager::getHighestLvl(int kind) const
{
    int highest = 0;
    for (const auto& [position, building] : m_state.buildings)
        if (building.getBuildTpye() == kind) highest = std::max(highest, building.getLevel());
    return highest;
}

std::vector<int> CBuildingDataManager::getBuildable(int position) const
{
    const auto& areas = COpenAreaManager::singleton();
    const std::vector<int>* allowed = CBuildingAreaConfig::singleton().getBuildVec(position);
    if (!allowed || !areas.isPositionOpened(position) || getBuilding(position)) return {};
    // A place that admits a single kind skips the limit below, which counts a kind across the
    // whole city: with 3 standing and a limit of 3, that kind drops out of the list.
    if (allowed->size() == 1) return *allowed; // its own plot
    std::vector<int> kinds;
    for (const int kind : *allowed)
        if (getBuildingNums(kind) < areas.getBuildMaxNum(kind)) kinds.push_back(kind);
    return kinds;
}

int CBuildingDataManager::getEmtpyIndexByBuildingType(int kind) const
{
    // Tries the positions upwards from 1, so the lowest free one that admits the kind wins; -1
    // means there is none.
    for (int position = 1; position <= kLastPosition; ++position)
        if (const auto kinds = getBuildable(position); std::ranges::find(kinds, kind) != kinds.end())
            return position;
    return -1;
}

int CBuildingDataManager::getBuildingNums(int kind) const
{
    // Buildings still under construction count too, unlike in getHighestLvl, so they already use
    // up the limit in getBuildable.
    return int(std::ranges::count_if(
        m_state.buildings, [&](const auto& each) { return each.second.getBuildTpye() == kind; }));
}

int64_t CBuildingDataManager::getEmbassySupportArmyNumEx() const
{
    constexpr int kEffectSupport = 304;
    const auto* row =
        CBuildingFunctionConfig::singleton().getEmbassyFunction(kEmbassy, getHighestLvl(kEmbassy));
    // Without an embassy the level asked for is 0; a missing row adds nothing to the global number
    // and the player's effect.
    return CGlobalConfig::singleton().attack_army.DefendNum +
        GetMainPlayer()->getEffectValue(kEffectSupport) + (row ? row->defend_count : 0);
}

void CBuildingDataManager::calculateState()
{
    // The four kinds from kBarracks on give at most one soldier effect each, taken from the first
    // building found of that kind. Each building above kHonourLevel then adds the effects of the
    // row for its own kind and level, if there is one.
    auto& effects = getClearVec();
    for (int kind = kBarracks; kind < kBarracks + 4; ++kind)
        if (const auto* barracks = getBuildingByType(kind))
            if (const auto* row =
                    CBuildingFunctionConfig::singleton().getSoldierFunction(kind, barracks->getLevel());
                row && row->soldier_effect)
                effects.push_back(row->soldier_effect);
    for (const auto& [position, building] : m_state.buildings)
        if (building.getLevel() > kHonourLevel)
            if (const auto* row =
                    Castle_gloryXml::singleton().getCellByKey(building.getBuildTpye(), building.getLevel()))
                effects.insert(effects.end(), row->effects.begin(), row->effects.end());
}

INotifyMsgListioner::Notifications CBuildingDataManager::getNotifications() const
{
    // Only the field harvested last is looked at; if it is gone or yields no resource, there is
    // nothing to notify about.
    const CMainCityBuilding* field = getBuilding(m_state.lastCollected);
    return field && field->getResourceFunction() ? Notifications{{.afterSec = field->getSecondsToFill()}}
                                                 : Notifications();
}

int64_t CBuildingDataManager::goldToBuild(const LevelUpInfo& level)
{
    const PlayerUser& player = *GetMainPlayer();
    return player.getResourceAndTimeCost(level.requirement_money) +
        player.getItemCost(level.requirement_item) + RunningJob::goldFor(secondsFor(level));
}

bool CBuildingDataManager::getBuildingCanLevelUp(int position) const
{
    const CMainCityBuilding* building = getBuilding(position);
    if (!building) return true;
    const LevelUpInfo* next = building->getLevelUpInfo();
    if (!next || building->isBusy()) return false;
    // The first requirement that fails ends the check. Levels go by the highest building of a
    // kind, so one at level 10 meets a need of 8 even if another stands at 3.
    for (const auto& needed : next->requirement_build_level)
        if (getHighestLvl(needed.id) < needed.value) return false;
    for (const auto& cost : next->requirement_money)
        if (GetMainPlayer()->getResValue(cost.id) < cost.value) return false;
    for (const auto& [kind, count] : next->requirement_build_num)
        if (getBuildingNums(kind) < count) return false;
    return std::ranges::all_of(next->requirement_item, [](const auto& item) {
        return ItemManager::singleton().getItemCount(item.id) >= item.value;
    });
}

void CBuildingDataManager::request(BuildingOperation operation, int position, int kind)
{
    const bool forGold = operation == BuildingOperation::BuildForGold ||
        operation == BuildingOperation::UpgradeForGold || operation == BuildingOperation::SpeedUpForGold;
    order(
        {.operation = uint8_t(operation),
         .position = int16_t(position),
         .kindOrItem = kind,
         .useGold = forGold});
}

void CBuildingDataManager::requestPaid(
    BuildingOperation operation, int position, int kind, const std::vector<NumberValue>& items)
{
    // The boxes may cover only a part of the costs, so the gold flag is set along with them.
    order(
        {.operation = uint8_t(operation),
         .position = int16_t(position),
         .kindOrItem = kind,
         .useGold = 1,
         .items = items});
}

void CBuildingDataManager::order(const CMSG_BUILDING_OPERAT_REQUEST& request)
{
    using enum BuildingOperation;
    const auto operation = BuildingOperation(request.operation);
    const bool takesBuilder = operation == Build || operation == Upgrade;
    const bool isLevel = takesBuilder || operation == BuildForGold || operation == UpgradeForGold;
    if (!send(request) || !isLevel) return;
    // last() has to be read straight after send, while it still names this order. Orders for gold
    // are stored with takesBuilder false: isBeingOrdered sees them, but countOrderedWorks leaves
    // them out.
    m_state.orders[request.position] = {Taps::singleton().last(), takesBuilder};
    CWorkerManger::singleton().workersChanged();
}

bool CBuildingDataManager::isBeingOrdered(int position)
{
    const Order* order = lookUp(m_state.orders, position);
    const bool isAwaited = order && Taps::singleton().isAwaited(order->tap);
    if (isAwaited) showTip({.textId = "build_ordered"});
    return isAwaited;
}

int CBuildingDataManager::countOrderedWorks() const
{
    return int(std::ranges::count_if(m_state.orders, [](const auto& each) {
        return each.second.takesBuilder && Taps::singleton().isAwaited(each.second.tap);
    }));
}

void CBuildingDataManager::cancelNowBuildingStatus(BuildingState status, int position)
{
    const CMainCityBuilding* building = getBuilding(position);
    // A status that no longer matches means that the work has ended or changed in the meantime,
    // and then nothing is sent.
    if (!building || building->getNowStatus() != status) return;
    switch (status) {
    case kConstructing: return request(BuildingOperation::CancelBuilding, position);
    case kUpgrading: return request(BuildingOperation::CancelUpgrade, position);
    case kRemoving: return request(BuildingOperation::CancelRemoval, position);
    // An idle building has nothing to cancel: for it the call means removal, which goes on below
    // the switch.
    case kIdle: break;
    }
    const auto& levels = CBuildingLevelUpConfig::singleton();
    const auto* row = levels.getBuildInfo(building->getBuildTpye(), building->getLevel());
    const auto* info = building->getClientInfo();
    if (!row || !info || !levels.isBuildingCanRemove(building->getBuildTpye())) return;
    if (CWorkerManger::singleton().askForRemover(row->remove_time, info->name_tid))
        request(BuildingOperation::Remove, position);
}

void CBuildingDataManager::sendFinfishNow(int position)
{
    const CMainCityBuilding* building = getBuilding(placeOf(position));
    // A timer that fires late finds the building gone or idle and sends nothing.
    if (!building || !building->isBusy()) return;
    const BuildingState status = building->getNowStatus();
    request(
        status == kConstructing    ? BuildingOperation::FinishBuilding
            : status == kUpgrading ? BuildingOperation::FinishUpgrade
                                   : BuildingOperation::FinishRemoval,
        position);
}

void CBuildingDataManager::setStorage(int position, double amount)
{
    auto* building = lookUp(m_state.buildings, position);
    if (!building) return;
    building->setStorage(amount);
    buildingChanged(position);
}

void CBuildingDataManager::keepHarvests()
{
    for (auto& [position, building] : m_state.buildings)
        building.setStorage(building.getStorage());
}

void CBuildingDataManager::sendItemBuildSpeedUp(int position, int item, int count) const
{
    send(CMSG_BUILDING_OPERAT_REQUEST{
        .operation = uint8_t(BuildingOperation::SpeedUpWithItems),
        .position = int16_t(position),
        .kindOrItem = item,
        .itemCount = count});
}

void CBuildingDataManager::apply(const MSG_BUILDING_INFO& info)
{
    if (!CClientBuildingConfigManager::singleton().getInfo(info.kind, 1)) return; // of a later version
    const int position = placeOf(info.position);
    auto& building = m_state.buildings[position];
    // Has to be read before setInfo overwrites the old job: it tells whether the work had already
    // run out on this side.
    const bool wasOver = building.isBusy() && !building.job().secondsLeft();
    building.setInfo(info);
    // The new info settles what was open for this position: the next harvest may be sent at once,
    // and the order no longer counts as holding a builder.
    m_state.collectedSec.erase(info.position);
    m_state.orders.erase(info.position);
    building.setIndex(position);
    auto& end = m_state.ends[info.position];
    if (end && wasOver && info.state && !info.secondsLeft)
        return; // refused: its report goes on, ever more slowly
    // The new end time replaces the old timer, which would otherwise report at the wrong moment or
    // for work that was given up; an idle building gets none.
    end.reset();
    if (!info.state) return;
    end = reportEnd(info.secondsLeft, [this, position = info.position] { sendFinfishNow(position); });
}

void CBuildingDataManager::restartEnds() // after the buildings have moved
{
    // Each timer carries the position it was made for, so after a move the old ones would report
    // for the wrong place.
    m_state.ends.clear();
    for (const auto& [position, building] : m_state.buildings) {
        if (!building.isBusy()) continue;
        m_state.ends[position] =
            reportEnd(building.job().secondsLeft(), [this, at = position] { sendFinfishNow(at); });
    }
}

void CBuildingDataManager::collect(int position)
{
    constexpr int64_t kAnswerSec = 5;
    const int64_t now = SSTimer::getTimeCountSEC();
    const auto [asked, isNew] = m_state.collectedSec.try_emplace(position, now);
    // A repeat is dropped while the answer is out, but for less than 5 seconds: after a request at
    // second 100, a tap at 104 is ignored and one at 105 sends again. apply clears the entry as
    // soon as new info arrives.
    if (!isNew && now - asked->second < kAnswerSec) return;
    asked->second = now;
    m_state.lastCollected = position;
    collected(position); // while it still holds something
    request(BuildingOperation::Collect, position);
    onNotifyMessageChanged();
}

void CBuildingDataManager::collectSameTypeRes(int kind)
{
    // A new call replaces what is left of an earlier round. The queue holds positions and not
    // pointers, because buildings may change or vanish between two steps.
    m_state.toCollect.clear();
    for (const auto& [position, building] : m_state.buildings)
        if (building.getBuildTpye() == kind && building.getNowStatus() != kConstructing &&
            building.isResourceFull())
            m_state.toCollect.push_back(position);
    collectNext();
}

void CBuildingDataManager::collectNext()
{
    constexpr int kPauseMs = 100;
    // The first field is collected at once and the others 100 ms apart, so ten take about 900 ms.
    // The timer fires once more after the last one and stops here.
    if (m_state.toCollect.empty()) return;
    const int position = m_state.toCollect.front();
    m_state.toCollect.pop_front();
    collect(position);
    if (!m_state.collector) m_state.collector = DelayCaller::create([this] { collectNext(); });
    m_state.collector->start(kPauseMs);
}

CBuildingDataManager::Lock CBuildingDataManager::getSpecBuildingCurState(int kind) const
{
    static const std::map<int, int> s_functions = {{7, 3}, {8, 23}, {kBank, 8}}; // of the table of unlocks
    const int* function = lookUp(s_functions, kind);
    // A kind outside the table is never locked, and a locked one is reported as such even if its
    // building stands.
    if (function && !PlotTaskManager::singleton().isMainUIFunctionUnlock(*function)) return Lock::Locked;
    return getBuildingByType(kind) ? Lock::Stands : Lock::Free;
}

void CBuildingDataManager::onMsgSynBuildingBaseInfo(const CMSG_BUILDING_INFO& m)
{
    // A new day and a lost connection bring them all, too: what waits to be shown still does.
    m_state = {.rewards = std::move(m_state.rewards), .edit = std::move(m_state.edit)};
    for (const auto& info : m.buildings)
        apply(info);
    ILogicState::onChange();
    cityChanged();
}

void CBuildingDataManager::msgUpdateBuilding(const CMSG_UPDATE_BUILDING& m)
{
    apply(m.building);
    buildingChanged(placeOf(m.building.position));
}

void CBuildingDataManager::onMsgSynSingleBuilding(const CMSG_BUILDING_OPERAT_RETURN& m)
{
    const int position = placeOf(m.building.position);
    // The old status is read now, because apply overwrites the building in place and erase would
    // leave this pointer dangling.
    const CMainCityBuilding* before = getBuilding(position);
    const bool wasBusy = before && before->isBusy();
    const auto operation = BuildingOperation(m.operation);
    const bool isNew =
        operation == BuildingOperation::BuildForGold || (before && before->getNowStatus() == kConstructing);
    // This signal comes before the change, while the building is still in the map and listeners
    // can read it.
    if (operation == BuildingOperation::CancelBuilding || operation == BuildingOperation::CancelUpgrade)
        buildingGivenUp(position);
    if (operation == BuildingOperation::FinishRemoval || operation == BuildingOperation::CancelBuilding) {
        m_state.buildings.erase(position);
        m_state.ends.erase(m.building.position);
    } else {
        apply(m.building);
    }
    ILogicState::onChange();
    buildingChanged(position);
    const CMainCityBuilding* now = getBuilding(position);
    const bool isCancelled =
        operation == BuildingOperation::CancelUpgrade || operation == BuildingOperation::CancelRemoval;
    const bool atOnce =
        operation == BuildingOperation::BuildForGold || operation == BuildingOperation::UpgradeForGold;
    // Work counts as finished when the building is idle now and was either busy before or ordered
    // at once for gold. A cancelled upgrade or removal also ends idle, hence the exception; a
    // removed building is no longer found.
    if (now && !now->isBusy() && !isCancelled && (wasBusy || atOnce)) {
        const int kind = now->getBuildTpye();
        workFinished(position);
        // A new building of kind 7 raises BuildingStands0 and BuildingStands7; a finished upgrade
        // raises neither.
        for (const int each : {0, kind}) // scripts wait for any, or for one of a kind
            if (isNew) raise("BuildingStands" + std::to_string(each));
    }
    constexpr int kCloseItsScreen = 19;
    if (m.operation == kCloseItsScreen) raise("CLOSE_HOLD_INFO", position);
}

void CBuildingDataManager::onMsgBuildingUpReward(const CMSG_SYN_UPGRADE_REWARD& m)
{
    if (m.cityLevel < 2) return; // its window waits until a tutorial ends: what it tells of is his already
    const SLevelReward reward{m.cityLevel, m.rewardFlag};
    const auto& table = CUpRewardConfig::singleton();
    if (!(reward.isCastle() ? table.getCityReward(reward.level) : table.getLordReward(reward.level))) return;
    // The queue is filled before the signal, so a listener can call takeUpReward at once.
    m_state.rewards.push_back(reward);
    rewardsWait();
}

std::optional<SLevelReward> CBuildingDataManager::takeUpReward()
{
    if (m_state.rewards.empty()) return {};
    const SLevelReward next = m_state.rewards.front();
    m_state.rewards.pop_front();
    return next;
}

void CBuildingDataManager::onMsgLostReturn(const CMSG_NOTIFY_CASTLE_REBUILD&)
{
    castleRebuilt();
}

MADE_HERE(CBuildingDataManager);

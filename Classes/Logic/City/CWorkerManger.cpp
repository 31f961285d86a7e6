/*
 * Keeps the list of builders as the last server message gave it and answers whether one of them
 * can take on a work. onMsgUpdateInfo replaces the whole state; entry 0 is read as the first
 * builder, entry 1 as the hired one. The question methods combine that list with
 * CBuildingDataManager, which knows the running jobs and the works already ordered. askForWorker
 * and askForRemover build on them and tell the player, through hireWanted or a message, why a work
 * can't start.
 */
#include "Logic/City/CWorkerManger.h"

#include "Config/Building.h"
#include "Config/Text.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Question.h"
#include "Logic/Tip.h"
#include "Protocol/City/BuildingMsg.h"

static constexpr int kNotificationKind = 1;

CWorkerManger::CWorkerManger() : INotifyMsgListioner(kNotificationKind) {}

void CWorkerManger::init()
{
    receive(&CWorkerManger::onMsgUpdateInfo);
    auto& buildings = CBuildingDataManager::singleton();
    listen(buildings.buildingChanged, [this](int) { onNotifyMessageChanged(); });
    listen(buildings.cityChanged, [this] { onNotifyMessageChanged(); });
}

void CWorkerManger::requestEmploy(int periods) const
{
    // Clamped before the cast to 8 bits: 300 becomes 255, where the bare cast would give 44, and 0
    // becomes 1.
    send(CMSG_EMPLOY_WORKER_REQUEST{.workerId = 1, .periods = uint8_t(std::clamp(periods, 1, 255))});
}

const ClientWorkerInfo* CWorkerManger::getWorkerInfo(int index) const
{
    return index >= 0 && size_t(index) < m_state.workers.size() ? &m_state.workers[index] : nullptr;
}

void CWorkerManger::updateWorkerTime(int index, int64_t seconds)
{
    if (!getWorkerInfo(index)) return;
    // The time counts from now and replaces what was left; 0 ends the hire at once, which is how
    // the hireEnd timer uses it.
    m_state.workers[index].endSec = SSTimer::getTimeCountSEC() + seconds;
    workersChanged();
}

bool CWorkerManger::isIdle(const ClientWorkerInfo& worker) const
{
    // Ordered works claim idle builders from the front. With one ordered work and both builders
    // free, the first sees 1 and is not idle, the second sees 1 - 1 = 0 and is. The entry is found
    // by its address, so the argument must be an element of m_state.workers, not a copy.
    int ordered = CBuildingDataManager::singleton().countOrderedWorks(); // the first idle ones go there
    for (const auto& before : m_state.workers) {
        if (&before == &worker) break;
        ordered -= before.isIdle();
    }
    return worker.isIdle() && ordered <= 0;
}

bool CWorkerManger::isWorkerFree() const
{
    const auto* first = getWorkerInfo(0);
    return !first || isIdle(*first);
}

bool CWorkerManger::isHaveWorkerFree() const
{
    const auto* second = getWorkerInfo(1);
    if (!second) return false;
    return (second->getTime() > 0 && isIdle(*second)) || isWorkerFree();
}

bool CWorkerManger::isHaveWorkerFree(int64_t needSec, int64_t& remainSec, int64_t& missingSec) const
{
    const auto* second = getWorkerInfo(1);
    if (!second) return false;
    const int64_t hired = second->getTime();
    if (hired <= 0 || !isIdle(*second)) return isWorkerFree();
    if (isWorkerFree() || hired >= needSec) return true;
    // Both results are written just on this path. askForRemover therefore starts with zeros, to
    // tell a hire that is too short from busy builders.
    remainSec = hired;
    missingSec = needSec - hired;
    return false;
}

bool CWorkerManger::askForWorker(int64_t needSec, const std::string& nameTid)
{
    if (isWorkerFree()) return true;
    BuyWorkerTimeParam hire{.neededSec = needSec, .nameTid = nameTid};
    if (!isGoldWorkerFree(needSec, hire.hiredSec, hire.missingSec)) {
        showTip({.textId = "ui_crete_page_building_click_tip"});
        return false;
    }
    if (hire.missingSec) hireWanted(hire);
    return !hire.missingSec;
}

bool CWorkerManger::askForRemover(int64_t needSec, const std::string& nameTid)
{
    BuyWorkerTimeParam hire{.neededSec = needSec, .nameTid = nameTid};
    if (isHaveWorkerFree(needSec, hire.hiredSec, hire.missingSec)) return true;
    if (hire.missingSec)
        hireWanted(hire);
    else
        askPlayer({.textId = "build_remove_cue_full", .buttonTextId = "ui_msg_btn_confirm"});
    return false;
}

bool CWorkerManger::isGoldWorkerFree(int64_t needSec, int64_t& remainSec, int64_t& missingSec) const
{
    const auto* second = getWorkerInfo(1);
    if (!second) return true;
    remainSec = second->getTime();
    const bool works = remainSec > 0 && !isIdle(*second);
    // An idle builder hired for 600 more seconds and a work of 3600 give 3000 missing;
    // askForWorker then signals hireWanted and returns false.
    missingSec = works ? 0 : std::max<int64_t>(0, needSec - remainSec);
    return !works;
}

int64_t CWorkerManger::getWorkSec(const ClientWorkerInfo* worker) const
{
    const auto* building = worker ? CBuildingDataManager::singleton().getBuilding(worker->position) : nullptr;
    return building && building->isBusy() ? building->job().secondsLeft() : 0;
}

const ClientWorkerInfo* CWorkerManger::getShortestTimeWorker() const
{
    const auto *first = getWorkerInfo(0), *second = getWorkerInfo(1);
    const bool isHired = second && second->getTime() > 0;
    return isHired && getWorkSec(first) > getWorkSec(second) ? second : first;
}

bool CWorkerManger::isBuyWorkerPackage() const
{
    const auto* second = getWorkerInfo(1);
    return second && second->hireSec == ClientWorkerInfo::kForGood;
}

INotifyMsgListioner::Notifications CWorkerManger::getNotifications() const
{
    // Keyed by position, so two builders at one building give one notification, and the list comes
    // out in ascending order of position.
    std::map<int, Notification> byPosition;
    for (const auto& worker : m_state.workers) {
        const auto* building = CBuildingDataManager::singleton().getBuilding(worker.position);
        if (!building || building->getNowStatus() == kRemoving) continue;
        const auto* kind = CClientBuildingConfigManager::singleton().getInfo(building->getBuildTpye(), 1);
        // An upgrade is announced with the level it leads to: level 4 while upgrading gives 5.
        const int level = building->getLevel() + (building->getNowStatus() == kUpgrading);
        byPosition[worker.position] = {
            .afterSec = getWorkSec(&worker),
            .values = {kind ? tr(kind->name_tid) : "", std::to_string(level)}};
    }
    Notifications all;
    for (const auto& [position, notification] : byPosition)
        all.push_back(notification);
    return all;
}

void CWorkerManger::onMsgUpdateInfo(const CMSG_WORKER_INFO& m)
{
    m_state = {};
    for (const auto& [number, position, hireSec] : m.workers) {
        m_state.workers.push_back({number, position, hireSec, SSTimer::getTimeCountSEC() + hireSec});
        if (hireSec <= 0 || hireSec == ClientWorkerInfo::kForGood) continue;
        m_state.hireEnd = DelayCaller::create([this] { updateWorkerTime(1, 0); });
        // Multiplied in 64 bits: thirty days are 2,592,000 seconds, and their milliseconds no
        // longer fit in a signed 32-bit int.
        m_state.hireEnd->start(hireSec * int64_t(1000));
    }
    onNotifyMessageChanged();
    workersChanged();
}

MADE_HERE(CWorkerManger);

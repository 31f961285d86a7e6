// The works of the city in the queue panel: builders, research, wishes, the patrol and armies.
#include "Base/DateTime.h"
#include "Config/City.h"
#include "Config/Client.h"
#include "Config/Research.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CWishPoolManager.h"
#include "Logic/City/CWorkerManger.h"
#include "Logic/City/NextBuilding.h"
#include "Logic/Hero/CHideSoldierManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Science/CScienceManager.h"
#include "UI/Building/BuildingOrder.h"
#include "UI/Building/SpeedUpQueue.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/MainUI/BuyWorkerTime.h"
#include "UI/MainUI/HudCalls.h"
#include "UI/MainUI/QueueSlots.h"
#include "UI/Map/CMapTimeProgressInfo.h"

// Builders

void goToWork(int builder)
{
    // Without such a builder nothing happens and the panel stays open. In every other case it is
    // closed first, so that it does not cover what the tap leads to.
    const ClientWorkerInfo* worker = CWorkerManger::singleton().getWorkerInfo(builder);
    if (!worker) return;
    HudCalls::closeQueues();
    // A builder with a place is followed there, even if his hired time has run out; only an idle
    // one is asked about hire and next work.
    if (!worker->isIdle()) return void(goToBuilding(worker->position));
    if (builder && worker->getTime() < 1) {
        showUniqueDialog<BuyWorkerTime>();
        return;
    }
    // A position is a building that already stands and goes first; with only a kind, the way leads
    // to a free plot for it. If neither is set, there is nothing left to build.
    const NextWork next = findNextBuilding(builder);
    if (next.position) return void(goToBuilding(next.position));
    if (next.kind) return void(goToFreePlot(next.kind));
    CSystemTip::showTid("main_ui_queue_all_built");
}

static QueueSlot builderSlot(const ClientWorkerInfo& worker)
{
    const int builder = worker.number;
    QueueSlot slot{
        .icon = queuePicture(builder ? "jianzaoduilie_icon3" : "jianzaoduilie_icon2"),
        .title = queueTitle(builder + 1)};
    slot.tap = [builder] { goToWork(builder); };
    const CMainCityBuilding* building = buildings().getBuilding(worker.position);
    // Only a busy building makes the slot a running one. A builder whose building is not busy yet
    // falls through to the idle slot below, though a tap still leads to his place.
    if (building && building->isBusy()) {
        slot.title = buildingKindName(building->getBuildTpye());
        showRunning(slot, SpeedUpTarget::Building, worker.position);
        return slot;
    }
    // Set only now, because the button of a running work is left to showRunning.
    slot.press = slot.tap;
    const bool isHired = !builder || worker.getTime() > 0, hasWork = findNextBuilding(builder).kind;
    // Hire comes before all else, as a builder who is not hired can't take up work. A hired one
    // with nothing to build gets no button and does not count as waiting.
    slot.button = !isHired ? QueueSlot::Hire : hasWork ? QueueSlot::Go : QueueSlot::None;
    slot.isWaiting = isHired && hasWork;
    if (!isHired)
        slot.hint = tr("main_ui_queue_cell_tip2");
    else if (builder && CWorkerManger::singleton().isBuyWorkerPackage())
        slot.hint = tr("main_ui_queue_cell_tip1");
    else if (builder)
        slot.hint = tr("ui_main_queue_time", FormatTimeString(worker.getTime(), 3));
    return slot;
}

static const QueueKind s_builders(kQueueBuilders, [] {
    std::vector<QueueSlot> slots;
    for (const ClientWorkerInfo& worker : CWorkerManger::singleton().getWorkers())
        slots.push_back(builderSlot(worker));
    return slots;
});

// Research

static const QueueKind s_research(kQueueResearch, [] {
    const auto& science = CScienceManager::singleton();
    const int position = buildings().getHighestLvlBuidingIndex(kAcademy);
    // Positions start at 1, so less means that there is no academy, and the empty list leaves
    // research out of the panel.
    if (position < 1) return std::vector<QueueSlot>();
    QueueSlot slot{.icon = queuePicture("kejiyanjiu_icon2"), .title = queueTitle(3)};
    slot.tap = [] { ScreenClasses::openOrTell("CScienceMainUI"); };
    if (science.isResearchScienceNow()) {
        const int running = science.getAllScienceInfo()->runningId;
        if (const auto* row = ScienceConfig::singleton().getScienceInfoByScienceId(running))
            slot.title = tr(row->Tid);
        // Must come before the test below, which reads the button that this call has chosen.
        showRunning(slot, SpeedUpTarget::Research, position);
        if (slot.button == QueueSlot::Finish)
            slot.press = [] { CScienceManager::singleton().sendMsgCompleteByTimeOver(); };
    } else if (!science.isAllKnown()) {
        // When all is known the slot is not marked idle, but it keeps its title and its tap.
        slot.idle();
    }
    return std::vector{slot};
});

// Wishes and the patrol

static const QueueKind s_wishes(kQueueWishes, [] {
    if (!buildings().getBuildingByType(kWishPool)) return std::vector<QueueSlot>();
    const int free = CWishPoolManager::singleton().getFreeTimesWish();
    return std::vector{QueueSlot{
        .icon = queuePicture("xuyuan_icon2"),
        .title = tr("main_ui_queue_wish_title"),
        .hint = tr("main_ui_queue_wish_num", free),
        .button = free ? QueueSlot::Finish : QueueSlot::Go,
        .isWaiting = free > 0,
        .press = [] { ScreenClasses::openOrTell("CWishPoolUI"); }}};
});

static const QueueKind s_patrol(kQueuePatrol, [] {
    const auto& patrol = CHideSoldierManager::singleton();
    if (!buildings().getBuildingByType(kWall)) return std::vector<QueueSlot>();
    return std::vector{QueueSlot{
        .icon = queuePicture("xuncha_icon2"),
        .title = queueTitle(8),
        .job = patrol.job(),
        .button = patrol.isBusy() ? QueueSlot::Busy : QueueSlot::Go,
        .isWaiting = !patrol.isBusy(),
        .press = [] { ScreenClasses::openOrTell("HideSoldierUI"); }}};
});

// Armies

static QueueSlot marchSlot(int number)
{
    return {
        .icon = queuePicture("xingjunduilie_icon1_kongxian"),
        .title = tr(numbered("main_ui_queue_army_title%d", number))};
}

static const QueueKind s_marches(kQueueMarches, [] {
    std::vector<QueueSlot> slots;
    // At least one slot and at most five: a count of 0 gives one, a count of 7 gives five.
    for (int number = 1; number <= std::clamp(GetMainPlayer()->getMaxMarchCount(), 1, 5); ++number)
        slots.push_back(marchSlot(number));
    const auto rows = CMapTimeProgressInfo::getAll();
    // Stops at the shorter list. With 2 marches and 4 slots, the last two stay as marchSlot made
    // them; marches beyond the slots are not shown.
    for (size_t i = 0; i < std::min(rows.size(), slots.size()); ++i) {
        const auto& row = rows[i];
        if (!row.icon.empty()) slots[i].icon = row.icon;
        // The colon comes only with a second part, so a title alone does not end in one.
        slots[i].hint = row.title + (row.below.empty() ? "" : ": " + row.below);
        slots[i].job = row.job;
        if (row.job.secondsLeft() > 0) slots[i].title = row.title; // the time takes the place of the hint
        slots[i].picture = CMapTimeProgressInfo::getActionIcon(row);
        // The row is copied into the closures, because the list it comes from is gone when this
        // function returns, while the slot is tapped later.
        slots[i].press = [row] { CMapTimeProgressInfo::act(row); };
        slots[i].tap = [row] { CMapTimeProgressInfo::goTo(row); };
    }
    return slots;
});

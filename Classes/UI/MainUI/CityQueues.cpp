// The works of the city in the queue panel: builders, soldiers, traps, research, the hospital and the armies.
#include "Config/City.h"
#include "Config/Client.h"
#include "Config/Map.h"
#include "Config/Research.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CWorkerManger.h"
#include "Logic/City/NextBuilding.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Soldier/CTrapManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Building/BuildingOrder.h"
#include "UI/Building/SpeedUpQueue.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/MainUI/BuyWorkerTime.h"
#include "UI/MainUI/QueueSlots.h"

static CBuildingDataManager& buildings()
{
    return CBuildingDataManager::singleton();
}

static std::string picture(const char* name)
{
    return std::string("pmrt_new/ui3/mian/main_list_") + name + ".png";
}

static std::string titleOf(int queue) // of the table of queues
{
    const auto* row = QueueConfig::singleton().getConfigByID(queue);
    return row ? tr(row->Title) : "";
}

static std::string nameOf(int kind)
{
    const auto* look = CClientBuildingConfigManager::singleton().getInfo(kind, 1);
    return look ? tr(look->name_tid) : "";
}

// With the items for it, or at once for gold
static void speedUp(SpeedUpTarget::Kind kind, int position)
{
    if (hasSpeedUpItem(kind)) return ScreenClasses::openOrTell("CItemSpeedUpUI", SpeedUpTarget{position, kind});
    const SpeedUpQueue* queue = findSpeedUpQueue(kind);
    if (!queue || !queue->payGold) return ScreenClasses::openOrTell("CItemSpeedUpUI", SpeedUpTarget{position, kind});
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "build_gold_up_text",
         .buttonText = "build_gold_up_btn",
         .cost = queue->gold(position),
         .checkGold = true,
         .remainingSec = int(queue->job(position).secondsLeft())},
        [queue, position](eMessageBoxEvent event) {
            if (event == kBoxConfirmed) queue->payGold(position);
        });
}

// A running work: its end is free, or it can be shortened.
static void showRunning(QueueSlot& slot, SpeedUpTarget::Kind kind, int position)
{
    const SpeedUpQueue* queue = findSpeedUpQueue(kind);
    slot.job = queue->job(position);
    const bool isFree = queue->finishFree && !queue->secondsToPay(position);
    slot.button = isFree ? QueueSlot::Finish : QueueSlot::SpeedUp;
    slot.press = [queue, kind, position, isFree] {
        isFree ? queue->finishFree(position) : speedUp(kind, position);
    };
}

// Builders

void goToWork(int builder)
{
    const ClientWorkerInfo* worker = CWorkerManger::singleton().getWorkerInfo(builder);
    if (!worker) return;
    if (!worker->isIdle()) {
        if (!NewCityMapUI::_getDialog()) ScreenClasses::open("KingdomMap");
        return goToBuilding(worker->position);
    }
    if (builder && worker->getTime() < 1) {
        showUniqueDialog<BuyWorkerTime>();
        return;
    }
    const int next = findNextBuilding(builder);
    if (!next) return;
    if (!NewCityMapUI::_getDialog()) ScreenClasses::open("KingdomMap");
    goToKind(next);
}

static QueueSlot builderSlot(const ClientWorkerInfo& worker)
{
    const int builder = worker.number;
    QueueSlot slot{
        .icon = picture(builder ? "jianzaoduilie_icon3" : "jianzaoduilie_icon2"), .title = titleOf(builder + 1)};
    slot.tap = [builder] { goToWork(builder); };
    const CMainCityBuilding* building = buildings().getBuilding(worker.position);
    if (building && building->isBusy()) {
        slot.title = nameOf(building->getBuildTpye());
        showRunning(slot, SpeedUpTarget::Building, worker.position);
        return slot;
    }
    slot.press = slot.tap;
    const bool isHired = !builder || worker.getTime() > 0;
    slot.button = isHired ? QueueSlot::Go : QueueSlot::Hire;
    slot.isWaiting = isHired;
    if (!isHired) slot.hint = tr("main_ui_queue_cell_tip2");
    return slot;
}

static const QueueKind s_builders(kQueueBuilders, [] {
    std::vector<QueueSlot> slots;
    for (const ClientWorkerInfo& worker : CWorkerManger::singleton().getWorkers())
        slots.push_back(builderSlot(worker));
    return slots;
});

// Soldiers and traps

static void addBarracks(std::vector<QueueSlot>& slots, int type, const char* icon)
{
    auto& soldiers = LogicNewSoldier::singleton();
    const int kind = LogicNewSoldier::getBuildingTypeBySoldierType(type);
    const int position = buildings().getHighestLvlBuidingIndex(kind);
    if (position < 1) return;
    QueueSlot slot{.icon = picture(icon), .title = nameOf(kind)};
    slot.tap = [position] { ScreenClasses::openOrTell("CFariyProduceUI", position); };
    const SoldierTraining* training = soldiers.getProduceInfo(type);
    if (!training || training->num <= 0) {
        slot.button = QueueSlot::Go;
        slot.isWaiting = true;
        slot.press = slot.tap;
    } else if (soldiers.isCanClaim(type)) {
        slot.button = QueueSlot::Finish;
        slot.isWaiting = true;
        slot.press = slot.tap = [type] { LogicNewSoldier::singleton().requestSoldierProduceOver({type}); };
    } else {
        if (const auto* soldier = LogicNewSoldier::getSoldierConfigById(training->soldierId))
            slot.title = tr("ui_main_queue_cell_fairy", tr(soldier->Name));
        showRunning(slot, SpeedUpTarget::Training, position);
    }
    slots.push_back(std::move(slot));
}

static void addTraps(std::vector<QueueSlot>& slots)
{
    const auto& traps = CTrapManager::singleton();
    const int position = buildings().getHighestLvlBuidingIndex(kTrapWorkshop);
    if (position < 1) return;
    QueueSlot slot{.icon = picture("troops_icon1_xianjing"), .title = titleOf(4)};
    slot.tap = [] { ScreenClasses::openOrTell("CreateTrapPageDetailUI"); };
    if (traps.getRemainTime() > 0) {
        showRunning(slot, SpeedUpTarget::Traps, position);
    } else if (traps.getNowCreateNum() > 0) {
        slot.button = QueueSlot::Finish;
        slot.press = slot.tap = [] { CTrapManager::singleton().sendNormalCollect(); };
        slot.isWaiting = true;
    } else {
        slot.button = QueueSlot::Go;
        slot.press = slot.tap;
        slot.isWaiting = traps.getAllTrapNum() < CTrapManager::getConfigMaxCapacity();
    }
    slots.push_back(std::move(slot));
}

static const QueueKind s_training(kQueueTraining, [] {
    std::vector<QueueSlot> slots;
    addBarracks(slots, 1, "troops_icon1_bubing");
    addBarracks(slots, 2, "troops_icon1_qibing");
    addBarracks(slots, 4, "troops_icon1_gongbing");
    addBarracks(slots, 8, "troops_icon1_qixie");
    addTraps(slots);
    return slots;
});

// Research and the hospital

static const QueueKind s_research(kQueueResearch, [] {
    const auto& science = CScienceManager::singleton();
    const int position = buildings().getHighestLvlBuidingIndex(kAcademy);
    if (position < 1) return std::vector<QueueSlot>();
    QueueSlot slot{.icon = picture("kejiyanjiu_icon2"), .title = titleOf(3)};
    slot.tap = [] { ScreenClasses::openOrTell("CScienceInfoUI"); };
    if (science.isResearchScienceNow()) {
        const int running = science.getAllScienceInfo()->runningId;
        if (const auto* row = ScienceConfig::singleton().getScienceInfoByScienceId(running))
            slot.title = tr(row->Tid);
        showRunning(slot, SpeedUpTarget::Research, position);
    } else {
        slot.button = QueueSlot::Go;
        slot.isWaiting = true;
        slot.press = slot.tap;
    }
    return std::vector{slot};
});

static const QueueKind s_healing(kQueueHealing, [] {
    const auto& soldiers = LogicNewSoldier::singleton();
    const int injured = soldiers.getAllInjureNum();
    const bool isHealing = soldiers.getRemainCureTime() > 0;
    if (!injured && !isHealing) return std::vector<QueueSlot>();
    QueueSlot slot{
        .icon = picture("shangbingzhiliao_icon2"),
        .title = titleOf(6),
        .hint = tr("main_ui_queue_cell_tip4", getFormatCount(injured))};
    slot.tap = [] { ScreenClasses::openOrTell("CFariyReliveUI"); };
    if (isHealing) {
        showRunning(slot, SpeedUpTarget::Healing, buildings().getHighestLvlBuidingIndex(kHospital));
    } else {
        slot.button = QueueSlot::Go;
        slot.isWaiting = true;
        slot.press = slot.tap;
    }
    return std::vector{slot};
});

// Armies

static QueueSlot marchSlot(int number)
{
    return {
        .icon = picture("xingjunduilie_icon1_kongxian"), .title = tr(numbered("main_ui_queue_army_title%d", number))};
}

static void showMarch(QueueSlot& slot, int kind, const RunningJob& job, Vec2 tile)
{
    if (const auto* icon = CClientMapConfig::singleton().getMarchIcon(kind % kMarchHome)) slot.icon = *icon;
    slot.job = job;
    slot.button = QueueSlot::Go;
    slot.press = slot.tap = [tile] { raise("MAP_FOCUS", std::pair(int(tile.x), int(tile.y))); };
}

static const QueueKind s_marches(kQueueMarches, [] {
    const KingdomMap& map = KingdomMap::singleton();
    std::vector<QueueSlot> slots;
    for (int number = 1; number <= std::clamp(GetMainPlayer()->getMaxMarchCount(), 1, 5); ++number)
        slots.push_back(marchSlot(number));
    size_t next = 0;
    for (const auto& [id, march] : map.getOwnerMarches())
        if (next < slots.size())
            showMarch(slots[next++], march.marchType, march.job(), march.destination());
    for (const auto& [queue, gathering] : map.getGatherings())
        if (next < slots.size())
            showMarch(
                slots[next++], kMarchGather, gathering.job(), {float(gathering.tileX), float(gathering.tileY)});
    return slots;
});

// Soldiers, traps and the hospital: in the queue panel, and how they are sped up.
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Soldier/CTrapManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Building/SpeedUpQueue.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/MainUI/QueueSlots.h"

// Speed-ups are addressed by place, soldier data by type; this leads from one to the other. It
// gives 0 when nothing stands at the place.
static int soldierTypeAt(int place) // of the building that trains there
{
    const CMainCityBuilding* building = buildings().getBuilding(place);
    return building ? LogicNewSoldier::getSoldierTypeByBuildingType(building->getBuildTpye()) : 0;
}

static std::string trainedSoldier(int place)
{
    // Goes from the place to its type, to the training there and to the soldier's row. If there is
    // no training or no such row, the name is empty.
    const SoldierTraining* training = soldiers().getProduceInfo(soldierTypeAt(place));
    const auto* soldier = training ? LogicNewSoldier::getSoldierConfigById(training->soldierId) : nullptr;
    return soldier ? tr(soldier->Name) : "";
}

// Constructed at program start, as a static. The functions therefore look up the training when
// they are called and keep nothing of it.
static const SpeedUpRow s_trainingTime(
    SpeedUpTarget::Training,
    {[](int place) { return soldiers().trainingJob(soldierTypeAt(place)); },
     [](int place, int item, int count) {
         // The request needs the soldier's id, which only the running training knows. If it has
         // ended meanwhile, nothing is sent.
         if (const SoldierTraining* training = soldiers().getProduceInfo(soldierTypeAt(place)))
             soldiers().requestSoldierItemSpeedProduce(training->soldierId, item, count);
     },
     [](int place) { soldiers().requestSoldierGoldSpeedProduce(soldierTypeAt(place)); }, nullptr,
     trainedSoldier});
// The place is ignored, as there is one healing job for the whole city. No function for gold is
// given: speedUp sends that case to a command of the building.
static const SpeedUpRow s_healingTime(
    SpeedUpTarget::Healing,
    {[](int) { return soldiers().cureJob(); },
     [](int, int item, int count) { soldiers().requestSoldierItemSpeedCure(item, count); }});
// As with healing, there is a single job, and gold goes by way of the building.
static const SpeedUpRow s_trapTime(
    SpeedUpTarget::Traps,
    {[](int) { return CTrapManager::singleton().job(); },
     [](int, int item, int count) { CTrapManager::singleton().sendItemSpeedUp(item, count); }});

// Soldiers and traps

static void letFetch(QueueSlot& slot, std::function<void()> fetch) // what is ready
{
    slot.hint = tr("main_ui_queue_cell_ready");
    slot.button = QueueSlot::Finish;
    slot.isWaiting = true;
    // Assigned from right to left: tap takes the function over, then press gets a copy. Both the
    // button and the rest of the cell now fetch, whatever tap did before.
    slot.press = slot.tap = std::move(fetch);
}

static void addBarracks(std::vector<QueueSlot>& slots, int type, const char* icon)
{
    auto& soldiers = LogicNewSoldier::singleton();
    const int kind = LogicNewSoldier::getBuildingTypeBySoldierType(type);
    // One building stands for all of its kind, that of the highest level. Below 1 there is none,
    // and the kind gets no row.
    const int position = buildings().getHighestLvlBuidingIndex(kind);
    if (position < 1) return;
    QueueSlot slot{.icon = queuePicture(icon), .title = buildingKindName(kind)};
    // Must be set before idle(), which copies tap into press.
    slot.tap = [position] { ScreenClasses::openOrTell("CFariyProduceUI", position); };
    const SoldierTraining* training = soldiers.getProduceInfo(type);
    // A training record with no soldiers in it counts as idle, just like a missing one.
    if (!training || training->num <= 0) {
        slot.idle();
    } else if (soldiers.isCanClaim(type)) {
        // Tested before the running case, so finished soldiers offer to be fetched and not to be
        // sped up.
        letFetch(slot, [type] { LogicNewSoldier::singleton().requestSoldierProduceOver({type}); });
    } else {
        // Only a running training names the soldier; otherwise the title stays that of the
        // building.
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
    QueueSlot slot{.icon = queuePicture("troops_icon1_xianjing"), .title = queueTitle(4)};
    slot.tap = [] { ScreenClasses::openOrTell("CreateTrapPageDetailUI"); };
    // The time is asked first, so traps still in the making are not offered as ready. A number
    // without time left means that they can be collected.
    if (traps.getRemainTime() > 0) {
        showRunning(slot, SpeedUpTarget::Traps, position);
    } else if (traps.getNowCreateNum() > 0) {
        letFetch(slot, [] { CTrapManager::singleton().sendNormalCollect(); });
    } else {
        slot.button = QueueSlot::Go;
        slot.press = slot.tap;
        // Unlike idle(), this asks for attention only while there is room: 480 traps of 500 set
        // the dot, 500 of 500 leave it off. The button stays in both cases.
        slot.isWaiting = traps.getAllTrapNum() < CTrapManager::getConfigMaxCapacity();
    }
    slots.push_back(std::move(slot));
}

// The order of these calls is the order of the rows. Buildings that are not there leave no gap.
static const QueueKind s_training(kQueueTraining, [] {
    std::vector<QueueSlot> slots;
    addBarracks(slots, 1, "troops_icon1_bubing");
    addBarracks(slots, 2, "troops_icon1_qibing");
    addBarracks(slots, 4, "troops_icon1_gongbing");
    addBarracks(slots, 8, "troops_icon1_qixie");
    addTraps(slots);
    return slots;
});

static const QueueKind s_healing(kQueueHealing, [] {
    const auto& soldiers = LogicNewSoldier::singleton();
    const int injured = soldiers.getAllInjureNum();
    const bool isHealing = soldiers.getRemainCureTime() > 0;
    // With nobody injured and no healing under way the list is empty, which removes the whole
    // group from the panel.
    if (!injured && !isHealing) return std::vector<QueueSlot>();
    QueueSlot slot{
        .icon = queuePicture("shangbingzhiliao_icon2"),
        .title = queueTitle(6),
        .hint = tr("main_ui_queue_cell_tip4", getFormatCount(injured))};
    const int hospital = buildings().getHighestLvlBuidingIndex(kHospital);
    slot.tap = [hospital] { goToBuilding(hospital); };
    if (isHealing) {
        showRunning(slot, SpeedUpTarget::Healing, hospital);
    } else {
        slot.idle();
        // Replaces what idle() has just copied from tap: the button opens the healing dialog,
        // while a tap elsewhere on the cell leads to the hospital.
        slot.press = [] { ScreenClasses::openOrTell("CFariyReliveUI"); };
    }
    return std::vector{slot};
});

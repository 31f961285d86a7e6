// What the buildings of soldiers, the hospital, the trap workshop and the wall show and offer.
#include "App/AudioManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/CHideSoldierManager.h"
#include "Logic/Soldier/CTrapManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/City/BuildingLook.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Soldier/CFariyProduceUI.h"

static int typeOf(const CMainCityBuilding& building)
{
    return LogicNewSoldier::getSoldierTypeByBuildingType(building.getBuildTpye());
}

static void finishForGold(const std::function<RunningJob()>& job, std::function<void()> finish)
{
    const RunningJob now = job();
    if (!now.totalSec || !now.secondsLeft()) return;
    askToFinishForGold(
        [job] { return GetMainPlayer()->getSingleTimeCost(100, job().secondsLeft()); }, job, finish);
}

static void priceAll(tModelPopMenuInfo& button, const RunningJob& job) // no part of it is free
{
    if (job.secondsLeft()) priceButton(button, GetMainPlayer()->getSingleTimeCost(100, job.secondsLeft()));
}

static int signOf(const CMainCityBuilding& building, int usual) // of what waits to be collected
{
    const int own = building.getClientInfo()->tip_effect;
    return own ? own : usual;
}

// Barracks

static void showTraining(const CMainCityBuilding& building, BuildingLook& look)
{
    static constexpr int kSigns[] = {1152, 1154, 1153, 1155}, kSignDone = 8009;
    const int type = typeOf(building);
    const SoldierTraining* training = soldiers().getProduceInfo(type);
    if (!training || training->num <= 0) return look.idle(kSigns[building.getBuildTpye() - kBarracks]);
    if (soldiers().isCanClaim(type))
        return look.collect(signOf(building, kSignDone), [type] {
            constexpr int kFallIn = 5;
            AudioManager::singleton().PlayEffect(kFallIn);
            soldiers().requestSoldierProduceOver({type});
        });
    look.job = soldiers().trainingJob(type);
    look.beginSound = 16;
    look.jobIcon = "icons/soldier.png";
}

template <int Kind>
static void followTraining(LookChanges& changes)
{
    changes.follow(Kind, soldiers().canClaim);
}
static const KindLook s_barracks[] = {
    {28, showTraining, followTraining<28>},
    {29, showTraining, followTraining<29>},
    {30, showTraining, followTraining<30>},
    {31, showTraining, followTraining<31>}};

static void offerTraining(const CMainCityBuilding& building, std::vector<int>& operations)
{
    if (soldiers().getSpecTrainRemainTime(typeOf(building)) <= 0) return;
    operations.push_back(29);
    if (hasSpeedUpItem(SpeedUpTarget::Training)) operations.push_back(28);
}
static const KindOperations s_training[] = {
    {28, offerTraining}, {29, offerTraining}, {30, offerTraining}, {31, offerTraining}};

// The hospital

static const KindLook s_hospital(
    kHospital,
    [](auto&, BuildingLook& look) {
        constexpr int kSignHeal = 1115;
        if (soldiers().getRemainCureTime() > 0) {
            look.job = soldiers().cureJob();
            look.jobIcon = "icons/heal.png";
        } else if (soldiers().getAllInjureNum() > 0) {
            look.idle(kSignHeal);
        }
    },
    [](LookChanges& changes) { changes.follow(kHospital, soldiers().healingChanged); });

static const KindOperations s_healing(kHospital, [](auto&, std::vector<int>& operations) {
    const bool heals = soldiers().getRemainCureTime() > 0;
    operations.push_back(heals ? 13 : 12);
    if (heals && hasSpeedUpItem(SpeedUpTarget::Healing)) operations.push_back(30);
});

// The trap workshop

static bool hasFinishedTraps()
{
    return traps().getNowCreateNum() > 0 && traps().getRemainTime() < 1;
}

static const KindLook s_workshop(
    kTrapWorkshop,
    [](auto& building, BuildingLook& look) {
        constexpr int kSignTrap = 1135, kSignDone = 7005, kHammers = 1041;
        const int most = CTrapManager::getConfigMaxCapacity();
        if (hasFinishedTraps())
            return look.collect(signOf(building, kSignDone), [] { traps().sendNormalCollect(); });
        if (traps().getNowCreateNum() > 0) {
            look.job = traps().job();
            look.jobIcon = "icons/arrow_trap.png";
            look.around = kHammers;
        } else if (most <= 0 || traps().getAllTrapNum() < most) {
            look.idle(kSignTrap);
        }
    },
    [](LookChanges& changes) {
        changes.follow(kTrapWorkshop, traps().trapsChanged);
        constexpr int kDone = 1035;
        changes.play(kTrapWorkshop, traps().trapsFinished, kDone);
    });

static const KindOperations s_traps(kTrapWorkshop, [](auto&, std::vector<int>& operations) {
    operations.push_back(17);
    if (traps().getNowCreateNum() <= 0 || traps().getRemainTime() <= 0) return;
    operations.push_back(20);
    if (hasSpeedUpItem(SpeedUpTarget::Traps)) operations.push_back(27);
});

// The wall: soldiers may hide behind it

static const KindLook s_wall(
    kWall,
    [](auto&, BuildingLook& look) {
        constexpr int kSignHide = 8303;
        if (!CHideSoldierManager::singleton().isBusy()) look.idle(kSignHide);
    },
    [](LookChanges& changes) { changes.follow(kWall, CHideSoldierManager::singleton().patrolChanged); });

static void train(const CMainCityBuilding& building)
{
    showUniqueDialog<CFariyProduceUI>(building.getIndex());
}

static const BuildingAction s_soldierActions[] = {
    {86, train},
    {87, train},
    {88, train},
    {89, train},
    {17,
     [](auto&) {
         if (hasFinishedTraps()) return void(traps().sendNormalCollect()); // before new ones are made
         ScreenClasses::openOrTell(
             traps().getRemainTime() > 0 ? "CreateTrapPageSpeedUI" : "CreateTrapPageDetailUI");
     }},
    {13,
     [](auto&) {
         finishForGold([] { return soldiers().cureJob(); }, [] { soldiers().requestSoldierGoldSpeedCure(); });
     },
     [](auto&, tModelPopMenuInfo& button) { priceAll(button, soldiers().cureJob()); }},
    {20, [](auto&) { finishForGold([] { return traps().job(); }, [] { traps().sendGoldSpeedUp(); }); },
     [](auto&, tModelPopMenuInfo& button) { priceAll(button, traps().job()); }},
    {29,
     [](auto& building) {
         const int type = typeOf(building);
         finishForGold(
             [type] { return soldiers().trainingJob(type); },
             [type] { soldiers().requestSoldierGoldSpeedProduce(type); });
     },
     [](auto& building, tModelPopMenuInfo& button) {
         priceAll(button, soldiers().trainingJob(typeOf(building)));
     }},
};

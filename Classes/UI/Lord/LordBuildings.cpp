// What the smithy and the prison show and offer in the city.
#include "Logic/Lord/LogicLordEquipment.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "UI/City/BuildingLook.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Lord/Equipment/LordPieces.h"

static const KindLook s_smithy(
    kSmithy,
    [](auto&, BuildingLook& look) {
        constexpr int kSignIdle = 8171, kSignFinished = 8170;
        const auto& smithy = LogicLordEquipment::singleton();
        if (!smithy.IsForging()) return look.idle(kSignIdle);
        if (!smithy.isFinished())
            look.job = smithy.job(), look.jobIcon = "icons/anvil.png";
        else if (smithy.hasRoomToTake())
            look.collect(kSignFinished, [] { LogicLordEquipment::singleton().tryGetEquip(); });
        else
            look.idle(kSignFinished); // its ring leads to the store
    },
    [](LookChanges& changes) {
        changes.follow(kSmithy, LogicLordEquipment::singleton().forgeChanged);
        changes.follow(kSmithy, LogicLordEquipment::singleton().piecesChanged);
    });

static const KindOperations s_forging(kSmithy, [](auto&, std::vector<int>& operations) {
    if (LogicLordEquipment::singleton().job().secondsLeft() <= 0) return;
    operations.push_back(113);
    if (hasSpeedUpItem(SpeedUpTarget::Forge)) operations.push_back(112);
});

static int64_t goldToFinish()
{
    return LogicLordEquipment::goldForTime(LogicLordEquipment::singleton().job().secondsLeft());
}

static void finishForging(const CMainCityBuilding&)
{
    const auto left = [] { return LogicLordEquipment::singleton().job().secondsLeft(); };
    if (left() <= 0) return;
    askToBuyAtOnce(
        goldToFinish, whileRuns([] { return LogicLordEquipment::singleton().job(); }),
        [] { LogicLordEquipment::singleton().requestFinish(); }, left);
}

static BuildingAction::Run forgeOr(const char* screen) // a finished piece comes first
{
    return [screen](const CMainCityBuilding&) {
        if (LogicLordEquipment::singleton().isFinished())
            openForge(screen);
        else
            ScreenClasses::openOrTell(screen);
    };
}

static const BuildingAction s_actions[] = {
    {94, forgeOr("CLordEquipUniqueSuit")},
    {95, forgeOr("LordEquipSuitUI")},
    {113, finishForging, [](auto&, tModelPopMenuInfo& button) { priceButton(button, goldToFinish()); }},
};

static const KindLook s_prisonLook(
    kPrison,
    [](auto&, BuildingLook& look) {
        constexpr int kSignPrisoner = 8172;
        if (!LogicLordPrison::singleton().getCatchLordInfos().empty()) look.idle(kSignPrisoner);
    },
    [](LookChanges& changes) { changes.follow(kPrison, LogicLordPrison::singleton().prisonersChanged); });

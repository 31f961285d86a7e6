/*
 * Shows the building dialogs over a small invented town. Most samples call buildTown(), directly
 * or through a helper, which creates the worker manager and tells it the open areas, the buildings
 * and the builders. Positions tie everything together: a dialog is opened on a position that
 * buildTown() has filled, or on kFreePlot, which it leaves empty. The resource samples instead set
 * the player's wood and food and hand a list of needs to BuildingBuyResManager.
 */
#include "Logic/City/BuildingBuyResManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CWorkerManger.h"
#include "Logic/PlayerUser.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/TrapMsg.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Building/CBuildingBuyRes.h"
#include "UI/Building/CBuildingDetailInfo.h"
#include "UI/Building/CBuildingDetailListUI.h"
#include "UI/Building/CCreateListNewBuildingUI.h"
#include "UI/Building/CCreatePageNewBuildingUI.h"
#include "UI/Building/CHonorBuildingDetail.h"
#include "UI/Building/CItemSpeedUpUI.h"
#include "UI/Building/CNewBuildingDetail.h"
#include "UI/Building/CreateTrapPageDetailUI.h"
#include "UI/Building/CreateTrapUI.h"
#include "UI/MainUI/BuyWorkerTime.h"
#include "UI/MainUI/CMainUI.h"
#include "UI/MainUI/MainHelpUI.h"
#include "UI/MainUI/QueuePanel.h"

namespace {

// Both are positions, not kinds. The farm at 71 has kind 52, and 78 must stay out of the list in
// buildTown().
constexpr int kFarm = 71, kFreePlot = 78;

void buildTown() // a town in which both builders are busy
{
    // The time left decides the state: at(21, 21, 7) is idle, while at(5, 5, 4, 4000) is upgrading
    // from level 4 with 4000 seconds to go. The casts are needed because braces do not allow
    // narrowing from int.
    const auto at = [](int position, int kind, int level, int secondsLeft = 0) {
        return MSG_BUILDING_INFO{
            .position = int16_t(position),
            .kind = int16_t(kind),
            .level = int16_t(level),
            .secondsLeft = secondsLeft,
            .state = int8_t(secondsLeft ? kUpgrading : kIdle)};
    };
    CWorkerManger::singleton(); // he and those whom he asks must be there to hear it
    tell(CMSG_BUILDING_BASE_INF{.openAreas = 1});
    tell(CMSG_BUILDING_INFO{
        .buildings = {
            at(1, 1, 8), at(2, 2, 7), at(5, 5, 4, 4000), at(21, 21, 7), at(23, 23, 5), at(24, 24, 3),
            at(25, 25, 5), at(28, 28, 5), at(34, 34, 6), at(kFarm, 52, 6, 900)}});
    // Each worker stands at one of the two positions that have time left, 5 and kFarm. Change
    // these together with the buildings, or a builder would be busy at an idle site. The second
    // one is hired for another 25 hours.
    tell(CMSG_WORKER_INFO{
        .workers = {
            {.workerId = 0, .position = 5}, {.workerId = 1, .position = kFarm, .hireSeconds = 90'000}}});
}

Node* details(int position)
{
    buildTown();
    return showUniqueDialog<CBuildingDetailInfo>(position);
}

// Takes a kind, unlike details(), which takes a position: the farm is 52 here and 71 there.
Node* levels(int kind)
{
    buildTown();
    return showUniqueDialog<CBuildingDetailListUI>({kind, 5});
}

// Ten seconds are left for each trap, so 30 traps take 300 seconds and 0 means that nothing is
// being made. The finished traps stay the same in both cases.
void makeTraps(int count)
{
    buildTown();
    tell(CMSG_TRAP_CONSTRUCTOR_INFO{
        .buildingId = 1, .secondsLeft = count * 10, .buildingCount = count, .traps = {{1, 40}, {2, 12}}});
}

Node* missing(int64_t owned, int wood = 25'000) // resources for a work; the bag may help
{
    // With 12,000 wood owned and 25,000 needed, 13,000 are missing, and all 18,000 food are
    // missing as well. The amounts are set before the manager is asked, and the dialog is opened
    // with the same Upgrade key. The empty callback means no work follows.
    GetMainPlayer()->setValue(kAttrWood, owned);
    GetMainPlayer()->setValue(kAttrFood, 0);
    BuildingBuyResManager::singleton().showBuyDialog(
        BuildingBuyResManager::Upgrade, {{kAttrWood, wood}, {kAttrFood, 18'000}}, [] {});
    return showUniqueDialog<CBuildingUseRes>({BuildingBuyResManager::Upgrade});
}

} // namespace

static const Samples s_city({
    {"building details", [] { return details(kFarm); }, {}, true},
    {"castle details", [] { return details(1); }, {}, true},
    {"hospital details", [] { return details(34); }, {}, true},
    {"embassy details", [] { return details(25); }, {}, true},
    {"all levels", [] { return levels(52); }},
    {"all levels of the storehouse", [] { return levels(5); }},
    {"new building",
     [] {
         buildTown();
         return showUniqueDialog<CCreatePageNewBuildingUI>({kFreePlot});
     }},
    {"upgrade",
     [] {
         buildTown();
         return showUniqueDialog<CNewBuildingDetail>({21});
     },
     {},
     true},
    {"missing resources", [] { return missing(12'000); }, {}, true},
    {"resources that came meanwhile",
     [] {
         // The dialog first opens on the shortage. Then both stocks rise above the 25,000 wood and
         // 18,000 food needed, and the second call asks for the same dialog without a new request.
         missing(12'000);
         GetMainPlayer()->setValue(kAttrWood, 99'000);
         GetMainPlayer()->setValue(kAttrFood, 99'000);
         return showUniqueDialog<CBuildingUseRes>();
     }},
    {"missing resources for gold",
     [] {
         missing(12'000, 2'500'000); // more than the bag holds
         // missing() leaves the dialog for items open, so it is closed before the one for gold
         // takes its place.
         if (auto* items = CBuildingUseRes::_getDialog()) items->closeDirectly();
         return showUniqueDialog<CBuildingBuyRes>({BuildingBuyResManager::Upgrade});
     }},
    {"speed up",
     [] {
         buildTown();
         CMSG_ITEM_INFO items;
         // The bag is filled before the dialog opens; the farm is a fitting target because
         // buildTown() leaves it 900 seconds of work.
         items.items.push_back({10101, 5});
         items.items.push_back({10102, 3});
         tell(items);
         return showUniqueDialog<CItemSpeedUpUI>({kFarm, SpeedUpTarget::Building});
     },
     {},
     true},
    {"honour",
     [] {
         // Tells a castle of level 31 by itself, since the one in buildTown() is only level 8.
         CMSG_BUILDING_INFO city;
         city.buildings.push_back({.position = 1, .kind = 1, .level = 31});
         tell(city);
         return showUniqueDialog<CHonorBuildingDetail>(1);
     },
     {},
     true},
    {"honour skill",
     [] {
         return showUniqueDialog<CHonorSkillInfoUI>({60, 1});
     },
     {},
     true},
    {"building list",
     [] {
         buildTown();
         return showUniqueDialog<CCreateListNewBuildingUI>({kFreePlot});
     },
     {},
     true},
    {"building pages",
     [] {
         buildTown();
         return showUniqueDialog<CCreateNewBuildingUI>({kFreePlot});
     },
     {},
     true},
    {"second builder",
     [] {
         return showUniqueDialog<BuyWorkerTime>(
             {.missingSec = 200'000, .neededSec = 260'000, .nameTid = "w_build_1"});
     }},
    {"waste of time",
     [] {
         return showUniqueDialog<ItemSpeedTips>({10102, 2, 0});
     }},
    {"queue panel",
     [] {
         buildTown();
         auto* hud = showUniqueDialog<CMainUI>();
         // The queue panel is part of the main screen and is opened by clicking its handle;
         // without the screen or the handle the click is skipped.
         if (auto* handle = hud ? hud->ui.find(Name<Widget>("m_pLayerQueue")) : nullptr) handle->click();
         return hud;
     }},
    {"traps",
     [] {
         // A count of zero gives no time left, so the page opens with no work running.
         makeTraps(0);
         return showUniqueDialog<CreateTrapPageDetailUI>();
     }},
    {"all traps",
     [] {
         makeTraps(30);
         return showUniqueDialog<CreateTrapUI>();
     },
     {},
     true},
    {"traps being made",
     [] {
         makeTraps(30);
         return showUniqueDialog<CreateTrapPageSpeedUI>();
     },
     {},
     true},
    {"help pages", [] { return showUniqueDialog<MainHelpUI>(); }},
    {"help territory", [] { return showUniqueDialog<MainHelpTerritory>(); }},
    {"help expedition", [] { return showUniqueDialog<MainHelpExpedition>(); }},
});

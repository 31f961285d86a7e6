// What the city's own kinds of buildings show and offer; those of other features stand beside their screens.
#include "Config/Item.h"
#include "Config/Research.h"
#include "Logic/CLogicStateManager.h"
#include "Logic/City/CBankManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CBuildingFortressManager.h"
#include "Logic/City/COpenAreaManager.h"
#include "Logic/City/CWishPoolManager.h"
#include "Logic/Map/CWatchTowerManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Building/SpeedUpQueue.h"
#include "UI/City/BuildingLook.h"
#include "UI/City/COpeatorBuilding.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Rewards/RewardInfo.h"

// The academy

static const KindLook s_academy(
    kAcademy,
    [](auto&, BuildingLook& look) {
        constexpr int kSignResearch = 1134;
        if (!sciences().isResearchScienceNow())
            return sciences().isAllKnown() ? void() : look.idle(kSignResearch);
        look.jobIcon = "icons/research_flask.png";
        look.work(sciences().job(), [] { sciences().sendMsgCompleteByTimeOver(); });
    },
    [](LookChanges& changes) { changes.follow(kAcademy, sciences().changed); });

static const KindOperations s_research(kAcademy, [](auto&, std::vector<int>& operations) {
    if (!sciences().isResearchScienceNow()) return;
    if (sciences().job().goldToFinish() > 0) {
        operations.push_back(31);
        if (hasSpeedUpItem(SpeedUpTarget::Research)) operations.push_back(32);
    }
    operations.push_back(62);
});

static void finishResearch(const CMainCityBuilding&)
{
    findSpeedUpQueue(SpeedUpTarget::Research)->askToPay(0);
}

static void cancelResearch(const CMainCityBuilding&)
{
    const auto* row =
        ScienceConfig::singleton().getScienceInfoByScienceId(sciences().getAllScienceInfo()->runningId);
    if (!row) return;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"mesbox_queue_research_check", row->Return},
         .stands = whileRuns([] { return sciences().job(); }),
         .buttonText = "item_pop_btn_01"},
        [] { sciences().sendMsgToCancelScienceResearch(); });
}

static const BuildingAction s_actions[] = {
    {31, finishResearch,
     [](auto&, tModelPopMenuInfo& button) { priceButton(button, sciences().job().goldToFinish()); }},
    {62, cancelResearch},
};

// The inn, where the family lives: somebody wants to talk, to play or to hunt

static const KindLook s_inn(
    kInn,
    [](auto&, BuildingLook& look) {
        constexpr int kSignFamily = 20035;
        const auto& wives = WifeDataManager::singleton();
        if (wives.getDailyDialogNum() > 0 || wives.getCanFreePlayGameCheckAllWife() > 0 ||
            wives.getHuntLeftCount() > 0)
            look.idle(kSignFamily);
    },
    [](LookChanges& changes) {
        changes.follow(kInn, WifeDataManager::singleton().wifeChanged);
        changes.follow(kInn, WifeDataManager::singleton().gameStarted);
        changes.follow(kInn, WifeDataManager::singleton().huntStarted);
    });

// The wishing pool

static const KindLook s_wishPool(
    kWishPool,
    [](auto&, BuildingLook& look) {
        constexpr int kSignWish = 7112;
        if (CWishPoolManager::singleton().isHaveFreeTimesWish()) look.idle(kSignWish);
    },
    [](LookChanges& changes) { changes.follow(kWishPool, CWishPoolManager::singleton().changed); });

// The bank

static const KindLook s_bank(
    kBank,
    [](auto&, BuildingLook& look) {
        constexpr int kSignInvest = 9041, kSignGold = 9042;
        auto& bank = CBankManager::singleton();
        if (!bank.isInvested()) return look.idle(kSignInvest);
        if (bank.isDue()) return look.collect(kSignGold, [] { CBankManager::singleton().requestEarn(); });
        look.job = bank.job();
        look.jobIcon = "icons/gold.png";
    },
    [](LookChanges& changes) { changes.follow(kBank, CBankManager::singleton().changed); });

// The embassy: who of the league is here to defend the city

static const KindLook s_embassy(
    kEmbassy,
    [](auto&, BuildingLook& look) {
        const int heroes = CWatchTowerManager::singleton().getDefendHeroNum();
        if (heroes <= 0) return;
        const int64_t room = CBuildingDataManager::singleton().getEmbassySupportArmyNumEx();
        look.tip = BuildingLook::Count;
        look.text = {"build_pub_support_num", FormateNumber(heroes), FormateNumber(room)};
    },
    [](LookChanges& changes) {
        changes.follow(kEmbassy, CWatchTowerManager::singleton().defendHeroNumChanged);
        changes.follow(kEmbassy, GetMainPlayer()->effectsReceived);
        changes.follow(kEmbassy, CLogicStateManager::singleton().changed);
    });

// The holds outside the wall: they fill their cart, then it drives to the city.

static void showHold(const CMainCityBuilding& hold, BuildingLook& look)
{
    constexpr int kSignHold = 8311, kLies = 8312, kProducing = 2;
    if (!COpenAreaManager::singleton().isPositionOpened(hold.getIndex())) return;
    if (hold.getCpartHappyState() < kProducing) {
        look.around = kLies;
        return look.idle(kSignHold);
    }
    const HoldCycle cycle = CBuildingFortressManager::getCycle(hold);
    if (!cycle.allSec) return;
    look.job = {SSTimer::getTimeCountSEC() + cycle.leftSec, cycle.allSec};
    const auto gains =
        CBuildingFortressManager::getDaily(hold.getIndex(), hold.getLevel(), hold.getCpartHappyState());
    look.jobIcon = "icons/cart.png";
    if (cycle.drives || gains.empty()) return;
    const int id = int(gains[0].id);
    const bool isItem = ItemConfig::singleton().getItemInofByID(id);
    look.jobIcon = lookOf({isItem ? RewardInfo::Item : RewardInfo::Attribute, id}).icon;
}

static const KindLook s_holds[] = {{100, showHold}, {101, showHold}, {102, showHold},
                                   {103, showHold}, {104, showHold}, {105, showHold}};

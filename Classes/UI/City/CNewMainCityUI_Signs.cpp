// What of the city is still locked, and signs that belong to no building's roof.
#include "Config/Xml/Unlock.h"
#include "Engine/Scene/Actions.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CBuildingFortressManager.h"
#include "Logic/City/CCityDurableManager.h"
#include "Logic/City/COpenAreaManager.h"
#include "Logic/Friends/FriendsManager.h"
#include "Logic/Task/PlotTaskManager.h"
#include "UI/City/CNewMainCityUI.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Friends/FriendAndHelpUI.h"

static constexpr int kAreas = 3, kBankFunction = 8;
enum {
    kLock = 8168,
    kGivesToFriends = 1304,
    kFriendAsks = 8216,
    kHeart = 8218,
    kWater = 8226,
    kGoods = 8310
}; // effects
using Lock = CBuildingDataManager::Lock;

static COpenAreaManager& areas()
{
    return COpenAreaManager::singleton();
}

static bool isCastleReady(const openArea& area)
{
    return CBuildingDataManager::singleton().getHighestLvl(kCastle) >= area.home_town_lvl;
}

static constexpr Name<> kBankLock{"m_pBuildingEff_10"};

static void showLock(Node* place, bool canOpen)
{
    if (!place || place->getRunningActions()) return; // it springs open just now
    place->removeAllChildren();
    IEffect::adorn(kLock, place, canOpen ? "open" : "autoplay");
}

static void springOpen(Node* place, const std::function<void()>& opened)
{
    constexpr float kOpeningSec = 1.3f;
    if (!place) return opened();
    if (place->getRunningActions()) return; // a second tap
    place->removeAllChildren();
    IEffect::createFromID(kLock, place, "openNow");
    place->runAction(act::sequence(act::delay(kOpeningSec), act::call(opened)));
}

static void adorn(Node* place, int effect) // 0: with nothing
{
    if (!place) return;
    place->removeAllChildren();
    IEffect::adorn(effect, place);
}

void CNewMainCityUI::bindSigns()
{
    adorn(ui.find(Name<>("m_pNodeFountain")), kWater);
    adorn(ui.find(Name<>("node_build_friend_eff")), kHeart);
    adorn(ui.find(Name<>("node_fortress_get_eff")), kGoods);
    const auto bind = [this](const char* panel, std::function<void()> tapped) {
        ui.click(panel, [tapped = std::move(tapped)] {
            if (!buildings().isInEditStatus()) tapped();
        });
    };
    for (int area = 1; area <= kAreas; ++area)
        bind(numbered("m_pPanelFogClick_%d", area), [this, area] { onClickOpenCell(area); });
    bind("m_pPanelClick_10", [] { PlotTaskManager::singleton().tellHowToUnlock(kBankFunction); });
    for (const char* keeper : {"m_pPanelFortressMgr", "m_pPanelCpartGet"})
        bind(keeper, [] { ScreenClasses::openOrTell("BuildingFortressManagerUI"); });
    for (const char* friends : {"Button_friend", "m_pPanelFriendBubble"})
        bind(friends, [] { showUniqueDialog<FriendAndHelpUI>(); });
    listen(areas().areasChanged, [this] { initOpenArea(); });
    listen(areas().areaOpened, [this](int area) {
        if (const auto* row = CBuildingAreaConfig::singleton().getOpenArea(area))
            for (const int position : row->area_id)
                updateBuilding(position);
    });
    listen(PlotTaskManager::singleton().functionUnlocked, [this](int) { initLockBuilding(); });
    listen(CCityDurableManager::singleton().changed, [this] { refreshFire(); });
    listen(CBuildingFortressManager::singleton().changed, [this] { updateFortressGetTip(); });
    listen(FriendsManager::singleton().applicationsChanged, [this] { updateFriendTip(); });
    listen(FriendsManager::singleton().friendsChanged, [this] { updateFriendTip(); });
    listen(FriendsManager::singleton().giftsChanged, [this] { updateFriendTip(); });
}

void CNewMainCityUI::refreshSigns()
{
    initOpenArea();
    initLockBuilding();
    refreshFire();
    updateFortressGetTip();
    updateFriendTip();
}

void CNewMainCityUI::initOpenArea()
{
    constexpr int kMists = 8306; // an effect for each area
    bool isNext = true;
    for (int area = 1; area <= kAreas; ++area) {
        const openArea* row = CBuildingAreaConfig::singleton().getOpenArea(area);
        const bool isOpen = areas().isAreaOpened(area);
        ui.show(numbered("m_pPanelFog_%d", area), !isOpen);
        ui.show(numbered("m_pPanelFogBuilding_%d", area), isOpen);
        Node* mist = ui.find(Name<>(numbered("m_pNodeFogEff_%d", area)));
        if (isOpen && mist) mist->removeAllChildren();
        if (!isOpen && mist && mist->getChildren().empty()) IEffect::adorn(kMists + area, mist);
        if (isOpen || !row) continue;
        const bool isReady = isCastleReady(*row), canOpen = std::exchange(isNext, false) && isReady;
        const char* label = numbered("m_pTextFogLockTip_%d", area);
        if (isReady && !canOpen)
            ui.text(label, "maincity_open_order_tip");
        else
            ui.text(label, canOpen ? Tid("maincity_open_now") : own, row->home_town_lvl);
        showLock(ui.find(Name<>(numbered("m_pNodeFogLockTip_%d", area))), canOpen);
    }
}

void CNewMainCityUI::onClickOpenCell(int area)
{
    const openArea* row = CBuildingAreaConfig::singleton().getOpenArea(area);
    if (!row || m_view.hasMoved()) return;
    if (!isCastleReady(*row)) return CSystemTip::showTid("maincity_open_cue_tip", row->home_town_lvl);
    if (area != areas().getOpenCount() + 1) return CSystemTip::showTid("maincity_open_order_tip");
    springOpen(ui.find(Name<>(numbered("m_pNodeFogLockTip_%d", area))), [this, area] {
        areas().sendOpenAreaOpen(area);
        lockAgain();
    });
}

void CNewMainCityUI::lockAgain() // what the server has not opened by then
{
    constexpr float kAnswerSec = 5;
    scheduleOnce(
        "locks", [this](float) { initOpenArea(), initLockBuilding(); }, kAnswerSec);
}

void CNewMainCityUI::initLockBuilding()
{
    const Lock bank = CBuildingDataManager::singleton().getSpecBuildingCurState(kBank);
    ui.show("m_pBuildingMask_10", bank != Lock::Stands);
    for (const char* part : {"m_pPanelClick_10", "m_pTxtBuildingLockBg_10", "m_pTxtBuildingLock_10"})
        ui.show(part, bank == Lock::Locked);
    if (const auto* row = Unlock_lvXml::singleton().getCellByKey(kBankFunction))
        ui.text("m_pTxtBuildingLock_10", own, row->BuildLv);
    if (bank != Lock::Stands) showLock(ui.find(kBankLock), bank == Lock::Free);
}

bool CNewMainCityUI::openSpecBuilding(int position)
{
    if (position != kBank) return false;
    if (CBuildingDataManager::singleton().getSpecBuildingCurState(kBank) == Lock::Free)
        springOpen(ui.find(kBankLock), [this, position] {
            CBuildingDataManager::singleton().request(BuildingOperation::BuildForGold, position, kBank);
            lockAgain();
        });
    else
        PlotTaskManager::singleton().tellHowToUnlock(kBankFunction);
    return true;
}

void CNewMainCityUI::refreshFire()
{
    ui.show("m_pLayerBonfire", CCityDurableManager::singleton().getFireLeftTime() > 0);
}

void CNewMainCityUI::updateFriendTip()
{
    const auto& friends = FriendsManager::singleton();
    const int sign = friends.getApplyCount() > 0 ? kFriendAsks
        : friends.isCanSendGiftToFriend()        ? kGivesToFriends
                                                 : 0;
    ui.show("build_friend_tip", sign);
    adorn(ui.find(Name<>("build_friend_tip_eff")), sign);
}

void CNewMainCityUI::updateFortressGetTip()
{
    ui.show("node_fortress_get_tip", CBuildingFortressManager::singleton().isHaveAwardGet());
}

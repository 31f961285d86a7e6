#include "App/AudioManager.h"
#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/CUserManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Logic/Map/CWatchTowerManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapRules.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/SceneChangeUI.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/MainUI/CMainUI.h"
#include "UI/Map/KingdomMapView.h"

static void change(bool toMap)
{
    auto& map = KingdomMapView::singleton();
    if (toMap == map.isOpen()) return;
    if (toMap) {
        if (auto* city = NewCityMapUI::_getDialog()) city->closeDirectly();
        map.show();
    } else {
        map.close();
        showUniqueDialog<NewCityMapUI>();
    }
    if (auto* hud = CMainUI::_getDialog())
        hud->showWayTo(toMap ? CMainUI::Place::City : CMainUI::Place::Kingdom);
}

// From any screen. A battle has the ground to itself; from there one comes home to the city.
static bool enter()
{
    if (LogicBattle::singleton().getStage()) return false;
    UIManager::singleton().closeAllAutoCloseDialog();
    change(true);
    return true;
}

static bool mayLookAt(int kingdom) // players write what they like: there may be no such kingdom
{
    const auto* info = CUserManager::singleton().getServerInfo(kingdom);
    if (kingdom == KingdomMap::singleton().getSelfServerID() || (info && !info->viewLocked)) return true;
    CMessageBoxMgr::singleton().showTip("map_ui_look_error_note");
    return false;
}

// The maps of events are worlds of their own: from there nobody sees the kingdoms, nor the other way round.
static bool canSee(int server)
{
    const int own = KingdomMap::singleton().getSelfMapType(), there = server / KingdomMap::kServersPerMap;
    if (own == there) return own || mayLookAt(server);
    if (!own && there == BattleMapVisit::EmperorWar && CEmperorWarActivityManager::singleton().mayLookOn())
        return true;
    CSystemTip::showTid(own ? "lord_war_event_msg_1" : "lord_war_event_msg_2");
    return false;
}

// At home, unless a story is shown in its place.
static bool enterHome()
{
    if (!enter()) return false;
    KingdomMap& map = KingdomMap::singleton();
    if (!map.isSelfServer() && !map.getNoviceMapSceneID()) map.enableSync();
    return true;
}

void KingdomMapView::focusFromUI(int server, int x, int y)
{
    KingdomMap& map = KingdomMap::singleton();
    if (!server) server = map.getNoviceMapSceneID() ? map.getCurrentServer() : map.getSelfServerID();
    if (!canSee(server) || !enter()) return;
    if (server != map.getCurrentServer()) map.enableSync(server);
    focusPos({float(x), float(y)});
    if (map.getObject(x, y))
        openMenuAt(x, y);
    else
        m_toOpen = {float(x), float(y)}; // the server is still to tell what stands there
}

// Between the city and the kingdom: at once, or as the HUD's button does it, with the screen covered meanwhile.
static void changePlace()
{
    constexpr int kGates = 39;
    AudioManager::singleton().PlayEffect(kGates);
    change(!KingdomMapView::singleton().isOpen());
}
static const ScreenClasses::Open s_kingdom =
    ScreenClasses::add("KingdomMap", [](const std::any&) { changePlace(); });
static const ScreenClasses::Open s_travel = ScreenClasses::add("Travel", [](const std::any&) {
    const bool toCity = KingdomMapView::singleton().isOpen();
    SceneChangeUI::showUI({.map = toCity ? EMapType::MainCity : EMapType::Kingdom, .covered = changePlace});
});

// The castle stands on another map now: there one looks, unless one has come home to the city.
static void followCastle()
{
    const KingdomMap& map = KingdomMap::singleton();
    const bool wasLooking = KingdomMapView::singleton().isOpen();
    KingdomMapView::singleton().close();
    if (wasLooking || map.getSelfMapType())
        raise("MAP_FOCUS", std::pair(int(map.getSelfPos().x), int(map.getSelfPos().y)));
}

static const Opener s_places([](ScreenOpeners& open) {
    ItemAnswers::singleton().isShieldRefused = [] { return !MapRules::checkAndNoticeShieldUse(); };
    ItemAnswers::singleton().isCityAttacked = [] { return CWatchTowerManager::singleton().beAttacked(); };
    open.listen(BattleMapVisit::singleton().castleMoved, followCastle);
    open.listen(BattleMapVisit::singleton().thrownOut, [] {
        UIManager::singleton().closeAllAutoCloseDialog();
        CMessageBoxMgr::singleton().showTip("lord_war_event_msg_8");
    });
    open.listen(COperationActivityManager::singleton().camelFound, [](Vec2 tile) {
        KingdomMapView::singleton().focusFromUI(0, int(tile.x), int(tile.y));
    });
    open.listen<int64_t>("MAP_MARCH", [](int64_t march) {
        if (enter()) KingdomMapView::singleton().showMarch(march);
    });
    open.listen<std::pair<int, MapSquare>>(
        "MAP_PLACE_BUILDING", [](const std::pair<int, MapSquare>& building) {
            const auto& [territory, tile] = building;
            if (!enterHome()) return;
            KingdomMapView::singleton().focusPos({float(tile.x), float(tile.y)});
            KingdomMapView::singleton().showMovingModel(tile.x, tile.y, territory);
        });
    open.listen<std::pair<int, int>>("MAP_FOCUS", [](const std::pair<int, int>& tile) {
        if (enterHome()) KingdomMapView::singleton().focusPos({float(tile.first), float(tile.second)});
    });
});

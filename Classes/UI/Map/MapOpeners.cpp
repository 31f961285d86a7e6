#include "App/AudioManager.h"
#include "Config/Dominion.h"
#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/CUserManager.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Logic/Map/CWatchTowerManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapRules.h"
#include "Logic/Task/PlotTaskManager.h"
#include "Protocol/Events/OperationActivityMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Protocol/Wars/HolyPlaceMsg.h"
#include "Protocol/Wars/LeagueBattlefieldMsg.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/SceneChangeUI.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/MainUI/HudCalls.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapWays.h"

// What a late answer has changed already stays.
static void changeScene(bool toMap)
{
    auto& map = KingdomMapView::singleton();
    auto* city = NewCityMapUI::_getDialog();
    if (map.isOpen() == toMap && !city == toMap) return;
    if (toMap) {
        if (city) city->closeDirectly();
        map.show();
    } else {
        map.close();
        AudioManager::singleton().StopAllEffectAudio(); // a siege may go on out there
        if (!city) showUniqueDialog<NewCityMapUI>();
    }
    toMap ? HudCalls::showWayToCity() : HudCalls::showWayToKingdom();
}

// A battle has the ground to itself; from there one comes home to the city.
static bool isInBattle()
{
    return LogicBattle::singleton().getStage();
}

bool goToMap()
{
    constexpr int kMapFunction = 1;
    const auto& plot = PlotTaskManager::singleton();
    if (isInBattle()) return false;
    if (NewCityMapUI::_getDialog() && !plot.isMainUIFunctionUnlock(kMapFunction))
        return plot.tellHowToUnlock(kMapFunction), false; // as the HUD's button does
    UIManager::singleton().closeAllAutoCloseDialog();
    changeScene(true);
    return true;
}

void enterMap()
{
    if (!isInBattle()) changeScene(true);
}

void leaveMap()
{
    if (!isInBattle()) changeScene(false);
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

MapPlace placeOf(const DominionInfo& dominion)
{
    return {dominion.table * KingdomMap::kServersPerMap, dominion.x, dominion.y};
}

MapPlace placeOfCastle()
{
    const KingdomMap& map = KingdomMap::singleton();
    return {map.getSelfServerID(), map.getSelfPos()};
}

static void look(int server, Vec2 tile)
{
    KingdomMap& map = KingdomMap::singleton();
    if (server != map.getCurrentServer() || map.getNoviceMapSceneID()) map.enableSync(server, tile);
    KingdomMapView::singleton().focusPos(tile);
}

// At once, without the curtain of the HUD's button: whoever leads there opens a menu or a screen on the map next.
bool goToPlace(const MapPlace& place, Arrival arrival)
{
    KingdomMap& map = KingdomMap::singleton();
    const bool isInStory = !place.server && map.getNoviceMapSceneID(); // it seems to happen at home
    const int server = place.server ? place.server : GetMainPlayer()->getServerId();
    if ((!isInStory && !canSee(server)) || !goToMap()) return false;
    const float last = KingdomMap::kSide - 1; // players write what they like
    const Vec2 tile{std::clamp(place.tile.x, 0.f, last), std::clamp(place.tile.y, 0.f, last)};
    isInStory ? KingdomMapView::singleton().focusPos(tile) : look(server, tile);
    if (arrival == Arrival::Taps) KingdomMapView::singleton().tap(int(tile.x), int(tile.y));
    return true;
}

// What a button of the map has asked for.
static void lookAtFound(Vec2 tile)
{
    if (KingdomMapView::singleton().isOpen()) look(KingdomMap::singleton().getSelfServerID(), tile);
}

bool goToCastle()
{
    return goToPlace(placeOfCastle());
}

// As the HUD's button does it, with the screen covered meanwhile.
static void travel()
{
    constexpr int kGates = 39;
    const bool toMap = !KingdomMapView::singleton().isOpen();
    SceneChangeUI::showUI({.map = toMap ? EMapType::Kingdom : EMapType::MainCity, .covered = [toMap] {
                               if (isInBattle()) return;
                               changeScene(toMap);
                               AudioManager::singleton().PlayEffect(kGates);
                               if (toMap) raise("ClickMainUIMapButton");
                           }});
}
static const ScreenClasses::Open s_travel = ScreenClasses::add("Travel", [](const std::any&) { travel(); });

// The castle stands on another map now: there one looks, unless one has come home to the city. Who has opened something
// since he went off, or writes, keeps that above it.
static void followCastle(bool isAwaited)
{
    if (isAwaited) UIManager::singleton().closeAllAutoCloseDialog();
    const bool wasLooking = KingdomMapView::singleton().isOpen();
    KingdomMapView::singleton().close(); // its ground is another one
    if (isInBattle() || (!wasLooking && !KingdomMap::singleton().getSelfMapType())) return;
    changeScene(true);
    const MapPlace castle = placeOfCastle();
    look(castle.server, castle.tile);
}

static const Opener s_places([](ScreenOpeners& open) {
    ItemAnswers::singleton().isShieldRefused = [] { return !MapRules::checkAndNoticeShieldUse(); };
    ItemAnswers::singleton().isCityAttacked = [] { return CWatchTowerManager::singleton().beAttacked(); };
    open.listen(BattleMapVisit::singleton().castleMoved, [] { followCastle(isStillThere()); });
    open.listen(CEmperorWarActivityManager::singleton().viewEnded, [] { followCastle(false); });
    open.listen(BattleMapVisit::singleton().thrownOut, [] {
        const auto tell = []() -> IUniqueDialog* {
            CMessageBoxMgr::singleton().showTip("lord_war_event_msg_8");
            return nullptr;
        };
        isNewsWelcome() ? void(tell()) : tellNews(News::Game, tell); // he may have begun a fight meanwhile
    });
    open.listen(COperationActivityManager::singleton().camelFound, whileUntouched(lookAtFound));
    open.listen(CDominionMemberManager::singleton().holyPlaceFound, whileUntouched(lookAtFound));
    open.listen<int64_t>("MAP_MARCH", [](int64_t march) {
        if (goToMap()) KingdomMapView::singleton().showMarch(march);
    });
    open.listen<std::pair<int, MapSquare>>(
        "MAP_PLACE_BUILDING", [](const std::pair<int, MapSquare>& building) {
            const auto& [territory, tile] = building;
            if (goToPlace({0, tile.x, tile.y}))
                KingdomMapView::singleton().showMovingModel(tile.x, tile.y, territory);
        });
    open.listen<std::pair<int, int>>("MAP_FOCUS", [](const std::pair<int, int>& tile) {
        goToPlace({0, tile.first, tile.second});
    });
});

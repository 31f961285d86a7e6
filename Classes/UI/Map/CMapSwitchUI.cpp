/*
 * Runs the controls that lie over the kingdom map: the place in view, the way home, the searches
 * and the list of marching armies. Moves of the map lead to showPlace, while a tap on the horse or
 * a chosen queue leads to refreshQueues. Both work out what is visible from the present state of
 * the map, so they can be called again at any time. m_areQueuesOut, m_queueCount and m_askedFor
 * carry what must last between two refreshes.
 */
#include "UI/Map/CMapSwitchUI.h"

#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Logic/Map/CFavoriteManager.h"
#include "Logic/Map/MapRules.h"
#include "UI/Competition/LeagueWar/OverlordMap.h"
#include "UI/Competition/LeagueWar/OverlordRankList.h"
#include "UI/Foundation/Follow.h"
#include "UI/Map/CFindCoordinatesUI.h"
#include "UI/Map/CMapTimeProgressInfo.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapGround.h"
#include "UI/Map/Province/ProvinceMap.h"
#include "UI/March/MapSearchUI.h"

#include <cmath>

static bool isStoryTold() // nobody leaves it before its end
{
    return KingdomMap::singleton().getNoviceMapSceneID() && CGameLogic::singleton().isInTutorial();
}

static bool isAway() // from the map to which "home" leads
{
    const KingdomMap& map = KingdomMap::singleton();
    return map.getNoviceMapSceneID() || !map.isSelfServer();
}

void CMapSwitchUI::bindController()
{
    ui.click("m_pLayerFavorites", [] { CFavoriteManager::singleton().sendMsgToRequestFavoriteInfo(); });
    ui.click("m_pLayerFind", [] { showUniqueDialog<MapSearchUI>(); });
    ui.click("ProvinceMap", [] {
        if (BattleMapVisit::getLookedAt())
            showUniqueDialog<OverlordMap>();
        else
            showUniqueDialog<ProvinceMap>();
    });
    ui.click("Panel_10", [] {
        showUniqueDialog<CFindCoordinatesUI>(
            {KingdomMap::singleton().getCurrentServer(), KingdomMapView::singleton().getCenterPos()});
    });
    ui.click("m_pImageHorse", [this] {
        // Only a wish: refreshQueues folds the list again if no army is out.
        m_areQueuesOut = !m_areQueuesOut;
        refreshQueues();
    });
    ui.click("m_pBtnGoHome", [] {
        KingdomMap& map = KingdomMap::singleton();
        if (isAway()) map.enableSync();
        // The castle's position is read after enableSync, so it is the one that holds once that
        // call is done.
        KingdomMapView::singleton().focusPos(map.getSelfPos(), 0.4f);
    });
    listen(KingdomMapView::singleton().moved, [this](Vec2 tile) { showPlace(tile); });
    listen<int>("MAP_QUEUE_CHOSEN", [this](int queue) {
        m_chosenQueue = queue;
        refreshQueues();
    });
    // Forgets which camps were asked about, so the next refresh asks for the time of each again.
    listen(CDominionBuildingManager::singleton().buildingsChanged, [this] { m_askedFor.clear(); });
}

void CMapSwitchUI::initControls()
{
    if (!KingdomMapView::singleton().isOpen()) return closeDirectly(); // a script wants it elsewhere
    Node* war = ui.find(Name<>("m_pLayerOverlord"));
    if (war && OverlordBuffWarManager::getBattleInstance().IsInBattleScene()) {
        war->addChild(makeCell<OverlordRankList>());
        constexpr float kFirstRank = 84; // the armies stand below it
        // Lowers the list of armies by the height of the first rank, as both would otherwise share
        // that space.
        if (Node* armies = ui.find(Name<>("m_pLayerCollcettime")))
            armies->setPosition(armies->getPosition() - Vec2{0, kFirstRank});
    }
    follow(*this, [this] {
        ui.show("m_pMainLayer", !isStoryTold());
        showPlace(KingdomMapView::singleton().getCenterPos());
        refreshQueues();
    });
}

void CMapSwitchUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    // Widgets on the map itself come first; names unknown there are looked for in this dialog.
    Widget* onMap = KingdomMapView::singleton().findForGuide(name);
    onMap ? found(onMap) : IUniqueDialog::getWidgetAsync(name, found);
}

void CMapSwitchUI::showPlace(Vec2 tile)
{
    const KingdomMap& map = KingdomMap::singleton();
    if (KingdomMap::isEventMap(map.getCurrentServer()))
        ui.text("m_pTextkingdom_map", "tid_chat_share_place_battle", int(tile.x), int(tile.y));
    else
        ui.text("m_pTextkingdom_map", "map_coordinates", map.getCurrentServer(), int(tile.x), int(tile.y));
    constexpr float kFar = 30, kDegrees = 57.2958f;
    const MapGround& ground = MapGround::singleton();
    const Vec2 seen = ground.toScreen(ground.toNode(map.getSelfPos()));
    const Size view = getContentSize();
    // Both must hold: a castle 12 tiles away can still lie outside the screen, and then the way
    // home is offered.
    const bool isInView = map.distanceFromMyCastle(tile) < kFar && Rect{0, 0, view.w, view.h}.contains(seen);
    const Vec2 way = ground.toNode(map.getSelfPos()) - ground.toNode(tile);
    // atan2 gives radians counted from the right. They become degrees with the sign turned: a
    // castle straight above has an angle of 90 and a rotation of -90.
    if (Node* arrow = ui.find(Name<>("m_pArrowArea")))
        arrow->setRotation(-std::atan2(way.y, way.x) * kDegrees);
    const bool isWatching = CEmperorWarActivityManager::singleton().IsInViewStatus();
    ui.show("m_pLayerMask", !map.isSelfServer() && !isWatching);
    ui.show("m_pLayerFind", MapRules::isAtHome());
    ui.show("m_pLayerFavorites", !BattleMapVisit::getLookedAt());
    // Distance and arrow mean something only on his own server, where the castle is.
    ui.show("m_pTextGoHome", map.isSelfServer());
    ui.show("m_pArrowArea", map.isSelfServer());
    ui.text("m_pTextGoHome", own, int(map.distanceFromMyCastle(tile)));
    // Away from home the button stays; at home it goes while the castle is in view.
    ui.show("m_pBtnGoHome", isAway() || !isInView);
}

void CMapSwitchUI::refreshQueues()
{
    auto rows = CMapTimeProgressInfo::getAll();
    // Marked before refill, so that the cells are built with the mark.
    const auto chosen = std::ranges::find(rows, m_chosenQueue, &CMapTimeProgressInfo::Row::queue);
    if (chosen == rows.end())
        m_chosenQueue = 0; // they are home
    else
        chosen->isChosen = true;
    refill<CMapTimeProgressInfo>(m_queues, rows);
    // Measured after refill, as it depends on the rows now in the list.
    const auto hidden = m_queues.hidden();
    // With nothing to scroll, what shows below the last row is the map's to tap.
    if (ListView* list = m_queues.view()) list->setTouchEnabled(hidden.before + hidden.after > 0);
    // A new march opens the list: from 2 to 3 it comes out, from 3 to 2 it stays as it was. The
    // right side of |= runs even when the list is out already, so the count is always renewed.
    m_areQueuesOut |= rows.size() > std::exchange(m_queueCount, rows.size());
    m_areQueuesOut &= !rows.empty(); // when all are home, they can march again
    const auto& view = KingdomMapView::singleton();
    // An open menu, or a building being placed, clears the space of these controls without
    // changing whether the list is out.
    const bool hasMenu = view.hasMenu() || view.isPlacing();
    ui.show("m_pPanelBtnRight", !hasMenu); // its ring reaches below them
    ui.show("m_pLayerOverlord", !hasMenu);
    // An empty list, too, would take the touches meant for the map or its menu.
    ui.show("m_pLayerCollcettime", m_areQueuesOut && !hasMenu);
    const bool isRanked = OverlordBuffWarManager::getBattleInstance().IsInBattleScene(); // ranks stand there
    ui.show("m_pImageHorse", !hasMenu && !isRanked);
    ui.show("m_pPanelHorse_To", m_areQueuesOut);
    ui.show("m_pImage_horse_back", !m_areQueuesOut && !rows.empty());
    const int count = int(rows.size());
    if (m_areQueuesOut)
        ui.text("m_pTextHorse", "main_ui_queue_num_tip1", count);
    else
        ui.text(
            "m_pTextHorse", "main_ui_queue_num_tip2",
            std::max(GetMainPlayer()->getMaxMarchCount() - count, 0));
    std::set<int> camps;
    // The insert comes before the question whether it was asked for, so that a camp already asked
    // about is still noted. A queue with several rows is asked for once.
    for (const auto& row : rows)
        if (row.what == row.Camp && camps.insert(row.queue).second && !m_askedFor.contains(row.queue))
            CMapTimeProgressInfo::askForTime(row);
    // Replaced, not added to: a queue that has left its camp drops out, and is asked for again
    // when it next camps.
    m_askedFor = std::move(camps);
}

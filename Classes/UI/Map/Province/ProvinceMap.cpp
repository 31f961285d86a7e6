#include "UI/Map/Province/ProvinceMap.h"

#include "Config/Client.h"
#include "Config/Dominion.h"
#include "Config/Xml/League.h"
#include "Engine/Core/KeyValueStore.h"
#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/Activity/Wars/KingdomExpeditionManager.h"
#include "Logic/CUserManager.h"
#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/Dominion/DominionTimes.h"
#include "Logic/Empire/CEmpireBattleManager.h"
#include "Logic/Empire/COtherEmpireBattleManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Layouts/FitPlate.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/League/LeagueFlagCell.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapWays.h"
#include "UI/Map/Province/ProvinceHelp.h"
#include "UI/Map/Servers/CServerMapMainUI.h"

#include <algorithm>

static constexpr const char *kShowsDominions = "ShowDominionFlag", *kShowsFields = "ShowResourceFlag",
                            *kShowsGifts = "ShowHolyFlag", *kSelf = "m_pSelfCursor";

// A dominion

void ProvinceDominionCell::show(const DominionInfo& dominion)
{
    m_isHoly = !dominion.table && dominion.Lv == DominionTimes::kHolyPlace; // battle maps have none
    ui.image("m_pDominionIcon", dominion.MapIcon);
    if (Node* icon = ui.find(Name<>("m_pDominionIcon"))) icon->setScale(dominion.MapIconScale);
    ui.text("m_pDominionName", dominion.TID);
    fitName();
    showState(false, false, false);
    showGift(false);
    Node* flag = ui.find(Name<>("m_pDominionDirFlag"));
    const Node* place = ui.find(Name<>("m_pBtnDominionIcon"));
    if (m_isHoly && flag && place) flag->setPosition(place->getPosition()); // it stands there alone
}

void ProvinceDominionCell::whenTapped(const std::function<void()>& go)
{
    ui.click("m_pBtnDominionIcon", go);
    ui.click("m_pDominionNameBg", go);
}

void ProvinceDominionCell::enlarge(float scale)
{
    Node* place = ui.find(Name<>("m_pBtnDominionIcon"));
    if (!place) return;
    place->setScale(scale);
    const float grown = place->getContentSize().h * (scale - 1);
    place->setPosition(place->getPosition() + Vec2{0, grown / 2}); // its name is below
}

void ProvinceDominionCell::showOwner(const std::string& name, const std::string& league, int flag)
{
    m_isHeld = !league.empty();
    if (!m_isHoly)
        ui.plain("m_pDominionName", getNameWithLeague(league, name));
    else if (m_isHeld)
        ui.text("m_pDominionName", "sanctuary_map_clan_name", league);
    else
        ui.text("m_pDominionName", "sanctuary_map_tip");
    fitName();
    m_hasFlag = m_isHeld && LeagueFlagCell::create(flag, ui.find(Name<>("m_pDominionDirFlag")));
    if (m_isHeld) ui.hide("m_pNodeNewOpenFlag");
    showGift(m_showsGift);
    CUIWalkForNodes(ui.find(Name<>("m_pDominionDirFlag")), [](Node& part) { part.setCascadeOpacity(true); });
}

void ProvinceDominionCell::showOpening(const DominionInfo& dominion)
{
    const int64_t closed = MapRules::OpenHolyTime(dominion.ID);
    if (closed > 0)
        ui.countdown("m_pDominionName", "sanctuary_map_top_msg_time", closed, [this] {
            ui.text("m_pDominionName", "sanctuary_map_tip");
            fitName();
        });
    fitName();
}

void ProvinceDominionCell::showState(bool isProtected, bool smokes, bool isFoughtOver)
{
    enum { kSmoke = 1055, kFight }; // effects
    static constexpr Name<> kEffects{"m_pDominionEffect"};
    ui.show("m_pDominionDefend", isProtected);
    if (Node* holder = ui.find(kEffects)) holder->removeAllChildren();
    if (smokes && !m_isHoly) ui.effect(kEffects, kSmoke);
    if (isFoughtOver) ui.effect(kEffects, kFight);
}

void ProvinceDominionCell::showGift(bool on)
{
    m_showsGift = on;
    const bool showsHolder = !m_isHoly || !on;
    ui.show("m_pDominionIcon", !m_isHoly || on);
    ui.show("m_pDefFlag", m_isHoly && showsHolder && !m_isHeld);
    ui.show("m_pDominionDirFlag", showsHolder && m_hasFlag);
}

void ProvinceDominionCell::fitName()
{
    ui.showLong("m_pDominionName");
    fitPlate(ui, "m_pDominionNameBg", "m_pDominionName");
}

Rect ProvinceDominionCell::getNamePlace()
{
    const Node* plate = ui.find(Name<>("m_pDominionNameBg"));
    if (!plate) return {};
    const Size own = getContentSize(), size = plate->getContentSize();
    const Vec2 anchor = plate->getAnchorPoint();
    const Vec2 from =
        plate->getPosition() - Vec2{own.w / 2 + anchor.x * size.w, own.h / 2 + anchor.y * size.h};
    const float scale = getScaleX();
    return {
        getPosition().x + from.x * scale, getPosition().y + from.y * scale, size.w * scale, size.h * scale};
}

void ProvinceDominionCell::showName(bool on)
{
    ui.show("m_pDominionName", on);
    ui.show("m_pDominionNameBg", on);
}

// The land

void ProvinceMap::bindController()
{
    ui.text("m_pTextName", "map_mini_server", map().getCurrentServer());
    ui.click("m_pLayerBtn_1", [this] { zoom(false); });
    ui.click("m_pLayerBtn_2", [this] { zoom(true); });
    ui.click("m_pBtnHelp", [] { showUniqueDialog<ProvinceHelp>(); });
    ui.click(kSelf, [this] { m_land.focusTile(map().getSelfPos()); });
    ui.click("m_pLayerMap", [this] {
        if (CUserManager::singleton().getServerList().empty()) return;
        showUniqueDialog<CServerMapMainUI>();
        closeUI();
    });
    bindSwitches();
    listen(operations().camelsCame, [this](const std::vector<CamelPosInfo>& all) { showCamels(all); });
    listen(map().occupationCame, [this](const CMSG_SYNC_ALL_DOMINION_OCCUPY& m) { onOccupation(m); });
}

void ProvinceMap::bindSwitches()
{
    ui.click("m_pBtnShowDominion", [this] { toggle(kShowsDominions, true); });
    ui.click("m_pBtnShowResource", [this] { toggle(kShowsFields, true); });
    ui.click("m_pBtnShowHoly", [this] { toggle(kShowsGifts, false); });
    ui.click("m_pDisCamel", [this] { toggleShowCamel(); });
    ui.localise("m_pTextResLv1", "m_pTextResLv2", "m_pTextResLv3");
    ui.click("m_pLayerOwner", [this] { onBtnChangeServer(map().getSelfServerID()); });
    ui.click("m_pLayerOpp", [this] { onBtnChangeServer(expedition().getMatchServerID()); });
    ui.click("m_pBtnSkir", [] {
        if (auto* help = showUniqueDialog<CHelpUI>("kvk_activity_10"))
            help->setTitle("activity_skirmish_rule_title");
    });
}

void ProvinceMap::initControls()
{
    m_land.build(ui.find(Name<Layout>("m_pPanelFlag")), CClientGlobalConfig::singleton().ProvinceMap);
    if (!m_land.view()) return;
    addMark("m_pPanelResLv", {KingdomMap::kSide / 2.f, KingdomMap::kSide}, 1);
    addLeague();
    addDominions();
    addMark("m_pPosCursor", KingdomMapView::singleton().getCenterPos());
    addMark(kSelf, map().getSelfPos());
    applySwitches();
    m_land.zoomed = [this] { arrangeNames(); };
    m_land.openAt(m_land.view()->getMinZoom());
    ui.hide("m_pLayerBtn_1");
    if (CTutorialManager::singleton().isInTutorial()) { // it speaks of the throne
        constexpr int kThrone = 4001;
        m_land.view()->setZoom(1.125f);
        moveDominionToCenter(kThrone, 0.5f);
        ui.hide("m_pPosCursor", kSelf, "m_pImgDisDominion"); // whatever he has chosen
        if (m_league) m_league->setVisible(false);
    }
    follow(*this, [this] {
        if (m_isStory) return; // it has no frame
        updateServerChangeBtn();
        updateServerState();
    });
    const bool hasCamels = MapRules::isAtHome() && !CTutorialManager::singleton().isInTutorial() &&
        operations().IsOperationRuning(operations().kCamels);
    askServer(*this, [hasCamels] {
        map().requestOccupation();
        if (hasCamels) operations().requestCamels();
    });
    ui.show("m_pDisCamel", hasCamels);
    if (const auto* row = operations().getCamelRow())
        ui.image("Image_Camelicon", row->img_retrieve_map_show_btn);
    if (hasCamels) operations().CheckProvinceMapNeedGuide();
}

// Who is the king, and when the next war for the throne begins
void ProvinceMap::updateServerState()
{
    const auto* server = CUserManager::singleton().getServerInfo(map().getCurrentServer());
    for (const char* name : {"m_pPanelKing", "m_pText1", "m_pText2", "m_pText2_state"})
        ui.show(name, server);
    if (!server) return;
    using Wars = CEmpireBattleManager;
    const bool isOwn = map().isSelfServer();
    const bool isOpen =
        isOwn ? Wars::singleton().isFighting() : COtherEmpireBattleManager::singleton().isFighting();
    const bool isFought = isOpen &&
        Wars::singleton().getDominionFightState(Wars::Target::Palace, map().getCurrentServer()).hasBegun;
    if (isOwn && isFought)
        ui.text("m_pText1", "servermap_empire_battle_open"); // nobody is king while they fight
    else if (server->kingName.empty())
        ui.text("m_pText1", "servermap_noking_1");
    else
        ui.text("m_pText1", "servermap_king", server->kingName);
    const int64_t open = Wars::singleton().getNextOpenTime(Wars::Target::Palace);
    const int opponent = expedition().getMatchServerID();
    const bool isExpedition = opponent && opponent == map().getCurrentServer();
    const int64_t left = isExpedition ? expedition().getSecondsLeft() : open - SSTimer::getServerTime();
    ui.text(
        "m_pText2_state",
        isExpedition   ? "kvk_activity_map"
            : isFought ? "ui_empire_battle_time_fight_1"
                       : "ui_empire_battle_time_pro_1");
    ui.show("m_pText2", left > 0);
    if (left > 0)
        ui.countdown(
            "m_pText2", isExpedition ? "kvk_activity_map_time" : "servermap_server_open_time", left, {});
}

// During the expedition one looks to and fro between the two kingdoms.
void ProvinceMap::updateServerChangeBtn()
{
    const int opponent = expedition().getMatchServerID(), shown = map().getCurrentServer();
    ui.text("m_pOwnerServerName", own, map().getSelfServerID());
    ui.text("m_pOppServerName", own, opponent);
    ui.show("m_pLayerOpp", opponent && map().isSelfServer());
    ui.show("m_pLayerOwner", opponent && opponent == shown);
    ui.show("m_pBtnSkir", opponent);
}

void ProvinceMap::onBtnChangeServer(int server)
{
    if (!server) return;
    if (goToPlace({server, KingdomMapView::singleton().getCenterPos()})) showUniqueDialog<ProvinceMap>();
}

// Camels: with them on the map, only the places to which they are driven are shown.

void ProvinceMap::toggleShowCamel()
{
    constexpr int kCamelCity = 3;
    if (!m_camels) return;
    const bool shows = !m_camels->isVisible();
    m_camels->setVisible(shows);
    ui.show("m_pImgDisCamel", shows);
    if (!shows) return applySwitches();
    for (const auto& [id, cell] : m_dominions)
        cell->setVisible(CDominionConfig::singleton().getConfig(id)->Lv >= kCamelCity);
    ui.hide("m_pPanelResLv", "m_pPosCursor", "m_pImgShowResource");
    if (m_league) m_league->setVisible(false);
}

void ProvinceMap::showCamels(const std::vector<CamelPosInfo>& all)
{
    if (!m_land.view()) return;
    const bool wasVisible = m_camels && m_camels->isVisible();
    if (m_camels) m_camels->removeFromParent();
    m_camels = make<Node>();
    m_camels->setVisible(wasVisible);
    m_land.node()->addChild(m_camels, 3);
    const auto* row = operations().getCamelRow();
    const std::string picture = row ? row->img_retrieve_map_show_btn : "icons/camel.png";
    for (const CamelPosInfo& camel : all)
        if (!camel.inactive)
            m_land.addPicture(*m_camels, picture, 64, {float(camel.posX), float(camel.posY)});
}

// Where the league's forts stand, and its members' castles for those who lead it.
void ProvinceMap::addLeague()
{
    const auto& league = LeagueDataManager::singleton();
    const auto forts = make<Node>(); // no switch hides them
    m_league = make<Node>();
    m_land.node()->addChild(forts, 1);
    m_land.node()->addChild(m_league, 1);
    if (!map().isSelfServer() || !league.isSelfInLeague()) return;
    for (const auto& [territory, building] : CDominionBuildingManager::singleton().getAllSelfBuildingInfo()) {
        const auto* row = Alliance_territoryXml::singleton().getCellByKey(territory);
        if (row && row->building_type == CDominionBuildingManager::kFort)
            m_land.addPicture(
                *forts, "map/league_fort.png", 90, {float(building.posX), float(building.posY)});
    }
    m_land.addMembers(*m_league, false);
}

static float sizeOf(int dominionKind) // beside a village
{
    constexpr int kTown = 3;
    return dominionKind == DominionTimes::kKingsCity ? 3 / 1.4f : dominionKind == kTown ? 2 / 1.4f : 1;
}

void ProvinceMap::addDominions()
{
    constexpr int kNewlyOpen = 14603; // an effect
    const auto holy = CDominionMemberManager::singleton().getHolyNewOpen();
    for (const auto& [id, dominion] : CDominionConfig::singleton().getAllConfig(0)) {
        const bool isHoly = dominion.Lv == DominionTimes::kHolyPlace;
        const int64_t closed = isHoly ? MapRules::OpenHolyTime(id) : 0;
        if (dominion.Lv == DominionTimes::kCannon || (closed > 0 && dominion.OpenTime != holy.nextOpenAfter))
            continue;
        auto cell = makeCell<ProvinceDominionCell>();
        if (!cell) continue;
        const Vec2 tile{float(dominion.x), float(dominion.y)};
        cell->show(dominion);
        cell->enlarge(sizeOf(dominion.Lv));
        cell->setAnchorPoint({0.5f, 0.5f});
        cell->whenTapped([this, tile] { m_land.focusTile(tile); });
        cell->showOpening(dominion);
        const bool isNew = holy.newestHolyIds.contains(id);
        cell->ui.show("m_pNodeNewOpenFlag", isNew);
        if (isNew) cell->ui.effect("m_pNodeNewOpenFlag", kNewlyOpen);
        m_land.put(cell.get(), tile);
        m_dominions[id] = cell;
    }
}

void ProvinceMap::addMark(Name<> name, Vec2 tile, int zOrder)
{
    Node* mark = ui.find(name);
    if (mark) mark->setAnchorPoint({0.5f, 0});
    m_land.put(mark, tile, zOrder);
}

void ProvinceMap::zoom(bool near)
{
    constexpr float kZoomSec = 0.5f;
    if (m_land.view()) m_land.view()->setZoom(near ? m_land.getLargeZoom() : m_land.getSmallZoom(), kZoomSec);
    ui.show("m_pLayerBtn_1", near);
    ui.show("m_pLayerBtn_2", !near);
}

void ProvinceMap::toggle(const char* key, bool usual)
{
    if (m_camels && m_camels->isVisible()) {
        const auto* row = key == std::string_view(kShowsFields) ? operations().getCamelRow() : nullptr;
        return CSystemTip::showTid(row ? row->tid_retrieve_map_help : "retrieve_map_help_1");
    }
    auto& store = KeyValueStore::singleton();
    store.setBool(key, !store.getBool(key, usual));
    applySwitches();
}

void ProvinceMap::applySwitches()
{
    auto& store = KeyValueStore::singleton();
    const bool shows = store.getBool(kShowsDominions, true), showsFields = store.getBool(kShowsFields, true);
    const bool showsGifts = store.getBool(kShowsGifts, false);
    ui.show("m_pImgDisDominion", shows);
    ui.show("m_pImgShowResource", showsFields);
    ui.show("m_pPanelResLv", showsFields);
    ui.show("m_pDisHoly", showsGifts);
    ui.show("m_pPosCursor", shows);
    ui.show(kSelf, shows && map().isSelfServer());
    if (m_league) m_league->setVisible(shows);
    for (const auto& [id, cell] : m_dominions) {
        cell->setVisible(true); // after the camels
        cell->showGift(showsGifts);
    }
}

void ProvinceMap::onOccupation(const CMSG_SYNC_ALL_DOMINION_OCCUPY& m)
{
    constexpr int kSmokesSec = 1800;
    if (m_isStory || CTutorialManager::singleton().isInTutorial()) return;
    if (!map().IsServerMsg(unsigned(m.serverId))) return;
    const int64_t now = SSTimer::getServerTime();
    for (const auto& occupation : m.occupations) {
        const auto found = m_dominions.find(occupation.dominionId);
        const auto* row = CDominionConfig::singleton().getConfig(occupation.dominionId);
        if (found == m_dominions.end() || !row) continue;
        const auto* npc = CDominionNpcConfig::singleton().findLeague(occupation.ownerLeagueId);
        found->second->showOwner(
            tr(row->TID), npc ? tr(npc->LeagueShortName) : occupation.ownerLeagueName,
            npc ? npc->FlagId : occupation.ownerLeagueFlag);
        found->second->showOpening(*row);
        const bool smokes = occupation.occupyTime && now - occupation.occupyTime < kSmokesSec;
        const bool isProtected = now < occupation.shieldEndTime;
        if (row->Lv == DominionTimes::kKingsCity && !map().isSelfServer())
            COtherEmpireBattleManager::singleton().setKingDefendEndTime(occupation.shieldEndTime);
        const bool isThroneOpen =
            row->Lv == DominionTimes::kKingsCity && map().isSelfServer() && !isProtected;
        found->second->showState(isProtected, smokes, occupation.stateFlag || isThroneOpen);
    }
    arrangeNames();
}

void ProvinceMap::arrangeNames()
{
    if (m_isStory) return; // it shows and hides them itself
    std::vector<std::pair<int, ProvinceDominionCell*>> cells;
    for (const auto& [id, cell] : m_dominions)
        cells.emplace_back(CDominionConfig::singleton().getConfig(id)->Lv, cell.get());
    std::ranges::stable_sort(cells, std::greater(), [](const auto& one) { return one.first; });
    std::vector<Rect> taken;
    for (const auto& [level, cell] : cells) {
        const Rect place = cell->getNamePlace();
        const bool isFree =
            std::ranges::none_of(taken, [&](const Rect& other) { return other.intersects(place); });
        cell->showName(isFree);
        if (isFree) taken.push_back(place);
    }
}

void ProvinceMap::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    const size_t slash = name.find('/');
    const std::string what = name.substr(0, slash);
    if (slash != name.npos && (what == "name" || what == "banner")) { // of a dominion
        ProvinceDominionCell* cell = findDominion(std::atoi(name.c_str() + slash + 1));
        if (cell)
            found(cell->ui.find(Name<Widget>(what == "name" ? "m_pDominionName" : "m_pDominionDirFlag")));
        return;
    }
    if (name != "nearest_domicon") return IUniqueDialog::getWidgetAsync(name, found);
    if (ProvinceDominionCell* nearest = findDominion(MapRules::findNearestDominion(0, true)))
        found(nearest->ui.find(Name<Widget>("m_pBtnDominionIcon")));
}

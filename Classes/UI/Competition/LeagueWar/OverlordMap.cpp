/*
 * Draws the battle map of the war being looked at as one picture with cities, holders, people and,
 * in the leagues' wars, the leading leagues. The cities are built first and kept by id, because
 * the server's answers only update those cells. In a league war, requestMap leads to mapCame,
 * which shows the holders and asks for the points; pointsCame then fills the ranking. In the
 * emperor's war only the centre is requested, and its answer names the holder of one city.
 */
#include "UI/Competition/LeagueWar/OverlordMap.h"

#include "Config/Client.h"
#include "Config/Dominion.h"
#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "Logic/Dominion/DominionTimes.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/Empire/CWorldTrendManager.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/League/LeagueFlagCell.h"
#include "UI/Map/KingdomMapView.h"

static LeagueWar& war()
{
    return OverlordBuffWarManager::getBattleInstance();
}

static BattleMapVisit::Map mapKind()
{
    return BattleMapVisit::getLookedAt();
}

void OverlordMapLeagueRankCell::show(const SBattleMapActivityInfo& league, int row)
{
    // Rows count from 0: rows 0 to 2 get medal_1 to medal_3, and row 3 is the first to show its
    // number, 4. Odd rows get the background.
    ui.show("m_pImageBg", row % 2);
    constexpr int kMedals = 3;
    ui.show("m_pImageRanking", row < kMedals);
    if (row < kMedals) ui.image("m_pImageRanking", numbered("events/medal_%d", row + 1));
    ui.show("m_pTextRanknum", row >= kMedals);
    ui.plain("m_pTextRanknum", std::to_string(row + 1));
    ui.plain("m_pTextName", league.name);
    ui.showLong("m_pTextName");
    ui.text("m_pTextValue", own, FormateNumber(league.score));
    LeagueFlagCell::create(league.bannerId, ui.find(Name<>("m_pImgLeagueIcon")));
}

void OverlordMapLeagueRank::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextLeagueNameDesc", "m_pTextScoreDesc");
    follow(*this, [this] { refill<OverlordMapLeagueRankCell>(m_leagues, war().getPoints()); });
}

void OverlordMap::bindController()
{
    const bool isLeagueWar = mapKind() == BattleMapVisit::LeagueWar;
    ui.text("m_pTextinfo", isLeagueWar ? own : Tid("champion_war_event_map_page_title"));
    // Stays hidden until points arrive; showLeagues brings it back if there are any.
    ui.hide("m_pLayerAnnouncement");
    if (ListView* list = m_leagues.view()) list->setTouchEnabled(false); // a tap shows all of them
    ui.click("m_pLayerAnnouncement", [] { showUniqueDialog<OverlordMapLeagueRank>(); });
    ui.click("m_pSelfCursor", [this] { m_land.focusTile(KingdomMap::singleton().getSelfPos()); });
    listen(war().mapCame, [this] {
        showHolders();
        war().requestPoints();
    });
    listen(war().pointsCame, [this] { showLeagues(); });
    listen(
        CWorldTrendManager::singleton().centreCame, [this](const std::string& force) { showCentre(force); });
}

void OverlordMap::initControls()
{
    m_land.build(ui.find(Name<Layout>("m_pViewContainer")), CClientGlobalConfig::singleton().OverlordMap);
    // Without the land there is nothing to place things on, so the server is not asked either.
    if (!m_land.view()) return;
    addCities();
    addPeople();
    m_land.put(ui.find(Name<>("m_pPosCursor")), KingdomMapView::singleton().getCenterPos(), 2);
    m_land.openAt(m_land.getLargeZoom());
    // Comes after addCities, since showHolders and showCentre look for their cells in m_cities.
    // Outside the emperor's war, a player who is not on the battle map asks for nothing.
    askServer(*this, [] {
        if (mapKind() == BattleMapVisit::EmperorWar)
            CWorldTrendManager::singleton().requestCentre();
        else if (war().IsInBattleScene())
            war().requestMap();
    });
}

void OverlordMap::addCities()
{
    const int type = OverlordBuffWarManager::getTypeOnMap();
    for (const auto& [id, city] : CDominionConfig::singleton().getAllConfig(mapKind(), type)) {
        // Cannons get no cell and no entry in m_cities, so showHolders passes over a holder
        // reported for one.
        if (city.Lv == DominionTimes::kCannon) continue;
        auto cell = makeCell<ProvinceDominionCell>();
        if (!cell) return;
        const Vec2 tile{float(city.x), float(city.y)};
        cell->show(city);
        cell->setAnchorPoint({0.5f, 0.5f});
        // The tile is copied into the handler, because it lives only for this turn of the loop
        // while the tap comes later.
        cell->whenTapped([this, tile] { m_land.focusTile(tile); });
        m_land.put(cell.get(), tile);
        m_cities[id] = cell;
    }
}

void OverlordMap::addPeople()
{
    auto people = make<Node>();
    m_land.node()->addChild(people, 1);
    const bool isThere = BattleMapVisit::isOn(mapKind());
    ui.show("m_pSelfCursor", isThere);
    // Someone only looking at the map has no castle on it, so neither his cursor nor the other
    // members are placed.
    if (!isThere) return;
    m_land.put(ui.find(Name<>("m_pSelfCursor")), KingdomMap::singleton().getSelfPos(), 2);
    if (mapKind() == BattleMapVisit::LeagueWar) m_land.addMembers(*people, true);
    if (mapKind() != BattleMapVisit::EmperorWar) return;
    // The two war states serve as the tile's x and y. A member at 0, 0 is left out, while one at
    // 0, 5 is drawn. The player himself is skipped, as his cursor already marks him.
    for (const auto& member : CEmperorWarActivityManager::singleton().GetForceMembers())
        if (!GetMainPlayer()->isSelf(member.playerId) &&
            (member.warStateA || member.warStateB)) // his castle there
            m_land.addPicture(
                *people, "icons/user.png", 48, {float(member.warStateA), float(member.warStateB)});
}

void OverlordMap::showHolders()
{
    // Cities missing from the answer keep what they showed before; ids without a cell are ignored.
    for (const auto& force : war().getMapInfo().forces)
        if (const auto found = m_cities.find(int(force.dominionId)); found != m_cities.end())
            found->second->showOwner(
                tr(CDominionConfig::singleton().getConfig(found->first)->TID), force.shortName,
                int(force.bannerId));
}

void OverlordMap::showCentre(const std::string& force) // the first city stands there
{
    if (m_cities.empty() || mapKind() != BattleMapVisit::EmperorWar) return;
    // The map is sorted by id, so this is the city with the lowest one.
    const auto& [id, cell] = *m_cities.begin();
    cell->showOwner(tr(CDominionConfig::singleton().getConfig(id)->TID), force, -1);
}

void OverlordMap::showLeagues()
{
    constexpr float kRow = 68, kEdge = 36;
    const size_t most = war().kind == LeagueWar::WithBuff ? 4 : 3;
    // A copy, so that cutting it to 3 or 4 leagues leaves the war's own list whole for the full
    // ranking.
    auto best = war().getPoints();
    if (best.size() > most) best.resize(most);
    ui.show("m_pLayerAnnouncement", !best.empty());
    if (auto* panel = ui.find(Name<Widget>("m_pLayerAnnouncement"))) {
        // The panel grows with its rows: three leagues make 36 + 3 * 68 = 240, four make 308. Its
        // children are laid out again afterwards to fit the new height.
        panel->setContentSize({panel->getContentSize().w, kEdge + kRow * float(best.size())});
        panel->layOutChildren();
    }
    m_leagues.fill<OverlordMapLeagueRankCell>(best);
}

#include "UI/Map/CMapSwitchUI.h"

#include "Config/Map.h"
#include "Logic/Map/CFavoriteManager.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Map/CFindCoordinatesUI.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapGround.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/Map/Province/ProvinceMap.h"
#include "UI/March/MapSearchUI.h"
#include "UI/March/MarchItems.h"

#include <cmath>

void CMapTimeProgressInfo::show(const Row& row)
{
    const auto& config = CClientMapConfig::singleton();
    if (const auto* icon = config.getMarchIcon(row.kind % kMarchHome)) ui.image("m_pimgCollectime", *icon);
    const char* names[] = {
        row.kind >= kMarchHome ? "map_march_purpose_2" : "map_march_purpose_1", "map_march_buff_1",
        row.kind == kMarchCamp ? "map_march_buff_2" : "map_march_buff_4", "guild_Joinmass_type_atk"};
    ui.text("m_pTextCollectname", names[row.what]);
    ui.show("LoadingBar_1", row.job.totalSec > 0);
    if (row.job.totalSec > 0)
        showJob(ui, "LoadingBar_1", "m_pTextCollecttime", "map_march_time", row.job);
    else
        ui.text("m_pTextCollecttime", "map_place", int(row.tile.x), int(row.tile.y));
    ui.image("m_pBtnImage", row.what == Row::March ? "icons/speed_up.png" : "icons/horn.png");
    ui.click("m_pBtnCollectime", [row] { onButton(row); });
    ui.click("Panel_1", [row] {
        const ModelMarchInfo* march = KingdomMap::singleton().getMarch(row.id);
        if (row.what != Row::March || !march) return KingdomMapView::singleton().focusPos(row.tile, 0.4f);
        KingdomMapView::singleton().focusPos(march->getTile(), 0.4f);
        onShowMarchMenu(*march);
    });
}

void CMapTimeProgressInfo::onButton(const Row& row)
{
    KingdomMap& map = KingdomMap::singleton();
    if (row.what == Row::Rally) {
        CMessageBoxMgr::singleton().showConfirm(
            TwoButtonParam{
                .text = "msg_mass_quit_mass", .yesText = "item_pop_btn_01", .noText = "buygold_btn_no"},
            [id = uint64_t(row.id)](eMessageBoxEvent event) {
                if (event == kBoxConfirmed) KingdomMap::singleton().leaveBuildup(id);
            });
        return;
    }
    if (row.what != Row::March) return map.recallQueue(row.queue);
    auto* open = MarchSpeedupShutcutUI::_getDialog(); // a second tap closes it
    const bool isSame = open && open->getMarchID() == row.id;
    if (open) open->closeUI();
    if (!isSame) showUniqueDialog<MarchSpeedupShutcutUI>(row.id);
}

void CMapSwitchUI::bindController()
{
    ui.show("m_pLayerFavorites", KingdomMap::singleton().getSelfMapType() == 0);
    ui.click("m_pLayerFavorites", [] { CFavoriteManager::singleton().sendMsgToRequestFavoriteInfo(); });
    ui.click("m_pLayerFind", [] { showUniqueDialog<MapSearchUI>(); });
    ui.click("ProvinceMap", [] { showUniqueDialog<ProvinceMap>(); });
    ui.click("Panel_10", [] {
        const Vec2 tile = KingdomMapView::singleton().getCenterPos();
        showUniqueDialog<CFindCoordinatesUI>(
            {.server = KingdomMap::singleton().getCurrentServer(), .x = int(tile.x), .y = int(tile.y)});
    });
    ui.click("m_pBtnGoHome", [] {
        KingdomMap& map = KingdomMap::singleton();
        if (!map.isSelfServer()) map.enableSync();
        KingdomMapView::singleton().focusPos(map.getSelfPos(), 0.4f);
    });
    listen(KingdomMapView::singleton().moved, [this](Vec2 tile) { showPlace(tile); });
    listen(KingdomMap::singleton().queuesChanged, [this] { refreshQueues(); });
    listen(KingdomMapView::singleton().menuChanged, [this] { refreshQueues(); });
}

void CMapSwitchUI::initControls()
{
    showPlace(KingdomMapView::singleton().getCenterPos());
    refreshQueues();
}

void CMapSwitchUI::showPlace(Vec2 tile)
{
    const KingdomMap& map = KingdomMap::singleton();
    ui.text("m_pTextkingdom_map", "map_coordinates", map.getCurrentServer(), int(tile.x), int(tile.y));
    constexpr float kFar = 8, kDegrees = 57.2958f;
    const MapGround& ground = MapGround::singleton();
    const Vec2 way = ground.toNode(map.getSelfPos()) - ground.toNode(tile);
    if (Node* arrow = ui.find(Name<>("m_pArrowArea")))
        arrow->setRotation(-std::atan2(way.y, way.x) * kDegrees);
    ui.show("m_pTextGoHome", map.isSelfServer());
    ui.text("m_pTextGoHome", own, int(map.distanceFromMyCastle(tile)));
    ui.show("m_pBtnGoHome", !map.isSelfServer() || map.distanceFromMyCastle(tile) > kFar);
}

void CMapSwitchUI::refreshQueues()
{
    using Row = CMapTimeProgressInfo::Row;
    std::vector<Row> rows;
    const KingdomMap& map = KingdomMap::singleton();
    for (const auto& [queue, gathering] : map.getGatherings())
        rows.push_back(
            {.what = Row::Gathering,
             .queue = queue,
             .kind = kMarchGather,
             .tile = {float(gathering.tileX), float(gathering.tileY)},
             .job = gathering.job()});
    for (const auto& camp : map.getCamps())
        rows.push_back({.what = Row::Camp, .queue = camp.queue, .kind = camp.kind, .tile = camp.tile});
    for (const auto& [id, march] : map.getOwnerMarches())
        rows.push_back(
            {.id = id,
             .queue = march.queueId,
             .kind = march.marchType,
             .tile = march.destination(),
             .job = march.job()});
    for (const auto& rally : map.getBuildups())
        if (rally.job().secondsLeft() > 0)
            rows.push_back(
                {.what = Row::Rally,
                 .id = int64_t(rally.buildupId),
                 .queue = rally.buildupWord,
                 .kind = rally.marchKind(),
                 .tile = {float(rally.targetX), float(rally.targetY)},
                 .job = rally.job()});
    m_queues.fill<CMapTimeProgressInfo>(rows);
    // An empty list, too, would take the touches meant for the map or its menu.
    ui.show("m_pLayerCollcettime", !rows.empty() && !KingdomMapView::singleton().hasMenu());
}

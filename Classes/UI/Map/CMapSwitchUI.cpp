#include "UI/Map/CMapSwitchUI.h"

#include "Config/Map.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Map/KingdomMapView.h"

void CMapTimeProgressInfo::show(const Row& row)
{
    const int way = row.kind % kMarchHome;
    const auto& config = CClientMapConfig::singleton();
    if (const auto* icon = config.getMarchIcon(way)) ui.image("m_pimgCollectime", *icon);
    ui.text(
        "m_pTextCollectname",
        row.kind >= kMarchHome ? "map_march_purpose_2"
            : row.march        ? "map_march_purpose_1"
                               : "map_march_buff_1");
    showJob(ui, "LoadingBar_1", "m_pTextCollecttime", "map_march_time", row.job);
    ui.show("m_pBtnCollectime", row.kind < kMarchHome);
    ui.click("m_pBtnCollectime", [row] {
        row.march ? KingdomMap::singleton().recallMarch(row.march)
                  : KingdomMap::singleton().recallQueue(row.queue);
    });
    ui.click("Panel_1", [row] {
        if (row.march && KingdomMap::singleton().getMarch(row.march))
            KingdomMapView::singleton().focusPos(
                KingdomMap::singleton().getMarch(row.march)->getTile(), 0.4f);
        else
            KingdomMapView::singleton().focusPos(row.tile, 0.4f);
    });
}

void CMapSwitchUI::bindController()
{
    ui.click("m_pBtnGoHome", [] {
        KingdomMapView::singleton().focusPos(KingdomMap::singleton().getSelfPos(), 0.4f);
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
    constexpr float kFar = 8;
    ui.show("m_pBtnGoHome", map.distanceFromMyCastle(tile) > kFar);
}

void CMapSwitchUI::refreshQueues()
{
    std::vector<CMapTimeProgressInfo::Row> rows;
    const KingdomMap& map = KingdomMap::singleton();
    for (const auto& [queue, gathering] : map.getGatherings())
        rows.push_back(
            {.queue = queue,
             .kind = kMarchGather,
             .tile = {float(gathering.tileX), float(gathering.tileY)},
             .job = gathering.job()});
    for (const auto& [id, march] : map.getOwnerMarches())
        rows.push_back(
            {.march = id,
             .queue = march.queueId,
             .kind = march.marchType,
             .tile = march.destination(),
             .job = march.job()});
    m_queues.fill<CMapTimeProgressInfo>(rows);
    // An empty list, too, would take the touches meant for the map or its menu.
    ui.show("m_pLayerCollcettime", !rows.empty() && !KingdomMapView::singleton().hasMenu());
}

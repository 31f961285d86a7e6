#include "UI/Map/CMapTimeProgressInfo.h"

#include "Config/Dominion.h"
#include "Config/Map.h"
#include "Config/Monster.h"
#include "Config/Xml/League.h"
#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/ExpeditionArmy.h"
#include "Logic/Map/KingdomMap.h"
#include "Protocol/Map/WaysHome.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Map/MapWays.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/March/MarchItems.h"

#include <set>

using Row = CMapTimeProgressInfo::Row;
enum { kUnderWay = 1, kReturns, kWorks }; // states with a colour

enum { kDamaged = 2, kFinished }; // buildings

static const Alliance_territoryXml::Cell* typeOf(const CDominionBuildingManager::Building* building)
{
    return building ? Alliance_territoryXml::singleton().getCellByKey(building->territoryId) : nullptr;
}

static bool isDug(const CDominionBuildingManager::Building* building) // a mine that stands
{
    const auto* type = typeOf(building);
    return type && building->buildState == kFinished &&
        type->building_type == CDominionBuildingManager::kMine;
}

void CMapTimeProgressInfo::askForTime(const Row& row)
{
    if (row.kind != kMarchDefendFort) return;
    const auto& buildings = CDominionBuildingManager::singleton();
    const int x = int(row.tile.x), y = int(row.tile.y);
    if (buildings.isTornDown(x, y))
        buildings.request_QUERY_lEAGUE_BUILD_DESTORY_INFO(x, y);
    else if (isDug(buildings.getSelfBuildingInfo(x, y)))
        buildings.requestCollectTime(x, y);
}

static std::string iconOf(int kind)
{
    const auto& config = CClientMapConfig::singleton();
    const auto* own = config.getMarchIcon(kind);
    const auto* icon = own ? own : config.getMarchIcon(getWayOut(kind));
    return icon ? *icon : "";
}

// What they do at a building of the league: build, repair, work in its mine, or just stand guard.
static void followBuilding(Row& row)
{
    static constexpr char kBuild[] = "pmrt_new/icon/queue/queue_map_12.png",
                          kTearDown[] = "pmrt_new/icon/queue/queue_map_3.png";
    const auto& buildings = CDominionBuildingManager::singleton();
    const int x = int(row.tile.x), y = int(row.tile.y);
    const auto* building = buildings.getSelfBuildingInfo(x, y);
    const auto* type = typeOf(building);
    const bool isTornDown = buildings.isTornDown(x, y);
    row.title = tr(isTornDown ? "map_march_buff_8" : "map_march_buff_5");
    if (isTornDown) row.icon = kTearDown;
    if (isTornDown || !type) {
        const auto* end = buildings.getGuildBuildingTimeMeta(x, y);
        const int64_t left = end ? int64_t(end->endTime) - SSTimer::getServerTime() : 0;
        if (left > 0 && end->valueLeft)
            row.job = {SSTimer::getTimeCountSEC() + left, left * end->fullValue / end->valueLeft};
        return;
    }
    row.below = tr(type->name);
    if (isDug(building)) {
        const auto& work = buildings.getGathering();
        row.title = tr("map_march_buff_1");
        row.icon = iconOf(kMarchGather);
        const int64_t left = work.endSec - SSTimer::getServerTime();
        if (left > 0) row.job = {SSTimer::getTimeCountSEC() + left, work.endSec - work.beginSec};
        return;
    }
    const int64_t missing = type->building_value_max - CDominionBuildingManager::getValueNow(*building);
    if (building->buildState == kFinished || missing <= 0 || !building->valueRate) return;
    const auto secondsFor = [&](int64_t value) {
        return CDominionBuildingManager::secondsFor(value, building->valueRate);
    };
    row.title = tr(building->buildState == kDamaged ? "alliance_b_sd_6" : "map_march_buff_7");
    row.icon = kBuild;
    row.job = {SSTimer::getTimeCountSEC() + secondsFor(missing), secondsFor(type->building_value_max)};
}

static Row rowOf(const KingdomMap::Camp& camp)
{
    Row row{.what = Row::Camp, .queue = camp.queue, .kind = camp.kind, .tile = camp.tile};
    if (camp.kind == 5) {
        const auto* member = LeagueDataManager::singleton().getMember(uint64_t(camp.place));
        row.title = tr("map_march_buff_4"), row.below = member ? member->playerName : "";
    } else if (camp.kind == 8) {
        const auto* dominion = CDominionConfig::singleton().getConfig(int(camp.place));
        row.title = tr("map_march_buff_5"), row.below = dominion ? tr(dominion->TID) : "";
    } else if (camp.kind == kMarchDefendFort) {
        followBuilding(row);
    } else {
        row.title = tr("map_march_buff_2"),
        row.below = formatText("map_place", {int(camp.tile.x), int(camp.tile.y)});
    }
    return row;
}

static Row rowOf(int queue, const KingdomMap::Gathering& gathering)
{
    const auto* field = CResourceConfig::singleton().getResourceConfigInfo(gathering.resourceId);
    return {
        .what = Row::Gathering,
        .queue = queue,
        .kind = kMarchGather,
        .state = kWorks,
        .tile = {float(gathering.tileX), float(gathering.tileY)},
        .title = tr("map_march_buff_1") +
            (field && field->type == ExpeditionArmy::kWorkers ? tr("map_march_buff_3") : ""),
        .job = gathering.job()};
}

static Row rowOf(const ModelMarchInfo& march)
{
    const bool returns = march.isGoingHome();
    const std::string way = returns
        ? tr("map_march_purpose_2")
        : formatText("map_march_pos_1", {int(march.destTileX), int(march.destTileY)});
    return {
        .id = march.marchId,
        .queue = march.queueId,
        .kind = march.marchType,
        .state = returns ? kReturns : kUnderWay,
        .tile = march.destination(),
        .title = way + (isOneOf(march.marchType, {14, 15, 16}) ? tr("map_march_buff_6") : ""),
        .job = march.job()};
}

static Row rowOf(const KingdomMap::Rally& rally)
{
    const bool isElsewhere = rally.server && rally.server != map().getSelfServerID();
    const bool isFar = isOneOf(rally.battleType, {9, 10}) || // known by their kinds, but for the others
        (isElsewhere && !isOneOf(rally.battleType, {0, 1, 13}));
    return {
        .what = Row::Rally,
        .id = int64_t(rally.buildupId),
        .queue = rally.buildupWord,
        .kind = rally.marchKind(),
        .tile = rally.tile(),
        .title = tr(isFar ? "guild_war_type_AggregaAtk" : "guild_Joinmass_type_atk"),
        .job = rally.job(),
        .isOwnRally = rally.isOwn(),
        .server = rally.server};
}

std::vector<Row> CMapTimeProgressInfo::getAll()
{
    std::vector<Row> rows;
    std::set<int> shown;
    const auto add = [&](Row row) {
        if (row.icon.empty()) row.icon = iconOf(row.kind);
        if (shown.insert(row.queue).second) rows.push_back(std::move(row));
    };
    for (const auto& [queue, gathering] : map().getGatherings())
        if (gathering.job().secondsLeft() > 0) add(rowOf(queue, gathering));
    for (const auto& camp : map().getCamps())
        add(rowOf(camp));
    for (const auto& [id, march] : map().getOwnerMarches())
        add(rowOf(march));
    for (const auto& rally : map().getBuildups())
        add(rowOf(rally));
    std::ranges::sort(rows, {}, &Row::queue);
    return rows;
}

std::string CMapTimeProgressInfo::getActionIcon(const Row& row)
{
    constexpr int kFaster = 1, kHome = 2, kDissolve = 4;
    const auto* icon = CClientMapConfig::singleton().getMarchOperationIcon(
        row.what == Row::March ? kFaster
            : row.isOwnRally   ? kDissolve
                               : kHome);
    return icon ? *icon : "";
}

void CMapTimeProgressInfo::show(const Row& row)
{
    const auto& config = CClientMapConfig::singleton();
    ui.show("m_pimgCollectime", !row.icon.empty());
    ui.image("m_pimgCollectime", row.icon);
    ui.plain("m_pTextCollectname", row.title);
    ui.show("LoadingBar_1", row.job.totalSec > 0);
    ui.show("m_pCheckEffRootNode", row.isChosen);
    showTime(row);
    const auto* colour = config.getMarchStatInfo(row.state);
    if (Node* bar = ui.find(Name<>("LoadingBar_1"))) bar->setColor(colour ? colour->colour : Color());
    if (const std::string icon = getActionIcon(row); !icon.empty()) ui.image("m_pBtnImage", icon);
    ui.gray("m_pBtnImage", row.what == Row::March && !map().isSpeedUpEnable(row.id));
    ui.click("m_pBtnCollectime", [this, row] { act(row, toWorldSpace({0, getContentSize().h / 2}).y); });
    ui.click("Panel_1", [row] { goTo(row); });
}

void CMapTimeProgressInfo::showTime(const Row& row) // by turns with where it is
{
    constexpr int kTimeSec = 3, kTurnSec = 5;
    const bool isTimeDue = row.below.empty() || SSTimer::getTimeCountSEC() % kTurnSec < kTimeSec;
    if (row.job.totalSec > 0 && isTimeDue)
        showJob(ui, "LoadingBar_1", "m_pTextCollecttime", "map_march_time", row.job);
    else
        ui.plain("m_pTextCollecttime", row.below), ui.showLong("m_pTextCollecttime");
}

void CMapTimeProgressInfo::goTo(const Row& row)
{
    raise("MAP_QUEUE_CHOSEN", row.queue);
    if (row.what == Row::March) return raise("MAP_MARCH", row.id);
    const int own = map().getSelfMapType() ? map().getSelfServerID() : 0; // at war they are there, too
    goToPlace({row.server ? row.server : own, row.tile}, Arrival::Taps);
}

void CMapTimeProgressInfo::act(const Row& row, float height)
{
    if (row.what == Row::Rally) {
        CMessageBoxMgr::singleton().showConfirm(
            TwoButtonParam{
                .text = row.isOwnRally ? "msg_mass_quit_mass" : "msg_mass_quit_atk",
                .stands =
                    [id = uint64_t(row.id)] {
                        const auto isIt = [id](const auto& rally) { return rally.buildupId == id; };
                        return std::ranges::any_of(map().getBuildups(), isIt);
                    },
                .yesText = "mesbox_use_gold_check_btn",
                .noText = "buygold_btn_no"},
            [id = uint64_t(row.id)] { map().leaveBuildup(id); });
        return;
    }
    if (row.what != Row::March) return askAndRecall(row.queue);
    auto* open = MarchSpeedupShutcutUI::_getDialog(); // a second tap closes it
    const bool isSame = open && open->getMarchID() == row.id;
    if (open) open->closeUI();
    if (!isSame) showUniqueDialog<MarchSpeedupShutcutUI>({row.id, height});
    raise("MAP_QUEUE_CHOSEN", row.queue);
}

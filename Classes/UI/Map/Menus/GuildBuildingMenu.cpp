#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Xml/League.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/PlayerDisplay.h"
#include "Protocol/Map/MarchKinds.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Texts/TextActions.h"
#include "UI/Map/Effects/MapRanges.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/Map/Models/MapBaseModel.h"
#include "UI/March/CSpyUI.h"
#include "UI/March/MarchStart.h"

#include <cmath>

// The menu of what a league has built on the map.

namespace {

enum BuildingType { kFort = 1, kMine, kRange, kStore };
constexpr int kUnderConstruction = 1;

using Building = SLeagueBuildSynInfoBase;
using Territory = Alliance_territoryXml::Cell;

struct Changing { // an amount that grows or falls by itself
    double now = 0, perSec = 0, end = 0;
    float secondsLeft() const { return perSec ? float((end - now) / perSec) : 0; }
};

double secondsSince(const Building& b)
{
    return b.stateTime ? std::max(0.0, double(SSTimer::getServerTime()) - double(b.stateTime)) : 0;
}

Changing valueOf(const Building& b, const Territory& row)
{
    const bool isAttacked = b.occupierLeagueId && b.occupierLeagueId != b.ownerLeagueId;
    const double perSec = double(b.valueRate) / 1e7 * (isAttacked ? -1 : 1);
    const double most = std::max(double(row.building_value_max), double(b.buildingValue));
    const double now = std::clamp(double(b.buildingValue) + perSec * secondsSince(b), 0.0, most);
    return {now, perSec, isAttacked ? 0 : most};
}

Changing stockOf(const Building& b)
{
    const double perSec = -double(b.collectSpeed) / 100;
    return {std::max(0.0, double(b.storedAmount) / 100 + perSec * secondsSince(b)), perSec, 0};
}

// With its strength, or what is left to gather there
class MenuInfo_GuildBuilding final : public MenuInfo_CoordOnly {
public:
    MenuInfo_GuildBuilding() : MenuInfo_CoordOnly("ui/building_text_5.csb") {}
    void show(const Building& b, const Territory& row)
    {
        const bool isMine = row.building_type == kMine && b.buildState != kUnderConstruction;
        const auto* icon =
            isMine ? CClientGlobalConfig::singleton().getUICommonIcon(row.resource_type) : nullptr;
        ui.image("m_pValueIcon", icon ? icon->Icon : "icons/shield.png");
        const Changing value = isMine ? stockOf(b) : valueOf(b, row);
        ui.plain("m_pValueText", getFormatCount(int64_t(value.now)));
        const float left = value.secondsLeft();
        ui.show("Panel_ProgBar", left > 0 && !isMine);
        if (left <= 0) return;
        if (Node* text = ui.find(Name<Text>("m_pValueText")))
            text->runAction(CCustomTextAction::create(left, [value](float elapsedSec) {
                return getFormatCount(int64_t(value.now + value.perSec * double(elapsedSec)));
            }));
        const auto wholeSec = int64_t(row.building_value_max / std::abs(value.perSec)),
                   leftSec = int64_t(left);
        showJob(
            ui, "m_pProgBar", "m_pProgText", "map_march_time",
            {SSTimer::getTimeCountSEC() + leftSec, wholeSec}, [this] { ui.hide("Panel_ProgBar"); });
    }
};

void help(const MapObject& object)
{
    attack(kMarchDefendFort, object);
}

ExpeditionGoal goalOf(const Building& b, const Territory& row) // who builds a mine digs there afterwards
{
    if (row.building_type != kMine) return {};
    return {.resourceType = row.resource_type, .resourceAmount = int64_t(stockOf(b).now)};
}

void gatherThere(const MapObject& object, const Building& b, const Territory& row)
{
    if (CBuildingDataManager::singleton().getHighestLvl(kCastle) < row.unlock_level) {
        CMessageBoxMgr::singleton().showTip(
            {"guild_building_collect_lv_tip", row.unlock_level, tr(row.name)});
        return;
    }
    march(kMarchDefendFort, object, goalOf(b, row));
}

void openStore(int territory, int mode) // 1: to put something in, 0: to take it out
{
    ScreenClasses::openOrTell("DominionResStoreUI", std::pair(territory, mode));
}

void scout(const MapObject& object, const std::string& name)
{
    const auto* icon =
        Alliance_iconXml::singleton().getHeadByKey(int(object.as<Building>()->territoryId) / 100);
    callSpyUI(object, CGlobalConfig::singleton().Alliance_territory.ID, icon ? icon->icon2 : "", name);
}

void tellWhatItIs(const Building& b, bool isOwn, int type)
{
    if (isOwn || type == kFort)
        return ScreenClasses::openOrTell("DominionBuildingVewUI", int64_t(b.buildingId));
    if (const auto* icon = Alliance_iconXml::singleton().getHeadByKey(b.territoryId / 100))
        showUniqueDialog<CHelpUI>(icon->desc);
}

bool isOnTheWay(const MapObject& object) // some of the player's own troops, or they wait for others
{
    const KingdomMap& map = KingdomMap::singleton();
    const auto waits = [&](const KingdomMap::Rally& rally) {
        return rally.marchKind() == kMarchFortRally && object.tiles.contains(rally.targetX, rally.targetY);
    };
    const auto comes = [&](const auto& each) {
        const ModelMarchInfo& march = each.second;
        return !march.isGoingHome() && march.marchType != kMarchScout &&
            object.tiles.contains(march.destTileX, march.destTileY);
    };
    return std::ranges::any_of(map.getBuildups(), waits) || std::ranges::any_of(map.getOwnerMarches(), comes);
}

bool isWhole(const Building& b, const Territory& row)
{
    return b.buildState != kUnderConstruction && b.buildingValue >= uint32_t(row.building_value_max);
}

void addWork(
    CPopMenuInfos& buttons, const MapObject& object, const Building& b, const Territory& row, bool isOwn)
{
    const std::string name = getNameWithLeague(b.leagueShortName, tr(row.name));
    const bool isOursAtWork = b.occupierLeagueId && MapFriends::isOwnLeague(int64_t(b.occupierLeagueId));
    const bool isComing = isOnTheWay(object); // one army is enough
    if (isOwn && !isWhole(b, row) &&
        (isOursAtWork || (b.buildState == kUnderConstruction && !b.occupierLeagueId))) {
        if (isComing) return;
        buttons.add(b.buildState == kUnderConstruction ? 51 : 54, [object, b, row] {
            march(kMarchDefendFort, object, goalOf(b, row));
        });
    } else if (row.building_type == kFort && isOursAtWork) {
        if (!isComing) buttons.add(isOwn ? 24 : 57, [object] { help(object); });
    } else if (row.building_type == kFort) {
        buttons.add(
            13, [object] { startFortRally(object); }, greyUnless(mayRallyAgainstFort(object.id, false)));
        buttons.add(12, [object, name] { scout(object, name); });
    } else if (isOwn && row.building_type == kStore) {
        buttons.add(49, [id = row.ID] { openStore(id, 1); });
        buttons.add(50, [id = row.ID] { openStore(id, 0); });
    } else if (isOwn && row.building_type == kMine && !isComing) {
        buttons.add(4, [object, b, row] { gatherThere(object, b, row); });
    }
}

} // namespace

void onShowGuildBuildingMenu(const MapObject& object)
{
    const auto* b = object.as<Building>();
    const auto* row = b ? Alliance_territoryXml::singleton().getCellByKey(b->territoryId) : nullptr;
    if (!row || !KingdomMap::singleton().isSelfServer()) return;
    const bool isOwn = MapFriends::isOwnLeague(int64_t(b->ownerLeagueId));
    CPopMenuInfos buttons;
    buttons.add(53, [b = *b, isOwn, type = row->building_type] { tellWhatItIs(b, isOwn, type); });
    const auto* camp = ownCampAt(object);
    if (camp) buttons.add(52, [queue = camp->queue] { askAndRecall(queue); });
    const bool isOpenStore = isOwn && row->building_type == kStore && isWhole(*b, *row);
    if (!camp || isOpenStore) addWork(buttons, object, *b, *row, isOwn);
    const std::string name = getNameWithLeague(b->leagueShortName, tr(row->name));
    auto info = makeInfo<MenuInfo_GuildBuilding>(name, object.tiles.x, object.tiles.y);
    if (info) info->show(*b, *row);
    const MapBaseModel* model = KingdomMapView::singleton().findMapObj(object.id);
    const bool hasReach = model && row->building_type == kRange; // it shows while the menu is open
    const Ref<Node> reach(
        hasReach ? showReach(*model->getParent(), object.tiles, row->range, isOwn) : nullptr);
    KingdomMapView::singleton().openMenu(
        {.buttons = std::move(buttons.items), .info = info, .object = object.id, .closed = [reach] {
             if (reach) reach->removeFromParent();
         }});
}

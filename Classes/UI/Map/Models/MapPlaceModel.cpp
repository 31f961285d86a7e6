#include "UI/Map/Models/MapPlaceModel.h"

#include "Config/Dominion.h"
#include "Config/Map.h"
#include "Config/Model.h"
#include "Config/Xml/Boss.h"
#include "Config/Xml/Invasion.h"
#include "Config/Xml/Item.h"
#include "Config/Xml/League.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Map/Menus/MapMenus.h"

void MapPlaceModel::show(const MapObject& object)
{
    const Look look = m_describe(object);
    showPicture(look.picture);
    if (Node* picture = ui.find(Name<>("m_pLayerModel"))) picture->setScale(look.size);
    showName(look.name, look.colour);
    ui.show("m_pImageNameBg", !look.name.empty());
    showLevel(look.level);
    ui.show("m_pHpProgBar", look.life >= 0);
    ui.percent("m_pHpProgBar", look.life);
}

using Look = MapPlaceModel::Look;

static Look tent(const MapObject& object)
{
    const auto* tent = object.as<SStationSynInfoBase>();
    if (!tent) return {};
    const bool isOwn = GetMainPlayer()->isSelf(uint64_t(tent->ownerId));
    return {
        .picture = isOwn ? "map/march_tent.png" : "map/march_tent_hostile.png",
        .name = getNameWithLeague(tent->leagueShortName, tent->playerName),
        .size = 0.6f};
}

static Look harbour(const MapObject&)
{
    return {.picture = "map/harbour_map.png", .name = tr("map_harbour")};
}

static Look invader(const MapObject& object)
{
    const auto* alien = object.as<SAlienSyncInfoBase>();
    const auto* row = alien ? InvasionXml::singleton().getCellByKey(int(alien->invasionId)) : nullptr;
    if (!row) return {.picture = "map/alien_castle_1.png"};
    return {
        .picture = "map/alien_castle_" + std::to_string(std::clamp(row->type, 1, 5)) + ".png",
        .name = tr(row->Name),
        .level = row->lv,
        .life = float(alien->hpRemaining) / 100};
}

static Look placement(const MapObject& object)
{
    const auto* placed = object.as<SPlacementSynInfo>();
    return {
        .picture = "map/placement.png",
        .name = placed ? getNameWithLeague(placed->leagueShortName, placed->playerName) : "",
        .size = 0.7f};
}

static Look camel(const MapObject&)
{
    return {.picture = "map/camel_caravan.png", .name = tr("map_camels"), .size = 0.7f};
}

static Look boss(const MapObject& object)
{
    const auto* boss = object.as<SBossSyncInfoBase>();
    const auto* row = Boss_baseXml::singleton().getCellByIndex(0);
    const auto* level = boss ? Boss_lvXml::singleton().getCellByKey(int(boss->bossLevel)) : nullptr;
    if (!row || !level) return {.picture = "map/boss.png"};
    return {
        .picture = boss->hp ? "map/boss.png" : "map/boss_die.png",
        .name = tr(row->NameID),
        .level = level->LV,
        .life = level->BossHP > 0 ? 100.f * float(boss->hp) / float(level->BossHP) : 0};
}

static Look leagueBuilding(const MapObject& object)
{
    enum { kFort = 1, kStore = 2, kTower = 3 }; // types
    const auto* building = object.as<SLeagueBuildSynInfoBase>();
    const auto* row =
        building ? Alliance_territoryXml::singleton().getCellByKey(building->territoryId) : nullptr;
    if (!row) return {.picture = "map/league_fort.png"};
    const char* picture = row->building_type == kFort ? "map/league_fort.png"
        : row->building_type == kTower                ? "map/league_tower.png"
        : row->building_type == kStore                ? "map/league_mine.png"
                                                      : "map/league_store.png";
    return {
        .picture = picture,
        .name = getNameWithLeague(building->leagueShortName, tr(row->name)),
        .life = row->building_value_max > 0
            ? 100.f * float(building->buildingValue) / float(row->building_value_max)
            : -1};
}

static Look holyMonster(const MapObject& object)
{
    const auto* monster = object.as<SHolyPlaceMonsterSyncInfoBase>();
    return {
        .picture = "map/holy_monster.png",
        .name = tr("map_holy_monster"),
        .life = monster ? float(monster->hpRate) / 100 : 0};
}

static Look thirdCastle(const MapObject& object)
{
    const auto* castle = object.as<SThirdForceSynInfoBase>();
    const auto* row = castle ? CDominionNpcConfig::singleton().getinfo(castle->npcId) : nullptr;
    if (!row) return {.picture = "map/fort.png"};
    return {
        .picture = "map/throne_castle.png",
        .name = getNameWithLeague(tr(row->LeagueShortName), tr(row->AllianceCradle)),
        .level = castle->castleLevel,
        .size = 1.4f};
}

Ref<MapBaseModel> makeThirdCastle(const MapObject& object)
{
    return makePlace<thirdCastle>(object);
}

static MapKindPart places([](MapKinds& kinds) {
    using Info = MapKindInfo;
    kinds.add(MapKind::Tent, {.make = makePlace<tent>, .tapped = onShowTentMenu});
    kinds.add(MapKind::Harbour, {.make = makePlace<harbour>});
    kinds.add(
        MapKind::AlienCastle,
        {.make = makePlace<invader>, .tapped = onShowAlienCastleMenu, .tapOrder = Info::Buildings});
    kinds.add(MapKind::Placement, {.make = makePlace<placement>, .tapped = onShowPlacementMenu});
    kinds.add(MapKind::Camel, {.make = makePlace<camel>, .tapOrder = Info::Camels});
    kinds.add(MapKind::Boss, {.make = makePlace<boss>, .tapped = onShowBossMenu, .tapOrder = Info::Bosses});
    kinds.add(
        MapKind::LeagueBuilding,
        {.make = makePlace<leagueBuilding>, .tapped = onShowGuildBuildingMenu, .tapOrder = Info::Buildings});
    kinds.add(MapKind::HolyMonster, {.make = makePlace<holyMonster>, .tapped = onShowHolyMonsterMenu});
});

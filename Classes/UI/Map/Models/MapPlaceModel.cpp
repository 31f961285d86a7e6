#include "UI/Map/Models/MapPlaceModel.h"

#include "Config/Dominion.h"
#include "Config/Map.h"
#include "Config/Model.h"
#include "Config/Xml/Invasion.h"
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
});

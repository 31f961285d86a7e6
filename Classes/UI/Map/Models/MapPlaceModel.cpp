/*
 * Shows the simpler things on the map through one model: a describing function turns the map
 * object into a Look, and show draws that Look without knowing the kind. If the Look has an end, a
 * clock ticks once a second, tells time and life by turns, and hides the model when the time is
 * over. The describing functions for harbours, invaders and the computer's castles stand here too,
 * and the first two kinds are registered at the end.
 */
#include "UI/Map/Models/MapPlaceModel.h"

#include "Base/DateTime.h"
#include "Config/Dominion.h"
#include "Config/Map.h"
#include "Config/Model.h"
#include "Config/Xml/Invasion.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/Map/Models/CMapBossModel.h"

void MapPlaceModel::show(const MapObject& object)
{
    constexpr int kShield = 1058, kMarker = 1086; // effects
    m_look = m_describe(object);
    showFigure(m_look.model, m_look.picture, m_look.size);
    ui.show("m_pImageSuperStar", m_look.hasStar);
    // Comes before the name: showName leaves room for the badge only if it is visible by then.
    showLevel(m_look.level);
    showName(m_look.name);
    ui.show("m_pImageNameBg", bool(m_look.name));
    ui.show("m_pHpProgBar", m_look.life >= 0);
    ui.percent("m_pHpProgBar", m_look.life);
    keepEffects("m_pEffProtect", {m_look.isProtected ? kShield : 0});
    keepEffects("m_pEffMarker", {m_look.isMarked ? kMarker : 0});
    ui.show("m_pHpTxt", m_look.endSec);
    // The model may have shown something with an end before; its clock must not run on for an
    // object that has none.
    unschedule("clock");
    setVisible(true); // its time was over, and another one has come
    if (!m_look.endSec) return;
    // Fills the text at once, as the clock first strikes after a second.
    tick();
    schedule(
        "clock", [this](float) { tick(); }, 1);
}

void MapPlaceModel::tick()
{
    constexpr int kTurnSec = 3;
    const int64_t left = m_look.endSec - SSTimer::getServerTime();
    if (left < 0) return setVisible(false); // it is over; the server takes it away
    // Seconds 0 to 2 give 0 and tell the time, 3 to 5 give 1 and tell the life, then it starts
    // over.
    if (m_seconds++ / kTurnSec % 2)
        ui.text("m_pHpTxt", "warfare_map_hp", getLifeText(m_look.life));
    else
        ui.text("m_pHpTxt", "warfare_map_time", FormatTimeString(left, 3));
}

using Look = MapPlaceModel::Look;

static Look harbour(const MapObject&)
{
    constexpr int kHarbour = 101; // a model
    return {.picture = "map/harbour_map.png", .model = CModelConfig::singleton().getResourceInfo(kHarbour)};
}

static Look invader(const MapObject& object)
{
    const auto* alien = object.as<SAlienSyncInfoBase>();
    const auto* row = alien ? InvasionXml::singleton().getCellByKey(int(alien->invasionId)) : nullptr;
    // Without a row there is just the picture: no name, no level, and life stays at -1, which
    // hides the bar.
    if (!row) return {.picture = "map/alien_castle_1.png"};
    return {
        .picture = "map/alien_castle_1.png",
        .name = {"warfare_map_name", tr(row->Name)},
        .model = CModelConfig::singleton().getAlienInfo(row->model),
        .level = row->lv,
        .life = float(alien->hpRemaining) / 100,
        .endSec = alien->endTime,
        .isMarked = (alien->alienFlags & 1) != 0};
}

static Look thirdCastle(const MapObject& object)
{
    // Level 30 is still 30 without a star; 33 becomes 3 with one.
    constexpr int kLast = 30; // beyond it levels are counted anew, with a star
    const auto* castle = object.as<SThirdForceSynInfoBase>();
    const auto* row = castle ? CDominionNpcConfig::singleton().getinfo(castle->npcId) : nullptr;
    if (!row) return {.picture = "map/fort.png"};
    return {
        .picture = "map/village.png",
        .name = FilledText::plain(getNameWithLeague(tr(row->LeagueShortName), tr(row->AllianceCradle)))
                    .getIn("map_player_name_other"),
        .model = CModelConfig::singleton().getDominionInfo(row->Model),
        .level = castle->castleLevel > kLast ? castle->castleLevel - kLast : castle->castleLevel,
        .isProtected = true,
        .hasStar = castle->castleLevel > kLast};
}

Ref<MapBaseModel> makeThirdCastle(const MapObject& object)
{
    // Lets the castle kind use thirdCastle, which is known in this file alone.
    return makePlace<thirdCastle>(object);
}

static MapKindPart places([](MapKinds& kinds) {
    using Info = MapKindInfo;
    // No tapped function, so a tap on a harbour opens nothing.
    kinds.add(MapKind::Harbour, {.make = makePlace<harbour>});
    kinds.add(
        MapKind::AlienCastle,
        {.make = makePlace<invader>, .tapped = onShowAlienCastleMenu, .tapOrder = Info::Buildings});
});

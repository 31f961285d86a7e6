#include "UI/Map/Models/CMapBossModel.h"

#include "Base/DateTime.h"
#include "Config/Model.h"
#include "Config/Xml/Boss.h"
#include "Config/Xml/Dominion.h"
#include "Config/Xml/Invasion.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapRules.h"
#include "UI/Map/Menus/MapMenus.h"

#include <algorithm>
#include <cmath>

float getLifePercent(int64_t left, int64_t whole)
{
    if (whole <= 0 || left <= 0) return 0;
    return std::clamp(100.f * float(left) / float(whole), 0.01f, 100.f);
}

std::string getLifeText(float percent, float least)
{
    if (percent - std::floor(percent) <= least) return std::to_string(int(percent));
    char text[16];
    std::snprintf(text, sizeof text, "%.2f", percent);
    return text;
}

void CMapBossModel::bindController()
{
    constexpr float kWidth = 76;
    Node* holder = ui.find(Name<>("m_pTimeMaskNd"));
    if (!holder) return;
    m_ring = make<RadialProgress>("battle/cooldown");
    m_ring->setScale(kWidth / std::max(1.f, m_ring->getContentSize().w));
    holder->addChild(m_ring);
}

void CMapBossModel::show(const MapObject& object)
{
    m_look = m_describe(object);
    m_seconds = 0;
    showFigure(m_look.model, m_look.picture);
    const bool isAwake = !m_look.asleepSec, isBeaten = m_look.endSec && m_look.life <= 0;
    showLevel(isBeaten ? 0 : m_look.level);
    showName(m_look.name);
    ui.percent("m_pHpBar", m_look.life);
    for (const char* name : {"m_pImageNameBg", "m_pTextName"})
        ui.show(name, isAwake && !isBeaten);
    ui.show("m_pPanel_HP", isAwake && m_look.life > 0);
    constexpr int kMarker = 1086; // an effect
    keepEffects("m_pEffMarker", {m_look.isMarked ? kMarker : 0});
    ui.show("Node_Time", false);
    tick();
    unschedule("clock");
    m_wakes = nullptr;
    if (!isAwake) {
        m_wakes = DelayCaller::create([this, id = object.id] {
            if (const MapObject* awake = KingdomMap::singleton().getObjects().find(id)) show(*awake);
        });
        m_wakes->start(m_look.asleepSec * 1000);
    } else if (m_look.endSec && m_look.life > 0)
        schedule(
            "clock", [this](float) { tick(); }, 1);
}

// How strong it is and how long it stays; at the end the last seconds are counted aloud.
void CMapBossModel::tick()
{
    constexpr int kTurnSec = 3, kLastSec = 10;
    const int64_t left = std::max<int64_t>(0, m_look.endSec - SSTimer::getServerTime());
    if (m_look.tellsTime && m_seconds++ / kTurnSec % 2)
        ui.text("m_pHpLab", "warfare_map_time", FormatTimeString(left, 3));
    else if (m_look.isLifeExact)
        ui.text("m_pHpLab", "warfare_map_hp", getLifeText(m_look.life));
    else
        ui.text("m_pHpLab", "warfare_map_hp", m_look.life);
    const bool isLast = m_look.endSec && left <= kLastSec && m_look.life > 0;
    ui.show("Node_Time", isLast);
    if (isLast) ui.text("m_pTimeLab", "boss_last_seconds", left);
    if (m_ring) m_ring->setPercent(100.f * float(kLastSec - left) / kLastSec);
}

void CMapBossModel::playDeath(std::function<void()> atEnd)
{
    unschedule("clock");
    fall(m_look.dead, std::move(atEnd));
}

using BossLook = CMapBossModel::Look;

static BossLook boss(const MapObject& object)
{
    constexpr int kBossModel = 10;
    const auto* boss = object.as<SBossSyncInfoBase>();
    const auto* row = Boss_baseXml::singleton().getCellByIndex(0);
    const auto* level = boss ? Boss_lvXml::singleton().getCellByKey(int(boss->bossLevel)) : nullptr;
    if (!row || !level) return {.picture = "map/boss.png"};
    return {
        .picture = "map/boss.png",
        .dead = "map/boss_die.png",
        .name = {"warfare_map_name", tr(row->NameID)},
        .model = CModelConfig::singleton().getMonsterInfo(kBossModel),
        .level = level->LV,
        .life = getLifePercent(boss->hp, level->BossHP),
        .endSec = boss->endTime};
}

static BossLook anubis(const MapObject& object)
{
    const auto* anubis = object.as<SAlienSyncInfoBase>();
    const auto* row = anubis ? InvasionXml::singleton().getCellByKey(int(anubis->invasionId)) : nullptr;
    if (!row) return {.picture = "map/anubis.png"};
    return {
        .picture = row->icon,
        .name = {"warfare_map_name", tr(row->Name)},
        .model = CModelConfig::singleton().getAlienInfo(row->model),
        .level = row->lv,
        .life = getLifePercent(anubis->hpRemaining, 10000),
        .endSec = anubis->endTime,
        .tellsTime = true,
        .isMarked = (anubis->alienFlags & 1) != 0};
}

static BossLook holyMonster(const MapObject& object)
{
    const auto* monster = object.as<SHolyPlaceMonsterSyncInfoBase>();
    if (!monster) return {.picture = "map/holy_monster.png"};
    if (const int64_t closed = MapRules::OpenHolyTime(monster->dominionId))
        return {.picture = "map/tent.png", .asleepSec = closed};
    const auto* row = DominiondefendXml::singleton().getCellByKey(monster->dominionId);
    return {
        .picture = row && !row->icon.empty() ? row->icon : "map/holy_monster.png",
        .name = FilledText(row ? row->Name : "map_holy_monster"),
        .model = row ? CModelConfig::singleton().getMonsterInfo(row->model) : nullptr,
        .life = getLifePercent(monster->hpRate, 10000),
        .isLifeExact = true};
}

template <BossLook (*kDescribe)(const MapObject&)>
static Ref<MapBaseModel> makeBoss(const MapObject& object)
{
    const char* layout = object.kind == MapKind::Boss ? "scene/monster_boss.csb"
        : object.kind == MapKind::Anubis              ? "scene/monster_anubis.csb"
                                                      : "scene/monster_holy.csb";
    return makeCell<CMapBossModel>(layout, kDescribe);
}

static MapKindPart bosses([](MapKinds& kinds) {
    using Info = MapKindInfo;
    kinds.add(MapKind::Boss, {.make = makeBoss<boss>, .tapped = onShowBossMenu, .tapOrder = Info::Bosses});
    kinds.add(
        MapKind::Anubis,
        {.make = makeBoss<anubis>, .tapped = onShowAnusibCastleMenu, .tapOrder = Info::Bosses});
    kinds.add(MapKind::HolyMonster, {.make = makeBoss<holyMonster>, .tapped = onShowHolyMonsterMenu});
});

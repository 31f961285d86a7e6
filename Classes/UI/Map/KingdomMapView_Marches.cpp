#include "App/AudioManager.h"
#include "Config/Client.h"
#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Map.h"
#include "Config/Model.h"
#include "Config/Monster.h"
#include "Config/Xml/Invasion.h"
#include "Config/Xml/League.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Logic/Map/MapRules.h"
#include "Logic/Map/NoviceMap.h"
#include "Logic/PlayerUser.h"
#include "UI/Map/CMarchModel.h"
#include "UI/Map/KingdomMapLine.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapGround.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/Map/Models/MapPlacementModel.h"
#include "UI/Map/NodeTreeOrderDrawer.h"
#include "UI/March/MarchItems.h"

static void endFight(const ModelMarchInfo& march, int64_t& untilMs) // and the music that only some have
{
    const bool hadMusic =
        march.marchType == kMarchInvaderRallyAttack && GetMainPlayer()->isSelf(uint64_t(march.ownerId));
    if (std::exchange(untilMs, 0) && hadMusic)
        AudioManager::singleton().PlayBackground(NoviceMap::getMusic());
}

static bool isHeard(const ModelMarchInfo& march) // when it comes
{
    constexpr unsigned kJustLeft = 9; // thousandths of a tile
    const KingdomMap& map = KingdomMap::singleton();
    if (map.getNoviceMapSceneID() || march.armies.empty() ||
        !GetMainPlayer()->isSelf(uint64_t(march.ownerId)))
        return NoviceMap::isHeard(march);
    return march.source() == map.getSelfPos() && march.travelled <= kJustLeft;
}

void KingdomMapView::onMarchChanged(const ModelMarchInfo& march)
{
    if (!isOpen()) return;
    const bool isNew = !m_marches.contains(march.marchId);
    March& shown = m_marches[march.marchId];
    if (isNew) {
        shown.model = make<CMarchModel>();
        shown.line = make<KingdomMapLine>();
        m_ground->addChild(shown.line, 0);
        m_ground->addChild(shown.model);
        shown.lordName = showLordName(*shown.model, march.marchId);
    }
    const bool goesOn = !isNew && shown.model->getMarch().destination() == march.destination();
    if (!goesOn) shown.hasArrived = false, endFight(shown.model->getMarch(), shown.fightsUntilMs);
    shown.line->setVisible(!shown.hasArrived && !NoviceMap::isWayHidden(march));
    const bool isHalted = !isNew && KingdomMap::singleton().getNoviceMapSceneID() &&
        shown.model->getMarch().speed != march.speed; // or goes on
    shown.model->show(march);
    shown.line->show(march);
    if (isNew || isHalted) playMarchSound(march.marchId, isNew ? isHeard(march) : NoviceMap::isHeard(march));
}

Ref<Node> KingdomMapView::showLordName(Node& march, int64_t id)
{
    const std::string name = NoviceMap::getLordName(id);
    const auto plate =
        name.empty() ? Ref<IBaseUIComponent>() : makeCell<IBaseUIComponent>("scene/resource_player_name.csb");
    if (!plate) return nullptr;
    plate->ui.text("m_pTextName", "build_operate_text_name", name);
    const auto anchor = make<Node>();
    anchor->setPosition({0, 80});
    anchor->addChild(plate);
    march.addChild(anchor);
    m_plates->hook(march, anchor);
    return anchor;
}

void KingdomMapView::playMarchSound(int64_t id, bool plays)
{
    constexpr int kDrums = 13;
    const auto before = m_marchSounds.extract(id);
    if (before) AudioManager::singleton().StopEffect(before.mapped());
    if (plays) m_marchSounds[id] = AudioManager::singleton().PlayEffect(kDrums);
}

static void rest(const MapObject& object) // a camel that has come to its place: anybody may drive it
{
    const auto* record = object.as<SCamelSyncInfoBase>();
    if (!record) return;
    SCamelSyncInfoBase camel = *record;
    camel.camelState = 0;
    KingdomMap& map = KingdomMap::singleton();
    map.objectChanged(map.getObjects().put(*toMapObject(camel)));
}

void KingdomMapView::arrive(int64_t id)
{
    March& march = m_marches[id];
    march.hasArrived = true;
    march.line->setVisible(false);
    playMarchSound(id, false);
    const ModelMarchInfo info = march.model->getMarch();
    constexpr float kSeen = 50; // tiles; farther away nobody hears of a fight
    const MapObject* target =
        m_centre.distance(info.destination()) > kSeen ? nullptr : findTarget(info.destTileX, info.destTileY);
    if (target && MapRules::isFoughtOver(*target, info)) return fight(id, *target);
    if (info.marchType == kMarchCaravan && target) rest(*target);
    if (info.marchType == kMarchPutUp) onPlacementEffect(info.destination(), MapPlacementModel::IsPutUp);
    if (info.marchType == kMarchTakeDown)
        onPlacementEffect(info.destination(), MapPlacementModel::IsTakenDown);
    dropMarch(id);
}

static constexpr int kInvaderMusic = 11;

struct Fight { // how long it is seen, what hits the target, and how it sounds
    float seconds = 0;
    int effect = 0, sound = 0, music = 0;
};

static int placesOf(const MapObject& target) // for those who attack it: a row of the client's map table
{
    enum { kMonster = 1, kCastle, kKingsCity, kTown, kVillage, kSmall };
    if (target.kind == MapKind::Castle || target.kind == MapKind::AlienCastle) return kCastle;
    if (target.kind == MapKind::LeagueBuilding) return kSmall;
    const auto* dominion = target.as<SDominionSynInfoBase>();
    if (!dominion) return kMonster;
    const auto* row = CDominionConfig::singleton().getConfig(int(dominion->dominionConfigId));
    switch (row ? row->Lv : 0) {
    case 1: return kSmall;
    case 2: return kVillage;
    case 3: // in that war towns are as large as cities
        return BattleMapVisit::getLookedAt() == BattleMapVisit::EmperorWar ? kKingsCity : kTown;
    case 5: return kCastle;
    default: return kKingsCity;
    }
}

static Fight fightOf(const MapObject& target, int marchType)
{
    constexpr int kAttack = 61, kHunt = 62;
    const bool isStory = KingdomMap::singleton().getNoviceMapSceneID(); // it has sounds of its own
    const int attack = isStory ? 0 : kAttack;
    const auto& time = CGlobalConfig::singleton().BattleTime;
    const auto& models = CModelConfig::singleton();
    const auto hitOf = [](const SceneModelInfo* model) { return model ? model->Effect : 0; };
    if (const auto* monster = target.as<SMonsterSyncInfoBase>()) {
        const auto* row = CMonsterConfig::singleton().getMonsterConfigInfo(monster->monsterId);
        return {row ? float(row->battle_time) : time.castle, row ? row->hit_effect : 0, kHunt};
    }
    if (const auto* castle = target.as<SCastleSynInfoBase>()) {
        const auto* row = CClientMapConfig::singleton().getCastleInfo(castle->castleLevel);
        return {time.castle, row ? hitOf(models.getCastleInfo(row->model)) : 0, attack};
    }
    if (const auto* dominion = target.as<SDominionSynInfoBase>()) {
        const auto* row = CDominionConfig::singleton().getConfig(int(dominion->dominionConfigId));
        const bool isLong = marchType == kMarchDominionRallyAttack;
        return {
            isLong ? time.dominion : time.castle, row ? hitOf(models.getDominionInfo(row->Model)) : 0,
            attack};
    }
    if (const auto* building = target.as<SLeagueBuildSynInfoBase>()) {
        const auto* row = Alliance_territoryXml::singleton().getCellByKey(building->territoryId);
        return {time.castle, row ? hitOf(models.getAllianceBuildingInfo(row->Model)) : 0, attack};
    }
    if (target.kind != MapKind::AlienCastle) return {time.castle, 0, kHunt};
    const auto* row = InvasionXml::singleton().getCellByKey(int(target.as<SAlienSyncInfoBase>()->invasionId));
    return {time.castle, row ? hitOf(models.getCastleInfo(row->model)) : 0, 0, isStory ? 0 : kInvaderMusic};
}

void KingdomMapView::fight(int64_t id, const MapObject& target)
{
    March& march = m_marches[id];
    const Fight fight = fightOf(target, march.model->getMarch().marchType);
    const int64_t end = SSTimer::getTimeCountMS() + int64_t(fight.seconds * 1000);
    march.fightsUntilMs = m_fights[target.id] = end;
    if (hasMenu() && m_menuOf.object == id) removeMenu();
    if (march.lordName)
        m_plates->drop(*std::exchange(march.lordName, {})); // it would cover that of the target
    const auto falling = m_falling.find(target.id);
    MapBaseModel* model = falling == m_falling.end() ? findMapObj(target.id) : falling->second.model.get();
    if (model && fight.effect) model->playHitEffect(fight.effect, fight.seconds);
    march.model->runAttackAction(
        MapGround::singleton().toNode(target.tiles.centre()),
        CClientMapConfig::singleton().getMarchLine(placesOf(target)), target.tiles.side > 1);
    if (!GetMainPlayer()->isSelf(uint64_t(march.model->getMarch().ownerId))) return;
    if (fight.sound) AudioManager::singleton().PlayEffect(fight.sound);
    if (fight.music) AudioManager::singleton().PlayBackground(fight.music);
}

// What is beaten falls in the last second of the fight. The server may tell of a monster before its army is seen to
// arrive: it stands as long as a fight takes.
float KingdomMapView::findFallSec(const MapObject& beaten)
{
    if (const auto fight = m_fights.extract(beaten.id))
        return float(fight.mapped() - SSTimer::getTimeCountMS()) / 1000 - 1;
    return beaten.kind == MapKind::Monster ? fightOf(beaten, kMarchMonster).seconds : 0;
}

const MapObject* KingdomMapView::findTarget(int x, int y) const
{
    if (const MapObject* object = KingdomMap::singleton().getObject(x, y)) return object;
    const auto falling = std::ranges::find_if(m_falling, [&](const auto& each) {
        return !each.second.lies && each.second.object.tiles.contains(x, y);
    });
    return falling == m_falling.end() ? nullptr : &falling->second.object;
}

// The server tells of it a moment later.
void KingdomMapView::onPlacementEffect(Vec2 tile, int state, int attempt)
{
    constexpr int kMostAttempts = 5;
    constexpr float kAgainSec = 0.15f;
    const MapObject* object = KingdomMap::singleton().getObject(int(tile.x), int(tile.y));
    MapBaseModel* there = object ? findMapObj(object->id) : nullptr;
    if (auto* model = dynamic_cast<MapPlacementModel*>(there))
        model->updateState(MapPlacementModel::State(state));
    else if (attempt < kMostAttempts)
        m_scrollView->scheduleOnce(
            "placement " + std::to_string(int(tile.y) * KingdomMap::kSide + int(tile.x)),
            [=, this](float) { onPlacementEffect(tile, state, attempt + 1); }, kAgainSec);
}

void KingdomMapView::onMarchGone(const ModelMarchInfo& march, bool atOnce)
{
    const auto found = m_marches.find(march.marchId);
    if (found == m_marches.end()) return;
    const bool acts =
        isOneOf(march.marchType, {2, 3, 7, 10, 13, 16, 18, 22, 24, 26, 29, 30, 31, 32, 34, 38, 42, 43});
    const bool isBusy = acts && (!found->second.hasArrived || found->second.fightsUntilMs);
    if (atOnce || !isBusy) dropMarch(march.marchId); // else it arrives first, and is seen to do its work
}

void KingdomMapView::dropMarch(int64_t id)
{
    if (hasMenu() && (m_menuOf.object == id || m_menuOf.line == id)) removeMenu();
    playMarchSound(id, false);
    if (auto* faster = MarchSpeedupShutcutUI::_getDialog(); faster && faster->getMarchID() == id)
        faster->closeUI();
    const auto march = m_marches.extract(id);
    if (!march) return;
    endFight(march.mapped().model->getMarch(), march.mapped().fightsUntilMs);
    m_plates->unhook(*march.mapped().model);
    march.mapped().model->removeFromParent();
    march.mapped().line->removeFromParent();
}

// The view goes with one

void KingdomMapView::followMarch(int64_t march, float ratio)
{
    m_followed = m_marches.count(march) ? march : 0;
    m_followRatio = ratio;
}

void KingdomMapView::showMarch(int64_t id)
{
    if (const auto march = m_marches.find(id); march != m_marches.end())
        return onShowMarchMenu(ModelMarchInfo(march->second.model->getMarch()));
    KingdomMap& map = KingdomMap::singleton();
    const ModelMarchInfo* own = map.getMarch(id);
    if (!own || !isOpen()) return;
    const Vec2 tile = own->getTile();
    if (!map.IsServerMsg(unsigned(own->server))) map.enableSync(own->server, tile);
    m_awaited = id;
    focusPos(tile, 0.15f);
}

void KingdomMapView::setFlash(int64_t id, bool on)
{
    const auto march = m_marches.find(id);
    if (march != m_marches.end()) march->second.line->setFlash(on);
}

void KingdomMapView::follow()
{
    if (!m_followed) return;
    const auto found = m_marches.find(m_followed);
    if (found == m_marches.end()) return void(m_followed = 0);
    m_isFollowing = true;
    const Vec2 tile = MapGround::singleton().toTile(found->second.model->getPosition());
    lookAt(m_centre + (tile - m_centre) * m_followRatio);
    m_isFollowing = false;
}

/*
 * Builds the ground of a battle and keeps scroll offset, ground and camera in step. initControls
 * makes the ground, the BattleView on it and the listeners; if there is no map it stops early, and
 * the other methods test for what is then absent. Scrolling ends in doMoveMap, which holds the
 * centre within the field and moves the camera there. Taps become choices, attacks or orders for
 * LogicBattle. A strategy's circle holds the battle paused from beginMice until it is dropped,
 * used or the map closes.
 */
#include "UI/Battle/NewBattleMap.h"

#include "App/AudioManager.h"
#include "Config/Client.h"
#include "Config/Xml/GridMap.h"
#include "Engine/App/View.h"
#include "Engine/Render/Sprite.h"
#include "Logic/Battle/LogicBattle.h"
#include "Render/RenderMgr.h"
#include "Render/TMXLayer.h"
#include "Render/TMXTiledMap.h"
#include "UI/Battle/BattleHaloCellUi.h"
#include "UI/Battle/BattleMainUI.h"
#include "UI/Battle/BattleView.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Map/MapGround.h"

#include <cmath>

// It scrolls the ground instead of a content of its own, and two fingers move the camera.
class NewBattleMap::ScrollView final : public OffsetScrollView {
public:
    ScrollView(NewBattleMap& map, Size size) : OffsetScrollView(size), m_map(map)
    {
        setBounce(false);
        setClipping(false);
        setDelegate(&map);
        setName("battle_map");
        setClickFunction([this](Widget&) { m_map.onClicked(getTouchEnd()); });
    }
    void onPinched(float factor, Vec2) override
    {
        // A larger zoom is farther away, so a factor of 2 halves it and brings the ground nearer.
        // setZoom keeps the result within its limits.
        m_map.setZoom(RenderMgr::singleton().getGroundZoomScale() / factor);
    }

private:
    NewBattleMap& m_map;
};

NewBattleMap::~NewBattleMap()
{
    // Without a scroll view initControls never reached the ground, and there is nothing to undo.
    // Otherwise the delegate goes first, so that no late scroll calls into a map that is being
    // destroyed.
    if (!m_scrollView) return;
    m_scrollView->setDelegate(nullptr);
    MapGround::singleton().use(nullptr, 0, nullptr);
    RenderMgr::singleton().clearMap();
}

// Around the map lie woods, so that nobody sees where it ends.
static Ref<Node> makeWoods(Size map)
{
    auto woods = make<Sprite>("pmrt_new/map/woods.png");
    // The rectangle below is measured by the map and not by the picture, so the texture has to
    // repeat to fill it.
    if (Texture* texture = woods->getTexture()) texture->setRepeat(true, true);
    woods->setTextureRect({0, 0, 3 * map.w, 3 * map.h});
    woods->setPosition({map.w / 2, map.h / 2});
    return woods;
}

void NewBattleMap::initControls()
{
    LogicBattle& logic = LogicBattle::singleton();
    StageBattle* stage = logic.getStage();
    const auto* path = stage ? NewMapPathXml::singleton().getCellByKey(stage->getMapType()) : nullptr;
    const auto map = path
        ? vellow::TMXTiledMap::create(path->resPath + path->name, 1, vellow::TMXTiledMap::Use::Ground)
        : Ref<vellow::TMXTiledMap>();
    // Nothing is built yet, so m_scrollView, m_ground and m_view stay empty. Past this line stage
    // is not null either, since a map is only loaded for a stage; the code below relies on that.
    if (!map || map->getLayers().empty()) return;
    m_scrollView = make<ScrollView>(*this, getContentSize());
    addChild(m_scrollView);
    RenderMgr& render = RenderMgr::singleton();
    render.InitGround({}, float(CClientGlobalConfig::singleton().Use3DMap.cameraAngle));
    vellow::TMXLayer* layer = map->getLayers().front();
    m_ground = render.CreateGroundNode(*UIManager::singleton().getMainScene(), m_scrollView.get(), layer);
    // Order on the ground: the woods at -2, the tiles at -1, the battle at 1.
    m_ground->addChild(makeWoods(map->getContentSize()), -2);
    m_ground->addChild(map, -1);
    m_map = map;
    MapGround::singleton().use(layer, 0, m_ground.get());
    m_tiles = layer->getLayerSize();
    m_scrollView->setInnerSize(map->getContentSize());
    // Needs the scroll view, the ground and its inner size set above. The place it centres on is
    // replaced by the stage's camera further down.
    setZoom(NewMapPathXml::singleton().root.zoom.initial);

    auto view = make<BattleView>(stage->battle, [](float sec) { LogicBattle::singleton().letTimePass(sec); });
    m_view = view;
    for (const auto& object : stage->getObjects())
        view->addObject(object.objType, object.place);
    m_ground->addChild(view, 1);
    scrollToPos(stage->getCamera(), 0);
    // Settles ground and camera at once, because showRearTroops next measures where the troops are
    // on the screen.
    doMoveMap();
    showRearTroops(*stage);

    listen(stage->battle.viewMoved, [this](Vec2 place) { scrollToPos(place); });
    listen(stage->battle.sound, [](int id) { AudioManager::singleton().PlayEffect(id); });
    listen(logic.paused, [this] { pauseFigures(true); });
    listen(logic.resumed, [this] { pauseFigures(false); });
    listen(logic.selectionChanged, [this](int, int unit, bool chosen) { onSelected(unit, chosen); });
}

// On a tablet the boards of the rear troops would lie under the row of heroes.
void NewBattleMap::showRearTroops(const StageBattle& stage)
{
    constexpr float kHeroes = 146, kBoard = 125; // so far it reaches below its troop, on the ground
    // Starting at kHeroes means that a field with no board below the row is not scrolled.
    float lowest = kHeroes;
    for (const auto& [id, unit] : stage.battle.objects.getAgents())
        if (unit->isAttacker())
            lowest = std::min(
                lowest, MapGround::singleton().toScreen(unit->getAgentPosition() - Vec2{0, kBoard}).y);
    const Size view = m_scrollView->getContentSize();
    if (lowest < kHeroes)
        scrollToPos(MapGround::singleton().screenToNode({view.w / 2, view.h / 2 - kHeroes + lowest}), 0);
}

void NewBattleMap::onClose()
{
    // beginMice paused the battle for the circle, so closing with the circle still out has to
    // resume it.
    if (m_mice.circle) LogicBattle::singleton().resume();
    if (m_view) m_view->removeFromParent(); // it reads the battle, which ends
    m_view = nullptr;
}

void NewBattleMap::pauseFigures(bool paused)
{
    if (m_view) m_view->pauseFigures(paused); // it goes before what else is open
}

void NewBattleMap::onSelected(int unit, bool chosen)
{
    const StageBattle* stage = LogicBattle::singleton().getStage();
    const auto* agent = stage ? stage->battle.objects.getBattleAttackableAgent(unit) : nullptr;
    if (!m_view || !agent) return;
    m_view->mark(unit, chosen);
    if (!chosen) return;
    constexpr int kEnemy = 77;
    static constexpr std::pair<int, int> kOwnSounds[] = {
        {1, 503}, {2, 502}, {4, 504}, {8, 505}}; // by their soldiers
    if (!agent->isAttacker()) AudioManager::singleton().PlayEffect(kEnemy);
    // Own units sound by their soldierType; a type that is not in the table stays silent.
    for (const auto& [type, sound] : kOwnSounds)
        if (agent->isAttacker() && agent->getFightData().soldierType == type)
            AudioManager::singleton().PlayEffect(sound);
}

// The view

void NewBattleMap::setZoom(float zoom)
{
    if (!m_scrollView) return;
    const auto& limits = NewMapPathXml::singleton().root.zoom;
    // Both limits shift with the height of the design: 831 adds 0.5, 1662 adds nothing.
    const float tall = 1 - View::singleton().getDesignSize().h / 1662;
    const float least = limits.lower + tall, most = limits.upper + tall;
    // Read before the scale changes, so that the same place can be scrolled back to the middle
    // afterwards.
    const Vec2 centre = RenderMgr::singleton().GetMapPosOfScreenPos(
        {View::singleton().getDesignSize().w / 2, View::singleton().getDesignSize().h / 2});
    // std::clamp needs a lower bound that is not above the upper one, hence the max in case the
    // limits cross.
    RenderMgr::singleton().setGroundZoomScale(std::clamp(zoom, least, std::max(least, most)));
    matchScale();
    scrollToPos(centre, 0);
}

void NewBattleMap::matchScale()
{
    // While this is set doMoveMap returns at once. A scroll reported during the rescaling would
    // otherwise place the camera by an offset that belongs to the old scale.
    m_isPlacing = true;
    MapGround::singleton().matchScale(m_scrollView->getContainer());
    m_isPlacing = false;
}

void NewBattleMap::scrollToPos(Vec2 place, float seconds)
{
    if (!m_scrollView) return;
    const Node& content = m_scrollView->getContainer();
    const Size view = m_scrollView->getContentSize();
    // Puts the place in the middle of the view: in a view 1000 wide at scale 0.5, x 800 gives the
    // offset 500 - 400 = 100. doMoveMap reckons back the same way, (500 - 100) / 0.5 = 800.
    m_scrollView->setOffset(
        {view.w / 2 - place.x * content.getScaleX(), view.h / 2 - place.y * content.getScaleY()}, seconds);
}

void NewBattleMap::scrollToTroop(int unit)
{
    const StageBattle* stage = LogicBattle::singleton().getStage();
    const auto* agent = stage ? stage->battle.objects.getBattleAttackableAgent(unit) : nullptr;
    if (agent) scrollToPos(agent->getAgentPosition());
}

// The field is a diamond amid woods: one of its tiles stays in the middle of the screen.
Vec2 NewBattleMap::withinField(Vec2 place) const
{
    const StageBattle* stage = LogicBattle::singleton().getStage();
    const auto* path = stage ? NewMapPathXml::singleton().getCellByKey(stage->getMapType()) : nullptr;
    const MapGround& ground = MapGround::singleton();
    const float edge = path ? float(path->EdgeSpace) : 0;
    // With 50 tiles and an edge of 5, the tile is held between 5 and 44. An edge of more than half
    // the map leaves just the edge itself, which keeps the bounds of the clamp in order.
    const Vec2 tile = ground.toTile(place),
               inside{
                   std::clamp(tile.x, edge, std::max(edge, m_tiles.w - 1 - edge)),
                   std::clamp(tile.y, edge, std::max(edge, m_tiles.h - 1 - edge))};
    // A place within the field is returned as it came, without the way to tiles and back, so that
    // it does not shift by rounding.
    return inside.x == tile.x && inside.y == tile.y ? place : ground.toNode(inside);
}

void NewBattleMap::doMoveMap()
{
    if (!m_ground || m_isPlacing) return;
    const Node& content = m_scrollView->getContainer();
    const Size view = m_scrollView->getContentSize();
    const Vec2 offset = m_scrollView->getOffset();
    const Vec2 centre = withinField(
        {(view.w / 2 - offset.x) / content.getScaleX(), (view.h / 2 - offset.y) / content.getScaleY()});
    // Writes the position of the container itself, so a drag beyond the field is taken back and
    // the next offset starts from the held centre. The camera gets the same centre.
    m_scrollView->getContainer().setPosition(
        {view.w / 2 - centre.x * content.getScaleX(), view.h / 2 - centre.y * content.getScaleY()});
    RenderMgr::singleton().MoveMapToScreenCenter(centre);
}

// Taps

void NewBattleMap::onClicked(Vec2 screen)
{
    LogicBattle& logic = LogicBattle::singleton();
    const StageBattle* stage = logic.getStage();
    if (!stage || !m_view || logic.getState() != LogicBattle::State::Fighting) return;
    // 0 means that nobody is there. An attacker that is not a troop of the player falls through,
    // and the tap counts as one on the ground below.
    if (const int id = m_view->findUnit(screen)) {
        const auto& unit = *stage->battle.objects.getBattleAttackableAgent(id);
        const auto& data = unit.getFightData();
        if (!unit.isAttacker()) return (void) logic.attack(id);
        if (data.owner == eBO_Player && data.kind == eBFD_Troop) return logic.updateCheckedTroop(id);
    }
    // A place can only be ordered to a chosen troop; without one the tap does nothing, not even a
    // sound.
    if (!logic.getCheckedTroop()) return;
    constexpr int kGo = 10;
    AudioManager::singleton().PlayEffect(kGo);
    logic.orderTo(MapGround::singleton().screenToNode(screen));
}

void NewBattleMap::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    const size_t line = name.find('_');
    const std::string kind = name.substr(0, line);
    const StageBattle* stage = LogicBattle::singleton().getStage();
    // "clickObj_11" gives the kind "clickObj" and the id 11. A name without an underscore gets id
    // 0.
    const int id = line == name.npos ? 0 : std::atoi(name.c_str() + line + 1);
    const auto* unit = stage ? stage->battle.objects.getBattleAttackableAgent(id) : nullptr;
    const bool isMice = name == "clickConfirmMice" && m_mice.circle;
    if (!isMice && !(unit && (kind == "clickObjHead" || kind == "clickObj")))
        return UniqueDialog::getWidgetAsync(name, found);
    const Vec2 place = isMice ? m_mice.place : unit->getAgentPosition();
    // Jumps without an animation, because the place on the screen is measured just below and would
    // be wrong while the ground still moves.
    scrollToPos(place, 0);
    if (!m_target) { // touches go on to the map below it
        m_target = make<Widget>();
        m_target->setContentSize({150, 150});
        m_target->setAnchorPoint({0.5f, 0.5f});
        addChild(m_target);
    }
    m_target->setPosition(toNodeSpace(MapGround::singleton().toScreen(*m_ground, place)));
    found(m_target.get());
}

// Strategies

void NewBattleMap::beginMice(const SBattleMiceDispItemMeta& strategy, Vec2 screen)
{
    // A second call while a circle is out is ignored, so each pause is met by one resume.
    if (!m_view || m_mice.circle) return;
    LogicBattle::singleton().pause();
    auto circle = make<BattleHaloCellUi>();
    circle->load();
    circle->show(strategy);
    m_mice = {strategy.type, strategy.level, circle};
    // Above kNumbers, the highest of the layers that BattleView names.
    m_view->addChild(circle, 40'000);
    moveMice(screen);
}

void NewBattleMap::moveMice(Vec2 screen)
{
    const StageBattle* stage = LogicBattle::singleton().getStage();
    if (!m_mice.circle || !stage) return;
    m_mice.place = MapGround::singleton().screenToNode(screen);
    // Kept for endMice, which goes by the last place that was checked.
    m_mice.isFree = stage->battle.skills.checkMicePlacable(m_mice.strategy, m_mice.place);
    m_mice.circle->setPosition(m_mice.place);
    static_cast<BattleHaloCellUi&>(*m_mice.circle).setPlaceable(m_mice.isFree);
}

void NewBattleMap::dropMice()
{
    if (!m_mice.circle) return;
    // m_mice is empty before the circle leaves its parent; the exchanged value holds the circle
    // until the end of the statement.
    std::exchange(m_mice, {}).circle->removeFromParent();
    LogicBattle::singleton().resume();
}

void NewBattleMap::endMice()
{
    if (!m_mice.circle) return;
    // A copy, because dropMice empties m_mice. Dropping comes first so that the battle resumes on
    // every path below, also when the strategy is refused.
    const auto mice = m_mice;
    dropMice();
    LogicBattle& logic = LogicBattle::singleton();
    if (!mice.isFree) return CSystemTip::showTid("battle_strategy_use_tip");
    StageBattle* stage = logic.getStage();
    if (!stage || logic.getState() != LogicBattle::State::Fighting) return;
    Vec2 place = mice.place;
    if (const auto* hud = BattleMainUI::_getDialog(); hud && hud->isMiceGuideVisible()) {
        const auto* strategy = stage->battle.skills.getUnlockedMiceDispItemMeta(mice.strategy);
        const Size view = View::singleton().getDesignSize();
        const Vec2 middle = MapGround::singleton().screenToNode({view.w / 2, view.h / 2});
        // While the guide shows, only a drop near the middle of the screen counts: with a range of
        // 200, less than 260 away. It then strikes at the trap's own place if the trap exists,
        // otherwise where it was dropped.
        if (!strategy || place.distance(middle) >= 1.3f * float(strategy->range))
            return; // the finger shows where

        constexpr int kTrap = 51; // that it is about
        const auto* trap = stage->battle.objects.getBattleAttackableAgent(kTrap);
        if (trap) place = trap->getAgentPosition();
        raise("GuidePVE_mice_end");
    }
    stage->battle.order({.place = place, .strategy = mice.strategy});
}

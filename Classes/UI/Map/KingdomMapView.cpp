#include "UI/Map/KingdomMapView.h"

#include "App/AudioManager.h"
#include "Config/Client.h"
#include "Config/Map.h"
#include "Config/Xml/LordWar.h"
#include "Engine/App/View.h"
#include "Engine/Core/Files.h"
#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "Logic/CLoadingManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Logic/Map/NoviceMap.h"
#include "Render/RenderMgr.h"
#include "Render/TMXLayer.h"
#include "Render/TMXTiledMap.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/Map/CMapSwitchUI.h"
#include "UI/Map/CMarchModel.h"
#include "UI/Map/Effects/MapAttackEffect.h"
#include "UI/Map/Effects/MapCloud.h"
#include "UI/Map/Effects/MapRanges.h"
#include "UI/Map/Effects/MapWaters.h"
#include "UI/Map/KingdomMapLine.h"
#include "UI/Map/MapEdges.h"
#include "UI/Map/MapGround.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/Map/NodeTreeOrderDrawer.h"
#include "UI/Map/Placement/MapCastleMovingModel.h"

#include <algorithm>
#include <chrono>
#include <cmath>

static constexpr int kBlockDepth = 5;       // as the renderer cuts it
static constexpr float kOverhang = 260;     // pictures reach so far beyond their tiles, on the ground
static constexpr float kBudgetSec = 0.004f; // for making models, in a frame

static AudioManager& sounds()
{
    return AudioManager::singleton();
}

// It scrolls the ground instead of a content of its own, and two fingers move the camera.
class KingdomMapView::ScrollView final : public OffsetScrollView {
public:
    ScrollView(KingdomMapView& map, Size size) : OffsetScrollView(size), m_map(map)
    {
        setBounce(false);
        setClipping(false);
        setDelegate(&map);
        setName("kingdom_map");
        setClickFunction([this](Widget&) { m_map.onClicked(getTouchEnd()); });
    }
    void onPinched(float factor, Vec2) override
    {
        m_map.setZoom(1 + (RenderMgr::singleton().getGroundZoomScale() - 1 + 1.18f) / factor - 1.18f);
    }

private:
    KingdomMapView& m_map;
};

KingdomMapView::KingdomMapView()
{
    GameReloadManager::singleton().Register(this); // which is made first, so it ends last
}

KingdomMapView::~KingdomMapView() = default;

void KingdomMapView::init()
{
    KingdomMap& map = KingdomMap::singleton();
    listen(map.objectChanged, [this](const MapObject& object) { onObjectChanged(object); });
    listen(
        map.objectGone, [this](const MapObject& object, KingdomMap::Gone how) { onObjectGone(object, how); });
    listen(map.marchChanged, [this](const ModelMarchInfo& march) { onMarchChanged(march); });
    listen(map.marchGone, [this](const ModelMarchInfo& march, bool atOnce) { onMarchGone(march, atOnce); });
    listen(map.ownCastleMoved, whileUntouched([this] { onOwnCastleMoved(); }));
    const auto showSides = [this] { // who is a friend has changed
        for (const auto& [id, march] : m_marches)
            march.line->show(march.model->getMarch());
        for (const auto& [id, model] : m_models)
            if (const MapObject* object = KingdomMap::singleton().getObjects().find(id)) model->show(*object);
    };
    listen(LeagueDataManager::singleton().membersChanged, showSides);
    listen(LeagueDataManager::singleton().left, showSides);
    listen("OWN_DOMINIONS", showSides);
    listen(map.queuesChanged, [this] {
        if (!KingdomMap::singleton().getMarch(m_awaited)) m_awaited = 0; // it has ended
    });
    listen(map.marchToFollow, [this](int64_t march) { m_awaited = march; });
    listen(map.serverChanged, [this] {
        if (isOpen()) buildGround();
    });
    listen(map.cleared, [this] {
        removeMenu();
        while (!m_models.empty())
            dropModel(m_models.begin()->first);
        while (!m_marches.empty())
            dropMarch(m_marches.begin()->first);
        while (!m_falling.empty())
            dropFallen(*m_falling.begin()->second.model);
    });
}

// The view

void KingdomMapView::show()
{
    if (isOpen()) return;
    Node* layer = UIManager::singleton().getMainLayer();
    if (!layer) return;
    m_root = make<Node>();
    m_root->setContentSize(layer->getContentSize());
    layer->addChild(m_root, 1);
    closeByBackKey(
        *m_root, [this] { return m_panel || m_moving; }, [this] { removeMenu(); });
    m_scrollView = make<ScrollView>(*this, layer->getContentSize());
    m_root->addChild(m_scrollView);
    m_plates = make<NodeTreeOrderDrawer>();
    m_root->addChild(m_plates);
    buildGround();
    m_scrollView->schedule("process", [this](float) { process(); });
    KingdomMap::singleton().enableSync();
    focusPos(KingdomMap::singleton().getSelfPos());
    showUniqueDialog<CMapSwitchUI>();
    if (NoviceMap::isQuietAtFirst()) sounds().StopAllEffectAudio();
    sounds().PlayBackground(NoviceMap::getMusic());
}

namespace {
struct Land {
    std::string file;
    int margin; // tiles around the playable map
};
} // namespace

// A war may have a land of its own.
static Land getLand()
{
    std::string file;
    switch (BattleMapVisit::getLookedAt()) {
    case BattleMapVisit::LeagueWar: {
        const auto* war =
            Lord_war_event_buffXml::singleton().getCellByKey(OverlordBuffWarManager::getTypeOnMap());
        file = war ? war->Battle_Map : "pmrt_new/map/big2_map.tmx";
        break;
    }
    case BattleMapVisit::EmperorWar: file = "pmrt_new/map/big3_map.tmx"; break;
    case BattleMapVisit::Home: break;
    }
    if (!file.empty() && Files::singleton().exists(file)) return {file, 10};
    return {"pmrt_new/map/big_map.tmx", 40};
}

std::string KingdomMapView::getOverview()
{
    std::string picture = getLand().file;
    picture.replace(picture.rfind('.'), std::string::npos, "_overview.png");
    return Files::singleton().exists(picture) ? picture : "map/province_map.png";
}

// Or changes it, when another world is looked at.
void KingdomMapView::buildGround()
{
    constexpr char kEdges[] = "edges";
    RenderMgr& render = RenderMgr::singleton();
    const auto [file, margin] = getLand();
    if (m_map && m_map->getName() == file) return;
    if (Node* edges = m_root->getChildByName(kEdges)) edges->removeFromParent();
    m_walkers.clear();
    m_decorations.use(nullptr, 0);
    MapGround::singleton().use(nullptr, 0, nullptr);
    render.clearMap();
    m_ground = nullptr;
    m_map = vellow::TMXTiledMap::create(file, kBlockDepth, vellow::TMXTiledMap::Use::Ground);
    if (!m_map || m_map->getLayers().empty()) return;
    m_map->setName(file);
    vellow::TMXLayer* layer = m_map->getLayers().front();
    for (vellow::TMXLayer* each : m_map->getLayers())
        each->setUseTileClipp(each == layer);
    render.InitGround({}, float(CClientGlobalConfig::singleton().Use3DMap.cameraAngle));
    m_ground = render.CreateGroundNode(*UIManager::singleton().getMainScene(), m_scrollView.get(), layer);
    m_ground->addChild(m_map, -1);
    MapGround& ground = MapGround::singleton();
    ground.use(layer, margin, m_ground);
    ground.setTop(ground.toNode({}).y);
    m_ground->addChild(make<MapAttackEffect>(), ground.zOrderAt({}));
    m_ground->addChild(make<MapWaters>(*m_map, margin), -1);
    m_ground->addChild(make<MapRanges>(), 0);
    m_ground->addChild(make<MapCloud>(), ground.zOrderAt({0, 0}) + 1);
    m_decorations.use(m_map.get(), margin);
    auto edges = make<MapEdges>(*m_ground);
    edges->setName(kEdges);
    m_root->addChild(edges);
    m_scrollView->setInnerSize(m_map->getContentSize());
    render.setGroundZoomScale(CClientMapConfig::singleton().zoom[0]);
    matchScale();
}

void KingdomMapView::close()
{
    if (!isOpen()) return;
    if (auto* bar = CMapSwitchUI::_getDialog()) bar->closeDirectly();
    removeMenu();
    m_walkers.clear();
    KingdomMap::singleton().disableSync(); // everything on the map goes
    MapGround::singleton().use(nullptr, 0, nullptr);
    m_decorations.use(nullptr, 0);
    m_fights.clear();
    m_found = {-1, -1};
    m_awaited = 0;
    RenderMgr::singleton().clearMap();
    m_root->removeFromParent();
    m_root = {}, m_scrollView = {}, m_map = {}, m_plates = {}, m_focus = {};
    m_ground = nullptr;
}

void KingdomMapView::setZoom(float zoom)
{
    if (!isOpen()) return;
    const auto& limits = CClientMapConfig::singleton().zoom;
    const float tall = 1 - View::singleton().getDesignSize().h / 1662;
    RenderMgr::singleton().setGroundZoomScale(
        std::clamp(zoom, limits[2] + tall, std::max(limits[0], limits[1] + tall)));
    const Vec2 centre = m_centre;
    matchScale();
    lookAt(centre);
}

void KingdomMapView::matchScale()
{
    m_isPlacing = true;
    MapGround::singleton().matchScale(m_scrollView->getContainer());
    m_isPlacing = false;
}

void KingdomMapView::focusPos(Vec2 tile, float seconds)
{
    if (!isOpen()) return;
    removeMenu();
    lookAt(tile, seconds);
}

void KingdomMapView::lookAt(Vec2 tile, float seconds)
{
    const float last = KingdomMap::kSide - 1;
    tile = {std::clamp(tile.x, 0.f, last), std::clamp(tile.y, 0.f, last)};
    const Node& content = m_scrollView->getContainer();
    const Vec2 at = MapGround::singleton().toNode(tile);
    const Size view = m_scrollView->getContentSize();
    m_scrollView->setOffset(
        {view.w / 2 - at.x * content.getScaleX(), view.h / 2 - at.y * content.getScaleY()}, seconds);
}

void KingdomMapView::focusFound(Vec2 tile)
{
    focusPos(tile, 0.15f);
    m_found = tile;
}

void KingdomMapView::onOwnCastleMoved()
{
    constexpr float kFar = 5; // tiles
    KingdomMap& map = KingdomMap::singleton();
    const bool isElsewhere = !map.isSelfServer();
    if (!isOpen() || (!isElsewhere && m_centre.distance(map.getSelfPos()) <= kFar)) return;
    if (isElsewhere) map.enableSync();
    focusPos(map.getSelfPos(), 0.15f);
}

void KingdomMapView::scrollViewDidScroll(OffsetScrollView&)
{
    if (!m_isFollowing && !m_isPlacing) m_followed = 0; // the player looks elsewhere: see process()
    onMapMoved();
}

void KingdomMapView::onMapMoved()
{
    if (!m_ground || m_isPlacing) return;
    const MapGround& ground = MapGround::singleton();
    const Node& content = m_scrollView->getContainer();
    const Size view = m_scrollView->getContentSize();
    const Vec2 offset = m_scrollView->getOffset();
    Vec2 centre{(view.w / 2 - offset.x) / content.getScaleX(), (view.h / 2 - offset.y) / content.getScaleY()};
    const Vec2 wanted = ground.toTile(centre);
    const float last = KingdomMap::kSide - 1;
    m_centre = {std::clamp(wanted.x, 0.f, last), std::clamp(wanted.y, 0.f, last)};
    if (m_centre != wanted) { // beyond the border of the map
        centre = ground.toNode(m_centre);
        m_scrollView->getContainer().setPosition(
            {view.w / 2 - centre.x * content.getScaleX(), view.h / 2 - centre.y * content.getScaleY()});
    }
    RenderMgr::singleton().MoveMapToScreenCenter(centre);
    m_plates->follow();
    placeMenu();
    KingdomMap::singleton().viewMoved(m_centre);
    moved(m_centre);
    constexpr float kLookAgain = 0.5f; // tiles
    m_mustLook |= m_centre.distance(m_lastLooked) > kLookAgain;
}

// Every frame

void KingdomMapView::process()
{
    if (m_mustLook) updateModels();
    showWaiting();
    const int64_t now = SSTimer::getTimeCountMS();
    for (auto next = m_marches.begin(); next != m_marches.end();) {
        const auto& [id, march] = *next++; // arriving may take it out of the list
        if (!march.hasArrived && march.model->getMarch().getShare() >= 1)
            arrive(id);
        else if (march.fightsUntilMs && now > march.fightsUntilMs)
            dropMarch(id);
    }
    // Not as soon as it comes: whoever brings it may still move the map, which closes the menu.
    if (m_marches.contains(m_awaited)) showMarch(std::exchange(m_awaited, 0));
    follow();
    for (const auto& [id, march] : m_marches)
        m_plates->follow(*march.model);
    const bool isMarchMenu = hasMenu() && m_marches.contains(m_menuOf.object);
    if (isMarchMenu) m_followed ? placeMenu() : removeMenu(); // it walks, and the player with it
    if (m_focus) placeFocus();
    if (m_toOpen.x >= 0 && !KingdomMap::singleton().isQuerying()) {
        const auto [x, y] = std::exchange(m_toOpen, {-1, -1});
        const KingdomMap& map = KingdomMap::singleton();
        if (map.getObject(int(x), int(y)) || !map.getNoviceMapSceneID()) openMenuAt(int(x), int(y));
    }
    if (m_found.x < 0) return;
    const MapObject* found = KingdomMap::singleton().getObject(int(m_found.x), int(m_found.y));
    MapBaseModel* model = found ? findMapObj(found->id) : nullptr;
    if (!model) return;
    KingdomMap::singleton().markFound(found->id);
    model->playFoundEffect();
    m_found = {-1, -1};
}

void KingdomMapView::showWaiting() // else bare ground looks as if nobody lived there
{
    constexpr int64_t kSlowMs = 300;
    const int64_t now = SSTimer::getTimeCountMS();
    if (!m_models.empty() || !KingdomMap::singleton().isQuerying())
        m_bareSinceMs = now;
    else if (now - m_bareSinceMs >= kSlowMs)
        CLoadingManager::singleton().addListener(m_scrollView.get(), CMSG_QUERY_MAP_RESULT{}.id);
}

void KingdomMapView::updateModels()
{
    using Clock = std::chrono::steady_clock;
    const auto begin = Clock::now();
    const MapGround& ground = MapGround::singleton();
    m_lastLooked = m_centre;
    m_mustLook = false;
    m_walkers.follow(*m_ground, m_centre);
    const Rect seen = RenderMgr::singleton().GetVisiableRectOfMap();
    const Rect area{
        seen.x - kOverhang, seen.y - kOverhang, seen.w + 2 * kOverhang, seen.h + 1.5f * kOverhang};
    const Vec2 left = ground.toTile({area.x, area.y}), right = ground.toTile({area.right(), area.top()});
    const Vec2 top = ground.toTile({area.x, area.top()}), bottom = ground.toTile({area.right(), area.y});

    std::vector<const MapObject*> missing;
    std::unordered_map<int64_t, Ref<MapBaseModel>> kept;
    KingdomMap::singleton().getObjects().eachIn(
        int(top.x), int(right.y), int(bottom.x) + 1, int(left.y) + 1, [&](MapObject& object) {
            if (!area.contains(ground.toNode(object.tiles.centre()))) return;
            if (auto model = m_models.extract(object.id))
                kept.insert(std::move(model));
            else
                missing.push_back(&object);
        });
    while (!m_models.empty())
        dropModel(m_models.begin()->first);
    m_models = std::move(kept);
    const auto farness = [&](const MapObject* object) { return object->tiles.centre().distance(m_centre); };
    std::ranges::sort(missing, {}, farness); // what the player looks at comes first
    for (const MapObject* object : missing) {
        if (std::chrono::duration<float>(Clock::now() - begin).count() > kBudgetSec) {
            m_mustLook = true; // the others in the next frame
            break;
        }
        makeModel(*object);
    }
}

void KingdomMapView::makeModel(const MapObject& object)
{
    const MapKindInfo* kind = MapKinds::singleton().find(object.kind);
    const Ref<MapBaseModel> model = kind && kind->make ? kind->make(object) : Ref<MapBaseModel>();
    if (!model) return;
    m_ground->addChild(model);
    model->placeAt(object.tiles.centre());
    model->initController(*m_plates);
    model->show(object);
    if (hasMenu() && !m_marches.contains(m_menuOf.object) && isBesideMenu(object))
        model->setNameVisible(false);
    m_models[object.id] = model;
}

void KingdomMapView::dropModel(int64_t id)
{
    const auto model = m_models.extract(id);
    if (!model) return;
    m_plates->unhook(*model.mapped());
    model.mapped()->removeFromParent();
}

MapBaseModel* KingdomMapView::findMapObj(int64_t id) const
{
    const auto found = m_models.find(id);
    return found == m_models.end() ? nullptr : found->second.get();
}

// What the server tells

void KingdomMapView::onObjectChanged(const MapObject& object)
{
    if (!isOpen()) return;
    m_decorations.put(object);
    if (MapBaseModel* model = findMapObj(object.id)) {
        model->placeAt(object.tiles.centre());
        model->show(object);
    } else {
        m_mustLook = true;
    }
    checkMenu(object);
}

void KingdomMapView::checkMenu(const MapObject& changed)
{
    if (!hasMenu()) return;
    const auto [x, y] = std::pair(int(m_menuOf.tile.x), int(m_menuOf.tile.y));
    const bool isStale = m_menuOf.object == changed.id && m_menuOf.isStale && m_menuOf.isStale(changed);
    if (!isStale && !(m_menuOf.isEmptyTile && changed.tiles.contains(x, y))) return;
    const MapObject object = changed;
    removeMenu();
    openMenuAt(object.tiles.x, object.tiles.y);
}

void KingdomMapView::onObjectGone(const MapObject& object, KingdomMap::Gone how)
{
    constexpr int kDies = 14; // a sound
    if (hasMenu() && m_menuOf.object == object.id) removeMenu();
    m_decorations.remove(object.id);
    const float fallSec = findFallSec(object);
    MapBaseModel* model = findMapObj(object.id);
    if (!model || how == KingdomMap::Gone::AtOnce) return dropModel(object.id);
    const auto dying = m_models.extract(object.id); // it is no object any more, only a picture that fades
    // The calls are the model's own: they end with it.
    const auto die = [this, model, how, id = object.id] {
        if (const auto fallen = m_falling.find(id); fallen != m_falling.end()) fallen->second.lies = true;
        m_fights.erase(id);
        if (how == KingdomMap::Gone::Dies) sounds().PlayEffect(kDies);
        model->playDeath([this, model] { dropFallen(*model); });
    };
    m_falling.insert_or_assign(object.id, Falling{object, model});
    if (fallSec <= 0) return die();
    model->scheduleOnce(
        "dies", [die](float) { die(); }, fallSec);
}

void KingdomMapView::dropFallen(MapBaseModel& model)
{
    if (m_plates) m_plates->unhook(model);
    model.removeFromParent();
    std::erase_if(m_falling, [&](const auto& each) { return each.second.model.get() == &model; });
}

#include "Config/Dominion.h"
#include "Config/XmlFile.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Widgets/Layout.h"
#include "Logic/Map/MapRules.h"
#include "Logic/Map/NoviceMap.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Sight.h"
#include "UI/MainUI/HudCalls.h"
#include "UI/Map/CMarchModel.h"
#include "UI/Map/CastleBubbleUI.h"
#include "UI/Map/KingdomMapLine.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapGround.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/Map/Models/MapBaseModel.h"
#include "UI/Map/NodeTreeOrderDrawer.h"
#include "UI/Map/Placement/MapCastleMovingModel.h"

#include <algorithm>
#include <cmath>

void KingdomMapView::onClicked(Vec2 screen)
{
    KingdomMap& map = KingdomMap::singleton();
    if (map.getNoviceMapSceneID() && CGameLogic::singleton().isInTutorial())
        return; // he watches a story: what he shall tap there is ringed
    if (hasMenu() && Sight::singleton().isDouble()) return;
    m_followed = 0;
    if (hasMenu()) return removeMenu(); // a tap beside it does nothing else
    if (m_moving) removeMenu();
    const MapBaseModel* hit = nullptr;
    const MapKindInfo* hitKind = nullptr;
    const MapObject* object = nullptr;
    for (const auto& [id, model] : m_models) {
        if (!model->covers(screen)) continue;
        const MapObject* candidate = map.getObjects().find(id);
        const MapKindInfo* kind = candidate ? MapKinds::singleton().find(candidate->kind) : nullptr;
        if (!kind) continue;
        const bool isBefore = !hit || kind->tapOrder < hitKind->tapOrder ||
            (kind->tapOrder == hitKind->tapOrder && model->getLocalZOrder() > hit->getLocalZOrder());
        if (isBefore) hit = model.get(), hitKind = kind, object = candidate;
    }
    constexpr float kReach = 60;
    auto marching = m_marches.end(); // of several the nearest: they go the same way, one above the other
    float nearest = kReach;
    for (auto march = m_marches.begin(); march != m_marches.end(); ++march)
        if (const float distance = march->second.model->distanceTo(screen); distance < nearest)
            nearest = distance, marching = march;
    // Troops are hit before the fields that they cross.
    const bool isCrossed = marching != m_marches.end() && !marching->second.hasArrived && hitKind &&
        hitKind->tapOrder == MapKindInfo::Rest;
    if (object && !isCrossed) return hitKind->tapped ? hitKind->tapped(*object) : void();
    const Vec2 tile = MapGround::singleton().toTile(MapGround::singleton().screenToNode(screen));
    const int x = int(std::lround(tile.x)), y = int(std::lround(tile.y));
    const MapObject* there = map.getObject(x, y);
    const bool isTown = there && (there->kind == MapKind::Castle || there->kind == MapKind::Dominion);
    if (!isTown) { // where lines end
        if (marching != m_marches.end()) return onShowMarchMenu(marching->second.model->getMarch());
        for (const auto& [id, march] : m_marches)
            if (march.line->isVisible() && march.line->covers(screen))
                return onShowLineMenu(screen, march.model->getMarch());
    }
    const bool isLand =
        std::min(x, y) >= 0 && std::max(x, y) < KingdomMap::kSide; // half the screen may lie beyond
    if (isLand) openMenuAt(x, y);
}

void KingdomMapView::openMenuAt(int x, int y)
{
    if (const MapObject* there = KingdomMap::singleton().getObject(x, y)) {
        const MapKindInfo* kind = MapKinds::singleton().find(there->kind);
        if (kind && kind->tapped) kind->tapped(*there);
    } else {
        onShowSpaceMenu(x, y);
    }
}

void KingdomMapView::tap(int x, int y)
{
    if (KingdomMap::singleton().getObject(x, y))
        openMenuAt(x, y);
    else
        m_toOpen = {float(x), float(y)};
}

Widget* KingdomMapView::findForGuide(const std::string& name)
{
    if (name.starts_with("menu"))
        return m_menu && name.size() > 5 ? m_menu->findButton(name.substr(5)) : nullptr;
    Vec2 tile{-1, -1};
    if (const auto parts = table::split(name, ','); parts.size() > 2 && parts[0].starts_with("space"))
        tile = {float(std::atoi(parts[1].c_str())), float(std::atoi(parts[2].c_str()))};
    else if (const auto* row = CDominionConfig::singleton().getConfig(MapRules::findNearestDominion(0, true));
             name == "dominion" && row)
        tile = {float(row->x), float(row->y)};
    return tile.x < 0 ? nullptr : getFocus(0, tile);
}

Node* KingdomMapView::markTile(Vec2 tile)
{
    IEffect* ring = m_ground ? IEffect::createFromID(kEffectRing, m_ground) : nullptr;
    if (ring) ring->setPosition(MapGround::singleton().toNode(tile));
    return ring;
}

void KingdomMapView::buildingSay(int64_t who, int head, int emoji, const std::string& text)
{
    constexpr float kSpeaksSec = 4;
    const std::string name = "speech " + std::to_string(who);
    const auto march = m_marches.find(who);
    Node* speaker =
        march == m_marches.end() ? static_cast<Node*>(findMapObj(who)) : march->second.model.get();
    const auto bubble = speaker ? CastleBubbleUI::CreateBubble(head, emoji, text) : Ref<CastleBubbleUI>();
    if (!bubble) return;
    removeMenu(); // it would lie over what is said
    if (Node* former = m_plates->getChildByName(name)) m_plates->drop(*former);
    const auto anchor = make<Node>(); // its place on the model, which the flat layer follows
    anchor->setName(name);
    anchor->setPosition({0, 110});
    anchor->addChild(bubble);
    bubble->setPosition({-bubble->getContentSize().w / 2, 0});
    speaker->addChild(anchor);
    m_plates->hook(*speaker, anchor);
    bubble->runAction(act::sequence(
        act::delay(kSpeaksSec), act::fadeOut(0.3f),
        act::call([plates = m_plates.get(), place = anchor.get()] { plates->drop(*place); })));
}

static void makeRoom(bool hasMenu)
{
    HudCalls::makeRoomForRing(hasMenu);
}

void KingdomMapView::showMovingModel(int x, int y, int territory)
{
    removeMenu();
    if (!isOpen()) return;
    m_moving = makeCell<MapCastleMovingModel>(territory);
    if (!m_moving) return;
    makeRoom(true);
    m_ground->addChild(m_moving);
    if (Node* buttons = m_moving->ui.find(Name<>("m_pLayerName")))
        buttons->setLocalZOrder(1); // above the names of what stands there
    m_moving->initController(*m_plates);
    m_moving->setPos(x, y);
}

// The menu

void KingdomMapView::openMenu(Menu menu)
{
    removeMenu();
    if (!isOpen() || (menu.buttons.empty() && !menu.info)) return;
    for (auto& button : menu.buttons)
        button.click = [this, click = std::move(button.click), leavesRing = button.leavesRing] {
            if (!leavesRing) removeMenu();
            if (click) click();
        };
    m_menuOf = std::move(menu);
    if (const MapObject* object = KingdomMap::singleton().getObjects().find(m_menuOf.object))
        m_menuOf.tile = object->tiles.centre(); // it may have no model yet
    if (m_menuOf.buttons.empty()) {
        m_panel = m_menuOf.info;
        m_panel->setAnchorPoint({0.5f, 0}); // its arrow points at the tile
        m_root->addChild(m_panel);
        return menuOpened();
    }
    m_menu = ModelPopMenu::create(*m_root, ModelPopMenu::MenuType::Map, m_menuOf.buttons, [this] {
        m_menu = nullptr;
        menuClosed();
    });
    if (!m_menu) return;
    if (Widget* beside = m_menu->ui.reader.FindWidget("m_pBackLayer"))
        beside->setTouchEnabled(false); // the map hears it: a tap closes the menu, a drag moves both
    if (Node* above = m_menu->getInfoNode(); above && m_menuOf.info) {
        m_menuOf.info->setPosition({-m_menuOf.info->getContentSize().w / 2, 0});
        above->addChild(m_menuOf.info);
    }
    menuOpened();
}

void KingdomMapView::menuOpened()
{
    makeRoom(true);
    highlight(true);
    placeMenu();
    if (!m_marches.contains(m_menuOf.object)) showWholeMenu(); // with a march goes the map
    menuChanged();
}

bool KingdomMapView::isBesideMenu(const MapObject& object) const
{
    constexpr int kAround = 12; // tiles
    constexpr MapKind kNamed[] = {MapKind::Castle, MapKind::Tent, MapKind::Camel, MapKind::Boss},
                      kUnderButtons[] = {MapKind::Castle, MapKind::Dominion, MapKind::LeagueBuilding};
    if (object.id == m_menuOf.object) return std::ranges::count(kUnderButtons, object.kind);
    if (m_menuOf.line || !std::ranges::count(kNamed, object.kind)) return false; // a level takes little room
    return object.tiles.centre().distance(m_menuOf.tile) < kAround;
}

void KingdomMapView::highlight(bool on)
{
    if (MapBaseModel* model = findMapObj(m_menuOf.object)) model->playHighlightEffect(on);
    const auto march = m_marches.find(m_menuOf.object);
    if (march != m_marches.end()) return march->second.model->setSelected(on);
    for (const auto& [id, model] : m_models) { // names would lie under the ring
        const MapObject* object = KingdomMap::singleton().getObjects().find(id);
        if (object && isBesideMenu(*object)) model->setNameVisible(!on);
    }
}

void KingdomMapView::menuClosed()
{
    makeRoom(false);
    highlight(false);
    m_followed = 0;
    menuChanged();
    if (m_menuOf.closed) m_menuOf.closed();
}

// The ring needs room around what it belongs to, clear of the HUD: the map moves as far as that takes.
void KingdomMapView::showWholeMenu()
{
    constexpr float kLeft = 350, kRight = 384, kBelow = 520, kName = 244, kSec = 0.25f;
    const Node* name = // the more buttons, the higher it stands
        m_menu ? m_menu->getInfoNode() : m_panel->findByName("m_pCoordMenuNode");
    const float above = kName + (name ? name->getPosition().y : 160);
    const Size view = m_scrollView->getContentSize();
    const Vec2 at = menuNode()->getPosition();
    const Vec2 room{
        std::clamp(at.x, std::min(kLeft, view.w / 2), std::max(view.w - kRight, view.w / 2)),
        std::clamp(at.y, kBelow, std::max(kBelow, view.h - above))};
    if (room == at) return;
    const MapGround& ground = MapGround::singleton(); // what is far away moves less on the screen
    const Vec2 way = ground.screenToNode(room) - ground.screenToNode(at);
    const Node& content = m_scrollView->getContainer();
    m_scrollView->setOffset(
        m_scrollView->getOffset() + Vec2{way.x * content.getScaleX(), way.y * content.getScaleY()}, kSec);
}

std::optional<Vec2> KingdomMapView::findPlace(int64_t id) const
{
    if (const MapBaseModel* model = findMapObj(id)) return model->getMenuPlace();
    const auto march = m_marches.find(id);
    if (march == m_marches.end()) return {};
    return MapGround::singleton().toScreen(*march->second.model, {0, 30});
}

void KingdomMapView::placeMenu() const
{
    const MapGround& ground = MapGround::singleton();
    if (Node* menu = menuNode())
        menu->setPosition(findPlace(m_menuOf.object).value_or(ground.toScreen(ground.toNode(m_menuOf.tile))));
}

static bool moveToMiddle(
    OffsetScrollView& map, Vec2 at) // a place on the screen; false: it is near enough, or can't
{
    constexpr float kSec = 0.25f;
    const Size view = map.getContentSize();
    const Vec2 middle{view.w / 2, view.h / 2}, off = at - middle;
    if (std::abs(off.x) <= view.w / 4 && std::abs(off.y) <= view.h / 4) return false;
    const MapGround& ground = MapGround::singleton();
    const Vec2 way = ground.screenToNode(middle) - ground.screenToNode(at), now = map.getOffset();
    const Node& content = map.getContainer();
    const Vec2 wish = now + Vec2{way.x * content.getScaleX(), way.y * content.getScaleY()};
    const Vec2 least = map.getMinOffset(), most = map.getMaxOffset();
    const Vec2 target{std::clamp(wish.x, least.x, most.x), std::clamp(wish.y, least.y, most.y)};
    if (target.distance(now) < 2) return false;
    map.setOffset(target, kSec);
    return true;
}

Widget* KingdomMapView::getFocus(int64_t id, Vec2 tile)
{
    if (!isOpen() || isMoving() || (id && !findPlace(id))) return nullptr;
    m_focusOf = id;
    m_focusTile = tile;
    if (!m_focus) {
        m_focus = make<Layout>();
        m_focus->setContentSize({140, 110});
        m_focus->setAnchorPoint({0.5f, 0.5f});
        m_focus->setTouchEnabled(true);
        m_focus->setClickFunction([this](Widget&) { onFocusClicked(); });
        m_root->addChild(m_focus);
    }
    placeFocus();
    const bool isFollowed = id && id == m_followed;
    return !isFollowed && moveToMiddle(*m_scrollView, m_focus->getPosition()) ? nullptr : m_focus.get();
}

void KingdomMapView::onFocusClicked()
{
    std::exchange(m_focus, {})->removeFromParent();
    if (m_marches.contains(m_focusOf)) return showMarch(m_focusOf);
    const MapObject* object = KingdomMap::singleton().getObjects().find(m_focusOf);
    const Vec2 tile = object ? object->tiles.centre() : m_focusTile;
    openMenuAt(int(tile.x), int(tile.y));
}

void KingdomMapView::placeFocus()
{
    const MapGround& ground = MapGround::singleton();
    const auto place = m_focusOf ? findPlace(m_focusOf) : ground.toScreen(ground.toNode(m_focusTile));
    if (place) return m_focus->setPosition(*place);
    std::exchange(m_focus, {})->removeFromParent(); // it is gone
}

bool KingdomMapView::isMoving() const
{
    return m_scrollView && m_scrollView->isScrolling();
}

void KingdomMapView::removeMenu()
{
    m_toOpen = {-1, -1};
    if (m_menu) m_menu->close(); // its callback forgets it
    if (const auto panel = std::exchange(m_panel, {})) {
        panel->removeFromParent();
        menuClosed();
    }
    if (!m_moving) return;
    makeRoom(false);
    const auto moving = std::exchange(m_moving, {});
    if (m_plates) m_plates->unhook(*moving);
    moving->removeFromParent();
}

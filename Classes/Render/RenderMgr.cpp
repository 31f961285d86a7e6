#include "Render/RenderMgr.h"

#include "Engine/App/Director.h"
#include "Engine/App/View.h"
#include "Engine/Map/Ground.h"
#include "Render/TMXLayer.h"
#include "Render/TMXTiledMap.h"

#include <algorithm>
#include <cassert>
#include <cmath>

static constexpr float kZoomStep = 1000; // the camera goes so much farther away for each 1 of zoom
// so far the map may move before the tiles in view are looked for anew
static constexpr float kScrollStep = 64;

void RenderMgr::Init()
{
    Renderer& renderer = Renderer::singleton();
    m_meshGroup = renderer.createGroup();
    m_uiMeshGroup = renderer.createGroup();
}

// The ground

void RenderMgr::InitGround(Vec3 position, float tiltDegrees)
{
    m_position = position;
    m_tilt = tiltDegrees;
    Ground& ground = Ground::singleton();
    ground.set(position, tiltDegrees);
    if (m_camera) return;
    const Size view = View::singleton().getDesignSize();
    m_camera = make<Camera>(Ground::kFieldOfView, view.w / view.h, Ground::kNear, Ground::kFar);
    m_zoom = 1;
    ground.setCameraScale(1);
    const Vec3 eye{view.w / 2, view.h / 2, Ground::getEyeDistance()};
    setCameraPosition3D(eye);
    m_camera->lookAt({eye.x, eye.y, 0});
    m_camera->setBeforeDraw([this] { showGroundOnly(); });
    m_camera->setAfterDraw([this] { showAllButGround(); });
}

void RenderMgr::showGroundOnly()
{
    if (!m_root || !m_root->getParent()) return;
    const auto hide = [this](const Ref<Node>& node) {
        if (!node || node == m_root || !node->isVisible()) return;
        node->setVisible(false);
        m_hidden.push_back(node);
    };
    for (const auto& sibling : std::vector(m_root->getParent()->getChildren()))
        hide(sibling);
    hide(m_uiNode);
    m_root->setVisible(true);
    updateTileShowBlock();
}

void RenderMgr::showAllButGround()
{
    if (m_root) m_root->setVisible(false);
    for (const auto& node : std::exchange(m_hidden, {}))
        node->setVisible(true);
}

Node* RenderMgr::CreateGroundNode(Node& parent, OffsetScrollView* scrollView, vellow::TMXLayer* layer)
{
    assert(m_camera); // made by InitGround
    if (m_root) m_root->removeFromParent();
    m_root = make<Node>();
    m_root->setVisible(false);
    m_root->setShownBy(m_camera.get());
    auto tilted = make<Node>();
    tilted->setRotation3D({m_tilt, 0, 0});
    m_root->addChild(tilted);
    parent.addChild(m_root);
    auto map = make<Node>();
    m_mapNode = map.get();
    tilted->addChild(map);
    m_camera->removeFromParent();
    parent.addChild(m_camera);
    m_scrollView = scrollView;
    setGroundlayer(layer);
    updateGround();
    return m_mapNode;
}

Node* RenderMgr::CreateUINode(Node& parent)
{
    m_uiNode = make<Node>();
    parent.addChild(m_uiNode);
    return m_uiNode.get();
}

void RenderMgr::clearMap()
{
    if (m_camera) m_camera->removeFromParent();
    if (m_mapNode) m_mapNode->removeFromParent();
    if (m_root) {
        m_root->removeFromParent();
        m_root->setShownBy(nullptr);
    }
    m_camera = {};
    m_root = {};
    m_mapNode = nullptr;
    m_scrollView = {};
    m_layer = nullptr;
    vellow::TMXLayer::s_validTileSet.clear();
}

void RenderMgr::setGroundlayer(vellow::TMXLayer* layer)
{
    m_layer = layer;
    m_tileSetDirty = true;
    Director::singleton().redraw();
}

void RenderMgr::setHootVisible(bool visible)
{
    if (m_root) m_root->setVisible(visible);
}

bool RenderMgr::isSeen(const Node& node) const
{
    for (const Node* each = &node; each; each = each->getParent()) {
        if (each == m_root.get()) return m_camera && m_camera->isShown();
        if (!each->isVisible()) return false;
    }
    return true;
}

Ref<Node> RenderMgr::CreateUpNode() const
{
    auto node = make<Node>();
    SetUpNode(*node);
    return node;
}

// The view

void RenderMgr::updateGround()
{
    Ground::singleton().set(m_position, m_tilt);
    if (m_root && m_root->getParent()) {
        m_root->setPosition(m_root->getParent()->toNodeSpace({m_position.x, m_position.y}));
        m_root->setPositionZ(m_position.z);
    }
    m_tileSetDirty = true;
    updateMapPos();
}

// From the ground's origin to a place in its plane.
Vec3 RenderMgr::alongGround(Vec3 d) const
{
    return Mat4::rotationX(-m_tilt).transform(d);
}

static Vec3 operator-(Vec3 a, Vec3 b)
{
    return {a.x - b.x, a.y - b.y, a.z - b.z};
}

void RenderMgr::updateMapPos()
{
    if (!m_mapNode) return;
    const Vec3 centre = alongGround(Ground::singleton().getCentre() - m_position);
    m_mapCentre = {centre.x, centre.y};
}

void RenderMgr::MoveMap(float dx, float dy)
{
    if (!m_mapNode) return;
    m_mapNode->setPosition(m_mapNode->getPosition() + Vec2{dx, dy});
    updateMapPos();
}

void RenderMgr::MoveMapToScreenCenter(Vec2 map)
{
    if (m_mapNode) m_mapNode->setPosition(m_mapCentre - map);
}

void RenderMgr::MoveDistanceMap(float y)
{
    m_position.y = y;
    updateGround();
}

void RenderMgr::setCameraPosition3D(Vec3 position)
{
    if (m_camera) {
        m_camera->setPosition({position.x, position.y});
        m_camera->setPositionZ(position.z);
    }
    Ground::singleton().setCameraPosition(position);
}

void RenderMgr::setGroundZoomScale(float zoom)
{
    if (std::exchange(m_zoom, zoom) == zoom) return;
    m_tileSetDirty = true;
    if (!m_camera) return;
    const Size view = View::singleton().getDesignSize();
    setCameraPosition3D({view.w / 2, view.h / 2, Ground::getEyeDistance() + (zoom - 1) * kZoomStep});
    Ground::singleton().setCameraScale(zoom);
}

// Places

Vec2 RenderMgr::convertWorldPosToMap(Vec3 ground) const
{
    const Vec3 place = alongGround(ground - m_position);
    return Vec2{place.x, place.y} - (m_mapNode ? m_mapNode->getPosition() : Vec2{});
}

Vec2 RenderMgr::GetMapPosOfScreenPos(Vec2 screen) const
{
    return convertWorldPosToMap(Ground::singleton().getPointOfScreen(screen));
}

Rect RenderMgr::GetVisiableRectOfMap() const
{
    Vec2 m[4];
    for (int i = 0; const Vec3 corner : Ground::singleton().getCorners())
        m[i++] = convertWorldPosToMap(corner);
    return {m[0].x, m[2].y, m[1].x - m[0].x, m[0].y - m[2].y};
}

Vec2 RenderMgr::convertTileCoordToNodeCoord(const vellow::TMXLayer* layer, Vec2 tile, int shift)
{
    if (!layer) return {};
    return layer->tileToNodeTransform().transform(tile + Vec2{float(shift), float(shift - 1)});
}

Vec2 RenderMgr::convertNodeCoordToTileCoord(const vellow::TMXLayer* layer, Vec2 point, int shift)
{
    if (!layer) return {};
    return layer->nodeToTileTransform().transform(point) - Vec2{float(shift), float(shift - 1)};
}

void RenderMgr::updateTileShowBlock()
{
    if (!m_scrollView || !m_layer) return;
    const Vec2 offset = m_scrollView->getOffset();
    const Vec2 place = m_mapNode ? m_mapNode->getPosition() : Vec2{};
    const bool isNear =
        offset.distance(m_lastOffset) <= kScrollStep && place.distance(m_lastMapPlace) <= kScrollStep;
    if (!m_tileSetDirty && isNear) return;
    m_tileSetDirty = false;
    m_lastOffset = offset;
    m_lastMapPlace = place;
    auto& valid = vellow::TMXLayer::s_validTileSet;
    valid.clear();
    if (auto* map = dynamic_cast<vellow::TMXTiledMap*>(m_layer->getParent())) map->setTiledDirty(true);

    // The corners of the view in the layer, with room for what the map may move meanwhile. The tilted view is widest at
    // its upper edge.
    const Mat4 toLayer = m_layer->getNodeToWorld().inverted();
    const auto corners = Ground::singleton().getCorners();
    const auto tileAt = [&](Vec3 corner, float right, float up) {
        const Vec3 at = toLayer.transform(corner);
        return convertNodeCoordToTileCoord(m_layer, {at.x + right * kScrollStep, at.y + up * kScrollStep}, 0);
    };
    const Vec2 a = tileAt(corners[0], -1, 1), b = tileAt(corners[2], -1, -1), c = tileAt(corners[1], 1, 1);
    const auto down = [](float value) { return int(std::floor(std::clamp(value, -30000.f, 30000.f))); };
    const auto up = [](float value) { return int(std::ceil(std::clamp(value, -30000.f, 30000.f))); };
    const int aX = down(a.x), aY = down(a.y), bX = up(b.x), bY = up(b.y) + 1, cX = down(c.x), cY = down(c.y);
    if (aY <= cY - 1 || cX <= aX - 1 || bY <= aY || bX <= aX - 1) return;

    // Two interleaved lattices of tiles: rows go down the screen, columns to the right.
    const int rows = bX - (aX - 1) + (bY - aY), columns = cX - (aX - 1) + (aY - (cY - 1));
    const auto enter = [&](int x, int y) {
        if (x >= 0 && y >= 0) valid.insert(vellow::TMXLayer::keyOfTile(x, y));
    };
    for (int i = 0; i <= rows / 2; ++i)
        for (int j = 0; j <= columns / 2; ++j)
            enter(aX - 1 + i + j, aY + i - j);
    for (int i = 0; i < (rows + 1) / 2; ++i)
        for (int j = 0; j < (columns + 1) / 2; ++j)
            enter(aX + i + j, aY + i - j);
}

// Models

void RenderMgr::Render3DNode::draw(Renderer& renderer, const Mat4&)
{
    renderer.addGroup(singleton().m_meshGroup);
}

void RenderMgr::Render3DUINode::draw(Renderer& renderer, const Mat4&)
{
    renderer.addGroup(singleton().m_uiMeshGroup);
}

Ref<Node> RenderMgr::Create3DRenderNode() const
{
    return make<Render3DNode>();
}

Ref<Node> RenderMgr::Create3DUIRenderNode() const
{
    return make<Render3DUINode>();
}

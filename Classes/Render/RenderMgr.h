#pragma once
#include "Engine/Render/Camera.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Widgets/OffsetScrollView.h"

namespace vellow {
class TMXLayer;
}

// The ground of a map: a plane tilted away from the viewer, with a camera of its own; the flat UI lies above it. The
// world map and the battle build it in turn. It moves and zooms the map, and leads from the screen to map and tiles.
// It also keeps what 3D models are drawn with: the places in the scene where they appear, and their shadow's light.
class RenderMgr final : public Single<RenderMgr> {
public:
    void Init(); // once, at start-up

    // The ground. `InitGround` comes first, `clearMap` ends it.
    void InitGround(Vec3 position, float tiltDegrees);
    // The ground of the map.
    Node* CreateGroundNode(Node& parent, OffsetScrollView* scrollView, vellow::TMXLayer* layer);
    Node* CreateUINode(Node& parent); // for the flat UI, which is not there while the ground is drawn
    void clearMap();
    void setGroundlayer(vellow::TMXLayer* layer);
    void setHootVisible(bool visible); // the ground is hidden but while it is drawn; touches need it shown
    bool isSeen(const Node& node) const; // on the ground, too, which is hidden most of the time
    Camera* getCameraGround() const { return m_camera.get(); } // null: there is no ground
    // Nodes that stand upright on the ground
    Ref<Node> CreateUpNode() const;
    void SetUpNode(Node& node) const { node.setRotation3D({-m_tilt, 0, 0}); }

    // The view
    void MoveMap(float dx, float dy);
    void MoveMapToScreenCenter(Vec2 map);
    void MoveDistanceMap(float y); // the ground itself
    void updateGround();
    void updateMapPos();
    void setCameraPosition3D(Vec3 position);
    void setGroundZoomScale(float zoom); // larger ones are farther away
    float getGroundZoomScale() const { return m_zoom; }

    // Places on the map are those of the map node.
    Vec2 convertWorldPosToMap(Vec3 ground) const;
    Vec2 GetMapPosOfScreenPos(Vec2 screen) const;
    Rect GetVisiableRectOfMap() const;
    // A tile's place in its layer; `shift` tiles lie around the map proper. (0, 0) without a layer.
    static Vec2 convertTileCoordToNodeCoord(const vellow::TMXLayer* layer, Vec2 tile, int shift);
    static Vec2 convertNodeCoordToTileCoord(const vellow::TMXLayer* layer, Vec2 point, int shift);
    void updateTileShowBlock(); // the tiles that layers with tile clipping may draw; before each picture

    // What is added between these is drawn where a render node stands in the scene.
    void BeginDraw3DMesh(Renderer& renderer) const { renderer.pushGroup(m_meshGroup); }
    void BeginDraw3DUIMesh(Renderer& renderer) const { renderer.pushGroup(m_uiMeshGroup); }
    void EndDraw3DMesh(Renderer& renderer) const { renderer.popGroup(); }
    class Render3DNode;
    class Render3DUINode;
    Ref<Node> Create3DRenderNode() const;
    Ref<Node> Create3DUIRenderNode() const;

    void setShadowProjectInfo(Vec3 light, float plane) { m_light = light, m_shadowPlane = plane; }
    Vec3 getLightDirection() const { return m_light; }
    float getShadowPlane() const { return m_shadowPlane; }
    Vec4 getShadowColor() const { return {0.29f, 0.35f, 0.38f, 0.8f}; }

private:
    void showGroundOnly();
    void showAllButGround();
    Vec3 alongGround(Vec3 fromOrigin) const;

    Vec3 m_position;
    float m_tilt = 0, m_zoom = 1;
    Ref<Camera> m_camera;
    Ref<Node> m_root, m_uiNode;
    Node* m_mapNode = nullptr;       // below the root
    std::vector<Ref<Node>> m_hidden; // while the ground is drawn
    Vec2 m_mapCentre;                // what lies under the middle of the view, were the map node at (0, 0)
    Ref<OffsetScrollView> m_scrollView;
    vellow::TMXLayer* m_layer = nullptr;
    bool m_tileSetDirty = true;
    Vec2 m_lastOffset, m_lastMapPlace; // when the tiles in view were looked for
    int m_meshGroup = 0, m_uiMeshGroup = 0;
    Vec3 m_light{30, 100, -20};
    float m_shadowPlane = 0;
};

class RenderMgr::Render3DNode final : public Node {
public:
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;
};

class RenderMgr::Render3DUINode final : public Node {
public:
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;
};

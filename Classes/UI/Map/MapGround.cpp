/*
 * Converts between tiles, ground and screen by passing the stored layer and margin to RenderMgr
 * and projecting world points through Ground; use must come first.
 */
#include "UI/Map/MapGround.h"

#include "Engine/App/View.h"
#include "Engine/Map/Ground.h"
#include "Render/RenderMgr.h"

Vec2 MapGround::toNode(Vec2 tile) const
{
    return RenderMgr::convertTileCoordToNodeCoord(m_layer, tile, m_margin);
}

Vec2 MapGround::toTile(Vec2 node) const
{
    return RenderMgr::convertNodeCoordToTileCoord(m_layer, node, m_margin);
}

Vec2 MapGround::toScreen(const Node& onGround, Vec2 point) const
{
    return Ground::singleton().getScreenOfPoint(
        onGround.getNodeToWorld().transform(Vec3{point.x, point.y, 0}));
}

Vec2 MapGround::screenToNode(Vec2 screen) const
{
    return RenderMgr::singleton().GetMapPosOfScreenPos(screen);
}

void MapGround::matchScale(Node& content) const
{
    const Size view = View::singleton().getDesignSize();
    const Vec2 middle{view.w / 2, view.h / 2}, by{50, 50};
    const Vec2 way = screenToNode(middle + by) - screenToNode(middle - by);
    // If 100 screen units span 50 on the ground, the scale becomes 2. A span of zero or less
    // leaves the content's scale as it was, which also avoids dividing by zero.
    if (way.x > 0 && way.y > 0) content.setScale(2 * by.x / way.x, 2 * by.y / way.y);
}

#include "UI/Map/MapGround.h"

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

/*
 * Turns a rectangle of a layer's tiles into textured quads. The corners are kept in the layer's
 * coordinates and rebuilt in draw only when marked dirty, so a layer that merely moves costs no
 * more than transforming them. A build reads the layer's visible range and area, which the layer
 * must have set before.
 */
#include "Render/TMXBlock.h"

#include "Engine/Render/ProgramState.h"

#include <algorithm>

namespace vellow {

TMXBlock::TMXBlock(TMXLayer& layer, int x, int y, int width, int height)
    : m_layer(layer),
      m_x(x),
      m_y(y),
      m_width(width),
      m_height(height)
{
    setCameraMask(layer.getCameraMask());
}

int TMXBlock::getIndexInBlock(int x, int y) const
{
    const bool isInside = x >= m_x && x < m_x + m_width && y >= m_y && y < m_y + m_height;
    return isInside ? x - m_x + m_width * (y - m_y) : -1;
}

bool TMXBlock::touches(const TMXLayer::Range& range) const
{
    // An empty range touches nothing. The ends count as touching: a block that starts at column 16
    // touches a range that ends at 16, though build finds no tile there.
    return range.x < range.xEnd && range.y < range.yEnd && m_x <= range.xEnd && range.x <= m_x + m_width &&
        m_y <= range.yEnd && range.y <= m_y + m_height;
}

void TMXBlock::setVisible(bool visible)
{
    Node::setVisible(visible);
    if (!visible) m_corners = {}, m_dirty = true;
}

void TMXBlock::build()
{
    m_dirty = false;
    m_corners.clear();
    const TMXLayer::Range& range = m_layer.m_visible;
    const Rect& area = m_layer.m_area;
    const Size tileSize = m_layer.m_tileset.tileSize;
    const int columns = m_layer.m_info.width;
    const int xBegin = std::max(m_x, range.x), xEnd = std::min(m_x + m_width, range.xEnd);
    const int yEnd = std::min(m_y + m_height, range.yEnd);
    for (int y = std::max(m_y, range.y); y < yEnd; ++y) {
        const TmxMap::Tile* row = &m_layer.m_info.tiles[size_t(y) * size_t(columns)];
        for (int x = xBegin; x < xEnd; ++x) {
            const TmxMap::Tile tile = row[x];
            if (!(tile & TmxMap::kId) || tile & TmxMap::kHidden) continue;
            const Vec2 at = m_layer.m_tileToNode.transform(Vec2{float(x), float(y)});
            // The range is a rectangle of tiles, but on an isometric map the view covers only a
            // diamond of it, so each tile is tested again.
            if (!area.intersects({at.x, at.y, tileSize.w, tileSize.h})) continue;
            if (m_layer.m_useTileClip && !TMXLayer::s_validTileSet.count(TMXLayer::keyOfTile(x, y))) continue;
            addTile(x, y, tile, at);
        }
    }
}

void TMXBlock::addTile(int x, int y, TmxMap::Tile tile, Vec2 at)
{
    int id = tile & TmxMap::kId;
    if (!m_layer.m_shownIds.empty()) id = m_layer.m_shownIds[size_t(id)];
    // An animation step can name a tile outside this tileset, so the test follows the replacement.
    if (id < m_layer.m_tileset.firstId) return;
    const Rect px = m_layer.m_tileset.getPx(id);
    const Size whole = m_layer.m_texture->getSize();
    const float z = m_layer.vertexZAt(x, y);
    for (const int corner : {0, 1, 2, 3}) {
        const bool right = corner & 1, top = corner & 2;
        float fromLeft = right, fromTop = !top;
        if (tile & TmxMap::kHorizontal) fromLeft = 1 - fromLeft;
        if (tile & TmxMap::kVertical) fromTop = 1 - fromTop;
        // The swap must come after the flips. With the horizontal and diagonal bits, the lower
        // left corner goes from (0, 1) to (1, 1) and stays there; swapping first would give (0,
        // 0).
        if (tile & TmxMap::kDiagonal) std::swap(fromLeft, fromTop);
        m_corners.push_back(
            {at.x + (right ? px.w : 0),
             at.y + (top ? px.h : 0),
             z,
             {},
             (m_layer.m_pictureOrigin.x + px.x + fromLeft * px.w) / whole.w,
             (m_layer.m_pictureOrigin.y + px.y + fromTop * px.h) / whole.h});
    }
}

void TMXBlock::draw(Renderer& renderer, const Mat4& t)
{
    // A deferred picture may still be loading. The dirty flag stays set until then, as addTile
    // divides by the texture's size.
    if (!m_layer.m_texture) return;
    if (m_dirty) build();
    if (m_corners.empty()) return;
    const Color color = getDisplayedColor();
    const auto out = renderer.addQuads(
        {m_layer.m_texture.get(), m_layer.m_texture2.get(), m_layer.getProgramState(), {}}, getQuads(),
        m_layer.getGlobalZOrder());
    for (size_t i = 0; i < m_corners.size(); ++i) {
        const Vertex& in = m_corners[i];
        out[i] = {
            t.m[0] * in.x + t.m[4] * in.y + t.m[8] * in.z + t.m[12],
            t.m[1] * in.x + t.m[5] * in.y + t.m[9] * in.z + t.m[13],
            t.m[2] * in.x + t.m[6] * in.y + t.m[10] * in.z + t.m[14],
            color,
            in.u,
            in.v};
    }
}

} // namespace vellow

#pragma once
#include "Render/TMXLayer.h"

namespace vellow {

// Draws a fixed rectangle of a layer's tiles, as far as they are in view. The layer makes and removes it.
class TMXBlock final : public Node {
public:
    TMXBlock(TMXLayer& layer, int x, int y, int width, int height);
    const char* kind() const override { return "block"; }
    Rect getTiles() const { return {float(m_x), float(m_y), float(m_width), float(m_height)}; }
    int getIndexInBlock(int x, int y) const; // -1: it has not got the tile
    bool touches(const TMXLayer::Range& range) const;
    void diryCullRect() { m_dirty = true; } // looks anew which tiles it draws
    void setVisible(bool visible) override;
    size_t getQuads() const { return m_corners.size() / 4; }

    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

private:
    void build();
    void addTile(int x, int y, TmxMap::Tile tile, Vec2 at);
    TMXLayer& m_layer;
    const int m_x, m_y, m_width, m_height;
    std::vector<Vertex> m_corners; // in the layer, without colours
    bool m_dirty = true;
};

} // namespace vellow

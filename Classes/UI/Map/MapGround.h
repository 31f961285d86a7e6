#pragma once
#include "Engine/Core/Single.h"
#include "Engine/Scene/Node.h"

namespace vellow {
class TMXLayer;
}

// Leads between the tiles of the kingdom map, the places on its ground and the screen. All three in one place, so that
// nobody else computes with margins, tilt or zoom.
class MapGround final : public Single<MapGround> {
public:
    void use(vellow::TMXLayer* layer, int margin, Node* content)
    {
        m_layer = layer, m_margin = margin, m_content = content;
    }

    Vec2 toNode(Vec2 tile) const; // its middle
    Vec2 toTile(Vec2 node) const;
    Vec2 toScreen(Vec2 node) const { return toScreen(*m_content, node); }
    Vec2 toScreen(const Node& onGround, Vec2 point) const; // also of one that stands upright
    Vec2 screenToNode(Vec2 screen) const;
    // Makes a scroll view's content as large as the ground is seen, so what a finger touches stays under it.
    void matchScale(Node& content) const;
    int zOrderAt(Vec2 node) const { return int(m_top - node.y); } // who stands lower covers who stands above
    void setTop(float y) { m_top = y; }

private:
    vellow::TMXLayer* m_layer = nullptr;
    Node* m_content = nullptr;
    int m_margin = 0;
    float m_top = 0;
};

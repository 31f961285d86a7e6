#pragma once
#include "Engine/Core/Geometry.h"

#include <vector>

// An area within straight edges, the last vertex being joined to the first.
class SimplePolygon {
public:
    int addVertex(Vec2 vertex);    // answers how many there are now
    int removeVertex(Vec2 vertex); // the same, or -1 when it is none
    void clearAllVertex() { m_vertexs.clear(); }
    int getVertexCount() const { return int(m_vertexs.size()); }
    const std::vector<Vec2>& getVertexs() const { return m_vertexs; }
    bool isPtInPolygon(Vec2 point) const; // edges and vertices belong to it

private:
    std::vector<Vec2> m_vertexs;
};

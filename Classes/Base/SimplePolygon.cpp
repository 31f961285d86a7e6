#include "Base/SimplePolygon.h"

#include <algorithm>

int SimplePolygon::addVertex(Vec2 vertex)
{
    m_vertexs.push_back(vertex);
    return getVertexCount();
}

int SimplePolygon::removeVertex(Vec2 vertex)
{
    const auto found = std::ranges::find(m_vertexs, vertex);
    if (found == m_vertexs.end()) return -1;
    m_vertexs.erase(found);
    return getVertexCount();
}

bool SimplePolygon::isPtInPolygon(Vec2 point) const
{
    bool inside = false; // after an odd number of edges to the right of the point
    for (size_t i = 0; i < m_vertexs.size(); ++i) {
        const Vec2 a = m_vertexs[i], b = m_vertexs[i ? i - 1 : m_vertexs.size() - 1];
        const double side = double(b.x - a.x) * (point.y - a.y) - double(point.x - a.x) * (b.y - a.y);
        const bool within = point.x >= std::min(a.x, b.x) && point.x <= std::max(a.x, b.x) &&
            point.y >= std::min(a.y, b.y) && point.y <= std::max(a.y, b.y);
        if (within && side == 0) return true;
        // A vertex counts for the edge above it only.
        if ((a.y > point.y) != (b.y > point.y) && (side > 0) == (b.y > a.y)) inside = !inside;
    }
    return inside;
}

/*
 * Records where the node has been and draws a textured band along that path. update ages the
 * points, drops the faded ones and adds the current position; draw joins neighbouring points with
 * quads. The points are in the parent's space, so the band moves along with the parent.
 */
#include "Engine/Effects/MotionStreak.h"

#include <algorithm>

static constexpr size_t kMostPoints = 500;

MotionStreak::MotionStreak(
    float fadeSeconds, float leastSegment, float width, Color color, const std::string& picture)
    : m_fade(std::max(0.01f, fadeSeconds)),
      m_least(leastSegment),
      m_width(width)
{
    if (const Frame* frame = SheetCache::singleton().getPicture(picture)) m_frame = *frame;
    setColor(color);
}

void MotionStreak::onEnter()
{
    Node::onEnter();
    scheduleUpdate();
}

void MotionStreak::reset()
{
    // After a jump this keeps the band from stretching between the old and the new place.
    m_points.clear();
    changed();
}

void MotionStreak::update(float seconds)
{
    if (!m_updating) return;
    for (auto& point : m_points)
        point.age += seconds;
    // Comes before the erasing, so that losing the last segment is noticed too.
    if (m_points.size() > 1) changed(); // a single one is not drawn
    std::erase_if(m_points, [this](const Point& point) { return point.age >= m_fade; });
    const Vec2 head = getPosition();
    // With a least segment of 3, steps of 1 along a line add a point at every third update. The
    // floor of 0.5 keeps a resting node from piling up points.
    if (m_points.empty() || m_points.back().place.distance(head) >= std::max(m_least, 0.5f))
        m_points.push_back({head});
    // One is enough, as an update adds at most one.
    if (m_points.size() > kMostPoints) m_points.erase(m_points.begin());
}

void MotionStreak::draw(Renderer& renderer, const Mat4&)
{
    if (!m_frame.texture || m_points.size() < 2) return;
    const Mat4 toWorld = getParent() ? getParent()->getNodeToWorld() : Mat4();
    // The square of the parent's x scale: 2 gives 4.
    m_frame.texture->shownAt(toWorld[0] * toWorld[0] + toWorld[1] * toWorld[1]);
    const auto corners = renderer.addQuads(
        {m_frame.texture.get(), m_frame.alphaTexture.get(), nullptr, m_blend}, m_points.size() - 1,
        getGlobalZOrder());
    const auto edge = [&](size_t i) { // half the width, across the way
        // The direction runs from the previous point to the next, or from the point itself at
        // either end. A way of (4, 0) and a width of 10 give (0, 5). The least length avoids
        // dividing by 0.
        const Vec2 way = m_points[std::min(i + 1, m_points.size() - 1)].place - m_points[i ? i - 1 : 0].place;
        const float length = std::max(way.length(), 0.001f);
        return Vec2{-way.y, way.x} * (m_width / 2 / length);
    };
    for (size_t i = 0; i + 1 < m_points.size(); ++i)
        for (size_t corner = 0; corner < 4; ++corner) {
            // Bit 0 of the corner picks the older or newer point, bit 1 the side. Neighbouring
            // quads compute the same edge at their common point, so no gap opens.
            const size_t end = i + (corner & 1);
            const bool top = corner & 2;
            Vec2 place = m_points[end].place + edge(end) * (top ? 1.f : -1.f);
            if (getParent() && getParent()->isMirrored()) place.x = getParent()->getContentSize().w - place.x;
            const Vec3 at = toWorld.transform(Vec3{place.x, place.y, getPositionZ()});
            Color color = getDisplayedColor();
            // Halfway through the fade, half the alpha is left.
            color.a = uint8_t(float(color.a) * (1 - m_points[end].age / m_fade));
            // The picture is stretched once over the whole band, its left end at the oldest point.
            const float along = float(end) / float(m_points.size() - 1);
            const Vec2 uv = m_frame.toTexture(along * m_frame.rect.w, top ? 0 : m_frame.rect.h);
            corners[i * 4 + corner] = {at.x, at.y, at.z, color, uv.x, uv.y};
        }
}

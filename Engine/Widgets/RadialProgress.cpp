/*
 * Draws the part of a sprite that a clock hand has passed. getOutline() builds the uncovered area
 * as a polygon in shares of the picture, from 0 to 1, and draw() maps it onto the sprite's four
 * corners and fills it with triangles around the midpoint. The setters store their value and call
 * changed(); the outline is worked out anew at each partial drawing.
 */
#include "Engine/Widgets/RadialProgress.h"

#include <algorithm>
#include <cmath>
#include <numbers>

RadialProgress::RadialProgress(Ref<Sprite> sprite)
{
    setSprite(std::move(sprite));
}

void RadialProgress::setSprite(Ref<Sprite> sprite)
{
    // Null is replaced by an empty sprite, so the other methods can use m_sprite unchecked.
    m_sprite = sprite ? std::move(sprite) : make<Sprite>();
    setContentSize(m_sprite->getContentSize());
    changed();
}

void RadialProgress::setPercent(float percent)
{
    // std::clamp would let NaN through, and as NaN equals nothing, the comparison below would
    // report a change each time.
    percent = std::isnan(percent) ? 0 : std::clamp(percent, 0.f, 100.f);
    if (m_percent == percent) return;
    m_percent = percent;
    changed();
}

void RadialProgress::setMidpoint(Vec2 share)
{
    m_midpoint = {std::clamp(share.x, 0.f, 1.f), std::clamp(share.y, 0.f, 1.f)};
    changed();
}

void RadialProgress::setTurn(Turn turn)
{
    m_turn = turn;
    changed();
}

std::vector<Vec2> RadialProgress::getOutline() const
{
    static constexpr float kRound = 2 * std::numbers::pi_v<float>;
    const float sign = m_turn == Turn::Clockwise ? 1.f : -1.f, end = m_percent / 100 * kRound;
    const Vec2 m = m_midpoint;
    const auto edge = [&](float angle) { // where the hand meets the border
        const Vec2 way{sign * std::sin(angle), std::cos(angle)};
        // How far the hand can go along one axis before it leaves 0...1. A step near 0 gives a
        // huge number, so the other axis decides: from the centre at 90 degrees clockwise, x
        // allows 0.5 and the hand ends at (1, 0.5).
        const auto reach = [](float from, float step) {
            return step > 1e-6f ? (1 - from) / step : step < -1e-6f ? -from / step : 1e6f;
        };
        return m + way * std::min(reach(m.x, way.x), reach(m.y, way.y));
    };
    std::vector<std::pair<float, Vec2>> corners;
    for (const Vec2 corner : {Vec2{1, 1}, {1, 0}, {0, 0}, {0, 1}}) {
        // With x before y, atan2 measures from twelve o'clock in the direction of the turn. From
        // the centre, clockwise, the corners lie at 45, 135, 225 and 315 degrees.
        const float angle = std::atan2(sign * (corner.x - m.x), corner.y - m.y);
        corners.emplace_back(angle < 0 ? angle + kRound : angle, corner);
    }
    // The order depends on the direction and the midpoint; unsorted corners would make the outline
    // cross itself.
    std::sort(corners.begin(), corners.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    std::vector<Vec2> outline{m, edge(0)};
    // A corner exactly at the start or the end is already there as an edge point. At 25 percent
    // from the centre the outline is the midpoint, (0.5, 1), (1, 1) and (1, 0.5).
    for (const auto& [angle, corner] : corners)
        if (angle > 0 && angle < end) outline.push_back(corner);
    outline.push_back(edge(end));
    return outline;
}

void RadialProgress::draw(Renderer& renderer, const Mat4& nodeToWorld)
{
    if (m_percent <= 0 || !m_sprite->getTexture()) return;
    // The whole sprite needs no outline. Its own transform is cancelled, so that it lands where
    // the partial picture does.
    if (m_percent >= 100)
        return m_sprite->drawAsPart(
            renderer, nodeToWorld * m_sprite->getNodeToParent().inverted(), getDisplayedColor());
    const auto outline = getOutline();
    const auto& corners = std::as_const(*m_sprite).getCorners();
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
    for (const Vec2 share : outline) {
        // Blends a field between the corners, first along x, then along y. Position and texture
        // coordinates use the same shares, so the picture is cut and not squeezed.
        const auto mix = [&](auto field) {
            const float low = corners[0].*field + (corners[1].*field - corners[0].*field) * share.x;
            const float high = corners[2].*field + (corners[3].*field - corners[2].*field) * share.x;
            return low + (high - low) * share.y;
        };
        const Vec3 at = nodeToWorld.transform(Vec3{mix(&Vertex::x), mix(&Vertex::y), 0});
        vertices.push_back({at.x, at.y, at.z, getDisplayedColor(), mix(&Vertex::u), mix(&Vertex::v)});
    }
    // A fan around vertex 0, the midpoint: four points give the triangles 0 1 2 and 0 2 3.
    for (uint16_t i = 2; i < vertices.size(); ++i)
        indices.insert(indices.end(), {0, uint16_t(i - 1), i});
    renderer.addTriangles(
        {m_sprite->getTexture(), m_sprite->getTextureAdd(), m_sprite->getProgramState(),
         m_sprite->getBlend()},
        vertices, indices, getGlobalZOrder());
}

Ref<Node> RadialProgress::createCloneInstance() const
{
    return cloneInstance(*this);
}

void RadialProgress::copyProperties(const Node& model)
{
    const auto& from = static_cast<const RadialProgress&>(model);
    m_sprite = static_cast<Sprite*>(from.m_sprite->clone().get());
    m_midpoint = from.m_midpoint;
    m_percent = from.m_percent;
    m_turn = from.m_turn;
    Widget::copyProperties(model);
}

#include "Engine/Render/ProgramState.h"
#include "Engine/Scene/Node.h"

#include <cmath>
#include <numbers>

// Place and look

void Node::moved()
{
    m_localDirty = m_worldDirty = true;
    changed();
}

void Node::setPosition(Vec2 position)
{
    if (m_position == position) return;
    m_position = position;
    moved();
}

void Node::setPositionZ(float z)
{
    m_positionZ = z;
    moved();
}

void Node::setAnchorPoint(Vec2 anchor)
{
    if (m_anchor == anchor) return;
    m_anchor = anchor;
    moved();
}

void Node::setIgnoreAnchorForPosition(bool ignore)
{
    m_ignoreAnchor = ignore;
    moved();
}

void Node::setContentSize(Size size)
{
    if (m_size == size) return;
    m_size = size;
    moved();
    if (m_mirrored) childrenMoved();
}

void Node::setScale(float x, float y)
{
    if (m_scale == Vec2{x, y}) return;
    m_scale = {x, y};
    moved();
}

void Node::setRotation(float degrees)
{
    if (m_rotation.z == degrees) return;
    m_rotation.z = degrees;
    moved();
}

void Node::setRotation3D(Vec3 degrees)
{
    m_rotation = degrees;
    moved();
}

void Node::setSkew(float xDegrees, float yDegrees)
{
    m_skew = {xDegrees, yDegrees};
    moved();
}

void Node::setAdditionalTransform(const Mat4* transform)
{
    m_additional = transform ? std::make_unique<Mat4>(*transform) : nullptr;
    moved();
}

void Node::setPlacement(const Placement& placement)
{
    m_placement = placement.any() ? std::make_unique<Placement>(placement) : nullptr;
}

const Placement& Node::getPlacement() const
{
    static const Placement s_none;
    return m_placement ? *m_placement : s_none;
}

void Node::setVisible(bool visible)
{
    if (m_visible == visible) return;
    changed(); // while it is still seen
    m_visible = visible;
    changed();
}

bool Node::isShown() const
{
    for (const Node* node = this; node; node = node->m_parent)
        if (!node->m_visible) return false;
    return true;
}

void Node::setColor(Color color)
{
    if (m_color == color) return;
    m_color = color;
    refreshDisplayedColor();
}

void Node::setOpacity(uint8_t opacity)
{
    if (m_opacity == opacity) return;
    m_opacity = opacity;
    refreshDisplayedColor();
}

void Node::setCascadeColor(bool cascade)
{
    m_cascadeColor = cascade;
    for (const auto& child : m_children)
        child->refreshDisplayedColor();
}

void Node::setCascadeOpacity(bool cascade)
{
    m_cascadeOpacity = cascade;
    for (const auto& child : m_children)
        child->refreshDisplayedColor();
}

static Color cascading(const Node& from)
{
    Color color = from.getDisplayedColor();
    if (!from.isCascadingColor()) color.r = color.g = color.b = 255;
    if (!from.isCascadingOpacity()) color.a = 255;
    return color;
}

void Node::refreshDisplayedColor()
{
    updateDisplayedColor(m_parent ? cascading(*m_parent) : Color{});
    changed();
}

void Node::updateDisplayedColor(Color parent)
{
    const auto mixed = [](int a, int b) { return uint8_t(a * b / 255); };
    const Color before = m_displayed;
    m_displayed = {
        mixed(m_color.r, parent.r), mixed(m_color.g, parent.g), mixed(m_color.b, parent.b),
        mixed(m_opacity, parent.a)};
    if (m_displayed == before && !m_cascadeColor && !m_cascadeOpacity) return;
    for (const auto& child : m_children)
        child->updateDisplayedColor(cascading(*this));
}

void Node::setCameraMask(unsigned mask, bool children)
{
    m_cameraMask = static_cast<unsigned short>(mask);
    changed();
    if (children)
        for (const auto& child : m_children)
            child->setCameraMask(mask);
}

void Node::setProgramState(Ref<ProgramState> state)
{
    if (m_programState == state) return;
    m_programState = std::move(state);
    changed();
}

// Coordinates

void Node::setMirrored(bool mirrored)
{
    if (m_mirrored == mirrored) return;
    m_mirrored = mirrored;
    childrenMoved();
}

void Node::childrenMoved()
{
    for (const auto& child : m_children)
        child->moved();
}

const Mat4& Node::getNodeToParent() const
{
    if (!m_localDirty) return m_nodeToParent;
    m_localDirty = false;
    Vec2 anchor{m_anchor.x * m_size.w, m_anchor.y * m_size.h};
    Vec2 place = m_ignoreAnchor ? m_position + anchor : m_position;
    const bool isMirrored = m_parent && m_parent->m_mirrored;
    if (isMirrored) place.x = m_parent->m_size.w - place.x, anchor.x = m_size.w - anchor.x;
    Mat4& t = m_nodeToParent;
    if (m_rotation == Vec3{} && m_skew == Vec2{}) { // most nodes
        const float x = place.x - m_scale.x * anchor.x, y = place.y - m_scale.y * anchor.y;
        t = {{m_scale.x, 0, 0, 0, 0, m_scale.y, 0, 0, 0, 0, 1, 0, x, y, m_positionZ, 1}};
        if (m_additional) t = t * *m_additional;
        return t;
    }
    const float way = isMirrored ? -1.f : 1.f; // it turns the other way
    t = Mat4::rotationZ(-m_rotation.z * way);
    if (m_rotation.x != 0 || m_rotation.y != 0)
        t = t * Mat4::rotationY(m_rotation.y * way) * Mat4::rotationX(m_rotation.x);
    for (int row = 0; row < 3; ++row)
        t.m[row] *= m_scale.x, t.m[4 + row] *= m_scale.y;
    if (m_skew != Vec2{}) {
        const auto tangent = [](float degrees) {
            return std::tan(degrees * std::numbers::pi_v<float> / 180);
        };
        Mat4 skew;
        skew.m[4] = tangent(m_skew.x * way), skew.m[1] = tangent(m_skew.y * way);
        t = t * skew;
    }
    for (int row = 0; row < 3; ++row) // turns around the anchor
        t.m[12 + row] = -(t.m[row] * anchor.x + t.m[4 + row] * anchor.y);
    t.m[12] += place.x, t.m[13] += place.y, t.m[14] += m_positionZ;
    if (m_additional) t = t * *m_additional;
    return t;
}

Mat4 Node::getNodeToWorld() const
{
    Mat4 t = getNodeToParent();
    for (const Node* node = m_parent; node; node = node->m_parent)
        t = node->getNodeToParent() * t;
    return t;
}

Vec2 Node::fromEdge(Vec2 point) const // the left one, or from there to the one where places count from
{
    return {m_mirrored ? m_size.w - point.x : point.x, point.y};
}

Vec2 Node::toNodeSpace(Vec2 world) const
{
    return fromEdge(getNodeToWorld().inverted().transform(world));
}

Vec2 Node::toWorldSpace(Vec2 point) const
{
    return getNodeToWorld().transform(fromEdge(point));
}

Rect Node::getBoundingBox() const
{
    Rect box = transformed({0, 0, m_size.w, m_size.h}, getNodeToParent());
    if (m_parent && m_parent->m_mirrored) box.x = m_parent->m_size.w - box.right();
    return box;
}

#include "Render/ScaleIndepentNode.h"

#include "Engine/Render/Renderer.h"

#include <cmath>

void ScaleIndepentNode::visit(Renderer& renderer, const Mat4& parent, bool)
{
    if (!isVisible()) return;
    const auto safe = [](float scale) { return std::fabs(scale) < 0.0001f ? 0.0001f : scale; };
    Mat4 own = getNodeToParent();
    own.m[0] /= safe(parent[0]);
    own.m[5] /= safe(parent[5]);
    const Mat4 toWorld = parent * own, scaled = parent * getNodeToParent();
    const bool isDrawn = getCameraMask() & renderer.getCameraMask();
    const auto children = getChildren();
    size_t i = 0;
    for (; i < children.size() && children[i]->getLocalZOrder() < 0; ++i)
        children[i]->visit(renderer, toWorld, true);
    if (isDrawn) draw(renderer, toWorld);
    for (; i < children.size(); ++i) {
        const Vec2 at = children[i]->getPosition();
        const Vec2 shift = scaled.transform(at) - scaled.transform(Vec2{}) - at;
        children[i]->visit(renderer, toWorld * Mat4::translation(shift.x, shift.y), true);
    }
}

ScaleIndepentTouch::ScaleIndepentTouch(const Node* reference, Ref<Node> content) : m_reference(reference)
{
    setTouchEnabled(true);
    if (!content) return;
    content->removeFromParent(Removal::Moved);
    setContentSize(content->getContentSize());
    setPosition(content->getPosition());
    setAnchorPoint(content->getAnchorPoint());
    setLocalZOrder(content->getLocalZOrder());
    content->setPosition({});
    content->setAnchorPoint({});
    addChild(std::move(content));
}

bool ScaleIndepentTouch::hitTest(Vec2 world) const
{
    if (!m_reference) return Widget::hitTest(world);
    const float scale = m_reference->getNodeToWorld()[0];
    if (scale == 0) return false;
    const Size size = getContentSize(), area{size.w / scale, size.h / scale};
    const Vec2 anchor = getAnchorPoint();
    return Rect{(size.w - area.w) * anchor.x, (size.h - area.h) * anchor.y, area.w, area.h}.contains(
        toNodeSpace(world));
}

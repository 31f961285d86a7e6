#include "Host/MouseWheel.h"

#include "Engine/App/Director.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Widgets/OffsetScrollView.h"

#include <algorithm>
#include <cmath>

// What a finger would touch: the children with a depth of 0 or more are drawn above their parent.
static Node* findTouched(Node& node, Vec2 at)
{
    const auto children = node.getChildren();
    auto child = children.rbegin();
    for (; child != children.rend() && (*child)->getLocalZOrder() >= 0; ++child)
        if (Node* found = findTouched(**child, at)) return found;
    const auto* widget = dynamic_cast<Widget*>(&node);
    if (widget && widget->isTouchEnabled() && widget->acceptsTouchAt(at)) return &node;
    for (; child != children.rend(); ++child)
        if (Node* found = findTouched(**child, at)) return found;
    return nullptr;
}

static void pinch(OffsetScrollView& map, Vec2 at, float factor)
{
    constexpr float kApart = 10;
    Touch fingers[] = {Touch(100, at - Vec2{kApart, 0}), Touch(101, at + Vec2{kApart, 0})};
    for (Touch& finger : fingers)
        map.onTouchBegan(finger);
    for (Touch& finger : fingers) {
        finger.moveTo(at + (finger.getLocation() - at) * factor);
        map.onTouchMoved(finger);
    }
    for (Touch& finger : fingers)
        map.onTouchCancelled(finger);
}

static void scroll(ScrollBase& list, Vec2 way)
{
    const Vec2 to = list.getOffset() + way, least = list.getMinOffset(), most = list.getMaxOffset();
    list.setOffset({std::clamp(to.x, least.x, most.x), std::clamp(to.y, least.y, most.y)});
}

void turnWheel(Vec2 at, float steps)
{
    constexpr float kStep = 1.1f, kRow = 100;
    Scene* scene = Director::singleton().getScene();
    ScrollBase* strip = nullptr; // of tabs, or a row's gifts: a list around it goes first
    for (Node* node = scene && steps != 0 ? findTouched(*scene, at) : nullptr; node;
         node = node->getParent()) {
        auto* list = dynamic_cast<ScrollBase*>(node);
        if (!list || !list->isTouchEnabled()) continue;
        const Vec2 least = list->getMinOffset();
        if (list->getDirection() == ScrollDirection::Vertical && least.y < 0)
            return scroll(*list, {0, -steps * kRow});
        if (list->getDirection() == ScrollDirection::Horizontal && least.x < 0) strip = list;
        auto* map = dynamic_cast<OffsetScrollView*>(list);
        if (map && list->getDirection() == ScrollDirection::Both)
            return pinch(*map, at, std::pow(kStep, steps));
    }
    if (strip) scroll(*strip, {steps * kRow, 0});
}

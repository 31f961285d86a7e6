/*
 * Fits a list, and the window around it, to the length of its items. A layout first works out the
 * height wanted, resizes list and window by the difference, and only then lets the list view place
 * the items in the new size. The first height that is not 0 is kept as the upper limit.
 */
#include "Engine/Widgets/FittingList.h"

#include "Engine/Widgets/ScrollInner.h"

#include <algorithm>
#include <cmath>

// Where its lower edge is in its parent.
static float getBottom(const Node& node)
{
    const float anchor = node.isIgnoringAnchorForPosition() ? 0 : node.getAnchorPoint().y;
    return node.getPosition().y - anchor * node.getContentSize().h * node.getScaleY();
}

void growInWindow(Node& part, float more)
{
    Node* window = part.getParent();
    if (!window) return;
    const Size size = part.getContentSize(), whole = window->getContentSize();
    const float bottom = getBottom(part), top = bottom + size.h;
    // What stands above the part moves with its top edge; a sibling may overlap that edge by just
    // under one unit and still count as above.
    for (const auto& child : window->getChildren())
        if (child.get() != &part && getBottom(*child) > top - 1)
            child->setPosition(child->getPosition() + Vec2{0, more});
    part.setContentSize({size.w, size.h + more});
    part.setPosition({part.getPosition().x, bottom + part.getAnchorPoint().y * (size.h + more)});
    // With an anchor of 0 and 40 more, the window goes down by 20 and its middle stays; with 0.5
    // it need not move.
    const float fromMiddle = 0.5f - window->getAnchorPoint().y;
    window->setContentSize({whole.w, whole.h + more});
    window->setPosition(window->getPosition() - Vec2{0, fromMiddle * more});
}

void FittingList::layOut()
{
    fitWindow();
    ListView::layOut();
}

void FittingList::fitWindow()
{
    constexpr float kLeast = 120, kRibbon = 36; // a title lies over the window's edge
    Node* window = getParent();
    const Node* screen = window ? window->getParent() : nullptr;
    if (!screen) return;
    const Size size = getContentSize(), whole = window->getContentSize();
    if (m_fullHeight == 0) m_fullHeight = size.h;
    const float length = static_cast<Inner&>(getInner()).getLength();
    const float wanted = getItems().empty() ? m_fullHeight : std::min(length, m_fullHeight);
    // On a screen 640 high, a window of 400 with a list of 300 leaves the list 640 - 72 - 100 =
    // 468. The least height is applied after this limit and wins over it.
    const float room = screen->getContentSize().h - 2 * kRibbon - (whole.h - size.h);
    const float more = (isVisible() ? std::max(std::min(wanted, room), kLeast) : 0) - size.h;
    if (std::abs(more) < 1) return;
    growInWindow(*this, more);
}

Ref<Node> FittingList::createCloneInstance() const
{
    return make<FittingList>();
}

/*
 * Settles how a control looks when its layout is mirrored. The loader asks turnOf first, then
 * calls keepPlace for a control that must undo its parent's mirroring, and turnInside or
 * keepInside for what the node itself shows.
 */
#include "Engine/Layout/Mirror.h"

#include "Engine/Layout/LayoutFile.h"
#include "Engine/Layout/PictureIndex.h"
#include "Engine/Render/Sprite.h"
#include "Engine/Widgets/PictureWidget.h"
#include "Engine/Widgets/Text.h"

namespace mirror {

// A bare `turn`, or a value not listed here, counts as Yes.
Turn turnOf(const LayoutNode& from)
{
    const auto* word = from.find("turn");
    return !word             ? Turn::Usual
        : *word == "no"      ? Turn::No
        : *word == "place"   ? Turn::Place
        : *word == "picture" ? Turn::Picture
                             : Turn::Yes;
}

static Placement turned(Placement rules)
{
    std::swap(rules.left, rules.right);
    // A share of x counts from the left. With no other rule across, 0.25 becomes a right margin of
    // a quarter of the parent; with one, it is dropped.
    if (rules.xShare && !rules.left && !rules.right && !rules.centreX) rules.right = {*rules.xShare, true};
    rules.xShare.reset();
    return rules;
}

// Mirrors the node once more, so that the two cancel out. In a parent 800 wide, x 100 with anchor
// 0.25 becomes x 700 with anchor 0.75.
void keepPlace(Node& node, float parentWidth)
{
    const Vec2 at = node.getPosition(), anchor = node.getAnchorPoint();
    if (node.isIgnoringAnchorForPosition()) {
        // Here the position is the left corner, so the width goes off as well.
        node.setPosition({parentWidth - at.x - node.getContentSize().w, at.y});
    } else {
        node.setAnchorPoint({1 - anchor.x, anchor.y});
        node.setPosition({parentWidth - at.x, at.y});
    }
    node.setRotation(-node.getRotation());
    if (const Placement& rules = node.getPlacement(); rules.any()) node.setPlacement(turned(rules));
}

void turnInside(Node& node, const LayoutNode& from)
{
    node.setMirrored(true);
    const bool points =
        turnOf(from) == Turn::Picture || PictureIndex::singleton().pointsAlong(from.get("image"));
    if (!points) return;
    if (auto* picture = dynamic_cast<PictureWidget*>(&node)) picture->setFlip(true, false);
    if (auto* sprite = dynamic_cast<Sprite*>(&node)) sprite->setFlip(true, false);
}

static Align opposite(Align align)
{
    return align == Align::Left ? Align::Right : align == Align::Right ? Align::Left : align;
}

void keepInside(Node& node)
{
    if (auto* text = dynamic_cast<Text*>(&node))
        text->setAlign(opposite(text->getAlign()), text->getVerticalAlign());
}

} // namespace mirror

#pragma once
#include "Engine/Widgets/Text.h"
#include "UI/Foundation/Controls.h"

// The plate under a centred text is as wide as what one sees of that.
inline void fitPlate(Controls& ui, Name<> name, Name<Text> text)
{
    constexpr float kBorder = 14;
    const Text* label = ui.find(text);
    Node* plate = ui.find(name);
    if (!label || !plate) return;
    const Size was = plate->getContentSize();
    const float seen = label->isClippingText() ? label->getContentSize().w : label->getRenderedSize().w;
    const float width = seen + 2 * kBorder;
    plate->setContentSize({width, was.h});
    plate->setPosition(plate->getPosition() + Vec2{(0.5f - plate->getAnchorPoint().x) * (was.w - width), 0});
}

// Takes the room that something above it has left; below 0: leaves some.
inline void heighten(Widget* part, float by)
{
    if (!part) return;
    part->setContentSize({part->getContentSize().w, part->getContentSize().h + by});
    part->layOutChildren();
}

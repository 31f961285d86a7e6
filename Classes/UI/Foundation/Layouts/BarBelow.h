#pragma once
#include "Engine/Widgets/Widget.h"
#include "UI/Foundation/Controls.h"

// Shows or hides the bar below a list. Without it the list reaches down in its place. Both are pinned to the lower edge of
// their parent.
inline void showBarBelow(Controls& ui, Name<Widget> list, Name<> bar, bool isShown)
{
    constexpr float kBetween = 10;
    ui.show(bar, isShown);
    const Node* foot = ui.find(bar);
    Widget* above = ui.find(list);
    if (!above || !foot || !foot->getPlacement().bottom || !above->getPlacement().bottom) return;
    Placement place = above->getPlacement();
    const float edge =
        foot->getPlacement().bottom->value + (isShown ? foot->getContentSize().h + kBetween : 0);
    const float more = std::exchange(place.bottom->value, edge) - edge;
    if (more == 0) return;
    above->setPlacement(place);
    const Size size = above->getContentSize();
    above->setContentSize({size.w, size.h + more});
    above->setPosition(above->getPosition() - Vec2{0, more * (1 - above->getAnchorPoint().y)});
    above->layOutChildren();
}

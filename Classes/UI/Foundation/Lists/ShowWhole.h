#pragma once
#include "Engine/Widgets/ListView.h"

// Scrolls a row of cells as far as it takes to see all of this one.
inline void showWhole(ListView& row, const Widget& cell, float seconds = 0)
{
    row.forceLayout();
    const Rect place = cell.getBoundingBox();
    const float offset = row.getOffset().x;
    const float whole =
        std::clamp(offset, -place.x, std::max(-place.x, row.getContentSize().w - place.right()));
    if (whole != offset) row.setOffset({whole, row.getOffset().y}, seconds);
}

#pragma once
#include "Engine/Widgets/ListView.h"

// Scrolls a row of cells as far as it takes to see all of this one, and half of those beside it: there are more.
inline void showWhole(ListView& row, const Widget& cell, float seconds = 0)
{
    row.forceLayout();
    const Rect place = cell.getBoundingBox();
    const float offset = row.getOffset().x, half = place.w / 2;
    const float first = half - place.x, last = row.getContentSize().w - place.right() - half;
    const float whole = std::clamp(
        std::clamp(offset, first, std::max(first, last)), row.getMinOffset().x, row.getMaxOffset().x);
    if (whole != offset) row.setOffset({whole, row.getOffset().y}, seconds);
}

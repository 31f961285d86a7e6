#pragma once
#include "Engine/Widgets/ListView.h"
#include "UI/Foundation/IBaseUIComponent.h"

// Fills a list with rows of so many cells, from edge to edge. A row is as large as its model.
template <class Cell, class Items, class Show>
void fillRows(ListView& list, const Widget& model, size_t inRow, const Items& items, const Show& show)
{
    list.removeAllItems();
    Ref<Widget> row;
    for (size_t place = 0; const auto& item : items) {
        const auto cell = makeCell<Cell>();
        if (!cell) return;
        if (place == 0) {
            row = make<Widget>();
            row->setContentSize(model.getContentSize());
            row->setMirrored(list.isMirrored());
            list.addItem(row);
        }
        show(*cell, item);
        const float room = row->getContentSize().w - cell->getContentSize().w;
        cell->setAnchorPoint({});
        cell->setPosition({room * float(place) / float(inRow - 1), 0});
        row->addChild(cell);
        place = (place + 1) % inRow;
    }
}

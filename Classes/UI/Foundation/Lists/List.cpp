#include "UI/Foundation/Lists/List.h"

#include "UI/Foundation/UIManager.h"

static bool isHorizontal(const ListView& list)
{
    return list.getDirection() == ScrollDirection::Horizontal;
}

void List::clear()
{
    if (ListView* list = view()) list->removeAllItems();
}

void List::closeGaps()
{
    if (ListView* list = view())
        UIManager::singleton().whenAtRest(*list, [list] {
            for (Widget* row : std::vector(list->getItems()))
                if (!row->isVisible()) row->removeFromParent();
        });
}

List::Hidden List::hidden() const
{
    ListView* list = view();
    if (!list || list->getItems().empty()) return {};
    list->forceLayout();
    const Vec2 offset = list->getOffset(), least = list->getMinOffset(), most = list->getMaxOffset();
    return isHorizontal(*list) ? Hidden{most.x - offset.x, offset.x - least.x}
                               : Hidden{offset.y - least.y, most.y - offset.y};
}

void List::scrollBy(float cells) // towards the later ones
{
    ListView* list = view();
    if (!size()) return;
    const Hidden left = hidden();
    const Size cell = list->getItems()[0]->getContentSize();
    const bool horizontal = isHorizontal(*list);
    const float way = std::clamp(cells * (horizontal ? cell.w : cell.h), -left.before, left.after);
    list->setOffset(list->getOffset() + (horizontal ? Vec2{-way, 0} : Vec2{0, way}));
}

/*
 * Empties, folds and scrolls the ListView that view() gives, for horizontal and vertical lists
 * alike. scrollBy takes its limits from hidden(), which measures how much content lies out of view
 * on either side. closeGaps works on rows that were made invisible beforehand.
 */
#include "UI/Foundation/Lists/List.h"

#include "Engine/Scene/Actions.h"
#include "UI/Foundation/UIManager.h"

static bool isHorizontal(const ListView& list)
{
    return list.getDirection() == ScrollDirection::Horizontal;
}

void List::clear()
{
    if (ListView* list = view()) list->removeAllItems();
}

static void foldAway(Node& row, bool isHorizontal) // what follows glides: it would jump under his eyes
{
    constexpr float kFoldSec = 0.3f;
    // The full size is taken before the action starts, so every step shrinks from it and not from
    // the last step: a row 200 high has 150 left at a share of 0.25.
    const auto fold = [=, whole = row.getContentSize()](Node& node, float share) {
        const float left = 1 - share;
        node.setContentSize(isHorizontal ? Size{whole.w * left, whole.h} : Size{whole.w, whole.h * left});
    };
    row.runAction(act::sequence(act::custom(kFoldSec, fold), act::removeSelf()));
}

void List::closeGaps()
{
    if (ListView* list = view())
        UIManager::singleton().whenAtRest(*list, [list] {
            for (Widget* row : std::vector(list->getItems()))
                if (!row->isVisible()) foldAway(*row, isHorizontal(*list));
        });
}

List::Hidden List::hidden() const
{
    ListView* list = view();
    if (!list || list->getItems().empty()) return {};
    list->forceLayout();
    const Vec2 offset = list->getOffset(), least = list->getMinOffset(), most = list->getMaxOffset();
    // The two directions count opposite ways. A horizontal list with offsets from -500 to 0 that
    // stands at -200 has 200 hidden before and 300 after.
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
    // In that example, two cells of 200 ask for 400 but get 300, which ends exactly at -500. The
    // first row stands for the size of them all.
    const float way = std::clamp(cells * (horizontal ? cell.w : cell.h), -left.before, left.after);
    list->setOffset(list->getOffset() + (horizontal ? Vec2{-way, 0} : Vec2{0, way}));
}

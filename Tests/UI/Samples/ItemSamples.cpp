/*
 * Registers samples of item cells, panels, equipment cells, the item view and the reward effects.
 * fillBag supplies what the cells ask for: answers about souls, pieces and heroes through
 * replaceable functions, and a few items in the bag. Helpers that take a holder build loose
 * widgets and set them out with place(), while the others open a dialog and return it.
 */
#include "Logic/Bag/ItemManager.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Foundation/Items/CItemViewUI.h"
#include "UI/Foundation/Items/EquipmentCellUI.h"
#include "UI/Foundation/Items/ItemSelectedUI.h"
#include "UI/Foundation/Rewards/NewRewardEffect.h"
#include "UI/Foundation/Rewards/RewardEffect.h"

namespace {

// Sets the answer functions before any cell is made. They answer for every id, so a sample can use
// ids that nothing else has set up.
void fillBag()
{
    ItemAnswers& answers = ItemAnswers::singleton();
    // The id serves as the level too, so souls 1, 2 and 3 look different in the panel, and only
    // soul 1 is in use.
    answers.findSoul = [](int soul) {
        return std::optional(
            ItemAnswers::SSoul{.itemId = 10801, .level = soul, .exp = 60, .isUsed = soul == 1});
    };
    answers.findPiece = [](int) {
        return std::optional(ItemAnswers::SPiece{.kind = 201, .gems = {10601, 10601, 0, 0}, .isWorn = true});
    };
    answers.findHero = [](int id) {
        return std::optional(ItemAnswers::SHero{.id = id, .power = 4, .isOwned = true, .name = "Hobb"});
    };
    // One item has a seven-digit count, to see how a long number fits; the others have 5, which
    // the needed counts in showCells build on.
    for (int id : {10001, 10009, 10201, 10303, 10403, 10412, 10601, 10904})
        ItemManager::singleton().insertAnItem(id, id == 10001 ? 1234567 : 5);
}

// Moves the given corner to the anchor, since setPosition places the anchor: a 100 by 100 cell
// anchored in its middle and meant for {-70, 0} is set to {-20, 50}.
void place(Node& holder, Ref<Node> cell, Vec2 at) // its lower left corner
{
    // An empty Ref is passed over, so callers may hand on a failed creation.
    if (!cell) return;
    const Size size = cell->getContentSize();
    const Vec2 anchor = cell->getAnchorPoint();
    cell->setPosition(at + Vec2{size.w * anchor.x, size.h * anchor.y});
    holder.addChild(std::move(cell));
}

void showCells(Node& holder)
{
    fillBag();
    // count lives inside the lambda, which is why it is mutable. It goes up only for a cell that
    // was made, so a failed one leaves no gap.
    auto add = [&holder, count = 0](int item) mutable {
        auto cell = ItemCellUI::createItemCell();
        if (!cell) return cell;
        cell->setClickEnabled(true);
        cell->setItemID(item);
        // Four cells to a row, 180 apart: the sixth has count 5 and lands at x = 180 - 350 = -170,
        // y = -180.
        place(holder, cell, {float(count % 4) * 180 - 350, float(count / 4) * -180});
        ++count;
        return cell;
    };
    for (int item : {10001, 10009, 10201, 10303, 10412})
        add(item);
    // The bag holds 5 of this item, so needing 3 shows enough and needing 12 in the next cell
    // shows too few.
    if (const auto cell = add(10601)) cell->setSelected(true), cell->setNeededCount(3);
    if (const auto cell = add(10601)) cell->setNeededCount(12);
    if (const auto cell = add(10904)) cell->setItemGray(true);
    if (const auto cell = add(10102)) cell->setItemCount("1 h", nullptr);
}

// Shows a row of cells with the panel of the chosen one beneath it. selected is an index into ids
// and must be below its size.
void showPanel(Node& holder, ItemPanelType type, std::vector<int> ids, int selected)
{
    fillBag();
    const auto row = PropItem::createCell(type);
    const auto panel = ItemSelectedUI::createSelectedUI(type);
    if (!row || !panel) return;
    row->setCellIndex(0);
    row->setItemIndex(ids, ids[selected]);
    panel->setItemID(ids[selected], selected);
    place(holder, row, {-384, 0});
    // Lowered by its own height, so the top of the panel meets the bottom of the row at y = 0.
    place(holder, panel, {-384, -panel->getContentSize().h});
}

void showEquipment(Node& holder)
{
    fillBag();
    // One line of three cells for each of the styles 0 and 1, the second 180 lower.
    for (int i = 0; i < 2; ++i) {
        const auto style = EquipmentCellUI::ECellStyle(i);
        const float y = float(i) * -180;
        const auto kind = EquipmentCellUI::createItemCell(style),
                   own = EquipmentCellUI::createItemCell(style),
                   awakened = EquipmentCellUI::createItemCell(style);
        if (!kind || !own || !awakened) return;
        kind->setEquipmentType(101);
        own->setEquipmentID(1);
        own->setSelected(true);
        awakened->setEquipmentType(121);
        place(holder, kind, {-260, y});
        place(holder, own, {-70, y});
        place(holder, awakened, {120, y});
    }
}

const Rewards kManyRewards{
    {.type = RewardInfo::Attribute, .id = 3, .count = 10000},
    {.type = RewardInfo::Item, .id = 10009, .count = 3},
    {.type = RewardInfo::Soldier, .id = 1002, .count = 150},
    {.type = RewardInfo::Equipment, .id = 101, .count = 1}};

// Adds items 10001 to 10008 to a copy of the four rewards, twelve in all. The counts run from 2 to
// 9, and only the last is highlighted.
Rewards manyRewards()
{
    Rewards all = kManyRewards;
    for (int id = 10001; id < 10009; ++id)
        all.push_back({.type = RewardInfo::Item, .id = id, .count = id - 9999, .isHighlighted = id == 10008});
    return all;
}

Node* viewItem(int id)
{
    fillBag();
    return showUniqueDialog<CItemViewUI>({id});
}

} // namespace

// The flying rewards ignore the holder, because the effect is a singleton that is called directly.
static const Samples s_items({
    widgetSample("item cells", showCells),
    widgetSample(
        "item panel",
        [](Node& holder) {
            showPanel(holder, ItemPanelType::Bag, {10001, 10009, 10201, 10303}, 1);
        }),
    widgetSample(
        "soul panel",
        [](Node& holder) {
            showPanel(holder, ItemPanelType::SoulChange, {1, 2, 3}, 1);
        }),
    widgetSample("equipment cells", showEquipment),
    {"item view", [] { return viewItem(10009); }},
    {"item view hero", [] { return viewItem(10403); }},
    {"rewards", [] { return showUniqueDialog<NewRewardEffect>(kManyRewards); }},
    {"rewards many", [] { return showUniqueDialog<NewRewardEffect>(manyRewards()); }},
    widgetSample("rewards fly", [](Node&) { RewardEffect::singleton().showReward(kManyRewards); }),
});

#include "UI/Foundation/Rewards/RewardItems.h"

#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Items/EquipmentCellUI.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/Rewards/TaskTipAttributeCell.h"

static Ref<Widget> makePiece(const RewardInfo& reward)
{
    const auto cell = EquipmentCellUI::createItemCell();
    if (!cell) return {};
    reward.type == RewardInfo::Equipment ? cell->setEquipmentType(reward.id)
                                         : cell->setEquipmentID(reward.id);
    return cell;
}

TextInfo countOfReward(int64_t count)
{
    return {.text = FormateNumber(count), .fontSize = 27, .outlineSize = 0.1f};
}

static TextInfo cornerOf(const RewardInfo& reward)
{
    TextInfo corner = countOfReward(reward.count);
    if (reward.text.empty()) return corner;
    corner.text = reward.text;
    corner.color = {139, 224, 139, 255}, corner.hasColor = true; // it is more than usual
    return corner;
}

Ref<Widget> makeRewardItem(const RewardInfo& reward)
{
    if (reward.type == RewardInfo::Equipment || reward.type == RewardInfo::OwnedPiece)
        return makePiece(reward);
    if (reward.type == RewardInfo::Attribute) {
        const auto cell = makeCell<TaskTipAttributeCell>();
        if (!cell) return {};
        cell->setRewardInfo(reward.id, reward.count);
        cell->ui.text("m_pTextItemmun", cornerOf(reward));
        return cell;
    }
    const auto cell = ItemCellUI::createItemCell();
    if (!cell) return {};
    cell->setItemID(reward.id);
    cell->hideItemCount();
    if (reward.count > 0) cell->setItemCount(cornerOf(reward));
    if (!cell->isIconVisible()) cell->setIconImg(lookOf(reward).icon); // soldiers need not be items
    cell->setClickEnabled(true);
    return cell;
}

namespace {
struct Shown final : Object { // by a picture
    explicit Shown(RewardInfo r) : reward(std::move(r)) {}
    const RewardInfo reward;
};
} // namespace

static bool shows(const Ref<Node>& cell, const RewardInfo& reward)
{
    const auto* shown = dynamic_cast<const Shown*>(cell->getUserObject());
    if (!shown || reward.type == RewardInfo::OwnedPiece) return false; // a piece may have been forged on
    const RewardInfo& before = shown->reward;
    return before.type == reward.type && before.id == reward.id && before.count == reward.count &&
        before.text == reward.text;
}

// In place of what the node held, unless it shows them already.
static void hold(Node& holder, const Rewards& rewards)
{
    if (std::ranges::equal(holder.getChildren(), rewards, shows)) return;
    holder.removeAllChildren();
    for (const RewardInfo& reward : rewards)
        if (const auto cell = makeRewardItem(reward)) {
            cell->setUserObject(make<Shown>(reward));
            cell->setAnchorPoint({0.5f, 0.5f});
            holder.addChild(cell);
        }
}

static void place(Node& cell, Vec2 corner, float side)
{
    cell.setScale(side / std::max(1.f, cell.getContentSize().w));
    cell.setPosition(corner + Vec2{side / 2, side / 2});
}

static int countRows(int count, int perLine)
{
    return (count + perLine - 1) / perLine;
}

static SRewardLines fitted(const SRewardLines& wanted, int count, Size room)
{
    const float step = wanted.side + wanted.gap;
    const bool isMark = room.h < wanted.side; // the node only says where they begin
    if (wanted.grows || isMark || countRows(count, wanted.perLine) * step <= room.h + wanted.gap)
        return wanted;
    SRewardLines largest = wanted;
    largest.side = 0;
    for (int perLine = wanted.perLine; perLine <= count; ++perLine) {
        const float width = (room.w + wanted.gap) / float(perLine),
                    height = (room.h + wanted.gap) / float(countRows(count, perLine)),
                    side = std::min({step, width, height}) - wanted.gap;
        if (side > largest.side) largest.side = side, largest.perLine = perLine;
    }
    return largest.side > 0 ? largest : wanted;
}

float showRewards(Node* holder, const Rewards& rewards, const SRewardLines& wanted)
{
    if (!holder) return 0;
    hold(*holder, rewards);
    const auto& cells = holder->getChildren();
    const Size room = holder->getContentSize();
    const int count = int(cells.size());
    const SRewardLines lines = fitted(wanted, count, room);
    const int rows = countRows(count, lines.perLine);
    const float step = lines.side + lines.gap, height = std::max(0.f, rows * step - lines.gap);
    const float top = std::max(height, room.h);
    for (int i = 0; i < count; ++i) {
        const int row = i / lines.perLine, inRow = std::min(lines.perLine, count - row * lines.perLine);
        const float free = room.w - (inRow * step - lines.gap);
        const float left = i % lines.perLine * step + (lines.centred ? free / 2 : 0);
        place(*cells[size_t(i)], {left, top - row * step - lines.side}, lines.side);
    }
    return height;
}

void showInSlots(Controls& ui, const char* slots, int count, const Rewards& rewards, int first)
{
    for (int i = 0; i < count; ++i) {
        Node* slot = ui.find(Name<>(numbered(slots, first + i)));
        if (!slot) continue;
        slot->setVisible(size_t(i) < rewards.size());
        hold(*slot, slot->isVisible() ? Rewards{rewards[size_t(i)]} : Rewards());
        for (const auto& cell : slot->getChildren())
            place(*cell, {}, slot->getContentSize().w);
    }
}

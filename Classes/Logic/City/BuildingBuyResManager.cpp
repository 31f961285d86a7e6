#include "Logic/City/BuildingBuyResManager.h"

#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"

static constexpr int kResourceInBox = 1, kMostInMessage = 9999;

void BuildingBuyResManager::pay(
    Purpose purpose, const std::vector<NumberValue>& costs,
    std::function<void(std::optional<std::vector<NumberValue>> boxes)> paid)
{
    const auto suffices = [](const NumberValue& cost) {
        return GetMainPlayer()->getResValue(cost.id) >= cost.value;
    };
    if (std::ranges::all_of(costs, suffices)) return paid({});
    showBuyDialog(purpose, costs, [this, paid = std::move(paid)] { paid(trySetMsgToUseItemData()); });
}

void BuildingBuyResManager::showBuyDialog(
    int purpose, const std::vector<NumberValue>& costs, const Action& paid)
{
    m_state = {};
    for (int i = 0; i < 4; ++i) {
        Resource& resource = m_state.resources[size_t(i)];
        resource.attribute = kAttrFood + i;
        int64_t needed = 0;
        for (const auto& [id, amount] : costs)
            if (id == resource.attribute) needed += amount;
        resource.missing = std::max<int64_t>(0, needed - GetMainPlayer()->getResValue(resource.attribute));
        choose(resource);
    }
    (m_state.items.empty() ? goldAsked : itemsOffered)(purpose, paid);
}

// The largest boxes first, as long as none of them is wasted; the smallest of those left over covers the rest.
void BuildingBuyResManager::choose(Resource& resource)
{
    if (!resource.missing) return;
    std::vector<UsingItemInfo> boxes; // with as many as he has
    for (const ClientItem* item : ItemManager::singleton().getHaveCountItem()) {
        const auto* box =
            item->config->Type == kItemBox ? BoxConfig::singleton().getBoxInfoByID(item->id) : nullptr;
        if (!box) continue;
        for (const BoxFixedItem& content : box->Fixed)
            if (content.type == kResourceInBox && content.id == resource.attribute && content.count > 0)
                boxes.push_back({item->id, item->count, content.count});
    }
    std::ranges::stable_sort(boxes, std::greater(), &UsingItemInfo::amount);
    const UsingItemInfo* tooLarge = nullptr;
    const auto use = [&](const UsingItemInfo& box, int64_t count) {
        m_state.items.push_back({box.id, int(count), box.amount});
        resource.covered += count * box.amount;
        resource.missing = std::max<int64_t>(0, resource.missing - count * box.amount);
    };
    for (const UsingItemInfo& box : boxes) {
        if (!resource.missing) break;
        if (resource.missing < box.amount)
            tooLarge = &box;
        else
            use(box, std::min<int64_t>(box.count, (resource.missing + box.amount - 1) / box.amount));
    }
    if (resource.missing && tooLarge) use(*tooLarge, 1);
}

int64_t BuildingBuyResManager::getPay() const
{
    std::vector<NumberValue> missing;
    for (const Resource& resource : m_state.resources)
        if (resource.missing > 0) missing.push_back({resource.attribute, int(resource.missing)});
    return GetMainPlayer()->getResourceAndTimeCost2(missing);
}

std::vector<NumberValue> BuildingBuyResManager::trySetMsgToUseItemData() const
{
    std::vector<NumberValue> items;
    for (const UsingItemInfo& item : m_state.items)
        for (int left = item.count; left > 0; left -= kMostInMessage)
            items.push_back({item.id, std::min(left, kMostInMessage)});
    return items;
}

/*
 * Checks whether the player can pay a list of costs and, if not, works out which boxes of the bag
 * cover the gap and how much gold the remainder takes. pay leads through the whole path;
 * showBuyDialog starts a fresh m_state, has lookAgain fill it and emits one of two signals. The
 * getters then read the result from m_state, and lookAgain can refresh it. There is one state, so
 * a new dialog replaces the one before.
 */
#include "Logic/City/BuildingBuyResManager.h"

#include "Config/Item.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"
#include "Net/Taps.h"

static constexpr int kResourceInBox = 1, kMostInMessage = 9999;

void BuildingBuyResManager::pay(
    Purpose purpose, const std::vector<NumberValue>& costs,
    std::function<void(std::optional<std::vector<NumberValue>> boxes)> paid)
{
    const auto suffices = [](const NumberValue& cost) {
        return GetMainPlayer()->getResValue(cost.id) >= cost.value;
    };
    // An empty optional tells the caller that nothing had to be made up; a vector, even an empty
    // one, comes from the dialog.
    if (std::ranges::all_of(costs, suffices)) return paid({});
    if (costs == m_state.costs && Taps::singleton().isAwaited(m_state.paidBy))
        return; // a second tap for what is under way: he would be offered more of his boxes for it
    showBuyDialog(purpose, costs, [this, paid = std::move(paid)] {
        // The function has to send its request first, so that last() then names that tap; the
        // check for a repeat above relies on it.
        paid(trySetMsgToUseItemData());
        m_state.paidBy = Taps::singleton().last();
    });
}

void BuildingBuyResManager::showBuyDialog(
    int purpose, const std::vector<NumberValue>& costs, const Action& paid)
{
    m_state = {.costs = costs};
    lookAgain();
    // Decided once per dialog: if the first look finds no useful box, later calls of lookAgain
    // choose none either and leave the whole gap to gold.
    m_state.usesItems = !m_state.items.empty();
    (m_state.usesItems ? itemsOffered : goldAsked)(purpose, paid);
}

bool BuildingBuyResManager::lookAgain()
{
    const auto resources = std::exchange(m_state.resources, {});
    const auto items = std::exchange(m_state.items, {});
    for (int i = 0; i < 4; ++i) {
        Resource& resource = m_state.resources[size_t(i)];
        resource.attribute = kAttrFood + i;
        int64_t needed = 0;
        for (const auto& [id, amount] : m_state.costs)
            if (id == resource.attribute) needed += amount;
        resource.missing = std::max<int64_t>(0, needed - GetMainPlayer()->getResValue(resource.attribute));
        if (m_state.usesItems) choose(resource);
    }
    // A second pass, because a box chosen for a later resource may also hold an earlier one; the
    // covered amounts are final only after the last choice.
    for (Resource& resource : m_state.resources) {
        if (!resource.missing) continue;
        resource.covered = amountInItems(resource.attribute);
        resource.missing = std::max<int64_t>(0, resource.missing - resource.covered);
    }
    return resources != m_state.resources || items != m_state.items;
}

bool BuildingBuyResManager::isAllThere() const
{
    // Missing is 0 also when boxes cover the gap, so only the empty list of items shows that the
    // stock alone is enough.
    return m_state.items.empty() &&
        std::ranges::all_of(m_state.resources, [](const Resource& resource) { return !resource.missing; });
}

static int64_t amountIn(int box, int attribute) // a box may hold several resources
{
    int64_t amount = 0;
    if (const auto* row = BoxConfig::singleton().getBoxInfoByID(box))
        for (const BoxFixedItem& content : row->Fixed)
            if (content.type == kResourceInBox && content.id == attribute) amount += content.count;
    return amount;
}

int64_t BuildingBuyResManager::amountInItems(int attribute) const
{
    int64_t amount = 0;
    for (const auto& [box, count] : m_state.items)
        amount += count * amountIn(box, attribute);
    return amount;
}

// The largest boxes first, as long as none of them is wasted; the smallest of those left over covers the rest.
void BuildingBuyResManager::choose(const Resource& resource)
{
    struct Box {
        int id = 0;
        int64_t left = 0, amount = 0;
    };
    // Boxes already chosen for an earlier resource may hold this one too, and what they bring is
    // taken off first.
    int64_t missing = resource.missing - amountInItems(resource.attribute);
    std::vector<Box> boxes;
    for (const ClientItem* item : ItemManager::singleton().getHaveCountItem()) {
        const int64_t amount = item->config->Type == kItemBox ? amountIn(item->id, resource.attribute) : 0;
        const auto chosen = std::ranges::find(m_state.items, item->id, &NumberValue::id);
        const int64_t left = item->count - (chosen == m_state.items.end() ? 0 : chosen->value);
        if (amount > 0 && left > 0) boxes.push_back({item->id, left, amount});
    }
    std::ranges::stable_sort(boxes, std::greater(), &Box::amount);
    const Box* tooLarge = nullptr;
    const auto use = [&](const Box& box, int64_t count) {
        auto chosen = std::ranges::find(m_state.items, box.id, &NumberValue::id);
        if (chosen == m_state.items.end()) chosen = m_state.items.insert(chosen, {box.id, 0});
        chosen->value += int(count);
        missing -= count * box.amount;
    };
    for (const Box& box : boxes) {
        if (missing <= 0) break;
        if (missing < box.amount)
            tooLarge = &box;
        else
            use(box, std::min(box.left, (missing + box.amount - 1) / box.amount));
    }
    // The sizes fall, so the last box noted as too large is the smallest of them: with 200 missing
    // and boxes of 1000 and 500, one of 500 is used.
    if (missing > 0 && tooLarge) use(*tooLarge, 1);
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
    // A count above 9999 is split over several entries with the same id: 25000 becomes 9999, 9999
    // and 5002.
    for (const auto& [id, count] : m_state.items)
        for (int left = count; left > 0; left -= kMostInMessage)
            items.push_back({id, std::min(left, kMostInMessage)});
    return items;
}

MADE_HERE(BuildingBuyResManager);

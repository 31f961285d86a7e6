#include "UI/Map/Placement/PlaceUseItem.h"

#include "Config/Xml/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "UI/Foundation/Items/ItemSelectedUI.h"

#include <algorithm>

std::vector<int> PlaceUseItem::getItems()
{
    const auto count = [](int item) { return ItemManager::singleton().getItemCount(item); };
    std::vector<int> items;
    for (const auto* row : PlacementXml::singleton().getDataArr())
        if (count(row->Item) > 0) items.push_back(row->Item);
    std::ranges::stable_sort(items, {}, count);
    return items;
}

void PlaceUseItem::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextinfo");
    listen(ItemManager::singleton().itemsChanged, [this](auto&, auto&) { updateItems(); });
    m_items.showDetail([this](const int& item) {
        auto detail = ItemSelectedUI::createSelectedUI(ItemPanelType::Placement);
        if (detail) {
            detail->setPanelType([this] { putUp(); });
            detail->setItemID(item, m_items.column());
        }
        return Ref<Widget>(detail);
    });
}

void PlaceUseItem::initData(const Vec2&)
{
    m_items.fill({}, {});
    updateItems();
}

void PlaceUseItem::updateItems()
{
    m_items.fill(getItems(), [](int item) { return item; });
}

void PlaceUseItem::putUp()
{
    constexpr int kPutUp = 30; // a march
    const int* item = m_items.chosenItem();
    const auto rows = PlacementXml::singleton().getDataArr();
    const auto row = std::ranges::find_if(rows, [&](auto* each) { return item && each->Item == *item; });
    if (row == rows.end() || !HeroQueueDataManager::singleton().canExpedition()) return;
    KingdomMap::singleton().doMarch(kPutUp, data, (*row)->ID, {});
    closeUI();
}

#include "UI/Wife/WifeSendGiftUI.h"

#include "Config/Item.h"
#include "Config/Xml/Wife.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/Lists/ShowWhole.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/WhileThere.h"

void WifeSendGiftUI::bindController()
{
    ui.localise("m_pTextinfo", "m_pBtnItemcheck", "m_pTextTipNo");
    ui.click("m_pBtnItemcheck", [this] { give(); });
    constexpr float kAtOnce = 3;
    ui.click("m_pBtnLeft", [this] { m_items.scrollBy(-kAtOnce); });
    ui.click("m_pBtnRight", [this] { m_items.scrollBy(kAtOnce); });
    if (ListView* items = m_items.view())
        items->setScrollFunction([this](ScrollView&, ScrollEvent) { updateScrollBtn(); });
    auto& wives = WifeDataManager::singleton();
    listen(wives.wifeChanged, [this](int wife) { // she has it
        if (wife != data || !m_given.id) return;
        const bool isSame = NumberValue{m_item, int(m_count.amount())} == std::exchange(m_given, {});
        if (isSame && isUntouched()) closeUI(); // else he chooses the next one
    });
    listen(ItemManager::singleton().itemsChanged, [this](auto&, auto&) { refresh(); });
}

void WifeSendGiftUI::initData(const int&)
{
    const auto& wives = WifeDataManager::singleton().getWives();
    if (!data && !wives.empty()) data = wives.begin()->first; // opened by its name
    m_item = 0;
    if (const auto* row = WifeXml::singleton().getHeadByKey(data)) {
        ui.text("m_pTextName", "family_name", tr(row->Name));
        ui.image("m_pImageIcon", row->Head_Icon);
    }
    refresh();
}

void WifeSendGiftUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    const ListView* list = m_items.view();
    const bool isNumber = name.find_first_not_of("0123456789") == std::string::npos;
    if (!list || !isNumber) return IUniqueDialog::getWidgetAsync(name, found);
    const auto items = list->getItems();
    found(items.empty() ? nullptr : items[0]); // any gift will do
}

void WifeSendGiftUI::refresh()
{
    const auto& bag = ItemManager::singleton();
    const auto* row = WifeXml::singleton().getHeadByKey(data);
    int best = 0, value = -1;
    m_items.clear();
    for (const auto& gift : row ? row->Item : decltype(row->Item)()) {
        const auto* item = bag.getItemByID(gift.id);
        if (!item || item->count <= 0) continue;
        if (item->config->Value >= value) best = gift.id, value = item->config->Value;
        if (auto* cell = m_items.add<ItemCellUI>(ItemCount{gift.id, item->count}))
            cell->setClickedFun([this](int id, int) { choose(id); });
    }
    ui.show("m_pTextTipNo", !best);
    choose(m_item ? m_item : best); // what he chose may be gone: then he chooses anew
    if (ListView* list = m_items.view())
        for (const Widget* cell : list->getItems())
            if (const auto* shown = dynamic_cast<const ItemCellUI*>(cell);
                shown && shown->getItemID() == m_item)
                showWhole(*list, *shown);
    updateScrollBtn();
}

void WifeSendGiftUI::updateScrollBtn() // they lead to what can't be seen
{
    constexpr float kSeen = 20; // less is nothing
    const List::Hidden hidden = m_items.hidden();
    ui.show("m_pBtnLeft", hidden.before > kSeen);
    ui.show("m_pBtnRight", hidden.after > kSeen);
}

void WifeSendGiftUI::choose(int item)
{
    const auto* known = ItemManager::singleton().getItemByID(item);
    const bool isThere = known && known->count > 0;
    ui.show("Panel_1", isThere);
    if (!isThere) return;
    m_count.setRange(1, known->count);
    if (std::exchange(m_item, item) != item) m_count.set(1);
    ui.text("m_pText_1", "family_plain", tr(known->config->NameID));
    ui.text("m_pTextDes", known->config->DepictID);
    ui.text("m_pTextItemcount", own, known->count);
    if (ListView* list = m_items.view())
        for (Widget* cell : list->getItems())
            if (auto* shown = dynamic_cast<ItemCellUI*>(cell)) shown->setSelected(shown->getItemID() == item);
}

void WifeSendGiftUI::give()
{
    const auto* item = ItemManager::singleton().getItemByID(m_item);
    if (!item) return;
    const int64_t withoutLast = (m_count.amount() - 1) * item->config->Value;
    if (withoutLast < WifeDataManager::singleton().getUsefulFavour(data)) return send();
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "family_gift_wasted",
         .stands = whileOpen<WifeSendGiftUI>(),
         .buttonText = "item_pop_btn_01"},
        [] { _getDialog()->send(); });
}

void WifeSendGiftUI::send()
{
    if (!m_item) return;
    m_given = {m_item, int(m_count.amount())};
    WifeDataManager::singleton().requestSendGift(data, m_item, int(m_count.amount()));
}

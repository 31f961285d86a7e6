#include "UI/Chat/ChatPopMenuUI.h"

#include "Base/SSTimer.h"

void ChatMenuCell::show(const ChatMenuItem& item)
{
    ui.image("m_pImgCellPanel", item.icon);
    const int64_t left = item.enabledSec - SSTimer::getServerTime();
    ui.allow("m_pButtonTemplate", left <= 0);
    const auto enable = [this, label = item.label] {
        ui.text("m_pCellTextItem", label.get());
        ui.allow("m_pButtonTemplate", true);
    };
    if (left > 0)
        ui.countdown("m_pCellTextItem", item.waitingText, left, enable);
    else
        ui.text("m_pCellTextItem", item.label.get());
    ui.click("m_pButtonTemplate", [action = item.action] { // the menu may be another one then
        if (auto* menu = ChatPopMenuUI::_getDialog()) menu->closeUI();
        action();
    });
}

void ChatPopMenuUI::initControls()
{
    if (const auto* panel = ui.find(Name<Widget>("Panel_bg"))) m_panelSize = panel->getContentSize();
    if (const auto* list = m_items.view()) m_listSize = list->getContentSize();
}

void ChatPopMenuUI::initData(const ChatMenuInfo& menu)
{
    ui.plain("m_pTextTitle", menu.title);
    ui.showLong("m_pTextTitle");
    m_items.fill<ChatMenuCell>(menu.items);
    auto* panel = ui.find(Name<Widget>("Panel_bg"));
    ListView* list = m_items.view();
    if (!panel || !list) return;
    list->forceLayout();
    const float height = list->getInner().getContentSize().h;
    const float most = getContentSize().h - 150;
    panel->setContentSize({m_panelSize.w, std::min(most, m_panelSize.h + height - m_listSize.h)});
    panel->layOutChildren();
}

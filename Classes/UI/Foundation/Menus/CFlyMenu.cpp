#include "UI/Foundation/Menus/CFlyMenu.h"

static constexpr Name<Widget> kMenuPanel{"m_pContPanel"}, kRow{"m_pItemTmpl_1"}, kSeparator{"m_pItemTmpl_2"};

namespace {
struct FlyMenuRow final : CellTemplate {
    void show(const FlyMenuItem& item)
    {
        ui.text("m_pNameLab", item.name.get());
        if (!item.icon.empty()) ui.image("m_pIconImg", item.icon);
        ui.show("m_pIconImg", !item.icon.empty());
        setClickFunction([action = item.action](Widget&) {
            const Ref<CFlyMenu> menu(CFlyMenu::_getDialog());
            if (action) action();
            if (menu) menu->closeUI();
        });
    }
};
struct FlyMenuSeparator final : IBaseUIComponent {};
} // namespace

void CFlyMenu::showUI(const FlyMenuInfo& menu)
{
    if (CFlyMenu* open = _getDialog()) open->closeUI();
    showUniqueDialog<CFlyMenu>(menu);
}

void CFlyMenu::bindController()
{
    if (const Widget* panel = ui.find(kMenuPanel)) m_panelSize = panel->getContentSize();
    if (const ListView* list = m_rows.view()) m_listSize = list->getContentSize();
    ui.hide(kRow, kSeparator);
}

void CFlyMenu::initData(const FlyMenuInfo& menu)
{
    ui.plain("m_pTitleLab", menu.title);
    ListView* list = m_rows.view();
    if (!list) return;
    m_rows.clear();
    float height = 0;
    const auto append = [&](const Ref<IBaseUIComponent>& cell) {
        if (!cell) return;
        height += cell->getContentSize().h;
        list->addItem(cell);
    };
    for (const FlyMenuItem& item : menu.items) {
        if (&item != &menu.items.front()) append(ui.copy<FlyMenuSeparator>(kSeparator));
        const auto row = ui.copy<FlyMenuRow>(kRow);
        if (row) row->show(item);
        append(row);
    }
    Widget* panel = ui.find(kMenuPanel);
    if (!panel) return;
    panel->setContentSize({m_panelSize.w, m_panelSize.h + std::max(0.f, height - m_listSize.h)});
    panel->layOutChildren();
}

#include "UI/Foundation/Items/PropItem.h"

int getPropCellItemMaxCount(ItemPanelType panel)
{
    return isSoulPanel(panel) ? 5 : 4;
}

PropItem::PropItem(ItemPanelType panel)
    : CellTemplate(isSoulPanel(panel) ? "ui/baglistback_5.csb" : "ui/baglistback.csb"),
      m_panel(panel)
{
}

void PropItem::bindController()
{
    for (int slot = 1; slot <= getPropCellItemMaxCount(m_panel); ++slot) {
        ItemCellUI* cell =
            ItemCellUI::createItemCell(ui.find(Name<>(numbered("m_pLayerBaglistback_%d", slot))));
        if (!cell) continue;
        cell->setRowIndex(int(m_cells.size()));
        cell->setClickedFun([this](int itemId, int place) {
            if (const auto clicked = m_clicked) clicked(m_row, itemId, place);
        });
        m_cells.push_back(cell);
    }
}

void PropItem::setItemIndex(const std::vector<int>& ids, int selectedId)
{
    for (size_t i = 0; i < m_cells.size(); ++i) {
        ItemCellUI& cell = *m_cells[i];
        const bool isUsed = i < ids.size();
        cell.setVisible(isUsed);
        cell.setItemID(isUsed ? ids[i] : -1, m_panel);
        cell.setSelected(isUsed && selectedId >= 1 && selectedId == ids[i]);
        // The souls to choose from begin with the one that the hero bears.
        if (isUsed && m_panel == ItemPanelType::SoulChange) cell.setSoulUsedTipVisible(i == 0 && m_row == 0);
    }
}

void PropItem::activeItemCellUsedAction(int slot, const std::function<void()>& function)
{
    if (size_t(slot) < m_cells.size()) m_cells[slot]->activeUsedAction(function);
}

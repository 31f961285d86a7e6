#pragma once
#include "UI/Foundation/Items/ItemCellUI.h"

int getPropCellItemMaxCount(ItemPanelType panel); // items in a row

// One row of a grid of items. The grid hears a tap with the row, the item and its place in the row.
class PropItem final : public CellTemplate {
public:
    explicit PropItem(ItemPanelType panel);
    static Ref<PropItem> createCell(ItemPanelType panel) { return makeCell<PropItem>(panel); }
    void bindController() override;
    void setCellIndex(int row) { m_row = row; }
    using Clicked = std::function<void(int row, int itemId, int slot)>;
    void bindItemClickedCallback(Clicked function) { m_clicked = std::move(function); }
    void setItemIndex(const std::vector<int>& ids, int selectedId);
    void activeItemCellUsedAction(int slot, const std::function<void()>& function);

private:
    const ItemPanelType m_panel;
    int m_row = -1;
    Clicked m_clicked;
    std::vector<ItemCellUI*> m_cells;
};

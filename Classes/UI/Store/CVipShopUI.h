#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// Goods that VIP levels unlock, so many of each in a week.
class CVipShopUI final : public UniqueDialog<CVipShopUI> {
public:
    CVipShopUI() : UniqueDialog({.layout = "ui/vip_shop.csb", .directClose = true, .bottomMargin = 0}) {}
    void bindController() override;

private:
    void refreshUI();
    List m_shelves{ui, "m_pListViewItem"};
};

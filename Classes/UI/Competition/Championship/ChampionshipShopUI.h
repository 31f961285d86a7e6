#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Store/CBuyResourceTypeCell.h"

// An item that gives experience, and what one of them leads to.
class ChampionshipShopCell final : public CBuyResourceTypeCell {
public:
    ChampionshipShopCell() : CBuyResourceTypeCell("ui/championship_buy_exp_cell.csb") {}
    void show(const ItemShopInfo& good);
};

class ChampionshipShopUI final : public UniqueDialog<ChampionshipShopUI> {
public:
    ChampionshipShopUI() : UniqueDialog({.layout = "ui/championship_buy_exp.csb", .fullScreen = false}) {}
    void bindController() override;

private:
    void updateList();
    List m_items{ui, "m_pListViewAll"};
};

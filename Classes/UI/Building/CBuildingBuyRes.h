#pragma once
#include "Logic/City/BuildingBuyResManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

struct SMissingWork { // what the resources are for, and what follows when they are paid
    int purpose = 0;
    BuildingBuyResManager::Action paid = {};
};

// Offers the missing resources of a work for gold.
class CBuildingBuyRes final : public UniqueDialog<CBuildingBuyRes, SMissingWork> {
public:
    CBuildingBuyRes() : UniqueDialog({.layout = "ui/building_buy_res.csb", .level = 21, .directClose = true})
    {
    }
    void bindController() override;
    void initData(const SMissingWork& work) override;

private:
    void update();
    void onClickBtnBuy();
};

// Up to six items in a row.
class BuildingUseResCell1 final : public CellTemplate {
public:
    BuildingUseResCell1() : CellTemplate("ui/building_use_res_cell1.csb") {}
    void show(const std::vector<NumberValue>& items);
};

class BuildingUseResCell2 final : public CellTemplate {
public:
    BuildingUseResCell2() : CellTemplate("ui/building_use_res_cell2.csb") {}
    void show(int resource, int64_t amount, bool isMissing);
};

// Shows which items of the bag give the missing resources, and what would still be missing.
class CBuildingUseRes final : public UniqueDialog<CBuildingUseRes, SMissingWork> {
public:
    CBuildingUseRes() : UniqueDialog({.layout = "ui/building_use_res.csb", .level = 20, .directClose = true})
    {
    }
    void bindController() override;
    void initData(const SMissingWork& work) override;

private:
    void update();
    void showItems();
    void showAmounts();
    void onClickBtnUse();
    List m_items{ui, "m_pListItem"}, m_covered{ui, "m_pListViewUseNum"}, m_missing{ui, "m_pListViewBuy"};
    bool m_isEnough = false;
    float m_missingHeight = 0; // of what the bag doesn't give
};

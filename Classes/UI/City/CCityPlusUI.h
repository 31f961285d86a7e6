#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

struct CityPlus;

// One bonus of the city: what it does, or how long it still runs. A tap leads to the items that switch it on.
class CCityPlusCell final : public CellTemplate {
public:
    CCityPlusCell() : CellTemplate("ui/city_construction_list_3.csb") {}
    void show(const CityPlus* bonus);
};

// All bonuses that the city has or could have.
class CCityPlusUI final : public UniqueDialog<CCityPlusUI> {
public:
    CCityPlusUI() : UniqueDialog({.layout = "ui/city_construction_1.csb", .directClose = true}) {}
    void bindController() override;

private:
    void initList();
    List m_bonuses{ui, "m_pListView"};
};

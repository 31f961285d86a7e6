#pragma once
#include "Engine/Widgets/PageView.h"
#include "UI/Building/BuildingOrder.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A kind of building, and how many there may be. A tap leads to its page, if the castle is high enough.
class ListNewBuildingCell final : public IBaseUIComponent {
public:
    ListNewBuildingCell() : IBaseUIComponent("ui/put_building_list.csb") {}
    void show(const BuildingPlot& plot);
};

// The kinds for a free plot, as a list.
class CCreateListNewBuildingUI final : public UniqueDialog<CCreateListNewBuildingUI, BuildingPlot> {
public:
    CCreateListNewBuildingUI() : UniqueDialog({.layout = "ui/put_building_1.csb"}) {}
    void bindController() override;
    void initData(const BuildingPlot& plot) override;

private:
    List m_kinds{ui, "m_pListView"};
};

class CNewBuildingCell final : public IBaseUIComponent {
public:
    CNewBuildingCell() : IBaseUIComponent("ui/put_up_building.csb") {}
    void show(int kind);
};

// The same, a page each.
class CCreateNewBuildingUI final : public UniqueDialog<CCreateNewBuildingUI, BuildingPlot> {
public:
    CCreateNewBuildingUI() : UniqueDialog({.layout = "ui/put_building.csb"}) {}
    void bindController() override;
    void initData(const BuildingPlot& plot) override;

private:
    void onPageMove();
    int chosen();
    PageView* pages() { return ui.find(Name<PageView>{"PageView_1"}); }
    std::vector<int> m_kinds;
};

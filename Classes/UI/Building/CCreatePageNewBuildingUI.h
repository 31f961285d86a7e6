#pragma once
#include "UI/Building/BuildingOrder.h"
#include "UI/Building/PageArrows.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// The picture of a kind of building, on a page of its own.
class PageNewBuildingCell final : public IBaseUIComponent {
public:
    PageNewBuildingCell() : IBaseUIComponent("ui/create_page_list.csb") {}
    void show(int kind);
    void setDistance(float pages); // from the middle of the carousel

private:
    float m_distance = 0;
};

// What may be built on a free plot: a carousel of pictures, and for the one in the middle what it needs. It opens with
// the plot, and with the kind that it begins with, if any.
class CCreatePageNewBuildingUI final : public UniqueDialog<CCreatePageNewBuildingUI, BuildingPlot> {
public:
    CCreatePageNewBuildingUI() : UniqueDialog({.layout = "ui/create_page_building.csb", .directClose = true})
    {
    }
    void bindController() override;
    void initData(const BuildingPlot& plot) override;
    static std::vector<int> sortBuildList(std::vector<int> kinds); // those that can be built come first

private:
    void showKind();
    void updateCellSizeAndOrder();
    PageView* pages() { return ui.find(Name<PageView>{"PageView_1"}); }
    BuildingPlot chosen(); // kind 0: there is none

    List m_needs{ui, "ListView_2"};
    PageArrows m_arrows{ui};
    std::vector<int> m_kinds;
};

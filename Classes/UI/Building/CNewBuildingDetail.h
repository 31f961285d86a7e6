#pragma once
#include "UI/Building/BuildingOrder.h"
#include "UI/Building/BuildingPicture.h"
#include "UI/Foundation/Growth/NeedRow.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// Something that the next level needs.
class BuildingCellWiget final : public NeedRow {
public:
    BuildingCellWiget()
        : NeedRow("ui/buildupdatelist.csb", {"Image_1", "m_pBtnBuildlist", "Text_1", "m_pTextBuildtime"})
    {
    }
};

// How long a level takes, and the two buttons that order it. What it needs is for the screen's list, what is missing first.
std::vector<SNeed> showOrder(Controls& ui, int kind, const LevelUpInfo& level);

// A building's first or next level: what it needs, what it brings, and two ways to get it.
class CNewBuildingDetail final : public UniqueDialog<CNewBuildingDetail, BuildingPlot> {
public:
    CNewBuildingDetail() : UniqueDialog({.layout = "ui/building.csb"}) {}
    void bindController() override;
    void initData(const BuildingPlot& plot) override;
    // "m_pBtnBuildonce" is the way to what is missing while the button is grey: a hand would lead him nowhere.
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;

private:
    void refreshDetailUI();
    void onClickConfirm();
    void onClickByGem();
    int getLevel() const;                      // 0: it is new
    const LevelUpInfo* getLevelUpInfo() const; // null: it can't rise

    size_t m_missing = 0; // the row of what must come first
    BuildingPicture m_picture{ui};
    List m_needs{ui, "m_pLayerBuildlist"}, m_gains{ui, "m_pListViewDescription"};
};

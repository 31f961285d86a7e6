#pragma once
#include "Config/Building.h"
#include "Logic/CUserManager.h"
#include "UI/Building/BuildingOrder.h"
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

// What a level needs, below what the list holds, how long it takes, and the two buttons that order it.
void showOrder(Controls& ui, List& list, int kind, const LevelUpInfo& level);

// A building's first or next level: what it needs, what it brings, and two ways to get it.
class CNewBuildingDetail final : public UniqueDialog<CNewBuildingDetail, BuildingPlot>, IUserListener {
public:
    CNewBuildingDetail() : UniqueDialog({.layout = "ui/building.csb"}) {}
    void bindController() override;
    void initData(const BuildingPlot& plot) override;

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int) override { refreshDetailUI(); }
    void refreshDetailUI();
    void onClickConfirm();
    void onClickByGem();
    int getLevel() const;                      // 0: it is new
    const LevelUpInfo* getLevelUpInfo() const; // null: it can't rise

    List m_needs{ui, "m_pLayerBuildlist"}, m_gains{ui, "m_pListViewDescription"};
};

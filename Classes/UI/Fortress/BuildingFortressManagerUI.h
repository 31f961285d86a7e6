#pragma once
#include "Logic/City/CMainCityBuilding.h"
#include "UI/Fortress/HoldCells.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/Tabs.h"

// A hold that the player has won.
class VillageCell final : public IBaseUIComponent {
public:
    VillageCell() : IBaseUIComponent("ui/building_fortress_village_icon.csb") {}
    void show(const CMainCityBuilding* hold);
};

// Something that happens at a hold, or how far its next level is.
struct HoldRow {
    enum Kind { Battle, Question, Level } kind = Level;
    int position = 0, event = 0;
};
class EventCell final : public IBaseUIComponent {
public:
    EventCell() : IBaseUIComponent("ui/building_fortress_village_event.csb") {}
    void bindController() override;
    void show(const HoldRow& row);

private:
    void showLevel(const CMainCityBuilding& hold);
    void showUpgrade(const CMainCityBuilding& hold);
    void showTip(const std::string& text); // the cell grows with it
    void onBtnDoClick();
    void onClickGoto() const;
    HoldRow m_row;
    DelayCallerPtr m_free; // from then on the rest of the upgrade costs nothing
};

// The holds outside the wall: what happens there and what waits to be collected; on the other page, their levels.
class BuildingFortressManagerUI final : public UniqueDialog<BuildingFortressManagerUI> {
public:
    BuildingFortressManagerUI()
        : UniqueDialog({.layout = "ui/building_fortress_manager.csb", .directClose = true})
    {
    }
    void bindController() override;
    void initControls() override { m_tabs.choose(0); }

private:
    void updateCurPanel();
    void updateManagerPanel();
    void updateUpgradePanel();
    Tabs m_tabs{
        ui,
        {{"m_pBtnManager", "m_pTextBtnManager", "m_pImgManagerClick", "panel_manager"},
         {"m_pBtnUpgrade", "m_pTextBtnUpgrade", "m_pImgUpgradeClick", "panel_upgrade"}},
        [this](int) { updateCurPanel(); }};
    List m_villages{ui, "m_pListViewVillage"}, m_events{ui, "m_pListViewEvent"},
        m_rewards{ui, "m_pListViewReward"}, m_levels{ui, "m_pListViewBuilding"};
};

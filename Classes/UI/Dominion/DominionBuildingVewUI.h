#pragma once
#include "Logic/Dominion/CDominionBuildingManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

#include <set>

// A line of what is known of the building.
class DominionBuildingViewTextCell final : public IBaseUIComponent {
public:
    DominionBuildingViewTextCell() : IBaseUIComponent("ui/dominion_building_view_cell_3_5.csb") {}
    void show(const std::pair<std::string, std::string>& line); // its name and its value
};

// A member whose army is there, or a place that is still free.
class DominionBuildingViewPlayerCell final : public IBaseUIComponent {
public:
    DominionBuildingViewPlayerCell() : IBaseUIComponent("ui/dominion_building_view_cell_4.csb") {}
    void show(const LeagueBuildQueueInfo& army, bool isOpen, bool canWithdraw);
    void showFree(const char* text, bool isFull = false);
};

// A building of a league on the map: how it stands, whose armies are there, what it holds. Members send theirs, or put
// resources into the storehouse; who may build may take it down.
class DominionBuildingVewUI final : public UniqueDialog<DominionBuildingVewUI, int64_t> { // the building
public:
    DominionBuildingVewUI()
        : UniqueDialog({.layout = "ui/dominion_building_view.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const int64_t& building) override;

private:
    using Detail = CDominionBuildingManager::Detail;
    using Line = std::pair<std::string, std::string>;
    bool isSelfBulding() const;              // the league has built it
    bool isHeld(const Detail& detail) const; // and has it, or has taken it from another
    int type() const;
    void requestRefreshData();
    bool showStandingTower(); // of the player's league: nobody stays there, and no detail is asked for
    void updatePageData();
    void showPage();
    void showLines();
    std::vector<Line> describe(const Detail& detail) const;
    void initArmyInfo(const Detail& detail);
    const char* tip() const;
    void addFreePlace(const Detail& detail);
    void onViewBtnClicked() const;
    void onDestoryBtnClicked() const;
    void onFreePlace() const;
    void withdraw(const LeagueBuildQueueInfo& army) const;
    SLeagueBuildSynInfoBase m_building;
    Detail m_detail;
    std::set<uint64_t> m_opened;        // players
    List m_rows{ui, "m_pArmyItemList"}; // lines, then armies
};

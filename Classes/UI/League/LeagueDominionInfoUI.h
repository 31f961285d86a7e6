#pragma once
#include "Config/Dominion.h"
#include "Logic/Dominion/LeagueDominionDataManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/Tabs.h"
#include "UI/Foundation/Lists/TallList.h"
#include "UI/Map/MapWays.h"

// One row: a dominion, or under an opened one a post that a member can hold there.
class LeagueDominionInfoCell final : public IBaseUIComponent {
public:
    void bindController() override;
    void initJobsInfo(const DominionInfoEx& dominion, bool isOpen);
    void initDefendInfo(const DominionInfoEx& dominion);
    void showBuilding(int territory, std::pair<int, int> tile, int heroes, int heroMax); // of the league
    std::function<void()> clicked;

private:
    void commonInit(const DominionInfoEx& dominion);
    MapPlace m_place;
};

// The dominions of the player's league: who holds their posts, and who defends them.
class LeagueDominionInfoUI final
    : public UniqueDialog<LeagueDominionInfoUI, int> { // whose posts are open; 0: none
public:
    LeagueDominionInfoUI();
    void bindController() override;
    void initData(const int& dominion) override;

private:
    enum Page { Posts, Defence };
    struct Row {
        DominionInfoEx dominion;
        const DominionPlace* place = nullptr; // null: the dominion itself
    };
    void refreshData();
    void show(LeagueDominionInfoCell& cell, const Row& row);
    void jumpToNearest() const;
    std::vector<Row> m_rows;
    uint32_t m_opened = 0;
    TallList<LeagueDominionInfoCell> m_list;
    Tabs m_tabs;
};

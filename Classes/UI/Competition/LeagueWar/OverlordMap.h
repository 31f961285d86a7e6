#pragma once
#include "Logic/Activity/Wars/LeagueWar.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Map/Province/ProvinceMap.h"

// A league on the battle map, with its points.
class OverlordMapLeagueRankCell final : public IBaseUIComponent {
public:
    OverlordMapLeagueRankCell() : IBaseUIComponent("ui/overlord_map_league_rank_cell.csb") {}
    void show(const SBattleMapActivityInfo& league, int row);
};

// All leagues of the battle, the best first.
class OverlordMapLeagueRank final : public UniqueDialog<OverlordMapLeagueRank> {
public:
    OverlordMapLeagueRank() : UniqueDialog({.layout = "ui/overlord_map_league_rank.csb", .fullScreen = false})
    {
    }
    void bindController() override;

private:
    List m_leagues{ui, "m_pListView"};
};

// The battle map of a war in one picture: its cities with their holders, the own castle and those of the league. In the
// leagues' wars the best of them stand below.
class OverlordMap final : public UniqueDialog<OverlordMap> {
public:
    OverlordMap() : UniqueDialog({.layout = "ui/overlord_map.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    void addCities();
    void addPeople();
    void showHolders();
    void showCentre(const std::string& force);
    void showLeagues();
    LandView m_land{*this};
    List m_leagues{ui, "m_pListRank"};
    std::map<int, Ref<ProvinceDominionCell>> m_cities;
};

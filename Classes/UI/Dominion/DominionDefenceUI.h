#pragma once
#include "UI/Dominion/GarrisonPanel.h"

// Who defends a dominion of the league.
class DominionDefenceUI final : public UniqueDialog<DominionDefenceUI, int> { // the dominion
public:
    DominionDefenceUI()
        : UniqueDialog({.layout = "ui/guild_defheroinfo.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const int& dominion) override;

private:
    GarrisonPanel m_garrison{*this};
};

// The same for a building of the league on the map.
struct SLeagueBuildingPlace {
    uint64_t target = 0; // of marches
    int territoryId = 0, x = 0, y = 0, heroMax = 0;
};
class GuildBuldingDefenceUI final : public UniqueDialog<GuildBuldingDefenceUI, SLeagueBuildingPlace> {
public:
    GuildBuldingDefenceUI()
        : UniqueDialog({.layout = "ui/guild_defheroinfo.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const SLeagueBuildingPlace& place) override;

private:
    GarrisonPanel m_garrison{*this};
};

#pragma once
#include "Logic/Map/KingdomMap.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/League/War/LeagueWarRallyListLogic.h"

// What the player's own troops gather on a field: how much by now, how fast, and who. It closes when they leave.
class MapDetailCollectUI final : public UniqueDialog<MapDetailCollectUI, int64_t> { // the field
public:
    MapDetailCollectUI() : UniqueDialog({.layout = "ui/details_acquisition.csb"}) {}
    void bindController() override;
    void initData(const int64_t& field) override;

private:
    void refresh();
    int64_t mostOf(const struct SResourceConfigInfo& field) const;
    void showExperience(const RunningJob& job, double perHour, double bonus);
    List m_army{ui, "m_pListView"};
};

// Who marches or camps, and with what. A tap on one of several players shows his heroes.
class MarchInfoUI final : public UniqueDialog<MarchInfoUI, int64_t> { // the march, or the tent
public:
    MarchInfoUI() : UniqueDialog({.layout = "ui/guild_joinmass_1.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int64_t& march) override;

private:
    LeagueWarRallyListLogic m_rally{ui, "m_pListView"};
};

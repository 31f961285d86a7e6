#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/League/War/LeagueWarRallyListLogic.h"

// Whose armies defend the player's own city. He may send them home, one by one or all.
class LeagueReinforcementsUI final : public UniqueDialog<LeagueReinforcementsUI> {
public:
    LeagueReinforcementsUI()
        : UniqueDialog({.layout = "ui/guild_joinmass_embassy.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const NoData&) override;

private:
    void refreshInfo();
    void remove(const LeagueBattleArmy& army);
    void kickAllDefender();
    LeagueWarRallyListLogic m_list{ui, "m_pListViewAll"};
};

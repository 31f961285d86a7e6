#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// What a league needs to take part.
class MobilizationConditionCell final : public IBaseUIComponent {
public:
    MobilizationConditionCell() : IBaseUIComponent("ui/event_league_cell.csb") {}
    void show(int members);
};

// What the league's common tasks are about, for a player whose league does not take part in this round.
class MobilizationEnterUI final : public UniqueDialog<MobilizationEnterUI> {
public:
    MobilizationEnterUI() : UniqueDialog({.layout = "ui/event_league.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    void updateUI();
    List m_conditions{ui, "m_pListViewCondition"};
};

// What this page and that of the tasks share.
void openMobilization();                    // the one that suits the league
void bindMobilizationButtons(Controls& ui); // rules, places and rewards
// Its name, a clock, the red dot of the rewards
void showMobilizationHead(Controls& ui, Tid clock, int64_t end);

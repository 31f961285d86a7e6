#pragma once
#include "Protocol/Events/ChampionshipMsg.h"
#include "UI/Foundation/Events/EventTaskCell.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A task of the championship: how often it can be done, and why not yet.
class ChampionshipTaskCell final : public EventTaskCell {
public:
    ChampionshipTaskCell() : EventTaskCell("ui/championship_task_cell.csb") {}
    void bindController() override;
    void show(const ChampionshipQuestData& quest);
};

// The tasks of a week, and the week's box.
class ChampionshipPageTask final : public IBaseUIComponent {
public:
    ChampionshipPageTask() : IBaseUIComponent("ui/championship_page_task.csb") {}
    void bindController() override;

private:
    void turn(int weeks);
    void updateList();
    void refreshSignBox();
    void onButtonSign();
    List m_tasks{ui, "m_pPanelList"};
    int m_season = 0, m_week = 1;
};

// The tasks of the whole season.
class ChampionshipChallengeUI final : public UniqueDialog<ChampionshipChallengeUI> {
public:
    ChampionshipChallengeUI() : UniqueDialog({.layout = "ui/championship_challenge.csb", .fullScreen = false})
    {
    }
    void bindController() override;

private:
    void updateList();
    List m_tasks{ui, "m_pListView"};
};

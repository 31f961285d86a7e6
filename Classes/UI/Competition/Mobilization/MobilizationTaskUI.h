#pragma once
#include "Protocol/Wars/MobilizationMsg.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A task of the league's board, or, as a larger card, the one that the player has taken.
class MobilizationTaskCell final : public IBaseUIComponent {
public:
    enum class Kind { Listed, Own };
    explicit MobilizationTaskCell(Kind kind = Kind::Listed)
        : IBaseUIComponent(
              kind == Kind::Own ? "ui/event_league_task_cell_1.csb" : "ui/event_league_task_cell.csb"),
          m_kind(kind)
    {
    }
    void bindController() override;
    void show(const MobilizationTaskSimple& task);

private:
    enum class State { Available, Own, Deleted, Finished };
    void updateTime();
    void askToDelete() const;
    void askToAbandon() const;
    Kind m_kind;
    MobilizationTaskSimple m_task;
    State m_state = State::Available;
};

// The league's common tasks: what the player does, what the others have left, and how far the league is.
class MobilizationTaskUI final : public UniqueDialog<MobilizationTaskUI> {
public:
    MobilizationTaskUI() : UniqueDialog({.layout = "ui/event_league_task.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    void updateTasks();
    void updateRemainingTimes();
    void updateInfo();
    void updateMyTask();
    void updateTasksList();
    void buyTimes();
    List m_tasks{ui, "m_pListView"};
    Ref<MobilizationTaskCell> m_ownCard; // a finger may lie on it when its progress changes
    DelayCallerPtr m_taskEnd;
};

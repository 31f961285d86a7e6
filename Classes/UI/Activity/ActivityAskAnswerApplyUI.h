#pragma once
#include "Logic/Pending.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A day of the quiz: when, which exam, how it went.
class ActivityAskAnswerDayCell final : public IBaseUIComponent {
public:
    ActivityAskAnswerDayCell() : IBaseUIComponent("ui/ask_answer_day.csb") {}
    void show(int day);
};

// The way into the quiz: its five days, and what the player can do today.
class ActivityAskAnswerApplyUI final : public UniqueDialog<ActivityAskAnswerApplyUI> {
public:
    ActivityAskAnswerApplyUI() : UniqueDialog({.layout = "ui/ask_answer.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    void refresh();
    void start();
    Pending m_beginning{[this] { refresh(); }}; // the exam that he has asked for
    List m_days{ui, "m_pListView"};
};

#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// How an exam ended. Both open with the number of right answers, and close the exam with them.
class ActivityAskAnswerResultSuc final : public UniqueDialog<ActivityAskAnswerResultSuc, int> {
public:
    ActivityAskAnswerResultSuc()
        : UniqueDialog({.layout = "ui/ask_answer_result_suc.csb", .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const int& rightAnswers) override;
    void onClose() override;
};

class ActivityAskAnswerResultFail final : public UniqueDialog<ActivityAskAnswerResultFail, int> {
public:
    ActivityAskAnswerResultFail()
        : UniqueDialog({.layout = "ui/ask_answer_result_fail.csb", .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const int& rightAnswers) override;
    void onClose() override;
};

// What each kind of exam brings at best.
class ActivityAskAnswerResultReward final : public UniqueDialog<ActivityAskAnswerResultReward> {
public:
    ActivityAskAnswerResultReward()
        : UniqueDialog({.layout = "ui/ask_answer_reward.csb", .fullScreen = false})
    {
    }
    void bindController() override { ui.localise("m_pTextTitle"); }
    void initControls() override;

private:
    List m_exams{ui, "m_pListView"};
};

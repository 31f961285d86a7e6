#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

struct SQuizAnswer {
    int number = 0; // as the server counts it
    std::string text;
    std::function<void(int number)> chosen;
    bool isUnmarked = false; // he has chosen it, and the server hasn't answered yet
};

// An answer to choose, and later whether it was right.
class ActivityAskAnswerCell final : public CellTemplate {
public:
    enum Mark { Plain, Right, Wrong };
    ActivityAskAnswerCell() : CellTemplate("ui/ask_answer_cell.csb") {}
    void bindController() override;
    void show(const SQuizAnswer& answer, int place);
    void mark(Mark mark);
    int getNumber() const { return m_answer.number; }

private:
    SQuizAnswer m_answer;
};

// An exam, question by question. A candle burns for those that have to be answered in time.
class ActivityAskAnswerQuestionUI final : public UniqueDialog<ActivityAskAnswerQuestionUI> {
public:
    ActivityAskAnswerQuestionUI()
        : UniqueDialog({.layout = "ui/ask_answer_question.csb", .directClose = true})
    {
    }
    void bindController() override;
    void initControls() override { showQuestion(); }

private:
    void showQuestion();
    void burnCandle(int fullSec);
    void answer(int number);
    void onAnswered(const struct CMSG_ASK_MODULE_ANSWER_RETURN& m);
    void goOn();
    List m_answers{ui, "m_pListAnswers"};
    int m_index = -1, m_question = 0;
    int64_t m_answeredSec = 0; // the last one
    enum { Passed = 0, Running = 1, Failed = 2 };
    int m_state = Running;
    bool m_isAnswerShown = false; // the right one
    bool m_isNextDue = false;     // the server has not counted the answer yet
};

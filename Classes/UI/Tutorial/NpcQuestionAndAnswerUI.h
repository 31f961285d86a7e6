#pragma once
#include "Logic/City/NpcDialogManager.h"
#include "UI/Foundation/IUniqueDialog.h"

struct SNpcQuiz {
    NpcDialogManager::Question question;
    std::function<void(bool isRight)> answered; // once the player has read whether it was right
    bool isOptional = true;                     // he may leave without an answer
};

// Somebody asks a question with two answers.
class NpcQuestionAndAnswerUI final : public UniqueDialog<NpcQuestionAndAnswerUI, SNpcQuiz> {
public:
    NpcQuestionAndAnswerUI()
        : UniqueDialog({.layout = "ui/npc_question_and_answer.csb", .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const SNpcQuiz& quiz) override;
    void onKeyBackImplement() override;

private:
    void onAnswerBtnClick(int answer); // 1 or 2
    void onCloseBtnClick();
    int m_answer = 0; // 0: none yet
};

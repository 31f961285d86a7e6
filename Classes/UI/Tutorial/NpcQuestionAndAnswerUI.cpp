#include "UI/Tutorial/NpcQuestionAndAnswerUI.h"

#include "UI/Foundation/Figures.h"
#include "UI/Foundation/Sight.h"

void NpcQuestionAndAnswerUI::bindController()
{
    ui.localise("m_pTextNumLeft", "m_pTextNumRight", "m_pTextGoOn");
    ui.click("m_pBtnLeft", [this] { onAnswerBtnClick(1); });
    ui.click("m_pBtnRight", [this] { onAnswerBtnClick(2); });
    ui.click("panel_touch_close", [this] { onCloseBtnClick(); });
    if (Node* place = ui.find(Name<>("node_spine")))
        place->addChild(makeFigure("people/townswoman_full_1.png", 420));
}

void NpcQuestionAndAnswerUI::initData(const SNpcQuiz&)
{
    m_answer = 0;
    ui.hide("panel_touch_close");
    ui.show("panel_btn");
    ui.text("m_pTextTip", data.question.text);
    ui.text("m_pTextLeft", own, tr(data.question.answers[0]));
    ui.text("m_pTextRight", own, tr(data.question.answers[1]));
}

void NpcQuestionAndAnswerUI::onAnswerBtnClick(int answer)
{
    if (m_answer || !Sight::singleton().isRead()) return;
    m_answer = answer;
    ui.text("m_pTextTip", answer == data.question.right ? "npc_dialog_right_tip" : "npc_dialog_wrong_tip");
    ui.hide("panel_btn");
    ui.show("panel_touch_close");
}

void NpcQuestionAndAnswerUI::onCloseBtnClick()
{
    const auto answered = std::exchange(data.answered, {}); // once
    const bool isRight = m_answer == data.question.right;
    closeUI();
    if (answered) answered(isRight);
}

void NpcQuestionAndAnswerUI::onKeyBackImplement()
{
    if (m_answer) return onCloseBtnClick();
    if (data.isOptional) closeUI();
}

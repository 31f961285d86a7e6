#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/MessageBox/BoxMessage.h"
#include "UI/Foundation/MessageBox/MessageBoxParams.h"

// A question with two buttons, the first of which may cost gold, and a row of heroes. CMessageBoxMgr shows it.
class CMessageBoxChoice final : public UniqueDialog<CMessageBoxChoice> {
public:
    CMessageBoxChoice() : UniqueDialog({.layout = "ui/messagebox_ok_1.csb", .level = 40}) {}
    // Hears the button, and kBoxClosed when the box closes, be it by the button.
    void setParam(const TwoButtonParam& param, BoxFunction answered);
    // Hears the buttons only, and says whether the box closes.
    void setDecidingParam(const TwoButtonParam& param, std::function<bool(eMessageBoxEvent)> answered);
    void bindController() override;
    void onClose() override;

private:
    void onParam(const TwoButtonParam& param);
    void showHeroes();
    void onClick(eMessageBoxEvent event);
    TwoButtonParam m_param{.text = {}, .stands = Stands::IsRead};
    BoxFunction m_answered;
    std::function<bool(eMessageBoxEvent)> m_decides;
    BoxMessage m_message{ui, "m_pTextshuoming", "m_pPanelBox"};
    BoxMessage m_heroMessage{ui, "m_pTextshuoming_0", "m_pPanelBox"};
};

// No tap outside and no back key closes a box that must be answered; its close button ends the game. The same box may
// ask something else next that need not be.
void setMustBeAnswered(IUniqueDialog& box, bool must);

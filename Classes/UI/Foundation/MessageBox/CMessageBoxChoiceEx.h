#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/MessageBox/BoxMessage.h"
#include "UI/Foundation/MessageBox/MessageBoxParams.h"

// A question with two, three or four answers. Its function hears the answer, and kChoiceClosed when the box closes, be
// it by the answer. Of two answers the first is 2 and the second 3, otherwise they count from 0. CMessageBoxMgr shows it.
class CMessageBoxChoiceEx final : public UniqueDialog<CMessageBoxChoiceEx> {
public:
    CMessageBoxChoiceEx() : UniqueDialog({.layout = "ui/messagebox_abnormal.csb", .level = 40}) {}
    void setParam(const ChoiceButonParam& param, std::function<void(int event)> answered);
    void bindController() override;
    void onClose() override;

private:
    static constexpr int kButtons = 7;
    void onClick(int event);
    std::function<void(int)> m_answered;
    bool m_closes = true;
    BoxMessage m_message{ui, "m_pTextshuoming", "Panel_2"};
};

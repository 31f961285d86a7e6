#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/MessageBox/BoxMessage.h"
#include "UI/Foundation/MessageBox/MessageBoxParams.h"

// A title, a message and two buttons. Its function is called once. CMessageBoxMgr shows it.
class SimpleMessageBox final : public UniqueDialog<SimpleMessageBox> {
public:
    SimpleMessageBox()
        : UniqueDialog({.layout = "ui/messagebox_ok_title.csb", .level = 40, .autoClosable = false})
    {
    }
    void setParam(const SimpleButtonParam& param, BoxFunction answered);
    void bindController() override;
    void onClose() override;

private:
    void onClick(eMessageBoxEvent event);
    BoxFunction m_answered;
    bool m_closes = false;
    BoxMessage m_message{ui, "m_pTextContent", "m_pPanelContent"};
};

// A message that is read and confirmed. Its function hears the button only.
class MessageBoxOnce final : public UniqueDialog<MessageBoxOnce, MessageBoxOnceParam> {
public:
    MessageBoxOnce()
        : UniqueDialog(
              {.layout = "ui/messagebox_onebtn.csb",
               .level = 34,
               .directClose = true,
               .autoClosable = false,
               .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const MessageBoxOnceParam& d) override;

private:
    void onClickBtnOK();
    BoxMessage m_message{ui, "m_pTextContent", "m_pPanelContent"};
};

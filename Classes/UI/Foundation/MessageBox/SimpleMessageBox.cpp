#include "UI/Foundation/MessageBox/SimpleMessageBox.h"

#include "UI/Foundation/MessageBox/CMessageBoxChoice.h"

void SimpleMessageBox::bindController()
{
    ui.click("m_pBtnRightConfirm", [this] { onClick(kBoxConfirmed); });
    ui.click("m_pBtnLeftConfirm", [this] { onClick(kBoxSecond); });
}

void SimpleMessageBox::setParam(const SimpleButtonParam& param, BoxFunction answered)
{
    m_answered = std::move(answered);
    m_closes = param.backKeyCloses;
    ui.text("m_pTextTitle", param.title.get());
    ui.text("m_pTextCancel", param.cancelText.get());
    ui.text("m_pTextOK", param.confirmText.get());
    m_message.show(param.text, param.richText);
    setMustBeAnswered(*this, !param.backKeyCloses);
}

void SimpleMessageBox::onClick(eMessageBoxEvent event)
{
    const auto answered = std::exchange(m_answered, nullptr);
    if (m_closes) closeUI(); // first: the answer may show the next one
    if (answered) answered(event);
}

void SimpleMessageBox::onClose()
{
    if (const auto answered = std::exchange(m_answered, nullptr)) answered(kBoxClosed);
}

void MessageBoxOnce::bindController()
{
    ui.localise("m_pBtnOK");
    ui.click("m_pBtnOK", [this] { onClickBtnOK(); });
}

void MessageBoxOnce::initData(const MessageBoxOnceParam& d)
{
    if (d.text) m_message.show(d.text, false);
    if (d.buttonText) ui.text("m_pBtnOK", d.buttonText.get());
    if (ui.reader.FindWidget("touchclose"))
        ui.click("touchclose", [this] {
            if (data.outsideTapCloses) closeUI();
        });
}

void MessageBoxOnce::onClickBtnOK()
{
    const auto function = data.function;
    closeUI();
    if (function) function(kBoxConfirmed);
}

#include "UI/Foundation/Inputs/InputBoxUI.h"

void InputBoxUI::bindController()
{
    ui.localise("m_pTextBtntext1", "m_pTextTitle");
    ui.click("Button_1", [this] { confirm(); });
}

void InputBoxUI::initData(const SInputBox& d)
{
    m_input.open(d.maxBytes, d.text);
}

void InputBoxUI::confirm()
{
    if (!m_input.fits()) return;
    const Ref<InputBoxUI> alive(this);
    if (const auto confirmed = data.confirmed) confirmed(m_input.text());
    closeUI();
}

#include "UI/Foundation/Inputs/NameInput.h"

#include "UI/Foundation/Inputs/TextInputs.h"
#include "UI/Foundation/Tips/CSystemTip.h"

NameInput::NameInput(Controls& ui) : m_ui(ui)
{
    ui.whenBound([this] {
        m_ui.click("Panel_2", [this] {
            if (TextField* typed = field()) typed->closeKeyboard();
        });
        if (TextField* typed = m_ui.input("m_pTextFieldName"))
            typed->setEventFunction([this](TextField&, TextField::Event event) {
                if (event == TextField::Event::Detached) clean();
                showLeft();
            });
    });
}

void NameInput::open(int mostBytes, const std::string& text)
{
    m_most = mostBytes;
    if (TextField* typed = field()) {
        typed->setMaxLength(mostBytes);
        typed->setMaxBytes(size_t(mostBytes));
    }
    set(text);
}

void NameInput::set(const std::string& text)
{
    if (TextField* typed = field()) typed->setText(text);
    showLeft();
}

std::string NameInput::text()
{
    clean();
    const TextField* typed = field();
    return typed ? typed->getText() : "";
}

bool NameInput::fits(int least)
{
    const std::string typed = text();
    const char* wrong = int(typed.size()) > m_most     ? "setting_name_msg_long"
        : int(name().size()) < std::max(1, least)      ? "setting_name_msg_short"
        : !CNameFilterWords::singleton().allows(typed) ? "setting_name_msg_illicit"
                                                       : nullptr;
    if (wrong) CSystemTip::showTid(wrong);
    return !wrong;
}

void NameInput::clean()
{
    TextField* typed = field();
    if (!typed) return;
    std::string text = typed->getText();
    std::erase_if(text, [](char c) { return c == '\n' || c == '\r'; });
    typed->setText(CNameFilterWords::singleton().filtrateKeywords(text));
    showLeft();
}

void NameInput::showLeft()
{
    const TextField* typed = field();
    m_ui.text("m_pTextTid2", own, lettersLeft(typed ? typed->getText() : "", size_t(m_most)));
}

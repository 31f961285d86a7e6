#include "UI/Foundation/Inputs/NameInput.h"

#include "Base/WordFilters.h"
#include "Engine/Text/Utf8.h"
#include "UI/Foundation/Tips/CSystemTip.h"

NameInput::NameInput(Controls& ui) : m_ui(ui)
{
    ui.whenBound([this] {
        m_ui.click("Panel_2", [this] {
            if (TextField* typed = field()) typed->closeKeyboard();
        });
        if (TextField* typed = m_ui.input("m_pTextFieldName"))
            typed->setEventFunction([this](TextField& sender, TextField::Event event) {
                const std::string text = sender.getText();
                if (event == TextField::Event::Inserted && m_most > 0 && int(text.size()) > m_most)
                    sender.setText(cutToBytes(text, size_t(m_most)));
                if (event == TextField::Event::Detached) clean();
                showLeft();
            });
    });
}

void NameInput::open(int mostBytes, const std::string& text)
{
    m_most = mostBytes;
    if (TextField* typed = field()) typed->setMaxLength(mostBytes);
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
    const size_t first = typed.find_first_not_of(' ');
    const int length = first == typed.npos ? 0 : int(typed.find_last_not_of(' ') + 1 - first);
    const bool isLong = int(typed.size()) > m_most, isShort = length < std::max(1, least);
    if (isLong || isShort) CSystemTip::showTid(isLong ? "setting_name_msg_long" : "setting_name_msg_short");
    return !isLong && !isShort;
}

bool NameInput::fitsSomebody(int least)
{
    if (!fits(least)) return false;
    std::string name = text();
    name.erase(name.find_last_not_of(' ') + 1); // keyboards put one behind a word
    name.erase(0, name.find_first_not_of(' '));
    set(name);
    const bool isCovered = name.find('*') != name.npos;
    if (isCovered) CSystemTip::showTid("setting_name_msg_illicit");
    return !isCovered;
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
    m_ui.text("m_pTextTid2", own, std::max(0, m_most - (typed ? int(typed->getText().size()) : 0)));
}

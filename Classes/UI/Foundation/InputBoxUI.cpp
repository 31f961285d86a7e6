#include "UI/Foundation/InputBoxUI.h"

#include "Base/WordFilters.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static constexpr Name<TextField> kField{"m_pTextFieldName"};

void InputBoxUI::bindController()
{
    ui.localise("m_pTextBtntext1", "m_pTextTitle");
    ui.click("Button_1", [this] { confirm(); });
    ui.click("Panel_2", [this] {
        if (TextField* field = ui.find(kField)) field->closeKeyboard();
    });
    if (TextField* field = ui.input(kField))
        field->setEventFunction([this](TextField&, TextField::Event event) {
            if (event == TextField::Event::Detached) inputEnded();
            showLeft();
        });
}

void InputBoxUI::initData(const SInputBox& d)
{
    data = d;
    if (TextField* field = ui.find(kField)) {
        field->setMaxLength(d.maxBytes);
        field->setText(d.text);
    }
    showLeft();
}

void InputBoxUI::showLeft()
{
    const TextField* field = ui.find(kField);
    const int used = field ? int(field->getText().size()) : 0;
    ui.text("m_pTextTid2", own, std::max(0, data.maxBytes - used));
}

void InputBoxUI::inputEnded()
{
    TextField* field = ui.find(kField);
    if (!field) return;
    std::string text = field->getText();
    std::erase_if(text, [](char c) { return c == '\n' || c == '\r'; });
    field->setText(CNameFilterWords::singleton().filtrateKeywords(text));
}

void InputBoxUI::confirm()
{
    inputEnded();
    const TextField* field = ui.find(kField);
    if (!field) return;
    const std::string text = field->getText();
    const size_t first = text.find_first_not_of(' ');
    const size_t length = first == text.npos ? 0 : text.find_last_not_of(' ') + 1 - first;
    if (length == 0) return CSystemTip::showTid("setting_name_msg_short");
    if (length > size_t(data.maxBytes)) return CSystemTip::showTid("setting_name_msg_long");
    const Ref<InputBoxUI> alive(this);
    if (const auto confirmed = data.confirmed) confirmed(text);
    closeUI();
}

/*
 * Takes a typed gift code, reduces it to plain letters and digits and sends it to the settings
 * manager. The code is cleaned when the field loses the keyboard and again on confirming; the
 * outcome arrives later as a message.
 */
#include "UI/Setting/ExchangeUI.h"

#include "Engine/Text/Characters.h"
#include "Engine/Widgets/TextField.h"
#include "Logic/CSetingManager.h"
#include "Logic/Tip.h"

static constexpr Name<TextField> kCode{"m_pTextFieldName"};

std::string cleanGiftCode(std::string typed)
{
    // Digits come first: the filter below drops whatever isn't ASCII, other scripts' digits
    // included. " aB-12" becomes "aB12"; case is kept.
    typed = withPlainDigits(typed);
    std::erase_if(typed, [](char c) {
        return !((c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9'));
    });
    return typed;
}

void ExchangeUI::bindController()
{
    ui.localise("m_pTextBtntext1", "m_pTextTitle");
    ui.click("m_pButtonConfirm", [this] { onButtonClicked(); });
    TextField* field = ui.input(kCode);
    if (!field) return;
    field->setText(CSetingManager::singleton().getLastCode()); // who has mistyped it corrects it
    field->setEventFunction([this](TextField&, TextField::Event event) {
        if (event == TextField::Event::Detached) cleanCode();
    });
    ui.click("Panel_2", [field] { field->closeKeyboard(); });
    listen<int>("EXCHANGE_RESULT_RETURN", [](int result) {
        static constexpr const char* kResults[] = {
            "setting_exchange_msg_ok", "setting_exchange_msg_error_input",
            "setting_exchange_msg_error_repeat"};
        // The result is an index into the texts: 0 is success, 1 and 2 are errors, and other
        // values show nothing.
        if (result >= 0 && size_t(result) < std::size(kResults)) showTip({.textId = kResults[result]});
    });
}

void ExchangeUI::cleanCode()
{
    TextField* field = ui.find(kCode);
    if (!field) return;
    const std::string code = cleanGiftCode(field->getText());
    if (code != field->getText()) field->setText(code);
}

void ExchangeUI::onButtonClicked()
{
    // Cleaning comes before the check for emptiness, so a code of "--" counts as empty and isn't
    // sent.
    cleanCode();
    const TextField* field = ui.find(kCode);
    if (!field) return;
    if (field->getText().empty()) return showTip({.textId = "setting_exchange_msg_null"});
    CSetingManager::singleton().requestCDKey(field->getText());
    closeUI();
}

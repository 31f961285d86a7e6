#include "UI/Foundation/Inputs/TextInputs.h"

#include "Config/Client.h"
#include "Config/Text.h"
#include "Config/XmlFile.h"
#include "Engine/Text/Utf8.h"
#include "UI/Foundation/Texts/TextStyles.h"

void setUpInput(TextField& field)
{
    if (!field.getLayoutText().empty()) field.setPlaceholder(tr(field.getLayoutText()));
    field.setSingleLine(true);
    applyTextInputFontStyle(getFontStyleFromExtensionData(&field), field);
}

void applyTextInputFontStyle(int style, TextField& field)
{
    const auto* row = CClientGlobalConfig::singleton().getInputTextFildFontStyle(style);
    if (!row) return;
    TextStyle letters = field.getTextStyle();
    letters.size = row->textFontSize;
    letters.color = row->textFontColor;
    field.setTextStyle(letters);
    field.setPlaceholderSize(row->placeHolderFontSize);
    field.setPlaceholderColor(row->placeHolderFontColor);
}

std::vector<std::string> getObjectExtensionData(const Node* node)
{
    const auto* property = node ? dynamic_cast<const LayoutProperty*>(node->getUserObject()) : nullptr;
    return property ? table::split(property->text, ';') : std::vector<std::string>();
}

int getFontStyleFromExtensionData(const Node* node)
{
    for (const std::string& entry : getObjectExtensionData(node)) {
        const size_t at = entry.find("fontStyle:");
        if (at == entry.npos) continue;
        const std::string number = entry.substr(entry.find(':') + 1);
        return number.empty() ? -1 : std::atoi(number.c_str());
    }
    return -1;
}

// Arabic and Persian keyboards have digits of their own.
static std::string withPlainDigits(const std::string& text)
{
    constexpr char32_t kArabic = 0x660, kPersian = 0x6F0;
    std::u32string letters = toLetters(text);
    for (char32_t& letter : letters)
        for (const char32_t zero : {kArabic, kPersian})
            if (letter >= zero && letter < zero + 10) letter = U'0' + (letter - zero);
    return toUtf8(letters);
}

static int64_t numberIn(const std::string& text)
{
    int64_t number = 0;
    if (text.starts_with('-')) return number;
    for (const char letter : text) // not a separator
        if (letter >= '0' && letter <= '9' && number < INT64_MAX / 20) number = number * 10 + letter - '0';
    return number;
}

void typeNumber(TextField& field, std::function<void(int64_t number)> typed, LeftEmpty empty)
{
    field.setEventFunction(
        [typed, empty, before = std::make_shared<std::string>()](TextField& sender, TextField::Event event) {
            if (event == TextField::Event::Attached) {
                *before = sender.getText();
                return sender.setText("");
            }
            if (sender.getText().empty()) {
                if (event != TextField::Event::Detached) return; // he goes on
                sender.setText(empty == LeftEmpty::Zero ? "0" : *before);
            }
            sender.setText(withPlainDigits(sender.getText()));
            if (typed) typed(numberIn(sender.getText()));
        });
}

void limitBytes(TextField& field, size_t most, std::function<void()> onChange)
{
    field.setEventFunction([=](TextField& sender, TextField::Event event) {
        if (event == TextField::Event::Inserted && sender.getText().size() > most)
            sender.setText(cutToBytes(sender.getText(), most));
        if (onChange) onChange();
    });
}

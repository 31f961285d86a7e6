#include "UI/Foundation/Inputs/TextInputs.h"

#include "Config/Client.h"
#include "Config/Text.h"
#include "Config/XmlFile.h"
#include "Engine/Text/Characters.h"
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

static std::string digitsIn(const std::string& text)
{
    if (text.starts_with('-')) return "0";
    std::string digits = withPlainDigits(text);
    std::erase_if(digits, [](char c) { return c < '0' || c > '9'; });
    return digits;
}

static int64_t numberIn(const std::string& digits)
{
    int64_t number = 0;
    for (const char digit : digits)
        if (number < INT64_MAX / 20) number = number * 10 + digit - '0';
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
            const bool isDone = event == TextField::Event::Detached;
            std::string digits = digitsIn(sender.getText());
            if (digits.empty() && isDone) digits = empty == LeftEmpty::Zero ? "0" : digitsIn(*before);
            sender.setText(digits);
            if (digits.empty() || !typed) return; // he goes on
            const int64_t number = numberIn(digits);
            typed(number);
            // Who begins with 0 may want 07, and would get 17 if the least number stood there at once.
            if (!isDone && numberIn(digitsIn(sender.getText())) > number) sender.setText(digits);
        });
}

void limitBytes(TextField& field, size_t most, std::function<void()> onChange)
{
    field.setMaxBytes(most);
    if (onChange) field.setEventFunction([onChange](TextField&, TextField::Event) { onChange(); });
}

int lettersLeft(const std::string& text, size_t mostBytes)
{
    const int letter = textDirection().rightToLeft ? 2 : 1;
    return int(mostBytes - std::min(text.size(), mostBytes)) / letter;
}

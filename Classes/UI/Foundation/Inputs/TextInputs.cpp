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
    if (textDirection().rightToLeft) field.setAlign(Align::Right);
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

void limitBytes(TextField& field, size_t most, std::function<void()> onChange)
{
    field.setEventFunction([=](TextField& sender, TextField::Event event) {
        if (event == TextField::Event::Inserted && sender.getText().size() > most)
            sender.setText(cutToBytes(sender.getText(), most));
        if (onChange) onChange();
    });
}

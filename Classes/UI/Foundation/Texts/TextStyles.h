#pragma once
#include "Config/Text.h"
#include "Engine/Widgets/TextHolder.h"

// Shows a text in the style that the text table gives it; what the style leaves open stays as the layout has it.
void applyText(TextHolder& holder, const TextInfo& info, const std::string& text);
inline void applyText(TextHolder& holder, const TextInfo& info)
{
    applyText(holder, info, info.text);
}
TextStyle withStyle(TextStyle style, const TextInfo& info);

// Colours from the text tables, for labels and buttons alike. The text keeps its words, font and size, and loses
// outline and shadow.
void setTabBtnTextColor(TextHolder& caption, bool selected, bool alternate);
void setTxtQuality(TextHolder& text, int quality);                // 0 to 5; any other changes nothing
void setTxtWhiteBackgroundQuality(TextHolder& text, int quality); // 0 to 4

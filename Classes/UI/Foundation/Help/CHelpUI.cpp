#include "UI/Foundation/Help/CHelpUI.h"

void CHelpUI::setContent(const FilledText& text)
{
    Text* label = text ? ui.find(Name<Text>("m_pTextHelp")) : nullptr;
    if (!label) return;
    showWrapped(*label, text.get());
    m_content.fit();
}

void callHelpUI(const std::string& textId)
{
    showUniqueDialog<CHelpUI>(FilledText(textId));
}

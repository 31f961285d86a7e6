#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Foundation/Texts/WrappedText.h"

// Explains something: a title and a text, which may have markup. It opens from "m_pBtnHelp" of any screen or box, or by
//   showUniqueDialog<CHelpUI>({"smithy_help", maxLevel});
class CHelpUI final : public UniqueDialog<CHelpUI, FilledText> {
public:
    CHelpUI() : UniqueDialog({.layout = "ui/help_text.csb", .level = 41, .directClose = true}) {}
    void bindController() override { ui.localise("m_pTextTitle"); }
    void initData(const FilledText& text) override { setContent(text); }
    void setTitle(const FilledText& title) { ui.text("m_pTextTitle", title.get()); }
    void setContent(const FilledText& text);

private:
    GrowingPanel m_content{ui, "m_pPanelContent", "m_pListView"};
};
using CRichHelpUI = CHelpUI;

void callHelpUI(const std::string& textId);
inline void callRichHelpUI(const std::string& textId)
{
    callHelpUI(textId);
}

#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

struct LanguageData;

class CLanguagCell final : public IBaseUIComponent {
public:
    CLanguagCell() : IBaseUIComponent("ui/system_language_list.csb") {}
    void bindController() override;
    void show(const LanguageData* language, int row);

private:
    const LanguageData* m_language = nullptr;
};

// The languages of the game. A tap on another one asks, and then starts the game anew in it.
class CLanguageUI final : public UniqueDialog<CLanguageUI> {
public:
    CLanguageUI() : UniqueDialog({.layout = "ui/system_language.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override { ui.localise("m_pTextSystem_languagetitle"); }
    void initControls() override;

private:
    List m_languages{ui, "ListView_1"};
};

/*
 * Lists the configured languages, marks the row whose key equals the current language and names
 * that language above the list. A tap on another row hands its data to the settings manager, which
 * does the switching.
 */
#include "UI/Setting/CLanguageUI.h"

#include "App/CSystemEnvironment.h"
#include "Engine/Widgets/CheckBox.h"
#include "Logic/CSetingManager.h"
#include "UI/Foundation/Texts/FilledText.h"

static bool isCurrent(const LanguageData& language)
{
    return language.key == CSystemEnvironment::singleton().getCurLanguage();
}

void CLanguagCell::bindController()
{
    ui.click("Panel_1", [this] {
        // Taps on the current language, or before show has set one, do nothing.
        if (m_language && !isCurrent(*m_language)) CSetingManager::singleton().switchLanguage(*m_language);
    });
}

void CLanguagCell::show(const LanguageData* language, int row)
{
    // Only the pointer is kept, so the data must outlive the row.
    m_language = language;
    const bool selected = isCurrent(*language);
    const char* style = selected ? "setting_lang_txt_1" : "setting_lang_txt";
    ui.text("m_pTextsetting_lang", FilledText(language->name).getIn(style));
    if (CheckBox* mark = ui.find(Name<CheckBox>("m_pCheckSel"))) mark->showSelected(selected);
    // Backgrounds alternate: row 0 gets the first, row 1 the second.
    ui.show("m_pimgsetting_lang_1", row % 2 == 0);
    ui.show("m_pimgsetting_lang_2", row % 2 == 1);
}

void CLanguageUI::initControls()
{
    const auto& languages = CLanguageConfig::singleton().getAllSequenceData();
    m_languages.fill<CLanguagCell>(languages);
    for (const LanguageData* language : languages)
        if (isCurrent(*language)) ui.text("m_pTextlanguage", own, tr(language->name));
}

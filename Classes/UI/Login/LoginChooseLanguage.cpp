#include "UI/Login/LoginChooseLanguage.h"

#include "App/CSystemEnvironment.h"
#include "Logic/CGameLogic.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Login/LoginUI.h"

void LoginLanguageCell::show(const LanguageData* language, bool selected)
{
    m_language = language;
    setSelect(selected);
}

void LoginLanguageCell::setSelect(bool selected)
{
    ui.show("m_pimgsetting_lang_1", !selected);
    ui.show("m_pimgsetting_lang_2", selected);
    ui.show("m_pImageChoosePoint", selected);
    const char* style = selected ? "choose_language_selected" : "choose_language_text";
    if (m_language) ui.text("m_pTextsetting_lang", FilledText(m_language->name).getIn(style));
}

int LoginLanguageCell::getType() const
{
    return m_language ? m_language->key : 0;
}

void LoginChooseLanguage::bindController()
{
    ui.localise("m_pText_title", "m_pTextNext");
    ui.click("m_pBtnNext", [this] { onBtnNext(); });
}

void LoginChooseLanguage::initControls()
{
    m_chosen = CSystemEnvironment::singleton().getCurLanguage();
    for (const LanguageData* language : CLanguageConfig::singleton().getAllSequenceData())
        if (auto* cell = m_languages.add<LoginLanguageCell>(language, language->key == m_chosen))
            cell->setClickFunction([this, type = language->key](Widget&) { choose(type); });
}

void LoginChooseLanguage::choose(int language)
{
    m_chosen = language;
    for (Widget* item : m_languages.view()->getItems())
        if (auto* cell = dynamic_cast<LoginLanguageCell*>(item)) cell->setSelect(cell->getType() == language);
}

void LoginChooseLanguage::onBtnNext()
{
    auto& environment = CSystemEnvironment::singleton();
    if (m_chosen == environment.getCurLanguage()) return closeUI();
    SetChooseLanguageFlag();
    environment.setCurLanguage(m_chosen);
    environment.saveLacolFile();
    CGameLogic::singleton().reloadGame(); // closes it
}

void LoginChooseLanguage::onClose()
{
    LoginUI* login = LoginUI::_getDialog();
    if (login && !CGameLogic::singleton().IsDoReloading()) login->chooseLanguageFinish();
}

#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

struct LanguageData;

class LoginLanguageCell final : public CellTemplate {
public:
    LoginLanguageCell() : CellTemplate("ui/login_choose_language_cell.csb") {}
    void show(const LanguageData* language, bool selected);
    void setSelect(bool selected);
    int getType() const;

private:
    const LanguageData* m_language = nullptr;
};

// The first start asks for the player's language. Another one than the device's starts the game anew; otherwise the login
// goes on, also when the player only goes back.
class LoginChooseLanguage final : public UniqueDialog<LoginChooseLanguage> {
public:
    LoginChooseLanguage()
        : UniqueDialog(
              {.layout = "ui/login_choose_language.csb",
               .level = 34,
               .directClose = true,
               .fullScreen = false})
    {
    }
    void bindController() override;
    void initControls() override;
    void onClose() override;

private:
    void choose(int language);
    void onBtnNext();
    List m_languages{ui, "m_pListView"};
    int m_chosen = 0;
};

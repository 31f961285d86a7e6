#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Texts/WrappedText.h"

// The player has to accept the terms before the first login goes on. It opens with what the account service wants to be
// shown: title, text, the button's title. The documents themselves are CGameLogic's agreement links.
class LoginServiceUI1 final : public UniqueDialog<LoginServiceUI1, std::vector<std::string>> {
public:
    LoginServiceUI1()
        : UniqueDialog(
              {.layout = "ui/login_service_1.csb",
               .level = 34,
               .directClose = true,
               .autoClosable = false,
               .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const std::vector<std::string>& texts) override;

private:
    void showText(const std::string& text); // it may have markup
    void onClickBtnAgree();
    GrowingPanel m_content{ui, "m_pPanelContent", "m_pListView"};
};

// The documents: "1" the terms of service, "2" the privacy policy.
const std::string* findDocumentTitle(const std::string& key); // null: there is none
void openDocument(const std::string& key);

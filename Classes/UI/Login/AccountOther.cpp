#include "UI/Login/AccountOther.h"

#include "App/AuthManager.h"
#include "Config/Version.h"
#include "Logic/CLoadingManager.h"

void AccountOtherCell::bindController()
{
    ui.click("m_pBtnSwitch", [this] { AuthManager::singleton().loginAccountByType(m_type); });
}

void AccountOtherCell::show(int type)
{
    m_type = type;
    m_way.show(type);
}

AccountOther::~AccountOther()
{
    CLoadingManager::singleton().onMsg(AuthManager::kLoginWaiting);
}

void AccountOther::bindController()
{
    ui.localise("m_pTextTitle");
    const auto& accounts = AuthManager::singleton();
    const bool hasGoogle = !CUrlConfig::singleton().getGameInfo()->huaweiStore;
    for (const int type : {kLoginPassport, kLoginFacebook, kLoginGooglePlay, kLoginDevice})
        if (type != accounts.getLastLoginType() && (type != kLoginGooglePlay || hasGoogle))
            m_ways.add<AccountOtherCell>(type);
    listen(AuthManager::singleton().loggedIn, [this](auto&) { closeUI(); });
    m_content.fit();
}

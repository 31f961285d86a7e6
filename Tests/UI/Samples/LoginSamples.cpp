#include "Config/Global.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Login/AccountOther.h"
#include "UI/Login/LoginChooseLanguage.h"
#include "UI/Login/LoginServiceUI1.h"
#include "UI/Login/LoginUI.h"
#include "UI/Login/LogoUI.h"
#include "UI/Login/OldPlayerReturnUI.h"
#include "UI/Setting/CAccountUI.h"
#include "UI/Setting/CLanguageUI.h"
#include "UI/Setting/CSetingUI.h"
#include "UI/Setting/ExchangeUI.h"
#include "UI/Setting/GameSettingUI.h"
#include "UI/Setting/NotifySettingUI.h"

template <class Screen>
static Sample screen(const char* name)
{
    return {name, [] { return showUniqueDialog<Screen>(); }};
}

static Node* chooseAccount()
{
    auto* login = showUniqueDialog<LoginUI>();
    login->changeChooseLoginPanel(true);
    return login;
}

static Node* welcomeBack()
{
    auto& rewards = CGlobalConfig::singleton().PlayerReturnreward.Reward;
    if (rewards.empty()) rewards.push_back({10001, 5});
    return showUniqueDialog<OldPlayerReturnUI>({0});
}

static const Samples s_login({
    screen<LogoUI>("logo"),
    screen<LoginUI>("login"),
    {"login choice", chooseAccount},
    screen<LoginChooseLanguage>("first language"),
    screen<AccountOther>("other accounts"),
    {"terms",
     [] {
         return showUniqueDialog<LoginServiceUI1>({"Terms", "Be kind to the soup.", "I will"});
     }},
    {"returning player", welcomeBack},
    screen<CSetingUI>("settings"),
    screen<CAccountUI>("account"),
    screen<CLanguageUI>("languages"),
    screen<GameSettingUI>("sound settings"),
    screen<NotifySettingUI>("notifications"),
    screen<ExchangeUI>("gift code"),
});

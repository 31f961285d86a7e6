#include "Logic/CSetingManager.h"

#include "App/CSystemEnvironment.h"
#include "App/PlatformImpl.h"
#include "Config/Text.h"
#include "Config/Version.h"
#include "Engine/Core/Json.h"
#include "Engine/Net/HttpClient.h"
#include "Logic/CGameLogic.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"

static void changeLanguage(int language)
{
    auto& environment = CSystemEnvironment::singleton();
    if (language != environment.getCurLanguage()) PlatformImpl::singleton().onSwitchLanguage();
    environment.setCurLanguage(language);
    environment.saveLacolFile();
    CGameLogic::singleton().reloadGame();
}

void CSetingManager::switchLanguage(const LanguageData& language)
{
    askPlayer({
        .textId = "msg_setting_lang_modify",
        .values = {tr(language.name)},
        .stands = Stands::Lasts,
        .buttonTextId = "item_pop_btn_01",
        .answered =
            [chosen = language.key](int event) {
                if (event == Questions::kConfirmed) changeLanguage(chosen);
            },
    });
}

static constexpr const char* kCodeTaken = "redeem_code_success_tip_1";

static const char* codeResult(const std::string& reply)
{
    const Json::Value root = parseJson(reply);
    const Json::Value verdict = root.isObject() ? root["succ"] : Json::Value();
    const int result = verdict.isInt() ? verdict.asInt() : 0;
    if (result > 0) return kCodeTaken;
    switch (result) {
    case -61: return "redeem_code_fail_tip_2";
    case -57:
    case -54:
    case -53:
    case -52:
    case -51: return "redeem_code_fail_tip_3";
    }
    return "redeem_code_fail_tip_1";
}

void CSetingManager::requestCDKey(const std::string& code)
{
    std::string& last = *m_lastCode;
    last = code;
    const auto& addresses = CUrlConfig::singleton();
    HttpClient::singleton().send({
        .address = fillText(
            addresses.getCDKeyUrl(),
            {addresses.getLocalGameInfo()->gameIdText, GetMainPlayer()->getQoxID(), code}),
        .done =
            [&last, code](const HttpResponse& response) {
                const std::string result = response.ok ? codeResult(response.body) : "redeem_code_fail_tip_1";
                if (result == kCodeTaken && last == code) last.clear();
                showTip({.textId = result});
            },
    });
}

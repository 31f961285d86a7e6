#include "Logic/LogicAccount.h"

#include "App/AuthManager.h"
#include "App/PlatformImpl.h"
#include "Config/XmlFile.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/MadeHere.h"
#include "Engine/Java/JavaCallback.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"

static constexpr int kSendCoolDownSec = 120;
static constexpr char kAddressesKey[] = "MAIL_ACCOUNT_LIST_KEY";

static PlatformImpl& platform()
{
    return PlatformImpl::singleton();
}

// Requests

void LogicAccount::requestMailHasBind()
{
    m_bindRequested = false;
    platform().requestMailHasBind();
}

void LogicAccount::requestMailVerification(const std::string& address)
{
    platform().requestMailVerification(address);
}

void LogicAccount::sendMailVerifyCode(const std::string& address, bool kind)
{
    platform().sendMailVerifyCode(address, kind);
}

void LogicAccount::requestMailBind(const std::string& address, const std::string& code)
{
    m_bindRequested = true;
    platform().requestMailBind(address, code);
}

void LogicAccount::requestMailBind(
    const std::string& address, const std::string& code, const std::string& password)
{
    m_bindRequested = true;
    platform().requestMailBind(address, code, password);
}

void LogicAccount::forgetPassword()
{
    platform().forgetPassword();
}

void LogicAccount::requestMailLogin(const std::string& address, const std::string& password, int kind)
{
    platform().requestMailLogin(address, password, kind);
}

void LogicAccount::requestMailCreateAndLogin(
    const std::string& address, const std::string& password, const std::string& code)
{
    platform().requestMailCreateAndLogin(address, password, code);
}

// Questions

int64_t LogicAccount::getSendCD(const std::string& address, bool kind) const
{
    const auto* end = lookUp(m_sendEnds, std::pair(address, kind));
    return end ? *end - SSTimer::getServerTime() : 0;
}

int64_t LogicAccount::resetSendCD(const std::string& address, bool kind)
{
    return m_sendEnds[{address, kind}] = SSTimer::getServerTime() + kSendCoolDownSec;
}

int LogicAccount::getMailBindState() const
{
    const auto* binding = lookUp(m_bindings, GetMainPlayer()->getQoxID());
    return binding ? binding->state : 0;
}

std::string LogicAccount::getMailBindName() const
{
    const auto* binding = lookUp(m_bindings, GetMainPlayer()->getQoxID());
    return binding ? binding->address : "";
}

const std::vector<std::string>& LogicAccount::getSelfMailList()
{
    if (!std::exchange(m_hasAddresses, true))
        m_addresses = table::split(KeyValueStore::singleton().getString(kAddressesKey), ',');
    return m_addresses;
}

static bool isWord(char c)
{
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_';
}

// name@host.domain: words joined by '-', '+' or '.', then at least two labels of word characters and '-'.
bool LogicAccount::checkMailValid(const std::string& address)
{
    const size_t at = address.find('@');
    if (at == address.npos) return false;
    bool wordBefore = false;
    for (char c : address.substr(0, at)) {
        const bool isJoint = c == '-' || c == '+' || c == '.';
        if (!isWord(c) && !(isJoint && wordBefore)) return false;
        wordBefore = isWord(c);
    }
    if (!wordBefore) return false;
    int labels = 0;
    size_t length = 0; // of the present label
    for (char c : address.substr(at + 1)) {
        if (c == '.' ? !length : !isWord(c) && c != '-') return false;
        length = c == '.' ? 0 : length + 1;
        labels += length == 1;
    }
    return length && labels > 1;
}

bool LogicAccount::checkPasswordValid(const std::string& password)
{
    if (password.size() < 6 || password.size() > 16) return false;
    const auto kindOf = [](char c) { return c >= '0' && c <= '9' ? 0 : isWord(c) && c != '_' ? 1 : 2; };
    return std::ranges::any_of(password, [&](char c) { return kindOf(c) != kindOf(password[0]); });
}

// Answers

void LogicAccount::updateQOXSDKSendCD(const std::string& address, int seconds, bool kind)
{
    m_sendEnds[{address, kind}] = SSTimer::getServerTime() + seconds;
    raise("ACCOUNT_MAIL_UPDATE_CD");
}

void LogicAccount::retMailVerification(int result)
{
    raise("ACCOUNT_MAIL_VERIFY_RET", result);
}

void LogicAccount::retMailBind(int state, const std::string& address)
{
    m_bindings[GetMainPlayer()->getQoxID()] = {state, address};
    if (state == 1 && m_bindRequested) AuthManager::singleton().setBindAccountSuccessFlag(true);
    raise("ACCOUNT_MAIL_BIND_STATE");
}

void LogicAccount::retMailLogin(int result, const std::string& address)
{
    if (result) {
        showTip(
            {.textId = result == 3 ? "setting_account_mail_login_tip3" : "setting_account_mail_login_tip2"});
    } else if (!address.empty() && !std::ranges::count(getSelfMailList(), address)) {
        m_addresses.push_back(address);
        std::ranges::sort(m_addresses);
        std::string list;
        for (const auto& known : m_addresses)
            if (!known.empty()) list += (list.empty() ? "" : ",") + known;
        KeyValueStore::singleton().setString(kAddressesKey, list);
    }
    raise("ACCOUNT_MAIL_LOGIN_RET", result);
}

static void onVerifyCode(int seconds, const std::string& address, bool kind)
{
    LogicAccount::singleton().updateQOXSDKSendCD(address, seconds, kind);
}
static void onBindState(int state, const std::string& address)
{
    LogicAccount::singleton().retMailBind(state, address);
}
static void onVerification(int result)
{
    LogicAccount::singleton().retMailVerification(result);
}
static void onLogin(int result, const std::string& address)
{
    LogicAccount::singleton().retMailLogin(result, address);
}
JAVA_CALLBACK(com_jniCallback, retMailVerifyCodeCD, onVerifyCode, jni::Int, jni::Text, jni::Flag)
JAVA_CALLBACK(com_jniCallback, onMailBindState, onBindState, jni::Int, jni::Text)
JAVA_CALLBACK(com_jniCallback, onMailVerificationRet, onVerification, jni::Int)
JAVA_CALLBACK(com_jniCallback, onMailLoginResult, onLogin, jni::Int, jni::Text)

MADE_HERE(LogicAccount);

#pragma once
#include "Logic/Manager.h"

#include <map>
#include <string>
#include <vector>

// The e-mail account of the platform: an address can be bound to the game's account, and log in. Answers of the account
// service come as events: ACCOUNT_MAIL_UPDATE_CD, ACCOUNT_MAIL_BIND_STATE, and with a result ACCOUNT_MAIL_VERIFY_RET and
// ACCOUNT_MAIL_LOGIN_RET.
class LogicAccount final : public Manager<LogicAccount> {
public:
    void OnGameReloaded() override { m_bindings.clear(); } // the rest belongs to the device

    void requestMailHasBind();
    void requestMailVerification(const std::string& address);
    void sendMailVerifyCode(const std::string& address, bool kind);
    void requestMailBind(const std::string& address, const std::string& code);
    void requestMailBind(const std::string& address, const std::string& code, const std::string& password);
    void forgetPassword();
    void requestMailLogin(const std::string& address, const std::string& password, int kind);
    void requestMailCreateAndLogin(
        const std::string& address, const std::string& password, const std::string& code);

    // seconds until another mail; 0 or less: now
    int64_t getSendCD(const std::string& address, bool kind) const;
    int64_t resetSendCD(const std::string& address, bool kind); // answers its end
    int getMailBindState() const;                               // 1: bound
    std::string getMailBindName() const;
    const std::vector<std::string>& getSelfMailList(); // addresses that have logged in on this device
    static bool checkMailValid(const std::string& address);
    static bool checkPasswordValid(const std::string& password);

    // From the Java side
    void updateQOXSDKSendCD(const std::string& address, int seconds, bool kind);
    void retMailVerification(int result);
    void retMailBind(int state, const std::string& address);
    void retMailLogin(int result, const std::string& address);

private:
    struct Binding {
        int state = 0;
        std::string address;
    };
    std::map<uint64_t, Binding> m_bindings;                     // by account
    std::map<std::pair<std::string, bool>, int64_t> m_sendEnds; // server time
    std::vector<std::string> m_addresses;
    bool m_hasAddresses = false, m_bindRequested = false;
};

#pragma once
#include "Config/Language.h"
#include "Engine/Core/Signal.h"
#include "Engine/Core/Single.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

// What the settings file keeps for the game logic. Nothing: the file does not say, the owner keeps its own.
struct SStoredGameSettings {
    std::optional<int> serverId;
    std::optional<int64_t> loginId, guestId; // of the account and of the guest
    std::optional<bool> autoRecruit, googleStarShow;
};

// What the game keeps about the device between runs, and the language of its texts. The first use reads the settings file;
// start-up makes it before the game logic, whose managers take their values from here.
class CSystemEnvironment final : public Single<CSystemEnvironment> {
public:
    // Raised before the file is written: whoever owns a value puts it in.
    Signal<SStoredGameSettings&> saving;

    CSystemEnvironment();
    void init();
    bool openLacolFile(); // false, and nothing has changed: there is no readable file
    void saveLacolFile();
    // Whoever owns a setting reads it here in his `init`.
    const SStoredGameSettings& getGameSettings() const { return m_gameSettings; }

    // Where a known account logs in again at once.
    const std::string& getLoginSrvIP() const { return m_loginServer; }
    void setLoginSrvIP(const std::string& host) { m_loginServer = host; }
    uint16_t getLoginSrvPort() const { return 5999; }

    E_LANGUAGE_TYPE getCurLanguage() const { return m_language; }
    E_LANGUAGE_TYPE getLocalLanguage() const { return m_deviceLanguage; }
    void setCurLanguage(E_LANGUAGE_TYPE language); // texts that are loaded afterwards follow it
    void setLocalLanguage(E_LANGUAGE_TYPE language);
    static E_LANGUAGE_TYPE getlocalLanguageFormSystem();
    bool isEnglishVerson() const { return m_language <= kEnglish; }
    bool isRightToLeft() const { return m_language == kArabic || m_language == kUrdu; }

    void switchParticleSyetem(bool on);
    bool isOpenParticleSyetem() const { return m_particles; }
    const std::string& getDeviceID();
    static std::string getDeviceModel() { return "android"; }
    bool s_bLoginControlFlag; // test editions: account and login server are typed in on the login screen
    // Called at the next frame.
    void postCallOnce(std::function<void(float seconds)> function, const std::string& key);

private:
    void openGameConfigFile();
    void initLanguage();
    void checkLanguage();
    const bool m_keepsAccount; // the accounts and the login server are remembered between runs
    SStoredGameSettings m_gameSettings;
    std::string m_loginServer, m_deviceId;
    E_LANGUAGE_TYPE m_language = 0, m_deviceLanguage = 0;
    bool m_particles = true;
};
inline CSystemEnvironment& getSEInstance()
{
    return CSystemEnvironment::singleton();
}

int Version_StrToInt(const char* version); // 1.2.3 -> 1002003; null -> 0

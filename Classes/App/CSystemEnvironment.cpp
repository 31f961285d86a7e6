#include "App/CSystemEnvironment.h"

#include "App/AudioManager.h"
#include "App/PlatformImpl.h"
#include "Config/Text.h"
#include "Config/Version.h"
#include "Engine/App/Application.h"
#include "Engine/App/Scheduler.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Effects/Particles.h"
#include "Engine/Text/Label.h"

#include <tinyxml2.h>

#include <cstdlib>
#include <cstring>

static const std::string kSettingsFile = "user.tmp"; // in the writable directory

CSystemEnvironment::CSystemEnvironment()
    : s_bLoginControlFlag(CUrlConfig::singleton().getGameInfo()->loginControl != 0),
      m_keepsAccount(s_bLoginControlFlag)
{
}

void CSystemEnvironment::init()
{
    openLacolFile();
    openGameConfigFile();
    initLanguage();
}

template <class T>
static std::optional<T> numberOf(const tinyxml2::XMLElement& element, const char* attribute)
{
    const char* text = element.Attribute(attribute);
    return text ? std::optional(T(std::strtoll(text, nullptr, 10))) : std::nullopt;
}

static std::optional<bool> flagOf(const tinyxml2::XMLElement& element, const char* attribute)
{
    const auto number = numberOf<int>(element, attribute);
    return number ? std::optional(*number > 0) : std::nullopt;
}

bool CSystemEnvironment::openLacolFile()
{
    const Files& files = Files::singleton();
    tinyxml2::XMLDocument document;
    document.Parse(files.readText(files.getWritableDirectory() + kSettingsFile).c_str());
    const auto* root = document.Error() ? nullptr : document.RootElement();
    if (!root) return false;

    setCurLanguage(numberOf<int>(*root, "Language").value_or(0));
    AudioManager& audio = AudioManager::Instance();
    if (const auto closed = flagOf(*root, "CloseSound")) audio.SetAllSound(!*closed);
    if (const auto closed = flagOf(*root, "CloseBackgroundground")) audio.SetPlayBackgroundAudio(!*closed);
    if (const auto closed = flagOf(*root, "CloseEffectAudio")) audio.SetPlayEffectAudion(!*closed);
    if (const auto on = flagOf(*root, "Particle")) switchParticleSyetem(*on);

    m_gameSettings.serverId = numberOf<int>(*root, "ServerID");
    if (m_keepsAccount) {
        m_gameSettings.loginId = numberOf<int64_t>(*root, "QoxID");
        m_gameSettings.guestId = numberOf<int64_t>(*root, "GuestID");
        if (const char* address = root->Attribute("ServerIP")) m_loginServer = address;
    }
    m_gameSettings.autoRecruit = flagOf(*root, "AutoRecruit");
    m_gameSettings.googleStarShow = flagOf(*root, "GoogleStarShow");
    return true;
}

void CSystemEnvironment::saveLacolFile()
{
    saving(m_gameSettings);
    tinyxml2::XMLDocument document;
    document.InsertEndChild(
        document.NewDeclaration(R"(xml version="1.0" encoding="UTF-8" standalone="yes")"));
    auto* root = document.NewElement("List");
    document.InsertEndChild(root);
    const auto write = [root](const char* attribute, const auto& value) {
        if (value) root->SetAttribute(attribute, int64_t(*value));
    };
    const AudioManager& audio = AudioManager::Instance();
    write("Language", std::optional(m_language));
    write("CloseBackgroundground", std::optional(!audio.IsPlayBackgroundAudio()));
    write("CloseEffectAudio", std::optional(!audio.IsPlayEffectAudio()));
    write("Particle", std::optional(m_particles));
    write("ServerID", m_gameSettings.serverId);
    write("QoxID", m_gameSettings.loginId);
    write("GuestID", m_gameSettings.guestId);
    root->SetAttribute("ServerIP", m_loginServer.c_str());
    write("AutoRecruit", m_gameSettings.autoRecruit);
    write("GoogleStarShow", m_gameSettings.googleStarShow);

    tinyxml2::XMLPrinter printer;
    document.Print(&printer);
    Files::singleton().write(kSettingsFile, printer.CStr());
}

void CSystemEnvironment::openGameConfigFile()
{
    const auto& servers = LoginServerConfig::singleton().getLoginServers();
    if (m_keepsAccount && m_loginServer.empty() && !servers.empty()) m_loginServer = servers.front().first;
}

// Language

void CSystemEnvironment::setCurLanguage(E_LANGUAGE_TYPE language)
{
    m_language = language;
    TextConfigManager::singleton().curLanguage = language;
    const auto* info = CLanguageConfig::singleton().getLanguageInfo(language);
    textDirection().breakAtSpacesOnly = info && info->useSpaceSplit;
    textDirection().rightToLeft = isRightToLeft();
}

void CSystemEnvironment::setLocalLanguage(E_LANGUAGE_TYPE language)
{
    m_deviceLanguage = language;
    TextConfigManager::singleton().localLanguage = language;
}

E_LANGUAGE_TYPE CSystemEnvironment::getlocalLanguageFormSystem()
{
    std::string code = device().language;
    if (code == "zh") code = PlatformImpl::singleton().getCountry() == "CN" ? "zh-CN" : "zh-TW";
    if (code == "nb") code = "no";
    if (code == "in") code = "id";
    std::string known;
    for (E_LANGUAGE_TYPE type = kEnglish; CLanguageConfig::getLangueString(type, known); ++type)
        if (known == code) return type;
    return kEnglish;
}

void CSystemEnvironment::initLanguage()
{
    setLocalLanguage(getlocalLanguageFormSystem());
    if (m_language != 0 && CLanguageConfig::singleton().getLanguageInfo(m_language)) return;
    setCurLanguage(m_deviceLanguage);
    checkLanguage();
}

void CSystemEnvironment::checkLanguage()
{
    const std::string path = TextConfigManager::getTextFilePath();
    if (path.empty()) return;
    const auto* info = CLanguageConfig::singleton().getLanguageInfo(m_language);
    if (info && Files::singleton().exists(path + info->flag + ".xml")) return;
    logLine("CSystemEnvironment: error");
    setCurLanguage(kEnglish);
}

// Device

void CSystemEnvironment::switchParticleSyetem(bool on)
{
    m_particles = on;
    Particles::setEnabled(on);
}

const std::string& CSystemEnvironment::getDeviceID()
{
    if (m_deviceId.empty()) m_deviceId = PlatformImpl::singleton().getDeviceID();
    return m_deviceId;
}

void CSystemEnvironment::postCallOnce(std::function<void(float seconds)> function, const std::string& key)
{
    Scheduler::singleton().schedule(this, key, {.interval = 0, .repeat = 0}, std::move(function));
}

int Version_StrToInt(const char* version)
{
    uint32_t number = 0; // servers may send any digits
    for (const uint32_t weight : {1'000'000, 1'000, 1}) {
        if (!version) break;
        number += uint32_t(std::strtol(version, nullptr, 10)) * weight;
        version = std::strchr(version, '.');
        if (version) ++version;
    }
    return int(number);
}

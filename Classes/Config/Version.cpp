#include "Config/Version.h"

#include "Base/LookUp.h"
#include "Config/Text.h"
#include "Config/XmlFile.h"
#include "Engine/Core/MadeHere.h"

#include <cstdlib>

int Version_StrToEClientVersion(const std::string& version)
{
    const auto parts = table::split(version, '.');
    uint32_t number = 0;
    for (size_t i = 0; i < 4; ++i)
        number = number * 100 + (i < parts.size() ? std::atoi(parts[i].c_str()) : 0);
    return int(number);
}

static std::string urlFile() // of the current language; empty when it is unknown
{
    const auto* row =
        CLanguageConfig::singleton().getLanguageInfo(TextConfigManager::singleton().curLanguage);
    return "resource/local/url_android/url_" + (row ? row->flag : "en") + ".xml";
}

void CUrlConfig::loadData()
{
    const table::XmlFile xml(file);
    if (const auto* root = xml.root()) {
        auto& info = m_gameInfo;
        info.version = table::text(root, "version");
        info.clientVersion = Version_StrToEClientVersion(info.version);
        info.resourceVersion = table::number(root, "ResourceVersion");
        info.configTest = table::number(root, "configTest");
        info.show3thStor = table::number(root, "show3thStor");
        info.huaweiStore = table::number(root, "huaweiStore");
        info.loginControl = table::number(root, "LoginControl");
        const char* folder = info.configTest == 1 ? "ManifestFolder_Android_Test" : "ManifestFolder_Android";
        if (root->Attribute(folder)) info.manifestFolder = root->Attribute(folder);
    }
    const table::XmlFile urls(urlFile());
    m_localGameInfo.gameIdText = table::text(urls.child("setting"), "GameID");
}

void CUrlConfig::checkAndLoadFile()
{
    if (TextConfigManager::singleton().curLanguage != m_loadedLanguage) loadConfig();
}

void CUrlConfig::loadConfig()
{
    m_loadedLanguage = TextConfigManager::singleton().curLanguage; // even if it fails: once is enough
    const table::XmlFile xml(urlFile());
    if (!xml.root()) return;
    readGroups(xml.root());
    m_gameInfo.gameIdText = setting.GameID;
    m_gameInfo.gameId = std::atoll(setting.GameID.c_str());
    m_gameInfo.secretKey = setting.SecretKey;

    m_taskUrls.clear();
    const auto* quest = xml.child("quest");
    for (auto* a = quest ? quest->FirstAttribute() : nullptr; a; a = a->Next())
        m_taskUrls[a->Name()] = a->Value();
    m_weekUrls.clear();
    for (auto* e : table::childrenFrom(xml.child("week"), "item"))
        if (e->Attribute("url")) m_weekUrls.push_back(e->Attribute("url"));
}

const std::string& CUrlConfig::getUpdateVersonUrl() const
{
    return m_gameInfo.huaweiStore > 0 && !m_huaweiStoreUrl.empty() ? m_huaweiStoreUrl : m_updateVersonUrl;
}

std::string CUrlConfig::getTaskUrl(const char* name) const
{
    if (!name) return "";
    std::string key = name;
    if (m_gameInfo.huaweiStore > 0 && key == "QuestGoogleUrl") key = "QuestHuaweiUrl";
    return lookUp(m_taskUrls, key, "");
}

bool CUrlConfig::findChatGroupVerInfo(int server, int& version) const
{
    const auto* found = lookUp(m_chatGroupVersions, server);
    if (found) version = *found;
    return found;
}

void LoginServerConfig::loadData()
{
    const table::XmlFile xml(file);
    const auto trimmed = [](const table::Element* e) {
        const std::string text = e && e->GetText() ? e->GetText() : "";
        const size_t first = text.find_first_not_of(" \t\r\n");
        return first == text.npos ? "" : text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
    };
    for (auto* e : table::children(xml.root(), "array")) {
        const auto* first = e->FirstChildElement();
        const std::string host = trimmed(first);
        if (host.empty()) continue;
        const std::string port = trimmed(first->NextSiblingElement());
        m_servers.emplace_back(host, port.empty() ? 5999 : std::atoi(port.c_str()));
    }
}

MADE_HERE(CUrlConfig);

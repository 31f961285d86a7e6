#pragma once
#include "Config/GameConfigManager.h"
#include "Config/Groups.h"

#include <map>
#include <unordered_map>

// What this edition knows about itself.
struct GameConfigInfo {
    int64_t gameId = 0;
    std::string gameIdText;
    std::string version;   // as shown: 1.2.3
    std::string secretKey; // for the account service only; never log it
    int resourceVersion = 0;
    int configTest = 0;  // not 0: a test build
    int show3thStor = 0; // not 0: bound gold always pays
    int huaweiStore = 0; // above 0: that store's edition
    int loginControl = 0;
    std::string manifestFolder = "release/android/";
    int clientVersion = 0; // `version` as a number that can be compared
};

int Version_StrToEClientVersion(const std::string& version); // 1.2.3 -> 1020300

// The addresses of web pages and services in the current language, and the build's version. Empty: there is none.
class CUrlConfig final : public BaseConfig<CUrlConfig>, table::Groups {
public:
    static constexpr bool kMadeInOwnFile = true;
    static constexpr auto file = "resource/local/verson.xml";
    void loadData();
    void checkAndLoadFile(); // after the texts' language was set
    void loadConfig();

    const GameConfigInfo* getGameInfo() const { return &m_gameInfo; }
    const GameConfigInfo* getLocalGameInfo() const { return &m_localGameInfo; } // only the id as text
    int getQoxidcType() const { return setting.QOXIDC; }
    const std::string& getManifestFolder() const { return m_gameInfo.manifestFolder; }

    // Patterns with {1}, {2}, ...
    static constexpr char kStoreGame[] = "00000000000"; // {2} for the store of files; no server looks at it
    const std::string& getBattleFileUrl() const { return url.BattleFilePull; }
    const std::string& getActivityUrl() const { return url.ActivityUrl; }
    const std::string& getProductUrl() const { return url.ProductUrlUrl; }
    const std::string& getThirdPayUrl() const { return url.ThirdPayUrl; }
    const std::string& getCDKeyUrl() const { return url.CDKeyUrl; }
    const std::string& getProbabilityUrl() const { return url.ProbabilityUrl; }
    // Plain addresses
    const std::string& getFilePushUrl() const { return url.FilePush; }
    const std::string& getFaceBookUrl() const { return url.FackBookUrl; }
    const std::string& getChatReportUrl() const { return url.ChatReportUrl; }
    const std::string& getGraphAppId() const { return url.GraphAppId; } // this game on the social network
    const std::string& getGraphUrl() const { return m_graphUrl.empty() ? url.GraphUrl : m_graphUrl; }
    const std::string& getTranslationUrl() const { return m_translationUrl; }
    const std::string& getUpdateVersonUrl() const;
    std::string getTaskUrl(const char* name) const;
    const std::vector<std::string>& getWeekUrls() const { return m_weekUrls; }

    // Told by the server's configuration; null changes nothing.
    void setUpdateVersonUrl(const char* text) { set(m_updateVersonUrl, text); }
    void setHuaweiStoreUrl(const char* text) { set(m_huaweiStoreUrl, text); }
    void setTranslationUrl(const char* text) { set(m_translationUrl, text); }
    void setGraphUrl(const char* text) { set(m_graphUrl, text); }
    bool enableGroupChatCheck = false;
    void setChatGroupVerInfo(int server, int version) { m_chatGroupVersions[server] = version; }
    bool findChatGroupVerInfo(int server, int& version) const;
    void clearChatGroupVerInfo() { m_chatGroupVersions.clear(); }

private:
    static void set(std::string& member, const char* text)
    {
        if (text) member = text;
    }
    GROUP(setting, (string) GameID, (string) SecretKey, (int) QOXIDC);
    GROUP(
        url, (string) BattleFilePull, (string) FackBookUrl, (string) ActivityUrl, (string) ProductUrlUrl,
        (string) ThirdPayUrl, (string) CDKeyUrl, (string) ChatReportUrl, (string) ProbabilityUrl,
        (string) GraphUrl, (string) GraphAppId, (string) FilePush);
    GameConfigInfo m_gameInfo, m_localGameInfo;
    int m_loadedLanguage = 0;
    std::unordered_map<std::string, std::string> m_taskUrls;
    std::vector<std::string> m_weekUrls;
    std::string m_updateVersonUrl, m_huaweiStoreUrl, m_translationUrl, m_graphUrl;
    std::map<int, int> m_chatGroupVersions;
};

// Where to log in when the account service names no server.
class LoginServerConfig final : public BaseConfig<LoginServerConfig> {
public:
    static constexpr auto file = "resource/xml/login_server.xml";
    void loadData();
    const std::vector<std::pair<std::string, int>>& getLoginServers() const { return m_servers; }

private:
    std::vector<std::pair<std::string, int>> m_servers;
};

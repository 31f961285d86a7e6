// The server configuration: an XML document that the Java side fetches before each login. It says where to log in, which
// versions must update, when the servers rest, and which features are on.
#include "App/AssetsDownloaderArab.h"
#include "App/CSystemEnvironment.h"
#include "App/PlatformImpl.h"
#include "App/UtilArSetting.h"
#include "Base/LookUp.h"
#include "Config/Client.h"
#include "Config/Text.h"
#include "Config/Version.h"
#include "Config/XmlFile.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/Random.h"
#include "Engine/Java/JavaCallback.h"
#include "Logic/CGameLogic.h"
#include "Logic/CGlobalControl.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Protocol/AttributeMsg.h"

#include <cstdlib>

using table::children;
using table::Element;
using table::numbers;
using table::split;

static constexpr int kUsualPort = 5999;
static constexpr char kServerTimeKey[] = "LOGIN_CONFIG_SERVER_TIME", kAddressKey[] = "LOGIN_CONFIG_CLIENT_IP";

static std::string configFile()
{
    return CUrlConfig::singleton().getGameInfo()->gameIdText + "_loginData.tmp";
}

static bool parse(const std::string& document, tinyxml2::XMLDocument& xml)
{
    return xml.Parse(document.c_str(), document.size()) == tinyxml2::XML_SUCCESS && xml.RootElement();
}

// The texts of an element's children, by position: most entries of the document consist of them.
static std::string textOf(const Element* e)
{
    return e && e->GetText() ? e->GetText() : "";
}
static std::vector<std::string> textsIn(const Element& parent)
{
    std::vector<std::string> texts;
    for (const auto* e : children(&parent))
        texts.push_back(textOf(e));
    return texts;
}
static SLoginServer serverFrom(const std::vector<std::string>& texts)
{
    const int port = texts.size() > 1 && !texts[1].empty() ? std::atoi(texts[1].c_str()) : kUsualPort;
    return {texts.empty() ? "" : texts[0], uint16_t(port)};
}

// Asking for it

void CGameLogic::requestConfigInfo()
{
    m_document.clear();
    showLoginTip("login_error_connect_services_info");
    setLoginState(E_LoginState_Config);
    percentReached(12);
    PlatformImpl::singleton().requestGameConfig();
}

void CGameLogic::retConfigInfo(const std::string& document, int32_t serverTime, const std::string& address)
{
    m_configTime = serverTime;
    tinyxml2::XMLDocument xml;
    if (parse(document, xml)) {
        if (!address.empty()) m_clientAddress = address;
        m_document = document;
        saveServerConfig();
        return requestQoxID();
    }
    if (!parse(Files::singleton().readText(Files::singleton().getWritablePath(configFile())), xml)) {
        m_config.loginServers.clear(); // the built-in ones must do
        for (const auto& [host, port] : LoginServerConfig::singleton().getLoginServers())
            m_config.loginServers.push_back({host, uint16_t(port)});
        if (m_config.loginServers.empty()) {
            showLoginTip("login_error_connect_loginserver_info_failed");
            return errorReconnetConfirm("login_error_tip_10");
        }
    }
    requestQoxID();
}

void CGameLogic::saveServerConfig()
{
    if (m_document.empty()) return;
    Files::singleton().write(configFile(), m_document);
    if (m_configTime < 1) return;
    auto& store = KeyValueStore::singleton();
    store.setString(
        kServerTimeKey, std::to_string(m_configTime) + '-' + std::to_string(wallClockMs() / 1000));
    store.setString(kAddressKey, m_clientAddress);
}

bool CGameLogic::readServerConfig()
{
    if (!m_document.empty()) return analyzeServerConfig(m_document);
    return analyzeServerConfig(Files::singleton().readText(Files::singleton().getWritablePath(configFile())));
}

// Reading it

bool CGameLogic::analyzeServerConfig(const std::string& document)
{
    tinyxml2::XMLDocument xml;
    if (!parse(document, xml)) return false;
    const std::string stored = KeyValueStore::singleton().getString(kServerTimeKey);
    if (m_configTime < 1 && !stored.empty()) { // the platform did not tell it: the last one went on since
        const auto times = split(stored, '-');
        if (times.size() == 2)
            m_configTime = std::atoll(times[0].c_str()) + wallClockMs() / 1000 - std::atoll(times[1].c_str());
        m_clientAddress = KeyValueStore::singleton().getString(kAddressKey);
    }
    m_config = {};
    CUrlConfig::singleton().clearChatGroupVerInfo();
    auto& control = CGlobalControl::singleton();
    control.setLoadData(true);
    control.setMaintainStartTime("");
    control.setMaintainEndTime("");

    for (const auto* e : children(xml.RootElement())) {
        const std::string name = e->Name();
        if (name == "LoginServer" || name == "CheckLoginServer") readServers(*e);
        if (name == "Page") readPage(*e);
        if (name == "ResourceConfig") readResources(*e);
        if (name == "CountryServerConfig") readCountries(*e);
        if (name == "Update") readUpdate(*e);
        if (name != "LanguageServerConfig") continue;
        for (const auto* entry : children(e))
            if (const auto texts = textsIn(*entry); texts.size() > 1)
                m_config.languageServers[texts[0]] = std::atoi(texts[1].c_str());
    }
    if (!m_config.version.empty()) serverVersionKnown(m_config.version);
    if (const auto* review = getCheckLS()) {
        m_config.loginServers = {*review};
        m_serverId = CClientGlobalConfig::singleton().CheckServer.id;
    }
    showNoticeOrGoOn();
    return true;
}

void CGameLogic::readServers(const Element& section)
{
    const bool isReview = std::string(section.Name()) == "CheckLoginServer";
    for (const auto* e : children(&section)) {
        const auto texts = textsIn(*e);
        if (!isReview) m_config.loginServers.push_back(serverFrom(texts));
        if (isReview && texts.size() > 2 && !texts[2].empty())
            m_config.reviewServers[texts[2]] = serverFrom(texts);
    }
}

void CGameLogic::readPage(const Element& page)
{
    const auto text = [&](const char* name) { return textOf(page.FirstChildElement(name)); };
    m_config.maintenanceText = text("Message");
    m_config.notice = text("Notice");
    m_config.updateText = text("Update");
    m_config.requiredUpdateText = text("CompelUpdate");
}

void CGameLogic::readResources(const Element& section)
{
    auto& edition = UtilArSetting::singleton();
    if (const auto* address = section.FirstChildElement("CdnUrl"))
        edition.setUpdateUrlPrefix(address->GetText());
    for (const auto* e : children(section.FirstChildElement("HotUpdate"), "array"))
        if (const auto texts = textsIn(*e); texts.size() > 1)
            edition.insertVersionToMap(std::atoi(texts[0].c_str()), texts[1]);
}

void CGameLogic::readCountries(const Element& section)
{
    for (const auto* e : children(&section)) {
        const auto texts = textsIn(*e);
        const auto servers = texts.size() > 1 ? numbers(texts[1], ',') : std::vector<int>();
        if (servers.empty()) continue;
        for (auto country : split(texts[0], ',')) {
            for (char& letter : country)
                letter = char(std::tolower(uint8_t(letter)));
            m_config.countryServers[country] = servers[randomInt(0, int(servers.size()) - 1)];
        }
    }
}

void CGameLogic::readUpdate(const Element& section)
{
    auto& addresses = CUrlConfig::singleton();
    const std::string& client = addresses.getGameInfo()->version;
    const int version = Version_StrToInt(client.c_str());
    std::string versionWithoutCodes;
    for (const auto* e : children(&section)) {
        const std::string name = e->Name();
        if (name == "isMaintain") readMaintenance(*e);
        if (name == "shield_server") m_config.hiddenServers.clear();
        if (!e->GetText()) continue;
        const std::string text = e->GetText();
        if (name == "server") {
            for (int id : numbers(text, ','))
                m_config.maintainedServers.insert(id);
        } else if (name == "whitelist") {
            for (const auto& id : split(text, ','))
                m_config.exemptAccounts.insert(std::atoll(id.c_str()));
        } else if (name == "shield_server") {
            m_config.hiddenServers = numbers(text, ',');
        } else if (name == "url") {
            addresses.setUpdateVersonUrl(text.c_str());
        } else if (name == "huaweiUrl") {
            addresses.setHuaweiStoreUrl(text.c_str());
        } else if (name == "translation") {
            addresses.setTranslationUrl(text.c_str());
        } else if (name == "version") {
            m_config.version = text;
        } else if (name == "version_prompt") {
            m_config.isUpdateOffered |= version < Version_StrToInt(text.c_str());
        } else if (name == "version_compel") {
            m_config.isUpdateRequired = version < Version_StrToInt(text.c_str());
        } else if (name == "recommend") {
            calculateServerID(split(text, ','));
        } else if (name == "hideActiveCodeVersion") {
            versionWithoutCodes = text;
        } else if (name == "groupChatCheck") {
            for (const auto& entry : split(text, ';'))
                if (const auto pair = numbers(entry, ','); pair.size() == 2)
                    addresses.setChatGroupVerInfo(pair[0], pair[1]);
        } else {
            m_config.numbers[name] = std::atoi(text.c_str());
        }
    }
    if (versionWithoutCodes == client) m_config.numbers["showActiveCodeFlag"] = 0;
    readSwitches();
}

void CGameLogic::readMaintenance(const Element& section)
{
    m_config.isMaintained = std::atoi(textOf(section.FirstChildElement("state")).c_str()) > 0;
    CGlobalControl::singleton().setMaintainStartTime(textOf(section.FirstChildElement("startAt")));
    CGlobalControl::singleton().setMaintainEndTime(textOf(section.FirstChildElement("endAt")));
}

void CGameLogic::readSwitches() // those that the document names
{
    using C = CGlobalControl;
    static constexpr struct {
        const char* name;
        void (C::*set)(bool);
    } kSwitches[] = {
        {"RateShowFlag", &C::setShowGooglePraise},
        {"GoogleScoreFlag", &C::setTaskGiftFlag},
        {"OfferShowFlag", &C::setOfferShowFlag},
        {"VideoOfferShowFlag", &C::setVideoOfferShowFlag},
        {"LinkShowFlag", &C::setLinkShowFlag},
        {"EventShowFlag", &C::setEventShowFlag},
        {"EventCenterShowFlag", &C::setActiveFlag},
        {"LoginShowFlag", &C::setLoginShowFlag},
        {"BulletinPageShowFlag", &C::setBulletinShowFlag},
        {"FbLikeShowFlag", &C::setFbLikeShowFlag},
        {"FbRewardFlag", &C::setFbGiftFlag},
        {"showFansEventFlag", &C::setFunSwitch},
        {"showActiveCodeFlag", &C::setCDKeySwitch},
        {"CashShowFlag", &C::set3thCoinSwitch},
    };
    auto& control = C::singleton();
    for (const auto& entry : kSwitches)
        if (const int* value = lookUp(m_config.numbers, entry.name)) (control.*entry.set)(*value != 0);
    if (const int* value = lookUp(m_config.numbers, "event_tip")) control.setEventTipFlag(*value);
    CUrlConfig::singleton().enableGroupChatCheck = getServerSwitch("enableGroupChatCheck") != 0;
}

int CGameLogic::getServerSwitch(const std::string& name) const
{
    const int* value = lookUp(m_config.numbers, name);
    return value ? *value : 0;
}

// One of the recommended servers, "id:weight" each, by chance.
void CGameLogic::calculateServerID(const std::vector<std::string>& recommended)
{
    std::vector<std::pair<int, int64_t>> servers; // with the sum of the weights so far
    int64_t total = 0;
    for (const auto& text : recommended) {
        const auto pair = numbers(text, ':');
        if (pair.size() < 2) continue;
        total += std::max(0, pair[1]);
        servers.emplace_back(pair[0], total);
    }
    if (servers.empty()) return;
    m_serverId = servers[0].first; // when nothing has a weight
    const int64_t chosen = randomInt(0, int(std::clamp<int64_t>(total, 1, INT_MAX)) - 1);
    const auto found = std::ranges::find_if(servers, [&](const auto& s) { return s.second > chosen; });
    if (found != servers.end()) m_serverId = found->first;
}

const SLoginServer* CGameLogic::getCheckLS() const
{
    return lookUp(m_config.reviewServers, CUrlConfig::singleton().getGameInfo()->version);
}

// What follows from it

bool CGameLogic::isMaintainedForPlayer() const
{
    const auto& player = *GetMainPlayer();
    if (m_config.exemptAccounts.contains(int64_t(player.getQoxID()))) return false;
    const int server = player.getServerId();
    if (!m_config.isMaintained && !(server && m_config.maintainedServers.contains(server))) return false;
    const int64_t start = CGlobalControl::singleton().getMaintainStartTimeInt();
    const int64_t end = CGlobalControl::singleton().getMaintainEndTimeInt();
    if (!start || !end) return true;
    return start <= m_configTime && m_configTime < end;
}

void CGameLogic::showNoticeOrGoOn()
{
    if (m_config.isUpdateRequired) {
        setLoginState(E_LoginState_UpdateRequired);
        return noticeDue({.kind = SLoginNotice::UpdateRequired, .text = m_config.requiredUpdateText});
    }
    if (!m_config.isUpdateOffered) return goOnToUpdates();
    setLoginState(E_LoginState_UpdateOffered);
    noticeDue({
        .kind = SLoginNotice::UpdateOffered,
        .text = m_config.updateText,
        .goOn = [this] { goOnToUpdates(); },
        .isMaintained = isMaintainedForPlayer(),
    });
}

void CGameLogic::goOnToUpdates()
{
    if (isMaintainedForPlayer()) {
        setLoginState(E_LoginState_Maintenance);
        return noticeDue({
            .kind = SLoginNotice::Maintenance,
            .text = m_config.maintenanceText,
            .value = m_configTime,
        });
    }
    if (m_config.loginServers.empty())
        errorReconnetConfirm("login_error_tip_12");
    else
        checkUpdate();

    const bool isTest = CUrlConfig::singleton().getGameInfo()->configTest;
    std::string bulletin = m_config.notice;
    for (const auto& server : m_config.loginServers)
        if (isTest) bulletin += '\n' + server.host + ':' + std::to_string(server.port);
    if (isTest || CGlobalControl::singleton().getBulletinShowFlag()) bulletinDue(bulletin);
    if (CGlobalControl::singleton().getEventShowFlag()) eventPageDue();
}

void CGameLogic::checkUpdate()
{
    AssetsDownloaderArab::singleton().checkUpdate();
}

void CGameLogic::retryUpdate()
{
    AssetsDownloaderArab::singleton().retryUpdate();
}

void CGameLogic::offerUpdate(int64_t bytes)
{
    askPlayer({
        .textId = "update_content",
        .values = {FormateNumber(bytes)},
        .blocks = true,
        .answered =
            [this](int event) {
                if (event == Questions::kConfirmed) return AssetsDownloaderArab::singleton().startUpdate();
                exitGame();
            },
    });
}

void CGameLogic::errorUpdateConfirm()
{
    askPlayer({
        .textId = "update_error_failed",
        .buttonTextId = "update_error_retry",
        .blocks = true,
        .answered = [this](int event) { event == Questions::kConfirmed ? retryUpdate() : exitGame(); },
    });
}

// Features that only newer clients have

void CGameLogic::onSynVersionControl(const CMSG_SYN_VERSION_CONTROL& m)
{
    m_versionControl = m.versionTable;
}

bool CGameLogic::IsFunctionThisVersionOpened(int feature) const
{
    const auto* lowest = lookUp(m_versionControl, uint16_t(feature));
    return !lowest || uint32_t(CUrlConfig::singleton().getGameInfo()->clientVersion) >= *lowest;
}

static void onGameConfig(const std::string& document, int32_t serverTime, const std::string& address)
{
    CGameLogic::singleton().retConfigInfo(document, serverTime, address);
}
JAVA_CALLBACK(com_jniCallback, retGameConfig, onGameConfig, jni::Text, jni::Long, jni::Text)

// What the server configuration leads to: a notice, the update of the files, or the login server.
#include "App/AssetsDownloaderArab.h"
#include "App/PlatformImpl.h"
#include "Base/LookUp.h"
#include "Config/Client.h"
#include "Config/Version.h"
#include "Config/XmlFile.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Java/JavaCallback.h"
#include "Logic/CGameLogic.h"
#include "Logic/CGlobalControl.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Account/AttributeMsg.h"

#include <cstdlib>

static constexpr char kServerTimeKey[] = "LOGIN_CONFIG_SERVER_TIME", kAddressKey[] = "LOGIN_CONFIG_CLIENT_IP";

static std::string configFile()
{
    return CUrlConfig::singleton().getGameInfo()->gameIdText + "_loginData.tmp";
}
static std::string storedConfig()
{
    const auto& files = Files::singleton();
    return files.readText(files.getWritablePath(configFile()));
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
    if (ServerConfig::isReadable(document)) {
        if (!address.empty()) m_clientAddress = address;
        m_document = document;
        saveServerConfig();
        return requestQoxID();
    }
    if (!ServerConfig::isReadable(storedConfig())) {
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
    return analyzeServerConfig(storedConfig());
}

// Reading it

bool CGameLogic::analyzeServerConfig(const std::string& document)
{
    ServerConfig config;
    if (!config.read(document)) return false;
    m_config = std::move(config);
    const std::string stored = KeyValueStore::singleton().getString(kServerTimeKey);
    if (m_configTime < 1 && !stored.empty()) { // the platform did not tell it: the last one went on since
        const auto times = table::split(stored, '-');
        if (times.size() == 2)
            m_configTime = std::atoll(times[0].c_str()) + wallClockMs() / 1000 - std::atoll(times[1].c_str());
        m_clientAddress = KeyValueStore::singleton().getString(kAddressKey);
    }
    if (!m_config.version.empty()) serverVersionKnown(m_config.version);
    if (m_config.recommendedServer) m_serverId = m_config.recommendedServer;
    if (const auto* review = getCheckLS()) {
        m_config.loginServers = {*review};
        m_serverId = CClientGlobalConfig::singleton().CheckServer.id;
    }
    showNoticeOrGoOn();
    return true;
}

int CGameLogic::getServerSwitch(const std::string& name) const
{
    return lookUp(m_config.numbers, name, 0);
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
    if (m_config.loginServers.empty()) return errorReconnetConfirm("login_error_tip_12");
    if (m_eLoginState >= E_LoginState_UpdateOffered) setLoginState(E_LoginState_Config); // the notice is over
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
        .stands = Stands::Lasts,
        .blocks = true,
        .hasCloseButton = false,
        .outsideTapCloses = false,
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
        .stands = Stands::Lasts,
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

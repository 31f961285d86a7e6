/*
 * Shows the servers as a list, with the emperor above it when there is one. A cell presents one
 * server: its name, king, banner, castle picture, title and the time its protection still lasts; a
 * tap on the castle leads to that server's map. The screen rebuilds the list from CUserManager
 * when it opens and whenever dominion castles or the emperor's offices change. The same pass
 * decides whether the player, as king of his own server, may see the buttons for its name and
 * banner.
 */
#include "UI/Map/Servers/CServerMapMainUI.h"

#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Map.h"
#include "Config/Xml/EmperorWar.h"
#include "Config/Xml/WorldMap.h"
#include "Logic/CMergeServerManager.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/Map/KingdomMap.h"
#include "UI/Empire/EmperorHonourUI.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/CBaseUIHelper.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Map/MapWays.h"
#include "UI/Map/Servers/CServerMapBanner.h"

// Remembers the picture from the layout before show() replaces it. A cell that is filled again for
// a server without a picture of its own can thus return to it.
void CServerMapServer::bindController()
{
    if (const auto* castle = ui.find(Name<ImageView>("m_pImgBuilding"))) m_usualCastle = castle->getPicture();
}

void CServerMapServer::show(const SServerInfo& server)
{
    const int id = int(server.serverId);
    if (server.serverName.empty())
        ui.text("m_pTextCountry", "servermap_server", id);
    else
        ui.text("m_pTextCountry", "servermap_server_new", id, server.serverName);
    if (server.kingName.empty())
        ui.text("m_pTextCountryName", "servermap_noking_1");
    else
        ui.text("m_pTextCountryName", "servermap_king", server.kingName);
    const auto* look = CServerMapConfigManager::singleton().getServerMapConfig(id);
    ui.image("m_pImgBuilding", look ? look->icon : m_usualCastle);
    const auto* banner = BannerInfoConfig::singleton().getBannerInfoCfg(server.bannerId);
    ui.show("m_pImgFlag", banner);
    if (banner) ui.image("m_pImgFlag", banner->Icon);
    ui.show("m_pFileNode_effice", id == KingdomMap::singleton().getSelfServerID());
    showSafety(server);
    showTitle(id);
    ui.enable("m_pBuilding", !server.viewLocked);
    SetNodeGray(this, server.viewLocked);
    // Only the server changes: the jump goes to the same coordinates as the player's own position.
    ui.click("m_pBuilding", [id] { goToPlace({id, KingdomMap::singleton().getSelfPos()}); });
}

// A running merge takes precedence and brings its own time. Otherwise the time counts from the
// server's opening, and only for players whose highest castle has reached the level in the rules;
// for others nothing is shown.
void CServerMapServer::showSafety(const SServerInfo& server)
{
    const int id = int(server.serverId);
    const auto& rules = CGlobalConfig::singleton().Migrate;
    int64_t left = 0;
    const auto merge = CMergeServerManager::singleton().isServerInMerge(id);
    if (merge) {
        left = merge->secondsLeft;
    } else if (CBuildingDataManager::singleton().getHighestLvl(kCastle) >= rules.CastleLevel) {
        const auto* own = Move_server_timeXml::singleton().getCellByKey(id);
        const int64_t age = std::max<int64_t>(0, SSTimer::getServerTime() - server.openTime);
        // A server's own row overrides the general time. With 86400 seconds, a server opened 80000
        // seconds ago has 6400 left, and one opened 90000 seconds ago has 0. An opening time still
        // ahead counts as age 0, so no more than the full time is shown.
        left = std::max<int64_t>(0, (own ? own->time : rules.Time) - age);
    }
    // During a merge the panel is shown even when no time is left; the text needs time that is
    // left.
    ui.show("m_pPanelSafe", merge || left > 0);
    ui.show("m_pTextSafeTime", left > 0);
    if (left > 0)
        ui.countdown("m_pTextSafeTime", own, left, [this, merge] {
            // When the countdown ends, a merge loses only its time and keeps the panel, while the
            // protection of a new server ends with the whole panel.
            merge ? ui.hide("m_pTextSafeTime") : ui.hide("m_pPanelSafe");
        });
}

void CServerMapServer::showTitle(int server)
{
    const auto& war = CEmperorWarActivityManager::singleton();
    const auto* title = war.GetServerOfficialByServerID(unsigned(server));
    // The title needs both an office given to this server and a config row for that office; if
    // either is missing, the picture is hidden.
    const auto* row =
        title ? World_champion_s_titleXml::singleton().getCellByKey(int(title->officialId)) : nullptr;
    ui.show("m_pImgOfficail", row);
    if (row) ui.image("m_pImgOfficail", row->Icon);
    ui.localise("m_pBtnSet");
    // Only the emperor sees this button. It opens the appointment page with this server already as
    // the target.
    ui.show("m_pBtnSet", war.GetPlayerOfficialID() == war.kEmperor);
    ui.click("m_pBtnSet", [server] {
        using Data = EmperorHonourUIData;
        showUniqueDialog<EmperorHonourUI>({.mode = Data::Appoint, .page = Data::Servers, .target = server});
    });
}

// A change is free again after some time.
template <class Screen>
static void changeKingdom(int64_t secondsLeft)
{
    // Rounds up to whole minutes: 61 seconds read as 2, and a single second as 1, so a wait that
    // is not over does not read as 0.
    if (secondsLeft > 0) return CSystemTip::showTid("serverlist_cname_money_3", (secondsLeft + 59) / 60);
    showUniqueDialog<Screen>();
}

void CServerMapMainUI::bindController()
{
    ui.localise("m_pTextMainland", "m_pBtnView");
    ui.click("m_pEditKingName", [] {
        changeKingdom<CServerMapChangeCountryName>(CUserManager::singleton().getCanSetNameTime());
    });
    ui.click("m_pEditKingFlag", [] {
        changeKingdom<CServerMapBanner>(CUserManager::singleton().getCanSetBannerTime());
    });
    ui.click("m_pBtnView", [] { showUniqueDialog<EmperorHonourUI>(); });
    listen("DOMINIONCASTLE_UPDATE", [this] { refreshData(); });
    listen(CEmperorWarActivityManager::singleton().officesChanged, [this] { refreshData(); });
}

void CServerMapMainUI::initControls()
{
    askServer(*this, [] {
        auto& war = CEmperorWarActivityManager::singleton();
        war.requestWorldBattleJob();
        war.requestWorldBattleCountry();
    });
    // Fills the list with what is known already, without waiting for the answers to the requests
    // above.
    refreshData();
    const auto& servers = CUserManager::singleton().getServerList();
    const auto own = servers.find(GetMainPlayer()->getServerId());
    // Must come after refreshData(), which fills the rows in the order of this same server list.
    // The distance from its beginning is therefore the row: the third server is row 2.
    if (own != servers.end()) m_servers.showRow(size_t(std::distance(servers.begin(), own)));
}

void CServerMapMainUI::showEmperor(bool on) // above the list
{
    constexpr float kGap = 16;
    ui.show("Panel_God", on);
    auto* list = ui.find(Name<Layout>("m_pPanelList"));
    const Node* emperor = ui.find(Name<>("Panel_God"));
    if (!list || !emperor) return;
    // The lower edge of the list stays and only its height changes. With the emperor's panel at y
    // = 600 and 100 high, the top is 584 when it is shown and 700 when it is not; a list at y = 50
    // is then 534 or 650 high. This relies on both positions being lower edges in the same parent.
    const float bottom = emperor->getPosition().y,
                top = on ? bottom - kGap : bottom + emperor->getContentSize().h;
    list->setContentSize({list->getContentSize().w, top - list->getPosition().y});
}

void CServerMapMainUI::refreshData()
{
    const auto& war = CEmperorWarActivityManager::singleton();
    const auto* emperor = war.GetPlayerOfficial(war.kEmperor);
    showEmperor(war.GetEmperorServerID() && emperor);
    if (emperor)
        ui.text(
            "m_pTextEmperorName", "server_map_lord_name", emperor->playerName, int(war.GetEmperorServerID()));
    const auto* home = CUserManager::singleton().getServerInfo(GetMainPlayer()->getServerId());
    // A server without a king has an empty name there, which must not match a player whose own
    // name is empty.
    const bool isKing = home && !home->kingName.empty() && home->kingName == GetMainPlayer()->getName();
    ui.show("m_pEditKingName", isKing);
    ui.show("m_pEditKingFlag", isKing);
    // The rows get copies, in the order of the server list, which initControls() counts on.
    std::vector<SServerInfo> servers;
    for (const auto& [id, server] : CUserManager::singleton().getServerList())
        servers.push_back(server);
    m_servers.fill(std::move(servers));
}

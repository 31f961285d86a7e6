#include "UI/Map/Servers/CServerMapMainUI.h"

#include "Config/Dominion.h"
#include "Config/Map.h"
#include "Logic/CUserManager.h"
#include "Logic/Map/KingdomMap.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/Servers/CServerMapBanner.h"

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
    if (const auto* look = CServerMapConfigManager::singleton().getServerMapConfig(id))
        ui.image("m_pImgBuilding", look->icon);
    const auto* banner = BannerInfoConfig::singleton().getBannerInfoCfg(server.bannerId);
    ui.show("m_pImgFlag", banner);
    if (banner) ui.image("m_pImgFlag", banner->Icon);
    ui.show("m_pFileNode_effice", id == KingdomMap::singleton().getSelfServerID());
    ui.allow("m_pBuilding", !server.viewLocked);
    ui.click("m_pBuilding", [id] {
        const Vec2 at = KingdomMapView::singleton().getCenterPos();
        KingdomMapView::singleton().focusFromUI(id, int(at.x), int(at.y));
    });
}

// A change is free again after some time.
template <class Screen>
static void change(int64_t secondsLeft)
{
    if (secondsLeft > 0) return CSystemTip::showTid("serverlist_cname_money_3", (secondsLeft + 59) / 60);
    showUniqueDialog<Screen>();
}

void CServerMapMainUI::bindController()
{
    ui.localise("m_pTextMainland");
    ui.click("m_pEditKingName", [] {
        change<CServerMapChangeCountryName>(CUserManager::singleton().getCanSetNameTime());
    });
    ui.click(
        "m_pEditKingFlag", [] { change<CServerMapBanner>(CUserManager::singleton().getCanSetBannerTime()); });
    listen(KingdomMap::singleton().serverListChanged, [this] { initControls(); });
}

void CServerMapMainUI::initControls()
{
    const auto* home = CUserManager::singleton().getServerInfo(GetMainPlayer()->getServerId());
    const bool isKing = home && !home->kingName.empty() && home->kingName == GetMainPlayer()->getName();
    ui.show("m_pEditKingName", isKing);
    ui.show("m_pEditKingFlag", isKing);
    std::vector<SServerInfo> servers;
    for (const auto& [id, server] : CUserManager::singleton().getServerList())
        servers.push_back(server);
    m_servers.fill(std::move(servers));
}

#include "UI/Map/Menus/MenuInfos.h"

#include "Config/Client.h"
#include "Config/Monster.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Map/MarchSpeed.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Texts/TextActions.h"
#include "UI/Map/Favorite/CFavoriteUI.h"
#include "UI/Map/SharePlace.h"
#include "UI/March/MarchStart.h"

void MenuInfo_CoordOnly::setTitle(const std::string& name)
{
    ui.plain("m_pTextName", name);
    ui.show("m_pImageNameBg", !name.empty());
}

void MenuInfo_CoordOnly::setShare(const std::string& line)
{
    m_share = line;
    ui.show("m_pPanelShare", !line.empty());
    ui.click("m_pPanelShare", [line] { sharePlace(line); });
}

void MenuInfo_CoordOnly::setCoord(int x, int y)
{
    setShare(createFavoriteShare(x, y, KingdomMap::singleton().getCurrentServer()));
    ui.plain("m_pTextCoordinate", "X: " + std::to_string(x) + ", Y: " + std::to_string(y));
    const KingdomMap& map = KingdomMap::singleton();
    ui.show("m_pLayerBtn", !BattleMapVisit::getLookedAt());
    ui.click("m_pLayerBtn", [=, this, server = map.getCurrentServer()] {
        showUniqueDialog<CFavoriteRefreshUI>({.x = x, .y = y, .serverId = server, .share = m_share});
    });
}

void MenuInfo_Resource::setResource(const SResourceSyncInfoBase& field, int64_t receivedMs)
{
    const auto* row = CResourceConfig::singleton().getResourceConfigInfo(field.resourceId);
    const auto* icon = row ? CClientGlobalConfig::singleton().getUICommonIcon(row->type) : nullptr;
    if (icon) ui.image("m_pImageCurrency", icon->Icon);
    ui.plain("m_pTextCurrency_Value", getFormatCount(field.resourceAmount));
    constexpr int kGold = 1;
    const bool isOwn = GetMainPlayer()->isSelf(uint64_t(field.occupierId));
    if (!field.occupierId || !field.collectSpeed || (row && row->type == kGold && !isOwn)) return;
    const double perSec = field.collectSpeed / 10000.0, amount = field.resourceAmount;
    const auto left = [=] {
        const double seconds = double(SSTimer::getTimeCountMS() - receivedMs) / 1000;
        return std::max(0.0, amount - seconds * perSec);
    };
    if (Node* text = ui.find(Name<Text>("m_pTextCurrency_Value")))
        text->runAction(CCustomTextAction::create(
            float(left() / perSec), [left](float) { return getFormatCount(int64_t(left())); }));
}

void MenuInfo_Resource::setWorker(const std::string& name)
{
    ui.show("m_pPanelWorker", !name.empty());
    ui.text("m_pTextWorker", "build_operate_text_name", name);
}

static const char* purposeOf(int kind)
{
    return kind >= kMarchHome                               ? "map_march_purpose_2"
        : kind == kMarchScout || kind == kMarchScoutInvader ? "w_map_12"
        : kind == kMarchTrade                               ? "w_map_11"
                                                            : "map_march_purpose_1";
}

void MenuInfo_MarchLine::setInfo(const ModelMarchInfo& march)
{
    setTitle(tr(purposeOf(march.marchType)));
    setShare("");
    ui.hide("m_pLayerBtn");
    ui.countdown("m_pTextCoordinate", "map_march_time", march.job().secondsLeft(), {});
}

void MenuInfo_March::askName(int64_t player)
{
    listen(KingdomMap::singleton().nameCame, [this, player](const CMSG_SYNC_NAME_INFO& m) {
        if (m.playerId == player) setTitle(getNameWithLeague(m.leagueShortName, m.playerName));
    });
    KingdomMap::singleton().reqNameInfo(player);
}

void MenuInfo_March::setExpedition(const ModelMarchInfo& march)
{
    setShare("");
    follow(*this, [this, id = march.marchId] { // it may be sped up
        if (const ModelMarchInfo* now = KingdomMap::singleton().getMarch(id))
            ui.countdown(
                "m_pTextExpedition", "map_march_expedition", now->job().secondsLeft(), {},
                tr(purposeOf(now->marchType)));
    });
}

#include "UI/Map/Placement/PlaceInfoUI.h"

#include "Config/Item.h"
#include "Config/Xml/Item.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Map/Departure.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

static const PlacementXml::Cell* placementRow(const SPlacementSynInfo& placed)
{
    return PlacementXml::singleton().getCellByKey(int(placed.placementId));
}

template <class Screen>
static void showTimeLeft(Screen& screen, const SPlacementSynInfo& placed)
{
    const int64_t left = placed.endTime - SSTimer::getServerTime();
    if (left > 0) screen.ui.countdown("m_pTextTime", own, left, [&screen] { screen.closeUI(); });
}

void PlaceInfoUI::initData(const SPlacementSynInfo& placed)
{
    const auto* row = placementRow(placed);
    if (!row) return;
    ui.plain("m_pTextPlayerName", getNameWithLeague(placed.leagueShortName, placed.playerName));
    if (const auto* item = ItemConfig::singleton().getItemInofByID(row->Item))
        ui.text("m_pTextItemName", item->NameID);
    ui.text("m_pTextItemInfo", row->Info);
    showTimeLeft(*this, placed);
}

void PlaceDestroyUI::bindController()
{
    ui.localise("m_pTextTitle");
    ui.click("m_pButtonConfirm", [this] { confirm(); });
}

void PlaceDestroyUI::initData(const SPlacementSynInfo& placed)
{
    const auto* row = placementRow(placed);
    if (!row) return;
    ui.text("m_pTextContent", own, row->DelCost);
    follow(*this, [this, row] { showGold(ui, "m_pTextGold", row->DelCost); });
    showTimeLeft(*this, placed);
}

void PlaceDestroyUI::confirm()
{
    constexpr int kTakeDown = 31; // a march
    const auto* row = placementRow(data);
    if (!row) return;
    if (const int64_t missing = row->DelCost - GetMainPlayer()->getValue(kAttrGold); missing > 0)
        return CMessageBoxMgr::singleton().buyResource(kAttrGold, missing);
    if (isSettingOff(data.objectId) || !HeroQueueDataManager::singleton().canExpedition()) return;
    KingdomMap::singleton().doMarch(kTakeDown, {float(data.tileX), float(data.tileY)}, data.objectId, {});
    closeUI();
}

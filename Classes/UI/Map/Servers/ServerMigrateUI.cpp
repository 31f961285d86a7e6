#include "UI/Map/Servers/ServerMigrateUI.h"

#include "Base/DateTime.h"
#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Shop.h"
#include "Config/Xml/WorldMap.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CMergeServerManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

// A new kingdom is closed for a while; whoever is young himself may come with a ticket.
struct Youth {
    int64_t ageSec = 0, closedSec = 0;
    bool isClosed() const { return ageSec < closedSec; }
    static bool isOpenToThePlayer()
    {
        return CBuildingDataManager::singleton().getHighestLvl(kCastle) < CGlobalConfig::singleton().Migrate.CastleLevel &&
            GetMainPlayer()->getExtraAttr(kExtraMigrationTimes) > 0;
    }
};

static Youth youthOf(int server)
{
    const auto* info = CUserManager::singleton().getServerInfo(server);
    if (!info) return {};
    const auto* own = Move_server_timeXml::singleton().getCellByKey(server);
    return {
        std::max<int64_t>(0, SSTimer::getServerTime() - info->openTime),
        own ? own->time : CGlobalConfig::singleton().Migrate.Time};
}

static std::string FormatMigrateServerTime(int64_t seconds)
{
    return std::to_string(seconds / 86400) + 'D';
}

void ServerMigrateUI::bindController()
{
    ui.localise(
        "m_pTextTitle", "m_pTextResourceTitle", "m_pTextLeagueTitle", "m_pTextLeagueLeader1",
        "m_pTextLeagueLeader2", "m_pTextArmy1", "m_pTextArmy2", "m_pButtonConfirm");
    ui.click("m_pButtonConfirm", [this] { onBtnConfirm(); });
    listen("USERMANAGER_UPDATE_MIGRATE_COST", [this] { updateMigrateCost(); });
    listen(ItemManager::singleton().itemsChanged, [this](auto&, auto&) { updateMigrateCost(); });
    listen(HeroQueueDataManager::singleton().marchesChanged, [this] { updateMigrateCost(); });
}

void ServerMigrateUI::initData(const int& server)
{
    data = server;
    CUserManager::singleton().requestRankMigrateCost(server);
    showLimits();
    updateMigrateCost();
}

ServerMigrateUI::Tickets ServerMigrateUI::tickets()
{
    const auto* good =
        CItemShopConfig::singleton().getItemShopCfgInfoByID(CGlobalConfig::singleton().ServerMigrate.ShopId);
    Tickets all{.needed = CUserManager::singleton().getMigrateCost()};
    if (!good) return all;
    all.item = good->valueType, all.shopId = good->ID, all.price = good->priceValue;
    all.owned = ItemManager::singleton().getItemCount(all.item) +
        int(std::max<int64_t>(0, GetMainPlayer()->getExtraAttr(kExtraMigrationTimes)));
    return all;
}

void ServerMigrateUI::showLimits()
{
    static const std::map<int, const char*> kTexts = {
        {kAttrFood, "m_pTextFood"},
        {kAttrWood, "m_pTextWood"},
        {kAttrIron, "m_pTextIron"},
        {kAttrSilver, "m_pTextSilver"}};
    for (const auto& limit : CGlobalConfig::singleton().MoveServer.ResLimit) {
        const auto text = kTexts.find(int(limit.id));
        if (text == kTexts.end()) continue;
        const int64_t has = GetMainPlayer()->getValue(int(limit.id));
        ui.text(
            text->second, has > limit.value ? "expedition_value_red" : "expedition_value",
            getFormatCount(has), getFormatCount(limit.value));
    }
}

void ServerMigrateUI::updateMigrateCost()
{
    const bool leads = MapFriends::isLeader();
    const bool marches = HeroQueueDataManager::singleton().haveExpedition();
    ui.show("m_pTextLeagueLeader1", !leads);
    ui.show("m_pTextLeagueLeader2", leads);
    ui.show("m_pTextArmy1", !marches);
    ui.show("m_pTextArmy2", marches);
    const Tickets now = tickets();
    if (auto* cell = ItemCellUI::createItemCell(ui.find(Name<>("m_pPanelItem")))) {
        cell->setItemID(now.item);
        cell->hideItemCount();
    }
    ui.text(
        "m_TextNeedNum", now.missing() ? "expedition_value_red" : "expedition_value", now.owned, now.needed);
    const int64_t free = CUserManager::singleton().getMigrateTime() +
        CClientGlobalConfig::singleton().MigrateConfig.time - SSTimer::getServerTime();
    ui.show("m_pPanelTimeCD", free > 0);
    if (free > 0) ui.countdown("m_pTextTimeCD", own, free, [this] { updateMigrateCost(); });
    ui.allow("m_pButtonConfirm", !leads && !marches && free <= 0);
}

void ServerMigrateUI::onBtnConfirm()
{
    const Tickets now = tickets();
    if (!now.missing()) {
        KingdomMap::singleton().sendMoveCastleByServer(now.item);
        return closeUI();
    }
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"move_server_tip_gold", {now.missing()}},
         .buttonText = "item_pop_btn_01",
         .cost = int64_t(now.price) * now.missing(),
         .checkGold = true},
        [now](eMessageBoxEvent event) {
            if (event == kBoxConfirmed)
                MessageSubject::singleton().send(CMSG_ITEM_SHOP_BUY_REQUEST{
                    .shopId = now.shopId, .count = now.missing(), .callerFlag = 2});
        });
}

void onServerMigrate()
{
    const int server = KingdomMap::singleton().getCurrentServer();
    auto& boxes = CMessageBoxMgr::singleton();
    if (const Youth youth = youthOf(server); youth.isClosed() && !youth.isOpenToThePlayer()) {
        boxes.showTip({"move_server_note_8", FormatTimeString(youth.ageSec, 4), FormatMigrateServerTime(youth.closedSec)});
        return;
    }
    if (const auto merge = CMergeServerManager::singleton().isServerInMerge(server)) {
        boxes.showTip({"move_server_note_text_3", FormatTimeString(merge->secondsLeft, 4)});
        return;
    }
    showUniqueDialog<ServerMigrateUI>(server);
}

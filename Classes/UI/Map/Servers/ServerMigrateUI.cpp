/*
 * Checks whether the kingdom that the map shows will take the player, then runs the screen that
 * moves his castle there. onServerMigrate is the way in: it turns closed and merging kingdoms away
 * with a tip and otherwise opens the dialog with the server and the kind of ticket that counts.
 * The dialog asks the server for the price, and tickets() sets that answer against what the player
 * owns. updateMigrateCost turns the result into the state of the button, and onBtnConfirm relies
 * on that state: it doesn't check leader, marches or waiting times again.
 */
#include "UI/Map/Servers/ServerMigrateUI.h"

#include "Base/DateTime.h"
#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Shop.h"
#include "Config/Xml/Server.h"
#include "Config/Xml/WorldMap.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CMergeServerManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Store/CItemShopManager.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Rewards/RewardItems.h"

// A new kingdom is closed for a while; whoever is young himself may come with a ticket.
struct Youth {
    // Both are seconds since the kingdom opened. The end itself counts as open: with closedSec
    // 100, an age of 99 is closed and 100 is not. The default 0 and 0 is open too.
    int64_t ageSec = 0, closedSec = 0;
    bool isClosed() const { return ageSec < closedSec; }
    static bool isOpenToThePlayer()
    {
        // Both must hold: a castle strictly below the configured level, and at least one migration
        // left in the player's extra attribute.
        return CBuildingDataManager::singleton().getHighestLvl(kCastle) <
            CGlobalConfig::singleton().Migrate.CastleLevel &&
            GetMainPlayer()->getExtraAttr(kExtraMigrationTimes) > 0;
    }
};

static Youth youthOf(int server)
{
    const auto* info = CUserManager::singleton().getServerInfo(server);
    // An unknown kingdom yields the default, which counts as open, so the youth check doesn't stop
    // the player there.
    if (!info) return {};
    const auto* own = Move_server_timeXml::singleton().getCellByKey(server);
    // The age is kept from going negative when the opening time lies ahead. A kingdom's own row
    // beats the general closing time.
    return {
        std::max<int64_t>(0, SSTimer::getServerTime() - info->openTime),
        own ? own->time : CGlobalConfig::singleton().Migrate.Time};
}

void ServerMigrateUI::bindController()
{
    ui.localise(
        "m_pTextTitle", "m_pTextResourceTitle", "m_pTextLeagueTitle", "m_pTextLeagueLeader1",
        "m_pTextLeagueLeader2", "m_pTextArmy1", "m_pTextArmy2", "m_pButtonConfirm");
    ui.click("m_pButtonConfirm", [this] { onBtnConfirm(); });
    ui.click("m_pButtonHint", [] { explain(); });
    ui.click("m_pButtonItemHint", [] { explainTickets(); });
    listen(CUserManager::singleton().migrationRefused, [this] { closeUI(); });
}

void ServerMigrateUI::initData(const Migration&)
{
    // Until the answer is there, getMigration() may be empty; tickets() then reports isKnown as
    // false and the button stays disabled.
    askServer(*this, [this] {
        CUserManager::singleton().requestRankMigrateCost(data.server);
        ui.await<CMSG_MIGRATE_COST_RETURN>("m_pPanelItem");
    });
    showInSlots(ui, "m_pPanelItem", 1, {{RewardInfo::Item, tickets().item}});
    follow(*this, [this] {
        showLimits();
        updateMigrateCost();
    });
}

// Joins three sources: the shop entry gives item and price, the server's answer the number needed,
// the player's attribute and bag the number owned. While the answer is out, needed is 0 and
// missing() is 0 as well, so callers must look at isKnown before they trust it.
ServerMigrateUI::Tickets ServerMigrateUI::tickets() const
{
    const auto* good =
        CItemShopConfig::singleton().getItemShopCfgInfoByID(CGlobalConfig::singleton().ServerMigrate.ShopId);
    const auto& told = CUserManager::singleton().getMigration();
    Tickets all{.needed = told ? told->migrateCost : 0, .isKnown = told.has_value()};
    if (good) all.item = good->valueType, all.shopId = good->ID, all.price = good->priceValue;
    all.owned = int(std::max<int64_t>(0, GetMainPlayer()->getExtraAttr(kExtraMigrationTimes)));
    // For a free move only the extra attribute counts. Otherwise the bag is added: 5 needed, 1
    // from the attribute and 2 in the bag make 3 owned and 2 missing. The item must be set from
    // the shop entry before this, since the bag is searched for it.
    if (data.isFree)
        all.item = CGlobalConfig::singleton().ServerMigrate.ClientItemid_1;
    else
        all.owned += ItemManager::singleton().getItemCount(all.item);
    return all;
}

// What may be taken along, in the table's order. When kingdoms merge, larger castles take more.
static std::vector<NumberValue64> limits()
{
    const auto& usual = CGlobalConfig::singleton().MoveServer.ResLimit;
    // It is the player's own kingdom that decides here, not the one he is going to.
    if (!CMergeServerManager::singleton().isServerInMerge(GetMainPlayer()->getServerId()))
        return {usual.begin(), usual.end()};
    std::vector<NumberValue64> all;
    const int castle = CBuildingDataManager::singleton().getHighestLvl(kCastle);
    // Without a row for this castle level the list stays empty, which the callers read as no limit
    // at all.
    if (const auto* row = Server_merge_resXml::singleton().getCellByKey(castle))
        for (const auto& limit : row->ResLimit)
            all.push_back({int32_t(limit.type), int64_t(limit.amount)});
    return all;
}

void ServerMigrateUI::showLimits()
{
    static const std::map<int, const char*> kTexts = {
        {kAttrFood, "m_pTextFood"},
        {kAttrWood, "m_pTextWood"},
        {kAttrIron, "m_pTextIron"},
        {kAttrSilver, "m_pTextSilver"}};
    const auto all = limits();
    for (const auto& [resource, text] : kTexts) {
        const int64_t has = GetMainPlayer()->getValue(resource);
        // Red starts above the limit, not at it: with a limit of 500, 500 looks usual and 501 is
        // red. losesResources compares in the same way, so red numbers and the warning agree.
        if (const auto most = std::ranges::find(all, resource, &NumberValue64::id); most != all.end())
            ui.text(
                text, has > most->value ? "expedition_value_red" : "expedition_value", FormateNumber(has),
                FormateNumber(most->value));
        else
            ui.plain(text, FormateNumber(has)); // he takes all of it
    }
}

void ServerMigrateUI::explain()
{
    // The order matters, as the values fill the text by position: first the time, then the limits
    // as limits() lists them.
    std::vector<TextValue> values{MapRules::FormatMigrateServerTime()};
    for (const auto& [resource, most] : limits())
        values.push_back(FormateNumber(most));
    showUniqueDialog<CHelpUI>(FilledText("move_server_note_text_2", values));
}

void ServerMigrateUI::explainTickets()
{
    const auto& told = CUserManager::singleton().getMigration();
    // Without the server's answer there are no numbers to explain, so the tap does nothing.
    if (!told) return;
    if (told->migratePower <= 0)
        return void(
            showUniqueDialog<CHelpUI>({"move_server_tip_item_need_1", told->migrateRank, told->migrateCost}));
    showUniqueDialog<CHelpUI>(
        {"move_server_tip_item_need_2", told->migrateRank, FormateNumber(told->migratePower),
         told->migrateCost, CGlobalConfig::singleton().MoveServer.PowerRank});
}

// Works out the whole state anew on each call, so it can be run at any time; the countdowns call
// it again when they end.
void ServerMigrateUI::updateMigrateCost()
{
    const bool leads = MapFriends::isLeader();
    const bool marches = HeroQueueDataManager::singleton().haveExpedition();
    ui.show("m_pTextLeagueLeader1", !leads);
    ui.show("m_pTextLeagueLeader2", leads);
    ui.show("m_pTextArmy1", !marches);
    ui.show("m_pTextArmy2", marches);
    const Tickets now = tickets();
    ui.show("m_TextNeedNum", now.isKnown);
    ui.text(
        "m_TextNeedNum", now.missing() ? "expedition_value_red" : "expedition_value", now.owned, now.needed);
    ui.show("m_pButtonItemHint", now.needed > 1);
    constexpr int kExtraMigrationWait = 85; // since when
    // Shows the panel with its countdown while the end lies ahead, and tells whether it does. An
    // end of 0, as when the server hasn't answered, is long past and hides the panel.
    const auto wait = [this](Name<> panel, Name<Text> text, int64_t endSec) {
        const int64_t left = endSec - SSTimer::getServerTime();
        ui.show(panel, left > 0);
        if (left > 0) ui.countdown(text, own, left, [this] { updateMigrateCost(); });
        return left > 0;
    };
    const auto& told = CUserManager::singleton().getMigration();
    const bool isUnpacking = wait(
        "m_pPanelMigrateTime", "m_pTextMigrateTime",
        told ? told->migrateTime + CClientGlobalConfig::singleton().MigrateConfig.time : 0);
    const bool hasMoved = wait( // in place of the button
        "m_pPanelTimeCD", "m_pTextTimeCD",
        GetMainPlayer()->getExtraAttr(kExtraMigrationWait) +
            CGlobalConfig::singleton().Migrate.MigrateTimeCD);
    const bool canBuy = !data.isFree && now.shopId; // what the shop sells doesn't open a new kingdom
    ui.show("m_pButtonConfirm", !hasMoved);
    // Missing tickets don't disable the button when the shop can supply them, because onBtnConfirm
    // then offers to buy. On a free move they do.
    ui.allow(
        "m_pButtonConfirm", now.isKnown && !leads && !marches && !isUnpacking && (canBuy || !now.missing()));
}

static bool losesResources() // what lies above the limits stays behind
{
    const auto all = limits();
    return std::ranges::any_of(
        all, [](const auto& limit) { return GetMainPlayer()->getValue(int(limit.id)) > limit.value; });
}

static void moveWith(int ticket)
{
    KingdomMap::singleton().sendMoveCastleByServer(ticket);
    // The move may be confirmed from a message box, so the screen is looked up afresh instead of
    // being held by pointer.
    if (auto* screen = ServerMigrateUI::_getDialog()) screen->closeUI();
}

// Three ways out: enough tickets and nothing lost moves at once, enough tickets but resources
// above the limits asks first, and too few tickets offers the missing ones for gold.
void ServerMigrateUI::onBtnConfirm()
{
    const Tickets now = tickets();
    if (!now.missing() && !losesResources()) return moveWith(now.item);
    if (!now.missing())
        return void(CMessageBoxMgr::singleton().showConfirm(
            TwoButtonParam{
                .text = "move_server_leaves",
                .stands = whileOpen<ServerMigrateUI>(),
                .yesText = "move_server_go",
                .noText = "buygold_btn_no"},
            [item = now.item] { moveWith(item); }));
    // Buying doesn't move the castle: the screen stays open, and the player confirms again once he
    // has enough. At a price of 200 with 2 missing, the box asks for 400. The copy of now keeps
    // the amount bought equal to the amount quoted.
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"move_server_tip_gold", getFormatCount(int64_t(now.price) * now.missing())},
         .stands = whileOpen<ServerMigrateUI>(),
         .buttonText = "item_pop_btn_01",
         .cost = int64_t(now.price) * now.missing(),
         .checkGold = true,
         .goldPrompt = true},
        [now] { shop().reqBuyShopItem(now.shopId, now.missing(), CItemShopManager::Then::Use); });
}

void onServerMigrate()
{
    const int server = KingdomMap::singleton().getCurrentServer();
    auto& boxes = CMessageBoxMgr::singleton();
    const Youth youth = youthOf(server);
    // Youth comes before merging, so a kingdom that is both closed and merging gives the tip about
    // its age.
    if (youth.isClosed() && !youth.isOpenToThePlayer()) {
        boxes.showTip(
            {"move_server_note_8", FormatTimeString(youth.ageSec, 4),
             MapRules::FormatMigrateServerTime(youth.closedSec)});
        return;
    }
    if (const auto merge = CMergeServerManager::singleton().isServerInMerge(server)) {
        boxes.showTip({"move_server_note_text_3", FormatTimeString(merge->secondsLeft, 4)});
        return;
    }
    // Free only while the kingdom is still closed; in an open one a young player pays like
    // everybody else.
    showUniqueDialog<ServerMigrateUI>(
        {.server = server, .isFree = youth.isClosed() && youth.isOpenToThePlayer()});
}

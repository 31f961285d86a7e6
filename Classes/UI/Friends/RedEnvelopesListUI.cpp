#include "UI/Friends/RedEnvelopesListUI.h"

#include "Config/Global.h"
#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Friends/RedEnvelopesInfoUI.h"
#include "UI/Friends/RedEnvelopesUseUI.h"

void RedEnvelopesListUICell::bindController()
{
    ui.localise("Text_League", "Text_Kingdom");
    ui.click("Panel_Touch", [this] {
        if (!envelopes().isRedEnvelopeValid(m_gift.giftId))
            return CSystemTip::showTid("msg_red_envelopes_timeout");
        showUniqueDialog<RedEnvelopesInfoUI>({.giftId = m_gift.giftId, .isOwn = true});
    });
}

void RedEnvelopesListUICell::show(const LuckyGiftBaseInfo& gift)
{
    m_gift = gift;
    const bool isKings = gift.giftId == CONST_LUCKYGIFT_KING_ID;
    constexpr int kKingdom = 1, kLeague = 2;
    ui.show("m_pImageKing", isKings);
    ui.show("m_pPanelKingdom", gift.channel == kKingdom);
    ui.show("m_pPanelLeague", gift.channel == kLeague);
    ui.text(
        "m_pTextName",
        isKings ? "red_envelopes_list_cell_name_king" : "red_envelopes_list_cell_name_personal");
    ui.text(
        "m_pTextBrief", own, gift.takenCount, gift.totalCount, getFormatCount(gift.takenGold),
        getFormatCount(gift.totalGold));
    const int64_t left = gift.endTime - SSTimer::getServerTime();
    ui.countdown(
        "m_pTextTime", own, left, [this] { ui.text("m_pTextTime", "red_envelopes_list_cell_timeout"); });
}

void RedEnvelopesListUI::openSendPage()
{
    const int item = CGlobalConfig::singleton().LuckGift.ItemId;
    const auto* row = ItemConfig::singleton().getItemInofByID(item);
    if (row && ItemManager::singleton().getItemCount(item) <= 0)
        return CSystemTip::showTid("msg_red_envelopes_use_no_item", tr(row->NameID));
    if (envelopes().getValidOrdinaryGiftNum() >= CRedEnvelopesManager::kMostRunning)
        return CSystemTip::showTid("msg_item_red_envelopes_max");
    showUniqueDialog<RedEnvelopesUseUI>();
}

void RedEnvelopesListUI::bindController()
{
    ui.localise("Text_tip", "m_pRedAddLayer");
    ui.click("m_pRedAddLayer", [] { openSendPage(); });
    listen(envelopes().changed, [this](uint64_t) { initListView(); });
    listen(envelopes().kingChanged, [this] { initListView(); });
}

void RedEnvelopesListUI::initControls()
{
    askServer(*this, [] {
        if (envelopes().isKingGiftCanShow()) envelopes().requestLuckyGiftDetail(CONST_LUCKYGIFT_KING_ID, 0);
    });
    initListView();
}

void RedEnvelopesListUI::initListView()
{
    const size_t count = envelopes().getValidOrdinaryGiftNum();
    const auto running = envelopes().getRunning();
    m_gifts.fill<RedEnvelopesListUICell>(running);
    ui.text("m_pTextTitle", own, count, CRedEnvelopesManager::kMostRunning);
    ui.show("Text_tip", running.empty());
    ui.show("m_pRedAddLayer", count < CRedEnvelopesManager::kMostRunning);
}

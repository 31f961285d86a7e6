#include "UI/Friends/RedEnvelopesInfoUI.h"

#include "Logic/Bag/Gains.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Net/Proven.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Inputs/TextInputs.h"
#include "UI/League/LeagueTexts.h"

void RedEnvelopesInfoUICell::show(const LuckyGiftInfo& receiver, int row)
{
    ui.text("m_pTextRank", "rank_list_rank", row + 1);
    showHead(ui, "m_pImageLord", receiver.headId);
    ui.text(
        "m_pTextName", "rank_list_name", getNameWithLeague(receiver.leagueShortName, receiver.playerName));
    ui.showLong("m_pTextName");
    ui.text("m_pTextGoldNum", "rank_list_value", getFormatCount(receiver.gold));
}

void RedEnvelopesInfoUI::bindController()
{
    ui.localise("Text_Receive", "m_pTextFinished");
    for (const char* target : {"m_pButtonReceive", "m_pPanelGold"})
        ui.click(target, [this] { receive(); });
    listen(envelopes().detailCame, [this] { refreshDetail(); });
    listen(envelopes().changed, [this](uint64_t id) {
        const Node* detail = ui.find(Name<>("m_pPanelDetail"));
        const bool waits = id == data.giftId && detail && !detail->isVisible();
        if (waits && !envelopes().isRedEnvelopeValid(id)) closeUI(); // it has ended: nothing more will come
    });
}

void RedEnvelopesInfoUI::initData(const SShownEnvelope&)
{
    m_lid = Lid::Still;
    const auto& king = envelopes().getKingInfo();
    const auto* player = GetMainPlayer();
    if (isKings()) {
        data.sender = king.kingName, data.league = king.kingLeagueShortName, data.head = king.kingHeadId;
        data.message = tr("red_envelopes_message_king");
    } else if (data.isOwn) {
        data.senderId = player->getQoxID();
        data.sender = player->getName(), data.league = LeagueDataManager::singleton().getShortName();
        data.head = int(player->getValue(kAttrPortrait));
    }
    ui.show("m_pImageKing", isKings());
    ui.hide("m_pPanelReceive", "m_pPanelDetail");
    initSenderUI();
    askServer(*this, [this] {
        envelopes().requestLuckyGiftDetail(data.giftId, data.senderId);
        ui.await<CMSG_SYS_LUCKY_GIFT_DETAILED_INFO>("m_pPanelContent");
    });
}

void RedEnvelopesInfoUI::initSenderUI()
{
    showHead(ui, "m_pImageLord", data.head);
    ui.text("m_pTextName", "rank_list_name", getNameWithLeague(data.league, data.sender));
    ui.showLong("m_pTextName");
    ui.plain("m_pTextMessage", data.message);
    ui.text("Text_tip", own, CRedEnvelopesManager::getHours(isKings()));
}

static int64_t ownShare(const LuckyGiftDetailedInfo& detail)
{
    const auto mine = std::ranges::find_if(
        detail.receivers, [](const LuckyGiftInfo& one) { return GetMainPlayer()->isSelf(one.playerId); });
    return mine == detail.receivers.end() ? 0 : mine->gold;
}

void RedEnvelopesInfoUI::tellShare(uint64_t envelope) // unless its window shows it
{
    const auto& detail = envelopes().getDetailInfo();
    const auto* window = _getDialog();
    if (detail.base.giftId != envelope || (window && window->data.giftId == envelope)) return;
    flyGains({}, std::map<int, int64_t>{{kAttrGold, ownShare(detail)}});
}

void RedEnvelopesInfoUI::refreshDetail()
{
    const LuckyGiftDetailedInfo& detail = envelopes().getDetailInfo();
    if (detail.base.giftId != data.giftId) return;
    if (m_lid != Lid::Still) return (void) (m_lid = Lid::Answered);
    if (!isKings() && !detail.message.empty()) data.message = detail.message;
    initSenderUI();
    const int64_t gold = ownShare(detail);
    const bool isLeft = detail.base.takenCount < detail.base.totalCount;
    const bool canReceive = (isKings() || !data.isOwn) && !gold && isLeft;
    const Node* list = ui.find(Name<>("m_pPanelDetail"));
    const bool opens = !canReceive && list && !list->isVisible();
    ui.show("m_pPanelReceive", canReceive);
    ui.show("m_pPanelDetail", !canReceive);
    constexpr int kFlash = 8119;
    if (opens) ui.effect("m_pNodeEffect", kFlash);
    ui.text(
        "m_pTextBrief", own, detail.base.takenCount, detail.base.totalCount,
        getFormatCount(detail.base.takenGold), getFormatCount(detail.base.totalGold));
    ui.show("m_pPanelGot", gold);
    ui.text("m_pTextGoldGot", "red_envelopes_detail_gold", getFormatCount(gold));
    ui.show("m_pTextFinished", !gold && !isLeft);
    m_receivers.fill(detail.receivers);
}

void RedEnvelopesInfoUI::receive()
{
    if (m_lid != Lid::Still) return;
    // Asked at once, though its lid is still moving: who closes it by then wanted his share all the same.
    envelopes().requestReceiveLuckyGift(data.giftId, data.senderId);
    whenProven([id = data.giftId] { return envelopes().isGot(id); }, [id = data.giftId] { tellShare(id); });
    ui.await<CMSG_SYS_LUCKY_GIFT_DETAILED_INFO>("m_pPanelContent");
    if (!ui.reader.IsAnimationInfoExists("onclick")) return;
    m_lid = Lid::Moves;
    ui.reader.PlayAnimation("onclick", [this] {
        if (std::exchange(m_lid, Lid::Still) == Lid::Answered) refreshDetail();
    });
}

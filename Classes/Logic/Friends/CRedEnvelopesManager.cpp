/*
 * Keeps the red envelopes that the player sent, the king's envelope, and what the player has
 * opened. Server messages change m_state first and raise the signals afterwards, so listeners can
 * ask the manager for the new state. Whenever envelopes are added by onInfo or onSent,
 * examEnvelopesTimeout looks for ended ones and sets a timer for the next end. An id in `ended`
 * counts as invalid whatever its end time says. The king's envelope reuses one id, so its old
 * traces must be wiped when a new one starts.
 */
#include "Logic/Friends/CRedEnvelopesManager.h"

#include "Base/NumberValue.h"
#include "Base/Plausible.h"
#include "Base/ValueList.h"
#include "Config/Text.h"
#include "Config/Xml/Friends.h"
#include "Engine/Core/KeyValueStore.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/CGameLogic.h"
#include "Logic/CMarqueeManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Protocol/Wars/DominionActionMsg.h"

enum { kGotShare = 1, kNoneLeft };
static constexpr int kLeagueChat = 2;

static const Lucky_giftXml::Cell& envelopeRules()
{
    // Stands in when the table has no row, so callers needn't test for null.
    static const Lucky_giftXml::Cell s_none;
    const auto* row = Lucky_giftXml::singleton().getCellByIndex(0);
    return row ? *row : s_none;
}

void CRedEnvelopesManager::init()
{
    using Self = CRedEnvelopesManager;
    receive(
        &Self::onInfo, &Self::onSent, &Self::onDetail, &Self::onNotice, &Self::onTimeout, &Self::onKingsStart,
        &Self::onKing);
    // The king's id comes from here and from onKing; both end in setKing.
    listen(CGameLogic::singleton().kingKnown, [this](uint64_t player) { setKing(player); });
}

// Questions

bool CRedEnvelopesManager::isRedEnvelopeValid(uint64_t id) const
{
    const auto* gift = getBaseInfoByGiftID(id);
    // The second of endTime itself still counts as valid; examEnvelopesTimeout reckons the same
    // way.
    return gift && !m_state.ended.contains(id) && gift->endTime >= SSTimer::getServerTime();
}

bool CRedEnvelopesManager::isRedEnvelopeValid(uint64_t id, int64_t postedAt) const
{
    if (m_state.ended.contains(id)) return false;
    // The king's is valid until it is marked as ended. For others the end is reckoned from the
    // posting: with an effective time of 3600, one posted at 1000 holds up to and including 4600.
    return id == CONST_LUCKYGIFT_KING_ID ||
        postedAt + envelopeRules().OrdinaryEffectiveTime >= SSTimer::getServerTime();
}

std::vector<LuckyGiftBaseInfo> CRedEnvelopesManager::getRunning() const
{
    std::vector<LuckyGiftBaseInfo> running;
    // The king's gift can lie in the map without hasKingGift, since onDetail stores it there too;
    // hence the second test for id 0.
    for (const auto& [id, gift] : m_state.gifts)
        if (isRedEnvelopeValid(id) && (id || m_state.king.hasKingGift)) running.push_back(gift);
    std::ranges::stable_sort(running, {}, [](const LuckyGiftBaseInfo& gift) {
        // false sorts before true, which puts the king's first; the minus puts the latest end
        // before the earlier ones.
        return std::pair(gift.giftId != CONST_LUCKYGIFT_KING_ID, -gift.endTime);
    });
    return running;
}

size_t CRedEnvelopesManager::getValidOrdinaryGiftNum() const
{
    return size_t(std::ranges::count_if(
        m_state.gifts, [this](const auto& gift) { return gift.first && isRedEnvelopeValid(gift.first); }));
}

bool CRedEnvelopesManager::isKingGiftCanShow() const
{
    return m_state.king.hasKingGift && isRedEnvelopeValid(CONST_LUCKYGIFT_KING_ID);
}

bool CRedEnvelopesManager::isKingGiftCanReceive() const
{
    const auto* gift = getBaseInfoByGiftID(CONST_LUCKYGIFT_KING_ID);
    // isKingGiftCanShow has to come first: it is true only if the gift is known, and so guards the
    // pointer used at the end.
    return isKingGiftCanShow() && m_state.king.canReceive && gift->takenCount < gift->totalCount;
}

int CRedEnvelopesManager::getHours(bool isKings)
{
    // Seconds to whole hours, rounded down: 5400 gives 1.
    return (isKings ? envelopeRules().ActivityEffectiveTime : envelopeRules().OrdinaryEffectiveTime) / 3600;
}

SRedEnvelopeLimits CRedEnvelopesManager::getLimits()
{
    const auto& r = envelopeRules();
    // Widened before the multiplication, so that the product can't overflow an int.
    const int64_t mostGold = int64_t(r.OrdinaryMinGoldMultipleMax) * r.OrdinaryMaxNum;
    return {
        std::max(r.OrdinaryMinNum, 1), std::max(r.OrdinaryMaxNum, 1), std::max(r.OrdinaryMinGoldMultiple, 1),
        std::min(mostGold, GetMainPlayer()->getValue(kAttrGold))};
}

bool CRedEnvelopesManager::isEnough(const SRedEnvelope& envelope)
{
    // With a least share of 20, five shares need at least 100 gold.
    return envelope.count >= 1 && envelope.gold > 0 &&
        envelope.gold >= envelope.count * getLimits().leastShare;
}

// Requests

bool CRedEnvelopesManager::requestSendLuckyGift(const SRedEnvelope& envelope)
{
    if (!isEnough(envelope)) return false;
    if (envelope.channel == kLeagueChat && !LeagueDataManager::singleton().isSelfInLeague()) { // any more
        showTip({.textId = "msg_red_envelopes_noleague"});
        return false;
    }
    return send(CMSG_SEND_LUCKY_GIFT_REQUEST{
        .channel = uint8_t(envelope.channel),
        .totalCount = uint16_t(envelope.count),
        .totalGold = envelope.gold,
        .message = envelope.message});
}

void CRedEnvelopesManager::requestReceiveLuckyGift(uint64_t id, uint64_t senderId) const
{
    // The king's envelope has messages of its own, which carry neither id nor sender; senderId
    // doesn't matter for it.
    if (id == CONST_LUCKYGIFT_KING_ID)
        send(CMSG_RECEIVE_ACTIVITY_LUCKY_GIFT_REQUEST{});
    else
        send(CMSG_RECEIVE_ORDINARY_LUCKY_GIFT_REQUEST{.giftId = id, .senderId = senderId});
}

void CRedEnvelopesManager::requestLuckyGiftDetail(uint64_t id, uint64_t senderId) const
{
    if (id == CONST_LUCKYGIFT_KING_ID)
        send(CMSG_QUERY_ACTIVITY_LUCKY_GIFT_INFO_REQUEST{});
    else
        send(CMSG_LUCKY_GIFT_DETAILED_INFO_REQUEST{.giftId = id, .senderId = senderId});
}

void CRedEnvelopesManager::examEnvelopesTimeout()
{
    const int64_t now = SSTimer::getServerTime();
    int64_t next = 0;
    CMSG_LUCKY_GIFT_END_TIME_REQUEST request;
    for (const auto& [id, gift] : m_state.gifts) {
        if (!id) continue;
        // One second more than the difference, as the last second still counts: with endTime 100,
        // at 100 there is 1 left, and at 101 there is 0 and it has ended.
        const int64_t left = gift.endTime - now + 1;
        if (left > 0)
            next = next ? std::min(next, left) : left;
        else if (m_state.ended.insert(id).second)
            request.giftIds.push_back(id);
    }
    if (!request.giftIds.empty()) send(request);
    if (!next) return;
    // Created once and started anew by later calls. It belongs to m_state, so a reload lets go of
    // it together with the envelopes.
    if (!m_state.nextEnd) m_state.nextEnd = DelayCaller::create([this] { examEnvelopesTimeout(); });
    m_state.nextEnd->start(plausible(next) * 1000);
}

// Which he has opened, also before the game's last start. The king's has the same number each time.

static constexpr char kOpenedKey[] = "opened-envelopes";

static void readOpened(std::map<uint64_t, int>& status)
{
    std::vector<NumberValue64> opened;
    convertSSStringToTypeValueVec(
        KeyValueStore::singleton().getString(GetMainPlayer()->getKey(kOpenedKey)), opened);
    // try_emplace leaves alone what is known already, so an older saved status can't replace a
    // newer one.
    for (const auto& [how, id] : opened)
        status.try_emplace(uint64_t(id), how);
}

static void writeOpened(const std::map<uint64_t, int>& status)
{
    constexpr size_t kMost = 100; // the newest
    std::string text;
    // The map runs by rising id, and `left` counts down to the end, so the highest ids are kept:
    // of 103 entries the first three are skipped. The count is tested first so that it goes down
    // for the king's entry as well.
    for (size_t left = status.size(); const auto& [id, how] : status)
        if (left-- <= kMost && id != CONST_LUCKYGIFT_KING_ID)
            text += std::to_string(how) + ',' + std::to_string(id) + ';';
    KeyValueStore::singleton().setString(GetMainPlayer()->getKey(kOpenedKey), text);
}

// From the server

void CRedEnvelopesManager::onInfo(const CMSG_LUCKY_GIFT_INFO_RETURN& m)
{
    // A reload empties the status map; the saved entries come back with the next info.
    readOpened(m_state.status);
    // hasKingGift starts as false and turns true only if the list below holds the king's gift.
    m_state.king = {false, m.kingGiftReceivable != 0, m.kingName, m.kingHeadId, m.kingLeagueShortName};
    for (const LuckyGiftBaseInfo& gift : m.gifts) {
        m_state.gifts[gift.giftId] = gift;
        if (gift.giftId != CONST_LUCKYGIFT_KING_ID) continue;
        m_state.king.hasKingGift = true;
        m_state.ended.erase(gift.giftId); // the next one may have begun while the connection was broken
    }
    examEnvelopesTimeout();
    kingChanged();
}

void CRedEnvelopesManager::onSent(const CMSG_SEND_LUCKY_GIFT_RETURN& m)
{
    m_state.gifts[m.giftId] = {
        .giftId = m.giftId,
        .channel = m.channel,
        .totalGold = m.totalGold,
        .totalCount = m.totalCount,
        .endTime = m.endTime};
    examEnvelopesTimeout();
    changed(m.giftId);
}

void CRedEnvelopesManager::onDetail(const CMSG_SYS_LUCKY_GIFT_DETAILED_INFO& m)
{
    const uint64_t id = m.base.giftId;
    m_state.detail = {m.base, m.message, {}};
    // Without shares left the status is kNoneLeft, but the player's own name among the receivers
    // outweighs it: 10 of 10 taken, one by him, gives kGotShare.
    int status = m.base.takenCount < m.base.totalCount ? 0 : kNoneLeft;
    for (const auto& [playerId, receiver] : m.receivers) {
        m_state.detail.receivers.push_back(receiver);
        if (GetMainPlayer()->isSelf(playerId)) status = kGotShare;
    }
    std::ranges::sort(m_state.detail.receivers, [](const LuckyGiftInfo& a, const LuckyGiftInfo& b) {
        // Gold is compared crosswise, so more comes first; equal gold goes by name. Bob 50, Ann 50
        // and Cid 70 become Cid, Ann, Bob.
        return std::tie(b.gold, a.playerName) < std::tie(a.gold, b.playerName);
    });
    if (id == CONST_LUCKYGIFT_KING_ID) {
        m_state.gifts[id] = m.base;
        if (status) m_state.king.canReceive = false;
        kingChanged();
    }
    // Status 0 is neither stored nor signalled; an entry from before stays.
    if (status) {
        m_state.status[id] = status;
        writeOpened(m_state.status);
        gotShare(id, status);
    }
    detailCame();
    // Envelopes missing from the map, to which only the king's is added here, raise no `changed`.
    if (getBaseInfoByGiftID(id)) changed(id);
}

void CRedEnvelopesManager::onNotice(const CMSG_LUCKY_GIFT_NOTICE_RECEIVE& m)
{
    auto* gift = lookUp(m_state.gifts, m.giftId);
    if (!gift) return;
    gift->takenGold += m.gold;
    ++gift->takenCount;
    constexpr size_t kMostNotices = 100;
    Notices& notices = m_state.notices[gift->channel];
    // New notices are added at the back, so the front one is the oldest.
    if (notices.size() >= kMostNotices) notices.erase(notices.begin());
    notices.push_back({m.giftId, m.gold, m.playerName, SSTimer::getServerTime()});
    // Listeners get a reference into the vector; it is good during the call only, as the next
    // notice may move the elements.
    shareTaken(notices.back(), gift->channel);
    changed(m.giftId);
}

void CRedEnvelopesManager::onTimeout(const CMSG_LUCKY_GIFT_TIMEOUT& m)
{
    m_state.gifts.erase(m.giftId);
    // The tip shows only when the end is news. An id that examEnvelopesTimeout has noted already
    // gives none.
    if (m_state.ended.insert(m.giftId).second) showTip({.textId = "msg_red_envelopes_timeout"});
    if (m.giftId == CONST_LUCKYGIFT_KING_ID) {
        m_state.king.hasKingGift = m_state.king.canReceive = false;
        kingChanged();
    }
    changed(m.giftId);
}

void CRedEnvelopesManager::onKingsStart(const CMSG_ACTIVITY_LUCKY_GIFT_START& m)
{
    m_state.king = {true, true, m.kingName, m.kingHeadId, m.kingLeagueShortName};
    m_state.gifts[m.gift.giftId] = m.gift;
    // The new envelope has the id of the last one. If these two entries stayed, it would count as
    // ended and as opened already.
    m_state.ended.erase(CONST_LUCKYGIFT_KING_ID);
    m_state.status.erase(CONST_LUCKYGIFT_KING_ID);
    kingChanged();
    changed(m.gift.giftId);
    CMarqueeManager::singleton().pushNotice(
        {.text = tr("msg_red_envelopes_marquee_text", m.kingName, m.kingLeagueShortName),
         .isLate = true,
         .isChat = false});
}

void CRedEnvelopesManager::onKing(const CMSG_SYNC_KING_INFO& m)
{
    setKing(uint64_t(m.kingPlayerId));
}

void CRedEnvelopesManager::setKing(uint64_t player)
{
    m_state.kingId = player;
    kingChanged();
}

MADE_HERE(CRedEnvelopesManager);

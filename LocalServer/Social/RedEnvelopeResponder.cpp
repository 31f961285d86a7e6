// The compiler sees a text of 64 KB where the bounds are checked.
#pragma GCC diagnostic ignored "-Wstringop-overflow"

#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Config/Xml/Friends.h"
#include "LocalServer/Account/Renumber.h"
#include "LocalServer/County.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/League/LeagueElements.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Social/RedEnvelopesMsg.h"

namespace {

// One gift. Left as it is, it has the king's id and no sender, which is how addKings() makes it;
// add() gives the others an id and an end of their own. Callers fill it by field name, so a field
// they leave out keeps the value given here.
struct Envelope {
    uint64_t id = CONST_LUCKYGIFT_KING_ID;
    uint8_t channel = eCC_World;
    uint16_t count = 1; // of shares
    int64_t gold = 0, endSec = 0;
    std::string message;
    uint64_t sender = 0;
    // An entry is a share that is gone. The number of entries is held against count, and a player
    // who has a key here gets no second share.
    std::map<uint64_t, int64_t> taken; // by player
};
// Kept by the server under a name, so that linesOfEnvelopes() and the responder work on the same
// map.
struct Envelopes {
    std::map<uint64_t, Envelope> all; // also the king's
    bool hasBegun = false;
};

// With no first row in the table, a default cell takes its place, so callers read the fields
// without a check. Both outlive the call, hence the reference.
const Lucky_giftXml::Cell& rules()
{
    static const Lucky_giftXml::Cell s_none;
    const auto* row = Lucky_giftXml::singleton().getCellByIndex(0);
    return row ? *row : s_none;
}

// The gold taken is summed up from the shares on every call. take() and giveBackRest() subtract it
// from the total to find what is left.
LuckyGiftBaseInfo headOf(const Envelope& e)
{
    int64_t taken = 0;
    for (const auto& [player, gold] : e.taken)
        taken += gold;
    return {
        .giftId = e.id,
        .channel = e.channel,
        .detailFlag = 1,
        .takenGold = taken,
        .totalGold = e.gold,
        .takenCount = uint16_t(e.taken.size()),
        .totalCount = e.count,
        .endTime = e.endSec};
}

ChatHistory lineOf(LocalServer& server, const Envelope& e) // the chat's line that opens it
{
    static constexpr const char* kIsEnvelope = R"({"type":18})"; // as the game's ChatFunction counts them
    // The time of sending is not stored but counted back from the end, the reverse of what add()
    // does: with an effective time of 100 seconds, an end at 1100 gives 1000.
    ChatHistory line{
        .sFromServerId = homeServer(server),
        .un64Id = e.id,
        .un64SenderId = e.sender,
        .eChannel = ChatChannel(e.channel),
        .strContent = e.message,
        .tSendTime = e.endSec - rules().OrdinaryEffectiveTime,
        .strExtend = kIsEnvelope};
    asResident(server, e.sender, [&](const County::Resident& by) {
        line.strName = by.name, line.strLeagueName = by.league.shortName;
        line.cHead = by.head, line.cVipLevel = by.vip;
    });
    return line;
}

// Has no state of its own, only references. Its timers capture a bare this, so the object has to
// live as long as they do; the handlers at the end of the file hold it by shared pointer.
class RedEnvelopes {
public:
    RedEnvelopes(LocalServer& server, Envelopes& own) : m_server(server), m_own(own) {}

    void enter()
    {
        // Has to come first: everything below compares senders and takers with self().
        for (auto& [id, one] : m_own.all)
            renumber(m_server, one.sender), renumber(m_server, one.taken);
        removeOld();
        constexpr int kSoonSec = 5;
        // True only on the first entry with this data. Then the king's gift is simply there; on
        // later ones, if it has run out, startKings() brings a new one after a few seconds and
        // announces it.
        const bool isFirstTime = !std::exchange(m_own.hasBegun, true);
        if (!findKings() && isFirstTime) addKings();
        if (!findKings()) m_server.later(kSoonSec, [this] { startKings(); });
        const King king = kingOf(m_server);
        const Envelope* kings = findKings();
        CMSG_LUCKY_GIFT_INFO_RETURN info{
            .kingGiftReceivable = kings && !kings->taken.contains(self()),
            .kingName = king.name,
            .kingHeadId = king.head,
            .kingLeagueShortName = king.shortName};
        // Only the king's gift and the player's own are listed here.
        for (const auto& [id, one] : m_own.all)
            if (id == CONST_LUCKYGIFT_KING_ID || one.sender == self()) info.gifts.push_back(headOf(one));
        m_server.push(info);
        // Offers are scheduled again on every entry. That gives nobody a second share, as take()
        // turns away those who have one.
        for (const auto& [id, one] : m_own.all)
            if (one.sender == self()) offer(one); // the others go on
        if (isSpoon(m_server)) m_server.later(1, [this] { postMarrows(); });
    }
    const Envelope* findKings() const { return lookUp(m_own.all, CONST_LUCKYGIFT_KING_ID); }
    // The id is left at its default, which has to match the key. One share is gone from the start,
    // so it counts in both the takers and the gold.
    void addKings()
    {
        m_own.all[CONST_LUCKYGIFT_KING_ID] = {
            .count = uint16_t(rules().ActivityNum),
            .gold = rules().ActivityGold,
            .endSec = m_server.now() + rules().ActivityEffectiveTime,
            .taken = {{County::kButtons.id, 120}}};
    }
    void startKings() // another one, for all who are there
    {
        // Looks again, as the gift may have been added while the timer ran.
        if (findKings()) return;
        addKings();
        const King king = kingOf(m_server);
        m_server.push(CMSG_ACTIVITY_LUCKY_GIFT_START{
            .kingName = king.name,
            .kingHeadId = king.head,
            .kingLeagueShortName = king.shortName,
            .gift = headOf(*findKings())});
    }
    void removeOld()
    {
        std::erase_if(m_own.all, [this](const auto& one) {
            // In its last second a gift still counts as open; take(), tell() and
            // linesOfEnvelopes() draw the line at the same place.
            const bool isOld = one.second.endSec < m_server.now();
            if (isOld && one.second.sender == self()) giveBackRest(one.second);
            return isOld;
        });
    }
    void endThoseOfLeague() // that the player has left
    {
        // World envelopes and those of other senders stay. Timers that still run for an erased one
        // do no harm, because take() looks the id up and finds nothing.
        std::erase_if(m_own.all, [this](const auto& one) {
            if (one.second.channel != eCC_League || one.second.sender != self()) return false;
            giveBackRest(one.second);
            m_server.push(CMSG_LUCKY_GIFT_TIMEOUT{.giftId = one.first});
            return true;
        });
    }
    void giveBackRest(const Envelope& e) // that nobody has taken
    {
        constexpr int kResource = 1, kLetter = 54;
        // Of 100 gold in 3 shares with two taken, 100 - 66 = 34 go back. If nothing is left, no
        // letter is sent.
        const std::vector<MailAccessory> rest{{kResource, kAttrGold, int32_t(e.gold - headOf(e).takenGold)}};
        if (rest[0].count > 0) sendThings(m_server, rest, kLetter);
    }
    void postMarrows()
    {
        constexpr auto kMarrow = uint64_t(County::kMarrow.id);
        static constexpr const char* kMessages[] = {
            "For new spoons. Not for sweets, Pike.", "I have found it in my other apron.",
            "Share it, and nobody has to count it.", "For whoever washed the big pot. You know who you are."};
        // An expired one is erased by removeOld() on entering, before this runs, and so makes room
        // for the next.
        for (const auto& [id, one] : m_own.all)
            if (one.sender == kMarrow) return; // one at a time
        // The message changes with the day: day 20001 gives 20001 % 4 = 1, the second one. The
        // translator knows these texts by their exact wording, so change them there too. Pike's 55
        // is one of the five shares; the player still gets 200 / 5 = 40.
        add(
            {.channel = eCC_League,
             .count = 5,
             .gold = 200,
             .message = kMessages[m_server.now() / kDaySec % int64_t(std::size(kMessages))],
             .sender = kMarrow,
             .taken = {{County::kPike.id, 55}}});
    }
    void sendNew(const CMSG_SEND_LUCKY_GIFT_REQUEST& request)
    {
        // Refused without an answer: no shares, no gold, or more gold than the player has.
        if (!request.totalCount || request.totalGold < 1 || m_server.has(kAttrGold) < request.totalGold)
            return;
        m_server.earn(kAttrGold, -request.totalGold);
        addItems(m_server, CGlobalConfig::singleton().LuckGift.ItemId, -1);
        // A reference into the map, which stays good while other envelopes are added, but not once
        // this one is erased.
        const Envelope& sent = add(
            {.channel = request.channel,
             .count = request.totalCount,
             .gold = request.totalGold,
             .message = request.message,
             .sender = self()});
        m_server.push(CMSG_SEND_LUCKY_GIFT_RETURN{
            .giftId = sent.id,
            .channel = request.channel,
            .totalCount = request.totalCount,
            .totalGold = request.totalGold,
            .message = request.message,
            .endTime = sent.endSec});
        offer(sent);
    }
    void offer(const Envelope& sent) // to all who read the channel, one after the other
    {
        std::vector<uint64_t> takers;
        if (sent.channel == eCC_League)
            takers = companionsOf(m_server);
        else
            for (const auto* one : County::kAll)
                takers.push_back(uint64_t(one->id));
        constexpr int kBetweenSec = 3;
        // The first taker comes after 3 seconds, the next after 6, then 9. The id is copied, not
        // the reference, as the envelope may be gone by then.
        for (int seconds = 0; const uint64_t taker : takers)
            m_server.later(seconds += kBetweenSec, [this, id = sent.id, taker] { take(id, taker); });
    }
    // 100 gold in 3 shares gives 33, 33 and 34. With fewer coins than shares, say 3 in 5, the
    // first four get 0 and the last one 3.
    void take(uint64_t id, uint64_t player) // an equal share, and what is left for the last one
    {
        const auto found = m_own.all.find(id);
        // Unknown ids and second tries end quietly; the handlers call tell() afterwards, which
        // shows the player how things stand.
        if (found == m_own.all.end() || found->second.taken.contains(player)) return;
        Envelope& e = found->second;
        if (e.taken.size() >= e.count || e.endSec < m_server.now()) return;
        const bool isLast = e.taken.size() + 1 == e.count;
        // Must be worked out before the new share is entered, or the last one's gold would already
        // count as taken.
        const int64_t gold = isLast ? e.gold - headOf(e).takenGold : e.gold / e.count;
        e.taken[player] = gold;
        // Only the player's gold is really booked; for others the entry is all. The notice goes
        // out when somebody else takes from the player's own envelope.
        if (player == self()) m_server.earn(kAttrGold, gold);
        if (player != self() && e.sender == self())
            m_server.push(CMSG_LUCKY_GIFT_NOTICE_RECEIVE{
                .giftId = id, .gold = gold, .playerName = describePlayer(m_server, player).playerName});
    }
    // Answers with the details, or with a timeout if the envelope is gone or over.
    void tell(uint64_t id)
    {
        const auto found = m_own.all.find(id);
        if (found == m_own.all.end() || found->second.endSec < m_server.now())
            return m_server.push(CMSG_LUCKY_GIFT_TIMEOUT{.giftId = id});
        CMSG_SYS_LUCKY_GIFT_DETAILED_INFO detail{
            .base = headOf(found->second), .message = found->second.message};
        for (const auto& [player, gold] : found->second.taken) {
            const SLeagueMemberInfo who = describePlayer(m_server, player);
            detail.receivers[player] = {
                .playerId = player,
                .playerName = who.playerName,
                .headId = who.headId,
                .leagueShortName = describeLeagueOf(m_server, player).shortName,
                .gold = gold};
        }
        m_server.push(detail);
    }
    uint64_t self() const { return uint64_t(m_server.playerId); }

private:
    // Sets id and end itself, whatever the caller put there. The id comes from the chat's own
    // numbering, because the envelope is also a line in the chat.
    const Envelope& add(Envelope e)
    {
        e.id = nextChatLine(m_server);
        e.endSec = m_server.now() + rules().OrdinaryEffectiveTime;
        m_server.push(CMSG_CHAT_HISTORY{.messages = {lineOf(m_server, e)}});
        // Returns the stored envelope, not the local copy, which ends here.
        return m_own.all[e.id] = e;
    }
    LocalServer& m_server;
    Envelopes& m_own;
};

} // namespace

std::vector<ChatHistory> linesOfEnvelopes(LocalServer& server)
{
    std::vector<ChatHistory> lines;
    // Skips those that are over but not yet erased. A player who is no Spoon sees only his own.
    for (const auto& [id, one] : server.data<Envelopes>("RedEnvelopes").all)
        if (id != CONST_LUCKYGIFT_KING_ID && one.endSec >= server.now() &&
            (int64_t(one.sender) == server.playerId || isSpoon(server)))
            lines.push_back(lineOf(server, one));
    return lines;
}

static Responder redEnvelopes([](LocalServer& server) {
    const auto own = std::make_shared<RedEnvelopes>(server, server.data<Envelopes>("RedEnvelopes"));
    server.onEnter([own] { own->enter(); });
    onNewLeague(server, [own] { own->endThoseOfLeague(); });
    server.on<CMSG_SEND_LUCKY_GIFT_REQUEST>([own](auto& request) { own->sendNew(request); });
    // Take first, then tell, so that the details already contain the new share.
    server.on<CMSG_RECEIVE_ORDINARY_LUCKY_GIFT_REQUEST>([own](auto& request) {
        own->take(request.giftId, own->self());
        own->tell(request.giftId);
    });
    server.on<CMSG_RECEIVE_ACTIVITY_LUCKY_GIFT_REQUEST>([own](auto&) {
        own->take(CONST_LUCKYGIFT_KING_ID, own->self());
        own->tell(CONST_LUCKYGIFT_KING_ID);
    });
    server.on<CMSG_LUCKY_GIFT_DETAILED_INFO_REQUEST>([own](auto& request) { own->tell(request.giftId); });
    server.on<CMSG_QUERY_ACTIVITY_LUCKY_GIFT_INFO_REQUEST>(
        [own](auto&) { own->tell(CONST_LUCKYGIFT_KING_ID); });
    server.on<CMSG_LUCKY_GIFT_END_TIME_REQUEST>([&server, own](auto& request) {
        // Gives the player his rest back before the ids are confirmed as over.
        own->removeOld();
        for (const uint64_t id : request.giftIds)
            server.push(CMSG_LUCKY_GIFT_TIMEOUT{.giftId = id});
    });
});

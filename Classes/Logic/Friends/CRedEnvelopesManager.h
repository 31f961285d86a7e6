#pragma once
#include "Logic/Manager.h"
#include "Protocol/Social/RedEnvelopesMsg.h"

struct CMSG_SYNC_KING_INFO;

struct ClientRedEnvelopesReceiveNoticeInfo { // somebody took a share of the player's gold
    uint64_t giftId = 0;
    int64_t gold = 0;
    std::string name;
    int64_t time = 0;
};
struct LuckyGiftDetailedInfo {
    LuckyGiftBaseInfo base;
    std::string message;
    std::vector<LuckyGiftInfo> receivers; // who got most first
};
struct RedEnvelopesKingInfo {
    bool hasKingGift = false, canReceive = false;
    std::string kingName;
    int kingHeadId = 0;
    std::string kingLeagueShortName;
};
struct SRedEnvelope { // a new one
    int channel = 1, count = 1;
    int64_t gold = 0;
    std::string message;
};
struct SRedEnvelopeLimits {
    int leastCount = 1, mostCount = 1;
    int64_t leastShare = 1, mostGold = 0; // what the player has counts, too
};

// Red envelopes: gold that a player shares out in the chat. The king's has the number 0.
class CRedEnvelopesManager final : public Manager<CRedEnvelopesManager> {
public:
    static constexpr size_t kMostRunning = 10; // of one player
    using Notices = std::vector<ClientRedEnvelopesReceiveNoticeInfo>;
    Signal<uint64_t> changed; // an envelope of the player's, or the king's
    Signal<> detailCame;
    Signal<uint64_t, int> gotShare; // envelope; 1: the player took one, 2: none is left
    Signal<const ClientRedEnvelopesReceiveNoticeInfo&, int> shareTaken; // and the channel
    Signal<> kingChanged;                                               // who is king, or his envelope

    void init();
    void OnGameReloaded() override { m_state = {}; }

    const LuckyGiftBaseInfo* getBaseInfoByGiftID(uint64_t id) const { return lookUp(m_state.gifts, id); }
    std::vector<LuckyGiftBaseInfo> getRunning() const; // the king's first, then those that end last
    const LuckyGiftDetailedInfo& getDetailInfo() const { return m_state.detail; }
    const RedEnvelopesKingInfo& getKingInfo() const { return m_state.king; }
    const Notices* getReceiveNoticeInfos(int channel) const { return lookUp(m_state.notices, channel); }
    int getStatus(uint64_t id) const { return lookUp(m_state.status, id, 0); } // as `gotShare` says it
    bool isGot(uint64_t id) const { return getStatus(id) == 1; }
    bool isRedEnvelopeValid(uint64_t id) const;                   // one that the manager knows
    bool isRedEnvelopeValid(uint64_t id, int64_t postedAt) const; // anybody's
    bool isKingGiftCanShow() const;
    bool isKingGiftCanReceive() const;
    size_t getValidOrdinaryGiftNum() const;
    uint64_t getKingQoxID() const { return m_state.kingId; }
    static int getHours(bool isKings); // that one lasts
    static SRedEnvelopeLimits getLimits();
    static bool isEnough(const SRedEnvelope& envelope); // the gold for so many shares

    bool requestSendLuckyGift(const SRedEnvelope& envelope);
    void requestReceiveLuckyGift(uint64_t id, uint64_t senderId) const;
    void requestLuckyGiftDetail(uint64_t id, uint64_t senderId) const;

private:
    void onInfo(const CMSG_LUCKY_GIFT_INFO_RETURN& m);
    void onSent(const CMSG_SEND_LUCKY_GIFT_RETURN& m);
    void onDetail(const CMSG_SYS_LUCKY_GIFT_DETAILED_INFO& m);
    void onNotice(const CMSG_LUCKY_GIFT_NOTICE_RECEIVE& m);
    void onTimeout(const CMSG_LUCKY_GIFT_TIMEOUT& m);
    void onKingsStart(const CMSG_ACTIVITY_LUCKY_GIFT_START& m);
    void onKing(const CMSG_SYNC_KING_INFO& m);
    void setKing(uint64_t player);
    void examEnvelopesTimeout(); // asks about those that have ended, and again when the next one does

    struct State {
        std::map<uint64_t, LuckyGiftBaseInfo> gifts;
        LuckyGiftDetailedInfo detail;
        std::map<int, Notices> notices; // by channel
        std::set<uint64_t> ended;
        RedEnvelopesKingInfo king;
        uint64_t kingId = 0;
        std::map<uint64_t, int> status;
        DelayCallerPtr nextEnd;
    } m_state;
};

inline CRedEnvelopesManager& envelopes()
{
    return CRedEnvelopesManager::singleton();
}

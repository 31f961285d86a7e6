#pragma once
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Logic/Question.h"
#include "Logic/Store/PendingPurchases.h"
#include "Protocol/Store/GiftPackMsg.h"
#include "Protocol/Store/SubscriptionMsg.h"
#include "Protocol/Store/TriggerGiftMsg.h"

struct GiftPackConfigInfo;

// The gift packs that the server sells, and their purchase. A pack has small gifts: the first that can be had is shown.
// The shop's lists are CGiftPackManager_Shop.cpp, packs that something in the game offers CGiftPackManager_Offers.cpp.
class CGiftPackManager final : public Manager<CGiftPackManager> {
public:
    Signal<> changed;                             // packs, prices, offers, or what is being bought
    Signal<const CMSG_CHARGE_INFO&> purchaseCame; // the goods are in the bag
    Signal<int> offerCame;                        // a pack that the player hasn't seen
    Signal<const GiftPackConfig&> freePackCame;   // today's is in the bag
    Signal<> emojisChanged;                       // the packs with faces for the chat
    Signal<int64_t> boundGoldMissing;             // for what the player wanted to buy

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewMorning() override;

    const GiftPackCategoryConfig* getInfo(int packType) const { return lookUp(m_state.packs, packType); }
    EventTimes::Round getRound(int packType) const; // of its sale or offer; begin 0: it does not end
    const GiftPackConfig* getFirstGiftPack(int packType) const; // null: nothing of it can be bought now
    const GiftPackConfig* getSmallGiftConfig(int packType, int smallGiftId) const;
    int getPackageTypeIDBySmallID(int smallGiftId) const; // 0: no pack has it
    bool isSmallGiftInBuying(const GiftPackConfig& gift) const { return m_buying.has(gift.productId); }
    bool isInBuying(int packType) const; // nothing of it can be bought until the goods have come
    bool isOnSale(int packType) const;   // its time runs, and not all of it is sold
    bool isUnlock(int packType) const;   // castle and VIP level
    bool isEmojiEnabled(int emoji) const { return m_state.emojis.contains(emoji); } // a pack brought it

    // The store asks the player for his money; bound gold asks with its price. The answer is a question of `Questions`
    // or `purchaseCame`.
    void buySmallGiftPack(int packType, int smallGiftId, int subscription = 0);
    static bool isAllowUseBindGold();
    bool isUseBindGold() const; // instead of money
    void setUseBindGold(bool on);
    static int getBindGoldPrice(const GiftPackConfig& gift); // 0: not for bound gold

    // The shop, in its order. Its pages have numbers as those of the event hub.
    enum ShopPage { kMallPage = 70, kWelfarePage, kSurprisePage };
    static constexpr int kWelfarePacks = 11; // where the table of packs puts those of that page
    // Whatever can be bought now. What is on its way stays until it is there: its neighbour would come under his finger,
    // and who looks again would find nothing of what he has paid.
    std::vector<int> getAllInfo() const;
    std::vector<int> getPackagesOfPage(int page) const;
    std::vector<int> getMallPackage(int showType = 0) const; // of a kind; 0: all
    std::vector<int> getMallPackageByPageType(int page) const;
    int getMainRecommendGiftPack() const; // for the main screen; 0: none
    int getFirstPopPackage() const;       // the one that greets the player; 0: none
    bool isPackageNew(int packType) const;
    bool isPromoted(int packType) const; // by the server
    void readPackage(int packType);      // the player has seen it
    int getMallTipNum(const std::vector<int>& packs) const;

    // The free pack of each day
    static int getDailyRewardPackage(); // 0: there is none
    bool isDailyReceived() const { return m_state.isFreePackTaken; }
    void receiveDailyReward();

    // Packs that something in the game offers
    static bool isTriggerPackage(int packType);
    bool isTriggerPackageValid(int packType) const;
    std::vector<int> getTriggerPackage() const;
    std::vector<int> getCastlePackageTypeIDVector(bool anyLevel) const;
    int getNewCastlePackage() const; // of the highest level, when it wasn't offered yet; else 0
    void addCastleGiftPackBoughtInfo(int packType); // it was

    // Subscriptions
    static constexpr int kSubscriptionPage = 20;    // of the event hub
    int64_t getSubscriptionEnd(int packType) const; // 0 or past: none runs
    bool isPackageSubscribed(int packType) const;
    bool isBySubscription() const; // what runs longest is no single purchase
    bool canSubscribePackage() const;

private:
    void onMessAllConfig(const CMSG_GIFTPACK_INFO& m);
    void onMessBuySuccess(const CMSG_CHARGE_INFO& m);
    void onMsgGiftPackFreeInfo(const CMSG_GIFTPACK_FREE_INFO& m);
    void onMsgSynTriggerGiftInfo(const CMSG_SYNC_TRIGGER_GIFT_INFO& m);
    void onMsgAddTriggerGiftInfo(const CMSG_ADD_TRIGGER_GIFT_INFO& m);
    void onMsgSubscriptionInfo(const CMSG_SYNC_SUBSCRIPTION_INFO& m);
    void onMsgGiftPackEmoticon(const CMSG_GIFTPACK_EMOTICON& m);
    void onBuyProduct(int result, int productId);
    void thankForPurchases();
    void addDailyRewardPackage();
    void change(); // and wait for the next change by time
    EventTimes::Round getOfferRound(int packType) const;
    bool isOfferLeft(int packType) const; // it wasn't bought as often as it may be
    PendingPurchases& buying();           // of the present account
    void refreshTriggerPackage();
    bool isListed(int packType) const;
    struct State {
        std::map<int, GiftPackCategoryConfig> packs;
        std::set<int> emojis;
        std::vector<CMSG_CHARGE_INFO> thanks; // purchases that came in the tutorial
        std::map<int, TriggerGiftInfo> offers;
        std::set<int> knownOffers;
        std::map<int, int64_t> subscriptions; // product, end
        bool areSubscriptionsRefused = false; // by the store
        bool isFreePackTaken = false, isFreePackAsked = false;
        DelayCallerPtr clock;
    } m_state;
    PendingPurchases m_buying; // on disk; it outlives a reload, as the store's window does
    Questions::Id m_waitingNotice = 0, m_goldQuestion = 0;
};

inline CGiftPackManager& packs()
{
    return CGiftPackManager::singleton();
}

#pragma once
#include "Logic/Activity/EventTimes.h"
#include "Logic/CGameLogic.h"
#include "Logic/Manager.h"
#include "Logic/Question.h"
#include "Logic/Store/PendingPurchases.h"
#include "Protocol/GiftPackMsg.h"

struct GiftPackConfigInfo;

// The gift packs that the server sells, and their purchase. A pack has small gifts: the first that can be had is shown.
class CGiftPackManager final : public Manager<CGiftPackManager>, public IGameLogicListener {
public:
    Signal<> changed;                             // packs, prices, or what is being bought
    Signal<const CMSG_CHARGE_INFO&> purchaseCame; // the goods are in the bag

    void init();
    void OnGameReloaded() override;
    void onQuickLogin() override { OnGameReloaded(); }

    const GiftPackCategoryConfig* getInfo(int packType) const { return lookUp(m_state.packs, packType); }
    std::vector<int> getPackagesOfPage(int page) const;         // on sale, in the shop's order
    EventTimes::Round getRound(int packType) const;             // of its sale; begin 0: it does not end
    const GiftPackConfig* getFirstGiftPack(int packType) const; // null: nothing of it can be bought now
    bool isSmallGiftInBuying(const GiftPackConfig& gift) const { return m_buying.has(gift.productId); }
    bool isUnlock(int packType) const; // castle and VIP level

    // The store asks the player for his money. The answer is a question of `Questions` or `purchaseCame`.
    void buySmallGiftPack(int packType, int smallGiftId);

private:
    void onMessAllConfig(const CMSG_GIFTPACK_INFO& m);
    void onMessBuySuccess(const CMSG_CHARGE_INFO& m);
    void onBuyProduct(int result, int productId);
    struct State {
        std::map<int, GiftPackCategoryConfig> packs;
        uint64_t account = 0; // whose pending purchases are loaded
    } m_state;
    PendingPurchases m_buying; // on disk, for each account
    Questions::Id m_waitingNotice = 0;
};

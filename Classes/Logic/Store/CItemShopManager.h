#pragma once
#include "Logic/CLogicStateManager.h"
#include "Logic/CUserManager.h"
#include "Protocol/Store/ItemShopMsg.h"

enum ITEM_SHOP_TYPE {
    kShopOthers = 0,
    kShopResources,
    kShopWar,
    kShopBuffs,
    kShopFood = 5,
    kShopWood,
    kShopIron,
    kShopSilver,
    kShopVip,
    kShopLeague = 14,
    kShopVigour = 19,
    kShopLordExp = 24,
    kShopDragon,
    kShopGemRemoval,
    kShopMedals = 37
};

// What is sold for gold and honour: by the table, until the server tells another list for the day.
// It also knows what the player's VIP level grants, and the points that each day's first login adds to it.
class CItemShopManager final : public Manager<CItemShopManager>, public ILogicState, public IUserListener {
public:
    using Goods = std::vector<ItemShopInfo>;
    Signal<> goodsChanged;
    Signal<int, int> bought; // good, how many
    Signal<> vipPointsCame;  // for today's login
    Signal<> marchSpedUp;    // with an item

    void init();
    void OnGameReloaded() override;
    const Goods& getItemShopInfo() const { return m_state.goods; }
    const ItemShopInfo* getItemShopInfoByShopId(int id) const; // null: it is not sold any more
    Goods getItemShopInfoByType(int type) const;
    Goods getItemShopInfoShowItem(int type) const; // those that the castle's level opens
    Goods getItemShopInfoToUse(int type) const;    // and those whose items he has
    Goods getItemShopInfoByHotItem() const;
    enum class Then : uint8_t { Keep, Use }; // use: it doesn't go into the bag
    bool reqBuyShopItem(int id, int count, Then then = Then::Keep);
    static int getPackagePageIDByItemShopType(int type); // whose packs bring the same; 0: there is none

    struct VipLogin {
        int days = 0, points = 0, nextPoints = 0; // in a row; for today's, for tomorrow's
    };
    const VipLogin& getVipEveryDayLoginInfo() const { return m_state.vipLogin; }
    int getType() const override { return 5; }
    void calculateState() override;

private:
    void onRevServerItemShopInfo(const CMSG_SYN_ITEM_SHOP_INFO& m);
    void onRevServerBuyItemSuccess(const CMSG_ITEM_SHOP_BUY_RETURN& m);
    void onRevMarchSpeedItemBack(const struct CMSG_ANSWER_USE_SPECIAL_ITEM& m);
    void onRevEveryDayVipInfo(const struct CMSG_VIP_LOGIN_INFO& m);
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute) override;
    struct State {
        Goods goods;
        VipLogin vipLogin;
        Then then = Then::Keep; // with what was bought last
    } m_state;
};

inline CItemShopManager& shop()
{
    return CItemShopManager::singleton();
}

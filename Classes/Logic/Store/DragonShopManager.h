#pragma once
#include "Logic/Manager.h"
#include "Logic/Pending.h"
#include "Protocol/Elements.h"
#include "Protocol/Store/CamelShopMsg.h"

// The camel's goods, which players know as the dragon shop: the server draws them, anew each day and when the player
// asks for it. The first times are free.
class DragonShopManager final : public Manager<DragonShopManager> {
public:
    using Shops = std::map<uint16_t, std::vector<CamelShop>>; // by shelf
    static constexpr int kPack = 5;                           // a kind of goods
    static constexpr int kNoneLeft = -1;
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    const Shops& getShopInfo() const { return m_state.info.shops; }
    int getRefreshCost() const; // in gold; kNoneLeft: not today
    int getRemainTimes() const;
    static int64_t getNextRefreshTime(); // seconds until the next day's goods

    bool& isDrawAgreed() { return m_state.isAgreed; } // the last draw cost gold, and the player knew

    void requestCamelShopInfo();                       // once after each day's change
    bool isSold(int shelf, int index, int good) const; // it is still there, and no others are on their way
    void requestBuyItemByIndex(int shelf, int index, int good) const;
    void requestRefreshShop();

private:
    void onMsgSysCamelShopInfo(const CMSG_SYS_CAMEL_SHOP_INFO& m);
    void onMsgCamelShopBuyReturn(const CMSG_CAMEL_SHOP_BUY_RETURN& m);
    struct State {
        CMSG_SYS_CAMEL_SHOP_INFO info;
        bool isOld = false, isAgreed = false;
    } m_state;
    Pending m_asked{[this] { changed(); }}; // for other goods
};

bool isShopDay(int refreshKind); // such a refresh of the server's time brings other goods

#pragma once
#include "Logic/Manager.h"
#include "Logic/Pending.h"
#include "Protocol/Elements.h"
#include "Protocol/Map/PveMsg.h"

// Goods for the medals of the battle stages. Stars open further places on the shelves.
class PveShopManager final : public Manager<PveShopManager> {
public:
    using Goods = std::vector<PVEShop>;
    static constexpr int kNoneLeft = -1;
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    const Goods& getShopInfo() const { return m_state.goods; }
    int getRefreshCost() const; // in medals; kNoneLeft: not today
    int getRemainTimes() const;
    int getTipNum() const; // 0 for who has no star yet: he finds all shelves closed
    struct Lock {
        int chapter = 0, section = 0; // that need a star; 0: it is open
    };
    static Lock getGridLock(int place); // from 0

    bool& isDrawAgreed() { return m_state.isAgreed; } // the last draw cost medals, and the player knew

    void requestInfo();                     // once after each day's change
    bool isSold(int place, int good) const; // it is still there, and no others are on their way
    void requestBuyItemByIndex(int place, int good) const;
    void requestRefreshShop();

private:
    void onMsgShopInfoReturn(const CMSG_SYNC_PVE_SHOP_INFO& m);
    void onMsgBuyItemReturn(const CMSG_PVE_SHOP_BUY_RETURN& m);
    struct State {
        Goods goods;
        int refreshCount = 0;
        bool isOld = false, isAgreed = false;
    } m_state;
    Pending m_asked{[this] { changed(); }}; // for other goods
};

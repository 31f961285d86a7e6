#pragma once
#include "Base/NumberValue.h"
#include "Logic/Manager.h"
#include "Logic/Pending.h"
#include "Protocol/Store/VipShopMsg.h"

// Goods that VIP levels unlock. Each can be bought so often in a week.
class VipShopManager final : public Manager<VipShopManager> {
public:
    static constexpr int kGoods = 39; // their kind in the item shop
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override;
    void onNewMorning() override { onNewDay(); } // a week begins with one
    void requestVipShopBuyNum();                 // unless they are known
    void requestBuy(int good, int count) const;
    bool isKnown() const { return m_state.isKnown; } // how often each was bought
    int getLeft(int good) const;
    static int64_t getRemainTimes(); // seconds until the next week

private:
    void onMsgBuyReturn(const CMSG_VIP_SHOP_BUY_RETURN& m);
    void onMsgItemInfoReturn(const CMSG_VIP_SHOP_ITEM_INFO_RETURN& m);
    struct State {
        std::map<uint32_t, int32_t> bought;
        bool isKnown = false;
        Pending asked;
    } m_state;
};

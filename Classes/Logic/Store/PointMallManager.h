#pragma once
#include "Logic/Activity/EventTimes.h"
#include "Logic/CUserManager.h"
#include "Logic/Manager.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Store/PointMallMsg.h"

// A shop that is open for a while and sells for the points that recharges bring.
class PointMallManager final : public Manager<PointMallManager>, public IUserListener {
public:
    struct Good {
        int id = 0, shopId = 0;
        int item = 0, amount = 1; // what one purchase brings
        int price = 0, left = 0, limit = 0;
        int castleLevel = 0; // that it needs
    };
    static constexpr int kPage = 24; // of the event hub
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    EventTimes::Round getRound() const;
    std::vector<Good> getShopInfo() const;
    int getTipNum() const; // the player has points to spend

    void requestPointMallInfo() const { send(CMSG_REWARD_POINT_SHOP_ITEM_INFO_REQUEST{}); }
    void requestBuyItem(int good, int count) const;

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute) override
    {
        if (attribute == kAttrMallPoints) change();
    }
    void onInfo(const CMSG_REWARD_POINT_SHOP_ITEM_INFO_RETURN& m);
    void onBought(const CMSG_BUY_REWARD_POINT_SHOP_ITEM_RETURN& m);
    void change();
    struct State {
        std::map<int, int> bought;  // by good
        int64_t begin = 0, end = 0; // 0: those of the table
    } m_state;
};

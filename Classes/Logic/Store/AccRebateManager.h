#pragma once
#include "Base/NumberValue.h"
#include "Config/Xml/Recharge.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"

// Every recharge earns points, and they open one reward after the other, for as long as there are more.
class AccRebateManager final : public Manager<AccRebateManager> {
public:
    static constexpr int kPage = 75; // of the gift shop
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    static const Recharge_giftXml::Head* getRules(); // null: there is no rebate
    const Recharge_giftXml::Cell* getStage() const;  // the one to be reached; null: all are taken
    int getCurPoint() const { return m_state.points; }
    // From a certain age of the server on, while there is something to reach.
    EventTimes::Round getRound() const;
    int getTipNum() const;
    static bool isNew(); // this account hasn't seen it
    static void setSeen();
    bool requestRechargeGiftReward();

private:
    void onSubscriptionInfo(const struct CMSG_SYNC_SUBSCRIPTION_INFO& m);
    void onMsgRechargeGiftRewardReturn(const struct CMSG_RECHARGE_GIFT_REWARD_RETURN& m);
    void onMsgRechargeGiftPoint(const struct CMSG_RECHARGE_GIFT_POINT& m);
    void change();
    struct State {
        int stage = 0, points = 0;
    } m_state;
};

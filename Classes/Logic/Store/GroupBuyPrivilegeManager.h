#pragma once
#include "Config/Xml/Shop.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Activity/RewardSteps.h"
#include "Logic/Manager.h"
#include "Protocol/Store/GroupBuyMsg.h"

// A gift pack that opens boxes for everybody who has bought it: the more players of the server do, the more boxes.
class GroupBuyPrivilegeManager final : public Manager<GroupBuyPrivilegeManager> {
public:
    static constexpr int kPage = 27; // of the event hub
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override;
    EventTimes::Round getRound() const;
    static int getGroupBuyGiftPackID(); // 0: there is none
    static int getDailyBuyConfigTimes();
    int getLeftToday() const;
    int64_t getServerBuyTimes() const { return m_state.info.serverBuyTimes; }
    bool isBought() const { return m_state.info.bought; }
    bool isEnableToBuy() const { return getRound().isRunning() && getLeftToday() > 0; }
    RewardSteps getBoxes() const;
    int getTipNum() const;

    void requestOpenExtraBoxByID(int box) const;
    void requestServerBuyTimes() const { send(CMSG_GROUP_GIFT_SERVER_BUY_TIMES_REQUEST{}); }

private:
    void onMsgGroupBuyInfoReturn(const CMSG_SYNC_GROUP_GIFT_ACTION_INFO& m);
    void onMsgBuyGiftReturn(const CMSG_SYNC_GROUP_GIFT_BUY_SUC& m);
    void onMsgServerBuyTimesReturn(const CMSG_GROUP_GIFT_SERVER_BUY_TIMES_RETURN& m);
    void onMsgOpenExtraBoxReturn(const CMSG_GROUP_GIFT_REWARD_RETURN& m);
    void change();
    struct State {
        CMSG_SYNC_GROUP_GIFT_ACTION_INFO info;
    } m_state;
};

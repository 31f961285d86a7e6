#pragma once
#include "Config/Xml/Novice.h"
#include "Logic/Manager.h"
#include "Logic/Pending.h"
#include "Protocol/Events/DailySignMsg.h"

// What players get for coming and for staying: a gift for each day of the month that they sign, and boxes that open one
// after the other while they play.
class CDailySignManager final : public Manager<CDailySignManager> {
public:
    using OnlineConfigInfo = OnlineXml::Head;
    Signal<> signChanged;
    Signal<const SignConfigInfo&> daySigned; // its gift is in the bag
    Signal<> signDue;                        // after a login: today waits
    Signal<> onlineChanged;                  // another box, or it can be opened

    void init();
    void OnGameReloaded() override { m_state = {}; }

    // The month
    int getAllSignNum() const { return int(m_state.days.size()); }
    int getCurrentIndex() const { return m_state.sign.signIndex; } // days signed
    bool isTodaySigned() const { return m_state.sign.todaySigned; }
    bool isCanSign() const { return !isTodaySigned() && getCurrentIndex() < getAllSignNum(); }
    bool isCanAppendSign() const { return m_state.sign.canAppendSign; } // a day that was missed
    bool isSigned(int day) const { return day <= getCurrentIndex(); }
    bool isNextSign(int day) const { return day == getCurrentIndex() + 1; }
    const SignConfigInfo* getSignInfo(int day) const { return lookUp(m_state.days, day); }
    int getCostByIndex() const; // gold for the next missed day
    void sendSign() const { send(CMSG_SIGN_REQUEST{}); }
    void sendAppednSign() const { send(CMSG_APPEND_SIGN_REQUEST{}); }
    void requestMissingMonth() const; // nothing when it is known

    // The boxes
    int getOnlineRewardIndex() const { return m_state.onlineIndex; } // the next one, from 1; -1: none is left
    int getOnlineRewardTime() const;                                 // seconds until it opens
    const OnlineConfigInfo* getCurrentOnlineReward() const;
    bool isOnlineRewardDue() const { return getCurrentOnlineReward() && !getOnlineRewardTime(); }
    void sendOnlineRewardRequestWithNotice(); // the box has a second to open

private:
    void onSignInfo(const CMSG_SYN_SIGN_INFO& m);
    void onSignConfig(const CMSG_SYN_SIGN_CONFIG& m);
    void onOnlineInfo(const CMSG_NEW_SYN_ONLINE_INFO& m);
    void onOnlineReward(const CMSG_NEW_ONLINE_REWARD_SUCCESS& m);
    void changeSign();
    struct State {
        CMSG_SYN_SIGN_INFO sign;
        bool isSignKnown = false;
        std::map<int, SignConfigInfo> days;
        int onlineIndex = -1;
        int64_t onlineDueSec = 0; // by the device's clock
        DelayCallerPtr onlineClock;
        Pending opening;
    } m_state;
};

inline CDailySignManager& signs()
{
    return CDailySignManager::singleton();
}

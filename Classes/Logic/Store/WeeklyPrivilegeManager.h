#pragma once
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Logic/ReportEnd.h"
#include "Protocol/Store/WeeklyPrivilegeMsg.h"

// The gift pack of the week. The server names another one when its time is over.
class WeeklyPrivilegeManager final : public Manager<WeeklyPrivilegeManager> {
public:
    enum State { None, Bought, OnSale };
    static constexpr int kPage = 15; // of the event hub
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    int getPack() const { return m_state.gift.packTypeId; }
    State getWeeklyPrivilegeState() const;
    EventTimes::Round getRound() const; // of the offer
    std::shared_ptr<void> look();       // as long as it is kept, a pack that is bought stays to be seen

private:
    void onMsgGiftPackWeeklySpec(const CMSG_SYNC_WEEKLY_SPECIAL_GIFT_INFO& m);
    void change();
    struct Offer {
        CMSG_SYNC_WEEKLY_SPECIAL_GIFT_INFO gift;
        ReportedEnd end;
    } m_state;
    std::weak_ptr<void> m_look;
};

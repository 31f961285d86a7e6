#pragma once
#include "Config/Xml/EventHub.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Protocol/Account/ExtraAttributeMsg.h"

// Meals at fixed hours of the server's day, each to be taken once. The server keeps which were in an extra attribute.
class FixTimeEnjoyManager final : public Manager<FixTimeEnjoyManager> {
public:
    static constexpr int kPage = 22; // of the event hub
    using Meal = Collect_energyXml::Cell;
    using Gains = std::vector<NumberValue>;
    Signal<> changed;

    void init();
    void OnGameReloaded() override {} // the player keeps what was taken
    void onNewDay() override { change(); }

    EventTimes::Round getRound(int meal) const; // today's; over: it is too late for it
    bool hasTakenFixTimeReward(int meal) const;
    int getTipNum() const;
    void requestFixTimeEnjoy(int meal) const { send(CMSG_FIXED_TIME_REQUEST{.fixedTimeId = uint8_t(meal)}); }

private:
    void onReturn(const CMSG_FIXED_TIME_RETURN& m);
    void change();
    DelayCallerPtr m_clock; // of the table's hours, which no account changes
};

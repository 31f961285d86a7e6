#pragma once
#include "Config/Xml/LuckyWheel.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Activity/RewardSteps.h"
#include "Logic/Manager.h"
#include "Protocol/Events/LuckyWheelMsg.h"

// The three lucky wheels. A spin costs an item; some are free, some cheaper. All spins of a round count for its boxes.
class LuckyWheelManager final : public Manager<LuckyWheelManager> {
public:
    enum ELuckyWheelType { First = 1, Cycling = 2, Third = 3 };
    enum TurnType { Normal = 0, Free = 1, Discounted = 2 };
    enum class Refusal { None, NotRunning, NoTurnsLeft, NoTokens };
    using Settings = Wheel_of_gift_cycleXml::Head; // of a round, with its boxes

    Signal<int> changed;                                 // a wheel's times, counters or boxes
    Signal<const CMSG_WHEEL_TURN_RETURN&, bool&> turned; // set: somebody shows it

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override;

    static int getPage(int wheel) { return 32 + wheel; } // of the event hub
    EventTimes::Round getRound(int wheel) const;
    const Settings* getSettings(int wheel) const;          // null: there is no such wheel now
    std::vector<NumberValue> getPrizes(int wheel) const;   // as they stand on it
    int getPrizeIndex(int wheel, NumberValue prize) const; // 0 when it is not on it
    RewardSteps getBoxes(int wheel) const;

    TurnType getTurnType(int wheel) const;           // of the next single spin
    int getMultiTurns(int wheel) const;              // of the large button
    NumberValue getCost(int wheel, int turns) const; // item, count
    int getDiscount(int wheel) const;                // percent that a cheaper spin saves
    std::string getDiscountBadge(int wheel) const;   // its picture
    int getRemainingTurns(int wheel) const;          // today
    int getTipNum(int wheel) const;
    Refusal whyNot(int wheel, int turns) const;
    void requestLuckyWheelTurn(int wheel, int turns) const;
    void requestLuckyWheelBoxOpen(int wheel, int stage) const;

private:
    void onSync(const CMSG_SYNC_WHEEL_INFO& m);
    void onTurn(const CMSG_WHEEL_TURN_RETURN& m);
    void onBox(const CMSG_WHEEL_REWARD_RETURN& m);
    void change(int wheel);
    void awaitCycle();
    WheelTurnInfo turnsOf(int wheel) const;
    int getRoundKey(int wheel) const;
    struct State {
        std::map<int, WheelActivityInfo> times;
        std::map<int, WheelTurnInfo> turns;
        DelayCallerPtr clock;
    } m_state;
};

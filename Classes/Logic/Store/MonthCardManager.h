#pragma once
#include "Config/Xml/MonthCard.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Protocol/Store/MonthCardMsg.h"

// Cards that are bought once and pay something every day. A card has the number of its gift pack.
class MonthCardManager final : public Manager<MonthCardManager> {
public:
    using Row = Month_cardXml::Cell;
    using Gained = std::vector<NumberValue>;
    enum Status { Unknown, NotForSale, Taken, ForSale, Ready }; // Taken, Ready: it runs
    enum Page { Cards = 3, Gift = 26, SmallCards = 73 };        // of the event hub; each shows some of them
    static constexpr int kSubscriptionDays = 30;                // it pays like a card

    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewMorning() override;

    static const Row* rowOf(int card) { return Month_cardXml::singleton().getCellByKey(card); }
    static Page pageOf(const Row& row);
    static int getMonthCardId(); // the one with a page of its own; 0: there is none
    Status getMonthCardStatus(int card) const;
    std::vector<int> getCards(Page page) const; // to take, to buy, and those that are taken, in this order
    int64_t getLeftSec(int card) const;         // 0: it doesn't run
    int getLeftDays(int card) const;            // that still pay
    bool isHeld(int card) const;                // also on its last day, when all is taken
    bool isAnyRunning() const;
    int getTipNum(Page page) const;
    static int64_t getNextRefreshTime();                  // seconds until the next day pays
    static int getPackageIDByAttributeType(int resource); // the card that pays it; 0: none

    void requestReceiveReward(int card) const;

private:
    void onMonthCardInfo(const CMSG_MONTH_CARD_INFO& m);
    void onMonthCardRewardReturn(const CMSG_MONTH_CARD_REWARD_RETURN& m);
    void change();
    struct State {
        std::map<int, CMSG_MONTH_CARD_INFO::MonthCardInfo> cards;
        DelayCallerPtr clock;
    } m_state;
};

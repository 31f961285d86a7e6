#pragma once
#include "Logic/Activity/EventTimes.h"
#include "Logic/Activity/RewardSteps.h"
#include "Logic/Manager.h"
#include "Protocol/Store/SevenDayGiftMsg.h"

// A pack that pays on each of the seven days after it was bought. There are two editions; a page shows either.
class SevenDayGift {
public:
    Signal<> changed;

    virtual int getPackageID() const = 0;
    virtual EventTimes::Round getSale() const = 0; // when it can be bought
    virtual RewardSteps getDays() const = 0;
    int getBuyDay() const; // the first is 1; 0: it is not bought
    bool isBought() const { return m_state.buyTime; }
    void requestReward(int day);

protected:
    ~SevenDayGift() = default;
    bool isAllTaken() const { return (m_state.takenDays & 0x7F) == 0x7F; }
    bool isPaying() const { return isBought() && !isAllTaken(); }
    void set(int32_t takenDays, int64_t buyTime);
    virtual int getPage() const = 0; // of the event hub
    virtual void sendRequest(int day) = 0;
    struct State {
        int32_t takenDays = 0; // bits
        int64_t buyTime = 0;
        AskedSteps asked;
        DelayCallerPtr clock; // for the next day
    } m_state;

private:
    void change();
};

// The first edition is sold at any time, as long as the new one is not. The event hub only pays it out.
class LogicSevenDayGift final : public Manager<LogicSevenDayGift>, public SevenDayGift {
public:
    static constexpr int kPage = 18; // of the event hub
    void init();
    void OnGameReloaded() override { m_state = {}; }
    int getPackageID() const override;
    EventTimes::Round getSale() const override;
    RewardSteps getDays() const override;

private:
    int getPage() const override { return kPage; }
    void sendRequest(int day) override { send(CMSG_RECEIVE_LUXURY_REWARD{.day = day}); }
    void onInfo(const CMSG_LUXURY_REWARD_INFO& m);
};

// The new one is sold for some days, again and again, on servers that are old enough.
class LogicSevenDayGiftNew final : public Manager<LogicSevenDayGiftNew>, public SevenDayGift {
public:
    static constexpr int kPage = 38;
    void init();
    void OnGameReloaded() override { m_state = {}, m_times = {}; }
    int getPackageID() const override;
    EventTimes::Round getSale() const override;
    RewardSteps getDays() const override;
    bool isUnlock() const { return getOffer().isRunning() || getDays().countReady(); }

private:
    int getPage() const override { return kPage; }
    void sendRequest(int day) override { send(CMSG_RECEIVE_LUXURY_NEW_REWARD{.day = day}); }
    void onInfo(const CMSG_LUXURY_NEW_REWARD_INFO& m);
    void onConfig(const CMSG_LUXURY_NEW_CONFIG_INFO& m);
    EventTimes::Round getOffer() const;     // to all: who has bought may not buy again
    EventTimes::Round getPageRound() const; // it is sold, or still pays
    void forgetOld();
    CMSG_LUXURY_NEW_CONFIG_INFO m_times;
};

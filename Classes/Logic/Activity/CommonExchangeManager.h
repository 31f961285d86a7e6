#pragma once
#include "Config/Xml/KingRoad.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Protocol/Events/CommonExchangeMsg.h"

// Events that swap items for others, each offer so many times a day or in all.
class CommonExchangeManager final : public Manager<CommonExchangeManager> {
public:
    using Offer = Imperial_shopXml::Cell;
    Signal<int> changed; // the event

    std::function<int()> championLevel = [] { return 0; }; // the championship puts its own here

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override;
    bool isOwn(unsigned event) const { return m_state.events.count(int(event)); }
    EventTimes::Round getRound(int event) const;
    std::vector<const Offer*> getOffers(int event) const;
    int getLeft(int event, const Offer& offer) const; // none of one that has no limit
    enum class Need { None, Vip, Castle, Champion };
    std::pair<Need, int> getNeed(const Offer& offer) const;       // the level that the player lacks
    static std::pair<Need, int> getCondition(const Offer& offer); // the level that it asks for
    int getMost(int event, const Offer& offer) const;             // that he can swap now
    int GetCanExchangeItemCount(int event) const; // offers that he can swap and wants to hear of
    static bool isNoticed(int event, int offer);
    void SetExchangeNotify(int event, int offer, bool on);
    void requestCounts(int event) const { send(CMSG_COMMON_EXCHAGE_COUNT_REQUEST{.activityId = event}); }
    void requestSwap(int event, int offer, int count) const;

private:
    void onEvents(const CMSG_SYNC_COMMON_EXCHAGE_ACTIVITY_INFO& m);
    void onCounts(const CMSG_COMMON_EXCHAGE_COUNT_RETURN& m);
    void onSwapped(const CMSG_COMMON_EXCHAGE_GET_REWARD_RETURN& m);
    void change(int event); // the red dots with it
    struct Counts {
        std::map<int, int> total, today; // by offer
    };
    struct State {
        std::map<int, CommonExchangeInfo> events;
        std::map<int, Counts> counts;
    } m_state;
};

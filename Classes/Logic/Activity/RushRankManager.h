#pragma once
#include "Config/Xml/Rush.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Protocol/Events/RushRankMsg.h"

// Timed races for places. There are several kinds; of each, one race is seen at a time.
class RushRankManager final : public Manager<RushRankManager> {
public:
    Signal<int> changed; // the kind: its race or its ranking

    void init();
    void OnGameReloaded() override { m_state = {}; }

    int getKindOf(unsigned event) const; // in the list of events; -1: it is no such race
    EventTimes::Round getRound(int kind) const;
    const Rush_eventXml::Cell* getCurRushXmlInfoByType(int kind) const; // null: there is none now
    std::set<int32_t> getRushRankEventTypeByType(int kind) const;       // what earns points
    const CMSG_SYNC_RUSH_ACTION& getRushRankDetailData(int kind) const; // the ranking; empty until it came
    void requestRushRankDetailData(int kind) const;

private:
    using Race = CMSG_SYNC_RUSH_ACTION_CONFIG::SActionInfo;
    void onConfig(const CMSG_SYNC_RUSH_ACTION_CONFIG& m);
    void onRanking(const CMSG_SYNC_RUSH_ACTION& m);
    struct State {
        std::map<int, Race> races; // by kind
        std::map<int, CMSG_SYNC_RUSH_ACTION> rankings;
    } m_state;
};

#pragma once
#include "Config/Xml/Dominion.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Activity/RewardSteps.h"
#include "Logic/Manager.h"
#include "Protocol/Wars/HolyPlaceMsg.h"

// The fight for the holy places, which begins with the player's server. The player, his league and their kingdom have a
// score each, and boxes on the way.
class HolyActivityManager final : public Manager<HolyActivityManager> {
public:
    enum Score { Personal = 1, League, Kingdom };
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }

    bool isHolyActivity(unsigned event) const;
    EventTimes::Round getRound() const; // over: the boxes can be taken yet
    int64_t getActionScore(int score) const;
    RewardSteps getBoxes(int score) const;
    bool isRewardCanReceive(int score) const { return getBoxes(score).countReady() > 0; }
    int getTipNum() const;
    static int getAttackMark(); // points for a fight

    void requestQueryAction() const { send(CMSG_QUERY_HOLY_PLACE_ACTION_INFO{}); }
    void requestReceiveBox(int score, int box) const;

private:
    void onInfo(const CMSG_SYNC_HOLY_PLACE_ACTION_INFO& m);
    void onReward(const CMSG_HOLY_PLACE_ACTION_REWARD_RETURN& m);
    void list();
    struct State {
        bool isKnown = false;
        CMSG_SYNC_HOLY_PLACE_ACTION_INFO info;
    } m_state;
};

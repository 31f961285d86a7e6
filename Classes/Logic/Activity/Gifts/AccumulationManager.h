#pragma once
#include "Logic/Activity/EventTimes.h"
#include "Logic/Activity/RewardSteps.h"
#include "Logic/Manager.h"
#include "Protocol/Events/AccumulationMsg.h"

// Boxes for what the player has bought or spent while an event runs.
class AccumulationManager final : public Manager<AccumulationManager> {
public:
    enum Type { Recharge = 1, Consumption = 2, NewServer = 3 };
    Signal<int> changed;
    Signal<const CMSG_ACCUMULATION_RANK_RETURN&> rankCame;

    void init();
    void OnGameReloaded() override { m_state = {}; }

    static int getPage(int type); // of the event hub
    EventTimes::Round getRound(int type) const;
    RewardSteps getBoxes(int type) const;
    void requestRank(int type) const { send(CMSG_ACCUMULATION_RANK_REQUEST{.rankId = type}); }
    void requestReward(int type, int box) const
    {
        if (getRound(type).isSeen())
            send(CMSG_RECEIVE_ACCUMULATION_REWARD_REQUEST{
                .activityType = uint8_t(type), .boxIndex = uint8_t(box)});
    }

private:
    void onInfo(const CMSG_ACCUMULATION_INFO& m);
    void onGift(const CMSG_ADD_ACCUMULATION_GIFT& m);
    void onNewServerGift(const CMSG_ADD_ACCUMULATION_GIFT_NEW_SERVER& m);
    void onGold(const CMSG_SYS_ACCUMULATION_GOLD_CONSUMPTION& m);
    void onRank(const CMSG_ACCUMULATION_RANK_RETURN& m) { rankCame(m); }
    void onReward(const CMSG_RECEIVE_ACCUMULATION_REWARD_RETURN& m);
    void change(int type);
    struct State {
        CMSG_ACCUMULATION_INFO info;
    } m_state;
};

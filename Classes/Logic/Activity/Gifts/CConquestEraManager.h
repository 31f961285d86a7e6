#pragma once
#include "Config/Xml/Era.h"
#include "Logic/Manager.h"
#include "Protocol/Events/ConquestEraMsg.h"

// The ages of the game: each opens with its event, and its steps have a reward for castles that are high enough.
class CConquestEraManager final : public Manager<CConquestEraManager> {
public:
    using Step = EraXml::Cell;
    enum class State { Locked, CastleTooLow, Ready, Taken };
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override { changed(); } // another age is a day nearer

    static int getDaysLeft(int era); // until it opens; 0: it has
    static int getCurrentEra();      // the last open one; 0: none is
    bool isHadGotReward(int era, int step) const;
    State getState(int era, const Step& step) const;
    bool isHaveCanGetRewardTip() const;
    bool isGetAllReward() const;
    void requestReward(int era, int step) const
    {
        send(CMSG_CONQUEST_ERA_REWARD_REQUEST{.eraId = uint16_t(era), .rewardId = uint16_t(step)});
    }

private:
    void onInfo(const CMSG_CONQUEST_ERA_INFO& m);
    void onReward(const CMSG_CONQUEST_ERA_REWARD_RETURN& m);
    struct Known {
        std::map<uint16_t, std::set<uint16_t>> taken; // by era
    } m_state;
};

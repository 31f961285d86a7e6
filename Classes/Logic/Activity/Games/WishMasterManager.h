#pragma once
#include "Config/Xml/WishMaster.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Protocol/Events/WishMasterMsg.h"

// The lamp of a new player's first days: rubbed, it offers some things; he chooses one, and the next day it is his.
class WishMasterManager final : public Manager<WishMasterManager> {
public:
    using Gifts = std::vector<NumberValue>;
    enum class Stage { Lamp, Offered, Waiting, Ready };
    Signal<> changed;
    Signal<bool&> rubbed; // the lamp has given getLampReward; set: somebody shows it

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override;

    EventTimes::Round getRound() const; // from the day on which he registered
    bool isOpen() const;                // it runs, or what he has chosen waits
    Stage getStage() const;
    const Gifts& getWishAllRewardVector() const { return m_state.info.offeredRewards; }
    const Gifts& getWishChooseRewardVector() const { return m_state.info.chosenRewards; }
    int64_t getWaitTime() const;                                // seconds until what he has chosen is there
    bool canWish() const { return m_state.info.wishCount > 0; } // else soldiers of the workshop earn it
    int getCurWishTaskProgress() const { return m_state.info.taskProgress; }
    int getTaskTarget() const;    // of this day
    static Gifts getLampReward(); // for rubbing it

    void requestWishMasterReward();
    void requestChooseWashMasterReward(int gift) const; // from 0
    void requestWishing() const;                        // takes it

private:
    void onInfo(const CMSG_SYNC_WISHMASTER_INFO& m);
    void onWiped(const CMSG_WIPE_WISHMASTER_RETURN& m);
    void onChosen(const CMSG_CHOOSE_WISHMASTER_REWARD_RETURN& m);
    void onTaken(const CMSG_GET_WISHMASTER_REWARD_RETURN& m);
    struct State {
        CMSG_SYNC_WISHMASTER_INFO info;
    } m_state;
};

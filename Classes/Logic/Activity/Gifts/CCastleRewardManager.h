#pragma once
#include "Logic/Activity/RewardSteps.h"
#include "Logic/CUserManager.h"

// What a growing castle brings: gifts for everybody, and a fund for those who have bought it. The server keeps what is
// taken in extra attributes.
class CCastleRewardManager final : public Manager<CCastleRewardManager>, IUserListener {
public:
    enum Page { Gifts = 6, Fund = 7 }; // of the event hub
    Signal<> changed;
    using Gains = std::vector<NumberValue>;

    void init();
    void OnGameReloaded() override { m_state = {}; }

    // by level of the castle; without the fund none of its steps is reached
    RewardSteps getSteps(Page page) const;
    bool isFundBought() const;
    int getGiftVip(int step) const; // from this VIP level on the gift counts twice
    int getFundGold(int step) const;
    void requestReward(Page page, int step);

private:
    void onMainPlayerExtraAttr(int attribute) override;
    void showTaken(Page page);
    struct State {
        std::map<Page, AskedSteps> asked;
    } m_state;
};

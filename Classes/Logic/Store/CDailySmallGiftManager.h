#pragma once
#include "Base/NumberValue.h"
#include "Logic/CUserManager.h"

// Small gift packs, and a box that is free every day.
class CDailySmallGiftManager final : public Manager<CDailySmallGiftManager>, public IUserListener {
public:
    static constexpr int kPage = 74; // of the gift shop
    Signal<> changed;

    void init();
    void OnGameReloaded() override {}
    void onNewMorning() override;
    static bool isDailyFreeBoxRewarded();
    static const std::vector<NumberValue>& getBoxRewards();
    static int64_t getNextBoxTime(); // seconds until there is another one
    void requestOpenBox();

private:
    void onMsgOpenBoxResultReturn(const struct CMSG_MICROPAYMENT_DAILY_REWARD_RETURN& m);
    void onMainPlayerExtraAttr(int attribute) override;
    void change();
};

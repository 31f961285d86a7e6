#pragma once
#include "Logic/CUserManager.h"
#include "Protocol/Events/DailySignMsg.h"

// What a VIP level brings every day: a row of boxes, opened one after the other with a pause between them, and the
// level's own box.
class COnlineRewardsVipManager final : public Manager<COnlineRewardsVipManager>, public IUserListener {
public:
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override;

    // The row of boxes, by their number in the table
    void requestVipBoxInfo() const { send(CMSG_VIP_BOX_INFO_REQUEST{}); }
    void requestOpenVipBox(int box) const;
    bool isBoxReceived(int box) const;
    static bool isBoxUnlocked(int box);
    bool isBoxCanReceive(int box) const { return !isBoxReceived(box) && isBoxUnlocked(box); }
    bool isAllBoxesReceived() const; // of those that are unlocked
    int64_t getLeftTime() const;     // seconds until the next one may be opened
    int getCoolDownTotalTime() const;
    int getTipNum() const;

    // The level's box
    static bool isShowVipGiftPack();
    static bool isDailyBoxCanReceive();
    void requestReceiveDailyBox();

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int attribute) override;
    void onMainPlayerExtraAttr(int attribute) override;
    void onMsgVipBoxInfoReturn(const CMSG_VIP_BOX_INFO_RETURN& m);
    void onMsgOpenVipBoxReturn(const CMSG_OPEN_VIP_BOX_RETURN& m);
    void change();
    struct State {
        uint32_t received = 0;
        int64_t coolEnd = 0;
        int lastBox = 0; // whose pause runs
        bool isDailyAsked = false;
        DelayCallerPtr clock;
    } m_state;
};

inline COnlineRewardsVipManager& vip()
{
    return COnlineRewardsVipManager::singleton();
}

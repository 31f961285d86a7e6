#pragma once
#include "Config/Xml/Anniversary.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Activity/RewardSteps.h"
#include "Logic/Manager.h"
#include "Protocol/Events/AnniversaryMsg.h"

// All players give cakes, and one picture after the other appears, piece by piece. Who gives enough in a day opens boxes,
// who shares a finished picture gets something for it. After the last gift there is time left to take and to share.
class AnniversaryManager final : public Manager<AnniversaryManager> {
public:
    static constexpr int kPage = 12; // of the event hub
    using Picture = Anniversary_donateXml::Head;
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override;

    EventTimes::Round getRound() const; // of the giving; over: there is time left to take and to share
    int getPhotoNum() const;
    int getCurrentPhotoID() const; // from 1; 0: nothing is known yet
    static const Picture* getPicture(int photo)
    {
        return Anniversary_donateXml::singleton().getHeadByKey(photo);
    }
    bool isCompleted() const;                     // all of them
    int64_t getProgress() const;                  // of the current one
    bool isChipEnable(int photo, int chip) const; // the piece shows
    int getDonateItemID() const;
    RewardSteps getBoxes() const; // today's
    int getTipNum() const;        // boxes that he can still earn today, too
    bool isEnableShare(int photo) const;
    bool isShared(int photo) const;

    void requestAnniversaryDonateInfo() const { send(CMSG_ANNIVERSARY_DONATE_INFO_REQUEST{}); }
    int getUsefulGifts() const; // until there is nothing left to win
    void requestDonate(int count) const;
    void requestReceiveDonateReward(int box) const;
    void requestShareSuccess(int photo) const;

private:
    void onInfo(const CMSG_SYNC_ANNIVERSARY_DONATE_INFO& m);
    void onDonate(const CMSG_ANNIVERSARY_DONATE_RETURN& m);
    void onBox(const CMSG_ANNIVERSARY_DONATE_REWARD_RETURN& m);
    void onShare(const CMSG_ANNIVERSARY_SHARE_REWARD_RETURN& m);
    void change();
    CMSG_SYNC_ANNIVERSARY_DONATE_INFO m_state;
};

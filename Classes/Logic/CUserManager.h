#pragma once
#include "Logic/Manager.h"
#include "Logic/NotifyMessage.h"
#include "Logic/ReportEnd.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Elements.h"

#include <map>
#include <optional>

// Hears how the main player changes. The player's record is up to date already.
class IUserListener {
public:
    virtual ~IUserListener() = default;
    virtual void onMainPlayerAttrChange(int /*attribute*/) {} // kAttrAll: all of them
    virtual void onMainPlayerAttrChange(
        int /*attribute*/, int64_t /*before*/, int64_t /*now*/, int /*reason*/)
    {
    }
    virtual void onMainPlayerDetail() {}
    virtual void onMainPlayerExtraAttr(int /*attribute*/) {} // kExtraAll: all of them
    virtual void onMainPlayerNameChange() {}
};

// Keeps the main player's record in step with the server, and sends the player's own requests. Also keeps the list of
// kingdoms, which the next login's messages overwrite.
class CUserManager final : public Manager<CUserManager>,
                           public VectorRegister<IUserListener>,
                           public INotifyMsgListioner {
public:
    Signal<int, bool> battleMapEntered; // the player's map is 1 or 2 (kAttrMap); true: since now
    Signal<int> battleMapLeft;
    Signal<int, int> vipLevelChanged;           // before, now
    Signal<> ownDetailsAsked, otherDetailsCame; // the page of the lord, of another lord
    Signal<> migrationRefused, announcementTipChanged;

    CUserManager();
    void init();
    // The rest is told only when it changes.
    void OnGameReloaded() override { m_state.details = {}, m_state.recoveries.clear(); }
    void onOtherPlayer() override { m_state = {}; }

    void requestPlayerInfo(uint64_t playerId, int serverId) const;
    void requestPlayerQuietly(uint64_t playerId); // who asks reads the answer himself, and no page opens
    void requestSelfInfo() const;
    void requestChgHead(int first, int second) const;
    void requestChangeHeadIcon(int id) const; // nothing when it is in use
    void requestChangeChatBox(int id) const;
    enum Payment { WithGold = 1, WithItem };
    void requestChangeName(const std::string& name, Payment payment, int item) const;
    void requestRankMigrateCost(int serverId);   // forgets what the last kingdom asked
    void requestOldPlayerReward(int page) const; // see CGameLoad::oldPlayerPagesDue

    const CMSG_SYN_MYSELF_EXTRA_ATTRIBUTE& getMyAttrData() const { return m_state.details; }
    const ExtraAttributeData& getOtherAttr() const { return m_state.otherDetails; }
    void setOtherAttrSingnature(const std::string& text, int type);
    const SServerInfo* getServerInfo(int serverId) const; // null: unknown, or not to be seen
    const std::map<int, SServerInfo>& getServerList() const { return m_state.servers; }
    const std::optional<CMSG_MIGRATE_COST_RETURN>& getMigration() const
    {
        return m_state.migration;
    } // once told
    // Seconds until the kingdom's name and banner may be changed again.
    int64_t getCanSetNameTime() const;
    int64_t getCanSetBannerTime() const;

    bool isShowAnnouncementTip() const { return m_state.showsAnnouncement; }
    void setIsShowAnnouncementTip(bool show);
    bool saveLoginDate(int64_t sec); // true: a new week has begun for the announcement

    Notifications getNotifications() const override;

private:
    void onMainPlayerAttr(const struct CMSG_ATTRIBUTE_INFO& m);
    void onMainPlayerAttrChange(const struct CMSG_SYN_ATTRIBUTE_CHANGE& m);
    void onNameChange(const struct CMSG_CHANGE_NAME_RETURN& m);
    void onPlayerEffect(const struct CMSG_EFFECT_INFO& m);
    void onPlayerExtraAttrChg(const CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE& m);
    void onPlayerExtraAttrInfo(const CMSG_EXTRA_ATTRIBUTE_INFO& m);
    void onMainPlayerDetail(const CMSG_SYN_MYSELF_EXTRA_ATTRIBUTE& m);
    void onOtherPlayerDetail(const CMSG_SYN_OTHER_EXTRA_ATTRIBUTE& m);
    void onMigrateCost(const CMSG_MIGRATE_COST_RETURN& m);
    void onSynServerInfo(const struct CMSG_SYNC_SERVER_INFO_LIST& m);
    void onKingdomSetTimes(const struct CMSG_SYNC_SERVER_NAME_FLAG_SET_TIME& m);
    void onPmReturn(const struct CMSG_PM_EFFECT_RETURN& m);
    void onAttribute(int attribute, int64_t before, int64_t now);
    void awaitRecovery(int attribute); // an extra one: the end of a step
    void recover(int attribute);
    void awaitNextVigour();

    struct State {
        CMSG_SYN_MYSELF_EXTRA_ATTRIBUTE details;
        ExtraAttributeData otherDetails;
        uint64_t quietly = 0; // the player asked for
        std::map<int, SServerInfo> servers;
        std::optional<CMSG_MIGRATE_COST_RETURN> migration;
        int64_t nameSetSec = 0, bannerSetSec = 0;
        bool showsAnnouncement = false;
        std::map<int, ReportedEnd> recoveries; // by attribute
    } m_state;
};

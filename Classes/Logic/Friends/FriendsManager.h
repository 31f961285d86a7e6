#pragma once
#include "Logic/Manager.h"
#include "Protocol/Social/FriendMsg.h"

#include <optional>

// The player's friends, who wants to be one, and the small gifts that friends send each other once a day.
class FriendsManager final : public Manager<FriendsManager> {
public:
    using Friends = std::vector<CMSG_SYNC_FRIEND_INFO>;
    using Applications = std::vector<MSG_FRIEND_APPLY_VIEW>;
    using Found = std::vector<MSG_FRIEND_SEARCH_RETURN>;
    Signal<> friendsChanged; // who is a friend, asks to be one or was asked
    Signal<> listCame;       // what the friends are like
    Signal<> applicationsChanged;
    Signal<> foundChanged;
    Signal<> giftsChanged;    // how many were sent today, and to whom
    Signal<int> giftsCounted; // those that he received today

    void init();
    void OnGameReloaded() override;
    void onNewDay() override;

    bool isOpen() const; // the castle is high enough
    bool isMyFriend(uint64_t id) const { return std::ranges::find(m_state.ids, id) != m_state.ids.end(); }
    size_t getNumOfFriends() const { return m_state.ids.size(); }
    bool isFriendReachMax() const;
    bool hasInvited(uint64_t id) const { return m_state.applied.contains(id); } // and he has not answered
    const Friends& getFriends() const { return m_state.friends; }
    const Applications& getApplications() const { return m_state.applications; }
    int getApplyCount() const { return isOpen() ? m_state.applyCount : 0; }
    bool mayApply() const; // to anybody; false: he is told why not
    const Found& getFound() const { return m_state.found; }
    const std::string& getLastSearchRecordName() const { return m_lastName; }

    int getSendGiftCount() const { return m_state.giftsSent; }
    bool isGifted(uint64_t id) const { return m_state.gifted.contains(id); } // today
    bool isSendGifReachMax() const;
    bool isAnyWithoutGift() const;      // among his friends, today
    bool isCanSendGiftToFriend() const; // to anybody

    void requestFriendList() const;
    void requestApplyList() const;
    bool requestSearchFriend(const std::string& name); // false: too soon after the last one, and he was told
    void requestSearchFriend(int language, int levelChoice);
    void forgetSearch(); // for nobody
    void requestApplyForMakeFriend(uint64_t id, const std::string& message);
    void requestDeleteFriend(uint64_t id) const;
    void requestAcceptApplication(uint64_t id) const; // 0: all of them
    void requestRefuseApplication(uint64_t id) const;
    void requestSendGift(uint64_t id) const; // 0: to all friends
    void requestFriendGiftCount() const;

private:
    void search(const CMSG_FRIEND_SEARCH_REQUEST& request);
    void onFriendList(const CMSG_FRIEND_VIEW_RETURN& m);
    void onApplyList(const CMSG_FRIEND_APPLY_VIEW_RETURN& m);
    void onApplyCount(const CMSG_SYNC_FRIEND_APPLY_COUNT& m);
    void onSearchResult(const CMSG_FRIEND_SEARCH_RETURN& m);
    void onDeleted(const CMSG_FRIEND_DELETE_RETURN& m);
    void onAccepted(const CMSG_FRIEND_ACCEPT_RETURN& m);
    void onAcceptResult(const CMSG_FRIEND_ACCEPT_RESULT& m);
    void onRefused(const CMSG_FRIEND_REJECT_RETURN& m);
    void onWasRefused(const CMSG_FRIEND_REJECTED_RETURN& m);
    void onGiftSent(const CMSG_FRIEND_SEND_GIFT_RETURN& m);
    void onGiftCount(const CMSG_FRIEND_RECV_GIFT_COUNT_RETURN& m);
    void onFriends(const CMSG_SYNC_FRIEND& m);
    void onFriendsAdded(const CMSG_SYNC_FRIEND_ADD& m);
    void onFriendsGone(const CMSG_SYNC_FRIEND_DEL& m);
    void setApplied(uint64_t id, bool applied);
    void removeApplication(uint64_t id);

    struct State {
        std::vector<uint64_t> ids; // who is a friend; the list may lag behind
        Friends friends;
        Applications applications;
        Found found;
        std::optional<CMSG_FRIEND_SEARCH_REQUEST> search; // not answered yet
        int applyCount = 0, giftsSent = 0;
        std::set<uint64_t> applied, gifted;
    } m_state;
    std::string m_lastName;      // that was searched for
    int64_t m_lastSearchSec = 0; // survives a reload
};

inline FriendsManager& friends()
{
    return FriendsManager::singleton();
}

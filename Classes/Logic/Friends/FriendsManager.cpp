#include "Logic/Friends/FriendsManager.h"

#include "Config/Global.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/Gains.h"
#include "Logic/CGameLogic.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Tip.h"

static constexpr int kOne = 1, kRefuseOne = 2, kAll = 3, kRefuseAll = 4; // applications
static const auto& friendRules()
{
    return CGlobalConfig::singleton().GameFriend;
}

void FriendsManager::init()
{
    using Self = FriendsManager;
    receive(
        &Self::onFriendList, &Self::onApplyList, &Self::onApplyCount, &Self::onSearchResult, &Self::onDeleted,
        &Self::onAccepted, &Self::onAcceptResult, &Self::onRefused, &Self::onWasRefused, &Self::onGiftSent,
        &Self::onGiftCount, &Self::onFriends, &Self::onFriendsAdded, &Self::onFriendsGone);
    listen(CGameLogic::singleton().userInfoComplete, [this] { // the last connection owes no answer
        if (m_state.search) send(*m_state.search);
    });
}

void FriendsManager::OnGameReloaded()
{
    m_state = {};
    m_lastName.clear();
}

void FriendsManager::onNewDay()
{
    for (auto& one : m_state.friends)
        one.giftSent = 0;
    m_state.giftsSent = 0;
    m_state.gifted.clear();
    giftsChanged();
}

// Questions

bool FriendsManager::isOpen() const
{
    return CBuildingDataManager::singleton().getHighestLvl(kCastle) >= friendRules().level;
}

bool FriendsManager::isFriendReachMax() const
{
    return int(m_state.ids.size()) >= friendRules().max;
}

bool FriendsManager::isSendGifReachMax() const
{
    return m_state.giftsSent >= friendRules().send;
}

bool FriendsManager::isAnyWithoutGift() const
{
    return std::ranges::any_of(m_state.ids, [this](uint64_t id) { return !isGifted(id); });
}

bool FriendsManager::isCanSendGiftToFriend() const
{
    return !isSendGifReachMax() && isAnyWithoutGift();
}

// Requests

void FriendsManager::requestFriendList() const
{
    if (isOpen()) send(CMSG_FRIEND_VIEW_REQUEST{});
}

void FriendsManager::requestApplyList() const
{
    if (isOpen()) send(CMSG_FRIEND_APPLY_VIEW_REQUEST{});
}

bool FriendsManager::requestSearchFriend(const std::string& name)
{
    const int64_t now = SSTimer::getServerTime();
    if (now < m_lastSearchSec + friendRules().searchCD) {
        showTip({.textId = "friend_text_search_ing"});
        return false;
    }
    m_lastSearchSec = now;
    m_lastName = name;
    search({.name = name, .byName = 1});
    return true;
}

void FriendsManager::requestSearchFriend(int language, int levelChoice)
{
    m_lastName.clear();
    search({.language = int8_t(language), .castleLevel = int8_t(levelChoice)});
}

void FriendsManager::search(const CMSG_FRIEND_SEARCH_REQUEST& request)
{
    if (!isOpen()) return;
    m_state.search = request;
    send(request);
}

void FriendsManager::forgetSearch()
{
    m_lastName.clear();
    onSearchResult({});
}

bool FriendsManager::mayApply() const
{
    if (!isOpen())
        showTip({.textId = "friend_text_level_limit1", .values = {std::to_string(friendRules().level)}});
    else if (isFriendReachMax())
        showTip({.textId = "friend_text_shangxian_nojia1"});
    return isOpen() && !isFriendReachMax();
}

void FriendsManager::requestApplyForMakeFriend(uint64_t id, const std::string& message)
{
    if (!mayApply() || isMyFriend(id)) return;
    send(CMSG_FRIEND_APPLY_ADD_REQUEST{.playerId = id, .message = message});
    showTip({.textId = "friend_text_addfriend_fasong"});
    setApplied(id, true);
    friendsChanged();
}

void FriendsManager::requestDeleteFriend(uint64_t id) const
{
    if (isOpen()) send(CMSG_FRIEND_DELETE_REQUEST{.playerId = id});
}

void FriendsManager::requestAcceptApplication(uint64_t id) const
{
    if (isFriendReachMax()) return showTip({.textId = "friend_text_limit_toomuch"});
    if (isOpen()) send(CMSG_FRIEND_ACCEPT_REQUEST{.operation = int8_t(id ? kOne : kAll), .playerId = id});
}

void FriendsManager::requestRefuseApplication(uint64_t id) const
{
    if (isOpen())
        send(CMSG_FRIEND_REJECT_REQUEST{.playerId = id, .operation = int8_t(id ? kRefuseOne : kRefuseAll)});
}

void FriendsManager::requestSendGift(uint64_t id) const
{
    if (isSendGifReachMax())
        return showTip({.textId = "friend_text_30_box1", .values = {std::to_string(friendRules().send)}});
    if (isOpen()) send(CMSG_FRIEND_SEND_GIFT_REQUEST{.playerId = id});
}

void FriendsManager::requestFriendGiftCount() const
{
    if (isOpen()) send(CMSG_FRIEND_RECV_GIFT_COUNT_REQUEST{});
}

// Friends

void FriendsManager::onFriendList(const CMSG_FRIEND_VIEW_RETURN& m)
{
    m_state.friends = m.friends;
    listCame();
}

void FriendsManager::onFriends(const CMSG_SYNC_FRIEND& m)
{
    m_state.ids = m.friendIds;
    std::erase(m_state.ids, 0); // a frame that was cut leaves thousands of nobodies
    m_state.giftsSent = m.giftsSent;
    m_state.gifted = m.giftedIds;
    friendsChanged();
    giftsChanged();
}

void FriendsManager::onFriendsAdded(const CMSG_SYNC_FRIEND_ADD& m)
{
    for (const uint64_t id : m.friendIds) {
        if (id && !isMyFriend(id)) m_state.ids.insert(m_state.ids.begin(), id);
        setApplied(id, false); // if they part, he can ask again
    }
    friendsChanged();
}

void FriendsManager::onFriendsGone(const CMSG_SYNC_FRIEND_DEL& m)
{
    for (const uint64_t id : m.friendIds) {
        std::erase(m_state.ids, id);
        std::erase_if(m_state.friends, [id](const auto& one) { return one.playerId == id; });
        setApplied(id, false); // he may have agreed while the connection was broken
    }
    friendsChanged();
    listCame();
}

void FriendsManager::onDeleted(const CMSG_FRIEND_DELETE_RETURN& m)
{
    if (m.result) return;
    showTip({.textId = "friend_text_delete_success"});
    onFriendsGone({.friendIds = {m.playerId}});
}

// Those who want to be friends

void FriendsManager::onApplyList(const CMSG_FRIEND_APPLY_VIEW_RETURN& m)
{
    m_state.applications = m.applications;
    m_state.applyCount = 0; // he sees them: nothing calls him any more
    applicationsChanged();
}

void FriendsManager::onApplyCount(const CMSG_SYNC_FRIEND_APPLY_COUNT& m)
{
    m_state.applyCount = m.count;
    applicationsChanged();
}

void FriendsManager::removeApplication(uint64_t id)
{
    std::erase_if(m_state.applications, [id](const auto& one) { return one.playerId == id; });
}

void FriendsManager::onAccepted(const CMSG_FRIEND_ACCEPT_RETURN& m)
{
    if (m.friends.empty()) return;
    for (const auto& one : m.friends) {
        removeApplication(one.playerId);
        std::erase_if(m_state.friends, [&](const auto& known) { return known.playerId == one.playerId; });
        m_state.friends.push_back(one);
    }
    showTip(
        {.textId = m.friends.size() > 1 ? "friend_text_notice_allok1" : "friend_text_notice_ok1",
         .values = {m.friends[0].name}});
    applicationsChanged();
    listCame();
}

void FriendsManager::onAcceptResult(const CMSG_FRIEND_ACCEPT_RESULT& m)
{
    if (!m.result) return;
    if (m.operation == kOne && !m.name.empty())
        showTip({.textId = "friend_text_notice_no1", .values = {m.name}});
    else if (m.operation == kAll && (m.result == 2 || m.result == 3))
        showTip({.textId = "friend_text_notice_allno" + std::to_string(m.result - 1)});
}

void FriendsManager::onRefused(const CMSG_FRIEND_REJECT_RETURN& m)
{
    if (m.operation == kRefuseOne)
        removeApplication(m.playerId);
    else
        m_state.applications.clear();
    applicationsChanged();
}

// Those whom the player asked

void FriendsManager::onSearchResult(const CMSG_FRIEND_SEARCH_RETURN& m)
{
    m_state.search.reset();
    m_state.found = m.players;
    if (m.players.empty()) showTip({.textId = "friend_text_nobody_condition"});
    foundChanged();
}

void FriendsManager::setApplied(uint64_t id, bool applied)
{
    if (applied)
        m_state.applied.insert(id);
    else
        m_state.applied.erase(id);
    for (auto& one : m_state.found)
        if (one.playerId == id) one.applied = applied;
}

void FriendsManager::onWasRefused(const CMSG_FRIEND_REJECTED_RETURN& m)
{
    setApplied(m.playerId, false);
    friendsChanged();
}

// Gifts

void FriendsManager::onGiftSent(const CMSG_FRIEND_SEND_GIFT_RETURN& m)
{
    enum { kSent, kBusy, kSenderLimit, kReceiverLimit, kFailed };
    switch (m.result) {
    case kSenderLimit:
        showTip({.textId = "friend_text_30_box1", .values = {std::to_string(friendRules().send)}});
        break;
    case kReceiverLimit:
        showTip({.textId = "friend_text_30_box2", .values = {std::to_string(friendRules().get)}});
        break;
    case kFailed: showTip({.textId = "friend_text_sendbox_error1"}); break;
    case kSent:
        for (auto& one : m_state.friends) {
            if (m.playerId && one.playerId != m.playerId) continue;
            if (one.giftSent || isSendGifReachMax()) continue;
            one.giftSent = 1;
            m_state.gifted.insert(one.playerId);
            ++m_state.giftsSent;
        }
        showTip({.textId = "friend_text_prompt_gift"});
        tellGains(m.rewards);
        giftsChanged();
        break;
    }
}

void FriendsManager::onGiftCount(const CMSG_FRIEND_RECV_GIFT_COUNT_RETURN& m)
{
    giftsCounted(m.count);
}

MADE_HERE(FriendsManager);

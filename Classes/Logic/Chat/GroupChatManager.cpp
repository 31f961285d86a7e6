#include "Logic/Chat/GroupChatManager.h"

#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Config/Text.h"
#include "Config/Version.h"
#include "Engine/Core/MadeHere.h"
#include "Engine/Text/Utf8.h"
#include "Logic/CGameLogic.h"
#include "Logic/Chat/ChatDBUtil.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Friends/FriendsManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Logic/UserDataDBManager.h"

static const auto& limits()
{
    return CGlobalConfig::singleton().GroupChat;
}

// A group

static std::string joined(const std::vector<std::string>& names, size_t most = size_t(-1))
{
    std::string text;
    for (size_t i = 0; i < std::min(names.size(), most); ++i)
        text += (i ? "," : "") + names[i];
    return names.size() > most ? text + "..." : text;
}

ChatGroup::ChatGroup(const GroupChatMember& host, const GroupChatMember& other)
{
    constexpr size_t kNameBytes = 24;
    name = tr("group_chat_name_111", joined({host.name, other.name}));
    if (name.size() > kNameBytes) name = cutToBytes(name, kNameBytes - 3) + "...";
    hostId = host.playerId;
    members = {host, other};
    for (const auto& member : members)
        heads.push_back({member.playerId, member.headId});
}

void ChatGroup::removeMember(uint64_t playerId)
{
    std::erase_if(members, [=](const GroupChatMember& member) { return member.playerId == playerId; });
}

bool ChatGroup::reachMax() const
{
    return int(count()) >= limits().member_max;
}

bool ChatGroup::isHost() const
{
    return GetMainPlayer()->isSelf(hostId);
}

std::vector<uint64_t> ChatGroup::memberIds() const
{
    std::vector<uint64_t> ids;
    for (const auto& member : members)
        ids.push_back(member.playerId);
    return ids;
}

// What this device keeps

void GroupChatManager::init()
{
    using Self = GroupChatManager;
    receive(
        &Self::responseCreateGroup, &Self::responseDelGroup, &Self::responseRenameGroup,
        &Self::responseAddMember, &Self::responseMemberList, &Self::responseSyncAddMember,
        &Self::responseSyncDelMember, &Self::responseSyncMemberLeaveGroup,
        &Self::responseSyncMemberLeaveServer, &Self::responseSyncGroupChatInfo, &Self::responseSyncBeAddGroup,
        &Self::responseSyncBeDelGroup);
    listen(CGameLogic::singleton().userInfoComplete, [this] { removeOldData(); }); // now it knows the time
}

void GroupChatManager::loadLocalData()
{
    m_state = {};
    auto& store = GroupChatDBUtil::singleton();
    store.openDB(GetMainPlayer()->getQoxID());
    checkLocalGroupChatVer();
    store.getDataInfo([this](uint64_t, ChatHistory line) { add(std::move(line), false); });
    std::map<uint64_t, uint64_t> unread;
    store.getUnreadData(unread);
    for (const auto& [group, count] : unread)
        m_state.unread[int64_t(group)] = int(count);
}

void GroupChatManager::removeOldData()
{
    const int64_t oldest =
        SSTimer::getServerTime() - CGlobalConfig::singleton().Chat.Personal.max_keep_days * kDaySec;
    auto& store = GroupChatDBUtil::singleton();
    for (auto& [group, lines] : m_state.histories) {
        size_t gone = 0;
        for (; !lines.empty() && lines.front().tSendTime < oldest; ++gone) {
            store.deleteData(uint64_t(group), lines.front().un64Id);
            lines.pop_front();
        }
        if (gone) linesMoved(group, 0, gone);
    }
    const auto isEmpty = [this](const auto& unread) {
        const auto* lines = lookUp(m_state.histories, unread.first);
        return !lines || lines->empty();
    };
    for (const auto& unread : m_state.unread)
        if (isEmpty(unread)) store.updateUnderData(uint64_t(unread.first), 0);
    if (std::erase_if(m_state.unread, isEmpty)) groupsChanged();
    store.clearTranslateData(oldest);
}

// The server may have begun its groups anew. Then what is stored here belongs to others.
void GroupChatManager::checkLocalGroupChatVer()
{
    const auto& urls = CUrlConfig::singleton();
    if (!urls.enableGroupChatCheck) return;
    auto& data = UserDataDBManager::singleton();
    UserDataDBManager::GroupChatCheck stored;
    data.getUserData(stored);
    const int server = GetMainPlayer()->getServerId();
    int version = 0;
    const bool isKnown = urls.findChatGroupVerInfo(server, version);
    const bool isOther = stored.serverId > 0 && stored.serverId != server;
    const bool isNewer = isKnown && (stored.serverId != server || stored.versionId != version);
    data.setUserData(UserDataDBManager::GroupChatCheck{server, isKnown ? version : 0});
    if (isOther || isNewer) GroupChatDBUtil::singleton().clearTable();
}

// Lines

void GroupChatManager::addChatHistory(ChatHistory line)
{
    add(std::move(line), true);
}

void GroupChatManager::add(ChatHistory line, bool isNew)
{
    const auto group = int64_t(line.un64ReceiverId);
    auto& lines = m_state.histories[group];
    auto& store = GroupChatDBUtil::singleton();
    const bool isNotice = line.un64SenderId == 0;
    if (!isNotice) {
        const auto isSaid = [](const ChatHistory& one) { return one.un64SenderId != 0; };
        const auto last = std::find_if(lines.rbegin(), lines.rend(), isSaid);
        if (last != lines.rend() && last->un64Id >= line.un64Id) return; // known
        if (isNew) store.insertData(uint64_t(group), line);
    }
    const int most = std::max(1, CGlobalConfig::singleton().Chat.Global.max_store_count);
    const bool counts = isNew && !isNotice && group != m_state.reading;
    if (counts && !GetMainPlayer()->isSelf(line.un64SenderId))
        if (int& unread = m_state.unread[group]; unread < most)
            store.updateUnderData(uint64_t(group), uint64_t(++unread));
    lines.push_back(std::move(line));
    size_t gone = 0;
    for (; lines.size() > size_t(most); ++gone) {
        store.deleteData(uint64_t(group), lines.front().un64Id);
        lines.pop_front();
    }
    if (!isNew) return;
    linesMoved(group, 1, gone);
    groupsChanged();
}

void GroupChatManager::makeSysHistory(int64_t groupId, const std::string& text)
{
    static uint64_t s_last = uint64_t(1) << 63; // no server counts that far
    add({.un64Id = ++s_last,
         .un64ReceiverId = uint64_t(groupId),
         .eChannel = eCC_Group,
         .strContent = text,
         .tSendTime = SSTimer::getServerTime()},
        true);
}

bool GroupChatManager::sendChatMessageWithChatCD(int64_t groupId, const std::string& text)
{
    return ChatManager::singleton().sendChatMessageWithChatCD(
        eCC_Group, text, uint64_t(groupId), uint16_t(GetMainPlayer()->getServerId()));
}

void GroupChatManager::setReadGroup(int64_t groupId)
{
    m_state.reading = groupId;
    if (!groupId || !m_state.unread.erase(groupId)) return;
    GroupChatDBUtil::singleton().updateUnderData(uint64_t(groupId), 0);
    groupsChanged();
}

bool GroupChatManager::isHeard() const
{
    return KingdomMap::singleton().getSelfMapType() == 0;
}

int GroupChatManager::getTotalUnreadCount() const
{
    int count = 0;
    if (!isHeard()) return count;
    for (const ChatGroup& group : m_state.groups)
        count += getUnreadCount(group.groupId);
    return count;
}

// Groups

const ChatGroup* GroupChatManager::getGroup(int64_t groupId) const
{
    const auto found = std::ranges::find(m_state.groups, groupId, &ChatGroup::groupId);
    return found == m_state.groups.end() ? nullptr : &*found;
}

bool GroupChatManager::reachMax() const
{
    return int(m_state.groups.size()) >= limits().group_max;
}

GroupChatMember GroupChatManager::getNewMemberInfo(uint64_t playerId)
{
    for (const auto& one : FriendsManager::singleton().getFriends())
        if (one.playerId == playerId) return {playerId, one.name, one.headId};
    if (const auto* member = LeagueDataManager::singleton().getMember(playerId))
        return {playerId, member->playerName, member->headId};
    if (const auto* contact = ChatManager::singleton().getContactInfo(playerId))
        return {playerId, contact->strPlayerName, contact->nHead};
    return {.playerId = playerId};
}

int64_t GroupChatManager::getQuitGroupLeftTime(int64_t groupId) const
{
    const ChatGroup* group = getGroup(groupId);
    if (!group) return 0;
    const int64_t end = group->timeStamp + limits().leave_time;
    return std::clamp<int64_t>(end - SSTimer::getServerTime(), 0, limits().leave_time);
}

void GroupChatManager::addGroup(const GroupChatInfoBase& group)
{
    if (ChatGroup* known = find(group.groupId))
        static_cast<GroupChatInfoBase&>(*known) = group;
    else
        m_state.groups.push_back(group);
}

void GroupChatManager::clearGroupInfo(int64_t groupId)
{
    std::erase_if(m_state.groups, [=](const ChatGroup& group) { return group.groupId == groupId; });
    GroupChatDBUtil::singleton().deleteTalk(uint64_t(groupId));
    m_state.histories.erase(groupId);
    m_state.unread.erase(groupId);
    groupEnded(groupId);
    groupsChanged();
}

// What the player asks for

template <class Iterator>
static GroupChatPlayerIds setOf(Iterator begin, Iterator end)
{
    GroupChatPlayerIds ids;
    ids.insert(begin, end);
    return ids;
}

void GroupChatManager::requestCreateGroup(const std::string& name, const std::vector<uint64_t>& playerIds)
{
    if (playerIds.empty()) return; // the first is the player himself
    send(CMSG_GROUP_CHAT_CREATE_REQUEST{
        .name = name, .playerIds = setOf(playerIds.begin() + 1, playerIds.end())});
}

void GroupChatManager::requestRenameGroup(int64_t groupId, const std::string& name)
{
    send(CMSG_GROUP_CHAT_RENAME_REQUEST{.groupId = groupId, .newName = name});
}

void GroupChatManager::requestAddMember(int64_t groupId, const std::vector<uint64_t>& playerIds)
{
    if (playerIds.empty()) return;
    send(CMSG_GROUP_CHAT_ADD_MEMBER_REQUEST{
        .groupId = groupId, .playerIds = setOf(playerIds.begin(), playerIds.end())});
}

void GroupChatManager::requestDelMember(int64_t groupId, uint64_t playerId)
{
    const CMSG_GROUP_CHAT_DEL_MEMBER_REQUEST request{
        .groupId = groupId, .playerIds = setOf(&playerId, &playerId + 1)};
    ChatGroup* group = send(request) ? find(groupId) : nullptr;
    if (!group) return;
    const auto member = std::ranges::find(group->members, playerId, &GroupChatMember::playerId);
    if (group->isHost() && member != group->members.end())
        makeSysHistory(groupId, tr("grpchat_text_you_gun", member->name));
    group->removeMember(playerId);
    membersChanged(*group);
}

void GroupChatManager::requestDelGroup(int64_t groupId)
{
    send(CMSG_GROUP_CHAT_DELETE_REQUEST{.groupId = groupId});
    clearGroupInfo(groupId);
    showTip({.textId = "grpchat_text_mail_masterquit"});
}

void GroupChatManager::requestExitGroup(int64_t groupId)
{
    send(CMSG_GROUP_CHAT_EXIT_REQUEST{.groupId = groupId});
    clearGroupInfo(groupId);
    showTip({.textId = "grpchat_text_mail_alreadyquit"});
}

void GroupChatManager::requestMemberList(int64_t groupId)
{
    send(CMSG_GROUP_CHAT_MEMBER_LIST_REQUEST{.groupId = groupId});
}

// What the server tells

void GroupChatManager::responseSyncGroupChatInfo(const CMSG_SYNC_GROUP_CHAT_INFO& m)
{
    std::vector<ChatGroup> all(m.groups.begin(), m.groups.end());
    for (ChatGroup& group : all)
        if (ChatGroup* known = find(group.groupId)) group.members = std::move(known->members);
    const auto before = std::exchange(m_state.groups, std::move(all));
    for (const ChatGroup& group : before)
        if (!getGroup(group.groupId)) groupEnded(group.groupId); // while the connection was lost
    groupsChanged();
}

void GroupChatManager::responseSyncBeAddGroup(const CMSG_SYNC_GROUP_CHAT_MEMBER_BE_ADD& m)
{
    addGroup(m.group);
    groupsChanged();
}

void GroupChatManager::responseCreateGroup(const CMSG_GROUP_CHAT_CREATE_RETURN& m)
{
    addGroup(m.group);
    makeJoinedHistory(m.group.groupId, m.joinedNames, m.missingNames);
    groupsChanged();
    created(*getGroup(m.group.groupId));
}

void GroupChatManager::makeJoinedHistory(
    int64_t groupId, const std::vector<std::string>& names, const std::vector<std::string>& missing)
{
    std::string text;
    if (!names.empty()) text = tr("grpchat_text_group_jointo1", joined(names, 2));
    if (!missing.empty())
        text += (text.empty() ? "" : "\n") + tr("gro_text_manle_no", joined(missing), limits().group_max);
    if (!text.empty()) makeSysHistory(groupId, text);
}

void GroupChatManager::responseDelGroup(const CMSG_GROUP_CHAT_DELETE_RETURN& m)
{
    for (const int64_t id : m.groupIds) {
        const ChatGroup* group = getGroup(id);
        if (!group) continue;
        if (group->isHost()) showTip({.textId = "grpchat_text_mail_masterquit"});
        clearGroupInfo(id);
    }
}

void GroupChatManager::responseSyncBeDelGroup(const CMSG_SYNC_GROUP_CHAT_MEMBER_BE_DEL& m)
{
    for (const auto& group : m.groups) {
        if (!group.groupId) continue; // a frame that was cut leaves thousands of them
        clearGroupInfo(group.groupId);
        CMailManager::singleton().addNotice(
            tr("grpchat_text_share_byeyou"), tr("grpchat_text_share_byecontent", group.name, group.value));
    }
}

void GroupChatManager::responseRenameGroup(const CMSG_GROUP_CHAT_RENAME_RETURN& m)
{
    ChatGroup* group = find(m.groupId);
    if (!group) return;
    group->name = m.newName;
    makeSysHistory(
        m.groupId,
        group->isHost() ? tr("grpchat_text_notice_changename1", m.newName)
                        : tr("grpchat_text_notice_changename2", m.playerName, m.newName));
}

void GroupChatManager::responseMemberList(const CMSG_GROUP_CHAT_MEMBER_LIST_RETURN& m)
{
    ChatGroup* group = find(m.groupId);
    if (!group) return;
    group->members = m.members;
    membersChanged(*group);
}

void GroupChatManager::responseAddMember(const CMSG_GROUP_CHAT_ADD_MEMBER_RETURN& m)
{
    ChatGroup* group = find(m.groupId);
    if (!group) return;
    group->heads = m.heads;
    std::vector<std::string> names;
    for (const GroupChatMember& member : m.addedMembers) {
        group->removeMember(member.playerId);
        group->addMember(member);
        names.push_back(member.name);
    }
    membersChanged(*group);
    makeJoinedHistory(m.groupId, names, m.missingNames);
}

// Notices of others who came or went don't say who is there now.
void GroupChatManager::updateHeads(ChatGroup& group, const std::vector<GroupChatHead>& heads)
{
    group.heads = heads;
    if (!group.members.empty()) requestMemberList(group.groupId);
}

void GroupChatManager::responseSyncAddMember(const CMSG_SYNC_GROUP_CHAT_ADD_MEMBER& m)
{
    ChatGroup* group = find(m.groupId);
    if (!group) return;
    updateHeads(*group, m.heads);
    if (!group->isHost() && !m.joinedNames.empty())
        makeSysHistory(m.groupId, tr("grpchat_text_group_jointo2", joined(m.joinedNames, 2)));
    groupsChanged();
}

void GroupChatManager::responseSyncDelMember(const CMSG_SYNC_GROUP_CHAT_DEL_MEMBER& m)
{
    ChatGroup* group = find(m.groupId);
    if (!group) return;
    updateHeads(*group, m.heads);
    if (!group->isHost() && !m.removedNames.empty())
        makeSysHistory(m.groupId, tr("grpchat_text_theone_gun", joined(m.removedNames)));
    groupsChanged();
}

void GroupChatManager::responseSyncMemberLeaveGroup(const CMSG_SYNC_GROUP_CHAT_EXIT_GROUP& m)
{
    ChatGroup* group = find(m.groupId);
    if (!group) return;
    updateHeads(*group, m.heads);
    makeSysHistory(m.groupId, tr("group_text_quit_tips", m.playerName));
}

void GroupChatManager::responseSyncMemberLeaveServer(const CMSG_SYNC_GROUP_CHAT_LEAVE_SERVER& m)
{
    ChatGroup* group = find(m.groupId);
    if (!group) return;
    updateHeads(*group, m.heads);
    makeSysHistory(m.groupId, tr("grpchat_text_leave_quit", m.playerName));
}

MADE_HERE(GroupChatManager);

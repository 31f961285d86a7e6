#pragma once
#include "Logic/Chat/ChatTypes.h"
#include "Logic/Manager.h"
#include "Protocol/Social/GroupChatMsg.h"

#include <deque>

// A small chat room of a few players, made by one of them.
struct ChatGroup : GroupChatInfoBase {
    std::vector<GroupChatMember> members; // empty until they were asked for
    ChatGroup() = default;
    ChatGroup(const GroupChatInfoBase& info) : GroupChatInfoBase(info) {}
    // which the server does not know yet
    ChatGroup(const GroupChatMember& host, const GroupChatMember& other);
    void addMember(const GroupChatMember& member) { members.push_back(member); }
    void removeMember(uint64_t playerId);
    size_t count() const { return members.size(); }
    bool reachMax() const;
    bool isHost() const;
    bool isTemp() const { return groupId == 0; }
    std::vector<uint64_t> memberIds() const;
};

// The groups of the player and what is said there. This device keeps the lines; a list begins with its oldest one.
class GroupChatManager final : public Manager<GroupChatManager> {
public:
    using Lines = std::deque<ChatHistory>;
    Signal<> groupsChanged; // their list, names, portraits or lines
    Signal<const ChatGroup&> membersChanged;
    Signal<const ChatGroup&> created; // by the player
    Signal<int64_t> groupEnded;
    Signal<int64_t, size_t, size_t> linesMoved; // a group; as in ChatManager

    void init();
    void loadLocalData(); // of the account that plays
    void OnGameReloaded() override { m_state = {}; }

    const std::vector<ChatGroup>& getGroups() const { return m_state.groups; }
    const ChatGroup* getGroup(int64_t groupId) const;
    bool isHeard() const; // only at home: groups belong to the kingdom
    bool areLeftAtHome() const { return !isHeard() && !m_state.groups.empty(); }
    bool reachMax() const; // he is in as many groups as he may be
    const Lines* getGroupChatHistory(int64_t groupId) const { return lookUp(m_state.histories, groupId); }
    int getUnreadCount(int64_t groupId) const { return lookUp(m_state.unread, groupId, 0); }
    int getTotalUnreadCount() const;
    void setReadGroup(int64_t groupId); // whose lines he reads now; 0: none
    static std::string getPlayerName(uint64_t playerId) { return getNewMemberInfo(playerId).name; }
    static GroupChatMember getNewMemberInfo(uint64_t playerId); // as far as the player knows him
    int64_t getQuitGroupLeftTime(int64_t groupId) const; // seconds until the group may be left or ended

    void addChatHistory(ChatHistory line);
    bool sendChatMessageWithChatCD(int64_t groupId, const std::string& text);

    void requestCreateGroup(const std::string& name, const std::vector<uint64_t>& playerIds);
    void requestRenameGroup(int64_t groupId, const std::string& name);
    void requestAddMember(int64_t groupId, const std::vector<uint64_t>& playerIds);
    void requestDelMember(int64_t groupId, uint64_t playerId);
    void requestDelGroup(int64_t groupId);  // the player made it
    void requestExitGroup(int64_t groupId); // another did
    void requestMemberList(int64_t groupId);

private:
    void responseCreateGroup(const CMSG_GROUP_CHAT_CREATE_RETURN& m);
    void responseDelGroup(const CMSG_GROUP_CHAT_DELETE_RETURN& m);
    void responseRenameGroup(const CMSG_GROUP_CHAT_RENAME_RETURN& m);
    void responseAddMember(const CMSG_GROUP_CHAT_ADD_MEMBER_RETURN& m);
    void responseMemberList(const CMSG_GROUP_CHAT_MEMBER_LIST_RETURN& m);
    void responseSyncAddMember(const CMSG_SYNC_GROUP_CHAT_ADD_MEMBER& m);
    void responseSyncDelMember(const CMSG_SYNC_GROUP_CHAT_DEL_MEMBER& m);
    void responseSyncMemberLeaveGroup(const CMSG_SYNC_GROUP_CHAT_EXIT_GROUP& m);
    void responseSyncMemberLeaveServer(const CMSG_SYNC_GROUP_CHAT_LEAVE_SERVER& m);
    void responseSyncGroupChatInfo(const CMSG_SYNC_GROUP_CHAT_INFO& m);
    void responseSyncBeAddGroup(const CMSG_SYNC_GROUP_CHAT_MEMBER_BE_ADD& m);
    void responseSyncBeDelGroup(const CMSG_SYNC_GROUP_CHAT_MEMBER_BE_DEL& m);

    ChatGroup* find(int64_t groupId) { return const_cast<ChatGroup*>(getGroup(groupId)); }
    void addGroup(const GroupChatInfoBase& group); // or replaces it
    void updateHeads(ChatGroup& group, const std::vector<GroupChatHead>& heads);
    void clearGroupInfo(int64_t groupId);
    void makeSysHistory(int64_t groupId, const std::string& text); // a notice between the lines
    void makeJoinedHistory(
        int64_t groupId, const std::vector<std::string>& joined, const std::vector<std::string>& missing);
    void add(ChatHistory line, bool isNew);
    void checkLocalGroupChatVer();
    void removeOldData();

    struct State {
        std::vector<ChatGroup> groups;
        std::map<int64_t, Lines> histories; // by group, like the next one
        std::map<int64_t, int> unread;
        int64_t reading = 0;
    } m_state;
};

inline GroupChatManager& groups()
{
    return GroupChatManager::singleton();
}

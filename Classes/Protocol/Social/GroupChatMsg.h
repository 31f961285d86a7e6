/*
 * Creates, renames and dissolves chat groups and changes their membership. A request from 1350 on
 * is answered to the one who asked, while the SYNC messages from 1362 on report changes that
 * others caused. Messages that change the membership bring the heads along with the names, so the
 * group's picture can follow without asking for the member list.
 */
#pragma once
#include "Protocol/Message.h"

// 1350-1368: the groups of the group chat and their members

struct GroupChatHead {
    uint64_t playerId = 0;
    int32_t headId = 0;
};
struct GroupChatMember {
    uint64_t playerId = 0;
    std::string name;
    int32_t headId = 0;
};
struct GroupChatInfoBase {
    // Signed here, but CMSG_CHAT_SEND puts a group into the unsigned receiverId; the number
    // survives that conversion unchanged as long as it is not negative.
    int64_t groupId = 0; // 0: only this client knows it yet
    std::string name;
    uint64_t hostId = 0;
    int64_t timeStamp = 0;
    std::vector<GroupChatHead> heads;
};
using GroupChatPlayerIds = Ruled<std::set<uint64_t>, ListRule{.readLimit = 1000}>;

// No group id is sent, because the group gets its number only with the answer 1351.
struct CMSG_GROUP_CHAT_CREATE_REQUEST {
    uint16_t length = 0, id = 1350;
    std::string name;
    // Being a set, it sorts the ids and drops repeats: picking 7, 3, 7 leaves 3, 7.
    GroupChatPlayerIds playerIds;
};
struct CMSG_GROUP_CHAT_CREATE_RETURN {
    uint16_t length = 0, id = 1351;
    GroupChatInfoBase group;
    std::vector<std::string> joinedNames, missingNames; // missing: could not be added

    // Lists the members of group one by one, because the two name lists stand between timeStamp
    // and heads. Passing group as a whole would move the heads forward and misplace all that
    // follows. A member added to GroupChatInfoBase has to be added here by hand.
    void wire(auto& w) // the heads come last
    {
        w(length, id, group.groupId, group.name, group.hostId, group.timeStamp, joinedNames, missingNames,
          group.heads);
    }
};
struct CMSG_GROUP_CHAT_DELETE_REQUEST {
    uint16_t length = 0, id = 1352;
    int64_t groupId = 0;
};
struct CMSG_GROUP_CHAT_DELETE_RETURN {
    uint16_t length = 0, id = 1353;
    // A list, although 1352 names a single group, so the receiver has to go through all ids.
    std::vector<int64_t> groupIds;
};
struct CMSG_GROUP_CHAT_RENAME_REQUEST {
    uint16_t length = 0, id = 1354;
    int64_t groupId = 0;
    std::string newName;
};
struct CMSG_GROUP_CHAT_RENAME_RETURN {
    uint16_t length = 0, id = 1355;
    int64_t groupId = 0;
    std::string newName, playerName; // who renamed it
};
struct CMSG_GROUP_CHAT_ADD_MEMBER_REQUEST {
    uint16_t length = 0, id = 1356;
    int64_t groupId = 0;
    GroupChatPlayerIds playerIds;
};
struct CMSG_GROUP_CHAT_ADD_MEMBER_RETURN {
    uint16_t length = 0, id = 1357;
    int64_t groupId = 0;
    std::vector<GroupChatMember> addedMembers;
    std::vector<std::string> missingNames;
    std::vector<GroupChatHead> heads;
};
struct CMSG_GROUP_CHAT_DEL_MEMBER_REQUEST {
    uint16_t length = 0, id = 1358;
    int64_t groupId = 0;
    GroupChatPlayerIds playerIds;
};
struct CMSG_GROUP_CHAT_EXIT_REQUEST {
    uint16_t length = 0, id = 1359;
    int64_t groupId = 0;
};
struct CMSG_GROUP_CHAT_MEMBER_LIST_REQUEST {
    uint16_t length = 0, id = 1360;
    int64_t groupId = 0;
};
struct CMSG_GROUP_CHAT_MEMBER_LIST_RETURN {
    uint16_t length = 0, id = 1361;
    int64_t groupId = 0;
    std::vector<GroupChatMember> members;
};
struct CMSG_SYNC_GROUP_CHAT_ADD_MEMBER {
    uint16_t length = 0, id = 1362;
    int64_t groupId = 0;
    std::vector<std::string> joinedNames;
    std::vector<GroupChatHead> heads;
};
struct CMSG_SYNC_GROUP_CHAT_DEL_MEMBER {
    uint16_t length = 0, id = 1363;
    int64_t groupId = 0;
    std::vector<std::string> removedNames;
    std::vector<GroupChatHead> heads;
};
struct CMSG_SYNC_GROUP_CHAT_EXIT_GROUP {
    uint16_t length = 0, id = 1364;
    int64_t groupId = 0;
    std::string playerName;
    std::vector<GroupChatHead> heads;
};
// Same members as 1364; only the id tells the two reasons for leaving apart.
struct CMSG_SYNC_GROUP_CHAT_LEAVE_SERVER {
    uint16_t length = 0, id = 1365;
    int64_t groupId = 0;
    std::string playerName;
    std::vector<GroupChatHead> heads;
};
struct CMSG_SYNC_GROUP_CHAT_INFO {
    uint16_t length = 0, id = 1366;
    std::vector<GroupChatInfoBase> groups;
};
struct CMSG_SYNC_GROUP_CHAT_MEMBER_BE_ADD {
    uint16_t length = 0, id = 1367;
    GroupChatInfoBase group;
};
struct CMSG_SYNC_GROUP_CHAT_MEMBER_BE_DEL {
    struct GroupInfo {
        int64_t groupId = 0;
        uint64_t value = 0; // a number that the farewell mail shows
        std::string name;
    };
    uint16_t length = 0, id = 1368;
    std::vector<GroupInfo> groups;
};

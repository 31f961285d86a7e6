/*
 * Answers for the chats of several people, out of one list of groups that the handlers share under
 * the key "GroupChat". On entry missing dates are filled in, ids are renumbered and the list is
 * sent, before a few older lines of talk are told once. Requests then look a group up by its id,
 * change it in place and push the answer, with names and heads read afresh from the residents.
 * Apart from requests, a cycle of five steps makes residents come and go, one step for a new day
 * or for the command.
 */
#include "Base/DateTime.h"
#include "Base/WordFilters.h"
#include "LocalServer/Account/Renumber.h"
#include "LocalServer/League/Residents.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Social/GroupChatMsg.h"

namespace {

// Members stand in the order in which they joined. A since of 0 means that no date is set yet; the
// next entry of the player sets it.
struct Group {
    int64_t id = 0;
    std::string name;
    uint64_t host = 0;
    int64_t since = 0;
    std::vector<uint64_t> members;
};
struct Groups {
    // The number given last. Group 1 is in the list below, so the first group that the player
    // makes gets 2; a deleted group's number is not given again.
    int64_t last = 1;
    std::vector<Group> groups = {{1, "Soup Committee", 1002, 0, {1002, 1003, 1006, 1001}}};
    bool hasSpoken = false; // what was said before the player looked
    int32_t turn = 0;       // of those who come and go
    bool isDue = false;     // another one, today

    // Without groups there is no talk to catch up on: if hasSpoken were false, the lines for group
    // 1 would go to somebody who is not in it.
    static Groups ofNewPlayer() { return {.groups = {}, .hasSpoken = true}; }
};

} // namespace

// Takes the first member who is not the player, so a group that the player made answers with the
// first one invited. 0 means an unknown group, or one where the player is alone.
uint64_t whoSpeaksIn(LocalServer& server, int64_t id)
{
    for (const Group& group : server.data<Groups>("GroupChat").groups)
        for (const uint64_t member : group.members)
            if (group.id == id && int64_t(member) != server.playerId) return member;
    return 0;
}

static Responder groupChat([](LocalServer& server) {
    auto& own = server.data<Groups>("GroupChat");
    // Handlers run after this function has returned, so they copy helpers such as this one. The
    // helpers may hold server and own by reference, since both refer to objects outside the
    // function.
    const auto memberOf = [&](uint64_t id) {
        GroupChatMember member{id};
        asResident(server, id, [&](auto& who) { member.name = who.name, member.headId = who.head; });
        return member;
    };
    const auto headsOf = [=](const Group& group) {
        std::vector<GroupChatHead> heads;
        for (const uint64_t id : group.members)
            heads.push_back({id, memberOf(id).headId});
        return heads;
    };
    const auto infoOf = [=](const Group& group) {
        return GroupChatInfoBase{group.id, group.name, group.host, group.since, headsOf(group)};
    };
    // The pointer leads into the vector and is good until a group is added or erased. For an
    // unknown id it is null, and the callers then send no answer.
    const auto find = [&](int64_t id) {
        const auto found = std::ranges::find(own.groups, id, &Group::id);
        return found == own.groups.end() ? nullptr : &*found;
    };
    const auto forget = [&](int64_t id) {
        std::erase_if(own.groups, [=](const Group& group) { return group.id == id; });
    };
    const auto guestIn = [&](const Group& group, uint64_t who) { // with others, not the player alone
        return group.host != uint64_t(server.playerId) && std::ranges::count(group.members, who);
    };
    // Once a day somebody comes, goes, or thinks of the player.
    const auto comeAndGo = [&, headsOf, infoOf, memberOf, guestIn] {
        constexpr int64_t kRainWatchers = -1; // the player can't make one of that number
        const auto finch = uint64_t(County::kFinch.id), buttons = uint64_t(County::kButtons.id);
        // The notice comes by value, as either of two message types that share these fields. The
        // first fitting group is taken. The heads are read after the erasing, so they show who is
        // left.
        const auto leaves = [&](auto notice, uint64_t who) {
            const auto group = std::ranges::find_if(own.groups, [&](auto& one) { return guestIn(one, who); });
            if (group == own.groups.end()) return;
            std::erase(group->members, who);
            notice.groupId = group->id, notice.playerName = memberOf(who).name,
            notice.heads = headsOf(*group);
            server.push(notice);
        };
        // The old value counts, so turn 7 gives case 2. The order matters: the Rain Watchers of
        // case 2 are dissolved in case 4, before the next round makes them again under the same
        // number. A case that finds no fitting group still uses up its turn.
        switch (own.turn++ % 5) {
        case 0:
            for (Group& group : own.groups) {
                // Groups of the player are left alone, and so is one that has Finch already. The
                // break below ends the loop, so he joins one group at a time.
                if (group.host == uint64_t(server.playerId) || std::ranges::count(group.members, finch))
                    continue;
                group.members.push_back(finch);
                server.push(CMSG_SYNC_GROUP_CHAT_ADD_MEMBER{
                    .groupId = group.id, .joinedNames = {memberOf(finch).name}, .heads = headsOf(group)});
                break;
            }
            break;
        case 1: leaves(CMSG_SYNC_GROUP_CHAT_EXIT_GROUP{}, finch); break;
        case 2:
            own.groups.push_back(
                {kRainWatchers,
                 "Rain Watchers",
                 buttons,
                 server.now(),
                 {buttons, finch, uint64_t(server.playerId)}});
            server.push(CMSG_SYNC_GROUP_CHAT_MEMBER_BE_ADD{.group = infoOf(own.groups.back())});
            break;
        case 3: leaves(CMSG_SYNC_GROUP_CHAT_LEAVE_SERVER{}, finch); break;
        case 4:
            // The player may have left this group before; then nothing is erased and no notice
            // goes out.
            if (std::erase_if(own.groups, [](auto& group) { return group.id == kRainWatchers; }))
                server.push(
                    CMSG_SYNC_GROUP_CHAT_MEMBER_BE_DEL{.groups = {{kRainWatchers, 0, "Rain Watchers"}}});
            break;
        }
    };
    server.onCommand(
        "groups", "somebody comes into a group of the chat, leaves it, or makes one",
        [comeAndGo](auto&) { comeAndGo(); });
    // The new day only leaves a mark. 90 seconds after an entry it is read and cleared in one
    // step, so a second entry on the same day brings no second change.
    server.onNewDay([&] { own.isDue = true; });
    server.onEnter([&, comeAndGo] {
        constexpr int kSoonSec = 90;
        server.later(kSoonSec, [&own, comeAndGo] {
            if (std::exchange(own.isDue, false)) comeAndGo();
        });
    });
    server.onEnter([&, infoOf] {
        for (Group& group : own.groups) {
            if (!group.since) group.since = server.now() - kWeekSec; // it is older than the player's save
            renumber(server, group.host);
            for (uint64_t& member : group.members)
                renumber(server, member);
        }
        CMSG_SYNC_GROUP_CHAT_INFO all;
        for (const Group& group : own.groups)
            all.groups.push_back(infoOf(group));
        server.push(all);
        // Sets the mark and returns what it was, so the lines below go out once.
        if (std::exchange(own.hasSpoken, true)) return;
        const auto say = [&](const County::Resident& by, uint64_t id, int minutesAgo, const char* text) {
            return ChatHistory{
                .un64Id = id,
                .un64SenderId = uint64_t(by.id),
                .un64ReceiverId = 1,
                .eChannel = eCC_Group,
                .strContent = text,
                .tSendTime = server.now() - minutesAgo * 60,
                .strName = by.name,
                .strLeagueName = by.league.shortName,
                .cHead = by.head,
                .cVipLevel = by.vip};
        };
        // Ids rise with time, while the list runs from the newest line back: id 3 was said 40
        // minutes, that is 2400 seconds, ago, and id 1 45 minutes ago.
        server.push(CMSG_CHAT_HISTORY{
            .messages = {
                say(County::kTansy, 3, 40, "I vote for onions."),
                say(County::kButtons, 2, 44, "There is no second item."),
                say(County::kMarrow, 1, 45, "The committee is open. First item: soup. Second item?")}});
    });
    server.on<CMSG_GROUP_CHAT_CREATE_REQUEST>([&, infoOf, memberOf](auto& request) {
        // A new name is kept as it comes out of the filter; a rename that is not allowed is
        // refused instead, without an answer.
        const std::string name = CNameFilterWords::singleton().filtrateKeywords(request.name);
        Group group{++own.last, name, uint64_t(server.playerId), server.now(), {}};
        group.members.push_back(group.host);
        CMSG_GROUP_CHAT_CREATE_RETURN answer;
        for (const uint64_t id : request.playerIds) {
            group.members.push_back(id);
            answer.joinedNames.push_back(memberOf(id).name);
        }
        own.groups.push_back(group);
        answer.group = infoOf(group);
        server.push(answer);
    });
    server.on<CMSG_GROUP_CHAT_MEMBER_LIST_REQUEST>([&, find, memberOf](auto& request) {
        CMSG_GROUP_CHAT_MEMBER_LIST_RETURN answer{.groupId = request.groupId};
        const Group* group = find(request.groupId);
        if (!group) return;
        for (const uint64_t id : group->members)
            answer.members.push_back(memberOf(id));
        server.push(answer);
    });
    server.on<CMSG_GROUP_CHAT_RENAME_REQUEST>([&, find](auto& request) {
        Group* group = find(request.groupId);
        if (!group || !CNameFilterWords::singleton().allows(request.newName)) return;
        group->name = request.newName;
        server.push(CMSG_GROUP_CHAT_RENAME_RETURN{
            .groupId = request.groupId, .newName = request.newName, .playerName = playerName(server)});
    });
    server.on<CMSG_GROUP_CHAT_ADD_MEMBER_REQUEST>([&, find, memberOf, headsOf](auto& request) {
        Group* group = find(request.groupId);
        if (!group) return;
        CMSG_GROUP_CHAT_ADD_MEMBER_RETURN answer{.groupId = request.groupId};
        for (const uint64_t id : request.playerIds) {
            group->members.push_back(id);
            answer.addedMembers.push_back(memberOf(id));
        }
        answer.heads = headsOf(*group);
        server.push(answer);
    });
    server.on<CMSG_GROUP_CHAT_DEL_MEMBER_REQUEST>([&, find, headsOf](auto& request) {
        Group* group = find(request.groupId);
        if (!group) return;
        std::erase_if(group->members, [&](uint64_t id) { return request.playerIds.count(id); });
        server.push(CMSG_SYNC_GROUP_CHAT_DEL_MEMBER{.groupId = group->id, .heads = headsOf(*group)});
    });
    server.on<CMSG_GROUP_CHAT_DELETE_REQUEST>([&server, forget](auto& request) {
        forget(request.groupId);
        server.push(CMSG_GROUP_CHAT_DELETE_RETURN{.groupIds = {request.groupId}});
    });
    // For the player, leaving is the same as deleting: the whole group goes from the list. No
    // answer is pushed.
    server.on<CMSG_GROUP_CHAT_EXIT_REQUEST>([=](auto& request) { forget(request.groupId); });
});

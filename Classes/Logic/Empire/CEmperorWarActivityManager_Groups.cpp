// The groups in which players of all kingdoms fight, and the player's own one.
#include "Config/Xml/EmperorWar.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/PlayerUser.h"

#include <algorithm>

using Stage = SEmperorWarActivityStage;
using Members = CEmperorWarActivityManager::Members;

void CEmperorWarActivityManager::initGroups()
{
    using Self = CEmperorWarActivityManager;
    receive(
        &Self::onGroups, &Self::onGroupMembers, &Self::onJoined, &Self::onLeft, &Self::onRank,
        &Self::onKicked, &Self::onBeingKicked, &Self::onForce);
}

// 0 when there are no rules.
int CEmperorWarActivityManager::getGroupSize()
{
    const auto* rules = World_champion_eventXml::singleton().getCellByIndex(0);
    return rules ? rules->GuildMaxNum : 0;
}

std::vector<SWorldBattleGroupSimpInfo> CEmperorWarActivityManager::GetAllGroups() const
{
    // A copy is sorted, so m_state.groups keeps the order in which the server sent it.
    auto groups = m_state.groups;
    const bool isBattle = isStage(Stage::Battle);
    // The sort is stable: groups with equal keys stay in the server's order. In the battle a group
    // without a place has the key 0, however strong it is.
    std::ranges::stable_sort(groups, std::greater(), [&](const SWorldBattleGroupSimpInfo& group) {
        const auto* place = isBattle ? GetGroupScoreRankInfo(group.groupId) : nullptr;
        return isBattle ? place ? place->score : 0 : int64_t(group.power);
    });
    return groups;
}

const SWorldBattleGroupSimpInfo* CEmperorWarActivityManager::GetWorldBattleGroupSimpInfo(uint64_t group) const
{
    // The own group is kept twice, and the copy in the signup wins because nameLeader() and
    // onKicked() update only that one. Id 0 means no group and must not match the empty own one.
    if (group && group == m_state.signup.ownGroup.groupId) return &m_state.signup.ownGroup;
    const auto found = std::ranges::find(m_state.groups, group, &SWorldBattleGroupSimpInfo::groupId);
    return found == m_state.groups.end() ? nullptr : &*found;
}

static Members inOrder(Members members, bool countsPoints) // who leads first, then the best
{
    std::ranges::stable_sort(members, std::greater(), [=](const SForceMemberInfo& member) {
        // Pairs compare by rank first and by points or power only within a rank. A leader (32)
        // with power 10 comes before a deputy (16) with power 900. Any authority below 16 counts
        // as 0, so plain members are ordered among themselves by strength alone.
        return std::pair(
            CEmperorWarActivityManager::rankOf(member),
            countsPoints ? emperorWar().GetPersonScore(member.playerId) : int64_t(member.power));
    });
    return members;
}

// Empty as long as requestGroupMembers() has brought no list for this group. Points decide only in
// the own group during the battle; the members of others stay sorted by power.
Members CEmperorWarActivityManager::GetGroupAllMemmbers(uint64_t group) const
{
    const Members* known = lookUp(m_state.members, group);
    const bool isOwn = group == m_state.signup.ownGroup.groupId;
    return known ? inOrder(*known, isStage(Stage::Battle) && isOwn) : Members();
}

Members CEmperorWarActivityManager::GetForceMembers() const
{
    return inOrder(m_state.force, isStage(Stage::Battle));
}

// On the battle map the force list is the current one; elsewhere it is the list last received for
// the own group, or nothing if none has come.
Members CEmperorWarActivityManager::ownMembers() const // those who fight, on the battle map
{
    if (IsInBattleScene()) return m_state.force;
    const Members* known = lookUp(m_state.members, m_state.signup.ownGroup.groupId);
    return known ? *known : Members();
}

bool CEmperorWarActivityManager::IsR5(uint64_t player) const
{
    // ownMembers() returns a temporary copy. A plain bool may be taken from it, but an iterator or
    // pointer to a member would outlive it.
    return std::ranges::any_of(ownMembers(), [=](const SForceMemberInfo& member) {
        return member.playerId == player && member.authority == kR5;
    });
}

bool CEmperorWarActivityManager::IsR4Full() const
{
    constexpr int kMost = 4;
    return std::ranges::count(ownMembers(), unsigned(kR4), &SForceMemberInfo::authority) >= kMost;
}

void CEmperorWarActivityManager::requestLeaveGroup() const
{
    send(CMSG_WORLD_BATTLE_LEAVE_GROUP_REQUEST{.groupId = m_state.signup.ownGroup.groupId});
}

void CEmperorWarActivityManager::requestWorldBattleForceMember() const
{
    send(CMSG_SYNC_FORCE_POWER_INFO_REQUEST{.playerId = GetMainPlayer()->getQoxID()});
}

void CEmperorWarActivityManager::requestSetAuthority(uint64_t player, Rank rank) const
{
    send(CMSG_WORLD_BATTLE_SET_POWER_REQUEST{
        .groupId = m_state.signup.ownGroup.groupId, .playerId = player, .authority = rank});
}

void CEmperorWarActivityManager::requestKickMember(uint64_t player) const
{
    send(CMSG_WORLD_BATTLE_KICK_MEMBER_REQUEST{
        .groupId = m_state.signup.ownGroup.groupId, .playerId = player});
}

// What the server tells

void CEmperorWarActivityManager::onGroups(const CMSG_WORLD_BATTLE_GROUP_INFO_RETURN& m)
{
    m_state.groups = m.groups;
    auto& own = m_state.signup.ownGroup;
    const auto found = std::ranges::find(m.groups, own.groupId, &SWorldBattleGroupSimpInfo::groupId);
    // The newer entry replaces the own one only if the list has it; otherwise what is known of the
    // own group stays.
    if (own.groupId && found != m.groups.end()) own = *found;
    groupsChanged();
}

void CEmperorWarActivityManager::onGroupMembers(const CMSG_WORLD_BATTLE_GROUP_MEMBER_RETURN& m)
{
    // Creates the entry if there is none, so that even a reply without members leaves a known,
    // empty list.
    Members& members = m_state.members[m.groupId];
    members.clear();
    for (const auto& one : m.members)
        members.push_back(
            {.playerId = one.playerId,
             .serverId = one.serverId,
             .playerName = one.playerName,
             .power = one.power,
             .headId = uint8_t(one.headId),
             .authority = one.authority});
    // Needs the finished list, as its size becomes the count shown for the group.
    countMembers(m.groupId);
    groupsChanged();
}

// Writes the count to both copies, the one in the list and the player's own, so that they agree.
// The callers make sure that the members of this group are known, since the lookup would otherwise
// add an empty entry and set the count to 0.
void CEmperorWarActivityManager::countMembers(uint64_t id)
{
    const auto count = uint32_t(m_state.members[id].size());
    for (auto& group : m_state.groups)
        if (group.groupId == id) group.memberCount = count;
    if (id == m_state.signup.ownGroup.groupId) m_state.signup.ownGroup.memberCount = count;
}

void CEmperorWarActivityManager::onJoined(const CMSG_WORLD_BATTLE_JOIN_GROUP_RETURN& m)
{
    showTip({.textId = m.result ? "champion_war_group_join_failed" : "champion_war_group_tip_6"});
    if (!m.result) {
        m_state.signup.ownGroup = m.ownGroup;
        for (auto& group : m_state.groups)
            if (group.groupId == m.ownGroup.groupId) group = m.ownGroup;
        // The list held for this group may date from before he joined, so it is fetched anew.
        requestGroupMembers(m.ownGroup.groupId);
    }
    groupsChanged();
    tellChange();
}

void CEmperorWarActivityManager::onLeft(const CMSG_WORLD_BATTLE_LEAVE_GROUP_RETURN& m)
{
    // Must be settled before ownGroup is reset below, after which the ids no longer match.
    const bool isOwn = m.groupId == m_state.signup.ownGroup.groupId;
    if (m.result || isOwn) requestWorldBattleSignupCondition(); // it may have ended with the group
    if (!m.result && isOwn) {
        m_state.signup.ownGroup = {};
        std::erase_if(m_state.members[m.groupId], [](const auto& one) {
            return GetMainPlayer()->isSelf(one.playerId);
        });
        // A count of 0 is left alone, so it cannot fall below that.
        for (auto& group : m_state.groups)
            if (group.groupId == m.groupId && group.memberCount) --group.memberCount;
    }
    groupsChanged();
    tellChange();
}

// There is one leader: who was it takes the other's rank.
static void setAuthority(Members& members, uint64_t player, unsigned authority)
{
    // If B (16) is made leader in place of A (32), A gets 16 first and B then 32. B's old rank has
    // to be handed on before it is overwritten. A player who is not in the list changes nothing.
    const auto who = std::ranges::find(members, player, &SForceMemberInfo::playerId);
    if (who == members.end()) return;
    if (authority == CEmperorWarActivityManager::kR5)
        for (SForceMemberInfo& member : members)
            if (member.authority == authority) member.authority = who->authority;
    who->authority = authority;
}

static void nameLeader(SWorldBattleGroupSimpInfo& group, const Members& members)
{
    const auto leader =
        std::ranges::find(members, unsigned(CEmperorWarActivityManager::kR5), &SForceMemberInfo::authority);
    // Without a leader in the list the name and server stay as they were.
    if (leader != members.end()) group.serverId = leader->serverId, group.leaderName = leader->playerName;
}

void CEmperorWarActivityManager::onRank(const CMSG_WORLD_BATTLE_SET_POWER_RETURN& m)
{
    if (!m.result) {
        // The force and the group's members are separate lists, and each has to learn the new
        // rank. The leader is named last, from the list that is already changed.
        setAuthority(m_state.force, m.playerId, m.authority);
        if (Members* members = lookUp(m_state.members, m.groupId)) {
            setAuthority(*members, m.playerId, m.authority);
            if (m.groupId == m_state.signup.ownGroup.groupId) nameLeader(m_state.signup.ownGroup, *members);
        }
    }
    forceChanged();
    groupsChanged();
}

void CEmperorWarActivityManager::onKicked(const CMSG_WORLD_BATTLE_KICK_MEMBER_RETURN& m)
{
    // A refused kick gives null here and changes nothing but still signals.
    if (Members* members = m.result ? nullptr : lookUp(m_state.members, m.groupId)) {
        const auto gone = std::ranges::find(*members, m.playerId, &SForceMemberInfo::playerId);
        auto& own = m_state.signup.ownGroup;
        // Done before the erase, which makes the iterator invalid. The subtraction stops at 0: a
        // group power of 500 less a member's 700 leaves 0.
        if (gone != members->end() && m.groupId == own.groupId) // which is weaker without him
            own.power -= std::min(own.power, decltype(own.power)(gone->power));
        std::erase_if(*members, [&](const auto& one) { return one.playerId == m.playerId; });
        countMembers(m.groupId);
    }
    groupsChanged();
}

void CEmperorWarActivityManager::onBeingKicked(const CMSG_WORLD_BATTLE_SYNC_BE_KICKED&)
{
    // signedUp is kept, so he now counts as signed up without a group and the red dot appears with
    // tellChange().
    m_state.signup.ownGroup = {};
    stageBegan(); // what was open for the group closes
    requestWorldBattleSignupCondition();
    tellChange();
}

// All of them, or only what has changed: then those who are not named are plain members now.
void CEmperorWarActivityManager::onForce(const CMSG_SYNC_FORCE_POWER_INFO_RETURN& m)
{
    constexpr uint16_t kAll = 63;
    constexpr int kServerNeedsSec = 2;
    constexpr unsigned kPlain = 2;
    // A time of 1000 becomes 1002, so that a request made then finds the new data; 0 stays 0, as
    // it means unknown.
    m_state.nextUpdate = m.nextUpdateTime ? int64_t(m.nextUpdateTime) + kServerNeedsSec : 0;
    if (m.syncMask == kAll) {
        m_state.force = m.members;
    } else {
        for (SForceMemberInfo& member : m_state.force) {
            // Set first and overwritten when the message names the member: a deputy (16) who is
            // not named ends up with 2, which rankOf() turns into 0.
            member.authority = kPlain;
            const auto told = std::ranges::find(m.members, member.playerId, &SForceMemberInfo::playerId);
            if (told != m.members.end()) member = *told;
        }
    }
    // During the battle GetForceMembers() sorts by these points, so they are renewed along with
    // the force.
    requestWorldBattlePlayerRank();
    forceChanged();
}

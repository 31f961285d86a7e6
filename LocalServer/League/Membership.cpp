#include "LocalServer/League/Membership.h"

#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Config/Language.h"
#include "LocalServer/City/City.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/League/LeagueMsg.h"

OwnLeague& ownLeague(LocalServer& server)
{
    return server.data<OwnLeague>("League");
}

void onNewLeague(LocalServer& server, std::function<void()> begin, std::function<void()> tell)
{
    server.onNew(
        "League", [&server] { return int64_t(ownLeague(server).id); },
        [&server, begin = std::move(begin), tell = std::move(tell)] {
            begin();
            server.later(0, tell);
        });
}

// People

std::vector<uint64_t> companionsOf(LocalServer& server, int64_t turn)
{
    constexpr size_t kMost = 2;
    std::vector<uint64_t> others;
    for (const auto& [member, rank] : ownLeague(server).ranks)
        if (rank > kApplicant && int64_t(member) != server.playerId) others.push_back(member);
    if (others.size() <= kMost) return others;
    std::ranges::rotate(others, others.begin() + int64_t(kMost) * turn % int64_t(others.size()));
    others.resize(kMost);
    return others;
}

std::vector<uint64_t> companionsOf(LocalServer& server)
{
    return companionsOf(server, server.now() / kDaySec - firstVisit(server) / kDaySec);
}

SLeagueMemberInfo describeMember(LocalServer& server, uint64_t id, uint32_t rank)
{
    const bool isPlayer = int64_t(id) == server.playerId;
    const Person who = isPlayer ? Person{playerName(server), uint32_t(playerHead(server)), castleOf(server)}
                                : findPerson(id);
    SLeagueMemberInfo member{
        .playerId = id,
        .playerName = who.name,
        .power = isPlayer ? uint64_t(server.has(kAttrPower)) : powerOf(server, id),
        .headId = uint8_t(who.head),
        .castleLevel = uint8_t(who.castle),
        .memberRank = rank,
        .castleX = who.x,
        .castleY = who.y};
    // Some are away, but whoever has written to the chat had looked in after that.
    if (id % 3 == 2 && !isPlayer) member.lastOfflineTime = uint64_t(server.now() - 60 * int64_t(id % 1000));
    const auto& posts = ownLeague(server).posts;
    if (const auto post = posts.find(id); post != posts.end())
        std::tie(member.officialPlaceType, member.officialPlaceId) = post->second;
    if (rank == kApplicant) member.applyText = "I bring my own bowl.";
    return member;
}

SLeagueMemberInfo describePlayer(LocalServer& server, uint64_t id)
{
    return describeMember(server, id, 0);
}

SLeagueInfo describeLeagueOf(LocalServer& server, uint64_t player)
{
    const OwnLeague& own = ownLeague(server);
    if (lookUp(own.ranks, player, 0u) > kApplicant) return describeOwnLeague(server);
    for (size_t i = 0; i < countKnownLeagues(); ++i)
        if (kFirstLeague + i != own.id && membersOf(i).contains(player)) return describeKnown(server, i);
    const bool isNextDoor = std::ranges::count(County::kNextDoor, int64_t(player), &County::Resident::id);
    return isNextDoor ? describeKnown(server, size_t(County::kDeepEnd.id) - kFirstLeague)
                      : SLeagueInfo(); // or he was sent away
}

uint32_t flagOf(LocalServer& server, int64_t league)
{
    const OwnLeague& own = ownLeague(server);
    return uint64_t(league) == own.id ? own.flag
                                      : describeKnown(server, size_t(league) - kFirstLeague).bannerId;
}

void asResident(LocalServer& server, uint64_t player, const std::function<void(const County::Resident&)>& use)
{
    int8_t vip = int64_t(player) == server.playerId ? int8_t(server.has(kAttrVipLevel)) : 0;
    for (const auto* one : County::kAll)
        if (uint64_t(one->id) == player) vip = one->vip;
    const SLeagueMemberInfo who = describePlayer(server, player);
    const SLeagueInfo his = describeLeagueOf(server, player);
    const County::League league{
        int32_t(his.leagueId), his.shortName.c_str(), his.leagueName.c_str(), int32_t(his.bannerId)};
    use(
        {int64_t(player), who.playerName.c_str(), league, who.headId, vip, who.castleLevel, who.castleX,
         who.castleY});
}

bool mayDecide(LocalServer& server)
{
    return lookUp(ownLeague(server).ranks, uint64_t(server.playerId), 0u) >= kDeputy;
}

std::string tagOf(LocalServer& server, const County::Resident& one)
{
    return describeLeagueOf(server, uint64_t(one.id)).shortName;
}

int32_t figureOf(const County::Resident& one)
{
    enum { kLord = 1, kLady, kLastOfLords = 4 }; // portraits: those of lords have figures of their own
    if (one.head <= kLastOfLords) return one.head;
    return isLady(one.head) ? kLady : kLord;
}

int8_t languageOf(const County::Resident& one)
{
    return int8_t(one.id == County::kZamir.id ? kArabic : kEnglish);
}

// The player's league

SLeagueInfo describeOwnLeague(LocalServer& server)
{
    const OwnLeague& own = ownLeague(server);
    SLeagueInfo league{
        .leagueId = own.id,
        .leaderId = own.leader,
        .leaderName = describePlayer(server, own.leader).playerName,
        .language = own.language,
        .bannerId = own.flag,
        .leagueName = own.name,
        .shortName = own.shortName,
        .declaration = own.declaration,
        .notice = own.notice,
        .maxMemberCount = kMostMembers,
        .autoJoin = own.autoJoin,
        .leagueMoney = own.money,
        .protectPermission = 1,
        .joinLevelLimit = own.joinLevel,
        .joinPowerLimit = own.joinPower,
        .attrValue19 = own.energy,
        .attrValue20 = own.box,
        .advisers = own.advisers};
    for (const auto& [id, rank] : own.ranks)
        if (rank > kApplicant) ++league.memberCount, league.power += describeMember(server, id, rank).power;
    return league;
}

void tellLeague(LocalServer& server)
{
    const OwnLeague& own = ownLeague(server);
    CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW all{.league = describeOwnLeague(server)};
    for (const auto& [id, rank] : own.ranks)
        all.members.push_back(describeMember(server, id, rank));
    server.push(all);
    server.setExtra(38, int64_t(own.id));
    constexpr int kInLeague = 26; // a quest
    server.reached(kInLeague, 0, 1);
}

void setRank(LocalServer& server, uint64_t id, uint32_t rank)
{
    auto& ranks = ownLeague(server).ranks;
    if (rank)
        ranks[id] = rank,
        server.push(CMSG_SYNC_LEAGUE_MEMBER_NEW{.member = describeMember(server, id, rank)});
    else
        ranks.erase(id), server.push(CMSG_NOTIFY_LEAGUE_MEMBER_LEAVE{.playerId = id});
    if (int64_t(id) == server.playerId) takeOffLentSkin(server); // he may have lost his post
}

// Ways into a league

bool admit(LocalServer& server, uint64_t id)
{
    if (lookUp(ownLeague(server).ranks, id, 0u) > kApplicant) return true;
    if (isFull(describeOwnLeague(server))) return false;
    setRank(server, id, kMember);
    tellCastles(server); // his has new letters
    addNews(server, LeagueNews::Joined, {{"name", describePlayer(server, id).playerName}});
    return true;
}

void welcomeToFirstLeague(LocalServer& server)
{
    if (server.isNewPlayer && !std::exchange(server.data<int64_t>("FirstLeague"), 1))
        server.earn(kAttrGold, CGlobalConfig::singleton().LeagueJoinOrCreate.Reward);
}

bool joinLeague(LocalServer& server, uint64_t id)
{
    if (ownLeague(server).id) return ownLeague(server).id == id; // he was faster
    const size_t index = size_t(id - kFirstLeague);
    const SLeagueInfo league = describeKnown(server, index);
    if (!league.leagueId || isFull(league)) return false;
    welcomeToFirstLeague(server);
    OwnLeague& own = ownLeague(server) = {};
    if (index) // of the first one more is known
        own = {
            .id = id,
            .leader = league.leaderId,
            .name = league.leagueName,
            .shortName = league.shortName,
            .declaration = league.declaration,
            .notice = {},
            .language = league.language,
            .flag = league.bannerId,
            .autoJoin = league.autoJoin,
            .joinLevel = league.joinLevelLimit,
            .joinPower = league.joinPowerLimit,
            .ranks = membersOf(index),
            .advisers = {},
            .posts = {},
            .energy = 0};
    own.ranks.erase(OwnLeague::kPlayer), own.posts.erase(OwnLeague::kPlayer);
    own.ranks[uint64_t(server.playerId)] = kMember;
    tellLeague(server);
    return true;
}

void inviteFrom(LocalServer& server, std::initializer_list<size_t> leagues)
{
    for (const size_t index : leagues) {
        const SLeagueInfo league = describeKnown(server, index);
        if (refusedLeagues(server).contains(league.leagueId)) continue;
        server.push(CMSG_ADD_LEAGUE_INVITE{
            .invite = {
                .leagueId = league.leagueId,
                .leaderName = league.leaderName,
                .declaration = league.declaration,
                .language = league.language,
                .bannerId = league.bannerId,
                .leagueName = league.leagueName,
                .shortName = league.shortName,
                .maxMemberCount = league.maxMemberCount,
                .memberCount = league.memberCount,
                .power = uint32_t(league.power),
                .inviteTime = uint32_t(server.now() - int64_t(index) * 60)}});
    }
}

#include "Base/DateTime.h"
#include "Config/Client.h"
#include "Config/Dominion.h"
#include "Config/Xml/EmperorWar.h"
#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Travels.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"

// The emperor's court: the player is the emperor, so he may appoint whom he likes.

namespace {
struct Court {
    std::map<uint32_t, uint32_t> kingdoms{{1, 2}}; // by office
    std::map<uint32_t, uint64_t> people{{2, 1002}};
    std::map<uint32_t, uint64_t> vacant; // until when
};
} // namespace

static Responder emperorWar([](LocalServer& server) {
    auto& own = server.data<Court>("EmperorWar");
    server.on<CMSG_WORLD_BATTLE_PLAYER_OFFICIAL_REQUEST>([&](auto&) {
        CMSG_WORLD_BATTLE_PLAYER_OFFICIAL_RETURN reply;
        reply.playerOfficials.push_back(
            {.officialId = 1,
             .serverId = 1,
             .playerId = uint64_t(server.playerId),
             .headId = uint8_t(playerHead(server)),
             .playerName = playerName(server)});
        for (const auto& [office, player] : own.people)
            for (const auto* one : County::kAll)
                if (uint64_t(one->id) == player)
                    reply.playerOfficials.push_back(
                        {.officialId = office,
                         .serverId = 1,
                         .playerId = player,
                         .headId = uint8_t(one->head),
                         .playerName = one->name});
        for (const auto& [office, until] : own.vacant)
            reply.playerOfficials.push_back({.officialId = office, .cooldownEnd = until});
        server.push(reply);
    });
    server.on<CMSG_WORLD_BATTLE_SERVER_OFFICIAL_REQUEST>([&](auto&) {
        CMSG_WORLD_BATTLE_SERVER_OFFICIAL_RETURN reply;
        for (const auto& [office, kingdom] : own.kingdoms)
            reply.serverOfficials.push_back({.officialId = office, .serverId = kingdom});
        server.push(reply);
    });
    server.on<CMSG_WORLD_BATTLE_OVERLORD_RECORD_REQUEST>([&](auto&) {
        const auto now = uint64_t(server.now());
        server.push(CMSG_WORLD_BATTLE_OVERLORD_RECORD_RETURN{
            .records = {
                {1, 3, 2, now - 3 * kWeekSec, "Duke Dumpling", "The Soup Lords"},
                {2, 21, 1, now - 2 * kWeekSec, County::kMarrow.name, County::kSpoons.name},
                {3, 1, 1, now - kWeekSec, playerName(server), County::kSpoons.name}}});
    });
    server.on<CMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_REQUEST>([&](auto& request) {
        std::erase_if(own.people, [&](auto& held) {
            return held.first == request.officialId || held.second == request.playerId;
        });
        own.vacant.erase(request.officialId);
        if (request.appoint)
            own.people[request.officialId] = request.playerId;
        else
            own.vacant[request.officialId] = uint64_t(server.now() + 300);
        server.push(CMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_RETURN{
            .result = 0, .officialId = request.officialId, .playerId = request.playerId});
    });
    server.on<CMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_REQUEST>([&](auto& request) {
        std::erase_if(own.kingdoms, [&](auto& held) {
            return held.first == request.officialId || held.second == request.serverId;
        });
        if (request.appoint) own.kingdoms[request.officialId] = request.serverId;
        server.push(CMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_RETURN{
            .result = 0, .officialId = request.officialId, .serverId = request.serverId});
    });
});

// The war itself. The calendar tells when the battle begins.

namespace {

enum { kEmperorWar = 606, kBattleMapAttribute = 23, kOnBattleMap = 2 };
constexpr uint32_t kBattleServer = 2'000'000;
constexpr int32_t kPrepareSec = 3600; // as the table says
constexpr uint32_t kLeader = 32, kDeputy = 16;
constexpr int32_t kOwnPoints = 145;
constexpr std::pair<int64_t, const County::Resident*> kBestFighters[] = {
    {490, &County::kGrumbold}, {380, &County::kMarrow}, {270, &County::kPike}}; // and their points

struct Fighter {
    int64_t id = 0;
    uint32_t rank = 0;
};
struct Band {
    std::string name, shortName;
    std::vector<Fighter> members;
};
struct EmperorWar {
    uint8_t isSignedUp = 0, visits = 0;
    uint64_t group = 0; // the player's
    std::map<uint64_t, Band> groups{
        {901, {"The Late Marchers", "LMR", {{1002, kLeader}, {1005, kDeputy}, {1006}}}},
        {902, {"Crown Polishers", "CRP", {{2001, kLeader}, {2002}}}},
        {903,
         {"After You, Please", "AYP", {{1003}, {1004}, {1007}}}}}; // nobody leads them: whoever joins does
    uint16_t homeX = 0, homeY = 0;
    std::vector<int32_t> cities; // that the player has won for his group
};

class Front {
public:
    explicit Front(LocalServer& server) : m_server(server), m_own(server.data<EmperorWar>("EmperorWarFront"))
    {
    }

    void tellTimes() const
    {
        const EventPeriod battle = periodOf(m_server, kEmperorWar);
        m_server.push(CMSG_SYNC_WORLD_BATTLE_ACTION_CONFIG{
            .firstRoundTime = uint64_t(battle.begin - kPrepareSec),
            .endTime = uint64_t(battle.begin + 300 * kDaySec),
            .cyclePartA = 7 * kDaySec,
            .cyclePartB = 7 * kDaySec,
            .signupLead = 600,
            .battleLength = uint32_t(kPrepareSec + 7 * kDaySec),
            .rewardId = 10602,
            .rewardCount = 10});
        if (m_server.now() < battle.begin || m_server.now() >= battle.end)
            m_own.visits = 0, move(false); // nobody stays
        tellSystem();
    }
    void tellSystem() const
    {
        m_server.push(CMSG_WORLD_BATTLEFIELD_SYS_INFO{.enterTimes = m_own.visits, .playerOfficialId = 1});
    }
    SWorldBattleGroupSimpInfo infoOf(uint64_t id) const
    {
        const auto found = m_own.groups.find(id);
        if (found == m_own.groups.end()) return {};
        SWorldBattleGroupSimpInfo info{
            .groupId = id,
            .serverId = 1,
            .memberCount = uint32_t(found->second.members.size()),
            .flagId = uint32_t(17 * (id - 900)),
            .groupName = found->second.name,
            .shortName = found->second.shortName};
        for (const auto& member : membersOf(id)) {
            info.power += member.power;
            if (member.authority == kLeader)
                info.leaderId = member.playerId, info.leaderName = member.playerName;
        }
        return info;
    }
    std::vector<SWorldBattleGroupMemberInfo> membersOf(uint64_t id) const
    {
        std::vector<SWorldBattleGroupMemberInfo> members;
        const auto found = m_own.groups.find(id);
        if (found == m_own.groups.end()) return members;
        for (const auto& [player, rank] : found->second.members) {
            if (player == m_server.playerId)
                members.push_back(
                    {.playerId = uint64_t(player),
                     .power = uint64_t(m_server.has(kAttrPower)),
                     .serverId = 1,
                     .headId = uint8_t(playerHead(m_server)),
                     .authority = rank,
                     .playerName = playerName(m_server)});
            for (const auto* one : County::kAll)
                if (one->id == player)
                    members.push_back(
                        {.playerId = uint64_t(player),
                         .power = 9000u * std::max<uint64_t>(2, one->castle),
                         .serverId = one->castle ? 1u : 2u,
                         .headId = uint32_t(one->head),
                         .authority = rank,
                         .playerName = one->name});
        }
        return members;
    }
    void tellSignup() const
    {
        uint32_t taken = 0;
        for (const auto& [id, group] : m_own.groups)
            taken += uint32_t(group.members.size());
        m_server.push(CMSG_WORLD_BATTLE_ACTION_RETURN{
            .signedUp = m_own.isSignedUp != 0, .groupMemberCount = taken, .ownGroup = infoOf(m_own.group)});
    }
    void tellMembers(uint64_t id) const
    {
        m_server.push(CMSG_WORLD_BATTLE_GROUP_MEMBER_RETURN{.groupId = id, .members = membersOf(id)});
    }
    void join(uint64_t id) const
    {
        auto& members = m_own.groups[id].members;
        const bool isLed =
            std::ranges::any_of(members, [](const Fighter& one) { return one.rank == kLeader; });
        members.push_back({m_server.playerId, isLed ? 0 : kLeader});
        m_own.group = id;
        m_server.push(CMSG_WORLD_BATTLE_JOIN_GROUP_RETURN{.ownGroup = infoOf(id)});
    }
    void drop(int64_t player) const
    {
        std::erase_if(
            m_own.groups[m_own.group].members, [=](const Fighter& one) { return one.id == player; });
        if (player == m_server.playerId) m_own.group = 0;
    }
    void setRank(int64_t player, uint32_t rank) const
    {
        auto& members = m_own.groups[m_own.group].members;
        const auto who = std::ranges::find(members, player, &Fighter::id);
        if (who == members.end()) return;
        for (Fighter& one : members)
            if (rank == kLeader && one.rank == kLeader) one.rank = who->rank;
        who->rank = rank;
    }
    void move(bool toWar) const
    {
        constexpr uint16_t kX = 640, kY = 622;
        auto& travels = m_server.data<Travels>("Travels");
        const int64_t map = m_server.has(kBattleMapAttribute);
        if (map != (toWar ? 0 : kOnBattleMap)) return;
        if (toWar)
            m_own.homeX = std::exchange(travels.castleX, kX),
            m_own.homeY = std::exchange(travels.castleY, kY), ++m_own.visits;
        else
            travels.castleX = m_own.homeX, travels.castleY = m_own.homeY;
        m_server.earn(kBattleMapAttribute, toWar ? kOnBattleMap : -kOnBattleMap);
        tellChat(m_server);
        m_server.push(CMSG_NOTIFY_OWNER_CASTLE{.tileX = travels.castleX, .tileY = travels.castleY});
        tellSystem();
    }
    static SWorldBattleRankInfo rankOf(
        uint64_t id, uint32_t rank, int64_t score, const std::string& name, const std::string& tag)
    {
        return {.id = id, .rank = rank, .serverId = 1, .score = score, .name = name, .subName = tag};
    }
    int64_t getWon() const // points for cities
    {
        return 100 * int64_t(m_own.cities.size());
    }
    int64_t getPoints() const { return kOwnPoints + getWon(); }
    int getPlace() const
    {
        return 1 +
            int(std::ranges::count_if(kBestFighters, [this](auto& one) { return one.first > getPoints(); }));
    }
    std::vector<std::pair<int64_t, uint64_t>> rankGroups() const // their points
    {
        std::vector<std::pair<int64_t, uint64_t>> groups{{1'500, 902}, {1'100, 903}, {700, 901}};
        for (auto& [score, id] : groups)
            if (id == m_own.group) score += getWon();
        std::ranges::sort(groups, std::greater());
        return groups;
    }
    Prizes prizes() const // for his points, and for his place among those of his group's place
    {
        Prizes gifts;
        for (const auto* box : World_champion_event_s_rewardXml::singleton().getDataArr())
            if (box->Score <= getPoints()) append(gifts, box->ItemReward);
        int place = 0;
        for (const auto& [score, id] : rankGroups())
            if (++place; id == m_own.group) {
                const auto* places = World_champion_event_l_rewardXml::singleton().getHeadByKey(place);
                for (size_t i = 0; places && i < places->getDataArr().size(); ++i)
                    if (const auto* row = places->getDataArr()[i];
                        row->Rank.first <= getPlace() && getPlace() < row->Rank.second)
                        append(gifts, row->ItemReward);
                append(gifts, std::vector{CClientGlobalConfig::singleton().getKingBattleChatItem(place)});
            }
        return gifts;
    }
    void tellGroupRanks() const
    {
        CMSG_WORLD_BATTLE_GROUP_RANK_RETURN answer;
        for (const auto& [score, id] : rankGroups())
            answer.ranks.push_back(rankOf(
                id, uint32_t(answer.ranks.size() + 1), score, m_own.groups[id].name,
                m_own.groups[id].shortName));
        m_server.push(answer);
    }
    void tellScores() const
    {
        const int64_t won = getWon();
        CMSG_WORLD_BATTLE_ACTION_DETAIL_RETURN answer{
            .personalRank = getPlace(), .personalScore = getPoints()};
        if (getPlace() > 1) answer.personalGap = uint64_t(kBestFighters[getPlace() - 2].first - getPoints());
        answer.personalSources = {{1, 45}, {2, 100}, {26, won}};
        int64_t better = 0;
        for (uint32_t rank = 0; const auto& [score, id] : rankGroups()) {
            ++rank;
            if (id == m_own.group) {
                answer.groupRank = rank, answer.groupScore = score;
                answer.groupGap = uint64_t(better ? better - score : 0);
                answer.groupSources = {{1, 300}, {26, score - 300}};
            }
            better = score;
        }
        m_server.push(answer);
    }
    void tellPlayerRanks() const
    {
        CMSG_WORLD_BATTLE_PLAYER_RANK_RETURN answer;
        for (const auto& [score, one] : kBestFighters)
            answer.ranks.push_back(rankOf(uint64_t(one->id), 0, score, one->name, one->league.shortName));
        answer.ranks.insert(
            answer.ranks.begin() + getPlace() - 1,
            rankOf(
                uint64_t(m_server.playerId), 0, getPoints(), playerName(m_server),
                ownLeague(m_server).shortName));
        for (uint32_t rank = 0; auto& one : answer.ranks)
            one.rank = ++rank;
        m_server.push(answer);
    }

private:
    LocalServer& m_server;
    EmperorWar& m_own;
};

} // namespace

bool tellEmperorMap(LocalServer& server, uint32_t viewed)
{
    const bool isThere = server.has(kBattleMapAttribute) == kOnBattleMap;
    if (viewed != kBattleServer && !(isThere && viewed == kHomeServer)) return false;
    CMSG_CASTLE_SYNC castles{.castles = {residentsCastle(County::kGrumbold)}, .serverId = kBattleServer};
    castles.castles[0].tileX = 624, castles.castles[0].tileY = 618;
    if (isThere) castles.castles.push_back(ownCastle(server));
    server.push(castles);
    auto& own = server.data<EmperorWar>("EmperorWarFront");
    CMSG_DOMINION_SYNC cities{.serverId = kBattleServer};
    for (const auto& [id, city] : CDominionConfig::singleton().getAllConfig(kOnBattleMap)) {
        const uint64_t holder = std::ranges::count(own.cities, id) ? own.group : 0;
        cities.dominions.push_back(
            {.objectId = kDominions + int64_t(id),
             .dominionConfigId = uint32_t(id),
             .dominionLevel = 1,
             .occupierId = int64_t(holder),
             .leagueShortName = holder ? own.groups[holder].shortName : ""});
    }
    server.push(cities);
    return true;
}

bool takeEmperorsCity(LocalServer& server, int city)
{
    if (!CDominionConfig::singleton().getConfig(city, kOnBattleMap)) return false;
    auto& own = server.data<EmperorWar>("EmperorWarFront");
    if (!std::ranges::count(own.cities, city)) own.cities.push_back(city);
    tellEmperorMap(server, kBattleServer);
    return true;
}

static Responder emperorWarFront([](LocalServer& server) {
    const auto front = std::make_shared<Front>(server);
    auto& own = server.data<EmperorWar>("EmperorWarFront");
    mailWhatIsLeft(server, kEmperorWar, [&, front] { // then everybody signs up anew
        own.isSignedUp = 0;
        Prizes gifts;
        if (own.group) gifts = front->prizes(), front->drop(server.playerId);
        own.cities.clear();
        return gifts;
    });
    server.onEnter([front] { front->tellTimes(); });
    server.on<CMSG_QUERY_WORLD_BATTLE_ACTION_CONFIG>([front](auto&) { front->tellTimes(); });
    server.on<CMSG_WORLD_BATTLE_ACTION_REQUEST>([front](auto&) { front->tellSignup(); });
    server.on<CMSG_WORLD_BATTLE_NEW_SIGN_UP_REQUEST>([&](auto&) {
        own.isSignedUp = 1;
        server.push(CMSG_WORLD_BATTLE_NEW_SIGN_UP_RETURN{.result = 1});
    });
    server.on<CMSG_WORLD_BATTLE_GROUP_INFO_REQUEST>([&, front](auto&) {
        CMSG_WORLD_BATTLE_GROUP_INFO_RETURN answer;
        for (const auto& [id, group] : own.groups)
            answer.groups.push_back(front->infoOf(id));
        server.push(answer);
    });
    server.on<CMSG_WORLD_BATTLE_GROUP_MEMBER_REQUEST>(
        [front](auto& request) { front->tellMembers(request.groupId); });
    server.on<CMSG_WORLD_BATTLE_JOIN_GROUP_REQUEST>([front](auto& request) { front->join(request.groupId); });
    server.on<CMSG_WORLD_BATTLE_LEAVE_GROUP_REQUEST>([&, front](auto& request) {
        front->drop(server.playerId);
        server.push(CMSG_WORLD_BATTLE_LEAVE_GROUP_RETURN{.result = 0, .groupId = request.groupId});
    });
    server.on<CMSG_WORLD_BATTLE_SET_POWER_REQUEST>([&, front](auto& request) {
        front->setRank(int64_t(request.playerId), request.authority);
        server.push(CMSG_WORLD_BATTLE_SET_POWER_RETURN{
            .result = 0,
            .playerId = request.playerId,
            .authority = request.authority,
            .groupId = request.groupId});
    });
    server.on<CMSG_WORLD_BATTLE_KICK_MEMBER_REQUEST>([&, front](auto& request) {
        front->drop(int64_t(request.playerId));
        server.push(CMSG_WORLD_BATTLE_KICK_MEMBER_RETURN{
            .result = 0, .playerId = request.playerId, .groupId = request.groupId});
    });
    server.on<CMSG_WORLD_BATTLE_PLAYER_RANK_REQUEST>([front](auto&) { front->tellPlayerRanks(); });
    server.on<CMSG_WORLD_BATTLE_GROUP_RANK_REQUEST>([front](auto&) { front->tellGroupRanks(); });
    server.on<CMSG_WORLD_BATTLE_ACTION_DETAIL_REQUEST>([front](auto&) { front->tellScores(); });
    server.on<CMSG_SYNC_FORCE_POWER_INFO_REQUEST>([&, front](auto&) {
        constexpr uint16_t kAll = 63;
        CMSG_SYNC_FORCE_POWER_INFO_RETURN answer{
            .syncMask = kAll, .nextUpdateTime = uint64_t(endOfTurn(server, 600))};
        for (const auto& one : front->membersOf(own.group))
            answer.members.push_back(
                {.playerId = one.playerId,
                 .serverId = one.serverId,
                 .playerName = one.playerName,
                 .power = one.power,
                 .headId = uint8_t(one.headId),
                 .authority = one.authority,
                 .warStateA = uint16_t(one.power > 60'000)});
        server.push(answer);
    });
    server.on<CMSG_WORLD_BATTLE_ENTER_REQUEST>([front](auto&) { front->move(true); });
    server.on<CMSG_WORLD_BATTLE_EXIT_REQUEST>([front](auto&) { front->move(false); });
    server.on<CMSG_WORLD_BATTLE_ENTER_VIEW_REQUEST>(
        [&](auto&) { server.push(CMSG_WORLD_BATTLE_ENTER_VIEW_RETURN{}); });
});

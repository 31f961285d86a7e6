#include "Base/DateTime.h"
#include "Config/Client.h"
#include "Config/Dominion.h"
#include "Config/Xml/EmperorWar.h"
#include "LocalServer/Account/Renumber.h"
#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/Events/Contests.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "LocalServer/Social/Letters.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"

// The war for the emperor's crown. The calendar tells when the first battle begins; the others follow every two weeks.

namespace {

enum { kEmperorWar = 606, kBattleMapAttribute = 23, kOnBattleMap = 2 };
constexpr uint32_t kBattleServer = 2'000'000;
constexpr int32_t kPrepareSec = 3600; // as the table says
constexpr int64_t kWarSec = kWeekSec, kWarCycleSec = 2 * kWeekSec;
constexpr NumberValue kCrown{10602, 10}; // beside what the table gives the emperor
constexpr std::pair<int64_t, const County::Resident*> kFighters[] = { // and their points
    {820, &County::kGrumbold}, {680, &County::kZamir},    {430, &County::kButtons}, {370, &County::kNettle},
    {320, &County::kMarrow},   {300, &County::kDozewell}, {240, &County::kPike},    {140, &County::kTansy}};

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
    std::vector<int32_t> cities;                                // that the player has won for his group
    int64_t begin = 0;                                          // of the first battle
    std::map<int32_t, int64_t> points;                          // the player's, by their kind
    std::vector<SWorldBattleRankInfo> lastGroups, lastFighters; // the places of the battle that is over
};

// Where his castle stands meanwhile
std::pair<uint16_t, uint16_t> campOf(const EmperorWar& war, int64_t fighter)
{
    if (fighter == County::kGrumbold.id) return {624, 618};
    const auto group = war.groups.find(war.group);
    if (group == war.groups.end()) return {};
    const auto& members = group->second.members;
    const auto place = std::ranges::find(members, fighter, &Fighter::id) - members.begin();
    return {uint16_t(634 + 6 * place), 626};
}

int64_t markOf(int kind, int step) // in points
{
    const auto* row = World_champion_event_scoreXml::singleton().getCellByKey(kind, step);
    return row ? row->Mark : 0;
}

class Front {
public:
    explicit Front(LocalServer& server) : m_server(server), m_own(server.data<EmperorWar>("EmperorWarFront"))
    {
    }

    int64_t passedSec() const // since the first battle began; a command may move it
    {
        const int64_t told = periodOf(m_server, kEmperorWar).begin;
        if (!m_own.begin || (told - m_own.begin) % kWeekSec) m_own.begin = told;
        return m_server.now() - m_own.begin;
    }
    int64_t countEnded() const
    {
        const int64_t passed = passedSec() - kWarSec;
        return passed < 0 ? 0 : 1 + passed / kWarCycleSec;
    }
    bool isBattle() const { return passedSec() >= 0 && passedSec() % kWarCycleSec < kWarSec; }
    bool isFighting() const { return isBattle() && m_own.isSignedUp; } // the player
    void tellTimes() const
    {
        const bool runs = isBattle();
        m_server.push(CMSG_SYNC_WORLD_BATTLE_ACTION_CONFIG{
            .firstRoundTime = uint64_t(m_own.begin - kPrepareSec),
            .endTime = uint64_t(m_server.now() + 300 * kDaySec),
            .cyclePartA = int32_t(kWarSec),
            .cyclePartB = int32_t(kWarCycleSec - kWarSec),
            .signupLead = 600,
            .battleLength = uint32_t(kPrepareSec + kWarSec),
            .rewardId = kCrown.id,
            .rewardCount = uint32_t(kCrown.value)});
        if (runs && m_own.isSignedUp && !m_own.group) join(m_own.groups.begin()->first); // he was matched
        if (!runs) m_own.visits = 0, move(false);                                        // nobody stays
        tellSystem();
        if (m_server.has(kBattleMapAttribute) == kOnBattleMap) tellForce();
    }
    void tellSystem() const
    {
        m_server.push(CMSG_WORLD_BATTLEFIELD_SYS_INFO{
            .enterTimes = m_own.visits, .playerOfficialId = isEmperor(m_server)});
    }
    SWorldBattleGroupSimpInfo infoOf(uint64_t id) const
    {
        const auto found = m_own.groups.find(id);
        if (found == m_own.groups.end()) return {};
        SWorldBattleGroupSimpInfo info{
            .groupId = id,
            .serverId = homeServer(m_server),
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
                     .serverId = homeServer(m_server),
                     .headId = uint8_t(playerHead(m_server)),
                     .authority = rank,
                     .playerName = playerName(m_server)});
            for (const auto* one : County::kAll)
                if (one->id == player)
                    members.push_back(
                        {.playerId = uint64_t(player),
                         .power = describePlayer(m_server, uint64_t(player)).power,
                         .serverId = homeServer(m_server),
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
    bool mayJoin(uint64_t id) const
    {
        const auto* rules = World_champion_eventXml::singleton().getCellByIndex(0);
        const auto found = m_own.groups.find(id);
        return !m_own.group && found != m_own.groups.end() && rules &&
            int(found->second.members.size()) < rules->GuildMaxNum;
    }
    void tellForce() const // who fights with the player, and his rank among them
    {
        constexpr uint16_t kAll = 63;
        CMSG_SYNC_FORCE_POWER_INFO_RETURN answer{
            .syncMask = kAll, .nextUpdateTime = uint64_t(endOfTurn(m_server, 600))};
        const auto& home = m_server.data<Travels>("Travels");
        for (const auto& one : membersOf(m_own.group)) {
            const bool isOwn = int64_t(one.playerId) == m_server.playerId;
            const auto [x, y] =
                isOwn ? std::pair(home.castleX, home.castleY) : campOf(m_own, int64_t(one.playerId));
            answer.members.push_back(
                {.playerId = one.playerId,
                 .serverId = one.serverId,
                 .playerName = one.playerName,
                 .power = one.power,
                 .headId = uint8_t(one.headId),
                 .authority = one.authority,
                 .warStateA = x,
                 .warStateB = y});
        }
        m_server.push(answer);
    }
    void join(uint64_t id) const
    {
        auto& members = m_own.groups[id].members;
        const bool isLed =
            std::ranges::any_of(members, [](const Fighter& one) { return one.rank == kLeader; });
        members.push_back({m_server.playerId, isLed ? kDeputy : kLeader}); // or he could call no rally
        m_own.group = id;
        m_server.push(CMSG_WORLD_BATTLE_JOIN_GROUP_RETURN{.ownGroup = infoOf(id)});
    }
    uint64_t ownGroup() const { return m_own.group; } // 0: none
    void drop(int64_t player) const
    {
        if (!m_own.group) return;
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
        Marches(m_server).changeMap(toWar);
        tellChat(m_server);
        tellWars(m_server);
        m_server.push(CMSG_NOTIFY_OWNER_CASTLE{.tileX = travels.castleX, .tileY = travels.castleY});
        tellSystem();
        if (toWar) tellForce();
    }
    SWorldBattleRankInfo rankOf(
        uint64_t id, uint32_t rank, int64_t score, const std::string& name, const std::string& tag) const
    {
        return {
            .id = id,
            .rank = rank,
            .serverId = homeServer(m_server),
            .score = score,
            .name = name,
            .subName = tag};
    }
    void count(int kind, int64_t points) const
    {
        const auto* rules = World_champion_event_scoreXml::singleton().getHeadByKey(kind);
        if (!rules || !isFighting()) return;
        int64_t& sum = m_own.points[kind] += points;
        if (rules->MaxMark > 0) sum = std::min<int64_t>(sum, rules->MaxMark);
    }
    int64_t getPoints() const
    {
        int64_t sum = 0;
        for (const auto& [kind, points] : m_own.points)
            sum += points;
        return sum;
    }
    int getPlace() const
    {
        return 1 +
            int(std::ranges::count_if(kFighters, [this](auto& one) { return one.first > getPoints(); }));
    }
    std::vector<std::pair<int64_t, uint64_t>> rankGroups() const // their points
    {
        std::vector<std::pair<int64_t, uint64_t>> groups;
        for (const auto& [id, group] : m_own.groups) {
            int64_t sum = id == m_own.group ? getPoints() : 0;
            for (const auto& [points, one] : kFighters)
                if (std::ranges::count(group.members, one->id, &Fighter::id)) sum += points;
            groups.emplace_back(sum, id);
        }
        std::ranges::sort(groups, std::greater());
        return groups;
    }
    int64_t findWinner() const // who leads the best group, or was the best of all
    {
        const auto& members = m_own.groups[rankGroups().front().second].members;
        const auto leader = std::ranges::find(members, kLeader, &Fighter::rank);
        return leader == members.end() ? kFighters[0].second->id : leader->id;
    }
    Prizes prizes() const // for his points, and for his place among those of his group's place
    {
        Prizes gifts;
        const bool isWinner = findWinner() == m_server.playerId;
        for (const auto* box : World_champion_event_s_rewardXml::singleton().getDataArr())
            if (box->Score <= getPoints()) append(gifts, box->ItemReward);
        int place = 0;
        for (const auto& [score, id] : rankGroups())
            if (++place; id == m_own.group) {
                const auto* places = World_champion_event_l_rewardXml::singleton().getHeadByKey(place);
                for (size_t i = 0; places && i < places->getDataArr().size(); ++i)
                    if (const auto* row = places->getDataArr()[i]; row->Rank.first == row->Rank.second
                            ? isWinner
                            : row->Rank.first <= getPlace() && getPlace() < row->Rank.second)
                        append(gifts, row->ItemReward);
                if (isWinner) gifts.push_back(kCrown);
                append(gifts, std::vector{CClientGlobalConfig::singleton().getKingBattleChatItem(place)});
            }
        return gifts;
    }
    std::vector<SWorldBattleRankInfo> listGroups() const
    {
        if (!isBattle() && !m_own.lastGroups.empty()) return m_own.lastGroups;
        std::vector<SWorldBattleRankInfo> ranks;
        for (const auto& [score, id] : rankGroups())
            ranks.push_back(rankOf(
                id, uint32_t(ranks.size() + 1), score, m_own.groups[id].name, m_own.groups[id].shortName));
        return ranks;
    }
    void tellScores() const
    {
        constexpr int kFood = 1;
        CMSG_WORLD_BATTLE_ACTION_DETAIL_RETURN answer{
            .personalRank = getPlace(), .personalScore = getPoints()};
        answer.personalGap = uint64_t(std::abs(kFighters[std::max(0, getPlace() - 2)].first - getPoints()));
        for (const auto& [kind, points] : m_own.points)
            answer.personalSources.push_back({kind, points});
        const auto groups = rankGroups();
        for (size_t i = 0; i < groups.size(); ++i) {
            const auto& [score, id] = groups[i];
            if (id != m_own.group) continue;
            answer.groupRank = int32_t(i) + 1, answer.groupScore = score;
            answer.groupGap = uint64_t(std::abs(score - groups[i ? i - 1 : 1].first)); // the first one's lead
            auto sources = m_own.points;
            sources[kFood] += score - getPoints(); // the others have gathered it
            for (const auto& [kind, points] : sources)
                answer.groupSources.push_back({kind, points});
        }
        m_server.push(answer);
    }
    std::vector<SWorldBattleRankInfo> listFighters() const
    {
        if (!isBattle() && !m_own.lastFighters.empty()) return m_own.lastFighters;
        std::vector<SWorldBattleRankInfo> ranks;
        for (const auto& [score, one] : kFighters)
            ranks.push_back(rankOf(uint64_t(one->id), 0, score, one->name, tagOf(m_server, *one)));
        ranks.insert(
            ranks.begin() + getPlace() - 1,
            rankOf(
                uint64_t(m_server.playerId), 0, getPoints(), playerName(m_server),
                ownLeague(m_server).shortName));
        for (uint32_t rank = 0; auto& one : ranks)
            one.rank = ++rank;
        return ranks;
    }
    void keepPlaces() const
    {
        m_own.lastGroups.clear(), m_own.lastFighters.clear();
        m_own.lastGroups = listGroups(), m_own.lastFighters = listFighters();
    }

private:
    LocalServer& m_server;
    EmperorWar& m_own;
};

} // namespace

bool tellEmperorMap(LocalServer& server, uint32_t viewed)
{
    if (viewed != kBattleServer) return false;
    auto& own = server.data<EmperorWar>("EmperorWarFront");
    CMSG_CASTLE_SYNC castles{.serverId = kBattleServer};
    const auto group = own.groups.find(own.group);
    const auto comrades = group == own.groups.end() ? std::vector<Fighter>() : group->second.members;
    for (const auto* one : County::kAll) {
        if (one != &County::kGrumbold && !std::ranges::count(comrades, one->id, &Fighter::id)) continue;
        castles.castles.push_back(residentsCastle(*one));
        std::tie(castles.castles.back().tileX, castles.castles.back().tileY) = campOf(own, one->id);
    }
    if (mapOfCastle(server) == kBattleServer) castles.castles.push_back(ownCastle(server));
    server.push(castles);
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
    if (!std::ranges::count(own.cities, city)) {
        constexpr int kHeld = 26, kByLevel = 28; // kinds of points
        own.cities.push_back(city);
        const auto* row = World_champion_event_cityXml::singleton().getCellByKey(city);
        Front(server).count(kHeld, markOf(kByLevel, row ? row->Lv : 1));
    }
    tellEmperorMap(server, kBattleServer);
    return true;
}

static const OnDeed s_workDone([](CountedDeed& one) { Front(one.server).count(int(one.deed), one.points); });

static Responder emperorWarFront([](LocalServer& server) {
    const auto front = std::make_shared<Front>(server);
    auto& own = server.data<EmperorWar>("EmperorWarFront");
    const auto ended = [front] { return front->countEnded(); };
    server.onNew("EmperorWar", ended, [&, front] {
        if (!front->countEnded()) return; // it was moved
        if (own.isSignedUp && own.group) sendGifts(server, front->prizes(), kEmperorWar);
        crownEmperor(server, front->findWinner());
        front->keepPlaces();
        if (own.group) front->drop(server.playerId);
        own.isSignedUp = own.visits = 0; // everybody signs up anew
        front->move(false);
        own.cities.clear(), own.points.clear();
    });
    server.onEnter([&, front] {
        for (auto& [id, group] : own.groups)
            for (Fighter& one : group.members)
                renumber(server, one.id);
        for (auto& one : own.lastFighters)
            renumber(server, one.id);
        front->tellTimes();
    });
    server.on<CMSG_QUERY_WORLD_BATTLE_ACTION_CONFIG>([front](auto&) { front->tellTimes(); });
    server.on<CMSG_WORLD_BATTLE_ACTION_REQUEST>([front](auto&) { front->tellSignup(); });
    server.on<CMSG_WORLD_BATTLE_NEW_SIGN_UP_REQUEST>([&](auto&) {
        const auto* rules = World_champion_eventXml::singleton().getCellByIndex(0);
        if (!own.isSignedUp) own.isSignedUp = rules && spendItems(server, rules->Claim, 1); // his ticket
        server.push(CMSG_WORLD_BATTLE_NEW_SIGN_UP_RETURN{.result = own.isSignedUp});
    });
    server.on<CMSG_WORLD_BATTLE_GROUP_INFO_REQUEST>([&, front](auto&) {
        CMSG_WORLD_BATTLE_GROUP_INFO_RETURN answer;
        for (const auto& [id, group] : own.groups)
            answer.groups.push_back(front->infoOf(id));
        server.push(answer);
    });
    server.on<CMSG_WORLD_BATTLE_GROUP_MEMBER_REQUEST>(
        [front](auto& request) { front->tellMembers(request.groupId); });
    server.on<CMSG_WORLD_BATTLE_JOIN_GROUP_REQUEST>([&, front](auto& request) {
        if (!front->mayJoin(request.groupId))
            return server.push(CMSG_WORLD_BATTLE_JOIN_GROUP_RETURN{.result = 1});
        front->join(request.groupId);
    });
    server.on<CMSG_WORLD_BATTLE_LEAVE_GROUP_REQUEST>([&, front](auto& request) {
        front->drop(server.playerId);
        server.push(CMSG_WORLD_BATTLE_LEAVE_GROUP_RETURN{.result = 0, .groupId = request.groupId});
    });
    server.onCommand(
        "kicked", "the leader of the player's group in the emperor's war wants others",
        [&, front](std::istream&) {
            const uint64_t group = front->ownGroup();
            if (!group) return;
            front->drop(server.playerId);
            server.push(CMSG_WORLD_BATTLE_SYNC_BE_KICKED{.groupId = group});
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
    server.on<CMSG_WORLD_BATTLE_PLAYER_RANK_REQUEST>([&, front](auto&) {
        server.push(CMSG_WORLD_BATTLE_PLAYER_RANK_RETURN{.ranks = front->listFighters()});
    });
    server.on<CMSG_WORLD_BATTLE_GROUP_RANK_REQUEST>([&, front](auto&) {
        server.push(CMSG_WORLD_BATTLE_GROUP_RANK_RETURN{.ranks = front->listGroups()});
    });
    server.on<CMSG_WORLD_BATTLE_ACTION_DETAIL_REQUEST>([front](auto&) { front->tellScores(); });
    server.on<CMSG_SYNC_FORCE_POWER_INFO_REQUEST>([front](auto&) { front->tellForce(); });
    server.on<CMSG_WORLD_BATTLE_ENTER_REQUEST>([front](auto&) {
        if (front->isFighting()) front->move(true);
    });
    server.on<CMSG_WORLD_BATTLE_EXIT_REQUEST>([front](auto&) { front->move(false); });
    server.on<CMSG_WORLD_BATTLE_ENTER_VIEW_REQUEST>(
        [&](auto&) { server.push(CMSG_WORLD_BATTLE_ENTER_VIEW_RETURN{}); });
});

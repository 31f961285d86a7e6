#include "Base/DateTime.h"
#include "Config/Dominion.h"
#include "Config/Xml/LordWar.h"
#include "LocalServer/County.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Travels.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Protocol/Wars/LeagueBattlefieldMsg.h"

// The two wars of the leagues. The player's league has always fought before, so there are rewards to take. Whichever of
// them the calendar has moved last keeps its date; the other one is half a cycle away.

namespace {

enum { kWar = 632, kBuffWar = 633, kMapAttribute = 23, kLeftAttribute = 32 };
constexpr uint32_t kServer = 1'000'000; // of the battle map
constexpr int32_t kClaimSec = 8 * kDaySec, kOpenSec = kDaySec, kMatchSec = 20, kBattleSec = 2 * kDaySec;
constexpr int64_t kHalf = kOpenSec + kClaimSec; // of a cycle
constexpr int64_t kHisPoints = 85;              // the player's

struct Battlefield {
    uint8_t signUps = 3, visits = 0;
    std::map<uint32_t, int32_t> cities{{5001, 502}}; // by whom they are held
    int64_t points = 620;                            // the league's
    uint32_t claimed = 0;                            // a bit for each war
    uint16_t homeX = 0, homeY = 0;
    uint8_t isBuffWar = 0;
    int64_t begin = 0; // of the first lords' war
};
const County::League kRivals[] = {County::kSpoons, County::kGrapes, {503, "LBR", "The Late Breakfast"}};

// A place, and the points to the one before, or of the first to the second.
std::pair<int32_t, int64_t> placeIn(const std::vector<SBattleMapActivityInfo>& rows, int64_t id)
{
    for (size_t i = 0; i < rows.size(); ++i)
        if (rows[i].ownerId == uint64_t(id))
            return {int32_t(i) + 1, std::abs(rows[i].score - rows[i ? i - 1 : 1].score)};
    return {};
}

class War {
public:
    War(LocalServer& server, Battlefield& own) : m_server(server), m_own(own) {}

    int64_t findRound() const // which of the wars it is that began last
    {
        const int moved = lastMoved(m_server);
        const bool isMoved = moved == kWar || moved == kBuffWar;
        if (isMoved || !m_own.begin)
            m_own.begin = moved == kBuffWar ? periodOf(m_server, kBuffWar).begin - kHalf
                                            : periodOf(m_server, kWar).begin;
        const int64_t round = std::max<int64_t>(0, m_server.now() - m_own.begin) / kHalf;
        m_own.isBuffWar = isMoved ? moved == kBuffWar : round % 2;
        return round;
    }
    void beginRound() const
    {
        m_own.claimed = 0;
        m_own.points = 0;
        m_own.signUps &= uint8_t(1 << m_own.isBuffWar); // for the next one nobody has yet
    }
    void tellTimes() const
    {
        findRound();
        const int64_t begin = m_own.begin;
        m_server.push(CMSG_SYNC_LEAGUE_BATTLEFIELD_ACTION{
            .beginTime = uint64_t(begin - 8 * kHalf), // four cycles ago
            .endTime = uint64_t(begin + 100 * kHalf),
            .battlePhaseTime = kOpenSec,
            .claimTime = kClaimSec,
            .matchTime = kMatchSec,
            .roundCount = 1,
            .roundTime = kBattleSec});
        m_server.push(CMSG_SYS_LEAGUE_BATTLEFIELD_INFO{.enterTimes = m_own.visits});
        const int64_t passed = m_server.now() - begin - (m_own.isBuffWar ? kHalf : 0);
        if (passed < kMatchSec || passed >= kBattleSec) m_own.visits = 0, move(false); // nobody stays
    }
    void tellStanding() const
    {
        const auto [leagueRank, leagueGap] = placeIn(leagues(), kRivals[0].id);
        const auto [ownRank, ownGap] = placeIn(players(), m_server.playerId);
        m_server.push(CMSG_LEAGUE_BATTLEFIELD_ACTIVITY_VIEW_RETURN{
            .leagueRank = leagueRank,
            .personalRank = ownRank,
            .leagueScoreGap = leagueGap,
            .personalScoreGap = ownGap,
            .leagueScore = m_own.points,
            .personalScore = kHisPoints,
            .matched = m_own.signUps != 0,
            .rewardClaimable = !(m_own.claimed >> m_own.isBuffWar & 1),
            .conditionMet = true,
            .leagueScoreSources = {{25, 120}, {26, m_own.points - 120}},
            .personalScoreSources = {{26, 50}, {27, 35}},
            .signUpFlags = m_own.signUps});
    }
    std::vector<SBattleMapActivityInfo> leagues() const
    {
        std::vector<SBattleMapActivityInfo> rows;
        const int64_t points[] = {m_own.points, 760, 310};
        for (size_t i = 0; i < std::size(kRivals); ++i)
            rows.push_back(
                {.ownerId = uint64_t(kRivals[i].id),
                 .rank = 0,
                 .serverId = uint32_t(i == 2 ? 2 : 1),
                 .score = points[i],
                 .name = kRivals[i].name,
                 .shortName = kRivals[i].shortName,
                 .bannerId = uint8_t(flagOf(m_server, kRivals[i].id))});
        std::ranges::sort(rows, std::greater(), &SBattleMapActivityInfo::score);
        for (uint32_t rank = 0; auto& row : rows)
            row.rank = ++rank;
        return rows;
    }
    std::vector<SBattleMapActivityInfo> players() const
    {
        std::vector<SBattleMapActivityInfo> rows;
        int64_t points = 240;
        for (const auto* one : County::kAll) {
            if (!one->castle) continue;
            if (points == 120)
                add(rows, m_server.playerId, playerName(m_server), ownLeague(m_server).shortName, kHisPoints);
            add(rows, one->id, one->name, one->league.shortName, points -= 40);
            if (points <= 40) break;
        }
        return rows;
    }
    void tellRanks() const
    {
        m_server.push(
            CMSG_LEAGUE_BATTLEFIELD_RANK_VIEW_RETURN{.leagueRanks = leagues(), .personalRanks = players()});
    }
    void tellMap() const
    {
        CMSG_LEAGUE_BATTLEFIELD_MAPINFO_RESPONSE map{.forces = forces()};
        for (const auto& row : leagues())
            map.signedLeagues[row.ownerId] = {
                .serverId = row.serverId,
                .leagueId = row.ownerId,
                .bannerId = row.bannerId,
                .leagueName = row.name,
                .shortName = row.shortName};
        m_server.push(map);
    }
    std::vector<LeagueForceBattleMap> forces() const
    {
        std::vector<LeagueForceBattleMap> all;
        for (const auto& [id, city] : CDominionConfig::singleton().getAllConfig(1)) {
            LeagueForceBattleMap force{.dominionId = uint32_t(id)};
            if (const auto* holder = holderOf(uint32_t(id)))
                force.leagueId = uint64_t(holder->id), force.leagueName = holder->name,
                force.shortName = holder->shortName, force.bannerId = flagOf(m_server, holder->id);
            all.push_back(force);
        }
        return all;
    }
    const County::League* holderOf(uint32_t city) const
    {
        const auto held = m_own.cities.find(city);
        for (const auto& league : kRivals)
            if (held != m_own.cities.end() && league.id == held->second) return &league;
        return nullptr;
    }
    void move(bool toWar) const
    {
        constexpr uint16_t kX = 634, kY = 646; // between the cities
        auto& travels = m_server.data<Travels>("Travels");
        if (m_server.has(kMapAttribute) != (toWar ? 0 : 1)) return; // another war has a map of its own
        if (toWar)
            m_own.homeX = std::exchange(travels.castleX, kX),
            m_own.homeY = std::exchange(travels.castleY, kY), ++m_own.visits;
        else
            travels.castleX = m_own.homeX, travels.castleY = m_own.homeY;
        if (!toWar) m_server.earn(kLeftAttribute, m_server.now() - m_server.has(kLeftAttribute));
        m_server.earn(kMapAttribute, toWar ? 1 : -1);
        m_server.push(CMSG_NOTIFY_OWNER_CASTLE{.tileX = travels.castleX, .tileY = travels.castleY});
        m_server.push(CMSG_SYS_LEAGUE_BATTLEFIELD_INFO{.enterTimes = m_own.visits});
    }
    void claim(const CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_REQUEST& request)
    {
        const auto* rewards = Lord_war_event_rewardXml::singleton().getHeadByKey(0); // all wars have the same
        for (size_t row = 0;
             rewards && row < std::min(request.rewardChoices.size(), rewards->getDataArr().size()); ++row) {
            const auto& items = rewards->getDataArr()[row]->ItemReward;
            if (const size_t choice = request.rewardChoices[row]; choice < items.size())
                addItems(m_server, items[choice].id, items[choice].count);
        }
        m_own.claimed |= 1u << m_own.isBuffWar;
        m_server.push(CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_RETURN{.result = 0, .warType = request.warType});
    }

private:
    static void add(
        std::vector<SBattleMapActivityInfo>& rows, int64_t id, const std::string& name,
        const std::string& league, int64_t points)
    {
        rows.push_back(
            {.ownerId = uint64_t(id),
             .rank = uint32_t(rows.size() + 1),
             .serverId = 1,
             .score = points,
             .name = name,
             .shortName = league});
    }
    LocalServer& m_server;
    Battlefield& m_own;
};

} // namespace

bool tellBattlefield(LocalServer& server)
{
    if (server.has(kMapAttribute) != 1) return false;
    const War war(server, server.data<Battlefield>("Battlefield"));
    CMSG_CASTLE_SYNC castles{
        .castles = {ownCastle(server), residentsCastle(County::kGrumbold)}, .serverId = kServer};
    castles.castles[1].tileX = 626, castles.castles[1].tileY = 640;
    server.push(castles);
    CMSG_DOMINION_SYNC cities{.serverId = kServer};
    for (const auto& force : war.forces())
        cities.dominions.push_back(
            {.objectId = kDominions + int64_t(force.dominionId),
             .dominionConfigId = force.dominionId,
             .dominionLevel = 1,
             .occupierId = int64_t(force.leagueId),
             .leagueShortName = force.shortName});
    server.push(cities);
    return true;
}

void takeCity(LocalServer& server, int city)
{
    if (!CDominionConfig::singleton().getConfig(city, 1)) return;
    auto& own = server.data<Battlefield>("Battlefield");
    own.cities[uint32_t(city)] = County::kSpoons.id;
    own.points += 100;
    server.push(CMSG_LEAGUE_BATTLE_FIELD_DOMINION_OCCUPY{.dominionId = uint32_t(city)});
    tellBattlefield(server);
}

static Responder leagueBattlefield([](LocalServer& server) {
    auto& own = server.data<Battlefield>("Battlefield");
    const auto war = std::make_shared<War>(server, own);
    server.onNew(
        "LeagueWar", [war] { return war->findRound(); }, [war] { war->beginRound(); });
    server.onEnter([war] { war->tellTimes(); });
    server.on<CMSG_QUERY_LEAGUE_BATTLEFIELD_ACTION>([war](auto&) { war->tellTimes(); });
    server.on<CMSG_ENTER_LEAGUE_BATTLEFIELD_VIEW>([war](auto&) { war->tellStanding(); });
    server.on<CMSG_LEAGUE_BATTLEFIELD_SIGNUP_REQUEST>([&](auto& request) {
        own.signUps = uint8_t(request.signUp ? 1 << request.warType : 0);
        server.push(
            CMSG_LEAGUE_BATTLEFIELD_SIGNUP_RETURN{.signUp = request.signUp, .warType = request.warType});
    });
    server.on<CMSG_LEAGUE_BATTLEFIELD_RANK_VIEW_REQUEST>([war](auto&) { war->tellRanks(); });
    server.on<CMSG_ENTER_LEAGUE_BATTLEFIELD_REQUEST>([war](auto&) { war->move(true); });
    server.on<CMSG_EXIT_LEAGUE_BATTLEFIELD_REQUEST>([war](auto&) { war->move(false); });
    server.on<CMSG_LEAGUE_BATTLEFIELD_FORCE_REQUEST>(
        [&, war](auto&) { server.push(CMSG_LEAGUE_BATTLEFIELD_FORCE_RETURN{.forces = war->forces()}); });
    server.on<CMSG_LEAGUE_BATTLEFIELD_POINT_VIEW_REQUEST>([&, war](auto&) {
        server.push(CMSG_LEAGUE_BATTLEFIELD_POINT_VIEW_RETURN{.leaguePoints = war->leagues()});
    });
    server.on<CMSG_LEAGUE_BATTLEFIELD_REWARD_CONFIG_REQUEST>(
        [&](auto&) { server.push(CMSG_LEAGUE_BATTLEFIELD_REWARD_CONFIG_RETURN{}); }); // the tables know
    server.on<CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_REQUEST>([war](auto& request) { war->claim(request); });
    server.on<CMSG_LEAGUE_BATTLEFIELD_MAPINFO_REQUEST>([war](auto&) { war->tellMap(); });
    server.on<CMSG_WORLD_BATTLE_CENTER_FORCE_ID_REQUEST>([&](auto&) {
        server.push(CMSG_WORLD_BATTLE_CENTER_FORCE_ID_RETURN{.forceId = 2, .forceName = "Far Puddle"});
    });
});

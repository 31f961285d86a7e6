#include "Base/DateTime.h"
#include "Config/Xml/Knight.h"
#include "LocalServer/County.h"
#include "LocalServer/Events/Contests.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Travels.h"
#include "Protocol/City/WatchTowerMsg.h"
#include "Protocol/League/LeagueElements.h"
#include "Protocol/Wars/BlackKnightMsg.h"

// The black knights. Once they have begun, the league holds a wave every half minute.

namespace {
struct Knights {
    int64_t start = 0;
    int32_t lookouts = 0; // who await the next wave; the last one counts
};
} // namespace
static constexpr int kKnights = 621, kWaveSec = 30, kWaves = 20;
static constexpr int64_t kVisitSec = 2 * kDaySec;

static int32_t countWaves(LocalServer& server) // that were held
{
    const int64_t start = server.data<Knights>("BlackKnight").start;
    if (!start || start > server.now()) return 0;
    return int32_t(std::min<int64_t>(kWaves, (server.now() - start) / kWaveSec));
}

// The watch tower sees one wave at a time. The table has fewer forces than there are waves: each comes several times.
static void tellOfWave(LocalServer& server, const Knights& own)
{
    const auto forces = Activity_knight_monsterXml::singleton().getDataArr();
    const int wave = countWaves(server);
    const bool isAtWar = mapOfCastle(server) != homeServer(server);
    const size_t coming = // none after the last one, nor while his castle is elsewhere
        own.start && !isAtWar ? size_t(wave) * forces.size() / kWaves : forces.size();
    const auto& home = server.data<Travels>("Travels");
    Json::Value march;
    march["id"] = wave + 1, march["march_type"] = kMarchKnights;
    march["arrive_time"] = Json::Int64(own.start + (wave + 1) * kWaveSec);
    march["coord_target"]["x"] = home.castleX, march["coord_target"]["y"] = home.castleY;
    for (size_t i = 0; i < forces.size(); ++i)
        server.push(CMSG_TOWER_MILITARY_SITUATION{
            .serverId = homeServer(server),
            .marchKeyId = kKnights,
            .marchKeyIndex = uint16_t(forces[i]->MonsterID),
            .situation = i == coming ? writeJson(march) : ""});
}

static void lookOut(LocalServer& server)
{
    auto& own = server.data<Knights>("BlackKnight");
    if (!own.start) return;
    const int64_t now = server.now();
    if (now >= own.start) tellOfWave(server, own);
    const int64_t next = now < own.start ? own.start : own.start + (countWaves(server) + 1) * kWaveSec;
    if (next > own.start + kWaves * kWaveSec) return;
    server.later(double(next - now), [&server, &own, lookout = ++own.lookouts] {
        if (lookout == own.lookouts) lookOut(server);
    });
}

enum ScoreKind { kOfLeague = 28, kOfPlayer = 29 };
static int32_t scoreOf(LocalServer& server, ScoreKind kind) // later waves are larger, and bring more
{
    int32_t score = 0;
    const auto* marks = Activity_knight_markXml::singleton().getHeadByKey(kind);
    const int sizes = marks ? int(marks->getDataArr().size()) : 0;
    for (int wave = 0; sizes && wave < countWaves(server); ++wave)
        score += marks->getDataArr()[size_t(wave * sizes / kWaves)]->Mark;
    return score;
}

using KnightRanks = std::vector<SKnightActionRankData>;
static KnightRanks inKnightsOrder(KnightRanks all)
{
    std::ranges::sort(all, std::greater(), &SKnightActionRankData::score);
    for (int32_t rank = 0; auto& one : all)
        one.rank = rank++;
    return all;
}

static KnightRanks rankLeagues(LocalServer& server)
{
    const OwnLeague& own = ownLeague(server);
    KnightRanks all;
    const auto add = [&](int64_t id, int64_t score, const std::string& tag, const std::string& name) {
        all.push_back({id, 0, homeServer(server), score, "", tag, name, int32_t(flagOf(server, id))});
    };
    for (const auto* league : {&County::kGrapes, &County::kSpoons})
        if (uint64_t(league->id) != own.id)
            add(league->id, league == &County::kGrapes ? 430 : 300, league->shortName, league->name);
    if (own.id) add(int64_t(own.id), scoreOf(server, kOfLeague), own.shortName, own.name);
    return inKnightsOrder(all);
}

static KnightRanks rankPlayers(LocalServer& server)
{
    const OwnLeague& own = ownLeague(server);
    KnightRanks all = {
        {server.playerId, 0, homeServer(server), scoreOf(server, kOfPlayer), playerName(server),
         own.shortName, own.name, playerHead(server)}};
    int64_t score = 245;
    for (const auto* one : County::kAll) {
        if (!one->castle) continue;
        score -= 25;
        const SLeagueInfo league = describeLeagueOf(server, uint64_t(one->id));
        const bool isFriend = own.id && league.leagueId == own.id; // who holds the same waves
        all.push_back(
            {one->id, 0, homeServer(server), isFriend ? score * countWaves(server) / kWaves : score,
             one->name, league.shortName, league.leagueName, one->head});
    }
    return inKnightsOrder(all);
}

static SKnightActionRankData findRank(const KnightRanks& all, int64_t id) // its place from 1; 0: it has none
{
    const auto found = std::ranges::find(all, id, &SKnightActionRankData::id);
    if (found == all.end()) return {};
    SKnightActionRankData own = *found;
    ++own.rank;
    return own;
}

static Prizes prizesOf(LocalServer& server) // for waves, for the league's place and for his own
{
    Prizes gifts;
    const auto add = [&gifts](const auto& rows, auto range, auto reward, int number) {
        for (const auto* row : rows.getDataArr())
            if ((row->*range).first <= number && number < (row->*range).second) append(gifts, row->*reward);
    };
    if (!countWaves(server)) return gifts;
    using Waves = Activity_knight_number_rewardXml;
    using Leagues = Activity_knight_guild_rewardXml;
    using Players = Activity_knight_point_rewardXml;
    add(Waves::singleton(), &Waves::Cell::Rank, &Waves::Cell::Def_Number_Reward, countWaves(server));
    add(Leagues::singleton(), &Leagues::Cell::Guild_Rank, &Leagues::Cell::Guild_Rank_Reward,
        findRank(rankLeagues(server), int64_t(ownLeague(server).id)).rank);
    add(Players::singleton(), &Players::Cell::Point_Rank, &Players::Cell::Point_Rank_Reward,
        findRank(rankPlayers(server), server.playerId).rank);
    return gifts;
}

static Responder blackKnight([](LocalServer& server) {
    auto& own = server.data<Knights>("BlackKnight");
    payPlace(
        server, kKnights, [&server] { return prizesOf(server); }, kVisitSec);
    onNewRound(server, kKnights, [&own] { own = {}; });
    const auto tellStart = [&server, &own] {
        server.push(CMSG_KNIGHT_ACTION_RETURN{
            .battleOpenTime = own.start, .leagueStatus = 1, .defendCount = countWaves(server)});
    };
    const auto awaitLeader = [&server, &own] { // who chooses the time where the player has no say
        constexpr int64_t kSoonSec = 600, kEnoughSec = 2 * kHourSec;
        const int64_t begin = roundBeginOf(server, kKnights, kVisitSec), now = server.now();
        if (!own.start && ownLeague(server).id && !mayDecide(server) && begin <= now &&
            now < begin + kVisitSec - kEnoughSec) {
            own.start = now + kSoonSec;
            server.push(CMSG_KNIGHT_ACTION_UPDATE_BEGIN_TIME{.battleOpenTime = own.start});
        }
    };
    const auto tellWaves = [&server, &own, tellStart] { // the first one that is held, and that all are
        for (const int wave : {1, kWaves})
            if (const int64_t left = own.start + wave * kWaveSec - server.now(); left > 0)
                server.later(double(left), tellStart);
    };
    onNewLeague( // the waves stay with the former one
        server, [&own] { own = {.lookouts = own.lookouts + 1}; },
        [&, awaitLeader, tellStart, tellWaves] {
            tellOfWave(server, own); // of those that are under way; the next ones begin in ten minutes
            awaitLeader();
            tellStart();
            tellWaves();
            lookOut(server);
        });
    server.onEnter([&, awaitLeader, tellWaves] {
        awaitLeader();
        tellWaves();
        lookOut(server);
        const int64_t begin = roundBeginOf(server, kKnights, kVisitSec);
        server.push(CMSG_SYNC_KNIGHT_ACTION_CONFIG{
            .activityId = kKnights,
            .firstRoundTime = begin - 2 * kEventCycleSec,
            .endTime = begin + 50 * kEventCycleSec,
            .roundDuration = int32_t(kVisitSec),
            .roundInterval = int32_t(kEventCycleSec - kVisitSec)});
    });
    server.on<CMSG_KNIGHT_ACTION_REQUEST>([tellStart](auto&) { tellStart(); });
    server.on<CMSG_KNIGHT_ACTION_SET_BEGIN_TIME_REQUEST>([&, tellWaves](auto& request) {
        own.start = server.now() + request.delaySeconds;
        server.push(CMSG_KNIGHT_ACTION_SET_BEGIN_TIME_RETURN{.result = 0, .battleOpenTime = own.start});
        tellWaves();
        lookOut(server);
    });
    server.on<CMSG_KNIGHT_ACTION_DETAIL_REQUEST>([&](auto&) {
        const auto league = findRank(rankLeagues(server), int64_t(ownLeague(server).id)),
                   player = findRank(rankPlayers(server), server.playerId);
        server.push(CMSG_KNIGHT_ACTION_DETAIL_RETURN{
            .leagueRank = league.rank,
            .personalRank = player.rank,
            .leagueScore = league.score,
            .personalScore = player.score,
            .defendCount = countWaves(server),
            .leagueSources = {{kOfLeague, league.score}},
            .personalSources = {{kOfPlayer, player.score}}});
    });
    server.on<CMSG_KNIGHT_ACTION_PLAYER_RANK_REQUEST>(
        [&](auto&) { server.push(CMSG_KNIGHT_ACTION_PLAYER_RANK_RETURN{.ranks = rankPlayers(server)}); });
    server.on<CMSG_KNIGHT_ACTION_LEAGUE_RANK_REQUEST>(
        [&](auto&) { server.push(CMSG_KNIGHT_ACTION_LEAGUE_RANK_RETURN{.ranks = rankLeagues(server)}); });
});

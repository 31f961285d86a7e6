/*
 * Ranks lords and leagues, and tells what each member has done for the player's league. A list is
 * built from nothing for each request: ids are gathered, each gets a value by the type of the
 * list, and the rows are sorted with the highest first. Values of other lords are worked out from
 * what is known of them, while the player's are read from his own state. His work for the league
 * is a stored sum that countWork raises; a new week clears part of it, a new league all of it.
 */
#include "Base/DateTime.h"
#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/WarRecord.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/League/LeagueElements.h"
#include "Protocol/Social/RankMsg.h"

// A request brings these numbers as its rankType, so the gaps at 4, 7 and 10 must stay.
enum {
    kPower = 1,
    kKills,
    kCastle,
    kLeaguePower = 5,
    kLeagueKills,
    kWorldPower = 8,
    kWorldLeagues,
    kHunt = 11,
    kScience
};

// What a lord has in a list. The player has what he has.
static int64_t worth(LocalServer& server, int type, uint64_t lord)
{
    // The remainder of the id sets lords with equal castles apart, and is the same each time. With
    // castle 10, lord 1003 has 50 + 3 = 53 for science and 400 + 13 = 413 for the hunt.
    const int castle = findPerson(lord).castle, number = int(lord);
    switch (type) {
    case kCastle: return castle;
    case kScience: return castle * 5 + number % 10;
    case kHunt: return castle * 40 + number % 30;
    case kPower:
    case kWorldPower: return int64_t(powerOf(server, lord));
    default: return beatenBy(server, lord);
    }
}

static int64_t ownWorth(LocalServer& server, int type)
{
    switch (type) {
    case kPower:
    case kWorldPower: return server.has(kAttrPower);
    case kKills: return server.has(kAttrKills);
    case kHunt: return server.has(kAttrHuntScore);
    case kScience: return levelsOfSciences(server);
    default: return castleOf(server);
    }
}

static std::string leagueOf(LocalServer& server, uint64_t lord)
{
    const SLeagueInfo league = describeLeagueOf(server, lord);
    return league.leagueId ? "(" + league.shortName + ") " + league.leagueName : "";
}

// The others in a list. Only neighbours hunt together.
static std::set<uint64_t> lordsOf(LocalServer& server, int type)
{
    // A set, so a lord named by two sources is listed once. It also hands out the ids in rising
    // order, which settles ties later.
    std::set<uint64_t> all;
    const auto add = [&all](const auto& ids) { all.insert(ids.begin(), ids.end()); };
    add(loners());
    for (const auto* one : County::kAll)
        if (one->castle) all.insert(uint64_t(one->id));
    if (type == kHunt) return all;
    add(wanderers());
    // The loop passes over the player's own league. Its members come from its present ranks
    // instead, without applicants and without the player, who gets a row of his own.
    const OwnLeague& own = ownLeague(server);
    for (size_t i = 0; i < countKnownLeagues(); ++i)
        if (describeKnown(server, i).leagueId != own.id)
            for (const auto& [id, rank] : membersOf(i))
                all.insert(id);
    for (const auto& [id, rank] : own.ranks)
        if (rank > kApplicant && int64_t(id) != server.playerId) all.insert(id);
    return all;
}

static std::vector<RankInfo> rankLords(LocalServer& server, int type)
{
    std::vector<RankInfo> rows;
    for (const uint64_t id : lordsOf(server, type)) {
        const Person who = findPerson(id);
        rows.push_back(
            {id, int(who.head), homeServer(server), who.name, leagueOf(server, id), worth(server, type, id)});
    }
    for (const auto* one : County::kNextDoor)
        if (type == kWorldPower)
            rows.push_back(
                {uint64_t(one->id), one->head, serverNextDoor(server), one->name,
                 leagueOf(server, uint64_t(one->id)), worth(server, type, uint64_t(one->id))});
    // With 0 the player is not listed at all, and placeAmongLords then gives 0.
    if (const int64_t own = ownWorth(server, type))
        rows.push_back(
            {uint64_t(server.playerId), playerHead(server), homeServer(server), playerName(server),
             leagueOf(server, uint64_t(server.playerId)), own});
    // Stable, so equal values keep the order in which they were added: lords by id, then those
    // next door, and the player last.
    std::ranges::stable_sort(rows, std::greater{}, &RankInfo::value);
    return rows;
}

int placeAmongLords(LocalServer& server, int type)
{
    const auto rows = rankLords(server, type);
    const auto own = std::ranges::find(rows, uint64_t(server.playerId), &RankInfo::id);
    return own == rows.end() ? 0 : int(own - rows.begin()) + 1;
}

static int64_t beatenBy(LocalServer& server, const SLeagueInfo& league)
{
    const OwnLeague& own = ownLeague(server);
    int64_t sum = 0;
    // membersOf counts from 0, so the id becomes its distance from kFirstLeague. For the player's
    // own league the present ranks count.
    for (const auto& [id, rank] :
         league.leagueId == own.id ? own.ranks : membersOf(size_t(league.leagueId - kFirstLeague)))
        if (rank > kApplicant)
            sum += int64_t(id) == server.playerId ? server.has(kAttrKills) : beatenBy(server, id);
    return sum;
}

namespace {
struct Work { // the player's for his league
    int64_t fightsAll = 31'000, resourcesAll = 58'000, fightsWeek = 5'200, resourcesWeek = 7'400;

    static Work ofNewPlayer() { return {0, 0, 0, 0}; }
};
} // namespace

void countWork(LocalServer& server, LeagueWork kind, int64_t points)
{
    // Work done without a league is not counted, not even for a later one.
    if (!ownLeague(server).id) return;
    auto& own = server.data<Work>("LeagueWork");
    const bool fights = kind == LeagueWork::Fights;
    (fights ? own.fightsAll : own.resourcesAll) += points;
    (fights ? own.fightsWeek : own.resourcesWeek) += points;
}

static Responder ranks([](LocalServer& server) {
    auto& work = server.data<Work>("LeagueWork");
    server.onNewWeek([&] { work.fightsWeek = work.resourcesWeek = 0; });
    onNewLeague(server, [&] { work = Work::ofNewPlayer(); });
    server.on<CMSG_RANK_INFO_REQUEST>([&](auto& request) {
        const int type = request.rankType;
        const bool ofLeagues = type == kLeaguePower || type == kLeagueKills || type == kWorldLeagues;
        CMSG_RANK_INFO_RETURN reply{.rankType = type, .ownRank = 2};
        if (ofLeagues) {
            const uint64_t ours = ownLeague(server).id;
            std::vector<std::pair<int64_t, SLeagueInfo>> leagues; // and what they have
            const auto add = [&](const SLeagueInfo& league) {
                // Language 0 asks for all. The player's own league is filtered like the others,
                // and ownRank then stays 0.
                if (request.language && request.language != int(league.language)) return;
                leagues.emplace_back(
                    type == kLeagueKills ? beatenBy(server, league) : int64_t(league.power), league);
            };
            if (ours) add(describeLeagueOf(server, uint64_t(server.playerId)));
            for (size_t i = 0; i < countKnownLeagues(); ++i)
                if (const SLeagueInfo league = describeKnown(server, i); league.leagueId != ours) add(league);
            if (type == kWorldLeagues) add(describeKnown(server, size_t(County::kDeepEnd.id) - kFirstLeague));
            std::ranges::stable_sort(leagues, std::greater{}, [](const auto& one) { return one.first; });
            reply.ownRank = 0;
            for (const auto& [value, league] : leagues) {
                const bool isHere = league.leagueId != uint64_t(County::kDeepEnd.id);
                reply.ranks.push_back(
                    {league.leagueId, int(league.bannerId),
                     int(isHere ? homeServer(server) : serverNextDoor(server)), league.leaderName,
                     league.leagueName, value});
                reply.languages.push_back(int(league.language));
                if (league.leagueId == ours) reply.ownRank = int(reply.ranks.size());
            }
        } else {
            constexpr size_t kShown = 100;
            reply.ranks = rankLords(server, type);
            // Without min, resize would fill a shorter list up with blank rows. The player's place
            // comes from the whole list, so it can be 130 though 100 rows are shown.
            reply.ranks.resize(std::min(kShown, reply.ranks.size()));
            reply.ownRank = placeAmongLords(server, type);
        }
        server.push(reply);
    });
    server.on<CMSG_LEAGUE_CONTRIBUTE_INFO_REQUEST>([&](auto&) {
        CMSG_LEAGUE_CONTRIBUTE_INFO_RETURN reply;
        // Unix time began on a Thursday, so four days on is a Monday; weeks turn at kMorning of
        // that day. The remainder below is the time since the last turn.
        constexpr int64_t kFirstMonday = 4 * kDaySec + LocalServer::kMorning * kHourSec;
        const int64_t ofWeekSec = (server.now() - kFirstMonday) % kWeekSec,
                      knownSec = server.now() - firstVisit(server);
        const OwnLeague& league = ownLeague(server);
        const auto old =
            membersOf(size_t(league.id - kFirstLeague)); // the others are new, and have done nothing
        for (const auto& [member, rank] : league.ranks) {
            if (rank <= kApplicant || int64_t(member) == server.playerId) continue;
            // A member who is not in the old list has castle 0, and so four zeros. Castle 10 gives
            // 8000 for fights a week: 4000 when half of it is over, and 52000 + 8000 = 60000 in
            // all one week after the first visit.
            const int64_t castle = old.contains(member) ? findPerson(member).castle : 0,
                          fights = castle * 800,
                          resources = castle * (1200 + int64_t(member % 3) * 90); // in a week
            reply.members.push_back(
                {member, castle * 5200 + fights * knownSec / kWeekSec,
                 castle * 9100 + resources * knownSec / kWeekSec, fights * ofWeekSec / kWeekSec,
                 resources * ofWeekSec / kWeekSec});
        }
        // The player's row comes last and holds what was counted, in place of an estimate.
        reply.members.push_back(
            {uint64_t(server.playerId), work.fightsAll, work.resourcesAll, work.fightsWeek,
             work.resourcesWeek});
        server.push(reply);
    });
});

#include "LocalServer/Events/Contests.h"

#include "LocalServer/County.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/League/LeagueElements.h"

namespace {
struct Entry {
    int64_t round = 0; // in which the points were earned; 0: it isn't known yet
    std::map<int32_t, int64_t> points = {};
    bool isPaid = false;
};
using Entries = std::map<int32_t, Entry>; // of the player, by contest
} // namespace

static std::vector<ContestSource::Contests>& sources()
{
    static std::vector<ContestSource::Contests> all;
    return all;
}

ContestSource::ContestSource(Contests contests)
{
    sources().push_back(contests);
}

Standing standingAmong(int64_t points, int64_t best)
{
    constexpr int64_t kRivals = 9; // each has a little less than the one before
    if (points < kLeastPoints) return {.points = points, .gap = kLeastPoints - points};
    Standing own{.points = points, .place = 1, .gap = points - best};
    for (int64_t i = 0; i < kRivals; ++i) {
        const int64_t rival = std::max(kLeastPoints, best * (kRivals - i) / kRivals);
        if (rival > points) ++own.place, own.gap = rival - points;
    }
    return own;
}

int64_t bestIn(const Contest& contest)
{
    if (contest.best) return contest.best;
    return contest.boxes.empty() ? kLeastPoints : contest.boxes.back().points / 2;
}

static Standing standingIn(const Entry& entry, int64_t best) // among the others, of whom the best has so many
{
    int64_t sum = 0;
    for (const auto& [deed, points] : entry.points)
        sum += points;
    Standing own = standingAmong(sum, best);
    own.byDeed = entry.points;
    return own;
}

void payPlace(LocalServer& server, int event, std::function<Prizes()> prizes, int64_t roundSec)
{
    auto& paid = server.data<std::set<int32_t>>("PaidPlaces");
    const auto pay = [&paid, event, prizes = std::move(prizes)] {
        return paid.insert(event).second ? prizes() : Prizes();
    };
    onEndOfRound(
        server, event, [&server, event, pay] { sendGifts(server, pay(), event); }, roundSec);
    onNewRound(server, event, [&paid, event] { paid.erase(event); });
}

static void payEntry(LocalServer& server, const Contest& contest, Entry& entry)
{
    if (std::exchange(entry.isPaid, true)) return;
    const int32_t place = standingIn(entry, bestIn(contest)).place;
    for (const auto& places : contest.places)
        if (places.first <= place && place < places.end) sendGifts(server, places.prizes, contest.event);
}

static void keepUp(LocalServer& server, const Contest& contest, Entry& entry) // with its rounds
{
    const int64_t round = roundOf(server, contest.event);
    if (!entry.round) entry.round = round;
    const bool isNew = entry.round != round;
    if (isNew || server.now() >= contest.period.end) payEntry(server, contest, entry);
    if (isNew) entry = {.round = round};
}

template <class F>
static void eachContest(LocalServer& server, F use)
{
    auto& own = server.data<Entries>("Contests");
    for (const auto contests : sources())
        for (const Contest& contest : contests(server)) {
            keepUp(server, contest, own[contest.id]);
            use(contest, own[contest.id]);
        }
}

Standing standingOf(LocalServer& server, int32_t wanted)
{
    Standing found;
    eachContest(server, [&](const Contest& contest, const Entry& entry) {
        const int64_t best = std::max(kLeastPoints, soFar(server, contest.period, bestIn(contest)));
        if (contest.id == wanted) found = standingIn(entry, best);
    });
    return found;
}

std::vector<CycleActionRankRecord> bestOf(LocalServer& server, int32_t contest)
{
    std::vector<CycleActionRankRecord> best;
    for (const auto* one : County::kAll)
        best.push_back({0, one->name, describeLeagueOf(server, uint64_t(one->id)).leagueName});
    if (const int place = standingOf(server, contest).place)
        best.insert(best.begin() + place - 1, {0, playerName(server), ownLeague(server).name});
    return best;
}

void countDeed(LocalServer& server, Deed deed, int64_t points)
{
    CountedDeed one{server, deed, points};
    OnDeed::addAll(one);
    auto& own = server.data<Entries>("Contests");
    eachContest(server, [&](const Contest& contest, Entry& entry) {
        const bool isRunning = contest.period.begin <= server.now() && server.now() < contest.period.end;
        if (!isRunning || !std::ranges::count(contest.deeds, int(deed))) return;
        const int64_t before = standingIn(entry, 0).points;
        entry.points[int32_t(deed)] += points;
        if (contest.whole) own[contest.whole].points[int32_t(deed)] += points;
        for (const auto& box : contest.boxes)
            if (box.points > before && box.points <= before + points)
                sendGifts(server, box.prizes, contest.event);
    });
}

static Responder contests([](LocalServer& server) {
    server.onEnter([&server] { eachContest(server, [](const Contest&, const Entry&) {}); });
});

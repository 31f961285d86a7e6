#include "LocalServer/County.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/Events/CycleActionMsg.h"
#include "Protocol/Events/SpecialEventMsg.h"

using Standing = CMSG_SYNC_CYCLE_ACTION;

namespace {
struct Contest {
    int64_t score = 0;
    bool isPaid = false; // for his place
};
struct Contests { // by event
    std::map<uint32_t, Contest> own = {{601, {12'400}}, {645, {12'400}}, {647, {12'400}}};

    static Contests ofNewPlayer() { return {.own = {}}; }
};

// Those that have no messages of their own, the harvest race, the throne and the uninvited uncles; and what counts there
const std::map<uint32_t, std::vector<uint32_t>> kListed = {
    {601, {1, 2, 3, 4}}, {645, {1, 2, 3, 4}}, {647, {5}}};

constexpr int kHelpingHands = 602, kHunt = 656; // bonuses for all

const std::vector<Standing::SMarkAwardInfo> kBoxes = {
    {50'000, {{10009, 3}, {10601, 1}, {10008, 5}}},
    {20'000, {{10009, 1}, {10102, 2}}},
    {10'000, {{10004, 5}, {10101, 5}}},
    {3'000, {{10001, 2}, {10002, 2}}}};
const std::vector<Standing::STopAwardInfo> kPlaces = {
    {1, 2, {{10601, 5}, {10009, 10}, {10005, 10}, {10701, 10}}},
    {2, 3, {{10601, 3}, {10009, 6}, {10005, 6}, {10701, 6}}},
    {3, 4, {{10601, 2}, {10009, 4}, {10005, 4}, {10701, 4}}},
    {4, 11, {{10601, 1}, {10009, 2}, {10701, 2}}},
    {11, 51, {{10009, 1}, {10701, 1}}}};
constexpr int64_t kRivals[] = {31'200, 18'700, 14'250, 9'600, 6'100, 3'300, 1'500, 400}; // their scores
} // namespace

static int placeFor(int64_t score) // 0: not on the list yet
{
    const auto better = std::ranges::count_if(kRivals, [=](int64_t rival) { return rival > score; });
    return size_t(better) < std::size(kRivals) ? int(better) + 1 : 0;
}

static int64_t gapAt(int place, int64_t score) // to the next better one; behind the first, to the second
{
    if (place == 1) return score - kRivals[0];
    return (place ? kRivals[place - 2] : kRivals[std::size(kRivals) - 1]) - score;
}

static Prizes takePlace(Contest& own)
{
    Prizes gifts;
    const auto place = uint32_t(placeFor(own.score));
    if (place && !std::exchange(own.isPaid, true))
        for (const auto& band : kPlaces)
            if (band.rankFrom <= place && place < band.rankTo) gifts = band.items;
    return gifts;
}

void countDeed(LocalServer& server, Deed deed, int64_t amount)
{
    static constexpr struct {
        int64_t points, each;
    } kRates[] = {{1, 1'000}, {10, 60}, {2, 1}, {8, 60}, {500, 1}}; // as the pages of the events say
    constexpr int kLetter = 51;
    const auto& [points, each] = kRates[int(deed) - 1];
    for (const auto& [event, deeds] : kListed) {
        const EventPeriod period = periodOf(server, int(event));
        if (!std::ranges::count(deeds, uint32_t(deed)) || server.now() < period.begin ||
            server.now() >= period.end)
            continue;
        int64_t& score = server.data<Contests>("Contests").own[event].score;
        const int64_t before = std::exchange(score, score + amount * points / each);
        for (const auto& box : kBoxes)
            if (before < box.markThreshold && box.markThreshold <= score)
                sendBox(server, kLetter, box.markThreshold, box.items);
    }
}

static Responder cycleAction([](LocalServer& server) {
    auto& own = server.data<Contests>("Contests").own;
    for (const auto& [event, deeds] : kListed) {
        mailWhatIsLeft(server, int(event), [&own, event = event] { return takePlace(own[event]); });
        onNewRound(server, int(event), [&own, event = event] { own.erase(event); });
    }
    server.onEnter([&] {
        CMSG_SYNC_CYCLE_ACTION_ID list;
        for (const auto& [event, deeds] : kListed) {
            const EventPeriod period = periodOf(server, int(event));
            list.actions.push_back(
                {.activityId = event,
                 .firstRoundTime = period.begin,
                 .roundDuration = period.end - period.begin,
                 .roundInterval = 7 * 86400,
                 .startNoticeMinutes = {5, 0},
                 .endNoticeMinutes = {10, 0}});
        }
        server.push(list);
        CMSG_QUERY_SPECIAL_EVENT_RETURN bonuses;
        for (const int event : {kHelpingHands, kHunt}) {
            const EventPeriod period = periodOf(server, event);
            bonuses.events.push_back({uint32_t(event), period.begin, period.end});
        }
        server.push(bonuses);
    });
    server.on<CMSG_QUERY_CYCLE_ACTION>([&](auto& request) {
        const int64_t score = own[request.activityId].score;
        const int place = placeFor(score);
        Standing standing{
            .activityId = request.activityId,
            .score = score,
            .rank = place,
            .scoreGap = gapAt(place, score),
            .markAwards = kBoxes,
            .topAwards = kPlaces,
            .rankMinScore = kRivals[std::size(kRivals) - 1]};
        if (const auto contest = kListed.find(request.activityId); contest != kListed.end())
            standing.tasks = contest->second;
        server.push(standing);
    });
    const auto tellBest = [&](uint32_t event) {
        CMSG_CYCLE_ACTION_RANK_RECORD_RETURN answer{.activityId = event};
        const auto add = [&](const std::string& name, const County::League& league) {
            answer.records.push_back({0, name, league.name});
            answer.serverIds.push_back(1);
        };
        for (const auto* one : County::kAll) {
            if (answer.records.size() == 3) add(playerName(server), County::kSpoons);
            if (one->castle) add(one->name, one->league);
        }
        server.push(answer);
    };
    server.on<CMSG_CYCLE_ACTION_RANK_RECORD_REQUEST>(
        [tellBest](auto& request) { tellBest(request.activityId); });
    server.on<CMSG_GLOBAL_CYCLE_ACTION_RANK_RECORD_REQUEST>(
        [tellBest](auto& request) { tellBest(request.activityId); });
});

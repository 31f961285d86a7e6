#include "LocalServer/Events/EventCalendar.h"

#include "Base/DateTime.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/Account/SystemMsg.h"

namespace {
struct Calendar {
    std::map<int32_t, int64_t> begins; // of the events that were moved
    int32_t last = 0;                  // that was moved
    int64_t firstDay = 0;              // of the player
    std::map<int32_t, int64_t> ended;  // the rounds of those that were moved to their end
};
struct Rhythm {
    int64_t lastsSec, cycleSec = kEventCycleSec;
};
constexpr int kChampionship = 660; // has seasons, and a week's break after each
Rhythm rhythmOf(int event)
{
    if (event == kChampionship) return {4 * kWeekSec, 5 * kWeekSec};
    // Leagues choose what they have earned, or buy, until the next round begins.
    if (event == 630 || event == 649) return {kEventCycleSec};
    // Each of their days brings something else.
    static const std::set<int> kWholeWeek = {603, 605, 606, 626, 627, 636, 637, 639, 643, 646, 661};
    return {kWholeWeek.contains(event) ? kWeekSec : 3 * kDaySec};
}
} // namespace

EventPeriod periodOf(LocalServer& server, int event)
{
    constexpr int kRoad = 627, kFirstDays = 661;
    auto& own = server.data<Calendar>("Events");
    const auto [lastsSec, cycleSec] = rhythmOf(event);
    if (const auto moved = own.begins.find(event); moved != own.begins.end())
        return {moved->second, moved->second + lastsSec};
    const int64_t today = server.now() / kDaySec * kDaySec;
    if (!own.firstDay) own.firstDay = server.isNewPlayer ? today : today - kDaySec;
    if (event == kFirstDays) { // only once
        const int64_t begin = server.isNewPlayer ? own.firstDay : own.firstDay - 2 * kWeekSec;
        return {begin, begin + lastsSec};
    }
    if (event == kChampionship) { // in the break the last season's points still buy something
        const int64_t first = own.firstDay + kDaySec, begin = first + (today - first) / cycleSec * cycleSec;
        return {begin, begin + lastsSec};
    }
    // The king's road begins with the player; three days between neighbours spread the others evenly.
    const int64_t past = own.firstDay + (event - kRoad) * 3 % 14 * kDaySec - 2 * cycleSec;
    const int64_t begin = past + ((today - past - lastsSec) / cycleSec + 1) * cycleSec;
    return {begin, begin + lastsSec};
}

int64_t roundBeginOf(LocalServer& server, int event, int64_t roundSec)
{
    const EventPeriod period = periodOf(server, event);
    return server.now() < period.end ? period.begin : period.end - roundSec;
}

int64_t roundOf(LocalServer& server, int event)
{
    const auto& ended = server.data<Calendar>("Events").ended;
    const auto it = ended.find(event);
    return it == ended.end() ? periodOf(server, event).begin : it->second;
}

void onNewRound(LocalServer& server, int event, std::function<void()> begin)
{
    const auto round = [&server, event] { return roundOf(server, event); };
    server.onNew("Event" + std::to_string(event), round, std::move(begin));
}

void onEndOfRound(LocalServer& server, int event, std::function<void()> end, int64_t roundSec)
{
    onNewRound(server, event, end);
    server.onEnter([&server, event, end, roundSec] {
        const EventPeriod period = periodOf(server, event);
        if (server.now() >= std::min(period.begin + roundSec, period.end)) end();
    });
}

void mailWhatIsLeft(LocalServer& server, int event, std::function<Prizes()> take, int64_t roundSec)
{
    const auto mail = [&server, take = std::move(take)] { sendGifts(server, take()); };
    onEndOfRound(server, event, mail, roundSec);
}

void tellNewDay(LocalServer& server, int hour)
{
    server.push(CMSG_TIME_REFRESH{.refreshType = uint8_t(hour == LocalServer::kMorning ? 1 : 2)});
    server.enter();
}

int lastMoved(LocalServer& server)
{
    return server.data<Calendar>("Events").last;
}

static Responder calendar([](LocalServer& server) {
    server.onCommand("midnight", "another day begins, whatever the clock says", [&](std::istream&) {
        server.endDay();
        for (const int hour : {0, LocalServer::kMorning})
            tellNewDay(server, hour);
    });
    const char* const moves = "it is before|soon|now|after: soon is in ten seconds";
    server.onCommand("event NUMBER WHEN", moves, [&](std::istream& words) {
        int event = 0;
        std::string when;
        words >> event >> when;
        const std::map<std::string, int64_t> begins = {
            {"before", kDaySec / 2},
            {"soon", 10},
            {"now", -kDaySec},
            {"after", -rhythmOf(event).lastsSec - 60}};
        auto& own = server.data<Calendar>("Events");
        const int64_t round = roundOf(server, event);
        if (begins.count(when)) {
            own.begins[event] = server.now() + begins.at(when), own.last = event;
            own.ended.erase(event);
            if (when == "after") own.ended[event] = round; // what was earned in it is still there
        }
        server.enter(); // tells all events again
    });
});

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
    int64_t lastsSec = kWeekSec, cycleSec = kWeekSec;
};
Rhythm rhythmOf(int event) // the championship has seasons, and a week's break after each
{
    constexpr int kChampionship = 660;
    return event == kChampionship ? Rhythm{4 * kWeekSec, 5 * kWeekSec} : Rhythm();
}
} // namespace

EventPeriod periodOf(LocalServer& server, int event)
{
    auto& own = server.data<Calendar>("Events");
    const auto& moved = own.begins;
    const auto it = moved.find(event);
    static const std::map<int, int> kLater = {
        {606, 2}, {621, 1}, {632, 1}}; // days: the list has a future at first
    // A new player comes today, as the event of his first days does. There are a few more; each day brings some others.
    static const std::set<int> kOnFirstDay = {1, 601, 602, 605, 627};
    constexpr int kFirstDays = 661;
    int days = kLater.contains(event) ? kLater.at(event) : -1;
    if (server.isNewPlayer && days < 0)
        days = event == kFirstDays || kOnFirstDay.contains(event) ? 0 : 1 + event % 5;
    const int64_t today = server.now() / kDaySec * kDaySec;
    if (!own.firstDay) own.firstDay = today;
    int64_t usual = own.firstDay + kDaySec * days;
    const auto [lastsSec, cycleSec] = rhythmOf(event);
    const bool comesAgain = event != kFirstDays;
    if (today > usual && comesAgain) usual += (today - usual) / cycleSec * cycleSec;
    const int64_t begin = it != moved.end() ? it->second : usual;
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
        if (server.now() >= periodOf(server, event).begin + roundSec) end();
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

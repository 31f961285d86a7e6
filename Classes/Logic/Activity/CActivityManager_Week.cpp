// The calendar of the week. Its events follow from a table and the age of the player's server; a week begins on Sunday.
#include "Base/DateTime.h"
#include "Config/Xml/WeeklyCalendar.h"
#include "Config/XmlFile.h"
#include "Engine/Core/KeyValueStore.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/TableDate.h"
#include "Logic/CUserManager.h"
#include "Logic/PlayerUser.h"

// Finds the stretch of time in which a calendar row touches the current week, and whether that is
// news to the player. firstBeginOf gives the first beginning for this server;
// isWeeklyActivityActive rolls it forward, lets the dates of a listed event replace it and
// compares the weeks. What was looked at is kept in the key-value store and counts for one day.
// Days are counted in whole UTC days since 1970.
static int64_t dayOf(int64_t time)
{
    return time / kDaySec;
}

static int64_t weekBeginOf(int64_t time)
{
    constexpr int kFirstWeekday = 4; // 1970 began on a Thursday
    // Day 12 gives (12 + 4) % 7 = 2, so its week began on day 10, a Sunday.
    return (dayOf(time) - (dayOf(time) + kFirstWeekday) % 7) * kDaySec;
}

// What the player has looked at today, kept as the day and the rows: "126,357:1,3"

static std::string seenKey()
{
    return "WeeklyActivity_" + std::to_string(GetMainPlayer()->getQoxID());
}

static std::string today()
{
    const time_t now = SSTimer::getServerTime();
    std::tm date{};
    gmtime_r(&now, &date);
    return std::to_string(date.tm_year) + ',' + std::to_string(date.tm_yday) + ':';
}

static std::set<int> seenToday()
{
    const std::string kept = KeyValueStore::singleton().getString(seenKey()), day = today();
    // The colon that closes the day keeps day 35 from matching a record of day 357.
    if (!kept.starts_with(day)) return {};
    const auto rows = table::numbers(kept.substr(day.size()), ',');
    return {rows.begin(), rows.end()};
}

void CActivityManager::addWeeklyActivityCheck(int id)
{
    std::set<int> seen = seenToday();
    if (!seen.insert(id).second) return;
    std::string rows;
    for (const int row : seen)
        rows += (rows.empty() ? "" : ",") + std::to_string(row);
    KeyValueStore::singleton().setString(seenKey(), today() + rows);
    weekChanged();
}

void CActivityManager::onNewDay()
{
    KeyValueStore::singleton().setString(seenKey(), "");
    weekChanged();
}

static int64_t firstBeginOf(const Weekly_calendarXml::Cell& row, int64_t serverBegin)
{
    // The period is at least 1 because it is a divisor below.
    const int64_t start = parseDateTime(row.Start_Time),
                  period = std::max(1, row.Cycle_Time + row.event_time);
    int64_t first = serverBegin + row.First_Time * kDaySec;
    if (row.Next_Time > 0 && serverBegin < start) {
        first = start;
    } else if (row.Next_Time > 0) {
        // Take a period of 10 days with an event of 3. A server that began on day 4 of it has 6
        // left; if Next_Time is 7 days, it skips that round and starts after 16. Had it begun on
        // day 2, during the event, it would start after 8.
        const int64_t passed = (serverBegin - start) % period, left = period - passed;
        first = serverBegin + left + (row.event_time <= passed && row.Next_Time > left ? period : 0);
    } else if (row.All_Sever == 1) {
        const int64_t late = std::max<int64_t>(0, first - start);
        // Rounds up to a whole period: 23 days late with a period of 10 gives 30 days after the
        // start, and not late at all gives the start itself.
        first = start + (late + period - 1) / period * period;
    }
    if (!row.Start_Day) return first;
    // A Start_Day of 7 becomes 0, the Sunday that opens the week.
    const int64_t weekday = weekBeginOf(first) + row.Start_Day % 7 * kDaySec;
    // If first is a Wednesday and the weekday Monday, an event of 3 days has one day left. With a
    // Min_Time of 2 days it moves to the next Monday.
    const bool isTooShort = !row.Min_Time || weekday + row.event_time - first < row.Min_Time;
    return weekday + (first >= weekday && isTooShort ? kWeekSec : 0);
}

std::optional<CActivityManager::Week> CActivityManager::isWeeklyActivityActive(int id) const
{
    const auto* row = Weekly_calendarXml::singleton().getCellByKey(id);
    const auto* server = CUserManager::singleton().getServerInfo(GetMainPlayer()->getServerId());
    if (!row || !server || row->event_time <= 0) return {};
    const int64_t now = SSTimer::getServerTime(), over = parseDateTime(row->End_Time);
    if (over > 0 && over < now) return {};
    enum { kOnce = 1, kSinceRegistration = 2 }; // for new servers and players
    Week week{.begin = firstBeginOf(*row, server->openTime)};
    if (row->New_Server == kSinceRegistration) {
        week.begin = GetMainPlayer()->getRegiesterTime();
    } else if (row->New_Server != kOnce && week.begin < now) {
        const int64_t period = std::max(1, row->Cycle_Time + row->event_time);
        // Goes to the latest beginning that is not after now: from 0 with a period of 10, 24 gives
        // 20.
        week.begin += (now - week.begin) / period * period;
        const int64_t end = week.begin + row->event_time;
        // A round that ended earlier this week stays in the calendar until the week is over. The
        // end itself is no longer part of it, so one ending on Sunday at 0:00 belongs to the week
        // before.
        if (now > end && weekBeginOf(now) != weekBeginOf(end - 1)) week.begin += period;
    }
    week.end = week.begin + row->event_time;
    EventTimes::Round own; // where an event is listed, this server has dates of its own; the last one to end counts
    for (const int event : row->ID_List)
        if (const auto round = getRound(unsigned(event)); round.end > own.end &&
            ((week.begin < round.end && round.begin < week.end) || (!round.number && now < round.begin)))
            own = round;
    if (own.end) week.begin = own.begin, week.end = own.end;
    // The moment of the stretch closest to now: now itself while it runs, else its beginning or
    // last second. If that moment lies in this week, so does the event. The max keeps the upper
    // bound of clamp from falling below the lower.
    const int64_t nearest = std::clamp(now, week.begin, std::max(week.begin, week.end - 1));
    if (weekBeginOf(nearest) != weekBeginOf(now)) return {};
    week.isNew = dayOf(week.begin) == dayOf(now) && !seenToday().contains(id);
    return week;
}

bool CActivityManager::isWeeklyCalendarActive() const
{
    return std::ranges::any_of(Weekly_calendarXml::singleton().getDataArr(), [this](const auto* row) {
        const auto week = isWeeklyActivityActive(row->ID);
        return week && week->isNew;
    });
}
